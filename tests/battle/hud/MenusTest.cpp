/*
 * Checks the dialogs that open over a battle: settings, the question about quitting, lists of
 * statuses, details of skills and the question about using one. While one is open the battle is
 * held, which means that the main UI says a menu is showing and the buttons of the battle are
 * locked; closing it has to undo both. The tests open and close dialogs by touch, by the back key
 * or by direct calls, and look for their texts in the whole scene. Dialogs come and go with
 * animations, so waits stand between the steps.
 */
#include <gtest/gtest.h>

#include "HudBattle.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/hud/MPDialog.h"
#include "battle/hud/StatusInfoView.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/input/ButtonDetection.h"
#include "engine/canvas/CanvasText.h"
#include "engine/platform/Storage.h"
#include "frontend2/KOVA_DialogBase.h"
#include "frontend2/menu/ConfigContents.h"
#include "render2d/screen/ColorLayer.h"
#include "server/logic/UserSettingLogic.h"
#include "ui/dialog/PopupDialogView.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;

namespace {

struct MenuBattle : HudBattle {
  using HudBattle::HudBattle;

  // The flag and the lock must agree with each other as well as with the question, so a battle
  // that is held only by half fails for true and for false.
  testing::AssertionResult IsHeld(bool held) const {
    bool isLocked = !gp()->cam2D->buttonDetection->enabled();
    if (hud().isMenuShowing == held && isLocked == held) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "menu " << hud().isMenuShowing << ", locked " << isLocked;
  }
  // The text must match a whole label that isn't faded out, with its parents' alpha counted in.
  // Where the label stands in the scene doesn't matter.
  static bool Says(const std::string& text) {
    return std::ranges::any_of(Scene::FindComponents<engine::Label>(), [&](const auto& label) {
      return label->FinalAlpha() > 0 && label->Text() == text;
    });
  }
  // Waits before the tap for a dialog to finish opening and after it for one to close. The
  // ASSERT_TRUE leaves only this method, so the test goes on without the tap.
  void Touch(const Ref<SceneObject>& control) {
    Run(0.6);
    auto place = engine::TouchReceiver::PointOn(*control);
    ASSERT_TRUE(place) << control->Path();
    drive().Tap(*place);
    Run(0.6);
  }
  // 0.4 seconds of holding are enough for the long press that opens the details; the wait after it
  // lets them appear.
  void Hold(const GP::Player& player) {
    engine::Vector2 place = BattlePlayer::PlaceOf(player.playerIcon->pos());
    drive().Press(place);
    Run(0.4);
    drive().Release(place);
    Run(0.5);
  }
  void OpenSettings() { Tap(Part("MENUICON")); }
  // The settings' second button doesn't close them but puts the question on top, so both dialogs
  // are open afterwards.
  void AskToQuit() {
    OpenSettings();
    Touch(hud().settingView->m_Dialog_CanselButton->Object());
  }
};

size_t CanvasDialogs() {
  return Scene::FindComponents<KOVA_DialogBase>().size();
}

}  // namespace

TEST(BattleMenu, TheSettingsHoldTheBattleUntilTheyClose) {
  MenuBattle battle;
  battle.OpenSettings();
  // With the settings already open, this must not open them a second time.
  battle.hud().StartMenu();  // the back key
  EXPECT_EQ(CanvasDialogs(), 1u);
  EXPECT_TRUE(battle.IsHeld(true));
  battle.Touch(battle.hud().settingView->m_Dialog_EnterButton->Object());
  EXPECT_EQ(CanvasDialogs(), 0u);
  EXPECT_TRUE(battle.IsHeld(false));
}

TEST(BattleMenu, QuittingAsksFirst) {
  MenuBattle battle;
  battle.AskToQuit();
  EXPECT_TRUE(battle.IsHeld(true));
  battle.Touch(battle.hud().quitGameDialog->m_Dialog_CanselButton->Object());
  EXPECT_EQ(CanvasDialogs(), 0u);
  EXPECT_TRUE(battle.IsHeld(false));

  battle.AskToQuit();
  // Hiding the settings takes the question above them along and frees the battle.
  battle.hud().HideSettingView();
  battle.Run(0.6);
  EXPECT_EQ(CanvasDialogs(), 0u);
  EXPECT_TRUE(battle.IsHeld(false));

  battle.AskToQuit();
  battle.Touch(battle.hud().quitGameDialog->m_Dialog_EnterButton->Object());
  ASSERT_TRUE(battle.WaitsForEnd());
  EXPECT_EQ(battle.endState, GP::GPEndState::QuitGame);
}

