#pragma once

#include <map>
#include <string>

#include "app/view/Background.h"
#include "app/view/FrameOptions.h"
#include "app/view/ViewOptions.h"
#include "app/view/ViewTypes.h"
#include "foundation/objects/CachedBehaviour.h"
#include "ui/ListListeners.h"

namespace CV {
class BaseScene;
}
namespace engine {
class Widget;
}

// The base of every screen: full screens, pop-ups and the parts of the frame around them. The view controller
// makes a screen by the name of its class, calls `OnLoad` and `Init` once, `Reset` at every use, then
// `OnEnter`, the way in, `OnEnterDidFinish` and later `OnLeave`, `OnExit`, the way out, `OnExitDidFinish` and
// `Cleanup`. A screen that is left while another one covers it hears only `OnLeave` and `Cleanup`.
// All buttons of the screen end in `OnClickButton`, which tells them apart by their objects' names.
class BaseView : public CachedBehaviour,
                 public CV::IViewListener,
                 public ListPrefabListener,
                 public GridPrefabListener {
 public:
  static const engine::ClassInfo& Class();

  // What a screen's `Init` decides.
  bool autoSetupUIEvent = true;    // wires its buttons
  bool autoCreateUIPanel = true;   // gives it a panel when it has none
  bool autoCreateCollider = true;  // keeps touches from the screens beneath
  bool isOpaqueFullscreen = true;  // the screens beneath are switched off while it is shown
  CV::ViewComponentState headerComponent = CV::ViewComponentState::DontCare;
  CV::ViewComponentState footerComponent = CV::ViewComponentState::DontCare;
  CV::ViewComponentState bannerComponent = CV::ViewComponentState::DontCare;
  CV::ViewComponentState titleBarComponent = CV::ViewComponentState::DontCare;
  TitleBarOptions titleBarOptions;
  FooterOptions footerOptions;
  CV::ViewCachePriority cachePriority = CV::ViewCachePriority::L1;
  Background backgroundType = Background::NONE;
  int explicitRenderQueue = 3000;  // of its panel; 3000 leaves it to the toolkit

  // Hooks.
  virtual void OnLoad();
  virtual void Init();
  virtual void Reset(const CV::ViewOptions& options);
  virtual void Cleanup();
  // Ends what `Reset` or the player has opened here: an edit, a subscription, a choice to keep. It comes once
  // for each `Reset`, by whatever way the screen is left, and before the next screen hears anything.
  virtual void OnLeave() {}
  virtual void OnEnter();
  virtual void OnExit();
  virtual void OnEnterDidFinish();
  virtual void OnExitDidFinish();
  virtual engine::Routine OnTransitionIn();
  virtual engine::Routine OnTransitionOut();
  virtual void OnFocusIn();
  virtual void OnFocusOut();
  virtual void BecomeFront();
  virtual void BecomeBehind();
  virtual bool OnBackButtonEvent() { return false; }  // true: handled
  virtual void OnClickButton(engine::Ref<engine::SceneObject> /*button*/) {}
  void ListItemOnClick(engine::Ref<SimpleListPrefab>, engine::Ref<SimpleOptionItem>,
                       const engine::Value&) override {}
  void GridItemOnClick(engine::Ref<SimpleGridPrefab>, engine::Ref<SimpleGridItem>,
                       const engine::Value&) override {}
  void OnViewStateChanged(engine::Ref<BaseView>, CV::ViewState) override {}

  virtual CV::ViewComponentState GetHeaderState() { return headerComponent; }
  virtual CV::ViewComponentState GetFooterState() { return footerComponent; }
  virtual CV::ViewComponentState GetTitleBarState() { return titleBarComponent; }
  virtual CV::ViewComponentState GetBannerState() { return bannerComponent; }
  virtual CV::ViewComponentState GetComponentState(CV::ViewComponent component);
  virtual engine::Value GetComponentOptions(CV::ViewComponent component);

  // Screens within screens.
  virtual void AddView(engine::Ref<BaseView> view);
  virtual void RemoveView(engine::Ref<BaseView> view);
  void SetParent(engine::Ref<engine::SceneObject> parent);
  engine::Ref<CV::BaseScene> parentScene() const;
  bool isSubView = false;
  engine::Action<> backAction;  // that of `ViewLogic`, while another screen lies above this one

  const CV::ViewOptions& viewOptions() const { return _viewOptions; }
  CV::ViewState viewState() const { return _viewState; }
  bool IsInUse() const { return _isInUse; }  // since `Reset`, until it is left
  bool IsReady() const { return _viewState == CV::ViewState::OnEnterDidFinish; }
  // Runs once when the screen reaches the state, in place of an earlier one for it.
  void SetViewStateChangeCallback(CV::ViewState state, engine::Action<> callback);

  void AdjustPanelDepth(int offset, bool ignoreSelf);
  // Of all panels below; none without one.
  struct DepthRange {
    int min, max;
  };
  std::optional<DepthRange> GetPanelMinMaxDepth() const;

  // Wires the buttons that have nothing to call yet.
  void AutoSetupUIEventHandler(engine::Ref<engine::SceneObject> obj);
  void UpdateUIEventHandler() { AutoSetupUIEventHandler(Object()); }

  // Ready-made ways in and out. They only animate.
  static constexpr float transitionDuration = 0.5f;
  static constexpr float individualTranDuration = 0.3f, durationInterval = 0.1f;
  engine::Routine DoTransition_Appear();
  engine::Routine DoTransition_Disappear();
  engine::Routine DoTransition_ExitToLeft(float duration);
  engine::Routine DoTransition_EnterFromRight(float duration);
  engine::Routine DoTransition_Prompt(float duration);
  engine::Routine DoTransition_Dismiss(float duration);
  engine::Routine DoTransition_Rise(float duration);
  engine::Routine DoTransition_Fall(float duration);
  engine::Routine DoTransition_ZoomInEnter(float duration, engine::Ref<engine::SceneObject> target);
  engine::Routine DoTransition_ZoomInExit(float duration, engine::Ref<engine::SceneObject> target,
                                          engine::Vector3 destination);
  engine::Routine DoTransition_FadeIn(float duration, engine::Ref<engine::Widget> widget);
  engine::Routine DoTransition_FadeOut(float duration, engine::Ref<engine::Widget> widget);
  // Item by item, in their order.
  engine::Routine DoTransition_ItemShiftAway(float duration, float interval,
                                             std::vector<engine::Ref<engine::SceneObject>> items);
  engine::Routine DoTransition_ItemShiftIn(float duration, float interval,
                                           std::vector<engine::Ref<engine::SceneObject>> items);

  // For the view controller and its scenes.
  void _InternalOnLoad() { OnLoad(); }
  void _InternalInit();
  void _InternalReset(const CV::ViewOptions& options, bool subView);
  void _InternalLeave();
  void _InternalCleanup();
  // An error in a hook is logged, and the screen comes and goes all the same.
  void _InternalCall(void (BaseView::*hook)());
  static engine::Routine _InternalTransitionIn(engine::Ref<BaseView> view);
  static engine::Routine _InternalTransitionOut(engine::Ref<BaseView> view);
  void DoDisappear();
  bool _InternalIsTransitioningOut() const;
  bool _InternalIsInExitingStates() const;
  bool _InternalIsEntered() const;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void _Report(CV::ViewState state);
  void _Finish();
  void _RunCallback(CV::ViewState state);
  void _TellScene(CV::ViewState state);
  void _LogHook(const char* hook) const;
  void _LogFocus(const char* hook, const char* color) const;
  engine::Routine _ShiftItems(float duration, float interval,
                              std::vector<engine::Ref<engine::SceneObject>> items, bool in);

  CV::ViewOptions _viewOptions;
  CV::ViewState _viewState = CV::ViewState::Init;
  bool _isInUse = false;
  std::map<CV::ViewState, engine::Action<>> _stateChangeCallbacks;
};

// Nothing: shown while a state changes and the screens before it leave.
class EmptyView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Init() override { bannerComponent = CV::ViewComponentState::Hide; }
  void OnEnter() override {}
};
