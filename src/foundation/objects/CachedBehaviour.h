#pragma once

#include "engine/drawing/Renderer.h"
#include "engine/scene/SceneObject.h"

class GUI_Button;

// The base of screens: short ways to the place of its object.
class CachedBehaviour : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::SceneObject> transform() const { return Object(); }
  engine::Ref<engine::Renderer> renderer() const;

  float localPositionX() const { return transform()->LocalPosition().x; }
  float localPositionY() const { return transform()->LocalPosition().y; }
  float localPositionZ() const { return transform()->LocalPosition().z; }
  void SetLocalPositionX(float x) { _MoveTo(&engine::Vector3::x, x); }
  void SetLocalPositionY(float y) { _MoveTo(&engine::Vector3::y, y); }
  void SetLocalPositionZ(float z) { _MoveTo(&engine::Vector3::z, z); }
  float localScaleX() const { return transform()->LocalScale().x; }
  float localScaleY() const { return transform()->LocalScale().y; }
  float localScaleZ() const { return transform()->LocalScale().z; }
  void SetLocalScaleX(float x) { _ScaleTo(&engine::Vector3::x, x); }
  void SetLocalScaleY(float y) { _ScaleTo(&engine::Vector3::y, y); }
  void SetLocalScaleZ(float z) { _ScaleTo(&engine::Vector3::z, z); }

  // From the target to this one, in the world; without a target its place in the world.
  engine::Vector3 GetLocalPositionOf(engine::Ref<engine::SceneObject> targetTransform) const;

  void SetActive(bool isActive) { transform()->SetActive(isActive); }
  // At the origin of a new parent, in its size.
  void Place(engine::Ref<engine::SceneObject> parent);

 private:
  void _MoveTo(float engine::Vector3::*axis, float value);
  void _ScaleTo(float engine::Vector3::*axis, float value);

  mutable engine::Ref<engine::Renderer> _cachedRenderer;
};

// The base of what a battle draws.
class MyBehaviour : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::SceneObject> myGO() const { return Object(); }
  engine::Ref<engine::Renderer> myR() const { return _myR; }
  virtual engine::Ref<engine::SceneObject> myT() const { return Object(); }

  // Makes it touchable within this size, once.
  void AddButton(float width, float height);
  engine::Ref<GUI_Button> myButton() const { return _myButton; }

  void OnCreated() override;

 private:
  engine::Ref<engine::Renderer> _myR;
  engine::Ref<GUI_Button> _myButton;
};
