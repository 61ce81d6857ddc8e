/*
 * Reads tables from CSV text or bytes and writes them in both forms. The text of all cells lies in
 * one string; `_cells` holds ranges in it, and `_rows` the running cell count at the end of each
 * row. `LoadFile` tries the device and then `LoadResource`; both pass through
 * `LoadEncryptedStream`, which hands plain text to `CsvReader` and decrypted bytes to
 * `BinaryBuilder`.
 */
#include "foundation/formats/MCSVFile.h"

#include <algorithm>
#include <array>

#include "engine/platform/Storage.h"
#include "engine/resources/Resources.h"
#include "foundation/formats/ByteStream.h"
#include "foundation/formats/Encryption.h"
#include "foundation/system/Debug.h"

namespace CV {

// Parses in one pass: runs of plain characters are appended whole, and just those marked in
// `_special` are looked at singly. `Read` moves the table out, so a reader serves for one text.
class MCSVFile::CsvReader {
 public:
  CsvReader(std::string_view text, bool skipComma) : _rest(text) {
    for (char c : {'\n', '\r', '\\', '"'}) _special[static_cast<uint8_t>(c)] = true;
    _special[','] = !skipComma;
  }

  MCSVFile Read() {
    if (_rest.empty()) return {};
    _table._text.reserve(_rest.size());
    while (true) {
      size_t plain = 0;
      while (plain < _rest.size() && !_special[static_cast<uint8_t>(_rest[plain])]) ++plain;
      _table._text.append(_rest.data(), plain);
      if (plain == _rest.size()) break;
      char c = _rest[plain];
      _rest.remove_prefix(plain + 1);
      _Special(c);
    }
    bool emptyCell = _table._text.size() == _cellStart;
    // A last line without a line break still has to be closed here. "a\n" adds no further row, but
    // "a," gets a second, empty cell, because its row already has one.
    bool emptyRow = emptyCell && _table._cells.size() == (_table._rows.empty() ? 0 : _table._rows.back());
    if (!emptyRow) {
      _EndCell();
      _EndRow();
    }
    return std::move(_table);
  }

 private:
  void _Special(char c) {
    switch (c) {
      // Dropped even inside quotes, so "\r\n" counts as a single line end.
      case '\r':
        return;
      case '"':
        // A doubled quote flips this twice and leaves it as it was. The quotes stay in the text
        // until `_RemoveQuotes` sees the whole cell.
        _quoted = !_quoted;
        _hasQuotes = true;
        _table._text += c;
        return;
      case '\\':
        _Escape();
        return;
      default:
        if (_quoted) {
          _table._text += c;
          return;
        }
        _EndCell();
        if (c == '\n') _EndRow();
    }
  }

  void _Escape() {
    if (_rest.empty()) return;
    char c = _rest[0];
    // Also skips UTF-8 continuation bytes, so that an unknown escape doesn't leave half a
    // character behind. Such an escape adds nothing to the cell.
    do _rest.remove_prefix(1);  // the whole character
    while (!_rest.empty() && (_rest[0] & 0xC0) == 0x80);
    if (c == '"' || c == '\'' || c == '\\')
      _table._text += c;
    else if (c == '0')
      _table._text += '\0';
    else if (c == 'n' || c == 'r')
      _table._text += '\n';
    else if (c == 't')
      _table._text += "    ";
    // An escaped quote doesn't switch `_quoted`, yet at the end of the cell `_RemoveQuotes` treats
    // it like the others.
    _hasQuotes |= c == '"';
  }

  void _EndCell() {
    // Has to come before the cell is recorded, since its length is taken from the end of the text.
    if (_hasQuotes) _RemoveQuotes();
    _hasQuotes = false;
    _table._EndCell(_cellStart);
    _cellStart = _table._text.size();
  }
  void _EndRow() { _table._rows.push_back(static_cast<uint32_t>(_table._cells.size())); }

  // Takes off the outer pair, then halves pairs inside.
  void _RemoveQuotes() {
    std::string& text = _table._text;
    // Works in place, as `to` never overtakes `from`: "a""b" with its outer quotes becomes a"b.
    size_t from = _cellStart, end = text.size(), to = _cellStart;
    if (end - from >= 2 && text[from] == '"' && text[end - 1] == '"') {
      ++from;
      --end;
    }
    while (from < end) {
      if (text[from] == '"' && from + 1 < end && text[from + 1] == '"') ++from;
      text[to++] = text[from++];
    }
    text.resize(to);
  }

