/*
 * Runs the screen on which a raising run is chosen, continued or given up. Init builds the
 * carousel, its books and the page dots once, and Reset fills them from the open stories or from
 * the suspended run. The carousel then calls back to fill a book, to restyle the books as they
 * move and to show the centred story when they rest. Much of this hangs on isProgressExist, which
 * Reset reads before it fills anything. Giving up clears the run between the two transitions and
 * passes through Reset again.
 */
#include "screens/growth/stories/BredStoryView.h"

#include <algorithm>

#include "app/StoreDataController.h"
#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/scene/Time.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "growth/run/ServerRuns.h"
#include "screens/growth/round/RunDialogs.h"
#include "screens/growth/stories/StoryItem.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/Carousel.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using engine::Widget;
using Growth::GrowthController;
using Growth::GrowthInfoController;
using Motion = CV::TransitionShortcutExtensions;
using State = IGameState::State;

DESCRIBE(BredStoryView, BaseView)

namespace {

constexpr float AnimationSeconds = 0.5f;
constexpr int MostDots = 10;
constexpr int BackdropDepth = -20;  // behind the farthest book

}  // namespace

// ---- The layout

void BredStoryView::Init() {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions = {.title = Locale::Get("UI_A05_1")};
  Object()->GetComponent<engine::TouchArea>()->SetBox({0, 100}, {640, 568});
  _layout = ScreenLayout("UI_C01");
  _layout.Build(Object(), {"GROWTH", "GROWTH_PAGE", "GROWTH_SCHOOL", "GROWTH_SCHOOL_COMMON",
                           "GROWTH_SCHOOL_COMMON_NORMALINFO", "GROWTH_SCHOOL_COMMON_PAUSEINFO"});
  CV::ShortcutExtensions::CreateSprite(
      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/GrowthYard"), "YARD", {})
      ->SetDepth(BackdropDepth);
  _BuildCarousel();
  _BuildPageDots();
  UpdateUIEventHandler();
  _sheepMissionBtn = SheepMissionBtn::InPlaceOf(_layout["GROWTH_BTN_MISSION"]->uiButton);
}

void BredStoryView::_BuildCarousel() {
  const PsdUIRectInfo &middle = _layout.Rect("GROWTH_REF_MIDDLE"), &right = _layout.Rect("GROWTH_REF_RIGHT");
  const Thing strip = _layout.Layer("GROWTH_SCHOOL"), pattern = _layout.Layer("GROWTH_SCHOOL_COMMON");
  strip->SetLocalPosition(middle.GetPos(0));
  // Building comes before copying, so that the copies need no Build of their own. The last
  // argument is the size of a side book against the middle one: heights of 300 and 400 would give
  // 0.75.
  pattern->AddComponent<StoryItem>()->Build(this, _layout, middle.GetPos(0),
                                            right.height() / middle.height());

  _carousel = strip->AddComponent<Carousel>();
  Carousel::Cards books;
  // The pattern itself takes the slot at index Aside, and the other slots get copies of it.
  for (Thing& book : books) book = &book == &books[Carousel::Aside] ? pattern : pattern->Copy(strip);
  // A book's frame is a button with its own touches, so drags are taken there as well as on the
  // screen behind.
  for (const Thing& book : books) _carousel->TakeDragsOn(book->GetComponent<StoryItem>()->baseSpr->Object());
  _carousel->TakeDragsOn(Object());
  _carousel->SetUp(books, right.x - middle.x);
  _carousel->onFill = {this, &BredStoryView::_FillItem};
  _carousel->onMove = {this, &BredStoryView::_UpdateItems};
  _carousel->onRest = {this, &BredStoryView::_ShowCentredStory};
}

void BredStoryView::_BuildPageDots() {
  _pageGroup = _layout.Layer("GROWTH_PAGE");
  _pageGroup->AddComponent<Widget>();
  // The layout has one inactive dot, and copies bring the list to ten. All of them stay for the
  // life of the screen, and _PlaceDots only shows or hides them.
  _dotList = {_layout.Layer("GROWTH_PAGE_INACTIVE")};
  while (_dotList.size() < MostDots) _dotList.push_back(_dotList.front()->Copy(_pageGroup));
}

const PsdUIInfoGroup& BredStoryView::GetSchoolUIInfo() {
  // Loaded at first use and then kept, so the reference stays good as long as the view does.
  if (!_infoGroupSchool) _infoGroupSchool = PsdUIInfoLoader::LoadUIInfoGroup("School");
  return *_infoGroupSchool;
}

Ref<BredStoryView::StoryItem> BredStoryView::_Item(int offset) const {
  return _carousel->Card(offset)->GetComponent<StoryItem>();
}

// ---- Each visit

void BredStoryView::Reset(const CV::ViewOptions& options) {
  TutorialController::GetInstance()->CheckFirstLoginSyncProgress();
  GrowthInfoController::GetInstance()->UpdateStoryEventBonusDetail();
  const auto notifications = CV::MNotificationController::GetInstance();
  // GiveUpGrowth calls Reset with no OnLeave before it, so an earlier registration is taken back
  // first.
  notifications->UnregisterObserver(this);
  notifications->RegisterObserver(this, CV::MNotificationIndex::LocalProfile_Updated);
  // Comes before the two calls below, since the tickets, the books and the dots all depend on it.
  isProgressExist = GrowthController::GetInstance()->IsGrowthProgressExist();
  _ShowProfile();
  _SetupStories(options);
}

void BredStoryView::_SetupStories(const CV::ViewOptions& options) {
  // A book's index on the carousel is an index into this list, so it has to be renewed before the
  // carousel shows anything.
  _storyIds = GrowthInfoController::GetInstance()->GetAvailableStoryIds();
  int centred = 0;
  if (options["TARGET"]) {
    const auto target = options.Get<int32_t>("TARGET");
    // A target that isn't open is only logged, and the first story stands in the middle instead.
    if (const auto found = std::ranges::find(_storyIds, target); found != _storyIds.end())
      centred = static_cast<int>(found - _storyIds.begin());
    else
      Debug::Log("No Available Story with ID: " + std::to_string(target));
  }
  // A suspended run is a single book at index 0. _FillItem then hands over null and never looks
  // into the story ids.
  if (isProgressExist)
    _carousel->Show(1, 0);
  else
    _carousel->Show(static_cast<int>(_storyIds.size()), centred);
  // The dots go first, because _ShowCentredStory puts the active dot where one of them lies.
  _PlaceDots();
  _ShowCentredStory();
}

void BredStoryView::_FillItem(const Thing& item, int index) {
  item->GetComponent<StoryItem>()->SetUp(
      isProgressExist ? nullptr : GrowthInfoController::GetInstance()->GetStory(_storyIds[size_t(index)]));
}

void BredStoryView::_PlaceDots() {
  const int count = std::min(static_cast<int>(_storyIds.size()), MostDots);
  _pageGroup->SetActive(!isProgressExist && count > 1);
  const engine::Vector3 first = _layout.Place("GROWTH_PAGE_ACTIVE");
  const float pitch = _layout.Place("GROWTH_PAGE_REF_PAGE").x - first.x;
  for (int i = 0; const Thing& dot : _dotList) {
    // The row is centred on x = 0: three dots lie at -1, 0 and 1 times the pitch, and two at -0.5
    // and 0.5. Dots beyond the count are placed too, but hidden by the next line, which also moves
    // i on.
    dot->SetLocalPosition({pitch * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), first.y, 0});
    dot->SetActive(i++ < count);
  }
}

