/*
 * Declares the helper with which pages place their widgets. A page makes one kit for its root, and
 * the kit hands out depths in the order of the calls.
 */
#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/SpriteWidget.h"
#include "gallery/Gallery.h"

// Puts widgets on a page of the gallery, each before the ones that it has already.
class WidgetKit {
 public:
  explicit WidgetKit(engine::Ref<engine::SceneObject> page);

  // The rect counts from the parent, or from the page's first panel if none is given. A later
  // widget gets a higher depth even under another parent, so backgrounds have to be added before
  // what lies on them.
  template <class T>
  engine::Ref<T> Add(std::string name, engine::Rect rect, engine::Ref<engine::SceneObject> parent = {}) {
    engine::Ref<engine::SceneObject> object = _AddObject(std::move(name), parent ? parent : _panel->Object());
    engine::Ref<T> widget = object->AddComponent<T>();
    widget->SetRect(rect);
    widget->SetDepth(_depth++);
    return widget;
  }
  engine::Ref<engine::Panel> AddPanel(std::string name, int depth);
  engine::Ref<engine::SpriteWidget> AddSprite(
      std::string sprite, engine::Rect rect,
      engine::SpriteShape::Kind kind = engine::SpriteShape::Kind::Plain,
      engine::Ref<engine::SceneObject> parent = {});
  engine::Ref<engine::Label> AddText(std::string text, engine::Rect rect, int size,
                                     engine::Ref<engine::SceneObject> parent = {});

 private:
  engine::Ref<engine::SceneObject> _AddObject(std::string name, engine::Ref<engine::SceneObject> parent);

  engine::Ref<engine::SceneObject> _root;
  engine::Ref<engine::Panel> _panel;
  // The depth of the next widget, shared by the panels of this kit.
  int _depth = 0;
};
