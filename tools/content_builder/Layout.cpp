/*
 * Turns a layout, written one layer to a line, into the text that the game reads. LayoutStep finds
 * the atlas index files and returns a step whose function reads sprite sizes and text keys, gives
 * the lines to a Converter in order and returns its Result. While Read handles a line, its helpers
 * share _line and _next, the next unread word, and _Write turns a rectangle into a finished layer.
 */
#include "content_builder/Layout.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <set>
#include <sstream>

#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr double ScreenWidth = 640, ScreenHeight = 1136;
constexpr int Center = 5;  // of the nine places of a rectangle, which count from the top left in rows
constexpr const char* ButtonStates[] = {"NORMAL", "HOVER", "PRESSED", "DISABLED"};

struct SpriteSize {
  double width, height;       // in units
  std::array<int, 4> border;  // in pixels: left, right, top, bottom
};
using SpriteSizes = std::map<std::string, SpriteSize>;

// The index files of an atlas and its further pages.
std::vector<fs::path> AtlasFiles(const fs::path& layout, const std::string& name, const fs::path& output) {
  std::string atlas = "UI/" + name;
  for (const Line& line : ReadLines(layout))
    if (line.Word(0) == "atlas") atlas = line.Word(1);
  // Tries pages until one is missing, then drops that last path: with two pages on disk it tries
  // three and keeps two. If the first is missing, the list is empty.
  std::vector<fs::path> files;
  for (int page = 1; page == 1 || fs::exists(files.back()); ++page)
    files.push_back(output / (atlas + (page > 1 ? "_" + std::to_string(page) : "") + ".atlas"));
  files.pop_back();
  return files;
}

SpriteSizes ReadSpriteSizes(const std::vector<fs::path>& files) {
  SpriteSizes sprites;
  for (const fs::path& file : files) {
    std::istringstream index(ReadWhole(file));
    std::string word;
    double width, height, pixelsPerUnit;
    index >> word >> word >> width >> height >> pixelsPerUnit;
    double x, y, left, right, top, bottom;
    std::array<int, 4> border;
    // The name comes last and is taken as the rest of the line, so it may hold spaces. The four
    // edges count towards the size: 90 + 4 + 6 pixels at 2 per unit make 50.
    while (index >> x >> y >> width >> height >> left >> right >> top >> bottom >> border[0] >> border[1] >>
               border[2] >> border[3] &&
           std::getline(index >> std::ws, word))
      sprites[word] = {(width + left + right) / pixelsPerUnit, (height + top + bottom) / pixelsPerUnit,
                       border};
  }
  return sprites;
}

std::set<std::string> ReadKeys(const fs::path& texts) {
  std::set<std::string> keys;
  for (const TableRow& row : ReadTable(ReadWhole(texts))) keys.insert(row.cells[0]);
  return keys;
}

std::string Text(double number) {
  char text[32];
  std::snprintf(text, sizeof text, "%.10g", number);
  return text;
}

class Converter {
 public:
  Converter(SpriteSizes sprites, std::set<std::string> keys)
      : _sprites(std::move(sprites)), _keys(std::move(keys)) {}

  void Read(const Line& line) {
    const std::string& what = line.Word(0);
    if (what == "atlas") {
      _atlas = line.Word(1);
      return;
    }
    if (what == "folder") {
      _folders.push_back(_TakeName(line));
      return;
    }
    // _line points to the caller's line, so it may be used just until Read returns.
    _line = &line, _next = 2;
    if (what == "text")
      _ReadText();
    else if (what == "place")
      _Write(_TakeName(line), _ReadRectangle(nullptr), Center, "~f");
    else if (what == "sprite" || what == "sliced" || what == "button")
      _ReadPicture(what);
    else
      line.Fail("unknown layer " + what + ": expected sprite, sliced, button, text, place, folder or atlas");
    // The helpers leave _next at the first word they don't know, so a misspelt setting ends up
    // here.
    if (line.Has(_next)) line.Fail("unknown setting " + line.Word(_next));
  }

