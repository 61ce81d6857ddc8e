/*
 * Lists the zones to show, hands them to the carousel by index, and keeps the cards and the
 * controls in step with the zone in the middle. Init builds the widgets, and Reset fills them
 * through _ResetContent. After that the carousel drives the map through its handlers: _FillCard
 * gives a card its zone, _UpdateFocus adjusts the cards as they move, and _OnRelease stores the
 * new centre and shows its controls. storyIndex links these steps and has to be settled before
 * _CentredZone is asked.
 */
#include "screens/adventure/map/AdventureMapView.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/stages/ZoneInfo.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/map/AdventureItem.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "screens/shop/ReceiveRewardView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/Carousel.h"

using engine::Ease;
using engine::Ref;
using engine::Tween;
using Game::ZoneType;

DESCRIBE(AdventureMapView, BaseView)

namespace {

// A transition has two such steps, one for the cards and one for the controls, and so takes half a
// second.
constexpr float HalfTransition = 0.25f;

// The centred zone's place in the list. It outlasts the screen, which a battle destroys.
engine::Global<int> storyIndex;

bool IsTutorial() {
  return TutorialController::GetInstance()->IsAnyRunning();
}

// The order of the types is the order of the cards. Normal and Event give at most one zone each:
// with two events and two bosses on display, the list has one event and both bosses.
std::vector<std::shared_ptr<ZoneInfo>> ZonesInOrder() {
  using enum ZoneType;
  const UserStageLogic* stages = UserStageLogic::GetInstance();
  std::vector<std::shared_ptr<ZoneInfo>> zones;
  for (const ZoneType type : {MainLine, Normal, Dungeon, Event, Boss, Other, Daily, Hell, Search}) {
    if (type != Normal && type != Event)
      std::ranges::copy(stages->GetAllDisplayableZonesWithType(type), std::back_inserter(zones));
    else if (auto first = stages->GetFirstDisplayableZoneWithType(type))
      zones.push_back(std::move(first));
  }
  return zones;
}

// Only name and type are set. In the flows it knows, the card's _SetupForTutorial writes its own
// name and picture over them.
std::shared_ptr<ZoneInfo> TutorialZone() {
  auto zone = std::make_shared<ZoneInfo>();
  zone->name = "Tutorial";
  zone->type = ZoneType::Normal;
  return zone;
}

}  // namespace

// ---- The layout

void AdventureMapView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  titleBarOptions = {.title = Common::Locale::Get("UI_D01_01"), .showBackButton = false};
  backgroundType = Background::BG01;
  Object()->GetComponent<engine::TouchArea>()->SetEnabled(false);

  // The layout comes first, since the controls and the carousel take their parts from it. The
  // controls also keep a pointer to it.
  _layout.Build("UI_D01", {"MAIN", "MAIN_BOSS", "COUNT_DOWN", "SCORE", "COLLECTION"}, Object());
  _layout.SetHeading(titleBarOptions.title);
  const auto backdrop = CV::ShortcutExtensions::CreateSprite(
      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("Adventure/sky"), "sky", {});
  backdrop->SetDepth(-1);
  _backdrop = backdrop->Object();
  _controls.Build(_layout);
  _BuildCarousel();
  UpdateUIEventHandler();
  _BuildMissionButton();
}

void AdventureMapView::_BuildCarousel() {
  const PsdUIRectInfo &middle = _layout.Rect("MAIN_BTNR_MAIN"), &right = _layout.Rect("REF_RIGHT");
  const Thing carousel = AdventureLayout::Gather("Carousel", Object(), {});
  carousel->GetComponent<engine::Widget>()->SetDepth(-1);
  carousel->AddComponent<engine::TouchArea>()->SetBox({0, 180}, {640, 477.12f});
  _storyPanel = AdventureLayout::Gather("Drag Panel", carousel, {});
  _storyPanel->SetLocalPosition(middle.GetPos(0));
  _carousel = _storyPanel->AddComponent<Carousel>();
  _carousel->TakeDragsOn(carousel);

  const Thing pattern = AdventureItem::MakePattern(_layout);
  Carousel::Cards cards;
  for (Thing& card : cards) {
    card = pattern->Copy(_storyPanel);
    const Ref<AdventureItem> item = card->AddComponent<AdventureItem>();
    // If the right-hand picture is 300 wide and the middle one 500, the ratio is 0.6.
    item->Init(this, right.width() / middle.width());
    // A swipe that begins on a card's picture has to turn the carousel too.
    _carousel->TakeDragsOn(item->btn);
  }
  // The cards are full copies, so the pattern has served its purpose and would only be an extra
  // card on the screen.
  engine::Destroy(pattern);
  _carousel->SetUp(cards, right.x + 60 - middle.x);
  // The handlers have to be in place before _SetData calls Show, for it is through them that the
  // cards get their zones.
  _carousel->onFill = {this, &AdventureMapView::_FillCard};
  _carousel->onDragStart = {this, [this] { _controls.Duck(true); }};
  _carousel->onRelease = {this, &AdventureMapView::_OnRelease};
  _carousel->onMove = {this, &AdventureMapView::_UpdateFocus};
  _carousel->onRest = {this, [this] { _Card(0)->DoHellAnimation(); }};
}

