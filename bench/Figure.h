#pragma once

#include <string>
#include <vector>

// A row of the README's table, which `./check --bench` prints. It stands beside its bench:
//
//   const Figure frame({.what = "a frame of the title", .bench = "TitleFrame", .atMost = 2, .unit = "ms"});
//   const Figure list({.what = "an action list against plain calls", .bench = "CallActionList",
//                      .against = "CallFunctionPointers", .atMost = 1.5});
//
// Times are processor time, or what a bench with manual time reports.
class Figure {
 public:
  struct Row {
    std::string what;
    std::string bench;         // its name, without the options that follow it
    std::string counter = {};  // one of its counters, in `unit`, in place of its time
    std::string against = {};  // the figure is then how many times this bench's time it is
    double atMost = 0;
    double atLeast = 0;       // in place of `atMost`
    std::string unit = "ms";  // "ms", "µs", or whatever a counter counts
  };
  explicit Figure(Row row) { All().push_back(std::move(row)); }

  static std::vector<Row>& All();
};
