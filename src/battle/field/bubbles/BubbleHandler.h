#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>

#include "battle/field/bubbles/BubbleData.h"
#include "battle/field/bubbles/ExcludeBubbleTypeHandler.h"
#include "engine/objects/Owner.h"

struct BubbleControlData;

namespace GP {

class BubbleOdds;
class Character;
class GPMainLogic;
class Player;
class Skill;
class SpawnAreas;
struct EO_EndEatBubble;
struct EO_PlayerEndMove;

enum class Direction : int32_t { None, Up, Down, Left, Right };

// The bubbles of a battle: it spawns them into the wave's areas, switches them all at once and takes them
// back into its pool. `SpawnAreas` knows where they may appear, `BubbleOdds` what they are.
class BubbleHandler : public engine::Owner {
 public:
  using BubblePlacement = GP::BubblePlacement;

  BubbleHandler();
  ~BubbleHandler();
  void Init(GPMainLogic* gp);
  void SetBubbleData(std::span<const BubbleControlData> areas);  // before each wave
  void StartWave();
  void EndWave();
  void Disable();
  void Destroy();

  // Spawning.
  void GenBubblesForCharacterRound(Character* character);
  void SpawnBubbles(int32_t numOfNorm, int32_t numOfSpecial, int32_t placeId);
  void SpawnAddBubble();
  // What isn't given is drawn.
  void ShowMultipleBubble(int32_t num, BubbleType type, std::optional<BubbleSize> size = {},
                          std::optional<int32_t> element = {});
  void SpawnWithProb(BubbleType type, Long prob, int32_t num);             // in percent
  Bubble* SpawnSpecialBubbleAtHead(BubbleType type, engine::Vector2 pos);  // null if none has come
  BubbleType GetBubbleType(bool isIncludeNorm);                            // always a gimmick, or `None`

  // Eaten bubbles give their places back.
  void KillBubble(Bubble* bubble);
  void KillBubbles(Bubbles bubbles);
  void KillExcluded();  // those that a skill keeps from the field
  // Cleared ones don't.
  void ClearAllActiveBubbles();
  void ClearAllActiveBubblesByTypes(std::span<const BubbleType> types);

  BubbleList activeBubbles;  // in the order in which they appeared
  int32_t ActiveBubbleCount() const { return static_cast<int32_t>(activeBubbles.size()); }
  int32_t NormBubbleCount() const;
  Bubble* GetBubbleWithID(int32_t id) const;  // null if it isn't on the field

  // Switches of all bubbles.
  void EnableColliders();
  void DisableColliders();
  void ToTransparent();
  void ToOpaque();
  void StopFloat(Player* player);
  void StartFloat(const EO_PlayerEndMove& move);  // unless a shot follows
  void StartFloat(const EO_EndEatBubble& arg);
  void StartMoving();
  void StopMoving();
  void SetMovingScale(bool moveScale);
  void ResetIsWaitForPlayerCollect();

  // Snapshots. The lists last until the next call.
  const std::vector<BubbleBigData>& GetBubbleBigData() const;
  const std::vector<BubbleSmallData>& GetBubbleSmallData() const;
  void SetBubbleBigData(std::span<const BubbleBigData> data);
  void SetBubbleSmallData(std::span<const BubbleSmallData> data);

  // What skills change, each under its key.
  void SetElementProb(int32_t element, Long increment, engine::Identity obj);
  void ResetElementProb(engine::Identity obj);
  void SetSizeProb(BubbleSize size, Long increment, engine::Identity obj);
  void ResetSizeProb(engine::Identity obj);
  void AddSpecialAdd(Long increment, engine::Identity obj);
  void ResetSpecialAdd(engine::Identity obj);
  void AddNormalAdd(Long increment, engine::Identity obj);
  void ResetNormalAdd(engine::Identity obj);
  void EnemyAbsorbSpecialBubble(BubbleType type, Skill* skill);
  void ConcentrateBubbles();
  const BubbleOdds& odds() const { return *_odds; }
  std::unique_ptr<ExcludeBubbleTypeHandler> excludeBubbleTypeHandler;

  // Places of the grids to drift to or to aim at. `Left` and `Right` are the outer columns.
  static Direction RandomSide();
  Long2 GetRandomBubblePos(Direction dir);
  Long2 GetRandomBubblePos(const Bubble* bubble, Direction dir);
  Long2 GetRandomBubbleOutsidePos(Direction dir, const Bubble* bubble);

  // The slots by which bubbles lie in front of each other. When all are taken they share the first.
  int32_t TakeDepth(BubbleType type);
  void FreeDepth(BubbleType type, int32_t depthIndex);

 private:
  // What is to appear; the rest is drawn.
  struct Wish {
    BubbleType type;
    std::optional<BubbleSize> size{};
    std::optional<int32_t> element{};
    std::optional<int32_t> placeId{};
    std::optional<Long2> pos{};
    bool isUseSpecialBubbleID = false;
  };
  Bubble* _ShowSingleBubble(Wish wish);
  Bubble* _ShowInArea(const Wish& wish);
  void _CreateBubble();
  Bubble* _GetInactiveBubble();
  void _SetBubbleInactive(Bubble* bubble);
  void _OnEndMove(const EO_PlayerEndMove& move);
  void _StartFloat();
  Long2 _GetRandomBubblePos(int32_t area, Direction dir) const;
  std::vector<bool>& _Depths(BubbleType type) {
    return type == BubbleType::Norm ? _normDepth : _specialDepth;
  }

  GPMainLogic* _gp = nullptr;
  std::unique_ptr<SpawnAreas> _areas;
  std::unique_ptr<BubbleOdds> _odds;
  std::vector<std::unique_ptr<Bubble>> _allBubbles;
  std::deque<Bubble*> _inactiveBubbles;
  std::vector<bool> _normDepth = std::vector<bool>(70), _specialDepth = std::vector<bool>(30);
  std::map<BubbleType, Skill*> _enemyAbsorbSpecial;
};

}  // namespace GP
