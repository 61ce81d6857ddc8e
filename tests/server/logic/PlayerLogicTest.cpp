// Teams, stages, cards, mails and missions, with the real server or with replies that are written for it.

#include <gmock/gmock.h>

#include "app/GameControl.h"
#include "data/cards/Gallery.h"
#include "data/events/BattlePointEvent.h"
#include "data/events/BingoEvent.h"
#include "data/events/OfferHeroEvent.h"
#include "data/game/GameConst.h"
#include "data/player/HelperCardItem.h"
#include "data/player/UserPortfolio.h"
#include "data/rewards/UserLoginReward.h"
#include "data/rewards/UserMail.h"
#include "data/stages/StageController.h"
#include "engine/platform/Device.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserGameEventLogic.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserMailLogic.h"
#include "server/logic/UserMissionLogic.h"
#include "server/logic/UserStageLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Player.h"
#include "support/TopDialog.h"

using Game::ContentType;
using Game::ZoneType;
using LocalPlayer::Profile;
using std::to_string;
using testing::ElementsAre;
using testing::HasSubstr;
using Contents = std::vector<std::shared_ptr<Content>>;

namespace {

// Plays a logged-in player against a server that can be told what to reply. A test prepares the
// reply with Answer or Refuse, calls the logic, and lets Wait or Asked bring the reply in before
// it checks the profile. Done and Receive count their calls in completions, which shows whether
// and when a callback ran.
class PlayerLogic : public testing::Test {
 protected:
  // The next request gets this answer.
  void Answer(const std::string& json) {
    server.Set("writtenReply", json);
    server.Set("fault", "written / 1");
  }
  // Refuse(170), for example, sets the fault to "respond:0,170 / 1".
  void Refuse(int subCode) { server.Set("fault", "respond:0," + to_string(subCode) + " / 1"); }
  // What was asked last for a written answer.
  std::string Asked() {
    // Waits first, so after Asked the reply has also been handled and its effects can be checked.
    // The last mark in the log counts, and the rest of its line is returned, such as "dungeon/end
    // zoneId=701 isGiveUp=0". Without a mark the result is empty.
    Wait();
    std::string log = server.Log(), mark = "written reply to ";
    size_t start = log.rfind(mark);
    return start == std::string::npos
               ? ""
               : log.substr(start + mark.size(), log.find('\n', start) - start - mark.size());
  }
  void Wait() { EXPECT_TRUE(player.WaitsForCalm()); }
  // Finds the dialog by the localized text of the key, then gives it time to close, since some
  // callbacks run only after that.
  void ClosesDialog(const std::string& key) {
    ASSERT_TRUE(player.Sees(Common::Locale::Get(key)));
    player.Taps("OK");
    player.Waits(1);
  }

  engine::Action<> Done() {
    return [this] { ++completions; };
  }
  // Writes each content as its type, an x and its amount, so 50 coins become "1x50". The list is
  // cleared on each call and holds the last contents only, while completions keeps adding up.
  engine::Action<const Contents&> Receive() {
    return [this](const Contents& contents) {
      ++completions;
      received.clear();
      for (const auto& content : contents)
        received.push_back(to_string(static_cast<int>(content->rewardType())) + "x" +
                           to_string(content->amount()));
    };
  }
  // The server's time in Unix seconds, by which the game judges its intervals.
  static int32_t Now() { return Common::ServerTime::UnixTimestampNow().time; }

