#pragma once
#include <vector>

class Gene;
class Genome;
class wxWindow;

// Says which genes a batch edit changes.
wxWindow* CreateBatchBanner(wxWindow* parent, const Genome& genome, const std::vector<Gene*>& genes);
