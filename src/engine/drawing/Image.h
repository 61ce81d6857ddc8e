#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Math.h"

namespace engine {

// Pixels in memory: the lowest row first, as texture coordinates count.
struct Image {
  int width = 0, height = 0;
  std::vector<Color32> pixels;
  float pixelsPerUnit = 1;  // of the design screen; kept in the file's resolution

  Image() = default;
  Image(int width_, int height_, Color32 color = Color32(0, 0, 0, 0));

  Color32& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
  Color32 At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }

  // None for bytes that are no picture, or one of more than 16384 pixels a side.
  static std::optional<Image> FromPng(std::string_view bytes);
  std::string ToPng() const;

  // How built pictures are kept, which takes a hundredth of the time of PNG: see PackedPicture.h. Textures
  // are read from these bytes without an image between.
  static constexpr const char* PackedExtension = ".picture";
  static std::optional<Image> FromPacked(std::string_view bytes);
  static std::optional<Image> HeadOfPacked(std::string_view bytes);  // its sizes, without pixels
};

}  // namespace engine
