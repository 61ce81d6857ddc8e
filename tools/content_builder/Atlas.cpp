/*
 * Turns a folder's pictures and its settings text into atlas pages, each a packed picture and a
 * text index of where its sprites lie. The settings are read first, since they decide how each
 * picture is read, cut and bordered. The sprites are then sorted by size and packed page after
 * page until none is left, and each page is drawn from the cells that packing has filled in.
 * Packer keeps the free room of one page as overlapping rectangles. AtlasStep wraps all this as a
 * step that runs later.
 */
#include "content_builder/Atlas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <optional>
#include <set>

#include "content_builder/SourceText.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr int LargestPage = 4096;
constexpr int Rim = 1;  // each sprite's edge is repeated around it, so that sampling meets no neighbour
// Transparent edges are cut off where that saves at least this much; most sprites stay whole and simple.
constexpr int LeastPixelsSaved = 2048;
constexpr double LeastShareSaved = 0.2;

// Code below fills this with braces, so the order left, right, top, bottom must stay.
struct Edges {
  int left = 0, right = 0, top = 0, bottom = 0;
};

struct Settings {
  int scale = 2;
  bool trim = true, layers = false, onePage = false;
  Rectangle page;                        // of no size unless it is fixed
  std::map<std::string, Edges> borders;  // in units
  std::map<std::string, std::pair<int, int>> places;
  std::map<std::string, int> lines;  // where a sprite is named
};

// A sprite has a cut or a border, not both. ReadSprite sets the size of the cell and Pack its x
// and y.
struct Sprite {
  std::string name;
  Picture picture;
  Edges cut, border;                         // in pixels
  std::optional<std::pair<int, int>> fixed;  // where a table asks for the place
  Rectangle cell;                            // with the rim
};

Settings ReadSettings(const Source& source) {
  Settings settings;
  for (const Line& line : ReadLines(source.origin, source.text)) {
    const std::string& what = line.Word(0);
    // Remembered so that ReadSprites can point at the line when no picture has that name.
    if (what == "border" || what == "place") settings.lines[line.Word(1)] = line.Number();
    if (what == "scale") {
      settings.scale = line.Whole(1, 1, 4);
    } else if (what == "whole") {
      settings.trim = false;
    } else if (what == "layers") {
      settings.layers = true;
    } else if (what == "page") {
      settings.onePage = true;
      // Without numbers the sprites must still share one page, but its size is searched for.
      if (line.Has(1)) settings.page = {0, 0, line.Whole(1, 1, LargestPage), line.Whole(2, 1, LargestPage)};
    } else if (what == "border") {
      Edges edges;
      edges.left = line.Whole(2, 0, LargestPage);
      // One number serves all four edges: "border Frame 12" gives 12 everywhere, "border Frame 12
      // 8 4 6" gives left 12, right 8, top 4 and bottom 6.
      edges.right = line.Has(3) ? line.Whole(3, 0, LargestPage) : edges.left;
      edges.top = line.Has(3) ? line.Whole(4, 0, LargestPage) : edges.left;
      edges.bottom = line.Has(3) ? line.Whole(5, 0, LargestPage) : edges.left;
      settings.borders[line.Word(1)] = edges;
    } else if (what == "place") {
      // A place is that of the picture itself. The rim lies before it, so the lowest place, 1,
      // puts the cell at 0.
      settings.places[line.Word(1)] = {line.Whole(2, Rim, LargestPage), line.Whole(3, Rim, LargestPage)};
    } else {
      line.Fail("unknown setting " + what + ": expected scale, whole, layers, page, border or place");
    }
  }
  return settings;
}

// Counts the rows and columns at each side whose alpha is 0 throughout. In a picture 100 wide with
// something visible from column 10 to 79, left is 10 and right is 100 - 1 - 79 = 20.
Edges TransparentEdges(const Picture& picture) {
  int left = picture.width, right = -1, top = picture.height, bottom = -1;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x)
      if (picture.At(x, y)[3]) {
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
      }
  // Nothing is visible. Without this the edges would add up to more than the picture, and Cut
  // would ask for one of negative size.
  if (right < 0) return {};
  return {left, picture.width - 1 - right, top, picture.height - 1 - bottom};
}