void AdventureMapView::_BuildMissionButton() {
  _sheepMissionBtn = SheepMissionBtn::InPlaceOf(_layout.Button("BTN_MISSION"));
  // Removed only now, because the new button takes its place from the old one.
  engine::Destroy(_layout.Layer("BTN_MISSION"));
}

// ---- Each visit

void AdventureMapView::Reset(const CV::ViewOptions& options) {
  // Without a "ZONE_ID" the -1 asks for no particular zone, and the last centre stays.
  _ResetContent(options.Get<int32_t>("ZONE_ID", -1));
}

void AdventureMapView::_ResetContent(int32_t startId) {
  _ShowMissions();
  // Fills _zoneList and settles storyIndex, both of which _CentredZone reads on the next line.
  _SetData(startId);
  _controls.Show(_CentredZone(), IsTutorial());
}

void AdventureMapView::_SetData(int32_t startId) {
  _zoneList = IsTutorial() ? std::vector{TutorialZone()} : ZonesInOrder();
  // The list may have become shorter since the last visit: a stored place of 7 in a list of 5
  // falls back to 0. A startId found in the list then overrides the stored place. This check keeps
  // the index in _CentredZone within range.
  if (*storyIndex >= std::ssize(_zoneList)) *storyIndex = 0;
  const auto asked = std::ranges::find(_zoneList, startId, &ZoneInfo::id);
  if (asked != _zoneList.end()) *storyIndex = static_cast<int>(asked - _zoneList.begin());
  _carousel->Show(static_cast<int>(_zoneList.size()), *storyIndex);
}

std::shared_ptr<ZoneInfo> AdventureMapView::_CentredZone() const {
  return _zoneList.empty() ? nullptr : _zoneList[static_cast<size_t>(*storyIndex)];
}

void AdventureMapView::_ShowMissions() {
  _sheepMissionBtn->SetStatus(LocalPlayer::Profile().newClaimableMissionCount());
  _sheepMissionBtn->SetAnimation(true);
}

void AdventureMapView::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  // A changed profile can alter the missions to claim and the coins held, so both are shown anew
  // whatever the notification says.
  _ShowMissions();
  _controls.ShowHoldings();
}

void AdventureMapView::OnEnter() {
  // The mark against which ShowClassChange measures. It has to be set before OnEnterDidFinish asks
  // for a new check.
  _lastCheck = LocalPlayer::Profile().lastCheckRankingTime.time;
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Updated);
  CV::ViewController::GetInstance()->ShowBackground();
  BaseView::OnEnter();
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
}

void AdventureMapView::OnEnterDidFinish() {
  UserStageLogic::GetInstance()->CheckRanking({this, [this](bool isUpdated) {
                                                 if (isUpdated) ShowClassChange();
                                               }});
}

bool AdventureMapView::ShowClassChange() {
  const UserProfile& player = LocalPlayer::Profile();
  // Compares and stores in one step, so each check is reported once. With _lastCheck at 100 and
  // the profile at 160, the first call stores 160, opens the view and returns true, and a second
  // call returns false. This matters because both the map's arrival and a tap on a card come here.
  if (std::exchange(_lastCheck, player.lastCheckRankingTime.time) == player.lastCheckRankingTime.time)
    return false;
  ReceiveRewardView::PushViewClassChange(player.pvpPreviousClass, player.pvpClass,
                                         {this, &AdventureMapView::RefreshView});
  return true;
}

void AdventureMapView::OnLeave() {
  // A refresh still under way would otherwise go on to fill and move a map that has been left.
  if (_refreshing) _refreshing->Stop();
  CV::MNotificationController::GetInstance()->UnregisterObserver(this);
  _sheepMissionBtn->SetAnimation(false);
}

