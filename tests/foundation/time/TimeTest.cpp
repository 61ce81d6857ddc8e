/*
 * Checks server time, the texts made from timestamps, the limits of events and the filling of
 * localized texts. The fixture puts a manual clock and the server time on the same moment,
 * midnight in Japan, and loads a small table of texts, so that every expected string is exact.
 * Time moves only when a test changes the clock and advances the frame.
 */
#include <gtest/gtest.h>

#include "engine/objects/Global.h"
#include "engine/scene/Time.h"
#include "engine/text/Localization.h"
#include "foundation/text/Locale.h"
#include "foundation/time/ServerTime.h"

namespace {

using Common::Locale;
using Common::ServerTime;
using CV::EventInterval;
using CV::Timestamp;

// 2024-01-31 15:00:00 in Greenwich: midnight in Japan.
constexpr int32_t Midnight = 1'706'713'200;

struct TimeTest : testing::Test {
  TimeTest() {
    clock.startMilliseconds = int64_t{Midnight} * 1000;
    engine::Time::SetClock(&clock);
    ServerTime::UpdateServerTime(Midnight);
    ServerTime::UpdateUserTimeZone(9);
    engine::Localization::Table table{{"JA", "EN"}, {}};
    for (const auto& [key, text] :
         std::vector<std::pair<const char*, const char*>>{{"TIME_DATE", "@YY-@MM-@DD"},
                                                          {"TIME_LITE", "@MM/@DD @HH:@mm"},
                                                          {"TIME_FULL", "@YY/@MM/@DD @HH:@mm"},
                                                          {"TIME_DD", "@DDd"},
                                                          {"TIME_HH", "@HHh"},
                                                          {"TIME_MM", "@MMm"},
                                                          {"TIME_SS", "@SSs"},
                                                          {"UI_TIME_1", "@DAY+@HOUR"},
                                                          {"UI_TIME_7", "@MIN:@SEC"},
                                                          {"UI_TIME_8", "@SEC"},
                                                          {"LABEL_LAST_LOGIN", "<@TIME>"},
                                                          {"LABEL_LAST_LOGIN_DAY", "@NUM days"},
                                                          {"LABEL_LAST_LOGIN_MINUTE", "@NUM minutes"},
                                                          {"JOIN_COMMA", "、"},
                                                          {"JOIN_AND", "と"},
                                                          {"JOIN_OR", "か"},
                                                          {"NUM_2", "二"},
                                                          {"NUM_10", "十"},
                                                          {"NUM_5", "五"},
                                                          {"ELEMENT_2", "火"}})
      table.texts[key] = {text};
    engine::Localization::SetTable(table);
  }
  // Engine time was handed the address of `clock`, so the globals are reset while that member is
  // still alive.
  ~TimeTest() override { engine::ResetGlobals(); }

