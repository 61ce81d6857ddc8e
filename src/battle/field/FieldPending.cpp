// What the rest of a battle can call already.
#include "battle/field/FloorAttributes.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/ExcludeBubbleTypeHandler.h"
#include "battle/field/bubbles/TexIDHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandlerBase.h"
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/shot/StartShootData.h"
#include "engine/platform/Pending.h"
#pragma GCC diagnostic ignored "-Wunused-parameter"
#pragma GCC diagnostic ignored "-Wshadow"
// Global, unlike the classes below: inside GP it would be a different type, and ::ObstaclesData
// would stay incomplete. The empty body is enough to create, hold and delete objects of it in this
// file.
class ObstaclesData {};
namespace GP {
// A class may have one definition in the whole program, so none of these can stand next to a
// fuller one of the same name in GP. Two bodies that differ break the language's rule, often
// without a message from the linker.
class BubbleOdds {};
class SpawnAreas {};
class SpecialBubbleHandler {};
class BubbleMoveHandler {};
class PlayerPreviewLine {};
class PlayerShootingLine {};
class PlayerStartMoveArrowHead2 {};
class StartMoveHint {};
class PlayerShooting_CircleClear {};
class PlayerShooting_Circle {};
class StartMoveHint_Circle {};
}  // namespace GP
using namespace GP;
// Gives functions that return a reference something to refer to, as a temporary would be gone by
// the time the caller reads it. There is one object for each T, shared by the calls with that T:
// the three GetStartShootData below name the same StartShootData. T needs a default constructor.
template <class T>
static T& None() {
  // Made at the first call and kept until the program ends. The reference isn't const, so a caller
  // that writes through it changes what later callers get.
  static T none;
  return none;
}
// Defaulted here and not in the class, so the code that makes and destroys the members is compiled
// where the classes above are complete.
BubbleHandler::BubbleHandler() = default;
BubbleHandler::~BubbleHandler() = default;
void BubbleHandler::Init(GPMainLogic* gp) {
  // The text is the same throughout the file. With nothing after it, a void function has no
  // further effect on its object or arguments; the others follow it with an empty value of their
  // return type.
  PENDING("the field");
}
void BubbleHandler::SetBubbleData(std::span<const BubbleControlData> areas) {
  PENDING("the field");
}
void BubbleHandler::StartWave() {
  PENDING("the field");
}
void BubbleHandler::EndWave() {
  PENDING("the field");
}
void BubbleHandler::Disable() {
  PENDING("the field");
}
void BubbleHandler::Destroy() {
  PENDING("the field");
}
void BubbleHandler::GenBubblesForCharacterRound(Character* character) {
  PENDING("the field");
}
void BubbleHandler::SpawnBubbles(int32_t numOfNorm, int32_t numOfSpecial, int32_t placeId) {
  PENDING("the field");
}
void BubbleHandler::SpawnAddBubble() {
  PENDING("the field");
}
// Size and element are optional, so a caller can leave them open with nullopt, which isn't the
// same as element 0.
void BubbleHandler::ShowMultipleBubble(int32_t num, BubbleType type, std::optional<BubbleSize> size,
                                       std::optional<int32_t> element) {
  PENDING("the field");
}
void BubbleHandler::SpawnWithProb(BubbleType type, Long prob, int32_t num) {
  PENDING("the field");
}
Bubble* BubbleHandler::SpawnSpecialBubbleAtHead(BubbleType type, engine::Vector2 pos) {
  PENDING("the field");
  // A null pointer, so the result has to be tested before it is used.
  return {};
}
BubbleType BubbleHandler::GetBubbleType(bool isIncludeNorm) {
  PENDING("the field");
  // Value-initialised: for an enum that is the value 0, whatever isIncludeNorm says.
  return {};
}
void BubbleHandler::KillBubble(Bubble* bubble) {
  PENDING("the field");
}
void BubbleHandler::KillBubbles(Bubbles bubbles) {
  PENDING("the field");
}
void BubbleHandler::ClearAllActiveBubbles() {
  PENDING("the field");
}
void BubbleHandler::ClearAllActiveBubblesByTypes(std::span<const BubbleType> types) {
  PENDING("the field");
}
int32_t BubbleHandler::NormBubbleCount() const {
  PENDING("the field");
  return {};
}
Bubble* BubbleHandler::GetBubbleWithID(int32_t id) const {
  PENDING("the field");
  return {};
}
void BubbleHandler::EnableColliders() {
  PENDING("the field");
}
void BubbleHandler::DisableColliders() {
  PENDING("the field");
}
void BubbleHandler::ToTransparent() {
  PENDING("the field");
}
void BubbleHandler::ToOpaque() {
  PENDING("the field");
}
void BubbleHandler::StopFloat(Player* player) {
  PENDING("the field");
}
// The two overloads differ in the event they take; its type picks the one that runs.
void BubbleHandler::StartFloat(const EO_PlayerEndMove& move) {
  PENDING("the field");
}
void BubbleHandler::StartFloat(const EO_EndEatBubble& arg) {
  PENDING("the field");
}
void BubbleHandler::StartMoving() {
  PENDING("the field");
}
void BubbleHandler::StopMoving() {
  PENDING("the field");
}
void BubbleHandler::SetMovingScale(bool moveScale) {
  PENDING("the field");
}
void BubbleHandler::ResetIsWaitForPlayerCollect() {
  PENDING("the field");
}
const std::vector<BubbleBigData>& BubbleHandler::GetBubbleBigData() const {
  PENDING("the field");
  // An empty vector that outlives the call; returning {} here would leave the caller a reference
  // to a dead temporary.
  return None<std::vector<BubbleBigData>>();
}
const std::vector<BubbleSmallData>& BubbleHandler::GetBubbleSmallData() const {
  PENDING("the field");
  return None<std::vector<BubbleSmallData>>();
}
void BubbleHandler::SetBubbleBigData(std::span<const BubbleBigData> data) {
  PENDING("the field");
}
void BubbleHandler::SetBubbleSmallData(std::span<const BubbleSmallData> data) {
  PENDING("the field");
}
// The reset below takes obj alone, without element or increment, so obj is all that can tie the
// two calls together. The pairs for size, special and normal bubbles have the same shape.
void BubbleHandler::SetElementProb(int32_t element, Long increment, engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::ResetElementProb(engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::SetSizeProb(BubbleSize size, Long increment, engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::ResetSizeProb(engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::AddSpecialAdd(Long increment, engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::ResetSpecialAdd(engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::AddNormalAdd(Long increment, engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::ResetNormalAdd(engine::Identity obj) {
  PENDING("the field");
}
void BubbleHandler::EnemyAbsorbSpecialBubble(BubbleType type, Skill* skill) {
  PENDING("the field");
}
void BubbleHandler::ConcentrateBubbles() {
  PENDING("the field");
}
Long2 BubbleHandler::GetRandomBubblePos(Direction dir) {
  PENDING("the field");
  return {};
}
// Takes the bubble first and the direction second, the reverse of GetRandomBubbleOutsidePos.
Long2 BubbleHandler::GetRandomBubblePos(const Bubble* bubble, Direction dir) {
  PENDING("the field");
  return {};
}
Long2 BubbleHandler::GetRandomBubbleOutsidePos(Direction dir, const Bubble* bubble) {
  PENDING("the field");
  return {};
}
// An index goes back through FreeDepth, which takes the type as well, so a caller has to keep both
// until then.
int32_t BubbleHandler::TakeDepth(BubbleType type) {
  PENDING("the field");
  return {};
}
void BubbleHandler::FreeDepth(BubbleType type, int32_t depthIndex) {
  PENDING("the field");
}
int32_t Bubble::GenBubbleId(bool isUseSpecialBubbleID) {
  PENDING("the field");
  return {};
}
void Bubble::ResetBubbleIdSeed() {
  PENDING("the field");
}
int32_t Bubble::GetBubbleIdGenerateSeed() {
  PENDING("the field");
  return {};
}
void Bubble::SetBubbleIdGenerateSeed(int32_t seed, bool checkError) {
  PENDING("the field");
}
Bubble::Bubble() = default;
Bubble::~Bubble() = default;
void Bubble::Init(GPMainLogic* gp) {
  PENDING("the field");
}
bool Bubble::Show(BubbleType type, BubbleSize size, int32_t element, const GP::BubblePlacement& placement,
                  Long2 pos, bool isOpaque, bool isReset, bool isUseSpecialBubbleID) {
  PENDING("the field");
  return {};
}
void Bubble::Reset() {
  PENDING("the field");
}
void Bubble::SetPos(engine::Vector2 center, float period, float elapsed) {
  PENDING("the field");
}
BubbleBigData Bubble::GetBigData() const {
  PENDING("the field");
  // Returned by value, so the caller may change its copy without touching the bubble.
  return {};
}
BubbleSmallData Bubble::GetSmallData() const {
  PENDING("the field");
  return {};
}
void Bubble::SetBubble(const BubbleSmallData& small) {
  PENDING("the field");
}
// Unlike the overload for small data this one has a result for the caller to look at, and it is
// false here.
bool Bubble::SetBubble(const BubbleBigData& big, bool isExist) {
  PENDING("the field");
  return {};
}
void Bubble::HitByPlayerShootingLine(const BubbleList* bubbles) {
  PENDING("the field");
}
void Bubble::EndPlayerCollect() {
  PENDING("the field");
}
void Bubble::AddAdditionalBubbles(BubbleList& list) {
  PENDING("the field");
}
void Bubble::SetWaitForPlayerFishing(bool val) {
  PENDING("the field");
}
void Bubble::DisplayCombo() {
  PENDING("the field");
}
void Bubble::CarryBy(const Object& carrier) {
  PENDING("the field");
}
void Bubble::SetMovingScale(bool slow) {
  PENDING("the field");
}
void Bubble::StartIdle() {
  PENDING("the field");
}
void Bubble::StopIdle() {
  PENDING("the field");
}
void Bubble::Idle() {
  PENDING("the field");
}
void Bubble::ToTransparent() {
  PENDING("the field");
}
void Bubble::ToOpaque() {
  PENDING("the field");
}
float Bubble::alpha() const {
  PENDING("the field");
  return {};
}
void Bubble::SetAlpha(float alpha) {
  PENDING("the field");
}
bool Bubble::IsTool() const {
  PENDING("the field");
  return {};
}
engine::Vector3 Bubble::Position() const {
  PENDING("the field");
  return {};
}
float Bubble::Angle() const {
  PENDING("the field");
  return {};
}
std::string Bubble::ToString() const {
  PENDING("the field");
  // An empty string is still a valid one, so it can be joined or printed as it is.
  return {};
}
void ExcludeBubbleTypeHandler::AddExcludeBubbleType(BubbleType bubbleType, engine::Identity key) {
  PENDING("the field");
}
// The key is the only argument, so a type can't be taken back by naming it; the caller must still
// have the key it was added with.
void ExcludeBubbleTypeHandler::RemoveExcludeBubbleType(engine::Identity key) {
  PENDING("the field");
}
bool ExcludeBubbleTypeHandler::IsExcludeThisType(BubbleType bubbleType) const {
  PENDING("the field");
  // With false, a caller that skips the excluded types skips none.
  return {};
}
int32_t TexIDHandler::GetBubbleTexID(BubbleType bubbleType, int32_t element) {
  PENDING("the field");
  // The same 0 for any type and element, so the result doesn't depend on the arguments.
  return {};
}
int32_t TexIDHandler::GetElementIconID(int32_t element) {
  PENDING("the field");
  return {};
}
ObstacleHandler::ObstacleHandler() = default;
ObstacleHandler::~ObstacleHandler() = default;
void ObstacleHandler::Create(int32_t id, GP::GPMainLogic* gp) {
  PENDING("the field");
}
void ObstacleHandler::RemoveObstacleAll() {
  PENDING("the field");
}
void ObstacleHandler::Destroy() {
  PENDING("the field");
}
// onHitAction is passed by value, so the caller's own copy may go away after the call; it isn't
// run in here.
int32_t ObstacleHandler::AddObstacle(ObstacleType type, engine::Identity key,
                                     ObstacleAddStatusType addStatusType, engine::Action<> onHitAction) {
  PENDING("the field");
  return {};
}
void ObstacleHandler::MoveObstacle(engine::Identity key, int32_t posIndex) {
  PENDING("the field");
}
void ObstacleHandler::MoveObstacle(engine::Identity key, std::span<const int32_t> posIndex) {
  PENDING("the field");
}
void ObstacleHandler::RemoveObstacle(engine::Identity key) {
  PENDING("the field");
}
engine::Ref<Obstacle> ObstacleHandler::GetObstacle(int32_t id) const {
  PENDING("the field");
  // A default-made Ref whatever the id, so test it before reaching through it.
  return {};
}
bool ObstacleHandler::CheckDamageObstacle(std::span<const engine::Vector3> line, bool is_fire,
                                          bool is_damage) {
  PENDING("the field");
  // False whatever the two flags say; line is only a view of the caller's points, which stay the
  // caller's.
  return {};
}
void ObstacleHandler::ClearDamageObstacle() {
  PENDING("the field");
}
float ObstacleHandler::GetFeverPoint(GP::Bubbles bubbles, int32_t totalDamageToObstacle,
                                     int32_t brokenObstacleNum) const {
  PENDING("the field");
  return {};
}
void ObstacleHandler::Show() {
  PENDING("the field");
}
void ObstacleHandler::Dismiss() {
  PENDING("the field");
}
const std::vector<uint8_t>& ObstacleHandler::GetSaveData() {
  PENDING("the field");
  // The bytes belong to None and not to the handler, so the reference stays valid after the
  // handler is destroyed. Passed on to Restore, it becomes a span of length 0.
  return None<std::vector<uint8_t>>();
}
void ObstacleHandler::Restore(std::span<const uint8_t> data) {
  PENDING("the field");
}
Long ObstacleHandler::GetHash() const {
  PENDING("the field");
  // The same value for any set of obstacles, as nothing of the handler goes into it.
  return {};
}
// The numbers come as a plain span without names, here and in FA_Combo, so a number's position is
// all that tells it from the others.
void FA_TimeUntilWin::SetParam(std::span<const Long> args) {
  PENDING("the field");
}
void FA_TimeUntilWin::_Init() {
  PENDING("the field");
}
void FA_Combo::SetParam(std::span<const Long> args) {
  PENDING("the field");
}
void FA_Combo::_Init() {
  PENDING("the field");
}
void FloorAttributes::Init() {
  PENDING("the field");
}
void FloorAttributes::Disable() {
  PENDING("the field");
}
void FloorAttributes::Destroy() {
  PENDING("the field");
}
PlayerEatBubbleHandlerBase::PlayerEatBubbleHandlerBase() = default;
PlayerEatBubbleHandlerBase::~PlayerEatBubbleHandlerBase() = default;
void PlayerEatBubbleHandlerBase::Init(GPMainLogic* gp) {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::Destroy() {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::Start(Player* player, EndAction endAction) {
  // endAction isn't called in this body, so a caller can't count on an answer before Start
  // returns.
  PENDING("the field");
}
// ShootData is a pointer and can be null, unlike the reference that SetStartShootData takes.
void PlayerEatBubbleHandlerBase::StartShoot(engine::Vector2 direction, const StartShootData* ShootData) {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::EndAfterCountDown() {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::EndWithoutShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::SetStartShootData(const StartShootData& data) {
  PENDING("the field");
}
const StartShootData& PlayerEatBubbleHandlerBase::GetStartShootData() {
  PENDING("the field");
  // The shared object from None, not a member of the handler, so it is the same one for each
  // handler that is asked.
  return None<StartShootData>();
}
FingerMovingData PlayerEatBubbleHandlerBase::GetFingerMovingData() const {
  PENDING("the field");
  return {};
}
void PlayerEatBubbleHandlerBase::ReceiveFingerMovingData(const FingerMovingData& data) {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::_PrepareShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::_ResetWhenEnd() {
  PENDING("the field");
}
void PlayerEatBubbleHandlerBase::_Update() {
  PENDING("the field");
}
PlayerEatBubbleHandler* PlayerEatBubbleHandler::GetInstance() {
  // The type argument names the class that is wanted. JP, Circle and CircleKX have the same
  // function with their own class, so it matters on which class it is called; the type of the
  // pointer that comes back is the same.
  return _InstanceOr<PlayerEatBubbleHandler>();
}
PlayerEatBubbleHandler::PlayerEatBubbleHandler() = default;
PlayerEatBubbleHandler::~PlayerEatBubbleHandler() = default;
void PlayerEatBubbleHandler::Init(GPMainLogic* gp) {
  PENDING("the field");
}
void PlayerEatBubbleHandler::Destroy() {
  PENDING("the field");
}
void PlayerEatBubbleHandler::Start(Player* player, EndAction endAction) {
  PENDING("the field");
}
void PlayerEatBubbleHandler::StartShoot(engine::Vector2 direction, const StartShootData* ShootData) {
  PENDING("the field");
}
void PlayerEatBubbleHandler::SetStartShootData(const StartShootData& data) {
  PENDING("the field");
}
const StartShootData& PlayerEatBubbleHandler::GetStartShootData() {
  PENDING("the field");
  return None<StartShootData>();
}
FingerMovingData PlayerEatBubbleHandler::GetFingerMovingData() const {
  PENDING("the field");
  return {};
}
void PlayerEatBubbleHandler::GenExtraBubbleType() {
  PENDING("the field");
}
void PlayerEatBubbleHandler::UpdateLineWidth() {
  PENDING("the field");
}
void PlayerEatBubbleHandler::SetPreviewLineLength(Long newRate, engine::Identity key) {
  PENDING("the field");
}
// Only the key is passed, so it has to be the one given to SetPreviewLineLength.
void PlayerEatBubbleHandler::RemoveSetPreviewLineLength(engine::Identity key) {
  PENDING("the field");
}
float PlayerEatBubbleHandler::shootLineLength() const {
  PENDING("the field");
  return {};
}
Long PlayerEatBubbleHandler::shootLineWidth() const {
  PENDING("the field");
  return {};
}
bool PlayerEatBubbleHandler::isDisplayingPreviewLine() const {
  PENDING("the field");
  return {};
}
int32_t PlayerEatBubbleHandler::numBound() const {
  PENDING("the field");
  return {};
}
void PlayerEatBubbleHandler::_PrepareShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandler::_ResetWhenEnd() {
  PENDING("the field");
}
void PlayerEatBubbleHandler::_UpdatePhase() {
  PENDING("the field");
}
void PlayerEatBubbleHandler::_SetFingerMovingData(const FingerMovingData& data) {
  PENDING("the field");
}
void PlayerEatBubbleHandler::_CancelDrag() {
  PENDING("the field");
}
PlayerEatBubbleHandler* PlayerEatBubbleHandler_JP::GetInstance() {
  // Asks for JP but returns a pointer to the general handler, through which the functions that JP
  // alone declares can't be reached. Current has the JP type.
  return _InstanceOr<PlayerEatBubbleHandler_JP>();
}
PlayerEatBubbleHandler_JP* PlayerEatBubbleHandler_JP::Current() {
  PENDING("the field");
  // Null, so a caller has to check before it uses a JP function on the result.
  return {};
}
PlayerEatBubbleHandler_JP::PlayerEatBubbleHandler_JP() = default;
PlayerEatBubbleHandler_JP::~PlayerEatBubbleHandler_JP() = default;
void PlayerEatBubbleHandler_JP::Init(GPMainLogic* gp) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::Start(Player* player, EndAction endAction) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::StartFeverShoot(const StartShootData& ShootData) {
  PENDING("the field");
}
const StartShootData& PlayerEatBubbleHandler_JP::GetStartShootData() {
  PENDING("the field");
  return None<StartShootData>();
}
void PlayerEatBubbleHandler_JP::EndAfterCountDown() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::RandomShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::SetFeverGage(float val) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::EnterFever(float delay) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::OnTapFeverButton() {
  PENDING("the field");
}
Long PlayerEatBubbleHandler_JP::FeverAttack(Long atk, int32_t taps) {
  PENDING("the field");
  // A value-initialised Long and not atk, so neither the attack nor the taps go into the result.
  return {};
}
void PlayerEatBubbleHandler_JP::_PrepareShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::_ResetWhenEnd() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_JP::_UpdatePhase() {
  PENDING("the field");
}
// Constructor and destructor stand here but no GetInstance; the two circle handlers below each ask
// for their own class by name.
PlayerEatBubbleHandler_CircleBase::PlayerEatBubbleHandler_CircleBase() = default;
PlayerEatBubbleHandler_CircleBase::~PlayerEatBubbleHandler_CircleBase() = default;
void PlayerEatBubbleHandler_CircleBase::Init(GPMainLogic* gp) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleBase::Destroy() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleBase::Start(Player* player, EndAction endAction) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleBase::_ResetWhenEnd() {
  PENDING("the field");
}
PlayerEatBubbleHandler* PlayerEatBubbleHandler_Circle::GetInstance() {
  return _InstanceOr<PlayerEatBubbleHandler_Circle>();
}
PlayerEatBubbleHandler_Circle::PlayerEatBubbleHandler_Circle() = default;
PlayerEatBubbleHandler_Circle::~PlayerEatBubbleHandler_Circle() = default;
void PlayerEatBubbleHandler_Circle::Init(GPMainLogic* gp) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_Circle::_PrepareShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_Circle::_ResetWhenEnd() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_Circle::_Update() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_Circle::_OnEndShot(BubbleList& obj, float skillPercent) {
  PENDING("the field");
}
PlayerEatBubbleHandler* PlayerEatBubbleHandler_CircleKX::GetInstance() {
  return _InstanceOr<PlayerEatBubbleHandler_CircleKX>();
}
void PlayerEatBubbleHandler_CircleKX::Init(GPMainLogic* gp) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleKX::Start(Player* player, EndAction endAction) {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleKX::_PrepareShoot() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleKX::_Update() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleKX::_CancelDrag() {
  PENDING("the field");
}
void PlayerEatBubbleHandler_CircleKX::_OnEndShot(BubbleList& obj, float skillPercent) {
  PENDING("the field");
}
std::unique_ptr<PlayerEatBubbleHandler>& PlayerEatBubbleHandler::_Instance() {
  // One owning pointer for the whole program, null at first. It comes back as a reference, so a
  // caller can fill or reset it; either deletes the handler that was there, and raw pointers to
  // that one are dead from then on. As a local static in None it is ready even if another file
  // asks for it while globals are being set up.
  return None<std::unique_ptr<PlayerEatBubbleHandler>>();
}
