/*
 * Plays the animations stored for a layout on its items. The handler loads the records by the
 * group name of the first item and builds one `AEAnims` from each, which matches layers to items
 * by name, links parents and only then calls `Init`, because that reads the scales of items and
 * parents. During a run each layer keeps its own clock on the update event, while a separate
 * delayed call ends the run and raises `animStopEvent`.
 */
#include "ui/anim/AEAnimHandler.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/storage/DeserializeFromPath.h"

namespace {

constexpr float SameTime = 0.005f;

// A value that does not change has an empty list, and `start` stands for it. Other lists hold one
// entry more than there are frames, so the last frame still has a successor to blend with.
template <class Value>
Value Between(const std::vector<Value>& values, Value start, size_t frame, float fraction) {
  if (frame + 1 >= values.size()) return start;
  return values[frame] + (values[frame + 1] - values[frame]) * fraction;
}

}  // namespace

// ---- A layer

AEAnim::AEAnim(const ViewAnimData& viewAnimData, AnimData animData, std::shared_ptr<AEItem> item)
    : uiItem(std::move(item)),
      _data(std::move(animData)),
      _duration(viewAnimData.duration),
      _isAniUntilEnd(std::abs(_data.endTime - _duration) < SameTime),
      _isAniFromStart(_data.startTime < SameTime) {}

void AEAnim::SetParent(const AEAnim& parent) {
  uiItem->myT()->SetParent(parent.uiItem->myT());
  _parentItem = parent.uiItem;
}

void AEAnim::Init() {
  _data.Init(*uiItem, _parentItem.get());
}

void AEAnim::Play(bool playBackward) {
  // Drops the subscription of a run under way, so the layer is not updated twice per event.
  Stop();
  _timePassed = 0;
  _playBackward = playBackward;
  isPlaying = true;
  UpdateControl::myEvent->Add({this, &AEAnim::_Update});
  _Update();
}

void AEAnim::Stop() {
  if (std::exchange(isPlaying, false)) UpdateControl::myEvent->Remove({this, &AEAnim::_Update});
}

void AEAnim::GoToTime(float t) {
  _timePassed = t;
  _Update();
}

void AEAnim::GoToBeginning() {
  _isAniFromStart ? _GoToFrame(0, 0) : _Hide();
}

void AEAnim::GoToEnd() {
  _isAniUntilEnd ? _GoToFrame(_data.frameNum - 1, 1) : _Hide();
}

// Before its time, in the direction of play, a layer is hidden; after it, the layer stays only if
// it reaches that end of the animation. With a duration of 2 and a layer from 0.5 to 1.5, playing
// backward for 0.4 gives time 1.6, which is still early.
void AEAnim::_Update() {
  if (!uiItem->myT()) return Stop();
  float time = _playBackward ? _duration - _timePassed : _timePassed;
  bool isEarly = _playBackward ? time > _data.endTime : time < _data.startTime;
  bool isOver = !isEarly && (_playBackward ? time <= _data.startTime : time >= _data.endTime);
  bool stays = _playBackward ? _isAniFromStart : _isAniUntilEnd;
  isEarly || (isOver && !stays) ? _Hide() : _GoToFrameAfterTimePassed(time);
  if (isOver) Stop();
  _timePassed += engine::Time::Delta();
}

// A time before the first frame shows that frame.
void AEAnim::_GoToFrameAfterTimePassed(float t) {
  // At 30 frames per second, 0.55 gives 16.5: frame 16, blended halfway into the next.
  float frames = t * _data.timePerFrameInvert;
  frames = frames > 0 ? std::min(frames, float(_data.frameNum)) : 0;
  _GoToFrame(int32_t(frames), frames - std::trunc(frames));
}

