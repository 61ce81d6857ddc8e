/*
 * Shows account data, statistics and the most used cards in one dialog. Init copies template
 * layers into rows and slots and gathers the sections under one object; SetUpContent then only
 * writes values into these copies. The rows are tied to the Rows table by index, the slots to the
 * portfolio's lists of most used cards. Filling can be repeated while the dialog is open, as after
 * a change of name, so borrowed icons are returned before new ones are added.
 */
#include "screens/menu/profile/PlayerInfoView2.h"

#include "data/player/UserPortfolio.h"
#include "foundation/text/Locale.h"
#include "screens/menu/profile/PlayerInfoView.h"
#include "screens/menu/profile/ProfileEdits.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/icon/CardIcon.h"
#include "ui/layout/PsdUIInfo.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(PlayerInfoView2, FolderDialogView)

namespace {

// The first PersonalRows entries of Rows go to the PERSONAL section and the others to RECORD.
// Slots is the number of tutors and likewise of heroes shown.
constexpr size_t PersonalRows = 6, Slots = 5;

// A row shows a number or a text of the portfolio.
struct Row {
  // Exactly one of the two member pointers must be set: SetUpContent uses the text whenever number
  // is null.
  const char* title;  // the end of its key
  int32_t UserPortfolio::*number = nullptr;
  std::string UserPortfolio::*text = nullptr;
};
using P = UserPortfolio;
// The order is that on the screen. A further personal entry belongs among the first six and raises
// PersonalRows, or the last of them slips into RECORD.
constexpr Row Rows[] = {
    {"PERSONAL_MAXHEROTEAMSCORE", nullptr, &P::maxHeroTeamScore},
    {"PERSONAL_CONTINUOUSLOGIN", &P::continuousLogin},
    {"PERSONAL_LOGINDAYS", &P::loginDays},
    {"PERSONAL_DIAMONDLUCKYDRAW", &P::diamondLuckyDraw},
    {"PERSONAL_MAXHEROSCORE", &P::maxHeroScore},
    {"PERSONAL_TUTORALBUMCOUNT", &P::tutorAlbumCount},
    {"RECORD_TOTALACTIVESKILLCOUNT", &P::totalActiveSkillCount},
    {"RECORD_MAXCOMBO", &P::maxCombo},
    {"RECORD_BUBBLECOLLECT", &P::bubbleCollect},
    {"RECORD_TOTALGROWTHGIRLFD", &P::totalGrowthGirlFd},
    {"RECORD_TOTALHEROCOUNT", &P::totalHeroCount},
    {"RECORD_LEVELMAXTUTOR", &P::levelMaxTutor},
    {"RECORD_AIRREQUESTCOUNT", &P::airRequestCount},
    {"RECORD_MULTIPLAYCOUNT", &P::multiplayCount},
    {"RECORD_TOTALPVPCOUNT", &P::totalPvpCount},
    {"RECORD_MISSIONCOMPLETE", &P::missionComplete},
    {"RECORD_MILESTONEMISSIONCOMPLETE", nullptr, &P::milestoneMissionCompleteText},
    {"RECORD_TOTALTUTORCOUNT", &P::totalTutorCount},
    {"RECORD_DIAMONDPURCHASE", &P::diamondPurchase},
    {"RECORD_TOTALSOULROLL", &P::totalSoulroll},
    {"RECORD_TOTALCOIN", &P::totalCoin},
    {"RECORD_TOTALTUTORSELL", &P::totalTutorSell},
    {"RECORD_TOTALHEROSELL", &P::totalHeroSell},
};

// The part must exist below the object and carry a label, as neither is checked.
void SetText(const Ref<SceneObject>& object, const char* part, std::string text) {
  object->Find(part)->GetComponent<engine::Label>()->SetText(std::move(text));
}

// Whether the tutor can date only selects the wording; both texts receive the same two counts.
std::string DetailsOf(const Tutor& tutor, const UserPortfolio& portfolio) {
  return Locale::Get(tutor.info()->canDating() ? "UI_J05_59" : "UI_J05_60", "@N1",
                     portfolio.GetTutorHeroCount(tutor), "@N2",
                     portfolio.GetTutorGrowthGirldFriendCount(tutor));
}

std::string DetailsOf(const Hero& hero, const UserPortfolio& portfolio) {
  return Locale::Get("UI_J05_61", "@N1", portfolio.GetHeroActiveSkillCount(hero), "@N2",
                     portfolio.GetHeroPvpCount(hero));
}

}  // namespace

