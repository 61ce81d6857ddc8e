#pragma once

#include "engine/scene/SceneObject.h"

// The root of everything that a battle puts into the scene.
class GPObjs : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<engine::SceneObject> myT();

  static void Create();
  static void Destroy();

  void OnCreated() override;
};

// Stands in the battle's scene. Effects that outlive what caused them go below it.
class GPStaticObj : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<engine::SceneObject> myT();

  void OnCreated() override;
};