  std::string_view _rest;
  std::array<bool, 256> _special{};
  MCSVFile _table;
  size_t _cellStart = 0;
  bool _quoted = false, _hasQuotes = false;
};

MCSVFile MCSVFile::LoadStream(std::string_view dataStream, bool skipComma) {
  return CsvReader(dataStream, skipComma).Read();
}

std::optional<MCSVFile> MCSVFile::LoadFile(const std::string& filepath, bool skipComma) {
  std::string path = CSVPath() + filepath + ".csv";
  Debug::Log(path);
  // A file that can't be read falls through to the built-in table. One that is read but damaged
  // doesn't: its empty result is returned at once.
  if (engine::Storage::Has(path))
    if (std::optional<std::string> text = engine::Storage::Read(path))
      return LoadEncryptedStream(*text, filepath, skipComma);
  return LoadResource(filepath, skipComma);
}

std::optional<MCSVFile> MCSVFile::LoadResource(const std::string& resourcesPath, bool skipComma) {
  std::optional<std::string> text = engine::Resources::ReadFile(resourcesPath + ".txt");
  if (!text) return std::nullopt;
  // Passes the name without ".txt", because the key is the last three characters and would
  // otherwise be "txt" for each table.
  return LoadEncryptedStream(*text, resourcesPath, skipComma);
}

std::optional<MCSVFile> MCSVFile::LoadEncryptedStream(std::string_view stream, std::string_view path,
                                                      bool skipComma) {
  // The mark would hide the "!" from the check below, or end up in the first cell.
  if (stream.starts_with("\xEF\xBB\xBF")) stream.remove_prefix(3);
  if (!Encryption::CSV::IsCsvContainEncryptKey(stream)) return LoadStream(stream, skipComma);
  std::optional<std::string> bytes = Encryption::CSV::Decrypt(stream, path);
  // Decrypted content is in the binary form, not CSV, so `skipComma` plays no part here.
  std::optional<MCSVFile> table = bytes ? LoadByteArray(*bytes) : std::nullopt;
  if (!table) engine::Log::Error("Damaged table: " + std::string(path));
  return table;
}

std::optional<MCSVFile> MCSVFile::LoadByteArray(std::string_view stream) {
  return BinaryBuilder::FromByteArray(stream);
}

std::string MCSVFile::CSVPath() {
  return engine::Storage::DataFolder() + "/";
}

int32_t MCSVFile::NumColOfRow(int32_t rowIndex) const {
  // A negative index becomes a huge number, so the one comparison below covers both ends. With
  // `_rows` 2, 5 the second row has 5 - 2 = 3 cells.
  size_t row = static_cast<size_t>(rowIndex);
  if (row >= _rows.size()) return 0;
  return static_cast<int32_t>(_rows[row] - (row ? _rows[row - 1] : 0));
}

std::string_view MCSVFile::_GetData(int32_t row, int32_t col) const {
  // A row out of range has 0 columns, so this check covers the row as well.
  if (col < 0 || col >= NumColOfRow(row)) return {};
  size_t first = row ? _rows[static_cast<size_t>(row) - 1] : 0;
  const Cell& cell = _cells[first + static_cast<size_t>(col)];
  return std::string_view(_text).substr(cell.start, cell.length);
}

std::vector<std::string> MCSVFile::ToStringArray(int32_t skipFirstRow) const {
  std::vector<std::string> cells;
  for (int32_t row = std::max(skipFirstRow, 0); row < NumRow(); ++row) cells.push_back(GetString(row, 0));
  return cells;
}

std::string MCSVFile::CSVBuilder::ConvertString(std::string_view data) {
  if (data.find_first_of("\",\n") == std::string_view::npos) return std::string(data);
  std::string text = "\"";
  // Doubles each quote, the form that `_RemoveQuotes` halves again: a"b is written as "a""b".
  for (char c : data) text.append(c == '"' ? 2 : 1, c);
  return text + '"';
}

std::string MCSVFile::CSVBuilder::MakeCsvFormat(const MCSVFile& csv) {
  std::string text;
  for (int32_t row = 0; row < csv.NumRow(); ++row) {
    if (row > 0) text += '\n';
    for (int32_t col = 0; col < csv.NumColOfRow(row); ++col) {
      if (col > 0) text += ',';
      text += ConvertString(csv._GetData(row, col));
    }
  }
  return text;
}

std::string MCSVFile::BinaryBuilder::ToByteArray(const MCSVFile& csv) {
  if (csv.NumRow() == 0) return {};
  ByteWriter writer;
  writer.Write<int32_t>(csv.NumRow());
  for (int32_t row = 0; row < csv.NumRow(); ++row) {
    writer.Write<int32_t>(csv.NumColOfRow(row));
    for (int32_t col = 0; col < csv.NumColOfRow(row); ++col) writer.WriteText(csv._GetData(row, col));
  }
  return std::move(writer.bytes);
}

std::optional<MCSVFile> MCSVFile::BinaryBuilder::FromByteArray(std::string_view data) {
  // `ToByteArray` writes a table without rows as no bytes, so it comes back as none.
  if (data.empty()) return std::nullopt;
  MCSVFile table;
  table._text.reserve(data.size());
  ByteReader reader(data);
  // Every row and every cell takes some bytes, so broken counts end with the data.
  for (uint32_t rows = reader.Read<uint32_t>(); rows != 0; --rows) {
    for (uint32_t cells = reader.Read<uint32_t>(); cells != 0; --cells) {
      size_t start = table._text.size();
      table._text += reader.ReadText();
      table._EndCell(start);
      // Checked after each cell, since a failed reader goes on giving empty texts and a broken
      // count could keep the loop going for billions of rounds.
      if (reader.Failed()) return std::nullopt;
    }
    table._rows.push_back(static_cast<uint32_t>(table._cells.size()));
    // Catches a cell count that couldn't be read: it comes as 0, so the inner loop and its check
    // are skipped.
    if (reader.Failed()) return std::nullopt;
  }
  // Does the same for the row count.
  if (reader.Failed()) return std::nullopt;
  return table;
}

}  // namespace CV
