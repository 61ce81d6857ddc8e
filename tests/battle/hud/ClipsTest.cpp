/*
 * Plays the animations of cards, enemy, numbers and banners in a running battle and looks at what
 * they leave on the screen. The usual course is to start a clip, let a measured time pass with Run
 * or Frame, and read positions, alpha values and active flags. Many tests look twice, once while
 * the clip must be visible and once after it, since a clip that never showed would also leave
 * nothing behind. The last two tests check how text outlines and animated colours reach the
 * renderers.
 */
#include <gtest/gtest.h>

#include "HudBattle.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/animators/ColorAnimators.h"
#include "battle/presentation/animators/EnemyIconAnim.h"
#include "battle/presentation/animators/GPAnimatorController.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/texts/ClearAllBubbleEffect.h"
#include "battle/presentation/texts/ComboText.h"
#include "battle/presentation/texts/GP3DText.h"
#include "engine/animation/Animator.h"
#include "engine/text/TextRenderer.h"
#include "engine/widgets/Widget.h"
#include "foundation/objects/GPObjs.h"

using engine::Color;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using GP::PlayerIconAnim;

namespace {

constexpr double Frame = Drive::FrameSeconds;

// How far above its place of rest a card stands.
float Lift(const GP::Player& player) {
  // The stored oriLocalPos is that of a raised card, 0.2 above rest. Adding 0.2 makes a resting
  // card give 0 and a raised one 0.2.
  return player.playerIcon->myT->LocalPosition().y - player.playerIcon->oriLocalPos.y + 0.2f;
}

Ref<engine::Animator> AnimatorOf(const GP::Player& player) {
  return player.playerIconAnim->animatorInterface->Object()->GetComponent<engine::Animator>();
}

}  // namespace

TEST(CardClips, OnlyTheCardWhoseTurnItIsStandsUp) {
  HudBattle battle("usePlayerIndexes 0 1 2");
  for (const GP::Player* player : battle->playerTeam->players()) {
    bool isCurrent = player == &battle.current();
    EXPECT_NEAR(Lift(*player), isCurrent ? 0.2 : 0, 1e-4);
    EXPECT_EQ(player->playerIcon->goldBorderTO->alpha(), isCurrent ? 1 : 0);
    // The animators of resting cards are switched off, so they cost nothing and do not write over
    // positions.
    EXPECT_EQ(AnimatorOf(*player)->Enabled(), isCurrent);
  }
  EXPECT_EQ(battle->playerIconsAnim->GetPlayerIconAnim(3), nullptr);
}

TEST(CardClips, ACardStaysInItsPocket) {
  HudBattle battle;
  GP::Player& player = battle.player(1);
  GP::PlayerIconPose& pose = *player.playerIconAnim->animatorInterface;
  Vector3 panel = player.ui->myT->Position();
  // The height is held between 0 and 0.2: 0.5 gives 0.2, -0.3 gives 0 and 0.1 passes unchanged.
  // The panel follows the card sideways but not upwards, so it is compared with its first place
  // plus 0.25 in x.
  for (auto [y, lift] : {std::pair(0.5f, 0.2f), {-0.3f, 0}, {0.1f, 0.1f}}) {
    pose.pos = {0.25f, y};
    battle.drive().Frame();
    EXPECT_NEAR(Lift(player), lift, 1e-4);
    EXPECT_LT(Distance(player.ui->myT->Position(), panel + Vector3(0.25f, 0)), 1e-4);
  }
}

