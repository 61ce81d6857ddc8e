/*
 * Turns a dotted name into a chain of up to three members, then reads or writes the last one by
 * walking down that chain from the object. The number functions go through the same walk and
 * convert between double and the field's own width. Reads, writes and GetType need a path that was
 * found, so test the FieldPath first.
 */
#include "engine/objects/FieldPath.h"

#include <cmath>

#include "engine/objects/Value.h"

namespace engine {

FieldPath::FieldPath(const ClassInfo& info, std::string_view path) {
  const ClassInfo* record = &info;
  size_t depth = 0;
  // _depth is set only when the whole path is used up, so an unknown name, a method, a part that
  // is no record or a fourth part leaves the path false.
  while (record && depth < _members.size()) {
    size_t dot = std::min(path.find('.'), path.size());
    const Member* member = record->Find(path.substr(0, dot));
    if (!member || member->isMethod) return;
    _members[depth++] = member;
    if (dot == path.size()) {
      _depth = depth;
      return;
    }
    path.remove_prefix(dot + 1);
    record = member->type->kind == Type::Record ? &member->type->record() : nullptr;
  }
}

void FieldPath::_Read(size_t level, const void* object, void* value) const {
  const Member& member = *_members[level];
  if (level + 1 == _depth) return member.Read(object, value);
  // A part with an address is entered in place; otherwise it is read into a temporary whole, which
  // lives until the deeper levels are done.
  if (const void* direct = member.Direct(const_cast<void*>(object))) return _Read(level + 1, direct, value);
  Value whole = Value::Of(*member.type);
  member.Read(object, whole.Data());
  _Read(level + 1, whole.Data(), value);
}

void FieldPath::_Write(size_t level, void* object, const void* value) const {
  const Member& member = *_members[level];
  if (level + 1 == _depth)
    member.Write(object, value);
  else
    member.Edit(object, [&](void* whole) { _Write(level + 1, whole, value); });
}

bool FieldPath::IsNumber() const {
  Type::Kind kind = GetType().kind;
  return kind == Type::Boolean || kind == Type::Integer || kind == Type::Real;
}

double FieldPath::ReadNumber(const void* object) const {
  const Type& type = GetType();
  alignas(8) unsigned char value[8] = {};
  Read(object, value);
  if (type.kind == Type::Real) {
    if (type.size == 8) return *reinterpret_cast<double*>(value);
    return static_cast<double>(*reinterpret_cast<float*>(value));
  }
  uint64_t bits = 0;
  std::memcpy(&bits, value, type.size);
  // Moves the field's sign bit to the top and back down, which fills the upper bits with it:
  // 0xFFFE in two bytes is shifted by 48 and becomes -2.
  int unused = 64 - static_cast<int>(type.size) * 8;
  return type.isSigned ? static_cast<double>(static_cast<int64_t>(bits << unused) >> unused)
                       : static_cast<double>(bits);
}

void FieldPath::WriteNumber(void* object, double number) const {
  const Type& type = GetType();
  if (type.kind == Type::Boolean) {
    bool value = number >= 0.5;
    Write(object, &value);
  } else if (type.kind == Type::Integer) {
    // Halves round away from zero: 2.5 gives 3 and -2.5 gives -3.
    int64_t value = std::llround(number);
    Write(object, &value);  // little-endian
  } else if (type.size == 8) {
    Write(object, &number);
  } else {
    float value = static_cast<float>(number);
    Write(object, &value);
  }
}

}  // namespace engine
