/*
 * Runs the option menu and the dialogs that its buttons lead to. Open pushes the menu and stores
 * the surrounding dialog in m_Dialog, which several handlers pop, so a menu made in another way
 * needs that field set before a button is used. OnStarted ties the buttons to their handlers, and
 * the ones that leave for another screen or the title ask MayLeavePage first. Handing over the
 * account and linking the other network are chains of dialogs whose callbacks carry the contents
 * they read.
 */
#include "frontend2/menu/MenuContents.h"

#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "data/account/UserAccountManager.h"
#include "data/game/SettingLinks.h"
#include "data/player/UserProfileController.h"
#include "engine/input/Input.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TakeOverContents.h"
#include "frontend2/account/TwitterContents.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "frontend2/account/TwitterLink.h"
#include "frontend2/header/HeaderManager.h"
#include "frontend2/menu/ProfileContents.h"
#include "frontend2/menu/SupportContents.h"
#include "frontend2/parts/TextContents.h"
#include "screens/inventory/InventoryOptions.h"
#include "screens/menu/profile/ProfileEdits.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserTeamLogic.h"

using Common::Locale;
using engine::Ref;

// Nothing in the code below assigns these buttons, yet OnStarted uses each of them unchecked, so
// all must be filled in before it runs.
DESCRIBE(MenuContents, engine::Component, {"profile", &MenuContents::ProfileButton},
         {"items", &MenuContents::ItemButton}, {"friends", &MenuContents::FriendButton},
         {"settings", &MenuContents::ConfigButton}, {"support", &MenuContents::SupportButton},
         {"handOver", &MenuContents::TakeButton}, {"link", &MenuContents::CooperationButton},
         {"terms", &MenuContents::RuleButton}, {"credits", &MenuContents::CreditButton},
         {"title", &MenuContents::TItleButton})

namespace {

// A null message gives an empty body and skips the lookup; the callers that put a template into
// the dialog pass null.
Ref<KOVA_DialogBase> Push(const char* head, const char* message) {
  return KOVA_Manager::Instance()->DialogPush(Locale::Get(head), message ? Locale::Get(message) : "");
}

// A dialog that holds a copy of a template; returns the copy.
Ref<engine::SceneObject> PushContents(const char* head, const char* contents) {
  return Push(head, nullptr)->SetUpDialog(CV::ResourceManager::GetInstance()->Load(contents));
}

// Not while a team editor has no team that could be saved. The player is told so.
bool MayLeavePage() {
  // Refused without a word here; only the empty team below is explained to the player.
  if (!CV::GameStateController::GetInstance()->CanChangeState(IGameState::State::Any)) return false;
  const UserTeamLogic& teams = *UserTeamLogic::GetInstance();
  // Outside edit mode an empty team doesn't matter. In edit mode with every team empty both tests
  // fail, so the player gets the dialog and the caller must stop.
  if (!teams.isInEditMode() || !teams.IsAllEditHeroTeamEmpty()) return true;
  Push("UI_G02_03", "UI_G02_04");
  return false;
}

// Read from the profile at each call. The hand-over dialog asks twice: once to decide whether to
// show the old password's field, and again when the player confirms.
bool HasPassword() {
  return UserProfileController::GetInstance()->localProfile()->hasKeyCodePassword;
}

}  // namespace

// ---- The entries

void MenuContents::Open() {
  Ref<engine::SceneObject> menu = PushContents("FOOTER_LABEL_OPTION", "MenuContents");
  // Set only after the copy is inside its dialog, since the dialog is found by looking upwards
  // from the copy.
  menu->GetComponent<MenuContents>()->m_Dialog = menu->GetComponentAbove<KOVA_DialogBase>();
}

