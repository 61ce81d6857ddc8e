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

namespace fs = std::filesystem;
using engine::Resources;

namespace {

struct BuiltContent : testing::Test {
  ~BuiltContent() override { engine::ResetGlobals(); }
};

TEST_F(BuiltContent, EveryTemplateNamesOnlyWhatIsThere) {
  for (const auto& file : fs::recursive_directory_iterator(Resources::Folder())) {
    if (file.path().extension() != engine::Template::Extension) continue;
    std::string errors;
    std::string path = fs::relative(file.path(), Resources::Folder());
    engine::Template::Read(Resources::ReadFile(path).value(), &errors);
    EXPECT_EQ(errors, "") << path;
  }
}

TEST_F(BuiltContent, EverySoundIsThere) {
  auto expectAll = [](const std::string& folder, auto count) {
    using Id = decltype(count);
    for (int i = 0; i < static_cast<int>(count); ++i)
      EXPECT_TRUE(Resources::Has<engine::AudioClip>(folder + EnumName(static_cast<Id>(i)))) << folder << i;
  };
  expectAll("SE/", SfxId::Count);
  expectAll("VO/", VoiceOver::Count);
}

}  // namespace
