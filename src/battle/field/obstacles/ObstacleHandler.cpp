/*
 * Keeps the blocks of a layout and those of skills in one list, whose order also pairs blocks with
 * saved hit points, poses and new places. Create fills the list from a layout and, on its first
 * call, subscribes to the battle's events. These events start the blocks' appearance and set the
 * direction of a fade, which a frame update then carries out on the blocks and, the other way
 * round, on the HUD. During a shot, the hazards in the list are tested against the line and act on
 * the current player.
 */
#include "battle/field/obstacles/ObstacleHandler.h"

#include <algorithm>

#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/obstacles/ObstacleExplode.h"
#include "battle/field/obstacles/ObstaclesData.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/ZLayer.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float FadesPerSecond = 10;

// Twelve down the right wall, then twelve down the left one.
Vector3 PlaceOf(int32_t posIndex) {
  float x = posIndex < 12 ? SymbolicConstant::gpCamRight - Obstacle::width / 2
                          : SymbolicConstant::gpCamLeft + Obstacle::width / 2;
  // Place 13 is in row 13 % 12 = 1 of the left wall, so its centre is 0.25 * 1.5 = 0.375 below the
  // top.
  return {x, SymbolicConstant::gpCamTop - Obstacle::width * (static_cast<float>(posIndex % 12) + 0.5f),
          GP::ZLayer2D::obstacle};
}

// Finds the point of the segment nearest to the centre; the clamp keeps it between the two ends. A
// line that just touches the circle doesn't count.
bool isCollisionLineCircle(Vector2 a, Vector2 b, Vector2 center, float radius) {
  Vector2 way = (b - a).Normalized();
  Vector2 nearest = a + way * std::clamp(Dot(center - a, way), 0.0f, Distance(a, b));
  return (center - nearest).SquaredLength() < radius * radius;
}

// What the damage of a block at that point is divided by; 0 if the line misses it.
int32_t CheckDamageObstacleSub(std::span<const Vector3> line, Vector2 pos) {
  // The first pair that crosses the block decides, even if a later one would give another divider.
  // A last point without a partner is ignored.
  for (size_t i = 0; i + 1 < line.size(); i += 2)
    if (isCollisionLineCircle(line[i].xy(), line[i + 1].xy(), pos, Obstacle::width / 2))
      return line[i + 1].z < 0 ? 3 : 1;
  return 0;
}

// Groups of slides are not linked.
bool IsGrouped(ObstacleType type) {
  // Relies on the order of the enum: a kind put between these two counts as grouped.
  return type >= ObstacleType::ParentHP && type <= ObstacleType::ChildFI;
}

}  // namespace

// Defined here because the unique_ptr needs the full ObstaclesData, which the header only
// declares.
ObstacleHandler::ObstacleHandler() = default;
ObstacleHandler::~ObstacleHandler() = default;

void ObstacleHandler::Create(int32_t id, GP::GPMainLogic* gp) {
  ObstaclesData layout;
  layout.Load(id);
  Create(std::move(layout), gp);
}

void ObstacleHandler::Create(ObstaclesData layout, GP::GPMainLogic* gp) {
  // Only the first call finds no earlier battle, so later waves don't subscribe a second time. _gp
  // is already set when _Subscribe reads it.
  if (!std::exchange(_gp, gp)) _Subscribe();
  _data = std::make_unique<ObstaclesData>(std::move(layout));

  // A group is a parent followed by its children, so each child joins the latest parent before it.
  // A child with no parent before it stays unlinked.
  Ref<Obstacle> parent;
  for (int index = 0; const ObstacleData& record : _data->data) {
    Ref<Obstacle> obstacle = _MakeObstacle("obstacle " + std::to_string(index++));
    obstacle->Init(gp, record, -1);
    obstacle->SetAlpha(0);
    if (!IsGrouped(record.type)) continue;
    if (obstacle->IsParent()) {
      parent = obstacle;
    } else if (parent) {
      obstacle->Object()->SetParent(parent->Object());
      // Set after linking, so that the scale is relative to the parent.
      obstacle->Object()->SetLocalScale(record.scale);
    }
  }
  gp->bubbleHandler->SetBubbleData(_data->bubbleControlData);

  using enum ObstaclesData::StageSettingKey;
  _feverPointPerBubble = _data->FeverPoints(FEVER_GAGE_BUBBLE);
  _feverPointPerDamageToObstacle = _data->FeverPoints(FEVER_GAGE_OBSTACLE);
  _feverPointPerBrokenObstacle = _data->FeverPoints(FEVER_GAGE_OBSTACLE_BREAK);
}