TEST(BattleMenu, SettingsAreShownAsStoredAndStoredAsChanged) {
  MenuBattle battle;
  UserSettingLogic& user = *UserSettingLogic::GetInstance();
  user.SetBgmEnabled(false);
  user.SetSeVolume(0.25f);
  battle.OpenSettings();
  battle.Run(0.6);
  Ref<ConfigContents> settings = Scene::FindComponent<ConfigContents>();
  // The switches stand the other way round from what is stored: On means that the sound is off.
  // Music was switched off above, so its switch is on, and a touch on it enables the music again.
  EXPECT_TRUE(settings->BGM_Toggle->On());
  EXPECT_FALSE(settings->Voice_Toggle->On());
  EXPECT_EQ(settings->SE_Slider->Value(), 0.25f);
  EXPECT_FALSE(settings->Push_Slider->Object()->ActiveInScene());
  EXPECT_FALSE(settings->Power_Slider->Object()->ActiveInScene());

  battle.Touch(settings->BGM_Toggle->Object());
  battle.Touch(settings->Voice_Toggle->Object());
  battle.Touch(settings->SE_Slider->Object());
  EXPECT_TRUE(user.GetBgmEnabled());
  EXPECT_FALSE(user.GetVOEnabled());
  // The touch lands in the middle of the slider, which is half the volume.
  EXPECT_NEAR(user.GetSeVolume(), 0.5, 0.02);
  // The slider serves as a switch here, and from 0.5 on it counts as on.
  for (auto [value, isOn] : {std::pair(0.5f, true), {0.49f, false}, {1, true}}) {
    settings->Skill_Slider->SetValue(value);
    EXPECT_EQ(user.GetSkillUseConfirmEnabled(), isOn);
  }
}

TEST(BattleMenu, AVolumeIsWrittenOnceItsFingerIsLiftedOrItsDialogGoes) {
  // Static so that the watcher can count without capturing anything; it is set back to 0 in each
  // round, after the dialog has opened.
  static int writes;
  MenuBattle battle;
  battle.Run(0.6);
  engine::Storage::SetWatcher([](const std::string&) { ++writes; });
  for (const bool isLifted : {true, false}) {
    battle.OpenSettings();
    battle.Run(0.6);
    auto slider = Scene::FindComponent<ConfigContents>()->SE_Slider;
    engine::Vector2 finger = *engine::TouchReceiver::PointOn(*slider->Object());
    writes = 0;
    battle.drive().Press(finger);
    for (int step = 0; step < 10; ++step) {
      battle.drive().Move(finger += {isLifted ? 5.0f : -5.0f, 0});
      battle.Run(0.05);
    }
    // Dragging changes the slider at each step but must not write to the storage yet.
    EXPECT_EQ(writes, 0);
    const float chosen = slider->Value();
    // In the first round lifting the finger writes the value, and closing the dialog must not
    // write it again. In the second the dialog goes while the finger is still down, and that has
    // to write it. Either way there is one write.
    if (isLifted) battle.drive().Release(finger);
    battle.hud().HideSettingView();
    battle.Run(0.6);
    EXPECT_EQ(writes, 1);
    EXPECT_NEAR(UserSettingLogic::GetInstance()->GetSeVolume(), chosen, 1e-5);
    if (!isLifted) battle.drive().Release(finger);
  }
  // The watcher belongs to the storage, not to this battle, and would go on counting in later
  // tests.
  engine::Storage::SetWatcher(nullptr);
}

TEST(BattleMenu, TheStatusesOfTheEnemyOpenFromItsIcons) {
  MenuBattle battle;
  battle.Give(battle.enemy(), HudBattle::AtkUp, 3, "いかり", "攻撃力があがる");
  battle.Give(battle.enemy(), HudBattle::SpdUp, 999, "かけあし");
  for (const char* button : {"05_01_battle_dialog/BTN_CLOSES", "05_01_battle_dialog/SU_BTN_CANCEL", ""}) {
    battle.Tap(battle.Part("StatusIcon"));
    battle.Run(0.5);
    ASSERT_TRUE(battle.IsHeld(true));
    ASSERT_TRUE(Scene::FindComponent<ColorLayer>());
    EXPECT_EQ(ColorLayer::GetColor().a, 0.5f);
    EXPECT_TRUE(battle.Says("いかり") && battle.Says("攻撃力があがる") && battle.Says("3TURN"));
    EXPECT_TRUE(battle.Says("かけあし"));
    // 999 turns are shown without a count, and the heading for status effects appears only in the
    // view of a player, which has values above it.
    EXPECT_FALSE(battle.Says("999TURN") || battle.Says("ステータス効果"));

    if (*button)
      battle.Touch(battle.hud().buffView->Object()->Find(button));
    else
      battle.hud().StartMenu();  // the back key
    battle.Run(0.5);
    EXPECT_TRUE(battle.IsHeld(false));
    EXPECT_FALSE(Scene::FindComponent<StatusInfoView>());
    EXPECT_EQ(CanvasDialogs(), 0u);
  }
}

