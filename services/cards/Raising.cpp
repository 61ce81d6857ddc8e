// Making cards stronger: a hero's levels, and a tutor's levels, skill and limit. A request with "test" works
// on a copy and pays nothing, so that a preview and its commit can't differ.
#include <algorithm>

#include "cards/Cards.h"
#include "cards/GivingAway.h"
#include "missions/Deeds.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

constexpr int lacksMaterials = 170, nothingToGain = 500;
constexpr int64_t mostMaterials = 10;
constexpr int64_t heroRates = 2, limitBookType = 5, commonBookRarity = 20;

// Returns a reference into the map, so that a change to it changes the player's card. An unknown
// id is refused, whereas operator[] would quietly create a card.
template <class OwnedCard>
OwnedCard& Owned(std::map<int64_t, OwnedCard>& cards, int64_t id) {
  const auto card = cards.find(id);
  if (card == cards.end()) throw Refusal(lacksMaterials, "card " + std::to_string(id) + " is not owned");
  return card->second;
}

Tutor& Target(Call& call, const char* parameter = "tutorId") {
  return Owned(call.player().Own<Inventory>().tutors, call.parameters.Number(parameter));
}

const Fields& MasterOf(const Call& call, const Tutor& tutor) {
  return call.master.Get("tutors", "id", tutor.monsterId);
}

bool IsTest(const Call& call) {
  return call.parameters.Number("test") == 1;
}

// The end of each request that really raises a card. Previews return before it, so they don't
// count as a deed.
void ReplyReinforced(Call& call) {
  CountDeed(call, call.player(), Deed::Reinforced);
  ReplyBelongings(call);
}

const char* Truth(bool value) {
  return value ? "true" : "false";
}

// ---- Heroes

struct Luck {
  const char* name;
  // Of the experience spent; 100 means no bonus.
  int64_t percent;
};

Luck DrawLuck(Call& call) {
  constexpr Luck lucks[] = {{"normal", 100}, {"great", 150}, {"special", 200}};
  const Fields& rates = call.master.Get("growthCardRate", "target", heroRates);
  const int64_t great = rates.Number("greatRate"), special = rates.Number("specialRate");
  // The weights stand in the order of lucks, because the drawn index picks from it. With a
  // greatRate of 20 and a specialRate of 5, normal keeps 75.
  return lucks[call.dice.Weighted({100 - great - special, great, special})];
}

// Returns what is left over at the last level.
int64_t GiveExp(const Call& call, Hero& hero, int64_t exp) {
  // A hero's reqExp counts down what is still missing to the next level, and 0 marks the last one.
  // With 250 to give, a reqExp of 100 and then 120, two levels are gained and 30 is taken off the
  // third requirement. The loop relies on RaiseHeroLevel to set the next reqExp.
  while (hero.reqExp > 0 && exp >= hero.reqExp) {
    exp -= hero.reqExp;
    RaiseHeroLevel(call, hero);
  }
  if (hero.reqExp == 0) return exp;
  hero.reqExp -= exp;
  return 0;
}

void RaiseHero(Call& call) {
  Hero& hero = Owned(call.player().Own<Inventory>().heroes, call.parameters.Number("heroId"));
  const int64_t offered = call.parameters.Number("exp");
  if (offered <= 0 || hero.reqExp == 0) throw Refusal(nothingToGain, "no experience to gain");
  if (offered > call.player().user.Number("heroExp")) throw Refusal(lacksMaterials, "too little experience");

  // Only what the hero could take is paid for. If 500 is offered and 120 is left over at the last
  // level, 380 is spent.
  const int64_t spent = offered - GiveExp(call, hero, offered);
  const Luck luck = DrawLuck(call);
  // The bonus comes on top and costs nothing: 380 spent with great luck gives another 380 * 50 /
  // 100 = 190. Whatever of it exceeds the last level is dropped, as the result isn't used.
  GiveExp(call, hero, spent * (luck.percent - 100) / 100);
  call.player().user.Raise("heroExp", -spent);
  call.reply["data"]["growthHero"] = {{"id", hero.id},        {"level", hero.level}, {"reqExp", hero.reqExp},
                                      {"hp", hero.hp},        {"atk", hero.atk},     {"spd", hero.spd},
                                      {"rateType", luck.name}};
  ReplyReinforced(call);
}

// ---- A tutor's levels

