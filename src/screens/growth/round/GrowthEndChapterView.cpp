/*
 * Builds the page once in Init, fills it from the current run in Reset and reveals it part by part
 * in OnTransitionIn. Reset has to come before the transition, which counts up to the two totals
 * stored there and fades in the rows left active there. A click goes from the page to the row that
 * holds the button, and the row passes its stored chapter id to GrowthController. The badge button
 * at the end takes no part in this and finds its own parts by child name.
 */
#include "screens/growth/round/GrowthEndChapterView.h"

#include "app/BackGroundController.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "render2d/screen/ColorLayer.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using engine::Seconds;
using engine::Widget;
using Growth::GrowthController;
using Motion = CV::TransitionShortcutExtensions;
using ChapterOption = GrowthEndChapterView::ChapterOption;

DESCRIBE(GrowthEndChapterView, BaseView)
DESCRIBE(ChapterOption, engine::Component)
DESCRIBE(GrowthEndChapterButton, engine::Component)

namespace {

constexpr double CountSeconds = 0.75;
constexpr float ChapterFadeSeconds = 0.5f, QuickSeconds = 0.3f, OffScreen = 640;

}  // namespace

void ChapterOption::SetUp(const Growth::GrowthChapterInfo& info) {
  _chapterId = info.chapterId;
  name->SetText(info.chapterName);
}

void ChapterOption::OnClick() const {
  GrowthController::GetInstance()->SelectChapter(_chapterId);
}

void GrowthEndChapterView::Init() {
  headerComponent = footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  _layout = ScreenLayout("UI_C17");
  _layout.Build(Object(), {"BG", "NAME", "CHAPTER", "EXP", "TOTAL", "LIST"});
  // These folders get a widget so that OnTransitionIn can set their alpha. EXP and TOTAL slide in
  // instead and need none.
  for (const char* folder : {"BG", "NAME", "CHAPTER"}) _layout.Layer(folder)->AddComponent<Widget>();

  const PsdUIRectInfo& first = _layout.Rect("LIST_REF_1");
  // The layout marks only the first two rows; their distance gives the step for all four. The
  // button already lies at the first mark within its row, so the rows themselves are offset by 0,
  // 1, 2 and 3 steps.
  const engine::Vector3 step = _layout.Place("LIST_REF_2") - first.GetPos(0);
  for (float i = 0; Ref<ChapterOption> & option : _optionList) {
    Ref<SceneObject> row = SceneObject::Create("OPTION", _layout.Layer("LIST"));
    row->SetLayer(Object()->Layer());
    row->AddComponent<Widget>();
    Ref<SceneObject> button = CV::SharedComponents::ShareGameObject(
        row, first, "BTN_CHAPTER", DialogButton::ButtonType::Menu, "", false);
    button->GetComponent<Widget>()->SetWidth(static_cast<int>(first.width()));
    row->SetLocalPosition(step * i++);
    option = row->AddComponent<ChapterOption>();
    option->name = button->GetComponentBelow<engine::Label>();
    // Without this component no localized string competes with the chapter name that SetUp writes.
    engine::Destroy(option->name->Object()->GetComponent<engine::LocalizedText>());
  }
}

// Needs a run in progress, because its progress is read without a check. A missing story or
// chapter is tolerated: the picture stays as it is, or the name is empty.
void GrowthEndChapterView::Reset(const CV::ViewOptions&) {
  const auto run = GrowthController::GetInstance()->GetProgress();
  auto infos = Growth::GrowthInfoController::GetInstance();
  if (const auto story = infos->GetStory(run->currentStoryId))
    BackGroundController::GetInstance()->SetStationaryUseStoryBG(_layout["BG_IMG"]->uiSprite,
                                                                 story->backGround());
  const auto chapter = infos->GetChapter(run->currentChapterId);
  SetStory(chapter ? chapter->chapterName : "");
  // Integer division counts the full chapters before the current round: rounds 1 to
  // MaxRoundPerChapter give 0, and the round after them gives 1. The number is thus that of the
  // finished chapter once the run stands on the first round of the next.
  SetChapter((run->GetCurrentRound() - 1) / Game::Growth::MaxRoundPerChapter);
  // Both totals are stored as well as shown, because the transition sets the labels back and
  // counts up to them.
  SetCurrentExp(_skillsOfChapter = run->totalSkillUnlockedForLastChapter());
  SetAccumulatedExp(_skillsOfRun = static_cast<int32_t>(run->GetUnlockedPassiveSkills().size()));

  const auto chapters = GrowthController::GetInstance()->GetCurrentAvailableChapters();
  // Rows are filled from the front and the rest switched off, so the active rows come first.
  // OnTransitionIn relies on this when it stops at the first inactive one.
  for (size_t i = 0; i < _optionList.size(); ++i) {
    _optionList[i]->Object()->SetActive(i < chapters.size());
    if (i < chapters.size()) _optionList[i]->SetUp(*chapters[i]);
  }
}

void GrowthEndChapterView::SetChapter(int32_t number) {
  _layout.Label("CHAPTER_TXT")->SetText(Locale::Get("UI_C17_4", "@NUM", Locale::GetWord(number)));
}

