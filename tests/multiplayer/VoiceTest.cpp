// Stamps and talk in a shared battle.

#include <gmock/gmock.h>

#include <cmath>

#include "app/sound/SoundManager.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/hud/MPDialog.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/room/AudioHandler.h"
#include "battle/hud/room/EmojiHandler.h"
#include "engine/platform/AudioStream.h"
#include "engine/platform/Microphone.h"
#include "engine/relay/Voice.h"
#include "foundation/objects/GPObjs.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/records/ActionMessages.h"
#include "multiplayer/voice/VoiceParleyController.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "server/logic/UserSettingLogic.h"
#include "support/SharedBattle.h"

using engine::Microphone;
using GP::EmojiHandler;
using GP::EmojiType;

namespace {

// Peak of the sine that Begins feeds to the fake microphone. The talk tests compare Heard()
// directly with this number times the listener's volume, so a new value shifts all their expected
// loudness.
constexpr double Tone = 0.4;

engine::Ref<engine::SceneObject> Part(const std::string& path) {
  return GPObjs::myT()->Find(path);
}
engine::Vector2 PlaceOf(const std::string& path) {
  return BattlePlayer::PlaceOf(Part(path)->Position());
}
// The sprite above a slot, or -1.
int StampAt(int slot) {
  // Slots count from 0 but the sprites' names from 1: slot 0 looks at _1P_EMOJI.
  const auto stamp = Part("_" + std::to_string(slot + 1) + "P_EMOJI");
  return stamp->Active() ? stamp->GetComponent<TexObj>()->texID() : -1;
}

// Looked up anew on each call, since the speakers come and go with the voice room; after QuitRoom
// the list must be empty.
std::vector<engine::Ref<engine::AudioStream>> Speakers() {
  return VoiceParley::VoiceParleyController::GetInstance()
      ->Object()
      ->GetComponentsBelow<engine::AudioStream>();
}
// Sums over all speakers, so it is 0 both when they are silent and when there are none.
float Heard() {
  float loudness = 0;
  for (const auto& speaker : Speakers()) loudness += speaker->Loudness();
  return loudness;
}
float Music() {
  return SoundManager::GetInstance()->BgmVolume();
}

// Leaves every guest in a running battle at a common meeting point. It must return void because
// ASSERT_TRUE returns from it on failure.
void Begins(Guest& me, SharedBattle& battle) {
  // The microphone is replaced before the battle is entered, so any talk carries this steady 440
  // Hz tone and its loudness can be foretold.
  Microphone::Replace([](double seconds) { return Tone * std::sin(seconds * 2 * M_PI * 440); });
  battle.rig = [](GP::GPMainLogic& gp) { SharedBattle::Tames(gp); };
  battle.Enters(2011);
  ASSERT_TRUE(me.GetDrive().WaitFor([&] { return battle.turn > 0; }, 60));
  me.Waits(1);
  me.Meets();
}

// All wait a moment, look, and go on together.
void Looks(Guest& me, const std::function<void()>& look) {
  // The first meeting makes sure everybody has acted, and the pause lets the effects reach the
  // other devices. The last one keeps a quick guest from changing what a slower one is still
  // looking at. All guests must therefore call this equally often, even those with nothing to do.
  me.Meets();
  me.Waits(0.7);
  look();
  me.Meets();
}

// The panel only keeps the finger from aiming.
void OpensMenusBesideThePanel(Guest& me) {
  GP::MainUI& hud = *SharedBattle::Get()->mainUI;
  Drive& drive = me.GetDrive();
  auto touchesPanel = [&] {
    drive.Tap(PlaceOf("EMOJI_BUTTON"));
    me.Waits(0.5);
  };
  // The same button opens the panel here and shuts it at the end; in between it has to stay open.
  touchesPanel();
  const std::function<void()> doors[] = {
      [&] { drive.Tap(BattlePlayer::PlaceOf(hud.gpUIParent->Find("MENUICON")->Position())); },
      [&] { drive.PressKey(engine::Key::Back); },
      [&] { hud.BuffMenu(SharedBattle::Get()->playerTeam->Item(0)); }};
  for (const auto& open : doors) {
    open();
    // Either view will do, as the doors lead to different ones. The pointer difference prints the
    // index of the door that failed, 0 to 2.
    EXPECT_TRUE(hud.settingView || hud.buffView) << &open - doors;
    hud.HideSettingView();
    hud.HideStatusInfoView(false);
    me.Waits(0.5);
    EXPECT_TRUE(hud.isMenuShowing) << "the panel is still open";
  }
  touchesPanel();
  EXPECT_FALSE(hud.isMenuShowing);
}

TEST(Stamps, HaveTheirCodes) {
  using MPGame::Emoji;
  EXPECT_EQ(EmojiHandler::ConvertEmoji(EmojiType::LOVE), Emoji{1});
  EXPECT_EQ(EmojiHandler::ConvertEmoji(EmojiType::SIGH), Emoji{5});
  // The way there and back is not symmetric: an unknown type becomes code 0, and code 0 comes back
  // as HAPPY, like any other code without a stamp.
  EXPECT_EQ(EmojiHandler::ConvertEmoji(EmojiType{7}), Emoji{0});
  EXPECT_EQ(EmojiHandler::ConvertEmoji(Emoji{6}), EmojiType::AUDIO);
  for (uint8_t code : {0, 7, 255}) EXPECT_EQ(EmojiHandler::ConvertEmoji(Emoji{code}), EmojiType::HAPPY);
}

TEST(Stamps, ShowOnAllDevicesForThreeSecondsAndTheWatcherSendsNone) {
  TestServer server;
  Party party(server, {.players = 4,
                       .differs = [](int seat, Player::LoggedIn& who) { who.phone.draws = seat == 0; },
                       .frameRate = 10});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    Begins(me, battle);
    // Seat 3 is the watcher: without buttons, but seeing the same stamps as the players.
    const bool plays = me.seat < 3;
    for (const char* button : {"EMOJI_BUTTON", "AUDIO_BUTTON"}) EXPECT_EQ(Part(button)->Active(), plays);
    auto sends = [&](const std::string& stamp) {
      me.GetDrive().Tap(PlaceOf("EMOJI_PANEL_BG/EMOJI_PANEL_" + stamp));
    };

    if (plays) me.GetDrive().Tap(PlaceOf("EMOJI_BUTTON"));
    Looks(me, [&] {
      EXPECT_EQ(SharedBattle::Get()->mainUI->isMenuShowing, plays);
      if (me.seat == 0) EXPECT_PICTURE("room/stamp-panel", me.Picture());
    });
    // The array has three entries, so the check also keeps seat 3 from reading past its end.
    if (plays) sends(std::array{"HAPPY", "LOVE", "SWEAT"}[me.seat]);
    Looks(me, [&] {
      EXPECT_THAT((std::array{StampAt(0), StampAt(1), StampAt(2), StampAt(3)}),
                  testing::ElementsAre(Tex::main::EMOJI_PANEL_HAPPY, Tex::main::EMOJI_PANEL_LOVE,
                                       Tex::main::EMOJI_PANEL_SWEAT, -1));
      EXPECT_FALSE(SharedBattle::Get()->mainUI->isMenuShowing);
      if (me.seat == 0) EXPECT_PICTURE("room/stamps", me.Picture());
    });
    // Seat 1 sends again about 1.2 seconds after the first round (0.7 in Looks, 0.5 here). Two
    // seconds later the first stamps are some 3.2 seconds old and gone, while SIGH is 2 old and
    // still there; after 1.5 more it has gone too.
    if (me.seat == 1) {
      me.GetDrive().Tap(PlaceOf("EMOJI_BUTTON"));
      me.Waits(0.5);
      sends("SIGH");
    }
    me.Meets();
    me.Waits(2);
    EXPECT_EQ(StampAt(0), -1);
    EXPECT_EQ(StampAt(1), Tex::main::EMOJI_PANEL_SIGH) << "the second has its own time";
    me.Waits(1.5);
    EXPECT_EQ(StampAt(1), -1);
    if (me.seat == 0) OpensMenusBesideThePanel(me);
    me.Meets();
  });
}

