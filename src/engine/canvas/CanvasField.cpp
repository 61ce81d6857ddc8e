/*
 * Shows a typing field through a CanvasText and a caret that is made on demand below the text's
 * object. The caret's place and the character under a finger both come from the text's layout,
 * whose coordinates are shifted by the text's origin.
 */
#include "engine/canvas/CanvasField.h"

#include "engine/canvas/Canvas.h"
#include "engine/input/TouchPresses.h"

namespace engine {

DESCRIBE(CanvasField, TypingField, {"text", &CanvasField::text},
         {"placeholderAlpha", &CanvasField::placeholderAlpha})

void CanvasField::ShowText(const std::string& shown, bool isPlaceholder) {
  if (!text) return;
  text->SetAlpha(isPlaceholder ? placeholderAlpha : 1);
  TextStyle style = text->Style();
  style.marks = false;  // players may write brackets
  text->SetStyle(style);
  text->SetText(shown);
}

void CanvasField::RemoveCaret() {
  if (_caret) Destroy(_caret->Object());
}

void CanvasField::ShowCaret(int character, bool visible) {
  if (!text) return;
  if (!_caret) {
    _caret = SceneObject::Create("Caret", text->Object())->AddComponent<CanvasPicture>();
    // Otherwise a finger on the caret would not reach the text behind it.
    _caret->takesTouches = false;
    _caret->SetAnchors({0, 0}, {0, 0});
  }
  const TextLayout& layout = text->Layout();
  float size = layout.CharacterCount() > 0 ? layout.CharacterSize() : text->FontSize();
  _caret->SetExcess({3, size});
  Vector2 place = text->Origin() + layout.PlaceOf(character);
  // At size 40, text aligned to the bottom (0) lifts the caret by 40, and text aligned to the top
  // (1) leaves it.
  if (layout.CharacterCount() == 0) place.y += size * (1 - text->Alignment().y);  // it has no height yet
  _caret->Object()->SetLocalPosition(place);
  // Hiding only clears the alpha, so the caret object stays for the next call.
  _caret->SetColor(text->GetColor().WithAlpha(visible ? 1 : 0));
}

int CanvasField::CharacterUnderFinger() const {
  return text ? text->Layout().CharacterAt(TouchPresses::PlaceOn(*text->Object()) - text->Origin()) : 0;
}

Rect CanvasField::PlaceInWindow() const {
  Ref<CanvasRect> rect = Object()->GetComponent<CanvasRect>();
  return rect ? rect->PlaceInWindow() : Rect();
}

}  // namespace engine
