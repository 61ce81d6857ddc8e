#pragma once

#include <vector>

#include "engine/drawing/Image.h"

// Pictures of one size in rows, each half as large: a whole road at a glance.
inline engine::Image ContactSheet(const std::vector<engine::Image>& pictures, int columns) {
  const int width = pictures.at(0).width / 2, height = pictures.at(0).height / 2;
  const int count = static_cast<int>(pictures.size()), rows = (count + columns - 1) / columns;
  engine::Image sheet(columns * width, rows * height, engine::Color32(0, 0, 0, 255));
  for (int i = 0; i < count; ++i)
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x)
        sheet.At(i % columns * width + x, (rows - 1 - i / columns) * height + y) =
            pictures[size_t(i)].At(2 * x, 2 * y);
  return sheet;
}
