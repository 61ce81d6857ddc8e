/*
 * Plays short battles on HudBattle and checks what the cards, status panels and skill buttons of
 * the team show. A test names its settings, acts on a player or straight on a HUD part, lets
 * battle time pass with Run and then reads textures, colours, scales and texts from the live
 * scene. The order of act, wait and read matters, because many expected values are those of an
 * animation at one moment. Every test builds its own battle, so nothing carries over.
 */
#include <gtest/gtest.h>

#include "HudBattle.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/bars/XBar.h"
#include "battle/hud/team/ButtonHandler.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/presentation/input/GUI_Button.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/CustomTexObj.h"

using engine::Color32;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Numbers = std::vector<std::string>;
using Sprite = Tex::main;

TEST(PlayerCard, TellsATapFromALongPressAndAPull) {
  HudBattle battle;
  std::string heard;
  // Makes a callback that appends its word to the shared string, so the string shows which events
  // came and in what order.
  auto note = [&heard](const char* what) { return [&heard, what] { heard += what; }; };
  GP::PlayerIcon card(battle.gp(), &battle.player(), note("pull "), note("down "), note("up "), note("hold "),
                      note("held "), note("tap "));
  card.Init(GPObjs::myT());
  card.myT->SetPosition({-200, 0, -100});

  struct Case {
    Vector3 way;
    double seconds;
    const char* heard;
  };
  // Way is in world units. Staying put for 0.2 seconds is a tap, for 0.6 a hold. Half a unit down
  // still taps, while 0.5 or 1 sideways spoils the tap, though 0.6 seconds still end in "held". A
  // rise of 0.31 is a pull and takes the place of both hold and held.
  for (const Case& finger : {Case{{}, 0.2, "down tap up "},
                             {{}, 0.6, "down hold up held "},
                             {{0, -0.5f}, 0.2, "down tap up "},
                             {{0.5f, 0}, 0.6, "down up held "},
                             {{0, 0.31f}, 0.6, "down pull up "},
                             {{1, 0}, 0.1, "down up "}}) {
    // The cases share one card, so what the last finger caused has to go first.
    heard.clear();
    engine::Vector2 end = BattlePlayer::PlaceOf(card.pos() + finger.way);
    battle.drive().Press(BattlePlayer::PlaceOf(card.pos()));
    battle.drive().Move(end);
    battle.Run(finger.seconds);
    battle.drive().Release(end);
    EXPECT_EQ(heard, finger.heard);
  }
}

TEST(PlayerCard, LosesItsActingLookWhenATeammatesSkillWinsTheWave) {
  // With one hit point left to the enemy, the teammate's skill is enough to end the wave while
  // another card is acting.
  HudBattle battle("enemyHP 1 \n playerAcitiveSkillID 6 \n playerActiveSkillArgs 1 1 200");
  // The remainder wraps the last slot round: after index 3 comes 0.
  GP::Player &acting = battle.current(), &teammate = battle.player((acting.index() + 1) % 4);
  ASSERT_TRUE(acting.playerIcon->isCurrent);
  teammate.UseActiveSkill();
  ASSERT_TRUE(battle.drive().WaitFor([&] { return !battle->waveLogic->isStartWaveCalled; }, 20));
  battle.Run(0.5);
  EXPECT_FALSE(acting.playerIcon->isCurrent);
  EXPECT_TRUE(BattlePlayer(battle.drive()).WaitsForMove());
}

TEST(PlayerCard, LiesDownAfterItsSkillAlsoIfItWasHurtBefore) {
  HudBattle battle("playerAcitiveSkillID 6 \n playerActiveSkillArgs 1 1 200");
  GP::Player& teammate = battle.player((battle.current().index() + 1) % 4);
  // The small hit moves the card before the skill does, and the second that follows lets that
  // motion run out.
  HudBattle::Hit(teammate, 1);
  battle.Run(1);
  teammate.UseActiveSkill();
  battle.Run(0.1);
  ASSERT_TRUE(BattlePlayer(battle.drive()).WaitsForMove());
  battle.Run(1);
  // The height of 0 is expected of a card that isn't acting, so this has to hold before the next
  // check means anything.
  ASSERT_NE(&battle.current(), &teammate);
  EXPECT_NEAR(teammate.playerIconAnim->animatorInterface->iconPos.y, 0, 1e-3);
}

