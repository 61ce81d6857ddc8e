/*
 * Feeds the guild controller with hand-written lists and checks what it keeps from one update to
 * the next. Both tests work on the single instance behind the fixture's pointer; the updates take
 * records whose fields are parted by bars, and the getters show the outcome. Members count only
 * for guilds that are already listed, so the guilds have to come first.
 */
#include "data/Model.h"
#include "guild/GuildController.h"

using testing::ElementsAre;

namespace Guild {
namespace {

struct GuildControllerTest : ModelTest {
  static std::string Record(const std::string& id, int members = 4) {
    return id + "|1|" + id + "|d|1|1|x|Bob|" + std::to_string(members) + "|20";
  }
  std::vector<std::string> Ids() const {
    std::vector<std::string> ids;
    for (const auto& guild : guilds->GetUserGuilds()) ids.push_back(guild->id);
    return ids;
  }
  GuildController* guilds = GuildController::GetInstance();
};

TEST_F(GuildControllerTest, KeepsThePlayersGuilds) {
  guilds->UpdateLocalGuilds({{Record("A"), Record("B")}}, false);
  guilds->UpdateLocalGuildMembers({{"A|a1|Ann|4|0|3|5", "B|b1|Bob|1|0|3|5", "Z|z1|Zoe|1|0|3|5"}});
  auto b = guilds->GetUserGuild(1);
  // With false the new list replaces the old: A goes, while B stays the same object with its
  // member, ahead of the new C.
  guilds->UpdateLocalGuilds({{Record("C"), Record("B", 9)}}, false);
  EXPECT_THAT(Ids(), ElementsAre("B", "C"));
  EXPECT_EQ(guilds->GetUserGuild(0), b);
  EXPECT_EQ(b->memberCount, 9);
  EXPECT_EQ(b->GetAllMembers().size(), 1u);
  guilds->UpdateLocalGuilds({{Record("D")}}, true);
  EXPECT_THAT(Ids(), ElementsAre("B", "C", "D"));

  guilds->UpdateLocalGuildMembers({{"C|c1|Cid|1|0|3|5", "C|c2|Eve|1|0|3|5"}});
  guilds->UpdateLocalGuildMembers({{"C|c3|Joe|1|0|3|5"}});
  EXPECT_EQ(guilds->GetUserGuildWithGuildId("C")->GetAllMembers().size(), 1u);
  EXPECT_EQ(guilds->GetProfileWithUid("b1")->username(), "Bob");
  EXPECT_FALSE(guilds->GetProfileWithUid("z1"));
  EXPECT_FALSE(guilds->GetUserGuild(3));
  guilds->UpdateLocalGuilds(std::vector<std::string>(), true);
  EXPECT_FALSE(guilds->HasGuild());
}

TEST_F(GuildControllerTest, KnowsWhoGotAir) {
  // Receipts run out after 10 and 20 seconds, so the checks at 0, 15 and 30 seconds lose first a
  // and then b.
  guilds->UpdateAirRequests({{"a|1|1", "b|2|0", "c|3|1"}},
                            {{"a|" + std::to_string(Now + 10), "b|" + std::to_string(Now + 20)}});
  struct Case {
    int seconds;
    bool a, b, c;
  };
  for (auto [seconds, a, b, c] :
       {Case{0, true, true, true}, {15, false, true, true}, {15, false, false, true}}) {
    Pass(seconds);
    EXPECT_EQ(guilds->GetAirRequest("a")->replied, a);
    EXPECT_EQ(guilds->GetAirRequest("b")->replied, b);
    EXPECT_EQ(guilds->GetAirRequest("c")->replied, c) << "without a receipt it stays";
  }
  EXPECT_EQ(guilds->GetAirRequest("a")->username(), "a");
}

}  // namespace
}  // namespace Guild
