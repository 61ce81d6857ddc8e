#pragma once

#include "app/view/BaseView.h"
#include "ui/dialog/DialogButton.h"
#include "ui/layout/ScreenLayout.h"

class SimpleListPrefab;
class SimpleOptionItem;
namespace engine {
class InputField;
}

// What all guild screens are put together from, beside `ScreenParts`.
namespace GuildScreens {

// An empty list in the place of a layer. The row, which stays hidden, is its pattern.
engine::Ref<SimpleListPrefab> AddList(engine::Ref<engine::SceneObject> parent, const PsdUIRectInfo& place,
                                      engine::Ref<SimpleOptionItem> row, bool isFixedSize = true);
// Makes one layer an input field, whose text another one shows.
engine::Ref<engine::InputField> AddInput(const ScreenLayout& layout, const std::string& field,
                                         const std::string& text, const std::string& placeholderKey = "");
void FitDescription(engine::Ref<engine::Label> label);  // to three lines

}  // namespace GuildScreens

// The base of the windows that pop up over the guild hall, and dim it.
class GuildPopup : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override { isOpaqueFullscreen = false; }
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;

 protected:
  using Thing = engine::Ref<engine::SceneObject>;
  using ButtonType = DialogButton::ButtonType;

  void _Build(const std::string& layoutName, const std::vector<std::string>& folders = {},
              const std::string& window = "REF_BG");
  // In the place of a layer, below the window unless it belongs to a row.
  Thing _AddButton(const std::string& place, const std::string& name, ButtonType type,
                   const std::string& label, Thing row = {});
  void _Close(engine::Action<> then = {});

  ScreenLayout _layout;
  Thing _transitionGO;
  Thing _closeButton;  // the back key presses it
};
