#pragma once

#include "engine/objects/Action.h"
#include "engine/objects/Global.h"
#include "engine/scene/Component.h"
#include "foundation/events/MyEvent.h"

// The game's frame driver: delayed calls, callbacks for every frame, and blink signals. A battle empties it
// when it ends, so what outlives a battle subscribes again.
class UpdateControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static double timePassed();  // game time in seconds

  static inline engine::Global<engine::ActionList<>> myEvent, lateUpdateEvent;
  // They swing between 0 and 1.
  static inline engine::Global<engine::ActionList<float>> twoSecFlashEvent, oneSecFlashEvent,
      halfSecFlashEvent, quarterSecFlashEvent;
  // Where each signal stands. One that nobody hears keeps its last value.
  static inline engine::Global<float> twoSecFlashVal, oneSecFlashVal, halfSecFlashVal, quaterSecFlashVal;

  // Runs the action once, `time` seconds from now, but never in this frame. Equal times keep their order.
  static void CallFuncAfter(engine::Action<> action, double time);
  // Takes back every delayed call of this action.
  static void RemoveCallFunc(const engine::Action<>& act);
  // Subscribes for the next time that the event is raised only. The key takes it back before that.
  template <class... Args>
  static engine::Identity CallOnceAt(GP::GPEvent<Args...>& gpEvent,
                                     std::type_identity_t<engine::Action<Args...>> act,
                                     EventPriority priority = EventPriority::Default) {
    engine::Identity key = KeyObj().GetIdentity();
    gpEvent.Add(
        [&gpEvent, act = std::move(act), key](Args... args) {
          act(std::forward<Args>(args)...);
          gpEvent.Remove(key);
        },
        key, priority);
    return key;
  }
  // Drops all callbacks and delayed calls.
  static void EmptyEvent();

  void OnUpdate() override;
  void OnLateUpdate() override;
};