  // Declared before the player, who is built with it and has to be gone before it is.
  TestServer server;
  Player player{server, {.phone = {.draws = false}}};
  int completions = 0;
  std::vector<std::string> received;
};

// ---- Teams

TEST_F(PlayerLogic, EditedTeamsAreTidiedAndSaved) {
  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  const uint32_t hero = Profile().currentTeam()->GetCardUidAtIndex(0);
  teams->EnterEditTeam();
  // Card 0 empties a slot.
  for (int slot = 0; slot < 3; ++slot) teams->ChangeEditHeroTeamMember(0, slot);
  EXPECT_TRUE(teams->IsAllEditHeroTeamEmpty());
  teams->currentEditUserHeroTeamIndex = 2;
  teams->ChangeEditHeroTeamMember(hero, 0);
  EXPECT_TRUE(teams->IsAllEditHeroTeamEmpty()) << "a hero alone";
  // Leaves slot 1 empty on purpose, in the third team, so that saving has both a gap and two empty
  // teams to tidy.
  teams->ChangeEditHeroTeamMember(1017, 2);
  EXPECT_FALSE(teams->IsAllEditHeroTeamEmpty());
  EXPECT_TRUE(teams->IsUpdateTeam());
  // Empties the first tutor slot; on saving the second tutor is expected to move up into it.
  teams->ChangeEditTutorTeamMember(0, 0);
  const uint32_t secondTutor = Profile().currentTutorTeam()->GetCardUidAtIndex(1);
  EXPECT_TRUE(Profile().currentTeam()->IsFull()) << "the profile waits for the server";

  teams->ExitEditTeam(Done());
  Wait();
  EXPECT_EQ(completions, 1);
  EXPECT_EQ(Profile().currentTeamIndex(), 0);
  // The hero and 1017 moved from slots 0 and 2 to 0 and 1, and their team from index 2 to 0.
  EXPECT_EQ(Profile().currentTeam()->ToJson(), to_string(hero) + ",1017,0");
  // The only filled team went to the front, which leaves its old place empty.
  EXPECT_TRUE(Profile().teams()[2]->IsEmpty());
  EXPECT_EQ(Profile().currentTutorTeam()->GetCardUidAtIndex(0), secondTutor);
  // Leaving also drops the edited copies.
  EXPECT_EQ(teams->editUserHeroTeamCount(), 0);
}

TEST_F(PlayerLogic, ACancelledOrRefusedEditChangesNoTeam) {
  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  // Kept as text, so that a later change to the teams can't change what is compared.
  const std::string before = Profile().currentTeam()->ToJson(),
                    tutors = Profile().currentTutorTeam()->ToJson();
  auto edit = [teams] {
    teams->EnterEditTeam();
    teams->ChangeEditHeroTeamMember(0, 2);
    teams->ChangeEditTutorTeamMember(0, 0);
  };
  edit();
  teams->CancelTeamEdit();
  // After a cancel there is nothing to save, so the callback runs at once, without a Wait.
  teams->ExitEditTeam(Done());
  EXPECT_EQ(completions, 1);

  edit();
  Refuse(170);
  teams->ExitEditTeam(Done());
  Wait();
  EXPECT_EQ(completions, 1) << "not before he has read why";
  ClosesDialog("SUB_ERR_MSG_170");
  EXPECT_EQ(completions, 2);
  // The edited copies held an empty hero slot and an empty tutor slot; neither may have reached
  // the profile.
  EXPECT_EQ(Profile().currentTeam()->ToJson(), before);
  EXPECT_EQ(Profile().currentTutorTeam()->ToJson(), tutors);
}

TEST_F(PlayerLogic, ASeparatorInATeamsNameShiftsNoOther) {
  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  teams->EnterEditTeam();
  teams->ChangeEditHeroTeamMember(0, 2);
  teams->ExitEditTeam();  // the server has all seven now
  Wait();
  teams->EnterEditTeam();
  teams->ChangeTeamName(2, "三", Done());
  Wait();
  // Names are renamed in this order so that a shift caused by the separator would show in the
  // third team's name, set just before.
  teams->ChangeTeamName(1, "あ|い", Done());
  Wait();
  EXPECT_EQ(completions, 2);
  // The separator is dropped from the name and the rest kept.
  EXPECT_EQ(Profile().teams()[1]->Name(), "あい");
  EXPECT_EQ(Profile().teams()[2]->Name(), "三");
}

TEST_F(PlayerLogic, ATeamKeepsItsNameWhereverItMoves) {
  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  const uint32_t hero = Profile().currentTeam()->GetCardUidAtIndex(0);
  // Selects a team and fills its three slots with captain, tutor and nobody; put(0, 0, 0) empties
  // the first team.
  const auto put = [&](int32_t team, uint32_t captain, uint32_t tutor) {
    teams->currentEditUserHeroTeamIndex = team;
    for (int32_t slot = 0; uint32_t card : {captain, tutor, 0U})
      teams->ChangeEditHeroTeamMember(card, slot++);
  };
  // Saves and returns the names of all teams in order, each followed by a space, so that one
  // comparison covers both names and places.
  const auto save = [&] {
    teams->ExitEditTeam();
    Wait();
    std::string names;
    for (const auto& team : Profile().teams()) names += team->Name() + " ";
    return names;
  };
  teams->EnterEditTeam();
  put(5, hero, 1017);
  teams->ChangeTeamName(5, "ボス用", {});
  Wait();
  // Teams 0 and 5 are filled, so the sixth moves to index 1 and takes its given name along. Names
  // that nobody gave follow the place: what stands at index 5 now reads チーム6.
  EXPECT_EQ(save(), "冒険隊 ボス用 チーム3 チーム4 チーム5 チーム6 チーム7 ");
  teams->EnterEditTeam();
  // Now index 0 is emptied while 1 and 3 are filled. The filled ones close up to 0 and 1, and the
  // emptied team lands at index 3, still called 冒険隊.
  put(0, 0, 0);
  put(3, hero, 1001);
  EXPECT_EQ(save(), "ボス用 チーム2 チーム3 冒険隊 チーム5 チーム6 チーム7 ");
  EXPECT_EQ(Profile().teams()[0]->GetCardUidAtIndex(1), 1017U);
  // The team from index 3 had no name of its own, so at index 1 it reads チーム2 although it has its
  // cards.
  EXPECT_EQ(Profile().teams()[1]->GetCardUidAtIndex(1), 1001U);
}

TEST_F(PlayerLogic, ASupportCardFightsWithItsOwnersNumbers) {
  // 18 fields parted by "|". The list of skills has an empty middle entry and the time has a
  // fraction, which the checks below rely on.
  const std::string record =
      "77|たま|12|1003|900|210|130|25|50|1|30|1003|103|305,,321|4|false|10|1700000000.5";
  auto card = std::make_shared<HelperCardItem>(record);
  EXPECT_TRUE(card->IsValid());
  // The text "false" is read as 0.
  EXPECT_EQ(card->friend_flag, 0);
  EXPECT_EQ(card->last_unix_time, 1700000000);
  // An empty entry becomes 0 and keeps its place, so 321 stays third.
  EXPECT_THAT(card->pskillIDs, ElementsAre(305, 0, 321));
  // One more separator makes 19 fields, and the record is refused.
  EXPECT_FALSE(HelperCardItem(record + "|").IsValid());

  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  teams->ApplyHelperCard(card);
  // With false the helper can still be fetched afterwards; only the call with true takes him away.
  teams->RemoveHelperCard(false);
  const Tutor& tutor = *teams->GetHelperTutor();
  // The card gets the fixed helper uid, while its owner's 77 is kept apart in helperUserUID.
  EXPECT_EQ(tutor.id(), UserTeam::HELPER_UID);
  EXPECT_EQ(tutor.helperUserUID, 77u);
  EXPECT_EQ(tutor.atk(), Long(210));
  EXPECT_EQ(tutor.activeSkillLevel(), Long(4));
  teams->RemoveHelperCard(true);
  EXPECT_FALSE(teams->GetHelperTutor());
}

// ---- Stages

TEST_F(PlayerLogic, AFloorTellsWhatLacks) {
  using Lack = Game::Client::ErrorCode;
  // Each row has a floor's alternative cost, its stamina and the error expected, 0 for none. With
  // 5000 coins, a cost of 5000 is just met and 5001 is one too many. Where both coins and stamina
  // lack, stamina is the one reported.
  const struct {
    const char* cost;
    int32_t stamina, lack;
  } cases[] = {{"", 1, 0},
               {"", 9999, Lack::LACK_STAMINA},
               {"1|5000|", 9999, 0},
               {"1|5001|", 1, Lack::LACK_COIN},
               {"1|5001|", 9999, Lack::LACK_STAMINA},
               {"3|9999|", 1, Lack::LACK_STAMINA},
               {"90|1|", 1, Lack::LACK_DUNGEON_KEY}};
  Profile().SetCoins(5000);
  for (const auto& [cost, stamina, lack] : cases) {
    auto floor = std::make_shared<FloorInfo>();
    floor->zoneId = 701;
    floor->alterCostRequired = Content::FromJson(cost);
    floor->SetStamina(stamina);
    UserStageLogic::Message message;
    EXPECT_EQ(UserStageLogic::GetInstance()->CanEnterFloor(floor, &message), lack == 0) << cost;
    // A message that was not filled in counts as 0, the value for a floor that can be entered.
    EXPECT_EQ(message ? message->code : 0, lack) << cost;
  }
}

TEST_F(PlayerLogic, ZonesAreFoundByTheirTimes) {
  const UserStageLogic* stages = UserStageLogic::GetInstance();
  // Makes a zone a boss zone that is open for 100 seconds from the given start.
  auto moveTo = [stages](int32_t zoneId, int32_t start) {
    auto zone = stages->GetZoneWithZoneId(zoneId);
    zone->type = ZoneType::Boss;
    zone->interval = {CV::Timestamp(start), CV::Timestamp(start + 100)};
  };
  // An event exists before the zones are moved, so its absence further down comes from their new
  // times.
  EXPECT_TRUE(UserGameEventLogic::GetInstance()->IsBattleEventExist());
  // Takes the existing boss zones out first, so that just the four moved below are compared.
  for (const auto& zone : stages->GetAllZonesWithType(ZoneType::Boss)) zone->type = ZoneType::Other;
  moveTo(201, Now() + 500);
  moveTo(301, Now() + 200);
  moveTo(401, Now() + 200);
  moveTo(601, Now() - 500);
  int32_t reason = 0;
  // 301 and 401 both start in 200 seconds, before 201 in 500; of the two, 301 is given.
  EXPECT_EQ(stages->GetNextZoneWithType(ZoneType::Boss)->id, 301);
  // Sorted by start, so the zone that ended 400 seconds ago comes first.
  EXPECT_EQ(stages->GetAllZonesWithType(ZoneType::Boss).front()->id, 601);
  EXPECT_FALSE(stages->CanEnterZone(ZoneType::Boss, &reason));
  EXPECT_EQ(reason, -1);
  EXPECT_FALSE(UserGameEventLogic::GetInstance()->IsBattleEventExist());

  // 301 and 401 are open from second 200 to 300, so at 250 both are. 201 still has 250 seconds to
  // go and 601 is over.
  player.Sleeps(250);
  player.Waits(0.1);
  EXPECT_EQ(stages->GetAllDisplayableZonesWithType(ZoneType::Boss).size(), 2u);
  EXPECT_TRUE(stages->CanEnterZone(ZoneType::Boss, &reason));
  EXPECT_TRUE(UserGameEventLogic::GetInstance()->IsBattleEventExist());
}

TEST_F(PlayerLogic, TheRankingIsCheckedWhenItIsDue) {
  // A next time that is set decides alone: past is due, 99 seconds ahead is not, even if the rank
  // was updated. With next at 0, a check is due after a rank update or if the last one is long
  // ago. A last time of 0 makes it due whatever next says.
  const struct {
    int32_t next, last;
    bool isRankUpdated, isDue;
  } cases[] = {{Now() - 1, Now(), false, true},
               {Now() + 99, Now(), true, false},
               {0, Now(), true, true},
               {0, Now(), false, false},
               {0, 1, false, true},
               {Now() + 99, 0, false, true}};
  for (const auto& [next, last, isRankUpdated, isDue] : cases) {
    Profile().nextCheckRankingTime = CV::Timestamp(next);
    Profile().lastCheckRankingTime = CV::Timestamp(last);
    Profile().isRankUpdated = isRankUpdated;
    Answer("{}");
    EXPECT_EQ(UserStageLogic::GetInstance()->CheckRanking({}), isDue) << next << " " << last;
    // Lets a check that was sent end before the next row changes the same profile.
    Wait();
  }
}

TEST_F(PlayerLogic, AnyReplyToARankingCheckTellsWhetherTheNextIsUnset) {
  for (const bool isRefused : {true, false})
    for (const int32_t next : {0, Now() - 1}) {
      Profile().nextCheckRankingTime = CV::Timestamp(next);
      // A last check this long ago makes the check due for both values of next.
      Profile().lastCheckRankingTime = CV::Timestamp(1);
      isRefused ? Refuse(802) : Answer("{}");
      // An optional that stays empty equals neither true nor false, so a callback that never ran
      // fails the comparison too.
      std::optional<bool> isUpdated;
      UserStageLogic::GetInstance()->CheckRanking([&](bool is) { isUpdated = is; });
      Wait();
      // Next at 0 gives true and a past time false, refused or not. The refusal opens no dialog
      // that would have to be closed first.
      EXPECT_EQ(isUpdated, next == 0) << isRefused;
    }
}

TEST_F(PlayerLogic, TheEndOfADungeonListsItsBoxesAndTakesTheInventory) {
  UserStageLogic* stages = UserStageLogic::GetInstance();
  // The two lists differ on purpose: the reward says 3 rolls were gained, the inventory that 13
  // are owned.
  Answer(
      R"({"itemInventory":["1|6|13"],"data":{"rewardBoxes":[{"rewards":[{"coin":"50"},{"expRoll":"1|6|3"}]}]}})");
  stages->DungeonEnd(701, Receive(), {});
  EXPECT_EQ(Asked(), "dungeon/end zoneId=701 isGiveUp=0");
  EXPECT_THAT(received, ElementsAre("1x50", "70x3"));
  // The inventory's 13 is taken as it stands; the 3 gained are not added to it.
  EXPECT_EQ(Profile().GetExpRoll(Game::Element::Water), 13);

  Refuse(802);
  stages->DungeonGiveUp(701, [this](bool) { ++completions; });
  ClosesDialog("SUB_ERR_MSG_802");
  // The error has to be announced before the call that logs it.
  ExpectError("UserStageLogic::DungeonSkipLevel. invalid zone id = 401");
  stages->DungeonSkipLevel(401, 4011, Done(), {});
  Wait();
  // Only the finished dungeon has called back; neither the refused give-up nor the skip with a
  // wrong zone has.
  EXPECT_EQ(completions, 1);
}

TEST_F(PlayerLogic, BattlePointsAreMeasuredByThePlayersOwnRow) {
  UserStageLogic* stages = UserStageLogic::GetInstance();
  // The player's row ends in 150 points, against goals of 100, 300 and 3000000000. The first band
  // of ranks ends in 0 and the second in -1, and one of the first band's rewards is the blank
  // 0#0#0.
  Answer(
      R"({"data":{"userRank":"4|1|ねこ|0|150","scoreRewards":["1|0|a|100|1,5,","2|0|b|300|2,1,","3|0|c|3000000000|2,1,"],)"
      R"("rankRewards":["1|0|top|4|0|1#5#,0#0#0,2#1#","2|0|rest|5|-1|1#1#"]}})");
  stages->RequestBattlePointEventInfoByZoneId(301, Done());
  Wait();
  auto points = stages->GetBattlePointEventPointRewardInfo();
  ASSERT_EQ(points.size(), 3u);
  // More than a signed 32-bit number can hold, whose highest value is 2147483647.
  EXPECT_EQ(points[2]->achievePoint(), 3'000'000'000);
  // 150 of 100 points; progress isn't capped at 1. For the second goal it is 150 of 300, not
  // completed.
  EXPECT_EQ(points[0]->progress(), 1.5f);
  EXPECT_TRUE(points[0]->isCompleted());
  EXPECT_FALSE(points[1]->isCompleted());
  auto bands = stages->GetBattlePointEventRankingRewardInfo();
  // With an end of 0 the band covers the single rank 4, while -1 is kept as it is.
  EXPECT_EQ(bands.at(0)->toRank, 4);
  // The blank reward between the two real ones is skipped.
  EXPECT_EQ(bands.at(0)->rewards.size(), 2u);
  EXPECT_EQ(bands.at(1)->toRank, -1);

  // A week without points follows.
  const auto progress = [&] {
    // An empty userRank carries no points, so each call shows what the logic itself remembers.
    Answer(R"({"data":{"userRank":"","scoreRewards":["1|0|a|100|1,5,"]}})");
    stages->RequestBattlePointEventInfoByZoneId(301, Done());
    Wait();
    return stages->GetBattlePointEventPointRewardInfo().at(0)->progress();
  };
  EXPECT_EQ(progress(), 0);
  // The row is the player's own because it has his uid; its 150 points are remembered.
  Answer(R"({"data":{"myRank":["4|)" + Profile().uid + R"(|ねこ|0|150"]}})");
  stages->RequestZoneRanking(301, Done());
  Wait();
  EXPECT_EQ(progress(), 1.5f) << "the ranking has told them";
  // Seven days later the remembered points no longer count.
  player.Sleeps(7 * 86400);
  player.Taps("ホーム");  // a new day logs in again
  Wait();
  EXPECT_EQ(progress(), 0);
}

// ---- Cards

TEST_F(PlayerLogic, FavouritesGoToTheServerOneKindAtATime) {
  UserCardLogic* cards = UserCardLogic::GetInstance();
  std::shared_ptr<Hero> hero = Profile().inventory.GetAllHeroes().at(0);
  // Written straight into the inventory, so the change has to be announced by the notification
  // that follows.
  Profile().inventory.tutorInventory.protectedItemIds = {1009};
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::LocalProfile_Changed,
                                                               cards);
  cards->SetFavouriteTutor(Profile().inventory.GetTutor(1001).get(), true);
  hero->SetFavouriteIcon(Game::FavouriteIcon::sword);

  // Both a tutor and a hero icon are waiting, yet this sync sends the tutors only, and the hero
  // remains to be sent.
  Answer(R"({"userData":{"favouriteTutors":["1009","1001"]}})");
  cards->SyncFavourite(Done());
  EXPECT_EQ(Asked(), "v2/tutor/favourite tutorIds=1009,1001");
  EXPECT_THAT(Profile().inventory.GetProtectedTutorList(), ElementsAre(1009, 1001));
  EXPECT_TRUE(cards->IsFavouriteUpdated());

  const std::string id = to_string(hero->id());
  // In the bookmark, 5 stands for the sword, as the request and the icon read back below show.
  Answer(R"({"userData":{"favouriteHeroes":[")" + id + R"("],"bookMarkHeroes":[")" + id + R"(|5"]}})");
  cards->SyncFavourite(Done());
  EXPECT_THAT(Asked(), HasSubstr(id + ",5"));
  EXPECT_EQ(Profile().inventory.heroInventory.GetFavouriteIcon(hero->id()), Game::FavouriteIcon::sword);
  EXPECT_FALSE(cards->IsFavouriteUpdated());
  // Nothing is left to send, so the callback runs at once and the count is checked without a Wait.
  cards->SyncFavourite(Done());
  EXPECT_EQ(completions, 3);
}

TEST_F(PlayerLogic, ATutorTakesTheItemThatFitsIt) {
  UserCardLogic* cards = UserCardLogic::GetInstance();
  std::shared_ptr<Tutor> tutor =
      Profile().inventory.GetTutor(1001);  // of rarity N, which uses the cards of R
  // Two copies of level-up card 1.
  Profile().inventory.SetItemAmount(Game::ItemType::LevelUpCard, 1, 2);
  int32_t owned = 0;
  EXPECT_EQ(cards->GetRequiredItemContentForLevelup(*tutor, &owned)->id(), 1);
  EXPECT_EQ(owned, 2);
  // This tutor needs card 2, of which there is none. The pick for him is therefore empty, while
  // the required item is still named, with 0 owned.
  const Tutor rare({.monsterId = 1003, .level = 1});
  EXPECT_FALSE(cards->CherrypickItemForLevelUpTutor(rare));
  EXPECT_EQ(cards->GetRequiredItemContentForLevelup(rare, &owned)->id(), 2);
  EXPECT_EQ(owned, 0);

  // The third field of the tutor's record is the new level 2, and the inventory leaves one of the
  // two cards.
  Answer(R"({"itemInventory":["1|4|1"],"data":{"tutor":"1001|0|2|1|0|540|80|92|0|0|0|0|1|1001|0"}})");
  cards->UpgradeTutorWithItem(*tutor, cards->CherrypickItemForLevelUpTutor(*tutor), Done(), {});
  EXPECT_EQ(Asked(), "v2/tutor/level_up tutorId=1001 levelUpId=1");
  // The tutor held since the start shows the new level, so the reply updates the object in place.
  EXPECT_EQ(tutor->level(), 2);
  EXPECT_EQ(Profile().inventory.GetItemAmount(Game::ItemType::LevelUpCard, 1), 1);

  int32_t refusal = 0;
  Refuse(170);
  // The refusal meets this sale. Because the call has its own handler, that gets the sub code and
  // no dialog opens, as the last check confirms.
  cards->SellTutor(*tutor, 1, Done(), [&](const auto& message) { refusal = message->subCode; });
  cards->UpgradeTutor(*tutor, Done(), {});  // he has no copy of it
  Wait();
  EXPECT_EQ(refusal, 170);
  // Only the upgrade with the item has completed; the sale was refused and the other upgrade never
  // finished.
  EXPECT_EQ(completions, 1);
  EXPECT_EQ(TopDialog::Text(), "");
}

TEST_F(PlayerLogic, CardsAreSoldAndBought) {
  UserCardLogic* cards = UserCardLogic::GetInstance();
  std::shared_ptr<Hero> hero = Profile().inventory.GetAllHeroes().at(0);
  Profile().SetDiamonds(50);
  Answer(R"({"user":{"coin":"5300","diamond":"1"},"data":{"heroes":[")" + to_string(hero->id()) + R"("]}})");
  cards->SellHeroes({hero}, Done(), {});
  Wait();
  EXPECT_EQ(Profile().coins(), 5300);
  // The reply to the sale speaks of 1 diamond, but only its coins are taken over.
  EXPECT_EQ(Profile().diamonds(), 50);
  // The heroes named in the reply leave the inventory, and he had only this one.
  EXPECT_EQ(Profile().inventory.heroCount(), 0);

  // One short of the 2000 that two copies cost.
  Profile().SetSoulRoll(1999);
  EXPECT_FALSE(cards->CanBuyTutor(1002, 2));  // each costs 1000
  EXPECT_FALSE(cards->CanBuyTutor(1004, 1));  // of the highest rarity
  Answer(R"({"data":{"tutor":"1002|0|1|1|0|500|100|112|0|0|0|0|1|1002|0"}})");
  cards->BuyTutor(1002, 1, Done(), {});
  Wait();
  // Five tutors before, and the one bought.
  EXPECT_EQ(Profile().inventory.tutorCount(), 6);
  auto offers = cards->GetAllBuyableTutors();
  // Owned tutors stay among the offers and are marked, the new one included.
  EXPECT_EQ(std::ranges::count_if(offers, [](const auto& card) { return card->isOwned(); }), 6);
}

TEST_F(PlayerLogic, TheGalleryShowsOwnedTutorsFirstAndThePortfolioIsFetched) {
  const UserInventory& gallery = *UserGalleryLogic::GetInstance()->GetUserGalleryInventory();
  ASSERT_GT(gallery.tutorCount(), 5);
  // The player owns five tutors, so index 4 is the last owned and index 5 the first he has not
  // met.
  EXPECT_TRUE(gallery.GetAllTutors()[4]->isOwned());
  EXPECT_FALSE(gallery.GetAllTutors()[5]->isAppeared);
  EXPECT_EQ(gallery.heroCapacity(), gallery.tutorCount());

  UserPortfolioLogic::GetInstance()->RequestLocalPortfolio(Done());
  Wait();
  // A refused request still calls back, and the portfolio fetched before stays available.
  Refuse(170);
  UserPortfolioLogic::GetInstance()->RequestLocalPortfolio(Done());
  Wait();
  EXPECT_EQ(completions, 2);
  ASSERT_TRUE(UserPortfolioLogic::GetInstance()->GetLocalPortfolio());
  EXPECT_EQ(UserPortfolioLogic::GetInstance()->GetLocalPortfolio()->uid, Profile().uid);
}

TEST_F(PlayerLogic, AFullInventoryIsExtendedOnceWhateverItsPrice) {
  // Set before the login, so that the game starts with this price.
  server.Set("settings.diamondExtendInventory", "3");
  player.StartLoggedIn();
  const int32_t capacity = Profile().inventory.heroCapacity(), diamonds = Profile().diamonds();
  GameControl::GetInstance()->HeroInventoryIsFullFlow();
  player.Taps("持てる数をふやす");
  ASSERT_TRUE(player.Sees("3個で"));
  player.Taps("OK");
  ClosesDialog("UI_I01_8");
  // One extension adds 5 places and costs the price once.
  EXPECT_EQ(Profile().inventory.heroCapacity(), capacity + 5);
  EXPECT_EQ(Profile().diamonds(), diamonds - 3);

  // With 12 places left below the maximum, two extensions of 5 fit and a third does not, so 10
  // wished for become 2.
  Profile().inventory.heroInventory.capacity = Game::GameSetting::Inventory::maxHeroCapacity() - 12;
  EXPECT_EQ(UserInventoryLogic::GetInstance()->LimitQuantityToExtendHeroIventroy(10), 2);
  // This refusal has a text of its own in place of the usual one for its sub code, and the
  // callback does not run.
  Refuse(501);
  UserInventoryLogic::GetInstance()->ExtendHeroInventory(1, Done());
  ClosesDialog("LABEL_INVENTORY_REACT_LIMIT");
  EXPECT_EQ(completions, 0);
}

TEST_F(PlayerLogic, ALoginBonusIsShownOnce) {
  // A day later the next login brings a new bonus.
  player.Sleeps(86400);
  player.StartLoggedIn(IGameState::State::Any);
  UserGameEventLogic* events = UserGameEventLogic::GetInstance();
  EXPECT_TRUE(events->ShouldShowDailyLoginRewardView());
  // The event's reward and the daily one are claimed apart, so this leaves the daily view due.
  events->ClaimEventLoginReward();
  EXPECT_TRUE(events->ShouldShowDailyLoginRewardView());
  events->ClaimDailyLoginReward();
  EXPECT_FALSE(events->ShouldShowDailyLoginRewardView());
  // Claiming today's reward leaves the last one in the list unclaimed.
  EXPECT_FALSE(UserProfile::dailyLoginRewards().back()->isClaimed);
}

// ---- Mails

TEST_F(PlayerLogic, MailsAreListedRemindedOfAndClaimed) {
  constexpr int32_t Day = 86400;
  const auto noon = static_cast<int32_t>(UnixTime::FromDateTime({2023, 11, 15, 12}));  // it is morning
  // Builds one mail as a quoted JSON string: id, type, reward, title and text, then its end as the
  // last but one field. A reward such as "1|100|" brings separators of its own.
  auto mail = [](int id, int type, const char* reward, int32_t end) {
    return "\"" + to_string(id) + "|" + to_string(type) + "|" + reward + "|t|m|1|" + to_string(end) + "|0\"";
  };
  const std::string coins = mail(1, 2, "1|100|", noon + 3 * Day),
                    notice = mail(2, 3, "1|30|", noon + 9 * Day), stamina = mail(3, 2, "3|5|", noon + Day),
                    old = mail(4, 2, "1|7|", Now() - 1);
  UserMailLogic* mails = UserMailLogic::GetInstance();
  Answer(R"({"data":{"rewards":[)" + coins + "," + notice + "," + stamina + "," + old + "]}}");
  mails->RequestMailList(Done());
  Wait();
  EXPECT_EQ(Profile().mailCount(), 4);
  // 100 and 30 from the two mails that are still valid.
  EXPECT_EQ(mails->GetClaimAllMailRewardCount(ContentType::Coin), 130);
  EXPECT_EQ(mails->GetClaimAllMailRewardCount(ContentType::Stamina), 0) << "he has no room for it";
  const auto& notices = engine::Device::Scheduled();
  auto reminder = std::ranges::find(notices, Common::Locale::Get("NOTIFICATION_MESSAGE_4"),
                                    &engine::Device::Notification::text);
  ASSERT_NE(reminder, notices.end());
  // 23 hours before the coin mail ends. The stamina mail ends two days sooner but sets no
  // reminder, and neither does the notice.
  EXPECT_EQ(reminder->unixSeconds, noon + 2 * Day + 3600);

  Answer(R"({"data":{"coin":"30"}})");
  mails->ClaimMailReward(2, Receive());
  Wait();
  EXPECT_THAT(received, ElementsAre("1x30"));
  EXPECT_TRUE(mails->GetMailById(2)->isClaimed) << "the operators' mail stays";

  // Mail 1 comes back as claimed, and the new list holds only the notice and the stamina mail.
  Answer(R"({"data":{"coin":"100","claimedReward":[)" + coins + R"(],"rewards":[)" + notice + "," + stamina +
         "]}}");
  std::pair<size_t, size_t> counts;
  mails->ClaimAllMailReward(
      ContentType::Coin,
      [&](const Contents&, const auto& claimed, const auto& listed) {
        counts = {claimed.size(), listed.size()};
      },
      false);
  Wait();
  EXPECT_EQ(std::ranges::find(engine::Device::Scheduled(), Common::Locale::Get("NOTIFICATION_MESSAGE_4"),
                              &engine::Device::Notification::text),
            engine::Device::Scheduled().end())
      << "nothing is left that would expire";
  // One claimed and two listed, as in the reply.
  EXPECT_EQ(counts, std::pair(1ul, 2ul));
  EXPECT_FALSE(mails->GetMailById(1));

  Refuse(402);
  mails->ClaimMailReward(4, Receive());
  ClosesDialog("SUB_ERR_MSG_402");
  // The list and the single claim have called back; claiming all used a callback of its own and
  // the last claim was refused.
  EXPECT_EQ(completions, 2);
}

// ---- Missions

class MissionLogic : public PlayerLogic {
 protected:
  // Loads the same written missions for each test: a daily group, one that is over, two bingo
  // boards and an offer. Done runs here, so completions is already 1 when a test begins.
  MissionLogic() {
    Answer(
        R"({"missions":["11|1|3|0|0","12|1|1|0|0","21|2|1|1|1","31|2|1|1|1"],"data":{)"
        R"("missionGroups":["1|daily|0|0|0|0|0|0","2|over|0|1|2|1|2|0"],)"
        R"("missions":["11|1|||3|1|50||2|","12|1|||1|3|5||2|","13|9|||1|1|1||2|"],)"
        R"("bingoGroups":["6|5|second|2|1,5,|2,1,|0|0|0|bg","5|0|first|2|1,5,|2,1,|0|0|0|bg"],)"
        R"("bingoMissions":["22|9|5|||1|1|1||0|2|","21|7|5|||1|1|1||0|2|","23|8|5|||1|1|1||1|2|","31|1|6|||1|1|1||0|2|"],)"
        R"("offerGroups":["8|offers|0|0|0"],"offerMissions":["41|8|a|b|0|100|0|0|1|2#100#ATK,3#1#,4#1#HP|1#9#,0#0#0"]}})");
    missions->GetMissionList(Done());
    Wait();
  }
  UserMissionLogic* missions = UserMissionLogic::GetInstance();
  using GroupType = Game::MissionGroupType;
};

TEST_F(MissionLogic, CommonMissionsAreClaimedAloneOrAllAtOnce) {
  auto groups = missions->GetAvailableMissionGroups();
  // Five groups were sent; the one whose times are past is left out.
  ASSERT_EQ(groups.size(), 4u);
  const MissionInfoGroup& daily = *groups[0];
  // Mission 11 stands at 3 of 3 and 12 at 1 of 1. Mission 13 names group 9, which was not sent.
  ASSERT_EQ(daily.claimableMissionCount(), 2);
  Game::MissionClaimReasonType reason{};
  EXPECT_FALSE(missions->CanClaimMissionReward(GroupType::Common, *daily.missions()[1], &reason));
  // Mission 12 is completed, but its reward is stamina, for which the player has no room.
  EXPECT_EQ(reason, Game::MissionClaimReasonType::StaminaFull);

  Answer(R"({"data":{"coin":"50"}})");
  missions->ClaimMission(GroupType::Common, *daily.missions()[0], Receive());
  EXPECT_EQ(Asked(), "mission/general/claim missionId=11");
  EXPECT_THAT(received, ElementsAre("1x50"));
  EXPECT_EQ(daily.claimableMissionCount(), 1);

  // The reply names mission 12 as claimed, which closes it in the group although it could not be
  // claimed alone.
  Answer(R"({"data":{"rewards":[{"stamina":"5"}],"claimedMission":["12|1"]}})");
  missions->ClaimMissionTabAll(GroupType::Common, 1, Receive());
  EXPECT_EQ(Asked(), "mission/claim_all groupId=1");
  EXPECT_EQ(daily.claimableMissionCount(), 0);
}

TEST_F(MissionLogic, BingoBoardsAreChainedAndClaimedWithoutTheServer) {
  EXPECT_TRUE(missions->IsShowBingoView());
  std::shared_ptr<BingoMissionInfoGroup> board = missions->GetShowBingoMissionGroup();
  // Board 6 was sent first but names 5 as the one before it, so 5 is shown and 6 is locked behind
  // it.
  ASSERT_EQ(board->id, 5);
  ASSERT_EQ(board->nextGroup().size(), 1u);
  EXPECT_TRUE(board->nextGroup()[0]->isLocked());
  // The board is two cells wide and filled by the second field of each mission: 7 and 8 make the
  // top row, 9 begins the next.
  EXPECT_EQ(board->GetMissionInfoByRowCol(1, 0)->id, 22);
  EXPECT_TRUE(board->GetMissionInfoByRowCol(0, 1)->isUserClaimed()) << "a star";

  std::shared_ptr<BingoMissionInfo> cell = board->GetMissionInfoByRowCol(0, 0);
  EXPECT_FALSE(cell->isUserClaimed());
  missions->ClaimMission(GroupType::BingoEvent, *cell, Receive());
  // One from loading the list and one from this claim, which needs neither a reply nor a Wait.
  EXPECT_EQ(completions, 2);
  EXPECT_TRUE(cell->isUserClaimed());
  // The claimed cell and the star beside it fill the top row, and the next board is shown from
  // then on.
  EXPECT_EQ(missions->GetShowBingoMissionGroup()->id, 6);
}

TEST_F(MissionLogic, AnOfferCoolsDownAfterAHeroWasGiven) {
  // Looked up again on each call, so that it shows the mission as the latest reply has left it.
  auto offer = [] {
    auto group = MissionController::GetInstance()->GetMissionInfoGroupById(GroupType::OfferHeroEvent, 8);
    return std::dynamic_pointer_cast<OfferHeroMissionInfo>(group->missions().at(0));
  };
  EXPECT_EQ(offer()->numOfStar(), 1);
  // Three conditions and two rewards were sent; one of each is kept, and the blank reward 0#0#0 is
  // dropped.
  EXPECT_EQ(offer()->conditions.size(), 1u);
  EXPECT_EQ(offer()->rewards.size(), 1u);
  EXPECT_FALSE(offer()->isCd());

  // The offer cools down for 100 seconds and has 50 to go.
  Answer(R"({"data":{"reward":{"coin":"9"},"offerMissions":["41|8|a|b|0|100|)" + to_string(Now() + 50) +
         R"(|0|0"]}})");
  missions->ClaimMission(GroupType::OfferHeroEvent, *offer(), 3, Receive());
  EXPECT_THAT(Asked(), HasSubstr("heroId=3"));
  EXPECT_THAT(received, ElementsAre("1x9"));
  // 50 of 100 seconds remain, so about 0.5; the margin of 0.03 allows for 3 seconds passing during
  // the test.
  EXPECT_NEAR(offer()->cdRemainPercent(), 0.5, 0.03);
}

}  // namespace
