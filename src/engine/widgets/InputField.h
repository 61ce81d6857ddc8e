#pragma once

#include "engine/input/TypingField.h"
#include "engine/widgets/Label.h"

namespace engine {

// An input field of widgets. Its label shows the value, from the first change or touch on.
class InputField : public TypingField {
 public:
  static const ClassInfo& Class();

  Ref<Label> label;
  Color placeholderColor{0.6f, 0.6f, 0.6f};

  void OnEnabled() override;

 protected:
  void ShowText(const std::string& text, bool isPlaceholder) override;
  void ShowCaret(int character, bool visible) override;
  void RemoveCaret() override;
  int CharacterUnderFinger() const override;
  Rect PlaceInWindow() const override;
  bool HearsKeys() const override;

 private:
  struct Shown {
    std::string text;
    bool isPlaceholder;
  };
  std::optional<Shown> _missed;     // what it should have shown while it was off
  std::optional<Color> _textColor;  // the label's own, while it shows the placeholder
  Ref<Widget> _caret;
};

}  // namespace engine
