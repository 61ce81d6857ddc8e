/*
 * Exercises the manager that stacks screens, dialogs, masks and the web page on the canvas,
 * together with the touch lock, tap sparkles, loading overlay and bars around it. Screens are
 * built from short template texts and report to a shared list when they begin and end. The tests
 * then compare that list, the objects left under the manager and the number of masks. Opening and
 * closing take time, so results are looked at after the drive has run on.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/TouchController.h"
#include "app/view/ViewLogic.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/math/Random.h"
#include "engine/platform/Device.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/parts/LoadingManager.h"
#include "frontend2/parts/ScrollContent.h"
#include "frontend2/parts/TabButton.h"
#include "frontend2/parts/TapEffectManager.h"
#include "render2d/screen/testCanvas.h"
#include "server/BestRequest.h"
#include "server/logic/UserGameEventLogic.h"
#include "support/Pictures.h"
#include "support/ScreenDrive.h"
#include "ui/DialogController.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Shared by SampleView and all tests, which is why the fixture empties it each time.
std::vector<std::string> heard;

}  // namespace

// A screen that tells when it begins and ends.
class SampleView : public KOVA_BaseVIew {
 public:
  static const ClassInfo& Class();
  void Init() override {
    KOVA_BaseVIew::Init();
    heard.push_back("init " + Object()->Name());
  }
  void Exit() override {
    // A screen that is not active in the scene neither reports nor destroys itself here.
    if (!Object()->ActiveInScene()) return;
    heard.push_back("exit " + Object()->Name());
    Destroy(Object());
  }
};
// Makes the class known by name, so that the template text in View can ask for it.
DESCRIBE(SampleView, KOVA_BaseVIew)

namespace {

struct KovaTest : testing::Test {
  KovaTest() {
    heard.clear();
    Common::Locale::Setup("JA");
  }
  // `more` continues right after the SampleView component: lines indented by four blanks set its
  // fields, and lines indented by two add child objects.
  std::shared_ptr<Template> View(const std::string& name, const std::string& more = "") {
    std::string errors;
    auto read = Template::Read("object " + name + "\n  + Canvas\n  + SampleView\n" + more, &errors);
    EXPECT_EQ(errors, "");
    return read;
  }
  Ref<KOVA_Manager> Manager() { return KOVA_Manager::Instance(); }
  // What lies under the manager beside the fixed objects.
  std::vector<std::string> Children() {
    std::vector<std::string> names;
    // Fixed objects carry a tag, so whatever has none was opened by a test.
    for (SceneObject* child : Manager()->Object()->Children())
      if (child->Tag().empty()) names.push_back(child->Name());
    return names;
  }
  size_t Masks() {
    size_t count = 0;
    for (SceneObject* child : Manager()->m_WIDAMaskParent->Children()) count += child->Name() == "KOVA_Mask";
    return count;
  }

  TemporaryFolder folder;
  ScreenDrive drive;
};

TEST_F(KovaTest, ScreensOpenAboveOrInPlaceOfEachOther) {
  // Announced in advance for the last screen below, which has no Canvas.
  ExpectError("キャンバスを付与してください");
  Manager()->InstanceView(View("A"), false);
  // With true the screen opens above the others; with false, as for C, it takes the place of all
  // that are open.
  Manager()->InstanceView(View("B", "    m_MoveObject Part\n  object Part\n    position 5 6 7\n"), true);
  drive.Frame();
  EXPECT_THAT(heard, ElementsAre("init A", "init B"));
  Ref<SceneObject> part = Scene::Find("KOVA/B/Part");
  // Part begins far to the right and slides in to x = 0. Its own x of 5 is not kept, but y and z
  // are.
  EXPECT_GT(part->LocalPosition().x, 500);
  drive.Run(0.9);
  EXPECT_EQ(part->LocalPosition(), Vector3(0, 6, 7));

  Ref<KOVA_BaseVIew> last = Manager()->InstanceView(View("C"), false);
  // Nothing is heard of C yet, because no frame has run since it was made.
  EXPECT_THAT(heard, ElementsAre("init A", "init B", "exit A", "exit B"));
  EXPECT_EQ(last->Object()->GetComponent<Canvas>()->DesignSize(), Vector2(900, 1600));
  std::string errors;
  EXPECT_FALSE(Manager()->InstanceView(Template::Read("object D\n  + SampleView", &errors), false));
  // The refused screen has still cleared the place: C is gone too.
  EXPECT_THAT(Children(), ElementsAre());
}

TEST_F(KovaTest, TheTouchLockHoldsScreensButNoDialogs) {
  Ref<KOVA_BaseVIew> screen = Manager()->InstanceView(
      View("A", "  object Button\n    + CanvasImage\n      size 300 300\n    + CanvasButton\n"), false);
  screen->Object()->Find("Button")->GetComponent<CanvasButton>()->onClick.Add(
      [] { heard.emplace_back("tap"); });
  drive.Frame();
  heard.clear();
  // The lock is held under the screen's identity and must be released with the same one.
  TouchController::GetInstance()->DisableTouch(screen->GetIdentity());
  drive.Tap("KOVA/A/Button");
  EXPECT_THAT(heard, ElementsAre());
  Manager()->DialogPush("題", "");
  drive.Run(0.6);
  // The dialog closes although the lock is still held, so it covers screens only.
  drive.Tap("KOVA/KOVA_DialogBase/Panel/Close");
  drive.Run(0.6);
  EXPECT_THAT(Children(), ElementsAre("A"));
  TouchController::GetInstance()->EnableTouch(screen->GetIdentity());
  drive.Tap("KOVA/A/Button");
  EXPECT_THAT(heard, ElementsAre("tap"));
}

TEST_F(KovaTest, ClosingEverythingLeavesWhatIsFixed) {
  Manager()->InstanceView(View("A"), true);
  Manager()->DialogPush("題", "文");
  // Removes screens but leaves dialogs; ChildAllDelete below takes dialogs, masks and foreign
  // objects as well, and spares only the fixed ones.
  Manager()->ViewDelete();
  EXPECT_THAT(Children(), ElementsAre("KOVA_DialogBase"));
  Manager()->InstanceView(View("B"), true);
  SceneObject::Create("other", Manager()->Object());
  Manager()->ChildAllDelete();
  drive.Frame();
  EXPECT_THAT(Children(), ElementsAre());
  EXPECT_EQ(Masks(), 0u);
  EXPECT_TRUE(Manager()->m_webView);
  EXPECT_TRUE(LoadingManager::Instance());
}

TEST_F(KovaTest, ADialogClosesByItsButtons) {
  Manager()->DialogPush("お知らせ", "新しいイベントが始まりました。\nガチャに新しい仲間が登場しています。");
  drive.Run(0.6);
  EXPECT_PICTURE("kova/notice", drive.Picture());
  EXPECT_EQ(Masks(), 1u);
  for (const char* button : {"Buttons/Enter", "Close"}) {
    // The first round uses the notice from above, the second needs a new dialog.
    if (Children().empty()) Manager()->DialogPush("題", "");
    drive.Run(0.6);
    drive.Tap(std::string("KOVA/KOVA_DialogBase/Panel/") + button);
    // Right after the tap the dialog is still there, playing its closing animation; its mask has
    // gone with it by the end.
    EXPECT_THAT(Children(), ElementsAre("KOVA_DialogBase"));
    drive.Run(0.6);
    EXPECT_THAT(Children(), ElementsAre());
    EXPECT_EQ(Masks(), 0u);
  }
}

TEST_F(KovaTest, ButtonsWithActionsLeaveTheDialogOpen) {
  auto dialog = Manager()->DialogPush("確認", "この仲間とお別れしますか？");
  auto Say = [](const char* text) { return Action<>([text] { heard.emplace_back(text); }); };
  // The actions belong to enter, reset and cancel, in this order. A button without an action is
  // hidden, and one with an action does not close the dialog, so all three taps can go to the same
  // dialog.
  dialog->SetUpDialog({}, {}, Say("cancel"));
  drive.Run(0.6);
  EXPECT_FALSE(dialog->m_Dialog_EnterButton->Object()->Active());
  EXPECT_FALSE(dialog->m_Dialog_ResetButton->Object()->Active());
  drive.Tap("KOVA/KOVA_DialogBase/Panel/Buttons/Cansel");
  dialog->SetUpDialog(Say("enter"), Say("reset"), {});
  dialog->SetUpDialogButtonText("お別れする", "", "");
  dialog->CloseButtonActive(false);
  drive.Run(1.2);  // no sparkles are left
  EXPECT_PICTURE("kova/question", drive.Picture());
  drive.Tap("KOVA/KOVA_DialogBase/Panel/Buttons/Enter");
  drive.Tap("KOVA/KOVA_DialogBase/Panel/Buttons/Reset");
  EXPECT_THAT(heard, ElementsAre("cancel", "enter", "reset"));

  auto second = Manager()->DialogPush("二つ目", "");
  drive.Run(0.1);
  // Closes the dialog while it is still opening; its scale must jump to full size rather than stay
  // in between.
  second->PopOut();
  EXPECT_EQ(second->m_Dialog_BackImage->Object()->LocalScale(), Vector3(1, 1, 1));
  Manager()->DialogDelete();
  drive.Frame();
  EXPECT_EQ(Masks(), 0u);
}

TEST_F(KovaTest, TheNewestDialogOfBothFrontEndsIsOnTop) {
  // Looks at which object a touch in the middle of the screen would reach, and tells the front end
  // by its path.
  auto OnTop = [&] {
    drive.Run(0.7);
    std::string path = TouchReceiver::ObjectAt({320, 568})->Path();
    return path.find("KOVA") != std::string::npos ? "canvas" : "widgets";
  };
  Manager()->DialogPush("一つ目", "");
  EXPECT_STREQ(OnTop(), "canvas");
  auto second = DialogController::Show("二つ目");
  EXPECT_STREQ(OnTop(), "widgets");
  // A dialog that is closed at once must not count as the newest, so the widgets stay on top.
  Manager()->DialogPush("三つ目", "")->PopOut();
  EXPECT_STREQ(OnTop(), "widgets");
  Manager()->DialogPush("四つ目", "");
  EXPECT_STREQ(OnTop(), "canvas");
  EXPECT_TRUE(ViewLogic().OnBackButtonEvent());
  // The back button was meant for the fourth dialog, on top, so the widget dialog below must
  // survive it.
  EXPECT_TRUE(second->view());
  Manager()->DialogDelete();
  second->Hide();
  drive.Frame();
  EXPECT_EQ(Masks(), 0u);
}

TEST_F(KovaTest, WhatTheServerLayerTells) {
  using Error = DialogController::APIError;
  // Deletes the dialog after the picture, so that the next one stands alone.
  auto Show = [&](const char* picture) {
    drive.Run(0.6);
    EXPECT_PICTURE(std::string("kova/") + picture, drive.Picture());
    Manager()->DialogDelete();
  };
  Error::AppUpdateDialog();
  Show("update");
  auto message = Common::Message::Get(true);
  message->message = Common::Locale::Get("ERROR_2");
  message->subCode = -1001;
  Error::ErrorDialog(message, CV::BestRequest::Create(), true);
  Show("retry");
  Error::DailyUpdateDialog();
  Show("new_day");
}

TEST_F(KovaTest, ADialogHoldsContents) {
  auto dialog = Manager()->DialogPush("一覧", "", Resources::Load<Template>("ScrollContent"));
  auto list = dialog->GetContents()->GetComponent<ScrollContent>();
  list->Resize(680, 420);
  list->SetUp(16, 10, 10, 0, 0);
  for (int i = 0; i < 8; ++i)
    list->CreateChild(Resources::Load<Template>("TabButton"))
        ->GetComponent<TabButton>()
        ->SetText("項目" + std::to_string(i + 1));
  drive.Run(0.6);
  EXPECT_PICTURE("kova/list", drive.Picture());
}

TEST_F(KovaTest, PagesOpenInTheBrowser) {
  Manager()->OpenWebView(
      "https://example.org/news", [] { heard.emplace_back("closed"); }, true);
  Manager()->OpenWebView("file:///etc/hostname", {}, true);
  // Only the web address was opened; the file address was refused.
  EXPECT_THAT(Device::OpenedLinks(), ElementsAre("https://example.org/news"));
  drive.Frame(2);
  EXPECT_EQ(Masks(), 1u);
  EXPECT_PICTURE("kova/page", drive.Picture());
  drive.Tap("KOVA/WebView/Panel/Today");
  drive.Tap("KOVA/WebView/Panel/Close");
  EXPECT_THAT(heard, ElementsAre("closed"));
  EXPECT_FALSE(Manager()->m_webView->Object()->Active());
  EXPECT_EQ(Masks(), 0u);
  // Goes against its name: it is false while the player's choice for today holds, and true again
  // after 86400 seconds, one day.
  EXPECT_FALSE(UserGameEventLogic::GetInstance()->IsNotShowAgainToday());
  drive.clock.seconds += 86400;
  EXPECT_TRUE(UserGameEventLogic::GetInstance()->IsNotShowAgainToday());
}

TEST_F(KovaTest, ATouchSparkles) {
  Ref<SceneObject> canvas = TapEffectManager::Instance()->m_Canvas->Object();
  // A fixed seed makes the sparkles fall the same way each time, or the picture could not be
  // compared.
  Random::Seed(1);
  drive.Press(Vector2(200, 300));
  EXPECT_EQ(canvas->ChildCount(), 1);
  drive.Run(0.5);
  EXPECT_EQ(canvas->ChildCount(), 7);
  EXPECT_PICTURE("kova/sparkles", drive.Picture());
  // The finger is still down, yet all sparkles end: a touch makes a limited number of them.
  drive.Run(1.2);
  EXPECT_EQ(canvas->ChildCount(), 0);
  drive.Release(Vector2(200, 300));
  *TapEffectManager::m_GamePlayScene = true;
  drive.Press(Vector2(200, 300));
  EXPECT_EQ(canvas->ChildCount(), 0);
}

TEST_F(KovaTest, TheLoadingOverlay) {
  EXPECT_FALSE(LoadingManager::Instance()->GetCanvasActive());
  LoadingManager::Instance()->SetLoading(true);
  drive.Run(0.2);
  EXPECT_PICTURE("kova/loading", drive.Picture());
}

TEST_F(KovaTest, TallScreensHaveBars) {
  // Bars appear only on screens taller in proportion than 640 × 1136. 1080 × 1920 is barely so,
  // 1.778 against 1.775, and gets 2; the squatter 640 × 960 gets none.
  for (auto [width, height, bar] :
       {std::tuple(720, 1560, 127), {1080, 1920, 2}, {640, 1136, 0}, {640, 960, 0}}) {
    Window::Resize(width, height);
    drive.Frame();
    EXPECT_EQ(testCanvas::Instance()->_up_image->Size().y, bar) << width << " × " << height;
    EXPECT_EQ(testCanvas::Instance()->_bottm_image->Size().y, bar);
  }
}

}  // namespace
