/*
 * Converts between PNG data and RGBA pixels in memory with libpng's simplified interface. Both
 * directions flip the rows, so the pixels start with the lowest one. Failures give an empty
 * optional or an empty string.
 */
#include "engine/Image.h"

#include <png.h>

namespace engine {

std::optional<Image> Image::FromPng(std::string_view bytes) {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&header, bytes.data(), bytes.size())) return {};
  constexpr png_uint_32 MaxSide = 16384;
  // Checked before the pixels are allocated; the largest image allowed takes 16384 * 16384 * 4
  // bytes, or 1 GiB.
  if (header.width > MaxSide || header.height > MaxSide) {
    // Finishing the read would release libpng's state, so leaving before that has to do it here.
    png_image_free(&header);
    return {};
  }
  header.format = PNG_FORMAT_RGBA;
  Image image(static_cast<int>(header.width), static_cast<int>(header.height));
  // A negative stride: the file begins with the highest row.
  if (!png_image_finish_read(&header, nullptr, image.pixels.data(), -image.width * 4, nullptr)) return {};
  return image;
}

std::string Image::ToPng() const {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  header.width = static_cast<png_uint_32>(width);
  header.height = static_cast<png_uint_32>(height);
  header.format = PNG_FORMAT_RGBA;
  // Room for the worst case; `size` then returns the bytes really written, and the string is cut
  // to it.
  std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(header), '\0');
  png_alloc_size_t size = bytes.size();
  if (!png_image_write_to_memory(&header, bytes.data(), &size, 0, pixels.data(), -width * 4, nullptr))
    return {};
  bytes.resize(size);
  return bytes;
}

}  // namespace engine