TEST(PlayerCard, TheSupportCardAndEmptySlotsLookDifferent) {
  // Slots 1 and 2 stay empty, and slot 3 is the support's.
  HudBattle battle("usePlayerIndexes 0 3");
  GP::PlayerIcon &first = *battle.player(0).playerIcon, &support = *battle.player(3).playerIcon;
  EXPECT_EQ(support.goldBorderTO->texID(), Sprite::_4P_BG_UPPER);
  EXPECT_EQ(support.playerNumTO->texID(), Sprite::_5P_GP);
  EXPECT_EQ(battle.player(3).ui->barBorderTO->texID(), Sprite::_4P_BG_DOWNER);
  Vector3 way = support.blackBorderTO->myT()->LocalPosition() - first.blackBorderTO->myT()->LocalPosition();
  EXPECT_LT(Distance(way, Vector3(0, 0.071f)), 1e-4);
  // Three slots lie between the two cards, each 0.8459155 wide, about 2.54 together.
  EXPECT_NEAR(support.pos().x - first.pos().x, 3 * 0.8459155, 1e-4);

  Ref<SceneObject> empty = GPObjs::myT()->Find("EmptyPlayer 2");
  EXPECT_EQ(empty->Find("_1P_BG_UPPER")->GetComponent<TexObj>()->color32(), Color32(125, 125, 125));
  EXPECT_EQ(empty->Find("EMPTY_LOGO_00")->GetComponent<TexObj>()->color32(), Color32());
}

TEST(PlayerCard, ATintKeepsTheBlendOfItsBorders) {
  HudBattle battle;
  GP::PlayerIcon& card = *battle.player(1).playerIcon;
  // The blend comes first and the tint second, and the tint's alpha multiplies both shares: gold
  // 0.25 * 0.8 = 0.2, black 0.75 * 0.8 = 0.6. A tint that simply wrote its alpha would leave both
  // at 0.8.
  card.SetCurrentBorderValue(0.25f);
  card.SetBorderColor({1, 0, 0, 0.8f});
  EXPECT_NEAR(card.goldBorderTO->alpha(), 0.2, 0.01);
  EXPECT_NEAR(card.blackBorderTO->alpha(), 0.6, 0.01);
}

TEST(PlayerPanel, StatusesOfOneKindTakeTurns) {
  HudBattle battle;
  GP::Player& player = battle.player(1);
  auto shown = [&] { return battle.IconsIn(player.ui->myT); };
  auto comes = [&](const Numbers& numbers) {
    return battle.drive().WaitFor([&] { return shown() == numbers; }, 5);
  };

  battle.Give(player, HudBattle::AtkUp, 1);
  battle.Give(player, HudBattle::Slow, 9);
  EXPECT_EQ(shown(), (Numbers{"1", "9"}));
  // Two statuses of different kinds have a place each, so neither gives way within 2.5 seconds,
  // which is longer than a turn.
  EXPECT_FALSE(battle.drive().WaitFor([&] { return shown().size() != 2; }, 2.5));

  // These two share the place of status 1, while 9 keeps its own. That place goes 1, 2, 3, 1, 2,
  // and the numbers are listed in the order in which the statuses were given, so 1 stands before 9
  // but 2 and 3 after it.
  battle.Give(player, HudBattle::SpdUp, 2);
  battle.Give(player, HudBattle::DmgReduce, 3);
  // Waiting for the change itself sets the beat for the steps of 2.4 seconds below.
  ASSERT_TRUE(comes({"9", "2"}));
  for (const Numbers& next : {Numbers{"9", "3"}, {"1", "9"}, {"9", "2"}}) {
    battle.Run(2.4);
    EXPECT_EQ(shown(), next);
  }

  player.statuses->RemoveAllStatuses();
  // The icons outlast their statuses for a moment. Once gone they have to stay away for more than
  // a turn, or the rotation would still be running.
  EXPECT_EQ(shown(), (Numbers{"9", "2"}));
  EXPECT_TRUE(comes({}));
  EXPECT_FALSE(battle.drive().WaitFor([&] { return !shown().empty(); }, 2.5));
}

