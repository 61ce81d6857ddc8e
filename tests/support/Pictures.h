#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/drawing/Image.h"

// Compares what was drawn with a picture under tests/pictures/: at most 0.5 % of the pixels may differ by
// more than 16 of 255. `./check --accept` keeps those that are new or differ; look at them before you commit
// them.
//
//   EXPECT_PICTURE("gallery/text", drive.Picture());
#define EXPECT_PICTURE(name, image) EXPECT_EQ(pictures::Compare(name, image), "")

namespace pictures {

void Write(const std::string& path, const engine::Image& image);
// What is wrong, or nothing.
std::string Compare(const std::string& name, const engine::Image& drawn);

}  // namespace pictures
