/*
 * Turns the scripts of growth events into the rows of a table and refuses a set that could leave a
 * run without an event to play. A reader makes an Event of a script's head lines and endings. It
 * is checked by itself first and, once the whole set is read, against the others. Then the set is
 * changed in a fixed order: rates are scaled, flags are added, varied events are doubled and
 * repeats are held apart. Rows are written last, in order of id. The titles come from a separate
 * pass over the play files, which shares the rule for the id of a repeated event.
 */
#include "content_builder/Events.h"

#include <algorithm>
#include <array>
#include <set>

#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace content {

namespace {

using Thing = GrowthTables::Thing;

constexpr int Places = 4;  // in a round
constexpr int Rounds = 45, TeamSize = 5, Most = 9999, UsualRate = 10;
// The width of a row hangs on these two: a condition takes two cells and an ending one, filled or
// not. That makes ten cells for conditions and four for endings.
constexpr size_t MostConditions = 5, ResultColumns = 4;
constexpr int BeforeCommand = 0, AfterCommand = 1;  // order types; those of the endings follow
constexpr int Dating = 4;
constexpr const char* LastOffer = "0";  // the flag that holds the id of the one told last
constexpr int FirstRepeat = 18;         // the round from which an offer that was told can come again
constexpr int TimesRarer = 50;          // what was told, than what is new
constexpr std::array Elements{"water", "fire", "grass", "light", "dark"};

// None means that no rule has named a kind yet. Read refuses an event that still has it after its
// head.
enum class Kind { None, Offer, Afterwards, FollowUp, Ending, Rest, Cure, Injury, DateChoice, Date };

// When an event plays.
constexpr struct {
  const char* word;
  Kind kind;
  // What RowOf writes into the two command columns. A date has command 0 and names dating as its
  // subcommand, so a test of `command` alone misses it.
  int command, subCommand;
} Kinds[] = {{"offer", Kind::Offer, 0, 0},        {"afterwards", Kind::Afterwards, 0, 0},
             {"follow-up", Kind::FollowUp, 0, 0}, {"ending", Kind::Ending, 0, 0},
             {"cure", Kind::Cure, 1, 0},          {"rest", Kind::Rest, 2, 0},
             {"injury", Kind::Injury, 5, 0},      {"date-choice", Kind::DateChoice, Dating, 0},
             {"date", Kind::Date, 0, Dating}};

// Tells _Value how to read the next word of a phrase. Below turns a bound into the highest whole
// number under it: "unless energy 30" is written as NOENERGY with 29.
enum Value { Number, Below, Element, EventId, Chapter, Challenge, Tutor, Rival, Status, Skill, Music, Scene };

// Words of a play, and what the game reads for them: `code`, then the values.
struct Phrase {
  // `code` can hold a fixed value after a comma. "AB,1" splits into the kind AB and the value 1,
  // so "hp 20" becomes AB with the values 1 and 20.
  const char *words, *code;
  std::vector<Value> values;
};

const Phrase Conditions[] = {{"if score", "SCORE", {Number}},
                             {"if partner", "GIRL,1", {}},
                             {"unless partner", "GIRL,0", {}},
                             {"if status", "STATUS", {Status}},
                             {"if rounds", "ROUND", {Number, Number}},
                             {"if chapter", "CHAPTER", {Chapter}},
                             {"if ability", "ABILITY", {Number, Number, Number}},
                             {"if seen", "EVENT", {EventId}},
                             {"unless seen", "NOEVENT", {EventId}},
                             {"if energy", "ENERGY", {Number}},
                             {"unless energy", "NOENERGY", {Below}},
                             {"if ended", "FLAG", {EventId, Number}},
                             {"unless ended", "NOFLAG", {EventId, Number}},
                             {"if team", "TUTOR", {Tutor}},
                             {"unless team", "NOTUTOR", {Tutor}},
                             {"if after", "LASTEVENTTYPE", {Element}},
                             {"if rival", "NPCSCORE", {Rival, Number}},
                             {"if level", "RPGLV", {Number}},
                             {"unless level", "NORPGLV", {Below}}};

const Phrase Results[] = {{"hp", "AB,1", {Number}},
                          {"atk", "AB,2", {Number}},
                          {"speed", "AB,3", {Number}},
                          {"exp", "EXP,1", {Number}},
                          {"energy", "EN", {Number}},
                          {"score", "SCORE", {Number}},
                          {"friend", "SPSCORE", {Tutor, Number}},
                          {"rival", "NPCSCORE", {Rival, Number}},
                          {"partner", "GIRL,1", {}},
                          {"status", "STATUS", {Status}},
                          {"cured", "REC", {}},
                          {"skill", "SK,2", {Skill}},
                          {"discount", "DISC,2", {Skill, Number}},
                          {"battle", "BATTLE", {Challenge, EventId}},
                          {"level", "RPGLV", {Number}},
                          {"levels-count", "RPGEND", {}},
                          {"music", "BGM", {Music}},
                          {"scene", "BG", {Scene}}};

// A condition or a result, as the game reads it.
struct Entry {
  // Where a mistake in it is reported; null for entries that are added after reading. It points
  // into the scripts, which must outlive the event.
  const Line* line;
  std::string kind;
  std::vector<std::string> values;