// Both limits must be met. With 10 clear pixels on every side, 100 × 100 becomes 80 × 80 and saves
// 3600 pixels, over 2048 and over a fifth, so it is cut. 200 × 200 would save 7600, less than a
// fifth of 40000, and stays whole.
void Cut(Sprite* sprite) {
  Edges cut = TransparentEdges(sprite->picture);
  const Picture& whole = sprite->picture;
  Picture part(whole.width - cut.left - cut.right, whole.height - cut.top - cut.bottom);
  int saved = whole.width * whole.height - part.width * part.height;
  if (saved < LeastPixelsSaved || saved < LeastShareSaved * whole.width * whole.height) return;
  for (int y = 0; y < part.height; ++y)
    std::memcpy(part.At(0, y), whole.At(cut.left, y + cut.top), size_t(part.width) * 4);
  // `whole` refers to this same picture, so the rows must be copied before it is replaced.
  sprite->picture = std::move(part);
  sprite->cut = cut;
}

Sprite ReadSprite(const Source& source, const Settings& settings, const std::string& layer = "") {
  Sprite sprite;
  sprite.name = layer.empty() ? source.path.stem().string() : layer;
  sprite.picture = ReadPicture(source, settings.scale, layer);
  if (auto place = settings.places.find(sprite.name); place != settings.places.end())
    sprite.fixed = place->second;
  if (auto border = settings.borders.find(sprite.name); border != settings.borders.end()) {
    Edges edges = border->second;
    // Borders are given in units and kept in pixels: at scale 2, 12 on the left and right need a
    // picture at least 48 pixels wide.
    sprite.border = {edges.left * settings.scale, edges.right * settings.scale, edges.top * settings.scale,
                     edges.bottom * settings.scale};
    if (sprite.border.left + sprite.border.right > sprite.picture.width ||
        sprite.border.top + sprite.border.bottom > sprite.picture.height)
      throw SourceError(source.path, 0, "smaller than its borders");
  } else if (settings.trim) {
    // Only pictures without borders come here, as borders are measured from the edges of the whole
    // picture.
    Cut(&sprite);
  }
  SpreadColours(&sprite.picture);
  // Must follow the cut, which may have made the picture smaller.
  sprite.cell.width = sprite.picture.width + 2 * Rim;
  sprite.cell.height = sprite.picture.height + 2 * Rim;
  return sprite;
}

// Places as many as fit, in order, and gives the others back.
std::vector<Sprite*> Pack(const std::vector<Sprite*>& sprites, int width, int height, bool* fixedFit) {
  // Each call starts with an empty page and overwrites the cells, so only the last call's places
  // count.
  Packer packer(width, height);
  std::vector<Sprite*> left;
  *fixedFit = true;
  // Fixed sprites go first, before others can take their room. One that doesn't fit clears
  // `fixedFit` and is not given back, so all fixed sprites belong to the first page.
  for (Sprite* sprite : sprites)
    if (sprite->fixed) {
      sprite->cell.x = sprite->fixed->first - Rim, sprite->cell.y = sprite->fixed->second - Rim;
      *fixedFit = packer.PlaceAt(sprite->cell) && *fixedFit;
    }
  for (Sprite* sprite : sprites)
    if (!sprite->fixed && !packer.Place(&sprite->cell)) left.push_back(sprite);
  return left;
}

// The smallest page that holds all, else a full one.
Rectangle SmallestPage(const std::vector<Sprite*>& sprites) {
  constexpr int Step = 64;
  int area = 0;
  for (const Sprite* sprite : sprites) area += sprite->cell.width * sprite->cell.height;
  Rectangle best;
  bool fixedFit = true;
  for (int width = Step; width <= LargestPage; width += Step) {
    // Only a page of less area than the best so far is of interest: after 256 × 256, a width of
    // 512 allows heights up to 65535 / 512 = 127, so just 64 is tried.
    int largest = best.width > 0 ? (best.width * best.height - 1) / width : LargestPage;
    // Lower heights can't hold the sum of the cells. For an area of 10000 and a width of 64, the
    // search starts at 10000 / 64 = 156, rounded down to 128.
    for (int height = area / width / Step * Step; height <= std::min(largest, LargestPage); height += Step)
      if (Pack(sprites, width, height, &fixedFit).empty() && fixedFit) {
        best = {0, 0, width, height};
        break;
      }
  }
  return best.width > 0 ? best : Rectangle{0, 0, LargestPage, LargestPage};
}

