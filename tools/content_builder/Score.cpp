/*
 * Turns a recipe's text into parts whose notes have a start, a length and a pitch. Settings and
 * chords are taken as they are read, while a part's indented lines become events that may still
 * point at a chord by number. Once all lines are read, the length of the piece is settled, the
 * parts are checked and repeated, and their events get pitches. So chords may stand below the
 * parts that use them, but "beats" has to come before the bars it measures.
 */
#include "content_builder/Score.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

#include "content_builder/Instrument.h"
#include "content_builder/SourceText.h"

namespace content {

namespace {

constexpr int WholeNote = 4;                         // in beats
constexpr int HalfTones[] = {9, 11, 0, 2, 4, 5, 7};  // from A to G, above C

// What may follow the root of a chord, and the tones above the root.
const std::map<std::string, std::vector<int>> ChordKinds{
    {"", {0, 4, 7}},       {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"M7", {0, 4, 7, 11}},
    {"m7", {0, 3, 7, 10}}, {"6", {0, 4, 7, 9}}, {"m6", {0, 3, 7, 9}}, {"sus4", {0, 5, 7}},
    {"9", {0, 4, 7, 14}},  {"dim", {0, 3, 6}},  {"aug", {0, 4, 8}},   {"m7-5", {0, 3, 6, 10}},
};

struct Chord {
  double start, bass;  // in half tones above C
  std::vector<double> tones;
};

// Leaves *at behind the letter and its signs. The caller has to check the letter, as it becomes an
// index. G is 7 and turns into −5, while F+ stays at 6.
double ReadTone(std::string_view text, size_t* at) {
  double tone = HalfTones[text[*at] - 'A'];
  for (++*at; *at < text.size() && (text[*at] == '+' || text[*at] == '-'); ++*at)
    tone += text[*at] == '+' ? 1 : -1;
  // The nearest one to C: a change of chord then moves the parts little.
  return tone > 6 ? tone - 12 : tone;
}

// For "Am7/G" the root is −3, the tones are −3, 0, 4 and 7, and the bass is −5. In "Cm7-5" the
// root's signs end at the "m", so "-5" stays with the kind.
Chord ReadChord(const Line& line, std::string_view name, double start) {
  auto isRoot = [&](size_t at) { return at < name.size() && name[at] >= 'A' && name[at] <= 'G'; };
  size_t at = 0, slash = name.find('/');
  if (!isRoot(0)) line.Fail("\"" + std::string(name) + "\" is no chord");
  double root = ReadTone(name, &at);
  auto kind = ChordKinds.find(std::string(name.substr(at, slash == name.npos ? slash : slash - at)));
  if (kind == ChordKinds.end()) line.Fail("\"" + std::string(name) + "\" is no known kind of chord");
  Chord chord{start, root, {}};
  for (int tone : kind->second) chord.tones.push_back(root + tone);
  if (slash != name.npos) {
    if (!isRoot(++slash)) line.Fail("a chord's bass is missing after the \"/\"");
    chord.bass = ReadTone(name, &slash);
  }
  return chord;
}

// "[c d]3" is played three times.
std::string WriteOut(const Line& line) {
  std::string text;
  for (size_t i = 0; i < line.Count(); ++i) text += line.Word(i) + " ";
  // The first "]" and the nearest "[" before it enclose no other pair, so inner repeats are
  // written out first. A "[" without an end stays in the text, and NoteReader refuses it.
  for (size_t end; (end = text.find(']')) != std::string::npos;) {
    size_t start = text.rfind('[', end);
    if (start == std::string::npos) line.Fail("a \"[\" is missing");
    size_t after = end + 1;
    int times = 0;
    while (after < text.size() && std::isdigit(text[after]) && times < 100)
      times = 10 * times + (text[after++] - '0');
    // The space keeps the rounds apart: without it, "[1 c]" would give "1 c1 c", and the first c
    // would become a whole note.
    std::string once = text.substr(start + 1, end - start - 1) + " ", all;
    // No number, 0 and 1 all mean twice.
    for (int i = 0; i < std::max(2, times); ++i) all += once;
    text.replace(start, after - start, all);
  }
  return text;
}

bool IsWhole(double number) {
  return std::abs(number - std::round(number)) < 0.001;
}

std::string InBeats(double length) {
  std::ostringstream text;
  text << length << " beats";
  return text.str();
}

// One part's notes, written down without regard to the chords.
class NoteReader {
 public:
  struct Event {
    double start, length, volume;
    int octave;
    int chordTone;    // from 1; 0 is the bass, −1 a tone of its own
    double halfTone;  // above C
  };