void ObstacleHandler::_Subscribe() {
  GP::GPEventSystem& events = *_gp->eventSystem;
  auto fadeOut = [this](const auto&) { _FadeOut(); };
  events.startWaveEvent.Add({this, &ObstacleHandler::_StartGame}, this);
  events.playerStartMoveEvent.Add({this, [this](GP::Player*) { _FadeIn(); }}, this);
  events.playerEndMoveEvent.Add({this,
                                 [this](const GP::EO_PlayerEndMove& move) {
                                   // After a valid move the blocks stay in front until the bubbles
                                   // have been eaten.
                                   if (!move.isValidMove) _FadeOut();
                                 }},
                                this);
  events.playerEndEatBubbleEvent.Add({this, fadeOut}, this);
  events.playerActiveSkillClickEvent.Add({this, fadeOut}, this);
  // This event isn't the battle's own, so Destroy has to remove the action, and with an equal one.
  UpdateControl::myEvent->Add({this, &ObstacleHandler::_UpdateAlpha});
}

// The blocks of players' skills are there before the first wave's layout, and keep their ids and places.
Ref<Obstacle> ObstacleHandler::_MakeObstacle(const std::string& name) {
  if (_obstacles.empty()) Obstacle::ResetIDCounter();
  return _obstacles.emplace_back(engine::SceneObject::Create(name, GPObjs::myT())->AddComponent<Obstacle>());
}

void ObstacleHandler::RemoveObstacleAll() {
  // The list is emptied before the objects are destroyed. The check skips those that are already
  // gone.
  for (const Ref<Obstacle>& obstacle : std::exchange(_obstacles, {}))
    if (obstacle) engine::Destroy(obstacle->Object());
  _isPlaceUsed = {};
}

void ObstacleHandler::Destroy() {
  UpdateControl::myEvent->Remove({this, &ObstacleHandler::_UpdateAlpha});
  GP::ObstacleExplode::FreeAll();
  _data = nullptr;
  _obstacles.clear();
}

Ref<Obstacle> ObstacleHandler::GetObstacle(int32_t id) const {
  for (const Ref<Obstacle>& obstacle : _obstacles)
    if (obstacle->id == id) return obstacle;
  GPErrorHandle::Log("cannot GetObstacle by id " + std::to_string(id));
  return {};
}

// Blocks of skills

int32_t ObstacleHandler::AddObstacle(ObstacleType type, engine::Identity key,
                                     ObstacleAddStatusType addStatusType, engine::Action<> onHitAction) {
  int32_t posIndex = _GetFreeAdditionalObstaclePos();
  Ref<Obstacle> obstacle = _MakeObstacle("skill block");
  // Skills may add blocks before the first Create, when _gp is still null, so the battle is
  // fetched here.
  obstacle->Init(GP::GPEnterLogic::RunningBattle(), type, 4);
  obstacle->SetAddStatusType(addStatusType, std::move(onHitAction));
  obstacle->skillKey = key;
  obstacle->SetIndexForZPos(26);
  obstacle->Object()->SetPosition(obstacle->oriPos = PlaceOf(posIndex));
  return posIndex;
}

