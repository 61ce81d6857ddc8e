/*
 * Fills one bar from two sources: the progress of the current run, or the story or stage being
 * played. SetGrowthInfo and SetDramaInfo each set the labels, the strength group and the skip
 * button that the other changes, so the bar can switch between them in either order. The mode flag
 * they set also decides what the menu offers. Strength goes from UpdateEngery through
 * SetStrengthBar into a tween, and the colours are chosen when that tween completes.
 */
#include "screens/growth/round/GrowthHeaderView.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/CharaStoryData.h"
#include "data/stages/FloorInfo.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "screens/growth/round/RunDialogs.h"
#include "story/view/DramaView.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Ref;
using engine::SpriteWidget;
using Growth::GrowthController;
using State = IGameState::State;

DESCRIBE(GrowthHeaderView, BaseView)

void GrowthHeaderView::OnLoad() {
  autoCreateCollider = isOpaqueFullscreen = false;
}

void GrowthHeaderView::Init() {
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup("UI_CHeader", "UI_C05");
  layout->ParseWidgetType();
  layout->AddIsGOFolderName(CV::Pivot::ScreenCenter, {"HEADER", "HEADER_STRENGTH", "HEADER_CHAPTER"});
  PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*layout, Object());
  auto layer = [&widgets](const std::string& name) { return widgets.Item("UI_CHeader/" + name); };
  _chapterTxt = layer("WORLD@TXT")->uiLabel;
  _storyTxt = layer("QUEST@TXT")->uiLabel;
  _chapterLabel1 = layer("HEADER_CHAPTER_TXT_CURRENT")->uiLabel;
  _chapterLabel2 = layer("HEADER_CHAPTER_TXT_TOTALTURN")->uiLabel;
  _chapterLabelTurn = layer("HEADER_CHAPTER_TXT_LABEL")->uiLabel;
  _strengthTxt = layer("HEADER_STRENGTH_TXT_CURRENT")->uiLabel;
  _strengthLabel = layer("HEADER_STRENGTH_TXT_LABEL")->uiLabel;
  _strengthBar = layer("HEADER_STRENGTH_IMG_BAR")->uiSprite;
  _strengthGroup = widgets.Item("HEADER_STRENGTH")->Object();
  _skipBtn = layer("BTN_HENSEI")->uiButton;
  // OnClickButton tells the buttons apart by object name, so this name and the one of the setting
  // button must match the strings there.
  _skipBtn->Object()->SetName("BTN_SKIP");
  CV::ShortcutExtensions::SetLocalizedText(layer("BTN_HENSEI")->uiLabel, "STORY_SKIP");
  _settingBtn = layer("BTNR_SETTING")->uiButton;
  _settingBtn->Object()->SetName("BTNR_SETTING");
  _settingBtn->Object()->SetParent(
      engine::SceneObject::Create("BTN_SETTING", widgets.Item("HEADER")->Object()));

  _strengthBar->SetFillDirection(engine::SpriteShape::Direction::Horizontal);
  _chapterTxt->SetEffect(engine::TextStyle::Effect::Outline8);
  _chapterTxt->SetEffectDistance({2, 2});
  _chapterTxt->SetEffectColor({0.2734375f, 0.2734375f, 0.2734375f, 1});
}

void GrowthHeaderView::Reset(const CV::ViewOptions&) {
  SetGrowthInfo();
}

void GrowthHeaderView::OnGrowthViewEnter() {
  // The old count is tested: only an entry that finds it at 0 shows and refills the bar, while
  // later ones just raise it.
  if (_viewCount++ > 0) return;
  SetActive(true);
  SetGrowthInfo();
}

void GrowthHeaderView::OnGrowthViewExit() {
  --_viewCount;
  SetActive(false);
}

// --- In a run ---

void GrowthHeaderView::SetGrowthInfo() {
  is_drama_mode = false;
  // Emptied first, so that without a run, or with an unknown story, no text from an earlier use
  // remains.
  for (const Label& label : {_chapterTxt, _storyTxt, _chapterLabel1, _chapterLabel2, _strengthTxt})
    label->SetText("");
  _chapterLabelTurn->SetText(Locale::Get("UI_CHeader_11"));
  _strengthLabel->SetText(Locale::Get("UI_CHeader_13"));
  _strengthGroup->SetActive(true);
  _skipBtn->Object()->SetActive(false);  // a skip would always choose the first ending
  EnableBtn(true);

  const auto run = GrowthController::GetInstance()->GetProgress();
  if (!run) return;
  SetRound(run->GetDisplayCurrentChapter(), run->GetDisplayCurrentRound(), run->GetDisplayMaxRound());
  if (const auto story = Growth::GrowthInfoController::GetInstance()->GetStory(run->currentStoryId))
    _storyTxt->SetText(story->storyName);
  UpdateEngery();
}

void GrowthHeaderView::UpdateEngery() {
  auto controller = GrowthController::GetInstance();
  const auto run = controller->GetProgress();
  if (!run) return;
  // headerBarAnimation counts the animated updates still due, and each call uses up one. At 2,
  // this call animates and leaves 1; at 0 the bar jumps straight to its value.
  const bool hasChanged = controller->headerBarAnimation > 0;
  if (hasChanged) --controller->headerBarAnimation;
  SetStrengthBar(run->littleHero->currentEnergy, run->littleHero->maxEnergy, hasChanged);
}

// The first small label holds the round and the second its maximum: chapter 2, round 3 of 10 puts
// 2 into the chapter text and shows "3" and "/10". Over a story the first label holds a world id
// or a story's place instead.
void GrowthHeaderView::SetRound(int32_t chapter, int32_t round, int32_t maxRound) {
  _chapterTxt->SetText(Locale::Get("UI_CHeader_10", "@NUM", chapter));
  _chapterLabel1->SetText(std::to_string(round));
  _chapterLabel2->SetText("/" + std::to_string(maxRound));
}

