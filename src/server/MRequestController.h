#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "app/ApplicationControl.h"
#include "foundation/containers/MArray.h"
#include "server/BestRequest.h"

// Knows the requests that are under way and drives them each frame. The loading overlay shows while it is
// busy.
class MRequestController : public LogicComponent<MRequestController> {
 public:
  static const engine::ClassInfo& Class();

  bool IsBusy() const { return RequestsUnderWay() > 0; }
  int32_t RequestsUnderWay() const { return _activeRequests.Count(); }  // but those in the background

  // From its start, delay included, to its end.
  void OnSend(const CV::BestRequest::Ptr& request);
  void OnRequestCompleted(const CV::BestRequest::Ptr& request);

  // From any thread: runs at the beginning of the next frame.
  void QueueOnMainThread(std::function<void()> action);
  // Also what is queued meanwhile. After an error the rest waits for the next frame.
  void RunAllActionsOnMainThread();

  void OnUpdate() override;

 private:
  CV::MArray<CV::BestRequest::Ptr> _activeRequests{5}, _activeRequestsInBackground{5};
  std::mutex _queueLock;
  std::deque<std::function<void()>> _actionQueueOfMainThread;
};
