/*
 * Runs downloads against a local test server, once through the view that shows them and once
 * through the game state that contains them. The view tests load the manifest first, then push
 * DownloadView and follow it by its labels, its pictures and its OnComplete calls. The state tests
 * start DownloadState on a fresh account and watch which state follows and how often the game logs
 * in.
 */
#include "app/GameControl.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "server/GameServer.h"
#include "server/ServerLayer.h"
#include "support/Pictures.h"
#include "support/TestServer.h"

namespace {

using State = IGameState::State;

// That of BGM_TOS_BATTLE.
constexpr const char* OneBundle = "b978b71eacf022ee9431c69a84ed9bde";

class DownloadViewTest : public testing::Test {
 protected:
  DownloadViewTest() {
    Common::Locale::Setup("JA");
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    bundles = AssetBundleManager::GetInstance();
    bundles->SetBundlePaths({GameServer::GetInstance()->configAssetBundleServerPath()});
    bundles->LoadAssetInfo();
    // The number of bundles to download is known only once the manifest has arrived.
    EXPECT_TRUE(drive.WaitFor([this] { return bundles->IsLoadedAssetInfo(); }));
  }
  void Show() {
    // Completions are counted rather than flagged, so a view that reports twice is noticed.
    CV::ViewController::GetInstance()->PushView(
        "DownloadView", {{"OnComplete", engine::Action<>([this] { ++completions; })}});
  }
  static engine::Ref<engine::Label> LabelWith(const std::string& text) {
    for (const auto& label : engine::Scene::FindComponents<engine::Label>())
      if (label->Text() == text) return label;
    // An empty reference counts as false, so the result can serve as a condition to wait for.
    return {};
  }

  TemporaryFolder folder;
  TestServer server;
  ScreenDrive drive;
  engine::Ref<AssetBundleManager> bundles;
  int completions = 0;
};

TEST_F(DownloadViewTest, ShowsTipsMeanwhile) {
  // The name ends at the first space; a line without one is taken whole, as find() then gives
  // npos. The two names left out are compared with the whole line.
  std::ifstream list("content/bundles.txt");
  for (std::string line; std::getline(list, line);)  // all but two are there
    if (line != "BGM_TOS_BATTLE" && line != "BGM_TOS_BOSS")
      bundles->DownloadAssetBundle(line.substr(0, line.find(' ')));
  ASSERT_TRUE(drive.WaitFor([this] { return bundles->GetNumberOfBundlesToDownload() == 2; }));
  // One of the two remaining bundles is slowed down, so the view stays at 1/2 long enough for the
  // swipes and pictures.
  drive.SlowServer(600, OneBundle);
  Show();
  ASSERT_TRUE(drive.WaitFor([] { return LabelWith("0/2 (0%)"); }));
  EXPECT_FALSE(LabelWith("Ay")) << "the text of an empty layout";
  ASSERT_TRUE(drive.WaitFor([] { return LabelWith("1/2 (50%)"); }));
  drive.Run(0.5);
  // The Back key must not close the view during the download: the picture still shows the first
  // tip.
  drive.PressKey(engine::Key::Back);
  EXPECT_PICTURE("download/first_tip", drive.Picture());
  auto swipe = [this](float way) { drive.Drag({320, 600}, {320 + way, 600}, 0.1); };
  // A swipe to the right from the first tip leads round to the last. The swipe back follows at
  // once and is ignored, so the last tip is still there a second later.
  swipe(150);
  swipe(-150);  // too early
  drive.Run(1);
  EXPECT_PICTURE("download/last_tip", drive.Picture());
}

TEST_F(DownloadViewTest, GoesOnWithWhatIsMissing) {
  const int all = bundles->GetNumberOfBundlesToDownload();
  // The fault strikes this bundle once. The others still arrive, which leaves 1 missing, and the
  // retry finds the server in order.
  server.Set("fault", std::string("cut:1000 ") + OneBundle + " 1");
  Show();
  ASSERT_TRUE(drive.WaitFor([] { return LabelWith("もう一度"); }));
  drive.Run(1);
  EXPECT_EQ(completions, 0);
  EXPECT_EQ(bundles->GetNumberOfBundlesToDownload(), 1);
  // The label is only the text; the object above it is the button that takes the touch.
  drive.Tap(*engine::TouchReceiver::PointOn(*LabelWith("もう一度")->Object()->Parent()));
  EXPECT_TRUE(drive.WaitFor([this] { return completions > 0; }));
  EXPECT_EQ(bundles->GetNumberOfBundlesToDownload(), 0);

  // With nothing to download it leaves at once.
  drive.Run(1);
  // The label with the full count is gone, which shows that the view has closed.
  EXPECT_FALSE(LabelWith(std::to_string(all) + "/" + std::to_string(all) + " (100%)"));
  Show();
  EXPECT_TRUE(drive.WaitFor([this] { return completions == 2; }));
  // Another second would bring to light a third, unwanted completion.
  drive.Run(1);
  EXPECT_EQ(completions, 2);
}

class DownloadStateTest : public ServerLayerTest {
 protected:
  DownloadStateTest() {
    MakeAccount("ルル");
    // A timer of 0 makes the daily login due, so DownloadState has to log in.
    GameControl::GetInstance()->SetDailyUpdateTimer(0);
  }
  bool Reaches(State state) {
    return drive->WaitFor([state] { return Now() == state; }, 30);
  }
  static State Now() {
    const auto& state = CV::GameStateController::GetInstance()->currentState();
    // Before the first state there is none, and Any stands for that.
    return state ? state->state : State::Any;
  }
  static void Run(State state) { CV::GameStateController::GetInstance()->RunState(state); }
};

TEST_F(DownloadStateTest, LogsInAsOftenAsTheDayEnds) {
  server->Set("dailyUpdateExpire", "60");
  logins = 0;
  Run(State::DownloadState);
  EXPECT_TRUE(drive->WaitFor([this] { return logins == 1; }, 30));
  // The day was set to end after 60 seconds. Moving the clock by 100 during the download makes a
  // second login due before the main page is reached.
  drive->clock.seconds += 100;  // while the bundles arrive
  EXPECT_TRUE(Reaches(State::MyPageMainState));
  EXPECT_EQ(logins, 2);
  EXPECT_EQ(AssetBundleManager::GetInstance()->GetNumberOfBundlesToDownload(), 0);
}

TEST_F(DownloadStateTest, LeadsToTheTitleWhenTheLoginIsRefused) {
  for (const char* refusal : {"respond:0,143", "respond:0,110", "respond:8"}) {
    SCOPED_TRACE(refusal);
    GameControl::GetInstance()->SetDailyUpdateTimer(0);
    server->Set("fault", std::string(refusal) + " user/login 1");
    Run(State::DownloadState);
    // From the second round on, the game still stands in the main menu of the round before.
    // Waiting for DownloadState first makes sure that the menu reached below belongs to this
    // refusal.
    ASSERT_TRUE(Reaches(State::DownloadState));
    Wait();
    // The message about the refusal has to be closed before the game goes on to the title.
    Dismiss();
    EXPECT_TRUE(Reaches(State::MainMenuState));
    Wait();
  }
}

}  // namespace
