#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

// A board that rises, and its buttons, which slide in from the right one after the other.
class SlidingMenu {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  // Where they stand now is where they come to rest. They are unseen until they come in.
  void Take(Object board, const std::vector<Object>& buttons);
  engine::Routine In(float boardSeconds = BaseView::individualTranDuration);
  engine::Routine Out();

 private:
  struct Piece {
    Object object;
    engine::Vector3 place;
  };

  void _Stop();

  Piece _board;
  std::vector<Piece> _buttons;
  std::vector<engine::Ref<engine::Tween>> _tweens;
};

// The base of the screens that are the four buttons of the layout "UI_Reinfoce": "BTNR_REINFORCE",
// "BTNR_TEAM", "BTNR_LIST" and "BTNR_SELL", below "HERO".
class SlidingMenuView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;

 protected:
  static constexpr size_t btn_max = 4;

  // For `Init`.
  void _Build(const std::string& title, const std::array<std::string, btn_max>& captions);
  void _SetTitle(const std::string& title);

  std::vector<engine::Ref<engine::SceneObject>> _btnList;

 private:
  engine::Ref<engine::Label> _titleLbl;
  SlidingMenu _menu;
};