// The last dot stands for all further stories too.
void BredStoryView::_ShowCentredStory() {
  // With twelve stories, the one at index 11 is held to index 9, the tenth dot. The list has ten
  // entries even when fewer are shown, so the index stays inside it.
  _layout.Layer("GROWTH_PAGE_ACTIVE")
      ->SetLocalPosition(_dotList[size_t(std::min(_carousel->centred(), MostDots - 1))]->LocalPosition());
  // A hidden book may still hold an earlier story, so it is not asked. The run's book holds none,
  // and either way the end time is hidden.
  const auto story = _Item(0)->Object()->Active() ? _Item(0)->story() : nullptr;
  const bool ends = story && !story->interval().IsNoEndTime();
  _layout.Layer("GROWTH_ENDTIME")->SetActive(ends);
  if (ends)
    _layout.Label("GROWTH_ENDTIME")
        ->SetText(Locale::Get("UI_C01_8", "@TIME", story->interval().GetEventEndDisplayTimeString()));
}

void BredStoryView::_ShowProfile() {
  _sheepMissionBtn->SetStatus(LocalPlayer::Profile().newClaimableMissionCount());
  _sheepMissionBtn->SetAnimation(true);
  _ShowTickets();
}

void BredStoryView::_ShowTickets() {
  _layout.Label("GROWTH_TXT_TICKETS")
      ->SetText(
          isProgressExist ? "" : Locale::Get("UI_C01_TICKETS", "@NUM", Growth::ServerRuns::TicketsForNext()));
}

