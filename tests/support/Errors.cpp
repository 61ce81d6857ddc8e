/*
 * Turns what the engine reports as a fault into a failure of the running test. An `ErrorWatch`
 * puts `Hear` in place, which drops ordinary errors, ticks off expected ones and fails the test on
 * the rest. At the end of the test the listener fails it for expected errors that are still due,
 * and empties the record for the next one.
 */
#include "support/Errors.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <set>
#include <vector>

#include "engine/platform/Faults.h"

namespace {

// What the game logs as errors although nothing is wrong. Keep it short.
constexpr const char* OrdinaryErrors[] = {
    "MPP version missing",     // at the first start on a phone
    "is not null), skipped.",  // a second wish for another state, as after a double tap
};

struct Expected {
  std::string part;
  bool isDue;
};

// Of the running test. Errors come from any thread.
struct Record {
  std::mutex lock;
  std::vector<Expected> expected;
  std::set<std::string> told;
  int count = 0;
};
Record record;
int watches = 0;

void Hear(std::string_view text) {
  auto contains = [text](std::string_view part) { return text.find(part) != std::string_view::npos; };
  for (const char* ordinary : OrdinaryErrors)
    if (contains(ordinary)) return;
  {
    std::scoped_lock hold(record.lock);
    bool isExpected = false;
    for (Expected& expected : record.expected) {
      // The loop goes on after a match: one error settles each expectation whose text it contains.
      if (!contains(expected.part)) continue;
      expected.isDue = false;
      isExpected = true;
    }
    if (isExpected) return;
    // Repeats are counted here, but the same text fails the test only once.
    ++record.count;
    if (!record.told.emplace(text).second) return;
  }
  ADD_FAILURE() << "An error that the test doesn't expect: " << text;
}

class Listener : public testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override {
    std::scoped_lock hold(record.lock);
    for (const Expected& expected : record.expected)
      if (expected.isDue) ADD_FAILURE() << "An expected error didn't come: " << expected.part;
    record.expected.clear();
    record.told.clear();
    record.count = 0;
  }
  void OnTestProgramStart(const testing::UnitTest&) override { _runsTests = true; }
  void OnTestPartResult(const testing::TestPartResult& result) override {
    if (_runsTests || !result.failed()) return;
    // `_Exit` flushes no streams, so what was printed so far has to be written out before it.
    std::fflush(nullptr);
    std::_Exit(1);
  }

  bool _runsTests = false;
};
// Initialising this constant adds the listener before `main` runs. googletest owns the listener
// from then on.
[[maybe_unused]] const bool listens =
    (testing::UnitTest::GetInstance()->listeners().Append(new Listener), true);

}  // namespace

void ExpectError(std::string part) {
  std::scoped_lock hold(record.lock);
  record.expected.push_back({std::move(part), true});
}

void AllowError(std::string part) {
  std::scoped_lock hold(record.lock);
  record.expected.push_back({std::move(part), false});
}

ErrorWatch::ErrorWatch() {
  ++watches;
  engine::Faults::SetWatcher(&Hear);
}

ErrorWatch::~ErrorWatch() {
  // Watches may overlap, so only the last one to go takes `Hear` away.
  if (--watches == 0) engine::Faults::SetWatcher(nullptr);
}

int ErrorWatch::Count() {
  std::scoped_lock hold(record.lock);
  return record.count;
}
