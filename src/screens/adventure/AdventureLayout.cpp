/*
 * Builds a screen from a layout and finishes it in code: it styles labels, groups objects under
 * new folders and shows a heading on a ribbon. `Build` comes first, since it fills the layout in
 * which the other methods look up layers and keeps the view to which the heading is attached. The
 * heading is made when it is first set.
 */
#include "screens/adventure/AdventureLayout.h"

#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

using Shortcuts = CV::ShortcutExtensions;

void AdventureLayout::Build(const std::string& name, const std::vector<std::string>& folders,
                            const Thing& view) {
  // Replaces the base part with a fresh one for this name, so nothing of an earlier layout is left
  // in it when it is built.
  ScreenLayout::operator=(ScreenLayout(name));
  ScreenLayout::Build(view, folders);
  _view = view;
  for (const std::string& folder : folders) Folder(folder)->AddComponent<engine::Widget>();
}

void AdventureLayout::Dress(std::span<const Style> styles) const {
  // A field that is null or zero leaves that side of the label as it is. `bottom` is used only
  // together with `top`.
  for (const Style& style : styles) {
    const engine::Ref<engine::Label> label = Label(style.layer);
    if (style.key) Shortcuts::SetLocalizedText(label, style.key);
    if (style.outline) Shortcuts::AddOutline(label, Shortcuts::ToColor(style.outline));
    if (style.top)
      Shortcuts::SetGradient(label, Shortcuts::ToColor(style.top), Shortcuts::ToColor(style.bottom));
    if (style.tint) label->SetColor(Shortcuts::ToColor(style.tint));
  }
}

void AdventureLayout::UseDialogSprite(const std::string& layer, const std::string& sprite) const {
  Shortcuts::SetDialogAtlas(Sprite(layer), UIAtlasCache::LoadAtlas("UIDialog"), sprite);
}

AdventureLayout::Thing AdventureLayout::Gather(const std::string& name, const Thing& parent,
                                               const std::vector<Thing>& members) {
  const Thing folder = engine::SceneObject::Create(name, parent);
  // The new folder takes its parent's layer; the members' own layers aren't touched.
  folder->SetLayer(parent->Layer());
  folder->AddComponent<engine::Widget>();
  for (const Thing& member : members) member->SetParent(folder);
  return folder;
}

void AdventureLayout::CenterOn(const Thing& folder, engine::Vector3 place) {
  // Moves the folder but not what is in it. From (0, 0) to (60, 20), a member at (100, 50) gets
  // (40, 30), which is the same place for a folder without rotation or scale. The shift must be
  // taken before the folder moves.
  const engine::Vector3 shift = place - folder->LocalPosition();
  folder->SetLocalPosition(place);
  for (engine::SceneObject* member : folder->Children())
    member->SetLocalPosition(member->LocalPosition() - shift);
}

void AdventureLayout::SetHeading(const std::string& text) {
  // Later calls keep the ribbon and the label, and change just the text.
  if (!_heading) {
    const auto ribbon =
        Shortcuts::CreateSprite(_view, UIAtlasCache::LoadAtlas("UIDialog"), "DIALOG_TITLE", {0, 420});
    ribbon->SetKind(engine::SpriteShape::Kind::Sliced);
    ribbon->SetSize(410, 68);
    _heading = WIDAFactory::CreateText(text, 26, 0, 346, 44, engine::Label::Align::Center,
                                       engine::Label::Overflow::Shrink, ribbon->Object());
    _heading->Object()->SetLocalPosition({0, 5});
    _heading->SetBold(true);
    _heading->SetColor(engine::Color::White);
    Shortcuts::AddOutline(_heading, Shortcuts::RED_OUTLINE);
  }
  _heading->SetText(text);
}

void AdventureLayout::FadeHeading(float from, float to) const {
  // The label's parent is the ribbon, so the fade is applied to the ribbon and not just to the
  // text. Before a heading is set, nothing happens.
  if (_heading) CV::TransitionShortcutExtensions::Fade(_heading->Object()->Parent(), from, to, 0.3f);
}
