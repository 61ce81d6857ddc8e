/*
 * Turns PNG files and packed pictures into pixels in memory, and pixels back into PNG. Both
 * readers check the size in the header first, then make an image of that size and let the decoder
 * fill it; a failure at either step gives no image. PNG rows are flipped on the way in and out.
 */
#include "engine/drawing/Image.h"

#include <png.h>

#include <cstdio>

#include "engine/drawing/PackedPicture.h"

namespace engine {

namespace {

constexpr int MaxSide = 16384;

// The resolution, if it is given without a unit of length: chunks are a length, a name, data and a checksum.
float PixelsPerUnit(std::string_view bytes) {
  auto number = [bytes](size_t at) {
    uint32_t value = 0;
    for (size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<unsigned char>(bytes[i]);
    return value;
  };
  // Starts behind the 8 bytes of signature. A chunk takes 12 bytes beside its data, and a pHYs
  // chunk has 9 bytes of data, so 21 bytes left make its unit at `at + 16` readable.
  for (size_t at = 8; at + 21 <= bytes.size(); at += size_t{number(at)} + 12) {
    std::string_view name = bytes.substr(at + 4, 4);
    if (name == "IDAT") break;
    if (name == "pHYs" && bytes[at + 16] == 0 && number(at + 8) > 0)
      return static_cast<float>(number(at + 8));
  }
  return 1;
}

}  // namespace

Image::Image(int width_, int height_, Color32 color)
    : width(width_), height(height_), pixels(static_cast<size_t>(width_) * height_, color) {}

std::optional<Image> Image::FromPng(std::string_view bytes) {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&header, bytes.data(), bytes.size())) return {};
  // Refused before any pixels are allocated. Reading has begun, so the header holds memory that
  // must be freed here; finishing the read frees it otherwise.
  if (header.width > png_uint_32{MaxSide} || header.height > png_uint_32{MaxSide}) {
    png_image_free(&header);
    return {};
  }
  header.format = PNG_FORMAT_RGBA;
  Image image(static_cast<int>(header.width), static_cast<int>(header.height));
  // A negative stride: the file begins with the highest row.
  if (!png_image_finish_read(&header, nullptr, image.pixels.data(), -image.width * 4, nullptr)) return {};
  image.pixelsPerUnit = PixelsPerUnit(bytes);
  return image;
}

std::string Image::ToPng() const {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  header.width = static_cast<png_uint_32>(width);
  header.height = static_cast<png_uint_32>(height);
  header.format = PNG_FORMAT_RGBA;
  // An upper bound, so one write is enough; `size` then gets the real length.
  std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(header), '\0');
  png_alloc_size_t size = bytes.size();
  if (!png_image_write_to_memory(&header, bytes.data(), &size, 0, pixels.data(), -width * 4, nullptr))
    return {};
  bytes.resize(size);
  return bytes;
}

std::optional<Image> Image::HeadOfPacked(std::string_view bytes) {
  int width = 0, height = 0;
  float pixelsPerUnit = 0;
  size_t end = bytes.find('\n');
  // Accepts a line such as "picture 2 640 480 1.5". The negated comparison also refuses a
  // resolution that is NaN.
  if (end == std::string_view::npos || end > 60 ||
      std::sscanf(std::string(bytes.substr(0, end)).c_str(), "picture 2 %d %d %f", &width, &height,
                  &pixelsPerUnit) != 3 ||
      width <= 0 || height <= 0 || width > MaxSide || height > MaxSide || !(pixelsPerUnit > 0))
    return {};
  Image head;
  head.width = width;
  head.height = height;
  head.pixelsPerUnit = pixelsPerUnit;
  return head;
}

std::optional<Image> Image::FromPacked(std::string_view bytes) {
  std::optional<Image> head = HeadOfPacked(bytes);
  if (!head) return {};
  Image image(head->width, head->height);
  image.pixelsPerUnit = head->pixelsPerUnit;
  // Strips of whole rows go straight to their place; a half-filled image is dropped.
  const bool isWhole = PackedPicture::Unpack(bytes, [&](int row, int rows, const Color32* strip) {
    std::copy_n(strip, static_cast<size_t>(rows) * image.width, &image.At(0, row));
  });
  return isWhole ? std::optional(std::move(image)) : std::nullopt;
}

}  // namespace engine
