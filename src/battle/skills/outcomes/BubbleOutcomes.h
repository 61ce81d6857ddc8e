#pragma once

#include "battle/skills/core/SkillOutcome.h"

// Outcomes that change the bubble field.
namespace GP {

class BubbleHandler;

class BubbleOutcome : public SkillOutcome {
 public:
  static constexpr int32_t maxBubbles = 100;  // that one argument can ask for: more than the field holds

 protected:
  BubbleHandler& _Field() const;
  static int32_t _Count(const Value& number);
  // In the size of their kind. Normal ones of the element -1 get elements by chance.
  void _Spawn(const Value& number, BubbleType type, int32_t element = -1);
};

// Spawns so many of a kind, and of normal bubbles as many again of a second element.
class SOA_SpwanBubbleWithElement : public BubbleOutcome {
 public:
  SOA_SpwanBubbleWithElement(Value numBubbleSpawn, Value element, BubbleType bubbleType,
                             Value element2 = nullptr);
  void Activate(engine::Action<> endAction) override;

 private:
  void _UnDarken();

  Value _numBubbleSpawn, _element, _element2;
  BubbleType _bubbleType;
};

class SOA_SpwanBubbleWithProb : public BubbleOutcome {
 public:
  SOA_SpwanBubbleWithProb(BubbleType bubbleType, Value numBubbleSpawn);
  void Activate(engine::Action<> endAction) override;

 private:
  BubbleType _bubbleType;
  Value _numBubbleSpawn;
};

class SOA_ConcentrateBubbles : public BubbleOutcome {
 public:
  void Activate(engine::Action<> endAction) override;
};

// Spawns at every n-th of the owner's turn starts.
class SO_SpawnBubbleDuringUpdate : public BubbleOutcome {
 public:
  SO_SpawnBubbleDuringUpdate(Value spawnEveryTurn, Value numSpawn, BubbleType bubbleType);

 private:
  void _Init() override;
  void _Enable() override;

  Value _spawnEveryTurn, _numSpawn;
  BubbleType _bubbleType;
  int32_t _numTurnPassed = 0;
};

// The base of those that change what spawns in the owner's turns.
class SpawnBias : public BubbleOutcome {
 private:
  void _Enable() override;
  virtual void _ChangeEnable() = 0;
  virtual void _ChangeDisable() = 0;
};

class SO_IncreaseBubbleElementProb : public SpawnBias {
 public:
  SO_IncreaseBubbleElementProb(Value element, Value chance);

 private:
  void _ChangeEnable() override;
  void _ChangeDisable() override;

  Value _element, _chance;
};

class SO_IncreaseBubbleSizeProb : public SpawnBias {
 public:
  SO_IncreaseBubbleSizeProb(BubbleSize size, Value chance);

 private:
  void _ChangeEnable() override;
  void _ChangeDisable() override;

  BubbleSize _size;
  Value _chance;
};

class SO_IncreaseBubbleSpawnNum : public SpawnBias {
 public:
  SO_IncreaseBubbleSpawnNum(Value numBubbleSpawn, bool isNorm);

 private:
  void _ChangeEnable() override;
  void _ChangeDisable() override;

  Value _numBubbleSpawn;
  bool _isNorm;
};

// While it is enabled, bubbles of that kind pop as they appear, in anybody's turn.
class SO_NotSpawnBubbleTypeDuringEnemyRound : public BubbleOutcome {
 public:
  explicit SO_NotSpawnBubbleTypeDuringEnemyRound(BubbleType bubbleType) : _bubbleType(bubbleType) {}

 private:
  void _Enable() override;

  BubbleType _bubbleType;
};

// Claims a kind of gimmick for its skill. Enemies eat no bubbles, so nothing comes of it.
class SO_EnemyAbsorbSpecialBubble : public BubbleOutcome {
 public:
  explicit SO_EnemyAbsorbSpecialBubble(Value type);

 private:
  void _Enable() override;

  Value _type;
};

class SO_EnemyEatBubbleTime : public EnemySkillOutcome {
 public:
  explicit SO_EnemyEatBubbleTime(Value num);

 private:
  void _Enable() override;

  Value _num;
};

// Puts so many blocks along the walls.
class SO_AddNormObstacle : public SkillOutcome {
 public:
  explicit SO_AddNormObstacle(Value num);
  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;

  Value _num;
  std::vector<int32_t> _obstaclePosIndex;
};

}  // namespace GP