void BredStoryView::_UpdateItems() {
  for (int offset = -Carousel::Aside; offset <= Carousel::Aside; ++offset) _Item(offset)->UpdateItem();
}

// The view registers for the profile's update alone, so it needn't look at the index.
void BredStoryView::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  _ShowProfile();
}

void BredStoryView::OnUpdate() {
  _prevSec += engine::Time::Delta();
  if (_prevSec < 1) return;
  // Taking off one second, not setting to zero, keeps the remainder: 0.98 and a frame of 0.05 make
  // 1.03, and 0.03 counts towards the next second.
  _prevSec -= 1;
  _Item(0)->UpdateTimer();
  _ShowTickets();
}

void BredStoryView::OnLeave() {
  CV::MNotificationController::GetInstance()->UnregisterObserver(this);
  _sheepMissionBtn->SetAnimation(false);
}

// ---- What the player does

bool BredStoryView::OnBackButtonEvent() {
  CV::GameStateController::GetInstance()->RunState(State::AdventureMainState);
  return true;
}

void BredStoryView::OnClickButton(Thing button) {
  const std::string& name = button->Name();
  // Missions open with or without a run. The view changes only in the callback of the list's
  // request, and "BACK" names this screen for the return.
  if (name == "BTN_MISSION") {
    UserMissionLogic::GetInstance()->GetMissionList([] {
      CV::ViewController::GetInstance()->SwitchView("MissionMainView", {{"BACK", "BredStoryView"}});
    });
  } else if (GrowthController::GetInstance()->IsGrowthProgressExist()) {
    if (name == "BTNR_CONTINUE") _Continue();
    if (name == "BTNR_GIVEUP") _AskToGiveUp();
  }
}

void BredStoryView::_Continue() {
  const auto run = GrowthController::GetInstance()->GetProgress();
  // Two things can stop a run from going on: a story hash that the server's runs don't take, or a
  // story that is gone or closed. Both end in a message and leave the run as it is.
  if (!Growth::ServerRuns::Known().Takes(run->storyHash)) {
    DialogController::Show("UI_C01_12", "GROWTH_RUN_REPLACED");
    return;
  }
  const auto story = GrowthInfoController::GetInstance()->GetStory(run->currentStoryId);
  if (!story || !story->isAvailable()) {
    DialogController::Show("UI_C01_12", "UI_C01_11");
    return;
  }
  _Item(0)->Press();
  CV::GameStateController::GetInstance()->RunState(State::GrowthState);
}

