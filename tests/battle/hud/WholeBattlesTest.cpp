// Whole battles in the real game with its server. The player only touches, and nothing helps him.

#include <gmock/gmock.h>

#include <cstring>
#include <map>
#include <set>

#include "app/sound/SoundManager.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/cutins/GameOverCutIn.h"
#include "data/player/HelperCardItem.h"
#include "engine/platform/Audio.h"
#include "engine/resources/Resources.h"
#include "render2d/sprites/SheetAnimation.h"
#include "render2d/sprites/Tex.h"
#include "render2d/text/MText.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Adventurer.h"
#include "support/BattlePlayer.h"
#include "support/TopDialog.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using testing::AllOf;
using testing::HasSubstr;

namespace {

constexpr int32_t FloorOfShieldedKing = 1015, LastFloor = 1235;
constexpr int SupportSlot = 3;
// Its skill slows the enemy.
constexpr const char* SupportCard = "77|たま|12|1017|900|120|110|25|30|5|10|1017|117|304|10|false|10|1";

// There has to be a running battle, since the pointer is followed unchecked. Tests wait for a
// turn, or for RunningBattle itself, before they call this.
GP::GPMainLogic& Battle() {
  return *GP::GPEnterLogic::RunningBattle();
}

GP::Player& InSlot(int slot) {
  return *Battle().playerTeam->GetPlayerWithIndex(slot);
}

// Null while there is none to see.
Ref<SceneObject> StatusIconIn(const Ref<SceneObject>& panel) {
  // Looks at direct children and takes the first active icon. Hidden ones are passed over, as
  // there would be nothing to touch.
  for (SceneObject* child : panel->Children())
    if (child->Name() == "StatusIcon" && child->Active()) return child;
  return {};
}

bool IsShieldStanding() {
  // A shield is known by the texture its sheet animation shows at the moment. The comparison
  // relies on the fourteen frames standing in a row in the enum.
  return std::ranges::any_of(Scene::FindComponents<GP::TexObjSheetAnimation>(), [](const auto& sheet) {
    return sheet->texID() >= Tex::enemyShield::shieldstep2_01 &&
           sheet->texID() <= Tex::enemyShield::shieldstep2_14;
  });
}

// A player whose cleared floors lead up to the two that the tests enter, 1015 and 1235. Drawing is
// off unless a test compares pictures.
struct Fighter : Adventurer {
  Fighter(TestServer& server, const std::string& levels, bool draws = false)
      : Adventurer(server,
                   {.levels = levels, .cleared = "1011 1012 1013 1014 1234", .phone = {.draws = draws}}) {}

  void EntersWithSupport(int32_t floorId) {
    // The helper has to be chosen before the floor is entered, as the battle starts there with the
    // team as it is.
    UserTeamLogic::GetInstance()->ApplyHelperCard(std::make_shared<HelperCardItem>(SupportCard));
    Enters(floorId);
  }
  void Touches(const Ref<SceneObject>& part, double seconds = 0) {
    // The place is worked out once, so press and release hit the same pixel even if the part moves
    // in between. The wait at the end gives a dialog time to come in.
    engine::Vector2 place = BattlePlayer::PlaceOf(part->Position());
    GetDrive().Press(place);
    Waits(seconds);
    GetDrive().Release(place);
    Waits(0.6);
  }
  // 0.4 seconds are long enough for the card to take the touch as a hold instead of a tap.
  void HoldsCard(int slot) { Touches(InSlot(slot).playerIcon->myT, 0.4); }
  void PressesBack() {
    GetDrive().PressKey(engine::Key::Back);
    Waits(0.6);
  }
  // The battle has to go on then.
  void Closes(const std::string& button) {
    // Something has to be open and block the moves, otherwise closing it would prove nothing.
    // Afterwards no dialog may be left and moves must be possible again.
    EXPECT_FALSE(BattlePlayer::MayMove()) << button;
    // An empty name means the back key. This is asked first, so the key also closes the status
    // view, whose buttons are tapped by layer name.
    if (button.empty())
      PressesBack();
    else if (Battle().mainUI->buffView)
      GetDrive().Tap(button);  // its buttons are layers, which don't hold their captions
    else
      Taps(button);
    Waits(0.6);
    EXPECT_EQ(TopDialog::Text(), "") << button;
    EXPECT_TRUE(BattlePlayer::MayMove()) << button;
  }
};

// Hears how long each effect sounds before the next one ends it.
class Ear {
 public:
  // Takes the drive's hook for itself. The hook holds this object's address, so no frame may run
  // once the Ear is gone.
  explicit Ear(Drive& drive) {
    drive.beforeFrame = [this] { _Listen(); };
  }
  bool HasHeard(SfxId sound) const { return _seconds.contains(NameOf(sound)); }
  // How much of its energy came before the cut.
  double ShareOf(SfxId sound) {
    const std::string wave =
        engine::Resources::ReadFile(NameOf(sound) + engine::AudioClip::Extension).value();
    // The seconds become whole samples before they become bytes, so the cut falls between two
    // samples: half a second gives 44 + 22050 * 4 = 88244. An effect that wasn't heard gets 0
    // seconds here and thus a share of 0.
    const size_t cut =
        WaveHead + static_cast<size_t>(_seconds[NameOf(sound)] * SamplesPerSecond) * SampleSize;
    double heard = 0, all = 0;
    // Goes through the 16-bit values of both channels. Squares weigh loud parts more: with values
    // 100 and 10 and a cut between them, the share is 10000 / 10100, about 0.99, although half the
    // time is missing.
    for (size_t i = WaveHead; i + 1 < wave.size(); i += 2) {
      int16_t sample;
      // Copied, because bytes of a string needn't be aligned for a 16-bit read.
      std::memcpy(&sample, &wave[i], 2);
      all += sample * sample;
      if (i < cut) heard += sample * sample;
    }
    return heard / all;
  }

