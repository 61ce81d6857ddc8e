/*
 * Dresses widgets with colours, sprites, texts and sounds, and starts tweens on scale, alpha,
 * angle and position. The dressing helpers change what they are given at once, and some add a
 * component where it is lacking. The tween helpers mostly write the start value first and then
 * hand over to a variant that runs from the present value to the goal. That matters with a delay:
 * Scale and Fade show the start value while they wait, whereas FadeOld and FadePanel write it when
 * the tween starts.
 */
#include "ui/ShortcutExtensions.h"

#include "app/sound/SoundManager.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchEvents.h"
#include "engine/widgets/WidgetTree.h"
#include "foundation/numbers/NumberText.h"

namespace CV {

using engine::Color;
using engine::Ease;
using engine::NewTween;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;
using engine::Tween;
using engine::Vector3;

std::string ShortcutExtensions::ToThousandsSeparators(int64_t x) {
  std::string text = std::to_string(x);
  // Works from the right, so that an insertion does not move the places still to come: 1234567
  // becomes 1234,567 and then 1,234,567. The sign is no digit, so −123 stops at index 1 and gets
  // no comma.
  for (int64_t at = static_cast<int64_t>(text.size()) - 3, first = x < 0 ? 1 : 0; at > first; at -= 3)
    text.insert(static_cast<size_t>(at), ",");
  return text;
}

Color ShortcutExtensions::ToColor(std::string_view hex) {
  if (hex.size() != 6 && hex.size() != 8) return {0, 0, 0};
  // A pair counts only if both characters are hex digits; "1G" stops after the 1 and gives 0.
  // "E1F3F9" gives 225, 243 and 249 with full alpha.
  auto byte = [&](size_t at) {
    uint8_t value = 0;
    const char* end = hex.data() + at + 2;
    return std::from_chars(hex.data() + at, end, value, 16).ptr == end ? value : uint8_t{0};
  };
  return Color::FromBytes(byte(0), byte(2), byte(4), hex.size() == 8 ? byte(6) : uint8_t{255});
}

void ShortcutExtensions::SetDefaultColor(Ref<engine::Button> button) {
  using State = engine::Button::State;
  button->SetColor(State::Normal, {1, 1, 1});
  button->SetColor(State::Hover, {1, 1, 1});
  button->SetColor(State::Pressed, ToColor("E1F3F9"));
}

void ShortcutExtensions::SetGradient(Ref<engine::Label> label, Color top, Color bottom) {
  // White, so that the label's own colour does not tint the gradient.
  label->SetColor({1, 1, 1});
  label->SetGradientTop(top);
  label->SetGradientBottom(bottom);
}

void ShortcutExtensions::AddOutline(Ref<engine::Label> label, Color effectColor) {
  // The outline grows with the text: 1.5 for a font size of 20, 3 for 40. The size is read only
  // here, so it has to be set before.
  float distance = static_cast<float>(label->FontSize()) / 20 * 1.5f;
  label->SetEffect(engine::TextStyle::Effect::Outline8);
  label->SetEffectColor(effectColor);
  label->SetEffectDistance({distance, distance});
}

void ShortcutExtensions::SetLocalizedText(Ref<engine::Label> label, const std::string& key) {
  auto text = label->Object()->GetComponent<engine::LocalizedText>();
  // An existing component is used again, so a second call changes the key instead of adding a
  // rival.
  if (!text) text = label->Object()->AddComponent<engine::LocalizedText>();
  text->SetKey(key);
}

void ShortcutExtensions::SetDialogAtlas(Ref<SpriteWidget> sprite, std::shared_ptr<engine::Atlas> atlas,
                                        const std::string& spriteName, bool isSlice) {
  sprite->Show(std::move(atlas), spriteName);
  // Without isSlice the kind stays as it was; it is not set back to an unsliced one.
  if (isSlice) sprite->SetKind(engine::SpriteShape::Kind::Sliced);
}

void ShortcutExtensions::SetDialogAtlas(Ref<engine::Button> button, std::shared_ptr<engine::Atlas> atlas,
                                        const std::string& normalSprName, const std::string& pressedSprName,
                                        bool isSlice) {
  button->SetSprite(engine::Button::State::Normal, normalSprName);
  // Without a name for it, the pressed state keeps the sprite it had.
  if (!pressedSprName.empty()) button->SetSprite(engine::Button::State::Pressed, pressedSprName);
  SetDialogAtlas(button->Object()->GetComponent<SpriteWidget>(), std::move(atlas), normalSprName, isSlice);
}

// Only the atlas is handed over, so the new one needs sprites under the names already in use.
void ShortcutExtensions::SetAllChildAtlas(Ref<SceneObject> root, std::shared_ptr<engine::Atlas> atlas) {
  for (const Ref<SpriteWidget>& sprite : root->GetComponentsBelow<SpriteWidget>()) sprite->SetAtlas(atlas);
}

Ref<SpriteWidget> ShortcutExtensions::CreateSprite(Ref<SceneObject> parent,
                                                   std::shared_ptr<engine::Atlas> atlas,
                                                   const std::string& spriteName, Vector3 pos) {
  // Taken before the sprite joins the parent, as it would otherwise count itself.
  int depth = engine::WidgetTree::NextDepth(*parent);
  Ref<SceneObject> object = SceneObject::Create(spriteName, parent);
  object->SetLayer(parent->Layer());
  object->SetLocalPosition(pos);
  auto sprite = object->AddComponent<SpriteWidget>();
  sprite->Show(std::move(atlas), spriteName);
  // The natural size is that of the sprite shown, so this follows Show.
  sprite->SetNaturalSize();
  sprite->SetDepth(depth);
  return sprite;
}

std::shared_ptr<engine::Atlas> ShortcutExtensions::CloneAtlas(const std::shared_ptr<engine::Atlas>& atlas,
                                                              const std::string& shaderPath) {
  return atlas->WithShader(engine::Shader::Find(shaderPath));
}

void ShortcutExtensions::SetOnClickSFX(Ref<SceneObject> object, SfxId sfx, float delay) {
  auto caller = object->GetComponent<SFXCaller>();
  if (!caller) {
    caller = object->AddComponent<SFXCaller>();
    auto events = object->GetComponent<engine::TouchEvents>();
    if (!events) events = object->AddComponent<engine::TouchEvents>();
    // Added only together with a new caller. Later calls just change its sound and delay, so a
    // click never plays the sound twice.
    events->onClick.Add(engine::Action<>(caller, &SFXCaller::PlaySFX));
  }
  caller->sfx = sfx;
  caller->delay = delay;
}

namespace {

Vector3 Flat(float scale) {
  return {scale, scale, 1};
}

}  // namespace

// Starts from the scale the object has, which Scale sets beforehand. The depth axis stays at 1.
NewTween TransitionShortcutExtensions::ScaleTo(Object go, float to, float duration, Play play) {
  return Tween::Scale(go, Flat(to), duration)->SetDelay(play.delay)->SetLoops(play.loop)->SetEase(play.ease);
}

NewTween TransitionShortcutExtensions::Scale(Object go, float from, float to, float duration, Play play) {
  go->SetLocalScale(Flat(from));
  return ScaleTo(go, to, duration, play);
}

// The start alpha is written at once, so the object already shows it during the delay.
NewTween TransitionShortcutExtensions::Fade(Object go, float from, float to, float duration, float delay) {
  go->GetComponent<engine::Widget>()->SetAlpha(from);
  return FadeTo(go, to, duration)->SetDelay(delay);
}

NewTween TransitionShortcutExtensions::FadeTo(Object go, float to, float duration) {
  return Tween::To(go->GetComponent<engine::Widget>(), &engine::Widget::Alpha, &engine::Widget::SetAlpha, to,
                   duration);
}

NewTween TransitionShortcutExtensions::FadeFrom(Object go, float from, float duration) {
  // The present alpha is read before Fade overwrites it and becomes the goal: from 0 on a widget
  // at 0.8 runs from 0 to 0.8. During another fade, the goal would be the value reached so far.
  return Fade(go, from, go->GetComponent<engine::Widget>()->Alpha(), duration);
}

NewTween TransitionShortcutExtensions::FadeOld(Object go, float from, float to, float duration, Play play) {
  Ref<engine::Widget> widget = go->GetComponent<engine::Widget>();
  return FadeTo(go, to, duration)
      ->SetDelay(play.delay)
      ->SetLoops(play.loop)
      ->SetEase(play.ease)
      ->OnStart({widget, [widget, from] { widget->SetAlpha(from); }});
}

// The panel keeps its alpha until the delay has passed.
NewTween TransitionShortcutExtensions::FadePanel(Object go, float from, float to, float duration,
                                                 float delay) {
  Ref<engine::Panel> panel = go->GetComponent<engine::Panel>();
  return Tween::To(panel, &engine::Panel::Alpha, &engine::Panel::SetAlpha, to, duration)
      ->SetDelay(delay)
      ->OnStart({panel, [panel, from] { panel->SetAlpha(from); }});
}

NewTween TransitionShortcutExtensions::FadeSpine(Object go, float from, float to, float duration,
                                                 float delay) {
  Ref<engine::SkeletonAnimation> skeleton = go->GetComponent<engine::SkeletonAnimation>();
  // The alpha of a skeleton is a plain field of its colour, so the tween runs between two numbers
  // and writes them there. Red, green and blue stay as they are.
  return Tween::Between(
             from, to, duration,
             {skeleton, [skeleton](double alpha) { skeleton->color.a = static_cast<float>(alpha); }})
      ->SetDelay(delay);
}

NewTween TransitionShortcutExtensions::Rotate(Object go, float from, float to, float duration) {
  Vector3 angles = go->LocalAngles();
  // Only the angle around z is set; the other two are kept. The turn takes the shorter way, so 350
  // to 10 goes 20 degrees forward.
  go->SetLocalAngles({angles.x, angles.y, from});
  return Tween::Turn(go, to, duration, Tween::Way::Shortest)->SetEase(Ease::Linear);
}

NewTween TransitionShortcutExtensions::Move(Object go, Vector3 from, Vector3 to, float duration) {
  go->SetLocalPosition(from);
  return Tween::Move(go, to, duration);
}

NewTween TransitionShortcutExtensions::MoveFrom(Object go, Vector3 offset, float duration, bool relative) {
  // The present place is the goal, so it is read before Move changes it. At x 10, a relative
  // offset of 100 starts at 110 and returns to 10; otherwise the offset is itself the starting
  // point.
  Vector3 place = go->LocalPosition();
  return Move(go, relative ? place + offset : offset, place, duration);
}

// A relative offset counts from the position at the time of the call, so a call during another
// move adds to a place halfway.
NewTween TransitionShortcutExtensions::MoveTo(Object go, Vector3 offset, float duration, bool relative) {
  return Tween::Move(go, relative ? go->LocalPosition() + offset : offset, duration);
}

// The fade takes the first half while the scale runs through the whole duration and overshoots a
// little. The scale tween is the one returned, so what a caller hangs on it waits for the full
// time. isPanel tells which component carries the alpha, and the object must have it.
NewTween TransitionShortcutExtensions::PopupStyleTransitionIn(Object go, float duration, bool isPanel) {
  isPanel ? FadePanel(go, 0.01f, 1, duration / 2) : Fade(go, 0.01f, 1, duration / 2);
  return Scale(go, 0.5f, 1, duration, {.ease = Ease::OutBack});
}

// The fade waits for the second half, so both end together: in 0.4 seconds it runs from 0.2 to
// 0.4. The object is left active at an alpha of 0.01 and half size.
NewTween TransitionShortcutExtensions::PopupStyleTransitionOut(Object go, float duration, bool isPanel) {
  isPanel ? FadePanel(go, 1, 0.01f, duration / 2, duration / 2)
          : Fade(go, 1, 0.01f, duration / 2, duration / 2);
  return ScaleTo(go, 0.5f, duration, {.ease = Ease::InBack});
}

// Position and alpha stay, and running tweens are not stopped.
void TransitionShortcutExtensions::Reset(Object go) {
  go->SetLocalScale({1, 1, 1});
  go->SetLocalAngles({});
}

NewTween TS_Transistion::ScaleIn(TransitionShortcutExtensions::Object go, float duration) {
  return TransitionShortcutExtensions::Scale(go, 0, 1, duration, {.ease = Ease::OutBack});
}

NewTween TS_Transistion::ScaleOut(TransitionShortcutExtensions::Object go, float duration) {
  // Starts from the present x scale, which is then used for y as well.
  return TransitionShortcutExtensions::Scale(go, go->LocalScale().x, 0, duration, {.ease = Ease::InBack});
}

NewTween TS_Transistion::BorderEffect(TransitionShortcutExtensions::Object go) {
  // Each round adds to the one before, 0 to 180 and then 180 to 360, so a full turn takes two
  // seconds. The even speed of Rotate hides the joints.
  return TransitionShortcutExtensions::Rotate(go, 0, 180, 1)
      ->SetLoops(Tween::Endless, Tween::Loop::Incremental);
}

}  // namespace CV
