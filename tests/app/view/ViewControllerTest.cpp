#include <gmock/gmock.h>

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "engine/Random.h"
#include "engine/widgets/Button.h"
#include "support/ScreenDrive.h"

namespace Sample {

std::vector<std::string> steps;

// Notes the steps of its life.
class View : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Note(const char* step) { steps.push_back(Object()->Name() + "." + step); }
  void OnLoad() override { Note("load"); }
  void Reset(const CV::ViewOptions&) override { Note("reset"); }
  void OnEnter() override { Note("enter"); }
  void OnEnterDidFinish() override { Note("entered"); }
  void OnExit() override { Note("exit"); }
  void OnExitDidFinish() override { Note("left"); }
  engine::Routine OnTransitionIn() override { co_await engine::Seconds(0.2); }
  engine::Routine OnTransitionOut() override { co_await engine::Seconds(0.2); }
  void OnClickButton(engine::Ref<engine::SceneObject> button) override { Note(button->Name().c_str()); }
};
DESCRIBE(View, BaseView)

struct FirstView : View {
  static const engine::ClassInfo& Class();
};
DESCRIBE(FirstView, View)
struct SecondView : View {
  static const engine::ClassInfo& Class();
};
DESCRIBE(SecondView, View)
struct ThirdView : View {
  static const engine::ClassInfo& Class();
};
DESCRIBE(ThirdView, View)
struct PopupView : View {
  static const engine::ClassInfo& Class();
  void Init() override { isOpaqueFullscreen = false; }
};
DESCRIBE(PopupView, View)

}  // namespace Sample

namespace {

using testing::ElementsAre;

class Views : public testing::Test {
 protected:
  Views() { Sample::steps.clear(); }
  std::vector<std::string> TakeSteps() { return std::exchange(Sample::steps, {}); }
  bool WaitUntilCalm() {
    return drive.WaitFor([] { return !TouchController::GetInstance()->IsLock(); });
  }

  ScreenDrive drive{{.draws = false}};
  engine::Ref<CV::ViewController> views = CV::ViewController::GetInstance();
};

TEST_F(Views, SwitchLetsTheOldScreenLeaveBeforeTheNewOneEnters) {
  int finished = 0;
  views->SwitchView("FirstView", {}, [&] { ++finished; });
  EXPECT_TRUE(TouchController::GetInstance()->IsLock());
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_THAT(TakeSteps(),
              ElementsAre("FirstView.load", "FirstView.reset", "FirstView.enter", "FirstView.entered"));

  views->SwitchView("SecondView", {}, [&] { ++finished; });
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_THAT(TakeSteps(), ElementsAre("SecondView.load", "SecondView.reset", "FirstView.exit",
                                       "FirstView.left", "SecondView.enter", "SecondView.entered"));
  EXPECT_EQ(finished, 2);
  EXPECT_TRUE(views->_IsViewInCache("FirstView"));
}

TEST_F(Views, ASwitchDuringASwitchReplacesIt) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  TakeSteps();
  int finished = 0;
  views->SwitchView("SecondView", {}, [&] { ++finished; });
  drive.Frame(3);
  views->SwitchView("ThirdView", {}, [&] { ++finished; });
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_THAT(TakeSteps(),
              ElementsAre("SecondView.load", "SecondView.reset", "FirstView.exit", "ThirdView.load",
                          "ThirdView.reset", "FirstView.left", "ThirdView.enter", "ThirdView.entered"));
  EXPECT_EQ(finished, 2);
  EXPECT_EQ(views->currentScene()->viewStack().size(), 1u);
}

TEST_F(Views, AnUnknownScreenChangesNothing) {
  views->SwitchView("FirstView");
  views->SwitchView("NoSuchView");
  EXPECT_FALSE(views->PushView("NoSuchView"));
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_EQ(views->topView()->Object()->Name(), "FirstView");
}

TEST_F(Views, PushedScreensLieAboveAndHideWhatTheyCover) {
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  auto first = views->topView();
  views->PushView("PopupView");
  EXPECT_GT(views->topView()->GetPanelMinMaxDepth()->min, first->GetPanelMinMaxDepth()->max);
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_TRUE(first->Object()->Active());
  views->PushView("SecondView");
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_FALSE(first->Object()->Active());
  bool removed = false;
  views->PopView({}, [&] { removed = true; });
  EXPECT_TRUE(first->Object()->Active());
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_TRUE(removed);
  EXPECT_EQ(views->topView()->Object()->Name(), "PopupView");
}

TEST_F(Views, ButtonsEndInOneHandler) {
  auto view = views->CreateView("FirstView", {}, false, true);
  auto button = engine::SceneObject::Create("BTN_OK", view->Object())->AddComponent<engine::Button>();
  view->_InternalReset({}, false);
  view->_InternalReset({}, false);
  TakeSteps();
  button->onClick(button->Object());
  EXPECT_THAT(TakeSteps(), ElementsAre("FirstView.BTN_OK"));
}

TEST_F(Views, AnyOrderOfRequestsEndsCalm) {
  engine::Random::Seed(7);
  const char* names[] = {"FirstView", "SecondView", "ThirdView", "PopupView"};
  views->SwitchView("FirstView");
  for (int i = 0; i < 1000; ++i) {
    const char* name = names[engine::Random::Range(0, 4)];
    switch (engine::Random::Range(0, 5)) {
      case 0:
        views->SwitchView(name);
        break;
      case 1:
      case 2:
        views->PushView(name);
        break;
      default:
        if (views->currentScene()->viewStack().size() > 1) views->PopView();
    }
    drive.Frame(engine::Random::Range(0, 20));
  }
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_FALSE(views->IsSwitchingView());
  views->SwitchView("FirstView");
  ASSERT_TRUE(WaitUntilCalm());
  EXPECT_EQ(views->currentScene()->viewStack().size(), 1u);
  EXPECT_TRUE(views->topView()->IsReady());
  views->ClearCache(CV::ViewController::ClearLevel::All);
  drive.Frame(2);
  EXPECT_EQ(engine::Scene::FindComponents<BaseView>().size(), 1u);
}

}  // namespace
