#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An element of an XML document, with everything inside it.
struct XmlElement {
  std::string name, text;  // the text directly inside, without the space around it
  std::map<std::string, std::string> attributes;
  std::vector<XmlElement> children;

  // The outermost element. None, with the reason in `error`, for anything that is no document.
  static std::optional<XmlElement> Read(std::string_view document, std::string* error = nullptr);

  const XmlElement* Child(std::string_view childName) const;  // the first one of that name, or null
  std::string TextOf(std::string_view childName) const;       // "" without such a child
};

}  // namespace engine
