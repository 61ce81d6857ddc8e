/*
 * Runs what the mission pages share: it reads the group from the options, fades the page while it
 * slides in or out, and fills a list whose rows borrow reward icons from a pool. _BuildList has to
 * run before _ShowRows, since it makes the list. A row keeps its borrowed icon until ReturnIcon,
 * which Cleanup of a list page reaches through _ReturnCardIcon.
 */
#include "screens/shop/missions/MissionPage.h"

#include "app/view/ViewController.h"
#include "data/missions/MissionInfo.h"
#include "screens/shop/missions/MissionMainView.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(MissionPage, BaseView)
DESCRIBE(MissionRow, SimpleOptionItem)
DESCRIBE(MissionListPage, MissionPage)

namespace {

constexpr engine::Vector3 Aside{100, 0, 0};
constexpr int RowSpacing = 12;
constexpr const char* IconHolder = "ICON";

}  // namespace

void MissionPage::OnLoad() {
  isOpaqueFullscreen = false;
  autoCreateCollider = false;
  backgroundType = Background::BG01;
}

void MissionPage::Reset(const CV::ViewOptions& options) {
  _mainView = CV::ViewController::GetInstance()->GetView("MissionMainView").As<MissionMainView>();
  _missionGroup = options.Get<std::shared_ptr<MissionInfoGroup>>("GROUP");
  // Invisible from the start, because BaseView's transition runs before _SlideIn begins to fade
  // the page in.
  Object()->GetComponent<engine::Panel>()->SetAlpha(0);
}

Routine MissionPage::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  co_await _SlideIn();
}

Routine MissionPage::OnTransitionOut() {
  co_await _SlideOut();
  co_await BaseView::OnTransitionOut();
}

// Fade and move are started without waiting for them, so they run together; the wait of equal
// length covers both.
Routine MissionPage::_SlideIn() {
  Motion::FadePanel(Object(), 0, 1, SlideSeconds);
  Motion::Move(Object(), Aside, {}, SlideSeconds);
  co_await engine::Seconds(SlideSeconds);
}

Routine MissionPage::_SlideOut() {
  Motion::FadePanel(Object(), 1, 0, SlideSeconds);
  Motion::MoveTo(Object(), Aside, SlideSeconds, false);
  co_await engine::Seconds(SlideSeconds);
}

// ---- Lists

Ref<engine::Label> MissionRow::_Label(std::string_view name) const {
  return _Part(name)->GetComponent<engine::Label>();
}

// A null reward gives the icon back. A row that already holds an icon reuses it, so refilling
// takes nothing more from the pool.
void MissionRow::_ShowReward(const std::shared_ptr<Content>& reward) {
  if (!reward) return ReturnIcon();
  if (!_icon) {
    _icon = RewardIconManager::GetInstance()->Get();
    _icon->Object()->SetParent(_Part(IconHolder), SceneObject::Keep::Local);
    _icon->Object()->SetLocalPosition({});
    _icon->SetDepth(MissionListPage::IconDepth);
  }
  _icon->SetReward(reward);
  _icon->SetColor(engine::Color::White);
}

void MissionRow::ReturnIcon() {
  // The exchange empties _icon, so a second call does nothing.
  if (_icon) RewardIconManager::GetInstance()->Return(std::exchange(_icon, {}));
}

void MissionListPage::_BuildList(Ref<MissionRow> row, const std::string& iconPlace,
                                 const std::string& listPlace) {
  // The holder is made before the centring, so that it shifts with the other layers, and before
  // the list is made from the row, as _ShowReward finds it by name.
  SceneObject::Create(IconHolder, row->Object())->SetLocalPosition(_layout.Place(iconPlace));
  PsdUITools::SetChildrenAlignToCenter(row->Object());
  AutoSetupUIEventHandler(row->Object());
  const PsdUIRectInfo& area = _layout.Rect(listPlace);
  _list = SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()), static_cast<int>(area.height()), row,
                                         MissionInfoGroup::Missions(), nullptr, true, RowSpacing);
  _list->Object()->SetParent(Object(), SceneObject::Keep::Local);
  _list->Object()->SetLocalPosition(area.GetPos(0));
  engine::Destroy(row->Object());
}

void MissionListPage::_ShowRows(const std::vector<std::shared_ptr<MissionInfo>>& missions, bool toTop) {
  _list->RefreshListWithData(missions, toTop);
}

void MissionListPage::_ReturnCardIcon() {
  for (const Ref<MissionRow>& row : Object()->GetComponentsBelow<MissionRow>(true)) row->ReturnIcon();
}
