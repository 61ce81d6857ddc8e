/*
 * Declares a dialog's text field, whose settings wait in members until a widget can take them. The
 * setters can thus be called before or after Instantiate. They return the input's own type for
 * chaining, except SetEnable, which returns the base pointer and so belongs at the end of a chain.
 */
#pragma once

#include "engine/widgets/InputField.h"
#include "ui/dialog/DialogItem.h"

// A field in which the player types. Its value is reported under its name.
class DialogInput : public DialogSpriteItem {
 public:
  using Validation = engine::TextEntry::Accepts;

  // The setters call shared_from_this, so an input must be owned by a shared_ptr, as here.
  static std::shared_ptr<DialogInput> Make(const std::string& name) {
    return std::make_shared<DialogInput>(name);
  }
  explicit DialogInput(const std::string& name) { _name = name; }

  std::shared_ptr<DialogInput> SetSize(float width, float height);
  std::shared_ptr<DialogInput> SetValidation(Validation validation);
  std::shared_ptr<DialogInput> SetCharacterLimit(int limit);
  std::shared_ptr<DialogInput> SetDefaultText(const std::string& text);  // shown while it is empty
  Ptr SetEnable(bool flag) override;

  engine::Ref<engine::InputField> input() const { return _Widget<engine::InputField>(); }

  engine::Ref<engine::SceneObject> Instantiate() override;
  void DimissResult(DialogResult& result) override;

 private:
  engine::Ref<engine::SceneObject> _Template() const override;
  std::shared_ptr<DialogInput> _Apply();
  void _OnChange(std::string text);

  bool _accepts = true;
  Validation _validation = Validation::Everything;
  int _characterLimit = 0;
  std::string _defaultText;
};
