/*
 * Writes values as text for the debug log, descending into nested ranges by recursion.
 */
#pragma once

#include <ranges>

#include "engine/objects/Type.h"
#include "foundation/system/Debug.h"

// Values as text, for the developers. Release builds say nothing.
struct P {
  template <class Value>
  static std::string T(const Value& x) {
    // A string is a range too; the second condition keeps it whole instead of listing its
    // characters.
    if constexpr (!Debug::isDebugBuild) {
      return "";
    } else if constexpr (std::ranges::range<const Value> &&
                         !std::convertible_to<const Value&, std::string_view>) {
      std::string text;
      // The numbers 1, 2 and 3 give "[1, 2, 3]".
      for (const auto& item : x) text += (text.empty() ? "" : ", ") + P::T(item);
      return "[" + text + "]";
    } else {
      return engine::WriteText(engine::TypeOf<Value>(), &x);
    }
  }
  template <class Value>
  static void L(const Value& x, std::string_view desc = "") {
    if constexpr (Debug::isDebugBuild) Debug::Log(std::string(desc) + " " + P::T(x));
  }
};
