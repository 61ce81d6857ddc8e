/*
 * Checks how the profile logic judges what the player can pay for and how it applies rewards to
 * him. Every test starts from the login reply that the fixture's constructor loads, and its
 * expected numbers follow from there. Logic and controller are singletons sharing that one
 * profile, so what a test changes through Profile() shows in the logic's next answer. The steps of
 * the reward test build on each other.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/game/GameConst.h"
#include "data/missions/MissionReplies.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/ShopReplies.h"
#include "server/logic/UserProfileLogic.h"

using Game::ContentType;
using Game::ItemType;
using Lack = Game::Client::ErrorCode;
using Reason = Game::ShopPurchaseReasonType;
using testing::ElementsAre;

namespace {

class UserProfileLogicTest : public ModelTest {
 protected:
  UserProfileLogicTest() {
    Server::Json::LoginJson login;
    Server::Json::UserJson& user = login.user.emplace();
    user.uid = "7";
    user.coin = "100";
    user.diamond = "5";
    user.freeDiamond = "3";
    user.androidPurchasedDiamond = "2";
    user.soulRoll = "4";
    user.fragment = "6";
    user.currentStamina = user.maxStamina = "50";
    user.currentTicket = "1";
    user.maxTicket = "5";
    user.lastStaminaRecharge = user.lastTicketRecharge = user.freeDrawCooldownTime = std::to_string(Now);
    user.heroCapacity = "20";
    user.friendPoint = "10";
    // Each record holds an id, a type and an amount: two of growth item 9 and three exp rolls with
    // the id 1.
    login.itemInventory = {"9|1|2", "1|6|3"};  // growth items, exp rolls of water
    login.tutorInventory = {};
    UserProfileController::GetInstance()->UpdateLocalProfile(login, false);
  }

  static UserProfile& Profile() { return *UserProfileController::GetInstance()->localProfile(); }
  // "" when the player has it, else the error code.
  std::string Check(ContentType type, int32_t amount, const std::string& value = "",
                    bool isPurchasedOnly = false) {
    // Starts as 1, so that a call which reports success without writing 0 yields "1" and fails the
    // comparison with an empty text.
    int32_t code = 1;
    bool has =
        logic->IsUserContentAvailable(std::make_shared<Content>(type, amount, value), &code, isPurchasedOnly);
    return has && code == 0 ? "" : std::to_string(code);
  }
  static std::vector<std::string> Texts(const UserProfileLogic::Contents& contents) {
    std::vector<std::string> texts;
    for (const auto& content : contents)
      texts.push_back(std::to_string(static_cast<int>(content->rewardType())) + ":" +
                      std::to_string(content->amount()) + ":" + content->values());
    return texts;
  }

  UserProfileLogic* logic = UserProfileLogic::GetInstance();
};

TEST_F(UserProfileLogicTest, ChecksWhetherThePlayerCanPay) {
  // Each row asks for the very amount the login gave, which has to pass, and for one more, which
  // has to fail with the row's code: 100 coins are enough, 101 aren't. Exp rolls with the value 0
  // end at 4, the number of soul rolls.
  const struct {
    ContentType type;
    int32_t has;
    const char* value;
    int32_t lack;
  } cases[] = {
      {ContentType::Coin, 100, "", Lack::LACK_COIN},
      {ContentType::Diamond, 5, "", Lack::LACK_DIAMOND},
      {ContentType::Stamina, 50, "", Lack::LACK_STAMINA},
      {ContentType::Ticket, 1, "", Lack::LACK_TICKET},
      {ContentType::SoulRoll, 4, "", Lack::LACK_EXP_ROLL},
      {ContentType::Fragment, 6, "", Lack::LACK_FRAGMENT},
      {ContentType::MaxStamina, 50, "", Lack::LACK_MAX_STAMINA},
      {ContentType::MaxTicket, 5, "", Lack::LACK_MAX_TICKET},
      {ContentType::InventorySlots, 20, "", Lack::INVENTORY_FULL},
      {ContentType::Tutor, 0, "1001", Lack::LACK_TUTOR},
      {ContentType::GrowthItem, 2, "9", Lack::LACK_GROWTH_ITEM},
      {ContentType::LevelUpCard, 0, "9", Lack::LACK_LEVELUP_CARD},
      {ContentType::ExpRoll, 3, "1", Lack::LACK_EXP_ROLL},
      {ContentType::ExpRoll, 4, "0", Lack::LACK_EXP_ROLL},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(static_cast<int>(test.type));
    EXPECT_EQ(Check(test.type, test.has, test.value), "");
    EXPECT_EQ(Check(test.type, test.has + 1, test.value), std::to_string(test.lack));
  }
  EXPECT_EQ(Check(ContentType::Diamond, 3, "", true), "-3") << "only two were bought";
  EXPECT_EQ(Check(ContentType::DungeonKey, 0), "-18");
  // Refused as well, though with a code of 0: Check gives an empty text only if the call also
  // returned true.
  EXPECT_EQ(Check(ContentType::Hero, 0), "0");
  EXPECT_FALSE(logic->IsUserContentAvailable(nullptr));

  int32_t expRolls = 0, soulRolls = 0;
  // Rolls of the element go first and soul rolls fill the gap, so 5 takes 3 and 2. Together there
  // are 7, so 8 fails, and the failure resets both results to 0.
  EXPECT_TRUE(logic->IsExpRollPlusSoulRollAvailable(5, Game::Element::Water, &expRolls, &soulRolls));
  EXPECT_THAT((std::vector{expRolls, soulRolls}), ElementsAre(3, 2));
  EXPECT_FALSE(logic->IsExpRollPlusSoulRollAvailable(8, Game::Element::Water, &expRolls, &soulRolls));
  EXPECT_THAT((std::vector{expRolls, soulRolls}), ElementsAre(0, 0));
}

TEST_F(UserProfileLogicTest, SellsWhatIsNotFull) {
  Reason reason{};
  Profile().SetDiamonds(0);
  // Stamina stands at 50 of 50, and being full is reported before the lack of diamonds. Tickets
  // stand at 1 of 5, so there the lack shows.
  EXPECT_FALSE(logic->CanPurchaseStamina(&reason));
  EXPECT_EQ(reason, Reason::MeetLimit) << "also without diamonds";
  EXPECT_FALSE(logic->CanPurchaseTicket(&reason));
  EXPECT_EQ(reason, Reason::LackAsset);
  Profile().SetDiamonds(1);
  EXPECT_TRUE(logic->CanPurchaseTicket(&reason));
  EXPECT_EQ(reason, Reason::None);
  EXPECT_TRUE(logic->IsUserFriendPointAvailable(10));
  EXPECT_FALSE(logic->IsUserFriendPointAvailable(11));
}

TEST_F(UserProfileLogicTest, AVipCanExtendDuringTheLastThreeDays) {
  // Three days and one second. That second keeps the extension closed; once it has passed, exactly
  // 259200 seconds remain and it opens. It stays open when the time has run out.
  Profile().vipExpiredTime = Common::ServerTime::UnixTimestamp(Now + 259201);
  EXPECT_TRUE(logic->IsVip());
  EXPECT_FALSE(logic->CanExtendVip());
  EXPECT_EQ(logic->GetVipRemainTime(), "3");
  Pass(1);
  EXPECT_TRUE(logic->CanExtendVip());
  Pass(259200);
  EXPECT_FALSE(logic->IsVip());
  EXPECT_TRUE(logic->CanExtendVip());
}

TEST_F(UserProfileLogicTest, RewardsAreListedInTheirOrderAndAdded) {
  Server::Json::ContentJson data;
  data.consumeItem = "5|12|1";
  data.growthItem = "9|1|3";
  data.tutor = "1001|3|1|0|0|0|0|0|0|0|0|0|0|1001|0";
  data.stamina = "5";
  data.coin = "many";
  data.fragment = "2";
  data.levelUpItem = "bad|record";
  // Type, amount and value, in the logic's own order and not that of the members set above. The
  // unreadable coin number counts as 0 but keeps its entry, whereas the broken level-up record
  // gives none.
  const std::vector<std::string> all = {"6:2:", "1:0:", "-3:5:", "40:3:9", "20:3:1001", "7:1:5"};
  EXPECT_EQ(Texts(logic->UpdateProfileFromContentData(data, {}, true)), all);
  EXPECT_EQ(Profile().inventory.GetItemAmount(ItemType::GrowthItem, 9), 2) << "it was only to be listed";
  EXPECT_FALSE(Profile().inventory.GetTutor(1001));

  EXPECT_EQ(Texts(logic->UpdateProfileFromContentData(data, {}, false)), all);
  EXPECT_EQ(Profile().inventory.GetItemAmount(ItemType::GrowthItem, 9), 5);
  // The first of the three cards became the tutor, which leaves 2 duplicates. The claim below adds
  // three more and makes it 5.
  EXPECT_EQ(Profile().inventory.GetTutor(1001)->numDuplicatedCards, 2);
  EXPECT_EQ(Profile().coins(), 100) << "totals come with the player's record";

  Server::Json::MissionClaimAllJson claim;
  claim.data.rewards = {data, {}};
  claim.user = Server::Json::UserJson{};
  claim.user->coin = "150";
  EXPECT_EQ(Texts(logic->UpdateProfile(claim)), all);
  EXPECT_EQ(Profile().inventory.GetTutor(1001)->numDuplicatedCards, 5);
  EXPECT_EQ(Profile().coins(), 150);

  Server::Json::MailBoxClaimJson mail;
  mail.data.growthItem = "9|1|1";
  // The inventory sent along replaces the amount; adding the reward to what the earlier steps left
  // would give more than 5.
  mail.itemInventory = {"9|1|1"};
  EXPECT_EQ(Texts(logic->UpdateProfile(mail)), std::vector<std::string>{"40:1:9"});
  EXPECT_EQ(Profile().inventory.GetItemAmount(ItemType::GrowthItem, 9), 1) << "the complete list counts";
}

}  // namespace
