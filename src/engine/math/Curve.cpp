/*
 * Evaluates curves and gradients at a time and converts both from and to text. The two share the
 * helpers for splitting text, adding keys and finding the key after a time, and that search relies
 * on keys sorted by time. Reading goes into a separate object that replaces the old one only if
 * every piece was valid.
 */
#include "engine/math/Curve.h"

#include "engine/objects/ClassInfo.h"

namespace engine {

namespace {

// Splits at commas and hands on each trimmed piece until `use` refuses one.
template <class Use>
bool EachPiece(std::string_view text, Use use) {
  while (!text.empty()) {
    size_t end = std::min(text.find(','), text.size());
    std::string_view piece = text.substr(0, end);
    // Steps over the comma too, or to the end when there is none. A comma as the very last
    // character is therefore accepted, while a blank piece between two commas is refused.
    text.remove_prefix(std::min(end + 1, text.size()));
    size_t first = piece.find_first_not_of(' ');
    if (first == std::string_view::npos) return false;
    if (!use(piece.substr(first, piece.find_last_not_of(' ') + 1 - first))) return false;
  }
  return true;
}

template <class Key>
bool AddKey(std::vector<Key>* keys, std::string_view text) {
  Key key;
  // A key needs at least a time and a value, so a piece without a space is refused before it is
  // read.
  if (text.find(' ') == std::string_view::npos || !ReadText(TypeOf<Key>(), &key, text)) return false;
  // Equal times are allowed and make a jump; going back in time is not.
  if (!keys->empty() && key.time < keys->back().time) return false;
  keys->push_back(key);
  return true;
}

template <class Key>
std::string KeysText(const std::vector<Key>& keys) {
  std::string text;
  for (const Key& key : keys) text += (text.empty() ? "" : ", ") + WriteText(TypeOf<Key>(), &key);
  return text;
}

// The first key after `time`.
template <class Key>
auto After(const std::vector<Key>& keys, float time) {
  // Being strictly later than the time, the key found also lies strictly after the one before it,
  // even among keys of equal time. Dividing by the distance between the two is thus never by zero.
  return std::upper_bound(keys.begin(), keys.end(), time,
                          [](float t, const Key& key) { return t < key.time; });
}

}  // namespace

Curve Curve::Line(float fromTime, float fromValue, float toTime, float toValue) {
  float slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
  return Curve({{fromTime, fromValue, 0, slope}, {toTime, toValue, slope, 0}});
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  const Key &first = keys.front(), &last = keys.back();
  if (loops && time > last.time && last.time > first.time)
    time = first.time + std::fmod(time - first.time, last.time - first.time);
  auto right = After(keys, time);
  if (right == keys.begin()) return first.value;
  if (right == keys.end()) return last.value;
  const Key &a = right[-1], &b = *right;
  float length = b.time - a.time;
  float t = (time - a.time) / length;
  float t2 = t * t, t3 = t2 * t;
  // The slopes are per second but t runs from 0 to 1, hence the factor length. Halfway the values
  // weigh 0.5 each and the slopes 0.125 and -0.125 times length.
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.in;
}

bool Curve::FromText(std::string_view text) {
  Curve read;
  bool straight = false;
  bool valid = EachPiece(text, [&](std::string_view piece) {
    if (piece == "loop") return read.loops = true;
    if (piece == "straight") return straight = true;
    // No key may follow "loop" or "straight"; the two words themselves may come in either order.
    return !read.loops && !straight && AddKey(&read.keys, piece);
  });
  // Only the slopes are kept, not the word: "0 0, 2 1, straight" gives 0.5 on both sides of the
  // span. Two keys at the same time are left alone, as a jump has no slope.
  for (size_t i = 1; straight && i < read.keys.size(); ++i) {
    Key &a = read.keys[i - 1], &b = read.keys[i];
    if (b.time > a.time) a.out = b.in = (b.value - a.value) / (b.time - a.time);
  }
  if (valid) *this = std::move(read);
  return valid;
}

std::string Curve::ToText() const {
  return KeysText(keys) + (loops ? ", loop" : "");
}

Color Gradient::At(float time) const {
  if (keys.empty()) return Color::White;
  auto right = After(keys, time);
  if (right == keys.begin()) return keys.front().color;
  if (right == keys.end()) return keys.back().color;
  return Lerp(right[-1].color, right->color, (time - right[-1].time) / (right->time - right[-1].time));
}

bool Gradient::FromText(std::string_view text) {
  Gradient read;
  bool valid = EachPiece(text, [&read](std::string_view piece) { return AddKey(&read.keys, piece); });
  if (valid) *this = std::move(read);
  return valid;
}

std::string Gradient::ToText() const {
  return KeysText(keys);
}

#define DESCRIBE_NESTED(C, ...)                                           \
  const ClassInfo& C::Class() {                                           \
    static const ClassInfo info = Describe<C, NoBase>(#C, {__VA_ARGS__}); \
    return info;                                                          \
  }

DESCRIBE_NESTED(Curve::Key, {"time", &Curve::Key::time}, {"value", &Curve::Key::value},
                {"in", &Curve::Key::in}, {"out", &Curve::Key::out})
DESCRIBE_NESTED(Gradient::Key, {"time", &Gradient::Key::time}, {"color", &Gradient::Key::color})
DESCRIBE(Curve, NoBase, {"keys", &Curve::keys}, {"loops", &Curve::loops})
DESCRIBE(Gradient, NoBase, {"keys", &Gradient::keys})

}  // namespace engine
