#pragma once

#include "battle/presentation/animators/AnimWrapper.h"

class MText;

// The two counters that swell in the middle of the field: the combo, and the charge of the circle's skill.
namespace GP {

class CounterTextAnim;
class GPMainLogic;

// A number with a sign behind it.
class CounterText : public engine::Owner {
 public:
  void Destroy() {}  // its texts go with the battle's root

  engine::Ref<MText> numText, signText;
  engine::Vector3 numTextOriPos, signTextOriPos;  // where they rest

 protected:
  struct Look;
  void _Build(GPMainLogic* gp, const Look& look);
  void _Show(int32_t number, CounterTextAnim& anim);
  void _Hide(CounterTextAnim& anim);

  GPMainLogic* _gp = nullptr;

 private:
  bool _isDisplayed = false;
};

class ComboTextHandler : public CounterText {
 public:
  void Init(GPMainLogic* gp);
  void DisplayCombo();  // one more
  void EndDisplayCombo();

  bool isDisplayEnabled = false;

 private:
  int32_t _numCombo = 0;
};

class SkillPercentTextHandler : public CounterText {
 public:
  void Init(GPMainLogic* gp);
  void DisplaySkillPercent(float percent, engine::Vector2 pos);  // 1 is full
  void EndDisplayPercent();
};

// Hands the values of a counter's clips to its two texts. Those named "combo" are the sign's.
class ComboTextAnimatorInterface : public AnimInterfaceParent {
 public:
  static const engine::ClassInfo& Class();

  engine::Vector2 numberTxtScale{1, 1}, numberTxtPos;
  float numberTxtAlpha = 1;
  engine::Vector2 comboTxtScale{1, 1}, comboTxtPos;
  float comboTxtAlpha = 1;

  void Init(CounterText* counter) { _counter = counter; }
  void SetActive() { _SetShown(true); }
  void SetInActive() { _SetShown(false); }
  void DisableAnim(int /*layerIndex*/) override { Object()->SetActive(false); }

  void OnLateUpdate() override;

 private:
  void _SetShown(bool isShown);

  engine::Ref<CounterText> _counter;
};

// Plays the clips of a counter.
class CounterTextAnim : public AnimWrapper {
 public:
  void EnableAnim() { _animGO->SetActive(true); }
  void DisableAnim() { _animGO->SetActive(false); }
  void PlayTextAppear() { _PlayText("comboTextAppearAnim"); }
  void PlayTextUp() { _PlayText("comboTextUpAnim"); }
  void PlayTextDisappear() { _PlayText("comboTextDisappearAnim"); }

  engine::Ref<ComboTextAnimatorInterface> animatorInterface;

 protected:
  void _Init(std::string name, CounterText* counter, engine::Ref<engine::SceneObject> parentT);

 private:
  void _PlayText(std::string_view state);
};

class ComboTextAnim : public CounterTextAnim {
 public:
  void Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT);
};

class SkillPercentTextAnim : public CounterTextAnim {
 public:
  void Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT);
};

}  // namespace GP
