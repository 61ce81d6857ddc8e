/*
 * Looks up the widgets of an icon once, and sizes, switches and wires them for the icons built on
 * it. The button methods work on what _FindButton stored, so an icon has to call that from its
 * _FindParts before they are used.
 */
#include "ui/icon/IconParts.h"

#include "engine/widgets/ScrollView.h"
#include "ui/UIEventTriggerExtra.h"

using engine::Button;
using engine::Color;
using engine::Ref;
using engine::SceneObject;

namespace {
constexpr Color Grey{0.5f, 0.5f, 0.5f};
}

void IconBase::Init() {
  if (!std::exchange(_isInited, true)) _FindParts();
}

void IconBase::_SetAtOwnSize(const Sprite& sprite, std::string name) {
  sprite->SetSprite(std::move(name));
  // An unknown name leaves the widget at its former size.
  if (const engine::Sprite* picture = sprite->GetSprite())
    sprite->SetSize(static_cast<int>(picture->size.x), static_cast<int>(picture->size.y));
}

// A part 100 wide that shall fill 80 gives the whole object a scale of 0.8. The part needs a width
// and a height other than 0.
void IconBase::_ScaleToFit(const Sprite& part, float width, float height) {
  Object()->SetLocalScale(
      {width / static_cast<float>(part->Width()), height / static_cast<float>(part->Height()), 1});
}

void ButtonIcon::_FindButton(const Sprite& on, const engine::Action<>& onLongPress) {
  _button = on->Object()->GetComponent<Button>();
  if (Ref<UIEventTriggerExtra> extra = buttonExtra(); extra && onLongPress) {
    extra->onLongPress.Remove(onLongPress);  // the copy of an icon brings it along
    extra->onLongPress.Add(onLongPress);
  }
}

Ref<UIEventTriggerExtra> ButtonIcon::buttonExtra() const {
  return _button->Object()->GetComponent<UIEventTriggerExtra>();
}

Ref<engine::DragScroll> ButtonIcon::scrollViewDragger() const {
  return _button->Object()->GetComponent<engine::DragScroll>();
}

void ButtonIcon::_SetEnabled(bool enabled) {
  _button->SetEnabled(enabled);
  // The trigger is optional here, while the button has to exist.
  if (Ref<UIEventTriggerExtra> extra = buttonExtra()) extra->SetEnabled(enabled);
}

void ButtonIcon::ButtonEnabled() {
  _SetEnabled(true);
  // ButtonDisable may have left white here, so grey is put back for the next time.
  _button->SetColor(Button::State::Disabled, Grey);
}

void ButtonIcon::ButtonDisable(bool isGrey) {
  _SetEnabled(false);
  _button->SetColor(Button::State::Disabled, isGrey ? Grey : Color::White);
}

void ButtonIcon::SetOnClick(engine::Action<Ref<SceneObject>> callback) {
  // Clearing first leaves one callback, so a reused icon doesn't run that of its last screen too.
  _button->onClick.Clear();
  _button->onClick.Add(std::move(callback));
}
