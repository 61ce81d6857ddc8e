/*
 * Carries out the parts of `Wire` that need no template, with a single code path for writing and
 * reading, so that both directions keep the same layout.
 */
#include "multiplayer/records/Wire.h"

#include <cmath>

namespace MPGame {

void Wire::Real(float& value) {
  As<float>(value);
  Require(std::isfinite(value));
}

void Wire::Rounded(float& value, float offset, float factor) {
  int32_t whole = _Whole(std::nearbyint((value + offset) * factor));  // halves go to the even neighbour
  As<uint8_t>(whole);
  value = static_cast<float>(whole) / factor - offset;
}

void Wire::Text(std::string& text) {
  if (_writer)
    _writer->WriteText(text);
  else
    text = _reader->ReadText();
}

void Wire::Block(std::string& bytes) {
  size_t length = bytes.size();
  As<uint32_t>(length);
  if (_writer)
    _writer->bytes += bytes;
  else
    bytes = _reader->ReadBytes(length);
}

// A NaN fails the comparison as well and gives 0, because casting it, or a number beyond the range
// of `int32_t`, is undefined.
int32_t Wire::_Whole(float value) {
  return std::fabs(value) < 0x1p31f ? static_cast<int32_t>(value) : 0;
}

}  // namespace MPGame
