/*
 * Makes an animated sheep with a hopping symbol that stands in for a plain button. InPlaceOf loads
 * it and builds it with Init before ReplaceButton takes over the old button and SetDepth lifts it,
 * as both need the parts from Init. From then on SetStatus picks the idle or active frames, which
 * OnUpdate plays by the clock, while SetAnimation starts or pauses the separate hop.
 */
#include "screens/menu/home/SheepMissionBtn.h"

#include "app/resource/ResourceManager.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Time.h"
#include "ui/layout/ScreenLayout.h"

using engine::Ease;
using engine::Ref;
using engine::Tween;
using engine::Vector3;

DESCRIBE(SheepMissionBtn, engine::Component, {"frameInterval", &SheepMissionBtn::frameInterval})

namespace {

std::vector<std::string> Frames(const std::string& prefix, std::initializer_list<int> numbers) {
  std::vector<std::string> frames;
  // Pads to three digits, for numbers from 1 to 99: 9 gives 009 and 12 gives 012.
  for (int number : numbers) frames.push_back(prefix + (number < 10 ? "00" : "0") + std::to_string(number));
  return frames;
}

}  // namespace

Ref<SheepMissionBtn> SheepMissionBtn::InPlaceOf(Ref<engine::Button> other) {
  constexpr int InFront = 999;
  auto sheep =
      CV::ResourceManager::GetInstance()->Load("SheepMissionBtn")->Make()->GetComponent<SheepMissionBtn>();
  sheep->Init();
  sheep->ReplaceButton(other);
  sheep->SetDepth(InFront);
  return sheep;
}

void SheepMissionBtn::Init() {
  lastUpdateTime = engine::Time::Now() - 2 * frameInterval;
  // Idle runs up to 9 and back to 2, so the loop closes on 1 without showing an end twice.
  idleSequence = Frames("sheep_idle_", {1, 2, 3, 4, 5, 6, 7, 8, 9, 8, 7, 6, 5, 4, 3, 2});
  activeSequence = Frames("sheep_active_", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});

  ScreenLayout layout("SheepMissionBtn");
  layout.Build(Object());
  Ref<PsdUIWidget> base = layout["MISSION_BTN_MISSION"];
  _button = base->uiButton;
  _symbol = layout["MISSION_SYMBOL"]->uiSprite;

  const PsdUIRectInfo& area = layout.Rect("MISSION_REF_AREA");
  _sheep = _symbol->Object()->Copy(Object())->GetComponent<engine::SpriteWidget>();
  _sheep->Object()->SetLocalPosition(area.GetPos(0));
  _sheep->SetSprite(idleSequence.front());
  _sheep->SetSize(static_cast<int>(area.width()), static_cast<int>(area.height()));
  _sheep->SetDepth(base->uiSprite->Depth() + 1);
  _symbol->SetDepth(_sheep->Depth() + 1);

  // Everything moves so that the base lies on the component's own origin; the component can then
  // take the old button's position as it is. _BuildHop comes after this, since it reads the
  // symbol's resting height.
  const Vector3 origin = base->Object()->LocalPosition();
  for (engine::SceneObject* part : Object()->Children())
    part->SetLocalPosition(part->LocalPosition() - origin);
  Object()->SetLocalPosition({});
  _BuildHop();
}

void SheepMissionBtn::_BuildHop() {
  constexpr struct {
    double at, seconds;
    Vector3 scale;
    float rise;  // in heights of the symbol
    Ease ease;
  } steps[] = {{1, 0.16666667, {1, 1.3157895f, 1}, 0.3f, Ease::OutSine},
               {1.1666666, 0.1, {1.25f, 0.9122807f, 1}, -0.2f, Ease::InSine},
               {1.2666667, 0.06666667, {1, 1, 1}, 0, Ease::OutQuad}};
  // Each loop rests for a second and then hops for a third of one. A symbol 100 high rises 30,
  // drops to 20 below its rest and returns.
  Ref<engine::SceneObject> symbol = _symbol->Object();
  const float rest = symbol->LocalPosition().y, height = static_cast<float>(_symbol->Height());
  _hop = engine::Sequence::Make(GetIdentity());
  for (const auto& step : steps) {
    _hop->Insert(step.at, Tween::Scale(symbol, step.scale, step.seconds));
    _hop->Insert(step.at, Tween::MoveY(symbol, rest + step.rise * height, step.seconds)->SetEase(step.ease));
  }
  _hop->SetLoops(Tween::Endless);
}

void SheepMissionBtn::ReplaceButton(Ref<engine::Button> other) {
  _button->onClick = other->onClick;
  _button->Object()->SetName(other->Object()->Name());
  Object()->SetParent(other->Object()->Parent(), engine::SceneObject::Keep::Local);
  Object()->SetLocalPosition(other->Object()->LocalPosition());
  other->Object()->SetActive(false);
}

void SheepMissionBtn::SetDepth(int depth) {
  // One shift for all widgets keeps their order: with the button's target at 5, the sheep at 6 and
  // the symbol at 7, a depth of 999 gives 999, 1000 and 1001.
  const int shift = depth - _button->Target()->Depth();
  for (const Ref<engine::Widget>& widget : Object()->GetComponentsBelow<engine::Widget>(true))
    widget->SetDepth(widget->Depth() + shift);
}

void SheepMissionBtn::SetStatus(int32_t noticeCount) {
  currentAnimationType = noticeCount < 1 ? AnimationType::idle : AnimationType::active;
  _symbol->SetSprite(noticeCount < 1 ? "MISSION_SYMBOL" : "MISSION_SYMBOL_RED");
}

void SheepMissionBtn::SetAnimation(bool plays) {
  plays ? _hop->Play() : _hop->Pause();
}

void SheepMissionBtn::OnUpdate() {
  const bool isIdle = currentAnimationType == AnimationType::idle;
  const double interval = isIdle ? 2 * frameInterval : frameInterval, now = engine::Time::Now();
  if (!_sheep || now - lastUpdateTime < interval) return;
  lastUpdateTime = now;
  const std::vector<std::string>& frames = isIdle ? idleSequence : activeSequence;
  // The frame comes from the clock and not from a counter, so a late update skips frames instead
  // of slowing the sheep. Idle at 3.25 seconds with an interval of 0.1: 32 modulo 16 is 0, the
  // first frame.
  _sheep->SetSprite(frames[static_cast<size_t>(now / interval) % frames.size()]);
}
