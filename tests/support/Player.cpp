/*
 * Drives the game from outside as a player would: each action runs frames until the screen shows
 * what it needs, then touches it. A game lives as long as its Drive, while the folder with the
 * phone's data outlasts it, so one player can exit and start again. Tests come in either through
 * the title, by touching its screens, or by the short way, which sends the same requests and then
 * runs the wanted state. Phone and server share one calendar, handed over at each start and exit
 * and kept up before frames.
 */
#include "support/Player.h"

#include <filesystem>

#include "app/ApplicationControl.h"
#include "app/TouchController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "data/player/UserProfileController.h"
#include "debug/DirectToScreen.h"
#include "engine/canvas/CanvasField.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Storage.h"
#include "engine/scene/Template.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/KOVAHeader.h"
#include "server/API.h"
#include "server/MRequestController.h"
#include "server/logic/UserGameEventLogic.h"
#include "story/view/DramaView.h"
#include "support/OnScreen.h"

using engine::Ref;
using engine::Scene;
using engine::TouchReceiver;
using engine::Vector2;
namespace files = std::filesystem;

namespace {

constexpr const char* DownloadQuestion = "のデータをダウンロードします";

bool Shows(const std::string& text) {
  return OnScreen::AllTexts().find(text) != std::string::npos;
}

// As if they had been downloaded. The manifest's lines begin like those of the phone's own list.
void PutBundlesOnPhone() {
  const files::path built = engine::Resources::Folder() + "/bundles",
                    phone = engine::Storage::DataFolder() + "/bundles";
  files::create_directories(phone);
  for (const files::directory_entry& file : files::directory_iterator(built)) {
    // The list is a copy, so what the game writes to it doesn't reach the built one; the bundles
    // themselves are only links.
    if (file.path().extension() == ".csv")
      files::copy_file(file, phone / "assethashlocal");
    else
      files::create_symlink(file, phone / file.path().filename());
  }
}

bool IsInBattle() {
  return CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::GameplayState);
}

// As if he had seen them today.
void SkipLoginActions() {
  UserGameEventLogic* events = UserGameEventLogic::GetInstance();
  events->FirstLoginHandlingCompleted();
  events->SetAnnounceOneDayTime(false);
  events->ClaimDailyLoginReward();
  events->ClaimEventLoginReward();
  events->ClaimReverseLoginReward();
}

}  // namespace

Player::Player(TestServer& server) : _server(server) {
  PutBundlesOnPhone();
  StartGame();
}

Player::Player(TestServer& server, const LoggedIn& who) : _server(server), _phone(who.phone) {
  PutBundlesOnPhone();
  _StartWithoutTitle();
  _Register(who);
  _Enter(who.state, who.stateOptions, who.meetsLoginActions);
  if (!who.opens.empty()) Opens(who.opens);
}

// --- The phone ---

void Player::_SwitchOn() {
  // The old game has to end first: it leaves its last date with the server, and the new clock
  // starts from that.
  ExitGame();
  _folder.Use();
  _drive.emplace(_phone);
  _drive->clock.startMilliseconds = _server.Date() * 1000;
  _drive->beforeFrame = [this] {
    // With tellsTimeEvery at 10, a lag of 9 seconds is kept quiet and one of 10 is told. A server
    // that is ahead of the phone is set back at once.
    const int64_t lag = _Date() - _server.Date();
    if (lag < 0 || lag >= tellsTimeEvery) _server.SetDate(_Date());
    if (skipsStories && DramaController::GetExisting() && DramaView::Open()) DramaView::Open()->FinishDrama();
  };
  engine::Setting::ReadFile(_server.GameSettings());
}

int64_t Player::_Date() {
  return _drive->clock.UnixMilliseconds() / 1000;
}

void Player::StartGame() {
  _SwitchOn();
  engine::Engine::Start("Main");
}

void Player::ExitGame() {
  if (!_drive) return;
  engine::Http::Wait(60);  // what is sent has reached the server, on every machine
  // The server may lag by nearly tellsTimeEvery, and the next start reads the date from it, so
  // without this time would jump back.
  _server.SetDate(_Date());
  _drive.reset();
}

// What the game writes on its way out goes into a folder that is thrown away.
void Player::KillGame() {
  if (!_drive) return;
  // Replies have to arrive before the folder is moved, or what they save would be thrown away too.
  engine::Http::Wait(60);
  const files::path data = engine::Storage::DataFolder(), atKill = _folder.path + "/killed";
  // The data steps aside as it is now, an empty folder catches what ExitGame writes, and then the
  // data takes its old place again.
  files::rename(data, atKill);
  files::create_directory(data);
  ExitGame();
  files::remove_all(data);
  files::rename(atKill, data);
}

