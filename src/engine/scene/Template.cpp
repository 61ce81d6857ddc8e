/*
 * Builds a tree of objects and components from indented text, and copies such trees into the
 * scene. The reader's constructor does all the work in two passes: the lines build the tree from
 * the top down, and component fields that can refer to something are set once the tree is
 * complete. An error doesn't end the reading, so one run can report several. Template::Read then
 * gives a template only if the error text is empty, so the caller has to pass it in empty.
 */
#include "engine/scene/Template.h"

#include "engine/objects/IndentedText.h"
#include "engine/objects/MethodCall.h"
#include "engine/objects/Value.h"
#include "engine/platform/Log.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/SceneWorld.h"

namespace engine {

namespace {

// A backslash before "n" gives a line break, and before another character it gives that character,
// so two of them give one. A backslash at the very end has nothing to escape and stays.
std::string Unescaped(std::string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\' && i + 1 < text.size()) {
      ++i;
      result += text[i] == 'n' ? '\n' : text[i];
    } else {
      result += text[i];
    }
  }
  return result;
}

// Level 200 is still accepted. The limit bounds the recursion of what walks the tree, such as
// TreeCopy::_Make.
constexpr size_t DeepestObject = 200;

}  // namespace

class TemplateReader {
 public:
  TemplateReader(std::string_view text, std::string* errors) : _errors(errors) {
    for (const auto& line : IndentedText(text, errors).lines) {
      _line = line.number;
      _ReadLine(line.level, line.text);
    }
    // These fields wait for the last line because a path may name an object further down. They are
    // set in the order of their lines, so the elements of a list keep theirs.
    for (const Later& later : _later) {
      // Errors take their number from _line, so it goes back to the line the field came from.
      _line = later.line;
      _SetField(later.object, later.target, *later.member, later.text);
    }
    if (_levels.empty()) _Error("there is no object");
  }

  // The root stays at place 0 once it is read: later lines shorten _levels to their own level,
  // which is at least 1.
  SceneObject* Root() const { return _levels.empty() ? nullptr : _levels[0].object; }

 private:
  struct Level {
    SceneObject* object = nullptr;
    // On a component's level, `object` is the one that holds it.
    Component* component = nullptr;  // null on an object's own level
  };
  struct Later {  // a field that can refer to what has not been read yet
    SceneObject* object;
    void* target;
    const Member* member;
    // Only a view: the characters must outlive the second pass.
    std::string_view text;
    int line;
  };

  void _Error(const std::string& what) { IndentedText::AddError(_errors, _line, what); }

  void _ReadLine(size_t level, std::string_view text) {
    // A line may lie at most one level below the last object or component. With only the root
    // open, level 1 is fine and level 2 is an error. A component that could not be made opens no
    // level, so its fields end here too.
    if (level > _levels.size() || level > DeepestObject) return _Error("the indentation is too deep");
    std::string_view whole = text, key = TakeWord(&text);
    if (key == "object") return _ReadObject(level, text);
    if (level == 0) return _Error("an object is expected");
    // Closes what the line is no longer part of, so that the last level left is the one that holds
    // it. A line of level 1 after a component's fields leaves just the root.
    _levels.resize(level);
    Level above = _levels.back();
    if (key == "+") {
      if (above.component) return _Error("a component can't hold a component");
      // A class without makeComponent is known but can't be added.
      const ClassInfo* info = ClassInfo::ByName(text);
      if (!info || !info->makeComponent) return _Error("no component class " + std::string(text));
      _levels.push_back({above.object, above.object->AddComponent(*info).Reach()});
      return;
    }
    const ClassInfo& info = above.component ? above.component->GetClass() : SceneObject::Class();
    const Member* member = info.Find(key);
    if (!member || member->isMethod)
      return _Error("no field " + std::string(key) + " in " + std::string(info.name) + " (" +
                    std::string(whole) + ")");
    void* target = above.component ? static_cast<void*>(above.component) : above.object;
    // An object's own fields are set at once; only those of components are put off, and only if
    // their type may refer to something.
    if (above.component && MayRefer(*member->type))
      _later.push_back({above.object, target, member, text, _line});
    else
      _SetField(above.object, target, *member, text);
  }

  void _ReadObject(size_t level, std::string_view name) {
    if (level == 0 && !_levels.empty()) return _Error("there is more than one root");
    if (level > 0 && _levels[level - 1].component) return _Error("a component can't hold an object");
    auto* object = new SceneObject(std::string(name));
    if (level == 0) {
      // The root joins the world's templates before its children are read, so even a half-read
      // tree has an owner.
      object->_outside = true;
      Scene::_World().templates.push_back(object);
    } else {
      _levels.resize(level);
      object->_parent = _levels.back().object;
      // The layer the parent has at this line.
      object->_layer = object->_parent->_layer;
      object->_parent->_children.push_back(object);
    }
    _levels.push_back({object, nullptr});
  }