void AEAnim::_GoToFrame(int32_t frame, float fraction) {
  // If no value changes, `frameNum` is 0 and the upper limit is −1, so the lower limit is applied
  // last to give a valid index.
  auto at = size_t(std::max(std::min(frame, _data.frameNum - 1), 0));
  engine::Ref<engine::SceneObject> object = uiItem->myT();
  object->SetLocalPosition(Between(_data.pos, _data.startPos, at, fraction));
  // With a depth of 0, no place in the world could be given to its children.
  object->SetLocalScale({Between(_data.scale, _data.startScale, at, fraction).xy(), 1});
  object->SetLocalAngles({0, 0, Between(_data.angle, _data.startAngle, at, fraction)});
  uiItem->pivot = Between(_data.pivot, _data.startPivot, at, fraction);
  if (float alpha = Between(_data.alpha, _data.startAlpha, at, fraction); alpha != uiItem->alpha())
    uiItem->SetAlpha(alpha);
}

void AEAnim::_Hide() {
  uiItem->myT()->SetPosition(SymbolicConstant::hidedPos);
}

// ---- An animation

AEAnims::AEAnims(const ViewAnimData& viewAnimData, const AEItems& items)
    : name(viewAnimData.name), duration(viewAnimData.duration) {
  for (const AnimData& record : viewAnimData.data)
    if (auto item = items.GetItemByName(record.name))
      anim.push_back(std::make_unique<AEAnim>(viewAnimData, record, item));
  for (const auto& layer : anim) {
    // Records without an item were left out, so a parent is found by its index and not by its
    // place in the list. Layers of the same name share one item, which must not become its own
    // parent.
    auto parent = std::ranges::find(anim, layer->parentIndex(), &AEAnim::index);
    if (parent != anim.end() && (*parent)->uiItem != layer->uiItem) layer->SetParent(**parent);
  }
  for (const auto& layer : anim) layer->Init();
}

void AEAnims::Play(bool playBackward) {
  UpdateControl::RemoveCallFunc({this, &AEAnims::TimeUp});  // that of a run which is still under way
  isPlaying = true;
  for (const auto& layer : anim) layer->Play(playBackward);
  UpdateControl::CallFuncAfter({this, &AEAnims::TimeUp}, duration);
}

// Its layers stop first: who hears of it may play it again.
void AEAnims::Stop() {
  for (const auto& layer : anim) layer->Stop();
  if (!isPlaying) return;
  UpdateControl::RemoveCallFunc({this, &AEAnims::TimeUp});
  TimeUp();
}

void AEAnims::TimeUp() {
  // Cleared before the event, so that a listener can start a new run without losing its flag.
  isPlaying = false;
  animStopEvent.Invoke();
}

void AEAnims::GoToTime(float t) {
  for (const auto& layer : anim) layer->GoToTime(t);
}
void AEAnims::GoToBeginning() {
  for (const auto& layer : anim) layer->GoToBeginning();
}
void AEAnims::GoToEnd() {
  for (const auto& layer : anim) layer->GoToEnd();
}

// ---- Those of a layout

AEAnimHandler::AEAnimHandler(const AEItems& items) : _object(engine::SceneObject::Create("AEAnimHandler")) {
  if (items.aeItem.empty()) return;
  const std::string path = "Vedov_Disappear/PsdData/AEData/" + items.aeItem[0]->info.uiGroupName;
  if (auto stored = DeserializeFromPath::DeSerialize<ViewAnimDatas>(path))
    for (const ViewAnimData& animation : stored->data)
      anim.push_back(std::make_shared<AEAnims>(animation, items));
}

AEAnimHandler::~AEAnimHandler() {
  engine::Destroy(_object);
}

void AEAnimHandler::Play(const std::string& name, bool playBackward) {
  // Walks a copy, because stopping the current animation raises an event whose listeners may
  // change `anim`.
  for (const auto& anims : std::vector(anim))
    if (anims->name == name) Play(anims, playBackward);
}

void AEAnimHandler::Play(const std::shared_ptr<AEAnims>& anims, bool playBackward) {
  if (auto before = currentAnims; before && before->isPlaying) before->Stop();
  currentAnims = anims;
  anims->Play(playBackward);
}

std::shared_ptr<AEAnims> AEAnimHandler::GetAnis(const std::string& name) const {
  auto found = std::ranges::find(anim, name, &AEAnims::name);
  return found == anim.end() ? nullptr : *found;
}
