// The room's records, the way into a room and back into it, and its screen.

#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/account/UserAccountManager.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/Button.h"
#include "frontend2/KOVA_Manager.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/connection/MPConnectionHelper.h"
#include "multiplayer/connection/MPConnectionLayer.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "screens/adventure/team/RoomEntry.h"
#include "support/LongPlay.h"
#include "support/Party.h"
#include "support/RestlessPlayer.h"
#include "support/ScreenDrive.h"
#include "support/SharedBattle.h"
#include "support/TopDialog.h"
#include "ui/dialog/DialogOrder.h"

using namespace MPGame;
using testing::ElementsAre;
using testing::HasSubstr;
using State = IGameState::State;

namespace {

constexpr const char *Screen = "AdventureMultiRoomView", *Alone = "ルームコードを教え", *Waiting = "1Pが出発",
                     *Complete = "みんなそろったら", *RoomIsOver = "ルームが解散したか",
                     *MakerHasGone = "ルームを作った人が";

MPLobbyLogic& Lobby() {
  return *MPLobbyLogic::GetInstance();
}

// ---- The records

class RoomRecord : public testing::Test, public engine::Owner, public IMPRoomObserver {
 protected:
  RoomRecord() { Lobby().AddRoomObserver(this); }

  // Tells whether the room took him. Whoever is called master is the master, and a pid that is
  // already in the room counts as his return.
  bool Comes(const std::string& pid, double time, PlayerGameStatus step = PlayerGameStatus::Idle) {
    MPPlayerParams player;
    player.pid = pid;
    player.joinRoomTime = time;
    player.isMaster = pid == "master";
    player.gameStatus = step;
    return room->AddOrUpdatePlayer(player);
  }
  void OnPlayerGameStatusChanged(const RoomPtr&, const PlayerPtr&) override { ++steps; }

