#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "foundation/events/Ani.h"

class Cam3DControl;
class TexObjParent;

// A time line in frames of 1/30 s and pixels of the design screen, as a motion designer gives it.
namespace GP {

class AnimItemsGroup;

// Curves that play from their first frame to their last.
class AnimItem : public engine::Owner {
 public:
  using Frames = std::vector<int>;

  explicit AnimItem(AnimItemsGroup& factory) : _factory(factory) {}
  virtual ~AnimItem() = default;

  void Play();
  void End();
  void SetToStartState();
  void Goto(float time);

  float clipStartTime = std::numeric_limits<float>::max(), clipEndTime = 0;  // of the group
  bool isPlaying = false;

 protected:
  virtual void _OnPlay() = 0;
  virtual void _OnEnd() = 0;
  void _Cover(int startFrame, int endFrame);
  void _Add(engine::Action<float> set, const Frames& frames, const std::vector<float>& values);
  void _Add(engine::Action<engine::Vector2> set, const Frames& frames,
            const std::vector<engine::Vector2>& values);

  AnimItemsGroup& _factory;

 private:
  std::vector<std::shared_ptr<Ani>> _anims;
};

// Shows and moves a quad. Scales and alphas are percentages.
class AnimItemForTO : public AnimItem {
 public:
  using AnimItem::AnimItem;

  // Without a width the quad keeps its own.
  void Init(engine::Ref<TexObjParent> quad, float zPos, float widthInPixel, float pixelX, float pixelY,
            bool disableRendererWhenEnd = true);
  void InitForCam3D(engine::Ref<TexObjParent> quad, float zPos, float widthInPixel, float pixelX,
                    float pixelY);

  void SetNoAnim(int startFrame, int endFrame) { _Cover(startFrame, endFrame); }
  void SetPosAnim(const Frames& frames, const std::vector<engine::Vector2>& pos);
  void SetScaleAnim(const Frames& frames, const std::vector<float>& scale);
  void SetScaleAnim(const Frames& frames, const std::vector<float>& scaleX, const std::vector<float>& scaleY);
  void SetScaleAnim(const Frames& frames, const std::vector<engine::Vector2>& scale);
  void SetAlphaAnim(const Frames& frames, const std::vector<float>& alpha);
  void SetRotateAnim(const Frames& frames, const std::vector<float>& angles);

  engine::Ref<TexObjParent> to;

 private:
  void _OnPlay() override;
  void _OnEnd() override;
  void _Take(engine::Ref<TexObjParent> quad, float widthInPixel, engine::Vector2 pixel);
  void _Place(engine::Vector2 pixel);

  engine::Vector3 _topLeft;
  float _unitsPerPixel = 0;
  bool _disableRendererWhenEnd = true;
};

// Hands one value to an action.
class AnimItemForFunc : public AnimItem {
 public:
  using AnimItem::AnimItem;
  void Init(engine::Action<float> action, const Frames& frames, const std::vector<float>& value,
            engine::Action<> startAction = {}, engine::Action<> endAction = {});

 private:
  void _OnPlay() override { _startAction(); }
  void _OnEnd() override { _endAction(); }

  engine::Action<> _startAction, _endAction;
};

class AnimItemsGroup : public engine::Owner {
 public:
  static constexpr float timePerFrame = 1.f / 30;

  AnimItemsGroup(int startFrame_, int capacity, Cam3DControl* cam3D_ = nullptr);

  void AddNewAnimItem(std::shared_ptr<AnimItem> animItem) { animItems.push_back(std::move(animItem)); }
  void CallFuncAt(engine::Action<> action, int frame) {
    _calls.push_back({std::move(action), GetTime(frame)});
  }

  // Nothing while it plays. It ends by itself after its last item and call.
  void Play();
  void PlayFrom(float time);
  void End();  // curves that play run on

  float GetTime(int frame) const { return timePerFrame * static_cast<float>(frame - startFrame); }
  static engine::Vector3 GetWorldPos(float x, float y, float z);
  static std::vector<float> ToTimesSinceLocalStartFrame(const AnimItem::Frames& frames);
  static Ani::KeyFrames ToKeyframes(const AnimItem::Frames& frames, const std::vector<float>& vals);

  int startFrame;
  engine::Ref<Cam3DControl> cam3D;
  std::vector<std::shared_ptr<AnimItem>> animItems;
  bool isPlaying = false;
  float timePassed = 0;

 private:
  struct Call {
    engine::Action<> action;
    float time;
    bool isCalled = false;
  };
  void _Begin(float time);
  void _MyUpdate();

  std::vector<Call> _calls;
};

}  // namespace GP
