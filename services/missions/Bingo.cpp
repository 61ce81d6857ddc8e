// Boards of missions. Nobody claims a cell: its reward, and those of its lines and its board, come by mail.
#include <algorithm>
#include <set>

#include "missions/Missions.h"
#include "missions/Tally.h"
#include "rewards/Mail.h"

namespace services {
namespace {

constexpr int64_t bingoType = 2;

struct Bingo {
  static constexpr const char* storedAs = "bingo";

  struct OfBoard {
    Tally tally;
    std::set<int64_t> done, untold;  // cells; the latter are done, but no list has said so
    bool isCleared = false;
    STORED(tally, done, untold, isCleared)
  };
  std::map<int64_t, OfBoard> boards;
  STORED(boards)
};

// Row by row.
std::vector<const Fields*> CellsOf(const Call& call, const Fields& board) {
  std::vector<const Fields*> cells;
  for (const Fields& cell : call.lists.Rows("bingoMissions")) {
    if (cell.Text("board") == board.Text("id")) cells.push_back(&cell);
  }
  // The index in the sorted list serves as the cell's place on the board, on which
  // FullLinesThrough relies.
  std::ranges::sort(cells, {}, [](const Fields* cell) { return cell->Number("order"); });
  return cells;
}

// How many of the row, the column and the diagonals through a place are done.
int64_t FullLinesThrough(int64_t place, const std::vector<bool>& isDone, int64_t size) {
  // Walks `size` places from `first`. With size 3, the last column is isFull(2, 3), places 2, 5
  // and 8; the diagonals are isFull(0, 4), places 0, 4 and 8, and isFull(2, 2), places 2, 4 and 6.
  // The middle, place 4, lies on four lines.
  const auto isFull = [&](int64_t first, int64_t step) {
    for (int64_t i = 0; i < size; ++i) {
      if (!isDone.at(first + i * step)) return false;
    }
    return true;
  };
  const int64_t row = place / size, column = place % size;
  return isFull(row * size, 1) + isFull(column, size) + (row == column && isFull(0, size + 1)) +
         (row + column == size - 1 && isFull(size - 1, size - 1));
}

void OpenCompletedCells(Call& call, Player& player, const Fields& board, Bingo::OfBoard& own) {
  const auto send = [&](const std::string& forWhat, const Reward& reward) {
    SendMail(call, player.uid, reward, call.settings.Text("bingo.title"),
             Replace(call.settings.Text("bingo." + forWhat), "@BOARD", board.Text("title")));
  };
  const std::vector<const Fields*> cells = CellsOf(call, board);
  std::vector<bool> isDone;
  for (const Fields* cell : cells) {
    // Star cells count as done from the start, so they help to fill lines but bring no mail of
    // their own.
    isDone.push_back(cell->Number("isStar") || own.done.contains(cell->Number("id")));
  }
  for (int64_t place = 0; place < std::ssize(cells); ++place) {
    const Fields& cell = *cells[place];
    if (isDone[place] || !own.tally.Completes(cell)) continue;
    // Set before the lines are counted, so that a line is rewarded once, by its last cell. If one
    // deed completes the last two cells of a row, the first still finds a gap and only the second
    // sends the line's mail.
    isDone[place] = true;
    own.done.insert(cell.Number("id"));
    own.untold.insert(cell.Number("id"));
    send("cell", RewardOf(cell));
    for (int64_t lines = FullLinesThrough(place, isDone, board.Number("size")); lines > 0; --lines) {
      send("line", ReadReward(board.Text("lineReward")));
    }
  }
  // CountForBingo passes no cleared board here, so the board's reward is sent once.
  own.isCleared = std::ranges::count(isDone, false) == 0;
  if (own.isCleared) send("board", ReadReward(board.Text("boardReward")));
}

}  // namespace

void CountForBingo(Call& call, Player& player, Deed deed, int64_t value) {
  if (!call.settings.Number("bingo.counts")) return;
  auto& boards = player.Own<Bingo>().boards;
  std::vector<const Fields*> playable;  // the deed that clears a board doesn't count on the next one
  for (const Fields& board : call.lists.Rows("bingoGroups")) {
    const int64_t required = board.Number("required");
    // A required board that the player has never touched is created here by the index, and reads
    // as not cleared.
    const bool isLocked = required != 0 && !boards[required].isCleared;
    if (!isLocked && !boards[board.Number("id")].isCleared && IsOpen(board, call.now))
      playable.push_back(&board);
  }
  for (const Fields* board : playable) {
    // References into a std::map stay valid when others are added, so `own` can be held while the
    // board is worked on.
    Bingo::OfBoard& own = boards[board->Number("id")];
    own.tally.Count(call, player, deed, value);
    OpenCompletedCells(call, player, *board, own);
  }
}

void AddBingoProgress(Call& call, Json& missions) {
  // Stands in for boards without any progress, so that listing doesn't create entries in the
  // player's data.
  static const Bingo::OfBoard untouched;
  const auto& boards = call.player().Own<Bingo>().boards;
  for (const Fields& cell : call.lists.Rows("bingoMissions")) {
    if (cell.Number("isStar")) continue;
    const int64_t id = cell.Number("id"), board = cell.Number("board");
    const Bingo::OfBoard& own = boards.contains(board) ? boards.at(board) : untouched;
    const bool isDone = own.done.contains(id);
    // A done cell shows its full target, whatever its tally says.
    const int64_t value = isDone ? cell.Number("target") : own.tally.Progress(cell);
    missions.push_back(Record({id, bingoType, value, own.untold.contains(id), isDone}));
  }
}

void ListBingo(Call& call, Json& data) {
  for (const char* table : {"bingoGroups", "bingoMissions"}) {
    data[table] = RowRecords(call.lists.Rows(table), call.now);
  }
  // From here on the done cells count as told. AddBingoProgress reads the same marks, so within
  // one reply it has to run before this to show them.
  for (auto& [id, own] : call.player().Own<Bingo>().boards) own.untold.clear();
}

}  // namespace services
