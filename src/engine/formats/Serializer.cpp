/*
 * Turns described values into tagged bytes and back. Writer walks a value along its Type;
 * RecordReader walks the bytes along the type that is expected, or along none, which consumes the
 * same bytes and stores nothing. Both number classes and shared objects by first appearance, so
 * they have to meet them in the same order, even within fields that are passed over. The reader
 * rejects bytes by throwing BadBytes from any depth, and Deserialize turns that into false after
 * breaking up the objects made so far. AfterReading calls are queued and made at the end, except
 * within temporary fields.
 */
#include "engine/formats/Serializer.h"

#include <algorithm>
#include <cstring>
#include <deque>
#include <unordered_map>

#include "engine/objects/Value.h"

namespace engine {

namespace {

constexpr std::string_view RecordMagic = "ORL1";
// Counts nested Write or Read calls, not only records: a record in a list in a record is at level
// 3, and a chain of shared records takes a level for each link. Beyond it writing throws
// std::length_error, while reading fails as for damaged bytes.
constexpr int DeepestRecord = 400;

// Every value begins with its kind, so that a reader can pass over a field that its class has lost. Integers
// and reals take 8 bytes, counts 4, all little-endian.
//
// A class is written out at its first use: name, version, the names of its fields. Later uses name its
// number. A shared record is written at its first use, too.
enum Tag : uint8_t { None, Boolean, Integer, Real, Text, Record, List, Table, Shared, Any };

// What both sides leave out.
bool Stored(const Member& member) {
  // A member without a type counts as opaque. The writer's field names, their count and the values
  // all depend on this one answer, and the reader asks it again, so a change here changes the
  // format.
  switch (member.type ? member.type->kind : Type::Opaque) {
    case Type::Reference:
    case Type::Callable:
    case Type::Resource:
    case Type::Opaque:
      return false;
    default:
      return !member.isMethod;
  }
}

template <class... Candidates>
bool IsOneOf(const Type& type) {
  // Compares addresses, which relies on TypeOf giving the same object for a type each time.
  return ((&type == &TypeOf<Candidates>()) || ...);
}

bool IsEnumeration(const Type& type) {
  // An integer type counts as an enumeration when it is none of these eight.
  return type.kind == Type::Integer &&
         !IsOneOf<int8_t, uint8_t, int16_t, uint16_t, int32_t, uint32_t, int64_t, uint64_t>(type);
}

// Good for one value: the numbers of classes and objects start anew with each writer.
class Writer {
 public:
  std::string bytes{RecordMagic};

  void Write(const Type& type, const void* value) {
    if (++_depth > DeepestRecord) throw std::length_error("a record holds records too deeply");
    switch (type.kind) {
      case Type::Boolean:
        _Put(Boolean);
        _Put(*static_cast<const uint8_t*>(value));
        break;
      case Type::Integer: {
        _Put(Integer);
        int64_t number = 0;
        std::memcpy(&number, value, type.size);
        // The copy fills only the low bytes. Shifting up and back spreads the sign: an int8_t of
        // -2 is 0xFE, moves up by 56 bits and comes back as -2, while a uint8_t of 254 stays 254.
        int shift = 64 - static_cast<int>(type.size) * 8;
        if (type.isSigned) number = static_cast<int64_t>(static_cast<uint64_t>(number) << shift) >> shift;
        _Put(number);
        break;
      }
      case Type::Real:
        _Put(Real);
        // Floats are widened, so a field can change between float and double and still read older
        // bytes.
        _Put(type.size == 4 ? static_cast<double>(*static_cast<const float*>(value))
                            : *static_cast<const double*>(value));
        break;
      case Type::Text:
        _Put(Text);
        _PutText(*static_cast<const std::string*>(value));
        break;
      case Type::Record:
        _WriteRecord(type.record(), value);
        break;
      case Type::List:
      case Type::Optional:
        // An optional is written as a list of no item or one.
        _Put(List);
        _PutCount(type.count(value));
        for (size_t i = 0, count = type.count(value); i < count; ++i)
          Write(*type.element, type.at(const_cast<void*>(value), i));
        break;
      case Type::Table:
        _Put(Table);
        _PutCount(type.count(value));
        // Keys and elements alternate, and the count is that of the pairs.
        type.each(value, {[this, &type](const void* key, const void* element) {
                    Write(*type.key, key);
                    Write(*type.element, element);
                  }});
        break;
      case Type::Shared:
        _WriteShared(type, value);
        break;
      case Type::Any: {
        const Value& any = *static_cast<const Value*>(value);
        _Put(Any);
        // An empty name stands for an empty value, and nothing follows it.
        _PutText(any ? Name(*any.GetType()) : "");
        if (any) Write(*any.GetType(), any.Data());
        break;
      }
      default:
        // Kinds that aren't stored still leave a tag, so that a list of references, say, keeps its
        // count and the reader stays in step.
        _Put(None);
    }
    --_depth;
  }

