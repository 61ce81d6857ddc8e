// The runs in which heroes are raised. The game plays them; here they are paid for, and turned into cards.
#include "growth/Growth.h"

#include <algorithm>
#include <set>

#include "cards/Cards.h"
#include "core/Crypto.h"
#include "missions/Deeds.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

constexpr int notAllowed = 702, noSuchRun = 704;  // after the second, the game deletes its run
// This story costs no tickets, brings no coins and counts as no deed.
constexpr int64_t tutorialStory = 999;
constexpr size_t teamSize = 5, mostItems = 2;
constexpr int64_t maxAbility = 99'999;

// The tutors are copies, so what happens to the cards during the run doesn't change what the hero
// is checked against. `paid` is kept so that a run that was given up can be refunded exactly.
struct Run {
  std::string hash;
  int64_t storyId = 0;
  std::vector<Tutor> tutors;  // as they were at the entry
  std::vector<Reward> paid;
  STORED(hash, storyId, tutors, paid)
};

struct Runs {
  static constexpr const char* storedAs = "growth";

  std::optional<Run> open;
  // A game that was killed before it heard of its hero asks again.
  std::string lastHash;
  // A copy of its own, so the repeated reply doesn't depend on what has become of the hero in the
  // inventory.
  Hero lastHero;
  std::map<int64_t, int64_t> completed;  // how often each story was
  STORED(open, lastHash, lastHero, completed)
};

void Require(bool condition, const std::string& otherwise) {
  if (!condition) throw Refusal(notAllowed, otherwise);
}

// A set keeps equal ids once: {3, 3, 5} shrinks from three to two.
bool HasDoubles(const std::vector<int64_t>& ids) {
  return std::set(ids.begin(), ids.end()).size() != ids.size();
}

// ---- Into a run

// The levels that the request names don't count.
std::vector<Tutor> AskedTutors(Call& call) {
  const std::vector<std::string> slots = Split(call.parameters.Text("team"), '|');
  std::vector<int64_t> ids(slots.size());
  std::ranges::transform(slots, ids.begin(), ToNumber);
  // A 0 is an empty slot. These go before the search for doubles, or two empty slots would count
  // as the same card twice. The ids 7, 0, 9, 0, 0 are a valid team of two, while the number of
  // slots itself must still be five.
  std::erase(ids, 0);
  Require(slots.size() == teamSize && !ids.empty() && !HasDoubles(ids), "that is no team");
  const std::map<int64_t, Tutor>& owned = call.player().Own<Inventory>().tutors;
  std::vector<Tutor> tutors;
  for (const int64_t id : ids) {
    Require(owned.contains(id), "card " + std::to_string(id) + " is not owned");
    // Taken from the inventory, so level and skills are those that the player really has.
    tutors.push_back(owned.at(id));
  }
  return tutors;
}

// Only adds up what is due; `EnterRun` does the charging. As no item may be named twice, each
// costs exactly one piece.
std::vector<Reward> PriceOf(const Call& call, int64_t storyId) {
  const std::vector<int64_t> items = call.parameters.Numbers("usedItems");
  Require(items.size() <= mostItems && !HasDoubles(items), "too many items");
  std::vector<Reward> price;
  if (storyId != tutorialStory)
    price.push_back({Reward::Tickets, call.settings.Number("settings.growthEnterFloorTicket")});
  for (const int64_t item : items) price.push_back({Reward::GrowthItem, 1, item});
  return price;
}

// "open run|last one|tickets|items": the game finishes no other run, and counts on what the open one has
// cost.
void TellRuns(Call& call, Json& reply) {
  const Runs& runs = call.player().Own<Runs>();
  int64_t tickets = 0;
  std::vector<int64_t> items;
  // Without an open run the loop has nothing to go over, and the record shows 0 tickets and no
  // items.
  for (const Reward& paid : runs.open ? runs.open->paid : std::vector<Reward>()) {
    if (paid.type == Reward::Tickets) tickets += paid.amount;
    if (paid.type == Reward::GrowthItem) items.push_back(paid.id);
  }
  reply["raisingRuns"] = Record({runs.open ? runs.open->hash : "", runs.lastHash, tickets, Join(items, ',')});
}

