/*
 * Builds the dialogs and card grids with which a player edits the profile, and passes on what was
 * entered or picked. A dialog is described first, with its result callback, then shown, and only
 * after that are its input fields filled. A picked card goes from the grid's CardChangeMember
 * option into an API call, and the reply passes through Applying, which updates the local player
 * before the caller's own callback runs. No state is kept here between calls: each callback
 * captures what it needs.
 */
#include "screens/menu/profile/ProfileEdits.h"

#include "app/sound/SoundManager.h"
#include "app/view/BaseView.h"
#include "app/view/ViewController.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "data/player/PortfolioReplies.h"
#include "data/player/UserPortfolio.h"
#include "engine/input/Input.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/InventoryOptions.h"
#include "screens/menu/profile/ProfileRows.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogInput.h"

using engine::Action;
using engine::Ref;
using LocalPlayer::Profile;
using ButtonType = DialogButton::ButtonType;
using Input = std::shared_ptr<DialogInput>;

namespace {

constexpr int IntroductionLimit = 30;
constexpr auto Center = DialogItem::Alignment::Center;

Ref<CV::ViewController> Views() {
  return CV::ViewController::GetInstance();
}

// The name is also the key under which a result callback reads the text with GetInputField. The
// input is returned so that the caller can reach its widget once the dialog is shown.
Input AddInput(DialogInfo& info, const std::string& name, int limit) {
  Input input = DialogInput::Make(name)->SetCharacterLimit(limit);
  info.AddLine({input->SetAlignment(Center)});
  return input;
}

// ---- Texts

void AskForText(const DialogInfo::Ptr& info, const std::string& text, int limit,
                Action<const std::string&> send) {
  Input input = AddInput(*info, "TEXT", limit);
  info->AddBottomButton("LABEL_BACK", ButtonType::BottomCancel);
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  // Whichever button ends the dialog, the result comes here. Only OK sends the text, so after a
  // cancel neither the profile nor the caller's callback is touched.
  info->resultCallback = [send = std::move(send)](const DialogResult& result) {
    if (result.buttonName == "LABEL_OK") send(result.GetInputField("TEXT"));
  };
  DialogController::Show(info);
  input->SetDefaultText("");  // else an empty field shows its name
  // The player edits the present text instead of starting from nothing.
  input->input()->SetValue(text);
}

// ---- Cards

API::OnSuccess<Server::Json::GetPortfolioJson> Applying(Action<> onSaved) {
  // A respond of 1 means that the change was accepted, and the user in the reply replaces the
  // local values. With another number the player sees the refusal and the old values stay. onSaved
  // runs in both cases, and last, so a screen that redraws itself there reads the final state.
  return [onSaved = std::move(onSaved)](const Server::Json::GetPortfolioJson& reply) {
    reply.respond == 1 ? LocalPlayer::Apply(reply.user) : LocalPlayer::ShowRefusal(reply);
    onSaved();
  };
}

// What the favourite and helper grids have in common: one card at most, and none selected at the
// start. backView is "POP" for a grid that was pushed, or the name of the screen to return to for
// one that took its place.
CV::ViewOptions PickerOptions(std::string title, InventoryLayout layout, std::string backView,
                              Action<> onBack) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  return {{"Title", std::move(title)}, {"BackView", std::move(backView)}, {"InventoryLayout", layout},
          {"SelectedCardMax", 1},      {"BackAction", std::move(onBack)}, {"SelectingList", CardIds()}};
}

CV::ViewOptions FavouriteOptions(std::string backView, Action<> onBack, Action<> onChosen, Action<> onSaved) {
  CV::ViewOptions options =
      PickerOptions("お気に入り選択", InventoryLayout::Favorite, std::move(backView), std::move(onBack));
  options.Set("BulkSetting", true);
  // Two callbacks at two moments: onChosen runs as soon as the request is sent, onSaved only with
  // the reply. Applying gets a copy of onSaved, so the option keeps its own for another choice.
  options.Set("CardChangeMember", FavouritePicked([onChosen = std::move(onChosen),
                                                   onSaved = std::move(onSaved)](uint32_t uid, int32_t type) {
                API::UserFavoriteChara(ProfileRows::OwnCard(uid, type), Applying(onSaved));
                onChosen();
              }));
  return options;
}

Action<> BringingForward(Ref<BaseView> screen) {
  return {screen, [screen] { Views()->BringViewForward(screen); }};
}

// It names no view, so it relies on the grid being the one that PopView removes.
void PopGrid() {
  Views()->PopView();
}

// ---- The hand-over

void AddHeading(DialogInfo& info, const char* key) {
  info.AddLine({DialogLabel::Make(key)->SetAlignment(Center)});
  info.AddLine({std::make_shared<DialogWhiteDividingLine>()->SetAlignment(Center)});
}

// The heading's text key doubles as the input's name, so the result is read with the same
// constant. The field alone enforces the maximum length; PasswordsWillDo checks only the minimum.
Input AddPassword(DialogInfo& info, const char* heading) {
  AddHeading(info, heading);
  return AddInput(info, heading, ServerConfig::transferPWDMax)
      ->SetValidation(DialogInput::Validation::Alphanumeric);
}

// Reads the code from the profile and not from the dialog's field, so it needs no hold on the
// dialog.
void CopyCode(const std::string& /*button*/) {
  engine::Input::SetClipboard(Profile().keyCode);
  DialogController::Show("LABEL_TITLE_ERR", "UI_J05_64");
}