// Draws how many free places to pass over. With 0 and 2 taken and a draw of 1, it passes over
// place 1 and returns 3. When all are taken it returns a random one, which blocks then share.
int32_t ObstacleHandler::_GetFreeAdditionalObstaclePos() {
  int32_t toSkip =
      RandLib::Range(0, std::count(_isPlaceUsed.begin(), _isPlaceUsed.end(), false), RandLib::Sequence::Misc);
  for (int32_t posIndex = 0; bool& isUsed : _isPlaceUsed) {
    if (!isUsed && toSkip-- == 0) {
      isUsed = true;
      return posIndex;
    }
    ++posIndex;
  }
  Debug::Log("allPositionFUll 0 " + std::to_string(NumPlaces));
  return RandLib::Range(0, NumPlaces, RandLib::Sequence::Misc);
}

void ObstacleHandler::MoveObstacle(engine::Identity key, int32_t posIndex) {
  // One entry for each block in the list is always enough, so all blocks of the key go to the same
  // place.
  MoveObstacle(key, std::vector(_obstacles.size(), posIndex));
}

void ObstacleHandler::MoveObstacle(engine::Identity key, std::span<const int32_t> posIndex) {
  auto place = posIndex.begin();
  for (const Ref<Obstacle>& obstacle : _obstacles) {
    if (obstacle->skillKey != key) continue;
    if (place == posIndex.end()) return GPErrorHandle::Log("wrong num obstacle for move");
    // A number outside the range, such as -1, leaves its block where it is but still uses up the
    // entry.
    if (*place >= 0 && *place < NumPlaces) obstacle->SetPos(PlaceOf(*place));
    ++place;
  }
}

void ObstacleHandler::RemoveObstacle(engine::Identity key) {
  for (const Ref<Obstacle>& obstacle : _obstacles)
    if (obstacle->skillKey == key) engine::Destroy(obstacle->Object());
  // Destroyed blocks compare equal to null, which is how they are found here. They must leave the
  // list, as the other loops use its entries without a check.
  std::erase(_obstacles, nullptr);
}

// Hazards

bool ObstacleHandler::CheckDamageObstacle(std::span<const Vector3> line, bool is_fire, bool is_damage) {
  // A player who is hurt may call up skills, and these may add blocks.
  for (size_t i = 0; i < _obstacles.size(); ++i) {
    // This refers to the component and not to the list's entry, so it stays valid when the list
    // grows.
    Obstacle& obstacle = *_obstacles[i];
    // A block already marked as hit is passed over, so it acts once until ClearDamageObstacle.
    if (!obstacle.IsHazard() || obstacle.IsHit) continue;
    int32_t divider = CheckDamageObstacleSub(line, obstacle.Object()->Position().xy());
    if (divider == 0) continue;
    obstacle.SetHit(true);
    if (!is_damage) continue;

    GP::Player* player = _gp->playerTeam->currentPlayer.Get();
    if (obstacle.plainType() == ObstacleType::Fire) {
      // The flag is set by the first fire block, so further ones don't burn again. The caller has
      // to pass the result on to the next call for the same shot.
      if (!std::exchange(is_fire, true) && player) player->AddBurn(player);
    } else if (player) {
      // Whole-number division: a damage of 100 becomes 33 on a split line.
      player->CalcDamageSpot(nullptr, obstacle.maxHP / divider, GP::TakeDmgType::DmgSelf,
                             GP::Character::OwnElement, GP::DmgEffectType::Normal, GP::DmgTextType::Normal);
    }
  }
  return is_fire;
}

void ObstacleHandler::ClearDamageObstacle() {
  for (const Ref<Obstacle>& obstacle : _obstacles) obstacle->SetHit(false);
}

