#pragma once

#include <string>

#include "engine/input/TextEntry.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// Takes a text from the player: a touch begins it, or at a window the first letter, and a touch elsewhere
// ends it. The base of the input fields of every toolkit.
class TypingField : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Typing::Keyboard keyboard = Typing::Text;
  bool secret = false;  // shows "*" for each character
  // Whoever hears of it may set the value again; that is not told.
  ActionList<std::string> onChange, onSubmit;
  ActionList<std::string> onEnd;  // however the typing ended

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
  static void EndTyping();  // in whichever field

  void OnClick() override;
  void OnUpdate() override;
  void OnDisabled() override { DropFocus(); }

 protected:
  virtual void ShowText(const std::string& text, bool isPlaceholder) = 0;
  // Before a character of the shown text; it blinks.
  virtual void ShowCaret(int character, bool visible) = 0;
  virtual void RemoveCaret() = 0;
  virtual int CharacterUnderFinger() const = 0;
  virtual Rect PlaceInWindow() const = 0;
  virtual bool HearsKeys() const { return true; }

 private:
  bool _IsTypedInto() const;
  void _Show();
  void _Tell(const ActionList<std::string>& list);

  TextEntry _entry;
  std::string _placeholder;
  bool _telling = false;
  double _caretSince = 0;
};

}  // namespace engine
