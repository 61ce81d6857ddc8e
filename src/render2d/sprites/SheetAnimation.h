#pragma once

#include <vector>

#include "engine/math/Curve.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

enum class WrapMode {
  Loop,
  Hide  // stops after the last frame and parks its object out of sight
};

// Sprites of one atlas and one shape, shown one after the other. It waits for `Play`.
class TexObjSheetAnimation : public TexObj {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<TexObjSheetAnimation> Create(std::vector<int> ids, float framePerSecond, float width,
                                                  ShaderPtr shader = {});
  static std::vector<int> Frames(int firstID, int lastID);  // these two and all between them
  void _Init(std::vector<int> ids, float framePerSecond);

  WrapMode wrapMode = WrapMode::Loop;

  bool isPlaying() const { return _isPlaying; }
  void Play();  // from the beginning, unless it is playing
  void Pause();
  void Resume();
  void GoToTime(float time);
  void SetActive(bool isActive);

 protected:
  virtual void _ShowFrame(size_t frame);
  std::vector<int> _id;

 private:
  void _Step();
  void _Advance();

  int _lastFrame = -1;
  float _timePerFrame = 1, _timePassed = 0;
  bool _isPlaying = false, _isActive = true;
};

// The same with frames of different sizes.
class TexObjSheetAnimWithSize : public TexObjSheetAnimation {
 public:
  static const engine::ClassInfo& Class();
  // The widest frame gets `width`.
  static engine::Ref<TexObjSheetAnimWithSize> Create(std::vector<int> ids,
                                                     const std::vector<float>& pixelWidth,
                                                     float framePerSecond, float width,
                                                     ShaderPtr shader = {});

 private:
  void _ShowFrame(size_t frame) override;
  std::vector<float> _frameWidths;
};

}  // namespace GP

// Cuts the texture of its object's mesh into tiles, the top row first, and shows them along a curve.
class TextureSheetAnimation : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  bool isDisableWhenFinish = true, isLoop = false;
  int tileX = -1, tileY = -1, numOfFrame = -1;  // -1: not set
  engine::Curve frameOverTime;
  engine::Gradient colorOverLifeTime;
  float totalTime = 1;

  void Init(int columns, int rows, engine::Curve frames, engine::Gradient colors);
  void _Init();  // cuts the tiles
  void SetAlpha(float alpha) { _alpha = alpha; }

  void OnCreated() override;
  void OnEnabled() override { _timePassed = 0; }
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  void _ShowFrame(int frame);

  std::shared_ptr<engine::Mesh> _mesh;
  std::vector<engine::Vector2> _oriUV;
  std::vector<engine::Color> _oriColor;
  engine::Color _color;  // of this moment
  float _timePassed = 0, _alpha = 1;
};

// Hands a colour that a clip changes to somebody else, in every frame.
class ColorForAnimCurve : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Color color;

  void InitSetColorAction(engine::Action<engine::Color32> action, engine::Color defaultColor = {});
  void OnUpdate() override { _setColorAction(engine::Color32(color)); }

 private:
  engine::Action<engine::Color32> _setColorAction;
};