  // Tells a type from every other that a mixed table can hold, except for enumerations of one size.
  static std::string Name(const Type& type) {
    // The number of the kind goes into the bytes, so reordering Type::Kind would make stored mixed
    // values unreadable. A record gives 0 for its size, because that changes with its fields; its
    // class name tells it apart. A signed integer of 4 bytes ends in ".4s".
    std::string name = std::to_string(type.kind) + "." +
                       std::to_string(type.kind == Type::Record ? 0 : type.size) + (type.isSigned ? "s" : "");
    if (IsEnumeration(type)) name += "e";
    if (type.record) name += " " + std::string(type.record().name);
    if (type.key) name += " " + Name(*type.key);
    if (type.element) name += " " + Name(*type.element);
    return name;
  }

 private:
  template <class T>
  void _Put(T value) {
    // Copies the bytes as they lie in memory, so the little-endian format rests on the machine
    // being so.
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void _PutCount(size_t count) { _Put(static_cast<uint32_t>(count)); }
  void _PutText(std::string_view text) {
    _PutCount(text.size());
    bytes += text;
  }

  void _WriteRecord(const ClassInfo& info, const void* record) {
    _Put(Record);
    // The size before the insertion is the next free number, so classes count 0, 1, 2. A number
    // that the reader hasn't met yet announces a definition.
    auto [known, first] = _classes.emplace(&info, _classes.size());
    _PutCount(known->second);
    if (first) {
      _PutText(info.name);
      _PutCount(static_cast<size_t>(info.version));
      _PutCount(static_cast<size_t>(std::count_if(info.members.begin(), info.members.end(), Stored)));
      for (const Member& member : info.members)
        if (Stored(member)) _PutText(member.name);
    }
    // The values follow in the order of the names above, without names of their own.
    for (const Member& member : info.members)
      if (Stored(member))
        member.Edit(const_cast<void*>(record), [&](void* field) { Write(*member.type, field); });
  }

  void _WriteShared(const Type& type, const void* value) {
    _Put(Shared);
    const ClassInfo* actual = nullptr;
    void* object = type.shared(value, &actual);
    // Number 0 is the null pointer, so objects count from 1.
    if (!object) return _PutCount(0);
    // The object gets its number before its fields are written, which ends cycles: if A holds B
    // and B holds A, they become 1 and 2, and the field in B is just the number 1. Only what is
    // reached through a shared pointer is numbered, not the outermost record.
    auto [known, first] = _objects.emplace(object, _objects.size() + 1);
    _PutCount(known->second);
    // Written by its actual class, so that a derived object keeps its own fields.
    if (first) _WriteRecord(*actual, object);
  }

  std::unordered_map<const ClassInfo*, size_t> _classes;
  std::unordered_map<const void*, size_t> _objects;
  int _depth = 0;
};

class BadBytes {};

class RecordReader {
 public:
  explicit RecordReader(std::string_view bytes) : _bytes(bytes) {}

  void ReadAll(const Type& type, void* value) {
    if (_Take(RecordMagic.size()) != RecordMagic) throw BadBytes();
    Read(&type, value);
    if (!_bytes.empty()) throw BadBytes();
    // The calls wait until the bytes have proved complete, so hooks on shared records find the
    // others filled, too.
    _CallHooks(0);
  }

  // After a failure: objects that hold each other would stay for ever.
  void Release() {
    // A fresh default written over each stored member drops the shared pointers in it. An object
    // of a lost class has neither info nor memory, hence the empty list.
    for (SharedObject& object : _objects)
      for (const Member& member : object.info ? object.info->members : std::vector<Member>())
        if (Stored(member)) member.Write(object.object.get(), Value::Of(*member.type).Data());
  }

 private:
  struct StoredClass {
    const ClassInfo* info;  // null for one that the program has lost
    // In the order of the bytes. Null marks a field that the class no longer has or stores; its
    // value must still be read to reach the next.
    std::vector<const Member*> members;
  };
  // Both are null for a lost class; the entry remains so that later numbers still fit.
  struct SharedObject {
    std::shared_ptr<void> object;
    const ClassInfo* info;
  };

