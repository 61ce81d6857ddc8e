#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace CV {

// An address for the browser or another application, under construction.
class MUri {
 public:
  MUri();

  std::string scheme = "http", host, path;
  int32_t port = 80;

  // Replaces the value of a key that is there.
  void AddQuery(std::string_view key, std::string_view value);
  void AddQuery(std::string_view value) { AddQuery("", value); }  // a value alone
  void RemoveQuery(std::string_view key);

  std::string ToEncodedUrl() const;
  std::string ToSystemUri() const { return ToEncodedUrl(); }  // as the platform takes it
  std::string ToRawUrl() const;                               // only its query is encoded
  std::string ToString() const { return "[MUri] " + ToRawUrl(); }

 private:
  std::string _Front() const;
  std::string _Query() const;

  std::vector<std::pair<std::string, std::string>> _queries;
};

}  // namespace CV
