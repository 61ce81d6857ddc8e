/*
 * Builds the text of a large login reply and times three steps on it: reading the JSON, applying
 * the result to the game's data, and listing the player's cards. Each bench reads the text for
 * itself, so none depends on another having run. Applying is held against reading as a ratio, so
 * its limit doesn't hang on the speed of the machine. The two benches that apply the data stop the
 * engine when they are done.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "data/account/AccountReplies.h"
#include "data/account/LoginData.h"
#include "data/player/UserProfileController.h"
#include "engine/formats/Json.h"
#include "engine/platform/Log.h"
#include "engine/scene/Engine.h"

namespace {

// A player who has played for years: 999 tutors, 100 heroes, 2,000 skills, 500 floors.
std::string LoginText() {
  // Makes a JSON array of strings and hands each record its number twice, as text for the ID and
  // as an integer to calculate with. `join(2, passive)` gives ["1|5|0|10|5|||0","2|5|0|10|5|||0"].
  // Records are put between quotes as they are, so they must not contain a quote or a backslash.
  auto join = [](int count, auto record) {
    std::string list = "[";
    for (int i = 1; i <= count; ++i) list += (i > 1 ? ",\"" : "\"") + record(std::to_string(i), i) + "\"";
    return list + "]";
  };
  auto skill = [](const std::string& id, int) {
    return id + "|6|" +
           "2|10|10|60,1,3,100|60,1,3,110|60,1,3,120|60,1,3,130|60,1,3,140|60,1,3,150|60,1,3,160|60,1,3,170|"
           "60,1,3,180|60,1,3,190|4";
  };
  auto passive = [](const std::string& id, int) { return id + "|5|0|10|5|||0"; };
  // Element and rarity go round with the number, so that a filter finds some cards and leaves
  // others: 7 gives element 7 % 5 + 1 = 3 and rarity 7 % 4 * 10 + 10 = 40.
  auto master = [](const std::string& id, int i) {
    std::string element = std::to_string(i % 5 + 1), rarity = std::to_string(i % 4 * 10 + 10);
    return id + "|1|" + id + "|1|2|" + rarity + "|" + element + "|" + id + "|50|2|100|10|500|80|60|1|" + id +
           "|" + id + "|100|200|0|1||" + std::to_string(i % 4 + 1) + "|0|0|1|60|5|3|9";
  };
  // The remainders keep neighbours from simply rising with their ID: i * 31 % 700 is 682 for 22,
  // but 13 for 23.
  auto tutor = [](const std::string& id, int i) {
    return id + "|3|" + std::to_string(i % 50 + 1) + "|" +
           std::to_string(1'600'000'000 + i * 7919 % 50'000'000) + "|50|500|" + std::to_string(i * 31 % 700) +
           "|60|0|0|0|0|3|" + id + "|0|" + id + "|" + id;
  };
  auto hero = [](const std::string& id, int i) {
    return id + "|4001|ルカ|3|250|900|80|70|2|1|2,3|1,5|2,5|3,5|4,5|5,5|" +
           std::to_string(1'600'000'000 + i) + "|1200|5|30|2|1";
  };
  auto floor = [](const std::string& id, int i) {
    return id + "|" + std::to_string(i % 10 + 1) +
           "|2|森|1|3|3|1,2|0|3|1|0|0|1.5,1.2,1||2,1,|1|0|50|7,8|1|2|0|50";
  };
  auto zone = [](const std::string& id, int) { return id + "|2|0|0|0|0|0|5|7#0.5,11#0.3|祭|20,1,18|0|0|0"; };
  // Owned tutors and the tutors under "data" are both counted to 999, so their IDs cover the same
  // range. The two lists of skills together make the 2,000.
  return R"({"respond": 1, "user": {"uid": "7", "name": "Ann", "heroTeamList": "1,2,3|4,5,6", "tutorTeamList": "1,2,3,4,5"},)"
         R"("tutorInventory": )" +
         join(999, tutor) + R"(, "heroInventory": )" + join(100, hero) + R"(, "data": {"tutors": )" +
         join(999, master) + R"(, "activeSkills": )" + join(1000, skill) + R"(, "passiveSkills": )" +
         join(1000, passive) + R"(, "zones": )" + join(10, zone) + R"(, "floors": )" + join(500, floor) +
         "}}";
}

void ReadLogin(benchmark::State& state) {
  std::string text = LoginText();
  for (auto _ : state) {
    // New in each iteration, so that nothing is left from the reading before. Making and
    // destroying it is part of the time.
    Server::Json::LoginJson login;
    if (!engine::ReadJson(text, &login)) state.SkipWithError("the reply can't be read");
  }
}

// Takes at most 3 times as long as reading its text.
void ApplyLogin(benchmark::State& state) {
  Server::Json::LoginJson login;
  // Read once before the loop, so that only the applying is timed.
  engine::ReadJson(LoginText(), &login);
  for (auto _ : state) ApplyLoginData(login, true);
  engine::Engine::Stop();
}
BENCHMARK(ReadLogin)->Unit(benchmark::kMillisecond);
BENCHMARK(ApplyLogin)->Unit(benchmark::kMillisecond);

// A list of 999 cards follows each tap on its sort order: below a millisecond.
void FilterAndSortCards(benchmark::State& state) {
  Server::Json::LoginJson login;
  engine::ReadJson(LoginText(), &login);
  ApplyLoginData(login, true);
  const auto& inventory = UserProfileController::GetInstance()->localProfile()->inventory;
  // The inventory stays the same throughout, so each iteration filters and sorts the same cards.
  // The result goes to `DoNotOptimize`, as nothing else uses it.
  for (auto _ : state)
    benchmark::DoNotOptimize(
        inventory.tutorInventory.GetSortedItems(Game::Order::AtkDesending, ~Game::Filter::Fire));
  engine::Engine::Stop();
}
BENCHMARK(FilterAndSortCards)->Unit(benchmark::kMicrosecond);

const Figure figures[] = {
    Figure({.what = "applying a large login against reading its JSON",
            .bench = "ApplyLogin",
            .against = "ReadLogin",
            .atMost = 3}),
    Figure({.what = "filtering and sorting 999 cards", .bench = "FilterAndSortCards", .atMost = 1}),
};

}  // namespace