  // The index counts the fixed value of the phrase's code too, if there is one. The value has to
  // be a number, since std::stoi throws on other text.
  int Whole(size_t index) const { return std::stoi(values[index]); }
};

// The row of an event that the run has told before.
constexpr int FirstIdToldAgain = 50'000;
// Event 120 comes again as 50120. CheckRules keeps the ids of scripts below 50000, so the two
// ranges cannot meet. The table and the titles both take the id from here and so agree on it.
int IdToldAgain(int event) {
  return FirstIdToldAgain + event;
}

std::string Joined(const std::vector<std::string>& pieces, char separator) {
  std::string text;
  // The separator waits until there is some text, so an empty piece at the front leaves no trace,
  // while a later one leaves an empty place.
  for (const std::string& piece : pieces) text += (text.empty() ? "" : std::string(1, separator)) + piece;
  return text;
}

struct Event {
  const Line* title = nullptr;
  Kind kind = Kind::None;
  // `id` names the row and `drama` the script. They are equal until Vary gives a copy its own id
  // and leaves its `drama` as it was.
  int id = 0, story = 0, command = 0, subCommand = 0, order = AfterCommand, partners = 0;
  // Zero stands for no limit, no round and no element. `places` is 1 unless the event is "alone",
  // which takes the four of a round.
  int limit = 0, round = 0, places = 1, rate = UsualRate, element = 0;
  int cost = 0, recovery = 0, exp = 0, hp = 0, atk = 0, speed = 0;
  int drama = 0;
  bool isVaried = false, isSteady = false;
  std::vector<std::string> tutors;
  std::vector<Entry> conditions;
  std::map<int, std::vector<Entry>> endings;  // the results of each that its script has

  std::vector<Entry> ResultsOf(const std::string& resultKind) const {
    std::vector<Entry> found;
    for (const auto& [number, results] : endings)
      for (const Entry& result : results)
        if (result.kind == resultKind) found.push_back(result);
    return found;
  }
};

// Reads the rules and the results of one event.
class EventReader {
 public:
  EventReader(const GrowthTables& tables, const std::set<int>& events) : _tables(tables), _events(events) {}

  // Starts from a fresh Event, so one reader serves for many scripts. The first head line is the
  // title, and the others can hold several rules each. `_line` and `_next` are the place in the
  // text from which the helpers take their words; as _ReadRule takes at least one, the inner loop
  // ends.
  Event Read(const Script& script) {
    _event = {};
    _event.title = &script.head[0];
    _event.id = _event.drama = script.id;
    for (size_t rule = 1; rule < script.head.size(); ++rule)
      for (_line = &script.head[rule], _next = 0; _line->Has(_next);) _ReadRule();
    if (_event.kind == Kind::None) _event.title->Fail("nothing says when this event plays");
    for (const Line& end : script.ends) _ReadEnding(end);
    return _event;
  }

 private:
  const std::string& _Word() { return _line->Word(_next++); }
  int _Whole(int least, int most) { return _line->Whole(_next++, least, most); }

  std::string _Thing(Thing thing) {
    const std::string& name = _Word();
    std::string id = _tables.Find(thing, name);
    if (id.empty()) _line->Fail(std::string("there is no ") + GrowthTables::WordFor(thing) + " " + name);
    return id;
  }

  int _Element() {
    const std::string& name = _Word();
    const auto* found = std::ranges::find(Elements, name);
    if (found == Elements.end()) _line->Fail("there is no training " + name);
    // Counts from 1, so that 0 in Event::element can mean none: "fire" gives 2.
    return static_cast<int>(found - Elements.begin()) + 1;
  }

