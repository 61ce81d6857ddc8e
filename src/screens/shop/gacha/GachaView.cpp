/*
 * Shows the open gacha machines in a list with two tabs, and keeps the visible tab current.
 * Refresh is the hub: it sorts the machines into both lists, requests the pictures that aren't
 * loaded yet, picks the tab and the row to begin with, and hands that tab's list to the list
 * widget. OnUpdate redraws the rows after a notification and checks their clocks once a second; a
 * machine that has ended leads back to Refresh. Init must run first, as the other methods rely on
 * its layout and list.
 */
#include "screens/shop/gacha/GachaView.h"

#include "app/resource/DownloadController.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "engine/scene/Time.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "screens/shop/gacha/GachaRow.h"
#include "screens/shop/store/ShopDialogs.h"
#include "tutorial/TutorialController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/SimpleListPrefab.h"

using CV::ViewComponentState;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Tween;
using LuckyDraw::MachineType;
using Dress = CV::ShortcutExtensions;

DESCRIBE(GachaView, BaseView)

namespace {

constexpr float SlideSeconds = 0.3f, ScrollBarShift = 12;

// While this holds, Refresh begins on the normal tab by default, and _SortMachines leaves only
// CoolDown machines there.
bool IsInTutorial() {
  return TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Basic);
}

// A ticket draw belongs to the normal tab whatever its type is. A machine that fails all three
// tests goes to the event tab.
bool IsNormal(const LuckyDraw::LuckyDrawMachine& machine) {
  return machine.type == MachineType::CoolDown || machine.type == MachineType::Friend ||
         machine.isTicketDraw();
}

}  // namespace

void GachaView::Init() {
  headerComponent = footerComponent = titleBarComponent = ViewComponentState::Top;
  bannerComponent = ViewComponentState::Hide;
  titleBarOptions = {.title = Common::Locale::Get("FOOTER_LABEL_GACHA"), .showBackButton = false};
  backgroundType = Background::BG01;

  _layout = ScreenLayout("UI_I02");
  _layout.Build(Object(), {"SPECIAL", "SPECIAL_INFO", "SPECIAL_EXTRA", "SPECIAL_EXTRA_SR", "SPECIAL_EXTRA_UR",
                           "SPECIAL_EXTRA_COIN", "SINGLE", "SINGLE_INFO", "SINGLE_AMOUNT", "BASIC",
                           "BASIC_INFO", "FREE", "FREE_INFO", "FREE_CD"});
  _layout.Move("EVENT_MARK", _layout.Layer("BTN_EVENT"), "Sprite");
  _layout.Move("NORMAL_MARK", _layout.Layer("BTN_NORMAL"), "Sprite");
  _layout.Label("BTN_EVENT")->SetEffectColor(Dress::ToColor("663300"));
  Dress::SetGradient(_layout.Label("BTN_EVENT"), engine::Color::White, Dress::ToColor("fff650"));
  _layout.Label("BTN_NORMAL")->SetEffectColor(Dress::ToColor("185191"));
  _BuildList();
}

void GachaView::_BuildList() {
  constexpr int Margin = 10;
  Ref<GachaItem> row = GachaItem::Make(_layout, this);
  const PsdUIRectInfo& area = _layout.Rect("REF_SCROLLVIEW");
  // The event list is still empty at this point; rows get their machines when Refresh hands over a
  // filled list.
  _listPrefab = SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()) + Margin,
                                               static_cast<int>(area.height()), row, _eventMachineList, this);
  _listPrefab->Object()->SetParent(Object(), SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
  Ref<SceneObject> bar = _listPrefab->scrollBar->Object();
  bar->SetLocalPosition(bar->LocalPosition() + engine::Vector3{ScrollBarShift, 0, 0});
  // The row was only the model for the list, which has been created from it by now.
  engine::Destroy(row->Object());
}

void GachaView::Reset(const CV::ViewOptions&) {
  // OnLeave takes this registration back, so the view hears of profile changes only between the
  // two calls.
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Updated);
  Refresh();
}

void GachaView::OnLeave() {
  CV::MNotificationController::GetInstance()->UnregisterObserver(GetIdentity());
}

void GachaView::Refresh() {
  // The view's option wins; the member counts only when the option is absent.
  int32_t target = viewOptions().Get<int32_t>("MachineID", NoMachine);
  if (target == NoMachine && machineID != NoMachine) {
    target = machineID;
    Debug::Log("machineID" + std::to_string(target));
  }
  // Used up by this refresh. Unless it is set again, the next one falls back on the option or the
  // default tab.
  machineID = NoMachine;
  _SortMachines();
  _DownloadPictures();

  // This tab stays when neither list holds the target, which is also the case when no machine was
  // asked for.
  _isEvent = !IsInTutorial();
  int index = 0;
  for (const auto* tab : {&_eventMachineList, &_normalMachineList}) {
    auto found = std::ranges::find(*tab, target, [](const Machine& machine) { return machine->id; });
    if (found == tab->end()) continue;
    _isEvent = tab == &_eventMachineList;
    index = static_cast<int>(found - tab->begin());
  }
  _UpdateMachineList(true);
  // The list has just been refreshed to its top, so a target at index 0 is already in place.
  if (index > 0) _listPrefab->ShowListItemAsTop(index, false);
  _UpdateTimerText();
}

