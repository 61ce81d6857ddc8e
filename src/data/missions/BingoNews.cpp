/*
 * Remembers bingo news in the player preferences as three word lists: cells told, cells called
 * new, and lines still to be announced. Each call reads its list afresh, and a change lasts only
 * if Save follows it.
 */
#include "data/missions/BingoNews.h"

#include "data/account/UserAccountManager.h"
#include "foundation/storage/PlayerPrefsWrapper.h"

namespace {

// Stored words, each with a comma before and behind it.
class Words {
 public:
  explicit Words(const char* name) : _key(name) {
    // The uid in the key keeps the accounts on one device apart; without an account the bare name
    // is used.
    const auto accounts = UserAccountManager::GetInstance();
    if (accounts && accounts->localAccount()) _key += accounts->localAccount()->uid;
    // The list starts as a single comma, so that even the first word has one before it.
    _words = CV::PlayerPrefsWrapper::GetString(_key, ",");
  }
  bool Has(const std::string& word) const { return _Find(word) != std::string::npos; }
  void Add(const std::string& word) {
    if (!Has(word)) _words += word + ",";
  }
  void Remove(const std::string& word) {
    // Erases the leading comma and the word: removing 12 from ",12,7," leaves ",7,".
    if (Has(word)) _words.erase(_Find(word), word.size() + 1);
  }
  void Save() const {
    CV::PlayerPrefsWrapper::SetString(_key, _words);
    CV::PlayerPrefsWrapper::Save();
  }

 private:
  // The commas keep 1 from being found inside 12.
  size_t _Find(const std::string& word) const { return _words.find("," + word + ","); }

  std::string _key, _words;
};

Words ToldCells() {
  return Words("ToldBingoCells_");
}
Words NewCells() {
  return Words("NewBingoCells_");
}
Words OwedLines() {
  return Words("OwedBingoLines_");
}
std::string NameOf(int32_t board, size_t line) {
  return std::to_string(board) + ":" + std::to_string(line);
}

}  // namespace

bool BingoNews::WasTold(int32_t cell) {
  return ToldCells().Has(std::to_string(cell));
}
void BingoNews::Tell(int32_t cell) {
  Words cells = ToldCells();
  cells.Add(std::to_string(cell));
  cells.Save();
}

void BingoNews::OweCell(int32_t cell) {
  Words cells = NewCells();
  cells.Add(std::to_string(cell));
  cells.Save();
}
bool BingoNews::OwesCell(int32_t cell) {
  // Telling a cell leaves it in the new list, so the told list has to overrule it.
  return NewCells().Has(std::to_string(cell)) && !WasTold(cell);
}

void BingoNews::Owe(int32_t board, const std::vector<size_t>& lines) {
  if (lines.empty()) return;
  Words owed = OwedLines();
  for (size_t line : lines) owed.Add(NameOf(board, line));
  owed.Save();
}
bool BingoNews::Owes(int32_t board, size_t line) {
  return OwedLines().Has(NameOf(board, line));
}
void BingoNews::TellLine(int32_t board, size_t line) {
  Words owed = OwedLines();
  owed.Remove(NameOf(board, line));
  owed.Save();
}
