#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/objects/Action.h"
#include "foundation/events/SkillComp.h"

// The priorities of battle subscriptions. Higher ones run first.
enum class EventPriority : int32_t {
  DoNextAction = 92,
  Reset = 93,
  GetFinalValue = 95,
  LimitDmgPerTurn = 96,
  GetAfterDefaultValue = 97,
  PreviewLineLength = 97,
  Default = 98,
  ShootingLineLength = 98,
  SetDefault = 99,
  GetOriValue = 100,
  SystemPreInit = 101
};

// A key for code that needs one of its own.
class KeyObj : public engine::Owner {
 public:
  explicit KeyObj(std::string name = "") : _name(std::move(name)) {}
  const std::string& ToString() const { return _name; }

 private:
  std::string _name;
};

// Actions with a priority and the key of who added them: the highest priority runs first, equal ones run in
// the order in which they were added. What is added or removed during a run takes effect after it; `Reset`
// ends the run.
template <class... Args>
class MyEvent : public SkillComp {
 public:
  explicit MyEvent(int initPoolSize = 0) { _entries.reserve(static_cast<size_t>(initPoolSize)); }
  ~MyEvent() override { _EndRuns(true); }

  void Add(engine::Action<Args...> act, engine::Identity key, int32_t priority) {
    _Change({Change::Insert, {std::move(act), key, priority}});
  }
  // Takes out the first entry with this action, if the key added it.
  void Remove(const engine::Action<Args...>& del, engine::Identity key) {
    _Change({Change::EraseAction, {del, key, 0}});
  }
  void Remove(engine::Identity key) override { _Change({Change::EraseKey, {{}, key, 0}}); }
  void Reset() override {
    _changes.clear();
    _EndRuns(false);
    _entries.clear();
  }

  void Invoke(Args... args) {
    Run run{_run};
    _run = &run;
    for (const Entry *entry = _entries.data(), *end = entry + _entries.size(); entry != end; ++entry) {
      try {
        entry->action(args...);
      } catch (...) {
        engine::ReportError(entry->action.GetOwner());
      }
    }
    if (run.eventIsGone) return;
    _run = run.outer;
    if (!_run && !_changes.empty())
      for (Change& change : std::exchange(_changes, {})) _Change(std::move(change));
  }

  // Takes the actions out and then runs them, so what they add waits for the next time.
  void InvokeOnce(Args... args) {
    if (_entries.empty()) return;
    MyEvent taken;
    taken._entries.swap(_entries);
    taken.Invoke(args...);
  }

  bool ContainKey(engine::Identity key) const {
    return std::any_of(_entries.begin(), _entries.end(),
                       [key](const Entry& entry) { return entry.key == key; });
  }

 private:
  struct Entry {
    engine::Action<Args...> action;
    engine::Identity key;
    int32_t priority;
  };
  struct Change {
    enum Kind { Insert, EraseAction, EraseKey } kind;
    Entry entry;
  };
  // A call of `Invoke` that is under way.
  struct Run {
    Run* outer;
    bool eventIsGone = false;
    std::vector<Entry> dropped{};  // without their actions: the run goes on through them, to their end
  };

  void _Change(Change change) {
    if (_run) return _changes.push_back(std::move(change));
    Entry& entry = change.entry;
    switch (change.kind) {
      case Change::Insert: {
        if (_entries.size() == _entries.capacity())
          std::erase_if(_entries, [](const Entry& old) { return !old.action; });
        auto lower = std::find_if(_entries.begin(), _entries.end(),
                                  [&](const Entry& old) { return old.priority < entry.priority; });
        _entries.insert(lower, std::move(entry));
        return;
      }
      case Change::EraseAction: {
        auto found = std::find_if(_entries.begin(), _entries.end(),
                                  [&](const Entry& old) { return old.action == entry.action; });
        if (found != _entries.end() && found->key == entry.key) _entries.erase(found);
        return;
      }
      case Change::EraseKey:
        std::erase_if(_entries, [&](const Entry& old) { return old.key == entry.key; });
    }
  }
  void _EndRuns(bool eventIsGone) {
    for (Run* run = _run; run; run = run->outer) {
      run->eventIsGone = eventIsGone;
      if (run->outer || !run->dropped.empty()) continue;
      run->dropped = std::move(_entries);
      for (Entry& entry : run->dropped) entry.action = nullptr;
    }
  }

  std::vector<Entry> _entries;
  std::vector<Change> _changes;
  Run* _run = nullptr;
};

namespace GP {

// An event of a battle. It notes in the battle's registry who has subscribed to it.
template <class... Args>
class GPEvent {
 public:
  GPEvent(SkillCompRegistry& addedSC, int eventPoolSize) : _addedSC(addedSC), _myEvent(eventPoolSize) {}

  void Add(engine::Action<Args...> act, engine::Identity key,
           EventPriority priority = EventPriority::Default) {
    _addedSC[key].push_back(&_myEvent);
    _myEvent.Add(std::move(act), key, static_cast<int32_t>(priority));
  }
  void Remove(const engine::Action<Args...>& act, engine::Identity key) {
    _myEvent.Remove(act, key);
    if (_myEvent.ContainKey(key)) return;
    auto added = _addedSC.find(key);
    if (added == _addedSC.end()) return;
    auto& components = added->second;
    auto found = std::find(components.begin(), components.end(), engine::Ref<SkillComp>(&_myEvent));
    if (found != components.end()) components.erase(found);
  }
  void Remove(engine::Identity key) { _myEvent.Remove(key); }
  void Invoke(Args... args) { _myEvent.Invoke(std::forward<Args>(args)...); }

 private:
  SkillCompRegistry& _addedSC;
  MyEvent<Args...> _myEvent;
};

}  // namespace GP
