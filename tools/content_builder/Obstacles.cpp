/*
 * Translates the lines of a wave's layout into the rows that the game loads. Convert goes through
 * the lines in order, sends them to Block, ReadGroup or Area, and joins the gathered texts at the
 * end. The parsers share one convention: a word index moves along the line, and whoever reads a
 * word's arguments leaves it on the last of them. A group stays open until a line without
 * indentation follows, and bad input ends the conversion through Line::Fail.
 */
#include "content_builder/Obstacles.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>
#include <optional>
#include <utility>

#include "content_builder/SourceText.h"

namespace content {

namespace {

// People count in tiles from where the shot starts; the game in its own units.
constexpr double Tile = 0.25, StartX = -200, StartY = -0.75;
constexpr double HalfWidth = 6.77, Height = 15;         // of the field, in tiles
constexpr double AreaWidth = 3.399994, AreaHeight = 6;  // what an area with the factors 1 covers

struct Kind {
  const char* word;
  int plain, parent;  // the game's numbers; a child's follows its parent's
  const char* value;  // the word before its number, if it has one
};
constexpr int NoGroup = -1;
constexpr Kind Kinds[] = {{"wall", 0, 10, ""},        {"crate", 1, 6, "hp"}, {"charm", 2, NoGroup, "of"},
                          {"rock", 3, 8, "hp"},       {"fire", 5, 14, ""},   {"slide", 16, 17, "to"},
                          {"spikes", 4, 12, "damage"}};

// Puts the separator before every number, the first included, so that the result can be appended
// as it is. The narrowing to float lets to_chars write the shortest digits that give the same
// float, so 0.1 stays "0.1".
std::string Numbers(std::initializer_list<double> numbers, char separator) {
  std::string text;
  for (double number : numbers) {
    char digits[32];
    text += separator;
    text.append(digits, std::to_chars(digits, digits + sizeof digits, static_cast<float>(number)).ptr);
  }
  return text;
}

// The position in the list is the result, and callers write it to the game's file or index arrays
// with it, so the order of the words matters.
int Choice(const Line& line, size_t index, std::initializer_list<std::string_view> words) {
  auto found = std::find(words.begin(), words.end(), line.Word(index));
  if (found != words.end()) return static_cast<int>(found - words.begin());
  std::string all;
  for (std::string_view word : words) all += " " + std::string(word);
  line.Fail("\"" + line.Word(index) + "\" is none of" + all);
}

const Kind& KindOf(const Line& line) {
  for (const Kind& kind : Kinds)
    if (line.Word(0) == kind.word) return kind;
  line.Fail("there is no block \"" + line.Word(0) + "\"");
}

// The keys of a movement to both sides and back.
std::string Wave(char entry, double reach, double period) {
  if (reach == 0) return "";
  // The steepest slope of a sine with this reach: a reach of 1 and a period of 2 give about 3.14.
  // Each of the five keys below holds a time, a value and the slope twice.
  double slope = 2 * std::numbers::pi * reach / period;
  return std::string("|") + entry +
         Numbers({0,      0,      slope,          slope,  period / 4, reach, 0,      0, period / 2, 0,
                  -slope, -slope, period * 3 / 4, -reach, 0,          0,     period, 0, slope,      slope},
                 ' ');
}

// Reads the movement that begins at a word, and steps past it. None for another word.
std::optional<std::string> Movement(const Line& line, size_t* index) {
  // Steps forward before it reads, so the index ends on the last argument and the caller's ++i
  // finds the next word.
  auto next = [&](double least, double most) { return line.Number(++*index, least, most); };
  const std::string& word = line.Word(*index);
  if (word == "turns") return "|b";
  if (word == "spin") {
    double period = next(-600, 600);
    // This also keeps a period of 0 from the division below.
    if (std::abs(period) < 1) line.Fail("it spins too fast");
    // The sign gives the direction: a period of -4 yields the slope -90 and a last key at time 4
    // with -360.
    double slope = 360 / period;
    return "|r" +
           Numbers({0, 0, slope, slope, std::abs(period), std::copysign(360, period), slope, slope}, ' ');
  }
  if (word == "swing") {
    // Read on its own line because the order in which C++ evaluates arguments isn't fixed.
    double degrees = next(-180, 180);
    return Wave('r', degrees, next(1, 600));
  }
  if (word != "sway") return std::nullopt;
  double x = next(-Height, Height), y = next(-Height, Height), period = next(1, 600);
  return Wave('x', x * Tile, period) + Wave('y', y * Tile, period);
}

struct Group {
  double x = 0, y = 0;
  std::string movement;
};

std::string Placed(int type, int length, double x, double y, double angle) {
  return std::to_string(type) + "|" + std::to_string(length) + "|n" +
         Numbers({1, 1, StartX + x * Tile, StartY + y * Tile, angle}, ' ');
}

std::string Value(const Line& line, size_t index) {
  const std::string& word = line.Word(index);
  if (word == "of")
    return "|e " + std::to_string(Choice(line, index + 1, {"attack", "heal", "speed", "guard", "mana"}));
  if (word == "to")
    return "|d " + std::to_string(Choice(
                       line, index + 1,
                       {"up", "up-right", "right", "down-right", "down", "down-left", "left", "up-left"}));
  return "|d " + std::to_string(
                     line.Whole(index + 1, 1, word == "hp" ? 254 : 9999));  // hit points are saved in a byte
}

std::string Block(const Line& line, const Group* group) {
  const Kind& kind = KindOf(line);
  double x = line.Number(1) + (group ? group->x : 0), y = line.Number(2) + (group ? group->y : 0), angle = 0;
  int length = 1, anchor = 4;
  std::string value, movement;
  for (size_t i = 3; line.Has(i); ++i) {
    const std::string& word = line.Word(i);
    if (word == "length")
      length = line.Whole(++i, 1, 14);
    else if (word == "angle")
      angle = line.Number(++i, -360, 360);
    else if (word == "pivot")
      anchor = 3 + Choice(line, ++i, {"first", "middle", "last"});
    else if (word == kind.value)
      value = Value(line, i++);
    else if (auto moves = Movement(line, &i))
      movement += *moves;
    else
      line.Fail("\"" + word + "\" means nothing for a " + kind.word);
  }

  std::string_view name = kind.word, valueWord = kind.value;
  // Only hit points may be left out; a charm, a slide and spikes need their value.
  if (value.empty() && !valueWord.empty() && valueWord != "hp")
    line.Fail("\"" + std::string(valueWord) + "\" is missing");
  if (length > 1 && (name == "fire" || name == "spikes")) line.Fail("only one tile of it would hurt");
  if (group && (kind.parent == NoGroup || !movement.empty())) line.Fail("it can't belong to a group");
  if (group && name == "slide" && !group->movement.empty()) line.Fail("slides don't move with a group");
  for (int tile = 0; tile < length; ++tile) {
    // The tile's distance from the anchor, along the block: a length of 3 gives 0, 1, 2 for
    // "first", -1, 0, 1 for "middle" and -2, -1, 0 for "last".
    double along = tile - (length - 1) * (anchor - 3) / 2.0, radians = angle * std::numbers::pi / 180;
    double tileX = x + along * std::cos(radians), tileY = y + along * std::sin(radians);
    if (std::abs(tileX) > HalfWidth || tileY < 0 || tileY > Height) line.Fail("it lies outside the field");
    if (std::hypot(tileX, tileY) < 2) line.Fail("it lies in the way of the shot's start");
  }
  return Placed(group ? kind.parent + 1 : kind.plain, length, x, y, angle) + "|a " + std::to_string(anchor) +
         value + movement + "\n";
}

Group ReadGroup(const Line& line) {
  Group group{line.Number(1), line.Number(2), ""};
  for (size_t i = 3; line.Has(i); ++i) {
    std::optional<std::string> moves = Movement(line, &i);
    if (!moves) line.Fail("\"" + line.Word(i) + "\" is no movement");
    group.movement += *moves;
  }
  return group;
}

std::string Area(const Line& line, int* shares) {
  double left = line.Number(1, -HalfWidth, HalfWidth), top = line.Number(2, 0, Height);
  // The limits follow from the corner, so the area can't leave the field: a left of 4 allows a
  // width from 2 to 2.77.
  double width = line.Number(3, 2, HalfWidth - left), height = line.Number(4, 2, top);
  double share = 0, allows[] = {1, 1, 1, 1}, bubbles[] = {0, -1}, gimmicks[] = {0, 2};
  for (size_t i = 5; line.Has(i); ++i) {
    int option = Choice(line, i, {"share", "no", "bubbles", "gimmicks"});
    if (option == 0) {
      share = line.Whole(++i, 0, 100);
    } else if (option == 1) {
      allows[Choice(line, ++i, {"net", "split", "turn", "heal"})] = 0;
    } else {
      double* bounds = option == 2 ? bubbles : gimmicks;
      bounds[0] = line.Whole(++i, 0, 36);
      bounds[1] = line.Whole(++i, static_cast<int>(bounds[0]), 36);
    }
  }
  *shares += static_cast<int>(share);
  if (*shares > 100) line.Fail("the shares add up to more than 100");
  // Sizes become factors of the basic area, so a height of 12 tiles gives 0.5. The first separator
  // is cut off because the row starts with a number.
  return Numbers({StartX + left * Tile, StartY + top * Tile, width * Tile / AreaWidth,
                  height * Tile / AreaHeight, share, allows[0], allows[1], allows[2], allows[3], bubbles[0],
                  bubbles[1], gimmicks[0], gimmicks[1]},
                 '|')
             .substr(1) +
         "\n";
}

std::string Convert(const std::filesystem::path& file) {
  std::string blocks, areas, settings;
  std::optional<Group> group;
  bool isAnchored = false;
  int shares = 0;
  for (const Line& line : ReadLines(file)) {
    if (line.Indent() > 0) {
      if (!group) line.Fail("only the blocks of a group are indented");
      // Block comes first because it refuses kinds without a parent number, which the next lines
      // rely on.
      std::string block = Block(line, &*group);
      // The parent's row stands once, before the first block, whose kind decides its number. A
      // group without blocks leaves no row.
      if (!std::exchange(isAnchored, true))
        blocks += Placed(KindOf(line).parent, 1, group->x, group->y, 0) + group->movement + "\n";
      blocks += block;
      continue;
    }
    group.reset();
    if (line.Word(0) == "group") {
      group = ReadGroup(line);
      isAnchored = false;
    } else if (line.Word(0) == "area") {
      areas += Area(line, &shares);
    } else if (line.Word(0) == "fever") {
      std::string key = std::to_string(1 + Choice(line, 1, {"hit", "break", "bubble"})) + "|";
      if (settings.find(key) != std::string::npos) line.Fail("it stands twice");
      settings += key + std::to_string(std::lround(line.Number(2, 0, 100) * 100)) + "\n";
    } else {
      blocks += Block(line, nullptr);
    }
  }
  auto section = [](const std::string& lines) { return lines.empty() ? "~" : lines; };
  return section(blocks) + "\r" + section(areas) + "\r" + section(settings);
}

}  // namespace

Step ObstaclesStep(const std::filesystem::path& file) {
  std::string name = file.stem().string();
  int id = 0;
  // Takes the leading digits, so "7-vault" gives 7. Without digits, or with a number too large for
  // an int, the id stays 0 and is refused.
  std::from_chars(name.data(), name.data() + name.size(), id);
  if (id < 1) throw SourceError(file, 0, "its name has to begin with its number");
  std::string path = "ObstacleData/" + std::to_string(id);
  // The function runs after this one has returned, so it captures copies of the path and the file.
  return {path, "obstacles", {file}, [=]() -> std::vector<BuiltFile> {
            return {{path + ".txt", Convert(file)}};
          }};
}

}  // namespace content
