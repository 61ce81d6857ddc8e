/*
 * Reads JSON straight into described values through the callbacks of nlohmann's SAX parser, and
 * builds small JSON texts through its tree types. Each scalar or opening bracket asks which slot
 * it belongs to: inside an object the last key has chosen it, inside a list a new item is added. A
 * stack of open containers tells the two apart, and a container without a type makes everything
 * within it be passed over. Splitting, quoting and writing work apart from that reader; splitting
 * shares its nesting limit.
 */
#include "engine/formats/Json.h"

#include <cmath>
#include <nlohmann/json.hpp>

namespace engine {

namespace {

using nlohmann::json;

constexpr size_t DeepestNesting = 200;

// Fills values as the parser meets them, without a tree in between.
class Filler : public json::json_sax_t {
 public:
  // The outermost value has no container around it, so its slot is set here and is then taken like
  // that of a member.
  Filler(const Type& type, void* value) : _next{&type, value} {}

  std::string error;

  bool null() override {
    // Takes the place without engaging an optional, unlike the other values. In a list a null
    // still adds an item: [1,null,3] gives three.
    Slot place = _TakePlace();
    if (place.type && place.type->kind == Type::Optional) place.type->resize(place.value, 0);
    return true;
  }
  bool boolean(bool read) override {
    Slot slot = _TakeSlot();
    if (!slot.type) return true;
    if (slot.type->kind != Type::Boolean) return _Mismatch();
    *static_cast<bool*>(slot.value) = read;
    return true;
  }
  bool number_integer(number_integer_t read) override {
    // Integers travel as decimal text beside the double, which is exact only up to 2^53.
    if (read >= 0) return number_unsigned(static_cast<number_unsigned_t>(read));
    return _Number(std::to_string(read), static_cast<double>(read));
  }
  bool number_unsigned(number_unsigned_t read) override {
    return _Number(std::to_string(read), static_cast<double>(read));
  }
  bool number_float(number_float_t read, const string_t&) override {
    // A whole real such as 3.0 becomes "3" and can fill an integer; 2.5 hands on an empty text.
    // The limit keeps the cast within int64_t.
    bool whole = read == std::floor(read) && std::abs(read) < 1e15;
    return _Number(whole ? std::to_string(static_cast<int64_t>(read)) : "", read);
  }
  bool string(string_t& read) override {
    Slot slot = _TakeSlot();
    if (!slot.type) return true;
    if (slot.type->kind != Type::Text) return _Mismatch();
    *static_cast<std::string*>(slot.value) = std::move(read);
    return true;
  }
  bool binary(binary_t&) override { return _Mismatch(); }

  bool start_object(size_t) override {
    Slot slot = _TakeSlot();
    if (slot.type && slot.type->kind != Type::Record && slot.type->kind != Type::Table) return _Mismatch();
    return _Begin(slot);
  }
  bool key(string_t& name) override {
    const Slot& object = _open.back();
    // Cleared first, so that the value of an unknown member can't land in the slot of the one
    // before.
    _next = {};
    if (!object.type) return true;
    if (object.type->kind == Type::Table) {
      // The table gets the key by address, so its key type has to be the text that is passed.
      if (object.type->key->kind != Type::Text) return _Mismatch();
      _next = {object.type->element, object.type->insert(object.value, &name)};
    } else if (const Member* member = object.type->record().Find(name); member && !member->isMethod) {
      _next = {member->type, member->Direct(object.value)};
      // A member without an address of its own is passed over like an unknown one.
      if (!_next.value) _next.type = nullptr;
    }
    // Moved last, since the lookup and the insert above still need it.
    _name = std::move(name);
    return true;
  }
  bool end_object() override { return _End(); }

  bool start_array(size_t) override {
    Slot slot = _TakeSlot();
    if (slot.type && slot.type->kind != Type::List) return _Mismatch();
    // Emptied first, so that the items replace the defaults and don't follow them.
    if (slot.type) slot.type->resize(slot.value, 0);
    return _Begin(slot);
  }
  bool end_array() override { return _End(); }

