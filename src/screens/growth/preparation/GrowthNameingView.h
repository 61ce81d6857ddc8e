#pragma once

#include "data/game/GameEnums.h"
#include "screens/growth/preparation/PreparationView.h"

namespace engine {
class InputField;
}

// Boy or girl, and the child's name. It adds "HeroName" and "Gender" to its options, and shows them again
// when the player comes back.
class GrowthNameingView : public PreparationView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

 private:
  struct Child {
    engine::Ref<engine::Button> button;
    engine::Ref<engine::SpriteWidget> picture;
    float x = 0;  // of the picture, while it is shown
  };

  Child _TakeChild(const std::string& layer, const std::string& name);
  void _ChooseGender(Game::Gender gender, bool animate);
  void _ShowButtons(double chosen);  // 0: the other one still stands in front, 1: the chosen one
  void SwitchCharactor(const Child* child);
  void _NextPage();

  Child _male, _female;
  const Child* _shown = nullptr;
  engine::Ref<engine::InputField> _nameInput;
  Game::Gender _genderChoose = Game::Gender::Male;
  float _smallBtnScale = 1;
  bool _isChangingGender = false;
};