  TemporaryFolder folder;
  ScreenDrive drive;
  RoomPtr room = std::make_shared<MPRoom>(
      MPRoomParams{.roomPid = "name", .masterPid = "master", .masterName = "ねこ", .roomHash = "ABCDEF"});
  int steps = 0;
};

TEST_F(RoomRecord, SeatsFollowTheJoinTimesAndTheMastersStays) {
  EXPECT_EQ(room->GetLowestStatusOfPlayers(), PlayerStatus::Started);
  Comes("late", 200);
  Comes("master", 300);
  Comes("early", 100);
  Comes("untimed", 0);
  // The master comes first in spite of his 300; the others follow by time: 0, 100, 200.
  EXPECT_THAT(room->GetLobbyPlayerListWithPid(), ElementsAre("master", "untimed", "early", "late"));
  room->UpdatePlayerJoinRoomTime("untimed", 400);
  // A time can grow but not go back: 400 stays, or untimed would stand before early again.
  room->UpdatePlayerJoinRoomTime("untimed", 1);
  EXPECT_THAT(room->GetLobbyPlayerListWithPid(), ElementsAre("master", "early", "late", "untimed"));
  EXPECT_EQ(room->GetMasterPlayer()->playerStatusDetails(), PlayerStatus::IsReady);
  EXPECT_EQ(room->GetLowestStatusOfPlayers(), PlayerStatus::NotReady);

  // The master isn't on the list, yet his seat stays. GetPlayerByPid then answers with a player
  // named after the room's masterName, who isn't a true one, while GetMasterPlayer gives null: ask
  // that one when you need to know whether he is there.
  room->RemovePlayersNotInList({"late", "untimed"});
  EXPECT_THAT(room->GetLobbyPlayerListWithPid(), ElementsAre("master", "late", "untimed"));
  const PlayerPtr absent = room->GetPlayerByPid("master");
  EXPECT_EQ(absent->name(), "ねこ");
  EXPECT_FALSE(absent->IsTruePlayer());
  EXPECT_FALSE(room->GetMasterPlayer());
}

TEST_F(RoomRecord, ANameIsNoLongerThanPlayersCanHaveIt) {
  engine::Relay::Player player;
  for (const char* name : {"あいうえおかきくけこ", "あいうえおかきくけこさしすせそ"}) {
    player.properties = {{PlayerConst::NAME, std::string(name)}};
    // Ten characters are kept, counted as characters and not as bytes: the fifteen of the second
    // name are cut to the ten of the first.
    EXPECT_EQ(Connection::MPConnectionHelper::CreateMPPlayerParams(player, "").name, "あいうえおかきくけこ");
  }
}

TEST_F(RoomRecord, APrivateRoomTakesOnlyItsOwnBackWhateverTheyHaveMissed) {
  using enum PlayerGameStatus;
  for (const char* pid : {"master", "second", "third"}) Comes(pid, 1, StartTurn);
  room->SetRoomPrivate(true);
  EXPECT_FALSE(Comes("stranger", 2));
  // EndTurn doesn't come directly after StartTurn, so this change is refused. When second comes
  // back with EndTurn it is accepted, since a returning player may have missed the steps between.
  room->UpdatePlayerGameStatus("second", EndTurn);
  EXPECT_EQ(steps, 0) << "that step can't follow";
  EXPECT_TRUE(Comes("second", 1, EndTurn));
  EXPECT_EQ(steps, 1);

  room->RemovePlayer("third");
  // third is gone but hasn't been written off, so the room still waits for him.
  // SetDisconnectedPlayer takes pids parted by | and writes them off: third isn't waited for any
  // more and can't return, and the call with an empty text takes nobody off the list.
  EXPECT_FALSE(room->IsAllPlayersOnGameStatus(StartTurn, "second"));
  room->SetDisconnectedPlayer("third|fourth");
  room->SetDisconnectedPlayer("");
  EXPECT_TRUE(room->IsAllPlayersOnGameStatus(StartTurn, "second"));
  EXPECT_FALSE(room->IsAllPlayersOnGameStatus(StartTurn));
  EXPECT_FALSE(Comes("third", 1));
  EXPECT_EQ(room->GetDisconnectedPlayerJson(), "third|fourth");
}

TEST(RoomSteps, FollowEachOtherInOneOrder) {
  // Row n lists what may follow step n: 6 goes on to 7 or 9, 8 goes on to 9 or back to 1 or 3, and
  // nothing follows 11. Idle is asked for by itself below and may follow any of these steps but
  // 11.
  const std::vector<int> next[] = {
      {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, {2}, {3}, {4}, {5}, {6}, {7, 9}, {8}, {1, 3, 9}, {10}, {7, 8}, {}};
  for (int from = 0; from < std::ssize(next); ++from) {
    std::vector<int> allowed;
    for (int to = 1; to <= 11; ++to)
      if (MPGame::Common::IsValidNextStatus(PlayerGameStatus(from), PlayerGameStatus(to)))
        allowed.push_back(to);
    EXPECT_EQ(allowed, next[from]) << from;
    EXPECT_EQ(MPGame::Common::IsValidNextStatus(PlayerGameStatus(from), PlayerGameStatus::Idle), from <= 10);
  }
}

// ---- Players

bool IsEnabled(const char* button) {
  return CV::ViewController::GetInstance()
      ->GetView(Screen)
      ->Object()
      ->Find(std::string("MID/") + button)
      ->GetComponent<engine::Button>()
      ->Enabled();
}

// Waits for the state first and for calm afterwards, so that a tap or a picture that follows
// doesn't fall into the change of screens.
bool Reaches(Player& player, State state) {
  return player.GetDrive().WaitFor([=] {
    return CV::GameStateController::GetInstance()->currentState()->state == state;
  }) && player.WaitsForCalm();
}

// The first opens a room, and the others come in the order of their seats.
void Gathers(Guest& me) {
  // Opening the screen makes the room. The others wait for a code that names their seat, so nobody
  // comes in before the one ahead has used CallsNext.
  if (me.seat == 0) {
    me.Opens(Screen);
  } else {
    RoomEntry::Join(me.Hears("code for " + std::to_string(me.seat)), {});
  }
  ASSERT_TRUE(me.Sees(me.seat == 0 ? Alone : Waiting));
  me.Waits(1);
}
void CallsNext(Guest& me) {
  me.Tells("code for " + std::to_string(me.seat + 1), GameEnterLogic::GetInstance()->roomPassword());
}
// Whoever returns from here knows that the others have gathered too, since they meet after the
// last has been let in.
void AllGather(Guest& me) {
  Gathers(me);
  CallsNext(me);
  me.Meets();
}

// Lets one phone draw and leaves the others dark, so pictures must be taken by that seat.
auto Draws(int drawingSeat) {
  return [=](int seat, Player::LoggedIn& who) { who.phone.draws = seat == drawingSeat; };
}

TEST(RoomScreen, FillsUpToFourPlayersAndTurnsTheFifthAway) {
  TestServer server;
  Party party(server, {.players = 5, .differs = Draws(0), .frameRate = 10});
  party.Plays([](Guest& me) {
    if (me.seat == 4) {
      RoomEntry::Join(me.Hears("code for 4"), {});
      EXPECT_TRUE(me.Sees("に入れませんでした"));
    } else if (me.seat > 0) {
      Gathers(me);
      EXPECT_TRUE(me.Sees("ねこ"));
      EXPECT_FALSE(IsEnabled("BTN_START") || IsEnabled("BTN_INVITE"));
      // Holds back the next guest until the master has his picture: seat 1 waits for the one of 2
      // players before he calls seat 2. Otherwise a third could already be in it.
      me.Hears("picture of " + std::to_string(me.seat + 1));
      CallsNext(me);
    } else {
      Gathers(me);
      EXPECT_FALSE(IsEnabled("BTN_START"));
      EXPECT_PICTURE("room/players-1", me.Picture());
      CallsNext(me);
      for (int players = 2; players <= 4; ++players) {
        ASSERT_TRUE(me.Sees(Party::Names[players - 1]));
        ASSERT_TRUE(me.Sees(Complete));
        EXPECT_TRUE(IsEnabled("BTN_START"));
        me.Waits(0.5);
        EXPECT_PICTURE("room/players-" + std::to_string(players), me.Picture());
        me.Tells("picture of " + std::to_string(players));
      }
    }
    me.Meets();
    // Seat 4 was turned away and has no room to ask.
    if (me.seat < 4) EXPECT_EQ(Lobby().currentRoom()->GetLobbyPlayerListWithPid().size(), 4);
  });
}

TEST(RoomScreen, ALeaverFreesHisSeatAndTheMastersLeavingEndsTheRoom) {
  TestServer server;
  Party party(server, {.players = 3, .differs = Draws(2), .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    if (me.seat != 1) EXPECT_TRUE(me.SeesNoLonger("うさぎ"));
    // The master stays until seat 2 has his picture; if he left earlier, the dialog about his
    // leaving could be in it.
    if (me.seat == 0) me.Hears("moved up");
    if (me.seat == 2) {
      EXPECT_PICTURE("room/guest", me.Picture());
      me.Tells("moved up");
      ASSERT_TRUE(me.Sees(MakerHasGone));
      me.Taps("OK");
    } else {
      me.GetDrive().PressKey(engine::Key::Back);
    }
    EXPECT_TRUE(Reaches(me, State::AdventureMainState));
    me.Waits(1);
    EXPECT_EQ(TopDialog::Text(), "");
    EXPECT_FALSE(Lobby().currentRoom() || engine::Relay::Client::Get().IsConnected());
  });
}

TEST(RoomScreen, AMasterWhoseTeamHasTooFewCardsForTwoIsToldWhatHeLacks) {
  TestServer server;
  const auto differs = [](int seat, Player::LoggedIn& who) {
    who.phone.draws = false;
    if (seat == 0) who.owns = "30,1,4001";
  };
  Party party(server, {.players = 2, .differs = differs, .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    if (me.seat == 0) {
      EXPECT_TRUE(me.Sees("住人をもっと入れよう"));
      EXPECT_FALSE(IsEnabled("BTN_START"));
    }
    me.Meets();
  });
}

TEST(RoomScreen, AllRideOutALostLinkButNotAMasterWhoStaysAway) {
  TestServer server;
  Party party(server, {.players = 2, .differs = Draws(1), .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    // First the guest's link is lost and then the master's, for 7 seconds, well within the time
    // they are awaited. The start is locked meanwhile in both rounds, whoever has the trouble, and
    // opens again once the link is back.
    for (int unlucky : {1, 0}) {
      if (me.seat == unlucky) me.SetLink("swallow");
      me.Waits(7);
      if (me.seat == 0) EXPECT_FALSE(IsEnabled("BTN_START"));
      me.Meets();
      me.SetLink("");
      me.Waits(8);
      EXPECT_TRUE(me.Sees("ねこ", 1) && me.Sees("うさぎ", 1));
      if (me.seat == 0) EXPECT_TRUE(IsEnabled("BTN_START")) << unlucky;
      me.Meets();
    }
    if (me.seat == 0) me.Dies();
    const double lost = me.Now();
    // A master who dies says nothing, so the guest awaits him for 30 seconds before this dialog
    // comes.
    ASSERT_TRUE(me.Sees("いなくなりました"));
    EXPECT_NEAR(me.Now() - lost, 30, 1);
    me.Waits(1);
    EXPECT_PICTURE("room/master-gone", me.Picture());
    me.Taps("OK");
    EXPECT_TRUE(Reaches(me, State::MyPageMainState));
    EXPECT_EQ(TopDialog::Text(), "");
  });
}

TEST(RoomScreen, AMasterWhoClosesHisGameIsAwaitedByNobody) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    if (me.seat == 0) me.ClosesGame();
    // Closing the game is noticed within 2 seconds, where a master who dies is awaited for 30.
    EXPECT_TRUE(me.Sees(MakerHasGone, 2));
  });
}

