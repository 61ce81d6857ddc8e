/*
 * Walks a list of numbers by a counter that names the last one read. The counter also moves past
 * the end, so it shows afterwards how many arguments the skill asked for.
 */
#include "battle/skills/core/SkillArgsData.h"

#include <algorithm>

#include "battle/skills/core/Element.h"
#include "foundation/containers/ArrayLib.h"
#include "foundation/system/P.h"

namespace GP {

SkillArgsData::SkillArgsData(const SkillArgsData& data, int32_t excludeThisIndex) : _v(data._v) {
  if (_Has(excludeThisIndex)) _v.erase(_v.begin() + excludeThisIndex);
}

Long SkillArgsData::GetNext(int32_t defaultVal) {
  Long next = GetNextWithoutMovePointer(defaultVal);
  ++_counter;
  return next;
}

int32_t SkillArgsData::GetNextElement() {
  // A missing argument gives water; 0 becomes 1 and 9 becomes 5.
  return std::clamp(GetNextInt(Element::Water), Element::Water, Element::Dark);
}

Long SkillArgsData::GetNextWithoutMovePointer(int32_t defaultVal) const {
  // Checked first, so that reading past the end gives the default and not the report of
  // `GetAtIndex`.
  return _Has(_counter + 1) ? GetAtIndex(_counter + 1) : Long(defaultVal);
}

Long SkillArgsData::GetAtIndex(int32_t index) const {
  if (_Has(index)) return _v[static_cast<size_t>(index)];
  GPErrorHandle::Log(GPErrorHandle::Misc,
                     "SkillArgsData GetAtIndex out of range arrayLength: " + std::to_string(_v.size()) +
                         " getAtIndex: " + std::to_string(index));
  return 1;
}

SkillArgsData SkillArgsData::EndCreateNewIntArrayData(int32_t start, bool toCurrentCounter) const {
  // With `start` 2 and the counter at 5 it asks for three arguments, from index 3 to 5.
  return ToNewData(start + 1, toCurrentCounter ? _counter - start : 10000);
}

SkillArgsData SkillArgsData::ToNewData(int32_t startIndex, int32_t numData) const {
  // A negative count would turn into a huge one as `size_t`.
  return SkillArgsData(
      ArrayLib::Extract(_v, static_cast<size_t>(startIndex), static_cast<size_t>(std::max(numData, 0))));
}

std::string SkillArgsData::GetErrorMessage() const {
  return " IntArrayData  availableDataLength " + std::to_string(_v.size()) + " dataLengthRequired " +
         std::to_string(_counter + 1);
}

std::string SkillArgsData::ToString() const {
  return P::T(_v);
}

}  // namespace GP