  // The game reads the frontmost layer first.
  std::string Result() const {
    std::string text = "1\n" + Text(ScreenWidth) + "," + Text(ScreenHeight) + "\n";
    // Later lines of the layout lie in front of earlier ones, hence the reversed order.
    for (auto layer = _layers.rbegin(); layer != _layers.rend(); ++layer) text += *layer + "\n";
    if (!_folders.empty()) text += "^\n";
    for (const std::string& folder : _folders) text += folder + "\n";
    return text;
  }

 private:
  struct Rectangle {
    double x, y, width, height;  // from the top left
  };

  // A word of the line that may follow, such as "bold".
  bool _Take(const char* word) {
    if (!_line->Has(_next) || _line->Word(_next) != word) return false;
    ++_next;
    return true;
  }

  std::string _TakeName(const Line& line) {
    const std::string& name = line.Word(1);
    // These signs part the fields, settings and folders of the result.
    if (name.find_first_of(",~^") != std::string::npos) line.Fail("a name can't hold \",\", \"~\" or \"^\"");
    // The game's reader would take such a name for a mark of the layer's kind.
    if (name[0] == 'a' || name[0] == 'b' || name[0] == 'f') line.Fail("a name can't begin with a, b or f");
    // The slash keeps the two kinds apart, so a folder and a layer may both be called "menu".
    if (!_names.insert(line.Word(0) == "folder" ? name + "/" : name).second)
      line.Fail("there is a " + name + " already");
    return name;
  }

  Rectangle _ReadRectangle(const SpriteSize* sprite) {
    Rectangle place{_line->Number(2), _line->Number(3), 0, 0};
    _next = 4;
    // Without a sprite the size must be given. With one, a number in word 4 begins a size;
    // otherwise the sprite's own size is taken and word 4 is left to be read as a setting.
    if (!sprite || _line->IsNumber(4)) {
      place.width = _line->Number(4, 0, 100000), place.height = _line->Number(5, 0, 100000);
      _next = 6;
    } else {
      place.width = sprite->width, place.height = sprite->height;
    }
    return place;
  }

  const SpriteSize& _Find(const std::string& name) const {
    auto sprite = _sprites.find(name);
    if (sprite == _sprites.end()) _line->Fail("the atlas has no sprite " + name);
    return sprite->second;
  }

  void _ReadPicture(const std::string& kind) {
    bool isButton = kind == "button";
    std::string name = _line->Word(1), state = isButton ? name + "@NORMAL" : name, picture = state;
    // A button "ok" shows "ok@NORMAL" unless "of" names another sprite. The search runs ahead
    // because the sprite's size is needed to read the rectangle.
    for (size_t i = 4; i + 1 < _line->Count(); ++i)
      if (_line->Word(i) == "of") picture = _line->Word(i + 1);
    const SpriteSize& sprite = _Find(picture);
    Rectangle place = _ReadRectangle(&sprite);
    if (_Take("of")) ++_next;
    std::string settings;
    if (kind == "sliced") {
      settings = "~b";
      // "~b" is two characters long, so a comma goes before each edge but the first: "~b4,4,6,6".
      for (int edge : sprite.border) settings += (settings.size() > 2 ? "," : "") + std::to_string(edge);
    }
    if (picture != state) settings += "~c" + picture;
    _TakeName(*_line);
    _Write(state, place, Center, settings, _atlas);
    // Further states that the atlas holds become layers of their own at the same place. The first
    // state is written above, so it is left out here.
    for (const char* other : ButtonStates)
      if (isButton && _sprites.contains(name + "@" + other) && name + "@" + other != state)
        _Write(name + "@" + other, place, Center, "", _atlas);
  }

