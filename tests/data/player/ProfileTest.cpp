/*
 * Checks how the player's data is built from the text records of a server reply and how later
 * replies change it, from timers and teams to inventories and statistics. A typical test fills a
 * LoginJson, sends it through UserProfileController with LogIn and reads the profile the
 * controller then holds. Master data and login rewards go to other controllers and are set up
 * before that login. A Counter tells how many notifications a step has sent.
 */
#include "data/Model.h"
#include "data/Records.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardInfoController.h"
#include "data/missions/UserMission.h"
#include "data/player/PortfolioReplies.h"
#include "data/player/UserPortfolio.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/UserLoginReward.h"
#include "foundation/events/MNotificationController.h"

using CV::MNotificationIndex;
using Game::FavouriteIcon;
using Game::ItemType;
using testing::ElementsAre;

namespace {

// Counts from the moment it is built, so tests make it after the login whose own notifications
// would disturb. Take also resets the count, so an expectation covers just the steps since the
// last Take.
struct Counter final : engine::Owner, CV::IMNotificationObserver {
  explicit Counter(MNotificationIndex notification) {
    CV::MNotificationController::GetInstance()->RegisterObserver(this, notification);
  }
  void HandleNotification(MNotificationIndex, engine::Identity, const engine::Value&) override { ++count; }
  int Take() { return std::exchange(count, 0); }
  int count = 0;
};

struct ProfileTest : ModelTest {
  // A login makes a new profile object, so a pointer from an earlier call is no longer the local
  // profile. With all at false the login is a refresh, which leaves the rewards of an earlier full
  // login in place.
  std::shared_ptr<UserProfile> LogIn(const Server::Json::LoginJson& login, bool all = true) {
    auto* profiles = UserProfileController::GetInstance();
    profiles->UpdateLocalProfile(login, all);
    return profiles->localProfile();
  }
  static void Masters(const std::vector<std::string>& tutors) {
    Server::Json::LoginJson login;
    login.data.tutors = tutors;
    CardInfoController::GetInstance()->UpdateTutorSettings(login);
  }
  static Server::Json::UserJson User() {
    Server::Json::UserJson user;
    user.uid = "7";
    user.name = "Ann";
    user.level = "5";
    user.currentStamina = "40";
    user.maxStamina = "100";
    user.currentTicket = "3";
    user.maxTicket = "5";
    user.lastStaminaRecharge = user.lastTicketRecharge = user.freeDrawCooldownTime = std::to_string(Now);
    return user;
  }
};

TEST_F(ProfileTest, StaminaComesBackWithTime) {
  Server::Json::LoginJson login;
  login.user = User();
  auto profile = LogIn(login);
  struct Moment {
    int32_t seconds, stamina, staminaCountDown, ticket, ticketCountDown;
  };
  int32_t last = 0;
  // A stamina point takes 180 s, a ticket 21600 s. After 200 s one point is back and 20 s of the
  // next are gone, which leaves 160; the ticket still needs 21400. The 60 missing points take 60 *
  // 180 = 10800 s, and at that very second the countdown still reads 180 before it drops to 0. Two
  // tickets take 43200 s.
  for (auto [seconds, stamina, staminaCountDown, ticket, ticketCountDown] : {Moment{0, 40, 180, 3, 0},
                                                                             {200, 41, 160, 3, 21400},
                                                                             {10799, 99, 1, 3, 10801},
                                                                             {10800, 100, 180, 3, 10800},
                                                                             {10801, 100, 0, 3, 10799},
                                                                             {43200, 100, 0, 5, 0},
                                                                             {50000, 100, 0, 5, 0}}) {
    // Pass takes a step, while the table holds times since the login: exchange stores the new time
    // and returns the old, so going from 200 to 10799 passes 10599. The rows must therefore rise.
    Pass(seconds - std::exchange(last, seconds));
    EXPECT_EQ(profile->currentStamina(), stamina) << seconds;
    EXPECT_EQ(profile->rechargeStaminaCountDown(), staminaCountDown) << seconds;
    EXPECT_EQ(profile->currentTicket(), ticket) << seconds;
    EXPECT_EQ(profile->rechargeTicketCountDown(), ticketCountDown) << seconds;
  }

  // Above the cap nothing comes back, and nothing goes. Without one of the times all stay.
  auto full = profile->fullTicketTimestamp();
  login.user->currentStamina = "120";
  login.user->currentTicket = "0";
  login.user->lastTicketRecharge.clear();
  profile->UpdateBasicProfile(*login.user, false);
  EXPECT_EQ(profile->currentStamina(), 120);
  EXPECT_EQ(profile->fullTicketTimestamp().time, full.time);
}

TEST_F(ProfileTest, TellsOfEachChange) {
  Server::Json::LoginJson login;
  login.user = User();
  auto profile = LogIn(login);
  Counter updates(MNotificationIndex::LocalProfile_Updated);
  profile->SetLevel(6);
  profile->SetLevel(6);
  EXPECT_EQ(updates.Take(), 1);
  BaseProfile other;
  other.SetLevel(9);
  EXPECT_EQ(updates.Take(), 0) << "another player's profile";

  auto user = User();
  user.coin = "500";
  user.notificationList.newReward = "2";
  profile->UpdateBasicProfile(user, false);
  EXPECT_EQ(updates.Take(), 3) << "level, coins and the badge";
  user.coin = "600";
  // The coins are readable and only soulRoll isn't. For the coins to stay at 500, the whole record
  // must be parsed before the first value is stored.
  user.soulRoll = "x";
  EXPECT_THROW(profile->UpdateBasicProfile(user, false), std::invalid_argument);
  EXPECT_EQ(profile->coins(), 500) << "a damaged record changes nothing";
  EXPECT_EQ(updates.Take(), 0);
}

TEST_F(ProfileTest, HoldsItsTeams) {
  Server::Json::LoginJson login;
  login.tutorInventory = {{TutorRecord(1001), TutorRecord(1002)}};
  login.heroInventory = {{HeroRecord(77, 4001)}};
  login.user = User();
  // Teams are split at | and slots at commas. A team has three slots, so 1002 in fourth place is
  // dropped. Two teams are listed, yet the profile fills up to 7.
  login.user->heroTeamList = "77,1001,0,1002|0,1002";
  login.user->teamName = "|赤";
  login.user->tutorTeamList = "1001,1002,9";
  login.user->favoriteCharacter = "57";
  login.user->helperCharacter = "77,2";
  auto profile = LogIn(login);
  ASSERT_EQ(profile->teamCount(), 7);
  const auto& team = *profile->currentTeam();
  EXPECT_EQ(team.Name(), "no name");
  EXPECT_EQ(profile->teams()[1]->Name(), "赤");
  EXPECT_EQ(profile->teams()[2]->Name(), "un set team");
  EXPECT_EQ(team.ToJson(), "77,1001,0");
  EXPECT_EQ(profile->currentTutorTeam()->GetMemberCount(), 2) << "9 isn't owned";
  EXPECT_EQ(profile->FavoriteCardTYPE(), ChosenCard::NONE);
  EXPECT_EQ(profile->GetMyPageHero()->id(), 77u) << "without a favourite the first captain";
  EXPECT_TRUE(profile->IsHelperCard(team.GetCardAtIndex(0).get()));
  profile->ChangeTeam(7);
  EXPECT_FALSE(profile->currentTeam());
  EXPECT_EQ(profile->currentTeamIndex(), -1);

  login.user->heroTeamList = "1|2|3|4|5|6|7|8";
  profile->UpdateTeams(*login.user);
  EXPECT_EQ(profile->teamCount(), 8);
}

TEST_F(ProfileTest, ARefreshKeepsWhatOnlyAFullLoginBrings) {
  Server::Json::LoginJson login;
  login.user = User();
  // After four leading fields comes one entry per day, with its id first. Day 11 is claimed and
  // day 12 is current; what follows the id in day 12, 2 and 10, is the reward compared below.
  login.data.dailyLoginReward = "t|d|i|c|11,1,500,|12,2,10,|13,1,1,";
  login.data.claimedDailyLoginRewards = {{"11"}};
  login.data.currentDailyLoginReward = "12";
  GameEventController::GetInstance()->SetupLoginRewards(login);
  auto first = LogIn(login);
  ASSERT_EQ(UserProfile::dailyLoginRewardCount(), 3);
  const auto& days = UserProfile::dailyLoginRewards();
  EXPECT_TRUE(days[0]->isClaimed && !days[0]->isCurrent && days[1]->isCurrent && !days[1]->isClaimed &&
              !days[2]->isClaimed);
  EXPECT_TRUE(days[1]->reward()->IsSameValue("2|10|", '|'));
  EXPECT_EQ(UserProfile::eventLoginRewardsCount(), 0);

  Server::Json::LoginJson refresh;
  refresh.user = User();
  Counter changes(MNotificationIndex::LocalProfile_Changed);
  // The refresh makes a new profile but brings no rewards, so the three days seen afterwards come
  // from the first login. They are read through static functions, not from the new object.
  EXPECT_NE(LogIn(refresh, false), first);
  EXPECT_EQ(changes.Take(), 1);
  EXPECT_EQ(UserProfile::dailyLoginRewardCount(), 3);
  EXPECT_TRUE(UserProfile::loginData());
  for (auto voice :
       {VoiceOver::VO_Reward_2, VoiceOver::VO_Reward_3, VoiceOver::VO_Reward_4, VoiceOver::VO_Reward_2})
    EXPECT_EQ(UserLoginReward::RewardVoice(), voice);
}

TEST_F(ProfileTest, StaysOverARestart) {
  auto* profiles = UserProfileController::GetInstance();
  Server::Json::LoginJson login;
  login.user = User();
  login.user->heroTeamList = "77,1001";
  login.tutorInventory = {{TutorRecord(1001, 3)}};
  login.heroInventory = {{HeroRecord(77, 4001)}};
  login.itemInventory = {{"7|1|5"}};
  login.missions = {{"3|1|2|0|0"}};
  login.userData.emplace().completedMainlineFloor = {{"101|5"}};
  LogIn(login);
  std::string bytes = profiles->SerializeLocalProfile();
  ASSERT_TRUE(profiles->DeserializeLocalProfile(bytes));
  // Fetched only after the bytes are loaded, since the controller then holds the restored profile;
  // its teams have to name that profile as their owner.
  auto profile = profiles->localProfile();
  EXPECT_EQ(profile->username(), "Ann");
  EXPECT_EQ(profile->inventory.GetTutor(1001)->numDuplicatedCards, 3);
  EXPECT_EQ(profile->inventory.GetItemAmount(ItemType::GrowthItem, 7), 5);
  EXPECT_EQ(profile->teams()[0]->GetCardAtIndex(1)->id(), 1001u);
  EXPECT_EQ(profile->teams()[0]->owner(), profile.get());
  EXPECT_THAT(profile->gameProgress.GetCompletedMainLineFloorWithZoneId(101), ElementsAre(5));
  EXPECT_EQ(profile->missionProgress->GetMission(Game::MissionGroupType::Common, 3, false)->currentValue, 2);
  // Half the bytes are refused, and the failure also leaves no local profile, so the one from
  // before can't be used any further.
  EXPECT_FALSE(profiles->DeserializeLocalProfile(bytes.substr(0, bytes.size() / 2)));
  EXPECT_FALSE(profiles->localProfile());
}

TEST_F(ProfileTest, RemembersProgress) {
  UserProgress progress;
  progress.Update({.completedStory = {{"3|2"}},
                   .completedMainlineFloor = {{"101|5"}},
                   .userRewardHistory = {{"9|1|2|30"}},
                   .completedDungeon = {{"9|2", "9|77", "9|-1"}},
                   .characterStoryProgress = {{"1001|4", "0|3"}}});
  // Floors add up: 5 isn't stored twice, 6 is new and x is skipped. Fields left out here keep
  // their progress, as the checks on the other values show.
  progress.Update({.completedMainlineFloor = {{"101|5", "101|6", "x"}}});
  EXPECT_THAT(progress.GetCompletedMainLineFloorWithZoneId(101), ElementsAre(5, 6));
  EXPECT_EQ(progress.GetHeroCreatedCountWithStoryId(3), 2);
  EXPECT_EQ(progress.GetRewardHistoryAmount(9), 30);
  EXPECT_TRUE(progress.IsZoneCompleted(9, Game::Difficulty::Normal));
  EXPECT_FALSE(progress.IsZoneCompleted(9, Game::Difficulty::Hard));
  EXPECT_EQ(progress.GetCharaMaxedLevel(1001), 4);
  EXPECT_EQ(progress.GetCharaStoryTutorList().size(), 1u);
  // Present but empty differs from absent: it clears the story progress, so the level falls from 4
  // to 0.
  progress.Update({.characterStoryProgress = std::vector<std::string>()});
  EXPECT_EQ(progress.GetCharaMaxedLevel(1001), 0);
}

// ---- What the player owns

TEST_F(ProfileTest, InventoriesFollowTheReplies) {
  Server::Json::LoginJson login;
  login.user = User();
  // The reference reaches into the profile the controller holds, so no other LogIn may come before
  // its last use.
  auto& inventory = LogIn(login)->inventory;
  Counter updates(MNotificationIndex::LocalProfile_TutorInventoryUpdated);
  EXPECT_THAT(inventory.UpdateTutor({{TutorRecord(1), TutorRecord(2)}}, false), ElementsAre(1, 2));
  auto first = inventory.GetTutor(1);
  // Tutor 1 is held already: it is updated in place and not reported as new. Tutor 3 is listed and
  // reported twice but stored once, so the count is 3.
  EXPECT_THAT(inventory.UpdateTutor({{TutorRecord(1, 5), TutorRecord(3), TutorRecord(3)}}, false),
              ElementsAre(3, 3));
  EXPECT_EQ(inventory.GetTutor(1), first);
  EXPECT_EQ(first->numDuplicatedCards, 5);
  EXPECT_EQ(inventory.tutorCount(), 3);
  inventory.UpdateTutor({{TutorRecord(3), TutorRecord(4)}}, true);
  EXPECT_FALSE(inventory.IsTutorOwned(1));
  EXPECT_TRUE(inventory.IsTutorOwned(4));
  EXPECT_EQ(inventory.userProfile()->gameProgress.GetCharaStoryData().size(), 3u)
      << "what was reached with cards that have gone";
  EXPECT_EQ(updates.Take(), 3);
  inventory.UpdateTutor(std::vector<std::string>(), true);
  EXPECT_EQ(inventory.tutorCount(), 2) << "an empty list says nothing";
  EXPECT_EQ(updates.Take(), 0);
  inventory.UpdateTutorEX({{TutorRecord(3)}});
  EXPECT_EQ(inventory.tutorCount(), 1);

  // This pointer kept the removed card alive, so it can go back in; the second call finds it there
  // and adds nothing.
  inventory.AddTutor(first);
  inventory.AddTutor(first);
  EXPECT_EQ(inventory.tutorCount(), 2);
  struct Case {
    int32_t capacity, more;
    bool isFull;
  };
  // Two tutors are held, and the inventory is full once 2 + more reaches the capacity: 2 + 0 is
  // below 3, 2 + 1 isn't. A capacity of 0 is full too.
  for (auto [capacity, more, isFull] : {Case{2, 0, true}, {3, 0, false}, {3, 1, true}, {0, 0, true}}) {
    inventory.tutorInventory.capacity = capacity;
    EXPECT_EQ(inventory.TutorInventoryIsFull(more), isFull) << capacity << " " << more;
  }
}

TEST_F(ProfileTest, ANewListRenewsTheCardsThatAreThere) {
  Server::Json::LoginJson login;
  login.user = User();
  login.heroInventory = {{HeroRecord(5, 4001), HeroRecord(6, 4003), HeroRecord(7, 4001)}};
  login.tutorInventory = {{TutorRecord(1), TutorRecord(2)}};
  login.userData.emplace().favouriteHeroes = {{"6"}};
  auto& inventory = LogIn(login)->inventory;
  auto hero = inventory.GetHero(6);
  auto tutor = inventory.GetTutor(1);

  // The list drops 7, adds 8 and sets the order. Hero 6 keeps its object while its values change,
  // so pointers to it stay current, and its protection, which came from the favourites list,
  // survives.
  inventory.UpdateHeroEX({{"6|4003|リト|4|300|950|85|75|3|2001||||||||1200|9|31|2|1", HeroRecord(8, 4001),
                           HeroRecord(5, 4001)}});
  inventory.UpdateTutorEX({{TutorRecord(2), "1|4|3|0|30|7|0|0|0|0|0|2|5|1|0"}});
  EXPECT_EQ(inventory.GetHero(6), hero);
  EXPECT_TRUE(hero->IsProtected());
  EXPECT_EQ(hero->hp(), Long(950));
  EXPECT_EQ(hero->coins(), 300);
  EXPECT_EQ(inventory.GetTutor(1), tutor);
  EXPECT_EQ(tutor->hp(), Long(7));
  EXPECT_EQ(tutor->SkillLevel(), 5);
  auto ids = [&] {
    std::vector<uint32_t> listed;
    for (const auto& each : inventory.GetAllHeroes()) listed.push_back(each->id());
    return listed;
  };
  EXPECT_THAT(ids(), ElementsAre(6, 8, 5));

  // In the record of hero 6, 99999 has replaced 9, which makes it unreadable. That stops the
  // removal of cards: the readable 5 comes first, then 6 and 8 in their former order.
  inventory.UpdateHeroEX(
      {{HeroRecord(5, 4001), "6|4003|リト|4|300|950|85|75|3|2001||||||||1200|99999|31|2|1"}});
  EXPECT_THAT(ids(), ElementsAre(5, 6, 8)) << "nobody knows whom the damaged record was about";
}

TEST_F(ProfileTest, CountsItems) {
  Server::Json::LoginJson login;
  login.user = User();
  auto& inventory = LogIn(login)->inventory;
  // A record is id|type|amount. id() folds type and id into one number, 4 * 10000 + 12 = 40012,
  // while ToJson keeps them apart.
  inventory.UpdateItem({{"12|4|3", "2|6|40", "1|3|5", "7|1|2"}});
  EXPECT_EQ(inventory.GetItem(ItemType::LevelUpCard, 12)->id(), 40012u);
  EXPECT_EQ(inventory.GetItem(ItemType::LevelUpCard, 12)->ToJson(), "12|4|3");
  EXPECT_EQ(inventory.GetItemAmount(ItemType::LevelUpCard, 12), 3);
  EXPECT_FALSE(inventory.GetItem(ItemType::LevelUpCard, -5));
  inventory.SetItemAmount(ItemType::LevelUpCard, 13, 0);
  inventory.SetItemAmount(ItemType::LevelUpCard, 12, 0);
  EXPECT_EQ(inventory.GetAllItems().size(), 3u);
  using Display = UserInventory::DisplayType;
  EXPECT_EQ(inventory.GetItemInventoryDisplayList(Display::All).size(), 2u)
      << "coins of the gacha aren't shown";
  EXPECT_EQ(inventory.GetItemInventoryDisplayList(Display::Reinforce).size(), 1u);
  auto& profile = *UserProfileController::GetInstance()->localProfile();
  EXPECT_EQ(profile.GetExpRoll(Game::Element::Fire), 40);
  Counter updates(MNotificationIndex::LocalProfile_Updated);
  profile.SetExpRoll(Game::Element::Fire, 41);
  EXPECT_EQ(updates.Take(), 1);
  // The list is the whole stock, so items it doesn't name are removed.
  inventory.UpdateItem({{"7|1|9"}});
  EXPECT_EQ(inventory.GetAllItems().size(), 1u);
}

TEST_F(ProfileTest, KeepsFavourites) {
  UserInventory inventory;
  inventory.UpdateProtectedItemList({.favouriteTutors = {{"5", "6"}}, .favouriteHeroes = {{"5", "9"}}});
  EXPECT_THAT(inventory.GetHeroFavouriteIconList(),
              ElementsAre(std::pair(5u, FavouriteIcon::star), std::pair(9u, FavouriteIcon::star)));
  // Bookmarks are id|icon. Icon 0 takes hero 9 off the list, and the tutors, which this update
  // doesn't mention, stay.
  inventory.UpdateProtectedItemList({.bookMarkHeroes = {{"5|2", "9|0"}}});
  EXPECT_THAT(inventory.GetHeroFavouriteIconList(), ElementsAre(std::pair(5u, FavouriteIcon(2))));
  EXPECT_THAT(inventory.GetProtectedTutorList(), ElementsAre(5, 6));
}

// ---- Teams

TEST_F(ProfileTest, TeamsKnowTheirCards) {
  Masters({TutorMasterRecord(57), TutorMasterRecord(58), TutorMasterRecord(1203)});
  Server::Json::LoginJson login;
  login.user = User();
  login.tutorInventory = {{TutorRecord(57), TutorRecord(58), TutorRecord(1203)}};
  // 1203 is a hero's uid and a tutor's id at once, so the checks below tell which of them a slot
  // means.
  login.heroInventory = {{HeroRecord(1203, 4001)}};
  auto profile = LogIn(login);
  UserTeam team("a", 3);
  EXPECT_TRUE(team.IsEmpty() && team.IsNeedMinimumMember());
  EXPECT_EQ(team.GetTeamBonus(false), 0);
  team.Setup(profile.get(), {1203});
  EXPECT_FALSE(team.IsNeedMinimumMember()) << "only a captain";
  // Three slots take 1203, 57 and 99, and 58 is dropped. 99 isn't owned, so it is written as 0,
  // but its slot still remembers the uid.
  team.Setup(profile.get(), {1203, 57, 99, 58});
  EXPECT_EQ(team.ToJson(), "1203,57,0");
  EXPECT_EQ(team.ToDebugString(), "1203#4001,57#57,0");
  EXPECT_EQ(team.GetLevels(), "5,1,0");
  EXPECT_EQ(team.GetCardUidAtIndex(2), 99u);
  EXPECT_TRUE(team.CaptainIsHero());

  auto hero = profile->inventory.GetHero(1203);
  auto namesake = profile->inventory.GetTutor(1203), tutor = profile->inventory.GetTutor(57);
  EXPECT_TRUE(team.Contains(1203, hero.get()));
  EXPECT_FALSE(team.Contains(1203, namesake.get())) << "the captain's slot holds no tutor";
  EXPECT_TRUE(team.Contains(57, tutor.get()));
  EXPECT_FALSE(team.Contains(57, hero.get()));

  UserTeam copy(team);
  EXPECT_TRUE(copy.IsOverLoad(team));
  copy.SetCardUidAtIndex(58, 2);
  EXPECT_FALSE(copy.IsOverLoad(team));
  EXPECT_TRUE(copy.IsFull());
  // From here tutor 58 counts as lent: it fills its slot until RemoveHelperCard but is written as
  // 0. Index 3 lies past the last slot, so setting 7 there does nothing.
  copy.GetCardAtIndex(2)->helperUserUID = 900;
  copy.SetCardUidAtIndex(7, 3);
  EXPECT_EQ(copy.ToJson(), "1203,57,0") << "a lent card isn't the player's";
  EXPECT_EQ(copy.GetHelperUserUID(), 900u);
  copy.RemoveHelperCard();
  EXPECT_EQ(copy.GetMemberCount(), 2);

  UserTutorTeam tutors(team);
  EXPECT_EQ(tutors.Name(), "no-name");
  EXPECT_EQ(UserTutorTeam().ToTutorJson(), "0,0|0,0|0,0|0,0|0,0");
}

TEST_F(ProfileTest, TeamBonusHasTwoDecimals) {
  // The fourth column is the bonus. 0.1 + 0.2 + 0.05 must come out as 0.35 and not slip to 0.34 by
  // float error; 0.1 + 0.2 + 0.056 = 0.356 is cut to 0.35, where rounding would give 0.36.
  Table("BaseExp", "1,0,1,0.1,0\n2,0,1,0.2,0\n3,0,1,0.05,0\n4,0,1,0.056,0\n");
  Masters({TutorMasterRecord(1), TutorMasterRecord(2), TutorMasterRecord(3), TutorMasterRecord(4)});
  Server::Json::LoginJson login;
  login.user = User();
  login.tutorInventory = {
      {TutorRecord(1, 0, 1), TutorRecord(2, 0, 2), TutorRecord(3, 0, 3), TutorRecord(4, 0, 4)}};
  auto profile = LogIn(login);
  UserTutorTeam team;
  team.Setup(profile.get(), {1, 2, 3});
  EXPECT_FLOAT_EQ(team.GetTeamBonus(false), 0.35f);
  team.Setup(profile.get(), {1, 2, 4});
  EXPECT_FLOAT_EQ(team.GetTeamBonus(false), 0.35f);
}

// ---- Statistics

TEST_F(ProfileTest, Portfolio) {
  Server::Json::LoginJson login;
  login.user = User();
  login.tutorInventory = {{TutorRecord(877)}};
  auto profile = LogIn(login);
  auto* portfolios = UserPortfolioController::GetInstance();
  Server::Json::UserPortfolioJson json;
  json.uid = "7";
  json.maxCombo = "12";
  json.tutorUsed = "1203,15|877,4";
  // Up to 8 the tier counts down as 9 - score, so 8 is Tier1 and 0 is Tier9; from 9 on it counts
  // up as score - 8, so 12 is Tier S4.
  for (auto [score, text] : {std::pair("8", "Tier1"), {"9", "Tier S1"}, {"12", "Tier S4"}, {"0", "Tier9"}}) {
    json.maxHeroTeamScore = score;
    portfolios->UpdatePortfolio(json);
    EXPECT_EQ(portfolios->localPortfolio()->maxHeroTeamScore, text);
  }
  auto own = portfolios->localPortfolio();
  // Update looks the used tutors up in the profile. 1203 isn't owned and leaves a null in its
  // place, so users of the list must expect nulls.
  own->Update(*profile);
  auto tutor = profile->inventory.GetTutor(877);
  EXPECT_THAT(own->GetMostUsedTutorList(), ElementsAre(nullptr, tutor));
  EXPECT_EQ(own->GetTutorUsedCount(*tutor), 4);
  json.uid = "8";
  portfolios->UpdatePortfolio(json);
  json.maxCombo = "13";
  portfolios->UpdatePortfolio(json);
  EXPECT_EQ(portfolios->GetPortfolio("8")->maxCombo, 13);
  EXPECT_EQ(portfolios->GetPortfolio("7"), own);
  EXPECT_FALSE(portfolios->GetPortfolio("9"));
}

}  // namespace
