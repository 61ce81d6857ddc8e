#pragma once

#include <array>
#include <string_view>

#include "engine/objects/ClassInfo.h"

namespace engine {

// A described field of a class or a part of one ("position.x"), found once by name and then read and written
// again and again.
class FieldPath {
 public:
  FieldPath() = default;
  FieldPath(const ClassInfo& info, std::string_view path);  // false without such a field

  explicit operator bool() const { return _depth > 0; }
  const Type& GetType() const { return *_members[_depth - 1]->type; }
  void Read(const void* object, void* value) const { _Read(0, object, value); }
  void Write(void* object, const void* value) const { _Write(0, object, value); }

  // Any number, "true" included, as the same kind of value.
  bool IsNumber() const;
  double ReadNumber(const void* object) const;
  void WriteNumber(void* object, double number) const;

 private:
  void _Read(size_t level, const void* object, void* value) const;
  void _Write(size_t level, void* object, const void* value) const;

  std::array<const Member*, 3> _members{};
  size_t _depth = 0;
};

}  // namespace engine
