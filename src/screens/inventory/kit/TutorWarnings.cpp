#include "screens/inventory/kit/TutorWarnings.h"

#include <algorithm>

#include "data/cards/Tutor.h"
#include "server/logic/UserTeamLogic.h"

namespace {

// Members of other teams can't be sold. A spare copy goes first.
bool LeavesRaisingTeam(const Tutor& tutor) {
  return tutor.numDuplicatedCards < 1 && UserTeamLogic::GetInstance()->IsInLocalUserTeam(&tutor, false);
}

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
  for (const auto& warning : Warnings)
    if ((parting == Parting::Sale || !warning.onlyBeforeSale) &&
        std::ranges::any_of(tutors, [&](const auto& tutor) { return warning.applies(*tutor); }))
      lines.emplace_back(warning.text);
  return lines;
}
