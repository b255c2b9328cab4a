#pragma once
#include <vector>

class Gene;
class wxWindow;
struct ClipboardGeneData;
struct DependencyCheckResult;

// Shows what the copied genes need and lets the user choose what is pasted: genes of the clipboard and of its
// source genome. None when the user gives up.
std::vector<Gene*> ShowSmartPasteDialog(wxWindow* parent, const ClipboardGeneData& data,
                                        const DependencyCheckResult& report);
