#pragma once
#include <span>
#include <string_view>

// The drawings of data/icons, compiled into the program by the build.
struct IconSource {
  std::string_view name;
  const char* svg;
};
std::span<const IconSource> GetIconSources();
