/*
 * Checks that settings for sound, frame rate and drama speed are stored, survive a stop of the
 * engine and can be taken over from the server's record. Setters tell whether the value changed.
 * The frame rate follows at once, while a new sound effect volume reaches the sound manager when
 * the settings are next loaded.
 */
#include "app/sound/SoundManager.h"
#include "data/Model.h"
#include "data/player/PlayerReplies.h"
#include "server/logic/UserSettingLogic.h"

namespace {

using UserSettingLogicTest = ModelTest;

TEST_F(UserSettingLogicTest, BeginsWithEverythingOnAndAppliesWhatWasStored) {
  auto* settings = UserSettingLogic::GetInstance();
  EXPECT_EQ(settings->GetBgmVolume(), 1);
  EXPECT_TRUE(settings->GetSeEnabled());
  EXPECT_FALSE(settings->GetLowFpsModeEnabled());
  EXPECT_EQ(engine::Engine::FrameRate(), 60);

  EXPECT_TRUE(settings->SetSeVolume(0.25f));
  EXPECT_FALSE(settings->SetSeVolume(0.25f));
  EXPECT_EQ(SoundManager::GetInstance()->SfxVolume(), 1) << "stored, but not applied";
  EXPECT_TRUE(settings->SetBgmEnabled(false));
  EXPECT_TRUE(settings->SetLowFpsModeEnabled(true));
  EXPECT_EQ(engine::Engine::FrameRate(), 30);

  engine::Engine::Stop();
  engine::Time::SetClock(&clock);
  UserSettingLogic::GetInstance();
  EXPECT_EQ(SoundManager::GetInstance()->SfxVolume(), 0.25f);
  EXPECT_TRUE(SoundManager::GetInstance()->GetMuteBackgroundMusic());
  EXPECT_EQ(engine::Engine::FrameRate(), 30);
}

TEST_F(UserSettingLogicTest, TakesOverWhatTheServerKnows) {
  auto* settings = UserSettingLogic::GetInstance();
  Server::Json::UserDataJson data;
  settings->UpdateBasic(data);
  data.preference.emplace();
  // Volumes come in thousandths, so 500 is 0.5. Members the record lacks, such as seVolume, keep
  // their value.
  data.preference->bgmVolume = "500";
  data.preference->voEnabled = "0";
  data.preference->growthDramaFastForward = "2";
  settings->UpdateBasic(data);
  EXPECT_EQ(settings->GetBgmVolume(), 0.5f);
  EXPECT_EQ(SoundManager::GetInstance()->BgmVolume(), 0.5f);
  EXPECT_TRUE(SoundManager::GetInstance()->GetMuteVoiceOver());
  EXPECT_EQ(settings->GetSeVolume(), 1);
  // The setting is a choice and not the speed itself: 2 stands for 16, and 0 for 2.
  EXPECT_EQ(settings->GetGrowthDramaFastSpeedUsingValue(), 16);
  settings->SetGrowthDramaFastSpeed(0);
  EXPECT_EQ(settings->GetGrowthDramaFastSpeedUsingValue(), 2);
  data.preference->seVolume = "loud";
  EXPECT_THROW(settings->UpdateBasic(data), std::invalid_argument);
}

}  // namespace
