/*
 * Checks the parts of the battle's display one by one: the layout, status icons, the enemy's
 * panel, the counters, the fever gauge and the team's HP. The tests act through hits, statuses,
 * taps or direct calls on the main UI, let time pass, and then read widths, texts, sprites and
 * positions from the scene. Widths are compared with those of the layout's layers, so a bar is
 * measured as a share of its full length. Many checks come in pairs just before and just after a
 * change is due, which pins down its time.
 */
#include <gtest/gtest.h>

#include "HudBattle.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/GPStatusIcon.h"
#include "battle/hud/bars/CustomBar.h"
#include "battle/hud/bars/XBar.h"
#include "battle/hud/fever/FeverReadyIcon.h"
#include "battle/hud/team/TeamHP.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Numbers = std::vector<std::string>;
using Sprite = Tex::main;

namespace {

constexpr float Pixel = SymbolicConstant::toGPCamScale;

// Turns a height in the scene, which grows upward, into layout pixels counted down from the top
// edge of the camera.
float FromTop(float y) {
  return (SymbolicConstant::gpCamTop - y) / Pixel;
}

float WidthOf(const char* layer) {
  return GpUiHandler::uiBuilderBattle().GetInfo(layer)->width();
}

// How much of the enemy's HP bar the red trail covers; none while it is hidden.
std::optional<float> Trail(const HudBattle& battle) {
  Ref<SceneObject> trail = battle.hud().hpBar->myT()->Find("DamageTrail");
  // With no trail the tests compare value_or(0), so a trail that is missing fails the check
  // instead of throwing.
  if (!trail->Active()) return {};
  // Measured on the mesh itself, so 0.8 means that the trail reaches over 80% of the full bar.
  return trail->GetComponentBelow<TexObj>()->myMesh->GetBounds().Size().x / WidthOf("ENEMY_HP");
}

}  // namespace

TEST(BattleLayout, AgreesWithThePlacesThatTheCodeKnows) {
  HudBattle battle;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderBattle();
  EXPECT_NEAR(FromTop(layout.GetInfo("NEW_ARROW_HEAD")->bottom()), 710, 0.01);
  // The 2D camera rests at x = -200, so this is the middle of the screen and other places are
  // measured from it.
  EXPECT_NEAR(layout.GetInfo("NEW_ARROW_HEAD")->x, -200, 1e-4);
  EXPECT_NEAR(FromTop(layout.GetInfo("PLAYER_BG")->top()), 718, 0.01);
  EXPECT_NEAR(FromTop(layout.GetInfo("PLAYER_BG")->bottom()), 1136, 0.01);
  // The bar has to cover at least the stretch from 176 to 435 pixels: it may begin higher and end
  // lower, but not the reverse.
  EXPECT_LE(FromTop(layout.GetInfo("ATB_BAR")->top()), 176);
  EXPECT_GE(FromTop(layout.GetInfo("ATB_BAR")->bottom()), 435);
  EXPECT_NEAR(GpUiHandler::uiBuilder().GetInfo("GOLD_PSKILL")->x, -200 - 80 * Pixel, 0.01);

  // The tutorial points at these.
  GPUIBuilder::Info hp = layout.GetInfo("ENEMY_HP_BG");
  EXPECT_NEAR((hp->x + 200) / Pixel, 10, 1);
  // Counted upward from the middle of the screen, unlike the values of FromTop.
  EXPECT_NEAR(hp->y / Pixel, 521, 1);
  EXPECT_NEAR(hp->width() / Pixel, 400, 1);
  EXPECT_NEAR((battle.player(3).myT->Position().x + 200) / Pixel, 240, 1);
  EXPECT_TRUE(battle.Part("MENUICON"));
}

