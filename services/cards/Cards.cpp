/*
 * Creates the cards of a player, raises their levels and writes them as the records that the game
 * reads. A tutor's values are reckoned anew from its master row and level, while a hero's grow
 * step by step and exist only on the card. Both kinds live in the Inventory, which goes out whole
 * at login and through ReplyBelongings, by the same function. The portfolio's counts of used cards
 * are kept here too.
 */
#include "cards/Cards.h"

#include <algorithm>

#include "cards/Album.h"
#include "missions/Deeds.h"

namespace services {
namespace {

constexpr int64_t tutorTarget = 1, heroTarget = 2;
constexpr size_t tutorsOfHero = 5;

// What the step from one level to the next adds. All heroes grow alike, whatever their role.
void AddGains(const Call& call, Card& card, int64_t target, int64_t role, int64_t fromLevel) {
  // The first row that fits decides, and both ends of its range belong to it. If none fits, the
  // card stays as it is.
  for (const Fields& gain : call.master.Rows("growthCard")) {
    if (gain.Number("target") != target || (target == tutorTarget && gain.Number("role") != role)) continue;
    if (fromLevel < gain.Number("fromLevel") || fromLevel > gain.Number("toLevel")) continue;
    card.hp += gain.Number("hp");
    card.atk += gain.Number("atk");
    card.spd += gain.Number("spd");
    return;
  }
}

void TakeFirstValues(Card& card, const Fields& master) {
  card.hp = master.Number("hp");
  card.atk = master.Number("atk");
  card.spd = master.Number("spd");
}

void TakeFromMaster(const Call& call, Card& card, int64_t monsterId, const Fields& master) {
  card.monsterId = monsterId;
  card.created = call.now;
  card.activeSkillIds = master.Text("activeSkillIds");
  card.passiveSkillIds = master.Text("passiveSkillIds");
}

std::string ItemKey(int64_t type, int64_t id) {
  return Record({type, id}, ':');
}

template <class Owned, class Write>
std::vector<std::string> Records(const Owned& owned, Write write) {
  std::vector<std::string> records;
  for (const auto& [id, entry] : owned) records.push_back(write(entry));
  return records;
}

void AddInventories(Call& call, Json& reply) {
  const Inventory& inventory = call.player().Own<Inventory>();
  reply["tutorInventory"] = Records(inventory.tutors, TutorRecord);
  reply["heroInventory"] = Records(inventory.heroes, HeroRecord);
  // The stored keys are text, where "1:10" comes before "1:2". Pairs of numbers put item 2 before
  // item 10.
  std::map<std::pair<int64_t, int64_t>, Item> items;  // the game lists them as they come
  for (const auto& [key, item] : inventory.items) items[{item.type, item.id}] = item;
  reply["itemInventory"] = Records(items, ItemRecord);
}

void AddCards(Call& call, Json& user) {
  user["heroCount"] = Field(call.player().Own<Inventory>().heroes.size());
}

// The right side of an UPDATE sees the row as it was, so the three members can still be read
// although json_remove drops them. The keys are cast because as text "9" would be greater than
// "10".
const AddFeature cardsFeature({
    .name = "cards",
    .steps = {{200, R"(
      UPDATE accounts SET player = json_set(json_remove(player, '$.tutors', '$.heroes', '$.items'),
        '$.inventory', json_object('tutors', player -> 'tutors', 'heroes', player -> 'heroes',
          'items', player -> 'items',
          'lastHeroId', (SELECT max(CAST(key AS INTEGER)) FROM json_each(player, '$.heroes')))))"}},
    .addToLogin = AddInventories,
    .addToUser = AddCards,
});

}  // namespace

// An id of 0 or of a card that isn't owned gives null. The pointer leads into the map and holds
// only as long as the card stays there.
const Card* Inventory::FindMember(size_t slot, int64_t id) const {
  if (slot == 0) return heroes.contains(id) ? &heroes.at(id) : nullptr;
  return tutors.contains(id) ? &tutors.at(id) : nullptr;
}

int64_t Inventory::ItemAmount(int64_t type, int64_t id) const {
  const auto item = items.find(ItemKey(type, id));
  return item == items.end() ? 0 : item->second.amount;
}

void Inventory::AddItem(int64_t type, int64_t id, int64_t amount) {
  // An item not yet held counts as 0, so the first addition creates its entry; 3 held and 2 added
  // make 5.
  items[ItemKey(type, id)] = {id, type, ItemAmount(type, id) + amount};
}

Tutor& AddTutor(Call& call, Player& player, int64_t monsterId, int64_t count) {
  const Fields& master = call.master.Get("tutors", "id", monsterId);
  const auto [entry, isNew] = player.Own<Inventory>().tutors.try_emplace(monsterId);
  Tutor& tutor = entry->second;
  // The first card is the tutor itself and no copy: a `count` of 3 gives a new tutor 2 copies and
  // an owned one 3 more.
  tutor.copies += count - isNew;
  if (isNew) {
    tutor.id = monsterId;
    tutor.maxLevel = master.Number("maxLevel");
    TakeFromMaster(call, tutor, monsterId, master);
    // Needs the `monsterId` that TakeFromMaster has just set, since it finds the master row by it.
    UpdateTutor(call, tutor);
    player.Own<Album>().monsterIds.insert(monsterId);
    CountDeed(call, player, Deed::GotNewTutor);
  }
  return tutor;
}

Hero& AddHero(Call& call, Player& player, int64_t monsterId) {
  const Fields& master = call.master.Get("heros", "monster", monsterId);
  Inventory& inventory = player.Own<Inventory>();
  // Counted up before use, so the first hero gets 1, and 0 stays free to mean an empty slot.
  Hero& hero = inventory.heroes[++inventory.lastHeroId];
  hero.id = inventory.lastHeroId;
  hero.name = master.Text("name");
  hero.coins = call.settings.Number("cards.heroCoins");
  TakeFromMaster(call, hero, monsterId, master);
  TakeFirstValues(hero, master);
  // Reads `level` and `expId`, which a new hero has from their defaults.
  hero.reqExp = ExpOfHeroLevel(call, hero);
  return hero;
}

void UpdateTutor(const Call& call, Tutor& tutor) {
  const Fields& master = call.master.Get("tutors", "id", tutor.monsterId);
  // Starts again from the first values, so calling this twice adds nothing twice. A tutor of level
  // 3 gets the gains of the steps from 1 and from 2.
  TakeFirstValues(tutor, master);
  for (int64_t level = 1; level < tutor.level; ++level)
    AddGains(call, tutor, tutorTarget, master.Number("role"), level);
  const Fields& level = call.lists.Get("tutorLevels", "level", tutor.level);
  tutor.reqExp = level.Number("exp");
  tutor.reqCoin = level.Number("coin");
}

int64_t ExpOfHeroLevel(const Call& call, const Hero& hero) {
  const std::vector<Fields> levels = call.master.Where("heroExpSettings", "type", hero.expId);
  // The rows are taken by position, so they must come in the order of the levels, beginning with
  // 1. With ten rows, level 9 reads the ninth and level 10 gives 0.
  return hero.level < std::ssize(levels) ? levels[static_cast<size_t>(hero.level - 1)].Number("exp") : 0;
}

void RaiseHeroLevel(const Call& call, Hero& hero) {
  // AddGains gets the level that is left, while ExpOfHeroLevel already reads the new one: from 4
  // to 5, the gains are those of 4 and the need is that of 5.
  AddGains(call, hero, heroTarget, hero.role, hero.level++);
  hero.reqExp = ExpOfHeroLevel(call, hero);
  RaiseSkillLevel(call, hero);
}

void RaiseSkillLevel(const Call& call, Card& card) {
  ++card.skillLevel;
  std::vector<int64_t> skills = ToNumbers(card.passiveSkillIds);
  for (int64_t& skill : skills) {
    const Fields* row = call.master.Find("passiveSkills", "id", skill);
    // A skill without a successor stays, so the number of skills and their order never change.
    if (row && row->Number("next") > 0) skill = row->Number("next");
  }
  card.passiveSkillIds = Join(skills, ',');
}

void CountCard(Fields& portfolio, const char* member, int64_t id, int64_t times) {
  // 0 is the id of an empty slot.
  if (id == 0 || times == 0) return;
  // The new count goes in first and the stored ones are added to it: 4 more for card 8 turn
  // "3,5|8,2" into "8,6|3,5".
  std::map<int64_t, int64_t> counts = {{id, times}};
  for (const std::string& entry : Split(portfolio.Text(member), '|')) {
    const std::vector<int64_t> idAndCount = ToNumbers(entry);
    counts[idAndCount.at(0)] += idAndCount.at(1);
  }
  // A multimap, because cards may share a count; those keep the order of their ids.
  std::multimap<int64_t, std::string, std::greater<>> ordered;
  for (const auto& [card, count] : counts) ordered.emplace(count, Record({card, count}, ','));
  std::vector<Field> entries;
  for (const auto& [count, entry] : ordered) entries.emplace_back(entry);
  portfolio.Set(member, Record(entries));
}

// New ones can be had without end.
void ForgetGoneHeroes(Player& player) {
  // Has to run after the heroes have left the inventory, as it keeps the entries of those still in
  // it.
  const std::map<int64_t, Hero>& heroes = player.Own<Inventory>().heroes;
  for (const char* member : {"heroUsed", "pvpCount", "activeSkillCount"}) {
    std::vector<std::string> entries = Split(player.portfolio.Text(member), '|');
    std::erase_if(entries, [&](const std::string& entry) { return !heroes.contains(ToNumber(entry)); });
    player.portfolio.Set(member, Join(entries, '|'));
  }
}

std::string TutorRecord(const Tutor& tutor) {
  return Record({tutor.id, tutor.copies, tutor.level, tutor.created, tutor.maxLevel, tutor.hp, tutor.atk,
                 tutor.spd, tutor.exp, tutor.reqExp, tutor.reqCoin, tutor.skillExp, tutor.skillLevel,
                 tutor.monsterId, tutor.step, tutor.activeSkillIds, tutor.passiveSkillIds});
}

std::string HeroRecord(const Hero& hero) {
  std::vector<std::string> tutors = hero.tutors;
  // The record has five places whatever the hero has: two tutors give "12,5|30,2|||". Only the
  // copy is filled up.
  tutors.resize(tutorsOfHero);
  return Record({hero.id, hero.monsterId, hero.name, hero.tier, hero.coins, hero.hp, hero.atk, hero.spd,
                 hero.skillLevel, hero.activeSkillIds, hero.passiveSkillIds, Join(tutors, '|'), hero.created,
                 hero.score, hero.level, hero.reqExp, hero.role, hero.expId});
}

std::string ItemRecord(const Item& item) {
  return Record({item.id, item.type, item.amount});
}

void ReplyBelongings(Call& call) {
  call.ReplyUser();
  AddInventories(call, call.reply);
}

}  // namespace services
