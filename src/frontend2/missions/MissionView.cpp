/*
 * Fills the mission screen from the groups that UserMissionLogic offers. They are fetched once, in
 * Init, and from then on tab i, _buttonList[i] and _missionList[i] belong together, so an index is
 * what the methods pass on. A tap on a tab or a page arrow goes through _Turn, which sets the page
 * and calls OnClickTab; that rebuilds the rows, badges, term and paging. A finished claim, or a
 * changed timesTold count, leads to _Refresh, which repeats OnClickTab for the same tab and page.
 */
#include "frontend2/missions/MissionView.h"

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/missions/MissionInfo.h"
#include "engine/canvas/CanvasScroll.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/missions/MissionIcon.h"
#include "server/logic/UserMissionLogic.h"

using Common::Locale;
using engine::Ref;
using Game::MissionGroupType;
using Missions = MissionInfoGroup::Missions;

DESCRIBE(MissionView, KOVA_BaseVIew, {"rows", &MissionView::parentTransform},
         {"tabs", &MissionView::tabParentTransform}, {"tab", &MissionView::tabButtonPrefab},
         {"allReceive", &MissionView::allReceiveButton}, {"pageLeft", &MissionView::pageLeftButton},
         {"pageRight", &MissionView::pageRightButton}, {"pageText", &MissionView::pageText},
         {"hiddenLeft", &MissionView::hiddenLeft}, {"hiddenRight", &MissionView::hiddenRight},
         {"term", &MissionView::termObject}, {"termText", &MissionView::termText},
         {"empty", &MissionView::emptyObject}, {"scroll", &MissionView::scroll},
         {"OnClickAllReceive", &MissionView::OnClickAllReceive},
         {"OnClickHiddenLeft", &MissionView::OnClickHiddenLeft},
         {"OnClickHiddenRight", &MissionView::OnClickHiddenRight},
         {"OnClickPageLeft", &MissionView::OnClickPageLeft},
         {"OnClickPageRight", &MissionView::OnClickPageRight})

namespace {

// Of each kind the unclaimed mission with the lowest target, the kinds in the order in which they first
// appear.
Missions CurrentMissions(const MissionInfoGroup& group) {
  std::vector<int32_t> kinds;
  Missions current;
  for (const auto& mission : group.missions()) {
    // `kinds` and `current` run in parallel, so the place of a type in one is its place in the
    // other. A place equal to the size means that the type is new.
    auto kind = static_cast<size_t>(std::ranges::find(kinds, mission->type) - kinds.begin());
    if (kind == kinds.size()) {
      kinds.push_back(mission->type);
      current.emplace_back();
    }
    // The comparison is strict, so of equal targets the first stays. With targets 10 (claimed), 30
    // and 20 of one kind, 10 is passed over, 30 is taken and 20 then replaces it.
    if (!mission->isUserClaimed() && (!current[kind] || mission->MaxValue < current[kind]->MaxValue))
      current[kind] = mission;
  }
  // A kind whose missions are all claimed has kept its null placeholder, which the callers must
  // not see.
  std::erase(current, nullptr);
  return current;
}

Missions InShownOrder(const MissionInfoGroup& group) {
  Missions shown = CurrentMissions(group);
  // Completed missions move to the front, and both halves keep their order: open A, done B, open
  // C, done D becomes B, D, A, C. The group's current step then goes before them, and the claimed
  // missions follow at the end.
  std::ranges::stable_partition(shown, &MissionInfo::isUserCompleted);
  if (auto step = group.currentMissionProgress()) shown.insert(shown.begin(), step);
  std::ranges::copy_if(group.missions(), std::back_inserter(shown), &MissionInfo::isUserClaimed);
  return shown;
}

void ShowWaiting(const Ref<engine::SceneObject>& badge, int32_t count) {
  badge->SetActive(count > 0);
  badge->Find("Count")->GetComponent<engine::CanvasText>()->SetText(std::to_string(count));
}

// A line for each name, with the sum of its amounts.
std::string Totals(const std::vector<std::shared_ptr<Content>>& received) {
  std::vector<std::pair<std::string, int64_t>> totals;
  for (const auto& content : received) {
    std::string name = content->contentTypeText();
    auto total = std::ranges::find(totals, name, [](const auto& entry) { return entry.first; });
    // The insertion may move the vector's storage, so the iterator has to be taken anew before the
    // amount is added. Amounts of 5, 1 and 3 under the names X, Y and X end as X 8 and Y 1.
    if (total == totals.end()) total = totals.insert(total, {name, 0});
    total->second += content->amount();
  }
  std::string lines;
  for (const auto& [name, amount] : totals)
    lines += "\n" + name + Locale::Get("D_GENERAL_TEXT_INVENTRY", "{0}", amount);
  return lines;
}

}  // namespace

