#pragma once

namespace Common {

// The separators of server records, from the outermost to the innermost list.
struct Separator {
  static constexpr char First = '|';
  // The one for a list inside a list that `separator` splits.
  static constexpr char Next(char separator) { return separator == '|' ? ',' : separator == ',' ? '#' : ' '; }
};

}  // namespace Common
