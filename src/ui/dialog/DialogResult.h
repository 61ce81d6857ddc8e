#pragma once

#include <map>
#include <string>

// What a dialog reports when it closes.
class DialogResult {
 public:
  explicit DialogResult(std::string buttonName_ = "") : buttonName(std::move(buttonName_)) {}

  // An input without a name isn't reported.
  void SetInputField(const std::string& inputName, const std::string& inputValue) {
    if (!inputName.empty()) inputField[inputName] = inputValue;
  }
  std::string GetInputField(const std::string& inputName) const { return _Get(inputField, inputName); }
  // Options without a group are reported under the empty name.
  void SetSelectedField(const std::string& selectName, const std::string& selectValue) {
    selectedField[selectName] = selectValue;
  }
  std::string GetSelectedField(const std::string& selectName) const {
    return _Get(selectedField, selectName);
  }

  std::string buttonName;  // the button's text key; empty unless a button closed the dialog
  std::map<std::string, std::string> inputField, selectedField;

 private:
  static std::string _Get(const std::map<std::string, std::string>& fields, const std::string& name) {
    auto found = fields.find(name);
    return found == fields.end() ? "" : found->second;
  }
};
