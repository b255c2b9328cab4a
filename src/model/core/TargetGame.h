#pragma once

// The games that read a Creatures 3 genome. Genomes of Creatures 1 and 2 keep the first value.
enum class TargetGame : int { C3DockingStation = 0, CreaturesVillage = 1, CreaturesAdventures = 2 };
