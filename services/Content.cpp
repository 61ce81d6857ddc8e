/*
 * Answers a download path with a content type and bytes: asset bundles under hashed names, the
 * list of these bundles, web pages, and PNG pictures drawn from SVG files. Find chooses by folder
 * and extension. For bundles it first runs Manifest, which brings _known up to date, and then
 * looks the name up there. Manifest keeps its rows between calls and reads a file again only when
 * its size or time of writing has changed.
 */
#include "Content.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>

#include "Crypto.h"

namespace services {
namespace {

constexpr size_t checkedBytes = 1024;

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  // Opening a folder as a stream can succeed on some systems, hence the second check. An empty
  // file still gives an empty string, not nullopt.
  if (!file || !std::filesystem::is_regular_file(path)) return std::nullopt;
  std::stringstream bytes;
  bytes << file.rdbuf();
  return bytes.str();
}

std::string Lower(std::string text) {
  // The sign is taken as unsigned char because tolower is undefined for negative values other than
  // EOF.
  std::ranges::transform(text, text.begin(), [](unsigned char sign) { return std::tolower(sign); });
  return text;
}

std::optional<std::string> DrawPng(const std::string& svg) {
  const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> picture(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr),
      g_object_unref);
  double width = 0;
  double height = 0;
  // A picture that can't be parsed, or whose size can't be told in pixels, gives no PNG.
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
  // Cairo hands over the PNG piece by piece. The lambda captures nothing, so that it can serve as
  // a C callback, and finds the string through the pointer passed last.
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

Content::Content(std::string pages, std::string bundles)
    : _pages(std::move(pages)), _bundles(std::move(bundles)) {}

std::string Content::Manifest() {
  // The lock is held for the whole scan. std::mutex can't be locked twice by one thread, so a
  // caller must not hold it already.
  const std::lock_guard lock(_mutex);
  std::map<std::string, Bundle> found;
  if (std::filesystem::is_directory(_bundles)) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_bundles)) {
      if (!entry.is_regular_file()) continue;
      // Case doesn't count in a bundle's name: "UI/Logo" and "ui/logo" give the same hash.
      const std::string name = Md5(Lower(std::filesystem::relative(entry.path(), _bundles)));
      const std::string stamp = std::to_string(entry.file_size()) + " " +
                                std::to_string(entry.last_write_time().time_since_epoch().count());
      // A bundle not seen before gets an empty stamp here, which equals no real one, so its row is
      // built below.
      Bundle& bundle = found[name] = _known[name];
      if (bundle.stamp == stamp) continue;
      const std::string bytes = ReadFile(entry.path()).value_or("");
      // Takes the last 1024 bytes, or the whole file if it is shorter: 5000 bytes are cut at 3976,
      // 300 at 0.
      std::string end = bytes.substr(bytes.size() - std::min(bytes.size(), checkedBytes));
      std::ranges::reverse(end);
      bundle = {entry.path(), stamp,
                name + "," + Md5(bytes) + "," + Md5(end) + "," + std::to_string(bytes.size()) + "\n"};
    }
  }
  // Replacing the map, instead of adding to it, drops the bundles whose files are gone.
  _known = found;
  std::string manifest;
  for (const auto& [name, bundle] : _known) manifest += bundle.row;
  return manifest;
}

std::optional<Content::File> Content::Find(const std::string& path) {
  const auto slash = path.rfind('/');
  if (slash == std::string::npos) return std::nullopt;
  const std::string folder = path.substr(0, slash);
  const std::string name = path.substr(slash + 1);
  const auto file = [](const char* type, std::optional<std::string> bytes) {
    return bytes ? std::optional(File{type, *bytes}) : std::nullopt;
  };
  if (folder == "/bundles") {
    // Must run before the lock below is taken, as Manifest locks the same mutex.
    const std::string manifest = Manifest();
    if (name == "assethashserver.csv") return file("text/csv", manifest);
    const std::lock_guard lock(_mutex);
    const auto bundle = _known.find(name);
    return bundle == _known.end() ? std::nullopt
                                  : file("application/octet-stream", ReadFile(bundle->second.path));
  }
  // The folder has to match exactly, so "/pages/sub/a.html" finds nothing: its folder is
  // "/pages/sub".
  const std::filesystem::path wanted = std::filesystem::path(_pages) / name;
  if (folder == "/pages" && wanted.extension() == ".html")
    return file("text/html; charset=utf-8", ReadFile(wanted));
  if (folder == "/pages" && wanted.extension() == ".css") return file("text/css", ReadFile(wanted));
  if (folder == "/pictures" && wanted.extension() == ".png") {
    const auto svg = ReadFile(std::filesystem::path(wanted).replace_extension(".svg"));
    return svg ? file("image/png", DrawPng(*svg)) : std::nullopt;
  }
  return std::nullopt;
}

}  // namespace services
