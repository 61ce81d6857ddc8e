/*
 * Plays music, effects and voices through the shared SoundManager and judges the result by the
 * volumes of the audio sources on its object. Time passes only as a test runs the ScreenDrive, so
 * a fade or a delayed start is checked at chosen moments. The tests read volumes through Heard()
 * and steer the manager through its public calls. The voice test also changes the symbol table of
 * SystemControl, which can silence voices.
 */
#include <gmock/gmock.h>

#include "app/SystemControl.h"
#include "app/sound/SoundManager.h"
#include "engine/platform/Audio.h"
#include "foundation/events/MNotificationController.h"
#include "support/ScreenDrive.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;
using testing::Lt;
using Bgm = BgmId;
using Sfx = SfxId;
using VO = VoiceOver;

class SoundManagerTest : public testing::Test {
 protected:
  SoundManagerTest() { sounds->SetVOVolumne(0.8f); }

  // The volumes of everything that is heard.
  std::vector<float> Heard() const {
    // A muted source stays in the list as 0, while a stopped one is missing. The tests depend on
    // that difference: ElementsAre(0) means playing in silence, IsEmpty() means nothing plays.
    std::vector<float> volumes;
    for (const auto& source : sounds->Object()->GetComponents<engine::AudioSource>())
      if (source->IsPlaying()) volumes.push_back(source->Muted() ? 0 : source->Volume());
    return volumes;
  }

  ScreenDrive drive{{.draws = false}};
  engine::Ref<SoundManager> sounds = SoundManager::GetInstance();
};

TEST_F(SoundManagerTest, MusicChangesInTwoSeconds) {
  ExpectError("no such resource: unknown");
  sounds->PlayBackgroundMusic(Bgm::PZ_main_theme_3, true);
  EXPECT_THAT(Heard(), ElementsAre(0.3f)) << "the music of the title begins at once";
  // The unknown name raises the expected error and leaves the title music playing. Asking again
  // for the music that already plays starts no second source and no fade.
  sounds->PlayBackgroundMusic("unknown", true);
  sounds->PlayBackgroundMusic(Bgm::PZ_main_theme_3, true);
  EXPECT_THAT(Heard(), ElementsAre(0.3f));

  sounds->PlayBackgroundMusic(Bgm::ZBattle_3, true);
  drive.Run(0.5);
  // Half a second in, the former music has sunk to between 0.01 and 0.19, and the new one already
  // plays at volume 0. The rise begins only after the fall.
  EXPECT_THAT(Heard(), ElementsAre(FloatNear(0.1f, 0.09f), 0));
  drive.Run(0.7);
  // At 1.2 seconds the former source has stopped. At 2.2 seconds the new one has risen to its full
  // 0.3.
  EXPECT_EQ(Heard().size(), 1u);
  drive.Run(1);
  EXPECT_THAT(Heard(), ElementsAre(FloatNear(0.3f, 0.001f)));
  EXPECT_TRUE(sounds->IsBackgroundMusicPlaying("ZBattle_3"));

  // Whoever turns back at once hears the former music again.
  sounds->PlayBackgroundMusic(Bgm::PZ_main_theme_3, true);
  // The change back comes 0.5 seconds into the fade, while both sources exist, and must still end
  // with one source at full volume.
  drive.Run(0.5);
  sounds->PlayBackgroundMusic(Bgm::ZBattle_3, true);
  drive.Run(2.5);
  EXPECT_THAT(Heard(), ElementsAre(FloatNear(0.3f, 0.001f)));
  EXPECT_TRUE(sounds->IsBackgroundMusicPlaying("ZBattle_3"));

  // The fade of a music that is still silent doesn't make it heard.
  sounds->PlayBackgroundMusic(Bgm::SE_3021, true);
  // After 0.2 seconds the new music is still at 0. Fading everything out from here must start from
  // that 0, not from the full volume.
  drive.Run(0.2);
  EXPECT_TRUE(sounds->FadeOutAllBackgroundMusic(0.1f));
  drive.Frame();
  EXPECT_THAT(Heard(), Contains(Lt(0.01f)));
  drive.Run(0.2);
  EXPECT_THAT(Heard(), IsEmpty());
  // The result tells whether there was music to fade: true above, false now that nothing plays.
  EXPECT_FALSE(sounds->FadeOutAllBackgroundMusic(0.1f));
}

