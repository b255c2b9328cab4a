#pragma once
#include <wx/image.h>

#include <span>

#include "game/sprites/C16Sprite.h"
#include "game/sprites/RgbImageBuffer.h"

// May be called from any thread.
bool DecodePng(std::span<const std::uint8_t> file, RgbImageBuffer& image);

wxImage ToImage(const SpriteFrame& frame);