void Player::StartLoggedIn(IGameState::State state, const StateOptions& options) {
  _StartWithoutTitle();
  UserAccountManager::GetInstance()->LoginAccount(true);
  _Enter(state, options);
}

void Player::RemovesDownloads() {
  ExitGame();
  _folder.Use();
  // This removes the links, not the built bundles that they point to.
  files::remove_all(engine::Storage::DataFolder() + "/bundles");
}

// In a running game only the phone's clock jumps, and the server hears of it before the next
// frame. Without a game, the server's date is the only one there is: 86400 moves it to the same
// time tomorrow.
void Player::Sleeps(int64_t seconds) {
  if (_drive)
    _drive->clock.startMilliseconds += seconds * 1000;
  else
    _server.SetDate(_server.Date() + seconds);
}

// --- The short way in: the title's requests, without its screens ---

void Player::_StartWithoutTitle() {
  _SwitchOn();
  auto scene = engine::Resources::Load<engine::Template>("Main");
  // Has to be set before the engine starts, or the game would begin with its title.
  scene->Root()->GetComponentBelow<ApplicationControl>()->startsGame = false;
  engine::Engine::Start("Main");
  _drive->Frame();
  ApplicationControl::StartServices();
  // Asset information is loaded only if the configuration was accepted. The wait below covers the
  // requests that this reply sets off as well.
  API::DataConfig([](const Server::Json::ConfigJson& reply) {
    if (ServerConfig::GetInstance()->Setup(reply)) AssetBundleManager::GetInstance()->LoadAssetInfo();
  });
  _WaitForReplies();
}

void Player::_Register(const LoggedIn& who) {
  // Left out when empty, so that a new player keeps the server's own cards and items. All of these
  // must be set before the login that makes the player.
  if (!who.owns.empty()) _server.Set("newPlayer", who.owns);
  _server.Set("newPlayer.more", who.gets);
  _server.Set("newPlayer.levels", who.levels);
  _server.Set("newPlayer.cleared", who.cleared);
  for (const auto& [member, value] : who.user) _server.Set("user." + member, value);
  UserAccountManager::GetInstance()->LoginWithGuest();
  _WaitForReplies();
  // The reply isn't awaited here; _Enter begins with that.
  UserAccountManager::GetInstance()->RegisterAccount(who.name, 1001);
}

void Player::_Enter(IGameState::State state, const StateOptions& options, bool meetsLoginActions) {
  _WaitForReplies();
  // Without a profile no state could run, so this throws and shows the screen and the server's
  // log, instead of letting later steps fail one by one.
  if (!UserProfileController::GetInstance()->localProfile())
    throw std::runtime_error("the player couldn't log in:\n" + OnScreen::AllTexts() + _server.Log());
  using enum IGameState::State;
  // Each state has to come to rest before the next is run.
  auto run = [this](IGameState::State next, const StateOptions& nextOptions) {
    CV::GameStateController::GetInstance()->RunState(next, nextOptions);
    EXPECT_TRUE(WaitsForCalm());
  };
  if (state == Any) {
    EXPECT_TRUE(WaitsForCalm());
    return;
  }
  if (!meetsLoginActions) SkipLoginActions();
  run(MyPageMainState, {});
  if (state != MyPageMainState) run(state, options);
}

void Player::Opens(const std::string& name) {
  DirectToScreen::Open(name);
  EXPECT_TRUE(WaitsForCalm());
}

void Player::_WaitForReplies() {
  EXPECT_TRUE(_drive->WaitFor([] { return !MRequestController::GetInstance()->IsBusy(); }, 60));
}

// --- Reading and touching ---

testing::AssertionResult Player::Sees(const std::string& text, double seconds) {
  if (_drive->WaitFor([&] { return Shows(text); }, seconds)) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "nothing says " << text << ", only:\n" << OnScreen::AllTexts();
}

bool Player::SeesNoLonger(const std::string& text, double seconds) {
  return _drive->WaitFor([&] { return !Shows(text); }, seconds);
}

// Looks for the place twice, since the text may move in the half second between. If it has gone by
// then, nothing is touched and the test doesn't fail here.
void Player::Taps(const std::string& text) {
  bool found = _drive->WaitFor([&] { return OnScreen::PlaceOf(text).has_value(); }, 60);
  ASSERT_TRUE(found) << "nothing to touch says " << text << ", only:\n" << OnScreen::AllTexts();
  _drive->Run(0.5);  // people read first, and things stop moving
  if (auto still = OnScreen::PlaceOf(text)) _drive->Tap(*still);
}

