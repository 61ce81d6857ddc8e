/*
 * Shows the player's own profile by fitting the shared ProfileRows layout into a dialog: some
 * layers are moved, others switched off. The buttons start edits in ProfileEdits, which receive
 * SetUpContent as their action to fill the rows anew.
 */
#include "screens/menu/profile/PlayerInfoView.h"

#include "data/player/UserPortfolio.h"
#include "screens/menu/profile/ProfileEdits.h"

DESCRIBE(PlayerInfoView, FolderDialogView)

DialogInfo::Ptr PlayerInfoView::MakeDialog() {
  constexpr int Width = 583, Height = 725;
  auto info = DialogInfo::Make();
  info->title = "UI_J05_1";
  info->style = DialogStyle::EmptyWide;
  info->hasInnerSprite = false;
  info->width = Width;
  // Equal limits fix the height, whatever the content measures.
  info->minHeight = info->maxHeight = Height;
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  return info;
}

void PlayerInfoView::Init() {
  _rows.Build(Object());
  // The dialog has a frame of its own, and no row for the id: the name's row takes its place.
  const ScreenLayout& layout = _rows.Layout();
  // The layer's position is a shift from where it was drawn: with backgrounds at y 200 and 140 it
  // moves up by 60.
  layout.Layer("ACCOUNT_NAME")
      ->SetLocalPosition(layout.Place("ACCOUNT_UID_BG") - layout.Place("ACCOUNT_NAME_BG"));
  // Without the gauge, the level stands in the middle of its row.
  layout.Layer("ACCOUNT_LEVEL_VALUE")
      ->SetLocalPosition({layout.Place("ACCOUNT_LEVEL_VALUE").x, layout.Place("ACCOUNT_LEVEL_TITLE").y, 0});
  for (const char* unused : {"LIST", "ACCOUNT_UID", "ACCOUNT_LEVEL_TRACK", "ACCOUNT_LEVEL_LEVEL_GAUGE"})
    layout.Layer(unused)->SetActive(false);
  _SetContent(layout.Layer("ACCOUNT"));
}

void PlayerInfoView::SetUpContent() {
  ProfileRows::InfoData data = ProfileRows::OwnData();
  // Replaces the count that OwnData supplies with the total from the portfolio, which therefore
  // has to be loaded by now.
  data.tutor_num = std::to_string(ProfileRows::OwnPortfolio()->totalTutorCount);
  _rows.Show(data);
}

void PlayerInfoView::OnLeave() {
  _rows.GiveBackIcons();
}

void PlayerInfoView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTN_CHANGENAME") ProfileEdits::AskForName({this, &PlayerInfoView::SetUpContent});
  if (name == "BTN_MESSAGE")
    ProfileEdits::AskForIntroduction("UI_J05_46", {this, &PlayerInfoView::SetUpContent});
  if (name == "BTN_FAVORITE") ChangeFavorite();
  if (name == "BTN_HELPER") ChangeMember();
}

void PlayerInfoView::ChangeMember() {
  ProfileEdits::PickHelper(this, {this, &PlayerInfoView::SetUpContent});
}

void PlayerInfoView::ChangeFavorite() {
  ProfileEdits::PickFavourite(this, {this, &PlayerInfoView::SetUpContent});
}
