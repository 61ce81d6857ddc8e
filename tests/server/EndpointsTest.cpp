/*
 * Checks the endpoint and the parameters, in their order, that the operations of API send, and the
 * calls that they refuse before sending. The tables pair a written request with a call that makes
 * it. One test makes an account, runs through the tables, and compares the newest request line of
 * the log with the text that Logged builds from the written one. The server checks the parameters
 * as well, and its own log must show no refusal with 2 at the end.
 */
#include <sstream>

#include "app/SystemInformation.h"
#include "data/player/UserPrefs.h"
#include "data/rewards/LuckyDraw.h"
#include "growth/UserTutorTeam.h"
#include "guild/GuildRecords.h"
#include "server/API.h"
#include "server/ServerLayer.h"

using Game::ContentType;
using Game::FavouriteIcon;

namespace {

using EndpointsTest = ServerLayerTest;

// The same number serves as both ids, so a team written as 7,0,8 reads the same whichever of them
// is sent.
std::shared_ptr<Tutor> MakeTutor(int32_t id) {
  Tutor::Values values;
  values.monsterId = id;
  values.uniqueId = static_cast<uint32_t>(id);
  return std::make_shared<Tutor>(values);
}
// Puts tutors with the given ids into slots 0, 1, 2 and so on, and returns the same team. An id of
// 0 stores nullptr, and slot moves on all the same: {7, 0, 8} leaves slot 1 empty and is sent as
// 7,0,8.
template <class Team>
std::shared_ptr<Team> MakeTeam(std::shared_ptr<Team> team, std::initializer_list<int32_t> ids) {
  int32_t slot = 0;
  for (int32_t id : ids) team->SetCardAtIndex(id ? MakeTutor(id) : nullptr, slot++);
  return team;
}

// An operation, and what it sends: the endpoint, then its parameters in their order. "ACCOUNT" stands for
// those of the account.
struct Case {
  // Logged splits this at blanks, so no value may contain one. CODE and INFO stand for values that
  // are known only once the game runs, and a name with nothing after "=" for a value that the log
  // shows empty.
  const char* sent;
  // Kept as a function because the request goes out when it is called, and that must wait until
  // the account exists.
  std::function<API::Request()> call;
};

// Passwords are passed to the calls but stand here with nothing after "=", since the log blanks
// them. UserRebindKey leaves oldPassword out when its first argument is empty, which the two
// rebind_key cases tell apart. The third argument of ReportLog, "other", does not show up:
// systemInfo is what SystemInformation gives.
std::vector<Case> Account() {
  return {
      {"data/config version=1.0 versionKey=orlunde-1", [] { return API::DataConfig(); }},
      {"user/bind_key clientUniqueKey= keyCode=CODE password=", [] { return API::UserBindKey(); }},
      {"user/bind_fb clientUniqueKey= fbuid= fbAccessToken=", [] { return API::UserBindFacebook(); }},
      {"user/rebind_key ACCOUNT keyCode=CODE newPassword=",
       [] { return API::UserRebindKey("", "newsecret"); }},
      {"user/rebind_key ACCOUNT keyCode=CODE oldPassword= newPassword=",
       [] { return API::UserRebindKey("newsecret", "secret2"); }},
      {"user/rebind_fb ACCOUNT", [] { return API::UserRebindFacebook(); }},
      {"user/login ACCOUNT", [] { return API::UserLogin(false); }},
      {"user/login refresh=1 ACCOUNT", [] { return API::UserLogin(true); }},
      {"data/watchdog uid=7 type=report logmessage=text systemInfo=INFO",
       [] { return API::ReportLog("7", "text", "other"); }},
  };
}

// Inside a test the fixture's member of the same name hides this function, so it has to be called
// as ::Profile().
std::vector<Case> Profile() {
  using Teams = std::vector<std::shared_ptr<UserTeam>>;
  using TutorTeams = std::vector<std::shared_ptr<UserTutorTeam>>;
  // UserChangeSelfIntroduction goes to user/profile, while UserPlofileMessage is the one that goes
  // to user/change_self_introduction. The target 4000000000 lies above 2147483647, so it would
  // come out negative if it passed through a signed 32-bit number on the way.
  return {
      {"user/save_hero_team ACCOUNT teamList=0,0,0|0,0,0",
       [] {
         // Three empty slots are written as 0,0,0, and the team given twice shows the "|" between
         // teams.
         auto team = std::make_shared<UserTeam>("", 3);
         return API::UserSaveHeroTeam(Teams{team, team});
       }},
      {"user/save_tutor_team ACCOUNT teamList=0,0,0,0,0",
       [] { return API::UserSaveTutorTeam(TutorTeams{std::make_shared<UserTutorTeam>()}); }},
      {"user/change_name ACCOUNT name=モモ", [] { return API::UserChangeName("モモ"); }},
      {"user/profile ACCOUNT selfIntroduction=a", [] { return API::UserChangeSelfIntroduction("a"); }},
      {"user/change_self_introduction selfIntroduction= ACCOUNT", [] { return API::UserPlofileMessage(""); }},
      {"user/save_team_name ACCOUNT teamName=a", [] { return API::UserChangeTeamName("a"); }},
      {"user/save_preference ACCOUNT bgmVolume=500 seVolume=1000 voiceChatVolume=1000 bgmEnabled=0 "
       "seEnabled=1 voiceChatEnabled=1 notification=1 growthDramaFastForward=1",
       [] {
         // Set within the call, so the change is made right before the request that reads it.
         // Volumes are sent in thousandths, 0.5 as 500, and switches as 0 or 1.
         UserPrefs::bgmVolume.Set(0.5f);
         UserPrefs::bgmEnabled.Set(false);
         return API::UserSavePreference();
       }},
      {"user/portfolio ACCOUNT", [] { return API::UserPortfolio(); }},
      {"user/portfolio ACCOUNT targetUid=4000000000", [] { return API::UserGetProfile(4000000000); }},
      {"user/save_favorite_character ACCOUNT characterId=", [] { return API::UserFavoriteChara({}); }},
      {"user/item_consume ACCOUNT itemId=1 amount=2", [] { return API::ItemConsume(1, 2); }},
  };
}

std::vector<Case> CardsAndShop() {
  using Ids = std::vector<uint32_t>;
  // An empty list is still sent by TutorFavourite and HeroFavouriteIcon, as a parameter without a
  // value, whereas TutorBatchSell and HeroSell refuse one. Likewise a levelUpId of 0 passes, but a
  // tutorId of 0 does not.
  return {
      {"v2/tutor/max_level_up ACCOUNT tutorId=1 maxLevelUpId=2", [] { return API::TutorMaxLevelUp(1, 2); }},
      {"v2/tutor/level_up ACCOUNT tutorId=1 levelUpId=0", [] { return API::TutorLevelUp(1, 0); }},
      {"v2/tutor/upgrade ACCOUNT tutorId=1", [] { return API::TutorUpgrade(1); }},
      {"tutor/buy ACCOUNT tutorId=1 quantity=2", [] { return API::TutorBuy(1, 2); }},
      {"v2/tutor/sell ACCOUNT tutorId=1 quantity=2", [] { return API::TutorSell(1, 2); }},
      {"v2/tutor/batch_sell ACCOUNT tutorIds=17,42,99",
       [] {
         return API::TutorBatchSell(Ids{17, 42, 99});
       }},
      {"v2/tutor/favourite ACCOUNT tutorIds=", [] { return API::TutorFavourite(Ids{}); }},
      {"hero/favourite ACCOUNT heroIds=1,2",
       [] {
         return API::HeroFavourite(Ids{1, 2});
       }},
      {"hero/favourite ACCOUNT bookMarkHeroes=1,5|3,0 heroIds=1,3",
       [] {
         // Given with hero 3 first, yet sent by ascending hero id: bookMarkHeroes has hero and
         // icon as pairs, 1,5 for the sword and 3,0 for none, and heroIds repeats the ids as 1,3.
         return API::HeroFavouriteIcon({{3, FavouriteIcon::none}, {1, FavouriteIcon::sword}});
       }},
      {"hero/favourite ACCOUNT bookMarkHeroes= heroIds=", [] { return API::HeroFavouriteIcon({}); }},
      {"hero/sell ACCOUNT heroIds=1", [] { return API::HeroSell(Ids{1}); }},
      {"hero/change_name ACCOUNT heroId=1 heroName=a", [] { return API::HeroNameChange(1, "a"); }},
      {"shop/purchase_stamina ACCOUNT", [] { return API::ShopPurchaseStamina(); }},
      {"shop/purchase_ticket ACCOUNT", [] { return API::ShopPurchaseTicket(); }},
      {"shop/purchase_inventory ACCOUNT qty=1", [] { return API::ShopPurchaseInventory(1); }},
      {"shop/list_item ACCOUNT", [] { return API::ShopListItem(); }},
      {"shop/buy_item ACCOUNT shopItemId=1 quantity=2", [] { return API::ShopBuyItem(1, 2); }},
      {"v2/tutor/list_exchange ACCOUNT", [] { return API::TutorListExchange(); }},
      {"v2/tutor/buy_item ACCOUNT shopItemId=1 quantity=2", [] { return API::TutorBuyItem(1, 2); }},
      {"shop/list_luckydraw ACCOUNT", [] { return API::ShopListLuckyDraw(); }},
      {"shop/gacha ACCOUNT machineId=3 quantity=10",
       [] {
         auto machine = std::make_shared<LuckyDraw::LuckyDrawMachine>();
         machine->id = 3;
         // The type chooses the endpoint: a machine of the limited pool goes to shop/gacha, and
         // the untouched one in the next case to shop/draw_card with the same two parameters.
         machine->type = LuckyDraw::MachineType::LimitedPool;
         return API::ShopDrawCard(machine, 10);
       }},
      {"shop/draw_card ACCOUNT machineId=0 quantity=1",
       [] { return API::ShopDrawCard(std::make_shared<LuckyDraw::LuckyDrawMachine>(), 1); }},
      {"shop/reset_draw ACCOUNT machineId=1", [] { return API::ShopResetDraw(1); }},
  };
}

std::vector<Case> MailsMissionsAndGrowth() {
  // MailBoxClaimAll sends a rewardType when its flag is false, 2 for diamonds, and leaves it out
  // when the flag is true, so Coin is not sent. MissionClaim has two forms: with a bool it picks
  // between the progress and the general endpoint, and the u in 2u selects the one that takes a
  // hero. That one is given the mission first but sends heroId first.
  return {
      {"reward/mailbox/list ACCOUNT", [] { return API::MailBoxList(); }},
      {"reward/mailbox/claim ACCOUNT rewardId=1", [] { return API::MailBoxClaim(1); }},
      {"reward/mailbox/claim_all ACCOUNT rewardType=2",
       [] { return API::MailBoxClaimAll(ContentType::Diamond, false); }},
      {"reward/mailbox/claim_all ACCOUNT", [] { return API::MailBoxClaimAll(ContentType::Coin, true); }},
      {"mission/list ACCOUNT", [] { return API::MissionList(); }},
      {"mission/progress/claim ACCOUNT progressId=1", [] { return API::MissionClaim(1, true); }},
      {"mission/general/claim ACCOUNT missionId=1", [] { return API::MissionClaim(1, false); }},
      {"mission/offer/claim ACCOUNT heroId=2 offerMissionId=1", [] { return API::MissionClaim(1, 2u); }},
      {"mission/claim_all ACCOUNT groupId=1", [] { return API::MissionClaimAll(1, true); }},
      {"growth/enter ACCOUNT storyId=1 heroName=a usedItems=1,2 team=7,0|0,0|0,0|0,0|0,0",
       [] {
         // A UserTutorTeam has five slots, written here as pairs: tutor 7 gives 7,0 and the empty
         // ones 0,0. For the same type of team user/save_tutor_team writes one number per slot.
         return API::GrowthEnter(1, "a", *MakeTeam(std::make_shared<UserTutorTeam>(), {7}), {1, 2});
       }},
      {"growth/get_challenge ACCOUNT challengeId=1", [] { return API::GrowthGetChallenge(1); }},
      {"growth/hero ACCOUNT heroId=1 exp=2", [] { return API::GrowthHero(1, 2); }},
      {"growth/tutor ACCOUNT tutorId=1 itemIds=305,1|301,2 test=1",
       [] {
         // Item and amount form a pair, and the pairs keep the order in which they are given: 305
         // stays before 301. The final true adds test=1, and the false in the following cases
         // leaves the parameter out altogether.
         return API::GrowthTutor(1, API::ItemCounts{{305, 1}, {301, 2}}, true);
       }},
      {"growth/tutor_skill ACCOUNT targetTutorId=1 tutorIds=2,3",
       [] {
         return API::GrowthTutorSkill(1, {2, 3}, false);
       }},
      {"growth/tutor_limit_break ACCOUNT tutorId=1", [] { return API::GrowthTutorLimitBreak(1, false); }},
  };
}

std::vector<Case> Battles() {
  // One team serves several cases. The lambdas copy the shared pointer, so it lives on after this
  // function has returned.
  const auto team = MakeTeam(std::make_shared<UserTeam>("", 3), {7, 0, 8});
  // Floor 1 and zone 2 differ, so swapped arguments show. The order of sending isn't that of the
  // arguments everywhere: PvpFail takes the floor first and sends zoneId first. A hero of 0 is
  // left out by PvpEnter and TutorialNextStep, whereas PvpEnter sends helperUid even when it is 0.
  // PvpMultiplayUpdate, DungeonMultiplayUpdate and MainLineHelper take arguments that aren't sent.
  return {
      {"pvp/shuffle ACCOUNT zoneId=1 difficulty=2", [] { return API::PvpShuffle(1, 2); }},
      {"pvp/list_rank ACCOUNT zoneId=1", [] { return API::PvpListRank(1); }},
      {"pvp/list_reward ACCOUNT zoneId=1", [] { return API::PvpListReward(1); }},
      {"pvp/check_ranking ACCOUNT", [] { return API::PvpCheckRanking(); }},
      {"pvp/hell_rank ACCOUNT zoneId=1", [] { return API::HellListRank(1); }},
      {"dungeon/start ACCOUNT zoneId=1 difficulty=3",
       [] { return API::DungeonStart(1, Game::Difficulty::Hard); }},
      {"dungeon/end ACCOUNT zoneId=1 isGiveUp=1", [] { return API::DungeonEnd(1, true); }},
      {"dungeon/pass ACCOUNT floorId=1 zoneId=2", [] { return API::DungeonPass(1, 2); }},
      {"mainline/helper_list ACCOUNT", [] { return API::MainLineHelper(1, "h"); }},
      {"pvp/enter ACCOUNT floorId=1 zoneId=2 team=7,0,8 helperUid=3",
       [team] { return API::PvpEnter(0, 1, 2, *team, 3); }},
      {"pvp/enter ACCOUNT floorId=1 zoneId=2 team=7,0,8 helperUid=0 heroId=9",
       [team] { return API::PvpEnter(9, 1, 2, *team, 0); }},
      {"dungeon/enter ACCOUNT floorId=1 zoneId=2 team=7,0,8",
       [team] { return API::DungeonEnter(1, 2, *team); }},
      {"mainline/enter ACCOUNT floorId=1 zoneId=2 team=7,0,8 helperUid=3",
       [team] { return API::MainLineEnter(1, 2, *team, 3); }},
      {"pvp/tutorial_enter ACCOUNT team=7,0,8", [team] { return API::TutorialEnter(*team); }},
      {"pvp/multiplay_enter ACCOUNT floorId=1 zoneId=2 playerInfo=p team=7,0,8",
       [team] { return API::PvpMultiplayEnter(1, 2, "p", *team); }},
      {"dungeon/multiplay_enter ACCOUNT floorId=1 zoneId=2 playerInfo=p team=7,0,8",
       [team] { return API::DungeonMultiplayEnter(1, 2, "p", *team); }},
      {"pvp/complete ACCOUNT floorId=1 zoneId=2 floorHash=h endWave=3 battleStat=s",
       [] { return API::PvpComplete(1, 2, "h", 3, "s"); }},
      {"dungeon/complete ACCOUNT floorId=1 zoneId=2 floorHash=h endWave=3 battleStat=s",
       [] { return API::DungeonComplete(1, 2, "h", 3, "s"); }},
      {"mainline/complete ACCOUNT floorId=1 zoneId=2 floorHash=h endWave=3 battleStat=s",
       [] { return API::MainLineComplete(1, 2, "h", 3, "s"); }},
      {"pvp/tutorial_complete ACCOUNT floorHash=h endWave=3 battleStat=s",
       [] { return API::TutorialComplete("h", 3, "s"); }},
      {"pvp/update_hell ACCOUNT zoneId=2 floorId=1 floorHash=h battleStat=s bossRemainingHp=-4",
       [] { return API::PvpHellUpdate(1, 2, "h", "s", -4); }},
      {"pvp/multiplay_complete ACCOUNT floorId=1 zoneId=2 floorHash=h endWave=3 playerInfo=p "
       "disconnectedPlayer=d battleStat=s",
       [] { return API::PvpMultiplayComplete(1, 2, "h", 3, "p", "d", "s"); }},
      {"dungeon/multiplay_complete ACCOUNT floorId=1 zoneId=2 floorHash=h endWave=3 playerInfo=p "
       "disconnectedPlayer=d battleStat=s",
       [] { return API::DungeonMultiplayComplete(1, 2, "h", 3, "p", "d", "s"); }},
      {"pvp/multiplay_update_hell ACCOUNT floorId=1 zoneId=2 floorHash=h endWave=3 playerInfo=p "
       "disconnectedPlayer=d battleStat=s bossRemainingHp=4",
       [] { return API::PvpMultiplayHellUpdate(1, 2, "h", 3, "p", "d", "s", 4); }},
      {"pvp/multiplay_update ACCOUNT", [] { return API::PvpMultiplayUpdate(1, 2, "h", 3); }},
      {"dungeon/multiplay_update ACCOUNT", [] { return API::DungeonMultiplayUpdate(1, 2, "h", 3); }},
      {"pvp/fail ACCOUNT zoneId=2 floorId=1 floorHash=h", [] { return API::PvpFail(1, 2, "h"); }},
      {"dungeon/fail ACCOUNT zoneId=2 floorId=1 floorHash=h", [] { return API::DungeonFail(1, 2, "h"); }},
      {"mainline/fail ACCOUNT floorId=1 floorHash=h", [] { return API::MainLineFail(1, "h"); }},
      {"pvp/multiplay_fail ACCOUNT floorId=1 floorHash=h", [] { return API::PvpMultiplayFail(1, "h"); }},
      {"dungeon/multiplay_fail ACCOUNT zoneId=2 floorId=1 floorHash=h",
       [] { return API::DungeonMultiplayFail(1, 2, "h"); }},
      {"pvp/retry ACCOUNT zoneId=2 floorId=1 floorHash=h retryCount=3 totalRounds=4",
       [] { return API::PvpRetry(1, 2, "h", 3, 4); }},
      {"dungeon/retry ACCOUNT zoneId=2 floorId=1 floorHash=h retryCount=3 totalRounds=4",
       [] { return API::DungeonRetry(1, 2, "h", 3, 4); }},
      {"pvp/multiplay_retry ACCOUNT floorId=1 floorHash=h retryCount=3 totalRounds=4",
       [] { return API::PvpMultiplayRetry(1, "h", 3, 4); }},
      {"dungeon/multiplay_retry ACCOUNT zoneId=2 floorId=1 floorHash=h retryCount=3 totalRounds=4",
       [] { return API::DungeonMultiplayRetry(1, 2, "h", 3, 4); }},
      {"pvp/revival ACCOUNT", [] { return API::PvpBattleContinue(); }},
      {"tutorial/next_step ACCOUNT", [] { return API::TutorialNextStep(0); }},
      {"tutorial/next_step ACCOUNT heroId=5", [] { return API::TutorialNextStep(5); }},
      {"tutorial/skip ACCOUNT", [] { return API::TutorialSkip(); }},
  };
}

std::vector<Case> GuildsAndFriends() {
  using namespace Guild;
  using Ids = std::vector<std::string>;
  // Enumerations travel as numbers: NeedApproval is 2 and FreeToJoin 1, Icon is 1 and Alphabet 2,
  // ViceLeader is 3. GuildCreate takes the emblem's type before its id and GuildChangeSetting the
  // other way round, but both send emblemType first. BindTwitter adds platform=android by itself,
  // and the arguments of UnBindTwitter and FriendList are not sent.
  return {
      {"guild/list ACCOUNT", [] { return API::GuildList(); }},
      {"guild/search ACCOUNT guildId=g", [] { return API::GuildSearch("g"); }},
      {"guild/create ACCOUNT name=n description=d type=2 emblemType=1 emblemId=5 emblemData=e",
       [] { return API::GuildCreate("n", "d", JoinType::NeedApproval, EmblemType::Icon, 5, "e"); }},
      {"guild/apply ACCOUNT guildId=g", [] { return API::GuildApply("g"); }},
      {"guild/quit ACCOUNT guildId=g", [] { return API::GuildQuit("g"); }},
      {"guild/info ACCOUNT", [] { return API::GuildInfo(); }},
      {"guild/list_applicant ACCOUNT guildId=g", [] { return API::GuildListApplicant("g"); }},
      {"guild/approve_applicant ACCOUNT guildId=g targetIds=",
       [] { return API::GuildApproveApplicant("g", Ids{}); }},
      {"guild/reject_applicant ACCOUNT guildId=g targetIds=1,2",
       [] {
         return API::GuildRejectApplicant("g", Ids{"1", "2"});
       }},
      {"guild/remove_member ACCOUNT guildId=g targetIds=1",
       [] { return API::GuildRemoveMember("g", Ids{"1"}); }},
      {"guild/change_setting ACCOUNT guildId=g description=d type=1 emblemType=2 emblemId=5 emblemData=e",
       [] { return API::GuildChangeSetting("g", "d", JoinType::FreeToJoin, 5, EmblemType::Alphabet, "e"); }},
      {"guild/alter_member ACCOUNT guildId=g targetId=1 rank=3",
       [] { return API::GuildAlterMember("g", "1", MemberLevel::ViceLeader); }},
      {"guild/list_air ACCOUNT", [] { return API::GuildListAir(); }},
      {"guild/request_air ACCOUNT machineId=1", [] { return API::GuildRequestAir(1); }},
      {"guild/send_air ACCOUNT targetIds=1", [] { return API::GuildSendAir("1"); }},
      {"tutor/story_list tutorId=1 ACCOUNT", [] { return API::TutorStoryList(1); }},
      {"friend/list ACCOUNT", [] { return API::FriendList(1); }},
      {"friend/search targetUid=x ACCOUNT", [] { return API::FriendSearch("x"); }},
      {"friend/request targetUid=1 ACCOUNT", [] { return API::FriendRequest(1); }},
      {"friend/accept targetUid=1 ACCOUNT", [] { return API::FriendAccept(1); }},
      {"friend/reject targetUid=1 ACCOUNT", [] { return API::FriendReject(1); }},
      {"friend/remove targetUid=1 ACCOUNT", [] { return API::FriendRemove(1); }},
      {"friend/favorite targetUid=1 ACCOUNT", [] { return API::FriendFavorite(1); }},
      {"friend/add_blacklist targetUid=1 ACCOUNT", [] { return API::FriendAddBlackList(1); }},
      {"friend/remove_blacklist targetUid=1 ACCOUNT", [] { return API::FriendRemoveBlackList(1); }},
      {"user/bind_twitter twitterAccessToken= twitterAccessTokenSecret= platform=android ACCOUNT",
       [] { return API::BindTwitter("a", "b"); }},
      {"user/rebind_twitter twitterAccessToken= twitterAccessTokenSecret= ACCOUNT",
       [] { return API::ReBindTwitter("a", "b"); }},
      {"user/unbind_twitter ACCOUNT", [] { return API::UnBindTwitter("a", "b"); }},
      {"fb/list_friend ACCOUNT fbuids=1", [] { return API::FbListFriend("1"); }},
      {"fb/request_gift ACCOUNT appRequestIds=1", [] { return API::FbRequestGift("1"); }},
      {"fb/list_request ACCOUNT", [] { return API::FbListRequest(); }},
      {"fb/send_gift ACCOUNT appRequestIds=1", [] { return API::FbSendGift("1"); }},
  };
}

// The parameters as the log has them: all but the secrets, up to those that every request gets.
std::string Logged(const std::string& sent, const std::string& uid) {
  // Turns the written form into the start of the logged JSON. For uid 7, "friend/accept
  // targetUid=1 ACCOUNT" becomes
  // {"targetUid":"1","clientUniqueKey":"","uid":"7","sessionId":"","namespace": and the endpoint
  // is dropped.
  std::istringstream words(sent);
  std::string word, text;
  words >> word;  // the endpoint
  while (words >> word) {
    size_t equals = word.find('=');
    text += word == "ACCOUNT" ? R"("clientUniqueKey":"","uid":")" + uid + R"(","sessionId":"",)"
                              : "\"" + word.substr(0, equals) + "\":\"" + word.substr(equals + 1) + "\",";
  }
  // The opening brace and the name of the first common parameter enclose the list, so a parameter
  // too many at either end fails the comparison, as does one out of order.
  return "{" + text + "\"namespace\":";
}

void Replace(std::string* text, const std::string& name, const std::string& value) {
  // Replaces the first occurrence and leaves a text without the name as it is. Case matters: CODE
  // is found, keyCode isn't.
  if (size_t at = text->find(name); at != std::string::npos) text->replace(at, name.size(), value);
}

TEST_F(EndpointsTest, SendWhatTheServerExpects) {
  MakeAccount("ルル");
  const std::string uid = ServerLayerTest::Profile()->uid, code = ServerLayerTest::Profile()->keyCode;
  // Names no endpoint and no count, so it stays in force while the tables are run.
  server->Set("fault", "respond:11");  // once it has checked them; the game does nothing about that
  for (const auto& cases :
       {Account(), ::Profile(), CardsAndShop(), MailsMissionsAndGrowth(), Battles(), GuildsAndFriends()})
    for (const Case& test : cases) {
      SCOPED_TRACE(test.sent);
      API::Request request = test.call();
      // Lets the request be logged and its reply handled, so that neither runs into the next case.
      WaitForReplies();
      ASSERT_TRUE(request);
      std::string logged = Logged(test.sent, uid);
      Replace(&logged, "CODE", code);
      Replace(&logged, "INFO", CV::SystemInformation::GetSystemInfoShort());
      EXPECT_THAT(Lines("API Req: ").back(), testing::HasSubstr(logged));
      // Logged drops the endpoint, so it is compared here. The blank after it keeps guild/list
      // from passing for guild/list_air.
      EXPECT_EQ(std::string(test.sent).find(request->api + " "), 0u);
    }
  // The server names every mistake that it finds.
  EXPECT_THAT(server->Log(), testing::Not(testing::HasSubstr("refused with 2")));
}

TEST_F(EndpointsTest, RefuseArgumentsThatMakeNoSense) {
  ExpectError("Invalid ");
  // Zero ids, a zero quantity and empty lists are refused. TutorBuy and TutorSell have one message
  // for both arguments, so one is tried with the quantity at 0 and the other with the id. Stamina
  // is refused even with the flag that leaves the type out of the request, so the type is checked
  // whether or not it is sent.
  const std::pair<const char*, std::function<API::Request()>> cases[] = {
      {"Invalid tutorId.", [] { return API::TutorLevelUp(0, 5); }},
      {"Invalid tutorId OR quantity.", [] { return API::TutorBuy(5, 0); }},
      {"Invalid tutorId OR quantity.", [] { return API::TutorSell(0, 5); }},
      {"Invalid tutorIds.", [] { return API::TutorBatchSell({}); }},
      {"Invalid heroIds.", [] { return API::HeroSell({}); }},
      {"Invalid mailId.", [] { return API::MailBoxClaim(0); }},
      {"Invalid Content Type.", [] { return API::MailBoxClaimAll(ContentType::Stamina, true); }},
  };
  for (const auto& [message, call] : cases) {
    EXPECT_FALSE(call());
    EXPECT_THAT(Watchdog::GetInstance()->lines().back(), testing::HasSubstr(message));
  }
}

}  // namespace
