/*
 * Lets a player without a usable account start a new game or take over an existing one. OnEnter
 * opens the choice and listens to the account manager, whose replies decide what follows: an
 * account that was found is named and confirmed before Login, and otherwise a name is asked for
 * and a new player registered. The view itself is little more than the holder of these dialogs and
 * is popped when the choice is dismissed.
 */
#include "screens/menu/launch/LoginView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/account/AccountReplies.h"
#include "data/game/ServerConfig.h"
#include "engine/platform/Log.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TakeOverLoginContents.h"
#include "ui/DialogController.h"

using Common::Locale;
using engine::Ref;
using Type = DialogButton::ButtonType;
using Align = DialogItem::Alignment;

DESCRIBE(LoginView, BaseView)

namespace {

// The one refusal of a takeover that OnUserBindKeyCompleted reports itself.
constexpr int32_t WrongHandOverCode = 112;

std::string DescribeAccount(const Server::Json::BindJson& json) {
  return "名前:" + json.data.name + "\nUID:" + json.data.uid +
         "\nこのアカウントを引継ぎます。\n以前の端末ではログインできなくなりますが、\nよろしいですか？";
}

// For a message with a player's name in it.
DialogInfo::Ptr DialogWithName(const std::string& title, const std::string& message) {
  auto info = DialogInfo::Make();
  auto label = DialogLabel::Make(message);
  // A name may hold characters that the label would take for formatting; with marks off they
  // appear as typed.
  label->marks = false;
  info->title = title;
  info->AddLine({label->SetAlignment(Align::Center)});
  return info;
}

void Login() {
  UserAccountManager::GetInstance()->LoginAccount(true);
}

}  // namespace

void LoginView::OnLoad() {
  BaseView::OnLoad();
  isOpaqueFullscreen = false;
}

void LoginView::OnEnter() {
  _LoginShowPopup();
  UserAccountManager::GetInstance()->RegisterListener(this);
  BaseView::OnEnter();
}

void LoginView::OnLeave() {
  // Pairs with the registration in OnEnter, so replies that come after the view is left open no
  // dialogs from here.
  UserAccountManager::GetInstance()->UnregisterListener(this);
}

void LoginView::OnClickButton(Ref<engine::SceneObject> button) {
  if (button->Name() == "BTN_A") UserAccountManager::GetInstance()->LoginWithGuest();
  if (button->Name() == "BTN_B") UserAccountManager::GetInstance()->LoginWithFacebook();
}

// The choice stays open while what was chosen runs.
void LoginView::_LoginShowPopup() {
  auto info = DialogInfo::Make();
  info->title = "UI_B02_1";
  auto addChoice = [&](const char* text, engine::Action<> choose) {
    // The inner lambda holds its own copy of the action, because the button is pressed long after
    // addChoice and its parameters are gone.
    auto button = DialogButton::Make(
        text, Type::Menu, [choose](const std::string&) { choose(); }, true, SfxId::SE_0000);
    info->AddLine({button->SetAlignment(Align::Center)});
    return button;
  };
  auto newGame = addChoice("UI_B02_2", [] { UserAccountManager::GetInstance()->LoginWithGuest(); });
  addChoice("UI_B02_3", {this, &LoginView::_TakeOverByTwitter});
  addChoice("UI_B02_4", {this, &LoginView::_AccountTransferPopup});
  info->AddBottomButton(Type::BottomBack);
  // Without its dialog the view has nothing to offer, so dismissing the one also removes the other
  // and the title is on top again.
  info->dismissCallback = {this, [this] { CV::ViewController::GetInstance()->PopView(this); }};
  DialogController::Show(info);
  using State = engine::Button::State;  // what most players come for is orange, as everywhere
  // Runs after Show, when the dialog has been built from info and the button can be given its
  // sprites. Hover and pressed share one picture.
  for (auto [state, sprite] : {std::pair(State::Normal, "BTN_OK@NORMAL"),
                               {State::Hover, "BTN_OK@PRESSED"},
                               {State::Pressed, "BTN_OK@PRESSED"}})
    newGame->button()->SetSprite(state, sprite);
}

