/*
 * Shows the available mission groups as a row of tabs and keeps one page view open for the chosen
 * tab. Init builds the arrows, the claim button and a hidden tab template; Reset clears the state
 * of the last visit and fills the tabs, and OnEnter then picks the tab to begin with. A choice
 * ends in ChangeView(Tab), which records the tab and its options, pops the old page if there is
 * one, and leaves it to _OpenPage to push the new one. The two share _currentTab, _currentView and
 * _isPageLeaving, so a tap during the pop only changes what _OpenPage will read.
 */
#include "screens/shop/missions/MissionMainView.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/events/BingoEvent.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "server/logic/UserMissionLogic.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Label;
using engine::Panel;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Vector3;
using Game::MissionGroupType;
using ButtonType = DialogButton::ButtonType;
using Dress = CV::ShortcutExtensions;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(MissionMainView, BaseView)
DESCRIBE(MissionTypeItem, engine::Component)

namespace {

// With more groups than this the row scrolls and the arrows come into use; with fewer the tabs are
// centred.
constexpr size_t TabsInView = 4;
constexpr float FadeSeconds = 0.3f;
constexpr float ArrowMargin = 7;  // so near its end, the row counts as there
constexpr Vector3 AboveArrow{0, 32, 0};
constexpr engine::Vector2 ArrowTouchSize{56, 90};
constexpr const char* ClaimAllButton = "BTN_AllReceive";

const char* PageOf(MissionGroupType type) {
  switch (type) {
    case MissionGroupType::Common:
      return "MissionNormalView";
    case MissionGroupType::BingoEvent:
      return "MissionBingoView";
    case MissionGroupType::OfferHeroEvent:
      return "MissionOfferView";
  }
  return nullptr;
}

// How much there is to collect.
void ShowBadge(const Ref<SceneObject>& badge, int32_t count) {
  // At zero the badge is hidden, though its text is set all the same.
  badge->SetActive(count > 0);
  badge->Find("TXT")->GetComponent<Label>()->SetText(std::to_string(count));
}

}  // namespace

// ---- A tab

void MissionTypeItem::Setup(std::shared_ptr<MissionInfoGroup> group, bool selected) {
  // A tab is used again on later visits for whatever group then has its place, so all that depends
  // on the group is set here anew. The group must not be null.
  _info = std::move(group);
  Object()->Find("TXT")->GetComponent<Label>()->SetText(_info->title);
  _ShowSelected(selected);
  UpdateNoti();
}

MissionGroupType MissionTypeItem::GetMissionGroupType() const {
  return _info->type;
}

void MissionTypeItem::_ShowSelected(bool selected) {
  Object()->Find("SELECTED")->SetActive(selected);
  Object()->Find("TXT")->GetComponent<Label>()->SetEffectColor(
      Dress::ToColor(selected ? "244c7b" : "666666"));
}

void MissionTypeItem::UpdateNoti() {
  // The count is read from the group at each call and not watched, so this has to run again after
  // a claim.
  ShowBadge(Object()->Find("BADGE"), _info->claimableMissionCount());
}

// ---- The layout

void MissionMainView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  backgroundType = Background::BG01;

  _layout = ScreenLayout("UI_H02");
  // MissionNormalView builds its page from the same layout and drops the other half, MAIN.
  _layout.Drop({"NORMAL"});
  _layout.Build(Object(), {"MAIN", "MAIN_TAB", "MAIN_TAB_BADGE"});
  _layout["MAIN_BG"]->uiSprite->SetDepth(-1);
  Dress::CreateSprite(Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_H"),
                      "MISSION_HEADING", _layout.Place("MAIN_REF_HEADING"));
  _leftArrow = _layout.Layer("MAIN_LEFT");
  _rightArrow = _layout.Layer("MAIN_RIGHT");
  // OnClickButton knows this button by its name, so it must be made with the same constant that is
  // compared there.
  _claimAllButton = CV::SharedComponents::ShareGameObject(Object(), _layout.Rect("REF_CHECK"), ClaimAllButton,
                                                          ButtonType::BottomOK, "UI_H02_1", true)
                        ->GetComponent<engine::Button>();
  _BuildTabRow();
}

