/*
 * Checks Content, the amount of something that a reward or price grants, from its short text
 * record to the names shown for it. A record holds the type, the amount and an optional id, and
 * the type decides whether a card or an item stands behind it. Names and icons come from tables,
 * texts and hero masters, which the tests load first, except where a late master is the point.
 */
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "data/game/MasterData.h"
#include "data/player/UserItem.h"

using Game::ContentType;

namespace {

struct ContentTest : ModelTest {};

TEST_F(ContentTest, ReadsItsRecord) {
  // Type 0, unknown types and a missing amount give null, whereas a type that is not a number
  // throws.
  for (const char* none : {"", "0|0|0", "0|5|1", "8|1|1", "1", "-5|1"})
    EXPECT_FALSE(Content::FromJson(none)) << none;
  EXPECT_THROW(Content::FromJson("x|1"), std::invalid_argument);

  auto coins = Content::FromJson("1|500");
  EXPECT_EQ(coins->amount(), 500);
  EXPECT_EQ(coins->id(), 0);
  EXPECT_FALSE(coins->card() || coins->item());

  auto item = Content::FromJson("40,3,7", ',');
  EXPECT_EQ(item->item()->itemType(), Game::ItemType::GrowthItem);
  EXPECT_EQ(item->item()->itemId(), 7);
  EXPECT_EQ(item->item()->amount, 3);
  // The second argument multiplies the amount, and the item inside follows: 2 * 3 = 6.
  EXPECT_EQ(Content(*Content::FromJson("70|2|5"), 3).item()->amount, 6);
  EXPECT_EQ(Content::FromJson("20|1|1001")->card()->monsterId(), 1001);
  EXPECT_EQ(Content::FromJson("-3|5")->rewardType(), ContentType::StaminaPoint);
}

// Amounts merge when both type and id agree. A refused Add returns false, so the caller has to
// keep the other content separately.
TEST_F(ContentTest, AddsUpAndCompares) {
  Content coins(ContentType::Coin, 100), item(ContentType::GrowthItem, 3, "7");
  EXPECT_TRUE(coins.Add({ContentType::Coin, 50}));
  EXPECT_EQ(coins.amount(), 150);
  EXPECT_FALSE(coins.Add({ContentType::Diamond, 50}));
  EXPECT_FALSE(item.Add({ContentType::GrowthItem, 3, "8"}));
  EXPECT_TRUE(item.IsSameValue("40|3|7", '|'));
  EXPECT_FALSE(item.IsSameValue("40|4|7", '|'));
}

TEST_F(ContentTest, NamesItself) {
  // Each row maps a type and an item id to an icon, whose four-digit number is also the key of its
  // name. Contents without a row fall back to icon 0000.
  Table("IconSetting", "7,1,0\n12,40,7\n13,40,8\n");
  Texts({{"ICON_0007", "コイン"},
         {"ICON_DESC_0007", "お金"},
         {"ICON_0012", "お茶"},
         {"ICON_0000", "枠"},
         {"MONSTER_1001", "ミケ"},
         {"GMONSTER_1001", "みけ"},
         {"CONTENT_TEXT_STAMINAPOINT", "回復"}});
  struct Case {
    const char *record, *name, *text;
  };
  // Type 12 shows five for each unit, so 2 becomes + 10. A card is named by one text and described
  // with another, and the stamina text of -3 stands without its amount.
  for (auto [record, name, text] : {Case{"1|1234567", "コイン", "コイン x 1,234,567"},
                                    {"40|3|7", "お茶", "お茶 x 3"},
                                    {"12|2", "枠", "枠 + 10"},
                                    {"13|9", "フレンドポイント", "フレンドポイント x 9"},
                                    {"20|2|1001", "ミケ", "[0] みけ x 2"},
                                    {"-3|5", "枠", "回復"}}) {
    EXPECT_EQ(Content::FromJson(record)->contentTypeText(), name) << record;
    EXPECT_EQ(Content::FromJson(record)->text(), text) << record;
  }
  EXPECT_EQ(Content::FromJson("1|5")->contentTypeDescription(), "お金");
  EXPECT_EQ(Content::FromJson("40|1|8")->iconId(), "0013");
  EXPECT_EQ(Content::FromJson("40|1|9")->iconId(), "0000");
}

// Rewards come before the master records that name them.
TEST_F(ContentTest, AHeroIsNamedWhenItIsShown) {
  // The reward keeps the hero's id and looks the name up on each call, so the same object is
  // nameless before SetData and named after it.
  auto reward = Content::FromJson("30|1|4001");
  EXPECT_EQ(reward->contentTypeText(), "");
  auto masters = engine::SceneObject::Create("Data")->AddComponent<MasterData>();
  Server::Json::LoginJson login;
  login.data.heros = {"1|ルカ|0|0|4001|0|0|0|500|100|90|1|3|4|0|0|0|0|0|0|0|2"};
  masters->SetData(login);
  EXPECT_EQ(reward->contentTypeText(), "ルカ");
  EXPECT_EQ(masters->GetHeroMasterData(4001)->warriorData().catcherId, 2);
}

}  // namespace
