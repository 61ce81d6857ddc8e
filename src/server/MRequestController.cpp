/*
 * Keeps the running requests in two lists and, on each update, runs the queued actions, then
 * updates the requests and last ServerQuestion. Sending adds a request and completion removes it.
 * Only the action queue is under a lock, so the lists belong to the thread that runs OnUpdate.
 */
#include "server/MRequestController.h"

#include "engine/scene/Time.h"
#include "server/AskServer.h"

DESCRIBE(MRequestController, engine::Component)

void MRequestController::OnSend(const CV::BestRequest::Ptr& request) {
  auto& requests = request->isBackground() ? _activeRequestsInBackground : _activeRequests;
  if (!requests.ContainObject(request)) requests.Add(request);
  if (request->question) request->question->OnSend(request.get());
}

void MRequestController::OnRequestCompleted(const CV::BestRequest::Ptr& request) {
  _activeRequests.Remove(request);
  _activeRequestsInBackground.Remove(request);
}

void MRequestController::QueueOnMainThread(std::function<void()> action) {
  std::scoped_lock hold(_queueLock);
  _actionQueueOfMainThread.push_back(std::move(action));
}

void MRequestController::RunAllActionsOnMainThread() {
  while (true) {
    std::function<void()> action;
    {
      std::scoped_lock hold(_queueLock);
      if (_actionQueueOfMainThread.empty()) return;
      action = std::move(_actionQueueOfMainThread.front());
      _actionQueueOfMainThread.pop_front();
    }
    // Runs with the lock released, so an action may queue another one without a deadlock. It has
    // left the queue already and is not repeated if it throws.
    action();
  }
}

void MRequestController::OnUpdate() {
  RunAllActionsOnMainThread();
  for (auto* requests : {&_activeRequests, &_activeRequestsInBackground})
    for (int32_t i = 0; i < requests->Count(); ++i) {
      CV::BestRequest::Ptr request = requests->Item(i);
      request->Update(static_cast<double>(engine::Time::Delta()));
    }
  ServerQuestion::Update();
}
