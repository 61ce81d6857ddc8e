/*
 * Passes notifications to the observers of a channel, one channel per index. While a channel is
 * posting, unregistered handlers are just emptied, so that positions stay valid; they are erased
 * when the outermost posting ends.
 */
#include "foundation/events/MNotificationController.h"

#include <algorithm>

namespace CV {

void MNotificationController::Channel::RemoveEmpty() {
  if (posts == 0) std::erase_if(observers, [](const Handler& handler) { return !handler; });
}

void MNotificationController::UnregisterObserver(engine::Identity observer,
                                                 MNotificationIndex notificationID) {
  Channel& channel = _channels[size_t(notificationID)];
  auto found = std::find_if(channel.observers.begin(), channel.observers.end(),
                            [observer](const Handler& handler) { return handler.GetOwner() == observer; });
  if (found == channel.observers.end()) return;
  *found = nullptr;
  channel.RemoveEmpty();
}

void MNotificationController::UnregisterObserver(engine::Identity observer) {
  for (size_t i = 0; i < _channels.size(); ++i)
    UnregisterObserver(observer, static_cast<MNotificationIndex>(i));
}

void MNotificationController::PostNotification(MNotificationIndex notificationID, engine::Identity sender,
                                               const engine::Value& userInfo) {
  Channel& channel = _channels[size_t(notificationID)];
  ++channel.posts;
  // The size is read anew each time, so a handler appended during the posting is reached too.
  for (size_t i = 0; i < channel.observers.size(); ++i) {
    // A copy, since the call may empty this very handler or make the list grow.
    Handler handler = channel.observers[i];
    try {
      handler(notificationID, sender, userInfo);
    } catch (...) {
      // One failing handler neither stops the others nor skips the countdown of posts below.
      engine::ReportError(handler.GetOwner());
    }
  }
  --channel.posts;
  channel.RemoveEmpty();
}

}  // namespace CV
