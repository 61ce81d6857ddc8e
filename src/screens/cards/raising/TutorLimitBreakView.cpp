/*
 * Asks the server what the next step of a tutor's level limit costs, shows the terms and commits
 * them when the player agrees. Setting a target clears the old terms and sends a preview at once;
 * its reply fills _books, now_amount and the price. While _books is null there are no terms, and
 * neither OnUpdate nor _OnDecide acts. Items picked by hand change the icon and use_item_list, but
 * not the request.
 */
#include "screens/cards/raising/TutorLimitBreakView.h"

#include "app/view/ViewController.h"
#include "data/game/GameConst.h"
#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "frontend2/cards/CharactorView.h"
#include "screens/cards/CardScreens.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/icon/IconRows.h"
#include "ui/icon/RewardIcon.h"

DESCRIBE(TutorLimitBreakView, TutorRaisingView)

namespace {

constexpr const char* NoLevel = "Lv -";

}  // namespace

void TutorLimitBreakView::Reset(const CV::ViewOptions& options) {
  use_item_list.clear();
  TutorRaisingView::Reset(options);
  if (select_hero) CardScreens::PlayChoiceVoice();
}

// The presents in the header can be opened above it, and bring books.
void TutorLimitBreakView::OnUpdate() {
  // A stock larger than now_amount sets the same target again, which asks for a new preview. That
  // clears _books, so this test stays false until the reply has stored the new count; otherwise it
  // would send a request on each update.
  if (select_hero && _books && _OwnedBooks() > now_amount) _SetTarget(select_hero);
}

int32_t TutorLimitBreakView::_OwnedBooks() const {
  return LocalPlayer::Profile().inventory.GetItemAmount(_bookType, _books->id());
}

void TutorLimitBreakView::_ShowTarget() {
  _books = nullptr;
  _ReturnCardIcon();
  _Write("TUTOR_NOW_LEVEL_TXT",
         select_hero ? _LevelText(std::to_string(select_hero->maxIconLevel())) : NoLevel);
  _Write("TUTOR_AFTER_LEVEL_TXT", NoLevel);
  _Write("TUTOR_ITEM_NAME", "");
  _Write("TUTOR_USE_ITEM_TXT", "");
  // A target leads straight to a request here. That is why _ForgetChoice clears the target:
  // setting the same one again would repeat the preview that has just failed.
  if (select_hero) _Preview();
}

// Needs a target. _ShowPreview can call it unchecked, since the base drops replies that come after
// the target was changed or cleared.
std::string TutorLimitBreakView::_LevelText(const std::string& limit) const {
  return "Lv " + std::to_string(select_hero->level()) + "/" + limit;
}

API::Request TutorLimitBreakView::_Send(bool isTest, OnRaised onReply) const {
  return API::GrowthTutorLimitBreak(select_hero->id(), isTest, std::move(onReply));
}

void TutorLimitBreakView::_ShowPreview(const Reply::Data& preview) {
  const API::TutorLimitBreak& step = preview.growthTutorLimitBreak;
  _bookType = Game::ItemType(MParser::ToInt(step.itemType));
  _books = std::make_shared<Content>(Game::ConstExtensions::ToContentType(_bookType),
                                     MParser::ToInt(step.reqAmount), step.itemId);
  now_amount = _OwnedBooks();
  _BorrowItemIcon("TUTOR_ITEM_ICON_BG")->SetReward(_books, true);
  _Write("TUTOR_AFTER_LEVEL_TXT", _LevelText(step.maxLevel));
  _Write("TUTOR_ITEM_NAME", _books->contentTypeText());
  _Write("TUTOR_USE_ITEM_TXT", std::to_string(now_amount) + "/" + std::to_string(_books->amount()));
  int32_t coins = MParser::ToInt(step.useCoin);
  // A price of 0 keeps the button off even if the server calls the step possible.
  _SetPrice(coins, coins != 0 && step.is_possibility());
}

void TutorLimitBreakView::_OnDecide() {
  if (!_books || !_CheckCoins(RefusalTitle, TooFewCoins)) return;
  // With 3 books owned and 5 needed the player gets a message; with exactly 5 the question
  // follows.
  if (now_amount < _books->amount()) {
    DialogController::Show(RefusalTitle, "TUTOR_LIMITBREAK_NO_ITEM");
    return;
  }
  DialogInfo::Ptr question = DialogInfo::OfMessage(
      "UI_G02_03",
      Common::Locale::Get("REINFORCE_DIALOG_LIMITBREAK_CONFIRM", "@NUM", need_coin, "@BOOK", _books->text()));
  IconRows::Line icons = IconRows::AddLine(*question, 320, 120);
  IconRows::Put(icons, select_hero, {-160, 0, 0});
  IconRows::Put(icons, _books, {160, 0, 0});
  _Ask(question);
}

void TutorLimitBreakView::_OnRaised() {
  CardCanvasView::Open<CharactorView>()->TutorSeting(select_hero, false);
}

void TutorLimitBreakView::_OnClickItem() {
  CV::ViewController::GetInstance()->PushView(
      "ReinforceItemInventory",
      {{"Title", Common::Locale::Get("UI_F09_24")},
       {"InventoryLayout", ItemInventoryView::InventoryLayout::Reinforce},
       {"BackView", "POP"},
       {"CallBack", ReinforceItemInventory::Chosen(this, &TutorLimitBreakView::_ShowChosenItem)},
       {"SelectItems", use_item_list}});
}

void TutorLimitBreakView::_ShowChosenItem(const ReinforceItemInventory::Units& units) {
  use_item_list.clear();
  for (const auto& unit : units)
    use_item_list.push_back(
        {int32_t(unit->unitdata.item->item()->itemType()), unit->unitdata.item->id(), unit->SelectNum()});
  // The icon of the books or of an earlier pick goes back first, or the new one would lie on top
  // of it. An empty choice leaves the slot bare.
  _ReturnCardIcon();
  if (!units.empty()) {
    engine::Ref<RewardIcon> icon = _BorrowItemIcon("TUTOR_ITEM_ICON_BG");
    icon->SetReward(units[0]->unitdata.item);
    icon->SetStackNum(units[0]->SelectNum());
  }
  CV::ViewController::GetInstance()->PopView();
}
