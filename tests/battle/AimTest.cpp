// Whether a shot matters: the same cards in the hands of one who aims, and of one who shoots anywhere and
// uses no skill. `./check --long Aim` plays each floor thirty times and prints the table; who changes
// enemies, turns or fields looks there.
#include <iostream>

#include "data/cards/Tutor.h"
#include "data/player/HelperCardItem.h"
#include "server/API.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Adventurer.h"
#include "support/LongPlay.h"
#include "support/Rehearsal.h"

namespace {

// With the level that the two best cards of the first draw of ten have by then.
struct Floor {
  int32_t id;
  int level;
  bool isFirst = false;  // one of those that everybody wins
};
constexpr Floor Floors[] = {{1020, 9}, {1011, 6, true}, {1012, 6, true}, {1013, 6, true}, {1016, 8},
                            {1017, 8}, {1018, 8},       {1019, 8},       {1015, 8},       {2011, 6},
                            {2012, 6}, {2013, 6},       {2041, 6},       {2042, 6},       {2043, 6}};

void BorrowsStrongestCard(Drive& drive) {
  API::MainLineHelper(0, "", [](const Server::Json::MainLineHelperJson& reply) {
    std::shared_ptr<HelperCardItem> best;
    for (const std::string& record : reply.data.helperList.value()) {
      auto offer = std::make_shared<HelperCardItem>(record);
      if (!best || offer->MakeTutor()->atk() > best->MakeTutor()->atk()) best = offer;
    }
    UserTeamLogic::GetInstance()->ApplyHelperCard(best);
  });
  drive.Run(1);
}

void Print(const char* who, const Rehearsals& plays) {
  std::cout << "  " << who << ": " << plays.Wins() << " of " << plays.size() << " won, in "
            << plays.MiddleOfWon(&Rehearsal::shots) << " shots and " << plays.MiddleOfWon(&Rehearsal::turns)
            << " turns, " << plays.MiddleOfWon(&Rehearsal::turnsOfLastWave) << " for the last enemy\n";
}

TEST(AimLongPlay, WhoAimsWinsMoreThanWhoDoesnt) {
  const int plays = PlaySize(3, 30), floors = PlaySize(1, std::size(Floors));
  for (const Floor& floor : std::span(Floors).first(floors)) {
    const std::string level = std::to_string(floor.level);
    TestServer server({"--set", "samplePlayers=120"});
    Adventurer hero(server, {.gets = "20,1,1020 20,1,1012",
                             .levels = "1020:" + level + " 1012:" + level,
                             .cleared = "1235",
                             .user = {{"heroTeamList", "1,1020,1012"}},
                             .phone = {.draws = false}});
    BorrowsStrongestCard(hero.GetDrive());
    hero.Enters(floor.id);
    const Rehearsals aimed = Rehearse(hero.GetDrive(), {.aimError = 5}, plays),
                     careless = Rehearse(hero.GetDrive(),
                                         {.usesSkills = false, .usesFever = false, .aims = false}, plays);
    std::cout << "floor " << floor.id << "\n";
    Print("who aims", aimed);
    Print("who doesn't", careless);
    if (floor.isFirst)
      EXPECT_LT(aimed.MiddleOfWon(&Rehearsal::shots), careless.MiddleOfWon(&Rehearsal::shots)) << floor.id;
    else
      EXPECT_GT(aimed.Wins(), careless.Wins()) << floor.id;
  }
}

}  // namespace
