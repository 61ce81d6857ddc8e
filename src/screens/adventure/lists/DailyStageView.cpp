/*
 * Fills the main-line list with daily floors instead. The base's Init calls the InitList here,
 * which turns the hidden row of the layout into the pattern for DailyItem rows. Each visit, Reset
 * gathers the floors of all displayable daily zones and hands them to the list, whose rows show
 * them through Setup. A tap checks for room, records the floor and goes on to the multiplayer view
 * or the support card choice.
 */
#include "screens/adventure/lists/DailyStageView.h"

#include <ranges>

#include "app/SystemControl.h"
#include "app/state/GameStateController.h"
#include "data/stages/ZoneInfo.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/StageEntry.h"
#include "server/logic/UserStageLogic.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;
using DailyItem = DailyStageView::DailyItem;
using Shortcuts = CV::ShortcutExtensions;

// Names the fields that InitList sets on the pattern row. A row's own rewardIcon, which Setup
// fetches, is not among them.
DESCRIBE(DailyStageView, MainLineStageView)
DESCRIBE(DailyItem, MainLineStageView::MainLineItem, {"koPanel", &DailyItem::koPanel},
         {"difficulty", &DailyItem::difficulty}, {"rewardPos", &DailyItem::rewardPos},
         {"rewardDepth", &DailyItem::rewardDepth}, {"costSpr", &DailyItem::costSpr},
         {"costLbl", &DailyItem::costLbl})

// ---- A row

void DailyItem::Setup(Floor floor, bool) {
  // Passing false keeps the "completed" suffix off the title, since koPanel marks a cleared floor
  // here.
  MainLineItem::Setup(std::move(floor), false);
  difficulty->SetActive(info->difficulty > 0);
  koPanel->SetActive(info->isCleared);

  // A floor without an alternative price costs stamina, and so does one whose price is itself of
  // the stamina type.
  const std::shared_ptr<Content>& price = info->alterCostRequired;
  bool costsStamina = !price || price->rewardType() == Game::ContentType::Stamina;
  costLbl->SetText(costsStamina ? Common::Locale::Get("UI_D08_2") : price->contentTypeText());
  costSpr->Show(RewardIconManager::GetInstance()->GetCommonAtlas(),
                costsStamina ? "9998S" : price->iconId() + "S");
  // The base's Setup has already written the stamina amount, so only another currency replaces it:
  // a price of 3 reads "x3".
  if (!costsStamina) ap->SetText("x" + std::to_string(price->amount()));

  // Setup can run again on a row that still holds its icon, so one is fetched and placed only when
  // there is none.
  if (!rewardIcon) {
    rewardIcon = RewardIconManager::GetInstance()->Get();
    rewardIcon->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
    rewardIcon->Object()->SetLocalPosition(rewardPos);
    rewardIcon->SetScale(0.65f);
    rewardIcon->SetDepth(rewardDepth);
  }
  // State left by an earlier floor must not show through, so visibility, colour and effect are set
  // on each call.
  rewardIcon->Object()->SetActive(info->extraReward != nullptr);
  if (info->extraReward) rewardIcon->SetReward(info->extraReward, false, 25);
  rewardIcon->SetColor(info->isCleared ? Grey : engine::Color::White);
  rewardIcon->ShowEffect(!info->isCleared);
}

// The icon goes back white because Setup may have greyed it, and the next user would get it so.
// The exchange empties the field, so a second call stops at the check.
void DailyItem::ItemClearUp() {
  MainLineItem::ItemClearUp();
  if (!rewardIcon) return;
  rewardIcon->SetColor(engine::Color::White);
  RewardIconManager::GetInstance()->Return(std::exchange(rewardIcon, {}));
}

// Without room for drops nothing is chosen. Otherwise the floor is recorded first, whichever way
// the player goes on.
void DailyItem::OnClick() {
  if (!StageEntry::HasRoomForDrops()) return;
  StageEntry::Choose(info, "DailyStageView");
  if (SystemControl::GetInstance()->IsMultiplayEnabled())
    CV::ViewController::GetInstance()->PushView("AdventureInfoView",
                                                {{"FLOORID", info->id}, {"ZONE_ID", info->zoneId}});
  else
    StageEntry::PickSupportCard(true);
}

// ---- The list

