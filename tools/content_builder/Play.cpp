/*
 * Compiles plays into tables of commands. ReadPlay splits the text into directions and lets one
 * Director after another take its story from them, all moving the same index. A Director turns
 * directions into rows while it tracks who is on the stage, so that it can refuse what doesn't
 * fit; indentation decides which directions belong to a branch. Forks become jumps between labels,
 * and once all rows exist the WayChecker follows them from the first one to find ways without an
 * end. Props answers from the built output which characters, sprites and sounds exist.
 */
#include "content_builder/Play.h"

#include <algorithm>
#include <array>
#include <optional>
#include <set>
#include <sstream>

#include "content_builder/SourceText.h"
#include "content_builder/Table.h"
#include "content_builder/Texts.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr int Hero = 4001;
// The index is the number of the face in the layer names that HasFace searches, so the order
// matters.
constexpr std::array Faces{"plain", "happy", "angry", "cry", "shock", "shy", "haha"};
constexpr std::array Places{"left", "middle", "right"}, PlaceRows{"L", "M", "R"};
constexpr std::array Ways{"above", "below", "left", "right", "nowhere"}, WayRows{"U", "D", "L", "R", "O"};
constexpr std::array WayOfPlace{"L", "O", "R"};
constexpr std::array Shakes{"upright", "sideways", "wildly"};

template <size_t N>
std::optional<size_t> IndexOf(const std::array<const char*, N>& names, const std::string& word) {
  auto found = std::ranges::find(names, word);
  return found == names.end() ? std::nullopt : std::optional(static_cast<size_t>(found - names.begin()));
}

template <size_t N>
size_t Choose(const std::array<const char*, N>& names, const Line& line, size_t word) {
  if (auto index = IndexOf(names, line.Word(word))) return *index;
  std::string known;
  for (const char* name : names) known += std::string(known.empty() ? "" : ", ") + name;
  line.Fail("unknown word " + line.Word(word) + ": expected " + known);
}

std::string InCapitals(std::string word) {
  std::ranges::transform(word, word.begin(), [](unsigned char letter) { return std::toupper(letter); });
  return word;
}

// A line of a play: its words, and what is said behind its colon.
struct Direction {
  Line line;
  std::optional<std::string> says;
};

std::vector<Direction> ReadDirections(const fs::path& file, std::string_view text) {
  std::vector<Direction> directions;
  std::istringstream lines{std::string(text)};
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    // Only the first colon divides, so "hero angry: Wait: no" says "Wait: no".
    const size_t first = line.find_first_not_of(' '), colon = line.find(':');
    if (first == std::string::npos || line[first] == '#') continue;
    directions.push_back({Line(file, number, line.substr(0, colon)), {}});
    if (colon != std::string::npos)
      directions.back().says = line.substr(std::min(line.find_first_not_of(' ', colon + 1), line.size()));
  }
  return directions;
}

struct Row {
  std::string position, command, content;
  // Points into the directions that ReadPlay holds, which therefore must not change while rows
  // exist.
  const Line* line;
};

bool IsLine(const std::string& command) {
  return command.find("MSG") != std::string::npos;
}

// What is on the stage at some line.
struct Stage {
  // The characters at left, middle and right; 0 is an empty place.
  std::array<int, 3> cast{};
  std::array<std::string, 3> faces;  // empty where it depends on the way there
  bool showsPicture = false;

  bool HasCastOf(const Stage& other) const {
    return cast == other.cast && showsPicture == other.showsPicture;
  }
};

// Follows every way through the rows of a story.
class WayChecker {
 public:
  explicit WayChecker(const std::vector<Row>& rows) : _rows(rows), _next(rows.size()) {
    // Fails on a jump without a label, even in rows that no way reaches.
    for (size_t row = 0; row < rows.size(); ++row) _next[row] = _Successors(row);
  }

