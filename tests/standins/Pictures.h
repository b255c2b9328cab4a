#pragma once
#include <filesystem>

// Draws the world of a game: backgrounds and sprites in the game's own formats, written byte by byte.
void MakePictures(int game, const std::filesystem::path& folder);
