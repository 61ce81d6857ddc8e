#pragma once

#include "engine/drawing/Material.h"
#include "engine/scene/SceneObject.h"
#include "foundation/objects/Singleton.h"

// A battle's background, tinted by an element.
class UIBackground : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  virtual void ChangeColor(int32_t /*element*/) {}
};

class UIBackgroundType1 : public UIBackground {
 public:
  static const engine::ClassInfo& Class();
  std::shared_ptr<engine::Material> changeColorMat;
  void ChangeColor(int32_t element) override;
};

// Holds the one background of the battle screen. Until it is created, nothing happens.
class UIBackgroundHandler : public Singleton<UIBackgroundHandler> {
 public:
  void Create();
  void ChangeColor(int32_t element);
  void Enable() { _SetActive(true); }
  void Disable() { _SetActive(false); }
  void Destroy();

 private:
  void _SetActive(bool active);

  engine::Ref<engine::SceneObject> _backgroundParentT;
  engine::Ref<UIBackground> _uiBackground;
};
