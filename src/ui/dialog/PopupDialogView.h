#pragma once

#include <memory>
#include <vector>

#include "app/view/BaseView.h"
#include "engine/widgets/ScrollBar.h"
#include "ui/UIScrollWrapper.h"
#include "ui/dialog/PopupDialog.h"

// A dialog's title on its plate, which is as wide as the text.
class PopupDialogTitle : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::Label> titlesmallL;
  engine::Ref<engine::SpriteWidget> titleBgSprite;
  engine::Ref<engine::SceneObject> bgEffectSs;  // turns behind the title; may be missing

  void SetTitle(const std::string& title);  // a text key, or as it stands

  void OnStarted() override;

 private:
  int _defaultWidth = 0;
};

// The screen of a dialog: title, scrolling content, buttons, and what dims everything behind it. Its origin
// is the dialog's middle.
class PopupDialogView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  // Parts of the template.
  engine::Ref<engine::SpriteWidget> dialogBgSprite;
  engine::Ref<engine::Button> dialogCloseBtn;
  engine::Ref<engine::SpriteWidget> dialogContentS;  // the content's background
  engine::Ref<UIScrollWrapper> dialogContentP;
  engine::Ref<engine::Widget> dialogContentW;  // its frame
  engine::Ref<engine::DragScroll> dialogContentD;
  engine::Ref<engine::ScrollBar> dialogContentB;
  engine::Ref<engine::SceneObject> dialogButtonsT, dialogMenuGo, dialogMaskGo;
  engine::Ref<PopupDialogTitle> dialogTitle;

  void BuildDialog(std::shared_ptr<PopupDialog> dialog);
  // Draws it above the panels that take the usual queue numbers.
  void SetRenderEX(bool above);

  void Reset(const CV::ViewOptions& viewOptions) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnExit() override;
  void OnExitDidFinish() override;
  void Cleanup() override;
  bool OnBackButtonEvent() override;
  void OnUpdate() override;

 private:
  float _DrawInnerItems(float top);
  float _BuildButtons(float top);
  float _BuildMenuButtons(float total);
  void _SetHeight(float total);
  void _MoveUp(float by);
  void _OnClose(engine::Ref<engine::SceneObject>) { _dialog->Dismiss(DialogResult()); }

  std::shared_ptr<PopupDialog> _dialog;
  float _second = 0;  // towards the countdown's next step
};