  void Check() const {
    // The index just past the last row stands for running out, and is blamed on the last row's
    // line.
    for (size_t row : _Reach({0}, false)) {
      const Line& line = *_rows[std::min(row, _rows.size() - 1)].line;
      if (row >= _rows.size()) line.Fail("the story can run out here: it needs an end");
      if (_rows[row].command != "GOTO") continue;
      // Rows otherwise lead only forward, so every circle holds a GOTO. The search starts from its
      // successors because the result contains its own starting rows.
      if (_Reach(_next[row], true).contains(row)) line.Fail("this goes round without waiting for the player");
    }
    // Comes after the first loop, which has ruled out the index past the end that _rows[to]
    // couldn't take.
    for (size_t row : _Reach({0}, false))
      if (_rows[row].command == "GOTO" && std::ranges::none_of(_Reach({row}, false), [this](size_t to) {
            return _rows[to].command == "END";
          }))
        _rows[row].line->Fail("no way leads from here to an end");
  }

 private:
  std::vector<size_t> _Successors(size_t row) const {
    const std::string& command = _rows[row].command;
    if (command == "END") return {};
    // A draw goes on with the next row or skips it, which is why a GOTO stands there.
    if (command == "RAND" || command == "ISWIN") return {row + 1, row + 2};
    // _Choice writes OPTION, GOTO, OPTION, GOTO, ENDOPTION: the next row takes the answer, and the
    // one after it is the next answer. The last is followed by ENDOPTION, so row + 2 exists.
    if (command == "OPTION")
      return _rows[row + 2].command == "OPTION" ? std::vector{row + 1, row + 2} : std::vector{row + 1};
    if (command != "GOTO") return {row + 1};
    for (size_t to = 0; to < _rows.size(); ++to)
      if (_rows[to].command == "LABEL" && _rows[to].content == _rows[row].content) return {to};
    _rows[row].line->Fail("there is no label " + _rows[row].content);
  }

  std::set<size_t> _Reach(std::vector<size_t> open, bool untilAWait) const {
    std::set<size_t> reached;
    while (!open.empty()) {
      const size_t row = open.back();
      open.pop_back();
      // The set ends circles. The index past the end is kept in the result but has no successors.
      if (!reached.insert(row).second || row >= _rows.size()) continue;
      const std::string& command = _rows[row].command;
      // An OPTION or a spoken line waits for the player, so the search enters it but goes no
      // further.
      if (untilAWait && (command == "OPTION" || IsLine(command))) continue;
      open.insert(open.end(), _next[row].begin(), _next[row].end());
    }
    return reached;
  }

  const std::vector<Row>& _rows;
  std::vector<std::vector<size_t>> _next;
};

// Turns the directions of one story into rows.
class Director {
 public:
  Director(const std::vector<Direction>& directions, size_t* next, const Props& props)
      : _directions(directions), _next(*next), _props(props) {}

  Script Story(const Line& title) {
    _script = {title.Whole(1, 0, 99'999'999), title.Number(), {}, {}, {}};
    // Only an event fills the head, which _End later uses to tell it from a story.
    if (title.Word(0) == "event") _ReadRules(title);
    _ReadBlock(title);
    if (_rows.empty()) title.Fail("the story is empty");
    WayChecker(_rows).Check();
    // Waits until here because a goto may stand above its label.
    for (const auto& [line, stage] : _jumps)
      if (!stage.HasCastOf(_labels.at(line->Word(1)))) line->Fail("others are on the stage at that label");
    _script.table = "position,command,content\n";
    for (const Row& row : _rows) _script.table += WriteRow({row.position, row.command, row.content});
    return _script;
  }

 private:
  // A way of a choice or a chance. Where several go on, they must leave the same characters on the stage.
  struct Fork {
    Stage before;
    std::string joint;
    std::optional<Stage> after;
  };

