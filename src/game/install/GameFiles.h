#pragma once
#include <string>
#include <string_view>

// Files of the games, which were made on systems that ignore the case of file names.

// Whether a name from a game or a file stays in the folder that it is put into.
bool IsPlainFileName(std::string_view name);

std::string JoinGamePath(std::string_view folder, std::string_view name);

// The file, or the first one beside it whose name differs only in letter case; empty when there is neither.
// The folder must be spelled as on the disk.
std::string FindFileIgnoringCase(const std::string& path);

// The text of a small regular file; anything else (a pipe, a device, 100 MB) gives false.
bool ReadSmallTextFile(const std::string& path, std::string& text);
