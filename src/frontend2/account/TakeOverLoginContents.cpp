/*
 * Opens a dialog for code and password, logs in with them, and closes it once the reply says that
 * the account exists. Open registers the contents as a listener, which is how the reply reaches
 * OnUserBindKeyCompleted.
 */
#include "frontend2/account/TakeOverLoginContents.h"

#include "app/resource/ResourceManager.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "server/MRequestController.h"

using engine::Ref;

DESCRIBE(TakeOverLoginContents, engine::Component, {"code", &TakeOverLoginContents::TakeOverCode},
         {"password", &TakeOverLoginContents::Password})

Ref<KOVA_DialogBase> TakeOverLoginContents::Open() {
  Ref<KOVA_DialogBase> dialog = KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("UI_A05_2"), "");
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TakeOverLoginContents"))
                      ->GetComponent<TakeOverLoginContents>();
  // Replaces the Enter action from DialogPush, which would close the dialog at once.
  dialog->SetUpDialog({contents, &TakeOverLoginContents::_Login}, {}, {dialog, &KOVA_DialogBase::PopOut});
  UserAccountManager::GetInstance()->RegisterListener(contents);
  return dialog;
}

void TakeOverLoginContents::_Login() {
  if (!MRequestController::GetInstance()->IsBusy())  // by another tap
    UserAccountManager::GetInstance()->LoginWithKey(TakeOverCode->Value(), Password->Value());
}

void TakeOverLoginContents::OnUserBindKeyCompleted(bool accountExist, const Server::Json::BindJson&) {
  // The contents lie inside the dialog, so it is found by looking upwards.
  if (accountExist) Object()->GetComponentAbove<KOVA_DialogBase>()->PopOut();
}
