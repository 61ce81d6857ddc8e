/*
 * Shows a menu of buttons over a common background and switches between views. Init makes the
 * background, which the title and the back button need, so it must run before either is set.
 * AddButton only collects records; Reset turns them into a list or refreshes the one that is
 * there, and FillButton puts a record on a row. OpenView works apart from the list, through the
 * state and view controllers.
 */
#include "ui/list/ListView.h"

#include <algorithm>

#include "app/BackGroundController.h"
#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/scene/Template.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/text/Locale.h"
#include "ui/icon/CardIcon.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(ListItemButton, engine::Component, {"icon", &ListItemButton::icon},
         {"buttonBg", &ListItemButton::buttonBg}, {"label", &ListItemButton::label},
         {"button", &ListItemButton::button})
DESCRIBE(ListItemProfile, engine::Component, {"cardIcon", &ListItemProfile::cardIcon},
         {"profileName", &ListItemProfile::profileName}, {"time", &ListItemProfile::time},
         {"bottom", &ListItemProfile::bottom}, {"top", &ListItemProfile::top}, {"bg", &ListItemProfile::bg})
DESCRIBE(ListViewBackground, engine::Component, {"title", &ListViewBackground::title},
         {"backButton", &ListViewBackground::backButton}, {"titleFrame", &ListViewBackground::titleFrame})
DESCRIBE(ListView, BaseView)

static void FillButton(Ref<ListItemButton> item, const ListViewButtonData& data) {
  item->label->SetText(Common::Locale::Get(data.label));
  // Rows are recycled, so the icon is switched on as well as off. An id of 7 with four digits asks
  // for the sprite "0007".
  item->icon->Object()->SetActive(data.iconId != -1);
  if (data.iconId != -1) {
    item->icon->SetSprite(ZeroPadded(data.iconId, 4));
    item->icon->SetNaturalSize();
  }
  // Without this, a recycled row would also run the actions of the records it showed before.
  item->button->onClick.Clear();
  // The record is captured by value, so the click doesn't depend on the reference passed in here.
  item->button->onClick.Add(engine::Action<>([data] { data.OnClick(); }));
}

Ref<SceneObject> ListView::_Template(const char* name) {
  return CV::ResourceManager::GetInstance()->Load(name)->Root();
}

void ListItemProfile::OnCreated() {
  // An item that already has its icon keeps it; otherwise a second one would be put below "Card".
  if (cardIcon) return;
  auto original = CV::ResourceManager::GetInstance()->Load("CardIcon");
  cardIcon = original->Make(Object()->Find("Card"))->GetComponent<CardIcon>();
}

void ListView::Init() {
  _bg = _Template("ListViewBackground")->Copy(Object())->GetComponent<ListViewBackground>();
  _bg->Object()->SetName("Background");
  BackGroundController::GetInstance()->GetHeader(_bg->titleFrame, 0, Object());
}

void ListView::Reset(const CV::ViewOptions&) {
  backgroundType = Background::BROWN;
  // Without buttons no list is made or refreshed, so they have to be added before this runs.
  if (_buttonDataList.empty()) return;
  _list&& _mode == Mode::Menu ? _list->RefreshListWithData(_buttonDataList) : _MenuInit();
}

void ListView::_MenuInit() {
  // The list gets no tap action, because each row's own button runs the action of its record.
  _mode = Mode::Menu;
  _Show(ListPrefab::CreatePrefab<ListItemButton, ListViewButtonData>(
      ScrollViewWidth, ScrollViewHeight, _Template("ListItemButton"), _buttonDataList, &FillButton, {}));
}

void ListView::_Show(Ref<ListPrefab> list) {
  // The view holds one list at a time; the old one goes before its reference is overwritten.
  if (_list) engine::Destroy(_list->Object());
  _list = list;
  list->Object()->SetParent(Object(), SceneObject::Keep::Local);
  list->Object()->SetLocalPosition({0, -170});
  // One above the view's own panel, so that the list lies in front of it.
  if (auto panel = Object()->GetComponent<engine::Panel>()) list->SetPanelDepth(panel->Depth() + 1);
}

void ListView::UpdateTitle(const std::string& title) {
  _bg->title->SetText(title);
}

void ListView::AddButton(int32_t iconId, const std::string& label, engine::Action<> action) {
  _buttonDataList.push_back({label, iconId, std::move(action)});
}

void ListView::SetBackAction(engine::Action<> callback) {
  // Cleared first, so a new callback replaces the old one and doesn't join it.
  _bg->backButton->onClick.Clear();
  _bg->backButton->onClick.Add(std::move(callback));
}

void ListView::OpenView(const std::string& viewName, bool, const CV::ViewOptions& viewOptions) {
  using State = IGameState::State;
  auto* states = CV::GameStateController::GetInstance();
  // Outside the main map the view can't be pushed directly: the state is changed and gets the name
  // as its target.
  if (!states->currentState() || states->currentState()->state != State::MainMapState)
    return states->RunState(State::MainMapState, {{"TARGET_VIEW", viewName}});
  constexpr std::string_view staying[] = {"HeaderView", "FooterView", "MainMapView", "DialogBaseView"};
  auto views = CV::ViewController::GetInstance();
  if (Ref<BaseView> top = views->topView()) {
    if (top->Object()->Name() == viewName) return;
    // The views named above stay below the new one, while any other top view is replaced by it. If
    // the wanted view is already on top, nothing happens; an empty name can close a view but opens
    // none.
    if (std::ranges::find(staying, top->Object()->Name()) == std::end(staying)) views->PopView(top);
  }
  if (!viewName.empty()) views->PushView(viewName, viewOptions);
}