TEST(BattleMenu, APlayersStatusesComeBelowItsValues) {
  MenuBattle battle("", {.draws = false}, [](GP::GPData& data) {
    // Both values lie on a half, and the view shows the even neighbour of each: 1234 for 1234.5
    // and 8 for 7.5.
    data.playerDatas.at(1).atk = Long("1234.5");
    data.playerDatas.at(1).spd = Long("7.5");
  });
  GP::Player& player = battle.player(1);
  battle.Give(player, HudBattle::DmgReduce, 2, "まもり");
  battle.Tap(player.ui->myT->Find("StatusIcon"));
  battle.Run(0.5);
  for (const char* text : {"1000", "1234", "8", "ノーマル", "-", "ステータス効果", "まもり", "2TURN"})
    EXPECT_TRUE(battle.Says(text)) << text;

  // The view belongs to this player, so his death closes it and frees the battle.
  player.Die(false);
  battle.Run(0.5);
  EXPECT_TRUE(battle.IsHeld(false));
  EXPECT_FALSE(Scene::FindComponent<StatusInfoView>());
}

// These players have no card, and the second no passive skill.
TEST(BattleMenu, ALongPressTellsOfTheSkillsThatAPlayerHas) {
  MenuBattle battle("playerPassiveSkillIDs0 4 \n playerPassiveSkillArgs0_0 10", {.draws = false},
                    HudBattle::NameSkills);
  battle.Hold(battle.player(0));
  EXPECT_TRUE(battle.IsHeld(true));
  EXPECT_TRUE(battle.Says("みずでっぽう") && battle.Says("はやおき"));
  battle.Touch(Scene::FindComponent<PopupDialogView>()->Object()->Find("Dialog_Buttons")->Child(0));
  EXPECT_TRUE(battle.IsHeld(false));

  battle.Hold(battle.player(1));
  EXPECT_TRUE(battle.Says("アクティブスキル"));
  EXPECT_FALSE(battle.Says("パッシブスキル"));
  Scene::FindComponent<PopupDialogView>()->OnBackButtonEvent();
  battle.Run(0.5);
  EXPECT_TRUE(battle.IsHeld(false));

  // The one that is leaving doesn't end the next.
  battle.Hold(battle.player(1));
  battle.hud().HideSkillDisplayView();
  // Free at once, though the details are still fading out. The settings open during that time, and
  // when the fading ends it must not unlock the battle under them.
  EXPECT_TRUE(battle.IsHeld(false));
  battle.hud().StartMenu();
  battle.Run(1);
  EXPECT_TRUE(battle.IsHeld(true));
}

TEST(BattleMenu, APressThatOutlastsTheBattleOpensNothing) {
  MenuBattle battle;
  battle.drive().Press(BattlePlayer::PlaceOf(battle.player().playerIcon->pos()));
  // The battle ends before the press has lasted long enough to count, and the finger stays down
  // past that time.
  battle.gp()->Victory();
  battle.Run(0.5);
  EXPECT_FALSE(battle.hud().isMenuShowing);
  EXPECT_FALSE(Scene::FindComponent<PopupDialogView>());
}

TEST(BattleMenu, AQuestionAboutASkillEndsWithItsSharedMove) {
  MenuBattle battle;
  battle->isMultiplay = true;
  battle.current().ShowSkillUsePopup();
  // The question is still there at 13 seconds and gone at 16, since the move it belongs to has run
  // out without an answer.
  battle.Run(13);
  EXPECT_TRUE(Scene::FindComponent<PopupDialogView>());
  battle.Run(3);
  EXPECT_FALSE(Scene::FindComponent<PopupDialogView>());
  EXPECT_TRUE(battle.IsHeld(false));
}