TEST(PlayerPanel, FollowsHitsAndTheFall) {
  HudBattle battle;
  GP::Player& player = battle.player(1);
  XBar& bar = *player.ui->hpBar;
  // Taken before the hit, as the later width is measured against it: 300 points cost three tenths.
  float full = bar.currentWidth();
  battle.Hit(player, 300);
  EXPECT_TRUE(bar.myT()->Find("DamageTrail")->Active());
  battle.Run(0.5);
  EXPECT_NEAR(bar.currentWidth() / full, 0.7, 0.01);

  player.Die(false);
  battle.Run(1);
  EXPECT_EQ(bar.barTO->texID(), Sprite::deathBar);
  EXPECT_TRUE(player.myT->Find("RETIRE_00")->Active());
  EXPECT_EQ(player.playerIcon->faceTO->customShaderVal(), 1);

  player.Resurrect();
  battle.Run(1);
  EXPECT_EQ(bar.barTO->texID(), Sprite::_1P_HP_BAR);
  EXPECT_FALSE(player.myT->Find("RETIRE_00")->Active());
  EXPECT_EQ(player.playerIcon->faceTO->customShaderVal(), 0);
  EXPECT_EQ(player.playerIcon->faceTO->color32(), Color32());
}

TEST(SkillButton, PopsInWhenReadyAndSwellsAwayWhenUsed) {
  HudBattle battle("coolTime 2");
  GP::Player& player = battle.player(1);
  GP::PlayerSkillReadyIcon& button = *player.ui->skillReadyIcon;
  TexObj& ready = *button.skillReadyTO;
  EXPECT_EQ(button.skillCDText->text(), "2");
  EXPECT_FALSE(ready.myR()->Enabled());

  // The second round shows that the button starts afresh at scale 1 and alpha 1, though the first
  // use left it swollen and faded.
  for (int use = 0; use < 2; ++use) {
    player.ModifyCurrentCD(0);
    battle.Run(0.1);
    EXPECT_TRUE(ready.myR()->Enabled());
    EXPECT_EQ(ready.alpha(), 1);
    EXPECT_EQ(ready.myT()->LocalScale().x, 1);
    EXPECT_GT(button.glow->alpha(), 0.8);
    EXPECT_NEAR(button.glow->myT()->LocalScale().x, 2, 0.05);
    battle.Run(0.55);
    EXPECT_FALSE(button.glow->myR()->Enabled());
    // The button is ready already and its glow is over, so this call must not light it again.
    button.ShowCanUseActiveSkill(false);
    EXPECT_FALSE(button.glow->myR()->Enabled());

    button.UseSkill();
    battle.Run(0.25);
    EXPECT_GT(ready.myT()->LocalScale().x, 1.5);
    EXPECT_LT(ready.alpha(), 0.3);
    battle.Run(0.1);
    EXPECT_FALSE(ready.myR()->Enabled());
  }
}

TEST(SkillButton, DimsOnceAndBrightensAgain) {
  HudBattle battle;
  GP::PlayerSkillReadyIcon& button = *battle.player(1).ui->skillReadyIcon;
  button.ActiveSkillCanPress(false);
  battle.Run(0.35);
  // The first dimming is over by now. If the second began again from white, the colour 0.1 seconds
  // later would be brighter than 125.
  button.ActiveSkillCanPress(false);
  battle.Run(0.1);
  EXPECT_EQ(button.skillBaseTO->color32(), Color32(125, 125, 125));
  EXPECT_EQ(button.skillCDText->color32(), Color32(125, 125, 125));
  button.ActiveSkillCanPress(true);
  battle.Run(0.35);
  EXPECT_EQ(button.skillReadyTO->color32(), Color32());
}

TEST(SkillButton, ASkillThatIsReadyIsDimUntilItCanBeUsed) {
  const Color32 dim(125, 125, 125);
  // The enemy has enough hit points to outlive the shot below, so the battle comes round to
  // another move.
  HudBattle battle("coolTime 2\n enemyHP 90000");
  auto color = [&] { return battle.player(1).ui->skillReadyIcon->skillReadyTO->color32(); };
  battle.player(1).ui->skillReadyIcon->ActiveSkillCanPress(false);  // as for a partner's
  battle.Run(0.35);
  // Becoming ready must not undo the dimming.
  battle.player(1).ModifyCurrentCD(0);
  EXPECT_EQ(color(), dim);

  BattlePlayer fighter(battle.drive());
  fighter.Shoots({0, 1});
  ASSERT_TRUE(fighter.WaitsForMove());
  battle.Resume();
  // Resume alone doesn't brighten the button. That takes the next wait for a move and then 0.35
  // seconds of fading.
  EXPECT_EQ(color(), dim);
  ASSERT_TRUE(fighter.WaitsForMove());
  battle.Run(0.35);
  EXPECT_EQ(color(), Color32());
}
