/*
 * Builds a top-level state as a chain of sub-states that call its hooks in order, with an unload
 * and a load step in between. `_InternalInit` has to run before the first `RunState`, as it
 * registers the steps and then calls `Init`, which may add resources to the load step. A step
 * whose hook returns false holds the chain until the state moves on. `LoadState` holds it until
 * the resource manager reports the end of the preload.
 */
#include "app/state/GameState.h"

#include "app/LoadingController.h"
#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "foundation/system/Watchdog.h"
#include "server/AskServer.h"

namespace CV {

DESCRIBE(GameState, engine::NoBase)

void GameState::_InternalInit() {
  struct Step {
    const char *name, *next;
    Hook hook;
  };
  static constexpr Step beforeLoad[] = {
      {ENTRY_STATE, PRE_ENTER_API_STATE, &GameState::OnEntry},
      {PRE_ENTER_API_STATE, ENTER_API_STATE, &GameState::WillEnterDataRequest},
      {ENTER_API_STATE, PRE_LOAD_STATE, &GameState::OnEnterDataRequest},
      {PRE_LOAD_STATE, UNLOAD_STATE, &GameState::OnPreload},
  };
  static constexpr Step afterLoad[] = {
      {PRECORE_STATE, CORE_STATE, &GameState::WillEnter},
      {CORE_STATE, PRE_EXIT_API_STATE, &GameState::OnEnter},
      {PRE_EXIT_API_STATE, EXIT_API_STATE, &GameState::WillExitDataRequest},
      {EXIT_API_STATE, EXIT_STATE, &GameState::OnExitDataRequest},
      {EXIT_STATE, "", &GameState::OnExit},
  };
  auto add = [this](const auto& steps) {
    for (const Step& step : steps)
      AddState(std::make_shared<FSMState>(
          step.name, step.next,
          FSMState::RunAction(this, [this, hook = step.hook] { return _RunStep(hook); })));
  };
  add(beforeLoad);
  // No action is given, so this step keeps its initial completed flag and the walk passes straight
  // on to loading.
  AddState(std::make_shared<FSMState>(UNLOAD_STATE, LOAD_STATE));
  AddState(std::make_shared<LoadState>(LOAD_STATE, PRECORE_STATE));
  add(afterLoad);
  GetState(CORE_STATE)->SetIsCompleted(false);  // the state stays, even if `OnEnter` fails
  Init();
}

bool GameState::_RunStep(Hook hook) {
  const engine::Ref<FSMState> step = currentState();
  if (step->name != ENTER_API_STATE && step->name != EXIT_API_STATE) return (this->*hook)();
  // Only the step that asked counts as waiting: once the machine has moved on, or the step is
  // completed, this gives false.
  auto isWaiting = [this, step] { return step == currentState() && !step->IsCompleted(); };
  bool isDone = false;
  std::make_shared<ServerQuestion>(
      ServerQuestion::Waiter{{this, isWaiting}, {this, &GameState::OnUnanswered}, false})
      ->Run([&] { isDone = (this->*hook)(); });
  return isDone;
}

void GameState::OnStateWillEnter(FSMState& subState) {
  controller->OnStateWillEnter(*this, subState.name);
}

bool GameState::IsCompleted() const {
  // `EXIT_STATE` has no successor, so the machine rests there, whatever `OnExit` returned.
  return currentState() && currentState()->name == EXIT_STATE;
}

void GameState::AddResourceInfo(const ResourceInfo& info) {
  if (!GetState(LOAD_STATE)) {
    _InternalInit();
    Watchdog::LogError("[GameState::AddResourceInfo] must be called in GameState#Init function!!!");
  }
  if (auto load = std::dynamic_pointer_cast<LoadState>(GetState(LOAD_STATE))) load->AddResource(info);
}

LoadState::LoadState(std::string name_, std::string nextStateName_)
    : FSMState(std::move(name_), std::move(nextStateName_)) {
  SetIsCompleted(false);
}

void LoadState::Run(FSM& fsm) {
  ViewController::GetInstance()->ClearCache(static_cast<GameState&>(fsm).viewCacheClearLevel);
  auto resources = ResourceManager::GetInstance();
  for (const ResourceInfo& info : _resources)
    if (!resources->Get(info)) resources->Preload(info);

  bool nothingToLoad = resources->GetPendingToLoadResourceCount() == 0;
  // With an empty list of its own the step is completed at once, yet requests queued elsewhere
  // still start loading below. With two pending and none listed, for instance, the walk goes on
  // while the two load.
  SetIsCompleted(nothingToLoad || _resources.empty());
  if (nothingToLoad) return;
  LoadingController::GetInstance()->AddLoadingTask(this);
  engine::Action<> onAllLoaded(this, &LoadState::_OnAllLoaded);
  // Removing first keeps a single registration if the step runs again before the last load has
  // ended.
  resources->PreloadAllResourcesCompletedEvent.Remove(onAllLoaded);
  resources->PreloadAllResourcesCompletedEvent.Add(onAllLoaded);
  resources->StartPreloadAllResources();
}

void LoadState::_OnAllLoaded() {
  LoadingController::GetInstance()->RemoveLoadingTask(this);
  ResourceManager::GetInstance()->PreloadAllResourcesCompletedEvent.Remove({this, &LoadState::_OnAllLoaded});
  // This only sets the flag; the next `UpdateFSM` moves the machine on to `PRECORE_STATE`.
  MarkAsCompleted();
}

}  // namespace CV
