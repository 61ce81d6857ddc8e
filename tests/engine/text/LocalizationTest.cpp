/*
 * Looks up texts by key in a table with one column for each language, and follows the fallbacks:
 * the chosen language, then the first column, then the key itself if the table doesn't know it.
 */
#include <gtest/gtest.h>

#include "engine/scene/Engine.h"
#include "engine/text/Localization.h"

namespace engine {

TEST(LocalizationTest, FindsTheTextOfTheLanguageOrTheNearestThing) {
  Localization::SetLanguage("JA");
  Localization::SetTable({{"EN", "JA"},
                          {{"LABEL_OK", {"OK", "決定"}},
                           {"ONLY_ENGLISH", {"Hello", ""}},
                           {"SHORT_ROW", {"Short"}},
                           {"NOTHING", {}}}});
  EXPECT_EQ(Localization::Get("LABEL_OK"), "決定");
  // An empty cell counts as missing, just like a row that is too short.
  EXPECT_EQ(Localization::Get("ONLY_ENGLISH"), "Hello");
  EXPECT_EQ(Localization::Get("SHORT_ROW"), "Short");
  EXPECT_EQ(Localization::Get("NOTHING"), "");
  EXPECT_EQ(Localization::Get("NO_SUCH_KEY"), "NO_SUCH_KEY");
  EXPECT_EQ(Localization::Get(""), "");
  // A row without any text still makes its key known, so Get gives an empty text and not the key.
  EXPECT_TRUE(Localization::Has("NOTHING"));
  EXPECT_FALSE(Localization::Has("label_ok"));

  Localization::SetLanguage("FR");
  EXPECT_EQ(Localization::Get("LABEL_OK"), "OK");

  Localization::SetTable({{"FR"}, {{"LABEL_OK", {"D'accord"}}}});
  EXPECT_EQ(Localization::Get("LABEL_OK"), "D'accord");
  EXPECT_EQ(Localization::Get("ONLY_ENGLISH"), "ONLY_ENGLISH") << "no text of the old table stays";
  Engine::Stop();
}

}  // namespace engine
