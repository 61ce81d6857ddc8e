#pragma once

#include <optional>

#include "battle/field/bubbles/BubbleData.h"
#include "battle/field/shot/StartShootData.h"
#include "engine/objects/Action.h"

class CurveAni;
class Obstacle;
struct CatcherData;

namespace GP {

class CombineTexObj;
class GPMainLogic;

// The shot. Its whole path is computed at its start, or taken from a record: it bounces off walls and blocks,
// turns at direction bubbles and forks at split ones. Then its heads run out, and bring the bubbles home.
class PlayerShootingLine : public engine::Owner {
 public:
  static constexpr size_t LINE_SEGMENT_MAX = 80;
  // The bubbles of this turn's shots; this shot's hits on blocks, and the blocks that it broke.
  using EndAction = engine::Action<BubbleList&, int32_t, int32_t>;

  PlayerShootingLine();
  ~PlayerShootingLine();
  void Init(GPMainLogic* gp);
  void Destroy();  // no end action runs
  void UpdateLineWidth(float multiplier);
  void SetGem(std::optional<int32_t> texID);  // what the first head carries on its way out

  void StartShoot(engine::Vector2 startPos, engine::Vector2 startDirection, bool clearCollectedBubbles,
                  EndAction endAction, const StartShootData* overrideShootData);
  const StartShootData& GetStartShootData();
  void Hide();

  int32_t numBound = 0;  // off the walls

 private:
  // A line that is still to be computed.
  struct Branch {
    engine::Vector2 start, direction;
    float remaining, maximum;
    int32_t power;  // the hits that a piercing line has left
    ShootingLineSegment* parent = nullptr;
    engine::Identity lastHit{};
    bool isSplit = false;
    int32_t depth = 0;
  };

  std::span<const std::unique_ptr<ShootingLineSegment>> _Used() const {
    return {_lineSegments.data(), _usedLineSegment};
  }
  void _AddSegment();
  void _Compute(engine::Vector2 startPos, engine::Vector2 startDirection);
  float _DisplayLine(Branch branch, const CatcherData& catcher);
  bool _HitObstacle(ShootingLineSegment& segment, Branch& branch, bool reflects);
  void _DealHits(ShootingLineSegment& segment, int32_t hits, engine::Vector2 direction);
  float _LongestLine(const StartShootData& record) const;
  void _Replay(const StartShootData& record);

  void _UpdateShootingLineAnim(float v);
  void _CheckHazards();
  void _CollectBubble(Bubble* bubble, const ShootingLineSegment& line);
  void _HideHeads(size_t first);
  void _StartReturn();
  void _EndShoot();

  GPMainLogic* _gp = nullptr;
  std::vector<std::unique_ptr<ShootingLineSegment>> _lineSegments;  // depth first
  size_t _usedLineSegment = 0;
  float _widthMultiplier = 1;
  std::vector<CombineTexObj> _headArrowTo;
  std::shared_ptr<CurveAni> _lineShootAnim, _lineReturnAnim;

  // The shot under way.
  EndAction _endShootAction;
  bool _isShooting = false;  // else it returns
  float _maxLineLengthThisTurn = 0, _usedLineLengthThisTurn = 0;
  BubbleList _collectedBubbles;
  int32_t _totalDamageToObstacle = 0, _totalBrokenObstacleNum = 0;
  bool _isFire = false;  // it has burnt its player
  std::vector<engine::Vector3> _LineBackup;
  StartShootData _startShootData;
};

}  // namespace GP
