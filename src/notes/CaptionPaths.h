#pragma once
#include <string>

// "x.gen" gives "x.gno", "x.gno" stays, anything else gets ".gno" appended. Doesn't look at the disk.
std::string CaptionFilePathFor(const std::string& genomePath);

// The caption file of a genome on the disk: its name may differ in letter case. The expected path if there is
// none.
std::string FindCaptionFile(const std::string& genomePath);

// For a genome taken from an egg: "x.egg.mother.gno" or "x.egg.father.gno". Other paths stay.
std::string CaptionPathForEgg(const std::string& containerPath, const std::string& genomeLabel);