TEST(RoomScreen, WhoComesAfterTheMasterHasDroppedOutDoesNotWaitForEver) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = 10});
  party.Plays([](Guest& me) {
    if (me.seat == 0) {
      Gathers(me);
      // The master's link is closed before he passes on the code, so the guest enters a room whose
      // master he hasn't met. The wait for the master has to begin all the same and end after
      // about 30 seconds.
      me.SetLink("close");
      me.Waits(1);
      return CallsNext(me);
    }
    Gathers(me);
    ASSERT_FALSE(Lobby().currentRoom()->GetMasterPlayer());
    ASSERT_TRUE(me.Sees("いなくなりました", 32));
    me.Taps("OK");
    EXPECT_TRUE(Reaches(me, State::MyPageMainState));
  });
}

TEST(RoomScreen, WhoComesJustAsTheMasterStartsIsAwaitedByNobody) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = 10});
  party.Plays([](Guest& me) {
    if (me.seat == 2) {
      const std::string code = me.Hears("starting");
      // By now the master has started, but his delayed link hasn't told the others yet, so seat 2
      // still gets in. When the start arrives he must learn that the room is over, and the two
      // others play without him.
      me.Waits(0.7);
      RoomEntry::Join(code, {});
      EXPECT_TRUE(me.Sees(RoomIsOver));
    } else {
      Gathers(me);
      if (me.seat == 0) {
        CallsNext(me);
        ASSERT_TRUE(me.Sees(Complete));
        // The delay has to be set before the status, or the news of the start would go out at
        // once.
        me.SetLink("delay:1500");
        Lobby().currentRoom()->UpdateLocalPlayerStatus(PlayerStatus::WaitingFloorData);
        me.Tells("starting", GameEnterLogic::GetInstance()->roomPassword());
      } else {
        // Makes sure that seat 2 was in the room before the start came.
        ASSERT_TRUE(me.GetDrive().WaitFor([] { return Lobby().currentRoom()->playerCount() == 3; }));
      }
      ASSERT_TRUE(me.Sees("はじまりだよ"));
      EXPECT_EQ(Lobby().currentRoom()->GetInGamePlayerPids().size(), 2);
    }
    me.Meets();
  });
}

