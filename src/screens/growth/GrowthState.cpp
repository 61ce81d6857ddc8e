#include "screens/growth/GrowthState.h"

#include "app/resource/ResourceManager.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/HeaderManager.h"
#include "growth/run/GrowthController.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/CardIconManager.h"

using CV::ResourceManager;
using CV::ViewController;
using Growth::GrowthController;

DESCRIBE(GrowthPreparationState, CV::GameState)
DESCRIBE(GrowthState, CV::GameState)

void GrowthPreparationState::Init() {
  AddPreloadResources({"GrowthNameingView", "GrowthTeamView", "GrowthChooseItemView", "GrowthEntryView"});
}

bool GrowthPreparationState::OnEnter() {
  const bool hasOptions = stateOptions.customProperties.Count() > 0;
  const engine::Value storyId = hasOptions ? stateOptions["StoryId"] : engine::Value(1);
  ViewController::GetInstance()->SwitchView("GrowthEntryView", {{"StoryId", storyId}});
  return false;
}

void GrowthState::Init() {
  isRootState = true;
  AddPreloadResources({"GrowthHeaderView", "GrowthMainView", "GrowthLogView", "DramaView", "GrowthResultView",
                       "GrowthSettingView", "GrowthSkillView", "GrowthBattleDetailView",
                       "GrowthEndChapterView", "Emotion/EmotionIcon"});
}

bool GrowthState::OnEntry() {
  HeaderManager::Instance()->HideHeader();  // a run has a header of its own
  ViewController::GetInstance()->SwitchView("EmptyView");
  ViewController::GetInstance()->PushView("LoadingView", {}, {this, &GrowthState::ToNextState});
  return false;
}

bool GrowthState::OnPreload() {
  ViewController::GetInstance()->ClearCache(ViewController::ClearLevel::All);
  ResourceManager::GetInstance()->UnloadAll();
  AddPreloadResources({"GrowthIntroMovieView"});
  if (const auto run = GrowthController::GetInstance()->GetProgress())
    SpineMonsterManager::GetInstance()->LoadMonsterWithMonsterId(run->littleHero->monsterId, {});
  SpineMonsterPosition::Load();
  CardIconDiamondManager::GetInstance();
  CardIconManager::GetInstance();
  return true;
}

bool GrowthState::OnEnter() {
  if (stateOptions.IsKeyExist(OptionGameplayResult))
    GrowthController::GetInstance()->DoBattleCompleted(stateOptions.Get<bool>(OptionGameplayResult));
  else
    GrowthController::GetInstance()->StartGame();
  return false;
}

bool GrowthState::OnExit() {
  HeaderManager::Instance()->ShowAgain();
  ViewController::GetInstance()->ClearCache(ViewController::ClearLevel::All);
  ResourceManager::GetInstance()->UnloadUnusedResources();
  return true;
}

bool GrowthState::CanChangeState(IGameState::State, const StateOptions&) {
  if (!ViewController::GetInstance()->GetView("TutorInventoryView")) return true;  // its popups lie above it
  KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("LABEL_TITLE_ERR"),
                                       Common::Locale::Get("MENU_NOT_NOW"));
  return false;
}
