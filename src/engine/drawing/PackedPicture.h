#pragma once

#include <functional>
#include <string_view>

#include "engine/drawing/Image.h"

namespace engine {

// A built picture: a line `picture 2 WIDTH HEIGHT PIXELS_PER_UNIT`, then strips of whole rows, the lowest
// first. Each is its packed size in four bytes, the lowest first, and its pixels packed by LZ4. A strip fits
// into the processor's cache, so that a picture of many megabytes needn't lie in memory to reach the device.
struct PackedPicture {
  static constexpr int RowsOfStrip(int width) { return std::max(1, (1 << 14) / width); }

  // False for damaged bytes, perhaps after some strips.
  static bool Unpack(std::string_view bytes,
                     const std::function<void(int row, int rows, const Color32* pixels)>& take);
};

}  // namespace engine
