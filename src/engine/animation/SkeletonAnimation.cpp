/*
 * Plays the animations of a skeleton on tracks and builds the mesh that shows the result. Once a
 * frame `AdvanceAll` moves the times, tells events and ends, and marks the pose as outdated; pose
 * and bone placements are worked out only when the mesh is filled or `PlaceOf` asks. Each pose
 * starts from the drawing and takes the tracks from the lowest up, so a higher one overwrites what
 * it names. Callbacks may change the tracks while they advance, so what they replace is kept in
 * `_replaced` until the next frame.
 */
#include "engine/animation/SkeletonAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/Log.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/Engine.h"
#include "engine/scene/RunningList.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

namespace engine {

DESCRIBE(SkeletonAnimation, Component,
         {"skeleton", &SkeletonAnimation::GetSkeleton, &SkeletonAnimation::SetSkeleton},
         {"picture", &SkeletonAnimation::Picture, &SkeletonAnimation::SetPicture},
         {"animation", &SkeletonAnimation::FirstAnimation, &SkeletonAnimation::SetFirstAnimation},
         {"color", &SkeletonAnimation::color}, {"speed", &SkeletonAnimation::speed})

namespace {
Global<RunningList<SkeletonAnimation>> runningSkeletons;
FrameStep advanceSkeletons(Phase::Animators, &SkeletonAnimation::AdvanceAll, 1);

constexpr double FrameError = 1e-6;  // frames don't add up exactly
}  // namespace

void SkeletonAnimation::AdvanceAll() {
  runningSkeletons->Each([](SkeletonAnimation* skeleton) {
    skeleton->_replaced.clear();
    // Size and `Running` are asked anew each time, as a callback may add a track or switch the
    // component off.
    for (size_t i = 0; i < skeleton->_tracks.size() && skeleton->Running(); ++i)
      skeleton->_Advance(i, static_cast<double>(Time::Delta()) * static_cast<double>(skeleton->speed));
    skeleton->_Show();
  });
}

void SkeletonAnimation::OnCreated() {
  _renderer = Object()->GetComponent<MeshRenderer>();
  if (!_renderer) _renderer = Object()->AddComponent<MeshRenderer>();
  _renderer->SetOwnMesh(Loaded::Make<Mesh>());
  // The skeleton may have been set before there was a renderer, and then `SetSkeleton` stopped
  // halfway.
  SetSkeleton(_skeleton);
}

void SkeletonAnimation::OnEnabled() {
  runningSkeletons->Add(this);
}
void SkeletonAnimation::OnDisabled() {
  runningSkeletons->Remove(this);
}

void SkeletonAnimation::SetSkeleton(std::shared_ptr<Skeleton> skeleton) {
  // Tracks hold the numbers of bones and slots of the old skeleton, which mean nothing in another
  // one.
  if (skeleton != _skeleton) ClearAll();
  _skeleton = std::move(skeleton);
  if (!_renderer || !_skeleton) return;
  const auto& atlas = _picture ? _picture : _skeleton->atlas;
  if (!_renderer->SharedMaterial() && atlas) _renderer->SetSharedMaterial(atlas->material);
  _sprites = _skeleton->sprites;
  for (size_t i = 0; _picture && i < _sprites.size(); ++i)
    _sprites[i] = _picture->Find(_skeleton->spriteNames[i]);
  if (!_first.empty() && !Current(0)) Set(0, _first, true);
  _Show();
}

void SkeletonAnimation::SetPicture(std::shared_ptr<Atlas> picture) {
  _picture = std::move(picture);
  // Cleared so that `SetSkeleton` takes the material of the new atlas; it leaves one that is there
  // alone.
  if (_renderer) _renderer->SetSharedMaterial(nullptr);
  SetSkeleton(_skeleton);
}

// Numbers outside 0 to 15 go to the nearest end. Growing the list can move the tracks, so a
// reference holds only until a higher number is asked for; across callbacks only the index holds,
// as in `_Advance`.
SkeletonAnimation::Track& SkeletonAnimation::_Track(int number) {
  auto i = static_cast<size_t>(std::clamp(number, 0, 15));
  if (i >= _tracks.size()) _tracks.resize(i + 1);
  return _tracks[i];
}

std::unique_ptr<PlayedAnimation> SkeletonAnimation::_Make(std::string_view animation, bool loops) const {
  const auto* found = _skeleton ? _skeleton->Find(animation) : nullptr;
  // An unknown name gives an empty animation of length 0 that is set not to loop, so callers
  // always get an object, and its end comes at the first advance.
  if (!found)
    Faults::Missing("animation", std::string(animation) + " in " +
                                     (_skeleton ? _skeleton->name : "a skeleton without data"));
  static const auto nothing = std::make_shared<const Skeleton::Animation>();
  // This pointer leads to the animation but shares ownership of the whole skeleton, which so
  // outlives a change to another one.
  std::unique_ptr<PlayedAnimation> played(
      new PlayedAnimation(found ? std::shared_ptr<const Skeleton::Animation>(_skeleton, found) : nothing));
  played->loops = loops && found;
  played->mix = _skeleton ? _skeleton->mix : 0;
  played->_since = Time::FrameCount();
  return played;
}

// Only one animation passes over at a time: a third one drops the first at once, even if it was
// still fading.
void SkeletonAnimation::_Replace(Track* track, std::unique_ptr<PlayedAnimation> next) {
  if (track->before) _replaced.push_back(std::move(track->before));
  if (track->current) track->current->EndIdentity();
  track->before = std::move(track->current);
  track->current = std::move(next);
}

Ref<PlayedAnimation> SkeletonAnimation::Set(int number, std::string_view animation, bool loops) {
  Track& track = _Track(number);
  for (auto& waiting : track.next) _replaced.push_back(std::move(waiting));
  track.next.clear();
  _Replace(&track, _Make(animation, loops));
  return track.current.get();
}

Ref<PlayedAnimation> SkeletonAnimation::Add(int number, std::string_view animation, bool loops) {
  Track& track = _Track(number);
  if (!track.current) return Set(number, animation, loops);
  track.next.push_back(_Make(animation, loops));
  return track.next.back().get();
}

Ref<PlayedAnimation> SkeletonAnimation::Current(int track) const {
  auto i = static_cast<size_t>(track);
  return i < _tracks.size() ? _tracks[i].current.get() : nullptr;
}

void SkeletonAnimation::Clear(int number) {
  Track& track = _Track(number);
  if (track.current) _Replace(&track, nullptr);
  if (track.before) _replaced.push_back(std::move(track.before));
  for (auto& waiting : track.next) _replaced.push_back(std::move(waiting));
  track.next.clear();
}

void SkeletonAnimation::ClearAll() {
  for (size_t i = 0; i < _tracks.size(); ++i) Clear(static_cast<int>(i));
}

// Callbacks may set other animations: whoever goes on after one looks whether its own still runs.
void SkeletonAnimation::_Advance(size_t i, double seconds) {
  PlayedAnimation* played = _tracks[i].current.get();
  if (!played) return;
  if (PlayedAnimation* before = _tracks[i].before.get()) {
    // The old one goes on at its own speed, but the passing over is measured without the speed of
    // either.
    before->time += seconds * static_cast<double>(before->speed);
    played->_mixed += seconds;
    if (played->_mixed >= static_cast<double>(played->mix)) _replaced.push_back(std::move(_tracks[i].before));
  }
  double from = played->time, length = static_cast<double>(played->Length());
  // One that was set earlier in this frame stays where it is: the time that has passed was before
  // it began.
  if (played->_since != Time::FrameCount()) played->time += seconds * static_cast<double>(played->speed);
  double to = played->time;
  // The first step includes an event right at its beginning, such as one at 0; later steps leave
  // out `from`, which the step before has told.
  bool fromToo = !std::exchange(played->_begun, true);
  bool atEnd = to >= length - FrameError;
  bool again = atEnd && played->loops;
  // With length 2 and `to` 2.03 it goes on at 0.03. Events are then told in two parts, up to 2
  // first and from 0 to 0.03 at the end, with `onCompleted` between them.
  if (again) played->time = std::max(0.0, std::fmod(to, length));

  if (!_TellEvents(i, from, again ? length : to, fromToo)) return;
  if (atEnd && (again || !std::exchange(played->_completed, true))) {
    played->onCompleted();
    if (_tracks[i].current.get() != played) return;
  }
  // A loop gives way at the end of its pass too. The next one starts at its own time; what this
  // one ran past its end is lost.
  if (atEnd && !_tracks[i].next.empty()) {
    auto next = std::move(_tracks[i].next.front());
    _tracks[i].next.erase(_tracks[i].next.begin());
    next->_since = Time::FrameCount();
    return _Replace(&_tracks[i], std::move(next));
  }
  if (again) _TellEvents(i, 0, played->time, true);
}

// False when another animation has taken the track.
bool SkeletonAnimation::_TellEvents(size_t i, double from, double to, bool fromToo) {
  // Its address stays good for the comparison even after it is replaced: it isn't freed before the
  // next frame, so no new one can take its place in memory.
  const PlayedAnimation* played = _tracks[i].current.get();
  for (const auto& [at, name] : played->_animation->events) {
    double time = static_cast<double>(at);
    if (time > to || (fromToo ? time < from : time <= from)) continue;
    onEvent(name);
    if (_tracks[i].current.get() != played) return false;
  }
  return true;
}

// Overwrites only what the animation names; the rest of the pose stays as it came. `_Advance`
// doesn't wrap the time of one that is passing over, so a loop's time is brought into its length
// here.
void SkeletonAnimation::_Apply(const PlayedAnimation& played, Pose* pose) const {
  double length = static_cast<double>(played.Length());
  auto time =
      static_cast<float>(played.loops ? std::fmod(played.time, length) : std::min(played.time, length));
  for (const auto& track : played._animation->bones)
    pose->bones[static_cast<size_t>(track.bone)][track.part] = track.curve.At(time);
  for (const auto& track : played._animation->colors)
    pose->slots[static_cast<size_t>(track.slot)].color = track.gradient.At(time);
  for (const auto& track : played._animation->sprites)
    pose->slots[static_cast<size_t>(track.slot)].sprite = track.At(time);
  for (const auto& track : played._animation->orders)
    pose->slots[static_cast<size_t>(track.slot)].order = track.At(time);
}

void SkeletonAnimation::_Show() {
  if (!_skeleton || !_renderer) return;
  _isPoseOutdated = true;
  _renderer->FillMeshLater({this, &SkeletonAnimation::_FillMesh});
}

void SkeletonAnimation::_TakePose() {
  if (!std::exchange(_isPoseOutdated, false)) return;
  _pose.bones.assign(_skeleton->bones.size(), {});
  _pose.slots.clear();
  for (const auto& slot : _skeleton->slots) _pose.slots.push_back({slot.sprite, 0, Color()});

  for (const Track& track : _tracks) {
    if (!track.current) continue;
    if (!track.before || track.current->mix <= 0) {
      _Apply(*track.current, &_pose);
      continue;
    }
    // Both start from what the lower tracks left, so a part that just one of them names fades from
    // or to that.
    _mixedPose = _pose;
    _Apply(*track.before, &_mixedPose);
    _Apply(*track.current, &_pose);
    // With mix 0.2 and 0.05 gone the share is 0.25: an angle of 10 before and 30 now gives 15.
    // Sprites and orders aren't blended; those of the new one hold at once.
    auto share = static_cast<float>(track.current->_mixed / static_cast<double>(track.current->mix));
    for (size_t i = 0; i < _pose.bones.size(); ++i)
      for (size_t part = 0; part < Skeleton::Parts.size(); ++part)
        _pose.bones[i][part] = Lerp(_mixedPose.bones[i][part], _pose.bones[i][part], share);
    for (size_t i = 0; i < _pose.slots.size(); ++i)
      _pose.slots[i].color = Lerp(_mixedPose.slots[i].color, _pose.slots[i].color, share);
  }
  _PlaceBones();
}

void SkeletonAnimation::_PlaceBones() {
  const auto& bones = _skeleton->bones;
  _placements.resize(bones.size());
  // Parents stand before their children, so one round is enough. With body at 0 80 and head at 0
  // 200, head lies 0 120 from it; a body turned by 90 degrees takes it to −120 80.
  for (size_t i = 0; i < bones.size(); ++i) {
    const auto& [x, y, angle, scaleX, scaleY] = _pose.bones[i];
    Placement parent{{}, {1, 0}, {0, 1}};
    Vector2 place = bones[i].place;
    if (bones[i].parent >= 0) {
      parent = _placements[static_cast<size_t>(bones[i].parent)];
      place -= bones[static_cast<size_t>(bones[i].parent)].place;
    }
    place += Vector2(x, y);
    float sine = Sin(angle * Radians), cosine = Cos(angle * Radians);
    // A scale is added to 1, so 0 leaves the drawing as it is. The sides build on those of the
    // parent, which passes its turns and scales on.
    _placements[i] = {parent.place + parent.right * place.x + parent.up * place.y,
                      (parent.right * cosine + parent.up * sine) * (1 + scaleX),
                      (parent.up * cosine - parent.right * sine) * (1 + scaleY)};
  }
}

void SkeletonAnimation::_FillMesh() {
  if (!_skeleton) return;
  _TakePose();
  _order.resize(_pose.slots.size());
  for (size_t i = 0; i < _order.size(); ++i) _order[i] = static_cast<int>(i);
  // A slot that moves to the front stands in front of the one whose place it takes.
  std::sort(_order.begin(), _order.end(), [this](int a, int b) {
    auto place = [this](int slot) {
      int order = _pose.slots[static_cast<size_t>(slot)].order;
      // Slot 1 with order 3 gets 9 and lands between slot 4 with 8 and slot 5 with 10; with order
      // −1 it gets −1, just behind slot 0 with 0.
      return 2 * (slot + order) + (order > 0) - (order < 0);
    };
    return std::pair(place(a), a) < std::pair(place(b), b);
  });

  Mesh& mesh = *_renderer->OwnMesh();
  mesh.Clear();
  for (int i : _order) {
    const SlotPose& pose = _pose.slots[static_cast<size_t>(i)];
    const Sprite* sprite = pose.sprite < 0 ? nullptr : _sprites[static_cast<size_t>(pose.sprite)];
    if (!sprite) continue;
    auto bone = static_cast<size_t>(_skeleton->slots[static_cast<size_t>(i)].bone);
    const Placement& at = _placements[bone];
    Vector2 pivot = _skeleton->bones[bone].place;
    // The sprite's edges in the drawing, from the origin.
    float left = sprite->cut.left - _skeleton->origin.x - pivot.x;
    // The cut is what the sprite lacks on each side of the full drawing: with width 320, cuts of
    // 100 and 120, origin 160 and pivot 0 it runs from −60 to 40.
    float right = sprite->size.x - sprite->cut.right - _skeleton->origin.x - pivot.x;
    float top = _skeleton->origin.y - sprite->cut.top - pivot.y;
    float bottom = _skeleton->origin.y - (sprite->size.y - sprite->cut.bottom) - pivot.y;
    auto first = static_cast<int>(mesh.vertices.size());
    for (Vector2 corner :
         {Vector2(left, bottom), Vector2(left, top), Vector2(right, top), Vector2(right, bottom)})
      mesh.vertices.emplace_back((at.place + at.right * corner.x + at.up * corner.y) * _skeleton->scale);
    const Rect& uv = sprite->uv;
    mesh.uv[0].insert(
        mesh.uv[0].end(),
        {{uv.Left(), uv.Bottom()}, {uv.Left(), uv.Top()}, {uv.Right(), uv.Top()}, {uv.Right(), uv.Bottom()}});
    mesh.floatColors.insert(mesh.floatColors.end(), 4, pose.color * color);
    mesh.triangles.insert(mesh.triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
}

// Works out the pose itself if it is outdated, so it need not wait for the mesh.
std::optional<Vector2> SkeletonAnimation::PlaceOf(std::string_view bone) {
  if (!_skeleton) return {};
  _TakePose();
  for (size_t i = 0; i < _placements.size(); ++i)
    if (_skeleton->bones[i].name == bone) return _placements[i].place * _skeleton->scale;
  return {};
}

}  // namespace engine