TEST(BattleLayout, PutsQuadsAndNumbersOnTheirLayers) {
  HudBattle battle;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderBattle();
  GPUIBuilder::Info layer = layout.GetInfo("ENEMY_HP_BG");

  // Without a camera the quad takes the place and width of the ENEMY_HP_BG layer as they are, and
  // the second argument is its depth.
  Ref<TexObj> flat = layout.CreateTex(0x200ab, -20);
  EXPECT_EQ(flat->myT()->Position(), layer->GetPos(-20));
  EXPECT_EQ(flat->width(), layer->width());

  Cam3DControl& camera = *battle->cam3D;
  // With a 3D camera the second argument is the distance from that camera. The quad has to look
  // the same as the flat one: seen through the camera it lands on the same place, and its width
  // times the scale at distance 30 is the width of the layer.
  Ref<TexObj> deep = layout.CreateTex(0x200ab, 30, &camera);
  EXPECT_NEAR(camera.myCam->DistanceTo(deep->myT()->Position()), 30, 0.01);
  EXPECT_LT(Distance(camera.Cam3DTo2DPos(deep->myT()->Position(), 0), layer->GetPos(0)), 0.01);
  EXPECT_NEAR(deep->width() * camera.Cam3DTo2DScale(30), layer->width(), 1e-4);

  // The text's height is the layer's times the last argument, here one half, while its place stays
  // that of the layer.
  Ref<MText> half = layout.CreateTxtWithImageLayer("ENEMY_HP_BG", MFont::FontType::Timer, 2, -5, 0.5f);
  EXPECT_EQ(half->fontSize, layer->height() / 2);
  EXPECT_EQ(half->myT()->Position(), layer->GetPos(-5));
}

TEST(StatusIcon, ShowsMarksAndANumberInTheFontOfItsElement) {
  HudBattle battle;
  GPStatusIcon icon;
  icon.Init(TexManager::GetSharedMat(Sprite::ATKUP, &icon), 100);
  Ref<MText> number = icon.myT->GetComponentBelow<MText>();
  Ref<SceneObject> upperRight = icon.myT->Child(1);

  struct Case {
    int32_t number, element, mark;
    const char* text;
    MFont::FontType font;
    float x;
  };
  // All cases go through one icon in turn, so the third must also clear the number and the mark
  // that the second put there. Numbers are drawn only from 0 to 99, as 100 and -1 give an empty
  // text. A number of two or more digits moves left, from 30 to 22.5, even when it isn't drawn.
  for (const Case& with : {Case{7, 6, -1, "7", MFont::FontType::iconNumTextNorm, 30},
                           {12, 2, Sprite::iconFire, "12", MFont::FontType::iconNumTextFire, 22.5f},
                           {100, 1, -1, "", MFont::FontType::iconNumTextFire, 22.5f},
                           {-1, 1, -1, "", MFont::FontType::iconNumTextFire, 30}}) {
    GP::StatusIconInfo info(Sprite::BURN);
    info.textNum = with.number, info.textElement = with.element, info.additionalTexID = with.mark;
    icon.Set(info);
    EXPECT_EQ(icon.mainTO->texID(), Sprite::BURN);
    EXPECT_EQ(number->text(), with.text);
    EXPECT_EQ(number->mFont()->fontType(), with.font) << with.number;
    EXPECT_NEAR(number->myT()->LocalPosition().x, with.x, 1e-3);
    // The mark in the corner is hidden by a scale of 0, not by switching its object off, so its
    // scale is what tells.
    EXPECT_EQ(upperRight->LocalScale().x, with.mark < 0 ? 0 : 1);
  }
}

TEST(EnemyPanel, QuickHitsShareOneTrail) {
  HudBattle battle("enemyHP 1000000");
  auto bar = [&] { return battle.hud().hpBar->currentWidth() / WidthOf("ENEMY_HP"); };
  battle.Hit(battle.enemy(), 200000);
  // Alone, a hit of 200000 leaves the bar at 0.8, and its trail is gone within 1.4 seconds.
  battle.Run(1.4);
  EXPECT_FALSE(Trail(battle));

  battle.Hit(battle.enemy(), 300000);
  // In the moment of the hit neither has moved: the bar still stands at 0.8 and the trail covers
  // what it had before. The bar then flashes and shrinks to 0.5 within half a second.
  EXPECT_NEAR(Trail(battle).value_or(0), 0.8, 0.01);
  EXPECT_NEAR(bar(), 0.8, 0.01);
  battle.Run(0.1);
  EXPECT_GT(battle.hud().hpBar->barTO->flashValue(), 0.9);
  battle.Run(0.4);
  EXPECT_NEAR(bar(), 0.5, 0.01);
  EXPECT_EQ(battle.hud().hpBar->barTO->flashValue(), 0);

  // Comes while the trail of the hit before is still there. The trail keeps its start at 0.8
  // instead of beginning anew at 0.5, and its time starts over: it is still seen 1.7 seconds after
  // the earlier hit, and goes 1.4 seconds after this one.
  battle.Hit(battle.enemy(), 100000);
  battle.Run(1.2);
  EXPECT_NEAR(Trail(battle).value_or(0), 0.8, 0.01);
  battle.Run(0.2);
  EXPECT_FALSE(Trail(battle));
}

