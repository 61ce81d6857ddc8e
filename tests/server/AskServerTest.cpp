/*
 * Checks that a question put through AskServer ends once: in its answer, or in the other action
 * when no answer can come any more. The fixture counts both endings, the server is told to
 * misbehave, and dialogs are closed or retried before the counts are compared. The last test
 * checks at compile time how names are matched to an endpoint's arguments.
 */
#include "server/API.h"
#include "server/AskServer.h"
#include "server/ServerLayer.h"
#include "server/logic/UserProfileLogic.h"
#include "ui/DialogController.h"

using testing::HasSubstr;

namespace {

class AskServerTest : public ServerLayerTest {
 protected:
  void SetUp() override { MakeAccount("ルル"); }

  // As a screen that asks by itself, and one that leaves refusals to a logic class.
  void AskForName(const std::string& name) {
    AskServer([&] { API::UserChangeName(name, [this](const auto&) { ++answers; }); }, [this] { ++others; });
  }
  void AskForStamina() {
    AskServer([](const engine::Action<>& then) { UserProfileLogic::GetInstance()->PurchaseStamina(then); },
              [this] { ++answers; }, [this] { ++others; });
  }
  // Once the player has closed whatever there is.
  void ExpectEnd(int answered, int unanswered) {
    // An open dialog may still hold the question, since its retry could bring an answer, so
    // dialogs go first and the counts are compared a second later.
    Dismiss();
    drive->Run(1);
    EXPECT_EQ(std::pair(answers, others), std::pair(answered, unanswered));
    answers = others = 0;
  }

  int answers = 0, others = 0;
};

TEST_F(AskServerTest, EveryQuestionEndsOnce) {
  const struct {
    const char* fault;
    int answers, others;
  } cases[] = {{"", 1, 0},          {"respond:0,140", 1, 0}, {"drop", 0, 1},
               {"respond:2", 0, 1}, {"respond:4", 0, 1},     {"respond:7", 0, 1},
               {"respond:8", 0, 1}, {"respond:11", 0, 1},    {"respond:-1", 0, 1}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.fault);
    // The trailing 1 limits the fault to one request for that endpoint.
    server->Set("fault", *test.fault ? test.fault + std::string(" user/change_name 1") : "");
    AskForName("モモ");
    Wait();
    if (!Dialog().empty()) {
      EXPECT_EQ(others, 0) << "he hasn't read it";
    }
    ExpectEnd(test.answers, test.others);
  }
}

TEST_F(AskServerTest, ARefusalThatALogicClassOnlyShowsEndsTheQuestionToo) {
  AskForStamina();  // it is full
  Wait();
  EXPECT_EQ(others, 0);
  ExpectEnd(0, 1);
}

TEST_F(AskServerTest, ARetryMayStillBringTheAnswer) {
  server->Set("fault", "respond:2 user/change_name 1");
  AskForName("モモ");
  Wait();
  // Set before the button is pressed, because the repeated request is the one that must meet this
  // refusal.
  server->Set("fault", "respond:8 user/change_name 1");
  Press("LABEL_RETRY");
  Dismiss();
  ExpectEnd(0, 1);

  server->Set("fault", "respond:2 user/change_name 1");
  AskForName("モモ");
  Wait();
  Press("LABEL_RETRY");
  ExpectEnd(1, 0);
}

TEST_F(AskServerTest, WhatAReplyAsksForBelongsToTheQuestion) {
  // The name change succeeds and the request made from its reply is refused, so the whole question
  // ends unanswered.
  server->Set("fault", "respond:8 user/change_self_introduction 1");
  AskServer(
      [&] {
        API::UserChangeName("モモ", [this](const auto&) {
          API::UserPlofileMessage("よろしく", [this](const auto&) { ++answers; });
        });
      },
      [this] { ++others; });
  Wait();
  ExpectEnd(0, 1);
}

TEST_F(AskServerTest, ADialogThatAsksMayStayOpen) {
  auto asking = DialogController::Show("しつもん");
  // This code brings up no dialog of its own, so the question must end without waiting for the
  // caller's to close.
  server->Set("fault", "respond:11 user/change_name 1");
  AskForName("モモ");
  Wait();
  EXPECT_EQ(others, 1);
  EXPECT_THAT(Dialog(), HasSubstr("しつもん"));
}

// Both dialogs of a time-out send the request again, but its reply counts once.
TEST_F(AskServerTest, TheSecondDialogOfATimeOutAppliesNothingAgain) {
  ExpectError("isn't waited for");
  // The delay of 100 outlasts the run of 70 below, so the request times out before its reply.
  drive->SlowServer(100, "user/change_name");
  AskForName("モモ");
  drive->Run(70);
  drive->SlowServer(0);
  EXPECT_THAT(Dialog(), HasSubstr("(ERR: -1002)"));
  Press("LABEL_RETRY");
  EXPECT_EQ(answers, 1);
  if (!Dialog().empty()) Press("LABEL_RETRY");
  ExpectEnd(1, 0);
}

TEST(EndpointNames, EachArgumentHasOne) {
  using API::AreArgumentsNamed;
  static_assert(AreArgumentsNamed("floorId zoneId", 2));
  // A number before a name gives its argument; floorHash has none and takes the place where it
  // stands, the third.
  static_assert(AreArgumentsNamed("2:zoneId 1:floorId floorHash", 3));
  static_assert(AreArgumentsNamed("token secret platform", 2),
                "a place of its own for what each request has");
  static_assert(AreArgumentsNamed("", 3), "nothing is sent");
  static_assert(!AreArgumentsNamed("3:zoneId 1:floorId floorHash", 3), "the third one twice");
  static_assert(!AreArgumentsNamed("2:zoneId 1:floorId", 3), "the third one not at all");
  static_assert(!AreArgumentsNamed("4:zoneId 1:floorId 2:floorHash", 3), "there is no fourth");
  static_assert(!AreArgumentsNamed("0:zoneId 1:floorId", 2));
}

}  // namespace
