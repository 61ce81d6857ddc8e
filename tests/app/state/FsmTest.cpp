/*
 * Runs the state machine through a subclass whose hooks log "+name" on entering a state and
 * "-name" on leaving it, so that one string comparison checks the whole walk and its order.
 */
#include <gtest/gtest.h>

#include "app/state/Fsm.h"

namespace {

class Recorder : public FSM {
 public:
  using FSM::FSM;
  void Add(const std::string& name, const std::string& next, FSMState::RunAction action = {}) {
    AddState(std::make_shared<FSMState>(name, next, action));
  }
  void OnStateWillEnter(FSMState& state) override { log += "+" + state.name; }
  void OnStateWillExit(FSMState& state) override { log += "-" + state.name; }
  std::string log;
};

TEST(Fsm, WalksCompletedStatesInOneCall) {
  Recorder fsm(true);
  fsm.Add("a", "b");
  fsm.Add("b", "c");
  fsm.Add("c", "");
  // A name already taken is refused. The log shows that the first "a", which leads to "b", stayed
  // in place.
  EXPECT_FALSE(fsm.AddState(std::make_shared<FSMState>("a")));
  fsm.RunState("a");
  EXPECT_EQ(fsm.log, "+a-a+b-b+c");
  EXPECT_EQ(fsm.currentState()->name, "c");
}

TEST(Fsm, AnUnfinishedStateHoldsTheMachine) {
  for (bool useUpdateLoop : {true, false}) {
    Recorder fsm(useUpdateLoop);
    fsm.Add("a", "b", [] { return false; });
    fsm.Add("b", "");
    fsm.RunState("a");
    fsm.UpdateFSM(0);
    EXPECT_EQ(fsm.currentState()->name, "a");
    fsm.currentState()->MarkAsCompleted();
    fsm.UpdateFSM(0);
    // Only a machine built with true moves on in UpdateFSM; the other stays at "a" although it is
    // completed.
    EXPECT_EQ(fsm.currentState()->name, useUpdateLoop ? "b" : "a");
  }
}

TEST(Fsm, ARunActionMaySwitchTheMachineItself) {
  Recorder fsm(true);
  fsm.Add("a", "b", [&fsm] {
    // This call has left "a" by the time the action returns true. That result must not lead on to
    // "b" too, so the log has neither a second "-a" nor a "+b".
    fsm.RunState("c");
    return true;
  });
  fsm.Add("b", "");
  fsm.Add("c", "", [] { return false; });
  fsm.RunState("a");
  EXPECT_EQ(fsm.log, "+a-a+c");
}

TEST(Fsm, AReplacedStateKeepsItsSuccessor) {
  Recorder fsm(true);
  fsm.Add("a", "b");
  fsm.Add("b", "");
  // The replacement names no successor, so reaching "b" shows that it took over the old one's.
  fsm.SetState(std::make_shared<FSMState>("a"));
  fsm.RunState("a");
  EXPECT_EQ(fsm.currentState()->name, "b");
}

}  // namespace
