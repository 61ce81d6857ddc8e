#pragma once

#include <array>

#include "battle/flow/turns/TurnRace.h"
#include "engine/objects/Owner.h"

class TexObj;

namespace GP {

// The column at the field's edge that shows whose turns come next, the current one at its top.
class TurnOrderBar {
 public:
  TurnOrderBar();

  void ShowPlayer(size_t slot, int32_t playerIndex);
  void ShowEnemy(size_t slot, bool usesSkill);  // with a warning if it will
  void Hide();                                  // all but the column itself
  void SetAlpha(float alpha);

 private:
  struct DotAndIcon {
    engine::Ref<TexObj> Notice, Icon;
  };
  void _Show(size_t slot, int texID, bool warns);

  engine::Ref<TexObj> _bar;
  std::array<DotAndIcon, TurnRace::Ahead> _dotAndIcons;
};

}  // namespace GP
