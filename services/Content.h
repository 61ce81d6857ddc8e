#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace services {

// What the game downloads apart from its requests: asset bundles with their manifest, pictures and web pages.
class Content {
 public:
  // `pages` holds web pages and pictures (drawn as SVG, sent as PNG), `bundles` the bundles, named by their
  // paths.
  Content(std::string pages, std::string bundles);

  struct File {
    std::string type;
    std::string bytes;
  };
  std::optional<File> Find(const std::string& path);

  // One row for each bundle: the name's hash, version, check value, size.
  std::string Manifest();

 private:
  struct Bundle {
    std::string path;
    std::string stamp;  // tells whether the row still holds
    std::string row;
  };

  std::string _pages;
  std::string _bundles;
  std::mutex _mutex;
  std::map<std::string, Bundle> _known;  // by the hash of the name
};

}  // namespace services
