#pragma once

#include <array>
#include <concepts>
#include <cstring>
#include <map>
#include <memory>
#include <new>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Action.h"
#include "engine/objects/EnumNames.h"
#include "engine/resources/Resources.h"

namespace engine {

class ClassInfo;
class Value;

// How to handle a value without knowing its C++ type: the ground for class tables, templates, copies, clips,
// records. There is one for each C++ type, so addresses compare.
struct Type {
  enum Kind : uint8_t {
    Boolean,
    Integer,    // also enumerations
    Real,       // float or double
    Text,       // std::string
    Record,     // a described class, by value
    List,       // std::vector, std::array
    Table,      // a map
    Optional,   // std::optional
    Shared,     // std::shared_ptr to a described class
    Resource,   // std::shared_ptr to what is loaded by path: see Resources.h
    Reference,  // Ref
    Callable,   // Func
    Any,        // Value
    Opaque      // can only be copied
  };
  using Visitor = Action<const void*, const void*>;

  Kind kind = Opaque;
  bool isSigned = false;
  bool trivial = false;  // copied as bytes
  uint32_t size = 0;

  void (*construct)(void* at) = nullptr;
  void (*copy)(void* at, const void* from) = nullptr;  // constructs
  void (*relocate)(void* at, void* from) = nullptr;    // constructs, and destroys the old one
  void (*destroy)(void* at) = nullptr;
  void (*assign)(void* to, const void* from) = nullptr;
  bool (*equal)(const void* a, const void* b) = nullptr;  // null where it can't be compared
  size_t (*hash)(const void* value) = nullptr;            // likewise

  const ClassInfo& (*record)() = nullptr;  // of a record, of what a shared record or a reference names
  const Type* element = nullptr;           // of a list, an optional, a table's values
  const Type* key = nullptr;               // of a table

