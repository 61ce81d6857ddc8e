#pragma once

#include <cstdint>

#include "engine/objects/Owner.h"
#include "engine/objects/Value.h"

class BaseView;

namespace CV {

// Where a screen stands in its life.
enum class ViewState : int32_t {
  Init,
  Reset,
  OnEnter,
  OnEnterDidFinish,
  OnEnable,   // told to its scene only
  OnDisable,  // likewise
  OnExit,
  OnExitDidFinish,
  Finish
};

// What follows when a screen has left.
enum class ViewAction : int32_t { None, TransitionOnly, AutoDestroy };

// Which list keeps a screen that was removed.
enum class ViewCachePriority : int32_t { DontCache, L1, L2, DontDestroy, COUNT };

// The parts of the frame around a screen, and what the screen wishes for each.
enum class ViewComponent : int32_t { Header, Footer, TitleBar, Banner };
enum class ViewComponentState : int32_t { DontCare, Hide, Show, Top };

// Hears of the states that screens reach.
class IViewListener {
 public:
  virtual ~IViewListener() = default;
  virtual void OnViewStateChanged(engine::Ref<BaseView> view, ViewState state) = 0;
};

// A part of the frame around the screens, shown with options of its own type.
class IViewComponent {
 public:
  virtual ~IViewComponent() = default;
  virtual void Show(const engine::Value& options, bool animated) = 0;
  virtual void Hide(const engine::Value& options, bool animated) = 0;
};

}  // namespace CV
