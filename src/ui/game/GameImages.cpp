/*
 * Turns PNG data into plain RGB pixels, and sprite frames into wxImages with alpha.
 */
#include "ui/game/GameImages.h"

#include <wx/imagpng.h>
#include <wx/log.h>
#include <wx/mstream.h>

bool DecodePng(std::span<const std::uint8_t> file, RgbImageBuffer& image) {
  const wxLogNull quiet;
  wxMemoryInputStream stream(file.data(), file.size());
  wxImage decoded;
  // Used directly, the handler needn't be registered with wxImage.
  wxPNGHandler handler;
  if (!handler.LoadFile(&decoded, stream, false) || !decoded.IsOk()) return false;
  // Replaced only after success, so a failure leaves the caller's image as it was.
  image = RgbImageBuffer(decoded.GetWidth(), decoded.GetHeight());
  std::copy_n(decoded.GetData(), image.pixels.size(), image.pixels.data());
  return true;
}

wxImage ToImage(const SpriteFrame& frame) {
  if (frame.width <= 0 || frame.height <= 0) return {};
  wxImage image(frame.width, frame.height, false);
  image.SetAlpha();
  if (!image.IsOk()) return {};
  const std::uint8_t* source = frame.pixels.data();
  unsigned char* colours = image.GetData();
  unsigned char* alpha = image.GetAlpha();
  // Splits interleaved pixels into wxImage's separate arrays: 10 20 30 255 gives the colours 10 20
  // 30 and alpha 255.
  for (std::size_t i = 0; i < frame.pixels.size(); i += 4, source += 4) {
    colours = std::copy_n(source, 3, colours);
    *alpha++ = source[3];
  }
  return image;
}
