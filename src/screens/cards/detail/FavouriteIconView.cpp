/*
 * Lets the player pick one of five marks in a dialog and passes the choice to a callback. Init
 * builds the content, Reset takes the callback and the starting mark, and OnEnter puts the content
 * into a dialog with two buttons. Clicks in between only move the selection, which is reported on
 * OK.
 */
#include "screens/cards/detail/FavouriteIconView.h"

using Game::FavouriteIcon;

DESCRIBE(FavouriteIconView, FolderDialogView)

namespace {

// Pairs each mark with its button layer, for clicks as well as for placing the selection frame.
// `none` has no entry.
constexpr std::pair<FavouriteIcon, const char*> IconButtons[] = {{FavouriteIcon::star, "DIALOG_BTN_STAR"},
                                                                 {FavouriteIcon::stick, "DIALOG_BTN_STICK"},
                                                                 {FavouriteIcon::cross, "DIALOG_BTN_CROSS"},
                                                                 {FavouriteIcon::shield, "DIALOG_BTN_SHIELD"},
                                                                 {FavouriteIcon::sword, "DIALOG_BTN_SWORD"}};

}  // namespace

void FavouriteIconView::Init() {
  _layout = ScreenLayout("UI_G12");
  _layout.Build(Object(), {"DIALOG"});
  _SetContent(_layout.Layer("DIALOG"));
}

void FavouriteIconView::Reset(const CV::ViewOptions& options) {
  _cb = options.Get<Chosen>("callback");
  _Select(options.Get("Icon", FavouriteIcon::none));
}

void FavouriteIconView::OnEnter() {
  DialogInfo::Ptr dialog = DialogInfo::Make();
  dialog->title = "UI_G12_1";
  dialog->style = DialogStyle::BasicWide;
  dialog->hasInnerSprite = false;
  // This button clears the mark: it reports `none`, whatever is selected.
  dialog->AddBottomButton("UI_G12_2", DialogButton::ButtonType::BottomCancel,
                          {this, [this](const std::string&) { _cb(FavouriteIcon::none); }});
  dialog->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK,
                          {this, [this](const std::string&) { _cb(_currentIcon); }});
  _ShowInDialog(dialog);
}

void FavouriteIconView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  for (auto [icon, layer] : IconButtons)
    if (button == _layout.Layer(layer)) _Select(icon);
}

void FavouriteIconView::_Select(FavouriteIcon icon) {
  _currentIcon = icon;
  engine::Ref<engine::SceneObject> marker = _layout.Layer("DIALOG_SELECT");
  // A mark without a button, such as `none`, yields the end of the table. The frame is then
  // hidden, and `button` must not be dereferenced, which the test of Active() below ensures.
  const auto* button = std::ranges::find(IconButtons, icon, [](const auto& entry) { return entry.first; });
  marker->SetActive(button != std::end(IconButtons));
  if (marker->Active()) marker->SetLocalPosition(_layout.Layer(button->second)->LocalPosition());
}
