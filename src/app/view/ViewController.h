#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "app/resource/ResourceProcesser.h"
#include "app/view/BaseScene.h"

class BackgroundView;
namespace engine {
class Atlas;
}

namespace CV {

// Makes screens by the names of their classes, shows them one instead of the other or one above the other,
// and keeps those that may be needed again. Input is off from each request until the screen has entered or
// left. Screens live in four scenes: two that take turns, one for the frame around them, one for what lies
// above all.
class ViewController : public LogicComponent<ViewController>, public IResourceProcesser {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  enum class ClearLevel : int32_t { All, Some, None };
  // Whether the new screen waits for the old ones to leave, or takes their place at once.
  enum class SwitchMode : int32_t { EndBegin, Cross };

  // None, and a line in the log, for a name without a screen and for one that can't be set up.
  engine::Ref<BaseView> CreateView(const std::string& name, const ViewOptions& viewOptions = {},
                                   bool isSubView = false, bool noReset = false);
  // Keeps it for the next use, or destroys it.
  void RemoveView(engine::Ref<BaseView> view);
  // Among the current screens, then in the frame around them.
  engine::Ref<BaseView> GetView(const std::string& viewName) const;

  // Shows a screen in place of all current ones. A switch that is asked for while the screens before are
  // still leaving replaces the one under way. The callback runs when the screen shown at last has entered.
  void SwitchView(const std::string& viewName, const ViewOptions& viewOptions = {},
                  engine::Action<> switchViewDidFinishCallback = {}, SwitchMode mode = SwitchMode::EndBegin);
  bool IsSwitchingView() const { return _isSwitchingView || _isTransitioning; }

  // Shows a screen above the current ones. False when it has to wait until a switch is over.
  bool PushView(const std::string& viewName, const ViewOptions& viewOptions = {},
                engine::Action<> enterDidFinishCallback = {});
  bool PushView(engine::Ref<BaseView> view, bool doTransition = true,
                engine::Action<> enterDidFinishCallback = {});
  // The top one unless a view is given. It is removed when it has left, whatever the end action.
  void PopView(engine::Ref<BaseView> view = {}, ViewAction endAction = ViewAction::AutoDestroy,
               engine::Action<> exitDidFinishCallback = {});
  void BringViewForward(engine::Ref<BaseView> view);

  engine::Ref<BaseScene> currentScene() const { return _currentScene; }
  engine::Ref<BaseScene> prevScene() const { return _prevScene; }
  engine::Ref<BaseView> topView() const { return _currentScene->topView(); }
  engine::Ref<BaseView> bottomView() const { return _currentScene->bottomView(); }
  engine::Ref<BaseView> currentView() const { return _currentView; }
  engine::Ref<BaseView> prevView() const { return _prevView; }

  // What is kept for the next use.
  void ClearCache(ClearLevel level);
  void PreloadView(const std::string& viewName);
  void AyncPreloadView(const std::string& viewName, engine::Action<> onCompleted = {});
  bool _IsViewInCache(const std::string& viewName) const;
  bool ShouldPreloadResource(const ResourceInfo& resourceInfo) override;
  void PostProcessLoadedResource(const std::shared_ptr<ResourceContainer>& resource) override;

  void AddViewListener(engine::Listener<IViewListener> listener) { _viewListeners.Add(listener); }
  void RemoveViewListener(engine::Listener<IViewListener> listener) { _viewListeners.Remove(listener); }

  // The frame around the screens, and what lies above all.
  void CreateTitleBar();
  void CreateAllViewComponents();
  engine::Ref<BaseView> GetTitleBarView();
  engine::Ref<BaseView> GetGrowthHeaderView();
  engine::Ref<BaseView> GetGHView() const;
  engine::Ref<BaseView> GetLoadingView();
  void BringGrowthHeaderViewToFront();
  void BringViewComponentsForward(engine::Ref<BaseView> view) { _stationaryScene->BringViewForward(view); }
  int GetTitleDepth() const;   // -1 without one
  int GetFooterDepth() const;  // likewise
  void SetTitleBerVisible(bool visible);
  void SetFooterVisible(bool visible);
  void SetHeaderVisible(bool visible);
  void ShowHeaderCoin(bool /*isCoin*/) {}  // screens ask for it, but the header decides for itself
  void HideHeaderCoin() {}
  void CreateBackground();
  void HideBackground();
  void ShowBackground();
  void UpdateBackground(Background background, bool isBack = false);
  void UpdateBackgroundUseStoryBG(const std::string& bg, bool isBack = false);
  void UpdateBackgroundUseWorldBG(int32_t world_id, bool isBack = false);
  void SetUIAtlasBG(std::shared_ptr<engine::Atlas> src_atla, const std::string& sp_name);

  // For scenes.
  void AddPendingView(engine::Ref<BaseView> view);
  std::vector<engine::Ref<BaseView>> TakePendingViews() { return std::exchange(_pendingViewToBeShown, {}); }
  void BoardcastViewStateChanged(engine::Ref<BaseView> view, ViewState state);
  void OnViewDestroyed() { _HandleActions({}, ViewState::Finish); }

 private:
  // A request that is under way. It keeps input off until its screen reaches a state.
  struct ViewControllerAction : engine::Owner {
    ViewControllerAction(engine::Ref<BaseView> view_, ViewState until_) : view(view_), until(until_) {}
    engine::Ref<BaseView> view;  // none for a switch: the current one counts
    ViewState until;
    bool isSwitch = !view;
  };

  void _AddAction(engine::Ref<BaseView> view, ViewState until);
  void _HandleActions(engine::Ref<BaseView> view, ViewState state);
  void _SwitchView(engine::Ref<BaseView> view, engine::Action<> callback, SwitchMode mode);
  bool _SetUp(engine::Ref<BaseView> view, const engine::Action<>& steps) const;
  void _DropUnseenViews();
  engine::Routine _ChangeScenes(SwitchMode mode);
  void _ClearPreviousScene();
  engine::Ref<BaseView> _GetViewFromCache(const std::string& name);
  engine::Ref<BaseView> _MakeView(const std::string& name) const;
  engine::Ref<BaseView> _GetOrCreateStationary(const std::string& name);
  engine::Ref<BackgroundView> _Background() const;

  std::vector<std::unique_ptr<ViewControllerAction>> _actions;
  engine::Listeners<IViewListener> _viewListeners;
  engine::Ref<engine::SceneObject> _uiRoot, _sceneRoot, _viewCacheRoot;
  engine::Ref<BaseScene> _currentScene, _prevScene, _stationaryScene, _explicitScene;
  engine::Ref<BaseView> _currentView, _prevView;
  std::array<std::vector<engine::Ref<engine::SceneObject>>, static_cast<size_t>(ViewCachePriority::COUNT)>
      _viewCaches;
  engine::ActionList<> _switchCallbacks;
  std::vector<engine::Ref<BaseView>> _pendingViewToBeShown;
  bool _isSwitchingView = false;
  bool _isTransitioning = false;
};

}  // namespace CV