TEST(RoomScreen, OnlyTheMasterSendsSomebodyAway) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    for (const int sender : {1, 0}) {
      // Sends the event past the game's own screens, so that a guest can send it too. From seat 1
      // it changes nothing; from seat 0 the others lose their room and he keeps his.
      if (me.seat == sender)
        engine::Relay::Client::Get().RaiseEvent(2, {}, {.to = engine::Relay::EventOptions::To::Others});
      me.Waits(1);
      EXPECT_EQ(Lobby().currentRoom() != nullptr, me.seat == 0 || sender == 1);
      me.Meets();
    }
  });
}

TEST(RoomScreen, WhatAGuestOpensWhileHeWaitsDoesNotCoverTheBattle) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    if (me.seat == 1) {
      me.Taps("メニュー");
      me.Waits(1);
      ASSERT_TRUE(DialogOrder::Top());
    }
    // Keeps the master from starting before the menu is open on the guest's phone.
    me.Meets();
    if (me.seat == 0) me.Taps("出発！");
    ASSERT_TRUE(me.GetDrive().WaitFor(SharedBattle::Get, 60));
    me.Waits(1);
    EXPECT_FALSE(DialogOrder::Top());
    me.Meets();
  });
}

TEST(RoomScreen, AGuestWhoLooksAtHisFriendsHearsOfTheEndAndLeavesNothingOpen) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    auto canvases = [] { return KOVA_Manager::Instance()->Object()->GetComponentsBelow<KOVA_BaseVIew>(); };
    const auto looksAtFriends = [&] {
      me.Taps("メニュー");
      me.Taps("フレンド");
      me.Waits(2);
      ASSERT_EQ(canvases().size(), 1);
    };
    if (me.seat == 1) {
      looksAtFriends();
      me.GetDrive().PressKey(engine::Key::Back);
      EXPECT_TRUE(me.Sees(Waiting, 2) && Lobby().currentRoom()) << "the way back leads to the room";
      me.Waits(1);
      // The first visit is ended by Back and the second is left open, so the end of the room finds
      // the friends' page still there.
      looksAtFriends();
    }
    me.Meets();
    if (me.seat == 0) {
      me.GetDrive().PressKey(engine::Key::Back);
    } else {
      ASSERT_TRUE(me.Sees(MakerHasGone));
      me.Taps("OK");
    }
    EXPECT_TRUE(Reaches(me, State::AdventureMainState));
    me.Waits(1);
    for (const auto& canvas : canvases())
      EXPECT_THAT(canvas->Object()->Name(), testing::Not(HasSubstr("Friend")));
  });
}

