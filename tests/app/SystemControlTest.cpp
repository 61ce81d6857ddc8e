/*
 * Gives SystemControl tables of rows such as NAME|value|version and checks which features and ids
 * they switch off.
 */
#include <gmock/gmock.h>

#include "app/SystemControl.h"
#include "engine/scene/Engine.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(SystemControl, FeaturesAndIdsThatTheServerSwitchesOff) {
  auto* system = SystemControl::GetInstance();
  EXPECT_TRUE(system->IsGuildChatEnabled());
  // A switch needs the value 1, so NO_MULTIPLAY alone does nothing, nor does the empty row. A
  // version limits the row to that version: 2.5 is another one, so Helpshift stays on, while the
  // empty version of NO_TALLYHOOK sets no limit.
  system->SetupDefineSymbolTable({"NO_GUILDCHAT|1", "NO_MULTIPLAY", "", "NO_VOICE_OVER|1|1.00",
                                  "NO_HELPSHIFT|1|2.5", "NO_TALLYHOOK|1|", "DISABLED_ACTIVE_SKILL|101,205",
                                  "DISABLED_BOSS_SKILL|7,x"});
  EXPECT_FALSE(system->IsGuildChatEnabled());
  EXPECT_TRUE(system->IsMultiplayEnabled());
  EXPECT_FALSE(system->IsVoiceOverEnabled());  // this version's number, written differently
  EXPECT_TRUE(system->IsHelpshiftEnabled());
  EXPECT_FALSE(system->IsTallyhookEnabled());
  EXPECT_THAT(system->GetDisabledActiveSkills(), ElementsAre(101, 205));
  // The x spoils the whole list, so the 7 is dropped too.
  EXPECT_THAT(system->GetDisabledBossActiveSkills(), IsEmpty());  // unreadable

  // A new table replaces the former one: guild chat is back and 101 and 205 are gone.
  system->SetupDefineSymbolTable({"DISABLED_ACTIVE_SKILL|9"});
  EXPECT_TRUE(system->IsGuildChatEnabled());
  EXPECT_THAT(system->GetDisabledActiveSkills(), ElementsAre(9));
  engine::Engine::Stop();
}

}  // namespace
