#pragma once

#include <array>

#include "battle/skills/core/SkillOutcome.h"

class CurveAniV3;
class TexObj;

// Outcomes that ask something of the turn order. It heeds only the pause; of the others, their labels are
// seen.
namespace GP {

// Advances the selected players, with a label over their faces.
class SOA_AlterATB : public SkillOutcome {
 public:
  SOA_AlterATB(Selector cSelector, Value second);
  void Activate(engine::Action<> endAction) override;

 private:
  struct Label {
    engine::Ref<TexObj> quad;
    std::shared_ptr<CurveAniV3> anim;
  };

  void _Enable() override;
  void _Destroy() override;
  void _ShowLabel(Label& label);

  Selector _cSelector;
  Value _second;
  std::array<Label, 4> _labels;  // by slot
};

// Delays the other side.
class SOA_DelayATB : public SkillOutcome {
 public:
  explicit SOA_DelayATB(Value seconds);
  void Activate(engine::Action<> endAction) override;

 private:
  Value _seconds;
};

class SO_HeadStartATB : public SkillOutcome {
 public:
  explicit SO_HeadStartATB(Value number);

 private:
  void _Enable() override;

  Value _number;
};

class SO_EnemyHeadStartATB : public SkillOutcome {
 public:
  SO_EnemyHeadStartATB(Value number, Value percent);

 private:
  void _Enable() override;

  Value _number, _percent;
};

// The owner gets no turns while it is enabled.
class SO_PauseATB : public SkillOutcome {
 private:
  void _Enable() override;
};

}  // namespace GP
