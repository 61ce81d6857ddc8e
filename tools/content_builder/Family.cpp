/*
 * Makes many members from one pattern, as family files tell, and hands them out beside the real
 * files, with gaps filled from values. The constructor lists the folder, reads the shared values
 * and then each family, and registers the members by path. Their text is filled later, when
 * Below() asks for a folder, and an include can lead on to another member, a plain file or the
 * rows of a list. Mistakes are gathered, so those in texts show up after Below() has run.
 */
#include "content_builder/Family.h"

#include <algorithm>
#include <regex>

#include "content_builder/SourceText.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr const char* SharedValues = "parts/values.txt";

// The texts of a run like "08..11"; none for other values.
std::vector<std::string> RunOf(const std::string& value) {
  static const std::regex Run("([0-9]{1,6})\\.\\.([0-9]{1,6})");
  std::vector<std::string> numbers;
  std::smatch ends;
  if (value.find("..") == std::string::npos || !std::regex_match(value, ends, Run)) return numbers;
  // A run that goes down, like "11..08", gives nothing and so stays plain text. The width comes
  // from the first number: "8..11" starts with 8, "08..11" with 08.
  for (int number = std::stoi(ends[1]); number <= std::stoi(ends[2]); ++number) {
    std::string digits = std::to_string(number);
    numbers.push_back(std::string(std::max(0, int(ends.length(1)) - int(digits.size())), '0') + digits);
  }
  return numbers;
}

}  // namespace

Families::Families(fs::path content) : _content(std::move(content)) {
  if (!fs::exists(_content)) return;
  for (const auto& entry : fs::recursive_directory_iterator(_content))
    if (entry.is_regular_file()) _files.insert(entry.path().lexically_normal());
  if (fs::exists(_content / SharedValues)) _ReadFamily(_content / SharedValues, &_shared);
  // Walks a copy, because _ReadFamily takes patterns out of `_files`.
  for (const fs::path& file : std::set(_files))
    if (file.extension() == ".family") {
      Scope scope = _shared;
      _ReadFamily(file, &scope);
    }
}

// Adds what stands after the line's first word: name=value, name="some words" and @set.
Values Families::_ReadValues(const Line& line, const Scope& scope, Values values) {
  // Goes from left to right, so a later word replaces an earlier one, and a set gives what it
  // holds at this line. The name ends at the first equals sign, and quotes are dropped from the
  // whole value.
  for (size_t i = 1; i < line.Count(); ++i) {
    const std::string& word = line.Word(i);
    if (word.starts_with('@')) {
      if (!scope.sets.contains(word)) line.Fail("there is no set " + word);
      for (const auto& [name, value] : scope.sets.at(word)) values[name] = value;
    } else {
      size_t equals = word.find('=');
      if (equals == std::string::npos) line.Fail("\"" + word + "\" is neither name=value nor @set");
      std::erase(values[word.substr(0, equals)] = word.substr(equals + 1), '"');
    }
  }
  return values;
}

// False for a line that is neither "with" nor a set.
bool Families::_ReadScope(const Line& line, Scope* scope) {
  const std::string& first = line.Word(0);
  // "with" adds to the values so far, while a set starts empty, so naming it again replaces it as
  // a whole.
  if (first == "with") scope->values = _ReadValues(line, *scope, scope->values);
  if (first.starts_with('@')) scope->sets[first] = _ReadValues(line, *scope, {});
  return first == "with" || first.starts_with('@');
}

// From the word `first` on, the line names a list and some of its groups; none stands for all.
std::vector<Values> Families::_ReadRows(const Line& each, size_t first) const {
  const fs::path list = _content / each.Word(first);
  if (!fs::is_regular_file(list)) each.Fail("there is no " + each.Word(first));
  std::set<std::string> wanted, groups;
  for (size_t i = first + 1; i < each.Count(); ++i) wanted.insert(each.Word(i));
  std::vector<Values> rows;
  Scope scope = _shared;
  for (const Line& line : ReadLines(list)) {
    if (_ReadScope(line, &scope)) continue;
    if (line.Word(0) == "group") {
      groups.insert(scope.values["group"] = line.Word(1));
    } else if (wanted.empty() || wanted.contains(scope.values["group"])) {
      rows.push_back(_ReadValues(line, scope, scope.values));
      rows.back()["id"] = line.Word(0);
    }
  }
  // Without this, a misspelt group would pass as one that has no rows.
  for (const std::string& group : wanted)
    if (!groups.contains(group)) each.Fail("there is no group " + group);
  return rows;
}

