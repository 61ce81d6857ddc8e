#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace services {

// What the game downloads apart from its requests: asset bundles, pictures and web pages.
class Content {
 public:
  // `pages` holds web pages and pictures (drawn as SVG, sent as PNG), `bundles` the built bundles with their
  // list, and the pictures whose gaps the content builder has filled.
  Content(std::filesystem::path pages, std::filesystem::path bundles)
      : _pages(std::move(pages)), _bundles(std::move(bundles)) {}

  struct File {
    std::string type;
    std::string bytes;
  };
  std::optional<File> Find(const std::string& path) const;
  std::optional<File> FindPage(const std::string& path) const;  // all but the bundles
  std::string BundleList() const;                               // empty without bundles

 private:
  std::filesystem::path _pages;
  std::filesystem::path _bundles;
};

}  // namespace services
