#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/MParser.h"

namespace CV {

// A table of text cells, read from CSV text, from bytes or from an encrypted text that begins with "!". There
// are no headers: every line is a row, and rows may differ in length. The loaders give none for a missing or
// damaged table, the latter with a line in the log.
class MCSVFile {
 public:
  // CSV text. With `skipComma` every line is one cell.
  static MCSVFile LoadStream(std::string_view dataStream, bool skipComma = false);
  // By name: a file on the device comes before the one built into the game.
  static std::optional<MCSVFile> LoadFile(const std::string& filepath, bool skipComma = false);
  static std::optional<MCSVFile> LoadResource(const std::string& resourcesPath, bool skipComma = false);
  // CSV or encrypted text; `path` is the name under which the table was encrypted.
  static std::optional<MCSVFile> LoadEncryptedStream(std::string_view stream, std::string_view path,
                                                     bool skipComma = false);
  static std::optional<MCSVFile> LoadByteArray(std::string_view stream);
  static std::string CSVPath();

  int32_t NumRow() const { return static_cast<int32_t>(_rows.size()); }
  int32_t NumColOfRow(int32_t rowIndex) const;
  std::string_view _GetData(int32_t row, int32_t col) const;

  // A missing or empty cell gives the default; one that can't be read throws as `MParser` does.
  std::string GetString(int32_t row, int32_t col, std::string_view defaultValue = {}) const {
    return MParser::ToString(_GetData(row, col), defaultValue);
  }
  uint32_t GetUInt(int32_t row, int32_t col, uint32_t defaultValue = 0) const {
    return MParser::ToUInt(_GetData(row, col), defaultValue);
  }
  int32_t GetInt(int32_t row, int32_t col, int32_t defaultValue = 0) const {
    return MParser::ToInt(_GetData(row, col), defaultValue);
  }
  float GetFloat(int32_t row, int32_t col, float defaultValue = 0) const {
    return MParser::ToFloat(_GetData(row, col), defaultValue);
  }
  bool GetBool(int32_t row, int32_t col, bool defaultValue = false) const {
    return MParser::ToBool(_GetData(row, col), defaultValue);
  }
  template <class T>
  T GetEnum(int32_t row, int32_t col, T defaultValue) const {
    std::string_view cell = _GetData(row, col);
    return cell.empty() ? defaultValue : MParser::ToEnum<T>(cell);
  }
  // The first cell of every row from this one on.
  std::vector<std::string> ToStringArray(int32_t skipFirstRow) const;
  void Clear() { *this = MCSVFile(); }

  std::string ToCsvFormatString() const { return CSVBuilder::MakeCsvFormat(*this); }
  std::string ToByteArray() const { return BinaryBuilder::ToByteArray(*this); }

  struct CSVBuilder {
    static std::string MakeCsvFormat(const MCSVFile& csv);
    static std::string ConvertString(std::string_view data);
  };
  // Row count, then for each row its cell count and its cells.
  struct BinaryBuilder {
    static std::string ToByteArray(const MCSVFile& csv);  // empty for an empty table
    static std::optional<MCSVFile> FromByteArray(std::string_view data);
  };

 private:
  class CsvReader;
  struct Cell {
    uint32_t start, length;  // in _text
  };

  void _EndCell(size_t start) {
    _cells.push_back({static_cast<uint32_t>(start), static_cast<uint32_t>(_text.size() - start)});
  }

  std::string _text;  // all cells, one after the other
  std::vector<Cell> _cells;
  std::vector<uint32_t> _rows;  // where each row's cells end
};

}  // namespace CV
