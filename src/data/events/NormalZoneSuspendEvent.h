#pragma once

#include "data/events/GameEvent.h"
#include "foundation/time/ServerTime.h"

// While it lasts, the rewards of normal zones can't be claimed. No reply of the server describes one yet.
struct NormalZoneSuspendEvent : GameEvent {
  static constexpr auto Type = Game::GameEventType::NormalZoneSuspendEvent;
  NormalZoneSuspendEvent(int32_t start, int32_t end)
      : GameEvent(Type, Common::ServerTime::UnixTimestamp(start), Common::ServerTime::UnixTimestamp(end)) {}
};