// Places as many as fit; `sprites` keeps what is left over.
void PackPage(std::vector<Sprite*>* sprites, const Settings& settings, const fs::path& folder) {
  // The search has left the cells as its last trial set them, so the chosen page is packed once
  // more below.
  Rectangle page = settings.page.width > 0 ? settings.page : SmallestPage(*sprites);
  bool fixedFit = true;
  auto left = Pack(*sprites, page.width, page.height, &fixedFit);
  if (settings.onePage && !left.empty())
    throw SourceError(folder / "atlas.txt", 0, "the page has no room for " + left[0]->name);
  if (!fixedFit) throw SourceError(folder / "atlas.txt", 0, "the fixed places overlap or lie outside");
  // Nothing was placed, and another page would fare no better: without this error the loop in
  // MakeAtlas would not end.
  if (left.size() == sprites->size())
    throw SourceError(folder / left[0]->name, 0, "too large for an atlas: " + std::to_string(LargestPage));
  std::erase_if(*sprites,
                [&](Sprite* sprite) { return std::find(left.begin(), left.end(), sprite) == left.end(); });
}

// Clamping repeats the nearest edge pixel in the rim: for a picture 10 wide, cell columns 0 and 11
// take picture columns 0 and 9.
void Draw(const Sprite& sprite, Picture* page) {
  const Picture& picture = sprite.picture;
  for (int y = 0; y < sprite.cell.height; ++y)
    for (int x = 0; x < sprite.cell.width; ++x)
      std::memcpy(
          page->At(sprite.cell.x + x, sprite.cell.y + y),
          picture.At(std::clamp(x - Rim, 0, picture.width - 1), std::clamp(y - Rim, 0, picture.height - 1)),
          4);
}

// Place and size are those of the picture without its rim. Adding the cut edges to the size gives
// back the whole picture.
std::string IndexLine(const Sprite& sprite) {
  std::string line;
  for (int number : {sprite.cell.x + Rim, sprite.cell.y + Rim, sprite.picture.width, sprite.picture.height,
                     sprite.cut.left, sprite.cut.right, sprite.cut.top, sprite.cut.bottom, sprite.border.left,
                     sprite.border.right, sprite.border.top, sprite.border.bottom})
    line += std::to_string(number) + " ";
  return line + sprite.name + "\n";
}

std::vector<Sprite> ReadSprites(const std::vector<Source>& pictures, const Settings& settings,
                                const fs::path& folder) {
  std::vector<Sprite> sprites;
  for (const Source& picture : pictures)
    if (settings.layers)
      for (const std::string& layer : LayersOf(picture))
        sprites.push_back(ReadSprite(picture, settings, layer));
    else
      sprites.push_back(ReadSprite(picture, settings));
  // The index knows a sprite by its name alone, so names must differ even between layers of
  // different pictures.
  std::set<std::string> names;
  for (const Sprite& sprite : sprites)
    if (!names.insert(sprite.name).second)
      throw SourceError(folder, 0, "two sprites are named " + sprite.name);
  for (const auto& [name, line] : settings.lines)
    if (!names.contains(name)) throw SourceError(folder / "atlas.txt", line, "there is no picture " + name);
  return sprites;
}

std::vector<BuiltFile> MakeAtlas(const std::vector<Source>& pictures, const Source& settingsSource,
                                 const std::string& path) {
  const fs::path folder = settingsSource.path.parent_path();
  Settings settings = ReadSettings(settingsSource);
  std::vector<Sprite> sprites = ReadSprites(pictures, settings, folder);

  std::vector<Sprite*> left;
  // From here on pointers into `sprites` are in use, so the vector must not grow any more.
  for (Sprite& sprite : sprites) left.push_back(&sprite);
  // Large sprites go first, while there is still room for them. Equal ones keep their order, so
  // the same input gives the same pages.
  std::stable_sort(left.begin(), left.end(), [](const Sprite* a, const Sprite* b) {
    return std::max(a->cell.width, a->cell.height) > std::max(b->cell.width, b->cell.height);
  });

  std::vector<BuiltFile> files;
  for (int number = 1; !left.empty(); ++number) {
    std::vector<Sprite*> before = left;
    PackPage(&left, settings, folder);
    // `before` now holds just the sprites that this page took.
    std::erase_if(before,
                  [&](Sprite* sprite) { return std::find(left.begin(), left.end(), sprite) != left.end(); });
    std::sort(before.begin(), before.end(), [](Sprite* a, Sprite* b) { return a->name < b->name; });
    Rectangle area;
    for (const Sprite* sprite : before) {  // what stayed free at the edges is left out
      // Sides are rounded up to a multiple of 4: 130 becomes 133 / 4 * 4 = 132.
      area.width = std::max(area.width, (sprite->cell.x + sprite->cell.width + 3) / 4 * 4);
      area.height = std::max(area.height, (sprite->cell.y + sprite->cell.height + 3) / 4 * 4);
    }
    if (settings.page.width > 0) area = settings.page;
    Picture page(area.width, area.height);
    std::string index = "atlas 1\n" + std::to_string(area.width) + " " + std::to_string(area.height) + " " +
                        std::to_string(settings.scale) + "\n";
    for (const Sprite* sprite : before) {
      Draw(*sprite, &page);
      index += IndexLine(*sprite);
    }
    std::string name = path + (number > 1 ? "_" + std::to_string(number) : "");
    files.push_back({name + ".picture", ToPacked(page, settings.scale)});
    files.push_back({name + ".atlas", index});
  }
  return files;
}

