/*
 * Boots the game, drives its frames and winds it down, all from one component on the object
 * "Main". When startsGame is set, OnStarted makes the shared services and enters the launch state;
 * afterwards OnUpdate passes the frame time to the registered controllers and OnLateUpdate to the
 * game states. Services made through _AddLogicComponent hang below "Main", and those that
 * implement IController join the list that OnUpdate walks. OnQuit lets open screens send their
 * last requests and only then raises the quit flag, after which no new service is made.
 */
#include "app/ApplicationControl.h"

#include <limits>

#include "app/LoadingController.h"
#include "app/NotificationController.h"
#include "app/TouchController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/resource/DownloadController.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "engine/input/Input.h"
#include "engine/input/TypingField.h"
#include "engine/math/Random.h"
#include "engine/platform/Device.h"
#include "engine/platform/Http.h"
#include "engine/platform/Log.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "render2d/shading/ShaderLib.h"
#include "server/MRequestController.h"
#include "server/logic/UserSettingLogic.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogInfo.h"

DESCRIBE(ApplicationControl, engine::Component, {"startsGame", &ApplicationControl::startsGame})

namespace {
engine::Global<bool> isQuit;
engine::Global<engine::Ref<ApplicationControl>> instance;

// The player may type it elsewhere. What follows a mail's address is for programs.
void ShowUnopened(const std::string& url) {
  // A mail link is cut at its first '?'; other links, and mail links without one, get npos and
  // stay whole.
  std::string address = url.substr(0, url.starts_with("mailto:") ? url.find('?') : std::string::npos);
  // std::size counts the closing zero of the literal, 8 in all, so 7 characters are erased.
  if (address.starts_with("mailto:")) address.erase(0, std::size("mailto:") - 1);
  DialogInfo::Ptr info =
      DialogInfo::OfMessage("LABEL_TITLE_ERR", Common::Locale::Get("LINK_NOT_OPENED", "@URL", address));
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  DialogController::Show(info);
}
}  // namespace

bool ApplicationControl::IsQuit() {
  return *isQuit;
}

// Prefers what the scene already holds, first the object and then its component, and creates only
// what is missing. A root made here has startsGame unset, so asking for it never boots the game.
engine::Ref<ApplicationControl> ApplicationControl::GetInstance() {
  if (*instance) return *instance;
  auto root = engine::Scene::Find(LogicalRootName);
  if (!root) root = engine::SceneObject::Create(LogicalRootName);
  *instance = root->GetComponent<ApplicationControl>();
  if (!*instance) *instance = root->AddComponent<ApplicationControl>();
  return *instance;
}

// The list keeps bare pointers beside the scene's own references, so a controller must not be
// destroyed while "Main" still updates. A component that isn't an IController fails the cast and
// simply gets no LogicUpdate.
engine::Ref<engine::Component> ApplicationControl::_AddLogicComponent(const engine::ClassInfo& info) {
  if (IsQuit()) return {};
  auto component = engine::SceneObject::Create(engine::FullName(*info.type), Object())->AddComponent(info);
  if (auto* controller = dynamic_cast<IController*>(component.Get())) _controllers.push_back(controller);
  return component;
}

void ApplicationControl::OnStarted() {
  if (!startsGame) return;
  engine::Log::Info("ApplicationControl: start");
  StartServices();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
}

// A GetInstance whose result is dropped is there to make the service now rather than at its first
// use, which fixes the order.
void ApplicationControl::StartServices() {
  AssetBundleManager::GetInstance();
  ShaderLib::Init();
  Common::Locale::Setup("JA");
  RandLib::InitSeed(engine::Random::Range(0, std::numeric_limits<int32_t>::max()));
  Watchdog::GetInstance();
  CV::ViewController::GetInstance();
  engine::Input::SetMultiTouch(false);
  UserSettingLogic::GetInstance();
  LoadingController::GetInstance();
  DialogController::GetInstance();
  *NativeCallBridge::onUnopened = &ShowUnopened;
  DownloadController::GetInstance();
  NotificationController::GetInstance()->ClearAllReceivedLocalNotification();
}

// The back key is handled ahead of the services and ignored while touches are locked. A
// LogicUpdate may add to the list and move its storage, which would break iterators; an index with
// size() read anew each round survives that.
void ApplicationControl::OnUpdate() {
  if (engine::Input::WentDown(engine::Key::Back) && !TouchController::GetInstance()->IsLock())
    ViewLogic::GetInstance()->OnBackButtonEvent();
  // By index: a service that is made in this loop joins it.
  for (size_t i = 0; i < _controllers.size(); ++i) _controllers[i]->LogicUpdate(engine::Time::Delta());
}

void ApplicationControl::OnLateUpdate() {
  CV::GameStateController::GetInstance()->LateUpdate(engine::Time::Delta());
}

void ApplicationControl::OnPaused(bool paused) {
  engine::Log::Info(std::string("OnApplicationPause: ") + (paused ? "True" : "False"));
}

// Who closes the game leaves its screens like anybody else: what he has typed, chosen or locked there counts.
void ApplicationControl::OnQuit() {
  constexpr double SecondsToSend = 2;
  engine::Log::Info("ApplicationControl: quit");
  // GetExisting, so that quitting doesn't make a request controller just to find it idle.
  const auto requests = MRequestController::GetExisting();
  // Compared again after the screens have left: with 1 request before and 2 after, the quit waits
  // for the new one; with 1 and 1 it doesn't wait at all.
  const int32_t sentBefore = requests ? requests->RequestsUnderWay() : 0;
  engine::TypingField::EndTyping();
  // Canvases first, also those beneath the friends' page: it would take them along too late to send anything.
  if (const auto canvases = KOVA_Manager::Instance())
    for (const auto& canvas : canvases->Object()->GetComponentsBelow<KOVA_BaseVIew>(true)) canvas->Exit();
  if (const auto views = CV::ViewController::GetExisting()) views->currentScene()->LeaveAllViews();
  // The quit flag is raised after this, since screens that are leaving may still ask for services,
  // and AddLogicComponent gives none once it is set.
  if (requests && requests->RequestsUnderWay() > sentBefore) engine::Http::Wait(SecondsToSend);
  *isQuit = true;
}

// The history yields a state without its options, so the shop gets a fixed set here.
// AdventureState is replaced by AdventureMainState; other states are entered as they were, with no
// options.
void ApplicationControl::BackStateHistory() {
  using State = IGameState::State;
  auto* states = CV::GameStateController::GetInstance();
  State previous = states->getStateHistory();
  // Any means that there is nothing to go back to, and the current state stays.
  if (previous == State::Any) return;
  if (previous == State::ShopMainState)
    states->RunState(previous, {{StateOptions::MODE, "GACHA"}, {"MachineID", -1}}, false);
  else
    states->RunState(previous == State::AdventureState ? State::AdventureMainState : previous, {}, false);
}

void ApplicationControl::SetLowFspMode(bool enabled) {
  engine::Engine::SetFrameRate(enabled ? 30 : 60);
}

std::string ApplicationControl::Version() const {
  return engine::Device::Version();
}
