#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "battle/field/bubbles/BubbleData.h"
#include "battle/field/obstacles/ObstacleTypes.h"
#include "engine/objects/Action.h"

class Obstacle;
class ObstaclesData;
namespace GP {
class GPMainLogic;
}

// The blocks of the running wave: those of its layout, and those that skills put along the side walls. They
// come to the front while the player aims.
class ObstacleHandler : public engine::Owner {
 public:
  ObstacleHandler();
  ~ObstacleHandler();

  void Create(int32_t id, GP::GPMainLogic* gp);  // at each wave's start; -1 is no layout
  void Create(ObstaclesData layout, GP::GPMainLogic* gp);
  void RemoveObstacleAll();
  void Destroy();

  // Blocks of skills. Adding returns the place that it got.
  static constexpr int32_t NumPlaces = 24;
  static bool IsPlace(int32_t posIndex) { return posIndex >= 0 && posIndex < NumPlaces; }
  int32_t AddObstacle(ObstacleType type, engine::Identity key, ObstacleAddStatusType addStatusType,
                      engine::Action<> onHitAction);
  void MoveObstacle(engine::Identity key, int32_t posIndex);
  void MoveObstacle(engine::Identity key, std::span<const int32_t> posIndex);
  void RemoveObstacle(engine::Identity key);  // their places stay taken

  const std::vector<engine::Ref<Obstacle>>& obstacles() const { return _obstacles; }
  engine::Ref<Obstacle> GetObstacle(int32_t id) const;  // none, and a line in the log, for an unknown one

  // Lights the damage and fire blocks that a line crosses; with `is_damage` they act on the acting player,
  // each once. The line is pairs of points, an end with z < 0 marking a split one. `is_fire` and the result:
  // the shot has burnt its player.
  bool CheckDamageObstacle(std::span<const engine::Vector3> line, bool is_fire, bool is_damage);
  void ClearDamageObstacle();

  float GetFeverPoint(GP::Bubbles bubbles, int32_t totalDamageToObstacle, int32_t brokenObstacleNum) const;

  void Show();
  void Dismiss();

  // Of those that move, each by the clock of its own device.
  std::vector<float> GetPoses() const;
  void SetPoses(std::span<const float> poses);

  // The hit points of the blocks that can break, a byte each. The list lasts until the next call.
  const std::vector<uint8_t>& GetSaveData();
  void Restore(std::span<const uint8_t> data);
  Long GetHash() const;  // of the layout

 private:
  void _Subscribe();
  engine::Ref<Obstacle> _MakeObstacle(const std::string& name);
  int32_t _GetFreeAdditionalObstaclePos();
  void _StartGame();
  void _FadeIn();
  void _FadeOut();
  void _UpdateAlpha();
  void _SetAlpha(float alpha);

  GP::GPMainLogic* _gp = nullptr;
  std::unique_ptr<ObstaclesData> _data;
  std::vector<engine::Ref<Obstacle>> _obstacles;
  std::array<bool, NumPlaces> _isPlaceUsed{};
  std::vector<uint8_t> _saveData;

  float _currentAlpha = 0;  // 0 at rest, 1 in front
  bool _isShow = true, _isFadeIn = false, _isFading = false;

  float _feverPointPerBubble = 1, _feverPointPerDamageToObstacle = 1, _feverPointPerBrokenObstacle = 1;
};
