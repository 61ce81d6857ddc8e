/*
 * Shows the value, placeholder and caret of a typing field on a label, and tells where the finger
 * and the field are. What arrives while the field isn't running waits in `_missed` until
 * OnEnabled. The caret is made when it is first shown, under the label's object, and later calls
 * only move and recolour it.
 */
#include "engine/widgets/InputField.h"

#include "engine/input/TouchPresses.h"
#include "engine/widgets/PictureWidget.h"
#include "engine/widgets/WidgetInput.h"

namespace engine {

DESCRIBE(InputField, TypingField, {"label", &InputField::label},
         {"placeholderColor", &InputField::placeholderColor})

void InputField::ShowText(const std::string& text, bool isPlaceholder) {
  if (!Running()) {  // while it is being copied, its label isn't ready
    _missed = {text, isPlaceholder};
    return;
  }
  _missed.reset();
  if (!label) return;
  // A set `_textColor` means that the placeholder is showing. Without this check, a second
  // placeholder would save the placeholder's colour as the label's own.
  if (isPlaceholder && !_textColor) {
    _textColor = label->GetColor();
    label->SetColor(placeholderColor);
  } else if (!isPlaceholder && _textColor) {
    label->SetColor(*_textColor);
    _textColor.reset();
  }
  label->SetMarks(false);  // players may write brackets
  label->SetText(text);
}

void InputField::OnEnabled() {
  // `_missed` is emptied first, as ShowText writes to it too.
  if (const auto missed = std::exchange(_missed, {})) ShowText(missed->text, missed->isPlaceholder);
}

void InputField::RemoveCaret() {
  if (_caret) Destroy(_caret->Object());
}

void InputField::ShowCaret(int character, bool visible) {
  if (!label) return;
  if (!_caret) {
    Ref<SceneObject> object = SceneObject::Create("Caret", label->Object());
    object->SetLayer(label->Object()->Layer());
    Ref<PictureWidget> line = object->AddComponent<PictureWidget>();
    line->SetTexture(Texture::White());
    _caret = line;
  }
  const TextLayout& layout = label->Layout();
  float size = _textColor ? static_cast<float>(label->FontSize()) : layout.CharacterSize();
  Vector2 place = label->TextOrigin() + layout.PlaceOf(character);
  // `place` is the middle of the line: (10, -8) with size 16 makes a bar from 9 to 11 and from -16
  // to 0.
  _caret->SetRect({place.x - 1, place.y - size / 2, 2, size});
  _caret->SetDepth(label->Depth() + 1);
  _caret->SetColor(_textColor.value_or(label->GetColor()));
  _caret->SetAlpha(visible ? 1 : 0);
}

int InputField::CharacterUnderFinger() const {
  if (!label) return 0;
  return label->Layout().CharacterAt(TouchPresses::PlaceOn(*label->Object()) - label->TextOrigin());
}

Rect InputField::PlaceInWindow() const {
  Ref<Widget> widget = Object()->GetComponent<Widget>();
  return WidgetInput::PlaceInWindow(*Object(), widget ? widget->LocalRect() : Rect());
}

bool InputField::HearsKeys() const {
  return WidgetInput::TakesKeys();
}

}  // namespace engine
