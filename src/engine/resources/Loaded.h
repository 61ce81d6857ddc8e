#pragma once

#include <cstddef>
#include <cstdint>
#include <list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// What takes the memory: everything of a kind that exists now, whether it was read, downloaded or made by
// code.
namespace engine::Loaded {

enum class Kind : uint8_t {
  Object,  // all of the others, and every component
  SceneObject,
  Texture,
  ParticleSystem,
  Atlas,
  Material,
  AnimationClip,
  AudioClip,
  SkeletonAnimation,
  Mesh
};

struct Item {
  std::string name;
  size_t bytes = 0;
  // Of a texture:
  int width = 0, height = 0;
  const char* format = "";
};

// Resources by their age, objects in the order of their trees; inactive ones and templates too.
std::vector<Item> List(Kind kind);

template <class T>
std::list<const T*>& Living() {
  static auto* living = new std::list<const T*>;  // outlives whatever holds one of them
  return *living;
}

// In place of `std::shared_ptr<T>(thing)` and `std::make_shared`, for the resources among the kinds: it is
// listed until it is freed.
template <class T>
std::shared_ptr<T> Own(T* thing) {
  return {thing, [place = Living<T>().insert(Living<T>().end(), thing)](T* freed) {
            Living<T>().erase(place);
            delete freed;
          }};
}
template <class T, class... Args>
std::shared_ptr<T> Make(Args&&... args) {
  return Own(new T(std::forward<Args>(args)...));
}

}  // namespace engine::Loaded