TEST(Stamps, AndTalkEndOnceTheMasterIsAlone) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = 10});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    Begins(me, battle);
    if (me.seat == 0) me.GetDrive().Tap(PlaceOf("EMOJI_BUTTON"));
    me.Waits(0.5);
    // Seat 1 leaves only after this, so the panel is already open when the master is left alone
    // and has to close without a tap.
    me.Meets();
    if (me.seat == 1) me.ClosesGame();
    battle.Confirms("さんが");
    for (const char* button : {"EMOJI_BUTTON", "AUDIO_BUTTON"}) EXPECT_FALSE(Part(button)->Active());
    me.Waits(0.5);
    EXPECT_FALSE(Part("EMOJI_PANEL_BG")->Active());
    EXPECT_FALSE(SharedBattle::Get()->mainUI->isMenuShowing) << "he can aim";
  });
}

TEST(Talk, ReachesTheOthersOnlyWhileTheButtonIsHeldAndAsTheyWish) {
  TestServer server;
  Party party(server, {.players = 2,
                       .differs = [](int seat, Player::LoggedIn& who) { who.phone.draws = seat == 1; },
                       .frameRate = 15});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    Begins(me, battle);
    const bool talks = me.seat == 1;
    // Taken before anyone talks, as the level to which the music must return.
    const float music = Music();
    UserSettingLogic& settings = *UserSettingLogic::GetInstance();
    auto presses = [&] { me.GetDrive().Press(PlaceOf("AUDIO_BUTTON")); };
    auto lifts = [&] { me.GetDrive().Release({320, 700}); };
    // The talker must always hear nothing; the listener hears the share of the tone, for example
    // 0.5 * 0.4 = 0.2, give or take 0.07.
    auto hears = [&](double share) {
      Looks(me, [&] { EXPECT_NEAR(Heard(), talks ? 0 : share * Tone, 0.07); });
    };
    auto isQuiet = [&] {
      Looks(me, [&] {
        EXPECT_EQ(Heard(), 0);
        EXPECT_FALSE(Microphone::IsAnyOpen());
        EXPECT_FLOAT_EQ(Music(), music);
        EXPECT_EQ(StampAt(1), -1);
      });
    };
    isQuiet();

    if (talks) presses();
    hears(1);
    EXPECT_EQ(StampAt(1), Tex::main::AUDIO_EMOJI);
    // Only the talker's own music sinks, to a tenth; the listener's stays.
    EXPECT_FLOAT_EQ(Music(), talks ? music / 10 : music);
    if (talks) EXPECT_PICTURE("room/talking", me.Picture());
    settings.UpdateVoiceChatVolumn(0.5f);
    hears(0.5);
    settings.UpdateVoiceChatEnable(false);
    hears(0);
    settings.UpdateVoiceChatEnable(true);
    // Now both hold the button, so each is a talker and even seat 0 expects silence.
    if (!talks) presses();
    hears(0);  // who talks hears nobody
    lifts();
    if (talks) presses();  // while the music is still on its way back
    // Still half: switching voice chat off and on has kept the volume.
    hears(0.5);

    // The finger is still down here, so it is the dialog that must end the talk.
    if (talks) MPDialog::OpenDialog();
    isQuiet();
    if (talks) {
      lifts();
      MPDialog::CloseDialog();
      me.SetLink("close");
      me.Waits(0.5);
      me.SetLink("");
    }
    me.Waits(3);
    if (talks) presses();
    // The full tone is expected here, not the half set earlier.
    Looks(me, [&] { EXPECT_NEAR(Heard(), talks ? 0 : Tone, 0.07) << "after his return"; });

    if (!talks) me.SetLink("close");
    me.Waits(0.5);
    me.Meets();
    // The listener is cut off and never learns of the end, yet must be quiet once back.
    if (talks) lifts();  // which the other one misses
    me.Waits(0.5);
    me.SetLink("");
    me.Waits(3);
    isQuiet();
    // Pressed again so that the room is left in the middle of talk.
    if (talks) presses();

    if (talks) MPGame::MPLobbyLogic::GetInstance()->QuitRoom(true);  // and the other one is alone
    Looks(me, [&] {
      EXPECT_EQ(Speakers().size(), 0);
      EXPECT_FALSE(engine::Relay::Voice::IsInRoom());
      EXPECT_FALSE(Microphone::IsAnyOpen());
    });
  });
}

