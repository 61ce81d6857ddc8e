/*
 * Carries a screen from its name to the display and back into a cache. `CreateView` takes it from
 * the cache or makes it, a scene shows it, and `RemoveView` keeps or destroys it. A switch swaps
 * the current and previous scenes, fills the new current one while it is hidden, waits for the old
 * screens to leave, and then lets the new one enter. Each request adds an action that holds input
 * off, and the states that screens report take it away again. `Init` must come first, as the other
 * methods use the scenes and roots it sets.
 */
#include "app/view/ViewController.h"

#include <algorithm>

#include "app/LoadingController.h"
#include "app/TouchController.h"
#include "app/resource/ResourceContainer.h"
#include "app/resource/ResourceInfo.h"
#include "app/resource/ResourceManager.h"
#include "app/view/ViewLogic.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/system/Watchdog.h"

namespace CV {

using engine::Ref;
using engine::Routine;
using engine::SceneObject;

DESCRIBE(ViewController, engine::Component)

namespace {

constexpr int MaxCachedViews = 10;
// Counted in checks of the wait in `_ChangeScenes`. It is no time-out: the line is logged once and
// the wait goes on.
constexpr int MostFramesToLeave = 1000;  // then the log names what holds up the switch

// The first scene has these objects. Without one, as in tests of what lies below the screens, they are made.
Ref<SceneObject> FindOrCreate(const char* name) {
  Ref<SceneObject> object = engine::Scene::Find(name);
  return object ? object : SceneObject::Create(name);
}

Ref<BaseScene> FindScene(const char* name) {
  Ref<SceneObject> object = FindOrCreate(name);
  Ref<BaseScene> scene = object->GetComponent<BaseScene>();
  return scene ? scene : object->AddComponent<BaseScene>();
}

}  // namespace

void ViewController::Init() {
  _currentScene = FindScene("Scene1");
  _prevScene = FindScene("Scene2");
  _stationaryScene = FindScene("SceneStationary");
  _explicitScene = FindScene("SceneExplicit");
  _sceneRoot = FindOrCreate("UI Scene");
  // The two scenes that take turns are given the stationary one; the stationary and explicit
  // scenes get none.
  _currentScene->Init(_stationaryScene, _sceneRoot);
  _prevScene->Init(_stationaryScene, _sceneRoot);
  _stationaryScene->Init({}, _sceneRoot);
  _explicitScene->Init({}, _sceneRoot);

  _uiRoot = FindOrCreate("UI Root");
  _viewCacheRoot = SceneObject::Create("ViewCacheRoot");
  _viewCacheRoot->SetParent(_uiRoot, SceneObject::Keep::Local);
  // Switched off because kept screens and pending ones are parked beneath it.
  _viewCacheRoot->SetActive(false);
  ResourceManager::GetInstance()->AddProcesser(this);
}

// ---- making and keeping screens

Ref<BaseView> ViewController::_MakeView(const std::string& name) const {
  Ref<SceneObject> object;
  // A template wins over a class of the same name. Without a template, a bare object gets the
  // class as its component, provided that it derives from BaseView.
  if (auto prefab = ResourceManager::GetInstance()->TryLoad(name, true)) {
    object = prefab->Make();
  } else if (auto* info = engine::ClassInfo::ByName(name); info && info->IsA(BaseView::Class())) {
    object = SceneObject::Create(name);
    object->SetLayer(SymbolicConstant::UI2DLayer);
    object->AddComponent(*info);
  }
  Ref<BaseView> view = object ? object->GetComponent<BaseView>() : Ref<BaseView>();
  if (view) {
    // The cache is searched by object name, so the object must bear the name it was asked for by.
    object->SetName(name);
  } else {
    Watchdog::LogError("View [" + name + "] Does not exist!");
    engine::Destroy(object);
  }
  return view;
}

Ref<BaseView> ViewController::CreateView(const std::string& name, const ViewOptions& viewOptions,
                                         bool isSubView, bool noReset) {
  // Taking a screen from the cache also removes it there, so no two callers get the same one.
  // `OnLoad` and `Init` run just for a new screen, `Reset` for new and kept ones alike unless
  // `noReset` is set.
  Ref<BaseView> view = _GetViewFromCache(name);
  bool isNew = !view;
  if (isNew)
    view = _MakeView(name);
  else
    view->Object()->SetParent(_uiRoot, SceneObject::Keep::World);
  auto steps = [&] {
    if (isNew) {
      view->_InternalOnLoad();
      view->_InternalInit();
    }
    if (!noReset) view->_InternalReset(viewOptions, isSubView);
  };
  return _SetUp(view, steps) ? view : Ref<BaseView>();
}

// A screen that can't be set up is given up.
bool ViewController::_SetUp(Ref<BaseView> view, const engine::Action<>& steps) const {
  if (!view) return false;
  try {
    // An exception from a hook ends here: it is reported, the screen is left and destroyed, and
    // the caller sees false. An empty view gives false as well.
    steps();
    return true;
  } catch (...) {
    engine::ReportError(view);
    view->_InternalLeave();
    engine::Destroy(view->Object());
    return false;
  }
}

void ViewController::RemoveView(Ref<BaseView> view) {
  if (!view) return;
  // `Finish` ends an action whatever state it waits for, so input held off for this screen comes
  // back even if it never entered or left.
  _HandleActions(view, ViewState::Finish);
  view->_InternalLeave();
  Ref<SceneObject> object = view->Object();
  if (view->cachePriority == ViewCachePriority::DontCache) {
    view->_InternalCleanup();
    engine::Destroy(object);
    return;
  }
  auto& cache = _viewCaches[static_cast<size_t>(view->cachePriority)];
  // A second removal must not store the object twice, or two later requests would share one
  // screen.
  if (std::ranges::find(cache, object) != cache.end()) return;
  cache.push_back(object);
  object->SetParent(_viewCacheRoot, SceneObject::Keep::Local);
  view->_InternalCleanup();
}

Ref<BaseView> ViewController::_GetViewFromCache(const std::string& name) {
  for (auto& cache : _viewCaches)
    for (size_t i = 0; i < cache.size(); ++i)
      if (cache[i] && cache[i]->Name() == name) {
        Ref<SceneObject> found = cache[i];
        cache.erase(cache.begin() + static_cast<ptrdiff_t>(i));
        return found->GetComponent<BaseView>();
      }
  return {};
}

bool ViewController::_IsViewInCache(const std::string& viewName) const {
  return std::ranges::any_of(_viewCaches, [&](const auto& cache) {
    return std::ranges::any_of(cache,
                               [&](const auto& object) { return object && object->Name() == viewName; });
  });
}

void ViewController::ClearCache(ClearLevel level) {
  if (level == ClearLevel::None) return;
  auto& l1 = _viewCaches[static_cast<size_t>(ViewCachePriority::L1)];
  auto& l2 = _viewCaches[static_cast<size_t>(ViewCachePriority::L2)];
  size_t kept = _viewCaches[static_cast<size_t>(ViewCachePriority::DontDestroy)].size();
  // `Some` leaves room for ten screens, those of `DontDestroy` included. With 3 of them the limit
  // is 7; at 10 or more it is 0, and the comparison keeps the unsigned subtraction from wrapping.
  // `All` gives 0 too, yet `DontDestroy` is not emptied.
  size_t limit = level == ClearLevel::Some && kept < MaxCachedViews ? MaxCachedViews - kept : 0;
  // Each round drops the oldest of both caches before the sum is checked again. With a limit of 7
  // and 5 + 3 screens, one round leaves 4 + 2, one fewer than allowed.
  while (l1.size() + l2.size() > limit)
    for (auto* cache : {&l1, &l2}) {
      if (cache->empty()) continue;
      engine::Destroy(cache->front());
      cache->erase(cache->begin());
    }
}

void ViewController::PreloadView(const std::string& viewName) {
  // Made without `Reset` and removed at once, which puts it into the cache. A screen with
  // `DontCache` is destroyed by that, so nothing is gained for it.
  if (!_IsViewInCache(viewName)) RemoveView(CreateView(viewName, {}, false, true));
}

void ViewController::AyncPreloadView(const std::string& viewName, engine::Action<> onCompleted) {
  // With the screen already kept, the callback runs before this returns and no loading task is
  // added.
  if (_IsViewInCache(viewName)) return onCompleted();
  LoadingController::GetInstance()->AddLoadingTask(this);
  ResourceManager::GetInstance()->AsyncLoad<engine::Template>(
      viewName,
      {this,
       [this, viewName, onCompleted](std::shared_ptr<engine::Template>) {
         PreloadView(viewName);
         LoadingController::GetInstance()->RemoveLoadingTask(this);
         onCompleted();
       }},
      true);
}

bool ViewController::ShouldPreloadResource(const ResourceInfo& resourceInfo) {
  // Just a template whose screen is already in the cache is skipped; other resources load as
  // usual.
  return resourceInfo.type != ResourceType::Of<engine::Template>() || !_IsViewInCache(resourceInfo.fullPath);
}

// A preloaded screen is made at once and kept in place of its template.
void ViewController::PostProcessLoadedResource(const std::shared_ptr<ResourceContainer>& resource) {
  if (!resource->isPreload || resource->info.type != ResourceType::Of<engine::Template>()) return;
  auto prefab = std::static_pointer_cast<engine::Template>(resource->content);
  // Templates without a BaseView at their root stay loaded as they are.
  if (!prefab->Root()->GetComponent<BaseView>()) return;
  PreloadView(resource->info.fullPath);
  ResourceManager::GetInstance()->Unload(resource->info);
}

Ref<BaseView> ViewController::GetView(const std::string& viewName) const {
  // A current screen hides one of the same name in the frame. Screens of the previous and explicit
  // scenes are not found.
  Ref<BaseView> view = _currentScene->GetView(viewName);
  return view ? view : _stationaryScene->GetView(viewName);
}

// ---- switching

void ViewController::SwitchView(const std::string& viewName, const ViewOptions& viewOptions,
                                engine::Action<> switchViewDidFinishCallback, SwitchMode mode) {
  _isSwitchingView = true;
  // Made without `Reset`, so a name that gives no screen leaves the current ones untouched, and
  // otherwise they are left before the new one gets its `Reset`. `_isSwitchingView` covers this
  // preparation; `_isTransitioning` takes over in `_SwitchView`.
  Ref<BaseView> view = CreateView(viewName, {}, false, true);
  if (view) _currentScene->LeaveAllViews();
  const bool isReady = _SetUp(view, [&] { view->_InternalReset(viewOptions, false); });
  _isSwitchingView = false;
  if (isReady) _SwitchView(view, std::move(switchViewDidFinishCallback), mode);
}

void ViewController::_SwitchView(Ref<BaseView> view, engine::Action<> callback, SwitchMode mode) {
  // The empty view marks a switch: the action waits for whatever `_currentView` is by then, so the
  // actions of replaced switches end with the last one.
  _AddAction({}, ViewState::OnEnterDidFinish);
  if (callback) _switchCallbacks.Add(std::move(callback));
  bool replaces = _isTransitioning;
  // Set before `_DropUnseenViews`, whose `Finish` for the old view would otherwise match the
  // switch actions and bring input back too early. If A is leaving for B and C is asked for, B is
  // dropped and `_prevView` stays A.
  Ref<BaseView> before = std::exchange(_currentView, view);
  if (replaces) {
    _DropUnseenViews();
  } else {
    std::swap(_currentScene, _prevScene);
    _currentScene->Reset();
    _prevView = before;
  }
  _isTransitioning = true;
  // The list is emptied before its callbacks run, so one that starts another switch adds to a
  // fresh list. Callbacks of replaced switches run here too.
  _currentScene->PushView(view, false, {this, [this] { std::exchange(_switchCallbacks, {})(); }});
  if (replaces)
    view->SetActive(false);
  else
    StartRoutine(_ChangeScenes(mode));
}

// What was about to enter goes back.
void ViewController::_DropUnseenViews() {
  // Goes over a copy, so removing screens can't disturb the loop.
  for (const Ref<BaseView>& unseen : std::vector(_currentScene->viewStack())) RemoveView(unseen);
  _currentScene->Reset();
}

Routine ViewController::_ChangeScenes(SwitchMode mode) {
  _currentScene->SetActiveForAllViews(false);
  if (_prevScene->IsActiveViewExist()) {
    _prevScene->_InternalTransitionOut(mode == SwitchMode::Cross);
    ViewLogic::GetInstance()->OnSwitchViewEvent(_currentView);
    // Waits only if the old screens have not left yet; otherwise the new ones enter without losing
    // a frame.
    if (!_prevScene->_InternalTransitionOutCompleted())
      co_await engine::Until({this, [this, frames = 0]() mutable {
                                if (++frames == MostFramesToLeave)
                                  Watchdog::LogError("終わらないVIEW: " + _prevScene->_getViewStackName());
                                return _prevScene->_InternalTransitionOutCompleted();
                              }});
  }
  // The old scene must be empty before the flag falls, because the next switch will swap it in as
  // the current one.
  _ClearPreviousScene();
  _isTransitioning = false;
  // Held in a local, since a switch asked for from here on swaps `_currentScene` while this
  // routine still runs.
  Ref<BaseScene> entering = _currentScene;
  entering->SetActiveForAllViews(true);
  co_await entering->_InternalTransitionIn();
}

void ViewController::_ClearPreviousScene() {
  for (const Ref<BaseView>& view : _prevScene->Object()->GetComponentsBelow<BaseView>(true))
    if (view && !view->isSubView) RemoveView(view);
  while (Ref<SceneObject> child = _prevScene->Object()->Child(0)) child->SetParent({});
  _prevScene->Reset();
}

// ---- pushing and popping

bool ViewController::PushView(const std::string& viewName, const ViewOptions& viewOptions,
                              engine::Action<> enterDidFinishCallback) {
  Ref<BaseView> view = CreateView(viewName, viewOptions);
  // False also stands for a screen that couldn't be made, not just for one that has to wait.
  return view && PushView(view, true, std::move(enterDidFinishCallback));
}

bool ViewController::PushView(Ref<BaseView> view, bool doTransition,
                              engine::Action<> enterDidFinishCallback) {
  if (!view) return false;
  if (doTransition) _AddAction(view, ViewState::OnEnterDidFinish);  // without one, it never reports its entry
  return _currentScene->PushView(view, doTransition, std::move(enterDidFinishCallback));
}

void ViewController::PopView(Ref<BaseView> view, ViewAction, engine::Action<> exitDidFinishCallback) {
  if (!view) view = _currentScene->topView();
  // Popping a screen that is already on its way out does nothing, and the callback of that call is
  // not kept.
  if (!view || view->_InternalIsInExitingStates()) return;
  if (std::erase(_pendingViewToBeShown, view) > 0) {  // it was never seen
    view->SetViewStateChangeCallback(ViewState::Finish, std::move(exitDidFinishCallback));
    return view->DoDisappear();
  }
  // Checked before the action is added: a screen outside the stack would never report its exit,
  // and input would stay off.
  if (!_currentScene->IsInViewStack(view)) return;
  _AddAction(view, ViewState::OnExitDidFinish);
  _currentScene->PopView(view, std::move(exitDidFinishCallback));
}

void ViewController::BringViewForward(Ref<BaseView> view) {
  _currentScene->BringViewForward(view);
}

void ViewController::AddPendingView(Ref<BaseView> view) {
  // Held back until a scene collects it with `TakePendingViews`; `PopView` can still withdraw it
  // before that.
  _pendingViewToBeShown.push_back(view);
  view->SetParent(_viewCacheRoot);
  view->Object()->SetLocalScale({1, 1, 1});
}

// ---- states of screens

void ViewController::_AddAction(Ref<BaseView> view, ViewState until) {
  _actions.push_back(std::make_unique<ViewControllerAction>(view, until));
  // The action's address is the key to its hold on input. It is kept by `unique_ptr`, so the
  // address stays the same when the vector grows.
  TouchController::GetInstance()->DisableTouch(_actions.back().get());
}

void ViewController::_HandleActions(Ref<BaseView> view, ViewState state) {
  std::erase_if(_actions, [&](const auto& action) {
    Ref<BaseView> awaited = action->isSwitch ? _currentView : action->view;
    // An action for A that waits for `OnExitDidFinish` survives A's `OnEnterDidFinish` and
    // whatever B reports, and ends at A's `OnExitDidFinish` or `Finish`. One with no screen left
    // to wait for ends at the next report, so it can't hold input for good.
    if (awaited && (view != awaited || (state != action->until && state != ViewState::Finish))) return false;
    TouchController::GetInstance()->EnableTouch(action.get());
    return true;
  });
}

void ViewController::BoardcastViewStateChanged(Ref<BaseView> view, ViewState state) {
  // Comes before the listeners, so an action added by a listener's own request is not ended by
  // this same report.
  _HandleActions(view, state);
  _viewListeners.Tell(&IViewListener::OnViewStateChanged, view, state);
}

}  // namespace CV
