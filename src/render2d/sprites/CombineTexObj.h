#pragma once

#include <vector>

#include "render2d/sprites/TexObj.h"

namespace GP {

// Sprites below one object of the battle, known by the order in which they were added.
class CombineTexObj {
 public:
  CombineTexObj();

  engine::Ref<engine::SceneObject> myT() const { return _myT; }
  int Add(const engine::Ref<TexObj>& to, engine::Vector3 localPos);
  engine::Ref<TexObj> GetTexObj(int id) const { return _texObjs.at(static_cast<size_t>(id)); }
  void SetActive(int id, bool isActive) const;
  void SetUV(int id, int newTexID) const;  // another picture in the same rectangle

 private:
  engine::Ref<engine::SceneObject> _myT;
  std::vector<engine::Ref<TexObj>> _texObjs;
};

}  // namespace GP