TEST_F(SoundManagerTest, MutedMusicGoesOn) {
  sounds->PlayBackgroundMusic(Bgm::ZBattle_3, false);
  sounds->SetMuteBackgroundMusic(true);
  EXPECT_THAT(Heard(), ElementsAre(0));
  sounds->SetMuteBackgroundMusic(false);
  // Volumes are held between 0 and 1, so 1.5 becomes 1, and the -0.2 set for effects below comes
  // out as 0 once they are no longer muted.
  sounds->SetBgmVolume(1.5f);
  EXPECT_THAT(Heard(), ElementsAre(1));
  sounds->SetMuteSoundEffect(true);
  EXPECT_EQ(sounds->SfxVolume(), 0);
  sounds->SetSfxVolume(-0.2f);
  sounds->SetMuteSoundEffect(false);
  EXPECT_EQ(sounds->SfxVolume(), 0);
}

TEST_F(SoundManagerTest, OneEffectAtATime) {
  sounds->PlaySoundEffect(Sfx::SE_0000, false);
  sounds->PlaySoundEffect(Sfx::SE_0001, false, 0.5f);
  drive.Run(0.4);
  // At 0.4 seconds the effect delayed by 0.5 has not begun, so this stop changes nothing: the
  // first effect is still heard and the second still starts. At 0.6 seconds the one source heard
  // is SE_0001, since stopping it leaves silence.
  sounds->StopSoundEffect(Sfx::SE_0001);
  EXPECT_EQ(Heard().size(), 1u);
  drive.Run(0.2);
  EXPECT_EQ(Heard().size(), 1u);
  sounds->StopSoundEffect(Sfx::SE_0001);
  EXPECT_THAT(Heard(), IsEmpty());
  sounds->PlaySoundEffect(Sfx::SE_0000, false);
  // Default stands for no effect: asking for it ends the one that plays.
  sounds->PlaySoundEffect(Sfx::Default);
  EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(SoundManagerTest, AButtonsSoundDoesntEndWhatItsClickHasBegun) {
  auto button = engine::SceneObject::Create("button")->AddComponent<SFXCaller>();
  button->sfx = Sfx::SE_0001;
  // Something is still heard after SE_2008 is stopped only if the button's own sound took its
  // place. Begun in the same frame, SE_2008 keeps its place and the answer is false; begun a frame
  // earlier, it gives way and the answer is true.
  auto hearsButton = [&] {
    button->PlaySFX();
    sounds->StopSoundEffect(Sfx::SE_2008);
    return !Heard().empty();
  };
  drive.Frame();
  sounds->PlaySoundEffect(Sfx::SE_2008);
  EXPECT_FALSE(hearsButton());
  sounds->PlaySoundEffect(Sfx::SE_2008);
  drive.Frame();
  EXPECT_TRUE(hearsButton()) << "what began before ends";
}

TEST_F(SoundManagerTest, VoicesSpeakOnceWhereTheyShould) {
  auto isHeard = [&](const engine::Action<>& play) {
    sounds->PlaySoundEffect(Sfx::Default);
    // Twenty seconds let the voice of the previous call end, so isVoicePlaying() speaks only of
    // the new one.
    drive.Run(20);
    play();
    return sounds->isVoicePlaying();
  };
  auto playOnce = [&] { sounds->PlayVO(VO::VO_New_1, 0, true); };
  EXPECT_TRUE(isHeard(playOnce));
  EXPECT_THAT(Heard(), ElementsAre(0.8f));
  EXPECT_FALSE(isHeard(playOnce));
  sounds->SetVOPlayed(VO::VO_New_1, false);
  EXPECT_TRUE(isHeard(playOnce));

  auto playRange = [&] {
    // Two of the three lines are excluded, which leaves VO_Landing_3 as the only possible draw. It
    // is returned on the second call too, although nothing is spoken then.
    VO drawn = sounds->PlayRandomVO(VO::VO_Landing_1, VO::VO_Landing_3, 0, true,
                                    std::array{VO::VO_Landing_1, VO::VO_Landing_2});
    EXPECT_EQ(drawn, VO::VO_Landing_3);
  };
  EXPECT_TRUE(isHeard(playRange));
  EXPECT_FALSE(isHeard(playRange)) << "the range counts as one line";
  // VO_Landing_2 was excluded and not spoken, yet it counts as played because the whole range was
  // marked.
  EXPECT_FALSE(isHeard([&] { sounds->PlayVO(VO::VO_Landing_2, 0, true); }));

  EXPECT_FALSE(sounds->PlayCharaVoice(1, CharaVoiceId::VO_Hello)) << "nobody has recorded it";
  SystemControl::GetInstance()->SetupDefineSymbolTable({"NO_VOICE_OVER|1"});
  EXPECT_FALSE(isHeard([&] { sounds->PlayVO(VO::VO_New_2, 0, true); }));
  SystemControl::GetInstance()->SetupDefineSymbolTable({});
  EXPECT_FALSE(isHeard([&] { sounds->PlayVO(VO::VO_New_2, 0, true); })) << "it counts as played all the same";
}

}  // namespace
