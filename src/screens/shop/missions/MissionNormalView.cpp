/*
 * Lists the missions of one group in the order of what the player can do next, and turns a tap on
 * a row into a claim or a redirect. Reset settles the group and fills the list, and OnUpdate fills
 * it again when the counter of UserMissionLogic has moved. A tap goes from the page to the row's
 * OnClick; the answer to a claim comes back to the page in ShowReceived, which renews the rows and
 * has the hub renew its badges.
 */
#include "screens/shop/missions/MissionNormalView.h"

#include "app/view/ViewController.h"
#include "data/missions/MissionInfo.h"
#include "foundation/text/Locale.h"
#include "screens/shop/ReceiveRewardView.h"
#include "screens/shop/missions/MissionMainView.h"
#include "screens/shop/missions/MissionRedirect.h"
#include "server/logic/UserMissionLogic.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::SpriteWidget;
using Game::MissionGroupType;
using Dress = CV::ShortcutExtensions;
using Missions = MissionInfoGroup::Missions;

DESCRIBE(MissionNormalView, MissionListPage)
DESCRIBE(MissionItem, MissionRow, {"view", &MissionItem::view})

namespace {

// Of missions that are steps of one series, only the next one shows until it is claimed.
Missions InShownOrder(const MissionInfoGroup& group) {
  Missions unclaimed, claimed;
  // The group's current step leads the list even while it can't be claimed. claimableEnd starts
  // behind it, so completed missions are put below it.
  if (auto step = group.currentMissionProgress()) unclaimed.push_back(step);
  ptrdiff_t claimableEnd = std::ssize(unclaimed);
  for (const auto& mission : group.missions()) {
    if (mission->isUserClaimed()) {
      claimed.push_back(mission);
      continue;
    }
    // Any result but null counts as the same series, and the mission that CompareWith returns is
    // the one to show.
    auto sameSeries =
        std::ranges::find_if(unclaimed, [&](const auto& other) { return mission->CompareWith(*other); });
    // Completed missions go in at claimableEnd and open ones at the end, so both keep the group's
    // order. After a step S, the missions A open, B completed, C open and D completed give S, B,
    // D, A, C.
    if (sameSeries == unclaimed.end())
      unclaimed.insert(mission->isUserCompleted() ? unclaimed.begin() + claimableEnd++ : unclaimed.end(),
                       mission);
    else if ((*sameSeries)->CompareWith(*mission) == mission.get())
      *sameSeries = mission;
  }
  unclaimed.insert(unclaimed.end(), claimed.begin(), claimed.end());
  return unclaimed;
}

}  // namespace

bool CheckRoomForReward(const MissionInfo& mission) {
  using Reason = Game::MissionClaimReasonType;
  // Filled in by the check below when it fails. Any reason other than full tickets is told as full
  // stamina.
  Reason reason{};
  if (UserMissionLogic::GetInstance()->CanClaimMissionReward(MissionGroupType::Common, mission, &reason))
    return true;
  DialogController::Show("LABEL_TITLE_ERR",
                         reason == Reason::TicketFull ? "LABEL_TICKET_FULL" : "LABEL_STAMINA_FULL");
  return false;
}

// ---- A row

void MissionItem::ItemCreate(const engine::Value& data) {
  // The value must hold a mission: the lines below use it without a check.
  _info = data.Or<std::shared_ptr<MissionInfo>>({});
  _ShowReward(_info->reward);
  _Label("CRITERIA")->SetText(_info->title);
  _Label("REWARD")->SetText(_info->reward->text());
  _Label("PROGRESS")->SetText(_info->userProgress());
  _Part("PROGRESS")->SetActive(!_info->isUserClaimed());
  _Part("TAKEN")->SetActive(_info->isUserClaimed());
  _ShowButton();
  _ShowAsStep(view->IsMissionProgress(*_info));
}

void MissionItem::_ShowButton() {
  bool isCompleted = _info->isUserCompleted();
  // An open mission of type 0 gets no button, as OnClick has nowhere to lead for it. Other open
  // ones get the blue button that leads away, completed ones the yellow one that claims, and
  // claimed ones none.
  _Part("CLAIM")->SetActive(!_info->isUserClaimed() && (isCompleted || _info->type != 0));
  _Part("CLAIM")->GetComponent<SpriteWidget>()->SetSprite(isCompleted ? "BTN_SMALLYELLOW@NORMAL"
                                                                      : "BTN_SMALLBLUE@NORMAL");
  Ref<engine::Label> caption = _Label("CLAIM/TXT_CLAIM");
  caption->SetText(Common::Locale::Get(isCompleted ? "UI_H02_4" : "UI_H02_3"));
  caption->SetEffectColor(Dress::ToColor(isCompleted ? "996633" : "6699cc"));
}

