/*
 * Adds movement to picture texts and sprites: numbers that count, changed characters that jump,
 * and a sprite that pops up and fades. Each builds on curve animations that call back with a
 * value, which is then turned into a text, a position, a scale or a colour. The counting number
 * also remembers until when it should stay readable, and its fade waits for that. Jumps have to be
 * set up once before they are played.
 */
#include "render2d/text/TextAnimations.h"

#include <algorithm>
#include <limits>

#include "engine/scene/Time.h"
#include "foundation/events/Ani.h"
#include "foundation/numbers/MathLib.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/sprites/TexObj.h"

using engine::Action;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;

DESCRIBE(MTextNum, MText)
DESCRIBE(MTextAnimated, MText)
DESCRIBE(TextAnim, engine::Component, {"startPos", &TextAnim::startPos}, {"animPos", &TextAnim::animPos})

Ref<MTextNum> MTextNum::Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat) {
  return _Create<MTextNum>(fontSize, poolSize, std::move(mFont), std::move(mat));
}

void MTextNum::SetNum(int numIn, float aniTime, std::string prefix, std::string suffix) {
  _prefix = std::move(prefix);
  _suffix = std::move(suffix);
  _num = numIn;
  // With a count of 1 s and the usual 0.2 s, the number may fade 1.2 s from now.
  _canFadeOutTextTime =
      engine::Time::Now() + static_cast<double>(std::max(0.0f, aniTime) + _minNumDisplayTime);
  _EndCounting();
  // This way leaves `_currentDisplayVal` alone: in a new text, `SetNum(50)` followed by
  // `SetNum(80, 1)` counts from 0.
  if (aniTime <= 0) return _ShowNum(_num);
  _changeDigitAni = AniLib::CurveAni(Action<float>(this, &MTextNum::_Count), aniTime,
                                     static_cast<float>(_currentDisplayVal), static_cast<float>(_num));
}

void MTextNum::AddNum(int addNum, float aniTime, std::string prefix, std::string suffix) {
  using Limits = std::numeric_limits<int>;
  // Adds to the target, not to the value on show, so adding during a count loses nothing. The
  // 64-bit sum can't overflow, and stops at the limits of `int`.
  auto sum = std::clamp<int64_t>(int64_t{_num} + addNum, Limits::min(), Limits::max());
  SetNum(static_cast<int>(sum), aniTime, std::move(prefix), std::move(suffix));
}

// It ends on the number itself, which may be too large for a float to hold.
void MTextNum::_Count(float value) {
  // Lies just below the largest `int`, which as a float rounds up to 2147483648 and could not be
  // cast back. The comparison with `_num` restores exact values: 16777217 arrives as 16777216, but
  // is shown in full.
  constexpr float Largest = 2.147e9f;
  _currentDisplayVal =
      value == static_cast<float>(_num) ? _num : static_cast<int>(std::clamp(value, -Largest, Largest));
  _ShowNum(_currentDisplayVal);
}

void MTextNum::_ShowNum(int value) {
  SetText(_prefix + std::to_string(value) + _suffix);
}

void MTextNum::_EndCounting() {
  if (_changeDigitAni) _changeDigitAni->End();
}

void MTextNum::FadeOutAndResetNum(float time, float afterTime, Action<> endAction) {
  auto timeToRead = static_cast<float>(_canFadeOutTextTime - engine::Time::Now());
  // If 0.7 s of reading time remain, an `afterTime` of 0.3 becomes 0.7; once the time has passed,
  // the difference is negative and `afterTime` counts. The reset comes before `endAction`, so a
  // number set there isn't wiped.
  FadeOut(time, std::max(afterTime, timeToRead), {GetIdentity(), [this, endAction] {
                                                    ResetNum();
                                                    endAction();
                                                  }});
}

void MTextNum::ResetNum() {
  _num = 0;
  SetEmpty();
}

void MTextNum::SetEmpty() {
  // Counting ends first, or its next step would write the number over the empty text.
  _EndCounting();
  SetText("");
}

