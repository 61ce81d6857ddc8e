#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/drawing/Image.h"

// Compares what was drawn with a picture under tests/pictures/: at most 0.5 % of the pixels may differ by
// more than 16 of 255. `./check --accept` keeps new ones; look at them before you commit them.
//
//   EXPECT_PICTURE("gallery/text", Window::Read());
#define EXPECT_PICTURE(name, image) EXPECT_EQ(pictures::Compare(name, image), "")

namespace pictures {

inline void Write(const std::string& path, const engine::Image& image) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream(path, std::ios::binary) << image.ToPng();
}

// What is wrong, or nothing.
inline std::string Compare(const std::string& name, const engine::Image& drawn) {
  using engine::Color32;
  std::string kept = "tests/pictures/" + name + ".png";
  if (std::getenv("ORLUNDE_ACCEPT_PICTURES")) {
    Write(kept, drawn);
    return "";
  }
  std::ifstream file(kept, std::ios::binary);
  std::string bytes{std::istreambuf_iterator<char>(file), {}};
  auto expected = engine::Image::FromPng(bytes);
  std::string place = "build/pictures/" + name;
  if (!expected || expected->width != drawn.width || expected->height != drawn.height) {
    Write(place + ".png", drawn);
    return (expected ? "Another size than " : "There is no ") + kept + "; drawn: " + place + ".png";
  }
  size_t wrong = 0;
  engine::Image difference(drawn.width, drawn.height, Color32(0, 0, 0));
  for (size_t i = 0; i < drawn.pixels.size(); ++i) {
    Color32 a = drawn.pixels[i], b = expected->pixels[i];
    int most = std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
    if (most > 16) ++wrong;
    difference.pixels[i] = most > 16 ? Color32(255, most, most) : Color32(most * 4, most * 4, most * 4);
  }
  if (wrong * 200 <= drawn.pixels.size()) return "";
  Write(place + ".png", drawn);
  Write(place + ".difference.png", difference);
  return std::to_string(wrong) + " pixels differ from " + kept + "; drawn: " + place +
         ".png, difference: " + place + ".difference.png";
}

}  // namespace pictures
