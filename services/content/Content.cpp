/*
 * Finds the file for a path of a request in two folders, by the path's beginning and extension.
 * `NameIn` reduces the path to a plain name, `ReadFile` reads it, and `FileOf` adds the type; an
 * absent value passes through all of them to the caller. Pictures take a detour: a PNG is asked
 * for, an SVG is read, and `PngOf` draws it.
 */
#include "content/Content.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>

namespace services {
namespace {

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  // The name may be empty or "..", which gives a folder and not a regular file.
  if (!file || !std::filesystem::is_regular_file(path)) return std::nullopt;
  // `ate` opens the file at its end, so the position is its size.
  std::string bytes(static_cast<size_t>(file.tellg()), '\0');
  file.seekg(0).read(bytes.data(), std::ssize(bytes));
  return bytes;
}

std::optional<std::string> DrawPng(const std::string& svg) {
  const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> picture(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr),
      g_object_unref);
  double width = 0;
  double height = 0;
  // A size in percent, for one, can't be told in pixels, and then there is no picture.
  if (!picture || !rsvg_handle_get_intrinsic_size_in_pixels(picture.get(), &width, &height))
    return std::nullopt;
  const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(width), static_cast<int>(height)),
      cairo_surface_destroy);
  const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()),
                                                                   cairo_destroy);
  // The surface has whole pixels, the area the exact size: a width of 64.5 is drawn as such, and
  // the last half pixel is cut off.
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

// Each is drawn once: there are few, and it takes a while.
std::optional<std::string> PngOf(const std::string& svg) {
  static std::mutex mutex;
  static std::map<std::string, std::optional<std::string>> drawn;
  const std::lock_guard lock(mutex);
  // The key is the whole SVG text, so a changed file is drawn anew. A failure is kept as well. The
  // lock is held while drawing, so a second request for the same picture waits and finds it done.
  const auto [picture, isNew] = drawn.try_emplace(svg);
  if (isNew) picture->second = DrawPng(svg);
  return picture->second;
}

// The file that `path` names in `folder`. Only plain names count: others could lead out of the folder, or end
// before their extension.
std::optional<std::filesystem::path> NameIn(const std::string& folder, const std::string& path) {
  if (!path.starts_with(folder)) return std::nullopt;
  const std::string name = path.substr(folder.size());
  // `unsigned char` is needed because `isalnum` isn't defined for negative values.
  const auto isPlain = [](unsigned char sign) {
    return std::isalnum(sign) || sign == '.' || sign == '-' || sign == '_';
  };
  if (!std::all_of(name.begin(), name.end(), isPlain)) return std::nullopt;
  return name;
}

std::optional<Content::File> FileOf(const char* type, std::optional<std::string> bytes) {
  if (!bytes) return std::nullopt;
  return Content::File{type, std::move(*bytes)};
}

}  // namespace

std::string Content::BundleList() const {
  const auto list = Find("/bundles/assethashserver.csv");
  return list ? list->bytes : "";
}

std::optional<Content::File> Content::Find(const std::string& path) const {
  const auto bundle = NameIn("/bundles/", path);
  // With no folder of bundles, the bare name would be looked up in the working directory.
  if (bundle && !_bundles.empty()) return FileOf("application/octet-stream", ReadFile(_bundles / *bundle));
  return FindPage(path);
}

std::optional<Content::File> Content::FindPage(const std::string& path) const {
  if (const auto page = NameIn("/pages/", path)) {
    if (page->extension() == ".html") return FileOf("text/html; charset=utf-8", ReadFile(_pages / *page));
    if (page->extension() == ".css") return FileOf("text/css", ReadFile(_pages / *page));
  }
  if (const auto picture = NameIn("/pictures/", path); picture && picture->extension() == ".png") {
    const auto name = std::filesystem::path(*picture).replace_extension(".svg");
    // For "/pictures/a.png" this is "a.svg" among the pages, which goes before the one in the
    // bundles' "pictures".
    auto svg = ReadFile(_pages / name);
    if (!svg && !_bundles.empty()) svg = ReadFile(_bundles / "pictures" / name);
    if (svg) return FileOf("image/png", PngOf(*svg));
  }
  return std::nullopt;
}

}  // namespace services
