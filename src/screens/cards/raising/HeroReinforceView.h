#pragma once

#include "app/view/BaseView.h"
#include "screens/cards/raising/HeroValues.h"
#include "ui/icon/CardFigure.h"
#include "ui/layout/ScreenLayout.h"

class Hero;
namespace engine {
class InputField;
}
namespace Server::Json {
struct GrowtCard;
}

// A hero's level-up: the player chooses how much of his pool of experience it gets, and sees what that would
// bring.
class HeroReinforceView : public BaseView {
 public:
  static constexpr const char* REINFORCE_TAG = "Reinforce";  // an option of grids: no cell for "nobody"
  static const engine::ClassInfo& Class();

  static void OpenView(std::shared_ptr<Hero> hero, const CV::ViewOptions& viewOptions = {});

  void Init() override;
  void Cleanup() override;
  void OnLateUpdate() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _Show(std::shared_ptr<Hero> hero);
  void _SetExp(int64_t step);
  void OnChangeExptxt(const std::string& text);
  void _OnDecide();
  void _ExecReinforce();
  void _ShowResult(const HeroValues::Texts& was, const Server::Json::GrowtCard& after);

  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> _frontPanel;  // all but the hall
  engine::Ref<engine::InputField> exp_input;
  CardFigure _figure;
  std::shared_ptr<Hero> select_hero;
  int32_t use_exp_num = 0;
};

// The question before it. It shows the options "now_exp_num" and "after_exp_num"; its OK runs "CallBack".
class HeroReinforceDialogView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> _popup;
  engine::Action<> _callback;
};
