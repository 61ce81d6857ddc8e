/*
 * Reads a flat JSON object by listening to the parser instead of building a tree. Reader tracks
 * whether it is outside, in the object or in the list, and a callback that returns false stops the
 * parse, whereupon Read drops what was gathered.
 */
#include "network/FlatObject.h"

#include "core/Json.h"

namespace services {
namespace {

constexpr size_t memberLimit = 48, nameLimit = 64, listLimit = 10'000;

// Hears of each piece of the text; false ends the reading.
class Reader final : public Json::json_sax_t {
 public:
  explicit Reader(std::string_view listName) : _listName(listName) {}

  FlatObject read;

  // The exchange yields the former place, so only the outermost object passes and a nested one
  // ends the reading.
  bool start_object(size_t) override { return std::exchange(_place, Place::Object) == Place::Outside; }
  bool end_object() override { return true; }
  // Checked before the value is added: with 48 members present, a 49th name fails. So does a
  // repeated one.
  bool key(std::string& name) override {
    _name = name;
    return name.size() <= nameLimit && read.texts.size() < memberLimit && !read.texts.Has(name);
  }
  bool string(std::string& text) override {
    if (_place == Place::List)
      read.list.push_back(std::move(text));
    else if (_place == Place::Object)
      read.texts.Add(_name, std::move(text));
    return _place != Place::Outside && read.list.size() <= listLimit;
  }
  // The list's name goes into the texts with an empty value, so that it counts as a member and
  // can't come twice. A list within the list fails because the former place isn't Object.
  bool start_array(size_t) override {
    read.texts.Add(_name, "");
    return std::exchange(_place, Place::List) == Place::Object && !_listName.empty() && _name == _listName;
  }
  bool end_array() override {
    _place = Place::Object;
    return true;
  }

  bool null() override { return false; }
  bool boolean(bool) override { return false; }
  bool number_integer(int64_t) override { return false; }
  bool number_unsigned(uint64_t) override { return false; }
  bool number_float(double, const std::string&) override { return false; }
  bool binary(Json::binary_t&) override { return false; }
  bool parse_error(size_t, const std::string&, const Json::exception&) override { return false; }

 private:
  enum class Place { Outside, Object, List };

  std::string_view _listName;
  std::string _name;
  Place _place = Place::Outside;
};

}  // namespace

std::optional<FlatObject> FlatObject::Read(std::string_view text, std::string_view listName) {
  Reader reader(listName);
  if (!Json::sax_parse(text, &reader)) return std::nullopt;
  return std::move(reader.read);
}

}  // namespace services
