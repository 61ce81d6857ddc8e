/*
 * Keeps keyed modifiers and works the value out anew on each read, so a changed value object shows
 * at once.
 */
#include "battle/skills/core/ManagedLong.h"

#include "battle/skills/values/ValueObjects.h"

namespace GP {

Long ManagedLong::Modifier::Get() const {
  return _object ? _object->GetVal() : _fixed;
}

void ManagedLong::ModifyVal(Modifier val, ModifyAttrType type, engine::Identity key, int32_t priority) {
  if (type < ModifyAttrType::Substract || type > ModifyAttrType::MulToCurr) return;
  if (type == ModifyAttrType::Substract) type = ModifyAttrType::Add;
  // Read once, here: a value object that changes later keeps its old rank.
  if (priority == ownValuePriority) priority = val.Get();
  _entries.push_back({std::move(val), type, key, priority});
  _addAction(this, key);
}

// Takes back all that the key has added, and tells of it even if there was nothing.
void ManagedLong::Remove(engine::Identity key) {
  std::erase_if(_entries, [key](const Entry& entry) { return entry.key == key; });
  _removeAction(this, key);
}

void ManagedLong::ReInit(Long oriValue) {
  _oriValue = oriValue;
  Reset();
}

// With base 100, Add 20, MulToOri 1 and MulToCurr 2 it is (100 + 20 + 100) × 2 = 440. The
// multipliers need a pass of their own, or the order of adding would change the result.
Long ManagedLong::GetVal() const {
  Long value = _oriValue;
  const Entry* absolute = nullptr;
  for (const Entry& entry : _entries) {
    if (entry.type == ModifyAttrType::Add) value += entry.modifier.Get();
    if (entry.type == ModifyAttrType::MulToOri) value += entry.modifier.Get() * _oriValue;
    if (entry.type == ModifyAttrType::SetAbs && (!absolute || entry.priority > absolute->priority))
      absolute = &entry;
  }
  if (absolute) return absolute->modifier.Get();
  for (const Entry& entry : _entries)
    if (entry.type == ModifyAttrType::MulToCurr) value *= entry.modifier.Get();
  return value;
}

}  // namespace GP