// What lies beyond the tutor's limit is lost.
void GiveExp(Call& call, Tutor& tutor, int64_t exp) {
  // Unlike a hero, a tutor keeps exp as progress within its level, and reqExp stays the full
  // requirement.
  tutor.exp += exp;
  // UpdateTutor runs before the first comparison and again after each level, so it is called at
  // least once even if no level is gained. TakeLevel depends on that when it passes 0.
  for (UpdateTutor(call, tutor); tutor.level < tutor.maxLevel && tutor.exp >= tutor.reqExp;
       UpdateTutor(call, tutor)) {
    tutor.exp -= tutor.reqExp;
    ++tutor.level;
  }
  if (tutor.level >= tutor.maxLevel) tutor.exp = 0;
}

// Measures against the master's maxLevel, the limit before any step, so tutors whose own limit has
// been raised still count. The stored figure is a record: it doesn't fall when such tutors are
// given away.
void CountTutorsAtTheirLimit(Call& call) {
  const int64_t count = std::ranges::count_if(call.player().Own<Inventory>().tutors, [&](const auto& entry) {
    return entry.second.level >= MasterOf(call, entry.second).Number("maxLevel");
  });
  Fields& portfolio = call.player().portfolio;
  portfolio.Set("levelMaxTutor", std::max(count, portfolio.Number("levelMaxTutor")));
}

void FeedRolls(Call& call) {
  Tutor& target = Target(call);
  Inventory& inventory = call.player().Own<Inventory>();
  int64_t count = 0, exp = 0;
  for (const std::string& pair : Split(call.parameters.Text("itemIds"), '|')) {
    const std::vector<int64_t> idAndAmount = ToNumbers(pair);
    const int64_t id = idAndAmount[0], amount = idAndAmount[1];
    const Fields* roll = call.lists.Find("rolls", "id", id);
    // Added up over all pairs before the check, so the most materials hold for the whole request
    // and not for each kind of roll.
    count += amount;
    if (!roll || amount <= 0 || count > mostMaterials)
      throw Refusal(lacksMaterials, "no such choice of rolls");
    const bool isOwnElement = roll->Number("element") == MasterOf(call, target).Number("element");
    // Multiplies before it divides, to keep the fraction. If the setting is 150, 3 rolls of 1000
    // exp give 4500 to a tutor of their element and 3000 to another.
    exp += amount * roll->Number("exp") * (isOwnElement ? call.settings.Number("raising.ownElement") : 100) /
           100;
    if (IsTest(call)) continue;
    // Not with `Charge`: soul rolls would stand in.
    constexpr int64_t rollType = 6;
    // Stock is taken pair by pair, so a roll that is named twice is checked against what the first
    // pair has left. A preview doesn't get here and may ask about rolls the player lacks.
    if (inventory.ItemAmount(rollType, id) < amount) throw Refusal(lacksMaterials, "too few rolls");
    inventory.AddItem(rollType, id, -amount);
  }

  // Each roll costs the reqCoin of the level at which the feeding starts, even if levels are
  // gained on the way: 4 rolls at 200 are 800 coins. It must be read before the card changes.
  const int64_t coins = count * target.reqCoin;
  const bool gains = count > 0 && target.level < target.maxLevel;
  Tutor after = target;
  GiveExp(call, after, exp);
  call.reply["data"]["growthTutor"] = {{"id", after.id},         {"level", after.level}, {"exp", after.exp},
                                       {"reqExp", after.reqExp}, {"useCoin", coins},     {"hp", after.hp},
                                       {"atk", after.atk},       {"spd", after.spd}};
  if (IsTest(call)) return;
  // Refused only now, so that a preview of a tutor at its limit, or of no rolls, still gets an
  // answer.
  if (!gains) throw Refusal(nothingToGain, "no level to gain");
  Charge(call.player(), {Reward::Coins, coins});
  target = after;
  CountTutorsAtTheirLimit(call);
  ReplyReinforced(call);
}

// ---- A tutor's skill

struct SkillLevel {
  int64_t exp = 0;   // to the next one; 0 at the last
  int64_t coin = 0;  // for each tutor that is fed
};

// The row for the tutor's rarity and present skill level. Without one, both numbers are 0, which
// the callers read as the last level.
SkillLevel SkillLevelOf(const Call& call, const Tutor& tutor) {
  for (const Fields& row :
       call.master.Where("tutorSkillExpSettings", "rarity", MasterOf(call, tutor).Text("rarity")))
    if (row.Number("level") == tutor.skillLevel) return {row.Number("exp"), row.Number("coin")};
  return {};
}

