#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// The world of all scene objects.
class Scene {
 public:
  // The objects without a parent.
  static const std::vector<SceneObject*>& Roots();
  // By name or by path from a root; only active objects. None without one.
  static Ref<SceneObject> Find(std::string_view path);
  // The first running component of a type, in the order in which they were added.
  template <class T>
  static Ref<T> FindComponent() {
    for (Component* component : _Components())
      if (component->Running())
        if (T* found = SceneObject::Cast<T>(component)) return found;
    return {};
  }
  template <class T>
  static std::vector<Ref<T>> FindComponents() {
    std::vector<Ref<T>> all;
    for (Component* component : _Components())
      if (component->Running())
        if (T* found = SceneObject::Cast<T>(component)) all.push_back(found);
    return all;
  }

  // Destroys every object that is not kept and builds the named template in their place. Where its root has
  // no components, the objects below it become the scene's roots.
  static void Change(std::string_view templateName);

  // The path and class of a component or the path of an object, for messages; empty for other owners.
  static std::string Describe(Identity owner);

  // How many objects and components of each class live, with their sizes in bytes.
  struct Census {
    std::string_view className;
    size_t count, bytes;
  };
  static std::vector<Census> CountObjects();

  static void SetPaused(bool paused);
  static void SetFocused(bool focused);
  static void Quit();

  // Destroys everything.
  static void Clear();

  // The steps of a frame.
  static void RunStarts();
  static void RunUpdates();
  static void RunLateUpdates();
  static void FreeDestroyed();

 private:
  friend class SceneObject;
  friend class Component;
  friend class TreeCopy;
  friend class TemplateReader;
  friend void Destroy(Ref<SceneObject>);
  friend void Destroy(Ref<Component>);
  friend void Destroy(Ref<SceneObject>, double);

  struct World;
  struct Updates;

  static World& _World();
  static const std::vector<Component*>& _Components();
  static void _MarkGone(SceneObject* object);
  static void _EndTree(SceneObject* object);
  static void _End(Component* component);
  static void _DestroyOldScene();
  template <class Hook>
  static void _TellAll(Hook hook);
};

}  // namespace engine
