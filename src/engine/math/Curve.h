#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Type.h"

namespace engine {

// A value over time through keys with slopes: cubic Hermite between two keys, clamped outside them or
// looping. As text: "0 0, 0.5 1, 1 0 -2 0, loop", each key a time, a value and, where they are not flat, the
// slopes before and after it. "straight" at the end joins all keys by straight lines instead.
struct Curve {
  static const ClassInfo& Class();

  struct Key {
    static const ClassInfo& Class();

    float time = 0, value = 0;
    float in = 0, out = 0;  // slopes per second, before and after the key
  };

  Curve() = default;
  Curve(std::vector<Key> keys_, bool loops_ = false) : keys(std::move(keys_)), loops(loops_) {}
  static Curve Line(float fromTime, float fromValue, float toTime, float toValue);

  float At(float time) const;  // 0 without keys
  float Length() const { return keys.empty() ? 0 : keys.back().time; }

  bool FromText(std::string_view text);
  std::string ToText() const;

  std::vector<Key> keys;  // by rising time
  bool loops = false;     // repeats what lies between the first and the last key
};

// A colour over time, usually from 0 to 1, straight between its keys. As text: "0 #FF0000, 1 #FFCC0000".
struct Gradient {
  static const ClassInfo& Class();

  struct Key {
    static const ClassInfo& Class();

    float time = 0;
    Color color;
  };

  Gradient() = default;
  Gradient(std::vector<Key> keys_) : keys(std::move(keys_)) {}

  Color At(float time) const;  // white without keys

  bool FromText(std::string_view text);
  std::string ToText() const;

  std::vector<Key> keys;  // by rising time
};

}  // namespace engine