void GrowthEndChapterView::OnClickButton(Ref<SceneObject> button) {
  // The option sits on the row, one level above the button. Clicks during the exit are dropped, so
  // no further chapter is chosen then.
  if (button->Name() == "BTN_CHAPTER" && !_InternalIsInExitingStates())
    button->Parent()->GetComponent<ChapterOption>()->OnClick();
}

// The hero stands on the book.
void GrowthEndChapterView::OnLateUpdate() {
  _hero.figure().KeepInFrontOf(*_layout["NAME_BOOK"]->uiSprite);
}

engine::Routine GrowthEndChapterView::OnTransitionIn() {
  auto fadeIn = [](const Ref<SceneObject>& part, float seconds) {
    Motion::Fade(part, 0, 1, seconds)->SetEase(engine::Ease::Linear);
  };
  CV::ViewController::GetInstance()->HideBackground();
  // Everything that appears later is first made transparent or moved off screen, before the first
  // wait, so that it does not show early.
  for (const char* part : {"NAME", "CHAPTER", "LIST_NEXT"})
    _layout.Layer(part)->GetComponent<Widget>()->SetAlpha(0);
  for (const Ref<ChapterOption>& option : _optionList) option->Object()->GetComponent<Widget>()->SetAlpha(0);
  _layout.Layer("EXP")->SetLocalPosition({OffScreen, 0, 0});
  _layout.Layer("TOTAL")->SetLocalPosition({-OffScreen, 0, 0});

  fadeIn(_layout.Layer("BG"), ChapterFadeSeconds);
  co_await Seconds(ChapterFadeSeconds);
  fadeIn(_layout.Layer("CHAPTER"), ChapterFadeSeconds);
  // Shorter than the fade it follows, so the name starts to appear while the chapter is still
  // fading in.
  co_await Seconds(QuickSeconds);
  fadeIn(_layout.Layer("NAME"), ChapterFadeSeconds);
  _hero.Show(GrowthController::GetInstance()->GetProgress()->littleHero->monsterId, Object(),
             _layout.Rect("REF_HERO"), 0);
  co_await Seconds(ChapterFadeSeconds);

  for (const char* bar : {"EXP", "TOTAL"}) engine::Tween::MoveX(_layout.Layer(bar), 0, QuickSeconds);
  StartRoutine(_Count(&GrowthEndChapterView::SetCurrentExp, 0, _skillsOfChapter));
  // The total starts without this chapter's skills and gains them in the second count. With 12
  // skills in the run and 5 from the chapter, the first count goes from 0 to 5 while the total
  // stands at 7, then the total goes from 7 to 12.
  SetAccumulatedExp(_skillsOfRun - _skillsOfChapter);
  co_await Seconds(CountSeconds);
  StartRoutine(
      _Count(&GrowthEndChapterView::SetAccumulatedExp, _skillsOfRun - _skillsOfChapter, _skillsOfRun));
  co_await Seconds(CountSeconds);

  fadeIn(_layout.Layer("LIST_NEXT"), QuickSeconds);
  for (const Ref<ChapterOption>& option : _optionList) {
    if (!option->Object()->Active()) break;
    fadeIn(option->Object(), QuickSeconds);
    co_await Seconds(QuickSeconds);
  }
}

engine::Routine GrowthEndChapterView::_Count(void (GrowthEndChapterView::*show)(int32_t), int32_t from,
                                             int32_t to) {
  // Each step lasts 0.75 / 47, about 0.016 s, and plays the sound even if the number stays the
  // same. Multiplying before dividing spreads small differences: from 7 to 12, step 10 shows 7 +
  // 50 / 47 = 8 and step 46 shows 7 + 230 / 47 = 11. The end value comes only from the call after
  // the loop.
  constexpr int32_t Steps = 47;
  for (int32_t step = 0; step < Steps; ++step) {
    (this->*show)(from + step * (to - from) / Steps);
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2020);
    co_await Seconds(CountSeconds / Steps);
  }
  (this->*show)(to);
}

engine::Routine GrowthEndChapterView::OnTransitionOut() {
  ColorLayer::SetOnTop();
  ColorLayer::Fade({0, 0, 0, 1}, ChapterFadeSeconds);
  co_await Seconds(ChapterFadeSeconds);
  // The black cover lies on top of everything, so it is made transparent again once the fade is
  // over.
  ColorLayer::SetColor({0, 0, 0, 0});
}

// --- The button with a badge ---

void GrowthEndChapterButton::OnCreated() {
  _specialGroup = Object()->Find("LIMITED");
  _specialLabel = _specialGroup->Find("TXT_LABEL")->GetComponent<engine::Label>();
  _button = Object()->Find("BTN_NEXTCHAPTER")->GetComponent<engine::Button>();
  _buttonName = _button->Object()->Find("Label")->GetComponent<engine::Label>();
}

void GrowthEndChapterButton::SetButtonAction(engine::Action<> action) {
  // Clearing first keeps a reused button from also running its earlier action.
  _button->onClick.Clear();
  _button->onClick.Add(std::move(action));
}
