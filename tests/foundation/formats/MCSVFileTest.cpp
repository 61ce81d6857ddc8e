/*
 * Checks tables of text cells in three forms: CSV text, a compact byte form and an encrypted form
 * of those bytes. CSV text goes through LoadStream, which accepts what it can; the byte and
 * encrypted loaders return nothing when the input is cut short, too long or otherwise wrong. Cells
 * are read by row and column, with a default for missing or empty ones. The digests and the key
 * made from a table's name are checked at the end.
 */
#include <gmock/gmock.h>

#include "foundation/formats/Encryption.h"
#include "foundation/formats/MCSVFile.h"

namespace {

using CV::MCSVFile;
using namespace std::string_literals;
using testing::ElementsAre;
using Rows = std::vector<std::vector<std::string>>;

// Rows may differ in length, so the columns are counted for each row.
Rows CellsOf(const MCSVFile& table) {
  Rows rows(static_cast<size_t>(table.NumRow()));
  for (int row = 0; row < table.NumRow(); ++row)
    for (int col = 0; col < table.NumColOfRow(row); ++col)
      rows[static_cast<size_t>(row)].emplace_back(table._GetData(row, col));
  return rows;
}

// A final line break opens no new row, but an empty line in between gives a row with one empty
// cell. Quotes inside a cell stay in the text and still protect commas. A quote that is never
// closed is kept, and the rest of the text belongs to its cell. Among the escapes, \t becomes four
// spaces, \r a line break, and unknown ones vanish. With skipComma a whole line is one cell.
TEST(MCSVFile, ReadsCsvText) {
  struct {
    const char* text;
    Rows rows;
    bool skipComma = false;
  } cases[] = {
      {"", {}},
      {"a,b\nc", {{"a", "b"}, {"c"}}},
      {"a,b\r\nc\r\n", {{"a", "b"}, {"c"}}},
      {"a\n\n", {{"a"}, {""}}},
      {"a,", {{"a", ""}}},
      {",\n", {{"", ""}}},
      {R"("1, 2
3 ""4""",5)",
       {{"1, 2\n3 \"4\"", "5"}}},
      {R"(a"b,c"d,e)", {{"a\"b,c\"d", "e"}}},
      {R"("open, to the end
)",
       {{"\"open, to the end\n"}}},
      {R"(\t|\r|\x|\\|\"|\0)", {{"    |\n||\\|\"|\0"s}}},
      {R"("")", {{""}}},
      {"a,b,c\nd", {{"a,b,c"}, {"d"}}, true},
      {"end\\", {{"end"}}},
  };
  for (const auto& [text, rows, skipComma] : cases)
    EXPECT_EQ(CellsOf(MCSVFile::LoadStream(text, skipComma)), rows) << text;
}

TEST(MCSVFile, ReadsCellsAsValues) {
  // An unknown escape drops the whole character after the backslash, not just its first byte.
  EXPECT_EQ(MCSVFile::LoadStream("あ\\いう").GetString(0, 0), "あう");
  MCSVFile table = MCSVFile::LoadStream("id,Y\n7,2.5\n,x");
  EXPECT_EQ(table.GetInt(1, 0), 7);
  EXPECT_EQ(table.GetFloat(1, 1), 2.5f);
  EXPECT_TRUE(table.GetBool(0, 1));
  // An empty cell and a missing row both give the default, but text that isn't a number throws, as
  // the x in row 2 does.
  EXPECT_EQ(table.GetInt(2, 0, -1), -1);
  EXPECT_EQ(table.GetInt(5, 0, -1), -1);
  EXPECT_EQ(table.GetString(0, 9, "none"), "none");
  EXPECT_THROW(table.GetInt(2, 1), std::invalid_argument);
  // The argument is the first row to read; the result is the first column from there down.
  EXPECT_THAT(table.ToStringArray(1), ElementsAre("7", ""));
}

TEST(MCSVFile, WritesWhatItReads) {
  Rows rows = {{"a", "b,c"}, {}, {"say \"hi\"", "two\nlines", ""}};
  // The suffix s keeps the zero bytes, at which a plain C string would end.
  std::string bytes = "\3\0\0\0\2\0\0\0\1a\3b,c\0\0\0\0\3\0\0\0\10say \"hi\"\11two\nlines\0"s;
  std::optional<MCSVFile> table = MCSVFile::LoadByteArray(bytes);
  ASSERT_TRUE(table);
  EXPECT_EQ(CellsOf(*table), rows);
  EXPECT_EQ(table->ToByteArray(), bytes);
  EXPECT_EQ(table->ToCsvFormatString(), "a,\"b,c\"\n\n\"say \"\"hi\"\"\",\"two\nlines\",");
  // Every shorter piece must be refused, down to the empty one. So an empty table, which is
  // written as no bytes, can't be read back this way.
  for (size_t length = 0; length < bytes.size(); ++length)
    EXPECT_FALSE(MCSVFile::LoadByteArray(bytes.substr(0, length))) << length;
  EXPECT_FALSE(MCSVFile::LoadByteArray("\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff"));
  EXPECT_EQ(MCSVFile().ToByteArray(), "");
}

// The key comes from the end of the name, so a table encrypted for CardExp also opens as BaseExp,
// but not as BaseSkill.
TEST(MCSVFile, AnEncryptedTableBelongsToItsName) {
  std::string bytes = MCSVFile::LoadStream("KEY,JA\nLABEL_OK,決定").ToByteArray();
  std::string text = "!" + Encryption::encrypt(bytes, Encryption::CSV::GetEncryptKey("Tables/CardExp"));
  std::optional<MCSVFile> table = MCSVFile::LoadEncryptedStream(text, "BaseExp");
  ASSERT_TRUE(table);
  EXPECT_EQ(table->GetString(1, 1), "決定");
  for (const std::string& bad : {text.substr(0, 21), text + "!", std::string("!")})
    EXPECT_FALSE(MCSVFile::LoadEncryptedStream(bad, "BaseExp")) << bad;
  EXPECT_FALSE(MCSVFile::LoadEncryptedStream(text, "BaseSkill"));
}

TEST(Encryption, Digests) {
  EXPECT_EQ(Encryption::MD5(""), "d41d8cd98f00b204e9800998ecf8427e");
  // The last three bytes are taken in reverse, so cba is hashed as abc. A length beyond the data
  // means all of it.
  EXPECT_EQ(Encryption::MD5ByteCheck("xyzcba", 3), Encryption::MD5("abc"));
  EXPECT_EQ(Encryption::MD5ByteCheck("cba", 100), "900150983cd24fb0d6963f7d28e17f72");
  // The last three characters of the name, counted as characters and not as bytes.
  EXPECT_EQ(Encryption::CSV::GetEncryptKey("表の名前"), "の名前");
}

}  // namespace
