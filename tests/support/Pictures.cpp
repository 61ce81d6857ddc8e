/*
 * Compares a drawn image with its kept PNG pixel by pixel, and on failure leaves the drawn one and
 * a map of the differences under build/pictures/. The paths are relative, so tests have to run in
 * the project's root folder.
 */
#include "support/Pictures.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/platform/Storage.h"

using engine::Color32;
using engine::Image;

namespace pictures {

namespace {

constexpr int Tolerance = 16;

int Distance(Color32 a, Color32 b) {
  // The channel that differs most decides, alpha included.
  return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
}

// Both images must have the same size; Compare checks that before it calls this or Difference.
size_t WrongPixels(const Image& a, const Image& b) {
  size_t wrong = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i) wrong += Distance(a.pixels[i], b.pixels[i]) > Tolerance;
  return wrong;
}

Image Difference(const Image& a, const Image& b) {
  Image difference(a.width, a.height);
  for (size_t i = 0; i < a.pixels.size(); ++i) {
    int most = Distance(a.pixels[i], b.pixels[i]);
    // Wrong pixels turn red and get paler the more they differ. Tolerated ones are grey and
    // brightened: a difference of 10 becomes 40, and 16 becomes 64.
    difference.pixels[i] =
        most > Tolerance ? Color32(255, most, most) : Color32(most * 4, most * 4, most * 4);
  }
  return difference;
}

}  // namespace

void Write(const std::string& path, const Image& image) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream(path, std::ios::binary) << image.ToPng();
}

std::string Compare(const std::string& name, const Image& drawn) {
  const std::string kept = "tests/pictures/" + name + ".png", place = "build/pictures/" + name;
  const auto expected = Image::FromPng(engine::Storage::Read(kept).value_or(""));
  const bool sameSize = expected && expected->width == drawn.width && expected->height == drawn.height;
  const size_t wrong = sameSize ? WrongPixels(drawn, *expected) : 0;
  // 200 times the wrong pixels is the 0.5 %: of 10000 pixels, 50 may be wrong, and 51 fail.
  if (sameSize && wrong * 200 <= drawn.pixels.size()) return "";

  if (std::getenv("ORLUNDE_ACCEPT_PICTURES")) {
    Write(kept, drawn);
    std::printf("Kept: %s\n", kept.c_str());
    return "";
  }
  Write(place + ".png", drawn);
  if (!sameSize)
    return (expected ? "Another size than " : "There is no ") + kept + "; drawn: " + place + ".png";
  Write(place + ".difference.png", Difference(drawn, *expected));
  return std::to_string(wrong) + " pixels differ from " + kept + "; drawn: " + place +
         ".png, difference: " + place + ".difference.png";
}

}  // namespace pictures
