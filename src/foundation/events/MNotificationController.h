#pragma once

#include <array>
#include <vector>

#include "engine/objects/Value.h"
#include "foundation/objects/Singleton.h"

namespace CV {

// What the program tells everyone who wants to know, with what comes along.
enum class MNotificationIndex : int32_t {
  Application_Quit,
  Application_Pause,
  Application_Resume,
  LocalProfile_Updated,                // the profile
  LocalProfile_Changed,                // another profile took its place
  LocalProfile_TutorInventoryUpdated,  // a `Ref` to the inventory
  ShopEvent_Updated,
  StoredData_Removed,
  AssetBundle_Updated,
  GuildChat_Updated,  // how many new messages there are, as int32_t
  COUNT
};

class IMNotificationObserver {
 public:
  virtual void HandleNotification(MNotificationIndex notificationID, engine::Identity sender,
                                  const engine::Value& userInfo) = 0;

 protected:
  ~IMNotificationObserver() = default;
};

// Tells the observers of each notification, in the order in which they registered, inside the post. Observers
// are owners too, and leave when they are gone.
class MNotificationController : public Singleton<MNotificationController> {
 public:
  template <class Observer>
  void RegisterObserver(Observer* observer, MNotificationIndex notificationID) {
    _channels[size_t(notificationID)].observers.push_back(
        {observer,
         static_cast<void (Observer::*)(MNotificationIndex, engine::Identity, const engine::Value&)>(
             &IMNotificationObserver::HandleNotification)});
  }
  // Takes back one registration.
  void UnregisterObserver(engine::Identity observer, MNotificationIndex notificationID);
  // One for each notification.
  void UnregisterObserver(engine::Identity observer);

  // Also reaches who registers meanwhile.
  void PostNotification(MNotificationIndex notificationID, engine::Identity sender = {},
                        const engine::Value& userInfo = {});

 private:
  using Handler = engine::Action<MNotificationIndex, engine::Identity, const engine::Value&>;
  struct Channel {
    std::vector<Handler> observers;
    int posts = 0;  // under way: until the last one ends, nobody moves up

    void RemoveEmpty();
  };

  std::array<Channel, size_t(MNotificationIndex::COUNT)> _channels;
};

}  // namespace CV
