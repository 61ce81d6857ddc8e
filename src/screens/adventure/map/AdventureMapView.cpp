#include "screens/adventure/map/AdventureMapView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/stages/ZoneInfo.h"
#include "engine/widgets/DragHandle.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/map/AdventureItem.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "screens/shop/ReceiveRewardView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/ShortcutExtensions.h"

using engine::Action;
using engine::Ease;
using engine::Ref;
using engine::Tween;
using engine::Vector3;
using Game::ZoneType;

DESCRIBE(AdventureMapView, BaseView)

namespace {

constexpr float FarthestDrag = 1.45f;  // in cards
constexpr float HalfTransition = 0.25f;

// The centred zone's place in the list. It outlasts the screen, which a battle destroys.
engine::Global<int> storyIndex;

bool IsTutorial() {
  return TutorialController::GetInstance()->IsAnyRunning();
}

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
  backgroundType = BackGroundController::Background::BG01;
  Object()->GetComponent<engine::TouchArea>()->SetEnabled(false);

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
  _mapIniPos = middle.GetPos(0);
  _storyPadding = right.x + 60 - middle.x;

  const Thing carousel = AdventureLayout::Gather("Carousel", Object(), {});
  carousel->GetComponent<engine::Widget>()->SetDepth(-1);
  carousel->AddComponent<engine::TouchArea>()->SetBox({0, 180}, {640, 477.12f});
  _storyPanel = AdventureLayout::Gather("Drag Panel", carousel, {});
  _storyPanel->SetLocalPosition(_mapIniPos);
  _TakeDragsOn(carousel);

  const Thing pattern = AdventureItem::MakePattern(_layout);
  for (Ref<AdventureItem>& card : _storyList) {
    card = pattern->Copy(_storyPanel)->AddComponent<AdventureItem>();
    card->Init(this, right.width() / middle.width());
    _TakeDragsOn(card->btn);
  }
  engine::Destroy(pattern);
}

void AdventureMapView::_TakeDragsOn(const Thing& area) {
  _dragList.push_back(area->AddComponent<engine::DragHandle>());
  _dragList.back()->target = _storyPanel;
  const auto events = area->AddComponent<engine::TouchEvents>();
  events->onDragStart.Add(Action<>(this, &AdventureMapView::DragStart));
  events->onDrag.Add(Action<>(this, &AdventureMapView::Drag));
  events->onDragEnd.Add(Action<>(this, &AdventureMapView::DragEnd));
}

void AdventureMapView::_BuildMissionButton() {
  _sheepMissionBtn = SheepMissionBtn::InPlaceOf(_layout.Button("BTN_MISSION"));
  engine::Destroy(_layout.Layer("BTN_MISSION"));
}

// ---- Each visit

void AdventureMapView::Reset(const CV::ViewOptions& options) {
  _ResetContent(options.Get<int32_t>("ZONE_ID", -1));
}

void AdventureMapView::_ResetContent(int32_t startId) {
  _ShowMissions();
  _SetData(startId);
  _controls.Show(_Zone(0), IsTutorial());
}

void AdventureMapView::_SetData(int32_t startId) {
  _zoneList = IsTutorial() ? std::vector{TutorialZone()} : ZonesInOrder();
  if (*storyIndex >= std::ssize(_zoneList)) *storyIndex = 0;
  const auto asked = std::ranges::find(_zoneList, startId, &ZoneInfo::id);
  if (asked != _zoneList.end()) *storyIndex = static_cast<int>(asked - _zoneList.begin());

  if (_slide) _slide->Kill();
  _SetDragging(false);
  _storyPanel->SetLocalPosition(_mapIniPos);
  // The centred card first: what a hell zone was before is told only once.
  for (const int offset : {0, -1, 1, -2, 2}) {
    const Ref<AdventureItem>& card = _Card(offset);
    card->Object()->SetLocalPosition({static_cast<float>(offset) * _storyPadding, 0, 0});
    card->Object()->SetActive(_zoneList.size() > (offset == 0 ? 0U : 1U));
    if (card->Object()->Active()) card->Setup(_Zone(offset), IsTutorial());
  }
  ResetItemFocus();
}

std::shared_ptr<ZoneInfo> AdventureMapView::_Zone(int offset) const {
  const auto count = static_cast<int>(_zoneList.size());
  return count == 0 ? nullptr
                    : _zoneList[static_cast<size_t>((*storyIndex + offset + CardsAside * count) % count)];
}