 private:
  // The layout expected of the files: a 44-byte header, then stereo samples of two 16-bit values
  // each.
  static constexpr size_t WaveHead = 44, SamplesPerSecond = 44100, SampleSize = 4;
  static std::string NameOf(SfxId sound) { return std::string("SE/") + EnumName(sound); }
  void _Listen() {
    // Runs before every frame and keeps the furthest position reached for each clip. If an effect
    // plays several times, its longest run counts. The prefix leaves out clips that aren't
    // effects.
    for (const auto& source : SoundManager::GetInstance()->Object()->GetComponents<engine::AudioSource>())
      if (source->IsPlaying() && source->Clip()->name.starts_with("SE/")) {
        double& longest = _seconds[source->Clip()->name];
        longest = std::max(longest, source->Position());
      }
  }
  std::map<std::string, double> _seconds;
};

constexpr const char* BackKey = "";

// Opens the settings by icon and by key and closes them both ways, then asks to retire and thinks
// better of it. Closes checks each time that the battle goes on.
void VisitSettings(Fighter& hero) {
  hero.Touches(Battle().mainUI->gpUIParent->Find("MENUICON"));
  EXPECT_THAT(TopDialog::Text(), HasSubstr("設定"));
  hero.Closes("OK");
  hero.PressesBack();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("設定"));
  hero.Closes(BackKey);

  hero.PressesBack();
  hero.Taps("リタイア");
  EXPECT_TRUE(hero.Sees("バトルをあきらめますか"));
  // No dialog may be left after this, so the settings that led to the question have to be gone
  // too.
  hero.Closes("キャンセル");
}

// One card of his own team and the support's, as their details come from different sources. The
// texts are matched in part, since the dialog holds more than these names.
void VisitSkills(Fighter& hero) {
  hero.HoldsCard(1);
  EXPECT_THAT(TopDialog::Text(),
              AllOf(HasSubstr("ポチャ"), HasSubstr("しおかぜの歌"), HasSubstr("じょうぶな体1")));
  hero.Closes("とじる");

  hero.HoldsCard(SupportSlot);
  EXPECT_THAT(TopDialog::Text(),
              AllOf(HasSubstr("ヨルン"), HasSubstr("ねむたい風"), HasSubstr("つよい気もち1")));
  hero.Closes(BackKey);
}

}  // namespace