void DailyStageView::Init() {
  MainLineStageView::Init();
  backgroundType = Background::BG01;
  footerOptions.showButton = true;
  // Reverses what the base's Init has just switched on, so it must come after it.
  Object()->GetComponent<engine::TouchArea>()->SetEnabled(false);
  _rewardPanel->SetActive(false);
}

void DailyStageView::InitList() {
  const Thing pattern = _layout.Folder("STAGE");
  Ref<DailyItem> row = pattern->AddComponent<DailyItem>();
  // Has to precede the placing below: it shifts the pattern's children by RowShift and adds the
  // star widget.
  _PrepareRow(row, "BTN_YELLOW", "BTN_BLUE");
  _layout.Button("STAGE_BTN_YELLOW")->SetSprite(engine::Button::State::Normal, "DUNGEON_BTN_YELLOW");
  pattern->Find("DUNGEONITEM")->SetActive(true);
  for (const char* part : {"AP", "TXT_TITLE", "DUNGEONITEM/REWARD_AMOUNT", "DUNGEONITEM/DIFFICULT/BG",
                           "DUNGEONITEM/SKIP", "DUNGEONITEM/IMG_SKIP", "DUNGEONITEM/IMG_SKIP2"})
    pattern->Find(part)->SetActive(false);

  row->title = _layout.Label("DUNGEONITEM_TXT_TITLE");
  Shortcuts::AddOutline(row->title, Shortcuts::ToColor("6c4206"));
  row->ap = _layout.Label("DUNGEONITEM_AP_VALUE");
  row->costSpr = _layout.Sprite("DUNGEONITEM_AP_IMG_ICON");
  row->costLbl = _layout.Label("DUNGEONITEM_AP_LBL_AP");
  // Setup writes this label for each floor's price, so the component that localizes it is removed.
  engine::Destroy(row->costLbl->Object()->GetComponent<engine::LocalizedText>());
  row->difficulty = pattern->Find("DIFFICULT");
  // An offset from the place that _PrepareRow has already shifted.
  row->difficulty->SetLocalPosition(row->difficulty->LocalPosition() + engine::Vector3{-60, 11, 0});

  // Places read from the layout are unshifted, so RowShift is added: a y of 300 becomes 9 in the
  // row.
  row->rewardPos = _layout.Place("DUNGEONITEM_REWARD_REF_ICON") + RowShift;
  row->rewardDepth = _layout.Sprite("DUNGEONITEM_IMG_SKIP")->Depth();
  Ref<engine::SpriteWidget> taken = _layout.Sprite("STAGE_IMG_KO");
  taken->SetSprite("DUNGEON_IMG_TAKEN");
  taken->SetNaturalSize();
  row->koPanel = taken->Object();
  row->koPanel->SetLocalScale({0.5f, 0.5f, 1});
  // Centres the mark on the reward icon, which Setup puts at the same rewardPos.
  row->koPanel->SetPosition(pattern->WorldPoint(row->rewardPos));
  _MakeList(row, 826, -34);  // from the heading to the footer
}

// Does not call the base's Reset, so no difficulty or area is worked out. The zone of the running
// state is looked up, but the list does not depend on it.
void DailyStageView::Reset(const CV::ViewOptions&) {
  _zoneID = CV::GameStateController::GetInstance()->currentState()->stateOptions.Get("ZONE_ID", 0);
  _zoneInfo = UserStageLogic::GetInstance()->GetZoneWithZoneId(_zoneID);
  _RefreshList();
}

// Only the order of the zones is reversed; floors keep their order within a zone. Zones with
// floors 1, 2 and then 3 give 3, 1, 2.
void DailyStageView::_RefreshList() {
  Floors floors;
  const auto zones = UserStageLogic::GetInstance()->GetAllDisplayableZonesWithType(Game::ZoneType::Daily);
  for (const auto& zone : std::views::reverse(zones))
    floors.insert(floors.end(), zone->GetFloors().begin(), zone->GetFloors().end());
  _listPrefab->RefreshListWithData(floors, true);
}

void DailyStageView::OnEnter() {
  CV::ViewController::GetInstance()->ShowBackground();
}

void DailyStageView::OnFocusIn() {
  _SetTitle(Common::Locale::Get("UI_D07_S25"));
}
