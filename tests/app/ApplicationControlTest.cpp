/*
 * Follows a service from the first request, which makes it below Main, through one frame and on to
 * the quit, after which it isn't made again.
 */
#include <gtest/gtest.h>

#include "app/ApplicationControl.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace Sample {

class Ticking : public LogicComponent<Ticking>, public IController {
 public:
  static const engine::ClassInfo& Class();
  // Holds if GetInstance already gives this object while its own Init is running.
  void Init() { reentered = GetInstance() == this; }
  void LogicUpdate(float) override { ++updates; }
  void OnApplicationPause(bool) override {}
  bool reentered = false;
  int updates = 0;
};
DESCRIBE(Ticking, engine::Component)

}  // namespace Sample

namespace {

TEST(ApplicationControl, MakesServicesBelowMainUntilItQuits) {
  auto root = ApplicationControl::GetInstance();
  auto service = Sample::Ticking::GetInstance();
  EXPECT_TRUE(service->reentered);
  EXPECT_EQ(service->Object()->Path(), "Main/Sample.Ticking");
  engine::Engine::RunFrame();
  EXPECT_EQ(service->updates, 1);

  // Quit has to come before the destruction, or the next request could make a new service.
  engine::Scene::Quit();
  engine::Destroy(service->Object());
  EXPECT_FALSE(Sample::Ticking::GetInstance());
  EXPECT_EQ(root->Object()->ChildCount(), 0);
  engine::Engine::Stop();
}

}  // namespace
