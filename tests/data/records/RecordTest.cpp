/*
 * Checks that Record reads separated text into typed variables in call order, and that
 * MergeRecords brings a held list into line with a reply.
 */
#include "data/Model.h"
#include "data/records/RecordList.h"

using testing::ElementsAre;

namespace {

struct Entry {
  static std::shared_ptr<Entry> FromJson(std::string_view json, char separator = '|') {
    auto entry = std::make_shared<Entry>();
    entry->Read(json, separator);
    return entry;
  }
  void UpdateBasic(std::string_view json) { Read(json, '|'); }
  void Read(std::string_view json, char separator) { Record(json, separator, 2)(id, value); }
  int32_t id = 0, value = 0;
};

TEST(Record, ReadsFieldsInTheirOrder) {
  int32_t number = 0, missing = 7, empty = 8;
  std::string text;
  std::vector<float> list;
  std::shared_ptr<Entry> inner;
  std::vector<std::vector<int32_t>> deep;
  // Separators nest: | splits the fields, a comma the items of a field and # the items within
  // those. The empty second field leaves 8 alone, and both the empty last field and the eighth,
  // which doesn't exist, leave 7.
  Record("5||a b|1.5,2|3,4|1#2,,3|")(number, empty, text, list, inner, deep, missing, missing);
  EXPECT_EQ(number, 5);
  EXPECT_EQ(empty, 8);
  EXPECT_EQ(missing, 7);
  EXPECT_EQ(text, "a b");
  EXPECT_THAT(list, ElementsAre(1.5f, 2));
  EXPECT_EQ(inner->value, 4);
  EXPECT_THAT(deep, ElementsAre(ElementsAre(1, 2), ElementsAre(), ElementsAre(3)));
  EXPECT_THROW(Record("1|x")(number, number), std::invalid_argument);
  // Two fields where at least three are asked for: the constructor itself throws.
  EXPECT_THROW(Record("1|2", 3), std::invalid_argument);
}

TEST(Record, MergesWhatAReplyLists) {
  std::vector<std::shared_ptr<Entry>> held = {Entry::FromJson("1|10"), Entry::FromJson("2|20")};
  auto first = held[0];
  auto merge = [&](const std::vector<std::string>& records, bool keepOthers) {
    MergeRecords(&held, records, "test", keepOthers, &Entry::UpdateBasic);
    std::string text;
    for (const auto& entry : held)
      text += std::to_string(entry->id) + "=" + std::to_string(entry->value) + " ";
    return text;
  };
  // Entry 1 is updated in place, 3 is appended and the blank record is skipped.
  EXPECT_EQ(merge({"3|30", "", "1|11"}, true), "1=11 2=20 3=30 ");
  EXPECT_EQ(held[0], first);
  EXPECT_EQ(merge({"4|bad", "1|12"}, false), "1=12 2=20 3=30 ") << "a damaged list removes nothing";
  EXPECT_EQ(merge({"3|31"}, false), "3=31 ");
  // With keepOthers false an empty list removes everything.
  EXPECT_EQ(merge({}, false), "");
}

}  // namespace
