/*
 * Runs the bubbles of a battle from a pool that owns them for as long as the handler lives. `Init`
 * fills the pool and hooks the player's moves; for each wave the areas are set, `StartWave` builds
 * their grids, and only then can bubbles appear. Spawning goes through `_ShowInArea`, which takes
 * a place in a grid, draws what was left open and lists the bubble as active. Killing or clearing
 * moves it back to the pool. The order of `activeBubbles` matters, because snapshots are matched
 * to bubbles by index.
 */
#include "battle/field/bubbles/BubbleHandler.h"

#include <algorithm>

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleMoveHandler.h"
#include "battle/field/bubbles/BubbleOdds.h"
#include "battle/field/bubbles/SpawnAreas.h"
#include "battle/field/moves/JPConfig.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Character.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/presentation/cameras/CamControl.h"
#include "data/game/GameConst.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "foundation/containers/ListCache.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/numbers/SymbolicConstant.h"

using Sequence = RandLib::Sequence;

namespace GP {

namespace {

// Only the number to start with; `_GetInactiveBubble` makes more when the pool runs dry.
constexpr int PoolSize = 80;
constexpr int32_t Water = 1, NoElement = -1;

bool IsCircleStyle() {
  return GameConfig::GamePlayType() == GameConfig::CircleGP_JP ||
         GameConfig::GamePlayType() == GameConfig::CircleGP_KX;
}

// The timed style has one size for each kind.
BubbleSize SizeOf(BubbleType type, BubbleSize inOtherStyles) {
  // Callers may pass a size that was drawn; in this style it is dropped, but the draw has still
  // taken place.
  if (GameConfig::GamePlayType() != GameConfig::NormalJP) return inOtherStyles;
  return type == BubbleType::Norm ? JPConfig::normBubbleSize : JPConfig::specialBubbleSize;
}

// Elements count from 1, and -1 passes as no element. A 0 or a number above `NumElement` is logged
// and becomes water.
int32_t CheckedElement(int32_t element) {
  if (element == NoElement || (element >= 1 && element <= SymbolicConstant::NumElement)) return element;
  GPErrorHandle::Log(GPErrorHandle::Misc,
                     "Invalid bubble element: " + std::to_string(element) + ", using water bubble now");
  return Water;
}

// Gives one weight more, and takes it from the others in equal parts.
void Shift(std::span<ManagedLong> weights, int32_t index, Long increment, engine::Identity key) {
  // The sum of the weights stays the same but for rounding: with five weights, 20 more for one
  // takes 5 from each of the other four. An index without a weight changes nothing. All changes
  // are stored under the key, so removing it from each weight undoes them.
  if (index < 0 || index >= std::ssize(weights)) return;
  Long ofOthers = -increment / (weights.size() - 1);
  for (int32_t i = 0; ManagedLong & weight : weights) weight.Add(i++ == index ? increment : ofOthers, key);
}

}  // namespace

BubbleHandler::BubbleHandler() : _areas(std::make_unique<SpawnAreas>()) {}
BubbleHandler::~BubbleHandler() = default;

void BubbleHandler::Init(GPMainLogic* gp) {
  // Has to be set before the pool is filled, since `_CreateBubble` hands it to each bubble.
  _gp = gp;
  _odds = std::make_unique<BubbleOdds>(gp);
  excludeBubbleTypeHandler = std::make_unique<ExcludeBubbleTypeHandler>();
  Bubble::ResetBubbleIdSeed();
  for (int i = 0; i < PoolSize; ++i) _CreateBubble();

  GPEventSystem& events = *gp->eventSystem;
  events.playerStartMoveEvent.Add({this, &BubbleHandler::StopFloat}, this);
  events.playerEndMoveEvent.Add({this, &BubbleHandler::_OnEndMove}, this);
  // `StartFloat` is overloaded, and the lambda picks the version for this event.
  events.playerEndEatBubbleEvent.Add({this, [this](const EO_EndEatBubble& arg) { StartFloat(arg); }}, this);
}

void BubbleHandler::SetBubbleData(std::span<const BubbleControlData> areas) {
  _areas->Set(areas);
}

void BubbleHandler::StartWave() {
  _areas->BuildGrids();
}

// Refills the pool from `_allBubbles`, so the next wave takes the bubbles in the order of their
// creation, whatever happened in this one.
void BubbleHandler::EndWave() {
  activeBubbles.clear();
  _inactiveBubbles.clear();
  for (const auto& bubble : _allBubbles) {
    bubble->Reset();
    _inactiveBubbles.push_back(bubble.get());
  }
}

void BubbleHandler::Disable() {
  EndWave();
  _inactiveBubbles.clear();
}

// Drops only the plain pointers. The bubbles themselves stay in `_allBubbles` until the handler
// goes.
void BubbleHandler::Destroy() {
  activeBubbles.clear();
  _inactiveBubbles.clear();
  _enemyAbsorbSpecial.clear();
}

// Spawning

void BubbleHandler::GenBubblesForCharacterRound(Character* character) {
  bool withGimmicks = character->isPlayer && !IsCircleStyle();
  bool isOpenField = _areas->Count() == 1;
  // A single area is the whole field and has the id 0. With several, area 0 is left out here: of
  // three, only 1 and 2 are filled.
  for (int32_t id = isOpenField ? 0 : 1; id < _areas->Count(); ++id) {
    int32_t normals = 0, gimmicks = 0;
    for (const Bubble* bubble : activeBubbles)
      if (bubble->BubblePlacement.Id == id) ++(bubble->bubbleType == BubbleType::Norm ? normals : gimmicks);
    const BubbleControlData& area = _areas->Settings(id);
    // Up to here the two numbers count what lies in the area; from here on they say how many to
    // add. The gimmick count is drawn even when the round allows none, and is then replaced by 0.
    normals = isOpenField ? BubbleOdds::DrawNormalCount(normals) : BubbleOdds::DrawNormalCount(normals, area);
    gimmicks =
        isOpenField ? BubbleOdds::DrawGimmickCount(gimmicks) : BubbleOdds::DrawGimmickCount(gimmicks, area);
    SpawnBubbles(normals, withGimmicks ? gimmicks : 0, id);
  }
  if (!IsCircleStyle()) SpawnAddBubble();
}

void BubbleHandler::SpawnBubbles(int32_t numOfNorm, int32_t numOfSpecial, int32_t placeId) {
  for (int32_t i = 0; i < numOfSpecial; ++i) {
    // Only kinds that this very area permits take part in the draw, unlike in `GetBubbleType`,
    // which asks about the areas as a whole.
    BubbleType type = _odds->DrawGimmick(
        [this, placeId](BubbleType kind) { return _areas->CheckBubbleControlTypeForPlace(kind, placeId); });
    _ShowSingleBubble({.type = type, .size = SizeOf(type, BubbleSize::Small), .placeId = placeId});
  }
  for (int32_t left = numOfNorm; left > 0; --left) {
    // Drawn before the choice, so each bubble uses up one draw although the last is small anyway.
    // Of three bubbles, two get the drawn size and the third is `Small`, unless the timed style
    // sets its own. Moving the draw into the condition would shift the later random numbers.
    BubbleSize drawn = _odds->DrawSize();
    BubbleSize size = SizeOf(BubbleType::Norm, left == 1 ? BubbleSize::Small : drawn);
    _ShowSingleBubble({.type = BubbleType::Norm, .size = size, .placeId = placeId});
  }
}

void BubbleHandler::SpawnAddBubble() {
  for (int32_t i = 0; i < _odds->specialAdd.GetVal(); ++i) {
    BubbleType type = GetBubbleType(false);
    _ShowSingleBubble({.type = type, .size = SizeOf(type, BubbleSize::Small)});
  }
  // `Any` counts as a given size, so `_ShowInArea` draws none and passes it on to `Show`. Area and
  // element are left open and drawn.
  for (int32_t i = 0; i < _odds->normalAdd.GetVal(); ++i)
    _ShowSingleBubble({.type = BubbleType::Norm, .size = SizeOf(BubbleType::Norm, BubbleSize::Any)});
}

void BubbleHandler::ShowMultipleBubble(int32_t num, BubbleType type, std::optional<BubbleSize> size,
                                       std::optional<int32_t> element) {
  // Checked once ahead of the loop, so a bad element is logged once and not for each bubble.
  if (element) element = CheckedElement(*element);
  for (int32_t i = 0; i < num; ++i) _ShowSingleBubble({.type = type, .size = size, .element = element});
}

void BubbleHandler::SpawnWithProb(BubbleType type, Long prob, int32_t num) {
  // One draw decides for the whole group: either all `num` are requested or none. It yields 0 to
  // 99, so with 30 the numbers 0 to 29 succeed; 0 never does and 100 always does.
  if (RandLib::Range(0, 100, Sequence::Bubble) < prob)
    ShowMultipleBubble(num, type, SizeOf(type, BubbleSize::Any));
}

Bubble* BubbleHandler::SpawnSpecialBubbleAtHead(BubbleType type, engine::Vector2 pos) {
  // A head may be outside the bubble area; the bubble then appears at the nearest point within it.
  pos = {std::clamp(pos.x, SymbolicConstant::bubbleAreaLeft, SymbolicConstant::bubbleAreaRight),
         std::clamp(pos.y, SymbolicConstant::bubbleAreaBottom, SymbolicConstant::bubbleAreaTop)};
  return _ShowSingleBubble({.type = type,
                            .size = SizeOf(type, BubbleSize::Small),
                            .element = Water,
                            .pos = pos,
                            .isUseSpecialBubbleID = true});
}

BubbleType BubbleHandler::GetBubbleType(bool /*isIncludeNorm*/) {
  return _odds->DrawGimmick([this](BubbleType kind) { return _areas->CheckBubbleControlType(kind); });
}

// All devices draw in this order: kind, area, place, element, size, and the bubble's own drift.
Bubble* BubbleHandler::_ShowSingleBubble(Wish wish) {
  // A kind that the areas don't permit is replaced by a drawn gimmick, so the caller may get
  // another kind than it asked for. `None` means that nothing could be drawn.
  if (!_areas->CheckBubbleControlType(wish.type)) wish.type = GetBubbleType(false);
  if (wish.type == BubbleType::None) return nullptr;
  if (!wish.placeId) wish.placeId = _areas->GetBubbleControlId(wish.type);
  return _ShowInArea(wish);
}

Bubble* BubbleHandler::_ShowInArea(const Wish& wish) {
  // Reached without an area when none was found for the kind, or with one whose grid doesn't
  // exist.
  if (!wish.placeId || !_areas->HasGrid(*wish.placeId)) {
    Debug::Log("bubblePlacement == null");
    return nullptr;
  }
  // A place is taken even if the wish brings its own position. The bubble then stands elsewhere
  // but holds the place until it is killed.
  int32_t posIndex = _areas->Take(*wish.placeId);
  const BubblePlacement& placement = _areas->Placement(*wish.placeId, posIndex);
  int32_t element = wish.element ? *wish.element : _odds->DrawElement();
  BubbleSize size = wish.size ? *wish.size : _odds->DrawSize();

  Bubble* bubble = _GetInactiveBubble();
  if (!bubble->Show(wish.type, size, element, placement, wish.pos.value_or(placement.BubblePos), true, false,
                    wish.isUseSpecialBubbleID))
    return nullptr;
  // `KillBubble` needs this index to give the place back.
  bubble->posIndex = posIndex;
  activeBubbles.push_back(bubble);
  return bubble;
}

// The pool

void BubbleHandler::_CreateBubble() {
  // The list may grow at any time. Each bubble has its own allocation, so the plain pointers held
  // elsewhere stay valid.
  Bubble* bubble = _allBubbles.emplace_back(std::make_unique<Bubble>()).get();
  bubble->Init(_gp);
  _inactiveBubbles.push_back(bubble);
}

Bubble* BubbleHandler::_GetInactiveBubble() {
  if (_inactiveBubbles.empty()) _CreateBubble();
  // Taken from the front and returned at the back, so a bubble that has just gone is the last to
  // be used again.
  Bubble* bubble = _inactiveBubbles.front();
  _inactiveBubbles.pop_front();
  return bubble;
}

void BubbleHandler::_SetBubbleInactive(Bubble* bubble) {
  bubble->Reset();
  // Without this check a bubble that is returned twice would be in the pool twice, and two spawns
  // would share it.
  if (std::find(_inactiveBubbles.begin(), _inactiveBubbles.end(), bubble) == _inactiveBubbles.end())
    _inactiveBubbles.push_back(bubble);
  // Keeps the order of the rest, on which the snapshots rely.
  std::erase(activeBubbles, bubble);
}

void BubbleHandler::KillBubble(Bubble* bubble) {
  // Done before the reset, while the bubble still holds its area and index. An index of -1 means
  // that it has no place.
  if (bubble->posIndex != -1) _areas->GiveBack(bubble->BubblePlacement.Id, bubble->posIndex);
  _SetBubbleInactive(bubble);
}

void BubbleHandler::KillExcluded() {
  // Walks over a copy, because `KillBubble` erases from `activeBubbles`, which would upset the
  // loop.
  for (Bubble* bubble : BubbleList(activeBubbles))
    if (excludeBubbleTypeHandler->IsExcludeThisType(bubble->bubbleType)) KillBubble(bubble);
}

void BubbleHandler::KillBubbles(Bubbles bubbles) {
  // The copy is needed here too, since the caller's span may look into `activeBubbles` itself.
  for (Bubble* bubble : BubbleList(bubbles.begin(), bubbles.end())) KillBubble(bubble);
}

void BubbleHandler::ClearAllActiveBubbles() {
  for (Bubble* bubble : BubbleList(activeBubbles)) _SetBubbleInactive(bubble);
}

void BubbleHandler::ClearAllActiveBubblesByTypes(std::span<const BubbleType> types) {
  for (Bubble* bubble : BubbleList(activeBubbles))
    if (std::find(types.begin(), types.end(), bubble->bubbleType) != types.end()) _SetBubbleInactive(bubble);
}

// Gives the lowest free slot: with 0 and 1 taken, it is 2. Normal bubbles and all other kinds
// count separately, so the type must be the same when the slot is freed.
int32_t BubbleHandler::TakeDepth(BubbleType type) {
  std::vector<bool>& depths = _Depths(type);
  auto slot = std::find(depths.begin(), depths.end(), false);
  if (slot == depths.end()) return 0;
  *slot = true;
  return static_cast<int32_t>(slot - depths.begin());
}

void BubbleHandler::FreeDepth(BubbleType type, int32_t depthIndex) {
  std::vector<bool>& depths = _Depths(type);
  if (depthIndex >= 0 && depthIndex < std::ssize(depths)) depths[static_cast<size_t>(depthIndex)] = false;
}

// All bubbles at once

int32_t BubbleHandler::NormBubbleCount() const {
  return CountNormBubbles(activeBubbles);
}

Bubble* BubbleHandler::GetBubbleWithID(int32_t id) const {
  for (Bubble* bubble : activeBubbles)
    if (bubble->id == id) return bubble;
  return nullptr;
}

// Like the other switches below, this reaches only the bubbles that are active now; one that
// appears later isn't affected.
void BubbleHandler::EnableColliders() {
  for (Bubble* bubble : activeBubbles) bubble->collider->SetEnabled(true);
}

void BubbleHandler::DisableColliders() {
  for (Bubble* bubble : activeBubbles) bubble->collider->SetEnabled(false);
}

void BubbleHandler::ToTransparent() {
  for (Bubble* bubble : activeBubbles) bubble->ToTransparent();
}

void BubbleHandler::ToOpaque() {
  for (Bubble* bubble : activeBubbles) bubble->ToOpaque();
}

void BubbleHandler::StopFloat(Player* /*player*/) {
  for (Bubble* bubble : activeBubbles) {
    bubble->StopFloating();
    bubble->StopRotate();
  }
}

void BubbleHandler::StartFloat(const EO_PlayerEndMove& move) {
  // After a valid move the bubbles keep still until the end of eating is reported, and the other
  // overload sets them going again.
  if (!move.isValidMove) _StartFloat();
}

void BubbleHandler::StartFloat(const EO_EndEatBubble& /*arg*/) {
  _StartFloat();
}

void BubbleHandler::_StartFloat() {
  for (Bubble* bubble : activeBubbles) {
    bubble->StartFloating();
    bubble->StartRotate();
  }
}

// Moving ends after any move, valid or not; only the floating depends on that.
void BubbleHandler::_OnEndMove(const EO_PlayerEndMove& move) {
  StartFloat(move);
  StopMoving();
}

void BubbleHandler::StartMoving() {
  for (Bubble* bubble : activeBubbles) bubble->SetShouldMoving(true);
}

void BubbleHandler::StopMoving() {
  for (Bubble* bubble : activeBubbles) bubble->SetShouldMoving(false);
}

void BubbleHandler::SetMovingScale(bool moveScale) {
  for (Bubble* bubble : activeBubbles) bubble->SetMovingScale(moveScale);
}

void BubbleHandler::ResetIsWaitForPlayerCollect() {
  for (Bubble* bubble : activeBubbles) bubble->SetWaitForPlayerCollect(false);
}

// Snapshots

const std::vector<BubbleBigData>& BubbleHandler::GetBubbleBigData() const {
  // The records follow the order of `activeBubbles`. The list comes from a shared cache, so a
  // caller that wants to keep it must copy it.
  std::vector<BubbleBigData>& records = TmpListCache<BubbleBigData>::Get();
  for (const Bubble* bubble : activeBubbles) records.push_back(bubble->GetBigData());
  return records;
}

const std::vector<BubbleSmallData>& BubbleHandler::GetBubbleSmallData() const {
  std::vector<BubbleSmallData>& records = TmpListCache<BubbleSmallData>::Get();
  for (const Bubble* bubble : activeBubbles) records.push_back(bubble->GetSmallData());
  return records;
}

// The bubbles that are there are corrected. Those that are missing come to new places.
void BubbleHandler::SetBubbleBigData(std::span<const BubbleBigData> data) {
  // A copy, since the loops below add to `activeBubbles` and erase from it. Records and bubbles
  // are paired by index, not by id. With five records and three bubbles, three are corrected and
  // two appear; with three records and five bubbles, the last two return to the pool. New ones go
  // straight to `_ShowInArea`, so their kind isn't checked against the areas or replaced.
  BubbleList present = activeBubbles;
  for (size_t i = 0; i < data.size(); ++i) {
    const BubbleBigData& record = data[i];
    if (i < present.size())
      present[i]->SetBubble(record, true);
    else
      _ShowInArea({record.type, record.size, record.element, record.placementId});
  }
  for (size_t i = data.size(); i < present.size(); ++i) _SetBubbleInactive(present[i]);
}

void BubbleHandler::SetBubbleSmallData(std::span<const BubbleSmallData> data) {
  if (data.size() != activeBubbles.size())
    GPErrorHandle::Log(GPErrorHandle::Misc, "Small Data Bubble number not the same " +
                                                std::to_string(activeBubbles.size()) + " " +
                                                std::to_string(data.size()));
  // After a mismatch as many as both sides have are still set: with four records and six bubbles,
  // the last two stay as they are.
  for (size_t i = 0; i < std::min(data.size(), activeBubbles.size()); ++i)
    activeBubbles[i]->SetBubble(data[i]);
}

// Skills

void BubbleHandler::SetElementProb(int32_t element, Long increment, engine::Identity obj) {
  // Elements count from 1 and weights from 0, so element 3 changes the weight at 2. For no element
  // the index is -2, which `Shift` ignores.
  Shift(_odds->elementProb, CheckedElement(element) - 1, increment, obj);
}

void BubbleHandler::ResetElementProb(engine::Identity obj) {
  // `Shift` has touched every weight under this key, so it is removed from all of them.
  for (ManagedLong& weight : _odds->elementProb) weight.Remove(obj);
}

void BubbleHandler::SetSizeProb(BubbleSize size, Long increment, engine::Identity obj) {
  Shift(_odds->sizeProb, static_cast<int32_t>(size), increment, obj);
}

void BubbleHandler::ResetSizeProb(engine::Identity obj) {
  for (ManagedLong& weight : _odds->sizeProb) weight.Remove(obj);
}

void BubbleHandler::AddSpecialAdd(Long increment, engine::Identity obj) {
  // The total is the number of gimmicks that `SpawnAddBubble` adds each time it runs.
  _odds->specialAdd.Add(increment, obj);
}

void BubbleHandler::ResetSpecialAdd(engine::Identity obj) {
  _odds->specialAdd.Remove(obj);
}

void BubbleHandler::AddNormalAdd(Long increment, engine::Identity obj) {
  _odds->normalAdd.Add(increment, obj);
}

void BubbleHandler::ResetNormalAdd(engine::Identity obj) {
  _odds->normalAdd.Remove(obj);
}

void BubbleHandler::EnemyAbsorbSpecialBubble(BubbleType type, Skill* skill) {
  // The first skill for a kind stays; later ones are ignored until `Destroy` empties the map.
  _enemyAbsorbSpecial.try_emplace(type, skill);
}

void BubbleHandler::ConcentrateBubbles() {
  if (activeBubbles.empty()) return;
  // All bubbles get the depth of the first one, which is why an empty field has to return early.
  engine::Vector3 target(_gp->cam2D->x, _gp->cam2D->y + 1, activeBubbles[0]->Position().z);
  for (Bubble* bubble : activeBubbles) {
    bubble->myT->SetPosition(target);
    bubble->floatCenter = target;
    bubble->bubbleMoveHandler->OnSetPos(target);  // or a drifting one would jump back onto its old way
  }
}

// Places to go to

Direction BubbleHandler::RandomSide() {
  return BattleRandom::Local().Range(0, 2) == 0 ? Direction::Left : Direction::Right;
}

// Picks a place without taking it, so a bubble may already be there. A side fixes its own
// coordinate and leaves the other free, and `None` leaves both free. Places are stored column by
// column: were `dimen` 5, `Right` with row 2 would give 4 * 5 + 2 = 22. Row 0 is the lowest.
Long2 BubbleHandler::_GetRandomBubblePos(int32_t area, Direction dir) const {
  auto draw = [dir](Direction toLast, Direction toFirst) {
    return RandLib::Range(dir == toLast ? SpawnAreas::dimen - 1 : 0, dir == toFirst ? 0 : SpawnAreas::dimen,
                          Sequence::BubblePos);
  };
  int32_t column = draw(Direction::Right, Direction::Left);
  int32_t row = draw(Direction::Up, Direction::Down);
  return _areas->Placement(area, column * SpawnAreas::dimen + row).BubblePos;
}

Long2 BubbleHandler::GetRandomBubblePos(Direction dir) {
  // Area 0, whatever other areas the wave has.
  return _GetRandomBubblePos(0, dir);
}

Long2 BubbleHandler::GetRandomBubblePos(const Bubble* bubble, Direction dir) {
  return _GetRandomBubblePos(bubble->BubblePlacement.Id, dir);
}

Long2 BubbleHandler::GetRandomBubbleOutsidePos(Direction /*dir*/, const Bubble* bubble) {
  int32_t row = RandLib::Range(0, SpawnAreas::dimen, Sequence::BubblePos);
  engine::Rect area = bubble->BubblePlacement.Area();
  float x = BattleRandom::Local().Range(area.Left() + SpawnAreas::Inset, area.Right() - SpawnAreas::Inset);
  // Only the height comes from the grid. The index means column 1, but its x is dropped for the
  // one drawn freely between the insets.
  return {x, _areas->Placement(bubble->BubblePlacement.Id, SpawnAreas::dimen + row).BubblePos.y};
}

}  // namespace GP