  // The next word, if it names something.
  std::string _Existing(bool exists, const char* what) {
    // The caller tests the word at `_next` without moving on. _Word then takes it, either for the
    // message or as the result.
    if (!exists) _line->Fail(std::string("there is no ") + what + " " + _Word());
    return _Word();
  }

  std::string _Value(Value value) {
    switch (value) {
      case Number:
        return std::to_string(_Whole(-Most, Most));
      case Below:
        return std::to_string(_Whole(1, Most) - 1);
      case Element:
        return std::to_string(_Element());
      case EventId:
        // `_events` holds the ids of the whole set, so an event can name one that is read later.
        // AddFlags and CheckWhatItLeadsTo rely on this test when they look up an id with at().
        return _Existing(_events.contains(_line->Whole(_next, 0, 99'999'999)), "event");
      case Chapter:
        return _Thing(Thing::Chapter);
      case Challenge:
        return _Thing(Thing::Challenge);
      case Tutor:
        return _Thing(Thing::Tutor);
      case Rival:
        return _Thing(Thing::Rival);
      case Status:
        return _Thing(Thing::Status);
      case Skill:
        return _Thing(Thing::LearningItem);
      case Music:
        return _Existing(_tables.props().HasSound(_line->Word(_next)), "sound");
      case Scene:
        return _Existing(_tables.props().HasBackground(_line->Word(_next)), "background");
    }
    return {};
  }

  template <size_t N>
  Entry _Entry(const Phrase (&phrases)[N], const std::string& words, const char* what) {
    const Phrase* phrase = std::ranges::find(phrases, words, &Phrase::words);
    if (phrase == std::end(phrases)) _line->Fail(std::string("unknown ") + what + " " + words);
    const std::string code = phrase->code;
    Entry entry{_line, code.substr(0, code.find(',')), {}};
    if (entry.kind != code) entry.values.push_back(code.substr(entry.kind.size() + 1));
    for (Value value : phrase->values) entry.values.push_back(_Value(value));
    return entry;
  }

  bool _ReadKind(const std::string& word) {
    const auto* row = std::ranges::find_if(Kinds, [&](const auto& kind) { return kind.word == word; });
    if (row == std::end(Kinds)) return false;
    if (_event.kind != Kind::None) _line->Fail("an event plays in one way only");
    _event.kind = row->kind;
    _event.command = row->command;
    _event.subCommand = row->subCommand;
    if (row->kind == Kind::Offer) {
      _event.order = BeforeCommand;
      _event.element = _Element();
    } else if (row->kind == Kind::FollowUp) {
      // CheckRules refuses a follow-up with another rate, so a "rate" that comes after this word
      // has to be 0.
      _event.rate = 0;
    } else if (row->kind == Kind::Ending) {
      // Orders 0 and 1 are taken, so "ending 1" to "ending 3" become 2 to 4.
      _event.order = AfterCommand + _Whole(1, 3);
    } else if (row->kind == Kind::DateChoice) {
      _event.partners = _Whole(1, TeamSize);
      // This counts towards the five conditions of an event. IsAlwaysThere expects it and accepts
      // a date choice that has no other.
      _event.conditions.push_back({_line, "GIRLCOUNT", {std::to_string(_event.partners)}});
    }
    return true;
  }

  void _ReadRule() {
    // Rules of one word and one number go straight into the field named here, within its bounds. A
    // second rule for the same field replaces the first.
    static const struct {
      const char* word;
      int Event::*field;
      int least, most;
    } Numbers[] = {{"round", &Event::round, 1, Rounds}, {"rate", &Event::rate, 0, Most},
                   {"costs", &Event::cost, 0, 100},     {"restores", &Event::recovery, 0, 100},
                   {"exp", &Event::exp, 0, Most},       {"hp", &Event::hp, -Most, Most},
                   {"atk", &Event::atk, -Most, Most},   {"speed", &Event::speed, -Most, Most}};
    const std::string& word = _Word();
    for (const auto& number : Numbers)
      if (word == number.word) {
        _event.*number.field = _Whole(number.least, number.most);
        return;
      }
    if (word == "if" || word == "unless")
      _event.conditions.push_back(_Entry(Conditions, word + " " + _Word(), "condition"));
    else if (word == "story")
      _event.story = std::stoi(_Thing(Thing::Story));
    else if (word == "with")
      _event.tutors.push_back(_Thing(Thing::Tutor));
    else if (word == "once")
      _event.limit = 1;
    else if (word == "varied")
      _event.isVaried = true;
    else if (word == "steady")
      _event.isSteady = true;
    else if (word == "alone")
      _event.places = Places;
    else if (!_ReadKind(word))
      _line->Fail("unknown rule " + word);
  }

