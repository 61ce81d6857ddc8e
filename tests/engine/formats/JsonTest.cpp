/*
 * Reads JSON into records whose members are listed with DESCRIBE, and writes pairs of texts back
 * out. Good texts show what gets filled in; broken or mistyped ones must give an error and leave
 * the record alone.
 */
#include <gtest/gtest.h>

#include "engine/formats/Json.h"

using namespace engine;

namespace {

struct Details {
  static const ClassInfo& Class();
  int code = 0;
  std::optional<std::string> text;
};
struct Reply {
  static const ClassInfo& Class();
  Details details;
  std::optional<std::vector<std::string>> names;
  std::vector<Details> list;
  uint32_t id = 0;
};
DESCRIBE(Details, NoBase, {"code", &Details::code}, {"text", &Details::text})
DESCRIBE(Reply, NoBase, {"details", &Reply::details}, {"names", &Reply::names}, {"list", &Reply::list},
         {"id", &Reply::id})

TEST(Json, TellsAbsentFromEmptyAndPassesUnknownMembersOver) {
  Reply reply;
  // Null is accepted even for details, which is no optional; the id is the largest 32-bit value
  // and wouldn't fit an int.
  ASSERT_TRUE(ReadJson(
      R"({"unknown": {"a": [1, {"b": "c"}]}, "names": [], "list": [{"code": 7, "text": ""}, {"text": null}],
                           "id": 4294967295, "details": null})",
      &reply));
  EXPECT_TRUE(reply.names && reply.names->empty());
  ASSERT_EQ(reply.list.size(), 2u);
  EXPECT_EQ(reply.list[0].code, 7);
  EXPECT_TRUE(reply.list[0].text && reply.list[0].text->empty());
  EXPECT_FALSE(reply.list[1].text);
  EXPECT_EQ(reply.id, 4294967295u);
}

TEST(Json, RefusesBrokenTextsAndOtherTypesAndKeepsTheRecord) {
  // All brackets are closed and the member is unknown, so only the depth can be the reason to
  // refuse it.
  const std::string deep = R"({"other": )" + std::string(1000, '[') + std::string(1000, ']') + "}";
  for (const std::string& text :
       std::vector<std::string>{"", "{", "[]", R"({"id": "1"})", R"({"id": -1})", R"({"names": [1]})",
                                R"({"details": []})", R"({"id": 1} x)", R"({"id": 1.5})", deep}) {
    Reply reply;
    // One of the texts sets id to 1 and fails only after it, so the record must not change before
    // the whole text is accepted.
    reply.id = 5;
    std::string error;
    EXPECT_FALSE(ReadJson(text, &reply, &error)) << text;
    EXPECT_FALSE(error.empty()) << text;
    EXPECT_EQ(reply.id, 5u);
  }
}

TEST(Json, WritesTextsInTheirOrder) {
  // b stays before a; quote and line break are escaped, é isn't.
  EXPECT_EQ(WriteJson({{"b", "1"}, {"a", "\"é\n"}}), R"({"b":"1","a":"\"é\n"})");
}

}  // namespace
