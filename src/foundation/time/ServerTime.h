#pragma once

#include "foundation/time/Timestamp.h"

namespace Common {

// The game's clock: the server's, as far as its replies tell it. It shows one time throughout a frame.
struct ServerTime {
  static CV::Timestamp UnixTimestampNow();
  // A time of the server in the player's time zone.
  static CV::Timestamp UnixTimestamp(int32_t serverTimestamp);
  // Both show from the next frame on.
  static void UpdateServerTime(int32_t serverTimestamp);
  static void UpdateUserTimeZone(int32_t userTimezone);
  // Bounds included; an unset one is none.
  static bool WithinInterval(CV::Timestamp startTime, CV::Timestamp endTime);
};

// The device's clock.
struct ClientTime {
  static CV::Timestamp UnixTimestampNow();
  static double UnixTimestampNowMilliseconds();
  static DateTime Now();
  static DateTime UtcNow();
};

struct TimeString {
  // How long ago the last login was.
  static std::string Since(CV::Timestamp sinceTime);
  // The time until then, in one of two wordings; empty when it has passed.
  static std::string Remain(CV::Timestamp expireTime, bool remainText);
};

}  // namespace Common
