#pragma once

#include "foundation/events/MyEvent.h"
#include "ui/anim/AEItem.h"
#include "ui/anim/ViewAnimData.h"

// One layer's animation on its item. Outside the layer's time the item is hidden.
class AEAnim : public engine::Owner {
 public:
  AEAnim(const ViewAnimData& viewAnimData, AnimData animData, std::shared_ptr<AEItem> item);
  void SetParent(const AEAnim& parent);
  void Init();  // once it has its parent

  void Play(bool playBackward);
  void Stop();
  void GoToTime(float t);
  void GoToBeginning();
  void GoToEnd();

  const std::string& name() const { return _data.name; }
  int32_t index() const { return _data.index; }
  int32_t parentIndex() const { return _data.parent; }  // −1 without one
  const std::shared_ptr<AEItem> uiItem;
  bool isPlaying = false;

 private:
  void _Update();
  void _GoToFrameAfterTimePassed(float t);
  void _GoToFrame(int32_t frame, float fraction);
  void _Hide();

  AnimData _data;
  std::shared_ptr<AEItem> _parentItem;
  float _duration, _timePassed = 0;
  bool _isAniUntilEnd, _isAniFromStart, _playBackward = false;
};

// A named animation of a layout's items.
class AEAnims : public engine::Owner {
 public:
  AEAnims(const ViewAnimData& viewAnimData, const AEItems& items);

  void Play(bool playBackward);
  void Stop();
  void TimeUp();
  void GoToTime(float t);
  void GoToBeginning();
  void GoToEnd();

  MyEvent<> animStopEvent;  // at its end, and when it is stopped
  std::string name;
  float duration;
  bool isPlaying = false;
  std::vector<std::unique_ptr<AEAnim>> anim;
};

// All animations that are stored for a layout; one plays at a time.
class AEAnimHandler {
 public:
  explicit AEAnimHandler(const AEItems& items);
  ~AEAnimHandler();
  AEAnimHandler(const AEAnimHandler&) = delete;

  void Play(const std::string& name, bool playBackward);
  void Play(const std::shared_ptr<AEAnims>& anims, bool playBackward);
  std::shared_ptr<AEAnims> GetAnis(const std::string& name) const;  // null without one
  engine::Ref<engine::SceneObject> myT() const { return _object; }

  std::shared_ptr<AEAnims> currentAnims;  // the last one played
  std::vector<std::shared_ptr<AEAnims>> anim;

 private:
  engine::Ref<engine::SceneObject> _object;
};