void MissionMainView::_BuildTabRow() {
  Ref<Label> count = _layout.Label("MAIN_TAB_BADGE_TXT");
  Dress::SetGradient(count, engine::Color::White, Dress::ToColor("e9ccc4"));
  count->SetEffectColor(Dress::ToColor("cb000f"));
  // The badge has to lie over the tab's title, and the number over the badge: with the title at
  // depth 5 they get 6 and 7.
  int titleDepth = _layout.Label("MAIN_TAB_TXT")->Depth();
  _layout["MAIN_TAB_BADGE_BADGE"]->uiSprite->SetDepth(titleDepth + 1);
  count->SetDepth(titleDepth + 2);

  // The unit of the whole row: tab places, scroll limits and turns are multiples of it. Marks at x
  // = -150 and x = -50 give a spacing of 100.
  _tabSpacing = _layout.Place("MAIN_REF_SECOND").x - _layout.Place("MAIN_REF_FIRST").x;
  const PsdUIRectInfo& face = _layout.Rect("MAIN_TAB_UNSELECTED");
  _tabTemplate = _layout.Layer("MAIN_TAB");
  // As wide as the spacing instead of the drawn face, so that the touch areas of neighbours meet.
  // What is added here comes along with each copy that _UpdateTabs takes.
  _tabTemplate->AddComponent<engine::TouchArea>()->SetBox({face.x, face.y}, {_tabSpacing, face.height()});
  _tabTemplate->AddComponent<engine::Button>();
  _tabTemplate->AddComponent<engine::DragScroll>();
  _tabTemplate->AddComponent<MissionTypeItem>();
  _tabTemplate->SetActive(false);
  // Each arrow gets a copy of the tab's badge. The place of the badge's picture is subtracted so
  // that the picture, not the copy's origin, lands above the arrow: for a picture at (40, 20) the
  // copy goes to (-40, 12).
  for (auto [badge, arrow] : {std::pair(&_leftBadge, _leftArrow), {&_rightBadge, _rightArrow}}) {
    arrow->AddComponent<engine::TouchArea>()->SetBox({}, ArrowTouchSize);
    arrow->AddComponent<engine::Button>();
    *badge = _tabTemplate->Find("BADGE")->Copy(arrow);
    (*badge)->SetLocalPosition(AboveArrow - _layout.Place("MAIN_TAB_BADGE_BADGE"));
  }

  // The template lies in the first tab's place.
  const PsdUIRectInfo& area = _layout.Rect("MAIN_REF_SCROLLVIEW");
  // The tabs are children of this object, and its local x is the scroll offset that the rest of
  // the class reads. 0 shows the first tab at the left, and at a spacing of 100, -200 begins the
  // view with the third.
  Thing row = SceneObject::Create("SCROLL VIEW", Object());
  row->SetLayer(Object()->Layer());
  row->AddComponent<Panel>()->SetClipping(engine::ClipArea{
      .center = {area.x, area.y}, .size = {area.width(), area.height()}, .offset = {}, .softness = {4, 0}});
  _tabRow = row->AddComponent<engine::ScrollView>();
  _tabRow->vertical = false;
}

// ---- Each visit

void MissionMainView::Reset(const CV::ViewOptions& /*options*/) {
  // The empty tab makes the next ChangeView count as the first of this visit, and the empty view
  // lets it open a page without a pop. A leaving flag kept from an earlier visit would make
  // ChangeView return before any page is opened.
  _currentView = {};
  _currentTab = {};
  _isPageLeaving = false;
  // Stays invisible until OnTransitionIn fades it in.
  Object()->GetComponent<Panel>()->SetAlpha(0);
  _UpdateTabs();
  UpdateUIEventHandler();
}

