/*
 * Shows a tutor's stories as rows and plays the one tapped. The state's entry switches to the
 * view, whose Reset reads the stories from the options of the running state and not from its own.
 * A tap on an open story hands its event to DramaController, with a callback that switches to the
 * view again. The back button leads to the tutor picker, which runs the state anew with the
 * stories of the next pick.
 */
#include "story/characters/CharaScenarioMainView.h"

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/CharaStoryData.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/HeaderManager.h"
#include "screens/menu/frame/FooterView.h"
#include "story/DramaController.h"
#include "story/characters/CharaStoryInventoryView.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using CV::ViewController;
using StoryItem = CharaScenarioMainView::StoryItem;

DESCRIBE(CharaScenarioState, CV::GameState)
DESCRIBE(CharaScenarioMainView, MainLineStageView)
DESCRIBE(StoryItem, MainLineStageView::MainLineItem)

namespace {

void ShowList() {
  ViewController::GetInstance()->SwitchView("CharaScenarioMainView");
}

}  // namespace

bool CharaScenarioState::OnEnter() {
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
  ShowList();
  if (auto footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::World);
  return false;
}

// --- A row ---

void StoryItem::ItemCreate(const engine::Value& data) {
  Object()->SetActive(true);
  _AddIcon();
  // The row needs a real story here: its title and tutor_id are read at once, and OnClick goes on
  // using the same pointer.
  story = data.Or(std::shared_ptr<CharaStoryListItemData>());
  title->SetText(story->title);
  icon->ShowCharacter(story->tutor_id);
}

void StoryItem::OnClick() {
  if (story->state == CharaStoryListItemData::Open)
    DramaController::GetInstance()->StartScenario(story->event_id, [](int32_t, int32_t) { ShowList(); });
  else
    DialogController::Show("UI_Y03_1", Locale::Get("CHARA_STORY_OPEN_ERROR", "@LEVEL", story->req_level));
}

// --- The list ---

void CharaScenarioMainView::Init() {
  MainLineStageView::Init();
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  backgroundType = Background::BG01;
  footerOptions.showButton = true;
  for (const Thing& part : {_rewardPanel, _upBtn, _downBtn}) part->SetActive(false);
}

void CharaScenarioMainView::InitList() {
  const Thing pattern = _layout.Folder("STAGE");
  engine::Ref<StoryItem> row = pattern->AddComponent<StoryItem>();
  _PrepareRow(row, "BTN_YELLOW", "BTN_BLUE");
  _layout.Button("STAGE_BTN_YELLOW")->SetSprite(engine::Button::State::Normal, "DUNGEON_BTN_YELLOW");
  // Of the stage row's direct children just the button and the title are shown; the others stay in
  // the pattern, switched off.
  for (engine::SceneObject* part : pattern->Children())
    part->SetActive(part->Name() == "BUTTON" || part->Name() == "TXT_TITLE");
  row->title = _layout.Label("STAGE_TXT_TITLE");
  // Taking away a negative x moves the title 10 to the right, and the 24 moves it down: (0, 0)
  // becomes (10, -24).
  row->title->Object()->SetLocalPosition(row->title->Object()->LocalPosition() - engine::Vector3{-10, 24, 0});
  row->title->Object()->SetParent(pattern->Find("BUTTON"));
  CV::ShortcutExtensions::AddOutline(row->title, CV::ShortcutExtensions::ToColor("6c4206"));
  _MakeList(row, 730, 0);
}

void CharaScenarioMainView::Reset(const CV::ViewOptions&) {
  KOVA_Manager::Instance()->ViewDelete();
  HeaderManager::Instance()->ShowHeader();
  // Asked for here too, since the return from a scenario goes through ShowList and not through the
  // state's OnEnter.
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, false);
  // ShowList passes no stories, so they come from the running state. If its options lack
  // "LIST_DATA", a new CharaStoryListData takes their place, so there is no null pointer to read
  // from.
  const StateOptions& running = CV::GameStateController::GetInstance()->currentState()->stateOptions;
  const auto stories = running.Get("LIST_DATA", std::make_shared<CharaStoryListData>());
  _listPrefab->RefreshListWithData(stories->list_data, true);
}

void CharaScenarioMainView::OnEnter() {
  ViewController::GetInstance()->ShowBackground();
}

void CharaScenarioMainView::OnFocusIn() {
  _SetTitle(Locale::Get("CHARA_STORY_SELECT_TITLE"));
}

bool CharaScenarioMainView::OnBackButtonEvent() {
  ViewController::GetInstance()->SwitchView("CharaStoryInventoryView",
                                            CharaStoryInventoryView::PickerOptions());
  return true;
}