void EnterRun(Call& call) {
  Player& player = call.player();
  const int64_t storyId = call.parameters.Number("storyId");
  const Fields* story = call.master.Find("growthStories", "id", storyId);
  // The result is dropped, because the hero gets the name that comes with its completion.
  CheckedName(call.parameters.Text("heroName"));
  // A closed story can still be entered while the player's VIP time lasts. An unknown story is
  // refused in any case.
  Require(story && (IsOpen(*story, call.now) || player.user.Number("vipExpiredTime") > call.now),
          "the story is closed");
  // Checked before anything is paid, for at the end of the run the hero is added without another
  // look at the room.
  Require(HasRoomFor(player, {Reward::HeroCard, 1}), "no room for a hero");

  // A run that is still open was given up, or the game never heard of it.
  std::optional<Run>& open = player.Own<Runs>().open;
  // The refund comes before the new price is charged, so that the tickets and items of the old run
  // can pay for the new one. If a later step throws, the refund isn't saved either.
  if (open)
    for (const Reward& paid : open->paid) Receive(call, player, paid);
  // The new hash replaces that of the abandoned run, which can't be completed any more.
  open = Run{Hex(Random(16)), storyId, AskedTutors(call), PriceOf(call, storyId)};
  for (const Reward& price : open->paid) Charge(player, price);

  ReplyBelongings(call);
  TellRuns(call, call.reply);
  call.reply["data"] = {{"story", RowRecord(*story, call.now)}, {"storyHash", open->hash}};
}

// ---- What a hero is worth

int64_t ScoreOf(const Call& call, const Hero& hero) {
  // With weights of 2 for HP, 1 for ATK, 1 for SPEED and 3 for skills, a hero of 100, 50 and 30
  // with one skill of 10 points scores 200 + 50 + 30 + 30 = 310.
  auto weight = [&](const char* of) { return call.settings.Number(std::string("growth.score.") + of); };
  int64_t score = hero.hp * weight("hp") + hero.atk * weight("atk") + hero.spd * weight("spd");
  for (const int64_t skill : ToNumbers(hero.passiveSkillIds))
    score += call.master.Get("passiveSkills", "id", skill).Number("point") * weight("skill");
  return score;
}

// Finds the first tier that is out of reach and goes one back, so the rows must be sorted by
// rising score. With tiers at 0, 100 and 300, a score of 150 stops at 300 and yields the tier of
// 100. The search begins at the second row, so a score below all tiers still gets the first.
const Fields& TierOf(const Call& call, int64_t score) {
  const std::vector<Fields>& tiers = call.lists.Rows("heroTiers");
  return *std::prev(std::partition_point(tiers.begin() + 1, tiers.end(),
                                         [=](const Fields& tier) { return tier.Number("score") <= score; }));
}

// Between tiers at 100 and 300, a score of 150 gives 50 * 100 / 200 = 25. The multiplication comes
// first, as integer division would otherwise give 0. Neighbouring tiers need different scores. The
// highest tier has no next one and shows 99.
int64_t PercentToNextTier(const Call& call, int64_t score) {
  const Fields& tier = TierOf(call, score);
  const Fields* next = call.lists.Find("heroTiers", "tier", tier.Number("tier") + 1);
  return next ? (score - tier.Number("score")) * 100 / (next->Number("score") - tier.Number("score")) : 99;
}

// ---- Out of a run

int64_t NumberUpTo(const std::string& text, int64_t most) {
  // The number is written out again and compared with the text, so that only its plain spelling
  // passes: "007" and "+7" are refused although they mean 7.
  const int64_t number = ToNumber(text);
  Require(text == std::to_string(number) && number >= 1 && number <= most, "a value is out of range");
  return number;
}

// "look|HP|ATK|SPEED|skill level|active skill|passive skills"
Hero ReportedHero(const Call& call, const Run& run) {
  enum { Look, Hp, Atk, Spd, SkillLevel, ActiveSkill, PassiveSkills, FieldCount };
  const std::string& report = call.parameters.Text("heroData");
  // Seven fields have six separators between them. The resize keeps every index below valid,
  // whatever `Split` makes of empty fields at the end.
  Require(std::ranges::count(report, '|') == FieldCount - 1, "that is no hero");
  std::vector<std::string> fields = Split(report, '|');
  fields.resize(FieldCount);

  Require(
      call.master.Find("heros", "monster", fields[Look]) || call.master.Find("tutors", "image", fields[Look]),
      "no such look");
  const Fields* skill = call.master.Find("activeSkills", "id", fields[ActiveSkill]);
  auto hasSkill = [&](const Tutor& tutor) {
    return std::ranges::count(ToNumbers(tutor.activeSkillIds), skill->Number("id")) > 0;
  };
  // The test of `skill` must come first, because `hasSkill` uses the pointer. The tutors are those
  // of the entry, not those that the player has now.
  Require(skill && std::ranges::any_of(run.tutors, hasSkill), "no tutor has that skill");
  std::vector<std::string> passiveSkills;
  for (const std::string& id : Split(fields[PassiveSkills], ',')) {
    Require(call.master.Find("passiveSkills", "id", id) != nullptr, "no such skill");
    // Doubles are dropped without an error, so that "4,9,4" becomes "4,9" and no skill adds to the
    // score twice.
    if (std::ranges::count(passiveSkills, id) == 0) passiveSkills.push_back(id);
  }

  Hero hero;
  hero.monsterId = ToNumber(fields[Look]);
  hero.hp = NumberUpTo(fields[Hp], maxAbility);
  hero.atk = NumberUpTo(fields[Atk], maxAbility);
  hero.spd = NumberUpTo(fields[Spd], maxAbility);
  // The limit comes from the skill itself, not from a constant as with the abilities.
  hero.skillLevel = NumberUpTo(fields[SkillLevel], skill->Number("maxLevel"));
  hero.activeSkillIds = fields[ActiveSkill];
  hero.passiveSkillIds = Join(passiveSkills, ',');
  return hero;
}

