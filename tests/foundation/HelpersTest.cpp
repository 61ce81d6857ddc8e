/*
 * Checks the small helpers under the game: pooled messages, identifiers, versions, text filters,
 * enumerations, the registry of records, byte and Base64 conversion, addresses and attribution
 * events. Each test calls the helpers directly and compares exact results, including those for odd
 * input. Several helpers keep state for the whole program, such as the pool, the server time and
 * the registry, so the fixture resets the globals after each test.
 */
#include <gmock/gmock.h>

#include "battle/EnumExtenstion.h"
#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "foundation/containers/InfoController.h"
#include "foundation/formats/Encoding.h"
#include "foundation/numbers/Pivot.h"
#include "foundation/system/TallyhookWrapper.h"
#include "foundation/text/Message.h"
#include "foundation/text/Separator.h"
#include "foundation/text/Utils.h"
#include "foundation/time/ServerTime.h"

namespace {

using Common::Message;
using Common::Text;
using Common::Utils;
using testing::ElementsAre;
using testing::MatchesRegex;

struct HelpersTest : testing::Test {
  ~HelpersTest() override { engine::ResetGlobals(); }
};

TEST_F(HelpersTest, AReusedMessageIsEmpty) {
  std::shared_ptr<Message> messages[3];
  for (auto& message : messages) message = Message::Get(false);
  messages[0]->code = 5;
  messages[0]->title = "old";
  for (auto& message : messages) Message::Return(message);
  // Message 1 goes back twice. The three then come out as 0, 2 and 1, and a further Get still
  // gives a message.
  Message::Return(messages[1]);
  std::shared_ptr<Message> again = Message::Get(true);
  EXPECT_EQ(again, messages[0]);
  // The old code and title are gone, and isClient follows the argument of Get.
  EXPECT_TRUE(again->isClient && again->code == 0 && again->title.empty());
  EXPECT_EQ(Message::Get(false), messages[2]);
  EXPECT_EQ(Message::Get(false), messages[1]);
  EXPECT_NE(Message::Get(false), nullptr);
}

TEST_F(HelpersTest, Identifiers) {
  // A clock that the test controls, so the server time stays at the second set below and can be
  // looked for in the text.
  engine::ManualClock clock;
  engine::Time::SetClock(&clock);
  Common::ServerTime::UpdateServerTime(1'700'000'123);
  // The seconds are filled up with zeros to twelve digits.
  EXPECT_THAT(Utils::GenPString(), MatchesRegex("[A-Za-z0-9/]+001700000123[0-9]+"));
  EXPECT_EQ(Utils::GenPString().size(), 43u);
  EXPECT_NE(Utils::GetUuidString(), Utils::GetUuidString());
  // The letters I, O, Q, S and Z do not occur. Two hundred letters make it likely that a wrong one
  // would show up.
  EXPECT_THAT(Utils::GenerateCode(200), MatchesRegex("[A-HJ-NPRT-Y]+"));
  EXPECT_EQ(Utils::GenerateCode(-1), "");
}

TEST_F(HelpersTest, VersionsAreNumbers) {
  // Versions are compared as decimal numbers, not part by part: 1.10 is 1.1 and so smaller than
  // 1.2, which gives 1. What follows a second point does not count, so 1.0.1 equals 1.0.
  for (auto [a, b, order] :
       {std::tuple("1.2", "1.10", 1), {"1.0", "1", 0}, {"0.9", "1", -1}, {"1.0.1", "1.0", 0}})
    EXPECT_EQ(Utils::VersionCompareTo(a, b), order) << a << " " << b;
}

TEST_F(HelpersTest, CleansWhatPlayersType) {
  // Only a closed tag goes; "<e" without its end stays.
  EXPECT_EQ(Text::RegexReplaceHTML("a<b>c</b>d <e"), "acd <e");
  // A lone > stays, while "<<x>" goes as one tag and leaves the spaces on both sides of it.
  EXPECT_EQ(Text::RegexReplaceHTML("1 > 0 <<x> 2"), "1 > 0  2");
  // The star stays, but line break, tab, emoji, combining accent and joiner go. The stray byte is
  // not valid UTF-8 and becomes U+FFFD.
  EXPECT_EQ(Text::RegexReplaceEmoji("名前 ★1!\n\t😀e\u0301\u200d\x80"), "名前 ★1!e\uFFFD");
}

TEST_F(HelpersTest, Enumerations) {
  using namespace GP;
  using Enums = GPExtension::EnumExtenstion;
  EXPECT_TRUE(Enums::Contains(CheckTakeDmgType::NormAndSpecialAtk, TakeDmgType::Retribute));
  EXPECT_FALSE(Enums::Contains(CheckTakeDmgType::SpecialAtk, TakeDmgType::Norm));
  EXPECT_FALSE(Enums::Contains(CheckTakeDmgType::NormAndSpecialAtk, TakeDmgType::DmgSelf));
  EXPECT_TRUE(Enums::Contains(CheckTakeDmgType::Any, TakeDmgType::Status));
  EXPECT_TRUE(Enums::Compare(CompareMethod::LargerEqual, Long(2), Long(2)));
  // An unknown way to compare gives false, and an unknown way to calculate gives back the first
  // operand, here 2.
  EXPECT_FALSE(Enums::Compare(CompareMethod(9), 1, 1));
  EXPECT_EQ(Enums::Calculate(CalculateMethod::MulTo, 2, 1.5f), 3);
  EXPECT_EQ(Enums::Calculate(CalculateMethod(9), 2, 5), 2);
  using CV::EnumExtenstion;
  using CV::Pivot;
  // Right and top are 1, left and bottom are -1, and the middle is 0.
  EXPECT_EQ(EnumExtenstion::GetHorizontal(Pivot::ScreenTopRight), 1);
  EXPECT_EQ(EnumExtenstion::GetVertical(Pivot::ScreenTopRight), 1);
  EXPECT_EQ(EnumExtenstion::GetHorizontal(Pivot::ChildrenBottomLeft), -1);
  EXPECT_EQ(EnumExtenstion::GetVertical(Pivot::ChildrenLeft), 0);
  EXPECT_FALSE(EnumExtenstion::IsPivotToScreen(Pivot::Vector3Zero));
  std::string separators;
  // Next is also called for the fourth separator before the loop ends, but its result is not used.
  for (char c = Common::Separator::First; separators.size() < 4; c = Common::Separator::Next(c))
    separators += c;
  EXPECT_EQ(separators, "|,# ");
}

// A record as InfoController needs it: id() is the key, orderFlag() the value to sort by.
struct Gem {
  int32_t number;
  int64_t order;
  int32_t id() const { return number; }
  int64_t orderFlag() const { return order; }
};
class GemController : public InfoController<GemController, Gem> {};

TEST_F(HelpersTest, ARegistryKeepsRecordsById) {
  GemController* gems = GemController::GetInstance();
  // The extreme orders would overflow if the sort compared them by subtraction.
  for (Gem gem : {Gem{3, 30}, Gem{1, INT64_MIN}, Gem{2, INT64_MAX}})
    gems->AddInfo(std::make_shared<Gem>(gem));
  // The id 1 is taken, so the new record is refused and the list stays as it was.
  EXPECT_THROW(gems->AddInfo(std::make_shared<Gem>(Gem{1, 0})), std::invalid_argument);
  auto Ids = [&] {
    std::vector<int> ids;
    for (const auto& gem : gems->GetInfoList()) ids.push_back(gem->id());
    return ids;
  };
  EXPECT_THAT(Ids(), ElementsAre(3, 1, 2));
  gems->SortInfos();
  EXPECT_THAT(Ids(), ElementsAre(1, 3, 2));
  EXPECT_EQ(gems->GetInfo(2)->order, INT64_MAX);
  EXPECT_FALSE(gems->GetInfo(9));
}

TEST_F(HelpersTest, NumbersAsBytes) {
  uint8_t a = 0, b = 0, c = 0, d = 0;
  // The low byte comes first: 300 is 44 + 1 * 256.
  ByteConverter::ToBytePositveOnly(300, a, b);
  EXPECT_EQ(ByteConverter::ToIntPositiveOnly(a, b, 0, 0), 300);
  EXPECT_EQ(ByteConverter::ToIntPositiveOnly(255, 255, 255, 255), -1);
  // The top bit of the last byte stays clear, so -1 does not survive: it becomes 127 in one byte
  // and 255, 127 in two. The unsigned version below uses all 32 bits.
  ByteConverter::ToByte(-1, a);
  EXPECT_EQ(a, 127);
  ByteConverter::ToByte(-1, a, b);
  EXPECT_THAT((std::array{a, b}), ElementsAre(255, 127));
  ByteConverter::ToByte(0x12345678u, a, b, c, d);
  EXPECT_EQ(ByteConverter::ToUInt(a, b, c, d), 0x12345678u);
}

TEST_F(HelpersTest, RecordsAsText) {
  CV::Timestamp time(7, 9);
  std::string text = Common::Data::SerializeToBase64String(time);
  EXPECT_EQ(Common::Data::DeserializeFromBase64String<CV::Timestamp>(text).timeZone, 9);
  // "AAAA" is valid Base64, but its three bytes are no record; "*" is not even Base64. Both end in
  // the same exception.
  for (const char* bad : {"", "AAAA", "*"})
    EXPECT_THROW(Common::Data::DeserializeFromBase64String<CV::Timestamp>(bad), std::invalid_argument) << bad;
}

TEST_F(HelpersTest, Addresses) {
  CV::MUri uri;
  uri.scheme = "whatsapp";
  uri.host = "send";
  EXPECT_EQ(uri.ToEncodedUrl(), "whatsapp://send?");
  uri.AddQuery("text", "old");
  uri.AddQuery("a&b", "1");
  // A key that is there already gets the new value and keeps its place before "a&b".
  uri.AddQuery("text", "good luck");
  EXPECT_EQ(uri.ToEncodedUrl(), "whatsapp://send?text=good%20luck&a%26b=1");
  uri.RemoveQuery("text");
  uri.RemoveQuery("a&b");
  // A query without a value is written without "=". Its slash is encoded, while the one in the
  // path stays.
  uri.AddQuery("あ/");
  uri.path = "R/私 msg";
  uri.port = 8080;
  EXPECT_EQ(uri.ToEncodedUrl(), "whatsapp://send:8080/R/%E7%A7%81%20msg?%E3%81%82%2F");
  // ToString leaves the path readable but shows the query encoded.
  EXPECT_EQ(uri.ToString(), "[MUri] whatsapp://send:8080/R/私 msg?%E3%81%82%2F");
}

TEST_F(HelpersTest, AttributionEventsNeedAStart) {
  std::vector<std::string> lines;
  engine::Log::Subscribe([&](const engine::Log::Line& line) { lines.push_back(line.text); });
  // Before Init an event is dropped and not kept for later. The second Init does nothing, so just
  // one start is logged.
  TallyhookWrapper::TrackEvent("af_draw", "1");
  TallyhookWrapper::Init("game", "key", false);
  TallyhookWrapper::Init("game", "key", false);
  TallyhookWrapper::TrackEvent("af_draw", "2");
  EXPECT_THAT(lines, ElementsAre("attribution: start game", "attribution: af_draw af_quantity=2"));
}

}  // namespace
