/*
 * Sets up the widgets of a page: a root with its own camera, a first panel, and helpers that add
 * sprites and texts through Add. Objects made here go on layer Gallery::Layers, one past those
 * that the gallery's camera shows.
 */
#include "gallery/WidgetKit.h"

#include "engine/widgets/WidgetRoot.h"

using namespace engine;

WidgetKit::WidgetKit(Ref<SceneObject> page) {
  Ref<WidgetRoot> root = WidgetRoot::Make("Widgets", Gallery::Layers);
  _root = root->Object();
  _root->SetParent(page, SceneObject::Keep::Local);
  // Clearing the depth alone keeps what the gallery's camera has drawn behind the widgets.
  root->GetCamera()->clear = Camera::Clear::Depth;
  root->GetCamera()->depth = 1;
  root->Fit();
  // Needs _root, below which AddPanel hangs the panel.
  _panel = AddPanel("Panel", 0);
}

Ref<SceneObject> WidgetKit::_AddObject(std::string name, Ref<SceneObject> parent) {
  Ref<SceneObject> object = SceneObject::Create(std::move(name), parent);
  object->SetLayer(Gallery::Layers);
  return object;
}

Ref<Panel> WidgetKit::AddPanel(std::string name, int depth) {
  Ref<Panel> panel = _AddObject(std::move(name), _root)->AddComponent<Panel>();
  panel->SetDepth(depth);
  return panel;
}

Ref<SpriteWidget> WidgetKit::AddSprite(std::string sprite, Rect rect, SpriteShape::Kind kind,
                                       Ref<SceneObject> parent) {
  // Copies the name for the object; the next line moves it away.
  Ref<SpriteWidget> widget = Add<SpriteWidget>(sprite, rect, parent);
  widget->Show(Gallery::Sprites(), std::move(sprite));
  widget->SetKind(kind);
  return widget;
}

Ref<Label> WidgetKit::AddText(std::string text, Rect rect, int size, Ref<SceneObject> parent) {
  Ref<Label> label = Add<Label>("Text", rect, parent);
  label->SetFontSize(size);
  label->SetColor(Gallery::Ink);
  label->SetText(std::move(text));
  return label;
}
