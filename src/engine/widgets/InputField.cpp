#include "engine/widgets/InputField.h"

#include "engine/Global.h"
#include "engine/Time.h"
#include "engine/TouchPresses.h"
#include "engine/TouchRouter.h"
#include "engine/Unicode.h"
#include "engine/widgets/PictureWidget.h"
#include "engine/widgets/WidgetInput.h"

namespace engine {

DESCRIBE(InputField, TouchHandler, {"label", &InputField::label}, {"keyboard", &InputField::keyboard},
         {"secret", &InputField::secret}, {"placeholderColor", &InputField::placeholderColor},
         {"placeholder", &InputField::Placeholder, &InputField::SetPlaceholder},
         {"accepts", &InputField::Accepts, &InputField::SetAccepts},
         {"limit", &InputField::Limit, &InputField::SetLimit},
         {"multiLine", &InputField::MultiLine, &InputField::SetMultiLine},
         {"value", &InputField::Value, &InputField::SetValue}, {"onChange", &InputField::onChange},
         {"onSubmit", &InputField::onSubmit})

namespace {
Global<Ref<InputField>> focused;
}

// --- The value ---

void InputField::SetValue(std::string value) {
  std::string before = _entry.Text();
  _entry.SetText(std::move(value));
  if (_entry.Text() == before) return;
  if (!HasFocus()) _entry.SetCaret(static_cast<int>(Unicode::Count(_entry.Text())));
  _Show();
  _Tell(onChange);
}

void InputField::SetPlaceholder(std::string text) {
  _placeholder = std::move(text);
  if (Value().empty()) _Show();
}

void InputField::_Tell(const ActionList<std::string>& list) {
  if (_telling) return;
  _telling = true;
  list(Value());
  _telling = false;
}

void InputField::_Show() {
  if (!label) return;
  std::string text = _entry.ShownText();
  bool empty = text.empty();
  if (empty && !_textColor) {
    _textColor = label->GetColor();
    label->SetColor(placeholderColor);
  } else if (!empty && _textColor) {
    label->SetColor(*_textColor);
    _textColor.reset();
  }
  label->SetMarks(false);  // players may write brackets
  if (secret) text = std::string(Unicode::Count(text), '*');
  label->SetText(empty ? _placeholder : text);
}

// --- Typing ---

bool InputField::HasFocus() const {
  return *focused == Ref<InputField>(const_cast<InputField*>(this));
}

void InputField::TakeFocus() {
  if (HasFocus() || !Running()) return;
  if (*focused) (*focused)->DropFocus();
  *focused = this;
  Ref<Widget> widget = Object()->GetComponent<Widget>();
  Input::BeginTyping({.keyboard = keyboard,
                      .secret = secret,
                      .place = WidgetInput::PlaceInWindow(*Object(), widget ? widget->LocalRect() : Rect())});
  _Show();
}

void InputField::DropFocus() {
  if (!HasFocus()) return;
  *focused = nullptr;
  Input::EndTyping();
  if (_caret) Destroy(_caret->Object());
  _Show();
}

void InputField::OnClick() {
  TakeFocus();
  if (!label) return;
  Vector2 place = TouchPresses::PlaceOn(*label->Object()) - label->TextOrigin();
  _entry.SetCaret(Value().empty() ? 0 : label->Layout().CharacterAt(place));
  _caretSince = Time::RealNow();
}

void InputField::OnUpdate() {
  if (!HasFocus()) return;
  for (const Touch& touch : Input::Touches())
    if (touch.phase == Touch::Began && TouchReceiver::ObjectAt(touch.position) != Object())
      return DropFocus();
  if (!WidgetInput::TakesKeys()) return;
  TextEntry::News news = _entry.Update();
  if (!Input::TypedNow().empty() || !Input::Composition().empty()) {
    _caretSince = Time::RealNow();
    _Show();
  }
  if (news.changed) _Tell(onChange);
  if (news.submitted) {
    DropFocus();
    _Tell(onSubmit);
  }
  if (HasFocus()) _ShowCaret();
}

void InputField::_ShowCaret() {
  if (!label) return;
  if (!_caret) {
    Ref<SceneObject> object = SceneObject::Create("Caret", label->Object());
    object->SetLayer(label->Object()->Layer());
    Ref<PictureWidget> line = object->AddComponent<PictureWidget>();
    line->SetTexture(Texture::White());
    _caret = line;
  }
  const TextLayout& layout = label->Layout();
  bool empty = _entry.ShownText().empty();
  float size = empty ? static_cast<float>(label->FontSize()) : layout.CharacterSize();
  Vector2 place = label->TextOrigin() + layout.PlaceOf(empty ? 0 : _entry.ShownCaret());
  _caret->SetRect({place.x - 1, place.y - size / 2, 2, size});
  _caret->SetDepth(label->Depth() + 1);
  _caret->SetColor(_textColor.value_or(label->GetColor()));
  bool visible = std::fmod(Time::RealNow() - _caretSince, 1.0) < 0.6;
  _caret->SetAlpha(visible ? 1 : 0);
}

}  // namespace engine