void MissionMainView::_UpdateTabs() {
  auto groups = UserMissionLogic::GetInstance()->GetAvailableMissionGroups();
  // Tabs are added but not removed. Those beyond the count may still hold a group of an earlier
  // visit, so searches and sums over the tabs stop at _groupCount, not at _tabs.size().
  _groupCount = groups.size();
  while (_tabs.size() < _groupCount) {
    _tabs.push_back(_tabTemplate->Copy(_tabRow->Object())->GetComponent<MissionTypeItem>());
    _tabs.back()->index = static_cast<int32_t>(_tabs.size() - 1);
  }
  // Centres a row that isn't full. Two groups leave 2 places free, so the tabs lie at places 1 and
  // 2 of 0 to 3; three groups lie at 0.5, 1.5 and 2.5. From four groups on, the first tab lies at
  // 0.
  float freePlaces = static_cast<float>(TabsInView - std::min(_groupCount, TabsInView));
  for (size_t i = 0; i < _tabs.size(); ++i) {
    Thing tab = _tabs[i]->Object();
    tab->SetActive(i < _groupCount);
    tab->SetLocalPosition({_tabSpacing * (static_cast<float>(i) + freePlaces / 2), 0});
    if (i < _groupCount) _tabs[i]->Setup(groups[i], i == 0);
  }
  _tabRow->horizontal = _groupCount > TabsInView;
  // Takes back the scrolling of the last visit. Stopping comes first, so that a motion still under
  // way doesn't carry the row off again.
  _tabRow->Stop();
  _tabRow->MoveBy({-_tabRow->Object()->LocalPosition().x, 0});

  // Without groups ChangeView returns early, so what is set in these lines is what the player goes
  // on seeing.
  _layout.Layer("MAIN_TXT_EMPTY")->SetActive(groups.empty());
  _layout.Layer("MAIN_ENDTIME")->SetActive(false);
  _claimAllButton->SetEnabled(false);
}

void MissionMainView::OnUpdate() {
  float scrolled = -_tabRow->Object()->LocalPosition().x;
  // How far the row can scroll. Six groups at a spacing of 100 give 200: the left arrow shows from
  // 7 on, the right one up to 193. With fewer than four groups this is negative, but then the row
  // isn't horizontal and both arrows are off.
  float end = _tabSpacing * (static_cast<float>(_groupCount) - static_cast<float>(TabsInView));
  _leftArrow->SetActive(_tabRow->horizontal && scrolled >= ArrowMargin);
  _rightArrow->SetActive(_tabRow->horizontal && scrolled <= end - ArrowMargin);
  _MarkHiddenTabs();
}

// Their arrows say what waits beyond the edge.
void MissionMainView::_MarkHiddenTabs() {
  int32_t left = 0, right = 0;
  const float shift = _tabRow->Object()->LocalPosition().x;
  for (size_t i = 0; i < _groupCount; ++i) {
    // The tab's x as seen in the view, where 0 is the first place and three spacings the last. At
    // a spacing of 100, a tab below -7 counts for the left arrow and one above 307 for the right,
    // even if part of it can still be seen.
    const float place = _tabs[i]->Object()->LocalPosition().x + shift;
    const int32_t waiting = _tabs[i]->GetMissionInfoGroup()->claimableMissionCount();
    if (place < -ArrowMargin) left += waiting;
    if (place > _tabSpacing * (TabsInView - 1) + ArrowMargin) right += waiting;
  }
  ShowBadge(_leftBadge, left);
  ShowBadge(_rightBadge, right);
}

void MissionMainView::OnEnter() {
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Mission_1, 0, true);
  const CV::ViewOptions& options = viewOptions();
  // Goes before GROUPTYPE and GROUPID, unless the bingo group has no tab; then those two decide.
  if (options.Get<bool>("BINGO_NEW_COMPLETED"))
    if (Tab tab = _TabOf(UserMissionLogic::GetInstance()->GetShowBingoMissionGroup())) return ChangeView(tab);
  // Without them, no group is found.
  const engine::Value& type = options["GROUPTYPE"];  // a type, or its number, as links have it
  ChangeView(options.Get<int32_t>("GROUPID", -1), type.Or(MissionGroupType(type.Or<int32_t>(0))));
}

Routine MissionMainView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  // Begins only after the base's transition, and isn't waited for.
  Motion::FadePanel(Object(), 0, 1, FadeSeconds);
}

Routine MissionMainView::OnTransitionOut() {
  Motion::FadePanel(Object(), 1, 0, FadeSeconds);
  // The fade runs by itself, so this wait of the same length keeps the base's transition from
  // starting before the panel has faded.
  co_await engine::Seconds(FadeSeconds);
  co_await BaseView::OnTransitionOut();
}

bool MissionMainView::OnBackButtonEvent() {
  auto back = viewOptions().Get<std::string>("BACK");
  // Leading home takes a change of game state, unless that change is already under way; then only
  // the view is switched. Any other "BACK" is switched to by its name.
  bool leadsHome = back.empty() || back == "BredStoryView";
  auto states = CV::GameStateController::GetInstance();
  if (leadsHome && !states->IsHeadingFor(IGameState::State::MyPageMainState))
    states->RunState(IGameState::State::MyPageMainState);
  else
    CV::ViewController::GetInstance()->SwitchView(leadsHome ? "MyPageMainView" : back);
  return true;
}