void AdventureMapView::OnClickButton(Thing button) {
  _controls.OnClickButton(button->Name());
}

AdventureMapView::Thing AdventureMapView::GetNormalBtn() const {
  return IsTutorial() ? _Card(0)->Object() : Thing();
}

void AdventureMapView::DoUnlockAnimation() {
  _Card(0)->PlayUnlockAnimation();
}

// ---- Turning the carousel

Ref<AdventureMapView::AdventureItem> AdventureMapView::_Card(int offset) const {
  // The offset counts from the middle card, which is 0, with negative values on the other side.
  return _carousel->Card(offset)->GetComponent<AdventureItem>();
}

void AdventureMapView::SetIsAnimation(bool flag) {
  _carousel->isBusy = flag;
}

void AdventureMapView::_FillCard(const Thing& card, int index) {
  card->GetComponent<AdventureItem>()->Setup(_zoneList[static_cast<size_t>(index)], IsTutorial());
}

// The new centre is stored first, as _CentredZone reads it. The controls get their new content
// while they are still ducked, and only then come back.
void AdventureMapView::_OnRelease() {
  *storyIndex = _carousel->centred();
  _controls.Show(_CentredZone(), false);
  _controls.Duck(false);
}

void AdventureMapView::_UpdateFocus() {
  for (int offset = -Carousel::Aside; offset <= Carousel::Aside; ++offset) _Card(offset)->UpdateItem();
}

// ---- Ways in and out

void AdventureMapView::_LiftCards(double share) {
  const auto away = static_cast<float>(share);
  // A share of 0.25 puts the panel 25 above its rest with an alpha of 0.75. The height is reckoned
  // from the rest, so repeated steps don't add up, and x is kept because it belongs to the
  // carousel.
  _storyPanel->SetLocalPosition({_storyPanel->LocalPosition().x, _carousel->rest().y + 100 * away, 0});
  _storyPanel->GetComponent<engine::Widget>()->SetAlpha(1 - away);
  _backdrop->GetComponent<engine::Widget>()->SetAlpha(1 - away);
}

engine::Routine AdventureMapView::OnTransitionIn() {
  // An older tween would go on moving the panel against the new one.
  if (_lift) _lift->Kill();
  // Everything is put into its absent state first, so nothing flashes up at its final place before
  // it moves in.
  _LiftCards(1);
  _controls.Hide();
  _sheepMissionBtn->Object()->SetLocalScale({0, 0, 1});
  _layout.FadeHeading(0, 1);
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Adventure_1, VoiceOver::VO_Adventure_5, 0, true);
  _lift =
      Tween::Between(1, 0, HalfTransition, {this, &AdventureMapView::_LiftCards})->SetEase(Ease::OutCubic);
  co_await engine::Seconds(HalfTransition);
  _controls.Fly(true, HalfTransition);
  CV::TS_Transistion::ScaleIn(_sheepMissionBtn->Object(), HalfTransition);
  co_await engine::Seconds(HalfTransition);
  // Waits until cards and controls have arrived, so that the player sees the boss's bar fall.
  _Card(0)->DoHellAnimation();
}

// The reverse of the way in: the controls go first, then the cards. A lift still running is
// completed, not killed, because the new tween starts from 0, the cards' place at rest.
engine::Routine AdventureMapView::OnTransitionOut() {
  if (_lift) _lift->Complete();
  _controls.Fly(false, HalfTransition);
  _layout.FadeHeading(1, 0);
  CV::TS_Transistion::ScaleOut(_sheepMissionBtn->Object(), HalfTransition);
  co_await engine::Seconds(HalfTransition);
  _lift =
      Tween::Between(0, 1, HalfTransition, {this, &AdventureMapView::_LiftCards})->SetEase(Ease::OutCubic);
  co_await engine::Seconds(HalfTransition);
}

// A second call during a refresh does nothing, and neither does one while the view is on its way
// out.
void AdventureMapView::RefreshView() {
  if (!_refreshing && !_InternalIsInExitingStates()) _refreshing = StartRoutine(_Refresh());
}

// The content changes between the two transitions, when the cards have faded out. Without a start
// id the same place in the list stays centred, if it still exists.
engine::Routine AdventureMapView::_Refresh() {
  SetIsAnimation(true);
  co_await OnTransitionOut();
  _ResetContent();
  co_await OnTransitionIn();
}
