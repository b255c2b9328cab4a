#pragma once
#include <cstddef>
#include <string>

// 64 lower-case hexadecimal digits.
std::string ComputeSha256Hex(const void* bytes, std::size_t length);

// The same for a file, read in pieces; empty when it can't be read.
std::string ComputeFileSha256Hex(const std::string& path);