  void _Add(std::string command, std::string content = "", std::string position = "") {
    // The row keeps the current _line for later messages, so _line has to be set before rows are
    // added.
    _rows.push_back({std::move(position), std::move(command), std::move(content), _line});
  }
  const std::string& _Word(size_t index) const { return _line->Word(index); }
  std::string _NewLabel() { return "_" + std::to_string(++_labelCount); }
  // The game begins a sound or an emotion together with the line before it, unless a row stands between.
  void _WaitForLine() {
    static const std::set<std::string> Companions{"EMOJI", "BGSHAKE", "CHARSHAKE", "DIALOGUESHAKE",
                                                  "SFX",   "VO",      "CHARVOICE"};
    // Looks back past rows that start together with a line. If a spoken line is behind them, a
    // label that nothing jumps to parts the two.
    auto last = std::find_if(_rows.rbegin(), _rows.rend(),
                             [](const Row& row) { return !Companions.contains(row.command); });
    if (last != _rows.rend() && IsLine(last->command)) _Add("LABEL", _NewLabel());
  }
  bool _IsBelow(const Line& head) const {
    return _next < _directions.size() && _directions[_next].line.Indent() > head.Indent();
  }

  bool _IsFollowedBy(const char* word, const Line& head) const {
    return _next < _directions.size() && _directions[_next].line.Indent() == head.Indent() &&
           _directions[_next].line.Word(0) == word;
  }

  using Reader = void (Director::*)();
  static Reader _ReaderOf(const std::string& word) {
    static const std::map<std::string, Reader> Commands{
        {"scene", &Director::_Scene},     {"music", &Director::_Music},   {"sound", &Director::_Sound},
        {"voice", &Director::_Voice},     {"enter", &Director::_Enter},   {"leave", &Director::_Leave},
        {"show", &Director::_Show},       {"call", &Director::_Call},     {"shake", &Director::_Shake},
        {"fade", &Director::_Fade},       {"mask", &Director::_Mask},     {"unmask", &Director::_Mask},
        {"picture", &Director::_Picture}, {"choice", &Director::_Choice}, {"chance", &Director::_Chance},
        {"won", &Director::_Chance},      {"either", &Director::_Either}, {"label", &Director::_Label},
        {"goto", &Director::_Goto},       {"end", &Director::_End}};
    auto found = Commands.find(word);
    return found == Commands.end() ? nullptr : found->second;
  }

  // All that stands before an event's first direction.
  void _ReadRules(const Line& title) {
    _script.head = {title};
    // The first spoken line or known command ends the rules; words that _ReadBlock would refuse
    // are rules here.
    while (_IsBelow(title) && !_directions[_next].says && !_ReaderOf(_directions[_next].line.Word(0)))
      _script.head.push_back(_directions[_next++].line);
  }

  void _ReadBlock(const Line& head) {
    while (_IsBelow(head)) {
      // Moves on before the reader runs, since readers of forks take the lines below for
      // themselves.
      const Direction& direction = _directions[_next++];
      _line = &direction.line;
      if (direction.says) {
        _Speak(*direction.says);
      } else if (Reader reader = _ReaderOf(_Word(0))) {
        (this->*reader)();
      } else {
        _line->Fail("unknown command " + _Word(0));
      }
    }
  }

  // --- Characters ---

  int _Character(size_t word) const {
    const int character = _Word(word) == "hero" ? Hero : _props.CharacterNamed(_Word(word));
    if (character == 0) _line->Fail("there is no character " + _Word(word));
    return character;
  }

  size_t _PlaceOf(size_t word) const {
    const auto* place = std::ranges::find(_stage.cast, _Character(word));
    if (place == _stage.cast.end()) _line->Fail(_Word(word) + " isn't on the stage");
    return static_cast<size_t>(place - _stage.cast.begin());
  }

  // Those who enter in a row come together.
  void _Enter() {
    const int character = _Character(1);
    const size_t place = Choose(Places, *_line, 2);
    if (_stage.cast[place] != 0) _line->Fail("somebody stands there already");
    if (std::ranges::count(_stage.cast, character) > 0) _line->Fail(_Word(1) + " is on the stage already");
    _stage.cast[place] = character;
    _stage.faces[place] = Faces[0];

    std::vector<Row> entries;
    // Takes off the entrances just written, so that this character is set up before any of them
    // plays. Two who enter give SETCHAR, SETCHAR, CHARIN, CHARIN; the reversed insertion below
    // restores their order.
    for (; !_rows.empty() && _rows.back().command == "CHARIN"; _rows.pop_back())
      entries.push_back(_rows.back());
    _Add("SETCHAR", std::to_string(character), PlaceRows[place]);
    std::string way = WayOfPlace[place];
    for (size_t word = 3; _line->Has(word); ++word)
      if (_Word(word) == "from")
        way = WayRows[Choose(Ways, *_line, ++word)];
      else
        _SetFace(place, Choose(Faces, *_line, word));
    _rows.insert(_rows.end(), entries.rbegin(), entries.rend());
    _Add("CHARIN", way, PlaceRows[place]);
  }

