#pragma once

#include <initializer_list>
#include <memory>

#include "engine/objects/Type.h"

namespace engine {

class Component;

// One field or method in the table of a class.
class Member {
 public:
  std::string_view name;
  const Type* type = nullptr;  // of the field; of the method's argument, null without one
  bool isMethod = false;

  // The field itself, or null where it is read and written by methods.
  void* Direct(void* object) const { return _read ? nullptr : static_cast<char*>(object) + _offset; }
  void Read(const void* object, void* value) const;
  void Write(void* object, const void* value) const;
  // Changes a field in place, whatever its kind.
  template <class Change>
  void Edit(void* object, Change&& change) const {
    if (void* direct = Direct(object)) return change(direct);
    TemporaryValue value(*type);
    Read(object, value.at);
    change(value.at);
    Write(object, value.at);
  }
  // Calls a method; the argument is a value of its type, or null without one.
  void Call(void* object, const void* argument) const;

 protected:
  friend class ClassInfo;
  struct TemporaryValue {
    explicit TemporaryValue(const Type& type_);
    ~TemporaryValue();
    const Type& type;
    void* at;
    alignas(16) unsigned char room[64];
  };
  using Thunk = void (*)(const Member&, void* object, void* value);
  template <class Method>
  static Method Held(const unsigned char (&storage)[16]) {
    Method method;
    std::memcpy(&method, storage, sizeof method);
    return method;
  }

  ptrdiff_t _offset = 0;  // of the field; of the class that describes a method or a pair of methods
  Thunk _read = nullptr, _write = nullptr, _call = nullptr;
  alignas(8) unsigned char _first[16] = {}, _second[16] = {};  // method pointers for the thunks
};

// A member of class C, as its table lists it: {"speed", &C::speed}, {"OnClick", &C::OnClick}, or a field that
// is read and written by methods: {"alpha", &C::Alpha, &C::SetAlpha}.
template <class C>
class MemberOf : public Member {
 public:
  template <class F, class B>
  MemberOf(std::string_view name_, F B::*member) {
    name = name_;
    if constexpr (std::is_member_function_pointer_v<F B::*>) {
      isMethod = true;
      _SetMethod(member);
    } else {
      type = &TypeOf<F>();
      F C::*converted = member;  // a second base class moves the offset
      static_assert(sizeof converted == sizeof _offset);
      std::memcpy(&_offset, &converted, sizeof _offset);
    }
  }

  template <class Result, class B, class Argument, class B2>
  MemberOf(std::string_view name_, Result (B::*get)() const, void (B2::*set)(Argument)) {
    using Value = std::decay_t<Result>;
    name = name_;
    type = &TypeOf<Value>();
    std::memcpy(_first, &get, sizeof get);
    std::memcpy(_second, &set, sizeof set);
    _read = [](const Member& self, void* object, void* value) {
      const C* target = static_cast<C*>(object);
      *static_cast<Value*>(value) =
          (target->*Held<Result (B::*)() const>(static_cast<const MemberOf&>(self)._first))();
    };
    _write = [](const Member& self, void* object, void* value) {
      (static_cast<C*>(object)->*Held<void (B2::*)(Argument)>(static_cast<const MemberOf&>(self)._second))(
          *static_cast<const std::decay_t<Argument>*>(value));
    };
  }

 private:
  template <class Result, class B>
  void _SetMethod(Result (B::*method)()) {
    std::memcpy(_first, &method, sizeof method);
    _call = [](const Member& self, void* object, void*) {
      (static_cast<C*>(object)->*Held<Result (B::*)()>(static_cast<const MemberOf&>(self)._first))();
    };
  }
  template <class Result, class B, class Argument>
  void _SetMethod(Result (B::*method)(Argument)) {
    type = &TypeOf<std::decay_t<Argument>>();
    std::memcpy(_first, &method, sizeof method);
    _call = [](const Member& self, void* object, void* argument) {
      (static_cast<C*>(object)->*Held<Result (B::*)(Argument)>(static_cast<const MemberOf&>(self)._first))(
          *static_cast<const std::decay_t<Argument>*>(argument));
    };
  }
};

// A type's name with its namespaces, joined by ".".
std::string FullName(const std::type_info& type);

struct NoBase {};

// What the program knows of a class at run time: its name, base, fields and methods, and how to make one.
class ClassInfo {
 public:
  std::string_view name;
  const ClassInfo* base = nullptr;
  const std::type_info* type = nullptr;
  size_t size = 0;
  int version = 1;              // of the records that are stored
  std::vector<Member> members;  // the base's first

