#pragma once

#include <string>

#include "engine/objects/Action.h"

class BaseView;

// The dialogs and grids by which the profile screens change the player's profile. Each action runs when the
// server has answered.
namespace ProfileEdits {

void AskForName(engine::Action<> onComplete);
void AskForIntroduction(const std::string& title, engine::Action<> onComplete);

// The grid is pushed above the screen, and leaves with the choice.
void PickHelper(engine::Ref<BaseView> screen, engine::Action<> onSaved);
void PickFavourite(engine::Ref<BaseView> screen, engine::Action<> onSaved);
// The grid takes the place of the screen with this name, which comes back afterwards.
void SwitchToFavourites(const std::string& screenName);

// The code by which another device takes the account over, and its password.
void ShowHandOver();
// The old one counts only where the account has a password.
bool PasswordsWillDo(const std::string& newPassword, const std::string& oldPassword);
std::string PasswordHint();  // for an empty field

}  // namespace ProfileEdits