  void _Leave() {
    if (_line->Has(2) && _Word(2) != "to") _line->Fail("expected \"to\"");
    for (size_t place = 0; place < Places.size(); ++place) {
      if (_stage.cast[place] == 0 || (_Word(1) != "all" && place != _PlaceOf(1))) continue;
      _Add("CHAROUT", _line->Has(2) ? WayRows[Choose(Ways, *_line, 3)] : WayOfPlace[place], PlaceRows[place]);
      _stage.cast[place] = 0;
      // The character is gone now, so asking _PlaceOf again in another round would fail.
      if (_Word(1) != "all") return;
    }
    // Only an empty stage gets here with a name, and then this reports the character as missing.
    if (_Word(1) != "all") _PlaceOf(1);
  }

  void _SetFace(size_t place, size_t face) {
    // A cleared face equals none of the names, so after a joint the row is written even if the
    // face happens to be right.
    if (_stage.faces[place] == Faces[face]) return;
    if (face > 0 && !_props.HasFace(_stage.cast[place], static_cast<int>(face)))
      _line->Fail(std::string("this character has no face ") + Faces[face]);
    _stage.faces[place] = Faces[face];
    _Add("CHARFACE", face == 0 ? "IDLE" : InCapitals(Faces[face]), PlaceRows[place]);
  }

  const std::string& _Emotion(size_t word) const {
    if (!_props.HasSprite("Emotion/Emotions", _Word(word)))
      _line->Fail("unknown face or emotion " + _Word(word));
    return _Word(word);
  }

  void _Show() {
    const size_t place = _PlaceOf(1);
    _WaitForLine();
    for (size_t word = 2; word == 2 || _line->Has(word); ++word)
      if (auto face = IndexOf(Faces, _Word(word)))
        _SetFace(place, *face);
      else
        _Add("EMOJI", _Emotion(word), PlaceRows[place]);
  }

  void _Call() {
    const char* position = PlaceRows[_PlaceOf(1)];
    _line->Has(2) ? _Add("SETCHARNAME", _Word(2), position) : _Add("CLEARCHARNAME", "", position);
  }

  // A line without a face is said with the plain one.
  void _Speak(const std::string& text) {
    if (text.empty()) _line->Fail("nothing is said");
    // Continues the speech before it, so it names no speaker and changes no face.
    if (_Word(0) == "+") return _Add("MSGADD", text);
    const bool isNobody = _Word(0) == "*" || _Word(0) == "all";
    const std::string position = _Word(0) == "*" ? "S" : _Word(0) == "all" ? "ALL" : PlaceRows[_PlaceOf(0)];
    std::string command = "MSG", emotion;
    size_t face = 0;
    for (size_t word = 1; _line->Has(word); ++word)
      if (_Word(word) == "!" || _Word(word) == "~")
        command = _Word(word) == "!" ? "MSGEX" : "MSGS";
      else if (auto named = IndexOf(Faces, _Word(word)))
        face = *named;
      else
        emotion = _Emotion(word);
    // While a picture is shown the words are still checked above, but faces, tone and emotion make
    // no rows.
    if (_stage.showsPicture) return _Add("CGMSG", text, position);
    // Faces change before the line appears: all of them for "all", none for "*", else the
    // speaker's.
    for (size_t place = 0; place < Places.size(); ++place)
      if (_stage.cast[place] != 0 && (isNobody ? position == "ALL" : place == _PlaceOf(0)))
        _SetFace(place, face);
    _Add(command, text, position);
    if (emotion.empty()) return;
    if (position == "S") _line->Fail("nobody is there to feel it");
    // Stands behind the line, so that the game starts both together.
    _Add("EMOJI", emotion, position);
  }

