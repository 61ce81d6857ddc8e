#pragma once

#include <cmath>

#include "engine/widgets/Label.h"

namespace GPExtension {

struct WIDAExtension {
  // How many lines the label printed.
  static int32_t GetNumLine(const engine::Label& label) {
    return static_cast<int32_t>(std::lround(label.PrintedSize().y / label.LineHeight()));
  }
};

}  // namespace GPExtension
