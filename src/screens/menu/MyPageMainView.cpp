/*
 * Builds one centered label in Init and writes the player's name into it at each Reset, so the
 * local profile has to be there by then.
 */
#include "screens/menu/MyPageMainView.h"

#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Pending.h"
#include "engine/widgets/Label.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

DESCRIBE(MyPageMainView, BaseView)

void MyPageMainView::Init() {
  backgroundType = BackGroundController::Background::BG01;
  // Starts empty; the name is read only in Reset, so a changed name appears with the next one.
  _name = WIDAFactory::CreateText("", 40, 0, 600, 60, engine::Label::Align::Center,
                                  engine::Label::Overflow::Shrink, Object());
  _name->SetMarks(false);
  CV::ShortcutExtensions::AddOutline(_name);
}

void MyPageMainView::Reset(const CV::ViewOptions&) {
  PENDING("the home screen");
  _name->SetText(UserProfileController::GetInstance()->localProfile()->username());
}