TEST(CardClips, AnAttackLeavesOnceAndOnTime) {
  HudBattle battle;
  PlayerIconAnim& anim = *battle.player(1).playerIconAnim;
  struct Case {
    void (PlayerIconAnim::*play)();
    bool isHit;
    double earliest, latest;
  };
  // An ordinary attack leaves at 0.6 seconds, give or take the frames in which time advances. A
  // fever attack leaves almost at once. One that is hit at 0.3 seconds must still leave, or
  // whoever waits for the shot would wait for ever.
  for (const Case& attack : {Case{&PlayerIconAnim::PlayAtk, false, 0.6 - Frame, 0.6 + 2 * Frame},
                             {&PlayerIconAnim::PlayFeverAtk, false, 0, 0.2},
                             {&PlayerIconAnim::PlayAtk, true, 0.3, 1}}) {
    std::vector<double> shots;
    double start = engine::Time::Now();
    anim.endNormShootCallOnceEvent.Add([&] { shots.push_back(engine::Time::Now() - start); }, &anim, 0);
    (anim.*attack.play)();
    battle.Run(0.3);
    if (attack.isHit) anim.PlayTakeDmg();
    battle.Run(1);
    // A second attack on the same card must not call the listener again; otherwise shots would
    // hold two times.
    anim.PlayFeverAtk();
    battle.Run(0.3);
    ASSERT_EQ(shots.size(), 1u);
    EXPECT_GE(shots[0], attack.earliest);
    EXPECT_LE(shots[0], attack.latest);
  }
}

TEST(CardClips, AnInterruptedOneLeavesNothingStanding) {
  HudBattle battle;
  GP::Player& player = battle.player(1);
  PlayerIconAnim& anim = *player.playerIconAnim;
  // Each clip is cut off after 0.25 seconds by a hit, which then gets time to finish. What a clip
  // had switched on, such as the dark mask, the grey of a fallen card or the monster's figure, has
  // to be gone. One battle serves all the clips, so leftovers would also show in later rounds.
  for (auto play :
       {&PlayerIconAnim::PlayToCurrent, &PlayerIconAnim::PlayAtk, &PlayerIconAnim::PlayUseActiveSkill,
        &PlayerIconAnim::PlayDie, &PlayerIconAnim::PlayResurrect, &PlayerIconAnim::PlaySkillCharge}) {
    (anim.*play)();
    battle.Run(0.25);
    anim.PlayTakeDmg();
    battle.Run(0.6);
    EXPECT_EQ(anim.animatorInterface->cutinMaskAlpha, 0);
    EXPECT_EQ(anim.animatorInterface->greyValue, 0);
    EXPECT_FALSE(player.spineMonsterEffect->spineMosnter->myT->Active());
    EXPECT_FALSE(player.playerIcon->dummyPlayerIcon->myT->Active());
    EXPECT_NEAR(Lift(player), 0, 1e-4);
    EXPECT_FALSE(AnimatorOf(player)->Enabled());
  }
}

TEST(CardClips, TheFieldIsLightAgainWhenASkillLands) {
  HudBattle battle;
  PlayerIconAnim& anim = *battle.player(1).playerIconAnim;
  anim.PlayUseActiveSkill();
  battle.Run(1);
  EXPECT_GT(anim.animatorInterface->cutinMaskAlpha, 0.3);
  // Together 1.95 seconds after the start; the mask must be fully gone by then, not merely fading.
  battle.Run(0.95);
  EXPECT_EQ(anim.animatorInterface->cutinMaskAlpha, 0);
}

TEST(CardClips, TheAnimatorRunsWhileEitherLayerPlays) {
  HudBattle battle;
  GP::Player& player = battle.player(1);
  // The two clips run side by side. The end of one must not switch the animator off while the
  // other still plays, but once both are over it has to stop.
  player.playerIconAnim->PlayTakeDmg();
  player.playerIconAnim->PlayShowSkillIcon();
  battle.Run(0.3);
  EXPECT_TRUE(AnimatorOf(player)->Enabled());
  battle.Run(0.3);
  EXPECT_FALSE(AnimatorOf(player)->Enabled());
}