// Rectangles that only touch don't overlap, so cells may lie edge to edge.
bool Overlap(const Rectangle& a, const Rectangle& b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

bool Contains(const Rectangle& outer, const Rectangle& inner) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.width <= outer.x + outer.width &&
         inner.y + inner.height <= outer.y + outer.height;
}

}  // namespace

// It is enough to look for one free rectangle around the place, because `_free` holds every
// largest one.
bool Packer::PlaceAt(const Rectangle& place) {
  if (std::none_of(_free.begin(), _free.end(), [&](const Rectangle& area) { return Contains(area, place); }))
    return false;
  _Take(place);
  return true;
}

bool Packer::Place(Rectangle* rectangle) {
  const Rectangle* best = nullptr;
  std::pair<int, int> bestRoom;
  for (const Rectangle& area : _free) {
    int beside = area.width - rectangle->width, below = area.height - rectangle->height;
    if (beside < 0 || below < 0) continue;
    // The narrower gap counts first, then the wider. A 60 × 40 rectangle leaves 4 and 60 in 64 ×
    // 100, but 10 and 10 in 70 × 50, so it goes into the first.
    std::pair room(std::min(beside, below), std::max(beside, below));
    if (!best || room < bestRoom) best = &area, bestRoom = room;
  }
  if (!best) return false;
  // Copied before _Take, which rebuilds `_free` and leaves `best` pointing at nothing.
  rectangle->x = best->x, rectangle->y = best->y;
  _Take(*rectangle);
  return true;
}

// Replaces each free rectangle that the place touches by up to four strips around it, each as long
// as it can be. Taking 30 × 20 at the corner of 100 × 100 leaves 70 × 100 on the right and 100 ×
// 80 below, which share a corner.
void Packer::_Take(const Rectangle& place) {
  std::vector<Rectangle> rest;
  for (const Rectangle& area : _free) {
    if (!Overlap(area, place)) {
      rest.push_back(area);
      continue;
    }
    int right = area.x + area.width, bottom = area.y + area.height;
    int placeRight = place.x + place.width, placeBottom = place.y + place.height;
    if (place.x > area.x) rest.push_back({area.x, area.y, place.x - area.x, area.height});
    if (placeRight < right) rest.push_back({placeRight, area.y, right - placeRight, area.height});
    if (place.y > area.y) rest.push_back({area.x, area.y, area.width, place.y - area.y});
    if (placeBottom < bottom) rest.push_back({area.x, placeBottom, area.width, bottom - placeBottom});
  }
  _free.clear();
  // Drops what lies inside another rectangle. Of two equal ones the first stays; without the
  // comparison of `i` and `j` both would go.
  for (size_t i = 0; i < rest.size(); ++i) {
    bool inside = false;
    for (size_t j = 0; j < rest.size() && !inside; ++j)
      inside = i != j && Contains(rest[j], rest[i]) && (j < i || !Contains(rest[i], rest[j]));
    if (!inside) _free.push_back(rest[i]);
  }
}

Step AtlasStep(const std::vector<Source>& pictures, const Source& settings, const std::string& path) {
  // The step names no source files, so these texts and file names are what makes Builder notice a
  // change.
  std::string details = settings.text;
  for (const Source& picture : pictures) details += picture.path.filename().string() + "/" + picture.text;
  return {path, "atlas", {}, [=] { return MakeAtlas(pictures, settings, path); }, details};
}

}  // namespace content
