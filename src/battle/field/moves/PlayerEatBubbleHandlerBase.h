#pragma once

#include <memory>

#include "battle/field/bubbles/BubbleData.h"
#include "battle/field/moves/FingerMovingData.h"
#include "engine/objects/Action.h"

class MText;
class TexObj;
namespace engine {
class SceneObject;
}

namespace GP {

class ClearAllBubbleEffect;
class GPMainLogic;
class MaxLong;
class Player;
struct StartShootData;

// What all play styles share of a player's move: its phases, the shots of a turn, its end, and the time limit
// of shared battles. It lasts from battle to battle; each `Init` builds its parts anew.
class PlayerEatBubbleHandlerBase : public engine::Owner {
 public:
  using Phase = MovePhase;
  // Gets the eaten bubbles, and whether no normal one is left. The list lasts until the next move.
  using EndAction = engine::Action<Bubbles, bool>;

  PlayerEatBubbleHandlerBase();
  virtual ~PlayerEatBubbleHandlerBase();
  virtual void Init(GPMainLogic* gp);
  virtual void Destroy();

  virtual void Start(Player* player, EndAction endAction);
  virtual void StartShoot(engine::Vector2 direction, const StartShootData* overrideShootData);
  virtual void EndAfterCountDown();
  void EndWithoutShoot();  // for a skill; the end action doesn't run

  virtual void SetStartShootData(const StartShootData& data);  // replays a shot
  virtual const StartShootData& GetStartShootData();           // it lasts until the next call
  virtual FingerMovingData GetFingerMovingData() const;
  void ReceiveFingerMovingData(const FingerMovingData& data);
  void DropRemoteAim();  // its player is gone; whoever plays the move now has the whole time
  bool IsAiming() const { return phase == Phase::WaitFingerDown || phase == Phase::HasFingerDown; }

  Phase phase = Phase::Blocking;
  std::shared_ptr<MaxLong> numShoot;  // in a turn
  Long numShootLeft;
  engine::Ref<engine::SceneObject> bottomWallGO;

 protected:
  virtual void _PrepareShoot();
  virtual void _ResetWhenEnd();
  virtual void _Update();
  virtual void _UpdatePhase() {}
  virtual void _SetFingerMovingData(const FingerMovingData& /*data*/) {}
  // The finger is still down, but a skill or a menu has ended its drag.
  virtual void _CancelDrag() {}

  void _ShowRemoteAim();  // each frame in which a player on another device aims
  bool _IsPlayedHere() const;
  float _TimeLeftOfMove() const;  // in seconds; without end in a battle that is played alone
  void _HideCountDown();
  bool _IsInterrupted();  // by a skill or a menu; a drag ends then
  bool _IsFirstShot() const { return _numShots == 0; }
  void _FinishShoot(BubbleList& collectedBubbles, int32_t totalDamageToObstacle,
                    int32_t totalBrokenObstacleNum);
  void _EndAfterShoot(Bubbles bubbles, int32_t totalDamageToObstacle, int32_t totalBrokenObstacleNum);
  void _EndMove(Bubbles bubbles, bool isAllClear);
  // Adds what nets have caught to the bubbles from `first` on, and takes them all off the field.
  void _TakeOffField(BubbleList& bubbles, size_t first);

  GPMainLogic* _gp = nullptr;
  engine::Ref<Player> _player;
  EndAction _endAction;
  engine::Vector3 _startPointFrontPos;
  int32_t _normBubbleCountAtStartShoot = 0;
  size_t _numShots = 0, _numEaten = 0;  // the finished shots of this move, and their bubbles

 private:
  void _BuildWalls();
  void _BuildCountDown();
  void _UpdateCountDown();

  FingerMovingDataHandler _fingerMovingDataHandler;
  std::shared_ptr<ClearAllBubbleEffect> _clearAllBubbleEffect;
  engine::Ref<TexObj> _CountDownTO;
  engine::Ref<MText> _CountDownTxt;
  float _sharedTimeLeft = 0;
};

}  // namespace GP
