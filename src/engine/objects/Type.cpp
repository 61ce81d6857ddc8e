/*
 * Converts values to text and back by their Type alone, and keeps the list of types that Value
 * uses. ReadText and WriteText choose by kind, and for a record without a text form of its own
 * they call themselves for each field. Reading works on a copy wherever it could fail halfway, so
 * a bad text leaves the value as it was. The end describes the engine's vectors, colour, rectangle
 * and quaternion, whose fields these functions then walk like those of any record.
 */
#include "engine/objects/Type.h"

#include <charconv>
#include <limits>

#include "engine/objects/ClassInfo.h"
#include "engine/objects/Value.h"

namespace engine {

namespace {

template <class T>
bool ReadNumber(std::string_view text, T* number) {
  // from_chars takes a minus but no plus.
  if (!text.empty() && text[0] == '+') text.remove_prefix(1);
  T read{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
  // The whole text has to be used, so "12px" and "1 " are refused.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if constexpr (std::is_floating_point_v<T>) {
    // from_chars also accepts "inf" and "nan", which are not wanted in a field.
    if (!std::isfinite(read)) return false;
  }
  *number = read;
  return true;
}

// Integers of any width travel as 64 bits; the limits are those of the field.
bool ReadInteger(const Type& type, void* value, std::string_view text) {
  int64_t number = 0;
  // The upper half of this range doesn't fit int64_t, so it is parsed directly as unsigned.
  if (!type.isSigned && type.size == 8) return ReadNumber(text, static_cast<uint64_t*>(value));
  // Names go first, and only a text that names no member is tried as a number.
  std::optional<int64_t> named = type.valueOf ? type.valueOf(text) : std::nullopt;
  if (named)
    number = *named;
  else if (!ReadNumber(text, &number))
    return false;
  int bits = static_cast<int>(type.size) * 8;
  // For 8 bits the limits are -128 to 127 signed and 0 to 255 unsigned. At 64 bits the shifts
  // would overflow, and the parse has already checked the range.
  if (bits < 64) {
    int64_t least = type.isSigned ? -(int64_t{1} << (bits - 1)) : 0;
    int64_t most = type.isSigned ? (int64_t{1} << (bits - 1)) - 1 : (int64_t{1} << bits) - 1;
    if (number < least || number > most) return false;
  }
  std::memcpy(value, &number, type.size);  // little-endian
  return true;
}

// to_chars writes the shortest digits that read back as the same number, so 0.1f gives "0.1" and
// 1.0f gives "1".
template <class T>
std::string NumberText(T number) {
  char text[64];
  return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

std::string IntegerText(const Type& type, const void* value) {
  uint64_t bits = 0;
  std::memcpy(&bits, value, type.size);
  if (!type.isSigned) return NumberText(bits);
  // Spreads the sign of a narrow field over 64 bits: the byte 0xFE is shifted up by 56 and back
  // down, and prints as -2 rather than 254.
  int shift = 64 - static_cast<int>(type.size) * 8;
  return NumberText(static_cast<int64_t>(bits << shift) >> shift);
}

// The caller has checked for the leading "#", which is dropped here unseen.
bool ReadColor(std::string_view text, Color* color) {
  unsigned bits = 0;
  text.remove_prefix(1);
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8))
    return false;
  // Six digits have no alpha and become opaque: FF8000 turns into FF8000FF.
  if (text.size() == 6) bits = bits << 8 | 0xFF;
  *color = Color::FromBytes(static_cast<int>(bits >> 24), bits >> 16 & 0xFF, bits >> 8 & 0xFF, bits & 0xFF);
  return true;
}

// The fields in their order, separated by spaces; the last one takes the rest, missing ones keep their value.
bool ReadRecord(const Type& type, void* value, std::string_view text) {
  // Each type has a single Type object, so comparing addresses is enough to recognise a colour.
  if (&type == &TypeOf<Color>() && text.starts_with('#')) return ReadColor(text, static_cast<Color*>(value));
  const auto& members = type.record().members;
  for (const Member& member : members) {
    if (member.isMethod) continue;
    size_t start = text.find_first_not_of(' ');
    if (start == std::string_view::npos) return true;
    // For a Vector3, "1 2 3" gives "1", then "2", then "3". Because the last field runs to the
    // last character that is no space, a text there may contain spaces, while "1 2 3 4" fails on
    // "3 4".
    size_t end = &member == &members.back() ? text.find_last_not_of(' ') + 1 : text.find(' ', start);
    end = std::min(end, text.size());
    bool read = false;
    member.Edit(value,
                [&](void* field) { read = ReadText(*member.type, field, text.substr(start, end - start)); });
    if (!read) return false;
    text.remove_prefix(end);
  }
  // Reached with something left only when no field took it, as in a record without fields.
  return text.find_first_not_of(' ') == std::string_view::npos;
}

}  // namespace

