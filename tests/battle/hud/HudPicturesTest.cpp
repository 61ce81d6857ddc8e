/*
 * Compares pictures of the battle's display with stored ones, alone or as strips of several
 * moments. Each test brings a battle with a fixed team into some state, lets a set time pass and
 * takes the picture then, so the waits are part of what is tested: changing one shows another
 * moment of an animation. Frames are taken in order from one running battle, and each wait counts
 * from the frame or action before it.
 */
#include <gtest/gtest.h>

#include "HudBattle.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "data/cards/Hero.h"
#include "frontend2/KOVA_DialogBase.h"
#include "support/Pictures.h"

namespace {

const std::string Team = R"(
  playerMonsterID0 4001
  playerMonsterID1 4003
  playerElement1 3
  playerMonsterID2 4001
  playerElement2 4
  playerMonsterID3 4003
  playerElement3 2
  playerAcitiveSkillID 6
  playerActiveSkillArgs 1 1 200
  playerPassiveSkillIDs0 4
  playerPassiveSkillArgs0_0 10
  enemyMonsterID 5002
  enemyElement 2
  enemyHP 20000
  coolTime 3
)";

struct ShownBattle : HudBattle {
  // The empty options replace HudBattle's default, which turns drawing off; here the pictures are
  // what counts.
  explicit ShownBattle(const std::string& config = "") : HudBattle(Team + config, {}, NameSkills) {}

  // The next move can start it.
  void FillFever() {
    // The gauge is set first and a move is made after it; only then can a tap on the gauge start
    // the fever. The ASSERT_TRUE leaves just this method, so a test goes on even when it fails.
    GP::PlayerEatBubbleHandler_JP::Current()->SetFeverGage(100);
    fighter.Shoots({0, 1});
    ASSERT_TRUE(fighter.WaitsForMove());
    Run(1);
  }
  engine::Image PictureAfter(double seconds) {
    Run(seconds);
    return drive().Picture();
  }

  // Built after the base, whose constructor has already brought the battle to its first move.
  BattlePlayer fighter{drive()};
};

}  // namespace

TEST(HudPictures, Display) {
  ShownBattle battle;
  battle.FillFever();
  battle.player(2).ModifyCurrentCD(0);
  battle.Give(battle.player(0), HudBattle::AtkUp, 3);
  battle.Give(battle.player(3), HudBattle::Slow, 12);
  battle.Give(battle.enemy(), HudBattle::DmgReduce, 2);
  battle.Give(battle.enemy(), HudBattle::SpdUp, 5);
  battle.hud().SetCatcherLevel(3);
  // By now the new icons have finished popping up. The hits come after this wait, so that the
  // picture, 0.55 seconds later, still has the red trail on the enemy's bar.
  battle.Run(2.5);
  battle.Hit(battle.player(3), 450);
  battle.Hit(battle.enemy(), 4321);
  EXPECT_PICTURE("battle/hud/display", battle.PictureAfter(0.55));
}

TEST(HudPictures, ATeamOfTwoWithOneDown) {
  ShownBattle battle("usePlayerIndexes 0 1");
  battle.Hit(battle.player(1), 1000);
  battle.player(1).Die(false);
  EXPECT_PICTURE("battle/hud/one_down", battle.PictureAfter(2));
}

TEST(HudPictures, Attack) {
  ShownBattle battle;
  battle.fighter.Aims(BattlePlayer::BestAim());
  std::vector<engine::Image> frames{battle.PictureAfter(1.5)};
  battle.fighter.LetsGo();
  frames.push_back(battle.PictureAfter(0.5));
  // The next frames count from the moment the cut-in begins to show, not from the shot, whose way
  // to it may take any time. They fall 0.25, 0.6, 0.85 and 1.75 seconds after it.
  ASSERT_TRUE(battle.drive().WaitFor(
      [&] { return battle.current().playerIconAnim->animatorInterface->spineCutinColor.a > 0; }));
  for (double seconds : {0.25, 0.35, 0.25, 0.9}) frames.push_back(battle.PictureAfter(seconds));
  EXPECT_PICTURE("battle/hud/attack", Strip(frames));
}

