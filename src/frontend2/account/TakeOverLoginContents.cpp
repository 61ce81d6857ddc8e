#include "frontend2/account/TakeOverLoginContents.h"

#include "app/resource/ResourceManager.h"
#include "data/account/UserAccountManager.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"

DESCRIBE(TakeOverLoginContents, engine::Component, {"code", &TakeOverLoginContents::TakeOverCode},
         {"password", &TakeOverLoginContents::Password})

engine::Ref<KOVA_DialogBase> TakeOverLoginContents::Open() {
  engine::Ref<KOVA_DialogBase> dialog =
      KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("UI_A05_2"), "");
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TakeOverLoginContents"))
                      ->GetComponent<TakeOverLoginContents>();
  dialog->SetUpChoice([contents] {
    UserAccountManager::GetInstance()->LoginWithKey(contents->GetTakeOverCode()->Value(),
                                                    contents->GetPassword()->Value());
  });
  return dialog;
}
