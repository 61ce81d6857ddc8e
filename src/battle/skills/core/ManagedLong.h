#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/BattleEnums.h"
#include "battle/skills/core/RecordedComp.h"
#include "foundation/numbers/Long.h"

namespace GP {

class LongObj;

// A value of the battle that skills change: a base value and modifiers, which their owners take back by key.
// It is (base + additions + shares of the base) × multipliers, unless an absolute value overrides it all.
class ManagedLong : public RecordedComp {
 public:
  // A fixed number, or a value object that is read afresh each time.
  class Modifier {
   public:
    Modifier(Long fixed) : _fixed(fixed) {}
    template <std::derived_from<LongObj> T>
    Modifier(std::shared_ptr<T> object) : _object(std::move(object)) {}
    Long Get() const;

   private:
    Long _fixed;
    std::shared_ptr<LongObj> _object;
  };
  // As the priority of an absolute value: the value itself, so that the largest wins.
  static constexpr int32_t ownValuePriority = INT32_MIN;

  ManagedLong(GPMainLogic* gp, Long oriValue) : RecordedComp(gp), _oriValue(oriValue) {}

  // `Substract` adds, like `Add`.
  void ModifyVal(Modifier val, ModifyAttrType type, engine::Identity key, int32_t priority = 0);
  void Add(Modifier addVal, engine::Identity key) { ModifyVal(std::move(addVal), ModifyAttrType::Add, key); }
  void MulToOri(Modifier multiplier, engine::Identity key) {
    ModifyVal(std::move(multiplier), ModifyAttrType::MulToOri, key);
  }
  void MulToCurr(Modifier multiplier, engine::Identity key) {
    ModifyVal(std::move(multiplier), ModifyAttrType::MulToCurr, key);
  }
  // The highest priority wins, and among equals the first.
  void SetAbs(Modifier val, engine::Identity key, int32_t priority) {
    ModifyVal(std::move(val), ModifyAttrType::SetAbs, key, priority);
  }
  void Remove(engine::Identity key) override;
  void Reset() override { _entries.clear(); }
  void ReInit(Long oriValue);

  Long oriValue() const { return _oriValue; }
  Long GetVal() const;
  operator Long() const { return GetVal(); }
  std::string ToString() const { return GetVal().ToString(); }

 private:
  struct Entry {
    Modifier modifier;
    ModifyAttrType type;
    engine::Identity key;
    int32_t priority;
  };

  Long _oriValue;
  std::vector<Entry> _entries;
};

}  // namespace GP
