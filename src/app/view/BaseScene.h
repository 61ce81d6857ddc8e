#pragma once

#include <string>
#include <vector>

#include "app/view/BaseView.h"
#include "engine/widgets/Panel.h"

namespace CV {

// A stack of screens, the bottom one first. It keeps their panels in order, hides what an opaque screen
// covers, and gives the title bar, banner and footer the look that the front screen wants.
//
// A screen's hooks run in this order, and may push, pop or switch screens themselves. So whoever runs them
// for several screens walks those that were there when it began.
//   pushed: OnFocusIn, then BecomeBehind of the one it covers, BecomeFront, OnEnter
//   entering with its scene: OnFocusIn, from the bottom up, BecomeFront of the top one, OnEnter
//   popped: OnLeave, OnFocusOut, then BecomeFront of the one below, OnExit
//   leaving with its scene: OnLeave, also when it is covered, Reset of the next screen, OnFocusOut, OnExit
// An opaque screen that has entered hides those below: they hear OnFocusOut, and OnFocusIn when it exits.
class BaseScene : public CachedBehaviour {
 public:
  static const engine::ClassInfo& Class();

  // A stationary scene holds the frame around the screens and has no stationary scene of its own.
  void Init(engine::Ref<BaseScene> stationaryScene, engine::Ref<engine::SceneObject> sceneRoot);
  void Reset();

  // False when the view has to wait until a switch of screens is over.
  bool PushView(engine::Ref<BaseView> view, bool doTransition = true, engine::Action<> enterDidFinish = {});
  // The callback runs when the view has left and was removed.
  void PopView(engine::Ref<BaseView> view, engine::Action<> finished = {});
  void BringViewForward(engine::Ref<BaseView> view);

  engine::Ref<BaseView> topView() const;  // that isn't leaving
  engine::Ref<BaseView> bottomView() const;
  const std::vector<engine::Ref<BaseView>>& viewStack() const { return _viewStack; }
  engine::Ref<BaseView> GetView(const std::string& viewName) const;
  bool IsInViewStack(engine::Ref<BaseView> view) const;
  int minPanelDepth() const { return 0; }
  int maxPanelDepth() const { return _maxPanelDepth; }

  std::vector<engine::Ref<engine::Panel>> GetPanels() const;  // those that are switched on
  void AdjustViewDepth(int offset);
  void SetActiveForAllViews(bool isActive);
  void LeaveAllViews();
  bool IsActiveViewExist() const;

  void SetViewBecomeFront(engine::Ref<BaseView> frontView, engine::Ref<BaseView> poppedView = {});

  // For the view controller: all screens leave or enter together.
  void _InternalTransitionOut(bool atOnce);
  bool _InternalTransitionOutCompleted() const;
  std::string _getViewStackName() const;
  engine::Routine _InternalTransitionIn();
  // For screens, at each change of their state.
  void _InternalOnViewEvent(engine::Ref<BaseView> view, ViewState viewState);

 private:
  std::vector<engine::Ref<BaseView>> _ViewsOfNow() const { return _viewStack; }
  engine::Ref<BaseView> _PageBelow(size_t place) const;
  int _IndexOf(engine::Ref<BaseView> view) const;  // -1 without it
  bool _Push(engine::Ref<BaseView> view, bool doTransition);
  bool _IsStationary() const { return !_stationaryScene; }
  void _CondensePanelDepth();
  void _UpdateViewComponent(ViewComponent component, const char* componentName, engine::Ref<BaseView> view,
                            engine::Ref<BaseView> poppedView);
  engine::Ref<BaseView> _GetNextRespondView(engine::Ref<BaseView> view, ViewComponent component) const;
  void _HideViewsBelow(engine::Ref<BaseView> view);
  void _ShowViewsBelow(engine::Ref<BaseView> view);
  bool _IsCovered(engine::Ref<BaseView> view) const;  // by an opaque screen above it

  engine::Ref<BaseScene> _stationaryScene;
  engine::Ref<engine::SceneObject> _sceneRoot;
  int _maxPanelDepth = 0;
  std::vector<engine::Ref<BaseView>> _viewStack;
};

}  // namespace CV
