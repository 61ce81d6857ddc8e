// The tutors' own stories. They open with the highest level that a tutor's card has ever had.
#include <algorithm>

#include "cards/Cards.h"

namespace services {
namespace {

struct StoryLevels {
  static constexpr const char* storedAs = "stories";
  std::map<int64_t, int64_t> ofTutor;
  STORED(ofTutor)
};

// Cards that have gone keep their level.
std::map<int64_t, int64_t> LevelsOf(Player& player) {
  std::map<int64_t, int64_t> levels = player.Own<StoryLevels>().ofTutor;
  for (const auto& [id, tutor] : player.Own<Inventory>().tutors)
    levels[id] = std::max(levels[id], tutor.level);
  return levels;
}

// Before each request, which may give a card away.
void KeepLevels(Call& call) {
  call.player().Own<StoryLevels>().ofTutor = LevelsOf(call.player());
}

void AddStories(Call& call, Json& userData) {
  Json& progress = userData["characterStoryProgress"] = Json::array();
  for (const auto& [id, level] : LevelsOf(call.player())) progress.push_back(Record({id, level}));
}

// Open and closed rows look alike, so the title tells.
void ListStories(Call& call) {
  const int64_t tutor = call.parameters.Number("tutorId"), reached = LevelsOf(call.player())[tutor];
  std::vector<Fields> stories = call.lists.Where("characterStories", "tutor", tutor);
  std::ranges::stable_sort(stories, {}, [](const Fields& story) { return story.Number("level"); });
  Json& list = call.reply["data"]["characterStory"] = Json::array();
  for (const Fields& story : stories) {
    const int64_t script = story.Number("script"), level = story.Number("level");
    const bool isOpen = reached >= level;
    const std::string title = isOpen ? story.Text("title") : "？？？ Lv." + std::to_string(level);
    list.push_back(Record({script, title, tutor, "", 0, script, level, "", isOpen ? 1 : 0}));
  }
}

const AddFeature storiesFeature({
    .name = "stories",
    .endpoints = {{"tutor/story_list", Account::Last, "tutorId:int", ListStories}},
    .onRequest = KeepLevels,
    .addToUserData = AddStories,
});

}  // namespace
}  // namespace services