// ---- Building

void PlayerInfoView2::Init() {
  _layout = ScreenLayout("UI_J05");
  _layout.Build(Object(), {"ACCOUNT", "PERSONAL", "RECORD", "RECORD_DATA_ITEM", "RECORD_TUTOR_ITEM"});
  _layout.Label("ACCOUNT_NAME_VALUE")->SetMarks(false);
  _layout.Label("ACCOUNT_NAME_VALUE")->SetMaxLines(1);
  // Buttons, rows and slots are added while the sections still stand in the layout; only then do
  // the sections move under the common parent that _SetContent takes.
  _AddAccountButtons();
  _AddRows();
  _AddSlots();
  Part all = PsdUITools::CreateUIGameObject("Portfolio");
  all->SetParent(Object(), SceneObject::Keep::Local);
  for (const char* section : {"ACCOUNT", "PERSONAL", "RECORD"}) _layout.Move(section, all);
  _SetContent(all);
}

void PlayerInfoView2::_AddAccountButtons() {
  auto add = [this](const char* name, const char* label, const char* place) {
    return CV::SharedComponents::ShareGameObject(_layout.Layer("ACCOUNT"), _layout.Rect(place), name,
                                                 ButtonType::smallBlue, label, false);
  };
  // The only button that is kept, because _ShowAccount enables or disables it. OnClickButton tells
  // the buttons apart by these names.
  _boundBtn = add("BTN_BOUND", "UI_J05_8", "ACCOUNT_BOUND_REF_BOUND");
  add("BTN_CHANGENAME", "UI_J05_45", "ACCOUNT_NAME_REF_CHANGE");
  add("BTN_CODE", "PROFILE_HELPER_TITLE", "ACCOUNT_UID_REF_CODE");
  add("BTN_TRANSFER", "UI_J05_62", "ACCOUNT_TRANSFER_REF_TRANSFER");
}

// The shift counts from the template's own place: zero puts the copy exactly where the template
// was drawn.
PlayerInfoView2::Part PlayerInfoView2::_CopyOf(const std::string& folder, const std::string& section,
                                               Vector3 shift) const {
  Part copy = _layout.Layer(folder)->Copy(_layout.Layer(section));
  copy->SetLocalPosition(shift);
  return copy;
}

// Turns marked places of the layout into shifts. With the template at y -100, the vertical mark at
// -130 and the first personal place at 50, the step is -30 and the shifts run 150, 120, 90, which
// puts the rows at 50, 20 and -10.
void PlayerInfoView2::_AddRows() {
  const Vector3 first = _layout.Place("RECORD_DATA_ITEM_BACK");
  const Vector3 step = _layout.Place("RECORD_DATA_REF_VERTICAL") - first;
  Vector3 shift = _layout.Place("PERSONAL_REF_FIRST") - first;
  for (const Row& row : Rows) {
    // At the seventh row the section changes, and the count starts again at the template's place,
    // which lies in RECORD.
    if (_infoList.size() == PersonalRows) shift = {};
    // The size is read before the new row is added, so it is the index of that row: 5 still gives
    // PERSONAL, 6 gives RECORD.
    _infoList.push_back(
        _CopyOf("RECORD_DATA_ITEM", _infoList.size() < PersonalRows ? "PERSONAL" : "RECORD", shift));
    SetText(_infoList.back(), "TXT", Locale::Get(std::string("UI_J05_") + row.title));
    shift = shift + step;
  }
  // Only after the last copy, since _CopyOf reads this layer.
  engine::Destroy(_layout.Layer("RECORD_DATA_ITEM"));
}

// Tutors and heroes share one template and differ by the downward step: the fourth hero stands
// three steps across and one down.
void PlayerInfoView2::_AddSlots() {
  const Vector3 first = _layout.Place("RECORD_TUTOR_ITEM_BACK");
  const Vector3 across = _layout.Place("RECORD_TUTOR_REF_HORIZONTAL") - first;
  const Vector3 down = _layout.Place("RECORD_TUTOR_REF_VERTICAL") - first;
  for (size_t i = 0; i < Slots; ++i) {
    _tutorList.push_back(_CopyOf("RECORD_TUTOR_ITEM", "RECORD", across * float(i)));
    _heroList.push_back(_CopyOf("RECORD_TUTOR_ITEM", "RECORD", across * float(i) + down));
  }
  engine::Destroy(_layout.Layer("RECORD_TUTOR_ITEM"));
}

