/*
 * Opens the inventory screens in their different layouts, each under a sample name of its own. The
 * helpers add the options that their screens share and all end in OpenInventory, which sets the
 * way back and pushes the view. Cards and titles are looked up when a sample is opened, so they
 * follow the present profile and language.
 */
#include "app/view/ViewController.h"
#include "data/events/OfferHeroEvent.h"
#include "data/game/MasterData.h"
#include "debug/DirectToScreen.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "server/logic/LocalPlayer.h"

namespace {

using Common::Locale;
using Sample = DirectToScreen::Sample;
using TutorLayout = TutorInventoryView::TutorInventoryLayout;

const UserInventory& Cards() {
  return LocalPlayer::Profile().inventory;
}

// Takes the options by value, so that BackView is added to its own copy and no caller has to set
// it.
void OpenInventory(const char* screen, CV::ViewOptions options) {
  options.Set("BackView", "POP");
  CV::ViewController::GetInstance()->PushView(screen, options);
}

// The slots become the most cards that can be selected: 0 where the cards are only viewed, 10 for
// a sale, 1 for a single choice. The title is a text key, and a caller's extra options are kept
// beside these.
void PushGrid(const char* screen, const char* title, InventoryLayout layout, int32_t slots,
              CV::ViewOptions options = {}) {
  options.Set("Title", Locale::Get(title));
  options.Set("InventoryLayout", layout);
  options.Set("SelectedCardMax", slots);
  OpenInventory(screen, std::move(options));
}

// Tutor layouts are a separate enum under a separate option, so these don't go through PushGrid
// and carry no selection limit.
void PushTutors(const char* title, TutorLayout layout) {
  OpenInventory("TutorInventoryView", {{"Title", Locale::Get(title)}, {"TutorInventoryLayout", layout}});
}

// One screen serves both directions, told apart by the flag. It takes the last tutor, so the
// inventory must hold one: back() on an empty list is undefined.
void PushTrade(bool buys) {
  OpenInventory("TutorTradeView", {{"Tutor", Cards().GetAllTutors().back()}, {"Buy", buys}});
}

const Sample inventorySamples[] = {
    {"HeroInventoryView", [] { PushGrid("HeroInventoryView", "UI_F09_07", InventoryLayout::AllView, 0); }},
    {"HeroSale", [] { PushGrid("HeroInventoryView", "UI_F09_08", InventoryLayout::Sale, 10); }},
    {"SimpleTutorInventoryView",
     [] { PushGrid("SimpleTutorInventoryView", "UI_F09_10", InventoryLayout::AllView, 0); }},
    {"ReinforceTutorInventoryView",
     [] {
       PushGrid("ReinforceTutorInventoryView", "UI_F09_03", InventoryLayout::SkillRainForce, 10,
                {{"AllTutor", true}});
     }},
    {"TeamInventoryView",
     [] {
       // The first hero is both the current card and the one already selected, so with a limit of
       // 1 the selection starts full.
       uint32_t captain = Cards().GetAllHeroes().front()->id();
       PushGrid("TeamInventoryView", "UI_F02_1", InventoryLayout::ChooseOne, 1,
                {{"CurrentCard", captain}, {"SelectingList", CardIds{captain}}});
     }},
    {"TeamInventoryOffer",
     [] {
       // The offer is parsed from text with bars between its fields. One field lists two
       // conditions with a comma between them; the second has 120 as its number and a label that
       // reads "attack 120 or more".
       auto offer =
           OfferHeroMissionInfo::FromJson("1|1|||1|0|0|0|0|5#1#水属性のヒーロー,2#120#こうげき 120以上|");
       PushGrid("TeamInventoryView", "UI_H06_3", InventoryLayout::Offer, 1, {{"Offer", offer}});
     }},
    {"EditTeamMemberPreview",
     [] {
       // Both are held as Card, so a hero and a tutor go into the options as the same type.
       std::shared_ptr<Card> from = Cards().GetAllHeroes().front(), to = Cards().GetAllTutors().back();
       OpenInventory("EditTeamMemberPreview", {{"From", from}, {"To", to}});
     }},
    {"TutorInventoryView", [] { PushTutors("UI_F09_10", TutorLayout::UpGrade); }},
    {"TutorGallery", [] { PushTutors("UI_F09_12", TutorLayout::Gallery); }},
    {"TutorBuy", [] { PushTutors("UI_G09B_1", TutorLayout::Buy); }},
    {"TutorSellView",
     [] {
       // The sell data is worked out from the same list that is passed as the selection, so the
       // two match.
       const auto& tutors = Cards().GetAllTutors();
       OpenInventory("TutorSellView", {{"SELECT_TUTOR", tutors},
                                       {"SELL_DATA", MasterData::Instance()->GetTutorsSelledData(tutors)}});
     }},
    {"TutorTradeView", [] { PushTrade(false); }},
    {"TutorTradeBuy", [] { PushTrade(true); }},
    {"ItemInventoryView", [] { OpenInventory("ItemInventoryView", {}); }},
    {"ReinforceItemInventory", [] { OpenInventory("ReinforceItemInventory", {}); }},
};

}  // namespace