TEST(HudPictures, Skill) {
  ShownBattle battle;
  battle.player().ModifyCurrentCD(0);
  battle.Run(1);
  battle.player().UseActiveSkill();
  EXPECT_PICTURE("battle/hud/skill", Strip(battle.drive(), {0.12, 0.9, 1.9, 2.3, 2.8, 3.4}));
}

TEST(HudPictures, Rush) {
  ShownBattle battle;
  battle.FillFever();
  battle.Tap(battle.hud().feverBarBGTO->myT());
  std::vector<engine::Image> frames{battle.PictureAfter(0.5), battle.PictureAfter(1.2)};
  // Makes 3.2 seconds since the tap on the gauge; the rush button is there earlier but doesn't
  // react to presses yet.
  battle.Run(1.5);
  for (int tap = 0; tap < 12; ++tap) {
    battle.Tap(battle.Part("RUSH_BTN_BG1"));
    battle.Run(0.1);
  }
  // The first frame, with a wait of 0, shows the moment right after the last tap; the others
  // follow 4.6, 5.6 and 7 seconds after it.
  for (double seconds : {0.0, 4.6, 1.0, 1.4}) frames.push_back(battle.PictureAfter(seconds));
  EXPECT_PICTURE("battle/hud/rush", Strip(frames));
}

TEST(HudPictures, ASharedMoveRunsOutInFrontOfAQuestion) {
  ShownBattle battle;
  battle->isMultiplay = true;
  battle.current().ShowSkillUsePopup();
  // At 10 seconds the question is still open; it goes away with the move between 13 and 16
  // seconds.
  EXPECT_PICTURE("battle/hud/running_out", battle.PictureAfter(10));
}

TEST(HudPictures, Menus) {
  ShownBattle battle;
  GP::MainUI& hud = battle.hud();
  battle.Give(battle.player(), HudBattle::AtkUp, 3, "おうえん", "攻撃力が10%あがる。");
  battle.Give(battle.player(), HudBattle::Slow, 2, "ぬかるみ",
              "足もとがぬかるんで、すばやさがさがる。順番がくるのがおそくなる。");
  battle.Give(battle.player(), HudBattle::DmgReduce, 12, "まもり", "うけるダメージが10%へる。");
  battle.Give(battle.enemy(), HudBattle::SpdUp, 999, "かけあし", "すばやさが10%あがる。");

  hud.StartMenu();
  std::vector<engine::Image> frames{battle.PictureAfter(0.6)};
  // This button of the settings leads to the question about quitting, which is the second frame.
  battle.drive().Tap(*engine::TouchReceiver::PointOn(*hud.settingView->m_Dialog_CanselButton->Object()));
  frames.push_back(battle.PictureAfter(0.6));
  // Takes the question away together with the settings below it, so that the next view opens over
  // a free battle.
  hud.HideSettingView();
  hud.BuffMenu2(&battle.player());
  frames.push_back(battle.PictureAfter(0.6));
  hud.HideSkillDisplayView();
  battle.Run(0.6);
  hud.BuffMenu(&battle.enemy());
  frames.push_back(battle.PictureAfter(0.6));
  EXPECT_PICTURE("battle/hud/menus", Strip(frames));

  hud.HideStatusInfoView(false);
  battle.Run(0.6);
  // Until here the player has had no card. The last picture shows the same view once there is a
  // name and a level to fill in.
  battle.player().charData->card =
      std::make_shared<Hero>(Hero::Values{.monsterId = 1, .name = "ねこ", .level = 12});
  hud.BuffMenu(&battle.player());
  EXPECT_PICTURE("battle/hud/statuses", battle.PictureAfter(0.6));
}
