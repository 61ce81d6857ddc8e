#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "content_builder/Family.h"

namespace content {

// Pixels from the top left: red, green, blue and alpha bytes, colours not multiplied by alpha.
struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  Picture() = default;
  Picture(int w, int h) : width(w), height(h), pixels(size_t(w) * h * 4) {}
  uint8_t* At(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
  const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }
};

// An SVG drawn at `scale` pixels a unit, or a PNG as it is. With a layer, only that part of the drawing.
Picture ReadPicture(const Source& source, double scale, const std::string& layer = "");

// The names of an SVG's layers: the groups with an id that stand directly in it.
std::vector<std::string> LayersOf(const Source& source);

// Invisible pixels take the colour of visible neighbours, so that smooth sampling shows no dark rim.
void SpreadColours(Picture* picture);

// The file that the game reads: see src/engine/drawing/PackedPicture.h.
std::string ToPacked(const Picture& picture, int pixelsPerUnit);

}  // namespace content
