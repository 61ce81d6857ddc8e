#pragma once

#include <array>
#include <deque>

#include "screens/shop/missions/MissionPage.h"

class BingoMissionInfo;
class BingoMissionInfoGroup;
namespace engine {
class Tween;
}

// The hub's page for a bingo board of 5 × 5 cells. It holds the ceremonies for what the player hasn't seen
// yet: each new cell opens, then the lines through it light up, at last the whole board; each tells its
// reward, which the server has mailed. A cleared board leads on to those that required it, with the option
// "NEED_OPEN_STAR".
class MissionBingoView : public MissionPage {
 public:
  static constexpr size_t Side = 5, CellCount = Side * Side, LineCount = 2 * Side + 2;
  using Cells = std::vector<size_t>;
  static const engine::ClassInfo& Class();

  static Cells Line(size_t line);  // the rows, the columns, the diagonals
  static Cells Spiral();           // all cells, clockwise from the outside in

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnLeave() override;
  void Cleanup() override;
  void OnClickButton(Thing button) override;
  void OnUpdate() override;

 private:
  struct Cell {
    Thing button, light, closed, open, star;
    engine::Ref<engine::Label> number;
    std::shared_ptr<BingoMissionInfo> mission;
  };

  void _CreateBingo();
  bool _setData();  // false for a board of another size
  void _UpdateBingo();
  void _ShowFace(const Cell& cell, bool isOpen);
  void _UpdateNumber(size_t index);
  void _Select(std::optional<size_t> index);
  void _UpdateTop(std::optional<size_t> index);  // without a cell, the board's own panel
  void _ShowRewards() const;

  // The ceremonies. Each one ends in the received view, whose closing begins the next. What was announced,
  // and what is still to be, `BingoNews` knows.
  void _QueueNewCells();
  bool _HasNews() const;
  void _TellNext();  // or goes on to the next board
  void _Begin(engine::Routine ceremony);
  void _SetAnimating(bool isAnimating);
  engine::Routine _ComeToRest();
  engine::Routine _MissionComplete();
  void _Claim(size_t index);
  engine::Routine _Stamp();
  engine::Routine _OpenCell(size_t index);
  engine::Routine _LightUp(Cells cells, float stagger, float seconds);
  engine::Routine _showBingo(size_t line);
  engine::Routine _ShowWholeBoard();
  void _Glow(size_t index, float alpha, float delay);
  void _Burst(size_t index, float alpha);
  std::optional<size_t> _OwedLine() const;
  bool _AreOpen(const Cells& cells) const;
  bool _IsOpen(size_t index) const;
  void _afterClaimed();
  void _afterOpenAll();
  void _openNewPanel();

  std::array<Cell, CellCount> _cells;
  Thing _mainBG;
  engine::Ref<engine::TouchArea> _blocker;
  std::shared_ptr<BingoMissionInfoGroup> _board;
  std::optional<size_t> _cellSelected, _opening;

  std::deque<int32_t> _missionCompleteList;  // the missions whose cells are still to be opened
  std::deque<int32_t> _openPanelID;          // the boards whose stars are still to be opened
  engine::Ref<engine::RunningRoutine> _ceremony;
  std::vector<engine::Ref<engine::Tween>> _ceremonyTweens;
  int32_t _timesTold = 0;  // when the board was last up to date
  bool _isAnimatingEnd = true;
  bool _isTelling = false;  // of a reward; what follows comes when its view closes
  bool _rehearses = false;  // for developers: plays the ceremonies of the missions 1 to 5, and marks nothing
};
