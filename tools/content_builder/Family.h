#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "content_builder/Gaps.h"

namespace content {

class Line;

// A file of the content with its gaps filled, or a member of a family, which counts as such a file.
struct Source {
  std::filesystem::path path;    // where it lies, or would lie
  std::filesystem::path origin;  // the file in whose lines its mistakes are
  std::string text;
};

// The sources of a content folder. A file "….family" makes many of them from one, each with values of its
// own; content/README.md tells how.
class Families {
 public:
  explicit Families(std::filesystem::path content);

  // Sorted by path. What a family takes its members from is not among them, nor what has a mistake.
  std::vector<Source> Below(const std::filesystem::path& folder, const std::set<std::string>& extensions);
  // By its path below the content folder.
  bool Has(const std::filesystem::path& source) const;
  const std::vector<std::string>& Errors() const { return _errors; }

 private:
  // What holds at some line of a family's file.
  struct Scope {
    Values values;
    std::map<std::string, Values> sets;
  };
  struct Member {
    std::filesystem::path pattern;
    Values values;
  };

  static Values _ReadValues(const Line& line, const Scope& scope, Values values);
  static bool _ReadScope(const Line& line, Scope* scope);
  std::vector<Values> _ReadRows(const Line& each, size_t first) const;
  void _ReadFamily(const std::filesystem::path& file, Scope* scope);
  void _AddMembers(const Line& line, const std::filesystem::path& folder, const Member& member);
  std::string _Fill(const Member& member, int depth = 0) const;
  std::string _Include(const std::string& what, int depth) const;

  std::filesystem::path _content;
  Scope _shared;
  std::set<std::filesystem::path> _files;  // all but the patterns
  std::map<std::filesystem::path, Member> _members;
  std::vector<std::string> _errors;
};

}  // namespace content
