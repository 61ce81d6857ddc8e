/*
 * Builds a debug panel out of copied template parts, from pages that each pair an object with a
 * table of its members. ShowPage sorts the entries of one page and makes a control for each; the
 * controls read and write the members as texts through _Read and _Write. Each value shown has a
 * row with an action that displays a new text, and these run again after every tap, since an
 * action may change other values too. Apart from that, ClaimInput runs as a frame step and keeps
 * touches and keys that belong to the console from the rest of the program.
 */
#include "engine/console/DebugConsole.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasText.h"
#include "engine/input/InputClaim.h"
#include "engine/input/TouchRouter.h"
#include "engine/objects/Global.h"
#include "engine/objects/Value.h"
#include "engine/scene/Engine.h"

namespace engine {

DESCRIBE(DebugConsole, Component, {"handle", &DebugConsole::_handle}, {"panel", &DebugConsole::_panel},
         {"tabs", &DebugConsole::_tabs}, {"parts", &DebugConsole::_parts}, {"scroll", &DebugConsole::_scroll},
         {"plainColor", &DebugConsole::_plainColor}, {"litColor", &DebugConsole::_litColor},
         {"groupColor", &DebugConsole::_groupColor}, {"Open", &DebugConsole::Open},
         {"Close", &DebugConsole::Close})

namespace {

constexpr size_t LongestNarrowLabel = 14;

Global<Ref<DebugConsole>> existing;
FrameStep claimInput(Phase::Input, &DebugConsole::ClaimInput, 50);

// By category, and within it by their sort numbers.
std::vector<const ConsoleEntry*> InOrder(const std::vector<ConsoleEntry>& entries) {
  std::vector<const ConsoleEntry*> ordered;
  ordered.reserve(entries.size());
  for (const ConsoleEntry& entry : entries) ordered.push_back(&entry);
  // The key is the position of the category's first entry, then the sort number. Categories A, B,
  // A with sort numbers 2, 0, 1 get (0, 2), (1, 0), (0, 1), so the third entry comes first, then
  // the first, then the second. Equal keys keep the table's order, as the sort is stable.
  std::ranges::stable_sort(ordered, {}, [&entries](const ConsoleEntry* entry) {
    auto first = std::ranges::find_if(entries, [entry](const ConsoleEntry& other) {
      return other.about.category == entry->about.category;
    });
    return std::pair(first - entries.begin(), entry->about.sort);
  });
  return ordered;
}

void SetText(const Ref<SceneObject>& object, std::string_view text) {
  Ref<CanvasText> shown = object->GetComponent<CanvasText>();
  TextStyle style = shown->Style();
  // Labels and values are to appear letter for letter, so nothing in them may be taken for a mark.
  style.marks = false;
  shown->SetStyle(style);
  shown->SetText(std::string(text));
}

// The number in a text, moved by a step and brought into the entry's range.
std::string NumberFor(const ConsoleEntry& entry, const std::string& text, int step = 0) {
  // Text that is no number counts as 0. The range applies before the fraction is cut off: "10"
  // with a step of 1 in a range up to 10 stays "10", and "2.7" becomes "2".
  double number = std::strtod(text.c_str(), nullptr) + step;
  if (const auto& range = entry.about.range) number = std::clamp(number, range->Min, range->Max);
  return std::to_string(static_cast<int64_t>(number));
}

}  // namespace

// --- Open and closed ---

Ref<DebugConsole> DebugConsole::Existing() {
  return *existing;
}

void DebugConsole::OnCreated() {
  *existing = this;
}

void DebugConsole::Open() {
  _handle->SetActive(false);
  _panel->SetActive(true);
  // The controls are made when the console first opens. Later openings keep them, and the refresh
  // below catches up with what changed in the meantime.
  if (_scroll->content->Object()->ChildCount() == 0 && !_pages.empty()) ShowPage(_shown);
  _RefreshAll();
}

void DebugConsole::Close() {
  _panel->SetActive(false);
  _handle->SetActive(true);
}

void DebugConsole::ClaimInput() {
  const Ref<DebugConsole> console = Existing();
  if (!console) return;
  for (const Touch& touch : InputClaim::AllTouches()) {
    // Only the start of a touch is tested. Whatever begins on the console is claimed, even on the
    // handle while it is closed; an open console claims touches that begin elsewhere as well.
    const Thing touched = touch.phase == Touch::Began ? TouchReceiver::ObjectAt(touch.position) : nullptr;
    const bool isOurs = touched && touched->IsBelow(console->Object());
    if (isOurs || (touch.phase == Touch::Began && console->IsOpen())) InputClaim::ClaimTouch(touch.id);
  }
  if (!console->IsOpen()) return;
  if (Input::WentDown(Key::Back)) console->Close();
  // This also happens in the frame in which Back has closed the console, so that the same key
  // press does nothing else.
  InputClaim::ClaimKeys();
}

// --- Pages ---

void DebugConsole::AddPage(ConsolePage page) {
  // The index serves both as the page's number and as its tab's place among the siblings. ShowPage
  // relies on the two being equal when it lights the tabs.
  const size_t index = _pages.size();
  const Thing tab = _Make("Tab", _tabs, page.tab, page.tab);
  tab->SetSiblingIndex(static_cast<int>(index));  // before the button that closes it
  _OnTap(tab, [this, index] { ShowPage(index); });
  _pages.push_back(std::move(page));
}

void DebugConsole::ShowPage(size_t index) {
  const Thing list = _scroll->content->Object();
  while (list->ChildCount() > 0) Destroy(list->Child(0));
  // The old rows hold actions that show values in the objects just destroyed, so they must go
  // before anything refreshes.
  _rows.clear();
  _shown = index;
  for (size_t i = 0; i < _pages.size(); ++i) _Light(_tabs->Child(static_cast<int>(i)), i == index);

  const std::vector<const ConsoleEntry*> entries = InOrder(_pages.at(index).entries);
  // It starts out empty, so entries without a category get no heading if they come first.
  std::string_view category;
  for (auto next = entries.begin(); next != entries.end();) {
    const ConsoleEntry& entry = **next;
    if (std::exchange(category, entry.about.category) != entry.about.category)
      _Make("Heading", list, "Heading", category);
    if (!entry.member.isMethod) {
      _AddValue(**next++);
      continue;
    }
    // Neighbouring methods of one category share a grid, and a value between them splits it:
    // methods A and B, value C, method D give a grid of two, a row and a grid of one.
    auto end = std::find_if(next, entries.end(), [category](const ConsoleEntry* other) {
      return !other->member.isMethod || other->about.category != category;
    });
    _AddButtons({std::exchange(next, end), end});
  }
  _scroll->SetPosition({0, 1});
}

DebugConsole::Thing DebugConsole::_Make(std::string_view part, Thing parent, std::string_view name,
                                        std::string_view label) const {
  const Thing made = _parts->Find(part)->Copy(parent);
  made->SetName(std::string(name));
  if (const Thing text = made->Find("Label")) SetText(text, label);
  return made;
}

void DebugConsole::_OnTap(Thing button, Action<> action) {
  // The refresh comes after the action, so it shows the action's results, or the new page's rows
  // if the action changed the page.
  button->GetComponent<CanvasButton>()->onClick.Add(Action<>(this, [this, action] {
    action();
    _RefreshAll();
  }));
}

void DebugConsole::_Light(Thing button, bool isLit) const {
  button->GetComponent<CanvasGraphic>()->SetColor(isLit ? _litColor : _plainColor);
}

// --- Controls ---

void DebugConsole::_AddButtons(Entries actions) {
  // A single label of more than 14 bytes makes the whole grid wide.
  const bool areNarrow = std::ranges::all_of(
      actions, [](const ConsoleEntry* entry) { return entry->about.label.size() <= LongestNarrowLabel; });
  const Thing grid =
      _Make(areNarrow ? "NarrowButtons" : "WideButtons", _scroll->content->Object(), "Buttons", "");
  for (const ConsoleEntry* entry : actions) {
    const Thing button = _Make("Button", grid, entry->member.name, entry->about.label);
    if (!entry->about.colorGroup.empty()) button->GetComponent<CanvasGraphic>()->SetColor(_groupColor);
    // Controls keep pointers to entries. These stay valid when more pages are added, as moving a
    // page hands over its vector's storage, but a page's own entries must not be added to or
    // removed.
    _OnTap(button, [this, entry] { entry->member.Call(_pages[_shown].object, nullptr); });
  }
}

void DebugConsole::_AddValue(const ConsoleEntry& entry) {
  const Action<const std::string&> show = _AddControl(entry);
  show(_Read(entry));
  _rows.push_back({&entry, show});
}

// Gives what shows a value in it.
Action<const std::string&> DebugConsole::_AddControl(const ConsoleEntry& entry) {
  auto make = [&](std::string_view part) {
    return _Make(part, _scroll->content->Object(), entry.member.name, entry.about.label);
  };
  // The order of these tests matters: a read-only entry gets a plain reading whatever its type,
  // and an enumeration gets its choices before its type is looked at.
  if (entry.isReadOnly)
    return [text = make("Reading")->Find("Value")](const std::string& value) { SetText(text, value); };
  if (!entry.choices.empty()) return _AddChoices(entry, make("Choice"));
  if (entry.member.type->kind != Type::Boolean)
    return _AddField(entry, make(entry.member.type->kind == Type::Text ? "Text" : "Number"));

  const Thing button = make("Switch")->Find("Button");
  // The tap turns round the member's present value, not the one on display, which may be out of
  // date.
  _OnTap(button, [this, &entry] { _Write(entry, _Read(entry) == "true" ? "false" : "true"); });
  return [this, button](const std::string& value) {
    _Light(button, value == "true");
    SetText(button->Find("Label"), value == "true" ? "ON" : "OFF");
  };
}

Action<const std::string&> DebugConsole::_AddChoices(const ConsoleEntry& entry, Thing row) {
  const Thing grid = _Make("NarrowButtons", row, "Names", "");
  for (const auto& [name, number] : entry.choices)
    _OnTap(_Make("Button", grid, name, name),
           [this, &entry, text = std::to_string(number)] { _Write(entry, text); });
  return [this, &entry, grid](const std::string& value) {
    // The grid's children were made in the order of the choices, so counting along matches each
    // button with its number.
    for (int i = 0; const auto& choice : entry.choices)
      _Light(grid->Child(i++), value == std::to_string(choice.value));
  };
}

Action<const std::string&> DebugConsole::_AddField(const ConsoleEntry& entry, Thing row) {
  const Ref<CanvasField> field = row->Find("Field")->GetComponent<CanvasField>();
  const bool isNumber = entry.member.type->kind != Type::Text;
  if (isNumber) {
    _OnTap(row->Find("Less"), [this, &entry] { _Write(entry, NumberFor(entry, _Read(entry), -1)); });
    _OnTap(row->Find("More"), [this, &entry] { _Write(entry, NumberFor(entry, _Read(entry), 1)); });
  }
  field->onEnd.Add(Action<std::string>(field, [this, &entry, isNumber](const std::string& typed) {
    // Unchanged text is not written back. A member that reads 2.5 would otherwise lose its
    // fraction in NumberFor just because the field was left.
    if (typed != _Read(entry)) _Write(entry, isNumber ? NumberFor(entry, typed) : typed);
    _RefreshAll();
  }));
  return [field](const std::string& value) {
    // A refresh must not replace what someone is typing.
    if (!field->HasFocus()) field->SetValue(value);
  };
}

// --- Values, as texts ---

std::string DebugConsole::_Read(const ConsoleEntry& entry) const {
  Value value = Value::Of(*entry.member.type);
  entry.member.Read(_pages[_shown].object, value.Data());
  return WriteText(*entry.member.type, value.Data());
}

void DebugConsole::_Write(const ConsoleEntry& entry, const std::string& text) {
  Value value = Value::Of(*entry.member.type);
  // Text that cannot be read as the member's type leaves the member as it was, and the refresh
  // after a tap or an edit brings the old value back.
  if (ReadText(*entry.member.type, value.Data(), text))
    entry.member.Write(_pages[_shown].object, value.Data());
}

void DebugConsole::Refresh(std::string_view name) {
  // Rows exist only for the page shown last, so a name from another page changes nothing here.
  for (const Row& row : _rows)
    if (row.entry->member.name == name) row.show(_Read(*row.entry));
}

void DebugConsole::_RefreshAll() {
  for (const Row& row : _rows) row.show(_Read(*row.entry));
}

}  // namespace engine
