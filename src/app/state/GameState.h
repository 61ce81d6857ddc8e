#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/resource/ResourceInfo.h"
#include "app/state/Fsm.h"
#include "app/state/IGameState.h"
#include "app/state/StateOptions.h"
#include "app/view/ViewController.h"

namespace CV {

class GameStateController;

// The base of every top-level state. Its hooks run in a fixed order, from `OnEntry` to `OnExit`. One that
// returns true is done; one that waits for something returns false and calls `ToNextState` when the wait is
// over. `OnEnter` shows the state's screens and returns false: the state stays there while the player uses
// it.
class GameState : public FSM {
 public:
  static const engine::ClassInfo& Class();

  static constexpr const char* ENTRY_STATE = "EntryState";
  static constexpr const char* PRE_ENTER_API_STATE = "PreEnterApiState";
  static constexpr const char* ENTER_API_STATE = "EnterApiState";
  static constexpr const char* PRE_LOAD_STATE = "PreLoadState";
  static constexpr const char* UNLOAD_STATE = "UnloadState";
  static constexpr const char* LOAD_STATE = "LoadState";
  static constexpr const char* PRECORE_STATE = "PreCoreState";
  static constexpr const char* CORE_STATE = "CoreState";
  static constexpr const char* PRE_EXIT_API_STATE = "PreExitApiState";
  static constexpr const char* EXIT_API_STATE = "ExitApiState";
  static constexpr const char* EXIT_STATE = "ExitState";

  GameState() : FSM(true) {}

  // Sets the flags below and names what the state loads before it shows anything.
  virtual void Init() {}
  virtual bool OnEntry() { return true; }
  virtual bool WillEnterDataRequest() { return true; }
  virtual bool OnEnterDataRequest() { return true; }
  virtual bool OnPreload() { return true; }
  virtual bool WillEnter() { return true; }
  virtual bool OnEnter() { return true; }
  virtual bool WillExitDataRequest() { return true; }
  virtual bool OnExitDataRequest() { return true; }
  virtual bool OnExit() { return true; }
  virtual bool CanChangeState(IGameState::State, const StateOptions&) { return true; }
  // `OnEnterDataRequest` or `OnExitDataRequest` has asked the server and still waits, though nothing more
  // will come. The player may have seen a refusal.
  virtual void OnUnanswered() { ToNextState(); }

  void OnStateWillEnter(FSMState& subState) override;
  bool IsCompleted() const;  // its last hook has run

  // For `Init` and `OnPreload`.
  void AddResourceInfo(const ResourceInfo& info);
  void AddPreloadResource(const ResourceInfo& info) { AddResourceInfo(info); }
  template <class T>
  void AddPreloadResource(const std::string& path) {
    AddResourceInfo(ResourceInfo::Create<T>(path));
  }
  template <class T = engine::Template>
  void AddPreloadResources(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) AddPreloadResource<T>(path);
  }

  // For the controller.
  void _InternalInit();
  void _InternalToExit() { RunState(PRE_EXIT_API_STATE); }

  std::string name;
  StateOptions stateOptions;
  IGameState::State state = IGameState::State::Any;
  GameStateController* controller = nullptr;

  bool isRootState = false;
  bool canKeepConnectionAlive = false;
  ViewController::ClearLevel viewCacheClearLevel = ViewController::ClearLevel::None;

 private:
  using Hook = bool (GameState::*)();
  bool _RunStep(Hook hook);
};

// The sub-state in which a game state loads its resources, behind the loading overlay.
class LoadState : public FSMState {
 public:
  LoadState(std::string name, std::string nextStateName);

  void AddResource(const ResourceInfo& info) { _resources.push_back(info); }
  const std::vector<ResourceInfo>& GetPreloadResources() const { return _resources; }

  void Run(FSM& fsm) override;

 private:
  void _OnAllLoaded();

  std::vector<ResourceInfo> _resources;
};

}  // namespace CV
