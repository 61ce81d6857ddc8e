#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class Value;

// An object of the scene: a name, a place in the tree and in the world, and components.
class SceneObject final : public Owner {
 public:
  enum class Keep { Local, World };  // what stays the same when an object moves under another parent

  static const ClassInfo& Class();
  static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = {});

  const std::string& Name() const { return _name; }
  void SetName(const std::string& name) { _name = name; }
  int Layer() const { return _layer; }
  void SetLayer(int layer) { _layer = layer; }
  void SetLayerOfTree(int layer);
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string tag) { _tag = std::move(tag); }

  bool Active() const { return _active; }
  void SetActive(bool active);
  bool ActiveInScene() const { return _activeInScene && !_gone; }

  // The tree. Destroyed objects are no children any more.
  Ref<SceneObject> Parent() const { return _parent; }
  void SetParent(Ref<SceneObject> parent, Keep keep = Keep::World);
  bool IsBelow(Ref<SceneObject> ancestor) const;  // also true for itself
  int ChildCount() const { return static_cast<int>(_children.size()); }
  Ref<SceneObject> Child(int index) const;  // none outside the children
  const std::vector<SceneObject*>& Children() const { return _children; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  // From child to child by names with "/", inactive ones included; a child named like the whole rest wins.
  Ref<SceneObject> Find(std::string_view path) const;
  std::string Path() const;  // from the scene's root

  // The place below the parent.
  Vector3 LocalPosition() const { return _position; }
  void SetLocalPosition(Vector3 position);
  Quaternion LocalRotation() const { return _rotation; }
  void SetLocalRotation(Quaternion rotation);
  Vector3 LocalAngles() const;
  void SetLocalAngles(Vector3 degrees);
  Vector3 LocalScale() const { return _scale; }
  void SetLocalScale(Vector3 scale);

  // The place in the world.
  Vector3 Position() const { return ToWorld().Point({}); }
  void SetPosition(Vector3 position);
  Quaternion Rotation() const;
  void SetRotation(Quaternion rotation);
  Vector3 WorldScale() const;
  const Matrix4& ToWorld() const {  // from local points to the world
    if (!_placeKnown) _FindPlace();
    return _world;
  }
  Vector3 WorldPoint(Vector3 local) const { return ToWorld().Point(local); }
  Vector3 LocalPoint(Vector3 world) const { return ToWorld().Inverse().Point(world); }
  // Another number whenever the place in the world may have changed.
  uint32_t PlaceVersion() const;

  template <class T>
  Ref<T> AddComponent() {
    return static_cast<T*>(_Add(T::Class(), typeid(T)));
  }
  Ref<Component> AddComponent(const ClassInfo& info);
  Ref<Component> AddComponent(std::string_view className);  // none for an unknown name
  const std::vector<Component*>& Components() const { return _components; }
  template <class T>
  Ref<T> GetComponent() const {
    for (Component* component : _components)
      if (T* found = Cast<T>(component)) return found;
    return {};
  }
  template <class T>
  std::vector<Ref<T>> GetComponents() const {
    std::vector<Ref<T>> found;
    _Collect<T>(&found);
    return found;
  }
  // Itself first, then its children, depth first.
  template <class T>
  Ref<T> GetComponentBelow(bool inactiveToo = false) const;
  template <class T>
  std::vector<Ref<T>> GetComponentsBelow(bool inactiveToo = false) const;
  // Itself first, then its ancestors.
  template <class T>
  Ref<T> GetComponentAbove() const {
    for (const SceneObject* object = this; object; object = object->_parent)
      if (Ref<T> found = object->GetComponent<T>()) return found;
    return {};
  }

  // Calls the named method of every component that describes it. False if none does.
  bool Send(std::string_view method, const Value* argument = nullptr);

  // A copy of the whole tree, named with "(Clone)": references, bound actions and wiring point into the copy
  // wherever they pointed into the original.
  Ref<SceneObject> Copy(Ref<SceneObject> parent = {}, Keep keep = Keep::Local) const;

  // Another number whenever an object or component somewhere was added, removed, switched on or off or moved
  // in the tree.
  static uint64_t TreeVersion() { return _treeVersion; }

  // Survives a change of the scene, with everything below it.
  void KeepAcrossScenes();

  template <class T>
  static T* Cast(Component* component) {
    if constexpr (requires { T::Class(); })
      return component->GetClass().IsA(T::Class()) ? static_cast<T*>(component) : nullptr;
    else
      return dynamic_cast<T*>(component);
  }

 private:
  friend class Scene;
  friend class Component;
  friend class TreeCopy;
  friend class TemplateReader;
  friend void Destroy(Ref<SceneObject>);
  friend void Destroy(Ref<Component>);

  explicit SceneObject(std::string name) : _name(std::move(name)) {}
  ~SceneObject();

  Component* _Add(const ClassInfo& info, const std::type_info& type);
  template <class T>
  void _Collect(std::vector<Ref<T>>* found) const {
    for (Component* component : _components)
      if (T* match = Cast<T>(component)) found->push_back(match);
  }
  std::vector<SceneObject*>& _Siblings() const;
  void _Detach();
  void _Moved();
  void _FindPlace() const;
  void _UpdateActive();
  void _TellParentChanged();

  static inline uint64_t _treeVersion = 1;  // never goes back

  std::string _name, _tag;
  int _layer = 0;
  bool _active = true, _activeInScene = false, _gone = false;
  bool _outside = false;  // a template: no part of the scene
  bool _kept = false;     // survives a change of the scene
  SceneObject* _parent = nullptr;
  std::vector<SceneObject*> _children;
  std::vector<Component*> _components;

  Vector3 _position, _scale{1, 1, 1};
  Quaternion _rotation;
  mutable uint32_t _placeVersion = 1;
  mutable bool _placeKnown = false;  // if not, no descendant's is known either
  mutable Matrix4 _world;
};

// Destroys an object with everything below it, or one component. It takes effect at once for everyone who
// looks; calls still reach it until the frame's end. A second call does nothing.
void Destroy(Ref<SceneObject> object);
void Destroy(Ref<Component> component);
void Destroy(Ref<SceneObject> object, double afterSeconds);

template <class T>
Ref<T> SceneObject::GetComponentBelow(bool inactiveToo) const {
  if (!inactiveToo && !_active) return {};
  if (Ref<T> found = GetComponent<T>()) return found;
  for (SceneObject* child : _children)
    if (Ref<T> found = child->GetComponentBelow<T>(inactiveToo)) return found;
  return {};
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponentsBelow(bool inactiveToo) const {
  std::vector<Ref<T>> found;
  auto visit = [&found, inactiveToo](const SceneObject* object, auto& self) -> void {
    if (!inactiveToo && !object->_active) return;
    object->_Collect<T>(&found);
    for (SceneObject* child : object->_children) self(child, self);
  };
  visit(this, visit);
  return found;
}

}  // namespace engine