  void _ReadEnding(const Line& end) {
    // A script can have several lines for one ending, but just one of them may list results. The
    // entry is made even if there are none, and by that CheckEndings knows that the ending exists.
    const auto [number, first] = ReadEnd(end);
    std::vector<Entry>& results = _event.endings[number];
    if (end.Has(first) && !results.empty()) end.Fail("this ending has its results already");
    for (_line = &end, _next = first; end.Has(_next);) results.push_back(_Entry(Results, _Word(), "result"));
  }

  const GrowthTables& _tables;
  const std::set<int>& _events;
  Event _event;
  const Line* _line = nullptr;  // the one that is being read
  size_t _next = 0;             // its next word
};

using Events = std::map<int, Event>;

// --- What would break a run ---

void CheckEndings(const Event& event) {
  // If the highest number equals the count, numbers from 1 up have no gap: three partners need the
  // endings 1, 2 and 3. The count is compared first, so rbegin() is not reached when there are no
  // endings.
  if (event.kind == Kind::DateChoice) {
    if (std::ssize(event.endings) != event.partners || event.endings.rbegin()->first != event.partners)
      event.title->Fail("a date choice has one ending for each partner");
    return;
  }
  // Ending 1 may be without results, a higher one may not. This has to run before AddFlags, whose
  // results would make an empty ending look filled.
  if (!event.endings.contains(1)) event.title->Fail("automatic play needs an ending 1");
  for (const auto& [number, results] : event.endings)
    if (number > static_cast<int>(ResultColumns))
      event.title->Fail("an event has four endings at most");
    else if (number > 1 && results.empty())
      event.title->Fail("ending " + std::to_string(number) + " has no results");
}

void CheckRules(const Event& event) {
  const bool isDrawnByCommand = event.command != 0 || event.kind == Kind::Date;
  // The first one that applies is reported. In the sum, a steady offer counts one for the NOFLAG
  // of KeepApart, and a varied event three, for the EVENT, ROUND and NOFLAG that the copy of an
  // offer gets. So a varied offer with two conditions just fits, as 2 + 3 = 5, and a third is
  // refused. RowOf depends on this: with more than five, its padding would be computed from a
  // difference below zero.
  const std::pair<bool, const char*> mistakes[] = {
      {event.conditions.size() + event.isSteady + 3 * event.isVaried > MostConditions,
       "an event has five conditions at most: being steady is one, being varied three"},
      {event.id >= FirstIdToldAgain, "an event's id is below 50000"},
      {event.isVaried && event.kind != Kind::Offer && (event.command == 0 || event.partners > 0),
       "only offers, rests, cures and injuries are varied"},
      {event.isSteady && event.kind != Kind::Offer, "only offers are steady"},
      {event.isVaried + event.isSteady + (event.limit > 0) > 1, "an event is told once, steady or varied"},
      {event.kind == Kind::Afterwards && event.limit == 0 && event.round == 0 && event.conditions.empty(),
       "this would play after every round: it needs \"once\", a round or a condition"},
      {event.places == Places && (event.kind != Kind::Offer || event.round == 0),
       "only an offer with a round is drawn first, and so can be alone"},
      {isDrawnByCommand && (event.story != 0 || event.round != 0),
       "the event of a command belongs to no story and no round"},
      {event.kind == Kind::Date && event.tutors.size() != 1, "a date is with one tutor"},
      {event.kind == Kind::Date && event.recovery <= event.cost,
       "a date replaces the rest: it restores energy"},
      {event.kind == Kind::FollowUp && event.rate != 0, "a follow-up is never drawn: it has no rate"},
      {event.kind == Kind::FollowUp && !event.ResultsOf("BATTLE").empty(), "a follow-up asks for no battle"}};
  for (const auto& [isMade, mistake] : mistakes)
    if (isMade) event.title->Fail(mistake);
}

// A command must find an event whatever has happened.
template <class Fits>
bool IsAlwaysThere(const Events& events, Fits fits) {
  // Looks for one event that nothing holds back: it has a rate, no limit and no condition beyond
  // the partner count of a date choice. It runs before Vary, while the limit of a varied event is
  // still 0. A varied rest may count, because its copy takes over once the first row is used up.
  return std::ranges::any_of(events, [&](const auto& entry) {
    const Event& event = entry.second;
    return fits(event) && event.rate > 0 && event.limit == 0 &&
           event.conditions.size() == (event.partners > 0 ? 1u : 0u);
  });
}

// Needs the whole set, and CheckRules done for it: `tutors[0]` is read from dates, which by then
// have exactly one tutor. If an ending makes partners, each tutor of this event needs such a date.
void CheckWhatItLeadsTo(const Event& event, const Events& events) {
  for (const Entry& battle : event.ResultsOf("BATTLE"))
    if (events.at(battle.Whole(1)).kind != Kind::FollowUp)
      battle.line->Fail("event " + battle.values[1] + " is no follow-up");
  for (const Entry& partner : event.ResultsOf("GIRL"))
    for (const std::string& tutor : event.tutors)
      if (!IsAlwaysThere(events,
                         [&](const Event& it) { return it.kind == Kind::Date && it.tutors[0] == tutor; }))
        partner.line->Fail("this partner needs a date without a limit or a condition");
}

void CheckCommands(const Events& events) {
  // A gap in the whole set belongs to no single event, so it is reported at the title of the one
  // with the lowest id. The set must not be empty.
  const Line& first = *events.begin()->second.title;
  for (const auto& row : Kinds)
    if (row.command != 0 && !IsAlwaysThere(events, [&](const Event& it) { return it.kind == row.kind; }))
      first.Fail(std::string("the game needs a \"") + row.word + "\" without a limit or a condition");
  // The loop above is content with a date choice for some number of partners. Here each number
  // from 1 to 5 needs its own.
  for (int partners = 1; partners <= TeamSize; ++partners)
    if (!IsAlwaysThere(events, [&](const Event& it) { return it.partners == partners; }))
      first.Fail("the game needs a \"date-choice " + std::to_string(partners) + "\"");
}

// --- The table ---

// The run remembers how an event ended, in the flag of the event's id, if another event asks.
void AddFlags(Events* events) {
  // A set, so that an ending gets its flag once, however many events ask. If event 120 is asked
  // about, its ending 2 gets the result FLAG,120,2.
  std::set<int> asked;
  for (const auto& [id, event] : *events)
    for (const Entry& condition : event.conditions) {
      // Takes FLAG and NOFLAG alike. It must run before KeepApart, whose NOFLAG conditions hold
      // the flag "0", which would be taken for an event here.
      if (!condition.kind.ends_with("FLAG")) continue;
      if (!events->at(condition.Whole(0)).endings.contains(condition.Whole(1)))
        condition.line->Fail("event " + condition.values[0] + " has no ending " + condition.values[1]);
      asked.insert(condition.Whole(0));
    }
  for (int id : asked)
    for (auto& [number, results] : events->at(id).endings)
      results.push_back({nullptr, "FLAG", {std::to_string(id), std::to_string(number)}});
}

// A varied event stands twice in the table: as it is new to a run, and as the run has told it before.
void Vary(Events* events) {
  // The copies are gathered apart. They are varied too, so one put into the map during the walk
  // would be met later and copied again.
  Events again;
  for (auto& [id, event] : *events) {
    if (!event.isVaried) continue;
    // Copied before the limit is set below, so the copy can be told any number of times.
    Event& second = again[IdToldAgain(id)] = event;
    second.id = IdToldAgain(id);
    // The rates have been multiplied by 50 before, so nothing is lost here: a rate of 10 is 500
    // for the new event and 10 for its copy. Without that, 10 / 50 would give 0.
    second.rate /= TimesRarer;
    second.conditions.push_back({nullptr, "EVENT", {std::to_string(id)}});
    if (event.kind == Kind::Offer)  // a command needs an event in every round
      second.conditions.push_back({nullptr, "ROUND", {std::to_string(FirstRepeat), std::to_string(Rounds)}});
    event.limit = 1;
  }
  events->merge(again);
}

// An offer that can come again waits until another one was told.
void KeepApart(Events* events) {
  for (auto& [id, event] : *events) {
    if (event.kind != Kind::Offer || !(event.isVaried || event.isSteady)) continue;
    // By `drama` and not by `id`, so that both rows of a varied event count as one: after 120 as
    // after 50120, the flag holds 120.
    const std::vector<std::string> itself{LastOffer, std::to_string(event.drama)};
    // The first row of a varied event has a limit of 1 and needs no such condition. It still sets
    // the flag, or its copy could come right after it.
    if (event.limit == 0) event.conditions.push_back({nullptr, "NOFLAG", itself});
    for (auto& [number, results] : event.endings) results.push_back({nullptr, "FLAG", itself});
  }
}

std::string RowOf(const Event& event) {
  std::vector<std::string> cells;
  auto add = [&](std::initializer_list<int> numbers) {
    for (int number : numbers) cells.push_back(std::to_string(number));
  };
  constexpr int AnyVersion = 0, NoIcon = 0, UnusedExp = 0;
  add({event.id, event.drama, AnyVersion, event.story});
  cells.push_back(Joined(event.tutors, ','));
  add({event.command, NoIcon, event.limit, event.order, event.subCommand, event.round, event.places,
       event.rate});
  for (const Entry& condition : event.conditions)
    cells.insert(cells.end(), {condition.kind, Joined(condition.values, ',')});
  // Conditions that are not used become empty cells, so that the later columns keep their place:
  // with two conditions, six cells are added.
  cells.resize(cells.size() + 2 * (MostConditions - event.conditions.size()));
  cells.push_back(event.element == 0 ? "None" : std::string(1, static_cast<char>('A' + event.element - 1)));
  add({event.cost, event.recovery, event.exp, UnusedExp, UnusedExp, UnusedExp, event.hp, event.atk,
       event.speed});
  for (int number = 1; number <= static_cast<int>(ResultColumns); ++number) {
    std::vector<std::string> column;
    // An ending that is missing gives an empty cell, like one without results. Semicolons part the
    // results and commas their values: "hp 20" and "energy -5" give "AB,1,20;EN,-5".
    if (auto ending = event.endings.find(number); ending != event.endings.end())
      for (const Entry& result : ending->second)
        column.push_back(result.values.empty() ? result.kind
                                               : result.kind + "," + Joined(result.values, ','));
    cells.push_back(Joined(column, ';'));
  }
  return WriteRow(cells);
}

}  // namespace