void BredStoryView::_AskToGiveUp() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // The answer comes when the question has closed, so the view's readiness is checked then and not
  // when the question opens.
  auto onClosed = [this](bool isSure) {
    if (isSure && IsReady()) StartRoutine(GiveUpGrowth());
  };
  RunDialogs::AskToGiveUp({this, onClosed}, "UI_C01_9", "UI_C01_10");
}

// The server isn't told: it gives the ticket back at the next entry.
Routine BredStoryView::GiveUpGrowth() {
  struct : engine::Owner {
  } routine;  // the lock ends with it, however it ends
  TouchController::GetInstance()->DisableTouch(&routine);
  // The books fade out before the run is cleared, so the player doesn't see them change. Clearing
  // must in turn come before Reset, which asks whether a run exists. Its empty options name no
  // target, so the first story takes the middle.
  co_await OnTransitionOut();
  GrowthController::GetInstance()->CleanUpGrowthHero();
  StoreDataController::GetInstance()->ResetGrowthProgress();
  StoreDataController::GetInstance()->Flush();
  Reset({});
  co_await OnTransitionIn();
}

// ---- Ways in and out

Routine BredStoryView::OnTransitionIn() {
  // The two waits make up the whole half second: 0.2 s for the middle book's start, then 0.3 s for
  // the rest. The fades begun after the first wait take 0.25 s and so end within the second.
  constexpr float d = AnimationSeconds;
  const Ref<StoryItem> centred = _Item(0);
  const Thing others[] = {_carousel->Card(-1), _carousel->Card(1), _pageGroup};
  // The way out leaves the then centred book with a faded frame. That book may stand aside now,
  // where only its whole object is faded in, so its frame would stay invisible.
  for (int offset = -Carousel::Aside; offset <= Carousel::Aside; ++offset) _Item(offset)->ClearFades();
  // These fades start after the first wait. Without a zero alpha now, the side books and dots
  // would be seen in full for 0.2 s and then vanish.
  for (const Thing& other : others) other->GetComponent<Widget>()->SetAlpha(0);
  centred->baseSpr->SetAlpha(0);
  centred->infoPanelWidget->SetAlpha(0);
  _sheepMissionBtn->Object()->SetLocalScale({0, 0, 1});
  // The strip starts 30 units above its rest and slides down to it.
  _carousel->Object()->SetLocalPosition(_carousel->rest() + engine::Vector3{0, 30, 0});
  engine::Tween::MoveY(_carousel->Object(), _carousel->rest().y, d / 2);
  Motion::Fade(centred->Object(), 0, 1, d / 2);
  Motion::Fade(centred->baseSpr->Object(), 0, 1, d / 5, d / 2);
  Motion::Fade(centred->infoPanel, 0, 1, d / 2, d / 2);
  co_await engine::Seconds(d * 2 / 5);

  CV::TS_Transistion::ScaleIn(_sheepMissionBtn->Object(), d * 3 / 5);
  for (const Thing& other : others) Motion::Fade(other, 0, 1, d / 2);
  co_await engine::Seconds(d * 3 / 5);
}

Routine BredStoryView::OnTransitionOut() {
  constexpr float d = AnimationSeconds;
  const Ref<StoryItem> centred = _Item(0);
  CV::TS_Transistion::ScaleOut(_sheepMissionBtn->Object(), d * 3 / 5);
  for (const Thing& other : {_carousel->Card(-1), _carousel->Card(1), _pageGroup})
    Motion::Fade(other, 1, 0, d / 2);
  // This fade is given no starting value, unlike its neighbours. UpdateItem sets the panel's alpha
  // by distance, so a start at 1 could make a half-hidden panel flash up.
  Motion::FadeTo(centred->infoPanel, 0, d / 5);
  Motion::Fade(centred->baseSpr->Object(), 1, 0, d / 5);
  co_await engine::Seconds(d * 2 / 5);

  Motion::Fade(centred->Object(), 1, 0, d / 2);
  co_await engine::Seconds(d * 3 / 5);
}
