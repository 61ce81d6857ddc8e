/*
 * Gives widget tests a running scene and short ways to fill it. The helpers create an object below
 * a parent, set its layer, and only then add the component and its rectangle or depth. Widgets go
 * under the shared panel unless a test names another parent, which is how it nests them.
 */
#pragma once

#include "engine/drawing/Atlas.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "support/Drive.h"

// A window with a widget root and one panel, in which a test puts its widgets.
class WidgetStage : public testing::Test {
 protected:
  template <class T>
  static engine::Ref<T> Add(std::string name, engine::Rect rect, engine::Ref<engine::SceneObject> parent) {
    auto object = engine::SceneObject::Create(std::move(name), parent);
    object->SetLayer(parent->Layer());
    engine::Ref<T> widget = object->AddComponent<T>();
    widget->SetRect(rect);
    return widget;
  }
  template <class T>
  engine::Ref<T> Add(std::string name, engine::Rect rect) {
    return Add<T>(std::move(name), rect, panel->Object());
  }
  engine::Ref<engine::Panel> AddPanel(std::string name, int depth) {
    auto object = engine::SceneObject::Create(std::move(name), root->Object());
    object->SetLayer(Layer);
    engine::Ref<engine::Panel> added = object->AddComponent<engine::Panel>();
    added->SetDepth(depth);
    return added;
  }
  // A plain square of one colour, as an atlas of its own.
  static std::shared_ptr<engine::Atlas> Paint(engine::Color32 color = {}, int size = 8) {
    auto texture = engine::Texture::Make(engine::Image(size, size, color), {.smooth = false});
    texture->name = "square";
    return engine::Atlas::OfTexture(texture);
  }

  static constexpr int Layer = 8;
  // The order of these members matters: drive comes first, root is made next, and AddPanel needs
  // root to be there. They go away in the opposite order.
  Drive drive;
  engine::Ref<engine::WidgetRoot> root = engine::WidgetRoot::Make("Root", Layer);
  engine::Ref<engine::Panel> panel = AddPanel("Panel", 0);
};
