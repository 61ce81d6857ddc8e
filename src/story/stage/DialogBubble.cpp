/*
 * Brings a speech bubble up in front, and later sends it back as a shadow or fades it out.
 * SetBubbleType has to come first, since it picks the shape that PutBubbleTop and PutBubbleBot
 * animate. Both of these clear the text and hide the name plate, so SetName and the text have to
 * follow PutBubbleTop. The pulse and the moving arrow are endless tweens, which run until they are
 * killed.
 */
#include "story/stage/DialogBubble.h"

#include <cmath>

using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using enum DramaPosition;

DESCRIBE(DialogBubble, engine::Component, {"contentL", &DialogBubble::contentL},
         {"nameLbl", &DialogBubble::nameLbl}, {"nameGo", &DialogBubble::nameGo},
         {"arrow", &DialogBubble::arrow}, {"topParent", &DialogBubble::topParent},
         {"botParent", &DialogBubble::botParent}, {"nameFrame", &DialogBubble::nameFrame},
         {"bubbleL1", &DialogBubble::bubbleL1}, {"bubbleL2", &DialogBubble::bubbleL2},
         {"bubbleR1", &DialogBubble::bubbleR1}, {"bubbleR2", &DialogBubble::bubbleR2},
         {"bubble0", &DialogBubble::bubble0}, {"nameLPos", &DialogBubble::nameLPos},
         {"nameRPos", &DialogBubble::nameRPos}, {"arrowPosition", &DialogBubble::arrowPosition},
         {"nameFrameWidth", &DialogBubble::nameFrameWidth}, {"bubbleTopPos", &DialogBubble::bubbleTopPos},
         {"bubbleBotLPos", &DialogBubble::bubbleBotLPos}, {"bubbleBotRPos", &DialogBubble::bubbleBotRPos})

namespace {

constexpr int NameMargins = 48;
constexpr float ShadowAlpha = 0.3f;  // of a bubble that lies behind the next one

}  // namespace

void DialogBubble::SetBubbleType(DramaPosition position, bool burst) {
  // Has to run while _currBubble is still the old shape: it ends the pulse of that one and sets
  // its scale back to 1, also from the 0.95 that PutBubbleBot leaves.
  CloseBubble();
  if (position == L || position == ALL) _currBubble = burst ? bubbleL2 : bubbleL1;
  if (position == R) _currBubble = burst ? bubbleR2 : bubbleR1;
  if (position == M || position == S) _currBubble = bubble0;
  if (!_currBubble) return;
  _currBubble->Object()->SetActive(position != None);
  if (burst)
    _exposionTweener = Tween::Scale(_currBubble->Object(), {0.95f, 0.95f, 1}, 0.2)
                           ->SetEase(Ease::Linear)
                           ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
}

void DialogBubble::_EndExposionTween() {
  if (_exposionTweener) _exposionTweener->Kill();
  if (_currBubble) _currBubble->Object()->SetLocalScale({1, 1, 1});
}

// A long name widens the plate towards the middle.
void DialogBubble::SetName(DramaPosition position, const std::string& name) {
  if (!nameGo || position == None) return;
  nameGo->SetActive(position != S && !name.empty());
  nameLbl->SetText(name);
  const int width = std::max(nameFrameWidth, nameLbl->Width() + NameMargins);
  // Half of the growth, since a plate placed by its centre keeps its outer edge that way. With a
  // frame of 150 and a name of 140 the width is 188, and the plate moves by 19.
  const engine::Vector3 widening{static_cast<float>(width - nameFrameWidth) / 2, 0, 0};
  nameFrame->SetWidth(width);
  nameGo->SetLocalPosition(position == L || position == M ? nameLPos + widening : nameRPos - widening);
}

// Empty, and without what is left of its last change.
void DialogBubble::_MoveBelow(const Ref<SceneObject>& parent) {
  // Otherwise a change still under way would go on writing its size, colour or place over the new
  // one.
  if (_changeTweener) _changeTweener->Kill();
  if (_moveTweener) _moveTweener->Kill();
  contentL->SetText("");
  contentL->SetShownCharacters(-1);
  if (nameGo) nameGo->SetActive(false);
  if (parent) Object()->SetParent(parent);
  Object()->SetActive(true);
}

