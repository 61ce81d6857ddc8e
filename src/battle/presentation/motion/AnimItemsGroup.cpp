/*
 * Runs animation items and one-off calls against one clock. Play or PlayFrom puts the items at
 * their first values and registers _MyUpdate, which adds the frame's delta to timePassed, starts
 * or ends items by their clip times and runs the calls that are due. Clip times widen as curves
 * are added, so an item must be filled before its group plays. The group starts the curves but
 * does not step them: they advance by themselves, with keys counted from their own first frame.
 */
#include "battle/presentation/motion/AnimItemsGroup.h"

#include "battle/presentation/cameras/CamControl.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/sprites/TexObj.h"

using engine::Action;
using engine::Ref;
using engine::Vector2;
using Design = SymbolicConstant;

namespace GP {
namespace {
constexpr float FlatUnitsPerPixel = Design::gpCamWidth / Design::WidaCamWidth;
constexpr float Percent = 0.01f;
}  // namespace

void AnimItem::Play() {
  // The group calls this on every update inside the clip, so the flag lets the first call through
  // and turns the others away.
  if (std::exchange(isPlaying, true)) return;
  _OnPlay();
  for (const auto& anim : _anims) anim->Play();
}

void AnimItem::End() {
  // An item that was never started, or has already ended, skips _OnEnd.
  if (std::exchange(isPlaying, false)) _OnEnd();
}

void AnimItem::SetToStartState() {
  for (const auto& anim : _anims) anim->EvaluateTo(0);
}

// Takes seconds since the start of the item, not of the group.
void AnimItem::Goto(float time) {
  for (const auto& anim : _anims) {
    anim->Play();
    anim->GoTo(time);
  }
}

// Widens the clip so that it spans all frames given so far. With a group startFrame of 10, frames
// 16 to 40 give 0.2 to 1.0 s; adding frames 10 to 25 then moves the start to 0 and leaves the end
// at 1.0.
void AnimItem::_Cover(int startFrame, int endFrame) {
  clipStartTime = std::min(clipStartTime, _factory.GetTime(startFrame));
  clipEndTime = std::max(clipEndTime, _factory.GetTime(endFrame));
}

// Frames must hold at least one entry and rise, because the first and last are taken as the bounds
// of the clip.
void AnimItem::_Add(Action<float> set, const Frames& frames, const std::vector<float>& values) {
  auto anim = std::make_shared<CurveAni>();
  anim->Init(std::move(set), AnimItemsGroup::ToKeyframes(frames, values));
  _anims.push_back(anim);
  _Cover(frames.front(), frames.back());
}

void AnimItem::_Add(Action<Vector2> set, const Frames& frames, const std::vector<Vector2>& values) {
  std::vector<float> x, y;
  for (Vector2 value : values) {
    x.push_back(value.x);
    y.push_back(value.y);
  }
  auto anim = std::make_shared<CurveAniV2>();
  anim->Init(std::move(set), AnimItemsGroup::ToKeyframes(frames, x), AnimItemsGroup::ToKeyframes(frames, y));
  _anims.push_back(anim);
  _Cover(frames.front(), frames.back());
}

void AnimItemForTO::Init(Ref<TexObjParent> quad, float zPos, float widthInPixel, float pixelX, float pixelY,
                         bool disableRendererWhenEnd) {
  _topLeft = AnimItemsGroup::GetWorldPos(0, 0, zPos);
  _unitsPerPixel = FlatUnitsPerPixel;
  _disableRendererWhenEnd = disableRendererWhenEnd;
  _Take(quad, widthInPixel, {pixelX, pixelY});
}

// Needs a group made with a cam3D, which is null by default. The width seen at depth zPos is
// spread over the design width, so a pixel covers the same share of the screen at any depth: twice
// the width gives twice the units per pixel.
void AnimItemForTO::InitForCam3D(Ref<TexObjParent> quad, float zPos, float widthInPixel, float pixelX,
                                 float pixelY) {
  const Cam3DControl& camera = *_factory.cam3D;
  float width = camera.GetWidth(zPos);
  _topLeft = {camera.x - width / 2, camera.y + width * Design::camWidthToHeight / 2, zPos};
  _unitsPerPixel = width / Design::WidaCamWidth;
  _Take(quad, widthInPixel, {pixelX, pixelY});
}

// Both Init methods set _topLeft and _unitsPerPixel before this, as the width and the position
// depend on them. The quad stays hidden until _OnPlay.
void AnimItemForTO::_Take(Ref<TexObjParent> quad, float widthInPixel, Vector2 pixel) {
  to = quad;
  to->myR()->SetEnabled(false);
  if (widthInPixel > 0) to->SetWidth(widthInPixel * _unitsPerPixel);
  to->Commit();
  _Place(pixel);
}

void AnimItemForTO::_Place(Vector2 pixel) {
  // Pixels count downwards and world y upwards, hence the minus: pixel (100, 50) lies 100 steps
  // right of and 50 below _topLeft.
  if (to) to->myT()->SetPosition(_topLeft + Vector2(pixel.x, -pixel.y) * _unitsPerPixel);
}

void AnimItemForTO::SetPosAnim(const Frames& frames, const std::vector<Vector2>& pos) {
  _Add({this, &AnimItemForTO::_Place}, frames, pos);
}

// The setters for scale, alpha and rotation copy the current quad into their curves, so Init must
// come first.
void AnimItemForTO::SetScaleAnim(const Frames& frames, const std::vector<float>& scale) {
  _Add({to, [quad = to](float v) { quad->myT()->SetLocalScale(engine::Vector3(v, v, v) * Percent); }}, frames,
       scale);
}

void AnimItemForTO::SetScaleAnim(const Frames& frames, const std::vector<float>& scaleX,
                                 const std::vector<float>& scaleY) {
  std::vector<Vector2> scale;
  // A list shorter than frames makes at() throw.
  for (size_t i = 0; i < frames.size(); ++i) scale.emplace_back(scaleX.at(i), scaleY.at(i));
  SetScaleAnim(frames, scale);
}

void AnimItemForTO::SetScaleAnim(const Frames& frames, const std::vector<Vector2>& scale) {
  _Add({to, [quad = to](Vector2 v) { quad->myT()->SetLocalScale({v * Percent, 1}); }}, frames, scale);
}

void AnimItemForTO::SetAlphaAnim(const Frames& frames, const std::vector<float>& alpha) {
  _Add({to, [quad = to](float v) { quad->SetAlpha(v / 100); }}, frames, alpha);
}

void AnimItemForTO::SetRotateAnim(const Frames& frames, const std::vector<float>& angles) {
  _Add({to, [quad = to](float v) { quad->myT()->SetRotation(engine::Quaternion::AboutZ(v)); }}, frames,
       angles);
}

void AnimItemForTO::_OnPlay() {
  to->myR()->SetEnabled(true);
}

void AnimItemForTO::_OnEnd() {
  if (_disableRendererWhenEnd) to->myR()->SetEnabled(false);
}

void AnimItemForFunc::Init(Action<float> action, const Frames& frames, const std::vector<float>& value,
                           Action<> startAction, Action<> endAction) {
  _Add(std::move(action), frames, value);
  _startAction = std::move(startAction);
  _endAction = std::move(endAction);
}

AnimItemsGroup::AnimItemsGroup(int startFrame_, int capacity, Cam3DControl* cam3D_)
    : startFrame(startFrame_), cam3D(cam3D_) {
  animItems.reserve(static_cast<size_t>(capacity));
}

engine::Vector3 AnimItemsGroup::GetWorldPos(float x, float y, float z) {
  return {Design::gpCamLeft + x * FlatUnitsPerPixel, Design::gpCamTop - y * FlatUnitsPerPixel, z};
}

// Frames 16, 22 and 40 give 0, 0.2 and 0.8 s, whatever the startFrame of the group.
std::vector<float> AnimItemsGroup::ToTimesSinceLocalStartFrame(const AnimItem::Frames& frames) {
  std::vector<float> times;
  for (int frame : frames) times.push_back(timePerFrame * static_cast<float>(frame - frames.front()));
  return times;
}

Ani::KeyFrames AnimItemsGroup::ToKeyframes(const AnimItem::Frames& frames, const std::vector<float>& vals) {
  Ani::KeyFrames keys;
  // The size of keys before the push is the index of the value that belongs to this time. Too few
  // values throw; surplus ones are ignored.
  for (float time : ToTimesSinceLocalStartFrame(frames)) keys.push_back({time, vals.at(keys.size())});
  return keys;
}

void AnimItemsGroup::_Begin(float time) {
  isPlaying = true;
  timePassed = time;
  for (const auto& item : animItems) item->SetToStartState();
  for (Call& call : _calls) call.isCalled = false;
  UpdateControl::myEvent->Add({this, &AnimItemsGroup::_MyUpdate});
}

void AnimItemsGroup::Play() {
  if (!isPlaying) _Begin(0);
}

// Items under way at that time are started and moved forward: for a clip from 0.2 to 1.0 s and a
// time of 0.5, the curves go to 0.3. Calls whose time has already passed still run, on the first
// update.
void AnimItemsGroup::PlayFrom(float time) {
  if (isPlaying) return;
  _Begin(time);
  for (const auto& item : animItems)
    if (item->clipStartTime <= time && time < item->clipEndTime) {
      item->Play();
      item->Goto(time - item->clipStartTime);
    }
}

void AnimItemsGroup::End() {
  isPlaying = false;
  UpdateControl::myEvent->Remove({this, &AnimItemsGroup::_MyUpdate});
}

void AnimItemsGroup::_MyUpdate() {
  if (!isPlaying) return;
  timePassed += engine::Time::Delta();
  bool isOver = true;
  for (const auto& item : animItems) {
    // The end is tested first, so an item that a long frame skips entirely is never shown. With no
    // items or calls the group ends on its first update.
    isOver &= timePassed >= item->clipEndTime;
    if (timePassed >= item->clipEndTime)
      item->End();
    else if (timePassed >= item->clipStartTime)
      item->Play();
  }
  for (Call& call : _calls) {
    isOver &= timePassed >= call.time;
    // The flag is set before the action runs, so a call runs once per play. An action must not add
    // calls to this group, since that may reallocate the list being walked.
    if (timePassed >= call.time && !std::exchange(call.isCalled, true)) call.action();
  }
  if (isOver) End();
}

}  // namespace GP
