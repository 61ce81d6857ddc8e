/*
 * Keeps a value of a type chosen at run time in 32 bytes of its own, or on the heap if it is
 * larger. `_type` steers it: null means empty, and its size tells `Data` whether the bytes are the
 * value or its address. It must therefore be set before `_Reserve` and stay until `_Drop` has
 * freed the room.
 */
#include "engine/objects/Value.h"

#include <utility>

namespace engine {

void* Value::_Reserve() {
  if (Fits(*_type)) return _storage;
  void* room = ::operator new(_type->size);
  std::memcpy(_storage, &room, sizeof room);
  return room;
}

void* Value::Data() {
  if (!_type || Fits(*_type)) return _storage;
  void* room;
  std::memcpy(&room, _storage, sizeof room);
  return room;
}

void Value::_Copy(const Value& other) {
  _type = other._type;
  if (_type) _type->copy(_Reserve(), other.Data());
}

void Value::_Drop() {
  if (!_type) return;
  _type->destroy(Data());
  if (!Fits(*_type)) ::operator delete(Data());
  _type = nullptr;
}

Value& Value::operator=(const Value& other) {
  // Copied first, so this value stays whole if the copying throws.
  if (this != &other) *this = Value(other);
  return *this;
}

void Value::_Move(Value& other) {
  _type = std::exchange(other._type, nullptr);
  if (!_type) return;
  // A large value stays in place; only its address moves.
  if (Fits(*_type))
    _type->relocate(_storage, other._storage);
  else
    std::memcpy(_storage, other._storage, sizeof _storage);
}

Value& Value::operator=(Value&& other) noexcept {
  if (this != &other) {
    _Drop();
    _Move(other);
  }
  return *this;
}

Value Value::Of(const Type& type) {
  Value value;
  value._type = &type;
  type.construct(value._Reserve());
  return value;
}

bool operator==(const Value& a, const Value& b) {
  if (a._type != b._type) return false;
  return !a._type || (a._type->equal && a._type->equal(a.Data(), b.Data()));
}

size_t Value::Hash() const {
  return _type && _type->hash ? _type->hash(Data()) : 0;
}

}  // namespace engine