TEST(EnemyPanel, TheTrailOfASurvivedHitIsWhatItTook) {
  // The passive skill set here lets the enemy live through the hit with 1 HP. The options are
  // repeated only because the change comes after them.
  HudBattle battle("enemyHP 1000", {.draws = false}, [](GP::GPData& data) {
    data.waveDatas[0].enemyData[0].passiveSkillInfo = {{62, {100, 9}, 1}};
  });
  battle.enemy().ModifyCurrentHP(300);
  battle.Hit(battle.enemy(), 2000);
  EXPECT_EQ(battle.enemy().currentHP(), 1);
  // The trail covers the 300 of 1000 HP that were there, not the 2000 of the hit.
  EXPECT_NEAR(Trail(battle).value_or(0), 0.3, 0.01);
}

TEST(EnemyPanel, ShowsTenStatusesAndPopsOnlyNewOnes) {
  HudBattle battle;
  for (int turns : {1, 2, 3, 4, 5, 6, 7, 8, 9, 100, 11, 12})
    battle.Give(battle.enemy(), HudBattle::AtkUp, turns);
  // Of twelve statuses the first ten get icons, in the order they were given. The tenth has 100
  // turns, too many for a number, so its icon is shown with an empty text.
  EXPECT_EQ(battle.IconsIn(battle.hud().gpUIParent),
            (Numbers{"1", "2", "3", "4", "5", "6", "7", "8", "9", ""}));
  Ref<SceneObject> first = battle.Part("StatusIcon");
  EXPECT_EQ(first->LocalScale().x, 2);
  battle.Run(0.35);
  // Showing the icons again without a new status must not make them pop a second time.
  battle.hud().ShowStatusIcon();
  EXPECT_EQ(first->LocalScale().x, 1);

  battle.enemy().statuses->RemoveAllStatuses();
  EXPECT_EQ(battle.IconsIn(battle.hud().gpUIParent), Numbers{});
  // The icon objects are used again, so the first one, emptied before, has to pop for a status
  // that is new in it.
  battle.Give(battle.enemy(), HudBattle::SpdUp, 3);
  EXPECT_EQ(first->LocalScale().x, 2);
}

TEST(EnemyPanel, ShakesGoTowardTheWallAndEndAtRest) {
  HudBattle battle;
  // How far the camera is from its place of rest, which is also its depth of -125.
  auto offset = [&] { return battle->cam2D->myT->Position() - Vector3(-200, 0, -125); };
  // Wall 0 pushes the camera up, 2 to the left and 3 to the right. Wall 1 and numbers outside 0 to
  // 3 must leave it where it is. Only the direction is compared, so the strength of the shake may
  // change freely.
  for (auto [wall, way] :
       {std::pair(0, Vector3(0, 1)), {2, {-1, 0}}, {3, {1, 0}}, {1, {}}, {-1, {}}, {4, {}}}) {
    battle.hud().ShakeCam2D(wall);
    battle.drive().Frame();
    EXPECT_LT(Distance(offset().Normalized(), way), 0.01) << wall;
    battle.Run(0.15);
    EXPECT_EQ(offset(), Vector3());
  }
  // Each shake starts two frames into the one before. If it took the shaken place for the place of
  // rest, the camera would drift a little further each time and not come back.
  for (int wall : {0, 2, 0, 3, 2}) {
    battle.hud().ShakeCam2D(wall);
    battle.drive().Frame(2);
  }
  battle.Run(0.15);
  EXPECT_LT(offset().Length(), 1e-4);
}

