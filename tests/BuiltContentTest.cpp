// What the game's code expects of the sample content.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "app/sound/SoundIds.h"
#include "engine/objects/EnumNames.h"
#include "engine/objects/Global.h"
#include "engine/platform/Audio.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Template.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthRecords.h"

namespace fs = std::filesystem;
using engine::Resources;

namespace {

struct BuiltContent : testing::Test {
  // Each test has a fixture of its own, so the globals are reset after every one of them, also
  // after one that failed.
  ~BuiltContent() override { engine::ResetGlobals(); }
};

TEST_F(BuiltContent, EveryTemplateNamesOnlyWhatIsThere) {
  for (const auto& file : fs::recursive_directory_iterator(Resources::Folder())) {
    if (file.path().extension() != engine::Template::Extension) continue;
    std::string errors;
    std::string path = fs::relative(file.path(), Resources::Folder());
    // The template that was read is dropped; only what `Read` wrote into `errors` counts. The path
    // is relative because `ReadFile` looks it up from the resource folder.
    engine::Template::Read(Resources::ReadFile(path).value(), &errors);
    EXPECT_EQ(errors, "") << path;
  }
}

TEST_F(BuiltContent, EverySoundIsThere) {
  // `count` brings both the enum, from which `Id` is taken, and the end of the loop, so a sound
  // added before `Count` is looked for without a change here.
  auto expectAll = [](const std::string& folder, auto count) {
    using Id = decltype(count);
    for (int i = 0; i < static_cast<int>(count); ++i)
      EXPECT_TRUE(Resources::Has<engine::AudioClip>(folder + EnumName(static_cast<Id>(i)))) << folder << i;
  };
  expectAll("SE/", SfxId::Count);
  expectAll("VO/", VoiceOver::Count);
}

TEST_F(BuiltContent, EveryCampaignDescribesItselfInWords) {
  Common::Locale::Setup("JA");
  std::vector<std::string> effects{"4|1", "25|5", "26|9"};
  // Every result is joined with every prefix, such as `1|EN,5`: 14 results and 6 prefixes make 84
  // effects.
  for (const char* result : {"EN,5", "EN,-5", "SCORE,5", "SCORE,-5", "AB,3,5", "AB,1,-5", "EXP,4,5",
                             "EXP,1,-5", "GIRL,1", "GIRL,0", "STATUS,1", "REC", "FLAG,1", "RESTENERY,-5"})
    for (const char* when : {"1|", "2|", "3|", "21|", "22|", "23|"})
      effects.push_back(when + std::string(result));
  for (int element = 1; element <= 6; ++element) effects.push_back("5|" + std::to_string(element) + ",50");
  for (int bonus = 1; bonus < int(Game::Growth::CardLevelBonusType::Count); ++bonus)
    effects.push_back("24|" + std::to_string(bonus) + ",5");
  for (const std::string& effect : effects)
    for (const char* affected : {"1|", "2|", "3|1", "4|1", "4|2", "4|3"}) {
      // With `3|1` affected and the effect `4|1` the record is `1|0|3|1|4|1|0|0|0`. Those affected
      // that end in a bar, like `1|`, leave their second field empty, but the count of fields
      // stays the same.
      const std::string record = "1|0|" + std::string(affected) + "|" + effect + "|0|0|0";
      const std::string text = Growth::GrowthEventBonusInfo::FromJson(record, '|')->GetDetailString();
      EXPECT_EQ(text.find_first_of("_@"), std::string::npos) << record << ": " << text;
      EXPECT_NE(text, "") << record;
    }
}

}  // namespace