void MissionItem::_ShowAsStep(bool isStep) {
  using Effect = engine::TextStyle::Effect;
  _Part("BTN_FRAME")
      ->GetComponent<SpriteWidget>()
      ->SetSprite(isStep ? "LIST_UNIT_FRAME_SP" : "LIST_UNIT_FRAME");
  const struct {
    const char *part, *ofStep, *ofOthers;
  } colors[] = {
      {"CRITERIA", "ffffff", "5d5e70"}, {"REWARD", "fffb7b", "25b3ff"}, {"PROGRESS", "fffb7b", "25b3ff"}};
  for (const auto& [part, ofStep, ofOthers] : colors) {
    Ref<engine::Label> label = _Label(part);
    label->SetColor(Dress::ToColor(isStep ? ofStep : ofOthers));
    label->SetEffect(isStep ? Effect::Outline8 : Effect::None);
  }
}

void MissionItem::OnClick() {
  if (!_info->isUserCompleted()) {
    if (_info->type != 0) MissionRedirect::GetInstance()->RedirectByInfo(*_info);
  } else if (!_info->isUserClaimed() && CheckRoomForReward(*_info)) {
    // The answer goes to the page, which renews the whole list, since a claim can change the order
    // and bring up the next step.
    UserMissionLogic::GetInstance()->ClaimMission(MissionGroupType::Common, *_info,
                                                  {view, &MissionNormalView::ShowReceived});
  }
}

// ---- The page

void MissionNormalView::Init() {
  _layout = ScreenLayout("UI_H02");
  _layout.Drop({"MAIN"});
  _layout.Build(Object(), {"NORMAL", "NORMAL_MISSION", "NORMAL_MISSION_TAKEN"});
  _layout["NORMAL_MISSION_BTN_FRAME"]->uiSprite->SetKind(engine::SpriteShape::Kind::Sliced);
  // As a child of the button the caption hides along with it, and _ShowButton finds it under
  // "CLAIM/TXT_CLAIM".
  _layout.Move("NORMAL_MISSION_TXT_CLAIM", _layout.Layer("NORMAL_MISSION_CLAIM"));
  PsdUITools::AdjustDepth(_layout.Layer("NORMAL_MISSION_TAKEN"), AboveIcon);
  for (const char* text : {"NORMAL_MISSION_CRITERIA", "NORMAL_MISSION_REWARD", "NORMAL_MISSION_PROGRESS"}) {
    // Colour and distance of the outline are the same for all rows and set here; _ShowAsStep only
    // switches the effect on or off.
    Dress::AddOutline(_layout.Label(text), Dress::ToColor("4e6c95"));
    _layout.Label(text)->SetEffectDistance({2.4f, 2.4f});
  }
  Ref<MissionItem> row = _layout.Layer("NORMAL_MISSION")->AddComponent<MissionItem>();
  // Set before the row is handed on, because ItemCreate uses the view without a check.
  row->view = this;
  _BuildList(row, "NORMAL_MISSION_REF_ICON", "NORMAL_REF_SCROLLVIEW");
}

void MissionNormalView::Reset(const CV::ViewOptions& options) {
  MissionListPage::Reset(options);
  auto groups = UserMissionLogic::GetInstance()->GetAvailableMissionGroups();
  auto index = static_cast<size_t>(options.Get<int32_t>("INDEX"));
  // The index serves only if there is no group yet. A negative one becomes a huge number in the
  // cast and fails the range check; the group then stays null and the list is empty.
  if (!_missionGroup && index < groups.size()) _missionGroup = groups[index];
  RefreshList(true);
}

// Missions can be done in a menu that lies over the page.
void MissionNormalView::OnUpdate() {
  // The counter works as a version: RefreshList notes it, and any difference means that the rows
  // are stale.
  if (_timesTold == UserMissionLogic::GetInstance()->timesTold()) return;
  // Returns without noting the new count, so the change isn't lost: the rows are renewed once this
  // page is on top again.
  if (CV::ViewController::GetInstance()->topView() != this) return;
  RefreshList(false);
  UpdatePageNoti();
}

void MissionNormalView::OnClickButton(Thing button) {
  // The button may be a part inside the row, so the row is looked for upwards from it; a button
  // outside any row does nothing.
  if (Ref<MissionItem> row = button->GetComponentAbove<MissionItem>()) row->OnClick();
}

void MissionNormalView::RefreshList(bool toTop) {
  _timesTold = UserMissionLogic::GetInstance()->timesTold();
  _ShowRows(_missionGroup ? InShownOrder(*_missionGroup) : Missions(), toTop);
}

std::string MissionNormalView::GetInfoGroupTitle() const {
  return _missionGroup ? _missionGroup->title : "";
}

bool MissionNormalView::IsMissionProgress(const MissionInfo& mission) const {
  // Compares addresses, so it is true only for the group's own object. Without a current step the
  // null pointer equals no mission.
  return _missionGroup && _missionGroup->currentMissionProgress().get() == &mission;
}

void MissionNormalView::UpdatePageNoti() {
  if (_mainView) _mainView->UpdatePageNoti();
}

void MissionNormalView::ShowReceived(const std::vector<std::shared_ptr<Content>>& received) {
  engine::Action<> refresh(this, [this] {
    RefreshList(false);
    UpdatePageNoti();
  });
  // With nothing to show the rows are renewed at once. Otherwise the renewal is handed to the
  // reward view, which is given only the first content.
  if (received.empty()) return refresh();
  ReceiveRewardView::PushView(ReceiveRewardView::Title::missionNormal, received.front(), false, refresh);
}
