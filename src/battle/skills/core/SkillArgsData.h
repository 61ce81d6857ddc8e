#pragma once

#include <string>
#include <vector>

#include "foundation/numbers/Long.h"

namespace GP {

// Reads a skill's arguments one after the other. They have no names: the order in which the nodes of the
// skill read gives each its meaning. Past the end come the defaults.
class SkillArgsData {
 public:
  explicit SkillArgsData(std::vector<Long> v) : _v(std::move(v)) {}
  // The other's list without one argument, if it has it.
  SkillArgsData(const SkillArgsData& data, int32_t excludeThisIndex);

  Long GetNext(int32_t defaultVal = 1);
  int32_t GetNextInt(int32_t defaultVal = 1) { return GetNext(defaultVal); }
  int32_t GetNextElement();  // water to dark
  Long GetNextWithoutMovePointer(int32_t defaultVal = 1) const;
  Long DebugNext(int32_t defaultVal = 1) const { return GetNextWithoutMovePointer(defaultVal); }
  Long GetAtIndex(int32_t index) const;  // outside the list: 1, and a report

  int32_t GetCurrentCounterIndex() const { return _counter + 1; }       // of the next argument
  void SetCurrentCounterIndex(int32_t counter) { _counter = counter; }  // of the last one read

  // Readers over the arguments behind `start`: those read since, or all.
  SkillArgsData EndCreateNewIntArrayData(int32_t start, bool toCurrentCounter) const;
  SkillArgsData ToNewData(int32_t startIndex, int32_t numData) const;

  int32_t numItemOutRange() const { return _counter + 1 - static_cast<int32_t>(_v.size()); }
  bool isDataLengthNotMatch() const { return numItemOutRange() != 0; }
  std::string GetErrorMessage() const;
  std::string ToString() const;

 private:
  bool _Has(int32_t index) const { return index >= 0 && index < std::ssize(_v); }

  std::vector<Long> _v;
  int32_t _counter = -1;
};

}  // namespace GP