void AdventureMapView::_ShowMissions() {
  _sheepMissionBtn->SetStatus(LocalPlayer::Profile().newClaimableMissionCount());
  _sheepMissionBtn->SetAnimation(true);
}

void AdventureMapView::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  _ShowMissions();
}

void AdventureMapView::OnEnter() {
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

void AdventureMapView::ShowClassChange() {
  const UserProfile& player = LocalPlayer::Profile();
  ReceiveRewardView::PushViewClassChange(player.pvpPreviousClass, player.pvpClass,
                                         {this, &AdventureMapView::RefreshView});
}

void AdventureMapView::OnExit() {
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

void AdventureMapView::_SetDragging(bool isDragging) {
  _isDragging = isDragging;
  for (const Ref<engine::DragHandle>& handle : _dragList) handle->follow = {isDragging ? 1.f : 0.f, 0};
}

void AdventureMapView::DragStart() {
  if (_isAnimating || _zoneList.size() < 2) return;
  _SetDragging(true);
  _dragAmount = 0;
  _controls.Duck(true);
}

void AdventureMapView::Drag() {
  if (!_isDragging) return;
  _dragAmount = std::clamp((_storyPanel->LocalPosition().x - _mapIniPos.x) / _storyPadding, -FarthestDrag,
                           FarthestDrag);
  _MovePanelTo(_mapIniPos.x + _dragAmount * _storyPadding);
}

void AdventureMapView::DragEnd() {
  if (!_isDragging) return;
  _SetDragging(false);
  _isAnimating = true;
  const int step = _dragAmount >= 0.5f ? -1 : _dragAmount <= -0.5f ? 1 : 0;  // to the next zone
  _controls.Show(_Zone(step), false);
  _controls.Duck(false);
  if (step != 0) {
    const auto count = static_cast<int>(_zoneList.size());
    *storyIndex = (*storyIndex + step + count) % count;
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  }
  const auto rest = static_cast<float>(-step);
  _slide = Tween::Between(_storyPanel->LocalPosition().x, _mapIniPos.x + rest * _storyPadding,
                          std::abs(rest - _dragAmount), {this, &AdventureMapView::_MovePanelTo})
               ->OnComplete({this, [this, step] {
                               if (step != 0) ResetStoryPanel(step > 0);
                               ResetItemFocus();
                               _Card(0)->DoHellAnimation();
                             }});
}

void AdventureMapView::ResetStoryPanel(bool isLeft) {
  std::ranges::rotate(_storyList, isLeft ? _storyList.begin() + 1 : _storyList.end() - 1);
  for (int offset = -CardsAside; offset <= CardsAside; ++offset)
    _Card(offset)->Object()->SetLocalPosition({static_cast<float>(offset) * _storyPadding, 0, 0});
  const int recycled = isLeft ? CardsAside : -CardsAside;
  _Card(recycled)->Setup(_Zone(recycled), false);
  _MovePanelTo(_mapIniPos.x);
}

void AdventureMapView::ResetItemFocus() {
  _UpdateFocus();
  _isAnimating = false;
}

void AdventureMapView::_MovePanelTo(double x) {
  _storyPanel->SetLocalPosition({static_cast<float>(x), _storyPanel->LocalPosition().y, 0});
  _UpdateFocus();
}

void AdventureMapView::_UpdateFocus() {
  for (const Ref<AdventureItem>& card : _storyList) card->UpdateItem();
}

// ---- Ways in and out

void AdventureMapView::_LiftCards(double share) {
  const auto away = static_cast<float>(share);
  _storyPanel->SetLocalPosition({_storyPanel->LocalPosition().x, _mapIniPos.y + 100 * away, 0});
  _storyPanel->GetComponent<engine::Widget>()->SetAlpha(1 - away);
  _backdrop->GetComponent<engine::Widget>()->SetAlpha(1 - away);
}

engine::Routine AdventureMapView::OnTransitionIn() {
  if (_lift) _lift->Kill();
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
  _Card(0)->DoHellAnimation();
}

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

void AdventureMapView::RefreshView() {
  if (!_refreshing && !_InternalIsInExitingStates()) _refreshing = StartRoutine(_Refresh());
}

engine::Routine AdventureMapView::_Refresh() {
  _isAnimating = true;
  co_await OnTransitionOut();
  _ResetContent();
  co_await OnTransitionIn();
}
