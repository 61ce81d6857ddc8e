#include "cards/Cards.h"

#include <algorithm>

namespace services {
namespace {

constexpr const char* tutorColumns =
    "id copies level created maxLevel hp atk spd exp reqExp reqCoin skillExp skillLevel monsterId step "
    "activeSkillIds passiveSkillIds";
constexpr const char* heroColumns =
    "id monsterId name tier coins hp atk spd skillLevel activeSkillIds passiveSkillIds tutor1 tutor2 tutor3 "
    "tutor4 tutor5 created score level reqExp role expId";
constexpr const char* growingValues[] = {"hp", "atk", "spd"};
constexpr const char* tutorTarget = "1";
constexpr const char* heroTarget = "2";
constexpr int64_t coinsPerLevel = 20;

// What a card of this level has: the values of its first level and what each further one added.
void Grow(Json& card, const Json& first, const char* target, const std::string& role, const Tables& master) {
  const int64_t level = ToNumber(card["level"]);
  for (const char* name : growingValues) {
    int64_t value = ToNumber(first.at(name));
    for (const Json& row : master.Rows("growthCard")) {
      if (row["target"] != target || row["role"] != role) continue;
      const int64_t steps = std::min(level - 1, ToNumber(row["toLevel"])) - ToNumber(row["fromLevel"]) + 1;
      value += std::max<int64_t>(0, steps) * ToNumber(row[name]);
    }
    card[name] = std::to_string(value);
  }
  card["reqExp"] = "0";
  for (const Json& row : master.Rows("heroExpSettings")) {
    if (row["type"] == "1" && row["level"] == card["level"]) {
      card["reqExp"] = std::to_string(ToNumber(row["exp"]) - ToNumber(card.value("exp", "")));
    }
  }
}

}  // namespace

void AddTutor(Player& player, const std::string& monster, int64_t copies, const Tables& master, int64_t now) {
  Json& tutors = player.data["tutors"];
  if (tutors.contains(monster)) {
    tutors[monster]["copies"] = std::to_string(ToNumber(tutors[monster]["copies"]) + copies);
    return;
  }
  const Json& card = master.Find("tutors", "id", monster);
  if (card.empty()) throw std::runtime_error("no tutor " + monster);
  Json& tutor = tutors[monster] = {{"id", monster},
                                   {"monsterId", monster},
                                   {"copies", std::to_string(copies - 1)},
                                   {"level", "1"},
                                   {"created", std::to_string(now)},
                                   {"maxLevel", card["maxLevel"]},
                                   {"exp", "0"},
                                   {"skillExp", "0"},
                                   {"skillLevel", "1"},
                                   {"step", "0"},
                                   {"activeSkillIds", card["activeSkillIds"]},
                                   {"passiveSkillIds", card["passiveSkillIds"]}};
  UpdateTutor(tutor, master);
}

std::string AddHero(Player& player, const std::string& monster, const Tables& master, int64_t now) {
  const Json& card = master.Find("heros", "monster", monster);
  if (card.empty()) throw std::runtime_error("no hero " + monster);
  Json& heroes = player.data["heroes"];
  int64_t last = 0;
  for (const auto& [id, hero] : heroes.items()) last = std::max(last, ToNumber(id));
  const std::string id = std::to_string(last + 1);
  Json& hero = heroes[id] = {{"id", id},
                             {"monsterId", monster},
                             {"name", card["name"]},
                             {"tier", "1"},
                             {"coins", "0"},
                             {"skillLevel", "1"},
                             {"activeSkillIds", card["activeSkillIds"]},
                             {"passiveSkillIds", card["passiveSkillIds"]},
                             {"created", std::to_string(now)},
                             {"score", "0"},
                             {"level", "1"},
                             {"exp", "0"},
                             {"role", "1"},
                             {"expId", "1"}};
  UpdateHero(hero, master);
  return id;
}

int64_t ItemAmount(const Player& player, const std::string& type, const std::string& id) {
  const Json& items = player.data["items"];
  const auto item = items.find(type + ":" + id);
  return item == items.end() ? 0 : ToNumber((*item)["amount"]);
}

void AddItem(Player& player, const std::string& type, const std::string& id, int64_t amount) {
  player.data["items"][type + ":" + id] = {
      {"id", id}, {"type", type}, {"amount", std::to_string(ItemAmount(player, type, id) + amount)}};
}

void UpdateTutor(Json& tutor, const Tables& master) {
  const Json& card = master.Find("tutors", "id", tutor["monsterId"]);
  Grow(tutor, card, tutorTarget, card["role"], master);
  tutor["reqCoin"] = std::to_string(coinsPerLevel * ToNumber(tutor["level"]));
}

void UpdateHero(Json& hero, const Tables& master) {
  Grow(hero, master.Find("heros", "monster", hero["monsterId"]), heroTarget, "1", master);
}

std::string TutorRecord(const Json& tutor) {
  return Record(tutor, tutorColumns);
}
std::string HeroRecord(const Json& hero) {
  return Record(hero, heroColumns);
}
std::string ItemRecord(const Json& item) {
  return Record(item, "id type amount");
}

Json Inventory(const Json& cards, std::string (*record)(const Json&)) {
  Json records = Json::array();
  for (const auto& [id, card] : cards.items()) records.push_back(record(card));
  return records;
}

}  // namespace services
