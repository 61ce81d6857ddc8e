// Runs the benches and then prints the table of figures; what each run measured goes to the errors, where the
// logs are.

#include <benchmark/benchmark.h>

#include <cstdio>
#include <iostream>
#include <map>
#include <optional>

#include "Figure.h"

// A static inside the function is made at the first call, so the list can be used while the static
// objects of other files are still being built.
std::vector<Figure::Row>& Figure::All() {
  static std::vector<Row> rows;
  return rows;
}

namespace {

class Results : public benchmark::ConsoleReporter {
 public:
  // Without colours and on the error stream, so that the standard output holds the table alone.
  Results() : ConsoleReporter(OO_None) { SetOutputStream(&std::cerr); }

  void ReportRuns(const std::vector<Run>& runs) override {
    ConsoleReporter::ReportRuns(runs);
    for (const Run& run : runs) {
      hasFailed |= run.error_occurred;
      // The name without suffixes such as the iteration count, so a figure finds its bench by the
      // function's name. Arguments are kept, as in "Name/8".
      std::string name =
          run.run_name.function_name + (run.run_name.args.empty() ? "" : "/" + run.run_name.args);
      // A later run of the same name replaces the earlier; failed runs are left out, so their
      // figures get no value.
      if (!run.error_occurred) _runs.insert_or_assign(name, run);
    }
  }

  // None where one of its benches didn't run.
  std::optional<double> ValueOf(const Figure::Row& row) const {
    if (!_runs.contains(row.bench) || !(row.against.empty() || _runs.contains(row.against))) return {};
    const Run& run = _runs.at(row.bench);
    // Everything but "µs" is reckoned in milliseconds. A counter is taken as it stands, and in a
    // ratio of two times the factor cancels out: 3 ms against 4 ms gives 0.75.
    double perSecond = row.unit == "µs" ? 1e6 : 1e3;
    double value = row.counter.empty() ? _Seconds(run) * perSecond : run.counters.at(row.counter).value;
    return row.against.empty() ? value : value / (_Seconds(_runs.at(row.against)) * perSecond);
  }

  bool HasAny() const { return !_runs.empty(); }
  bool hasFailed = false;

 private:
  // The time of one iteration. With manual time, the sum of what SetIterationTime was given stands
  // in the real time; otherwise processor time counts. 0.5 s over 200 iterations is 0.0025.
  static double _Seconds(const Run& run) {
    bool isManual = run.run_name.time_type == "manual_time";
    return (isManual ? run.real_accumulated_time : run.cpu_accumulated_time) /
           static_cast<double>(run.iterations);
  }

  std::map<std::string, Run> _runs;
};

void PrintTable(const Results& results) {
  std::printf("| | measured | limit |\n| --- | --- | --- |\n");
  for (const Figure::Row& row : Figure::All()) {
    std::optional<double> value = results.ValueOf(row);
    if (!value) continue;
    const char* unit = row.against.empty() ? row.unit.c_str() : "×";
    // A row has either a lower or an upper limit, and a positive `atLeast` decides which. A value
    // exactly on the limit gets no mark.
    bool isLeast = row.atLeast > 0;
    const char* mark =
        isLeast ? (*value < row.atLeast ? " **below**" : "") : (*value > row.atMost ? " **above**" : "");
    // Small values get more digits: 0.0456 prints as 0.046, 3.14159 as 3.14 and 42.7 as 43.
    std::printf("| %s | %.*f %s%s | %s %g %s |\n", row.what.c_str(),
                *value < 0.1  ? 3
                : *value < 10 ? 2
                              : 0,
                *value, unit, mark, isLeast ? "at least" : "at most", isLeast ? row.atLeast : row.atMost,
                unit);
  }
}

}  // namespace

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  Results results;
  benchmark::RunSpecifiedBenchmarks(&results);
  benchmark::Shutdown();
  if (results.HasAny()) PrintTable(results);
  // Only a bench that ended with an error makes the program fail; a value beyond its limit is just
  // marked in the table.
  return results.hasFailed ? 1 : 0;
}
