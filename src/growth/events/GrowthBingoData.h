#pragma once

#include <vector>

#include "growth/GrowthEnums.h"

// A square bingo board whose cells are types of training. What is completed waits to be shown.
class GrowthBingoData {
 public:
  using TrainingType = Game::Growth::TrainingType;
  struct BingoItem {
    TrainingType element{};  // the board's owner sets it
    bool complete = false, shown = false;
  };
  struct BingoLine {
    std::vector<int32_t> numberList;  // its cells
    bool complete = false, isShown = false;
  };

  void SetupBingo();
  bool IsElementFulled(TrainingType element) const { return _OpenCells(element).empty(); }
  bool CliamRandomElement(TrainingType element);  // false where none of that type is left
  void Claim(int32_t index);

  std::vector<BingoLine> bingoLineList;  // the rows, the columns and the two diagonals
  std::vector<BingoItem> bingoItemList;  // row by row
  bool complete = false, isShown = false;
  int32_t row = 6, size = 0;

 private:
  std::vector<int32_t> _OpenCells(TrainingType element) const;
  void _CheckBingo();
  void _CheckAllComplete();
};
