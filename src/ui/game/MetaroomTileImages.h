#pragma once
#include <wx/bitmap.h>

#include <map>
#include <string>

// The sprites of favourite places, as tiles of one height. Each file is read once.
class MetaroomTileImages {
 public:
  static constexpr int kHeight = 44;

  struct Tile {
    wxBitmap normal;  // invalid when there is no usable sprite
    wxBitmap selected;
  };
  const Tile& Get(const std::string& gallery, const std::string& worldName, double contentScale);

 private:
  std::map<std::string, Tile> m_tiles;
};