TEST(Talk, LateSoundIsDropped) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = 15});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    Begins(me, battle);
    if (me.seat == 1) me.GetDrive().Press(PlaceOf("AUDIO_BUTTON"));
    Looks(me, [&] { EXPECT_EQ(Heard() > 0, me.seat == 0); });
    if (me.seat == 1) {
      me.SetLink("stall");
      me.Waits(1);
      me.GetDrive().Release({});
      me.Waits(1);
      me.SetLink("");
    } else {
      // Lets sound that had already arrived play out. The 3 seconds after it outlast the 2-second
      // stall, so they cover the moment when the held-back sound could come through.
      me.Waits(0.8);
      EXPECT_FALSE(me.GetDrive().WaitFor([] { return Heard() > 0; }, 3));
    }
    me.Meets();
  });
}

TEST(StreamedSound, BeginsAfterALeadAtTheDevicesRateAndNeverLagsFarBehind) {
  engine::StreamBuffer buffer;
  // Plays one second in stereo over a background of 100. At half volume a sample of 1000 gives 500
  // + 100 = 600, so counting 600s and dividing by 2 channels and 24000 yields the seconds heard.
  // The untouched first sample shows the lead.
  auto played = [&] {
    std::vector<int16_t> second(size_t{2} * 24000, 100);
    buffer.MixInto(second, 24000, 0.5f);
    EXPECT_EQ(second[0], 100);
    return static_cast<double>(std::ranges::count(second, 600)) / 2 / 24000;
  };
  const std::vector<int16_t> tenth(4800, 1000);
  buffer.Add(tenth);
  EXPECT_NEAR(played(), 0.1, 0.001);
  EXPECT_EQ(played(), 0);
  // Two seconds of sound arrive at once, but at most 2 * 7200 samples, or 0.3 seconds, may be
  // heard in the next second.
  for (int i = 0; i < 20; ++i) buffer.Add(tenth);
  std::vector<int16_t> second(size_t{2} * 24000);
  buffer.MixInto(second, 24000, 1);
  EXPECT_THAT(std::ranges::count(second, 1000), testing::AllOf(testing::Gt(0), testing::Le(2 * 7200)));
}

}  // namespace