  // --- What surrounds them ---

  void _Scene() {
    const std::string& name = _Word(1);
    if (name == "indoor" || name == "outdoor" || name == "battle")
      return _Add("SETBG", "BG " + InCapitals(name.substr(0, 1)) + name.substr(1));
    if (!_props.HasBackground(name)) _line->Fail("there is no background " + name);
    _Add("SETBG", name);
  }

  void _Picture() {
    const bool isOff = _Word(1) == "off";
    if (isOff && !_stage.showsPicture) _line->Fail("no picture is shown");
    _stage.showsPicture = !isOff;
    if (isOff) return _Add("CGOUT");
    std::string atlas = _Word(1), other = _Word(1);
    // "12a" gives the atlas "12" and the second sprite "12b", and both sprites have to be in it.
    std::erase(atlas, 'a');
    std::ranges::replace(other, 'a', 'b');
    for (const std::string& sprite : {_Word(1), other})
      if (!_props.HasSprite("StoryCG/" + atlas, sprite)) _line->Fail("there is no picture " + sprite);
    _Add("CGIN", _Word(1));
  }

  void _Play(const char* command, const std::string& folder, size_t word, const char* position = "") {
    if (!_props.HasSound(folder + _Word(word))) _line->Fail("there is no sound " + folder + _Word(word));
    _Add(command, _Word(word), position);
  }

  void _Music() {
    if (_Word(1) != "off") return _Play("BGM", "", 1);
    if (_line->Has(2)) _line->Number(2, 0, 60);
    _Add("BGMFADEOUT", _line->Has(2) ? _Word(2) : "1");
  }

  void _Sound() {
    _WaitForLine();
    _Play("SFX", "SE/", 1);
  }

  void _Voice() {
    if (!_line->Has(2)) return _Play("VO", "VO/", 1);
    _Play("CHARVOICE", "chara/" + std::to_string(_Character(1)) + "/", 2, PlaceRows[_PlaceOf(1)]);
  }

  void _Shake() {
    const std::string how = std::to_string(_line->Has(2) ? Choose(Shakes, *_line, 2) : 1);
    if (_Word(1) == "scene") return _Add("BGSHAKE", how);
    if (_Word(1) == "bubble") return _Add("DIALOGUESHAKE", how);
    _Add("CHARSHAKE", how, _Word(1) == "all" ? "ALL" : PlaceRows[_PlaceOf(1)]);
  }

  void _Fade() { _Add(Choose(std::array{"in", "out"}, *_line, 1) == 0 ? "BGFADEIN" : "BGFADEOUT"); }

  void _Mask() {
    Choose(std::array{"black", "white"}, *_line, 1);
    if (_line->Has(2)) _line->Number(2, 0, 1);
    _Add(InCapitals(_Word(1)) + (_Word(0) == "mask" ? "MASKOUT" : "MASKIN"), _line->Has(2) ? _Word(2) : "1");
  }

  // --- Ways ---

  void _ReadBranch(const Line& head, const std::string& label, Fork* fork) {
    _line = &head;
    // Each way starts from the stage before the fork, not from what the way above it left.
    _stage = fork->before;
    _Add("LABEL", label);
    _ReadBlock(head);
    // A way that ends or jumps off never meets the others, so it has no say in the stage behind
    // the joint.
    if (_rows.back().command == "END" || _rows.back().command == "GOTO") return;
    _Add("GOTO", fork->joint);
    if (!fork->after) fork->after = _stage;
    if (!_stage.HasCastOf(*fork->after)) head.Fail("this way leaves others on the stage than the one before");
    // Faces that differ between the ways become unknown, so the next use writes them anew.
    for (size_t place = 0; place < Places.size(); ++place)
      if (_stage.faces[place] != fork->after->faces[place]) fork->after->faces[place].clear();
  }

