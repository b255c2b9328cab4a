#pragma once

class wxWindow;
struct GenomeSource;

// Settles which genome of an archive or egg is meant; the user chooses where the source doesn't say and there
// are several. False when there is none, after telling the user why, or when the user cancelled.
bool ChooseContainerGenome(GenomeSource& source, wxWindow* parent);