void MissionView::Init() {
  StartRoutine(KOVAView::OfferWayHome());
  KOVA_BaseVIew::Init();
  _missionList = UserMissionLogic::GetInstance()->GetAvailableMissionGroups();
  for (size_t i = 0; i < _missionList.size(); ++i) {
    Ref<TabButton> tab = tabButtonPrefab->Make(tabParentTransform)->GetComponent<TabButton>();
    tab->SetText(_missionList[i]->title);
    // The index is captured by value, since the loop variable is gone when the tab is tapped. A
    // tab starts at its first page.
    tab->SetAction({this, [this, i] { _Turn(i, 0); }});
    _buttonList.push_back(tab);
  }
  // Called directly and not through _Turn, so a first group of another type than Common gives an
  // empty list here instead of opening its hub at once.
  OnClickTab(0);
}

void MissionView::Exit() {
  engine::Destroy(Object());
}

// Missions can be done in a menu that lies over the page.
void MissionView::OnUpdate() {
  // OnClickTab stores the count that it has shown, so the rows are rebuilt once for a change and
  // not at every frame.
  if (_timesTold != UserMissionLogic::GetInstance()->timesTold()) _Refresh();
  _MarkHiddenTabs();
}

// ---- Tabs and pages

void MissionView::_Turn(size_t tabIndex, size_t toPage) {
  const MissionInfoGroup& group = *_missionList.at(tabIndex);
  // Groups of other types have a view of their own; the page and the rows here stay as they are.
  if (group.type != MissionGroupType::Common) return _OpenHub(group);
  _page = toPage;
  OnClickTab(tabIndex);
  // Set here and not in OnClickTab, so that only a change of tab or page asks for the start of the
  // list, and a refresh doesn't.
  scroll->SetPosition({0, 1});
}

// The list that is there is up to date.
void MissionView::_OpenHub(const MissionInfoGroup& group) {
  // The options are read from the group before ViewDelete, because the group is held by this
  // view's list. Nothing of this view is used after that call.
  CV::ViewOptions options{{"BACK", "BredStoryView"}, {"GROUPTYPE", group.type}, {"GROUPID", group.id}};
  KOVA_Manager::Instance()->ViewDelete();
  CV::ViewController::GetInstance()->SwitchView("MissionMainView", options);
}

void MissionView::OnClickTab(size_t tabIndex) {
  // The groups stay those of the tabs, also when one of them ends meanwhile.
  UserMissionLogic::GetInstance()->UpdateMissionGroupStatus();
  // Read after the status update: if that raises the count, an earlier reading would make OnUpdate
  // refresh once more.
  _timesTold = UserMissionLogic::GetInstance()->timesTold();
  // The bounds check is needed because _Refresh passes _nowType, which can be one past the last
  // tab. An empty group then stands in, so that the steps below need no case of their own.
  bool isCommon = tabIndex < _missionList.size() && _missionList[tabIndex]->type == MissionGroupType::Common;
  auto group = isCommon ? _missionList[tabIndex] : std::make_shared<MissionInfoGroup>();
  // The size of the list means that no tab is chosen, as it equals no index in _UpdateTabs.
  _nowType = isCommon ? tabIndex : _missionList.size();
  _UpdateTabs();
  termObject->SetActive(!group->eventInterval.eventStartTime.isAny());
  termText->SetText(Locale::Get("UI_H02_7", "@TIME", group->missionEndTime()));

  Missions shown = InShownOrder(*group);
  while (parentTransform->ChildCount() > 0) engine::Destroy(parentTransform->Child(0));
  auto row = CV::ResourceManager::GetInstance()->Load("MissionIcon");
  // With 45 missions, page 1 shows the rows 20 to 39 and page 2 the rows 40 to 44, where the
  // minimum ends the loop.
  for (size_t i = _page * pageColmn; i < std::min(shown.size(), (_page + 1) * pageColmn); ++i)
    row->Make(parentTransform)->GetComponent<MissionIcon>()->Init(shown[i], {this, &MissionView::_Refresh});
  emptyObject->SetActive(shown.empty());
  // Looks at the missions of all pages, not just at the rows made above.
  allReceiveButton->SetEnabled(std::ranges::any_of(
      shown, [](const auto& each) { return each->isUserCompleted() && !each->isUserClaimed(); }));
  PagingCheck(shown.size());
}