void GiveSkillExp(const Call& call, Tutor& tutor, int64_t exp) {
  tutor.skillExp += exp;
  int64_t need = SkillLevelOf(call, tutor).exp;
  // The need is looked up anew after each level, since it depends on skillLevel. With 140 to spend
  // and needs of 50 and then 80, two levels are gained and 10 remains. At the last level the
  // remainder is dropped.
  for (; need > 0 && tutor.skillExp >= need; need = SkillLevelOf(call, tutor).exp) {
    tutor.skillExp -= need;
    RaiseSkillLevel(call, tutor);
  }
  if (need == 0) tutor.skillExp = 0;
}

void FeedTutors(Call& call) {
  // A copy, for the commit as well; the owned card is overwritten only after the payment.
  Tutor after = Target(call, "targetTutorId");
  const std::vector<int64_t> ids = call.parameters.Numbers("tutorIds");
  // The target can't be among its own food, or it would be raised and given away in one request.
  if (std::ssize(ids) > mostMaterials || std::ranges::count(ids, after.id) > 0)
    throw Refusal(lacksMaterials, "no such choice of tutors");
  // Runs for previews too, so they refuse the same cards as the commit. It also makes sure that
  // the lookups below find each tutor.
  CheckGivable(call, ids);
  int64_t exp = 0;
  for (const int64_t id : ids) {
    const Fields& master = MasterOf(call, Owned(call.player().Own<Inventory>().tutors, id));
    exp += call.lists.Get("skillFood", "rarity", master.Text("rarity")).Number("exp");
  }

  const SkillLevel before = SkillLevelOf(call, after);
  // The price is that of the skill level before feeding, for each tutor fed: 3 tutors at 500 coins
  // cost 1500, whatever level is reached.
  const int64_t coins = std::ssize(ids) * before.coin;
  const bool gains = !ids.empty() && before.exp > 0;
  GiveSkillExp(call, after, exp);
  call.reply["data"]["growthTutorSkill"] = {{"id", after.id},
                                            {"skillExp", after.skillExp},
                                            {"skillLevel", after.skillLevel},
                                            {"rateType", "normal"},
                                            {"useCoin", coins},
                                            {"possibility", Truth(gains)},
                                            {"passiveSkillIds", after.passiveSkillIds}};
  if (IsTest(call)) return;
  if (!gains) throw Refusal(nothingToGain, "no skill level to gain");
  Charge(call.player(), {Reward::Coins, coins});
  Target(call, "targetTutorId") = after;
  // Takes one copy of each, or the card if there is no spare. The target isn't among them, so the
  // values just stored remain.
  GiveAwayTutors(call, ids);
  ReplyReinforced(call);
}

// ---- A tutor's limit

int64_t StepCount(const Call& call) {
  return std::ssize(call.lists.Rows("limitBreaks"));
}

// Steps can run out in two ways: all rows of limitBreaks are used, or the limit has reached
// fullMaxLevel. A tutor whose maxLevel equals its fullMaxLevel has none from the start.
bool HasStepLeft(const Call& call, const Tutor& tutor) {
  return tutor.step < StepCount(call) && tutor.maxLevel < MasterOf(call, tutor).Number("fullMaxLevel");
}

void TakeStep(const Call& call, Tutor& tutor) {
  if (!HasStepLeft(call, tutor)) throw Refusal(nothingToGain, "the last limit is reached");
  const Fields& master = MasterOf(call, tutor);
  const int64_t first = master.Number("maxLevel");
  // Reckoned from the first limit and not from the present one, so rounding doesn't add up. From
  // 60 to 80 in 3 steps, the limits are 66, 73 and 80; the last step lands on fullMaxLevel
  // exactly. The step is raised within the expression, before it is used.
  tutor.maxLevel = first + (master.Number("fullMaxLevel") - first) * ++tutor.step / StepCount(call);
}

// The books for levels and those for limits have the same ids. The lower rarities share one.
int64_t BookOf(const Call& call, const Tutor& tutor) {
  const Fields& master = MasterOf(call, tutor);
  // Rarities below 20 look for the book of 20. A book with element 0 suits every element, and the
  // first match is taken.
  for (const Fields& book :
       call.lists.Where("books", "rarity", std::max(master.Number("rarity"), commonBookRarity)))
    if (book.Number("element") == 0 || book.Number("element") == master.Number("element"))
      return book.Number("id");
  throw Refusal(nothingToGain, "no book is for this tutor");
}

