/*
 * Adds and subtracts number arrays in place, item by item, and joins them to text through one
 * shared template.
 */
#include "foundation/containers/MArray.h"

namespace CV {

namespace {

template <class N>
std::string Join(std::span<const N> numbers, std::string_view separator) {
  std::string text;
  for (size_t i = 0; i < numbers.size(); ++i) {
    // No separator trails: 3 and 5 joined by a comma give "3,5", and no numbers give an empty
    // text.
    if (i > 0) text += separator;
    text += std::to_string(numbers[i]);
  }
  return text;
}

}  // namespace

void IntArray::Add(std::span<int32_t> a, std::span<const int32_t> b) {
  // The length of a decides, so b must have at least as many items; further ones are ignored.
  for (size_t i = 0; i < a.size(); ++i) a[i] += b[i];
}

void IntArray::Subtract(std::span<int32_t> a, std::span<const int32_t> b) {
  for (size_t i = 0; i < a.size(); ++i) a[i] -= b[i];
}

std::string IntArray::JoinToString(std::span<const int32_t> a, std::string_view separator) {
  return Join(a, separator);
}

void LongArray::Add(std::span<Long> a, std::span<const Long> b) {
  for (size_t i = 0; i < a.size(); ++i) a[i] += b[i];
}

void LongArray::Subtract(std::span<Long> a, std::span<const Long> b) {
  for (size_t i = 0; i < a.size(); ++i) a[i] -= b[i];
}

std::string ArrayExtensions::JoinToString(std::span<const uint32_t> a, std::string_view separator) {
  return Join(a, separator);
}

}  // namespace CV
