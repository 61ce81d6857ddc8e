/*
 * Checks where an app link's query leads, and how received links wait until they are run.
 * Destination writes a state and its options as one line, so that a table of queries can be
 * compared as text. The second test feeds links to the handler and follows them through a
 * listener, the result of running them and the list of redeem codes.
 */
#include <gtest/gtest.h>

#include "app/AppLinkHandler.h"
#include "support/ScreenDrive.h"

namespace {

// "MainMapState MODE=BRED StoryID=12"
std::string Destination(const std::string& query) {
  // The value() throws on a link that can't be parsed, so "nowhere" stands for a link that was
  // parsed but has no destination.
  auto to = AppLinkHandler::DestinationOf(AppLinkHandler::ParseAppLinkItem("internal://?" + query).value());
  if (!to) return "nowhere";
  std::string text = EnumName(to->state);
  for (const auto& [key, value] : to->options.customProperties) {
    text += " " + *key.Get<std::string>() + "=";
    text += value.Is<std::string>() ? *value.Get<std::string>()
            : value.Is<bool>()      ? std::to_string(*value.Get<bool>())
                                    : std::to_string(value.Or(0));
  }
  return text;
}

TEST(AppLink, NamesAStateAndItsOptions) {
  ScreenDrive drive({.draws = false});
  // Room 0042 stays text and keeps its zeros, an extra that is no number is dropped, a mission
  // group needs both of its numbers, and the "view" inside "preview" doesn't count.
  for (auto [query, to] : {std::pair("view=3&extra=12", "MainMapState MODE=BRED StoryID=12"),
                           {"view=3&extra=x", "MainMapState MODE=BRED"},
                           {"extra=0042&view=2", "AdventureMainState MODE=MP RoomId=0042"},
                           {"view=4&extra=2", "AdventureMainState IS_EVENT=1"},
                           {"view=5&extra=1,7", "MainMapState MODE=MISSION GROUPTYPE=1 GROUPID=7"},
                           {"view=5&extra=1", "MainMapState MODE=MISSION"},
                           {"view=6", "ShopMainState MODE=GACHA MachineID=-1"},
                           {"preview=8&view=6", "ShopMainState MODE=COINSHOP"},
                           {"view=9", "nowhere"},
                           {"view=one", "nowhere"}})
    EXPECT_EQ(Destination(query), to) << query;
  EXPECT_FALSE(AppLinkHandler::ParseAppLinkItem("?view=3&a://b"));
}

TEST(AppLink, TheLastOneWaitsUntilItIsRunOrHasExpired) {
  ScreenDrive drive({.draws = false});
  struct Counter final : engine::Owner, IAppLinkListener {
    void OnReceiveAppLinkData() override { ++count; }
    int count = 0;
  } heard;
  AppLinkHandler& links = *AppLinkHandler::GetInstance();
  links.AddAppLinkListener(&heard);
  for (auto [end, runs] : {std::pair("&endtime=0", true),
                           {"&endtime=2000000000", true},
                           {"", false},
                           {"&endtime=soon", false}}) {
    // This one expired in 1970 and is replaced by the next. The redeem code and the text that is
    // no link leave the waiting one in place.
    links.OnReceiveAppLinkInternally("a://?view=1&endtime=5");
    links.OnReceiveAppLinkInternally(std::string("a://?view=1") + end);
    links.OnReceiveAppLinkInternally("a://?redeem=GIFT");
    links.OnReceiveAppLinkInternally("no link");
    EXPECT_EQ(links.ExecuteAppLinkAction(), runs) << end;
    EXPECT_FALSE(links.IsThereAnyActionReceived());
  }
  // Four rounds of four calls: the listener hears of "no link" too. The same code is kept once per
  // round, without merging.
  EXPECT_EQ(heard.count, 16);
  EXPECT_EQ(links.GetRedeemCodeList().size(), 4u);
}

}  // namespace