TEST(RoomScreen, WhenTheMastersEntryFailsTheOthersGetOut) {
  TestServer server;
  server.Set("fault", "respond:0,802 multiplay_enter");
  Party party(server, {.players = 3, .frameRate = 10});
  party.Plays([](Guest& me) {
    if (me.seat == 2) {
      RoomEntry::Join(me.Hears("started"), {});
      EXPECT_TRUE(me.Sees("に入れませんでした")) << "a room that has started";
      return;
    }
    Gathers(me);
    if (me.seat == 0) {
      CallsNext(me);
      ASSERT_TRUE(me.Sees(Complete));
      // Slows the answer to the master's entry, which the fault turns into a failure. In between
      // there is time to press Back, which mustn't lead out of the start, and for seat 2 to be
      // refused.
      me.GetDrive().SlowServer(5);
      me.Taps("出発！");
    }
    ASSERT_TRUE(me.Sees("はじまりだよ"));
    me.GetDrive().PressKey(engine::Key::Back);
    me.Tells("started", GameEnterLogic::GetInstance()->roomPassword());
    EXPECT_TRUE(CV::GameStateController::GetInstance()->IsHeadingFor(State::BattleLobbyState));
    ASSERT_TRUE(me.GetDrive().WaitFor([] { return !TopDialog::Text().empty(); }));
    me.GetDrive().SlowServer(0);
    me.Taps("OK");
    EXPECT_TRUE(Reaches(me, State::AdventureMainState));
    me.Waits(1);
    EXPECT_EQ(TopDialog::Text(), "");
  });
}