void Player::TapsAnywhere() {
  _drive->Run(0.5);
  _drive->Tap(Vector2{320, 500});
}

void Player::TypesInto(const std::string& pathEnd, const std::string& text) {
  Ref<engine::TypingField> found;
  // If several paths end like this, the last field found is taken.
  _drive->WaitFor([&] {
    for (const auto& field : Scene::FindComponents<engine::TypingField>())
      if (field->Object()->Path().ends_with(pathEnd)) found = field;
    return bool(found);
  });
  ASSERT_TRUE(found) << pathEnd;
  _drive->Run(1);  // it pops in
  auto place = TouchReceiver::PointOn(*found->Object());
  ASSERT_TRUE(place) << pathEnd << " is covered";
  _drive->Tap(*place);
  _drive->PressKey(engine::Key::End);
  // Counts bytes, not characters: "ねこ" has 6 in UTF-8, so 6 presses remove 2 characters and the
  // rest meet an empty field.
  for (size_t bytes = found->Value().size(); bytes > 0; --bytes) _drive->PressKey(engine::Key::Backspace);
  _drive->Type(text);
  EXPECT_EQ(found->Value(), text);
}

testing::AssertionResult Player::WaitsForCalm(double seconds) {
  // Both must hold in the same frame, as a reply may lock touch and a touch may send a request.
  // After a timeout they are asked again, to say which one was in the way.
  auto isBusy = [] { return MRequestController::GetInstance()->IsBusy(); };
  auto isLocked = [] { return TouchController::GetInstance()->IsLock(); };
  if (_drive->WaitFor([&] { return !isBusy() && !isLocked(); }, seconds)) return testing::AssertionSuccess();
  if (isBusy()) return testing::AssertionFailure() << "a request doesn't end";
  return testing::AssertionFailure() << "touch stays locked by " << TouchController::GetInstance()->Holders();
}

// --- What each player does ---

void Player::TapsThroughTitle() {
  ASSERT_TRUE(Sees(Notice));
  // A round takes up to about 2.5 seconds, so 20 of them give loading some 50 seconds. It also
  // ends when the notice has gone, and the start text then gets its own wait below.
  for (int tap = 0; tap < 20; ++tap) {  // again, where something was still loading
    Waits(1);
    TapsAnywhere();
    if (Sees(Start, 1) || !Sees(Notice, 0)) break;
  }
  ASSERT_TRUE(Sees(Start));
  Waits(1);
  TapsAnywhere();
  if (Sees(DownloadQuestion, 0)) Taps("OK");
}

testing::AssertionResult Player::PassesLoginActions() {
  // Each look handles one screen at most and then looks afresh, so the order in which they come
  // doesn't matter. 120 looks of half a second wait for 60 seconds in all, besides the time for
  // taps.
  for (int look = 0; look < 120; ++look) {
    // A battle counts as arrival too, since no header may come there.
    if (_drive->WaitFor([] { return KOVAHeader::instance()->IsShown() || IsInBattle(); }, 0.5))
      return WaitsForCalm();
    Ref<KOVAWebView> notices = KOVA_Manager::Instance()->m_webView;
    Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
    const std::string screen = top ? top->Object()->Name() : "";
    if (notices->Object()->Active()) {
      auto toggle = notices->todayOpenToggle;
      // Takes two looks: the first switches "not again today" on, the next finds it on and closes
      // the notices. While the target is covered, nothing is touched.
      if (auto place =
              TouchReceiver::PointOn(*(toggle->On() ? notices->closeButton->Object() : toggle->Object())))
        _drive->Tap(*place);
    } else if (Shows(DownloadQuestion)) {
      Taps("OK");
    } else if (screen.ends_with("BonusView") || screen == "HelperBlueView" || screen == "ReceiveRewardView") {
      TapsAnywhere();
    }
  }
  return testing::AssertionFailure() << "the header doesn't come, only:\n" << OnScreen::AllTexts();
}

// A failed ASSERT leaves only the method that it stands in, so later steps still run after an
// earlier one has failed; the first failure in the output is the one to read.
void Player::Registers(const std::string& name) {
  TapsThroughTitle();
  Taps("同意する");
  Taps("はじめから遊ぶ");
  Taps("ここに名前を入力");
  Types(name);
  Taps("OK");
  ASSERT_TRUE(SeesNoLonger("名前を決めよう"));
}

void Player::BeginsNewGame(const std::string& name) {
  Registers(name);
  ASSERT_TRUE(PassesLoginActions());
}
