#pragma once

#include <deque>
#include <functional>

#include "tutorial/overlays/TutorialOverlay.h"

class TutorialGenerialView;

// What a step lets the player see and do, as a chain of small actions. Each runs when the one before is done.
//
//   TutorialCurryAction().BringColorLayer().Message("HELLO").MakeButtonAndArrow({view,
//   path}).WaitClickButton().NextStep()
class TutorialCurryAction {
 public:
  using Chain = TutorialCurryAction;
  using View = TutorialGenerialView;
  using Control = TutorialOverlay::Control;
  using Step = std::function<void(View&)>;

  Chain& SetBlocker(bool active);  // it is on at first
  Chain& FreeClick() { return SetBlocker(false); }
  Chain& BringColorLayer();
  Chain& HideColorLayer();
  Chain& WaitForSecond(float s);
  Chain& Message(std::string messageKey, bool fadeIn = true, bool fadeOut = true);
  Chain& Explain(std::string messageKey) {
    return BringColorLayer().Message(std::move(messageKey)).HideColorLayer();
  }

  Chain& AddArrow(engine::Vector3 pos);
  // A clone, whose press only lets the chain go on. A tab's clone doesn't look selected.
  Chain& MakeButtonAndArrow(Control target);
  Chain& MakeDialogOKButton();
  Chain& MakeColliderWithArrow(Control target, bool rewriteEvent);
  Chain& MakeHole(Control target);  // through which the real control is pressed
  Chain& MakeHole(engine::Vector2 pos, engine::Vector2 size);
  Chain& WaitClickButton();
  Chain& Do(Step action);

  // These end it.
  Chain& ClickDialogOK();
  Chain& CallTutorialStepApi(int32_t hero_id);
  Chain& NextStep();

  // On a fresh overlay, in place of the one that is up.
  engine::Ref<View> Run() const;

 private:
  friend class TutorialGenerialView;
  Chain& _Add(Step step);

  std::deque<Step> _actionList;  // each calls `Next` of the view, at once or later
};

// The overlay that runs a chain, which it gets as the option "actionQueue".
class TutorialGenerialView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;

  void Next();
  engine::Routine StartTimer(float s);
  void SetOnClick(engine::Action<> cb) { _onClickCB = std::move(cb); }
  bool HasRunOut() const { return _actionQueue._actionList.empty() && !IsTalking(); }

 private:
  friend class TutorialCurryAction;

  TutorialCurryAction _actionQueue;
  engine::Action<> _onClickCB;
};
