// By the tables alone: whatever has a price can be earned, and whatever is earned is good for something.
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace {

using Texts = std::vector<std::string>;
// "70,5" is the exp roll of the fifth element, "1," are coins. With the places that name it.
using Goods = std::map<std::string, Texts>;

// Empty parts in the middle are kept, but a separator at the end adds none: "2,10," gives "2" and
// "10", and an empty text gives no parts.
Texts Split(const std::string& text, char separator) {
  Texts parts;
  std::istringstream rest(text);
  for (std::string part; std::getline(rest, part, separator);) parts.push_back(part);
  return parts;
}

// A comma inside quotes belongs to the cell, and the quotes themselves are dropped: "1,2",3
// becomes the cells 1,2 and 3. Even an empty line gives one cell, so the first can be read without
// a check.
Texts Cells(const std::string& line) {
  Texts cells(1);
  for (bool isQuoted = false; const char sign : line)
    if (sign == '"')
      isQuoted = !isQuoted;
    else if (sign == ',' && !isQuoted)
      cells.emplace_back();
    else
      cells.back() += sign;
  return cells;
}

// "70,5,1 2,10,": kind, amount and id of each. An offer for a hero writes the same as "70#5#1,2#10#".
void Add(Goods& goods, std::string rewards, const std::string& place) {
  // The order of the two replacements matters. "70#5#1,2#10#" first becomes "70#5#1 2#10#" and
  // then "70,5,1 2,10,"; the other way round, the new commas would turn into spaces too.
  if (rewards.find('#') != std::string::npos) {
    std::ranges::replace(rewards, ',', ' ');
    std::ranges::replace(rewards, '#', ',');
  }
  for (const std::string& reward : Split(rewards, ' ')) {
    const Texts parts = Split(reward, ',');
    // A part without an amount, or of kind 0, stands for no reward.
    if (parts.size() < 2 || parts[0] == "0") continue;
    // The amount is left out of the key: "70,5,1" is filed under "70,1". A missing id and the id 0
    // mean the same, so "2,10," is filed under "2,".
    const std::string id = parts.size() > 2 && parts[2] != "0" ? parts[2] : "";
    goods[parts[0] + "," + id].push_back(place);
  }
}

// Reads the tables once, on construction, and sorts what they name into gains, prices and uses.
// The three share the "kind,id" keys that Add builds, so that the tests can look one up in
// another.
struct Economy {
  Goods gains, prices;
  std::set<std::string> uses;  // other than as a price

  Economy() {
    for (const char* folder : {"content/server", "content/master"})
      for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() == ".csv") _ReadTable(file.path());
        if (file.path().extension() == ".txt") _ReadSettings(file.path());
      }
    _ReadUses("content/server/cards/rolls.csv", "70");
    _ReadUses("content/server/cards/books.csv", "61");
    _ReadUses("content/server/cards/consumables.csv", "7");
    _ReadUses("content/tables/GrowthItem.csv", "40");
    // Has to come after the tables, because they supply both the offers and the first gains to pay
    // with.
    _OpenShop();
  }

 private:
  struct Offer {
    std::string item, price, place;
  };

  // An offer is a gain only to those who can earn its price, perhaps with other offers.
  void _OpenShop() {
    // Goes over the offers until a pass opens none. If B costs what A sells and stands before it,
    // the first pass opens A, the second B, and the third ends the loop. An opened offer is
    // erased, so this ends even when offers need each other; those stay closed.
    for (bool hasMore = true; hasMore;) {
      hasMore = false;
      std::erase_if(_offers, [&](const Offer& offer) {
        Goods price;
        Add(price, offer.price, offer.place);
        // An offer without a price passes too, since there is nothing in it that could be lacking.
        const bool canPay =
            std::ranges::all_of(price, [&](const auto& each) { return gains.contains(each.first); });
        if (canPay) Add(gains, offer.item, offer.place);
        hasMore = hasMore || canPay;
        return canPay;
      });
    }
  }
  void _ReadTable(const std::filesystem::path& path) {
    // The column's name alone decides whether a cell is a price or a gain. A new table with
    // another name for its rewards has to be added here, or its rewards go unnoticed.
    static const std::set<std::string> Prices{"cost", "multiCost", "fallbackCost", "price"},
        Gains{"extraReward",     "reward",          "completeReward", "lineReward", "boardReward",
              "firstPromotion1", "firstPromotion2", "promotion1",     "promotion2", "keep1",
              "keep2",           "demotion1",       "demotion2",      "content1",   "content2",
              "content3",        "content4",        "content5",       "rewards"};
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    const Texts columns = Cells(line);
    const std::string table = path.stem();
    while (std::getline(file, line)) {
      const Texts cells = Cells(line);
      std::map<std::string, std::string> row;
      // A row may be shorter or longer than the heading; what has no partner is left out.
      for (size_t i = 0; i < std::min(columns.size(), cells.size()); ++i) {
        row[columns[i]] = cells[i];
        const std::string place = table + " " + cells[0];
        if (Prices.contains(columns[i])) Add(prices, cells[i], place);
        if (Gains.contains(columns[i])) Add(gains, cells[i], place);
        // The day stands before the reward.
        if (columns[i].starts_with("day")) Add(gains, cells[i].substr(cells[i].find(',') + 1), place);
      }
      // An item with a price beside it is not yet a gain: it waits in _offers for _OpenShop.
      // Without a price column the item is given outright. The price itself was already counted
      // above, even if nobody can ever pay it.
      if (row.contains("item") && row.contains("price"))
        _offers.push_back({row["item"], row["price"], table + " " + row["id"]});
      else if (row.contains("item"))
        Add(gains, row["item"], table + " " + cells[0]);
      // Here a reward is spread over three columns. Put together as kind, amount and id, it has
      // the form that Add reads.
      if (row.contains("rewardType"))
        Add(gains, row["rewardType"] + "," + row["rewardAmount"] + "," + row["rewardValue"],
            table + " " + cells[0]);
    }
  }
  // Takes the lines that begin with one of the two names; the rest of such a line is written like
  // a reward in a table.
  void _ReadSettings(const std::filesystem::path& path) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);)
      for (const std::string name : {"newPlayer = ", "dungeon.escapeReward = "})
        if (line.starts_with(name)) Add(gains, line.substr(name.size()), name);
  }
  // The first column is taken as the id, so a row 5 of kind 70 becomes "70,5", the same key that
  // Add makes. The heading is skipped.
  void _ReadUses(const std::string& path, const std::string& kind) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    while (std::getline(file, line)) uses.insert(kind + "," + Cells(line)[0]);
  }

  // Filled by _ReadTable and emptied by _OpenShop. What remains at the end can't be paid for.
  std::vector<Offer> _offers;
};