  // Without a type, the value is passed over.
  void Read(const Type* type, void* value) {
    if (++_depth > DeepestRecord) throw BadBytes();
    auto expect = [type](std::initializer_list<Type::Kind> kinds) {
      if (type && std::find(kinds.begin(), kinds.end(), type->kind) == kinds.end()) throw BadBytes();
    };
    switch (_Get<uint8_t>()) {
      case None:
        // The value keeps what it had.
        break;
      case Boolean: {
        expect({Type::Boolean});
        bool read = _Get<uint8_t>() != 0;
        if (type) *static_cast<bool*>(value) = read;
        break;
      }
      case Integer: {
        expect({Type::Integer});
        // Taken before the type is looked at, because passing over has to move forward by the same
        // 8 bytes.
        int64_t read = _Get<int64_t>();
        if (!type) break;
        // An unsigned field sees the 8 bytes as uint64_t, so the upper half of its range doesn't
        // turn negative. A number that ReadText refuses counts as damage.
        std::string text =
            type->isSigned ? std::to_string(read) : std::to_string(static_cast<uint64_t>(read));
        if (!ReadText(*type, value, text)) throw BadBytes();
        break;
      }
      case Real: {
        expect({Type::Real});
        double read = _Get<double>();
        if (!type) break;
        if (type->size == 4)
          *static_cast<float*>(value) = static_cast<float>(read);
        else
          *static_cast<double*>(value) = read;
        break;
      }
      case Text: {
        expect({Type::Text});
        std::string_view read = _GetText();
        if (type) *static_cast<std::string*>(value) = read;
        break;
      }
      case Record:
        expect({Type::Record});
        _ReadRecord(type ? &type->record() : nullptr, value);
        break;
      case List:
        expect({Type::List, Type::Optional});
        _ReadList(type, value);
        break;
      case Table:
        expect({Type::Table});
        _ReadTable(type, value);
        break;
      case Shared:
        expect({Type::Shared});
        _ReadShared(type, value);
        break;
      case Any:
        expect({Type::Any});
        _ReadAny(type, value);
        break;
      default:
        throw BadBytes();
    }
    --_depth;
  }

  std::string_view _Take(size_t count) {
    // Reading goes through here, which makes this the one check against the end of the bytes.
    // _bytes holds what is still unread.
    if (count > _bytes.size()) throw BadBytes();
    std::string_view taken = _bytes.substr(0, count);
    _bytes.remove_prefix(count);
    return taken;
  }
  template <class T>
  T _Get() {
    T value;
    // Copied, because the bytes may lie at an address that isn't aligned for T.
    std::memcpy(&value, _Take(sizeof value).data(), sizeof value);
    return value;
  }
  // Everything takes at least a byte, so a count can't promise more than the rest holds.
  size_t _GetCount() {
    size_t count = _Get<uint32_t>();
    if (count > _bytes.size()) throw BadBytes();
    return count;
  }
  std::string_view _GetText() { return _Take(_Get<uint32_t>()); }

  const StoredClass& _GetClass() {
    size_t number = _Get<uint32_t>();
    // A known number stands alone, the next free one is followed by the definition, and a higher
    // one is damage.
    if (number < _classes.size()) return _classes[number];
    if (number > _classes.size()) throw BadBytes();
    StoredClass stored;
    std::string_view name = _GetText();
    stored.info = ClassInfo::ByName(name);
    int version = _Get<int32_t>();
    // Only a class that the program still has can differ in version; a lost one is passed over
    // whatever it says.
    if (stored.info && stored.info->version != version) throw BadBytes();
    size_t count = _GetCount();
    for (size_t i = 0; i < count; ++i) {
      std::string_view field = _GetText();
      const Member* member = stored.info ? stored.info->Find(field) : nullptr;
      stored.members.push_back(member && Stored(*member) ? member : nullptr);
    }
    _classes.push_back(std::move(stored));
    return _classes.back();
  }

  // The record has to be of the expected class; null passes it over.
  void _ReadRecord(const ClassInfo* expected, void* record) {
    const StoredClass& stored = _GetClass();
    if (expected && stored.info != expected) throw BadBytes();
    for (const Member* member : stored.members) {
      if (!expected || !member) {
        // Moves past the value; classes and shared objects first met in it still get their
        // numbers.
        Read(nullptr, nullptr);
        continue;
      }
      member->Edit(record, [&](void* field) {
        // Remembers where the queue stands, so that only the calls added by this field are made
        // early. Their addresses lie in a temporary when the member has no direct place.
        size_t hooks = _read.size();
        Read(member->type, field);
        if (!member->Direct(record)) _CallHooks(hooks);  // the field itself is about to go
      });
    }
    // Queued after the fields, which puts inner records first. The queue holds plain addresses, so
    // a record must not move until its call: a list gets its full length before its items are
    // read.
    if (expected && expected->Find("AfterReading")) _read.emplace_back(expected, record);
  }