  engine::ManualClock clock;
};

// Time 0 means unset, whatever the second argument is. Compared with a set time, all four
// operators answer true in both directions, so timestamps that may be unset have no proper order
// and must not be sorted by it.
TEST_F(TimeTest, AnUnsetTimeMatchesEveryTime) {
  Timestamp unset(0, 9), late(100);
  for (auto [a, b] : {std::pair(unset, late), std::pair(late, unset)})
    EXPECT_TRUE(a < b && a > b && a <= b && a >= b);
  EXPECT_FALSE(late < late || late > late);
  // Adding to an unset time leaves it unset, but the difference of two timestamps is plain
  // arithmetic: 0 - 100 = -100.
  EXPECT_EQ((unset + 5).time, 0);
  EXPECT_EQ((late - 30).time, 70);
  EXPECT_EQ(unset - late, -100);
}

TEST_F(TimeTest, TheClockStandsStillWithinAFrame) {
  EXPECT_EQ(ServerTime::UnixTimestampNow().time, Midnight);
  // The new server time shows only from the next frame on, so all code within one frame sees the
  // same moment. After Advance it is the 50 seconds of the update plus 3 of the clock, 53.
  ServerTime::UpdateServerTime(Midnight + 50);
  EXPECT_EQ(ServerTime::UnixTimestampNow().time, Midnight);
  clock.seconds += 3;
  engine::Time::Advance();
  EXPECT_EQ(ServerTime::UnixTimestampNow().time, Midnight + 53);
}

TEST_F(TimeTest, Texts) {
  Timestamp now = ServerTime::UnixTimestampNow();
  // Months and days are not padded here, while hours and minutes have two digits. 15:00 in
  // Greenwich plus nine hours is 00:00 of the next day, hence February 1st.
  EXPECT_EQ(now.ToStringDate(), "2024-2-1");
  EXPECT_EQ(now.ToStringLite(), "2/1 00:00");
  EXPECT_EQ((now + 32700).ToStringFull(), "2024/2/1 09:05");
  // At most the largest unit and the one right below it are shown, the latter only if it is not
  // zero. 90061 is 1 day, 1 hour, 1 minute and 1 second and gives "1d1h"; 86459 is 1 day and 59
  // seconds and gives "1d", since there is no full hour.
  for (auto [seconds, text] : {std::pair(90061, "1d1h"),
                               {86459, "1d"},
                               {86400, "1d"},
                               {3661, "1h1m"},
                               {3659, "1h"},
                               {61, "1m1s"},
                               {59, "59s"},
                               {0, "0s"}}) {
    EXPECT_EQ(Timestamp(seconds).ToTimeString(), text);
    EXPECT_EQ((now + seconds).ToRemainTimeString(), text);
  }
  // An unset time gives "--", and one that has passed gives empty text.
  EXPECT_EQ(Timestamp().ToRemainTimeString(), "--");
  EXPECT_EQ((now - 30).ToRemainTimeString(), "");
  // Minutes do not roll over into hours: 3725 = 62 × 60 + 5.
  EXPECT_EQ((now + 3725).ToRemainTimeStringNumerical(), "62:05");
  // Whole days only: 200000 / 86400 is about 2.3.
  EXPECT_EQ((now + 200000).ToRemainDayString(), "2");
  EXPECT_EQ(Common::TimeString::Since(now - 25 * 3600), "<1 days>");
  EXPECT_EQ(Common::TimeString::Since(now - 59 * 60), "<59 minutes>");
  // The flag chooses between the two forms: 90000 seconds are 25 hours, thus 1 day and 1 hour,
  // while 125 seconds are 2 minutes and 5 seconds, without padding.
  EXPECT_EQ(Common::TimeString::Remain(now + 90000, true), "1+1");
  EXPECT_EQ(Common::TimeString::Remain(now + 125, false), "2:5");
  EXPECT_EQ(Common::TimeString::Remain(now, false), "");
  EXPECT_EQ(UnixTime::ConvYYYYMMDD_HHMMSS(Midnight + 65), "2024/02/01 00:01:05");
  // One second before midnight in Japan still belongs to January 31st.
  EXPECT_EQ(UnixTime::ConvYYYYMMDD(Midnight - 1), "2024年01月31日");
  EXPECT_EQ(UnixTime::FromDateTime(UnixTime::FromUnixTime(Midnight)), Midnight);
}

TEST_F(TimeTest, Events) {
  Timestamp now = ServerTime::UnixTimestampNow();
  EventInterval event({}, now, now, now + 10);
  EXPECT_FALSE(event.IsStarted());  // only after that moment
  // At the very moment of the limit an event counts as available and as closed at once.
  EXPECT_TRUE(event.CanDisplay() && event.IsAvailable() && event.CanClaimReward() && event.IsClosed());
  // An end at midnight is shown as the last minute of the day before, not as 2/1 00:00.
  EXPECT_EQ(event.GetEventEndDisplayTimeString(), "1/31 23:59");
  EventInterval over(now - 20, now - 10);
  EXPECT_FALSE(over.CanDisplay() || over.IsAvailable() || over.CanClaimReward());
  EventInterval endless({}, {});
  EXPECT_TRUE(endless.IsNoLimit() && endless.IsStarted() && endless.IsAvailable() && !endless.IsClosed());
  EXPECT_EQ(endless.GetClaimEndDisplayTimeString(), "--");
}

using LocaleTest = TimeTest;

TEST_F(LocaleTest, FillsPlaceholdersOneAfterTheOther) {
  // Pairs are applied in turn to the text so far: "@A" becomes "@B", which the next pair turns
  // into 1.5. A value that looks like a later placeholder is therefore replaced too. Text that is
  // no key serves as the pattern itself.
  EXPECT_EQ(Locale::Get("no @A text", "@A", "@B", "@B", Long(1.5f)), "no 1.5 text");
  // A placeholder without a value gives the key back, not its text.
  EXPECT_EQ(Locale::Get("TIME_DD", "@DD"), "TIME_DD");
  EXPECT_EQ(Locale::Get("TIME_DD", CV::MHashtable<std::string>{{"@DD", "7"}}), "7d");
  EXPECT_EQ(Locale::Get("TIME_DD", CV::MHashtable<std::string>()), "@DDd");
}

TEST_F(LocaleTest, Words) {
  using Tokens = std::vector<std::string>;
  EXPECT_EQ(Locale::AndJoin({}), "");
  EXPECT_EQ(Locale::OrJoin(Tokens{"a", "b"}), "aかb");
  // The comma joins all but the last two words, which get the "and".
  EXPECT_EQ(Locale::AndJoin(Tokens{"a", "b", "c"}), "a、bとc");
  // Words are put together from those for 2, 5 and 10: 15 is ten-five, 20 two-ten, 52
  // five-ten-two. 100 is beyond that scheme.
  for (auto [number, text] :
       {std::pair(10, "十"), {15, "十五"}, {20, "二十"}, {52, "五十二"}, {100, "Unknown"}})
    EXPECT_EQ(Locale::GetWord(number), text);
  EXPECT_EQ(Locale::GetWord(Game::Element::Fire), "火");
  EXPECT_EQ(Locale::GetWord(Game::PvpClass::C1), "1");
  // Only the full-width mark counts, not the ASCII one.
  EXPECT_TRUE(Locale::IsEndPunctuationMark(U'！'));
  EXPECT_FALSE(Locale::IsEndPunctuationMark(U'!'));
}

}  // namespace
