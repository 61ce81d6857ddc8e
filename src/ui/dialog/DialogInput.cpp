/*
 * Runs a text field within a dialog: it sets the widget up, filters what is typed and reports the
 * value when the dialog closes. Each setter stores its value and calls _Apply, which writes the
 * stored settings to the widget if it exists; Instantiate calls it again for those made earlier.
 */
#include "ui/dialog/DialogInput.h"

#include "engine/widgets/TouchArea.h"
#include "foundation/text/Utils.h"
#include "ui/DialogController.h"

using engine::InputField;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;

Ref<SceneObject> DialogInput::_Template() const {
  return DialogController::GetInstance()->GetResources().input;
}

std::shared_ptr<DialogInput> DialogInput::_Apply() {
  if (Ref<InputField> field = input()) {
    field->SetAccepts(_validation);
    field->SetLimit(_characterLimit);
    field->SetPlaceholder(_defaultText);
  }
  if (Ref<SpriteWidget> picture = sprite()) {
    // A size of 0 or less keeps the template's, for each direction by itself. Fractions are cut
    // off: 120.7 gives 120.
    if (_presetSize.x > 0) picture->SetWidth(static_cast<int>(_presetSize.x));
    if (_presetSize.y > 0) picture->SetHeight(static_cast<int>(_presetSize.y));
  }
  return std::static_pointer_cast<DialogInput>(shared_from_this());
}

std::shared_ptr<DialogInput> DialogInput::SetSize(float width, float height) {
  _presetSize = {width, height};
  return _Apply();
}

std::shared_ptr<DialogInput> DialogInput::SetValidation(Validation validation) {
  _validation = validation;
  return _Apply();
}

std::shared_ptr<DialogInput> DialogInput::SetCharacterLimit(int limit) {
  _characterLimit = limit;
  return _Apply();
}

std::shared_ptr<DialogInput> DialogInput::SetDefaultText(const std::string& text) {
  _defaultText = text;
  return _Apply();
}

DialogItem::Ptr DialogInput::SetEnable(bool flag) {
  _accepts = flag;
  if (Ref<InputField> field = input()) {
    if (Ref<engine::TouchArea> area = field->Object()->GetComponent<engine::TouchArea>())
      area->SetEnabled(flag);
    // The label's children are hidden along with it, while the label itself stays visible.
    if (field->label)
      for (SceneObject* child : field->label->Object()->Children()) child->SetActive(flag);
    field->SetEnabled(flag);
  }
  return shared_from_this();
}

Ref<SceneObject> DialogInput::Instantiate() {
  DialogItem::Instantiate();
  _Apply();
  if (Ref<InputField> field = input(); field && field->label) {
    field->label->SetText(_name);
    SetEnable(_accepts);
    // Added last, when the field has been set up.
    field->onChange.Add({this, &DialogInput::_OnChange});
  }
  return _object;
}

void DialogInput::_OnChange(std::string text) {
  // The inner call runs first: emoji are replaced, then HTML in what is left. The result goes back
  // into the field, so DimissResult reads the filtered text.
  input()->SetValue(Common::Text::RegexReplaceHTML(Common::Text::RegexReplaceEmoji(text)));
}

void DialogInput::DimissResult(DialogResult& result) {
  // The key is the same _name that Instantiate writes on the label. Without a field nothing is
  // reported.
  if (Ref<InputField> field = input()) result.SetInputField(_name, field->Value());
}
