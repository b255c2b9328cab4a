#pragma once
#include <string>
#include <string_view>

// Words for coded bytes of brain genes and of the gene header.

std::string_view C1C2LobeRoleName(int lobeNumber);  // "Custom" from 8 on
// What a lobe is for, with the neurons that the engines want at least. -1 is a lobe that isn't built.
std::string_view DescribeC1C2LobeRole(int game, int lobeNumber);
std::string_view DendriteSpreadName(int spread);
std::string_view DendriteMigrationName(int rule);
std::string_view DescribeLobeId(std::string_view lobeId);

// Creatures 3 counts life stages in a circle once a value is above their number; the number itself stays.
int WrapLifeStage(int game, int switchOn);
std::string GetLifeStageName(int game, int switchOn);