  void _CallHooks(size_t from) {
    for (size_t i = from; i < _read.size(); ++i) _read[i].first->Call(_read[i].second, "AfterReading");
    // Cut back to where it began, so that no call is made twice.
    _read.resize(from);
  }

  void _ReadList(const Type* type, void* list) {
    size_t count = _GetCount();
    if (!type) {
      for (size_t i = 0; i < count; ++i) Read(nullptr, nullptr);
      return;
    }
    // The count is bounded only by the bytes left, while items may be far larger in memory: a
    // million items of 1000 bytes would need 1,000,000,000 bytes, above the limit of 268,435,456.
    if (count * type->element->size > MostBytes) throw BadBytes();
    type->resize(list, count);
    // A list or optional that can't take that many is an error here, whereas JSON passes over the
    // surplus.
    if (type->count(list) != count) throw BadBytes();
    for (size_t i = 0; i < count; ++i) Read(type->element, type->at(list, i));
  }

  void _ReadTable(const Type* type, void* table) {
    for (size_t i = 0, count = _GetCount(); i < count; ++i) {
      if (!type) {
        Read(nullptr, nullptr);
        Read(nullptr, nullptr);
        continue;
      }
      // The key is read into a value of its own, since insert needs it complete; the element is
      // then read in its place in the table.
      Value key = Value::Of(*type->key);
      Read(type->key, key.Data());
      Read(type->element, type->insert(table, key.Data()));
    }
  }

  void _ReadShared(const Type* type, void* shared) {
    size_t number = _Get<uint32_t>();
    if (number == 0) return;
    if (number > _objects.size() + 1) throw BadBytes();
    // Made even when the field is passed over, since a later field may refer to the object by its
    // number.
    if (number == _objects.size() + 1) _MakeObject();
    SharedObject known = _objects[number - 1];
    // The pointer is left as it is when the class of the object is lost.
    if (!type || !known.info) return;
    // The object may be of a derived class, but not of an unrelated one.
    if (!known.info->IsA(type->record())) throw BadBytes();
    type->share(shared, known.object, *known.info);
  }

  void _MakeObject() {
    if (_Get<uint8_t>() != Record) throw BadBytes();
    // The class is read ahead to learn what to create, then read again with the record.
    std::string_view rest = _bytes;
    size_t classes = _classes.size();
    const ClassInfo* info = _GetClass().info;
    _bytes = rest;  // the record reads its class itself
    // The definition must be forgotten, too. Otherwise its number would count as known, and
    // _ReadRecord would take the class name for the first field.
    _classes.resize(classes);
    if (info && !info->makeShared) throw BadBytes();
    // Listed before its fields are read, so that a reference back to it from inside finds it.
    _objects.push_back({info ? info->makeShared() : nullptr, info});
    // Fetched now, because the vector may move its entries as more objects are made; the object
    // itself stays.
    void* object = _objects.back().object.get();
    _ReadRecord(info, object);
  }

  void _ReadAny(const Type* type, void* value) {
    std::string_view name = _GetText();
    if (name.empty()) return;
    // Comes before the search, so that a value of an unknown type can still be passed over in a
    // lost field.
    if (!type) return Read(nullptr, nullptr);
    const Type* held = nullptr;
    // Enumerations of one size share a name; the last match is taken.
    for (const Type* known : KnownTypes())
      if (Writer::Name(*known) == name) held = known;
    if (!held || !held->construct) throw BadBytes();
    Value& any = *static_cast<Value*>(value);
    any = Value::Of(*held);
    Read(held, any.Data());
  }

  // The limit for one list, not for the whole reading.
  static constexpr size_t MostBytes = size_t{1} << 28;

  std::string_view _bytes;
  std::deque<StoredClass> _classes;  // which stay in their place while more are read
  // Keeps the objects alive until the reader goes, whether or not a field took them.
  std::vector<SharedObject> _objects;
  std::vector<std::pair<const ClassInfo*, void*>> _read;
  int _depth = 0;
};

}  // namespace

std::string Serialize(const Type& type, const void* value) {
  Writer writer;
  writer.Write(type, value);
  return std::move(writer.bytes);
}

bool Deserialize(std::string_view bytes, const Type& type, void* value) {
  RecordReader reader(bytes);
  try {
    reader.ReadAll(type, value);
    return true;
  } catch (const BadBytes&) {
    reader.Release();
    return false;
  }
}

}  // namespace engine