void DialogBubble::_SetAlpha(float alpha) {
  if (auto whole = Object()->GetComponent<engine::Widget>()) whole->SetAlpha(alpha);
}

void DialogBubble::PutBubbleTop(float duration, engine::Action<> onComplete, Ease ease) {
  _MoveBelow(topParent);
  _SetAlpha(1);
  if (topParent) Object()->SetLocalPosition(bubbleTopPos);
  // Starts from the natural size at each step, or the shares would multiply: 0.5 of 400 is 200,
  // and 0.6 of that 120 instead of 240. An ease may overshoot: at a share of 1.1 the bubble is 440
  // wide, while its alpha stops at 1.
  auto grow = [sprite = _currBubble](double share) {
    if (!sprite) return;
    const auto part = static_cast<float>(share);
    sprite->SetColor({1, 1, 1, std::min(part, 1.f)});
    sprite->SetNaturalSize();
    sprite->SetSize(static_cast<int>(static_cast<float>(sprite->Width()) * part),
                    static_cast<int>(static_cast<float>(sprite->Height()) * part));
  };
  // Applied now, or the bubble could be seen at full size until the tween's first step.
  grow(0);
  _changeTweener =
      Tween::Between(0.0, 1, duration, {this, grow})->SetEase(ease)->OnComplete(std::move(onComplete));
  if (duration == 0) _changeTweener->Complete();
}

void DialogBubble::PutBubbleBot(float duration, engine::Action<> onComplete) {
  _MoveBelow(botParent);
  HideArrow();
  // The pulse writes the same scale as recede below, so it has to end first.
  _EndExposionTween();
  const bool fadesOut = _currBubble == bubble0 || !_currBubble;
  const bool isLeft = _currBubble == bubbleL1 || _currBubble == bubbleL2;
  if (!fadesOut) _moveTweener = Tween::Move(Object(), isLeft ? bubbleBotLPos : bubbleBotRPos, duration);
  auto recede = [this, sprite = _currBubble, fadesOut](double share) {
    if (!sprite) return;
    const auto part = static_cast<float>(share);
    _SetAlpha(std::lerp(1.f, ShadowAlpha, part));
    // At the end a shadow has a quarter of its light and 0.95 of its size.
    const float light = 1 - 0.75f * part, scale = 1 - 0.05f * part;
    sprite->SetColor(fadesOut ? engine::Color{1, 1, 1, 1 - part} : engine::Color{light, light, light, 1});
    sprite->Object()->SetLocalScale({scale, scale, 1});
  };
  // onComplete still finds the bubble active; one that faded out is switched off only after it.
  // Without a shape, recede does nothing and the tween just keeps the time.
  auto finish = [this, fadesOut, onComplete = std::move(onComplete)] {
    onComplete();
    if (fadesOut) Object()->SetActive(false);
  };
  _changeTweener = Tween::Between(0.0, 1, duration, {this, recede})->OnComplete({this, finish});
}

void DialogBubble::ShowArrow(float duration) {
  if (!arrow) return;
  // Ends an earlier movement, which would pull at the same arrow; it may have stopped halfway, so
  // the place is set again as well.
  HideArrow();
  arrow->SetLocalPosition(arrowPosition);
  arrow->SetActive(true);
  if (duration > 0)
    _arrowTweener = Tween::MoveY(arrow, arrowPosition.y + 6, duration)
                        ->SetEase(Ease::Linear)
                        ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
}

void DialogBubble::HideArrow() {
  if (arrow) arrow->SetActive(false);
  if (_arrowTweener) _arrowTweener->Kill();
}

void DialogBubble::CloseBubble() {
  _EndExposionTween();
  HideArrow();
  // Parts may be missing, as the bubble over a full-screen picture has only its text.
  for (const Sprite& bubble : {bubbleL1, bubbleL2, bubbleR1, bubbleR2, bubble0})
    if (bubble) bubble->Object()->SetActive(false);
  Object()->SetActive(false);
}