TEST(Counters, ShowTurnsWavesLevelAndAimTime) {
  HudBattle battle("turns 25");
  GP::MainUI& hud = battle.hud();
  EXPECT_EQ(hud.timeLeftText->text(), "25");
  EXPECT_EQ(battle.Number("WAVECURRENT_4") + "/" + battle.Number("WAVETOTAL_4"), "1/3");

  // Turns below zero are shown as 0.
  hud.UpdateTimeLeftText(-3);
  EXPECT_EQ(hud.timeLeftText->text(), "0");
  // The text turns red only below ten: 10 keeps the plain colour and 9 is red.
  hud.UpdateTimeLeft(10);
  EXPECT_EQ(hud.timeLeftText->color32(), engine::Color32());
  hud.UpdateTimeLeft(9);
  EXPECT_EQ(hud.timeLeftText->color32(), engine::Color32(234, 0, 0));
  hud.ResetTimeLeftText();
  EXPECT_EQ(hud.timeLeftText->color32(), engine::Color32());

  hud.SetCatcherLevel(12);
  EXPECT_EQ(battle.Number("ARROW_LEVEL_TXT"), "12");
  // Level 0 leaves the text empty instead of showing a zero.
  hud.SetCatcherLevel(0);
  EXPECT_EQ(battle.Number("ARROW_LEVEL_TXT"), "");
  // The bar shows the share of the maximum, 2.5 of 10, so a quarter of its layer.
  hud.SetFishingWeight(0, 2.5f, 10);
  EXPECT_NEAR(hud.weightMaxBar->currentWidth() / WidthOf("TIME_BAR"), 0.25, 1e-4);
}

TEST(Counters, ABoxFliesIntoTheCounterWhichKeepsTheBestOne) {
  HudBattle battle;
  GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->SetRewardBoxIcons({2, 1, 3});
  Ref<TexObj> counter = battle.Part("Boxes")->GetComponent<TexObj>();
  Ref<TexObj> box = battle.Part("DropBox")->GetComponent<TexObj>();
  auto shown = [&] { return std::pair(counter->texID(), battle.Number("BOX_TXT_00")); };
  using Shown = std::pair<int, std::string>;

  battle.hud().DisplayDropBoxNum();
  // The count follows the current wave, which starts at 0. The picture is that of the best box so
  // far: A replaces B at wave 1 and then stays, also when the count goes to 2.
  EXPECT_EQ(shown(), Shown(Sprite::BOX_B_ICON, "0"));
  battle->waveLogic->currentWave = 1;
  battle.hud().DisplayDropBoxNum();
  EXPECT_EQ(shown(), Shown(Sprite::BOX_A_ICON, "1"));

  battle.hud().StartDropEffect(1);
  battle->waveLogic->currentWave = 2;  // the team walks on meanwhile
  battle.Run(0.5);
  EXPECT_EQ(box->texID(), Sprite::BOX_B_ICON);
  EXPECT_LT(Distance(box->myT()->Position(), Vector3(-200, 0.48f, -20)), 1e-4);
  // The wave is already 2 here, but the box is still on its way, so the counter must keep its old
  // number. It changes only when the box has landed and is hidden.
  EXPECT_EQ(shown(), Shown(Sprite::BOX_A_ICON, "1"));
  battle.Run(1.1);
  EXPECT_LT(Distance(box->myT()->Position(), counter->myT()->Position()), 1e-4);
  EXPECT_FALSE(box->myT()->Active());
  EXPECT_EQ(shown(), Shown(Sprite::BOX_A_ICON, "2"));
}

TEST(Counters, FadeWithTheHeaderWhileTheFeverStays) {
  HudBattle battle;
  battle.Give(battle.enemy(), HudBattle::AtkUp, 3);
  battle.hud().SetAlpha(0);
  Numbers seen;
  // A quad can be hidden by its alpha or by a renderer that is switched off, as the caption of the
  // full gauge is, so both are asked.
  for (const auto& quad : battle.hud().gpUIParent->GetComponentsBelow<TexObj>())
    if (quad->alpha() > 0 && quad->myR()->Enabled()) seen.push_back(quad->myT()->Name());
  // The order in the scene doesn't matter here, so the names are sorted before they are compared.
  std::ranges::sort(seen);
  EXPECT_EQ(seen,
            (Numbers{"ENEMY_HP02_BG", "FEVER_BG", "FEVER_FRAME", "FEVER_OVERLAY", "FEVER_TXT", "TIME_BAR"}));
  EXPECT_EQ(battle.hud().timeLeftText->alpha(), 0);
}

TEST(Counters, WaitForTheFirstWaveAndItsEnemy) {
  // Not a HudBattle, whose constructor would already have waited for the first move, when these
  // parts are shown.
  TestBattle battle;
  auto isShown = [&](const char* part) { return battle->mainUI->gpUIParent->Find(part)->ActiveInScene(); };
  for (const char* part : {"ENEMY_ELEMENT_ICON", "WAVE", "WAVESLASH"}) EXPECT_FALSE(isShown(part)) << part;
  ASSERT_TRUE(BattlePlayer(battle.drive()).WaitsForMove());
  for (const char* part : {"ENEMY_ELEMENT_ICON", "WAVE", "WAVESLASH"}) EXPECT_TRUE(isShown(part)) << part;
}