TEST(Economy, EveryPriceCanBeEarned) {
  const Economy economy;
  // With no prices at all the loop would check nothing and pass, so a minimum is asked for first.
  ASSERT_GT(economy.prices.size(), 10u);
  for (const auto& [price, places] : economy.prices) {
    if (price == "13,") continue;  // friend points come with each support card
    EXPECT_TRUE(economy.gains.contains(price))
        << price << " is asked for by " << testing::PrintToString(places);
  }
}

TEST(Economy, EveryItemCanBeEarned) {
  const Economy economy;
  ASSERT_GT(economy.uses.size(), 30u);
  // Offers that never opened are missing from gains, so an item sold only for something out of
  // reach fails here.
  for (const std::string& item : economy.uses) EXPECT_TRUE(economy.gains.contains(item)) << item;
}

TEST(Economy, EveryGainIsGoodForSomething) {
  // Cards fight, stamina and tickets open the ways into battles and runs, and the dungeon counts its keys and
  // chests.
  const std::set<std::string> usefulKinds{"3", "4", "20", "30", "90", "100"};
  const Economy economy;
  ASSERT_GT(economy.gains.size(), 20u);
  // The part before the comma is the kind: "30,4003" passes by its 30, whatever the id.
  for (const auto& [gain, places] : economy.gains)
    EXPECT_TRUE(economy.prices.contains(gain) || economy.uses.contains(gain) ||
                usefulKinds.contains(Split(gain, ',')[0]))
        << gain << " comes from " << testing::PrintToString(places);
}

}  // namespace