std::string EventTitles(std::vector<std::filesystem::path> plays) {
  // Sorted, so that the order of the rows does not depend on the order in which the paths were
  // given.
  std::ranges::sort(plays);
  std::string rows;
  for (const std::filesystem::path& play : plays) {
    // Zero while no event is open. A line without indent closes the one before, so "varied" counts
    // just in the indented lines below an event.
    int id = 0;
    std::string title;
    auto add = [&](int ofId) { rows += WriteRow({"GROWTH_EVENT_" + std::to_string(ofId), title}); };
    for (const Line& line : ReadLines(play)) {
      std::vector<std::string> words;
      while (line.Has(words.size())) words.push_back(line.Word(words.size()));
      if (line.Indent() == 0) id = 0;
      if (line.Indent() == 0 && words[0] == "event") {
        id = line.Whole(1, 0, 99'999'999);
        title = Joined({words.begin() + 2, words.end()}, ' ');
        add(id);
      } else if (id > 0 && std::ranges::count(words, "varied") > 0) {
        // The copy that Vary makes is a row with its own id, so it needs the same title under that
        // id.
        add(IdToldAgain(id));
      }
    }
  }
  return rows;
}

std::string EventTable(const std::vector<Script>& scripts, const GrowthTables& tables) {
  std::set<int> ids;
  for (const Script& script : scripts) ids.insert(script.id);
  EventReader reader(tables, ids);
  Events events;
  for (const Script& script : scripts) {
    const Event& event = events[script.id] = reader.Read(script);
    CheckEndings(event);
    CheckRules(event);
  }
  for (const auto& [id, event] : events) CheckWhatItLeadsTo(event, events);
  CheckCommands(events);
  for (auto& [id, event] : events) event.rate *= TimesRarer;  // so that a part of it stays whole
  // The order matters: copies made by Vary take the flags of AddFlags with them, under the first
  // id, and KeepApart has to find the copies in the set.
  AddFlags(&events);
  Vary(&events);
  KeepApart(&events);
  std::string table;
  for (const auto& [id, event] : events) table += RowOf(event);
  return table;
}

}  // namespace content