  void _Join(const Fork& fork) {
    // If no way goes on, nothing jumps to the joint and its label is left out.
    if (!fork.after) return;
    _stage = *fork.after;
    _Add("LABEL", fork.joint);
  }

  void _Choice() {
    const Line& choice = *_line;
    Fork fork{_stage, _NewLabel(), {}};
    // The answers' rows belong in front of the branches, but they are gathered while these are
    // read, so they are inserted afterwards. This breaks no jump, since jumps go by label. Two
    // plain answers in a story's first fork give OPTION, GOTO _2, OPTION, GOTO _3, ENDOPTION, then
    // the branches.
    const auto first = static_cast<std::ptrdiff_t>(_rows.size());
    _Add("ENDOPTION");
    std::vector<Row> options;
    while (_IsBelow(choice)) {
      const Direction& answer = _directions[_next++];
      if (!answer.says || answer.line.Word(0) != "answer") answer.line.Fail("expected \"answer: …\"");
      const std::string label = _NewLabel();
      options.push_back({"", "OPTION", *answer.says, &answer.line});
      options.push_back({"", "GOTO", label, &answer.line});
      _ReadBranch(answer.line, label, &fork);
    }
    if (options.empty()) choice.Fail("a choice needs answers");
    _rows.insert(_rows.begin() + first, options.begin(), options.end());
    _Join(fork);
  }

  void _Chance() {
    const Line& head = *_line;
    Fork fork{_stage, _NewLabel(), {}};
    const std::string then = _NewLabel(), otherwise = _NewLabel();
    _Word(0) == "won" ? _Add("ISWIN") : _Add("RAND", std::to_string(head.Whole(1, 0, 100)));
    // The draw picks between these two rows, so nothing may come between it and them.
    _Add("GOTO", then);
    _Add("GOTO", otherwise);
    _ReadBranch(head, then, &fork);
    // Without an else the head is read again. Its lines are used up, so this way is just a label
    // and a jump, and the first way, if it goes on, must leave the cast unchanged.
    _ReadBranch(_IsFollowedBy("else", head) ? _directions[_next++].line : head, otherwise, &fork);
    _Join(fork);
  }

  // As many ways as there are, equally likely.
  void _Either() {
    const Line& head = *_line;
    Fork fork{_stage, _NewLabel(), {}};
    const auto first = static_cast<std::ptrdiff_t>(_rows.size());
    std::vector<std::string> labels{_NewLabel()};
    _ReadBranch(head, labels[0], &fork);
    while (_IsFollowedBy("or", head)) {
      const Line& way = _directions[_next++].line;
      _ReadBranch(way, labels.emplace_back(_NewLabel()), &fork);
    }
    if (labels.size() == 1) head.Fail("expected \"or\"");
    std::vector<Row> draw;
    for (size_t left = labels.size(); const std::string& label : labels) {
      // Each draw is among the ways that are left: of three, the first gets 33, the second 50
      // percent of the remaining 67, and the last takes the rest without a draw.
      if (left > 1) draw.push_back({"", "RAND", std::to_string(100 / left--), &head});
      draw.push_back({"", "GOTO", label, &head});
    }
    _rows.insert(_rows.begin() + first, draw.begin(), draw.end());
    _Join(fork);
  }

  // Where only jumps lead to it, the stage is that of the first.
  void _Label() {
    // After an END or a GOTO nobody comes from above, so the stage has to come from a jump
    // recorded so far.
    if (!_rows.empty() && (_rows.back().command == "END" || _rows.back().command == "GOTO"))
      for (const auto& [line, stage] : _jumps)
        if (line->Word(1) == _Word(1)) _stage = stage;
    // Every jump may bring other faces, so none is taken as known.
    _stage.faces = {};
    if (!_labels.emplace(_Word(1), _stage).second) _line->Fail("there is a label " + _Word(1) + " already");
    _Add("LABEL", _Word(1));
  }

  void _Goto() {
    _jumps.emplace_back(_line, _stage);
    _Add("GOTO", _Word(1));
  }

