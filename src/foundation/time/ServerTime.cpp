/*
 * Keeps the server's clock as an offset from the device's, and words spans of time against it.
 * UpdateServerTime sets the offset; UnixTimestampNow adds it to the device's seconds once a frame
 * and answers from that copy until the next frame. ClientTime uses neither the offset nor the
 * copy.
 */
#include "foundation/time/ServerTime.h"

#include "engine/objects/Global.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"

namespace Common {

namespace {

struct State {
  int32_t userTimeZone = 0;
  int32_t serverTimeOffset = -1;  // ahead of the device, in seconds
  // No real frame count reaches this, so the first call computes the time.
  uint64_t updateFrame = UINT64_MAX;
  CV::Timestamp now;
};
engine::Global<State> state;

int32_t DeviceSeconds() {
  return static_cast<int32_t>(UnixTime::Now());
}

// A span of time in whole days and what is left of them.
struct Span {
  // 90061 seconds are 1 day, 1 hour, 1 minute and 1 second. A negative span gives no positive
  // part.
  explicit Span(int32_t seconds_)
      : days(seconds_ / 86400),
        hours(seconds_ / 3600 % 24),
        minutes(seconds_ / 60 % 60),
        seconds(seconds_ % 60) {}
  int32_t days, hours, minutes, seconds;
};

}  // namespace

CV::Timestamp ServerTime::UnixTimestampNow() {
  if (state->updateFrame != engine::Time::FrameCount()) {
    state->updateFrame = engine::Time::FrameCount();
    state->now = UnixTimestamp(DeviceSeconds() + state->serverTimeOffset);
  }
  return state->now;
}

CV::Timestamp ServerTime::UnixTimestamp(int32_t serverTimestamp) {
  return CV::Timestamp(serverTimestamp, state->userTimeZone);
}

void ServerTime::UpdateServerTime(int32_t serverTimestamp) {
  // Device 1000 and server 1005 give 5, so at device 1010 the game's clock shows 1015. A moment
  // already taken in this frame stays as it is.
  state->serverTimeOffset = serverTimestamp - DeviceSeconds();
}

void ServerTime::UpdateUserTimeZone(int32_t userTimezone) {
  state->userTimeZone = userTimezone;
}

bool ServerTime::WithinInterval(CV::Timestamp startTime, CV::Timestamp endTime) {
  CV::Timestamp now = UnixTimestampNow();
  return startTime <= now && now <= endTime;
}

CV::Timestamp ClientTime::UnixTimestampNow() {
  return CV::Timestamp(DeviceSeconds());
}
double ClientTime::UnixTimestampNowMilliseconds() {
  return static_cast<double>(UnixTime::NowMS());
}
DateTime ClientTime::Now() {
  return UnixTime::FromUnixTime(UnixTime::Now());
}
DateTime ClientTime::UtcNow() {
  return DateTime::FromSeconds(UnixTime::Now());
}

std::string TimeString::Since(CV::Timestamp sinceTime) {
  Span span(ServerTime::UnixTimestampNow() - sinceTime);
  // Less than a minute still uses the minute text, with 0.
  std::string time = span.days > 0    ? Locale::Get("LABEL_LAST_LOGIN_DAY", "@NUM", span.days)
                     : span.hours > 0 ? Locale::Get("LABEL_LAST_LOGIN_HOUR", "@NUM", span.hours)
                                      : Locale::Get("LABEL_LAST_LOGIN_MINUTE", "@NUM", span.minutes);
  return Locale::Get("LABEL_LAST_LOGIN", "@TIME", time);
}

std::string TimeString::Remain(CV::Timestamp expireTime, bool remainText) {
  Span span(expireTime - ServerTime::UnixTimestampNow());
  // The largest unit above zero picks the text, and the next one goes with it even at 0: 7200
  // seconds are 2 hours and 0 minutes.
  if (span.days > 0)
    return Locale::Get(remainText ? "UI_TIME_1" : "UI_TIME_5", "@DAY", span.days, "@HOUR", span.hours);
  if (span.hours > 0)
    return Locale::Get(remainText ? "UI_TIME_2" : "UI_TIME_6", "@HOUR", span.hours, "@MIN", span.minutes);
  if (span.minutes > 0)
    return Locale::Get(remainText ? "UI_TIME_3" : "UI_TIME_7", "@MIN", span.minutes, "@SEC", span.seconds);
  if (span.seconds > 0) return Locale::Get(remainText ? "UI_TIME_4" : "UI_TIME_8", "@SEC", span.seconds);
  // An unset expireTime ends here too, since 0 minus the present is negative.
  return "";
}

}  // namespace Common
