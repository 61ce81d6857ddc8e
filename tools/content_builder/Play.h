#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "content_builder/SourceText.h"

namespace content {

// What plays may name: everything that was built into a folder.
class Props {
 public:
  explicit Props(std::filesystem::path output);

  int CharacterNamed(const std::string& name) const;  // by its name or number; 0 for none
  bool HasFace(int character, int face) const;        // from 1
  bool HasSound(const std::string& path) const;
  bool HasBackground(const std::string& name) const;

  const std::string& Saying(const std::string& key) const;  // empty for a text that isn't there
  bool HasSprite(const std::string& atlas, const std::string& sprite) const;

 private:
  const std::string& _Text(const std::string& path) const;  // empty for a file that isn't there
  const std::string& _Layers(int character) const;

  std::filesystem::path _output;
  std::map<std::string, int> _names;
  std::map<std::string, std::string> _sayings;
  mutable std::map<std::string, std::string> _texts;
};

// A story as the game reads it.
struct Script {
  int id = 0;
  int line = 0;
  std::string table;
  // Only of a growth event: its title with the rules beneath it, and each of its ends.
  std::vector<Line> head, ends;
};

// The number of an "end", and where its results begin.
struct EndWords {
  int number;
  size_t results;
};
EndWords ReadEnd(const Line& end);

// The stories of a file that reads like a play; content/stories/README.md tells how it is written. Throws a
// SourceError at the first mistake.
std::vector<Script> ReadPlay(const std::filesystem::path& file, std::string_view text, const Props& props);

}  // namespace content