  // A part may have several lines; its time, octave, length and volume carry on from one to the
  // next.
  void Read(const Line& line, const std::string& text, double beatsPerBar) {
    _beatsPerBar = beatsPerBar;
    for (size_t at = 0; at < text.size();) _ReadSign(line, text, &at);
  }
  double Length() const { return _now; }
  const std::vector<Event>& Events() const { return _events; }

 private:
  void _ReadSign(const Line& line, const std::string& text, size_t* at) {
    char sign = text[*at];
    if (sign >= 'a' && sign <= 'g') return _ReadTone(text, at);
    if (sign >= '0' && sign <= '9') {
      ++*at;
      // A chord tone is a single digit and takes no length of its own: "135" is three tones, each
      // as long as the last "l" says.
      return _Add({_now, 0, _volume, _octave, sign - '0', 0}, _length);
    }
    ++*at;
    switch (sign) {
      case ' ':
        return;
      case '|':
        return _EndBar(line);
      case '<':
        --_octave;
        return;
      case '>':
        ++_octave;
        return;
      case '(':
        _together = _events.size();
        _isOpen = true;
        return;
      case ')':
        return _Close(_ReadLength(text, at));
      case 'r':
        _now += _ReadLength(text, at);
        return;
      // Lengthens what sounded last, a note or a whole bracket: "(c e)4_4" lasts two beats.
      case '_': {
        double more = _ReadLength(text, at);
        for (size_t i = _together; i < _events.size(); ++i) _events[i].length += more;
        _now += more;
        return;
      }
      case 'l':
        _length = _ReadLength(text, at);
        return;
      case 'o':
        _octave = static_cast<int>(_ReadNumber(text, at));
        return;
      case 'v':
        _volume = _ReadNumber(text, at) / 100;
        return;
      default:
        line.Fail(std::string("\"") + sign + "\" is no note");
    }
  }

  void _EndBar(const Line& line) const {
    if (!IsWhole(_now / _beatsPerBar)) line.Fail("a bar ends after " + InBeats(_now) + " of the part");
  }

  void _ReadTone(const std::string& text, size_t* at) {
    double tone = HalfTones[text[*at] - 'a'];
    for (++*at; *at < text.size() && (text[*at] == '+' || text[*at] == '-'); ++*at)
      tone += text[*at] == '+' ? 1 : -1;
    // In brackets the length follows the ")", so a digit right after a tone is read as a chord
    // tone there.
    _Add({_now, 0, _volume, _octave, -1, tone}, _isOpen ? 0 : _ReadLength(text, at));
  }

  // Outside brackets, a note forms a group of its own and moves the time on. Inside, the notes
  // share one start and wait for _Close to give them a length.
  void _Add(Event event, double length) {
    if (!_isOpen) {
      _together = _events.size();
      event.length = length;
      _now += length;
    }
    _events.push_back(event);
  }

  void _Close(double length) {
    for (size_t i = _together; i < _events.size(); ++i) _events[i].length = length;
    _now += length;
    _isOpen = false;
  }

  static double _ReadNumber(const std::string& text, size_t* at) {
    double number = 0;
    while (*at < text.size() && text[*at] >= '0' && text[*at] <= '9')
      number = 10 * number + (text[(*at)++] - '0');
    return number;
  }

  // "4" is a quarter, "4." one and a half of it.
  double _ReadLength(const std::string& text, size_t* at) const {
    // No number, or 0, means the length set by "l". "4.." is 1 + 0.5 + 0.25 beats.
    double part = _ReadNumber(text, at);
    double length = part > 0 ? WholeNote / part : _length;
    for (double dot = length / 2; *at < text.size() && text[*at] == '.'; ++*at, dot /= 2) length += dot;
    return length;
  }