  // Lists and optionals. Resizing an array does nothing.
  size_t (*count)(const void* list) = nullptr;
  void (*resize)(void* list, size_t count) = nullptr;
  void* (*at)(void* list, size_t index) = nullptr;
  // Tables.
  void* (*insert)(void* table, const void* key) = nullptr;
  void (*each)(const void* table, const Visitor& visit) = nullptr;
  // Shared records: the object by its own class, and taking one made by `ClassInfo::makeShared`.
  void* (*shared)(const void* shared, const ClassInfo** actual) = nullptr;
  void (*share)(void* shared, std::shared_ptr<void> object, const ClassInfo& actual) = nullptr;
  // Resources by path.
  bool (*load)(void* resource, const std::string& path) = nullptr;
  // Records with a text form of their own: `bool FromText(std::string_view)`, `std::string ToText() const`.
  bool (*fromText)(void* record, std::string_view text) = nullptr;
  std::string (*toText)(const void* record) = nullptr;
  // Enumerations: the value of a member's name.
  std::optional<int64_t> (*valueOf)(std::string_view name) = nullptr;
  // Callables: binds methods of owners to what `map` gives for the owner.
  void (*rebind)(void* callable, const Func<Identity, Identity>& map) = nullptr;
  void (*add)(void* callable, const Action<>& action) = nullptr;  // null where a result is expected
};

template <class T>
const Type& TypeOf();

// All types that the program has used as values of `Value`, so that stored ones find back to them.
const std::vector<const Type*>& KnownTypes();

// Whether a value of this type can refer to owners, so that a copy of an object tree has to look into it.
bool MayRefer(const Type& type);

// A class described elsewhere, such as a vector of the engine, gives its table here.
template <class T>
struct ClassOf {};
#define DESCRIBED_ELSEWHERE(C)       \
  template <>                        \
  struct ClassOf<C> {                \
    static const ClassInfo& Class(); \
  };
DESCRIBED_ELSEWHERE(Vector2)
DESCRIBED_ELSEWHERE(Vector3)
DESCRIBED_ELSEWHERE(Vector4)
DESCRIBED_ELSEWHERE(Color)
DESCRIBED_ELSEWHERE(Rect)
DESCRIBED_ELSEWHERE(Quaternion)
#undef DESCRIBED_ELSEWHERE

template <class T>
concept Described = requires { T::Class(); } || requires { ClassOf<T>::Class(); };

template <class T>
const ClassInfo& GetClassOf() {
  if constexpr (requires { T::Class(); })
    return T::Class();
  else
    return ClassOf<T>::Class();
}

// A text as a value, and back: numbers, "true", "#RRGGBB" for colours, "1 2 3" for vectors and the like. An
// enumeration may be read by the names of its members too.
// False, and the value unchanged, where it doesn't parse.
bool ReadText(const Type& type, void* value, std::string_view text);
std::string WriteText(const Type& type, const void* value);

namespace detail {

bool Know(const Type& type);
template <class T>
inline const bool known = Know(TypeOf<T>());

const ClassInfo& ActualClass(const std::type_info& type, const ClassInfo& known);
void* CastToBase(void* object, const ClassInfo& from, const ClassInfo& to);

// What only some types have.
template <class T>
struct Special {
  static void Fill(Type& type) {
    if constexpr (std::is_same_v<T, bool>) {
      type.kind = Type::Boolean;
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
      type.kind = Type::Integer;
      if constexpr (std::is_enum_v<T>)
        type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
      else
        type.isSigned = std::is_signed_v<T>;
      if constexpr (std::is_enum_v<T> && !std::is_convertible_v<T, int>)
        type.valueOf = [](std::string_view name) {
          return ::detail::ValueAmong(::detail::EnumMembers<T>(), name);
        };
    } else if constexpr (std::is_floating_point_v<T>) {
      type.kind = Type::Real;
    } else if constexpr (std::is_same_v<T, std::string>) {
      type.kind = Type::Text;
    } else if constexpr (std::is_same_v<T, Value>) {
      type.kind = Type::Any;
    } else if constexpr (Described<T>) {
      type.kind = Type::Record;
      type.record = &GetClassOf<T>;
      if constexpr (requires(T& record) { record.FromText(std::string_view()); }) {
        type.fromText = [](void* record, std::string_view text) {
          return static_cast<T*>(record)->FromText(text);
        };
        type.toText = [](const void* record) { return static_cast<const T*>(record)->ToText(); };
      }
    }
  }
};

template <class List>
void FillList(Type& type) {
  type.kind = Type::List;
  type.element = &TypeOf<typename List::value_type>();
  type.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
  type.at = [](void* list, size_t i) -> void* { return &(*static_cast<List*>(list))[i]; };
}

template <class T>
struct Special<std::vector<T>> {
  static void Fill(Type& type) {
    FillList<std::vector<T>>(type);
    type.resize = [](void* list, size_t count) { static_cast<std::vector<T>*>(list)->resize(count); };
  }
};
template <>
struct Special<std::vector<bool>> {
  static void Fill(Type&) {}
};

template <class T, size_t N>
struct Special<std::array<T, N>> {
  static void Fill(Type& type) {
    FillList<std::array<T, N>>(type);
    type.resize = [](void*, size_t) {};
  }
};

template <class T>
struct Special<std::optional<T>> {
  using Optional = std::optional<T>;
  static void Fill(Type& type) {
    type.kind = Type::Optional;
    type.element = &TypeOf<T>();
    type.count = [](const void* optional) -> size_t {
      return static_cast<const Optional*>(optional)->has_value();
    };
    type.resize = [](void* optional, size_t count) {
      auto& value = *static_cast<Optional*>(optional);
      if (count == 0)
        value.reset();
      else if (!value)
        value.emplace();
    };
    type.at = [](void* optional, size_t) -> void* { return &**static_cast<Optional*>(optional); };
  }
};

template <class Map>
struct SpecialMap {
  static void Fill(Type& type) {
    type.kind = Type::Table;
    type.key = &TypeOf<typename Map::key_type>();
    type.element = &TypeOf<typename Map::mapped_type>();
    type.count = [](const void* map) { return static_cast<const Map*>(map)->size(); };
    type.insert = [](void* map, const void* key) -> void* {
      return &(*static_cast<Map*>(map))[*static_cast<const typename Map::key_type*>(key)];
    };
    type.each = [](const void* map, const Type::Visitor& visit) {
      for (const auto& [key, value] : *static_cast<const Map*>(map)) visit(&key, &value);
    };
  }
};
template <class K, class V>
struct Special<std::map<K, V>> : SpecialMap<std::map<K, V>> {};
template <class K, class V>
struct Special<std::unordered_map<K, V>> : SpecialMap<std::unordered_map<K, V>> {};

template <class T>
struct Special<std::shared_ptr<T>> {
  using Shared = std::shared_ptr<T>;
  static void Fill(Type& type) {
    if constexpr (requires { T::ReadResource; }) {
      type.kind = Type::Resource;
      type.load = [](void* resource, const std::string& path) {
        Shared loaded = Resources::Load<T>(path);
        if (!loaded) return false;
        *static_cast<Shared*>(resource) = std::move(loaded);
        return true;
      };
    } else if constexpr (Described<T>) {
      type.kind = Type::Shared;
      type.record = &GetClassOf<T>;
      type.shared = [](const void* shared, const ClassInfo** actual) -> void* {
        T* object = static_cast<const Shared*>(shared)->get();
        if (!object) return nullptr;
        *actual = &GetClassOf<T>();
        if constexpr (std::is_polymorphic_v<T>) {
          const ClassInfo* known = *actual;
          *actual = &ActualClass(typeid(*object), *known);
          if (*actual != known) return dynamic_cast<void*>(object);
        }
        return object;
      };
      type.share = [](void* shared, std::shared_ptr<void> object, const ClassInfo& actual) {
        T* pointer = object ? static_cast<T*>(CastToBase(object.get(), actual, GetClassOf<T>())) : nullptr;
        *static_cast<Shared*>(shared) = pointer ? Shared(std::move(object), pointer) : nullptr;
      };
    }
  }
};

template <class T>
struct Special<Ref<T>> {
  static void Fill(Type& type) {
    static_assert(sizeof(Ref<T>) == sizeof(Identity));
    type.kind = Type::Reference;
    if constexpr (Described<T>) type.record = &GetClassOf<T>;
  }
};

template <class Result, class... Args>
struct Special<Func<Result, Args...>> {
  using F = Func<Result, Args...>;
  static void Fill(Type& type) {
    type.kind = Type::Callable;
    type.rebind = [](void* callable, const Func<Identity, Identity>& map) {
      F& function = *static_cast<F*>(callable);
      if (Identity owner = function.GetOwner()) function = function.Rebound(map(owner));
    };
    if constexpr (std::is_void_v<Result>)
      type.add = [](void* callable, const Action<>& action) { *static_cast<F*>(callable) = F(action); };
  }
};

template <class... Args>
struct Special<ActionList<Args...>> {
  using List = ActionList<Args...>;
  static void Fill(Type& type) {
    type.kind = Type::Callable;
    type.rebind = [](void* list, const Func<Identity, Identity>& map) {
      static_cast<List*>(list)->Rebind(map);
    };
    type.add = [](void* list, const Action<>& action) { static_cast<List*>(list)->Add(action); };
  }
};

template <class T>
concept Hashable = requires(const T& value) {
  { std::hash<T>()(value) } -> std::convertible_to<size_t>;
};

template <class T>
constexpr bool Comparable = std::equality_comparable<T>;
template <class T>
constexpr bool Comparable<std::vector<T>> = Comparable<T>;
template <class K, class V>
constexpr bool Comparable<std::map<K, V>> = Comparable<V>;
template <class K, class V>
constexpr bool Comparable<std::unordered_map<K, V>> = Comparable<V>;

template <class T>
Type MakeType() {
  Type type;
  type.size = sizeof(T);
  type.trivial = std::is_trivially_copyable_v<T>;
  if constexpr (std::is_default_constructible_v<T>) type.construct = [](void* at) { new (at) T(); };
  if constexpr (std::is_copy_constructible_v<T>)
    type.copy = [](void* at, const void* from) { new (at) T(*static_cast<const T*>(from)); };
  if constexpr (std::is_move_constructible_v<T>)
    type.relocate = [](void* at, void* from) {
      T* old = static_cast<T*>(from);
      new (at) T(std::move(*old));
      old->~T();
    };
  type.destroy = [](void* at) { static_cast<T*>(at)->~T(); };
  if constexpr (std::is_copy_assignable_v<T>)
    type.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
  if constexpr (Comparable<T>)
    type.equal = [](const void* a, const void* b) {
      return static_cast<bool>(*static_cast<const T*>(a) == *static_cast<const T*>(b));
    };
  if constexpr (Hashable<T>)
    type.hash = [](const void* value) { return std::hash<T>()(*static_cast<const T*>(value)); };
  Special<T>::Fill(type);
  return type;
}

}  // namespace detail

template <class T>
const Type& TypeOf() {
  static const Type type = detail::MakeType<T>();
  return type;
}

}  // namespace engine