void BreakLimit(Call& call) {
  Tutor& target = Target(call);
  const bool isPossible = HasStepLeft(call, target);
  // Capped at the last row, so that a preview of a finished tutor still finds a price: with 4 rows
  // and step 4, row 4 is shown and not a fifth.
  const Fields& price = call.lists.Get("limitBreaks", "step", std::min(target.step + 1, StepCount(call)));
  const Reward books{Reward::MaxLevelUpItem, price.Number("books"), BookOf(call, target)};
  const Reward coins{Reward::Coins, isPossible ? price.Number("coin") : 0};
  Tutor after = target;
  // A preview without a step left goes on with the card unchanged and answers that it isn't
  // possible. The commit goes into TakeStep, which refuses.
  if (isPossible || !IsTest(call)) TakeStep(call, after);
  call.reply["data"]["growthTutorLimitBreak"] = {
      {"id", Field(after.id)},           {"maxLevel", Field(after.maxLevel)},
      {"step", Field(after.step)},       {"maxStep", Field(StepCount(call))},
      {"useCoin", Field(coins.amount)},  {"possibility", Truth(isPossible)},
      {"itemId", Field(books.id)},       {"itemType", Field(limitBookType)},
      {"reqAmount", Field(books.amount)}};
  if (IsTest(call)) return;
  Charge(call.player(), coins);
  Charge(call.player(), books);
  target = after;
  ReplyReinforced(call);
}

// ---- One step or one level, for a book or for copies

void TakeLevel(Call& call, Tutor& tutor) {
  if (tutor.level >= tutor.maxLevel) throw Refusal(nothingToGain, "the limit is reached");
  ++tutor.level;
  // Gives no experience, but has the card updated for its new level, and clears its progress if
  // that level is the limit.
  GiveExp(call, tutor, 0);
  CountTutorsAtTheirLimit(call);
}

void ChargeBook(Call& call, const Tutor& tutor, Reward::Type type, const char* parameter) {
  const int64_t id = call.parameters.Number(parameter);
  // The request names the book, but BookOf decides. One check serves both types of book, as their
  // ids are the same.
  if (id != BookOf(call, tutor)) throw Refusal(lacksMaterials, "that book is not for this tutor");
  Charge(call.player(), {type, 1, id});
}

void ReplyTutor(Call& call, const Tutor& tutor) {
  call.reply["data"]["tutor"] = TutorRecord(tutor);
  ReplyReinforced(call);
}

void ReadLevelBook(Call& call) {
  Tutor& tutor = Target(call);
  if (MasterOf(call, tutor).Number("canUseLevelUpCard") == 0)
    throw Refusal(lacksMaterials, "it reads no books");
  // Works on the owned card itself, since this request has no preview.
  TakeLevel(call, tutor);
  ChargeBook(call, tutor, Reward::LevelUpItem, "levelUpId");
  ReplyTutor(call, tutor);
}

void ReadLimitBook(Call& call) {
  Tutor& tutor = Target(call);
  TakeStep(call, tutor);
  ChargeBook(call, tutor, Reward::MaxLevelUpItem, "maxLevelUpId");
  ReplyTutor(call, tutor);
}

void MergeCopies(Call& call) {
  Tutor& tutor = Target(call);
  // Must be read before the card is raised, because the requirement depends on its level. An
  // expType of 2 and a required of 3 make 6 copies.
  const int64_t copies = MasterOf(call, tutor).Number("expType") *
                         call.master.Get("tutorBaseExpSettings", "level", tutor.level).Number("required");
  // The copies go into the limit while it has a step left, and only then into single levels up to
  // that limit.
  if (HasStepLeft(call, tutor))
    TakeStep(call, tutor);
  else
    TakeLevel(call, tutor);
  // Only spare copies count. The card itself isn't one of them and always stays.
  if (tutor.copies < copies) throw Refusal(lacksMaterials, "too few copies");
  tutor.copies -= copies;
  ReplyTutor(call, tutor);
}

using enum Account;

const AddFeature raisingFeature({
    .name = "raising",
    .endpoints =
        {
            {"growth/hero", First, "heroId:id exp:int", RaiseHero},
            {"growth/tutor", First, "tutorId:id itemIds:pairs test?:flag", FeedRolls},
            {"growth/tutor_skill", First, "targetTutorId:id tutorIds:ids test?:flag", FeedTutors},
            {"growth/tutor_limit_break", First, "tutorId:id test?:flag", BreakLimit},
            {"v2/tutor/level_up", First, "tutorId:id levelUpId:int", ReadLevelBook},
            {"v2/tutor/max_level_up", First, "tutorId:id maxLevelUpId:int", ReadLimitBook},
            {"v2/tutor/upgrade", First, "tutorId:id", MergeCopies},
        },
});

}  // namespace
}  // namespace services
