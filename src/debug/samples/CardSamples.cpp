/*
 * Names a sample for each of a set of card screens and opens it with a card from the player's
 * inventory or with fixed values. The entries go through the views' own open functions where they
 * have them, and otherwise through Push. The card helpers need a profile and take the first card
 * of their kind.
 */
#include "app/view/ViewController.h"
#include "debug/DirectToScreen.h"
#include "frontend2/cards/CharactorView.h"
#include "frontend2/cards/GuidReinforceItemSelect.h"
#include "screens/cards/detail/HeroCardView.h"
#include "screens/cards/effects/HeroReinforceEffView.h"
#include "screens/cards/effects/TutorReinfoceEffView.h"
#include "screens/cards/raising/HeroReinforceView.h"
#include "server/logic/LocalPlayer.h"

namespace {

using Sample = DirectToScreen::Sample;

// Needs at least one tutor in the inventory: at(0) throws on an empty list, where an unchecked
// access would read past its end.
std::shared_ptr<Tutor> AnyTutor() {
  return LocalPlayer::Profile().inventory.GetAllTutors().at(0);
}

// Needs at least one hero, for the same reason.
std::shared_ptr<Hero> AnyHero() {
  return LocalPlayer::Profile().inventory.GetAllHeroes().at(0);
}

void Push(const char* screen, const CV::ViewOptions& options) {
  CV::ViewController::GetInstance()->PushView(screen, options);
}

// Shows a result without reinforcing anything. The figures are fixed and not the hero's own: each
// now_ value has an after_ partner, such as hp from 640 to 668, a gain of 28, and atk from 110 to
// 116, a gain of 6.
void ShowHeroResult() {
  HeroReinforceEffView::OpenCardView(AnyHero(),
                                     {{"now_level", "1"},
                                      {"now_skill_level", "1"},
                                      {"now_ability_level", "1"},
                                      {"now_hp", "640"},
                                      {"now_atk", "110"},
                                      {"now_speed", "100"},
                                      {"now_exp", 20},
                                      {"after_level", 3},
                                      {"after_skill_level", 3},
                                      {"after_ability_level", 3},
                                      {"after_hp", "668"},
                                      {"after_atk", "116"},
                                      {"after_speed", "102"},
                                      {"after_exp", 80},
                                      {"rate_type", "great"}},
                                     {}, true);
}

// The cards are looked up inside the functions, when a sample is opened; this table is built at
// startup, before a login can have filled the inventory.
const Sample cardSamples[] = {
    {"CharactorView", [] { CardCanvasView::Open<CharactorView>()->TutorSeting(AnyTutor(), false); }},
    {"GuidReinforceItemSelect",
     [] {
       // KOVAView is pushed first, and the item select is opened after it and then given its
       // tutor.
       Push("KOVAView", {});
       CardCanvasView::Open<GuidReinforceItemSelect>()->SetData(AnyTutor(), {});
     }},
    {"TutorCardView", [] { TutorCardView::OpenCardView(AnyTutor(), {}, {}, true); }},
    {"HeroCardView",
     [] {
       HeroCardView::OpenCardView(AnyHero(), {{"IsGrowthEnd", false}}, {}, true);
     }},
    {"FavouriteIconView",
     [] {
       Push("FavouriteIconView", {{"Icon", Game::FavouriteIcon::star}});
     }},
    {"HeroReinforceView", [] { HeroReinforceView::OpenView(AnyHero()); }},
    {"HeroReinforceEffView", &ShowHeroResult},
    {"TutorUpgradeView",
     [] {
       Push("TutorUpgradeView", {{"Tutor", AnyTutor()}});
     }},
    // The form that nothing else leads to.
    {"TutorReinfoceEffView",
     [] { TutorReinfoceEffView::OpenLimitBreakCardView(AnyTutor(), "1", {}, {}, true); }},
};

}  // namespace
