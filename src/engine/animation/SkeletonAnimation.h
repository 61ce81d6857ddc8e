#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Skeleton.h"
#include "engine/drawing/Renderer.h"

namespace engine {

// An animation that runs on a track of a skeleton, or ran last and holds its end.
class PlayedAnimation : public Owner {
 public:
  const std::string& Name() const { return _animation->name; }
  float Length() const { return _animation->length; }

  bool loops = false;
  // In seconds; one that loops begins again at 0. Set it right after the start to begin there.
  double time = 0;
  float speed = 1;
  float mix = 0;             // how long the one before passes over into this one
  ActionList<> onCompleted;  // at each end of a loop too; never once another one has taken its place

 private:
  friend class SkeletonAnimation;
  explicit PlayedAnimation(std::shared_ptr<const Skeleton::Animation> animation)
      : _animation(std::move(animation)) {}

  std::shared_ptr<const Skeleton::Animation> _animation;
  uint64_t _since = 0;  // the frame in which it was set
  double _mixed = 0;
  bool _begun = false, _completed = false;
};

// Moves a skeleton and shows it through the mesh renderer of its object.
class SkeletonAnimation : public Component {
 public:
  static const ClassInfo& Class();

  Color color;
  float speed = 1;  // of all tracks

  const std::shared_ptr<Skeleton>& GetSkeleton() const { return _skeleton; }
  void SetSkeleton(std::shared_ptr<Skeleton> skeleton);
  // The layers of another drawing, for figures that share one skeleton. Null: those of the skeleton.
  const std::shared_ptr<Atlas>& Picture() const { return _picture; }
  void SetPicture(std::shared_ptr<Atlas> picture);
  // What loops on track 0 from the beginning.
  const std::string& FirstAnimation() const { return _first; }
  void SetFirstAnimation(std::string animation) { _first = std::move(animation); }

  // Plays at once, in place of what runs on the track. An unknown one is logged and takes no time. Higher
  // tracks move what they name on top of the lower ones.
  Ref<PlayedAnimation> Set(int track, std::string_view animation, bool loops);
  // Plays when the one before it is complete: "once, then loop".
  Ref<PlayedAnimation> Add(int track, std::string_view animation, bool loops);
  Ref<PlayedAnimation> Current(int track) const;
  void Clear(int track);
  void ClearAll();  // back to the drawing

  ActionList<std::string_view> onEvent;

  // Where a bone's point is now, in the space of the object. None for an unknown name.
  std::optional<Vector2> PlaceOf(std::string_view bone);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  // For the frame.
  static void AdvanceAll();

 private:
  struct Track {
    std::unique_ptr<PlayedAnimation> current, before;  // `before` passes over into `current`
    std::vector<std::unique_ptr<PlayedAnimation>> next;
  };
  using BonePose = std::array<float, Skeleton::Parts.size()>;  // what is added to the drawing
  struct SlotPose {
    int sprite, order;
    Color color;
  };
  struct Pose {
    std::vector<BonePose> bones;
    std::vector<SlotPose> slots;
  };
  struct Placement {  // of a bone: its point, and where its sides point to
    Vector2 place, right, up;
  };

  Track& _Track(int number);
  std::unique_ptr<PlayedAnimation> _Make(std::string_view animation, bool loops) const;
  void _Replace(Track* track, std::unique_ptr<PlayedAnimation> next);
  void _Advance(size_t track, double seconds);
  bool _TellEvents(size_t track, double from, double to, bool fromToo);
  void _Apply(const PlayedAnimation& played, Pose* pose) const;
  void _Show();  // pose and mesh are worked out when somebody asks for them
  void _TakePose();
  void _PlaceBones();
  void _FillMesh();

  std::shared_ptr<Skeleton> _skeleton;
  std::shared_ptr<Atlas> _picture;
  std::vector<const Sprite*> _sprites;  // by the numbers of the skeleton's sprite names
  std::string _first;
  std::vector<Track> _tracks;
  std::vector<std::unique_ptr<PlayedAnimation>> _replaced;  // until the next frame
  Pose _pose, _mixedPose;
  bool _isPoseOutdated = false;
  std::vector<Placement> _placements;
  std::vector<int> _order;  // of the slots, from the back
  Ref<MeshRenderer> _renderer;
};

}  // namespace engine
