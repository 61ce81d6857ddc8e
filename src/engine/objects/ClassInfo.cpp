/*
 * Keeps the run-time tables of classes and uses them to find a class, reach its fields and call
 * its methods by name. Before `main` each registration only queues a function pointer; the first
 * look-up runs them all and builds the indexes once, so a class announced later is not found.
 * Members are reached through an untyped object pointer plus an offset, and a class takes over its
 * base's members with shifted offsets, so one pointer serves them all.
 */
#include "engine/objects/ClassInfo.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/objects/Value.h"
#include "engine/platform/Log.h"

namespace engine {

namespace {

using InfoFunction = const ClassInfo& (*)();

// Classes announce themselves before `main`; the tables are made at the first look-up.
std::vector<InfoFunction>& Announced() {
  // Made on first use, since registrations in other source files may run before this file's own
  // statics, and not deleted.
  static auto* announced = new std::vector<InfoFunction>;
  return *announced;
}

struct Classes {
  std::vector<const ClassInfo*> all;
  std::unordered_map<std::string_view, const ClassInfo*> byName;
  std::unordered_map<std::type_index, const ClassInfo*> byType;

  Classes() {
    for (InfoFunction function : Announced()) {
      // This call also describes the base if need be, so the order of announcement doesn't matter.
      const ClassInfo& info = function();
      all.push_back(&info);
      byType[*info.type] = &info;
      // The first class keeps a disputed name; the later one is still found by type.
      if (!byName.emplace(info.name, &info).second)
        Log::Error("two classes are registered as " + std::string(info.name));
    }
  }
};

const Classes& AllClasses() {
  static const auto* classes = new Classes;
  return *classes;
}

}  // namespace

detail::Registration::Registration(InfoFunction info) {
  Announced().push_back(info);
}

const ClassInfo& detail::ActualClass(const std::type_info& type, const ClassInfo& known) {
  if (type == *known.type) return known;
  const ClassInfo* actual = ClassInfo::ByType(type);
  return actual ? *actual : known;
}

void* detail::CastToBase(void* object, const ClassInfo& from, const ClassInfo& to) {
  for (const ClassInfo* info = &from; info; info = info->base) {
    if (info == &to) return object;
    // Offsets add up on the way: with a base at 16 whose own base is at 8, the pointer moves by
    // 24.
    object = static_cast<char*>(object) + info->_baseOffset;
  }
  return nullptr;
}

Member::TemporaryValue::TemporaryValue(const Type& type_)
    : type(type_), at(type_.size <= sizeof room ? room : ::operator new(type_.size)) {
  type.construct(at);
}

Member::TemporaryValue::~TemporaryValue() {
  type.destroy(at);
  if (at != room) ::operator delete(at);
}

void Member::Read(const void* object, void* value) const {
  void* target = const_cast<char*>(static_cast<const char*>(object)) + _offset;
  // The thunk goes first: a member with accessors has a type too, but no field at `target`.
  if (_read)
    _read(*this, target, value);
  else if (type->trivial)
    std::memcpy(value, target, type->size);
  else
    type->assign(value, target);
}

void Member::Write(void* object, const void* value) const {
  void* target = static_cast<char*>(object) + _offset;
  if (_write)
    _write(*this, target, const_cast<void*>(value));
  else if (type->trivial)
    std::memcpy(target, value, type->size);
  else
    type->assign(target, value);
}

void Member::Call(void* object, const void* argument) const {
  // A field has no `_call`, so callers check `isMethod` first.
  _call(*this, static_cast<char*>(object) + _offset, const_cast<void*>(argument));
}

void ClassInfo::_TakeBase(const ClassInfo& from, ptrdiff_t offset) {
  base = &from;
  _baseOffset = offset;
  // Replaces the whole list, so it has to run before the class's own members are added.
  members = from.members;
  for (Member& member : members) member._offset += offset;
}

std::string FullName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> text(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
  std::string full = status == 0 ? text.get() : type.name();
  for (size_t at; (at = full.find("::")) != std::string::npos;) full.replace(at, 2, ".");
  return full;
}

bool ClassInfo::IsA(const ClassInfo& other) const {
  for (const ClassInfo* info = this; info; info = info->base)
    if (info == &other) return true;
  return false;
}

const Member* ClassInfo::Find(std::string_view member) const {
  // From the end, because the base's members come first and the class's own should win.
  for (size_t i = members.size(); i-- > 0;)
    if (members[i].name == member) return &members[i];
  return nullptr;
}

bool ClassInfo::HasReferences() const {
  if (_hasReferences < 0) {
    _hasReferences = 1;  // for records that hold lists of themselves
    bool found = false;
    // A method without an argument has a null `type`, so `isMethod` must be tested before it is
    // dereferenced.
    for (const Member& member : members) found |= !member.isMethod && MayRefer(*member.type);
    _hasReferences = found;
  }
  return _hasReferences != 0;
}

const ClassInfo* ClassInfo::ByName(std::string_view name) {
  const auto& byName = AllClasses().byName;
  auto found = byName.find(name);
  if (found != byName.end()) return found->second;
  Log::Warning("no class is registered as \"" + std::string(name) + "\"");
  return nullptr;
}

const ClassInfo* ClassInfo::ByType(const std::type_info& type) {
  const auto& byType = AllClasses().byType;
  auto found = byType.find(type);
  return found != byType.end() ? found->second : nullptr;
}

std::vector<const ClassInfo*> ClassInfo::All() {
  return AllClasses().all;
}

bool ClassInfo::Call(void* object, std::string_view method, const Value* argument) const {
  const Member* member = Find(method);
  if (!member || !member->isMethod) return false;
  if (!member->type) {
    member->Call(object, nullptr);
    return true;
  }
  if (argument && argument->GetType() == member->type) {
    member->Call(object, argument->Data());
    return true;
  }
  // Another type goes through text. Without an argument the method gets the freshly made value; if
  // the text can't be read, it isn't called.
  Value converted = Value::Of(*member->type);
  if (argument && *argument &&
      !ReadText(*member->type, converted.Data(), WriteText(*argument->GetType(), argument->Data())))
    return false;
  member->Call(object, converted.Data());
  return true;
}

}  // namespace engine