void GrowthHeaderView::PlayChangeRound() {
  CV::TransitionShortcutExtensions::Scale(_chapterLabel1->Object(), 2.2f, 1, 0.7f);
}

void GrowthHeaderView::SetStrengthBar(int32_t current, int32_t maximum, bool animated) {
  _strengthTxt->SetText(std::to_string(current) + "%");
  // An earlier fill that is still running would pull the bar towards its old value.
  if (_filling) _filling->Kill();
  // The lower limit of 1 avoids a division by zero when the maximum is 0.
  const float share = static_cast<float>(current) / static_cast<float>(std::max(maximum, 1));
  _filling =
      engine::Tween::To(_strengthBar, &SpriteWidget::FillAmount, &SpriteWidget::SetFillAmount, share, 0.2)
          ->OnComplete({this, [this, current, maximum] { _ColorStrength(current, maximum); }});
  // The unanimated case finishes the same tween at once, so both cases share one path for the fill
  // and the colours.
  if (!animated) _filling->Complete();
}

void GrowthHeaderView::_ColorStrength(int32_t current, int32_t maximum) {
  // Compares in whole numbers: spent is below 30 % of the maximum, tired from there to below 50 %.
  // With a maximum of 100, 29 gives 290 < 300 and is spent, 30 to 49 are tired, and 50 is neither.
  // The spent bar has its own sprite but keeps the white text; only the tired one gets the other
  // text colour.
  const bool isSpent = 10 * current < 3 * maximum, isTired = !isSpent && 2 * current < maximum;
  _strengthBar->SetSprite(std::string("HEADER_STRENGTH_IMG_BAR") + (isSpent ? "_2" : isTired ? "_1" : ""));
  for (const Label& label : {_strengthTxt, _strengthLabel})
    label->SetColor(CV::ShortcutExtensions::ToColor(isTired ? "573120" : "FFFFFF"));
}

// --- Over a story ---

void GrowthHeaderView::SetDramaInfo() {
  is_drama_mode = true;
  const auto& running = CV::GameStateController::GetInstance()->currentState();
  // A character's story brings its list in the state's options. The empty list as default lets
  // _ShowCharacterStory run without one and blank its labels.
  if (running->state == State::CharaScenarioState)
    _ShowCharacterStory(*running->stateOptions.Get("LIST_DATA", std::make_shared<CharaStoryListData>()));
  else
    _ShowFloor(GameEnterLogic::GetInstance()->GetCurrentFloorInfo());
  _chapterLabel2->SetText("");
  _chapterLabelTurn->SetText("");
  _strengthGroup->SetActive(false);
  _skipBtn->Object()->SetActive(true);
  SetSettingButton(true);
  EnableBtn(true);
}

void GrowthHeaderView::_ShowFloor(const std::shared_ptr<FloorInfo>& floor) {
  // Without a floor there is no world either, and all three labels become empty. A floor whose
  // world is unknown still shows its own name.
  const auto world = floor ? Growth::GrowthInfoController::GetInstance()->GetWorld(floor->worldID) : nullptr;
  _storyTxt->SetText(floor ? floor->name : "");
  _chapterTxt->SetText(world ? world->name : "");
  _chapterLabel1->SetText(world ? std::to_string(world->world_id) : "");
}

// Its number is its place in the list of the character's stories.
void GrowthHeaderView::_ShowCharacterStory(const CharaStoryListData& stories) {
  const auto story = std::ranges::find(stories.list_data, DramaController::GetInstance()->eventId(),
                                       &CharaStoryListItemData::event_id);
  // The iterator may be read only if the running event was found; otherwise every label is
  // blanked. The place counts from 1, so the third entry, at index 2, shows "3".
  const bool isListed = story != stories.list_data.end();
  const auto character =
      isListed ? CardInfoController::GetInstance()->GetCardInfoWithId((*story)->tutor_id) : nullptr;
  _storyTxt->SetText(isListed ? (*story)->title : "");
  _chapterTxt->SetText(character ? character->name() : "");
  _chapterLabel1->SetText(isListed ? std::to_string(story - stories.list_data.begin() + 1) : "");
}

// --- Buttons ---

void GrowthHeaderView::EnableBtn(bool enabled) {
  _skipBtn->SetEnabled(enabled);
  _settingBtn->SetEnabled(enabled);
}

void GrowthHeaderView::OnClickButton(Ref<engine::SceneObject> button) {
  if (button->Name() == "BTNR_SETTING") _ShowMenu();
  // The skip works only while a story is open.
  if (Ref<DramaView> story = DramaView::Open(); story && button->Name() == "BTN_SKIP") story->AskToSkip();
}

void GrowthHeaderView::_ShowMenu() {
  auto views = CV::ViewController::GetInstance();
  // Captured by value, as these actions run on a click, after _ShowMenu has returned. A refusal
  // changes nothing; a consent takes off the top view before the run is completed.
  auto giveUp = [views](bool isSure) {
    if (!isSure) return;
    views->PopView();
    GrowthController::GetInstance()->CompleteGame();
  };
  std::vector<RunDialogs::Line> lines;
  // Giving up and suspending belong to a run, so over a story the menu holds only the settings.
  if (!is_drama_mode)
    lines = {{"UI_C06_01", [giveUp] { RunDialogs::AskToGiveUp(giveUp); }},
             {"UI_C06_02", [] { RunDialogs::AskToSuspend(State::MyPageMainState); }}};
  lines.push_back({"UI_C06_03", [views] { views->PushView("SettingPreferenceView"); }});
  DialogController::Show(RunDialogs::MakeMenu(lines));
}
