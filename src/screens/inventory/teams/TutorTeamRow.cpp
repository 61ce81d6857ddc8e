/*
 * Fills a row of five tall icons, borrowed from a shared manager, with the cards of a tutor team.
 * BorrowIcons must run before ShowTutorTeam, which uses each icon without a check, and ReturnIcons
 * hands them back. Showing a team also sums its bonuses anew, and EventBonusText writes one of the
 * sums.
 */
#include "screens/inventory/teams/TutorTeamRow.h"

#include <cstdio>

#include "data/cards/Tutor.h"
#include "data/player/UserTeam.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIconLongManager.h"
#include "ui/layout/ScreenLayout.h"

using engine::Ref;

DESCRIBE(TutorEditTeamViewTeam, engine::Component)

void TutorEditTeamViewTeam::BorrowIcons(const ScreenLayout& layout, const Places& places,
                                        const engine::Action<bool>& onSwipe) {
  for (int32_t number = 1; Ref<CardIconLong> & icon : member) {
    const PsdUIRectInfo& place = layout.Rect(places.before + std::to_string(number++) + places.after);
    // The number has already moved on, so an icon that is kept doesn't shift the layer names of
    // those after it, and it gets no second swipe handler.
    if (icon) continue;
    icon = CardIconLongManager::GetInstance()->Get();
    icon->Reset();
    icon->Object()->SetActive(true);
    icon->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(place.GetPos(0));
    icon->SetIconSize(place.width(), place.height());
    icon->SetButtonOnEmpty(true);
    icon->buttonExtra()->onSwipe.Add(onSwipe);
  }
}

void TutorEditTeamViewTeam::ReturnIcons() {
  for (Ref<CardIconLong>& icon : member) {
    if (!icon) continue;
    // The next borrower gets the same icon, so this row's handler and button setting must not stay
    // on it.
    icon->buttonExtra()->onSwipe.Clear();
    icon->SetButtonOnEmpty(false);
    icon->Reset();
    CardIconLongManager::GetInstance()->Return(std::exchange(icon, {}));
  }
}

void TutorEditTeamViewTeam::ShowTutorTeam(const UserTeam* team) {
  bonus = eventBonus = 0;
  for (int32_t slot = 0; const Ref<CardIconLong>& icon : member) {
    auto tutor = std::static_pointer_cast<Tutor>(team ? team->GetCardAtIndex(slot++) : nullptr);
    icon->ShowStatus(tutor ? CardIconLong::ShowType::Colored : CardIconLong::ShowType::None);
    if (!tutor) continue;
    icon->SetupTutor(tutor);
    bonus += tutor->pvpBonus();
    eventBonus += tutor->pvpEventBonus();
  }
}

std::string TutorEditTeamViewTeam::EventBonusText() const {
  char text[32];
  // The space stands in for the missing digit: 9.5 gives "+ 9.5" and 12 gives "+12.0".
  std::snprintf(text, sizeof text, eventBonus < 10 ? "+ %.1f" : "+%.1f", eventBonus);
  return text;
}
