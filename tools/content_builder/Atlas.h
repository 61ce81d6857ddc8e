#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "content_builder/Builder.h"
#include "content_builder/Picture.h"

namespace content {

// Packs pictures into one texture, or several where they don't fit. `path` is the atlas's
// resource path; each further page adds "_2", "_3" and so on to it.
Step AtlasStep(const std::vector<Source>& pictures, const Source& settings, const std::string& path);

struct Rectangle {
  int x = 0, y = 0, width = 0, height = 0;
};

// Places rectangles in a given area without overlap: each where it leaves the least room beside it.
class Packer {
 public:
  Packer(int width, int height) : _free{{0, 0, width, height}} {}
  // False where it lies outside or on something.
  bool PlaceAt(const Rectangle& place);
  // Sets x and y. False when there is no room left.
  bool Place(Rectangle* rectangle);

 private:
  void _Take(const Rectangle& place);

  std::vector<Rectangle> _free;  // every largest free rectangle; they overlap
};

}  // namespace content