// Keeps the button switched off until the passwords will do. There is no old one the first time.
void GuardButton(Ref<engine::Button> button, Ref<engine::InputField> oldField,
                 Ref<engine::InputField> newField) {
  // Captures by value, because the fields outlive this function's parameters. Each change reads
  // both fields again and ignores the typed text, since the verdict depends on the pair.
  auto check = [=](const std::string& /*typed*/) {
    button->SetEnabled(ProfileEdits::PasswordsWillDo(newField->Value(), oldField ? oldField->Value() : ""));
  };
  for (const auto& field : {oldField, newField})
    if (field) field->onChange.Add({button, check});
  // Nothing has been typed yet, so no change would set the button's first state.
  check("");
}

}  // namespace

namespace ProfileEdits {

void AskForName(Action<> onComplete) {
  AskForText(DialogInfo::OfMessage("UI_J05_46", "UI_J05_47"), Profile().username(),
             ServerConfig::playerNameLimit, [onComplete = std::move(onComplete)](const std::string& name) {
               UserProfileLogic::GetInstance()->ChangeName(name, onComplete);
             });
}

void AskForIntroduction(const std::string& title, Action<> onComplete) {
  // OwnPortfolio returns an empty portfolio, not null, so before the server has told, the field
  // merely starts blank.
  AskForText(DialogInfo::OfMessage(title, "自己紹介変更"), ProfileRows::OwnPortfolio()->selfIntroduction,
             IntroductionLimit, [onComplete = std::move(onComplete)](const std::string& text) {
               UserProfileLogic::GetInstance()->ChangeMessage(text, onComplete);
             });
}

void PickHelper(Ref<BaseView> screen, Action<> onSaved) {
  CV::ViewOptions options =
      PickerOptions("助っ人選択", InventoryLayout::ChooseOne, "POP", BringingForward(screen));
  options.Set("DisableBigX", 1);  // no entry for no card
  options.Set("CardChangeMember", CardPicked([onSaved = std::move(onSaved)](uint32_t uid) {
                // If the inventory has no tutor with this uid, no request is sent and onSaved does
                // not run, but the grid still closes. Otherwise it closes without waiting for the
                // reply.
                if (auto tutor = Profile().inventory.GetTutor(uid))
                  API::UserHelperChara(tutor, Applying(onSaved));
                PopGrid();
              }));
  Views()->PushView("SimpleTutorInventoryView", options);
}

void PickFavourite(Ref<BaseView> screen, Action<> onSaved) {
  Views()->PushView("HeroInventoryView",
                    FavouriteOptions("POP", BringingForward(screen), &PopGrid, std::move(onSaved)));
}

void SwitchToFavourites(const std::string& screenName) {
  // One action serves both the way back and the saved choice. onChosen stays empty, so the grid
  // remains until the reply arrives, and a refusal leads back as well. The name is captured as a
  // copy because the caller's string may be gone by then.
  Action<> comeBack = [screenName] { Views()->SwitchView(screenName); };
  Views()->SwitchView("HeroInventoryView", FavouriteOptions(screenName, comeBack, {}, comeBack));
}

// Take a minimum of 8 and an account with a password: "abcd1234" fails if the old one is the same,
// and "abcd1235" passes. Whether the old password is the right one is not checked here, only its
// length. size() counts bytes, which equals the characters only in single-byte text.
bool PasswordsWillDo(const std::string& newPassword, const std::string& oldPassword) {
  auto isLongEnough = [](const std::string& text) { return text.size() >= ServerConfig::transferPWDMin; };
  return isLongEnough(newPassword) &&
         (!Profile().hasKeyCodePassword || (isLongEnough(oldPassword) && newPassword != oldPassword));
}

std::string PasswordHint() {
  return Common::Locale::Get("UI_J05_50", "@MIN", ServerConfig::transferPWDMin, "@MAX",
                             ServerConfig::transferPWDMax);
}

void ShowHandOver() {
  // Each key is at once heading, input name and key to the result. Being constexpr, they can be
  // used in the callback below without a capture.
  constexpr const char *OldPassword = "UI_J05_43", *NewPassword = "UI_J05_44";
  constexpr int Height = 725, NoteSize = 20;
  auto info = DialogInfo::Make();
  info->title = "UI_J05_37";
  info->maxHeight = Height;
  AddHeading(*info, "UI_J05_56");
  info->AddLine({DialogLabel::Make("UI_J05_63", NoteSize)->SetAlignment(Center)});
  Input code = AddInput(*info, "", 0);
  info->AddLine({DialogButton::Make("UI_J05_57", ButtonType::smallBlue, &CopyCode)
                     ->SetAlignment(Center)
                     ->SetPadding(0, 16, 0, 0)});
  // Null when the account has no password yet; the hint loop and GuardButton both allow for that.
  Input oldPassword = Profile().hasKeyCodePassword ? AddPassword(*info, OldPassword) : nullptr;
  Input newPassword = AddPassword(*info, NewPassword);
  info->AddBottomButton("LABEL_CANCEL", ButtonType::BottomCancel);
  auto ok = info->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  info->resultCallback = [](const DialogResult& result) {
    if (result.buttonName != "LABEL_OK") return;
    UserAccountManager::GetInstance()->RebindKey(result.GetInputField(OldPassword),
                                                 result.GetInputField(NewPassword));
  };
  DialogController::Show(info);
  code->input()->SetValue(Profile().keyCode);
  // The field only displays the code, so typing in it is switched off once it is filled.
  code->SetEnable(false);
  for (const Input& password : {oldPassword, newPassword})
    if (password) password->SetDefaultText(PasswordHint());
  GuardButton(ok->button(), oldPassword ? oldPassword->input() : nullptr, newPassword->input());
}

}  // namespace ProfileEdits
