// Guilds, air, and what the residents do.
#include <gmock/gmock.h>

#include <algorithm>
#include <deque>
#include <set>

#include "services/Fighter.h"

namespace {

using namespace fighting;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using Texts = std::vector<std::string>;

constexpr int normal = 1, elder = 2, vice = 3, leader = 4;
constexpr int accepted = -1;  // in place of a sub-code
constexpr int64_t day = 86400;
const std::string freeToJoin = "1", needsApproval = "2", dailyMachine = "2";

// Reads one field of each record. at() throws when a record has too few fields, so a changed
// record layout shows up as a failing test and not as an empty text.
Texts Column(const Json& records, size_t field) {
  Texts column;
  for (const Json& record : records) column.push_back(FieldsOf(record).at(field));
  return column;
}

// A refusal is a valid result here, so a response of 0 passes as well as 1; anything else fails
// the test. The expectation doesn't stop the test, and the sub-code is returned in either case.
int Outcome(const Json& reply) {
  EXPECT_THAT(Respond(reply), testing::AnyOf(0, 1)) << reply;
  return Subcode(reply);
}

// A player with short forms of the guild and air requests. Nothing is remembered between calls:
// Guilds(), Ranks() and FreeTime() ask the server anew, so compare values only after the request
// that should have changed them.
struct Member : Fighter {
  explicit Member(Fighter fighter) : Fighter(std::move(fighter)) {}

  // The name has to stay the first entry: the test of the ranks erases the first one to turn this
  // form into guild settings.
  static Parameters Form(const std::string& name, const std::string& joinType = freeToJoin) {
    return {{"name", name},      {"description", "よろしく"}, {"type", joinType},
            {"emblemType", "1"}, {"emblemId", "35"},          {"emblemData", "33"}};
  }
  // Takes the id from the last of the player's guilds, as they are listed in the order of joining.
  // Use it only where founding must succeed, since back() needs at least one guild.
  std::string Found(const std::string& name, const std::string& joinType = freeToJoin) {
    return Column(AccountCall("guild/create", Form(name, joinType))["guilds"], 0).back();
  }
  // The caller's parameters are taken by value, so putting the guild's id in front changes only
  // this copy.
  Json At(const std::string& guild, const std::string& operation, Parameters more = {}) {
    more.insert(more.begin(), {"guildId", guild});
    return AccountCall("guild/" + operation, more);
  }
  // The targets are uids with commas between them, such as bob.uid + "," + cid.uid. An empty text
  // is sent as it is.
  Json With(const std::string& guild, const std::string& operation, const std::string& targets) {
    return At(guild, operation, {{"targetIds", targets}});
  }
  // The rank is the one the target shall have, not a difference. The server takes one step at a
  // time, so making a newcomer vice needs two calls, with 2 and then 3.
  Json Alter(const std::string& guild, const Member& target, int rank) {
    return At(guild, "alter_member", {{"targetId", target.uid}, {"rank", std::to_string(rank)}});
  }
  Json Info() { return AccountCall("guild/info"); }
  Texts Guilds() { return Column(Info()["guilds"], 0); }
  // Of the members of the player's guilds, as "uid:rank".
  Texts Ranks() {
    Texts ranks;
    // The list is copied out of the reply first. Looping over Info()["guildMembers"] directly
    // would read from a temporary that is gone before the first pass.
    const Json members = Info()["guildMembers"];
    for (const Json& member : members) ranks.push_back(FieldsOf(member)[1] + ":" + FieldsOf(member)[3]);
    return ranks;
  }

  Json DrawForFree() {
    return AccountCall("shop/draw_card", {{"machineId", dailyMachine}, {"quantity", "1"}});
  }
  Json AskForAir(const std::string& machine = dailyMachine) {
    return AccountCall("guild/request_air", {{"machineId", machine}});
  }
  Json SendAir(const std::string& targets) { return AccountCall("guild/send_air", {{"targetIds", targets}}); }
  // The second machine in the list. Field 10 is the time of the next free draw and field 14 the
  // end of the current request for air.
  Texts DailyMachine() { return FieldsOf(AccountCall("shop/list_luckydraw")["data"]["machines"][1]); }
  int64_t FreeTime() { return std::stoll(DailyMachine().at(10)); }
};

class GuildsTest : public FighterTest {
 protected:
  // Without newcomers a founded guild holds just its founder, which lets the tests compare whole
  // lists of members. Tests about residents who join set this again.
  GuildsTest() { server.Set("guild.newcomers", "0"); }

