/*
 * Binds the two ways to an account of another device: one button logs in through Twitter, the
 * other opens the dialog for code and password. m_Dialog has to be set before the second is
 * pressed, because that press closes it.
 */
#include "frontend2/account/LoginContents.h"

#include "data/account/UserAccountManager.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TakeOverLoginContents.h"

DESCRIBE(LoginContents, engine::Component, {"twitter", &LoginContents::ButtonTwitterLogin},
         {"code", &LoginContents::ButtonLogin})

void LoginContents::Seting() {
  // Listeners are added without removing old ones, so Seting should run once per object.
  ButtonTwitterLogin->onClick.Add({this, [] {
                                     UserAccountManager::GetInstance()->SaveLocalAccountOld();
                                     UserAccountManager::GetInstance()->LoginWithTwitter({}, [] {
                                       KOVA_Manager::Instance()->DialogPush(
                                           Common::Locale::Get("TWITTER_OPTION_TITLE"),
                                           Common::Locale::Get("TWITTER_REBIND_MISS"));
                                     });
                                   }});
  ButtonLogin->onClick.Add({this, [this] {
                              // As in the Twitter way, the local account is saved before any login
                              // starts.
                              UserAccountManager::GetInstance()->SaveLocalAccountOld();
                              TakeOverLoginContents::Open();
                              m_Dialog->PopOut();
                            }});
}
