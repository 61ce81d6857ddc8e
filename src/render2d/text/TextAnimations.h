#pragma once

#include <array>

#include "render2d/text/MText.h"

class CurveAni;
class CurveAniV2;
class TexObj;

// A number that counts to its value, and stays long enough to be read.
class MTextNum : public MText {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<MTextNum> Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat = {});

  int num() const { return _num; }
  // With a time it counts from the last value that counting showed.
  void SetNum(int numIn, float aniTime = 0, std::string prefix = "", std::string suffix = "");
  void AddNum(int addNum, float aniTime = 0, std::string prefix = "", std::string suffix = "");
  void SetMinNumDisplayTime(float t) { _minNumDisplayTime = t; }

  void FadeOutAndResetNum(float time, float afterTime = 0, engine::Action<> endAction = {});
  void ResetNum();
  void SetEmpty();  // but keeps its number

 private:
  void _EndCounting();
  void _Count(float value);
  void _ShowNum(int value);

  float _minNumDisplayTime = 0.2f;
  std::shared_ptr<Ani> _changeDigitAni;
  int _num = 0, _currentDisplayVal = 0;
  std::string _prefix, _suffix;
  double _canFadeOutTextTime = 0;
};

// A text whose changed characters jump: the last three of them at most.
class MTextAnimated : public MText {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<MTextAnimated> Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat = {});

  void SetText(const std::string& newText) override;
  void InitComboAni(int fixedStringLengthAtTheEnd);  // so many at its end never jump
  void PlayComboAni();                               // after a new text

 private:
  struct Jump {
    std::shared_ptr<CurveAniV2> ani;
    engine::Ref<engine::SceneObject> character;
    engine::Vector3 rest;  // in the world
  };
  std::array<Jump, 3> _jumps;
  size_t _fixedStringLengthAtTheEnd = 0;
  std::string _lastText;
};

// Lets a sprite pop up, rise and fade, in one second. Without an end action it is then parked out of sight.
class MTextEnlargeAndRise {
 public:
  explicit MTextEnlargeAndRise(const engine::Ref<TexObj>& to, engine::Action<> endAction = {});

  engine::Ref<engine::SceneObject> myT() const { return _myT; }  // holds the sprite
  engine::Ref<TexObj> childTO() const { return _childTO; }
  void Play();

 private:
  engine::Ref<engine::SceneObject> _myT;
  engine::Ref<TexObj> _childTO;
  std::shared_ptr<CurveAniV2> _enlargeAni, _riseAni;
  std::shared_ptr<CurveAni> _fadeAni;
};

// Keeps its object at a place in the world, plus a way that a clip changes.
class TextAnim : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Vector3 startPos, animPos;

  void Init() { startPos = {-200, 0, -90}; }
  void SetStartPos(engine::Vector3 pos) { startPos = pos; }
  void OnUpdate() override { Object()->SetPosition(startPos + animPos); }
};
