/*
 * Builds a web address from a scheme, host, port, path and an ordered list of query items. Both
 * kinds of output join the same front and query; the items are encoded in either, the front in
 * just one.
 */
#include "foundation/text/MUri.h"

#include <algorithm>

#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"

namespace CV {

namespace {

const engine::Setting webHost("web-host", "localhost", "the host of web addresses that name none");

std::string EncodeItem(std::string_view text) {
  return engine::Http::EncodeUrl(text, "!'()*-._~");
}

}  // namespace

MUri::MUri() : host(webHost.Get()) {}

void MUri::AddQuery(std::string_view key, std::string_view value) {
  // A key that is there keeps its place in the order. A value alone has the empty key, so a second
  // one replaces the first.
  auto found =
      std::find_if(_queries.begin(), _queries.end(), [key](const auto& item) { return item.first == key; });
  if (found == _queries.end())
    _queries.emplace_back(key, value);
  else
    found->second = value;
}

void MUri::RemoveQuery(std::string_view key) {
  std::erase_if(_queries, [key](const auto& item) { return item.first == key; });
}

std::string MUri::ToEncodedUrl() const {
  return engine::Http::EncodeUrl(_Front(), "!#$&'()*+,-./:;=?@_~") + _Query();
}

std::string MUri::ToRawUrl() const {
  return _Front() + _Query();
}

std::string MUri::_Front() const {
  return scheme + "://" + host + (port == 80 ? "" : ":" + std::to_string(port)) +
         (path.empty() || path.starts_with('/') ? path : "/" + path);
}

std::string MUri::_Query() const {
  std::string query;
  for (const auto& [key, value] : _queries) {
    // An empty text marks the first item. The items a=1 and a lone b give "?a=1&b"; no items at
    // all give "?".
    query += query.empty() ? "?" : "&";
    if (!key.empty()) query += EncodeItem(key) + "=";
    query += EncodeItem(value);
  }
  return query.empty() ? "?" : query;
}

}  // namespace CV
