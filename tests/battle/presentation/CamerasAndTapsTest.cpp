/*
 * Checks how places in the battle and pixels of the window map onto each other through the 2D and
 * 3D cameras, and which button events a press brings. The camera tests read numbers or draw calls
 * from a Stage with a given window. The BattleTaps tests share two buttons whose events go as
 * words into one string, in the order they fire. Reading the string empties it, so a check covers
 * what happened since the last one. Locks and replaced input sources are undone before a later tap
 * has to count.
 */
#include "battle/presentation/Stage.h"
#include "battle/presentation/input/ButtonDetection.h"
#include "battle/presentation/input/GPToggle.h"
#include "battle/presentation/input/InputHandler.h"
#include "foundation/events/MyEvent.h"
#include "render2d/sprites/TexObj.h"

using engine::Vector2;
using engine::Vector3;

namespace {

TEST(BattleCameras, FitTheGamesPictureIntoEveryWindow) {
  struct Case {
    int width, height;
    // The picture is 640 by 1136 units and is centred. At a width of 1080 the scale is 1.6875,
    // which makes it 1917 high and leaves (2400 - 1917) / 2 = 241.5 above. On the tablet the scale
    // is 1536 / 1510, so the height is 1155.56 and the top 446.22.
    float heightInPixel, topInPixel, leftInPixel;
  };
  // On the tablet, 1510 units of the design fill the width, with the side pictures.
  for (Case window : {Case{640, 1136, 1136, 0, -0.32f}, Case{1080, 1920, 1917, 1.5f, -0.54f},
                      Case{1080, 2400, 1917, 241.5f, -0.54f}, Case{1536, 2048, 1155.56f, 446.22f, 442.16f}}) {
    SCOPED_TRACE(window.height);
    Stage stage({.width = window.width, .height = window.height, .draws = false});
    const Cam2DControl& camera = stage.cam2D;
    EXPECT_NEAR(camera.heightInPixel, window.heightInPixel, 0.05);
    EXPECT_NEAR(camera.topInPixel, window.topInPixel, 0.05);
    EXPECT_NEAR(camera.leftInPixel, window.leftInPixel, 0.05);
    EXPECT_NEAR(camera.left, SymbolicConstant::gpCamLeft, 1e-4);
    // Both cameras need the same viewport, or their pictures wouldn't lie on each other.
    EXPECT_EQ(stage.cam3D.myCam->viewport, camera.myCam->viewport);

    // There and back: the pixel of a place must lead to the same place, with the depth given by
    // the caller.
    Vector2 pixel = stage.PixelOf({-199, 2});
    EXPECT_LT(Distance(camera.PixelToWorldPos(pixel.x, pixel.y, 5), Vector3(-199, 2, 5)), 1e-3);
  }
}

TEST(BattleCameras, TheEnemyKeepsPlaceAndSizeWhenItComesToTheFront) {
  Stage stage;
  // The feet go from the 3D view to the 2D view at depth -69, and further down back again to depth
  // 117. The spawn place has to come out.
  Vector3 feet = stage.cam3D.Cam3DTo2DPos(SymbolicConstant::gpEnemySpawnPos, -69);
  EXPECT_LT(Distance(feet, Vector3(-200, 0.35f, -69)), 0.005);
  EXPECT_NEAR(stage.cam3D.Cam2DTo3DScale(117), 17, 0.05);
  EXPECT_LT(Distance(stage.cam3D.Cam2DTo3DPos(feet, 117), SymbolicConstant::gpEnemySpawnPos), 0.01);
}

TEST(BattleCameras, AShakeEndsWhereTheCameraStoodEvenIfItIsBegunAgain) {
  Stage stage;
  Vector3 rest = stage.cam3D.myT->Position();
  // The second shake begins while the first still moves the camera. If it took that place for the
  // camera's rest, the camera would end beside where it stood.
  for (int i = 0; i < 2; ++i) {
    stage.cam3D.EnemyBlackHoleShakeCam();
    stage.Run(0.55);
    EXPECT_NE(stage.cam3D.myT->Position(), rest);
  }
  stage.Run(0.8);
  EXPECT_EQ(stage.cam3D.myT->Position(), rest);
}

TEST(BattleCameras, DrawNothingThatIsParkedOrLiesBeforeTheOtherOne) {
  Stage stage({.draws = true});
  // One picture without the quad gives the number of draw calls to subtract.
  stage.Picture();
  int withoutIt = engine::Window::DrawCalls();
  auto quad = TexObj::Create(Tex::main::TIMER_BG, 1)->myT();
  struct Case {
    Vector3 place;
    int calls;
  };
  // Pairs lie on either side of the edge of the view: at -202.1 a bit of the quad still shows, at
  // -202.3 none. At depth 117 the same happens between 28.9 and 29.6.
  for (Case shown : {Case{SymbolicConstant::hidedPos, 0}, Case{{-202.1f, 0}, 1}, Case{{-202.3f, 0}, 0},
                     Case{{-200, 0, -126}, 0}, Case{{28.9f, 300, 117}, 1}, Case{{29.6f, 300, 117}, 0}}) {
    quad->SetPosition(shown.place);
    stage.Picture();
    EXPECT_EQ(engine::Window::DrawCalls() - withoutIt, shown.calls) << shown.place.x;
  }
}

class BattleTaps : public testing::Test {
 protected:
  // The stage is a member and so exists before this body makes the buttons in it. "lifted" comes
  // from the global event, which belongs to no button.
  BattleTaps() {
    Add("A", placeA);
    Add("B", placeB);
    CamControl::AddGlobalMouseUpEvent(Note("lifted"));
  }
  engine::Action<> Note(const std::string& what) {
    return [this, what] { heard += (heard.empty() ? "" : ", ") + what; };
  }
  void Add(const std::string& name, Vector3 place) {
    auto quad = TexObj::Create(Tex::main::TIMER_BG, 0.5f);
    quad->myT()->SetPosition(place);
    quad->AddButton();
    GUI_Button& button = *quad->myButton();
    button.buttonDownEvent.Add(Note(name + " down"));
    button.buttonOverEvent.Add(Note(name + " over"));
    button.buttonUpEvent.Add(Note(name + " up"));
    button.buttonClickedEvent.Add(Note(name + " clicked"));
    button.mouseUpEvent.Add(Note(name + " ended"));
  }
  std::string Heard() { return std::exchange(heard, ""); }
  // Asked anew on each call, because the pixel changes with the window.
  Vector2 A() const { return stage.PixelOf(placeA); }
  Vector2 B() const { return stage.PixelOf(placeB); }

