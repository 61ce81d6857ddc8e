#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/math/Math.h"

// Where and how large a monster's figure stands wherever it is shown: a row of the table
// "DramaCharacterOffset". Times are frames of 1/30 s into the attack.
class SpineMonsterPosition {
 public:
  using Vector3 = engine::Vector3;
  using Table = std::map<int, std::shared_ptr<SpineMonsterPosition>>;  // by image id

  SpineMonsterPosition() = default;
  SpineMonsterPosition(bool isBattle, Vector3 offset, Vector3 scale);

  static const Table& Load();
  // One with the defaults for a monster that the table lacks.
  static std::shared_ptr<SpineMonsterPosition> GetOffset(int monsterId);
  // For whoever places figures: makes it the table, and writes it as a file of the content.
  static bool Save(Table table, const std::string& path = "content/tables/DramaCharacterOffset.csv");

  Vector3 GetBattleOffset() const { return _battle.offset; }
  Vector3 GetBattleScale() const { return _battle.scale; }
  Vector3 GetCardOffset() const { return _card.offset; }
  Vector3 GetCardScale() const { return _card.scale; }
  Vector3 GetHeadPos() const { return _headPos; }
  Vector3 GetEnemyOffset() const { return _enemy.offset; }
  Vector3 GetEnemyScale() const { return _enemy.scale; }
  Vector3 GetShadowOffset() const { return _shadow.offset; }
  Vector3 GetShadowScale() const { return _shadow.scale; }
  Vector3 GetActiveOffset() const { return _active.offset; }
  Vector3 GetActiveScale() const { return _active.scale; }
  float GetActiveTime() const { return _activeTime; }
  Vector3 GetPlayerNormAtkOffset() const { return _normAtk.offset; }
  Vector3 GetPlayerNormAtkScale() const { return _normAtk.scale; }
  float GetPlayerNormAtkTime() const { return _normAtkTime; }

  void SetBattleData(Vector3 offset, Vector3 scale) { _battle = {offset, scale}; }
  void SetCardData(Vector3 offset, Vector3 scale) { _card = {offset, scale}; }
  void SetHeadPos(Vector3 position) { _headPos = position; }
  void SetEnemyData(Vector3 offset, Vector3 scale) { _enemy = {offset, scale}; }
  void SetShadowData(Vector3 offset, Vector3 scale) { _shadow = {offset, scale}; }
  void SetActiveData(Vector3 offset, Vector3 scale, float time);
  void SetEnemyActiveData(Vector3 offset, Vector3 scale, float time);  // of a player's normal attack

 private:
  struct Placement {
    Vector3 offset, scale{1, 1, 1};
  };
  static constexpr float Unit = 0.003309235f;

  // Shows a reader or a writer the fields in the order of the table's columns.
  template <class Columns>
  void _Visit(Columns& columns);

  Placement _battle{{0, -2.5f, 0}, Vector3(0.4f, 0.4f, 0.4f) * Unit};
  Placement _card{{100, -200, 0}, Vector3(75, 75, 0) * Unit};
  Vector3 _headPos = Vector3(0, 7.13f, 0) / Unit;
  Placement _enemy{{}, Vector3(4.548457f, 4.548457f, 4.548457f) * Unit};
  Placement _shadow{{0, 0.5f, 2}};
  Placement _active, _normAtk;  // in cut-ins; in a player's normal attack
  float _activeTime = 0, _normAtkTime = 0;
};