static std::vector<const Type*>& MutableKnownTypes() {
  // Made at first use, as types are added while static variables are initialised, in no order to
  // rely on. It is never freed, so it can still be read during exit.
  static auto* known = new std::vector<const Type*>;
  return *known;
}
const std::vector<const Type*>& KnownTypes() {
  return MutableKnownTypes();
}

// The result only serves to initialise the constant `known`, which makes this run once for each
// type.
bool detail::Know(const Type& type) {
  MutableKnownTypes().push_back(&type);
  return true;
}

// Containers answer for their element, so a list of optional references gives true; a record asks
// its class.
bool MayRefer(const Type& type) {
  switch (type.kind) {
    case Type::Reference:
    case Type::Callable:
    case Type::Any:
      return true;
    case Type::List:
    case Type::Optional:
    case Type::Table:
      return MayRefer(*type.element);
    case Type::Record:
      return type.record().HasReferences();
    default:
      return false;
  }
}

bool ReadText(const Type& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Type::Boolean:
      if (text != "true" && text != "false" && text != "1" && text != "0") return false;
      *static_cast<bool*>(value) = text == "true" || text == "1";
      return true;
    case Type::Integer:
      return ReadInteger(type, value, text);
    case Type::Real:
      return type.size == 4 ? ReadNumber(text, static_cast<float*>(value))
                            : ReadNumber(text, static_cast<double*>(value));
    case Type::Text:
      *static_cast<std::string*>(value) = text;
      return true;
    case Type::Record: {
      if (type.fromText) return type.fromText(value, text);
      // The fields are read into a copy, which replaces the value only when all went well: "1 x 3"
      // would otherwise leave a vector with a new x and an old y.
      Value copy = Value::Of(type);
      type.assign(copy.Data(), value);
      if (!ReadRecord(type, copy.Data(), text)) return false;
      type.assign(value, copy.Data());
      return true;
    }
    case Type::Optional: {
      Value element = Value::Of(*type.element);
      if (!ReadText(*type.element, element.Data(), text)) return false;
      // An empty optional has no element to assign to, so one is made first, and only after the
      // text was read.
      type.resize(value, 1);
      type.element->assign(type.at(value, 0), element.Data());
      return true;
    }
    case Type::Resource:
      return type.load(value, std::string(text));
    default:
      return false;
  }
}

std::string WriteText(const Type& type, const void* value) {
  switch (type.kind) {
    case Type::Boolean:
      return *static_cast<const bool*>(value) ? "true" : "false";
    case Type::Integer:
      return IntegerText(type, value);
    case Type::Real:
      return type.size == 4 ? NumberText(*static_cast<const float*>(value))
                            : NumberText(*static_cast<const double*>(value));
    case Type::Text:
      return *static_cast<const std::string*>(value);
    case Type::Record: {
      if (type.toText) return type.toText(value);
      std::string text;
      for (const Member& member : type.record().members) {
        if (member.isMethod) continue;
        Value field = Value::Of(*member.type);
        member.Read(value, field.Data());
        // Single spaces match what ReadRecord splits at, so a Vector3 of 1, 2 and 3 is written as
        // "1 2 3" and can be read again.
        if (!text.empty()) text += ' ';
        text += WriteText(*member.type, field.Data());
      }
      return text;
    }
    default:
      return "";
  }
}

// Defines the table of a class that has no Class() of its own and registers it during static
// initialisation. C becomes both the class's name in the table and part of a variable's name, so
// it has to be a plain identifier.
#define DESCRIBE_VALUE(C, ...)                                            \
  const ClassInfo& ClassOf<C>::Class() {                                  \
    static const ClassInfo info = Describe<C, NoBase>(#C, {__VA_ARGS__}); \
    return info;                                                          \
  }                                                                       \
  static const detail::Registration registered##C(&ClassOf<C>::Class);

// The order of the fields is the order of the numbers in a text, so changing it changes what
// stored texts mean.
DESCRIBE_VALUE(Vector2, {"x", &Vector2::x}, {"y", &Vector2::y})
DESCRIBE_VALUE(Vector3, {"x", &Vector3::x}, {"y", &Vector3::y}, {"z", &Vector3::z})
DESCRIBE_VALUE(Vector4, {"x", &Vector4::x}, {"y", &Vector4::y}, {"z", &Vector4::z}, {"w", &Vector4::w})
DESCRIBE_VALUE(Color, {"r", &Color::r}, {"g", &Color::g}, {"b", &Color::b}, {"a", &Color::a})
DESCRIBE_VALUE(Rect, {"x", &Rect::x}, {"y", &Rect::y}, {"width", &Rect::width}, {"height", &Rect::height})
DESCRIBE_VALUE(Quaternion, {"x", &Quaternion::x}, {"y", &Quaternion::y}, {"z", &Quaternion::z},
               {"w", &Quaternion::w})

}  // namespace engine
