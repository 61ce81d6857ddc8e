// The frame around the screens: title bar, footer, banner, background, and the loading view above all.

#include "app/view/ViewController.h"
#include "frontend2/header/HeaderManager.h"
#include "screens/menu/frame/BackgroundView.h"

namespace CV {

using engine::Ref;

namespace {

constexpr int AboveAllScreens = 1000;

// Gives -1 both for a missing view and for a view whose object has no panel, so callers can't tell
// the two apart.
int PanelDepth(const Ref<BaseView>& view) {
  auto panel = view ? view->Object()->GetComponent<engine::Panel>() : Ref<engine::Panel>();
  return panel ? panel->Depth() : -1;
}

// A view that has not been made is skipped, and the wish is not remembered for when it is.
void SetVisible(const Ref<BaseView>& view, bool visible) {
  if (view) view->SetActive(visible);
}

}  // namespace

// Looks in the stationary scene first, so repeated calls share one view. A new one has been
// through `Reset` with default options before it is pushed. If it can't be made, nothing is
// pushed, the result is empty, and the next call tries again.
Ref<BaseView> ViewController::_GetOrCreateStationary(const std::string& name) {
  Ref<BaseView> view = _stationaryScene->GetView(name);
  if (view) return view;
  view = CreateView(name);
  if (view) _stationaryScene->PushView(view);
  return view;
}

void ViewController::CreateTitleBar() {
  // `GetView` also searches the current screens, so a title bar among them keeps a second one from
  // being made.
  if (!GetView("TitleBarView")) _GetOrCreateStationary("TitleBarView");
}

void ViewController::CreateAllViewComponents() {
  // Besides making what is missing, this shows again the parts that `SetFooterVisible` or
  // `SetTitleBerVisible` has hidden.
  for (const char* name : {"BottomBannerView", "TitleBarView", "FooterView"})
    SetVisible(_GetOrCreateStationary(name), true);
}

Ref<BaseView> ViewController::GetTitleBarView() {
  return _GetOrCreateStationary("TitleBarView");
}

Ref<BaseView> ViewController::GetGrowthHeaderView() {
  return _GetOrCreateStationary("GrowthHeaderView");
}

// Only looks, where `GetGrowthHeaderView` would make the view; empty until that has been called.
Ref<BaseView> ViewController::GetGHView() const {
  return _stationaryScene->GetView("GrowthHeaderView");
}

void ViewController::BringGrowthHeaderViewToFront() {
  if (Ref<BaseView> header = GetGHView()) {
    header->SetActive(true);
    BringViewComponentsForward(header);
  }
}

Ref<BaseView> ViewController::GetLoadingView() {
  // The view lives in the explicit scene, which neither `GetView` nor a switch of screens touches,
  // so it outlasts the screens it covers.
  Ref<BaseView> view = _explicitScene->GetView("LoadingView");
  if (view) return view;
  view = CreateView("LoadingView");
  _explicitScene->PushView(view);
  // Reached only for a view just made. The depth is given as an offset, so it must not be applied
  // again each time the view is asked for.
  view->AdjustPanelDepth(AboveAllScreens, false);
  return view;
}

int ViewController::GetTitleDepth() const {
  return PanelDepth(_stationaryScene->GetView("TitleBarView"));
}

int ViewController::GetFooterDepth() const {
  return PanelDepth(_stationaryScene->GetView("FooterView"));
}

void ViewController::SetTitleBerVisible(bool visible) {
  SetVisible(_stationaryScene->GetView("TitleBarView"), visible);
}

void ViewController::SetFooterVisible(bool visible) {
  SetVisible(_stationaryScene->GetView("FooterView"), visible);
}

void ViewController::SetHeaderVisible(bool visible) {
  // The header is no view of the stationary scene: it belongs to HeaderManager, and without an
  // instance of that the call does nothing.
  if (auto header = HeaderManager::Instance()) visible ? header->ShowHeader() : header->HideHeader();
}

void ViewController::CreateBackground() {
  // Has to come before the `UpdateBackground` calls and `SetUIAtlasBG`, which only look the view
  // up and drop their request when there is none.
  _GetOrCreateStationary("BackgroundView");
}

void ViewController::HideBackground() {
  SetVisible(_stationaryScene->GetView("BackgroundView"), false);
}

void ViewController::ShowBackground() {
  SetVisible(_stationaryScene->GetView("BackgroundView"), true);
}

Ref<BackgroundView> ViewController::_Background() const {
  return _stationaryScene->GetView("BackgroundView").As<BackgroundView>();
}

void ViewController::UpdateBackground(Background background, bool isBack) {
  Ref<BackgroundView> view = _Background();
  // `NONE` leaves the present picture as it is; it does not clear it.
  if (!view || background == Background::NONE) return;
  isBack ? view->UpdateBackgroundBack(background) : view->UpdateBackgroundFront(background);
}

void ViewController::UpdateBackgroundUseStoryBG(const std::string& bg, bool isBack) {
  if (Ref<BackgroundView> view = _Background())
    isBack ? view->UpdateBackgroundBackUseStoryBG(bg) : view->UpdateBackgroundFrontUseStoryBG(bg);
}

void ViewController::UpdateBackgroundUseWorldBG(int32_t world_id, bool isBack) {
  if (Ref<BackgroundView> view = _Background())
    isBack ? view->UpdateBackgroundBackUseWorldBG(world_id) : view->UpdateBackgroundFrontUseWorldBG(world_id);
}

void ViewController::SetUIAtlasBG(std::shared_ptr<engine::Atlas> src_atla, const std::string& sp_name) {
  if (Ref<BackgroundView> view = _Background()) view->SetSelfAtlasBG(std::move(src_atla), sp_name);
}

}  // namespace CV