void LoginView::_TakeOverByTwitter() {
  // Both ways of taking over save the present local account before they start, as the takeover may
  // put another in its place.
  UserAccountManager::GetInstance()->SaveLocalAccountOld();
  UserAccountManager::GetInstance()->LoginWithTwitter(
      [] { engine::Log::Info("TWひきつぎ"); },
      [] { DialogController::Show("TWITTER_OPTION_TITLE", "TWITTER_REBIND_MISS"); });
}

void LoginView::_AccountTransferPopup() {
  UserAccountManager::GetInstance()->SaveLocalAccountOld();
  TakeOverLoginContents::Open();
}

void LoginView::OnUserBindKeyCompleted(bool isExist, const Server::Json::BindJson& json) {
  if (!isExist) {
    // Other failures end here without a dialog from this view.
    if (json.errorDetail.subcode == WrongHandOverCode)
      DialogController::APIError::ErrorDialog(json, DialogController::APIError::Request());
    return;
  }
  Ref<KOVA_DialogBase> dialog =
      KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_B02_5"), DescribeAccount(json));
  // This is a copy of the label's style, so the change has no effect until SetStyle hands it back.
  // Marks are off because the text contains a player's name.
  engine::TextStyle style = dialog->m_MainText->Style();
  style.marks = false;
  dialog->m_MainText->SetStyle(style);
  dialog->SetUpChoice(&Login);
}

// A new game always makes a new player, also on a device that has one.
void LoginView::OnUserBindDeviceCompleted(bool, const Server::Json::BindJson&) {
  _PromptEnterUsenameAndSelectMonsterPopup();
}

void LoginView::OnUserBindFacebookCompleted(bool isExist, const Server::Json::BindJson& json) {
  // No account belongs to this login yet, so it becomes a new player just like a guest.
  if (!isExist) return _PromptEnterUsenameAndSelectMonsterPopup();
  auto info = DialogWithName("UI_B02_5", DescribeAccount(json));
  info->AddBottomButton("LABEL_NO", Type::BottomCancel);
  info->AddBottomButton("LABEL_YES", Type::BottomOK, [](const std::string&) { Login(); });
  DialogController::Show(info);
}

void LoginView::_NameConfirmPopup(const std::string& name) {
  auto info = DialogWithName("UI_A09_1", Locale::Get("UI_A09_2", "@Name", name));
  info->AddBottomButton("LABEL_BACK", Type::BottomCancel);
  info->AddBottomButton("LABEL_OK", Type::BottomOK);
  DialogController::Show(info);
}

void LoginView::_PromptEnterUsenameAndSelectMonsterPopup() {
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_New_2, 0.3f);
  // The field and the OK button are kept as members because _OnInputChanged needs both for as long
  // as the dialog is open.
  _playerName = DialogInput::Make("")->SetCharacterLimit(ServerConfig::playerNameLimit);
  auto info = DialogInfo::Make();
  info->title = "UI_A08_1";
  info->AddLine({DialogLabel::Make("UI_A08_2")->SetAlignment(Align::Center)});
  info->AddLine({_playerName->SetAlignment(Align::Center)});
  info->AddBottomButton(Type::BottomCancel);
  _nameOK = info->AddBottomButton("LABEL_OK", Type::BottomOK,
                                  {this,
                                   [this](const std::string&) {
                                     constexpr int32_t firstMonster = 1;
                                     // The name is read when OK is pressed, so it is the last one
                                     // typed and not the one from the opening of the dialog.
                                     UserAccountManager::GetInstance()->RegisterAccount(
                                         _playerName->input()->Value(), firstMonster);
                                   }},
                                  true, SfxId::SE_0000);
  DialogController::Show(info);
  _playerName->SetDefaultText(Locale::Get("UI_A08_HINT"));
  _playerName->input()->onChange.Add({this, &LoginView::_OnInputChanged});
  // The field starts empty and hasn't reported a change yet; this first call disables OK until
  // something is typed.
  _OnInputChanged("");
}

void LoginView::_OnInputChanged(std::string) {
  // Reads the field itself and ignores the argument. One character is enough to enable OK, and
  // deleting it disables the button again, so an empty name can't be sent from here.
  _nameOK->SetEnable(!_playerName->input()->Value().empty());
}
