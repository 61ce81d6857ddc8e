// Whatever happens to the phone's files or to a dialog, the player keeps his account and finds a way on.

#include <gmock/gmock.h>

#include <filesystem>

#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "data/account/AccountReplies.h"
#include "data/account/LoginData.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Storage.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "frontend2/KOVA_Manager.h"
#include "support/Player.h"
#include "ui/DialogController.h"

namespace fs = std::filesystem;
using engine::Ref;
using testing::HasSubstr;

namespace {

// Seen when a phone without usable keys still has an account. The test below waits for it to
// appear before answering, and for it to go before it looks at the account.
constexpr const char* PlayedHere = "この端末で遊んだデータがあります";

std::string KeyFile() {
  return engine::Storage::DataFolder() + "/keys";
}

// Three kinds of loss are tried, each with its own server and player: no key file, an empty one,
// and one whose text holds no keys. The uid is noted before the game exits, so that the account
// found after the restart can be compared with it.
TEST(Recovery, WithoutItsKeysThePhoneStillFindsItsAccount) {
  // Allowed for the whole loop, since the three cases differ: a file set aside, for one, turns up
  // only in the last.
  AllowError("a stored account is unreadable");
  AllowError("damaged, and set aside");
  for (const char* content : {"missing", "", "no\nkeys"}) {
    SCOPED_TRACE(content);
    TestServer server;
    Player player(server, {.phone = {.draws = false}});
    std::string keys = KeyFile(), uid = UserAccountManager::GetInstance()->localAccount()->uid;
    player.ExitGame();
    fs::remove(keys);
    // Opening the stream creates the file even for "", so an empty file differs from a missing
    // one. The stream is a temporary and closes at the end of the statement, which puts the text
    // on disk before the game starts.
    if (content != std::string("missing")) std::ofstream(keys) << content;

    player.StartGame();
    player.TapsThroughTitle();
    player.Taps("同意する");
    ASSERT_TRUE(player.Sees(PlayedHere));
    player.Taps("はい");
    ASSERT_TRUE(player.SeesNoLonger(PlayedHere));
    EXPECT_EQ(UserAccountManager::GetInstance()->localAccount()->uid, uid);
    // Only the file with wrong text is kept as a .damaged copy; a missing or empty one leaves
    // none. The std::string makes this compare characters, where two plain pointers would compare
    // addresses.
    EXPECT_EQ(fs::exists(keys + ".damaged"), content == std::string("no\nkeys"));
  }
}

// Keys that are there but can't be read must not be treated like lost ones: the game stops at a
// dialog, and the old account is back once the file can be read again.
TEST(Recovery, KeysThatCannotBeReadOnceAreKeptAndNoAccountIsMade) {
  ExpectError("can't read");
  AllowError("a stored account is unreadable");
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  std::string keys = KeyFile();
  player.ExitGame();
  fs::rename(keys, keys + ".away");
  // A folder of the same name makes reading fail although the path exists. The real keys wait
  // under another name meanwhile.
  fs::create_directory(keys);

  player.StartGame();
  player.TapsThroughTitle();
  player.Taps("同意する");
  EXPECT_TRUE(player.Sees("保存できません"));
  player.ExitGame();

  // The folder has to go before the file can take its name again. This removes it only while it's
  // empty, so it throws if the game put something inside.
  fs::remove(keys);
  fs::rename(keys + ".away", keys);
  player.StartGame();
  player.TapsThroughTitle();
  EXPECT_TRUE(player.Sees("ねこ"));
}

// A bad flag and a bad level are treated differently: the first is reported and the rest of the
// record applied, the second refuses the whole record.
TEST(Recovery, AnUnreadableUserRecordLeavesTheProfileAsItWas) {
  ExpectError("bad flag");
  ExpectError("bad profile");
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  Server::Json::LoginJson login;
  login.user.emplace().name = "いぬ";
  login.user->isRankUpdated = "perhaps";
  EXPECT_TRUE(ApplyLoginData(login, false));
  login.user->name = "とり";
  // The new name in the same record is readable, yet it must not get through alone: the profile
  // still says いぬ from the first call, not とり.
  login.user->level = "high";
  EXPECT_FALSE(ApplyLoginData(login, false));
  EXPECT_EQ(UserProfileController::GetInstance()->localProfile()->username(), "いぬ");
}

TEST(Recovery, AFirstLoginThatCannotBeReadEndsInADialog) {
  ExpectError("bad profile");
  constexpr const char* Unreadable = "読みこめませんでした";
  TestServer server;
  server.Set("user.vipExpiredTime", "never");
  Player player(server);
  player.TapsThroughTitle();
  for (const char* text : {"同意する", "はじめから遊ぶ", "ここに名前を入力"}) player.Taps(text);
  player.Types("ねこ");
  player.Taps("OK");
  ASSERT_TRUE(player.Sees(Unreadable));
  // No half-read profile is left behind; the pointer stays null.
  EXPECT_FALSE(UserProfileController::GetInstance()->localProfile());

  player.StartGame();
  player.TapsThroughTitle();
  // Two rounds show that OK doesn't lead to a dead end: after the dialog closes, a touch on the
  // title tries again and brings up the same dialog, as the server's answer is still unreadable.
  for (int attempt = 0; attempt < 2; ++attempt) {
    ASSERT_TRUE(player.Sees(Unreadable));
    player.Taps("OK");
    ASSERT_TRUE(player.SeesNoLonger(Unreadable));
    player.Waits(1);
    player.TapsAnywhere();
  }
}

TEST(Recovery, NoAccountIsRegisteredOnceTheDiskTakesNothingMore) {
  AllowError("can't replace");
  TestServer server;
  Player player(server);
  player.TapsThroughTitle();
  for (const char* text : {"同意する", "はじめから遊ぶ", "ここに名前を入力"}) player.Taps(text);
  player.Types("ねこ");
  const std::string preferences = engine::Storage::DataFolder() + "/preferences";
  // The file has to go first, as a folder can't be created over it. From then on the game can't
  // replace its preferences. This happens after the name is typed, so the failure falls on the
  // registration itself.
  fs::remove(preferences);
  fs::create_directory(preferences);
  player.Taps("OK");
  ASSERT_TRUE(player.Sees("保存できません"));
  // The message alone wouldn't prove it, so the server is asked too: it must know no player 1.
  EXPECT_THAT(server.Ask("give 1", ""), HasSubstr("no player"));

  fs::remove(preferences);
  player.Taps("OK");
  for (const char* text : {"はじめから遊ぶ", "ここに名前を入力"}) player.Taps(text);
  // A different name from the first try, so that the one seen at the end can only come from the
  // second.
  player.Types("いぬ");
  player.Taps("OK");
  ASSERT_TRUE(player.SeesNoLonger("名前を決めよう"));
  ASSERT_TRUE(player.PassesLoginActions());
  EXPECT_TRUE(player.Sees("いぬ"));
}

TEST(Recovery, MaintenanceAtTheStartWaitsBehindTheOfficialPage) {
  TestServer server;
  server.Set("fault", "respond:4 data/config 1");
  Player player(server);
  player.Taps("公式へ");
  player.Waits(2);
  // The faulty answer has had two seconds to arrive, but nothing may show over the open page.
  EXPECT_FALSE(player.Sees(Player::Notice, 0));
  player.GetDrive().PressKey(engine::Key::Back);
  KOVA_Manager::Instance()->m_webView->OnClickClose();
  player.Waits(60);
  // Back must not take away the way on: もう一度 can still be tapped afterwards.
  player.GetDrive().PressKey(engine::Key::Back);
  player.Taps("もう一度");
  EXPECT_TRUE(player.Sees(Player::Notice));
  // A filled version shows that the repeated request really brought the configuration.
  EXPECT_FALSE(ServerConfig::GetInstance()->minimumVersion.empty());
}

// A view that lets no touch through.
class SheetView : public BaseView {
 public:
  // PushView is given this class's name as text, so a new name has to be changed there too.
  static const engine::ClassInfo& Class();
};
DESCRIBE(SheetView, BaseView)

class DialogOrderTest : public testing::Test {
 protected:
  // Gives the path of whatever would receive a touch at one fixed point. What is tested must cover
  // that point, and something must always be there, since the result is used unchecked. The second
  // before it lets openings and closings finish.
  std::string OnTop() {
    player.Waits(1);
    return engine::TouchReceiver::ObjectAt({320, 568})->Path();
  }
  void PressBack() {
    player.Waits(1);
    player.GetDrive().PressKey(engine::Key::Back);
    player.Waits(1);
  }