  Component* (*makeComponent)() = nullptr;          // null for other classes and abstract ones
  std::shared_ptr<void> (*makeShared)() = nullptr;  // null without a constructor that takes nothing

  bool IsA(const ClassInfo& other) const;
  const Member* Find(std::string_view member) const;  // null without one; the class's own before its base's

  // Whether some field can refer to owners.
  bool HasReferences() const;

  // By the name in its table. Null, and one line in the log, for a name that nobody registered. Only after
  // `main` began.
  static const ClassInfo* ByName(std::string_view name);
  static const ClassInfo* ByType(const std::type_info& type);
  static std::vector<const ClassInfo*> All();

  // Calls the named method of an object of this class, with an argument that may be text. False without such
  // a method.
  bool Call(void* object, std::string_view method, const Value* argument = nullptr) const;

 private:
  template <class C, class Base>
  friend ClassInfo Describe(std::string_view name, std::initializer_list<MemberOf<C>> members);
  friend void* detail::CastToBase(void*, const ClassInfo&, const ClassInfo&);

  void _TakeBase(const ClassInfo& from, ptrdiff_t offset);

  ptrdiff_t _baseOffset = 0;
  mutable signed char _hasReferences = -1;  // not known yet
};

template <class C, class Base>
ClassInfo Describe(std::string_view name, std::initializer_list<MemberOf<C>> members) {
  ClassInfo info;
  info.name = name;
  info.type = &typeid(C);
  info.size = sizeof(C);
  if constexpr (requires { C::Version; }) info.version = C::Version;
  if constexpr (!std::is_same_v<Base, NoBase>) {
    alignas(C) static char room[sizeof(C)];
    C* object = reinterpret_cast<C*>(room);
    info._TakeBase(GetClassOf<Base>(), reinterpret_cast<char*>(static_cast<Base*>(object)) - room);
  }
  info.members.reserve(info.members.size() + members.size());
  for (const MemberOf<C>& member : members) info.members.push_back(member);  // compiles faster than `insert`
  if constexpr (std::is_default_constructible_v<C> && !std::is_abstract_v<C>) {
    if constexpr (std::is_base_of_v<Component, C>)
      info.makeComponent = []() -> Component* { return new C(); };
    else
      info.makeShared = []() -> std::shared_ptr<void> { return std::make_shared<C>(); };
  }
  return info;
}

namespace detail {
struct Registration {
  explicit Registration(const ClassInfo& (*info)());
};
}  // namespace detail

}  // namespace engine

// In the class: `static const engine::ClassInfo& Class();`. In its .cpp file, for a class C with base B
// (`engine::NoBase` without a described one):
//   DESCRIBE(C, B, {"speed", &C::speed}, {"OnClick", &C::OnClick})
// Where two namespaces have a class of the same name, one of them takes another with DESCRIBE_AS(C, "GP::C",
// B, …).
#define DESCRIBE(C, B, ...) DESCRIBE_AS(C, #C, B, __VA_ARGS__)
#define DESCRIBE_AS(C, NAME, B, ...)                                                       \
  const ::engine::ClassInfo& C::Class() {                                                  \
    static const ::engine::ClassInfo info = ::engine::Describe<C, B>(NAME, {__VA_ARGS__}); \
    return info;                                                                           \
  }                                                                                        \
  static const ::engine::detail::Registration registered##C(&C::Class);
