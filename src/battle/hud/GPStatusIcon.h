#pragma once

#include <memory>

#include "engine/objects/Action.h"

class MText;
class TexObj;
namespace engine {
class Material;
class SceneObject;
}  // namespace engine
namespace GP {
struct StatusIconInfo;
}

// Shows a status: its picture, a mark in two of its corners, and a number in the colour of its element.
class GPStatusIcon : public engine::Owner {
 public:
  void Init(const std::shared_ptr<engine::Material>& mat, float size);
  void Set(const GP::StatusIconInfo& info);

  float flashValue() const;
  void SetFlashValue(float value);
  void SetAlpha(float alpha);
  void SetLayer(int layer);
  void SetSortingOrder(int a);
  void AddButtonDownEvent(const engine::Action<>& action);  // once, however often it is added
  int32_t GetNumID() const { return -1; }

  engine::Ref<engine::SceneObject> myT;
  engine::Ref<TexObj> mainTO;

 private:
  engine::Ref<TexObj> _additionalTO, _lowerLeftTO;
  engine::Ref<MText> _numText;
  float _size = 0;
};
