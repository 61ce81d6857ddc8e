/*
 * Builds a square bingo board and marks its cells, lines and finally the whole board as complete.
 * Lines hold indexes into the cell list, so SetupBingo must run before a claim and again when row
 * changes. Both ways of claiming end in Claim, which checks the lines and then the board.
 */
#include "growth/events/GrowthBingoData.h"

#include <algorithm>

#include "foundation/numbers/RandLib.h"

void GrowthBingoData::SetupBingo() {
  size = row * row;
  bingoItemList.assign(static_cast<size_t>(size), {});
  bingoLineList.clear();
  auto addLine = [this](int32_t first, int32_t step) {
    BingoLine& line = bingoLineList.emplace_back();
    for (int32_t i = 0; i < row; ++i) line.numberList.push_back(first + i * step);
  };
  for (int32_t i = 0; i < row; ++i) addLine(i * row, 1);
  for (int32_t i = 0; i < row; ++i) addLine(i, row);
  // With 6 rows the diagonals are 0, 7, 14 up to 35 and 5, 10, 15 up to 30.
  addLine(0, row + 1);
  addLine(row - 1, row - 1);
}

std::vector<int32_t> GrowthBingoData::_OpenCells(TrainingType element) const {
  std::vector<int32_t> cells;
  for (int32_t index = 0; const BingoItem& item : bingoItemList) {
    if (item.element == element && !item.complete) cells.push_back(index);
    ++index;
  }
  return cells;
}

bool GrowthBingoData::CliamRandomElement(TrainingType element) {
  const std::vector<int32_t> cells = _OpenCells(element);
  // Leaving here also spares the random sequence a draw.
  if (cells.empty()) return false;
  Claim(cells[static_cast<size_t>(RandLib::Range(0, std::ssize(cells), RandLib::Sequence::GrowthSystem))]);
  return true;
}

void GrowthBingoData::Claim(int32_t index) {
  BingoItem& item = bingoItemList.at(static_cast<size_t>(index));
  item.complete = true;
  item.shown = false;
  _CheckBingo();
}

void GrowthBingoData::_CheckBingo() {
  auto isClaimed = [this](int32_t cell) { return bingoItemList[static_cast<size_t>(cell)].complete; };
  // Lines completed earlier are passed over, so their isShown is not reset by later claims.
  for (BingoLine& line : bingoLineList)
    if (!line.complete && std::ranges::all_of(line.numberList, isClaimed)) {
      line.complete = true;
      line.isShown = false;
    }
  _CheckAllComplete();
}

void GrowthBingoData::_CheckAllComplete() {
  if (complete || !std::ranges::all_of(bingoItemList, &BingoItem::complete)) return;
  complete = true;
  isShown = false;
}