TEST(RoomScreen, AMasterWhoseOnlyFriendLeavesAtTheStartReadsWhoHasGone) {
  TestServer server;
  Party party(server, {.players = 2, .differs = Draws(0), .frameRate = 10});
  party.Plays([](Guest& me) {
    AllGather(me);
    if (me.seat == 1) {
      // Dies after the start has been tapped, so the master is already on his way into the battle
      // when his last guest is lost.
      me.Hears("started");
      me.Dies();
    }
    me.Taps("出発！");
    me.Tells("started");
    ASSERT_TRUE(me.GetDrive().WaitFor([] { return !TopDialog::Text().empty(); }));
    EXPECT_THAT(TopDialog::Text(), HasSubstr("うさぎさんが"));
    me.Waits(2);
    EXPECT_PICTURE("room/friend-gone", me.Picture());
    me.Taps("OK");
    EXPECT_TRUE(Reaches(me, State::AdventureMainState));
    EXPECT_EQ(TopDialog::Text(), "");
  });
}

TEST(RoomScreen, TheMasterInvitesAndALongFrameOrAShortPauseCostsNothing) {
  TestServer server;
  Player player(server, {.opens = Screen});
  ASSERT_TRUE(player.Sees(Alone));
  const std::string code = GameEnterLogic::GetInstance()->roomPassword();
  // Six capitals, without I, O, Q, S and Z.
  EXPECT_THAT(code, testing::MatchesRegex("[A-HJ-NPRT-Y]{6}"));
  CV::GameStateController::GetInstance()->RunState(State::BattleLobbyState, {{"IS_EVENT", true}});
  ASSERT_TRUE(player.Sees("+ 0 %"));
  player.Waits(1);
  EXPECT_PICTURE("room/event", player.Picture());
  player.Taps("さそう");
  player.Waits(1);
  EXPECT_PICTURE("room/invite", player.Picture());
  player.Taps("ほかのアプリ");
  EXPECT_THAT(engine::Device::SharedTexts(), ElementsAre(HasSubstr(code)));
  EXPECT_THAT(player.GetDrive().input->clipboard, HasSubstr(code));
  ASSERT_TRUE(player.Sees("ルームコードは、" + code));
  player.Waits(1);
  EXPECT_PICTURE("room/invitation", player.Picture());
  player.Taps("OK");

  auto pauses = [&](double seconds) {
    Connection::MPConnectionLayer::GetInstance()->OnPaused(true);
    // The clock jumps while the game is paused, and no frame runs in between. 599 seconds away
    // keep the room and 601 lose it, so the border lies at about ten minutes.
    player.GetDrive().clock.seconds += seconds;
    Connection::MPConnectionLayer::GetInstance()->OnPaused(false);
    player.Waits(0.5);
  };
  pauses(599);
  EXPECT_TRUE(engine::Relay::Client::Get().IsInRoom());
  pauses(601);
  EXPECT_FALSE(engine::Relay::Client::Get().IsConnected());
  ASSERT_TRUE(player.Sees(RoomIsOver));
  player.Taps("OK");
  EXPECT_TRUE(Reaches(player, State::AdventureMainState));
}

TEST(RoomScreen, ARoomThatHasVanishedIsGivenUp) {
  TestServer server;
  Player player(server, {.opens = Screen, .phone = {.draws = false}});
  ASSERT_TRUE(player.Sees(Alone));
  server.Set("relay clock", "5000");
  server.Set("relay clock", "65000");
  ASSERT_TRUE(player.Sees(RoomIsOver));
  player.Taps("OK");
  EXPECT_TRUE(Reaches(player, State::AdventureMainState));
}