void GachaView::_SortMachines() {
  _eventMachineList.clear();
  _normalMachineList.clear();
  for (const Machine& machine : LuckyDraw::LuckyDrawLogic::GetInstance()->GetLuckyDrawMachineList())
    (IsNormal(*machine) ? _normalMachineList : _eventMachineList).push_back(machine);
  if (IsInTutorial())
    std::erase_if(_normalMachineList,
                  [](const Machine& machine) { return machine->type != MachineType::CoolDown; });
}

void GachaView::_DownloadPictures() {
  std::vector<std::string> urls;
  // Pictures already in picList are skipped, so a repeated Refresh asks only for what has not
  // arrived.
  for (const Machine& machine : LuckyDraw::LuckyDrawLogic::GetInstance()->GetLuckyDrawMachineList())
    for (const std::string& url : {machine->imageUrl, machine->descriptionImageUrl})
      if (!url.empty() && !picList.contains(url)) urls.push_back(url);
  DownloadController::GetInstance()->Download(urls, DownloadCacheType::CacheHour, this);
}

void GachaView::OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> assetResult) {
  if (!assetResult) return;
  // An asset that isn't a texture leaves picList as it was, and a later Refresh asks for that
  // address again.
  if (auto texture = assetResult->TryGetAsset<engine::Texture>()) picList[url] = texture;
  _listPrefab->QuickRefreshList();
}

void GachaView::_UpdateMachineList(bool toTop) {
  _layout.Layer("EVENT_MARK")->SetActive(_isEvent);
  _layout.Layer("NORMAL_MARK")->SetActive(!_isEvent);
  _listPrefab->RefreshListWithData(_isEvent ? _eventMachineList : _normalMachineList, toTop);
}

void GachaView::OnClickButton(Ref<SceneObject> button) {
  // Only the button of the hidden tab switches; a click on the current tab keeps the list and its
  // scroll position.
  if (button != _layout.Layer(_isEvent ? "BTN_NORMAL" : "BTN_EVENT")) return;
  _isEvent = !_isEvent;
  _UpdateMachineList(true);
}

// Presents are opened while the rows tell what the player holds.
void GachaView::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  // Only marks the rows. However many notifications arrive between two updates, OnUpdate redraws
  // the list once.
  _isStale = true;
}

void GachaView::OnUpdate() {
  if (std::exchange(_isStale, false)) _listPrefab->QuickRefreshList();
  _prevSec += engine::Time::Delta();
  if (_prevSec < 1) return;
  // The remainder is carried over, so the clock doesn't drift: 0.98 + 0.05 gives 1.03, and 0.03
  // counts towards the next second. After a long frame, 3.2 is worked off by one check in each of
  // the following updates.
  _prevSec -= 1;
  _UpdateTimerText();
}

// A row in reserve may still hold a machine that has left the list, and isn't asked.
void GachaView::_UpdateTimerText() {
  const auto& listed = _isEvent ? _eventMachineList : _normalMachineList;
  auto hasEnded = [&listed](const Ref<GachaItem>& row) {
    // The order of the tests matters: UpdateTimeLBL runs only for a filled row whose machine is in
    // the visible list.
    return row && std::ranges::count(listed, row->machine()) > 0 && row->UpdateTimeLBL();
  };
  // The search is over before Refresh starts, so the rows aren't refilled while gachaItemList is
  // being walked. It stops at the first ended row, as Refresh updates the times of the others
  // anyway.
  if (std::ranges::any_of(gachaItemList, hasEnded)) Refresh();
}

void GachaView::OpenTutorIsFullDialog() {
  WidgetDialogs.TellInventoryIsFull();
}

bool GachaView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView(viewOptions().Get<std::string>("BackView", "ShopMainView"));
  return true;
}

Routine GachaView::OnTransitionIn() {
  engine::Vector3 place = _layout.Place("REF_SCROLLVIEW");
  // The list starts one screen width to the right of its place and slides in, while the tabs fade
  // over the same 0.3 seconds. The voice waits for the slide to end.
  _listPrefab->Object()->SetLocalPosition(place + engine::Vector3{Dress::GAME_WIDTH, 0, 0});
  _FadeTabs(0, 1);
  co_await Tween::MoveX(_listPrefab->Object(), place.x, SlideSeconds);
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Gacha_4, 0, true);
  co_await BaseView::OnTransitionIn();
}

Routine GachaView::OnTransitionOut() {
  _FadeTabs(1, 0);
  // Leaves by the way it came, gathering speed; the base transition follows once the list is out.
  co_await Tween::MoveX(_listPrefab->Object(), _layout.Place("REF_SCROLLVIEW").x + Dress::GAME_WIDTH,
                        SlideSeconds)
      ->SetEase(engine::Ease::InCubic);
  co_await BaseView::OnTransitionOut();
}

void GachaView::_FadeTabs(float from, float to) {
  for (const char* tab : {"BTN_EVENT", "BTN_NORMAL"})
    CV::TransitionShortcutExtensions::Fade(_layout.Layer(tab), from, to, SlideSeconds);
}
