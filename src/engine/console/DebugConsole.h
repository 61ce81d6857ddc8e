#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/CanvasScroll.h"
#include "engine/console/ConsolePage.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// The developers' panel above the running game, with a tab for each page. While it is closed, only its handle
// is there. Its touches, and the keys while it is open, reach nothing else. Its looks are a template.
class DebugConsole : public Component {
 public:
  static const ClassInfo& Class();
  static Ref<DebugConsole> Existing();

  void AddPage(ConsolePage page);
  const std::vector<ConsolePage>& Pages() const { return _pages; }

  bool IsOpen() const { return _panel->Active(); }
  void Open();  // at the tab that was shown last
  void Close();
  void ShowPage(size_t index);
  void Refresh(std::string_view name);  // reads that entry again, if it is shown

  void OnCreated() override;

  // For the frame, before anybody else sees its input.
  static void ClaimInput();

 private:
  using Thing = Ref<SceneObject>;
  using Entries = std::span<const ConsoleEntry* const>;
  // A value that is shown. Showing it never writes it.
  struct Row {
    const ConsoleEntry* entry;
    Action<const std::string&> show;
  };

  Thing _Make(std::string_view part, Thing parent, std::string_view name, std::string_view label) const;
  void _OnTap(Thing button, Action<> action);
  void _AddButtons(Entries actions);
  void _AddValue(const ConsoleEntry& entry);
  Action<const std::string&> _AddControl(const ConsoleEntry& entry);
  Action<const std::string&> _AddChoices(const ConsoleEntry& entry, Thing row);
  Action<const std::string&> _AddField(const ConsoleEntry& entry, Thing row);
  void _Light(Thing button, bool isLit) const;

  std::string _Read(const ConsoleEntry& entry) const;
  void _Write(const ConsoleEntry& entry, const std::string& text);
  void _RefreshAll();

  Thing _handle, _panel, _tabs, _parts;
  Ref<CanvasScroll> _scroll;
  Color _plainColor, _litColor, _groupColor;

  std::vector<ConsolePage> _pages;
  size_t _shown = 0;
  std::vector<Row> _rows;
};

}  // namespace engine