TEST(RoomEntering, WithoutAGoodLinkThereIsADialogAndAWayBack) {
  TestServer server;
  // A second server with an identity of its own. Its authority doesn't vouch for the first, so
  // with that certificate the link to the first can't be made.
  ServerProcess other({}, {"--identity", ""});
  Player player(server, {});
  const std::string fault = "relay fault " + UserAccountManager::GetInstance()->localAccount()->uid;
  // A reference, so that the first trouble changes the account itself; ownSession is the copy that
  // puts it right again.
  std::string& session = UserAccountManager::GetInstance()->localAccount()->sessionId;
  const std::string ownSession = session;
  const std::function<void()> troubles[] = {
      [&] { session = "stolen"; }, [&] { server.Set(fault, "swallow"); },
      [&] {
        engine::Setting::ReadArgument("--certificate-authority=" + (other.Data() / "authority.pem").string());
      },
      [&] { engine::Setting::ReadArgument("--relay-address=127.0.0.1:1"); }};
  for (const auto& trouble : troubles) {
    trouble();
    bool isBack = false;
    RoomEntry::Create(false, [&] { isBack = true; });
    ASSERT_TRUE(player.Sees("ルームを作れませんでした", 7)) << &trouble - troubles;
    player.Waits(1);
    if (&trouble == troubles) EXPECT_PICTURE("room/not-created", player.Picture());
    player.Taps("OK");
    EXPECT_TRUE(player.GetDrive().WaitFor([&] { return isBack; }));
    // Session, fault and certificate are put back after every trouble. The relay address isn't, so
    // the trouble that changes it has to stay last.
    session = ownSession;
    server.Set(fault, "");
    engine::Setting::ReadArgument("--certificate-authority=" + (server.Data() / "authority.pem").string());
  }
}

TEST(RoomEntering, ARoomThatComesAfterAQuitIsNotTaken) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  bool hasRoom = false;
  GameEnterLogic::GetInstance()->CreateRoom([&] { hasRoom = true; }, {});
  // Quits while the answer is still on its way. The room that arrives later must be dropped: no
  // callback, no room and no link.
  Lobby().QuitRoom(true);
  player.Waits(1);
  EXPECT_FALSE(hasRoom || Lobby().currentRoom() || engine::Relay::Client::Get().IsConnected());
}

TEST(RoomEntering, ARoomThatEndsBeforeItsScreenOpensSaysSo) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  RoomEntry::Create(false, {});
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Lobby().currentRoom() != nullptr; }));
  // The room ends between its making and its screen, so the dialog has to come up on the way.
  Lobby().QuitRoom();
  ASSERT_TRUE(player.Sees(RoomIsOver));
  player.Taps("OK");
  EXPECT_TRUE(Reaches(player, State::MyPageMainState));

  // Who is led elsewhere meanwhile has left it.
  RoomEntry::Create(false, {});
  const auto states = CV::GameStateController::GetInstance();
  ASSERT_TRUE(
      player.GetDrive().WaitFor([=] { return states->currentState()->state == State::BattleLobbyState; }));
  Lobby().QuitRoom();
  // Here the player is sent to another screen right after the room ends, so the dialog mustn't
  // follow him there.
  states->RunState(State::MyPageMainState);
  EXPECT_TRUE(Reaches(player, State::MyPageMainState));
  EXPECT_FALSE(player.Sees(RoomIsOver, 1));
}

TEST(RoomEntering, ItsBattleIsNoRaisingBattleThatWasRefusedBefore) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  // Left over from an earlier entry. CreateRoom has to replace it, or CanRevive would still answer
  // for a Growth battle.
  entry->SetBattleType(Game::BattleType::Growth);
  entry->CreateRoom([] {}, {});
  EXPECT_TRUE(player.GetDrive().WaitFor([] { return Lobby().currentRoom() != nullptr; }));
  EXPECT_TRUE(GameBattleLogic::GetInstance()->CanRevive());
}