TEST(EnemyClips, LeaveTheFigureWhereItWas) {
  HudBattle battle;
  GP::SpineMonster& figure = *battle.enemy().spineMonster;
  Vector3 place = figure.myT->Position();
  battle->playerIconsAnim->PlayEnemyTakeDmgSkill();
  battle.Run(0.05);
  EXPECT_GT(Distance(figure.myT->Position(), place), 1);
  battle.Run(0.5);
  EXPECT_LT(Distance(figure.myT->Position(), place), 1e-3);

  // Once the clip is over it may no longer write the position, so a place set from outside has to
  // outlast the next frame.
  figure.myT->SetPosition({1, 2, 3});
  battle.drive().Frame();
  EXPECT_EQ(figure.myT->Position(), Vector3(1, 2, 3));
}

TEST(NumberClips, TheComboCountsUntilItEnds) {
  HudBattle battle;
  GP::ComboTextHandler& combo = *battle->playerTeam->comboTextHandler;
  Ref<MText> number = combo.numText;
  for (int i = 0; i < 10; ++i) combo.DisplayCombo();
  // A combo that comes while the display is off is not counted, so the number stays at 10 and not
  // 11.
  combo.isDisplayEnabled = false;
  combo.DisplayCombo();
  combo.isDisplayEnabled = true;
  battle.Run(1);
  EXPECT_EQ(number->text(), "10");
  EXPECT_TRUE(number->myT()->Active());
  EXPECT_EQ(number->alpha(), 1);

  combo.EndDisplayCombo();
  battle.Run(1);
  EXPECT_FALSE(number->myT()->Active());
  // The count begins again at 1, and the alpha must be back at 1 after the fading of the last
  // display.
  combo.DisplayCombo();
  battle.Run(1);
  EXPECT_EQ(number->text(), "1");
  EXPECT_EQ(number->alpha(), 1);
  EXPECT_LT(Distance(number->myT()->Position(), Vector3(-199.88f, -0.16f, -97)), 1e-3);
}

TEST(NumberClips, TheChargeFollowsTheCircle) {
  HudBattle battle("style 3");
  GP::SkillPercentTextHandler& charge = *battle->playerTeam->skillTextHandler;
  // The percentage is rounded down, so 99.9 shows as 99 and 100 appears only when the charge is
  // full.
  charge.DisplaySkillPercent(0.999f, {-200, 1});
  EXPECT_EQ(charge.numText->text(), "99");
  charge.DisplaySkillPercent(1, {-199, 2});
  battle.Run(0.5);
  EXPECT_EQ(charge.numText->text(), "100");
  // The number stands 0.12 to the left of the circle's second place and 0.1 below it, so it has
  // left the first one.
  EXPECT_LT(Distance(charge.numText->myT()->Position(), Vector3(-199.12f, 1.9f, -115)), 1e-3);
  charge.EndDisplayPercent();
  battle.Run(1);
  EXPECT_FALSE(charge.signText->myT()->Active());
}

TEST(NumberClips, DamageNumbersGoBackToTheirPool) {
  HudBattle battle;
  auto count = [](const std::string& text) {
    // Numbers with alpha 0 are left out, since a finished one may still exist below GPObjs with
    // its old text.
    return std::ranges::count_if(GPObjs::myT()->GetComponentsBelow<MText>(), [&](const auto& shown) {
      return shown->text() == text && shown->alpha() > 0;
    });
  };
  // Later rounds would show numbers that come back from the pool with an old text or still
  // invisible.
  for (int round = 0; round < 3; ++round) {
    for (int i = 0; i < 4; ++i) battle.Hit(battle.player(1), 37);
    battle.player(1).Heal(41);
    battle.Run(0.3);
    EXPECT_EQ(count("37"), 4);
    EXPECT_EQ(count("41"), 1);
    battle.Run(1);
    EXPECT_EQ(count("37") + count("41"), 0);
  }
}

TEST(NumberClips, TheTurnsEchoWhenOnePasses) {
  HudBattle battle;
  Ref<MText> echo = battle.hud().dummyTimeLeftText;
  EXPECT_EQ(echo->alpha(), 0);
  battle.hud().PlayTimeTextJumpAnim();
  battle.Run(0.15);
  // Both bounds are kept loose: the echo has to be seen and enlarged at this moment, whatever its
  // exact curve.
  EXPECT_GT(echo->alpha(), 0.3);
  EXPECT_GT(echo->myT()->LocalScale().x, 1.2);
  battle.Run(0.5);
  EXPECT_EQ(echo->alpha(), 0);
}

