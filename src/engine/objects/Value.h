#pragma once

#include "engine/objects/Type.h"

namespace engine {

// A value of any type, for option bags, messages and mixed tables. Equal values of different types differ.
class Value {
 public:
  Value() = default;
  template <class T>
    requires(!std::is_same_v<std::decay_t<T>, Value>)
  Value(T&& value) {
    if constexpr (std::is_array_v<std::remove_reference_t<T>> ||
                  std::is_same_v<std::decay_t<T>, const char*> ||
                  std::is_same_v<std::decay_t<T>, std::string_view>)
      _Take(TypeOf<std::string>(), std::string(value));
    else
      _Take(TypeOf<std::decay_t<T>>(), std::decay_t<T>(std::forward<T>(value)));
  }
  Value(const Value& other) { _Copy(other); }
  Value& operator=(const Value& other);
  Value(Value&& other) noexcept { _Move(other); }
  Value& operator=(Value&& other) noexcept;
  ~Value() { _Drop(); }

  // A default value of a type, to be filled through `Data`.
  static Value Of(const Type& type);

  explicit operator bool() const { return _type != nullptr; }
  const Type* GetType() const { return _type; }
  template <class T>
  bool Is() const {
    return _type == &TypeOf<T>();
  }
  template <class T>
  const T* Get() const {  // null for another type
    return Is<T>() ? static_cast<const T*>(Data()) : nullptr;
  }
  template <class T>
  T Or(T otherwise) const {
    const T* value = Get<T>();
    return value ? *value : otherwise;
  }
  const void* Data() const { return const_cast<Value*>(this)->Data(); }
  void* Data();

  friend bool operator==(const Value& a, const Value& b);
  size_t Hash() const;

 private:
  static bool Fits(const Type& type) { return type.size <= sizeof _storage; }
  template <class T>
  void _Take(const Type& type, T&& value) {
    (void)detail::known<std::decay_t<T>>;  // registered before `main`
    _type = &type;
    new (_Reserve()) std::decay_t<T>(std::forward<T>(value));
  }
  void* _Reserve();
  void _Copy(const Value& other);
  void _Move(Value& other);
  void _Drop();

  const Type* _type = nullptr;
  alignas(16) unsigned char _storage[32];  // the value, or a pointer to a larger one
};

}  // namespace engine

template <>
struct std::hash<engine::Value> {
  size_t operator()(const engine::Value& value) const noexcept { return value.Hash(); }
};