  // Declared before the player, who is built on it and is therefore destroyed first.
  TestServer server;
  Player player{server, {.phone = {.draws = false}}};
};

TEST_F(DialogOrderTest, WhatComesLaterLiesAboveADialog) {
  KOVA_Manager::Instance()->DialogPush("前の", "");
  auto dialog = DialogController::Show("ダイアログ");
  EXPECT_THAT(OnTop(), HasSubstr("DialogBaseView"));

  Ref<engine::SceneObject> added = engine::SceneObject::Create("Added", dialog->view()->Object());
  added->SetLayer(dialog->view()->Object()->Layer());
  // One above the dialog's highest panel: if that were 12, this would be 13. The layer is the
  // dialog's own, so depth decides between them.
  added->AddComponent<engine::Panel>()->SetDepth(dialog->view()->GetPanelMinMaxDepth()->max + 1);
  added->AddComponent<engine::Widget>()->SetSize(100, 100);
  added->AddComponent<engine::TouchArea>();
  EXPECT_THAT(OnTop(), HasSubstr("Added"));

  CV::ViewController::GetInstance()->PushView("SheetView");
  EXPECT_THAT(OnTop(), HasSubstr("SheetView"));
  CV::ViewController::GetInstance()->PopView();
  auto page = KOVA_Manager::Instance()->OpenWebView("", {}, false);
  EXPECT_THAT(OnTop(), HasSubstr("WebView"));
  page->Exit();
  EXPECT_THAT(OnTop(), HasSubstr("Added"));
  // The added object is a child of the dialog's view and goes with it, which uncovers the dialog
  // pushed at the start.
  dialog->Hide();
  EXPECT_THAT(OnTop(), HasSubstr("KOVA_DialogBase"));
}

TEST_F(DialogOrderTest, TheDialogOnTopGetsTheBackKeyFirst) {
  // The first counts presses that get past the dialogs, the second how often the error dialog
  // reports its closing.
  int backs = 0, closed = 0;
  *ViewLogic::BackButtonAction = [&backs] { ++backs; };
  KOVA_Manager::Instance()->DialogPush("キャンバス", "");
  PressBack();
  KOVA_Manager::Instance()->DialogDelete();
  DialogController::APIError::ErrorDialog(Server::Json::BaseJson(), engine::Action<>([&closed] { ++closed; }),
                                          "しっぱい");
  PressBack();
  // Both presses so far met a dialog, so none came through. The error dialog also survived its
  // press, as its OK can still be tapped. Only the third press, with nothing open, raises the
  // count to 1.
  EXPECT_EQ(backs, 0);
  player.Taps("OK");
  EXPECT_EQ(closed, 1);
  PressBack();
  EXPECT_EQ(backs, 1);
}

TEST(CanvasDialog, KeepsItsSidesInATallWindow) {
  TestServer server;
  // Drawing stays on here, unlike in the tests above, because a picture is compared at the end.
  Player player(server, {.phone = {.width = 450, .height = 1000}});
  auto dialog = KOVA_Manager::Instance()->DialogPush("たてなが", "ほそい画面でも、ぜんぶ見えます。");
  player.Waits(1);
  EXPECT_TRUE(engine::TouchReceiver::PointOn(*dialog->m_Dialog_CloseButton->Object()));
  EXPECT_PICTURE("kova/tall", player.Picture());
}

}  // namespace
