#pragma once

#include "app/view/BaseView.h"
#include "ui/icon/CardFigure.h"
#include "ui/layout/ScreenLayout.h"

// The base of the pages of a tutor and of a hero: pushed over any screen, with the card's figure between the
// hall and the texts.
class CardPageView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLeave() override;  // saves a new lock
  void Cleanup() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnFocusIn() override;
  bool OnBackButtonEvent() override;

  // Pushes a screen and hands it on, once the card's figure is loaded unless `callPrepare` is off.
  static void Open(const char* viewName, const Card& card, const CV::ViewOptions& viewOptions,
                   bool callPrepare, engine::Action<engine::Ref<BaseView>> onPushed);

 protected:
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr int FigureOrder = 1, FrontOrder = 2;

  // `front` are the layers and folders that lie before the figure.
  void _Build(const char* layout, const std::vector<std::string>& folders,
              const std::vector<std::string>& front);
  void _ShowCard(const Card& card, float fadeSeconds = CardFigure::FadeSeconds);
  void _MarkTab(const std::string& tab, bool isOpen);
  void _EnlargeTouchArea(const std::string& button);

  ScreenLayout _layout;
  CardFigure _figure;
  Thing frontObj;
  bool enable_favbtn = true;  // marks are only changed in the heroes tab
};