  // Sets one field from the rest of its line. `read` stays false on each way out that has not
  // stored a value, and that becomes the error.
  void _SetField(SceneObject* object, void* target, const Member& member, std::string_view text) {
    bool read = false;
    member.Edit(target, [&](void* field) {
      const Type& type = *member.type;
      if (type.kind == Type::List && type.resize) {
        // Growing the list by one tells the two sorts apart. A list of 2 elements grows to 3, and
        // the text goes to place 2. An array of 4 stays at 4, so the place is read from the text:
        // "1 7" puts 7 at place 1, while place 4 is refused.
        size_t place = type.count(field);
        type.resize(field, place + 1);
        bool isArray = type.count(field) == place;
        if (isArray && !ReadText(TypeOf<size_t>(), &place, TakeWord(&text))) return;
        read = place < type.count(field) && _ReadValue(object, *type.element, type.at(field, place), text);
      } else {
        read = _ReadValue(object, type, field, text);
      }
    });
    if (!read) _Error("can't read \"" + std::string(text) + "\" as " + std::string(member.name));
  }

  bool _ReadValue(SceneObject* from, const Type& type, void* value, std::string_view text) {
    if (type.kind == Type::Reference) return _ReadReference(from, type, static_cast<Identity*>(value), text);
    if (&type == &TypeOf<MethodCall>()) return _ReadCall(from, static_cast<MethodCall*>(value), text);
    // The call is read first and added only if its object and method were found, so a failed line
    // leaves the event as it was.
    if (type.kind == Type::Callable && type.add) {
      MethodCall call;
      if (!_ReadCall(from, &call, text)) return false;
      type.add(value, Action<>(call.target, call));
      return true;
    }
    return ReadText(type, value, type.kind == Type::Text ? Unescaped(text) : std::string(text));
  }

  // A field of the class SceneObject takes the object itself. For another class the object's
  // components are tried in order, and the first that is of that class wins.
  bool _ReadReference(SceneObject* from, const Type& type, Identity* reference, std::string_view path) {
    SceneObject* object = _FindObject(from, path);
    if (!object || !type.record) return false;
    if (&type.record() == &SceneObject::Class()) {
      *reference = object;
      return true;
    }
    for (Component* component : object->Components())
      if (component->GetClass().IsA(type.record())) {
        *reference = component;
        return true;
      }
    return false;
  }

  // In ".. Dialog.Close now" the path is "..", the class "Dialog", the method "Close" and the
  // argument "now". The class name must be that of the component exactly; unlike in a reference,
  // the name of a base class finds nothing.
  bool _ReadCall(SceneObject* from, MethodCall* call, std::string_view text) {
    SceneObject* object = _FindObject(from, TakeWord(&text));
    std::string_view method = TakeWord(&text);
    size_t dot = method.find('.');
    if (!object || dot == std::string_view::npos) return false;
    for (Component* component : object->Components()) {
      const ClassInfo& info = component->GetClass();
      const Member* member = info.Find(method.substr(dot + 1));
      if (info.name != method.substr(0, dot) || !member || !member->isMethod) continue;
      *call = {component, std::string(method.substr(dot + 1)), Unescaped(text)};
      return true;
    }
    return false;
  }

  // Steps up are taken here, and what is left goes to Find. From a button, "../Text" moves to its
  // parent and looks for "Text" there; "/" alone leaves an empty path and gives the root. A path
  // that climbs above the root gives null.
  SceneObject* _FindObject(SceneObject* from, std::string_view path) const {
    if (path.starts_with('/')) {
      from = Root();
      path.remove_prefix(1);
    }
    while (path == "." || path.starts_with("./")) path.remove_prefix(std::min<size_t>(2, path.size()));
    while (path == ".." || path.starts_with("../")) {
      path.remove_prefix(std::min<size_t>(3, path.size()));
      if (!from->_parent) return nullptr;
      from = from->_parent;
    }
    return path.empty() ? from : from->Find(path).Get();
  }

  std::string* _errors;
  std::vector<Level> _levels;  // from the root to the line before
  std::vector<Later> _later;
  int _line = 0;
};

std::shared_ptr<Template> Template::Read(std::string_view text, std::string* errors) {
  TemplateReader reader(text, errors);
  std::shared_ptr<Template> result;
  // The template is made even if there were errors, because its destructor is what destroys the
  // half-read tree.
  if (reader.Root()) result = Loaded::Make<Template>(reader.Root());
  return errors->empty() ? result : nullptr;
}

std::shared_ptr<Template> Template::ReadResource(std::string bytes, const std::string& path) {
  std::string errors;
  auto result = Read(bytes, &errors);
  if (!errors.empty()) Log::Error(path + ":\n" + errors);
  return result;
}

Template::~Template() {
  Destroy(_root);
}

Ref<SceneObject> Template::Make(Ref<SceneObject> parent) const {
  Ref<SceneObject> copy = _root->Copy(parent);
  // Copy adds "(Clone)" to the name, so the template's own is set again.
  copy->SetName(_root->Name());
  return copy;
}

}  // namespace engine