TEST(FeverGauge, TurnsIntoTheFullOneAfterHalfASecond) {
  HudBattle battle;
  GP::MainUI& hud = battle.hud();
  float full = WidthOf("FEVER_GAGE_MAX");
  // The number is cut, not rounded: 99.5 gives 99.
  hud.SetFeverBar(0.995f);
  EXPECT_EQ(hud.feverBarCountText->text(), "99");
  EXPECT_FALSE(hud.feverMaxTextTO->myR()->Enabled());

  hud.SetFeverBar(1);
  // A full gauge never shows 100: the number stays as it was and the caption for the full gauge
  // takes the place of the usual one at once, while the bars change only later.
  EXPECT_EQ(hud.feverBarCountText->text(), "99");
  EXPECT_TRUE(hud.feverMaxTextTO->myR()->Enabled());
  EXPECT_FALSE(hud.feverTextTO->myR()->Enabled());
  battle.Run(0.4);
  // At 0.4 seconds the usual bar still does the filling; by 0.55 it is empty and the other stands
  // at full width.
  EXPECT_GT(hud.feverBar->currentWidth(), full / 2);
  EXPECT_LT(hud.feverIngBar->currentWidth(), full / 100);
  battle.Run(0.15);
  EXPECT_EQ(hud.feverBar->currentWidth(), 0);
  EXPECT_FLOAT_EQ(hud.feverIngBar->currentWidth(), full);
}

TEST(FeverGauge, SparksTakeTwoSecondsAtMostAndAreGoneThen) {
  HudBattle battle;
  GP::MainUI& hud = battle.hud();
  int parts = hud.gpUIParent->ChildCount();
  EXPECT_EQ(hud.ShowFeverEffect(0), 0);
  // The result is the time until the last spark is gone, 2.2 seconds for 10 and 2.7 for 20. The
  // wait of 2.7 at the end is thus enough for both, as the first set started half a second
  // earlier.
  EXPECT_FLOAT_EQ(hud.ShowFeverEffect(10), 2.2f);
  battle.Run(0.5);
  EXPECT_EQ(hud.gpUIParent->ChildCount(), parts + 4);
  EXPECT_FLOAT_EQ(hud.ShowFeverEffect(20), 2.7f);
  battle.Run(2.7);
  EXPECT_EQ(hud.gpUIParent->ChildCount(), parts);
}

TEST(FeverGauge, ItsCaptionTakesTheTapToo) {
  HudBattle battle;
  battle.hud().feverReadyIcon->ActiveFeverCanPress(true);
  const Vector3 caption = battle.hud().feverMaxTextTO->myT()->Position();
  // A third of the caption's height above its middle is still on the caption, but away from its
  // centre.
  battle.drive().Tap(BattlePlayer::PlaceOf(caption + Vector3(0, battle.hud().feverMaxTextTO->height() / 3)));
  EXPECT_TRUE(GP::PlayerEatBubbleHandler_JP::Current()->isInFever);
}

TEST(FeverGauge, ItsTapZoneStaysAsItWasSet) {
  HudBattle battle;
  GP::FeverReadyIcon& zone = *battle.hud().feverReadyIcon;
  for (int time = 0; time < 2; ++time) {
    zone.ActiveFeverCanPress(false);
    battle.drive().Frame();
    // Each call with false starts from the bright colour and fades to 125 again, so the second
    // round must look like the first and not begin dark.
    EXPECT_GT(zone.feverReadyTO->color32().r, 200) << "it darkens each time";
    battle.Run(0.5);
    EXPECT_EQ(zone.feverReadyTO->color32().r, 125);
  }
  // After being closed twice, the zone must still open and take a tap.
  zone.ActiveFeverCanPress(true);
  battle.Run(0.5);
  battle.Tap(battle.hud().feverBarBGTO->myT());
  EXPECT_TRUE(GP::PlayerEatBubbleHandler_JP::Current()->isInFever);
}

