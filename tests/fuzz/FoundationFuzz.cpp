/*
 * Runs fuzz bytes through the table, preference and text parsers. Some results are written out and
 * read again, and a different count or value traps. Try swallows std::invalid_argument, the way to
 * refuse input, and lets other exceptions escape.
 */
#include <stdexcept>

#include "foundation/formats/MCSVFile.h"
#include "foundation/storage/PrefsTable.h"
#include "foundation/text/MParser.h"
#include "fuzz/Fuzz.h"

namespace {

NAMED_ENUM(Fruit, Apple, Pear);

template <class Read>
void Try(Read read) {
  try {
    read();
  } catch (const std::invalid_argument&) {
  }
}

FUZZ(Table) {
  for (const auto& table :
       {CV::MCSVFile::LoadEncryptedStream(bytes, "Fuzz"), CV::MCSVFile::LoadByteArray(bytes)}) {
    if (!table) continue;
    // With 2 rows this visits -1 to 2, so cells just outside the table are asked for as well.
    for (int row = -1; row <= table->NumRow(); ++row)
      for (int column = -1; column <= table->NumColOfRow(row); ++column)
        Try([&] { table->GetInt(row, column); });
    table->ToCsvFormatString();
    auto copy = CV::MCSVFile::LoadByteArray(table->ToByteArray());
    if (copy && copy->NumRow() != table->NumRow()) __builtin_trap();
  }
}

FUZZ(Preferences) {
  CV::PrefsTable table = CV::PrefsTable::FromText(bytes);
  // Only the number of entries is compared, not their contents.
  if (CV::PrefsTable::FromText(table.ToText()).size() != table.size()) __builtin_trap();
  if (auto read = CV::PrefsTable::FromBytes(bytes)) read->ToBytes();
}

FUZZ(TextParser) {
  Try([&] { MParser::ToUInt(bytes); });
  Try([&] { MParser::ToBool(bytes); });
  Try([&] { MParser::ToEnum<Fruit>(bytes); });
  Try([&] { MParser::ToIntArray(bytes, ','); });
  Try([&] { MParser::ToFloatArray(bytes, '|'); });
  Try([&] {
    for (Long number : MParser::ToLongArray(bytes, ','))
      if (Long(number.ToString()) != number) __builtin_trap();
  });
  MParser::ToHashtable(bytes);
}

}  // namespace
