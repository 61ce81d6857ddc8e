/*
 * Runs the home screen, with the player's favourite hero as a figure that speaks when tapped, the
 * missions button and the ways to other pages. Init builds the fixed parts; Reset registers for
 * changes of the profile and shows the hero. OnEnter then leaves the lead to a tutorial or begins
 * the login actions, after which a routine follows the program's options. OnLeave and Cleanup take
 * back the observer, the login actions, the background and the figure.
 */
#include "screens/menu/home/MyPageMainView.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "data/cards/Card.h"
#include "data/game/GameConst.h"
#include "data/player/UserProfile.h"
#include "debug/DirectToFloor.h"
#include "debug/DirectToScreen.h"
#include "debug/DirectToStory.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "foundation/time/DateTime.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/tutorial/Tutorial_HeroSelectContents.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"

using Common::Locale;
using CV::ViewController;
using engine::Ease;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using LocalPlayer::Profile;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(MyPageMainView, BaseView)

namespace {

// OnClickButton compares object names with these. The mission button's name still fits after
// SheepMissionBtn has replaced it, because the sheep takes the name over.
constexpr const char *MissionButton = "3_ui_00_00/MP_MISSION_BTN_MISSION_00",
                     *WorldButton = "3_ui_00_00/MP_BTNR_WORLD", *TeamButton = "3_ui_00_00/BTN_HENSEI",
                     *ShopButton = "3_ui_00_00/MP_BTNR_ORGANIZATION_GACHA",
                     *HeroButton = "CHARACTER_BASE_BUTTON";
constexpr const char* Room = "MP_BG_00";
constexpr float HeroScale = 1.2f, SheepSeconds = 0.3f;

}  // namespace

// ---- The layout

void MyPageMainView::Init() {
  headerComponent = footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Top;
  titleBarOptions = {.title = "マイページ", .showBackButton = false};
  backgroundType = Background::BG01;
  _main_atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/3_ui_00_00");

  ScreenLayout layout("3_ui_00_00");
  layout.Drop({Room});  // the background shows it
  layout.Build(Object());
  for (const char* round : {"MP_BTNR_WORLD", "MP_BTNR_ORGANIZATION_GACHA"})
    layout.Layer(round)->GetComponent<engine::TouchArea>()->SetShape(engine::TouchArea::Shape::Box);
  // Its sprite is switched off, but the object stays as the parent of the hero's figure.
  layout["CHARA_BASE"]->uiSprite->SetEnabled(false);
  _spain_root = layout.Layer("CHARA_BASE");
  _BuildHeroArea();

  _sheepMissionBtn = SheepMissionBtn::InPlaceOf(layout["MP_MISSION_BTN_MISSION_00"]->uiButton);
}

// Behind all buttons.
void MyPageMainView::_BuildHeroArea() {
  Part area = SceneObject::Create(HeroButton, Object());
  area->SetLayer(SymbolicConstant::UI2DLayer);
  Ref<engine::Widget> widget = area->AddComponent<engine::Widget>();
  widget->SetSize(540, 757);
  widget->SetDepth(-1);
  // Nothing is drawn here. The area takes taps on the hero, which OnClickButton knows by the name
  // HeroButton and answers with a voice.
  area->AddComponent<engine::TouchArea>();
  area->AddComponent<engine::Button>();
}

// ---- Each visit

void MyPageMainView::Reset(const CV::ViewOptions&) {
  using enum CV::MNotificationIndex;
  for (CV::MNotificationIndex change : {LocalProfile_Updated, LocalProfile_Changed})
    CV::MNotificationController::GetInstance()->RegisterObserver(this, change);
  _UpdateSheep();
  ShowHero();
}

void MyPageMainView::ShowHero() {
  SpineMonsterPosition::Load();  // tells how large he stands
  // A profile without a favourite leaves the figure as it is. The card's scale is multiplied by
  // HeroScale, so 0.5 becomes 0.6.
  if (std::shared_ptr<Card> hero = Profile().GetMyPageHero())
    _spine.Show(*hero,
                {.parent = _spain_root,
                 .sortingOrder = ConstValue::MyPageSpainRootSortOrder,
                 .place = engine::Vector3{},
                 .scale = SpineMonsterPosition::GetOffset(hero->monsterId())->GetCardScale().x * HeroScale});
}

void MyPageMainView::OnEnter() {
  ViewController::GetInstance()->SetUIAtlasBG(_main_atlas, Room);
  using enum CharaVoiceId;
  // The list is made anew on entering because its sixth voice, the greeting, depends on the hour.
  // PlayCharaVoice draws from it.
  _charaVoiceIdList = {VO_Mypage_01, VO_Mypage_02, VO_Mypage_03,
                       VO_Mypage_04, VO_Mypage_05, GreetingAt(UnixTime::FromUnixTime(UnixTime::Now()).hour)};
  TutorialController* tutorial = TutorialController::GetInstance();
  // While a tutorial starts or runs, neither the login actions nor the program's options follow.
  if (tutorial->CheckStartTutorial() || tutorial->IsAnyRunning()) return;  // its step leads
  tutorial->ReportMissedEnd();
  // Begin has to come before the routine, which waits for the login actions to end and could
  // otherwise find none running.
  _loginActions.Begin();
  StartRoutine(_GoOnAsAsked());
}