TEST(FeverGauge, OnlyAFullOneBringsTheRushButtonWhichWaitsForItsTime) {
  HudBattle battle("enemyHP 100000");
  auto* style = GP::PlayerEatBubbleHandler_JP::Current();
  Ref<SceneObject> gauge = battle.hud().feverBarBGTO->myT(), button = battle.Part("RUSH_BTN_BG1/RUSH_BTN");
  // An empty gauge takes no tap. A full one does, but only once a move has been made after it was
  // filled.
  battle.Tap(gauge);
  EXPECT_FALSE(style->isInFever);

  style->SetFeverGage(100);
  BattlePlayer fighter(battle.drive());
  fighter.Shoots({0, 1});
  ASSERT_TRUE(fighter.WaitsForMove());
  battle.Tap(gauge);
  ASSERT_TRUE(style->isInFever);
  // Counted from the tap on the gauge, the button is still hidden at 0.7 seconds and is there at
  // 2.
  battle.Run(0.7);
  EXPECT_FALSE(button->ActiveInScene());
  battle.Run(1.3);
  ASSERT_TRUE(button->ActiveInScene());

  // Reads the sprite while the finger is down, then checks that lifting it brings the plain one
  // back.
  auto spriteWhenPressed = [&] {
    engine::Vector2 place = BattlePlayer::PlaceOf(button->Position());
    battle.drive().Press(place);
    int sprite = button->GetComponent<TexObj>()->texID();
    battle.drive().Release(place);
    EXPECT_EQ(button->GetComponent<TexObj>()->texID(), Sprite::RUSH_BTN);
    return sprite;
  };
  // At 2 seconds the button can be seen but ignores the press; at 3.2 it reacts.
  EXPECT_EQ(spriteWhenPressed(), Sprite::RUSH_BTN);
  battle.Run(1.2);
  EXPECT_EQ(spriteWhenPressed(), Sprite::RUSH_BTN_ON);

  // Neither list of statuses may open while the fever lasts.
  battle.hud().BuffMenu(&battle.enemy());
  battle.hud().BuffMenu2(&battle.player());
  EXPECT_FALSE(battle.hud().isMenuShowing);

  // About 8.4 seconds after the tap the fever is over: the button is gone, the usual caption is
  // back and the gauge is empty.
  battle.Run(5.2);
  EXPECT_FALSE(button->ActiveInScene());
  EXPECT_TRUE(battle.hud().feverTextTO->myR()->Enabled());
  EXPECT_EQ(battle.hud().feverBarCountText->text(), "0");
}

TEST(TeamHP, MirrorsTheFirstPlayer) {
  HudBattle battle;
  // Has to be set before Init, which takes both the current and the maximum HP from it and writes
  // them with a comma between thousands.
  GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->team_hp = 12345;
  GP::TeamHP team;
  team.Init(battle.gp());
  Ref<SceneObject> plate = team.hpBar->myT()->Parent();
  EXPECT_EQ(team.hpText->text(), "12,345");
  EXPECT_EQ(team.hpMaxText->text(), "12,345");

  for (int turns = 1; turns <= 9; ++turns) battle.Give(battle.player(), HudBattle::AtkUp, turns);
  team.ShowStatusIcon();
  // There is room for eight icons here, so the ninth status has none.
  EXPECT_EQ(battle.IconsIn(plate).size(), 8u);

  Ref<SceneObject> trail = team.hpBar->myT()->Find("DamageTrail");
  // The HP shown are those of the whole team, yet only a hit on player 0 starts the trail; the
  // others are ignored.
  team.DmgHPEffect(10, &battle.player(1));
  EXPECT_FALSE(trail->Active());
  team.DmgHPEffect(10, &battle.player(0));
  EXPECT_TRUE(trail->Active());

  Ref<SceneObject> head = team.goldArrowHeadTO->myT();
  Vector3 rest = head->LocalPosition();
  team.PlayArrowAnim();
  // A second start while the arrow already moves must not shift the place it returns to.
  team.PlayArrowAnim();
  EXPECT_TRUE(battle.drive().WaitFor([&] { return head->LocalPosition().y > rest.y + 0.049f; }, 0.7));
  // Pausing puts the arrow back exactly at rest, wherever it was on its way.
  team.PauseArrowAnim();
  battle.Run(0.2);
  EXPECT_EQ(head->LocalPosition(), rest);
  // The test made this one itself, so it also takes it down while the battle still stands.
  team.Destroy();
}
