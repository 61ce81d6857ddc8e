// What waits for the sprites and the battle's rules.
#include "battle/presentation/cameras/PlayerIconRenderTexHander.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/cutins/FeverCutInHandler.h"
#include "battle/presentation/cutins/GameOverCutIn.h"
#include "battle/presentation/cutins/PassiveSkillCutinHandler.h"
#include "battle/presentation/cutins/WaveCutIn.h"
#include "battle/presentation/cutins/WinConditionCutIn.h"
#include "battle/presentation/effects/EnemyShieldHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/scenes/GPScene.h"
#include "battle/presentation/texts/GP3DText.h"
#include "engine/platform/Pending.h"

// clang-format off
#define LATER { PENDING("banners, cut-ins, scenes and the shield"); }
// The macro is a whole function body, so a definition that uses it ends without a semicolon. Its
// `return {}` fits itself to the return type: for GetUV it is an array of four value-initialised
// vectors, for GPScene::Create a null unique_ptr.
#define LATER_EMPTY { PENDING("banners, cut-ins, scenes and the shield"); return {}; }
// EnemyShieldHandler is a global class, so its methods stand before the namespace opens and Init
// has to spell out GP::GPMainLogic.
void EnemyShieldHandler::Init(GP::GPMainLogic*) LATER
void EnemyShieldHandler::Destroy() LATER
void EnemyShieldHandler::InitShield(engine::Identity) LATER
void EnemyShieldHandler::HideShield(engine::Identity) LATER
void EnemyShieldHandler::ClearShield(engine::Identity) LATER
void EnemyShieldHandler::StartShield() LATER
void EnemyShieldHandler::HitShield() LATER
namespace GP {
void PlayerIconRenderTexHander::Init(const std::vector<GPPlayerData>&) LATER
const std::shared_ptr<engine::Material>& PlayerIconRenderTexHander::GetMat() { static std::shared_ptr<engine::Material> none; return none; }
std::array<engine::Vector2, 4> PlayerIconRenderTexHander::GetUV(int) LATER_EMPTY
FilmedCutIn::FilmedCutIn(Look look) : _look(look) {}
FilmedCutIn::~FilmedCutIn() = default;
void FilmedCutIn::Preload() const LATER
void FilmedCutIn::Cast(const std::vector<int>&) LATER
ActiveSkillCutInHandler::ActiveSkillCutInHandler() : _cutIn({}) {}
void ActiveSkillCutInHandler::Destroy() LATER
void ActiveSkillCutInHandler::Play(int, const std::string&) LATER
FeverCutInHandler::FeverCutInHandler() : _cutIn({}) {}
void FeverCutInHandler::Preload() LATER
void FeverCutInHandler::Init(const std::vector<int>&) LATER
void FeverCutInHandler::Destroy() LATER
void FeverCutInHandler::Play(int) LATER
void GameOverCutIn::Init() LATER
void GameOverCutIn::Display() LATER
void GameOverCutIn::Destroy() LATER
struct PassiveSkillCutinHandler::PSkillItem {};
// Has to stand above GetInstance, which dereferences it and hands out the address. Callers get a
// plain pointer and never own the object.
static engine::Global<PassiveSkillCutinHandler> labels;
PassiveSkillCutinHandler* PassiveSkillCutinHandler::GetInstance() { return &*labels; }
// The constructor and the destructor are defaulted below the definition of PSkillItem, so the code
// generated for them sees that type complete. Moved above it, they would fail to compile if a
// member has to create or destroy such items.
PassiveSkillCutinHandler::PassiveSkillCutinHandler() = default;
PassiveSkillCutinHandler::~PassiveSkillCutinHandler() = default;
void PassiveSkillCutinHandler::Init() LATER
void PassiveSkillCutinHandler::Destroy() LATER
void PassiveSkillCutinHandler::Play(int, Skill*) LATER
void WaveCutIn::Init(int) LATER
void WaveCutIn::Display(int) LATER
void WaveCutIn::Destroy() LATER
WinConditionText::WinConditionText(Game::BattleChallengeType, const std::string&) LATER
WinConditionText::~WinConditionText() = default;
// The text comes in by unique_ptr, so a caller has to move it in and holds null afterwards.
// Whatever it still needs from the text must be read before the call.
void WinConditionCutIn::Init(std::unique_ptr<WinConditionText>) LATER
void WinConditionCutIn::Display(engine::Action<>, float) LATER
std::unique_ptr<GPScene> GPScene::Create(int) LATER_EMPTY
void GPScene::Init(GPMainLogic*) LATER
void GPScene::Destroy() LATER
void GPScene::BattleStart(engine::Action<>) LATER
void GPScene::BattleStartForRestore(engine::Action<>) LATER
void GPScene::Walk(engine::Action<>) LATER
}  // namespace GP