Ref<MTextAnimated> MTextAnimated::Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat) {
  return _Create<MTextAnimated>(fontSize, poolSize, std::move(mFont), std::move(mat));
}

void MTextAnimated::SetText(const std::string& newText) {
  // Has to be saved before the base class replaces it, as `PlayComboAni` compares the two. Only
  // the latest change counts: a second new text before playing hides the first.
  _lastText = text();
  MText::SetText(newText);
}

void MTextAnimated::InitComboAni(int fixedStringLengthAtTheEnd) {
  constexpr float Seconds = 0.13f;
  _fixedStringLengthAtTheEnd = static_cast<size_t>(fixedStringLengthAtTheEnd);
  for (Jump& jump : _jumps) {
    // Refers to a slot in `_jumps`, so the slots must stay where they are. A slot that hasn't been
    // played yet has no character to move.
    auto move = [&jump](Vector2 way) {
      if (jump.character) jump.character->SetPosition(jump.rest + Vector3(way));
    };
    jump.ani = std::make_shared<CurveAniV2>();
    jump.ani->Init({GetIdentity(), move}, {{0, 0.3f}, {Seconds, 0}}, {{0, 0.45f}, {Seconds, 0}});
  }
}

void MTextAnimated::PlayComboAni() {
  auto jump = _jumps.begin();
  size_t common = std::min(_lastText.size(), text().size());
  // Compares from the right, so digits keep their places when the number grows. From "99C" to
  // "100C" with one fixed character, both zeros jump; the new 1 has no counterpart and stays
  // still.
  for (size_t fromEnd = _fixedStringLengthAtTheEnd + 1; fromEnd <= common && jump != _jumps.end();
       ++fromEnd) {
    size_t index = text().size() - fromEnd;
    if (text()[index] == _lastText[_lastText.size() - fromEnd]) continue;
    jump->character = charT(index);
    // The new text has already placed its characters, so this is where the jump must come back to.
    jump->rest = jump->character->Position();
    jump++->ani->Play();
  }
  // Slots not needed this time are ended, so that a jump from an earlier text doesn't run on.
  for (; jump != _jumps.end(); ++jump) jump->ani->End();
}

MTextEnlargeAndRise::MTextEnlargeAndRise(const Ref<TexObj>& to, Action<> endAction)
    : _myT(engine::SceneObject::Create("MTextEnlargeAndRise")),
      _childTO(to),
      _enlargeAni(std::make_shared<CurveAniV2>()),
      _riseAni(std::make_shared<CurveAniV2>()),
      _fadeAni(std::make_shared<CurveAni>()) {
  _myT->SetPosition(to->myT()->Position());
  // The holder took the sprite's place first; the sprite then rises in local coordinates while the
  // holder can be put anywhere.
  to->myT()->SetParent(_myT);
  // The actions hold the objects themselves and not `this`, so they don't depend on this instance
  // staying alive.
  if (!endAction) endAction = {_myT, [holder = _myT] { holder->SetPosition(SymbolicConstant::hidedPos); }};

  const Ani::KeyFrames overshoot{{0, 0.5f}, {0.3f, 1, -10, 0}};
  _enlargeAni->Init({to, [to](Vector2 v) { to->myT()->SetLocalScale({v.x, v.y, 1}); }}, overshoot, overshoot);
  _fadeAni->Init({to,
                  [to](float v) {
                    to->SetColor32({255, 255, 255, MathLib::ToByte(v, true)});
                  }},
                 {{0, 255}, {0.3f, 255}, {1, 0}});
  // The sprite rises by 0.3 between 0.3 s and 1 s, the same span in which it fades. This animation
  // alone carries the end action.
  _riseAni
      ->Init({to, [to](Vector2 v) { to->myT()->SetLocalPosition(v); }}, {{0.3f, 0}, {1, 0}},
             {{0.3f, 0}, {1, 0.3f}})
      ->CreateEnd(std::move(endAction));
}

// A run that is under way is paused, so that its end doesn't park the new one.
void MTextEnlargeAndRise::Play() {
  _riseAni->Pause();
  _enlargeAni->Play();
  _riseAni->Play();
  _fadeAni->Play();
}