TEST(WholeBattle, IsWonWithSkillsAndAFeverAgainstAShield) {
  TestServer server;
  Fighter hero(server, "1001:12 1005:12");
  // Listens before the floor is entered, so no effect of the battle is missed.
  Ear ear(hero.GetDrive());
  hero.EntersWithSupport(FloorOfShieldedKing);
  ASSERT_TRUE(hero.WaitsForTurn());
  ASSERT_EQ(Battle().playerTeam->Count(), 4);
  VisitSettings(hero);
  VisitSkills(hero);

  // Statuses come from skills. He looks at them as soon as their icons show.
  const std::set<std::string> sights = {"wave 1",
                                        "wave 2",
                                        "wave 3",
                                        "the hero's skill",
                                        "a fever",
                                        "the support's skill",
                                        "a shield",
                                        "a player's statuses",
                                        "the enemy's statuses"};
  // Grows as the battle goes on. The king is kept alive until it equals the list above.
  std::set<std::string> met;
  auto looksAt = [&](const std::string& name, const Ref<SceneObject>& panel, const char* text,
                     const char* button) {
    Ref<SceneObject> icon = StatusIconIn(panel);
    // The insertion comes last because it marks the sight as met. If there is no icon yet or moves
    // are blocked, nothing is marked and a later call tries again. Once met, the same name is not
    // looked at twice.
    if (!icon || !BattlePlayer::MayMove() || !met.insert(name).second) return;
    hero.Touches(icon);
    EXPECT_TRUE(hero.Sees("ステータス詳細", 1));
    EXPECT_TRUE(hero.Sees(text, 1));
    hero.Closes(button);
  };
  // The condition never asks to stop. It is there for what it notes and changes while the battle
  // is played.
  ASSERT_TRUE(BattlePlayer(hero.GetDrive()).PlaysUntil([&] {
    looksAt("a player's statuses", InSlot(2).ui->myT, "ピヨタ", "05_01_battle_dialog/SU_BTN_CANCEL");
    // The support's skill also puts a status on the enemy, so the shield's text is looked for only
    // while a shield stands.
    if (IsShieldStanding()) looksAt("the enemy's statuses", Battle().mainUI->gpUIParent, "たて", BackKey);
    // Waves count from 0 here and from 1 in the names: currentWave 2 is "wave 3".
    if (Battle().waveLogic->isDuringWave)
      met.insert("wave " + std::to_string(Battle().waveLogic->currentWave + 1));
    if (InSlot(0).isUsingActiveSkill) met.insert("the hero's skill");
    if (InSlot(SupportSlot).isUsingActiveSkill) met.insert("the support's skill");
    if (GP::PlayerEatBubbleHandler_JP::Current()->isInFeverEffect) met.insert("a fever");
    if (BattlePlayer::MayMove() && IsShieldStanding()) met.insert("a shield");
    // Both sides hold out until everything was there, and then the king falls, whatever the floor's table
    // says.
    if (!BattlePlayer::MayMove()) return false;
    // The living are filled up at every chance to move. The dead are left alone, as this isn't
    // meant to revive anyone.
    for (GP::Player* player : Battle().playerTeam->players())
      if (!player->isDead) player->ModifyCurrentHP(player->maxHP());
    // In the third wave the king is healed in the same way until the last sight is met. Then he is
    // set to 1, so that the next hit fells him.
    if (Battle().waveLogic->currentWave == 2)
      for (GP::Enemy* king : Battle().enemyTeam->enemies())
        king->ModifyCurrentHP(met == sights ? Long(1) : king->maxHP());
    return false;
  }));
  // Comparing the whole sets makes a failure print which sights were met.
  EXPECT_EQ(met, sights);
  EXPECT_TRUE(hero.GetDrive().WaitFor(
      [] { return bool(CV::ViewController::GetInstance()->GetView("BattleVictoryView")); }, 30));

  // One effect ends the one before it, so a jingle has its say in time.
  ASSERT_TRUE(hero.GetDrive().WaitFor([&] { return ear.HasHeard(SfxId::SE_2020); }, 10));
  // The share is one of energy, so losing the quiet end of a jingle costs little, while cutting
  // into its loud part brings it below three quarters.
  for (SfxId jingle :
       {SfxId::SE_2000, SfxId::battle_rush_button_start, SfxId::battle_rush_team_cutin, SfxId::SE_2009})
    EXPECT_GT(ear.ShareOf(jingle), 0.75) << EnumName(jingle);
}

TEST(WholeBattle, IsLostToTheGameOver) {
  TestServer server;
  Fighter hero(server, "");
  hero.Enters(LastFloor);
  BattlePlayer fighter(hero.GetDrive());
  // Without levels and without healing, the team is played until the game over appears.
  ASSERT_TRUE(fighter.PlaysUntil([] { return bool(Scene::FindComponent<GP::GameOverAnimatorInterface>()); }));
  // The battle has to outlive the appearance of the game over, because the next line goes through
  // its team.
  ASSERT_TRUE(GP::GPEnterLogic::RunningBattle());
  for (const GP::Player* player : Battle().playerTeam->players()) EXPECT_TRUE(player->isDead);
  ASSERT_TRUE(hero.ComesHome());
  EXPECT_TRUE(hero.AgreesWithServer());
}

TEST(WholeBattle, ThePictureOfTheDetailsOfRealCards) {
  TestServer server;
  Fighter hero(server, "", true);
  hero.EntersWithSupport(FloorOfShieldedKing);
  // The level has to be read before the first turn, so this waits for the battle alone and not for
  // the turn.
  ASSERT_TRUE(hero.GetDrive().WaitFor([] { return GP::GPEnterLogic::RunningBattle() != nullptr; }));
  const Ref<SceneObject> level = Battle().mainUI->gpUIParent->Find("ARROW_LEVEL_TXT");
  EXPECT_EQ(level->GetComponent<MText>()->text(), "1") << "that of the catcher, before the first turn";
  ASSERT_TRUE(hero.WaitsForTurn());
  hero.Waits(2);
  std::vector<engine::Image> frames;
  // Gives four frames in this order: held card and status view of slot 0, then the same two of the
  // support.
  for (int slot : {0, SupportSlot}) {
    hero.HoldsCard(slot);
    frames.push_back(hero.Picture());
    hero.Closes(BackKey);
    // Opened by a direct call, so no status icon is needed to touch.
    Battle().mainUI->BuffMenu(&InSlot(slot));
    hero.Waits(0.6);
    frames.push_back(hero.Picture());
    hero.Closes(BackKey);
  }
  EXPECT_PICTURE("battle/hud/real_cards", Strip(frames));
}