TEST(RandomMatchLobby, OnlyActsAsIfItMadeARoom) {
  TestServer server;
  Player player(server, {.opens = "BattlePreparationRandomMatchLobbyView"});
  player.Taps("ルームを作る");
  ASSERT_TRUE(player.Sees("作っています"));
  player.Waits(1);
  EXPECT_PICTURE("room/random-match", player.Picture());
  EXPECT_TRUE(player.Sees("いま遊べる人は、いない", 1.1));
  EXPECT_TRUE(player.SeesNoLonger("作っています"));
  EXPECT_FALSE(engine::Relay::Client::Get().IsConnected());
}

// ---- Long plays

// They meet again and again, and each does what he likes: on the way, in the room and in its battles.
TEST(RoomLongPlay, RestlessGuestsNeverGetStuckAndLoseNothing) {
  for (int seed = 0; seed < PlaySize(1, 40); ++seed) {
    SCOPED_TRACE(seed);
    // Seeds 0, 1 and 2 give 2, 3 and 4 players, and then it starts over.
    const int players = 2 + seed % 3;
    TestServer server;
    Party party(server, {.players = players,
                         .who = {.gets = "2,500,", .phone = {.draws = false}},
                         .seed = static_cast<uint32_t>(seed),
                         .frameRate = 10});
    party.Plays([&](Guest& me) {
      AllowError("MultiplaySeedNotSync");  // who is leaving may hear of one more turn
      Drive& drive = me.GetDrive();
      int visits = 0;
      // Everybody counts his own visits, and equal counts lead to the same room: the code of visit
      // 3 goes to those who are on their third. Who hears none within 600 seconds goes on without
      // a room.
      const auto meets = [&] {
        const std::string code = "code " + std::to_string(++visits);
        if (me.seat == 0) {
          me.Opens(Screen);
          ASSERT_TRUE(drive.WaitFor([] { return Lobby().currentRoom() != nullptr; }));
          me.Tells(code, GameEnterLogic::GetInstance()->roomPassword());
        } else if (drive.WaitFor([&] { return me.HasHeard(code); }, 600)) {
          RoomEntry::Join(me.Hears(code), {});
        } else {
          return;  // the first has ended his game
        }
        // Seed and visit are the same for all who meet, so they agree on when to go without a
        // start: with seed 0 on visits 3, 6 and so on.
        if ((seed + visits) % 3 == 0) return;
        // For the master a full room isn't enough: he must also be able to start, or the tap could
        // meet a locked button.
        const auto isComplete = [&] {
          const RoomPtr room = Lobby().currentRoom();
          return room && room->playerCount() == players &&
                 (me.seat > 0 || GameEnterLogic::GetInstance()->CanStartMultiplayGame());
        };
        if (drive.WaitFor(isComplete) && me.seat == 0) me.Taps("出発！");
        drive.WaitFor(&SharedBattle::Get, 30);
      };
      const auto moves = [&drive] {
        if (!BattlePlayer::MayMove() || DialogOrder::Top()) return false;
        BattlePlayer(drive).Moves();
        return true;
      };
      Bookkeeper books(server);
      // Gives each guest a seed of his own, or they would make the same choices; seats below
      // MostPlayers keep the numbers of two rounds apart.
      RestlessPlayer restless(drive, {.seed = seed * Party::MostPlayers + me.seat,
                                      .enter = meets,
                                      .skill = moves,
                                      .hasAims = true,
                                      .books = &books,
                                      .stepsOfVisit = 40});
      EXPECT_TRUE(restless.Plays(PlaySize(20, 240)));
      // Leaving may take a moment, so he has 3 seconds to be out of his last room.
      EXPECT_TRUE(drive.WaitFor([] { return !Lobby().currentRoom(); }, 3)) << "he is still in a room";
    });
  }
}

}  // namespace