  static constexpr Vector3 placeA{-201, 1}, placeB{-199, -2};
  // The order is part of what is tested: the button's up and click, then the global lift, then the
  // end of the press.
  static constexpr const char* TapOnA = "A down, A up, A clicked, lifted, A ended";
  Stage stage;
  std::string heard;
};

TEST_F(BattleTaps, OnlyAShortPressClicks) {
  // The press itself counts as the first frame, hence one less here. Eleven frames still click,
  // twelve don't.
  for (auto [frames, expected] : {std::pair{11, TapOnA}, {12, "A down, A up, lifted, A ended"}}) {
    stage.Press(A());
    stage.Frame(frames - 1);
    stage.Release(A());
    EXPECT_EQ(Heard(), expected);
  }
}

TEST_F(BattleTaps, APressThatEndsElsewhereLiftsNoButton) {
  // Up belongs to a button on which the press both began and ended. B gets just the over, and A,
  // where it began, is told that it ended.
  stage.Drag(A(), B());
  EXPECT_EQ(Heard(), "A down, B over, lifted, A ended");
  stage.Drag({320, 20}, A());
  EXPECT_EQ(Heard(), "A over, lifted");
}

TEST_F(BattleTaps, APressThatEndedBehindALockIsForgotten) {
  // The first press begins freely and is lifted under the lock, the second begins under the lock
  // and is lifted freely. Neither may count as A's up or click.
  KeyObj menu;
  stage.Press(A());
  CamControl::DisableAllInput(&menu);
  stage.Release(A());
  stage.Press(A());  // on the menu, which it closes
  CamControl::EnableAllInput(&menu);
  stage.Release(A());
  EXPECT_EQ(Heard(), "A down, lifted, A ended, lifted");
}

TEST_F(BattleTaps, APauseEndsAPress) {
  stage.Press(A());
  // No release and no frame follow: pausing ends the press at once.
  engine::Scene::SetPaused(true);
  EXPECT_EQ(Heard(), "A down, lifted, A ended");
}

TEST_F(BattleTaps, TheyCountAgainWhenEveryKeyHasLetGo) {
  // Locks are held by key and not counted. Popup locks twice but needs one release, and menu's
  // second release must not open popup's lock.
  KeyObj menu, popup;
  CamControl::DisableAllInput(&menu);
  CamControl::DisableAllInput(&popup);
  CamControl::DisableAllInput(&popup);
  CamControl::EnableAllInput(&menu);
  CamControl::EnableAllInput(&menu);
  stage.Tap(A());
  // The global lift is heard even under a lock.
  EXPECT_EQ(Heard(), "lifted");
  CamControl::EnableAllInput(&popup);
  stage.Tap(A());
  EXPECT_EQ(Heard(), TapOnA);

  CamControl::DisableAllInput(&menu);
  // Menu still holds its lock here, and setting up the camera for a new battle has to drop it.
  stage.cam2D.InitManagedValue({}, {});  // the next battle
  stage.Tap(A());
  EXPECT_EQ(Heard(), TapOnA);
}

TEST_F(BattleTaps, TwoFingersAndADisabledSourcePressNothing) {
  engine::Input::SetMultiTouch(true);
  stage.input->Press(B(), 1);
  stage.Press(A());
  stage.Frame();
  EXPECT_FALSE(InputHandler::GetMouseButton());
  stage.input->Release(B(), 1);
  stage.Release(A());
  EXPECT_EQ(Heard(), "");

  InputHandler::SetOverrideInputHandle(std::make_shared<NormalInputHandle>());
  InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());
  stage.Tap(A());
  EXPECT_EQ(Heard(), "");
  // One return is enough after two replacements.
  InputHandler::ReturnToNormal();
  stage.Press(A());
  // A touch that the system cancels ends like a lifted one, so a short one still clicks.
  stage.input->Cancel(A());
  stage.Frame();
  EXPECT_EQ(Heard(), TapOnA);
}

