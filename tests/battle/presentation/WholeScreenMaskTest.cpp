/*
 * Follows the alpha of three kinds of full-screen mask under a clock set by hand. The fixture
 * creates the update driver and the object root before a mask is made, Run steps time and frames
 * together, and Shown reads the result from the mesh.
 */
#include <gtest/gtest.h>

#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/ZLayer.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/shading/ShaderLib.h"

namespace {

class WholeScreenMaskTest : public testing::Test {
 protected:
  WholeScreenMaskTest() {
    engine::Time::SetClock(&clock);
    engine::SceneObject::Create("driver")->AddComponent<UpdateControl>();
    GPObjs::Create();
    ShaderLib::Init();
  }
  ~WholeScreenMaskTest() override { engine::Engine::Stop(); }

  void Run(double seconds) {
    // Counts steps of 0.1 and stops at half a step, so rounding can neither add nor drop one:
    // Run(0.2) makes exactly two frames.
    for (; seconds > 0.05; seconds -= 0.1) {
      clock.seconds += 0.1;
      engine::Engine::RunFrame();
    }
  }
  // The alpha of the mask, or −1 while it is hidden.
  int Shown() {
    // The mask is found as the first child of the root, so a test must not put anything else there
    // before it.
    auto renderer = GPObjs::myT()->Child(0)->GetComponent<engine::MeshRenderer>();
    return renderer->Enabled() ? renderer->SharedMesh()->colors[3].a : -1;
  }

  engine::ManualClock clock;
};

TEST_F(WholeScreenMaskTest, DarkensAndClears) {
  GP::WholeScreenMask mask;
  mask.Init();
  EXPECT_EQ(GPObjs::myT()->Child(0)->Position(), engine::Vector3(-200, 0, 70));
  EXPECT_EQ(Shown(), -1);
  mask.PlayUnDarkenAnim();  // it is light
  EXPECT_EQ(Shown(), -1);
  mask.Darken();
  EXPECT_EQ(Shown(), 200);
  mask.PlayDarkenAnim();  // it is dark already
  EXPECT_EQ(Shown(), 200);
  mask.PlayUnDarkenAnim();
  EXPECT_EQ(Shown(), 200);
  Run(0.2);
  EXPECT_GT(Shown(), 20);
  EXPECT_LT(Shown(), 100);
  Run(0.2);
  EXPECT_EQ(Shown(), -1);
  mask.PlayDarkenAnim();
  EXPECT_EQ(Shown(), 0);
  Run(0.2);
  mask.PlayUnDarkenAnim();  // begins at full darkness
  EXPECT_EQ(Shown(), 200);
  mask.Destroy();
}

TEST_F(WholeScreenMaskTest, FollowsAnAnimation) {
  GP::WholeScreenMaskForAnim mask;
  mask.Init(GP::ZLayer2D::cutInMask);
  mask.SetAlpha(0.5f);
  // 0.5 * 255 is 127.5 and is cut to 127. Below, 0.001 * 255 is cut to 0, and a mask with no alpha
  // left is hidden altogether.
  EXPECT_EQ(Shown(), 127);
  mask.SetAlpha(0.001f);
  EXPECT_EQ(Shown(), -1);
}

TEST_F(WholeScreenMaskTest, FlashesInItsColor) {
  GP::CustomWholeScreenMask mask;
  mask.Init({255, 255, 255, 230}, -121);
  mask.PlayFlash(0.4f);
  EXPECT_EQ(Shown(), -1);
  Run(0.4);
  // The flash peaks at the 230 of its colour about when the given 0.4 seconds are over; 229 allows
  // for rounding. It then fades by itself.
  EXPECT_GE(Shown(), 229);
  Run(0.5);
  EXPECT_EQ(Shown(), -1);
  mask.PlayFadeOut(0.1f);
  Run(0.2);
  // This fade ends with the mask fully shown, and it stays that way.
  EXPECT_EQ(Shown(), 230);
  mask.Destroy();
}

}  // namespace