  // The counter makes each device name new, so no two calls give the same player.
  Member NewPlayer() { return Member(Join("device" + std::to_string(++_players))); }
  // Into a residents' guild, as a new player at that address.
  Member& Comes(const std::string& from) {
    Member& player = _visitors.emplace_back(Fighter(server, "visitor" + std::to_string(++_players), from));
    player.RegisterAndLogin("ルル");
    EXPECT_EQ(Outcome(player.At("101", "apply")), accepted) << from;
    return player;
  }
  // Sets the limit to the number of members guild 101 has now, read from field 8. With 27 members
  // the limit becomes 27, and the next to come needs somebody's place. Call it after those who
  // should get in freely.
  void LetNobodyElseIn(Member& visitor) {
    server.Set("guild.memberLimit", Column(visitor.At("101", "search")["data"]["guilds"], 8).at(0));
  }

 private:
  int _players = 0;
  // A deque, because Comes() hands out references that the tests keep while more visitors arrive.
  // Adding to the end of a deque leaves them valid; a vector could move its elements.
  std::deque<Member> _visitors;
};

TEST_F(GuildsTest, FoundingCostsFiveDiamondsOnceAndEveryLoginTellsOfIt) {
  Member ann = NewPlayer();
  const int64_t diamonds = ann.Has("diamond");
  // Joining 106 before founding and 101 afterwards makes the order of joining, 106, 1001, 101,
  // differ from the order of the ids.
  ann.At("106", "apply");
  const GameClient::Request request = ann.MakeWithAccount("guild/create", Member::Form("あおぞら,#団"));
  // The reply to the first sending gets lost and the very same request is sent again. The price of
  // five, not ten, shows that both count as one founding.
  server.Set("fault", "drop guild/create 1");
  ASSERT_TRUE(ann.Send(request).is_null());
  const Json reply = ann.Send(request);
  EXPECT_EQ(Number(reply["user"]["diamond"]), diamonds - 5);
  // The bars separate the fields, while a comma and a # within the name come through unchanged.
  // The last two fields are the number of members and the limit.
  EXPECT_EQ(reply["data"]["guild"], "1001|1|あおぞら,#団|よろしく|1|35|33|ルル|1|30");
  EXPECT_THAT(reply["data"]["members"], ElementsAre("1001|" + ann.uid + "|ルル|4|" + tuesday + "|0|1"));

  ann.At("101", "apply");
  for (const Json& told : {ann.Info(), ann.Login(), ann.LastCall("user/login", {{"refresh", "1"}})}) {
    EXPECT_THAT(Column(told["guilds"], 0), ElementsAre("106", "1001", "101"));
    EXPECT_EQ(std::ranges::count(Column(told["guildMembers"], 1), ann.uid), 3);
  }
  // The player's own guilds aren't offered, so of 101 to 108 the list lacks 101 and 106.
  EXPECT_THAT(Column(ann.AccountCall("guild/list")["data"]["guilds"], 0),
              ElementsAre("102", "103", "104", "105", "107", "108"));
  // Three guilds are the most a player can be in. The refusal comes without payment, as the next
  // line checks.
  EXPECT_EQ(Outcome(ann.AccountCall("guild/create", Member::Form("よっつめ"))), 605);
  EXPECT_EQ(ann.Has("diamond"), diamonds - 5);
}

TEST_F(GuildsTest, ABadFormFoundsNothing) {
  Member ann = NewPlayer();
  // Each entry spoils an otherwise good form. The numbers lie just outside the range: 36 and 34
  // follow the 35 and 33 that Form() uses with success, and the long description has 101 letters.
  const Parameters faults[] = {
      {{"name", ""}},
      {{"name", "あいうえおかきくけこさしす"}},
      {{"name", "a b"}},
      {{"name", "あ\u3000い"}},
      {{"name", "a|b"}},
      {{"name", "ひだまり茶屋"}},
      {{"description", std::string(101, 'a')}},
      {{"description", "a|b"}},
      {{"type", "3"}},
      {{"emblemType", "0"}},
      {{"emblemId", "0"}},
      {{"emblemId", "36"}},
      {{"emblemData", "34"}},
      {{"emblemData", "1|"}},
      {{"emblemType", "2"}, {"emblemData", "ABCD"}},
      {{"emblemType", "2"}, {"emblemData", "あ"}},
  };
  for (const Parameters& fault : faults) {
    Parameters form = Member::Form("あおぞら");
    // Overwrites the entry of the same name, so every name in the table above must also occur in
    // Form(): the result of the search is used without a check.
    for (const auto& wrong : fault)
      *std::ranges::find(form, wrong.first, &Parameters::value_type::first) = wrong;
    EXPECT_EQ(Outcome(ann.AccountCall("guild/create", form)), 140) << fault.back().second;
  }
  // The form is good this time, so the other sub-code comes from the price alone.
  server.Set("guild.foundingPrice", "100000");
  EXPECT_EQ(Outcome(ann.AccountCall("guild/create", Member::Form("あおぞら"))), 171);
  EXPECT_THAT(ann.Guilds(), IsEmpty());
}

TEST_F(GuildsTest, LimitsHoldWhenApplyingAndWhenApproving) {
  Member ann = NewPlayer(), bob = NewPlayer(), cid = NewPlayer(), dan = NewPlayer();
  const std::string guild = ann.Found("あおぞら", needsApproval);
  // The last id begins like that of an existing guild: an id has to match as a whole, not just by
  // its leading digits.
  for (const char* unknown : {"999", "", "101x"}) {
    EXPECT_EQ(Outcome(bob.At(unknown, "apply")), 600);
    EXPECT_EQ(Outcome(bob.At(unknown, "search")), 600);
  }
  EXPECT_THAT(Column(bob.At(guild, "search")["data"]["guilds"], 2), ElementsAre("あおぞら"));
  // An application that has to wait is answered without data, and the applicant isn't a member
  // yet. Applying again gives 602, the same as for somebody who is already in.
  for (Member* applicant : {&bob, &cid, &dan}) EXPECT_FALSE(applicant->At(guild, "apply").contains("data"));
  EXPECT_THAT(bob.Guilds(), IsEmpty());
  EXPECT_EQ(Outcome(bob.At(guild, "apply")), 602);
  EXPECT_EQ(Outcome(ann.At(guild, "apply")), 602);

  // Dan fills his three places while his application still waits. The limit is therefore checked
  // again on approval, and his application stays in the list after the refusal.
  for (const char* other : {"101", "103", "105"}) dan.At(other, "apply");
  EXPECT_EQ(Outcome(dan.At("102", "apply")), 605);
  EXPECT_EQ(Outcome(ann.With(guild, "approve_applicant", dan.uid)), 605);
  EXPECT_EQ(Outcome(ann.With(guild, "approve_applicant", "900001")), 608) << "who hasn't applied";

  // With Ann inside, a limit of 2 leaves one place. Approving two at once is refused as a whole:
  // Bob is still an applicant afterwards and can be approved alone.
  server.Set("guild.memberLimit", "2");
  EXPECT_EQ(Outcome(ann.With(guild, "approve_applicant", bob.uid + "," + cid.uid)), 609);
  EXPECT_THAT(Column(ann.With(guild, "approve_applicant", bob.uid)["data"]["applications"], 1),
              ElementsAre(cid.uid, dan.uid));
  EXPECT_THAT(Column(ann.With(guild, "reject_applicant", cid.uid)["data"]["applications"], 1),
              ElementsAre(dan.uid));
  // Cid was rejected, so he no longer counts as an applicant and gets 609 for the full guild, not
  // 602.
  EXPECT_EQ(Outcome(cid.At(guild, "apply")), 609);
}

TEST_F(GuildsTest, EveryRankTriesEverythingOnEveryRank) {
  Member founder = NewPlayer(), actor = NewPlayer(), target = NewPlayer();
  // A guild is founded for nearly every case below, which the players couldn't pay for at the
  // usual price.
  server.Set("guild.foundingPrice", "0");
  // A new guild in which the two have these ranks. With 0 the actor is a stranger.
  const auto arrange = [&](int own, int other) {
    // Once all three have quit, the old guild is gone. That frees its name for the next founding
    // and keeps everybody below the limit of three guilds.
    for (Member* member : {&founder, &actor, &target})
      for (const std::string& old : member->Guilds()) member->At(old, "quit");
    // Whoever shall be leader founds the guild, as that needs no promotion. For 3 on 4 the target
    // founds it and the actor climbs to 2 and then to 3; the founder stays outside.
    Member& head = own == leader ? actor : other == leader ? target : founder;
    const std::string guild = head.Found("あおぞら");
    for (const auto& [member, rank] : {std::pair{&actor, own}, {&target, other}}) {
      if (rank == 0 || rank == leader) continue;
      member->At(guild, "apply");
      // A normal member needs no step, since the loop starts at elder.
      for (int step = elder; step <= rank; ++step) head.Alter(guild, *member, step);
    }
    return guild;
  };
  using Pairs = std::set<std::pair<int, int>>;
  // The pairs are the actor's rank and then the target's. A vice may remove or demote another vice
  // but not promote him, as only the leader gives away the lead.
  const Pairs removes = {{4, 3}, {4, 2}, {4, 1}, {3, 3}, {3, 2}, {3, 1}, {2, 1}};
  const Pairs promotes = {{4, 3}, {4, 2}, {4, 1}, {3, 2}, {3, 1}};
  const Pairs demotes = {{4, 3}, {4, 2}, {3, 3}, {3, 2}};

  for (const int own : {0, normal, elder, vice, leader}) {
    // The reason for a refusal depends on the actor: 607 for a stranger, 601 for a member whose
    // rank doesn't suffice.
    const auto expected = [&](bool isAllowed) { return isAllowed ? accepted : own == 0 ? 607 : 601; };
    for (const int other : {normal, elder, vice, leader}) {
      // There is no such guild to arrange, as it would need two leaders.
      if (own == leader && other == leader) continue;
      SCOPED_TRACE(std::to_string(own) + " on " + std::to_string(other));
      std::string guild = arrange(own, other);
      // No change but a single step is accepted, whoever asks. For an elder as target these are
      // the ranks 0, 2 and 4.
      for (const int leap : {other - 2, other, other + 2})
        EXPECT_EQ(Outcome(actor.Alter(guild, target, leap)), expected(false));
      EXPECT_EQ(Outcome(actor.Alter(guild, target, other - 1)), expected(demotes.contains({own, other})));
      // A success has changed the target's rank, and a promotion to leader the actor's as well, so
      // the guild is built anew. After a refusal it can be used further.
      if (demotes.contains({own, other})) guild = arrange(own, other);
      EXPECT_EQ(Outcome(actor.Alter(guild, target, other + 1)), expected(promotes.contains({own, other})));
      if (promotes.contains({own, other})) guild = arrange(own, other);
      EXPECT_EQ(Outcome(actor.With(guild, "remove_member", target.uid)),
                expected(removes.contains({own, other})));
      EXPECT_EQ(target.Guilds().empty(), removes.contains({own, other}));
    }
    const std::string guild = arrange(own, normal);
    Parameters settings = Member::Form("");
    settings.erase(settings.begin());
    EXPECT_EQ(Outcome(actor.At(guild, "change_setting", settings)), expected(own >= vice));
    EXPECT_EQ(Outcome(actor.At(guild, "list_applicant")), expected(own >= elder));
    // Without any target the rank alone decides, and an empty list is accepted from those who may
    // use it.
    for (const char* verdict : {"approve_applicant", "reject_applicant"})
      EXPECT_EQ(Outcome(actor.With(guild, verdict, "")), expected(own >= elder));
    // Nobody removes himself this way; leaving is done with quit. The one change of the own rank
    // that is accepted is a vice stepping down to elder. Quitting comes last because it ends the
    // membership the other checks need.
    EXPECT_EQ(Outcome(actor.With(guild, "remove_member", actor.uid)), expected(false));
    EXPECT_EQ(Outcome(actor.Alter(guild, actor, own + 1)), expected(false));
    EXPECT_EQ(Outcome(actor.Alter(guild, actor, own - 1)), expected(own == vice));
    EXPECT_EQ(Outcome(actor.At(guild, "quit")), expected(own != 0));
  }
}

TEST_F(GuildsTest, AGuildAlwaysHasOneLeaderAndEndsWithItsLastMember) {
  Member ann = NewPlayer(), bob = NewPlayer(), cid = NewPlayer(), dan = NewPlayer();
  const std::string guild = ann.Found("あおぞら");
  for (Member* member : {&bob, &cid, &dan}) member->At(guild, "apply");
  // The last step hands over the lead: Dan becomes leader and Ann drops to vice, so there aren't
  // two leaders at any time.
  for (const int rank : {elder, vice, leader}) ann.Alter(guild, dan, rank);
  EXPECT_THAT(bob.Ranks(), ElementsAre(dan.uid + ":4", ann.uid + ":3", bob.uid + ":1", cid.uid + ":1"));
  dan.At(guild, "quit");
  // The highest rank follows when the leader quits, here the vice. Among equal ranks it is whoever
  // joined first, so Bob comes before Cid.
  EXPECT_THAT(bob.Ranks(), ElementsAre(ann.uid + ":4", bob.uid + ":1", cid.uid + ":1"));
  ann.At(guild, "quit");
  EXPECT_THAT(bob.Ranks(), ElementsAre(bob.uid + ":4", cid.uid + ":1"));
  // Bob is the leader by now, so 607 is about the target here, who is no longer a member.
  EXPECT_EQ(Outcome(bob.With(guild, "remove_member", ann.uid)), 607);
  bob.At(guild, "quit");
  EXPECT_THAT(cid.At(guild, "quit")["guilds"], IsEmpty());
  EXPECT_EQ(Outcome(ann.At(guild, "search")), 600);
  EXPECT_NE(ann.Found("あおぞら"), guild) << "the name is free again, the id never";
}

TEST_F(GuildsTest, ResidentsNeverLeadAPlayersGuild) {
  server.Set("guild.newcomers", "3");
  Member ann = NewPlayer(), bob = NewPlayer(), cid = NewPlayer();
  const std::string guild = ann.Found("あおぞら");
  ASSERT_EQ(ann.Ranks().size(), 4u);
  // The list is sorted by rank, so the entry after the founder is a resident. The uid is the first
  // six characters of "uid:rank".
  const std::string resident = ann.Ranks()[1].substr(0, 6);
  // Alter() needs a Member as its target, but a resident is known here only by the uid.
  const auto promote = [&](const std::string& uid, int rank) {
    return Outcome(ann.At(guild, "alter_member", {{"targetId", uid}, {"rank", std::to_string(rank)}}));
  };
  for (const int rank : {elder, vice}) EXPECT_EQ(promote(resident, rank), accepted);
  EXPECT_EQ(promote(resident, leader), 606);

  for (Member* member : {&bob, &cid}) member->At(guild, "apply");
  ann.At(guild, "quit");
  EXPECT_EQ(bob.Ranks()[0], bob.uid + ":4") << "the first player, though a resident has a higher rank";
  EXPECT_EQ(Outcome(bob.With(guild, "remove_member", resident)), accepted);
  bob.At(guild, "quit");
  EXPECT_EQ(cid.Ranks()[0], cid.uid + ":4");
  cid.At(guild, "quit");
  EXPECT_EQ(Outcome(ann.At(guild, "search")), 600) << "only residents were left";
  EXPECT_EQ(Column(ann.AccountCall("guild/create", Member::Form("あおぞら"))["guilds"], 2),
            Texts{"あおぞら"});
}

TEST_F(GuildsTest, AirIsAskedOnceADayAndGivenOnceByEachMate) {
  // Two gifts fill a request, so that three mates are enough to see one of them come too late.
  server.Set("settings.airRequestLimit", "2");
  Member ann = NewPlayer(), bob = NewPlayer(), cid = NewPlayer(), dan = NewPlayer(), stranger = NewPlayer();
  EXPECT_EQ(Outcome(ann.AskForAir()), 607);
  const std::string guild = ann.Found("あおぞら");
  for (Member* member : {&bob, &cid, &dan}) member->At(guild, "apply");
  // There is nothing to shorten before the free draw has been used, so the request is refused
  // until then.
  EXPECT_EQ(Outcome(ann.AskForAir()), 611);
  EXPECT_EQ(Outcome(ann.AskForAir("1")), 505);
  ann.DrawForFree();
  const int64_t freeTime = ann.FreeTime();
  const std::string end = std::to_string(std::stoll(tuesday) + day);
  EXPECT_EQ(ann.AskForAir()["data"]["airRequestExpireTime"], end);
  EXPECT_EQ(ann.DailyMachine().at(14), end);
  EXPECT_EQ(Outcome(ann.AskForAir()), 610);
  // The fields after the uid are the gifts received and whether the one who asks has given.
  // Sending to oneself changes neither, and a stranger doesn't see the request at all.
  EXPECT_THAT(ann.SendAir(ann.uid)["data"]["airRequests"], ElementsAre(ann.uid + "|0|0"));
  EXPECT_THAT(stranger.SendAir(ann.uid)["data"]["airRequests"], IsEmpty());

  // Ann is named three times in two calls and Cid hasn't asked, yet one gift counts: one received,
  // one receiver noted and 10 points.
  bob.SendAir(ann.uid + "," + cid.uid + "," + ann.uid);
  const Json again = bob.SendAir(ann.uid);
  EXPECT_THAT(again["data"]["airRequests"], ElementsAre(ann.uid + "|1|1"));
  EXPECT_THAT(again["userData"]["airReceiverUid"], ElementsAre(ann.uid + "|" + end));
  EXPECT_EQ(again["user"]["friendPoint"], "10");
  // With a limit of 2 a gift shortens the wait by half a day, 43200 seconds. The second one makes
  // it a whole day.
  EXPECT_EQ(ann.FreeTime(), freeTime - day / 2);
  cid.SendAir(ann.uid);
  EXPECT_EQ(dan.SendAir(ann.uid)["user"]["friendPoint"], "0") << "the request is full";
  // A full request disappears for Dan, who gave nothing, but stays visible to the one who asked
  // and to a giver.
  EXPECT_THAT(dan.AccountCall("guild/list_air")["data"]["airRequests"], IsEmpty());
  for (Member* other : {&ann, &cid})
    EXPECT_EQ(other->AccountCall("guild/list_air")["data"]["airRequests"].size(), 1u);
  EXPECT_EQ(ann.FreeTime(), freeTime - day);
  EXPECT_THAT(Column(ann.Info()["guildMembers"], 5), ElementsAre("0", "1", "1", "0"));

  // The request and the note of who received end together after a day. Bob can then give to Ann
  // again, and his points grow from 10 to 20.
  Wait(day);
  const Json tomorrow = bob.AccountCall("guild/list_air");
  EXPECT_THAT(tomorrow["data"]["airRequests"], IsEmpty());
  EXPECT_THAT(tomorrow["userData"]["airReceiverUid"], IsEmpty());
  ann.DrawForFree();
  ann.AskForAir();
  EXPECT_EQ(bob.SendAir(ann.uid)["user"]["friendPoint"], "20");
  EXPECT_THAT(ann.AccountCall("user/portfolio").dump(), testing::HasSubstr(R"("airRequestCount":"2")"));
}

TEST_F(GuildsTest, ResidentsApproveAskGiveAndCome) {
  Member ann = NewPlayer();
  ann.At("102", "apply");
  EXPECT_THAT(ann.Guilds(), ElementsAre("102"));
  EXPECT_THAT(ann.SendAir("900002")["data"]["airRequests"],
              ElementsAre("900002|1|1", "900011|0|0", "900009|0|0"));
  // Residents ask again each day, so both the count and the mark of the player's own gift are back
  // at 0.
  Wait(day);
  EXPECT_THAT(ann.AccountCall("guild/list_air")["data"]["airRequests"], Contains("900002|0|0"));

  ann.DrawForFree();
  const int64_t freeTime = ann.FreeTime();
  ann.AskForAir();
  Wait(20);
  // After 20 seconds one resident has given. Each gift takes off 86400 / 36 = 2400 seconds, so the
  // four of them make 9600 within the hour.
  EXPECT_EQ(ann.FreeTime(), freeTime - day / 36);
  Wait(3600);
  EXPECT_EQ(ann.FreeTime(), freeTime - 4 * day / 36) << "each of the four once";

  // The same three newcomers apply where approval is needed and become members at once where
  // joining is free.
  server.Set("guild.newcomers", "3");
  EXPECT_EQ(ann.At(ann.Found("あおぞら", needsApproval), "list_applicant")["data"]["applications"].size(),
            3u);
  const Texts members =
      Column(ann.AccountCall("guild/create", Member::Form("ゆうやけ"))["data"]["members"], 4);
  ASSERT_EQ(members.size(), 4u);
  for (const std::string& lastHere : members)
    EXPECT_GE(std::stoll(lastHere), std::stoll(members[0])) << "who has just joined is there";
}

TEST_F(GuildsTest, WhoCrowdsAResidentsGuildMakesRoomForOthers) {
  const std::string crowdsAddress = "127.0.0.9";
  // Five visitors share one address, while Mia has hers to herself and was there before them.
  Member &mia = Comes("127.0.0.3"), &first = Comes(crowdsAddress), &second = Comes(crowdsAddress);
  for (int i = 0; i < 3; ++i) Comes(crowdsAddress);
  LetNobodyElseIn(mia);
  Wait(day);
  const Member& last = Comes(crowdsAddress);
  // Mia came even earlier, but the place is taken from the address with the most visitors. Within
  // it the one who has been away longest goes first, so the next is the second.
  EXPECT_THAT(first.Guilds(), IsEmpty()) << "he was away longest";
  Comes("127.0.0.4");
  EXPECT_THAT(second.Guilds(), IsEmpty());
  EXPECT_THAT(mia.Ranks(), testing::IsSupersetOf({mia.uid + ":1", last.uid + ":1"}));
}

TEST_F(GuildsTest, AHouseholdThatPlaysKeepsItsPlacesInAResidentsGuild) {
  Member& away = Comes("127.0.0.3");
  Wait(day);
  Member &sister = Comes("127.0.0.5"), &brother = Comes("127.0.0.5");
  LetNobodyElseIn(sister);
  const std::vector<std::string> seen = FieldsOf(NewPlayer().At("101", "search")["data"]["guilds"][0]);
  // The guild is at its limit, yet a new player is shown a smaller number of members, because
  // somebody absent would make room.
  EXPECT_LT(std::stoi(seen[8]), std::stoi(seen[9])) << "or the game offers no place there";
  // The two from one address have just played, so the visitor who was away for a day goes although
  // he is alone at his.
  Comes("127.0.0.4");
  EXPECT_THAT(away.Guilds(), IsEmpty());
  for (Member* player : {&sister, &brother}) EXPECT_THAT(player->Guilds(), ElementsAre("101"));
}

TEST(ResidentGuilds, HaveEveryRankAndOneIsFull) {
  const ServerProcess server({}, {"--set", "samplePlayers=120"});
  Member ann{Fighter(server)};
  ann.RegisterAndLogin("ルル");
  const Texts sizes = Column(ann.AccountCall("guild/list")["data"]["guilds"], 8);
  EXPECT_EQ(sizes.size(), 8u);
  EXPECT_EQ(std::ranges::count(sizes, "30"), 1);
  for (const char* guild : {"101", "102", "103", "105", "106", "107", "108"}) {
    ann.At(guild, "apply");
    const Texts ranks = Column(ann.Info()["guildMembers"], 3);
    EXPECT_EQ(std::set(ranks.begin(), ranks.end()).size(), 4u) << guild;
    // Quitting before the next guild keeps the player below three guilds, and the list of members
    // then covers a single guild.
    ann.At(guild, "quit");
  }
}

TEST_F(GuildsTest, HellRanksGuildsByTheirMembersPoints) {
  Member ann = NewPlayer(), bob = NewPlayer(), idle = NewPlayer();
  const std::string guild = ann.Found("あおぞら");
  for (Member* member : {&bob, &idle}) member->At(guild, "apply");
  const auto ranks = [&] { return ann.AccountCall("pvp/hell_rank", {{"zoneId", hell.zone}})["data"]; };
  EXPECT_THAT(Column(ranks()["topRankings"], 1), Not(Contains(guild)));
  for (Member* member : {&ann, &bob}) {
    ASSERT_EQ(Respond(member->Enter(hell)), 1);
    Wait(fightOfBoss);
    member->LeaveBoss(1);
  }
  const Json data = ranks();
  // Idle has not fought but is listed with the others. The guild's points must equal the sum over
  // these rows.
  EXPECT_THAT(Column(data["guildMemberRankings"], 0),
              testing::UnorderedElementsAre(ann.uid, bob.uid, idle.uid));
  int64_t sum = 0;
  for (const std::string& points : Column(data["guildMemberRankings"], 3)) sum += std::stoll(points);
  ASSERT_GT(sum, 0);
  const std::string row = guild + "|あおぞら|" + std::to_string(sum);
  // Only the end of the row is compared, as the place depends on the points of the other guilds.
  EXPECT_THAT(data["topRankings"].get<Texts>(), Contains(testing::EndsWith("|" + row)));
  EXPECT_THAT(data["myGuildRankings"].get<Texts>(), Contains(testing::EndsWith("|" + guild + "|" + row)));
  // Eight residents' guilds and the new one get nine places, without gaps or ties.
  EXPECT_THAT(Column(data["topRankings"], 0), ElementsAre("1", "2", "3", "4", "5", "6", "7", "8", "9"));
}

}  // namespace
