#pragma once

#include "engine/TextEntry.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// Takes a text from the player: a touch begins it, a touch elsewhere ends it. Its label shows the value, from
// the first change or touch on.
class InputField : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Ref<Label> label;
  Typing::Keyboard keyboard = Typing::Text;
  bool secret = false;  // shows "*" for each character
  Color placeholderColor{0.6f, 0.6f, 0.6f};
  // Whoever hears of it may set the value again; that is not told.
  ActionList<std::string> onChange, onSubmit;

  const std::string& Value() const { return _entry.Text(); }
  void SetValue(std::string value);
  const std::string& Placeholder() const { return _placeholder; }
  void SetPlaceholder(std::string text);  // shown while the value is empty
  TextEntry::Accepts Accepts() const { return _entry.accepts; }
  void SetAccepts(TextEntry::Accepts accepts) { _entry.accepts = accepts; }
  int Limit() const { return _entry.limit; }
  void SetLimit(int characters) { _entry.limit = characters; }
  bool MultiLine() const { return _entry.multiLine; }
  void SetMultiLine(bool multiLine) { _entry.multiLine = multiLine; }

  // What is typed goes to the one field that has the focus.
  bool HasFocus() const;
  void TakeFocus();
  void DropFocus();

  void OnClick() override;
  void OnUpdate() override;
  void OnDisabled() override { DropFocus(); }

 private:
  void _Show();
  void _ShowCaret();
  void _Tell(const ActionList<std::string>& list);

  TextEntry _entry;
  std::string _placeholder;
  std::optional<Color> _textColor;  // the label's own, while it shows the placeholder
  bool _telling = false;
  Ref<Widget> _caret;
  double _caretSince = 0;
};

}  // namespace engine
