#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace content {

// A file of built content: its path below the output folder, and its bytes.
struct BuiltFile {
  std::string path;
  std::string bytes;
};

// Makes the files of one resource from its sources. What it throws is reported, and the other steps go on.
struct Step {
  std::string path, kind;  // "UI/BackGround01", "picture"
  std::vector<std::filesystem::path> sources;
  std::function<std::vector<BuiltFile>()> make;
  std::string details = {};  // what shapes the result besides the sources

  std::string Name() const { return path + " (" + kind + ")"; }
};

// Runs steps side by side and keeps the output folder equal to the sources: what has not changed since the
// last run is left alone, what no source makes any more is removed.
class Builder {
 public:
  // `version` stands for everything besides the sources that shapes the output, such as this program.
  Builder(std::filesystem::path output, std::string version);

  void Run(std::vector<Step> steps);
  // Removes what is no longer made and remembers what was. True when nothing went wrong.
  bool Finish();

  void Report(const std::string& error) { _errors.push_back(error); }
  const std::vector<std::string>& Errors() const { return _errors; }
  const std::vector<std::string>& Built() const { return _built; }
  const std::filesystem::path& Output() const { return _output; }

 private:
  struct Record {
    std::string signature;
    std::vector<std::string> files;
  };

  std::string _Signature(const Step& step) const;
  bool _IsUpToDate(const Record& record, const std::string& signature) const;
  std::vector<std::string> _Write(const std::vector<BuiltFile>& files) const;

  std::filesystem::path _output;
  std::string _version;
  std::map<std::string, Record> _before, _now;
  std::vector<std::string> _errors, _built;
};

}  // namespace content