void MissionView::_UpdateTabs() {
  for (size_t i = 0; i < _buttonList.size(); ++i) {
    Ref<engine::SceneObject> tab = _buttonList[i]->Object();
    // The chosen tab can't be tapped again, which would throw the player back to its first page.
    _buttonList[i]->SetInteractable(i != _nowType);
    tab->Find("Selected")->SetActive(i == _nowType);
    ShowWaiting(tab->Find("Badge"), _missionList[i]->claimableMissionCount());
  }
}

void MissionView::_MarkHiddenTabs() {
  const Ref<engine::SceneObject> frame = tabParentTransform->Parent();
  // Half the width is the distance from the middle of the frame to its sides, as positions are
  // measured from there. In a frame 600 wide, a badge at -320 counts as hidden on the left, one at
  // 300 on neither side.
  const float edge = frame->GetComponent<engine::CanvasRect>()->Size().x / 2;
  int32_t left = 0, right = 0;
  for (size_t i = 0; i < _buttonList.size(); ++i) {
    // The badge decides, not the tab: its count moves to the edge marker once the badge is out,
    // even if part of the tab still shows.
    const float place = frame->LocalPoint(_buttonList[i]->Object()->Find("Badge")->Position()).x;
    if (place < -edge) left += _missionList[i]->claimableMissionCount();
    if (place > edge) right += _missionList[i]->claimableMissionCount();
  }
  ShowWaiting(hiddenLeft, left);
  ShowWaiting(hiddenRight, right);
}

void MissionView::OnClickHiddenLeft() {
  tabParentTransform->Parent()->GetComponent<engine::CanvasScroll>()->SetPosition({0, 0});
}

void MissionView::OnClickHiddenRight() {
  tabParentTransform->Parent()->GetComponent<engine::CanvasScroll>()->SetPosition({1, 0});
}

void MissionView::PagingCheck(size_t count) {
  pageLeftButton->SetEnabled(_page > 0);
  pageRightButton->SetEnabled((_page + 1) * pageColmn < count);
  // Rounds up: 41 missions give (41 + 19) / 20 = 3 pages. An empty list would give 0, so the
  // maximum keeps the text at "1/1".
  size_t pages = std::max<size_t>(1, (count + pageColmn - 1) / pageColmn);
  pageText->SetText(std::to_string(_page + 1) + "/" + std::to_string(pages));
}

void MissionView::OnClickPageLeft() {
  // _page is unsigned, so this relies on PagingCheck, which disables the left button on page 0.
  _Turn(_nowType, _page - 1);
}

void MissionView::OnClickPageRight() {
  _Turn(_nowType, _page + 1);
}

// ---- Claiming all

void MissionView::OnClickAllReceive() {
  // The group's id is taken when the dialog opens, so the claim goes to the group that was asked
  // about. With no tab chosen `at` would throw, but then the list is empty and OnClickTab has
  // disabled the button.
  engine::Action<> claim(this, [this, groupId = _missionList.at(_nowType)->id] {
    UserMissionLogic::GetInstance()->ClaimMissionTabAll(MissionGroupType::Common, groupId,
                                                        {this, &MissionView::_ShowClaimed});
  });
  KOVA_Manager::Instance()
      ->DialogPush(Locale::Get("D_PRESENTBOX_BUTTON_PRESENT"), Locale::Get("D_MISSION_TEXT_UKETORI"))
      ->SetUpChoice(claim);
}

void MissionView::_ShowClaimed(const std::vector<std::shared_ptr<Content>>& received) {
  // An empty list of contents gets a text of its own instead of totals. The rows are refreshed
  // when the player closes the result.
  MissionIcon::ShowResult("D_GENERAL_HEADING_UKETORIKEKKA",
                          received.empty() ? Locale::Get("D_MISSION_TEXT_FULL")
                                           : Locale::Get("MAIL_CLIAMEALL_GET_MES") + Totals(received),
                          {this, &MissionView::_Refresh});
}