  std::vector<Event> _events;
  size_t _together = 0;  // the first of the notes that sounded last
  bool _isOpen = false;
  double _now = 0, _length = 1, _volume = 1, _beatsPerBar = WholeNote;
  int _octave = 4;
};

struct WrittenPart {
  Score::Part part;
  bool repeats = false;
  NoteReader notes;
};

// Octave 4 begins at 60, so its "a" is 69. For a chord tone or bass, `chords` must not be empty,
// as the search starts at the second chord and falls back on the one before.
double PitchOf(const NoteReader::Event& event, double start, const std::vector<Chord>& chords) {
  double pitch = 12.0 * (event.octave + 1);
  if (event.chordTone < 0) return pitch + event.halfTone;
  auto next = std::find_if(chords.begin() + 1, chords.end(),
                           [&](const Chord& chord) { return chord.start > start + 0.001; });
  const Chord& chord = *(next - 1);
  if (event.chordTone == 0) return pitch + chord.bass;
  // Counting past the chord's last tone goes on an octave higher: with three tones, 4 is the root
  // plus 12 and 9 is the third tone plus 24.
  size_t index = event.chordTone - 1, count = chord.tones.size();
  return pitch + chord.tones[index % count] + 12.0 * static_cast<double>(index / count);
}

WrittenPart ReadPart(const Line& line) {
  WrittenPart written;
  written.part.line = line.Number();
  written.part.instrument = line.Word(1);
  for (size_t i = 2; i < line.Count(); ++i) {
    const std::string& what = line.Word(i);
    if (what == "repeat")
      written.repeats = true;
    else if (what == "volume")
      written.part.volume = line.Number(++i, 0, 4);
    else if (what == "place")
      written.part.place = line.Number(++i, -1, 1);
    else
      line.Fail("unknown setting " + what + ": expected volume, place or repeat");
  }
  return written;
}

}  // namespace

Score ReadScore(const std::filesystem::path& file) {
  Score score;
  std::vector<Chord> chords;
  std::vector<WrittenPart> parts;
  double beatsPerBar = 4;
  for (const Line& line : ReadLines(file)) {
    const std::string& what = line.Word(0);
    if (line.Indent() > 0) {
      if (parts.empty()) line.Fail("notes belong to a part");
      parts.back().notes.Read(line, WriteOut(line), beatsPerBar);
    } else if (what == "part") {
      parts.push_back(ReadPart(line));
    } else if (what == "chords") {
      for (size_t i = 1; i < line.Count(); ++i, score.beats += beatsPerBar) {
        std::string bar = line.Word(i);
        // The chords of a bar share it evenly: "C,G" in a bar of 4 beats puts C at 0 and G at 2.
        auto count = static_cast<double>(std::count(bar.begin(), bar.end(), ',') + 1);
        for (double start = score.beats; !bar.empty(); start += beatsPerBar / count) {
          size_t end = std::min(bar.find(','), bar.size());
          chords.push_back(ReadChord(line, bar.substr(0, end), start));
          bar.erase(0, end + 1);
        }
      }
    } else if (what == "tempo") {
      score.beatsPerMinute = line.Number(1, 10, 1000);
    } else if (what == "beats") {
      beatsPerBar = line.Number(1, 1, 16);
    } else if (what == "volume") {
      score.volume = line.Number(1, 0, 4);
    } else if (what == "echo") {
      score.echo = line.Number(1, 0, 1);
      score.echoSeconds = line.Number(2, 0.1, 10);
    } else if (what == "loop") {
      score.loop = true;
    } else {
      line.Fail("unknown setting " + what + ": expected part, chords, tempo, beats, volume, echo or loop");
    }
  }

  // In a loop with chords, they alone set the length; otherwise the longest part can stretch it. A
  // repeated part counts with one round here.
  if (!score.loop || chords.empty())
    for (const WrittenPart& written : parts) score.beats = std::max(score.beats, written.notes.Length());
  for (WrittenPart& written : parts) {
    double length = written.notes.Length();
    // In a loop, nobody drifts against the bars or stops before the others.
    double whole = written.repeats ? beatsPerBar : score.beats;
    // A repeated part may also be shorter than a bar if it divides it evenly: 2 beats fit a bar of
    // 4, 3 don't.
    if (score.loop && !IsWhole(length / whole) && !(written.repeats && IsWhole(whole / length)))
      throw SourceError(file, written.part.line,
                        "the part lasts " + InBeats(length) + " and has to fill " + InBeats(whole));
    // A part without length would go round forever. One of 4 beats in a piece of 16 starts at 0,
    // 4, 8 and 12.
    for (double round = 0; length > 0 && round + 0.001 < score.beats; round += length) {
      for (const NoteReader::Event& event : written.notes.Events()) {
        double start = round + event.start;
        // Events are in order of their start, so the remaining ones are too late as well. A note
        // that begins in time keeps its full length.
        if (start + 0.001 > score.beats) break;
        if (event.chordTone >= 0 && chords.empty())
          throw SourceError(file, written.part.line, "notes of a chord need chords");
        written.part.notes.push_back({start, event.length, PitchOf(event, start, chords), event.volume});
      }
      if (!written.repeats) break;
    }
    score.parts.push_back(std::move(written.part));
  }
  return score;
}

}  // namespace content
