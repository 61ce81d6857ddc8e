#pragma once

#include "engine/canvas/CanvasLayout.h"
#include "engine/scene/Template.h"

// A list for the contents of dialogs and screens: rows below each other, which a finger moves.
class ScrollContent : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Resize(float width, float height) { sizeDelta->SetMinSize({width, height}); }
  void SetUp(float spacing, float top, float bottom, float left, float right);
  engine::Ref<engine::SceneObject> CreateChild(const std::shared_ptr<engine::Template>& child) {
    return child->Make(parent);
  }
  void Add(engine::Ref<engine::SceneObject> childObject) {
    childObject->SetParent(parent, engine::SceneObject::Keep::Local);
  }
  engine::Ref<engine::SceneObject> ParentTransForm() const { return parent; }

  engine::Ref<engine::CanvasElement> sizeDelta;
  engine::Ref<engine::SceneObject> parent;  // of the rows
  engine::Ref<engine::CanvasLayout> verticalLayout;
};
