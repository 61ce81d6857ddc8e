/*
 * Works out what the player should hear before parting with tutors: warning lines, a sentence on
 * how many are lost, and icons that mark the lost ones. The texts and the marks rest on one test
 * of a tutor's spare copies, so they agree with each other. The warnings come from a table that
 * pairs each text with its own test.
 */
#include "screens/inventory/kit/TutorWarnings.h"

#include <algorithm>

#include "data/cards/Tutor.h"
#include "foundation/text/Locale.h"
#include "server/logic/UserTeamLogic.h"
#include "ui/icon/CardIcon.h"
#include "ui/icon/IconRows.h"

using Common::Locale;

namespace {

bool GoesForGood(const Tutor& tutor) {
  // With 0 spares the card itself goes; with 1 the spare goes and the tutor stays.
  return tutor.numDuplicatedCards < 1;
}

// Members of other teams can't be sold.
bool LeavesRaisingTeam(const Tutor& tutor) {
  // A tutor with a spare keeps its place in the team, so only one that goes for good is looked up.
  return GoesForGood(tutor) && UserTeamLogic::GetInstance()->IsInLocalUserTeam(&tutor, false);
}

// The order here is the order of the lines in the dialog.
constexpr struct {
  const char* text;
  bool (*applies)(const Tutor&);
  bool onlyBeforeSale = false;
} Warnings[] = {
    {"レアリティの高い住人が選択されています。", [](const Tutor& t) { return t.rare() >= Game::Rare::SR; }},
    {"強化済みの住人が選択されています。", [](const Tutor& t) { return t.exp() > 0 || t.level() > 1; }},
    {"スキル経験値を取得している住人が選択されています。",
     [](const Tutor& t) { return t.SkillExp() > 0 || t.SkillLevel() > 1; }, true},
    {"限界突破済の住人が選択されています。", [](const Tutor& t) { return t.limit_break_step() > 0; }, true},
    {"育成チームから、ぬける住人がいます。", &LeavesRaisingTeam},
};

}  // namespace

std::vector<std::string> TutorWarnings(const std::vector<std::shared_ptr<Tutor>>& tutors, Parting parting) {
  std::vector<std::string> lines;
  // A warning gives one line however many tutors it fits, and an empty list gives none.
  for (const auto& warning : Warnings)
    if ((parting == Parting::Sale || !warning.onlyBeforeSale) &&
        std::ranges::any_of(tutors, [&](const auto& tutor) { return warning.applies(*tutor); }))
      lines.emplace_back(warning.text);
  return lines;
}

std::string WhoGoes(const std::vector<std::shared_ptr<Tutor>>& tutors) {
  const auto gone = std::ranges::count_if(tutors, [](const auto& tutor) { return GoesForGood(*tutor); });
  if (tutors.size() == 1)
    return gone > 0 ? Locale::Get("UI_F09_LAST")
                    : Locale::Get("UI_F09_STAY", "@NUM", tutors.front()->numDuplicatedCards);
  return gone > 0 ? Locale::Get("UI_F09_LEAVING", "@NUM", gone) : Locale::Get("UI_F09_SPARES");
}

void ShowWhoGoes(DialogInfo& dialog, const std::vector<std::shared_ptr<Tutor>>& tutors) {
  constexpr engine::Color Faded{0.55f, 0.55f, 0.55f};
  // `i` goes up for each icon, also for those skipped, to keep icons and tutors in step.
  for (size_t i = 0; const auto& icon : IconRows::AddTutors(dialog, tutors)) {
    if (!GoesForGood(*tutors[i++])) continue;
    icon->SetColor(Faded);
    icon->ShowLabel(CardIcon::LabelType::Leaving);
    icon->SwitchTextAnimation(1, 0, 0, 1);
  }
}