  bool parse_error(size_t, const std::string&, const json::exception& exception) override {
    error = exception.what();
    return false;
  }

 private:
  struct Slot {
    const Type* type = nullptr;  // null: the value is passed over
    void* value = nullptr;
  };

  // Where the value that comes now belongs.
  Slot _TakePlace() {
    Slot slot = _next;
    if (!_open.empty() && _open.back().type && _open.back().type->kind == Type::List) {
      const Slot& list = _open.back();
      // Counting again after the resize shows whether the list took one more place. If not, the
      // item is dropped and reading goes on.
      size_t count = list.type->count(list.value);
      list.type->resize(list.value, count + 1);
      if (list.type->count(list.value) == count) return {};  // a full array
      slot = {list.type->element, list.type->at(list.value, count)};
    } else if (!_open.empty() && !_open.back().type) {
      return {};
    }
    return slot;
  }
  // The same, within what is optional.
  Slot _TakeSlot() {
    Slot slot = _TakePlace();
    while (slot.type && slot.type->kind == Type::Optional) {
      slot.type->resize(slot.value, 1);
      slot = {slot.type->element, slot.type->at(slot.value, 0)};
    }
    return slot;
  }

  bool _Number(const std::string& whole, double read) {
    Slot slot = _TakeSlot();
    if (!slot.type) return true;
    // Integers depend on ReadText accepting the text; reals take whole numbers as well.
    if (slot.type->kind == Type::Integer) return ReadText(*slot.type, slot.value, whole) || _Mismatch();
    if (slot.type->kind != Type::Real) return _Mismatch();
    if (slot.type->size == sizeof(float))
      *static_cast<float*>(slot.value) = static_cast<float>(read);
    else
      *static_cast<double*>(slot.value) = read;
    return true;
  }

  bool _Begin(const Slot& slot) {
    _open.push_back(slot);
    if (_open.size() <= DeepestNesting) return true;
    error = "nested too deeply";
    return false;
  }
  bool _End() {
    _open.pop_back();
    return true;
  }
  bool _Mismatch() {
    // Names the last key read: for a plain item of a list that is the key of the list, for the
    // outermost value it is empty.
    error = "a value of another type at \"" + _name + "\"";
    return false;
  }

  std::vector<Slot> _open;  // objects and arrays around the present value
  Slot _next;
  std::string _name;
};

}  // namespace

bool ReadJson(std::string_view text, const Type& type, void* value, std::string* error) {
  Filler filler(type, value);
  // Values are stored while the parser runs, so a failure near the end leaves the earlier ones
  // written.
  bool read = json::sax_parse(text, &filler);
  if (!read && error) *error = filler.error;
  return read;
}

std::string WriteJson(const std::vector<std::pair<std::string, std::string>>& members) {
  auto object = nlohmann::ordered_json::object();
  // A name given twice keeps its first position and its last value.
  for (const auto& [name, value] : members) object[name] = value;
  // Invalid UTF-8 is replaced; by default dump would throw.
  return object.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

std::optional<std::vector<std::string>> SplitJsonList(std::string_view text) {
  bool isTooDeep = false;
  auto keep = [&](int depth, json::parse_event_t, json&) {
    // Once set, the flag makes the parser discard whatever follows, so the tree grows no deeper.
    isTooDeep |= static_cast<size_t>(depth) > DeepestNesting;
    return !isTooDeep;
  };
  // Without exceptions, broken JSON yields a discarded value, which is no array and ends in
  // nullopt below.
  const json list = json::parse(text, keep, false);
  if (isTooDeep || !list.is_array()) return std::nullopt;
  std::vector<std::string> items;
  for (const json& item : list) items.push_back(item.dump());
  return items;
}

std::string QuoteJson(std::string_view text) {
  return json(text).dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace engine