Ref<SceneObject> MyPageMainView::AskForFirstHero(const engine::Action<int32_t>& onChosen) {
  using Choice = Tutorial_HeroSelectContents;
  Ref<KOVA_DialogBase> dialog =
      KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_H04_12"), Locale::Get("FIRST_HERO_SELECT"),
                                           CV::ResourceManager::GetInstance()->Load("HeroSelectContents"));
  // The choice is copied into the contents and into two buttons. The flag is shared through a
  // pointer, so that all three copies see the first choice; a plain bool would be separate in each
  // copy.
  auto choose = [dialog, onChosen, isChosen = std::make_shared<bool>()](int32_t heroId) {
    if (std::exchange(*isChosen, true)) return;  // by another finger
    dialog->PopOut();
    onChosen(heroId);
  };
  dialog->GetContents()->GetComponent<Choice>()->SetUp(choose);
  dialog->SetUpDialog([choose] { choose(Choice::HERO_MAN); }, {}, [choose] { choose(Choice::HERO_WOMAN); });
  dialog->SetUpDialogButtonText(Locale::Get("FIRST_HERO_MEN"), Locale::Get("FIRST_HERO_WOMEN"), "");
  dialog->HighlightButtons(true, true);
  dialog->CloseButtonActive(false);
  return dialog->Object();
}

// By the options of the program.
Routine MyPageMainView::_GoOnAsAsked() {
  co_await engine::Until({this, [this] { return IsReady() && !_loginActions.IsRunning(); }});
  DirectToFloor::EnterIfAsked();
  DirectToScreen::OpenIfAsked();
  DirectToStory::PlayIfAsked();
}

void MyPageMainView::OnLeave() {
  _loginActions.End();
  // This ends the registrations made in Reset, so changes of the profile no longer reach the sheep
  // once the screen is left.
  CV::MNotificationController::GetInstance()->UnregisterObserver(GetIdentity());
  _sheepMissionBtn->SetAnimation(false);
}

void MyPageMainView::Cleanup() {
  ViewController::GetInstance()->SetUIAtlasBG(nullptr, Room);
  _spine.GiveBack();
}

Routine MyPageMainView::OnTransitionIn() {
  Motion::Scale(_sheepMissionBtn->Object(), 0, 1, SheepSeconds, {.ease = Ease::OutBack});
  co_await engine::Seconds(SheepSeconds);
  co_await BaseView::OnTransitionIn();
}

Routine MyPageMainView::OnTransitionOut() {
  Motion::ScaleTo(_sheepMissionBtn->Object(), 0, SheepSeconds, {.ease = Ease::InBack});
  _spine.FadeOut();
  // Half a second covers the sheep's 0.3 seconds of shrinking before the base goes on.
  co_await engine::Seconds(0.5);
  co_await BaseView::OnTransitionOut();
}

// ---- The hero

CharaVoiceId MyPageMainView::GreetingAt(int32_t hour) {
  // Night runs over midnight, so it is tested with an or: 20 to 4 is night, 5 to 10 is morning,
  // and 11 to 19 takes VO_Evening.
  if (hour < 5 || hour >= 20) return CharaVoiceId::VO_Night;
  return hour <= 10 ? CharaVoiceId::VO_Morning : CharaVoiceId::VO_Evening;
}

void MyPageMainView::PlayCharaVoice() {
  if (std::shared_ptr<Card> hero = Profile().GetMyPageHero())
    SoundManager::GetInstance()->PlayRandomCharaVoice(hero->monsterId(), _charaVoiceIdList);
}

// ---- The buttons

void MyPageMainView::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  _UpdateSheep();
}

void MyPageMainView::_UpdateSheep() {
  // Both Reset and a notification come here, so the sheep follows the count while the screen is
  // open.
  _sheepMissionBtn->SetStatus(Profile().newClaimableMissionCount());
  _sheepMissionBtn->SetAnimation(true);
}

void MyPageMainView::OnClickButton(Part button) {
  // The mission list is asked for first, and its view opens from the callback. A name that is not
  // listed here does nothing.
  const std::string& name = button->Name();
  if (name == MissionButton)
    UserMissionLogic::GetInstance()->GetMissionList([] { KOVAState::Open("MissionView"); });
  else if (name == HeroButton)
    PlayCharaVoice();
  else if (name == WorldButton)
    FooterView::Get()->GotoAdventure();
  else if (name == TeamButton)
    FooterView::Get()->GotoTeamPage("MyPageGotoTeamEdit");
  else if (name == ShopButton)
    FooterView::Get()->GotoGachaPage();
}