// As when another player of a shared battle has gone.
TEST(BattleMenu, AnAimThatADialogInterruptsIsDropped) {
  MenuBattle battle;
  BattlePlayer fighter(battle.drive());
  fighter.Aims({0, 1});
  EXPECT_FALSE(BattlePlayer::MayMove());
  // Opens while the finger is still down. The aim has to be dropped here, so that lifting the
  // finger afterwards doesn't shoot.
  MPDialog::OpenDialog();
  battle.Run(0.1);
  fighter.LetsGo();
  MPDialog::CloseDialog();
  EXPECT_TRUE(BattlePlayer::MayMove());
  // A tap after the dialog must not pick the old aim up again and shoot with it.
  battle.drive().Tap({320, 20});
  EXPECT_TRUE(BattlePlayer::MayMove()) << "a tap shoots";
}

TEST(BattleMenu, OthersSeeNoAimThatAMenuInterrupts) {
  MenuBattle battle;
  BattlePlayer(battle.drive()).Aims({0, 1});
  battle.hud().StartMenu();  // the back key
  battle.Run(0.1);
  // A scale of 0 is what others get to see when there is no aim.
  EXPECT_EQ(GP::PlayerEatBubbleHandler::GetInstance()->GetFingerMovingData().scale, 0);
}

TEST(BattleMenu, NoDetailsOpenInAFever) {
  MenuBattle battle;
  battle.Give(battle.enemy(), HudBattle::AtkUp, 3);
  // Starts the fever directly, without a full gauge. Neither a long press nor a tap on the icons
  // may open anything then.
  battle.hud().OnFeverClick();
  battle.Hold(battle.player());
  battle.Tap(battle.Part("StatusIcon"));
  EXPECT_TRUE(battle.IsHeld(false));
}

TEST(BattleMenu, TouchesLandWhereTheyLookOnOtherScreens) {
  // One screen is taller and one wider than the layout, so a wrong conversion between screen and
  // scene shows in at least one direction.
  for (auto [width, height] : {std::pair(1080, 2400), {1536, 2048}}) {
    MenuBattle battle("", {.width = width, .height = height, .draws = false});
    battle.Hold(battle.player(3));
    EXPECT_TRUE(battle.Says("アクティブスキル")) << width;
    battle.hud().HideSkillDisplayView();
    battle.Run(0.5);

    // The icons of the list are cut where the list is.
    battle.Give(battle.player(3), HudBattle::Slow, 2);
    battle.Tap(battle.player(3).ui->myT->Find("StatusIcon"));
    battle.Run(0.5);
    ASSERT_TRUE(battle.hud().buffView) << width;
    Ref<SceneObject> view = battle.hud().buffView->Object();
    const engine::Material& cut = *view->GetComponentBelow<TexObj>()->myR()->SharedMaterial();
    // The material cuts the icons at two heights in the world. Brought back into the view, they
    // must be the list's edges, 153 and 653 pixels below the top, which lies 568 above the middle:
    // 415 and -85.
    EXPECT_NEAR(view->LocalPoint({0, cut.GetFloat("_Up")}).y, 568 - 153, 1) << width;
    EXPECT_NEAR(view->LocalPoint({0, cut.GetFloat("_Low")}).y, 568 - 653, 1) << width;
    battle.Touch(view->Find("05_01_battle_dialog/BTN_CLOSES"));

    battle.OpenSettings();
    EXPECT_TRUE(battle.hud().settingView) << width;
  }
}

TEST(BattleMenu, RowsThatScrollAwayTakeTheirIconsAlong) {
  MenuBattle battle;
  // More than the ten that get icons in the enemy's panel; the list holds them all, so row 11
  // exists.
  for (int i = 0; i < 12; ++i) battle.Give(battle.enemy(), HudBattle::AtkUp, 3);
  battle.hud().BuffMenu(&battle.enemy());
  battle.Run(0.5);
  Ref<SimpleListPrefab> list = battle.hud().buffView->Object()->GetComponentBelow<SimpleListPrefab>();
  // Jumps to the end, back and to the middle. Rows outside the list are taken away, and an icon
  // left behind or missing would make the count differ from that of the rows shown.
  for (int row : {11, 5, 0, 6}) {
    list->ShowListItem(row, false);
    battle.drive().Frame();
    auto icons = std::ranges::count_if(list->Object()->GetComponentsBelow<TexObj>(), [](const auto& quad) {
      return quad->myT()->Name() == "StatusInfoIcon";
    });
    EXPECT_EQ(icons, std::ssize(list->GetShowItems())) << row;
  }
}
