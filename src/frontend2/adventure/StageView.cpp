/*
 * Builds the stage selection of one world. SetUp makes a tab for each area up to the last one open
 * and shows that area's stages, and a tap on a tab calls CreateWorld again for another area.
 * Whether there are any tabs also tells _OnHostEntered if the world has stages at all, so SetUp
 * must have run by then. The shared back action is set along the way and decides where the back
 * key leads.
 */
#include "frontend2/adventure/StageView.h"

#include <ranges>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewLogic.h"
#include "data/cards/CardInfoController.h"
#include "data/stages/ZoneInfo.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasScroll.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/StageIcon.h"
#include "frontend2/adventure/WorldStoryImage.h"
#include "frontend2/header/HeaderManager.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "frontend2/parts/TabButton.h"
#include "growth/GrowthInfoController.h"
#include "screens/adventure/StageEntry.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"

using CV::ResourceManager;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(StageView, AdventurePage, {"stageIcon", &StageView::stageIconPrefab},
         {"tab", &StageView::buttonPrefab}, {"icons", &StageView::iconParent},
         {"tabs", &StageView::butotnParent}, {"scroll", &StageView::_scroll}, {"title", &StageView::_title},
         {"reward", &StageView::worldClearReward}, {"rewardName", &StageView::rewardName})

namespace {

constexpr const char* Screen = "MainStageSelectView";

// Reads the first main-line zone only and filters a copy of its floors, so the zone itself is
// untouched. The order of the floors is kept, which SetUp relies on to find the last area. Without
// a zone the list is empty.
std::vector<std::shared_ptr<FloorInfo>> StagesOf(int32_t worldId) {
  auto zones = UserStageLogic::GetInstance()->GetAllZonesWithType(Game::ZoneType::MainLine);
  if (zones.empty()) return {};
  std::vector<std::shared_ptr<FloorInfo>> stages = zones.front()->GetFloors();
  std::erase_if(stages, [&](const auto& stage) { return stage->worldID != worldId; });
  return stages;
}

}  // namespace

void StageView::Open(int32_t worldID) {
  auto screen = ResourceManager::GetInstance()->Load(Screen);
  KOVA_Manager::Instance()->InstanceView(screen, false).As<StageView>()->SetUp(worldID);
}

void StageView::Reopen(int32_t worldID) {
  // If the state brings up no StageView, nothing is set up.
  if (Ref<StageView> view = KOVAState::Open(Screen).As<StageView>()) view->SetUp(worldID);
}

// The action is cleared before the switch, so it doesn't linger on the next screen.
void StageView::_BackToWorldTop() {
  *ViewLogic::BackButtonAction = nullptr;
  CV::ViewController::GetInstance()->SwitchView(
      "WorldMainView");  // which opens it, and has a button of its own
}

void StageView::SetUp(int32_t worldID) {
  _worldId = worldID;
  *ViewLogic::BackButtonAction = &_BackToWorldTop;
  _title->SetTexture(WorldStoryImage::TitleOf(worldID));
  // A world may have no title picture, and then the element is switched off instead of being drawn
  // without a texture.
  _title->SetEnabled(_title->GetTexture() != nullptr);
  _ShowReward();

  std::vector<std::shared_ptr<FloorInfo>> stages = StagesOf(worldID);
  // The last stage gives the highest area. If it lies in area 3, tabs 1, 2 and 3 are made and area
  // 3 is shown first. Without stages this is 0 and no tab is made.
  int32_t currentArea = stages.empty() ? 0 : stages.back()->areaID;
  for (int32_t area = 1; area <= currentArea; ++area) {
    Ref<TabButton> tab = buttonPrefab->Make(butotnParent)->GetComponent<TabButton>();
    tab->SetText(Common::Locale::Get("V_QUESTLIST_LAVEL_AREA", "{0}", area));
    tab->SetAction({this, [this, area] { OnClickTab(_worldId, area); }});
    _tabs.push_back(tab);
  }
  CreateWorld(worldID, currentArea);
}

// The first of the world's two cards, or the second for a player whose first hero looks like that one.
void StageView::_ShowReward() {
  auto world = Growth::GrowthInfoController::GetInstance()->GetWorld(_worldId);
  std::shared_ptr<TutorInfo> card;
  // With fewer than two heroes there is no choice to make, so `card` stays null and the reward is
  // hidden below.
  if (world && world->hero_ids.size() >= 2) {
    const auto& heroes = LocalPlayer::Profile().inventory.GetAllHeroes();
    // With hero ids 5 and 9, a player whose first hero has image 5 sees card 9, and anyone else
    // sees card 5. A player without heroes counts as not alike.
    bool looksAlike = !heroes.empty() && heroes.front()->imageId() == world->hero_ids[0];
    int32_t id = world->hero_ids[looksAlike ? 1 : 0];
    card = CardInfoController::GetInstance()->GetCardInfoWithId(id);
    worldClearReward->SetSprite(SpriteAtlassManager::Instance()->GetCharaIcon(ZeroPadded(id, 4)));
  }
  // The parent is switched, so everything grouped with the picture goes with it.
  worldClearReward->Object()->Parent()->SetActive(card != nullptr);
  if (card) rewardName->SetText(card->nameForGrowth());
}

void StageView::Init() {
  HeaderManager::Instance()->ShowHeader();
  AdventurePage::Init();
  *ViewLogic::BackButtonAction = &_BackToWorldTop;
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
}

void StageView::_OnHostEntered() {
  if (auto placeholder = KOVAView::Current()) placeholder->SetBackButton(true, {});
  // No tabs means that SetUp found no stages. Then the player gets a notice, which is handed the
  // way back to the world top.
  if (!_tabs.empty()) return CV::ViewController::GetInstance()->UpdateBackgroundUseWorldBG(_worldId);
  StageEntry::ShowNotFound({this, &_BackToWorldTop});
}

void StageView::CreateWorld(int32_t worldID, int32_t areaID) {
  // The children are copied first, so the loop doesn't depend on their list staying the same while
  // they are destroyed.
  for (SceneObject* old : std::vector(iconParent->Children())) engine::Destroy(Ref<SceneObject>(old));
  const std::vector<std::shared_ptr<FloorInfo>> stages = StagesOf(worldID);
  // Reversed, so the latest stage of the area is made first.
  for (const auto& stage : std::views::reverse(stages))
    if (stage->areaID == areaID) stageIconPrefab->Make(iconParent)->GetComponent<StageIcon>()->Init(stage);
  // A newly chosen area doesn't inherit the scroll position of the one before.
  _scroll->SetPosition({0, 1});

  // Tabs were added from area 1 upwards, so counting along gives each one's area. For area 2 of
  // three, the second tab is marked and can't be pressed again.
  for (int32_t area = 1; const Ref<TabButton>& tab : _tabs) {
    bool isChosen = area++ == areaID;
    tab->SetInteractable(!isChosen);
    tab->Object()->Find("Chosen")->SetActive(isChosen);
  }
}

// From the first tap on a tab, the back action reopens this world instead of leading to the world
// top, until SetUp sets it anew.
void StageView::OnClickTab(int32_t worldID, int32_t areaID) {
  *ViewLogic::BackButtonAction = [worldID] { Reopen(worldID); };
  CreateWorld(worldID, areaID);
}
