// Rewards for a hero who meets some conditions, and who leaves the player for them.
#include <algorithm>

#include "cards/GivingAway.h"
#include "cards/Marks.h"
#include "cards/Teams.h"
#include "missions/Missions.h"

namespace services {
namespace {

constexpr int cannotOffer = 411;
constexpr int64_t noGender = 3;

// The position is the number with which a condition's text begins: Tier is 1 and Skill is 7.
// Another order would change what the stored conditions ask for.
enum class Condition { None, Tier, Atk, Spd, Hp, Element, Gender, Skill };

struct Offers {
  static constexpr const char* storedAs = "heroOffers";

  std::map<int64_t, int64_t> coolDownEnds;  // of all that were ever taken
  STORED(coolDownEnds)
};

// None is away for longer than it takes.
std::map<int64_t, int64_t>& CoolDownEnds(Call& call) {
  // Cuts each stored end to at most one cool-down from now: with an end of 1000, a cool-down of
  // 100 and a time of 400, it becomes 500. Ends of offers that are no longer listed stay as they
  // are.
  auto& ends = call.player().Own<Offers>().coolDownEnds;
  for (auto& [id, end] : ends) {
    if (const Fields* offer = call.lists.Find("offerMissions", "id", id))
      end = std::min(end, call.now + offer->Number("coolDown"));
  }
  return ends;
}

// That of its first skill.
int64_t ElementOf(const Call& call, const Hero& hero) {
  const Fields* skill = call.master.Find("activeSkills", "id", ToNumber(hero.activeSkillIds));
  return skill ? skill->Number("element") : 0;
}

int64_t GenderOf(const Call& call, const Hero& hero) {
  const Fields* card = call.master.Find("tutors", "id", hero.monsterId);
  // A hero without a row among the tutors meets a gender condition only if it asks for `noGender`.
  return card ? card->Number("gender") : noGender;
}

// A condition reads "type#values#title", with "+" between its values.
bool Meets(const Call& call, const Hero& hero, const std::string& condition) {
  const std::vector<std::string> fields = Split(condition, '#');
  const std::vector<int64_t> values = ToNumbers(fields.at(1), '+');
  // "1#5#title" asks for tier 5 or higher, and "7#101+102#title" for at least one of the two
  // passive skills. The other kinds look only at the first value.
  switch (static_cast<Condition>(ToNumber(fields[0]))) {
    case Condition::None:
      return true;
    case Condition::Tier:
      return hero.tier >= values.at(0);
    case Condition::Atk:
      return hero.atk >= values.at(0);
    case Condition::Spd:
      return hero.spd >= values.at(0);
    case Condition::Hp:
      return hero.hp >= values.at(0);
    case Condition::Element:
      return ElementOf(call, hero) == values.at(0);
    case Condition::Gender:
      return GenderOf(call, hero) == values.at(0);
    case Condition::Skill:
      return std::ranges::any_of(ToNumbers(hero.passiveSkillIds),
                                 [&](int64_t skill) { return std::ranges::count(values, skill) > 0; });
  }
  // An unknown type is never met, so an offer with one can't be claimed.
  return false;
}

const Fields& AskedOffer(Call& call) {
  const Fields* offer = call.lists.Find("offerMissions", "id", call.parameters.Number("offerMissionId"));
  if (!offer) throw Refusal(cannotOffer, "no such offer");
  if (!IsOpen(call.lists.Get("offerGroups", "id", offer->Text("group")), call.now)) {
    throw Refusal(missionHasEnded, "the offer has ended");
  }
  const auto& ends = CoolDownEnds(call);
  const auto taken = ends.find(offer->Number("id"));
  // A one-time offer is refused as soon as it has an entry, whatever its end, so entries must
  // outlast their cool-downs. Other offers can be taken again from the very second of the end.
  if (taken != ends.end() && (offer->Number("isOneTime") || call.now < taken->second)) {
    throw Refusal(cannotOffer, "the offer was taken");
  }
  return *offer;
}

void AddOffers(Call& call, Json& data) {
  const auto& ends = CoolDownEnds(call);
  Json& records = data["offerMissions"] = Json::array();
  // A copy, because the "coolDownEnd" set below is this player's own and must not get into the
  // lists.
  for (Fields offer : call.lists.Rows("offerMissions")) {
    if (const auto taken = ends.find(offer.Number("id")); taken != ends.end()) {
      if (offer.Number("isOneTime")) continue;
      if (call.now < taken->second) offer.Set("coolDownEnd", taken->second);
    }
    records.push_back(RowRecord(offer, call.now));
  }
}

void ClaimOffer(Call& call) {
  Player& player = call.player();
  const Fields& offer = AskedOffer(call);
  const auto& heroes = player.Own<Inventory>().heroes;
  const int64_t heroId = call.parameters.Number("heroId");
  // Whether the player has the hero is asked first, as `heroes.at` below needs it. His last hero,
  // a captain and one among the `heroIcons` have to stay.
  if (!heroes.contains(heroId) || heroes.size() == 1 || IsCaptain(player, heroId) ||
      player.Own<Marks>().heroIcons.contains(heroId)) {
    throw Refusal(cannotOffer, "the hero can't leave");
  }
  for (const std::string& condition : Split(offer.Text("conditions"), ',')) {
    if (!Meets(call, heroes.at(heroId), condition)) throw Refusal(cannotOffer, "not met: " + condition);
  }
  // Everything that can refuse the claim comes before this, while the hero is still there to be
  // measured. From here on the player's belongings change.
  GiveAwayHeroes(call, {heroId});
  CoolDownEnds(call)[offer.Number("id")] = call.now + offer.Number("coolDown");

  Json data;
  for (const std::string& text : Split(offer.Text("rewards"), ',')) {
    // Commas part the rewards from each other, so the parts of one are joined by "#":
    // "1#50#0,2#10#7" gives "1,50,0" and then "2,10,7".
    const Reward reward = ReadReward(Replace(text, "#", ","));
    Receive(call, player, reward);
    ListReward(data["reward"], player, reward);
  }
  // Follows the new cool-down, so that the list shows its end, or leaves out a one-time offer just
  // taken.
  AddOffers(call, data);
  call.reply["data"] = std::move(data);
  ReplyBelongings(call);
}

const AddFeature offersFeature({
    .name = "hero offers",
    .endpoints = {{"mission/offer/claim", Account::First, "heroId:id offerMissionId:int", ClaimOffer}},
});

}  // namespace

void ListOffers(Call& call, Json& data) {
  data["offerGroups"] = RowRecords(call.lists.Rows("offerGroups"), call.now);
  AddOffers(call, data);
}

}  // namespace services
