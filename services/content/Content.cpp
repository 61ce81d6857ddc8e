#include "content/Content.h"

#include <librsvg/rsvg.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>

namespace services {
namespace {

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file || !std::filesystem::is_regular_file(path)) return std::nullopt;
  std::stringstream bytes;
  bytes << file.rdbuf();
  return bytes.str();
}

std::optional<std::string> DrawPng(const std::string& svg) {
  const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> picture(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr),
      g_object_unref);
  double width = 0;
  double height = 0;
  if (!picture || !rsvg_handle_get_intrinsic_size_in_pixels(picture.get(), &width, &height))
    return std::nullopt;
  const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(width), static_cast<int>(height)),
      cairo_surface_destroy);
  const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()),
                                                                   cairo_destroy);
  const RsvgRectangle area{0, 0, width, height};
  if (!rsvg_handle_render_document(picture.get(), context.get(), &area, nullptr)) return std::nullopt;
  std::string png;
  cairo_surface_write_to_png_stream(
      surface.get(),
      [](void* out, const unsigned char* bytes, unsigned int size) {
        static_cast<std::string*>(out)->append(reinterpret_cast<const char*>(bytes), size);
        return CAIRO_STATUS_SUCCESS;
      },
      &png);
  return png;
}

}  // namespace

std::string Content::BundleList() const {
  const auto list = Find("/bundles/assethashserver.csv");
  return list ? list->bytes : "";
}

std::optional<Content::File> Content::Find(const std::string& path) const {
  const auto slash = path.rfind('/');
  if (slash == std::string::npos) return std::nullopt;
  const std::string folder = path.substr(0, slash);
  const std::filesystem::path name = path.substr(slash + 1);
  const auto file = [](const char* type, std::optional<std::string> bytes) {
    return bytes ? std::optional(File{type, *bytes}) : std::nullopt;
  };
  if (folder == "/bundles" && !_bundles.empty())
    return file("application/octet-stream", ReadFile(_bundles / name));
  if (folder == "/pages" && name.extension() == ".html") {
    return file("text/html; charset=utf-8", ReadFile(_pages / name));
  }
  if (folder == "/pages" && name.extension() == ".css") return file("text/css", ReadFile(_pages / name));
  if (folder == "/pictures" && name.extension() == ".png") {
    const auto svg = ReadFile((_pages / name).replace_extension(".svg"));
    return svg ? file("image/png", DrawPng(*svg)) : std::nullopt;
  }
  return std::nullopt;
}

}  // namespace services
