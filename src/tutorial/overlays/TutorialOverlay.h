#pragma once

#include "tutorial/TutorialBaseView.h"

// A view that a step lays over the screen that it teaches. It lies above that screen, the header and the
// canvas screens, and beneath whatever opens later, but for a dialog that it points into. Each is used once.
class TutorialOverlay : public TutorialBaseView {
 public:
  static const engine::ClassInfo& Class();
  // A control of a real screen: the view's name, and the path below it. `DialogOK` is a dialog's last button.
  struct Control {
    std::string view, path;
  };
  static const Control DialogOK;
  static Thing Find(const Control& control);  // none unless it is shown

  void OnLoad() override;
  void Init() override { _blocker = AddBlocker(); }
  engine::Routine OnTransitionIn() override { co_return; }
  engine::Routine OnTransitionOut() override;
  void OnLateUpdate() override;

  // Switched off, touches that meet nothing of the overlay reach the screen.
  void SetFullScreenBlocker(bool active);
  void PointIntoNextDialog() { _awaitsDialog = true; }

  // Runs the action once the control is shown and at rest.
  void When(Control control, engine::Action<Thing> action) {
    StartRoutine(_When(std::move(control), action));
  }
  // Ways to point, each in place of the pointer before. They wait for their control.
  void PointAtClone(const Control& control, engine::Action<Thing> then = {});  // `then` gets the clone
  void PointAtCopy(const Control& control, bool rewriteEvent);                 // in a spotlight
  void PointThroughHole(const Control& control);                               // which takes the touch itself
  void PointAtHidden(Thing control);  // at a clone of one that its screen never shows
  void ClearPointer();
  void Spotlight(engine::Rect place, bool block);
  void Close();

 protected:
  // Dims the screen for a message.
  void _Explain(const std::string& messageKey, engine::Action<> then);
  // A part of it stays bright, and the guide stands clear of that.
  void _ExplainPart(engine::Rect place, const std::string& messageKey, engine::Action<> then);
  void _PlaceGuide(bool high);

  Thing _blocker, _btn, _arrow;

 private:
  engine::Routine _When(Control control, engine::Action<Thing> action);
  void _TakeDialog();
  std::vector<engine::Ref<BaseView>> _ViewsAbove() const;
  bool _IsCovered() const;

  bool _awaitsDialog = false;
  engine::Ref<BaseView> _dialog;  // into which it points
};
