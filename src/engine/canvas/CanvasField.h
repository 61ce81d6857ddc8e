#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/input/TypingField.h"

namespace engine {

// An input field of a canvas. Its text shows the value, from the first change or touch on.
class CanvasField : public TypingField {
 public:
  static const ClassInfo& Class();

  Ref<CanvasText> text;
  float placeholderAlpha = 0.5f;

 protected:
  void ShowText(const std::string& shown, bool isPlaceholder) override;
  void ShowCaret(int character, bool visible) override;
  void RemoveCaret() override;
  int CharacterUnderFinger() const override;
  Rect PlaceInWindow() const override;

 private:
  Ref<CanvasPicture> _caret;
};

}  // namespace engine