TEST(AllClear, ShowsItsEchoLaterAndHidesItself) {
  HudBattle battle;
  // Taken before Init, so that the banner's three objects are the ones that follow this many
  // children.
  int others = GPObjs::myT()->ChildCount();
  GP::ClearAllBubbleEffect banner;
  banner.Init();
  auto shown = [&] {
    const auto& all = GPObjs::myT()->Children();
    return std::count_if(all.begin() + others, all.begin() + others + 3,
                         [](auto* quad) { return quad->Active(); });
  };
  // The second display begins at 1.05 seconds, while the first still shows all three parts. It has
  // to start over with one part, and the hiding due from the first must not cut it short.
  for (int time = 0; time < 2; ++time) {
    banner.Display();
    EXPECT_EQ(shown(), 1);
    battle.Run(0.1);
    EXPECT_EQ(shown(), 3);
    battle.Run(0.95);
    EXPECT_EQ(shown(), 3);
  }
  battle.Run(0.2);
  EXPECT_EQ(shown(), 0);
  banner.Destroy();
}

TEST(OutlinedText, KeepsTheTextApartFromItsOutline) {
  HudBattle battle;
  GP::GP3DText text;
  text.Init8(0.9f, Color::Red);
  text.SetText("ねこ");
  text.SetOutlineColor(Color::Blue);
  text.SetAlpha(0.5f);
  auto meshes = text.myT->GetComponentsBelow<engine::TextRenderer>();
  // One mesh for the text and eight for the outline. The outline's colour leaves the white text
  // alone, while the alpha applies to both.
  ASSERT_EQ(meshes.size(), 9u);
  EXPECT_EQ(meshes[0]->Style().color, Color(1, 1, 1, 0.5f));
  EXPECT_EQ(meshes[8]->Style().color, Color(0, 0, 1, 0.5f));
  EXPECT_EQ(meshes[8]->GetText(), "ねこ");
  EXPECT_EQ(meshes[8]->Object()->LocalPosition(), Vector3(0.9f, -0.9f, 0.1f));
}

TEST(ColorClips, AColourWinsOverAnAlphaAndTintsDoNotAddUp) {
  HudBattle battle;
  Ref<MText> text = MText::Create(1, 1, MFont::Create(MFont::FontType::Timer));
  auto clip = text->myT()->AddComponent<GP::AnimatorInterface>();
  text->myT()->AddComponent<GP::SetAnimatorInterface>();
  // Both change in the same frame and the colour's own alpha wins: 0.2 * 255 = 51, not 0.8 * 255 =
  // 204. When the alpha alone changes afterwards, it takes effect.
  clip->color = {1, 0, 0, 0.2f}, clip->alpha = 0.8f;
  battle.drive().Frame();
  EXPECT_EQ(text->color32(), engine::Color32(255, 0, 0, 51));
  clip->alpha = 1;
  battle.drive().Frame();
  EXPECT_EQ(text->color32(), engine::Color32(255, 0, 0));

  auto widget = SceneObject::Create("Widget")->AddComponent<engine::Widget>();
  widget->SetColor({1, 0.5f, 1});
  auto tint = widget->Object()->AddComponent<WIDAAnimWrapper>();
  tint->mColor = {0.5f, 0.5f, 1};
  // Three frames show that the tint is applied to the widget's own colour and not to the last
  // result: green stays at 0.5 * 0.5 = 0.25. Switching the tint off brings the own colour back
  // without another frame.
  battle.drive().Frame(3);
  EXPECT_EQ(widget->GetColor(), Color(0.5f, 0.25f, 1));
  tint->SetEnabled(false);
  EXPECT_EQ(widget->GetColor(), Color(1, 0.5f, 1));
}