// ---- Filling

void PlayerInfoView2::SetUpContent() {
  // The shared pointer is held for the whole method, so the reference below stays valid.
  std::shared_ptr<UserPortfolio> shown = ProfileRows::OwnPortfolio();
  const UserPortfolio& portfolio = *shown;
  _ShowAccount(portfolio);
  // Relies on _infoList having been built from Rows in the same order.
  for (size_t i = 0; i < _infoList.size(); ++i)
    SetText(_infoList[i], "VALUE",
            Rows[i].number ? std::to_string(portfolio.*Rows[i].number) : portfolio.*Rows[i].text);

  // Without this, a second filling would put new icons on top of the old ones.
  _icons.GiveBack();
  auto tutors = portfolio.GetMostUsedTutorList();
  auto heroes = portfolio.GetMostUsedHeroList();
  // Brings both lists to exactly five entries: a player with three used tutors gets two null ones,
  // shown with zero uses and no details, and anything beyond five is dropped.
  tutors.resize(Slots);
  heroes.resize(Slots);
  for (size_t i = 0; i < Slots; ++i) {
    const auto& tutor = tutors[i];
    const auto& hero = heroes[i];
    _ShowSlot(_tutorList[i], tutor, tutor ? portfolio.GetTutorUsedCount(*tutor) : 0,
              tutor ? DetailsOf(*tutor, portfolio) : "");
    _ShowSlot(_heroList[i], hero, hero ? portfolio.GetHeroUsedCount(*hero) : 0,
              hero ? DetailsOf(*hero, portfolio) : "");
  }
}

// While Facebook can be bound again, a fixed text is shown and the button is enabled. Otherwise
// the button is disabled and the label gives the e-mail, or another text when there is none.
void PlayerInfoView2::_ShowAccount(const UserPortfolio& portfolio) {
  const UserProfile& profile = LocalPlayer::Profile();
  std::string bound = profile.fbEmail.empty() ? Locale::Get("UI_J05_11") : profile.fbEmail;
  _layout.Label("ACCOUNT_BOUND_VALUE")
      ->SetText(profile.CanRebindFacebook() ? Locale::Get("UI_J05_7") : bound);
  _boundBtn->GetComponent<engine::Button>()->SetEnabled(profile.CanRebindFacebook());
  _layout.Label("ACCOUNT_SHARE_VALUE")
      ->SetText(portfolio.isFacebookLoggedIn ? portfolio.facebookSharingProfileName
                                             : Locale::Get("UI_J05_58"));
  _layout.Label("ACCOUNT_NAME_VALUE")->SetText(profile.username());
  _layout.Label("ACCOUNT_UID_VALUE")->SetText(profile.uid);
}

void PlayerInfoView2::_ShowSlot(const Part& slot, const std::shared_ptr<Card>& card, int32_t uses,
                                const std::string& details) {
  SetText(slot, "VALUE", Locale::Get("UI_J05_19", "@NUM", uses));
  const PsdUIRectInfo& place = _layout.Rect("RECORD_TUTOR_ITEM_REF_ICON");
  // An empty slot gets an icon too, but no click handler, as there is no card to tell about.
  Ref<CardIcon> icon = _icons.Add(slot, place, place.GetPos(0), card);
  if (card)
    icon->SetOnClick([name = card->name(), details](const Part&) { DialogController::Show(name, details); });
}

void PlayerInfoView2::OnEnter() {
  _ShowInDialog(PlayerInfoView::MakeDialog());
}

void PlayerInfoView2::OnLeave() {
  _icons.GiveBack();
}

// ---- Buttons

void PlayerInfoView2::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTN_BOUND")
    DialogController::Show("UI_J05_40", "UI_J05_41", "LABEL_CANCEL", ButtonType::BottomCancel, {});
  if (name == "BTN_CHANGENAME") ProfileEdits::AskForName({this, &PlayerInfoView2::SetUpContent});
  if (name == "BTN_CODE") ChangeMember();
  if (name == "BTN_TRANSFER") ProfileEdits::ShowHandOver();
}

void PlayerInfoView2::ChangeMember() {
  // This dialog doesn't show the helper, so nothing has to be filled again and the action stays
  // empty.
  ProfileEdits::PickHelper(this, {});
}