void MissionMainView::OnClickButton(Thing button) {
  if (button->Name() == ClaimAllButton) {
    // Nothing is claimed yet: the request is sent from the callback of the OK button.
    DialogController::Show("MAIL_CLIAMEALL_CONFIRM", "このタブを一括で受け取りますか？", "LABEL_NO",
                           ButtonType::BottomCancel, {}, "LABEL_OK", ButtonType::BottomOK,
                           {this, [this](const std::string&) { _ClaimAll(); }});
  } else if (Tab tab = button->GetComponent<MissionTypeItem>()) {
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
    ChangeView(tab);
  } else if (button == _leftArrow || button == _rightArrow) {
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
    _TurnTabs(button == _leftArrow ? 1 : -1);
  }
}

// By as many as are in view, but for one.
void MissionMainView::_TurnTabs(float direction) {
  const float shift = _tabRow->Object()->LocalPosition().x;
  const float end = _tabSpacing * (static_cast<float>(_groupCount) - static_cast<float>(TabsInView));
  // Three places a turn leave one tab of the old view in sight. With six groups at a spacing of
  // 100, a turn to the right from 0 aims at -300 and stops at -200; the turn back aims at 100 and
  // stops at 0. The clamp needs end to be at least 0, which holds because the arrows show only
  // with more than four groups.
  const float target = std::clamp(shift + direction * _tabSpacing * (TabsInView - 1), -end, 0.0f);
  _tabRow->Stop();
  _tabRow->MoveBy({target - shift, 0});
}

// ---- Its pages

MissionMainView::Tab MissionMainView::_TabOf(const std::shared_ptr<MissionInfoGroup>& group) const {
  // The pointers are compared, so only the very group that a tab was set up with is found. Null
  // finds nothing, since each tab in use holds a group.
  for (size_t i = 0; i < _groupCount; ++i)
    if (_tabs[i]->GetMissionInfoGroup() == group) return _tabs[i];
  return {};
}

void MissionMainView::ChangeView(int32_t groupId, MissionGroupType type, const CV::ViewOptions& options) {
  // Asks for the count and not for _tabs.empty(), because hidden tabs of an earlier visit may
  // remain and the first of them must not be chosen.
  if (_groupCount == 0) return;
  Tab tab = _TabOf(MissionController::GetInstance()->GetMissionInfoGroupById(type, groupId));
  ChangeView(tab ? tab : _tabs.front(), options);
}

// Choosing the current tab again isn't skipped: its page is popped and opened anew, which
// _ShowClaimed relies on.
void MissionMainView::ChangeView(Tab tab, const CV::ViewOptions& options) {
  // All are set back, not just _currentTab, because _UpdateTabs marks the first tab while
  // _currentTab is still empty.
  for (const Tab& other : _tabs) other->Revert();
  tab->OnClick();
  const bool isFirst = !std::exchange(_currentTab, tab);
  _pageOptions = options;
  _ScrollTo(tab, isFirst);
  UpdatePageNoti();
  // The pop under way will open the page of whatever tab is current when it ends. If B and then C
  // are tapped while the page of A leaves, only C is opened.
  if (_isPageLeaving) return;
  if (!_currentView) return _OpenPage();
  // Set before the call, so that the flag ends up right even if _OpenPage were called back at
  // once.
  _isPageLeaving = true;
  CV::ViewController::GetInstance()->PopView(std::exchange(_currentView, {}), CV::ViewAction::AutoDestroy,
                                             {this, &MissionMainView::_OpenPage});
}

// With the most tabs in view that have something to collect.
size_t MissionMainView::_FirstTabBeside(size_t chosen) const {
  auto count = [this](size_t first) {
    const auto tabs = _tabs.begin() + static_cast<ptrdiff_t>(first);
    // Reads four tabs from first on, so first may be _groupCount - TabsInView at most. _ScrollTo
    // comes here only with more than four groups, which also keeps that unsigned subtraction from
    // wrapping.
    return std::count_if(tabs, tabs + TabsInView, [](const Tab& tab) {
      return tab->GetMissionInfoGroup()->claimableMissionCount() > 0;
    });
  };
  // Tries each view that has the chosen tab in it, from the leftmost. With six tabs and tab 4
  // chosen, the views begin at 1 or 2; if tabs 4 and 5 have something to collect, they count 1 and
  // 2, so 2 is taken. A tie keeps the one further left.
  size_t best = chosen < TabsInView ? 0 : chosen - (TabsInView - 1);
  for (size_t first = best; first <= std::min(chosen, _groupCount - TabsInView); ++first)
    if (count(first) > count(best)) best = first;
  return best;
}

