#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {

// An object tree that was read from a text. It lives outside the scene: code may find components in it and
// write into them; its hooks do not run. The text, indented by two spaces a level:
//
//   object Dialog
//     position 0 100 0             a field of the object
//     + Panel                      a component; its fields follow
//       depth 10
//     object Close
//       + Button
//         onClick .. Dialog.Close now     an object's path, a component's method, an argument
//         label ./Text                    a reference: the component of the field's class on that object
//       object Text
//
// Paths lead from the object itself: "." is the object, ".." its parent, a leading "/" the root. A field that
// is a list takes one element a line; one of a fixed length takes the element's place, from 0, before it.
// "\n" in a text breaks the line. Lines that begin with "#" are comments. An object begins on its parent's
// layer.
class Template {
 public:
  static constexpr const char* Extension = ".object";
  static std::shared_ptr<Template> ReadResource(std::string bytes, const std::string& path);

  // Null for a text with errors; `errors` gets a line for each, with its line number.
  static std::shared_ptr<Template> Read(std::string_view text, std::string* errors);

  explicit Template(SceneObject* root) : _root(root) {}
  ~Template();

  Ref<SceneObject> Root() const { return _root; }
  // A copy in the scene, under its own name.
  Ref<SceneObject> Make(Ref<SceneObject> parent = {}) const;

 private:
  friend class TemplateReader;

  Ref<SceneObject> _root;
};

}  // namespace engine