  void _ReadText() {
    Rectangle place = _ReadRectangle(nullptr);
    double size = 24, spacing = 0;
    int column = 0, row = 1, style = 0;
    std::string color = "3B2F4A", key;
    // Settings may come in any order. Of two that clash the later wins, while bold and italic are
    // bits that add up.
    for (bool more = true; more;) {
      if (_Take("left"))
        column = 0;
      else if (_Take("center"))
        column = 1;
      else if (_Take("right"))
        column = 2;
      else if (_Take("top"))
        row = 0;
      else if (_Take("middle"))
        row = 1;
      else if (_Take("bottom"))
        row = 2;
      else if (_Take("bold"))
        style |= 1;
      else if (_Take("italic"))
        style |= 2;
      else if (_Take("size"))
        size = _line->Number(_next++, 1, 500);
      else if (_Take("spacing"))
        spacing = _line->Number(_next++, -100, 500);
      else if (_Take("color"))
        color = _line->Word(_next++);
      else if (_Take("says"))
        key = _line->Word(_next++);
      else
        more = false;
    }
    if (!key.empty() && !_keys.contains(key)) _line->Fail("there is no text " + key);
    // This must come before std::stoi below, which would throw an exception without the line's
    // place for a pair such as "GG".
    if (color.size() != 6 || color.find_first_not_of("0123456789ABCDEFabcdef") != std::string::npos)
      _line->Fail("\"" + color + "\" is no colour: expected six digits, such as 3B2F4A");
    constexpr int Alignments[] = {3, 1, 4};
    // The colour 3B2F4A becomes 59,47,74, and with the defaults the whole reads
    // "~a24,59,47,74,mplus,3,24,0".
    std::string settings = "~a" + Text(size);
    for (size_t i = 0; i < 6; i += 2)
      settings += "," + std::to_string(std::stoi(color.substr(i, 2), nullptr, 16));
    settings += ",mplus," + std::to_string(Alignments[column]) + "," + Text(size + spacing) + "," +
                std::to_string(style);
    _TakeName(*_line);
    // The text hangs on the place that it is aligned to: middle left is 3 * 1 + 0 + 1 = 4.
    _Write(_line->Word(1), place, 3 * row + column + 1, settings, key);
  }

  // The remark is not for the game, but for those who look at the layout: a text's key, a picture's atlas.
  void _Write(const std::string& name, Rectangle place, int pivot, const std::string& settings,
              const std::string& remark = "") {
    // Takes the pivot apart again to find its point, with y turned to count from the bottom. A
    // layer of 80 by 40 at 100, 200 with pivot 5 gets x = 100 + 40 = 140 and y = 1136 - 200 - 20 =
    // 916.
    int column = (pivot - 1) % 3, row = (pivot - 1) / 3;
    double x = place.x + place.width * column / 2, y = ScreenHeight - place.y - place.height * row / 2;
    _layers.push_back(name + "," + Text(x) + "," + Text(y) + "," + Text(place.width) + "," +
                      Text(place.height) + "," + std::to_string(pivot) +
                      (remark.empty() ? "" : "," + remark) + settings);
  }

  SpriteSizes _sprites;
  std::set<std::string> _keys, _names;
  std::string _atlas;
  std::vector<std::string> _layers, _folders;
  const Line* _line = nullptr;
  size_t _next = 0;
};

}  // namespace

Step LayoutStep(const fs::path& layout, const std::string& name, const fs::path& texts,
                const fs::path& output) {
  // Which pages exist is settled when the step is made, but they are read when its function runs.
  // The function captures copies, since it outlives this call.
  std::vector<fs::path> atlas = AtlasFiles(layout, name, output), sources = atlas;
  sources.push_back(layout);
  sources.push_back(texts);
  return {"PsdData/" + name, "layout", sources, [=]() -> std::vector<BuiltFile> {
            Converter converter(ReadSpriteSizes(atlas), ReadKeys(texts));
            for (const Line& line : ReadLines(layout)) converter.Read(line);
            return {{"PsdData/" + name + ".txt", converter.Result()}};
          }};
}

}  // namespace content
