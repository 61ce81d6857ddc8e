#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Growth {

// What the server has said last of the player's runs. It keeps one open run, which may be another device's,
// and gives back what that has cost as soon as the next one is entered: the player may have given it up, or
// never heard of it.
struct ServerRuns {
  std::string open, last;  // their digests; the latter's hero can still be fetched
  int32_t tickets = 0;     // that the open one has cost
  std::vector<int32_t> items;
  bool areKnown = false;

  static ServerRuns& Known();
  static void Take(std::string_view record);  // an empty one tells nothing
  static int32_t TicketsForNext();            // the player's own and those that it gets back

  // Whether the run with this digest can still become a hero. One that was built without the server can.
  bool Takes(const std::string& run) const { return run.empty() || !areKnown || run == open || run == last; }
};

}  // namespace Growth
