/*
 * Handles the support dialog: a take-over login, a help page, a mail to support and clearing the
 * cache. Each choice closes the dialog through m_Dialog, which OnStarted looks up if nobody has
 * set it. Clearing the cache goes on in two further dialogs, a question and then a notice that
 * leads back to the launch state.
 */
#include "frontend2/menu/SupportContents.h"

#include "app/Email.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "foundation/text/Locale.h"
#include "foundation/text/Utils.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TakeOverLoginContents.h"

using Common::Locale;
using engine::Ref;

DESCRIBE(SupportContents, engine::Component, {"takeOver", &SupportContents::TakeOverButton},
         {"question", &SupportContents::QuessionButton}, {"help", &SupportContents::HelpButton},
         {"clearCache", &SupportContents::CacheClearButton})

void SupportContents::OnStarted() {
  if (!m_Dialog) m_Dialog = Object()->GetComponentAbove<KOVA_DialogBase>();
  TakeOverButton->onClick.Add({this, &SupportContents::TakeOver});
  QuessionButton->onClick.Add({this, &SupportContents::Quession});
  HelpButton->onClick.Add({this, &SupportContents::Help});
  CacheClearButton->onClick.Add({this, &SupportContents::_ShowClearCache});
  // Hidden on every start, though its handler is tied above; the button works only if it is
  // activated later.
  TakeOverButton->Object()->SetActive(false);
}

// Only hides, and OnStarted shows nothing again, so the two may run in either order.
void SupportContents::SwitchPopMenu() {
  TakeOverButton->Object()->SetActive(false);
  CacheClearButton->Object()->SetActive(false);
}

void SupportContents::TakeOver() {
  TakeOverLoginContents::Open();
  m_Dialog->PopOut();
}

// This button opens the web page; the mail belongs to Help.
void SupportContents::Quession() {
  Common::Utils::OpenUrlOrDeepLink(ServerConfig::GetInstance()->help_web_url);
  m_Dialog->PopOut();
}

void SupportContents::Help() {
  const auto& account = UserAccountManager::GetInstance()->localAccount();
  // With no local account the mail is still prepared, with an empty id.
  Email::SetEmailToCS(account ? account->uid : "");
  m_Dialog->PopOut();
}

void SupportContents::_ShowClearCache() {
  m_Dialog->PopOut();
  Ref<KOVA_DialogBase> question = KOVA_Manager::Instance()->DialogPush(Locale::Get("LABEL_CLEAR_CACHE"),
                                                                       Locale::Get("LABEL_CLEAR_CACHE_DESC"));
  // The action is static and needs nothing of this component, whose dialog was closed above.
  question->SetUpChoice(&SupportContents::_ClearCache);
}

// What is missing then comes with the next start.
void SupportContents::_ClearCache() {
  // The bundles are gone before the notice appears, so confirming it is no longer a choice but the
  // way back to the launch state.
  AssetBundleManager::GetInstance()->RemoveAllBundles();
  Ref<KOVA_DialogBase> notice = KOVA_Manager::Instance()->DialogPush(Locale::Get("LABEL_CLEAR_CACHE"),
                                                                     Locale::Get("LABEL_CLEAR_CACHE_END"));
  notice->SetUpDialog({notice,
                       [notice] {
                         CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
                         notice->PopOut();
                       }},
                      {}, {});
  notice->CloseButtonActive(false);  // without the title, nothing would be missing
}