// Only as far as needed to see it whole.
void MissionMainView::_ScrollTo(const Tab& tab, bool isFirst) {
  if (!_tabRow->horizontal) return;
  const float tabPlace = tab->Object()->LocalPosition().x, shift = _tabRow->Object()->LocalPosition().x;
  const float place = tabPlace + shift, end = _tabSpacing * (TabsInView - 1);
  _tabRow->Stop();
  // MoveBy takes a distance, hence the subtractions. The first choice of a visit may jump: a view
  // that begins at tab 2 wants -200 at a spacing of 100, less the present shift. Later choices
  // move the least: a tab at 350 is brought to 300, and one between 0 and 300 stays.
  if (isFirst)
    _tabRow->MoveBy(
        {-_tabSpacing * static_cast<float>(_FirstTabBeside(static_cast<size_t>(tab->index))) - shift, 0});
  else
    _tabRow->MoveBy({std::clamp(place, 0.0f, end) - place, 0});
}

void MissionMainView::_OpenPage() {
  // Cleared ahead of the early returns, or later choices would go on waiting for a pop that has
  // ended.
  _isPageLeaving = false;
  auto views = CV::ViewController::GetInstance();
  if (!views->currentScene()->IsInViewStack(this)) return;  // the player has left meanwhile
  std::shared_ptr<MissionInfoGroup> group = _currentTab->GetMissionInfoGroup();
  Ref<Label> endTime = _layout.Label("MAIN_ENDTIME");
  endTime->Object()->SetActive(!group->isNoEndTime());
  endTime->SetText(Locale::Get("UI_H02_7", "@TIME", group->missionEndTime()));

  const char* page = PageOf(group->type);
  // The tab stays chosen with _currentView empty, so the next choice opens its page directly.
  if (!page) return;
  // MissionNormalView can use this as a place in the list of available groups, which fits because
  // _UpdateTabs gives group i to tab i.
  _pageOptions.Set("INDEX", _currentTab->index);
  _pageOptions.Set("GROUP", group);
  _currentView = views->CreateView(page, _pageOptions);
  views->PushView(_currentView);
}

void MissionMainView::UpdatePageNoti() {
  for (size_t i = 0; i < _groupCount; ++i) _tabs[i]->UpdateNoti();
  // Limited to common groups because _ClaimAll sends that type whatever tab is chosen.
  _claimAllButton->SetEnabled(_currentTab && _currentTab->GetMissionGroupType() == MissionGroupType::Common &&
                              _currentTab->GetMissionInfoGroup()->claimableMissionCount() > 0);
}

void MissionMainView::PutBackground(Thing bg) {
  _lentBackground = bg;
  bg->SetParent(Object(), SceneObject::Keep::Local);
}

void MissionMainView::ReturnBackground(Thing parent) {
  // The exchange empties the field, so a second call, or one with nothing lent, does nothing.
  if (Thing bg = std::exchange(_lentBackground, {})) bg->SetParent(parent, SceneObject::Keep::Local);
}

// ---- Claiming all

void MissionMainView::_ClaimAll() {
  UserMissionLogic::GetInstance()->ClaimMissionTabAll(MissionGroupType::Common,
                                                      _currentTab->GetMissionInfoGroup()->id,
                                                      {this, &MissionMainView::_ShowClaimed});
}

void MissionMainView::_ShowClaimed(const std::vector<std::shared_ptr<Content>>& received) {
  // With nothing received there is a text of its own and no list; otherwise each content adds a
  // line.
  std::string message = Locale::Get(received.empty() ? "D_MISSION_TEXT_FULL" : "MAIL_CLIAMEALL_GET_MES");
  for (const auto& content : received) message += "\n" + content->text();
  auto dialog = DialogInfo::OfMessage("DIALOG_CONFIRM_TITLE", message);
  dialog->AddBottomButton(ButtonType::BottomOK);
  // However it is closed: the page still offers what was claimed.
  dialog->dismissCallback = {this, [this] { ChangeView(_currentTab); }};
  DialogController::Show(dialog);
}