void MenuContents::OnStarted() {
  ProfileButton->onClick.Add({this, &MenuContents::_ShowPlayerProfile});
  ItemButton->onClick.Add({this, &MenuContents::OnItemView});
  FriendButton->onClick.Add({this, &MenuContents::OnFriendView});
  ConfigButton->onClick.Add({this, &MenuContents::_ShowSetting});
  SupportButton->onClick.Add({this, &MenuContents::OpenSuportMenu});
  TakeButton->onClick.Add({this, &MenuContents::OpenTrancferDialog});
  CooperationButton->onClick.Add({this, &MenuContents::_ShowTwitter});
  RuleButton->onClick.Add({this, &MenuContents::_ShowTermsOfUse});
  CreditButton->onClick.Add({this, &MenuContents::_ShowDevelopmentTeam});
  TItleButton->onClick.Add({this, &MenuContents::_ShowLoginBonus});
}

void MenuContents::_ShowPlayerProfile() {
  // Runs when the request is answered. LocalUserSeting uses the portfolio without a check, so no
  // dialog is pushed while there is none.
  auto show = [] {
    if (!UserPortfolioLogic::GetInstance()->GetLocalPortfolio()) return;
    PushContents("UI_J05_1", "ProfileContents")->GetComponent<ProfileContents>()->LocalUserSeting();
  };
  UserPortfolioLogic::GetInstance()->RequestLocalPortfolio({this, show});
}

void MenuContents::OnItemView() {
  if (!MayLeavePage()) return;
  // The check has to come before this: once the children are deleted, the player could no longer
  // stay where they were.
  KOVA_Manager::Instance()->ChildAllDelete();
  KOVAState::Open("ItemListView");
}

void MenuContents::OnFriendView() {
  if (!MayLeavePage()) return;
  KOVAView::Push("FriendViewCanvas", {{"Title", Locale::Get("UI_F09_10")},
                                      {"BackView", std::string("POP")},
                                      {"InventoryLayout", InventoryLayout::ViewOnly}});
  // The menu closes only when the view was really pushed; a refusal above leaves it open.
  m_Dialog->PopOut();
}

void MenuContents::_ShowSetting() {
  PushContents("UI_J03_01", "ConfigContents");
  m_Dialog->PopOut();
}

void MenuContents::OpenSuportMenu() {
  PushContents("D_SUPPORT_HEADING_SUPPORTMENU", "SupportContents")
      ->GetComponent<SupportContents>()
      ->SwitchPopMenu();
  m_Dialog->PopOut();
}

void MenuContents::_ShowTermsOfUse() {
  const auto& terms = UserProfile::loginData()->settingLinks.termOfServices;
  // Without a link the menu stays open and nothing happens.
  if (!terms) return;
  terms->OpenUrl();
  m_Dialog->PopOut();
}

void MenuContents::_ShowDevelopmentTeam() {
  PushContents("UI_J03_05", "CreditContents")
      ->GetComponent<CreditContents>()
      ->SetFont(Locale::Get("UI_J09_01") + Locale::Get("UI_J09_02"));
}

void MenuContents::_ShowLoginBonus() {
  Ref<KOVA_DialogBase> question = Push("DIALOG_CONFIRM_TITLE", "BACK_TITLE_CONFIRM");
  // The check runs when the player confirms, not when the question appears, so it judges the state
  // at that moment. A refusal leaves the header and the screens untouched.
  auto leave = [] {
    if (!MayLeavePage()) return;
    HeaderManager::Instance()->HideHeader();
    KOVA_Manager::Instance()->ChildAllDelete();
    CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
  };
  // The first action is the confirming one, the last closes the question without leaving.
  question->SetUpDialog(leave, {}, {question, &KOVA_DialogBase::PopOut});
}

void MenuContents::_ShowSocialLink() {
  CV::ViewController::GetInstance()->PushView("SocialLinkView");
}

void MenuContents::Showlogbo() {
  if (!MayLeavePage()) return;
  CV::ViewController::GetInstance()->PushView("LoginDailyBonusView", {{"isFromSetting", true}});
  m_Dialog->PopOut();
}

// ---- Handing the account over to another device

