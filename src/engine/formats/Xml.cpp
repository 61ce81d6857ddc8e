/*
 * Copies a document out of pugixml's tree into plain XmlElement values, which don't need the
 * parser's memory afterwards. Read parses and lets Fill descend from the outermost element; the
 * lookups then search direct children only.
 */
#include "engine/formats/Xml.h"

#include <algorithm>
#include <pugixml.hpp>

namespace engine {

namespace {

constexpr int DeepestElement = 200;  // documents from outside must not fill the stack

bool Fill(const pugi::xml_node& node, int level, XmlElement* element) {
  // The outermost element is level 1, so 200 levels pass and the next one fails the document.
  if (level > DeepestElement) return false;
  element->name = node.name();
  element->text = node.text().get();
  for (const pugi::xml_attribute& attribute : node.attributes())
    element->attributes.emplace(attribute.name(), attribute.value());
  // Text and comments among the children are skipped as successes; the first failure stops the
  // walk. The new child's address holds during the call, since its siblings are added only
  // afterwards.
  return std::all_of(node.begin(), node.end(), [&](const pugi::xml_node& child) {
    return child.type() != pugi::node_element || Fill(child, level + 1, &element->children.emplace_back());
  });
}

}  // namespace

std::optional<XmlElement> XmlElement::Read(std::string_view document, std::string* error) {
  pugi::xml_document read;
  pugi::xml_parse_result result =
      read.load_buffer(document.data(), document.size(), pugi::parse_default | pugi::parse_trim_pcdata);
  XmlElement root;
  bool isDocument = result && read.document_element();
  if (isDocument && Fill(read.document_element(), 1, &root)) return root;
  if (error) *error = isDocument ? "too many levels" : result.description();
  return {};
}

const XmlElement* XmlElement::Child(std::string_view childName) const {
  // The pointer goes into children and holds only until that vector changes.
  auto found = std::ranges::find(children, childName, &XmlElement::name);
  return found == children.end() ? nullptr : &*found;
}

std::string XmlElement::TextOf(std::string_view childName) const {
  const XmlElement* child = Child(childName);
  return child ? child->text : "";
}

}  // namespace engine
