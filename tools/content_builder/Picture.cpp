/*
 * Brings pictures into one form, rows of bytes with colours free of alpha, and writes them as the
 * game's packed file. SVGs are drawn by librsvg into a cairo surface and PNGs are decoded by
 * libpng; the later steps work on the resulting Picture, wherever it came from. SpreadColours has
 * an effect on the file only if it runs before ToPacked, which writes the colours as it finds
 * them. Failures to read become SourceErrors that name the source's origin.
 */
#include "content_builder/Picture.h"

#include <librsvg/rsvg.h>
#include <lz4.h>
#include <png.h>

#include <cmath>
#include <cstring>
#include <memory>
#include <pugixml.hpp>
#include <regex>

#include "content_builder/SourceText.h"
#include "engine/drawing/PackedPicture.h"

namespace content {

namespace {

constexpr int LargestSide = 4096;

// librsvg tells the line inside its message.
SourceError SvgError(const std::filesystem::path& file, GError* error) {
  std::string message = error ? error->message : "can't be drawn";
  if (error) g_error_free(error);
  std::smatch found;
  int line = std::regex_search(message, found, std::regex("line ([0-9]{1,6})")) ? std::stoi(found[1]) : 0;
  return SourceError(file, line, message);
}

Picture DrawSvg(const Source& source, double scale, const std::string& layer) {
  const std::filesystem::path& file = source.origin;
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> svg(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(source.text.data()), source.text.size(),
                                &error),
      g_object_unref);
  if (!svg) throw SvgError(file, error);
  double width = 0, height = 0;
  if (!rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height) || width <= 0 || height <= 0)
    throw SourceError(file, 1, "the svg element needs a width and a height");
  if (width * scale > LargestSide || height * scale > LargestSide)
    throw SourceError(file, 1, "larger than " + std::to_string(LargestSide) + " pixels");

  // Rounds up so that no edge is lost: 10.5 units at a scale of 3 need 32 pixels. The viewport
  // keeps the exact 31.5, so the drawing isn't stretched.
  Picture picture(static_cast<int>(std::ceil(width * scale)), static_cast<int>(std::ceil(height * scale)));
  std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.width, picture.height), cairo_surface_destroy);
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);
  RsvgRectangle viewport{0, 0, width * scale, height * scale};
  // librsvg looks an element up by its id with a hash sign in front, and draws everything for a
  // null id.
  std::string id = "#" + layer;
  if (!rsvg_handle_render_layer(svg.get(), context.get(), layer.empty() ? nullptr : id.c_str(), &viewport,
                                &error))
    throw SvgError(file, error);
  cairo_surface_flush(surface.get());

  const unsigned char* data = cairo_image_surface_get_data(surface.get());
  int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      uint32_t pixel;
      // Cairo's pixels are 32-bit numbers in the machine's byte order, and its rows can be wider
      // than the picture, hence the stride.
      std::memcpy(&pixel, data + size_t(y) * stride + size_t(x) * 4, 4);
      uint32_t alpha = pixel >> 24;
      // The picture starts out as zeros, so a transparent pixel is done, and the division below
      // never meets an alpha of 0.
      if (alpha == 0) continue;
      uint8_t* to = picture.At(x, y);
      for (int channel = 0; channel < 3; ++channel) {
        uint32_t value = pixel >> (16 - 8 * channel) & 255;
        // Undoes cairo's multiplication by alpha, with rounding: 64 at an alpha of 128 becomes
        // 16384 / 128 = 128.
        to[channel] = static_cast<uint8_t>(std::min<uint32_t>(255, (value * 255 + alpha / 2) / alpha));
      }
      to[3] = static_cast<uint8_t>(alpha);
    }
  return picture;
}

Picture ReadPng(const Source& source) {
  const std::filesystem::path& file = source.origin;
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, source.text.data(), source.text.size()))
    throw SourceError(file, 0, png.message);
  if (png.width > LargestSide || png.height > LargestSide) {
    // Only a finished read releases libpng's data by itself, so leaving early has to do it.
    png_image_free(&png);
    throw SourceError(file, 0, "larger than " + std::to_string(LargestSide) + " pixels");
  }
  png.format = PNG_FORMAT_RGBA;
  Picture picture(static_cast<int>(png.width), static_cast<int>(png.height));
  if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr))
    throw SourceError(file, 0, png.message);
  return picture;
}

}  // namespace

Picture ReadPicture(const Source& source, double scale, const std::string& layer) {
  return source.path.extension() == ".svg" ? DrawSvg(source, scale, layer) : ReadPng(source);
}

std::vector<std::string> LayersOf(const Source& source) {
  pugi::xml_document document;
  if (auto read = document.load_string(source.text.c_str()); !read)
    throw SourceError(source.origin, 0, read.description());
  std::vector<std::string> names;
  for (const auto& group : document.document_element().children("g"))
    if (group.attribute("id")) names.emplace_back(group.attribute("id").value());
  return names;
}

void SpreadColours(Picture* picture) {
  constexpr int Passes = 2;
  for (int pass = 0; pass < Passes; ++pass) {
    // Neighbours are read from a copy, so pixels filled in this pass don't feed others until the
    // next. Each pass thus carries colour one pixel further out.
    const Picture before = *picture;
    // Colour without alpha counts too; otherwise the second pass would find nothing new.
    auto coloured = [&](const uint8_t* pixel) { return pixel[3] || pixel[0] || pixel[1] || pixel[2]; };
    for (int y = 0; y < before.height; ++y)
      for (int x = 0; x < before.width; ++x) {
        if (coloured(before.At(x, y))) continue;
        int sum[3] = {}, count = 0;
        for (int ny = std::max(0, y - 1); ny <= std::min(before.height - 1, y + 1); ++ny)
          for (int nx = std::max(0, x - 1); nx <= std::min(before.width - 1, x + 1); ++nx) {
            const uint8_t* neighbour = before.At(nx, ny);
            if (!coloured(neighbour)) continue;
            ++count;
            for (int channel = 0; channel < 3; ++channel) sum[channel] += neighbour[channel];
          }
        if (count == 0) continue;
        for (int channel = 0; channel < 3; ++channel)
          picture->At(x, y)[channel] = static_cast<uint8_t>(sum[channel] / count);
      }
  }
}

std::string ToPacked(const Picture& picture, int pixelsPerUnit) {
  const int row = picture.width * 4, most = engine::PackedPicture::RowsOfStrip(picture.width);
  std::string file = "picture 2 " + std::to_string(picture.width) + " " + std::to_string(picture.height) +
                     " " + std::to_string(pixelsPerUnit) + "\n";
  // Strips go from the bottom up, and so do the rows in them: 10 rows in strips of 4 come as 9 to
  // 6, 5 to 2 and 1 to 0.
  for (int end = picture.height; end > 0; end -= most) {
    std::string strip;
    for (int y = end - 1; y >= std::max(0, end - most); --y)
      strip.append(reinterpret_cast<const char*>(picture.At(0, y)), row);
    const int size = static_cast<int>(strip.size());
    // The bound covers even data that doesn't shrink, so the compression can't run out of room;
    // the string is then cut to the real size.
    std::string packed(LZ4_compressBound(size), '\0');
    packed.resize(LZ4_compress_default(strip.data(), packed.data(), size, static_cast<int>(packed.size())));
    // The strip's packed size comes first, lowest byte first: 300 is written as 44, 1, 0, 0.
    for (int i = 0; i < 4; ++i) file += static_cast<char>(packed.size() >> (8 * i));
    file += packed;
  }
  return file;
}

}  // namespace content
