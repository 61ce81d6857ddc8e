#pragma once

#include "app/view/BaseView.h"
#include "screens/growth/hero/HeroSkills.h"
#include "ui/layout/ScreenLayout.h"

class CardIconDiamond;
namespace engine {
class InputField;
}

// The last screen of a run: the grown hero, whose name, skills and look can be changed once more before it
// becomes a card.
class GrowthResultView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  void Cleanup() override;
  void BecomeFront() override;
  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;

  // A look is worn only while its element is that of the active skill.
  void SetLittleHero(std::shared_ptr<Growth::LittleHero> hero);
  // From this look to the one that was set last.
  void FadeTransformIcon(int32_t oldMonsterId, Game::Element oldElement);
  bool IsFading() const { return _isFadeIcon; }

 private:
  void _LoadCharacter(engine::Ref<CardIconDiamond>* icon, int32_t monsterId, int above);
  engine::Routine _CrossFade();
  void _Open(const std::string& view, const CV::ViewOptions& options);
  void _OpenLooks();
  void _AskToFinish();
  void _Finish();
  void _TakeBackLook();

  ScreenLayout _layout;
  std::shared_ptr<Growth::LittleHero> _littleHero;
  Thing _titleGo, _char, _skinBtn, _abilityBtn, _skinSelectEffect;
  engine::Ref<engine::InputField> _nameInput;
  HeroSkills::Passives _passives;
  engine::Ref<CardIconDiamond> _heroIcon, _oldIcon;
  int32_t _shownId = 0;             // of the look
  std::optional<int32_t> _ownBody;  // while the server is asked to give him the look for good
  bool _isFadeIcon = false;
  bool _isAnimating = false;  // from the run's completion on
};