float ObstacleHandler::GetFeverPoint(GP::Bubbles bubbles, int32_t totalDamageToObstacle,
                                     int32_t brokenObstacleNum) const {
  // With all three weights at 1, four counted bubbles, 30 damage and one broken block give 35.
  return static_cast<float>(GP::CountNormBubbles(bubbles)) * _feverPointPerBubble +
         _feverPointPerDamageToObstacle * static_cast<float>(totalDamageToObstacle) +
         _feverPointPerBrokenObstacle * static_cast<float>(brokenObstacleNum);
}

// Fading

void ObstacleHandler::_StartGame() {
  for (const Ref<Obstacle>& obstacle : _obstacles) obstacle->StartAnim();
}

void ObstacleHandler::_FadeIn() {
  _isFadeIn = _isFading = true;
  for (const Ref<Obstacle>& obstacle : _obstacles) obstacle->MoveToFront();
}

void ObstacleHandler::_FadeOut() {
  _isFadeIn = false;
  _isFading = true;
  for (const Ref<Obstacle>& obstacle : _obstacles) obstacle->MoveToBack();
}

void ObstacleHandler::_UpdateAlpha() {
  // While the blocks are dismissed a fade waits, and goes on after Show.
  if (!_isFading || !_isShow) return;
  float step = FadesPerSecond * engine::Time::Delta();
  // A full fade takes 0.1 s, and a reversed one goes on from where it is. The clamp gives exactly
  // 0 or 1 at the end, which the comparison below needs to stop the fade.
  _currentAlpha = engine::Clamp01(_currentAlpha + (_isFadeIn ? step : -step));
  _isFading = _currentAlpha != (_isFadeIn ? 1 : 0);
  Show();
  // The HUD goes from 1 at rest down to 0.3 while the blocks are in front.
  _gp->mainUI->SetAlpha(1 - 0.7f * _currentAlpha);
  _gp->aTBHandler->SetAlpha(1 - 0.7f * _currentAlpha);
}

void ObstacleHandler::Show() {
  _isShow = true;
  // Half visible at rest, fully visible in front.
  _SetAlpha(0.5f + 0.5f * _currentAlpha);
}

void ObstacleHandler::Dismiss() {
  // _currentAlpha is kept, so Show brings back the same look.
  _isShow = false;
  _SetAlpha(0);
}

void ObstacleHandler::_SetAlpha(float alpha) {
  for (const Ref<Obstacle>& obstacle : _obstacles) obstacle->SetAlpha(alpha);
}

// Saving

std::vector<float> ObstacleHandler::GetPoses() const {
  std::vector<float> poses;
  for (const Ref<Obstacle>& obstacle : _obstacles)
    if (obstacle->IsMoving()) poses.push_back(obstacle->pose());
  return poses;
}

void ObstacleHandler::SetPoses(std::span<const float> poses) {
  auto pose = poses.begin();
  // Values go to the moving blocks in list order, so both sides need the same blocks in the same
  // order. Surplus values are ignored, and blocks without one keep their pose.
  for (const Ref<Obstacle>& obstacle : _obstacles)
    if (obstacle->IsMoving() && pose != poses.end()) obstacle->SetPose(*pose++);
}

const std::vector<uint8_t>& ObstacleHandler::GetSaveData() {
  _saveData.clear();
  for (const Ref<Obstacle>& obstacle : _obstacles)
    if (obstacle->HasHP()) _saveData.push_back(static_cast<uint8_t>(obstacle->currentHPForLogic));
  return _saveData;
}

void ObstacleHandler::Restore(std::span<const uint8_t> data) {
  auto next = data.begin();
  for (const Ref<Obstacle>& obstacle : _obstacles) {
    if (!obstacle->HasHP()) continue;
    // Blocks before this point have been restored by now, and the rest keep their hit points.
    if (next == data.end()) return GPErrorHandle::Log("wrong obstacleRestoreData");
    obstacle->Restore(*next++);
  }
}

Long ObstacleHandler::GetHash() const {
  // There is no layout before Create or after Destroy, and the result is then a default value.
  return _data ? _data->GetHash() : Long();
}
