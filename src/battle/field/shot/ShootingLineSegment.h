#pragma once

#include <array>
#include <vector>

#include "battle/field/bubbles/NetBubbleHandler.h"
#include "battle/field/shot/BubbleForCollecrt.h"

class Obstacle;

namespace GP {

class TexObjSheetAnimation;
struct StartShootLineData;

// One straight piece of a shot. When the shot is computed it claims the bubbles that it touches and tells
// what follows it; then it grows with the head, shrinks again, and hands its bubbles to the piece before it.
class ShootingLineSegment {
 public:
  using Vector2 = engine::Vector2;
  using Object = engine::Ref<engine::SceneObject>;
  using Collect = engine::Action<Bubble*, const ShootingLineSegment&>;

  // A chain along its object's x axis. A shorter one has fewer links.
  class Line {
   public:
    static constexpr float MaxLength = 5.9735913f;
    static float height();  // also how wide a shot is

    void Init();
    void SetLength(float newLength);

    engine::Ref<TexObj> chainTO;
    Object myT;
    float length = 0, widthMultiplier = 1;
  };

  // How the shot goes on at a segment's end. The segment changes it by what it meets.
  struct Onward {
    std::array<Vector2, 3> directions;
    size_t count = 1;
    float remaining = 0;  // of the line's length
    float maximum = 0;    // the whole length of this branch
    bool pathAltered = false;
  };

  void Init(int32_t lineID, GPMainLogic* gp);
  void UpdateWidth(float multiplier);

  // `bonus` is the length that a direction bubble adds.
  void InitShoot(Vector2 start, Vector2 direction, Vector2 end, Onward& onward, float bonus,
                 ShootingLineSegment* parent);
  void InitShoot(const StartShootLineData& record, ShootingLineSegment* parent);
  // Next to a wall, turns a direction that would leave the field.
  static Vector2 GetDirectionWithinBound(Vector2 point, Vector2 direction);

  // For the head at this length of the whole line. True while the head is on this segment.
  bool UpdateAnimLength(float totalLineLength, bool isShooting);
  // Adds the drawn piece as two points while the head is on it; the second has z −1 below a split. Every
  // device finds the same whole piece.
  bool GetLineList(float length, std::vector<engine::Vector3>& points) const;
  void DisplayStartExplodeEffect();
  void GetCanCollectBubble(const Collect& actionToCollectBubble);  // those that the head has passed
  void StartReturn(const Collect& actionToCollectBubble);          // all others
  void ParentCanCollectBubbles();
  void GiveBubblesToLastSegment();
  void EndShoot();
  void Hide();

  engine::Vector3 GetHeadPos() const;
  const std::vector<BubbleForCollecrt>& touchingBubbles() const { return _touchingBubbles; }
  std::span<const BubblesCollectedByNet> bubblesCollectedByNet() const { return {_nets.data(), _netCount}; }

  Vector2 startPos, endPos;  // the end is where it is heading, even if the line is too short for that
  float angle = 0;
  float availableLength = 0, lengthUsed = 0;  // in full, and as it is drawn
  float lineLengthWhenSegmentLength0 = 0, lineLengthWhenSegmentLengthMax = 0;
  bool isLastSegment = false;  // the line's length ran out on it
  bool IsSplitLine = false;
  bool displayedStartExlodeEffect = false;
  engine::Ref<Obstacle> hitObstacle;
  int32_t hits = 0;  // on it
  Line line;

 private:
  // As other devices hear of it: places with two decimals, lengths of the line with three.
  struct Told {
    Vector2 start, end;
    float from = 0, to = 0;
  };

  void _Reset(Vector2 start, float degrees, ShootingLineSegment* parent);
  void _Touch(bool alongLine);
  void _Turn(const BubbleForCollecrt& gimmick, Onward& onward, float bonus);
  void _Claim();
  BubblesCollectedByNet& _NextNet();
  void _SetLength(float length);
  void _ShakeCamera() const;

  GPMainLogic* _gp = nullptr;
  float _z = 0;
  float _lineWidthMultiplier = 1;
  Vector2 _direction;
  Told _told;
  Object _headPosT;
  engine::Ref<TexObjSheetAnimation> _startEffectTO, _startExplodeEffectTO;

  ShootingLineSegment* _lastLineSegment = nullptr;  // the one that it continues
  std::vector<BubbleForCollecrt> _touchingBubbles;
  std::vector<BubbleForCollecrt*> _carried;  // by its head: its own, and those handed to it
  std::vector<BubblesCollectedByNet> _nets;
  size_t _netCount = 0;
  bool _isCurrent = false, _isHitShown = false;
};

}  // namespace GP
