/*
 * Holds what the items of a dialog have in common, and the texts, pictures and caller's objects
 * built on it. Instantiate brings an item's object into being from its template; after that the
 * layout can measure it and adjust its width. Labels keep their settings in members and write them
 * all to the widget again after each change. The last part keeps a button's text in step with the
 * button's state.
 */
#include "ui/dialog/DialogItem.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/Tween.h"
#include "engine/text/Localization.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;

Ref<SceneObject> DialogItem::Instantiate() {
  if (!_object) _object = _Template();
  // An object that is not active in the scene counts as a pattern and is copied, so the template
  // itself stays unchanged. One that is already active, such as an object of the caller, is used
  // as it is, and a repeated call keeps it.
  if (_object && !_object->ActiveInScene()) _object = _object->Copy();
  return _object;
}

int DialogItem::GetObjectWidth() {
  // A preset width above 0 wins; otherwise the object is measured.
  return _presetSize.x > 0 ? static_cast<int>(_presetSize.x)
                           : PsdUITools::GetUnKnownObjectWidth(_object, true);
}

int DialogItem::GetObjectHeight() {
  return _presetSize.y > 0 ? static_cast<int>(_presetSize.y)
                           : PsdUITools::GetUnKnownObjectHeight(_object, true);
}

DialogItem::Ptr DialogItem::AddOnClickAction(Callback action) {
  _onclick.Add(std::move(action));
  return shared_from_this();
}

DialogItem::Ptr DialogItem::AddOnClickFirstAction(Callback action) {
  _onClickFirst.Add(std::move(action));
  return shared_from_this();
}

// ---- texts

DialogLabel::DialogLabel(const std::string& text, int size, int maxWidth) : _textSize(size) {
  _name = text;
  _maxWidth = maxWidth;
}

Ref<SceneObject> DialogLabel::_Template() const {
  return DialogController::GetInstance()->GetResources().label;
}

Ref<SceneObject> DialogLabel::Instantiate() {
  DialogItem::Instantiate();
  _SetupLabel();
  return _object;
}

void DialogLabel::AdjustWidth(int width) {
  DialogItem::AdjustWidth(width);
  _SetupLabel();
}

DialogItem::Ptr DialogLabel::SetText(const std::string& text) {
  _name = text;
  _SetupLabel();
  return shared_from_this();
}

DialogItem::Ptr DialogLabel::SetTextSize(int size) {
  _textSize = size;
  _SetupLabel();
  return shared_from_this();
}

DialogItem::Ptr DialogLabel::SetTextColor(engine::Color color) {
  _textColor = color;
  _SetupLabel();
  return shared_from_this();
}

int DialogLabel::GetObjectWidth() {
  Ref<Label> label = _Widget<Label>();
  // A label can be wider than the width at which it wraps; the smaller one counts. With 300 and
  // 250 the answer is 250, and before there is a label it is 0.
  return label ? std::min(label->Width(), label->WrapWidth()) : 0;
}

int DialogLabel::GetObjectHeight() {
  Ref<Label> label = _Widget<Label>();
  return label ? label->Height() : 0;
}

// Called after each change. Without a label it does nothing, and the stored values wait for
// Instantiate.
void DialogLabel::_SetupLabel() {
  Ref<Label> label = _Widget<Label>();
  if (!label) return;
  // Indexed by the item's alignment, so the order here must follow that enum.
  static constexpr Label::Align aligns[] = {Label::Align::Automatic, Label::Align::Left, Label::Align::Right,
                                            Label::Align::Center};
  label->SetAlignment(aligns[static_cast<size_t>(alignment)]);
  label->SetFontSize(_textSize);
  label->SetHeight(_textSize);
  // A fifth of the text size, rounded: size 24 gives 4.8, so 5.
  label->SetLineSpacing(static_cast<int>(std::lround(static_cast<float>(_textSize) / 5)));
  label->SetColor(_textColor);
  label->SetMarks(marks);
  // The padding lies within the width allowed: 500 with 20 on each side leaves 460 for the text.
  int width = _maxWidth - padding.left - padding.right;
  label->SetWidth(width);
  label->SetWrapWidth(width);
  // _name stays the key; the text is looked up anew at each setup.
  label->SetText(engine::Localization::Get(_name));
}

// ---- pictures

void DialogSpriteItem::AdjustWidth(int width) {
  DialogItem::AdjustWidth(width);
  // The side padding comes off the picture: of 500 with 10 on each side, 480 remain.
  if (Ref<SpriteWidget> picture = sprite()) picture->SetWidth(width - padding.left - padding.right);
}

int DialogSpriteItem::GetObjectWidth() {
  return sprite() ? sprite()->Width() : 0;
}

int DialogSpriteItem::GetObjectHeight() {
  return sprite() ? sprite()->Height() : 0;
}

void DialogDividingLine::_SetUp(int spaceBelow, float liftedBy) {
  alignment = Alignment::Center;
  padding = {0, spaceBelow, 0, 0};
  lift = liftedBy;
}

Ref<SceneObject> DialogDividingLine::_Template() const {
  return DialogController::GetInstance()->GetResources().divider;
}

Ref<SceneObject> DialogWhiteDividingLine::_Template() const {
  return DialogController::GetInstance()->GetResources().whiteDivider;
}

// ---- the caller's objects

std::shared_ptr<DialogCustomObject> DialogCustomObject::SetSize(float width, float height) {
  _presetSize = {width, height};
  return std::static_pointer_cast<DialogCustomObject>(shared_from_this());
}

// Each panel within another one lies one above it.
void DialogCustomObject::SetPanelDepth(int depth) {
  // A lambda cannot call itself by name, so it is handed along as `self`. With depth 10 the
  // object's panel gets 11 and those of its direct children 12, alike for siblings. An object
  // without a panel ends its branch, and panels below it are not reached.
  auto raise = [](Ref<SceneObject> object, int below, auto& self) -> void {
    Ref<engine::Panel> panel = object->GetComponent<engine::Panel>();
    if (!panel) return;
    panel->SetDepth(below + 1);
    for (SceneObject* child : object->Children()) self(child, below + 1, self);
  };
  if (_object) raise(_object, depth, raise);
}

// ---- texts of buttons

DESCRIBE(DialogSpritLabel, engine::Component, {"text", &DialogSpritLabel::uiLocalize},
         {"label", &DialogSpritLabel::uiLabel})

void DialogSpritLabel::SetText(const std::string& key) {
  // The key goes to the localization component, not straight to the label.
  if (uiLocalize) uiLocalize->SetKey(key);
}

void DialogSpritLabel::OnStarted() {
  // Kept from the start, before any greying, as the colour to return to.
  backupColor = uiLabel->GetColor();
}

void DialogSpritLabel::OnUpdate() {
  Ref<engine::Button> button = Object()->GetComponent<engine::Button>();
  bool grey = button && button->GetState() == engine::Button::State::Disabled;
  // Goes on only in the frame where the state has changed, so each change starts one fade instead
  // of one every frame. Without a label _grey is left as it was, because the exchange is then
  // skipped.
  if (!uiLabel || grey == std::exchange(_grey, grey)) return;
  engine::Tween::To(uiLabel, &Label::GetColor, &Label::SetColor,
                    grey ? CV::ShortcutExtensions::ToColor("B9B9B9") : backupColor, button->fadeSeconds);
}