// Also where the inventory has become full meanwhile.
Hero& AddRaisedHero(Call& call, const Run& run) {
  Hero hero = ReportedHero(call, run);
  Inventory& inventory = call.player().Own<Inventory>();
  hero.id = ++inventory.lastHeroId;
  hero.name = CheckedName(call.parameters.Text("heroName"));
  hero.created = call.now;
  hero.reqExp = ExpOfHeroLevel(call, hero);
  for (const Tutor& tutor : run.tutors) hero.tutors.push_back(Record({tutor.id, tutor.level}, ','));
  // Needs the abilities and passive skills from the report. Tier and coins follow from the score,
  // so nothing that the game says about them is used.
  hero.score = ScoreOf(call, hero);
  const Fields& tier = TierOf(call, hero.score);
  hero.tier = tier.Number("tier");
  hero.coins = run.storyId == tutorialStory ? 0 : tier.Number("coins");
  return inventory.heroes[hero.id] = hero;
}

void CountRun(Call& call, const Run& run, const Hero& hero) {
  Fields& portfolio = call.player().portfolio;
  const std::vector<int64_t> partners = ToNumbers(call.parameters.Text("dated"), '|');
  portfolio.Set("maxHeroScore", std::max(portfolio.Number("maxHeroScore"), hero.score));
  // Goes through the tutors of the run, so partners who weren't in the team are ignored. The
  // request names partners by `monsterId`, while the portfolio counts them by the id of the card.
  for (const Tutor& tutor : run.tutors) {
    CountCard(portfolio, "heroCount", tutor.id);
    if (std::ranges::count(partners, tutor.monsterId) == 0) continue;
    CountCard(portfolio, "growthGirlFriend", tutor.id);
    portfolio.Raise("totalGrowthGirlFd", 1);
  }
  // The tutorial is counted here as well, though it is no deed.
  ++call.player().Own<Runs>().completed[run.storyId];
  if (run.storyId != tutorialStory) CountDeed(call, call.player(), Deed::RaisedHero, run.storyId);
}

void CompleteRun(Call& call) {
  Runs& runs = call.player().Own<Runs>();
  const std::string& hash = call.parameters.Text("storyHash");
  // Only the first request with this hash makes a hero. A repeated one skips the block, since the
  // run is closed, and gets the same reply from `lastHash` and `lastHero`.
  if (runs.open && runs.open->hash == hash) {
    runs.lastHero = AddRaisedHero(call, *runs.open);
    runs.lastHash = hash;
    CountRun(call, *runs.open, runs.lastHero);
    // Must come last, as `CountRun` still reads the run that is destroyed here.
    runs.open.reset();
  }
  // Before the first hero `lastHash` is empty, so an empty hash would match it and be answered
  // with a hero that doesn't exist.
  if (hash.empty() || hash != runs.lastHash) throw Refusal(noSuchRun, "no such run");

  ReplyBelongings(call);
  TellRuns(call, call.reply);
  call.ReplyUserData();
  call.reply["data"] = {{"hero", HeroRecord(runs.lastHero)},
                        {"tierPercentage", Field(PercentToNextTier(call, runs.lastHero.score))}};
}

void AddRuns(Call& call, Json& userData) {
  Json& stories = userData["completedStory"] = Json::array();
  for (const auto& [storyId, count] : call.player().Own<Runs>().completed)
    stories.push_back(Record({storyId, count}));
}

using enum Account;

// `TellRuns` also runs at login, so a game that was restarted learns which run is open and what it
// has cost.
const AddFeature growthFeature({
    .name = "growth",
    .endpoints =
        {
            {"growth/enter", First, "storyId:int heroName:text usedItems:ids team:pairs", EnterRun},
            {"growth/complete", First,
             "storyId:int storyHash:text heroData:text eventData:report dated:text challenge:text "
             "heroName:text",
             CompleteRun},
        },
    .addToLogin = TellRuns,
    .addToUserData = AddRuns,
});

}  // namespace

std::string OpenRunOf(Player& player) {
  const std::optional<Run>& open = player.Own<Runs>().open;
  return open ? open->hash : "";
}

}  // namespace services