void MenuContents::OpenTrancferDialog() {
  // The menu goes first, so the new dialog doesn't lie on top of it. From here on only dialog and
  // contents are used.
  m_Dialog->PopOut();
  Ref<KOVA_DialogBase> dialog = Push("UI_J05_37", nullptr);
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TakeOverContents"))
                      ->GetComponent<TakeOverContents>();
  contents->GetNewPassword()->SetPlaceholder(ProfileEdits::PasswordHint());
  contents->GetTakeOverCode()->SetValue(UserProfileController::GetInstance()->localProfile()->keyCode);
  // Hides the parent of the field, and with it whatever else sits there, when the player has no
  // password to give.
  contents->GetOldPassword()->Object()->Parent()->SetActive(HasPassword());
  // Reads the code at the click, from the field itself, so the clipboard gets what the player
  // sees.
  contents->GetCopyButton()->onClick.Add({dialog, [contents] {
                                            engine::Input::SetClipboard(contents->GetTakeOverCode()->Value());
                                            Push("UI_J05_57", "UI_J05_64");
                                          }});
  // Reads both fields on confirming. If the passwords won't do, it returns before the key is
  // rebound and before the dialog closes, so the player can try again.
  auto enter = [dialog, contents] {
    const std::string& newPassword = contents->GetNewPassword()->Value();
    // Without an earlier password the field is hidden, so an empty one is passed instead of its
    // content.
    std::string oldPassword = HasPassword() ? contents->GetOldPassword()->Value() : "";
    if (!_OnPasswordChanged(newPassword, oldPassword)) return;
    UserAccountManager::GetInstance()->RebindKey(oldPassword, newPassword);
    dialog->PopOut();
  };
  dialog->SetUpDialog({dialog, enter}, {}, {dialog, &KOVA_DialogBase::PopOut});
}

// Changes nothing itself: it only judges the two passwords and reports a refusal. The rebinding is
// left to the caller, which must heed the result.
bool MenuContents::_OnPasswordChanged(const std::string& newPass, const std::string& oldPass) {
  if (ProfileEdits::PasswordsWillDo(newPass, oldPass)) return true;
  Push("LABEL_TITLE_ERR", "SUB_ERR_MSG_144");
  return false;
}

// ---- The link to the other network

void MenuContents::_ShowTwitter() {
  // The same button links and unlinks; the profile's flag at the time of the click decides which.
  if (UserProfileController::GetInstance()->localProfile()->IsTwitterConnect)
    OnTwitterCancelDialog();
  else
    OnTwitterDialog();
}

void MenuContents::OnTwitterDialog() {
  // The connection starts only after the player has agreed to this explanation.
  Push("TWITTER_OPTION_TITLE", "TWITTER_MENU_MSG")
      ->SetUpChoice({this, &MenuContents::OnTwitterConnectDialog});
}

// It stays open, so that a mistyped PIN can be mended.
void MenuContents::OnTwitterConnectDialog() {
  // Asked before the dialog is built, so a refusal leaves no PIN field behind.
  if (!TwitterEventHandler::CanConnect()) return;
  Ref<KOVA_DialogBase> dialog = Push("TWITTER_OPTION_TITLE", nullptr);
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TwitterContents"))
                      ->GetComponent<TwitterContents>();
  // GetCode is called inside the action, hence at each confirmation. Read while setting up, it
  // would miss what the player types afterwards.
  dialog->SetUpDialog({this, [this, contents] { _BindTwitter(contents->GetCode()); }}, {},
                      {dialog, &KOVA_DialogBase::PopOut});
  // Comes last, when the field for the PIN and its actions are already in place.
  TwitterEventHandler::Instance()->StartConnect();
}

void MenuContents::_BindTwitter(const std::string& pin) {
  auto tell = [] {
    KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_E04_2"),
                                         Locale::Get("UI_E04_2") + Locale::Get("UI_D08_12"));
  };
  // Success and failure each get their own notice. Neither closes the PIN dialog from here.
  TwitterLink::Bind(*this, pin, tell, [] { Push("TWITTER_OPTION_TITLE", "TWITTER_REBIND_MISS"); });
}

void MenuContents::OnTwitterCancelDialog() {
  // The link is undone only by the choice's action, and the closing message waits for Unbind to
  // call back.
  Push("TWITTER_BIND_CANCEL", "TWITTER_BIND_CANCEL_MES")->SetUpChoice([] {
    TwitterLink::Unbind([] { Push("TWITTER_BIND_CANCEL", "TWITTER_BIND_CANCEL_COMP_MES"); });
  });
}
