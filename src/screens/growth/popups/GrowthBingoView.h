#pragma once

#include <memory>
#include <vector>

#include "app/view/BaseView.h"
#include "growth/GrowthResultInfoViewData.h"
#include "ui/layout/ScreenLayout.h"

class GrowthBingoData;

// A raising run's bingo board, the option "Board". It reveals the cells that were claimed since it was last
// shown, and celebrates new lines and the full board. An opener who gives "onComplete" is told when nothing
// is left to show, and closes it; otherwise the player does. Only an event's outcome `BINGO` opens it, and no
// story has one.
class GrowthBingoView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Completed = engine::Action<Growth::Gains>;

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override { DoCheckClaim(); }
  void OnExit() override { StopAllRoutines(); }
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;

  void Claim(size_t index);  // only the cell: it completes no line
  void DoCheckClaim() { StartRoutine(_Reveal()); }

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  struct Cell {
    Thing light, closed, open, element;
  };

  void _CreateBingo();
  void _ShowDetail(std::optional<size_t> cell);  // without one, the board's own panel
  engine::Routine _Reveal();
  engine::Routine _RevealCell(size_t index);
  engine::Routine _Celebrate(std::vector<int32_t> cells, double seconds);

  ScreenLayout _layout;
  std::vector<Cell> _cells;
  Thing btnExit;
  std::shared_ptr<GrowthBingoData> _data;
  Completed _onComplete;
  std::optional<size_t> _cellSelected;
  bool _isAnimatingEnd = true;
};