  void _End() {
    const EndWords end = ReadEnd(*_line);
    if (!_script.head.empty())
      _script.ends.push_back(*_line);
    else if (_line->Has(end.results))
      _line->Fail("only an event has results");
    _Add("END", std::to_string(end.number));
  }

  const std::vector<Direction>& _directions;
  size_t& _next;
  const Props& _props;
  const Line* _line = nullptr;  // the one that is being read
  Script _script;
  std::vector<Row> _rows;
  Stage _stage;
  std::map<std::string, Stage> _labels;
  std::vector<std::pair<const Line*, Stage>> _jumps;
  int _labelCount = 0;
};

}  // namespace

EndWords ReadEnd(const Line& end) {
  // "end 3" gives the number 3 with results from word 2; without a number it is 1 and results
  // start at word 1.
  return end.IsNumber(1) ? EndWords{end.Whole(1, 1, 99), 2} : EndWords{1, 1};
}

std::vector<Script> ReadPlay(const fs::path& file, std::string_view text, const Props& props) {
  const std::vector<Direction> directions = ReadDirections(file, text);
  std::vector<Script> scripts;
  // The title moves the index by one and the Director by all lines below it, so the next round
  // finds the next title.
  for (size_t next = 0; next < directions.size();) {
    const Line& title = directions[next++].line;
    if (title.Word(0) != "story" && title.Word(0) != "event")
      title.Fail("expected \"story\" or \"event\" and its id");
    scripts.push_back(Director(directions, &next, props).Story(title));
  }
  return scripts;
}

// --- Props ---

Props::Props(fs::path output) : _output(std::move(output)) {
  constexpr std::string_view NameKey = "GMONSTER_";
  for (const TableRow& row : ReadTable(_Text(BuiltTexts))) {
    if (row.cells.size() < 2) continue;
    _sayings.emplace(row.cells[0], row.cells[1]);
    if (!row.cells[0].starts_with(NameKey)) continue;
    const std::string number = row.cells[0].substr(NameKey.size());
    // A row "GMONSTER_4001" lets people write either the number or the name for the character.
    _names.emplace(number, std::stoi(number));
    _names.emplace(row.cells[1], std::stoi(number));
  }
}

const std::string& Props::Saying(const std::string& key) const {
  static const std::string none;
  auto found = _sayings.find(key);
  return found == _sayings.end() ? none : found->second;
}

const std::string& Props::_Text(const std::string& path) const {
  // Each file is read once; a missing one is remembered as empty, so the output has to be built
  // before Props is asked about it.
  auto [text, isNew] = _texts.try_emplace(path);
  if (isNew && fs::exists(_output / path)) text->second = ReadWhole(_output / path);
  return text->second;
}

const std::string& Props::_Layers(int character) const {
  return _Text("MonsterStandPsd/" + std::to_string(character) + ".txt");
}

int Props::CharacterNamed(const std::string& name) const {
  auto found = _names.find(name);
  // A name alone isn't enough: a character without a text of layers counts as unknown.
  return found == _names.end() || _Layers(found->second).empty() ? 0 : found->second;
}

bool Props::HasFace(int character, int face) const {
  // The comma ends the number, so face 1 isn't found in "_F12,".
  return _Layers(character).find("_F" + std::to_string(face) + ",") != std::string::npos;
}

bool Props::HasSound(const std::string& path) const {
  return fs::exists(_output / (path + ".sound"));
}

bool Props::HasBackground(const std::string& name) const {
  // The atlas is the name without its last two characters: "street_2" lies in "StoryBG/street".
  // The length test keeps the subtraction from wrapping.
  return name.size() >= 2 && HasSprite("StoryBG/" + name.substr(0, name.size() - 2), name);
}

bool Props::HasSprite(const std::string& atlas, const std::string& sprite) const {
  // The space and the line break enclose the whole name, so "cat" matches neither "bobcat" nor
  // "cat2".
  return _Text(atlas + ".atlas").find(" " + sprite + "\n") != std::string::npos;
}

}  // namespace content
