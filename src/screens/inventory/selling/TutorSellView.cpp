/*
 * Shows the tutors chosen for sale as icons and asks, in a dialog, whether to sell them for the
 * listed gains. `Reset` borrows the icons, `OnEnter` builds the dialog from the same options, and
 * `Cleanup` gives the icons back. The sale itself is the callback behind the OK button.
 */
#include "screens/inventory/selling/TutorSellView.h"

#include "data/cards/CardMasters.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "foundation/text/Locale.h"
#include "ui/ScreenParts.h"
#include "ui/icon/CardIconManager.h"

using engine::Ref;
using Tutors = std::vector<std::shared_ptr<Tutor>>;

DESCRIBE(TutorSellView, FolderDialogView)

std::string TutorSellView::GainsText(const TutorSellSettings& gains) {
  std::string text = "獲得アイテム\n";
  for (const auto& item : gains.content_list) text += item->text() + "\n";
  return text + "獲得コイン " + std::to_string(gains.coin);
}

void TutorSellView::Init() {
  _layout = ScreenLayout("tutor_sell");
  _layout.Drop({"SELL"});
  _layout.Build(Object(), {"CONTENT"});
  _SetContent(_layout.Layer("CONTENT"));
}

void TutorSellView::Reset(const CV::ViewOptions& options) {
  constexpr size_t Places = 10;
  for (const auto& tutor : options.Get<Tutors>("SELECT_TUTOR")) {
    // The layout is used for ten icons at most; the size of the list is also the number of the
    // next free place.
    if (_iconList.size() == Places) break;
    Ref<engine::Widget> place =
        _layout["CONTENT_ICON_EMPTY_POS_" + std::to_string(_iconList.size())]->uiSprite;
    Ref<CardIcon> icon = _iconList.emplace_back(ScreenParts::BorrowIconOn(*place));
    icon->SetupTutor(tutor);
    icon->SetEventBonus(0);
    icon->ButtonDisable(false);
  }
}

void TutorSellView::OnEnter() {
  // Counted from the option and not from the icons: twelve tutors show ten icons, but the text
  // says 12.
  size_t count = viewOptions().Get<Tutors>("SELECT_TUTOR").size();
  auto info = DialogInfo::OfMessage("UI_F09_09", Common::Locale::Get("UI_F09_22", "@NUM", count));
  info->innerPaddingLeftRight = 25;
  std::string gains = GainsText(viewOptions().Get<TutorSellSettings>("SELL_DATA"));
  info->AddLine({DialogLabel::Make(gains)->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton(DialogButton::ButtonType::BottomCancel);
  info->AddBottomButton(DialogButton::ButtonType::BottomOK,
                        viewOptions().Get<DialogItem::Callback>("OK_ACTION"));
  _ShowInDialog(info, 1);
}

void TutorSellView::Cleanup() {
  // Emptying the list lets the next `Reset` start at place 0 again.
  for (const Ref<CardIcon>& icon : std::exchange(_iconList, {})) CardIconManager::GetInstance()->Return(icon);
}