// The first mistake ends the reading of this file. Members added before it stay, and the
// constructor goes on with the next family.
void Families::_ReadFamily(const fs::path& file, Scope* scope) try {
  fs::path pattern;
  std::vector<Values> rows(1);
  for (const Line& line : ReadLines(file)) {
    if (_ReadScope(line, scope)) continue;
    const std::string& first = line.Word(0);
    if (first == "from") {
      pattern = (file.parent_path() / line.Word(1)).lexically_normal();
      if (!fs::exists(pattern)) line.Fail("there is no " + pattern.string());
      if (line.Has(2)) line.Fail("values belong in a line \"with\"");
      // A pattern is no source itself. The test above asks the disk and not `_files`, so several
      // families can share one pattern.
      _files.erase(pattern);
    } else if (first == "each") {
      rows = _ReadRows(line, 1);
    } else {
      if (pattern.empty()) line.Fail("a line \"from\" has to come first");
      for (Values row : rows) {
        // insert() keeps what the row has, so a row wins over "with". The line's own values are
        // read last and win over both.
        row.insert(scope->values.begin(), scope->values.end());
        _AddMembers(line, file.parent_path(), {pattern, _ReadValues(line, *scope, std::move(row))});
      }
    }
  }
} catch (const SourceError& error) {
  _errors.emplace_back(error.what());
}

// One for each number of a run.
void Families::_AddMembers(const Line& line, const fs::path& folder, const Member& member) {
  // Splits the first run it finds and calls itself for each number, where the next run is split in
  // turn. Runs of 1..2 and 1..3 in one line make six members. What gets past this loop has no run
  // left.
  for (const auto& [name, value] : member.values) {
    std::vector<std::string> run = RunOf(value);
    for (const std::string& number : run) {
      Member one = member;
      one.values[name] = number;
      _AddMembers(line, folder, one);
    }
    if (!run.empty()) return;
  }
  try {
    std::string name = FillGaps(line.Word(0), member.values, [](const std::string&) -> std::string {
      throw GapError("a name includes nothing");
    });
    fs::path path = (folder / (name + member.pattern.extension().string())).lexically_normal();
    Member named = member;
    named.values.emplace("name", path.stem().string());
    // A path can be taken once, by a file or a member. So a run whose number is not part of the
    // name fails at its second member.
    if (_files.contains(path) || !_members.emplace(path, std::move(named)).second)
      line.Fail("there is another " + path.filename().string());
  } catch (const GapError& error) {
    line.Fail(error.what());
  }
}

std::string Families::_Fill(const Member& member, int depth) const {
  constexpr int Deepest = 20;
  if (depth > Deepest) throw GapError("a member includes itself");
  std::string text = ReadWhole(member.pattern);
  if (member.pattern.extension() == ".png") return text;
  return FillGaps(text, member.values, [&](const std::string& what) { return _Include(what, depth + 1); });
}

// A path, or "PATH for each LIST GROUPS".
std::string Families::_Include(const std::string& what, int depth) const try {
  const Line line({}, 0, what);
  const fs::path path = (_content / line.Word(0)).lexically_normal();
  // Members come first, since they are not on the disk, and are filled with their own values. A
  // plain file is passed on as it stands, with its gaps unfilled.
  if (auto other = _members.find(path); other != _members.end()) return _Fill(other->second, depth);
  if (!fs::is_regular_file(path)) throw GapError("there is no " + line.Word(0));
  if (!line.Has(1)) return ReadWhole(path);
  if (line.Word(1) != "for" || line.Word(2) != "each") throw GapError("expected \"for each\" after the path");
  std::string text;
  // Here the file serves as a pattern. Its gaps get the values of the row, not those of the text
  // that includes it.
  for (Values& row : _ReadRows(line, 3)) text += _Fill({path, std::move(row)}, depth);
  return text;
} catch (const SourceError& error) {
  // Below() catches GapError, so a mistake in a list has to become one to be gathered.
  throw GapError(error.what());
}

bool Families::Has(const fs::path& source) const {
  const fs::path path = (_content / source).lexically_normal();
  return _files.contains(path) || _members.contains(path);
}

std::vector<Source> Families::Below(const fs::path& folder, const std::set<std::string>& extensions) {
  // The slash at the end keeps a folder "ab" from matching what lies in "abc".
  const std::string prefix = (folder / "").lexically_normal();
  std::vector<Source> sources;
  auto add = [&](const fs::path& path, const Member& member) {
    if (!path.native().starts_with(prefix) || !extensions.contains(path.extension())) return;
    try {
      sources.push_back({path, member.pattern, _Fill(member)});
    } catch (const GapError& error) {
      std::string whose = path == member.pattern ? "" : ", for " + path.stem().string();
      // The line is one of the pattern's, so the member is named as well: one pattern can serve
      // many.
      _errors.emplace_back(SourceError(member.pattern, error.line, error.what() + whose).what());
    }
  };
  for (const fs::path& file : _files) add(file, {file, _shared.values});
  for (const auto& [path, member] : _members) add(path, member);
  std::ranges::sort(sources, {}, &Source::path);
  return sources;
}

}  // namespace content