TEST_F(BattleTaps, APressEndsAlsoWhereNobodyHearsIt) {
  stage.Press(A());
  // The press began with a source that is now cut off, so its release can't be heard. It has to
  // end by itself, without up or click.
  InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());  // by a dialog
  stage.Frame(2);
  EXPECT_EQ(Heard(), "A down, lifted, A ended");
  stage.Release(A());
  InputHandler::ReturnToNormal();
  stage.Tap(A());
  EXPECT_EQ(Heard(), TapOnA);

  engine::Input::SetMultiTouch(true);
  stage.Press(A());
  stage.input->Press(B(), 1);
  stage.Frame(2);
  // With a second finger down the press is neither ended nor clicked. The end comes when both have
  // left.
  EXPECT_EQ(Heard(), "A down");
  stage.input->Release(B(), 1);
  stage.Release(A());
  stage.Frame();
  EXPECT_EQ(Heard(), "lifted, A ended");
}

TEST_F(BattleTaps, TheyLandWhereTheyLookAfterTheWindowChanged) {
  for (auto [width, height] : {std::pair{540, 1200}, {768, 1024}}) {
    engine::Window::Resize(width, height);
    // The cameras take on the new size in a frame, so one has to pass before the tap.
    stage.Frame();
    // Pixels per world unit: the picture is six units high. For 540 by 1200 the scale is 0.84375,
    // so a unit is 159.75 pixels and A, one left and one up from the middle, lies at (110.25,
    // 759.75).
    float unit = std::min(static_cast<float>(width) / 640, static_cast<float>(height) / 1136) * 1136 / 6;
    Vector2 pixel =
        Vector2(static_cast<float>(width), static_cast<float>(height)) / 2 + Vector2(-1, 1) * unit;
    stage.Tap(pixel);
    EXPECT_EQ(Heard(), TapOnA);
    EXPECT_LT(Distance(stage.cam2D.PixelToWorldPos(pixel.x, pixel.y, 0), placeA), 0.005);
  }
}

TEST_F(BattleTaps, AGreyToggleRemembersItsState) {
  auto quad = TexObj::Create(Tex::main::TIMER_0, 1);
  GPToggle toggle(quad, Tex::main::TIMER_1, Tex::main::TIMER_0, Tex::main::TIMER_9, false, false);
  toggle.SetGreyOut(true);
  // While grey, the toggle keeps its grey texture but stores the new state, which shows when the
  // grey goes.
  toggle.SetOnOff(true);
  EXPECT_EQ(quad->texID(), Tex::main::TIMER_9);
  toggle.SetGreyOut(false);
  EXPECT_EQ(quad->texID(), Tex::main::TIMER_1);
}

}  // namespace
