/*
 * Fills simple dialogs that close with an OK button: two pages of centred text and a list of
 * links. `DialogWithOk` is the base of all three, and `Page` adds the heading and the text for the
 * first two.
 */
#include "screens/menu/settings/TextViews.h"

#include "data/game/SettingLinks.h"
#include "data/player/UserProfile.h"

using ButtonType = DialogButton::ButtonType;

DESCRIBE(CreditView, FolderDialogView)
DESCRIBE(StatementView, FolderDialogView)
DESCRIBE(SocialLinkView, FolderDialogView)

namespace {

constexpr auto TextCenter = DialogItem::Alignment::Center;

DialogInfo::Ptr DialogWithOk(const char* title) {
  auto info = DialogInfo::Make();
  info->title = title;
  info->AddBottomButton(ButtonType::BottomOK);
  return info;
}

// A longer text scrolls.
DialogInfo::Ptr Page(const char* title, const char* heading, int spaceAroundHeading, const char* text) {
  constexpr int Height = 725;
  DialogInfo::Ptr info = DialogWithOk(title);
  // Equal limits fix the height at 725, so a short text does not shrink the dialog and a long one
  // does not stretch it.
  info->minHeight = info->maxHeight = Height;
  info->AddLine({DialogLabel::Make(heading)
                     ->SetAlignment(TextCenter)
                     ->SetPadding(spaceAroundHeading, spaceAroundHeading, 0, 0)});
  info->AddLine({DialogLabel::Make(text)->SetAlignment(TextCenter)});
  return info;
}

}  // namespace

void CreditView::OnEnter() {
  _ShowInDialog(Page("UI_J03_05", "UI_J09_01", 20, "UI_J09_02"));
}

void StatementView::OnEnter() {
  _ShowInDialog(Page("UI_J03_06", "UI_J14_01", 100, "UI_J14_02"));
}

void SocialLinkView::OnEnter() {
  DialogInfo::Ptr info = DialogWithOk("UI_J16_4");
  // One button per link, in the order of the login data. Without links only OK remains.
  for (const auto& link : UserProfile::loginData()->settingLinks.socialLinks)
    info->AddLine({DialogButton::Make(link->displayText, ButtonType::Menu, [link](const std::string&) {
                     // The callback captures `link` by value, because the loop variable is gone
                     // when the button is tapped.
                     link->OpenUrl();
                   })->SetAlignment(TextCenter)});
  _ShowInDialog(info);
}
