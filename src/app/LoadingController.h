#pragma once

#include <memory>
#include <vector>

#include "app/ApplicationControl.h"
#include "foundation/events/MLock.h"

// The loading overlay over everything: shown, with input off, while anyone holds a loading task or waits for
// the server, and hidden a moment after the last of them is done.
class LoadingController : public LogicComponent<LoadingController> {
 public:
  static const engine::ClassInfo& Class();

  // The callback runs once the overlay is fully shown.
  void AddLoadingTask(engine::Identity task, engine::Action<> onShowCompleted = {});
  // The callback runs once it is fully hidden.
  void RemoveLoadingTask(engine::Identity task, engine::Action<> onHideCompleted = {});
  void ShowLoading(float loadingTime, engine::Action<> onHideCompleted = {});

  void OnUpdate() override;

 private:
  enum class Overlay { Hidden, Showing, Shown, Hiding };
  struct SimpleLoadingTask : engine::Owner {
    explicit SimpleLoadingTask(float duration) : remaining(duration) {}
    float remaining;
  };
  static constexpr float HideDelay = 0.2f;

  bool _IsBusy() const;
  void _CheckChangeState();
  engine::Routine _Show();
  engine::Routine _Hide();
  static void _Run(engine::ActionList<>& callbacks);  // once

  CV::MLock _loadingLock;
  engine::ActionList<> _onShowCompletedCallbacks, _onHideCompletedCallbacks;
  std::vector<std::unique_ptr<SimpleLoadingTask>> _simpleLoadingTasks;
  float _idleTime = 0;
  Overlay _overlay = Overlay::Hidden;
};
