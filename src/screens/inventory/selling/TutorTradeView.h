#pragma once

#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

class CardIconLong;
class Tutor;

// Sells one copy of the option "Tutor" for soul rolls, or with "Buy" buys some. "Refresh" runs after the
// trade.
class TutorTradeView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void Cleanup() override;
  void OnUpdate() override;

  // Of the buttons of the amount, which repeat while they are held. They are hidden.
  void OnPressUp() { _Press(1, 0.1f); }
  void OnPressDown() { _Press(-1, 0.2f); }
  void OnButtonRelease() { _increaseFactor = 0; }

 private:
  std::string _Key(const char* ending) const {
    return std::string("UI_G09") + (isBuyView ? "B" : "S") + ending;
  }
  int32_t _BuyLimit() const;
  void _SetAmount(int32_t wished);
  void _Press(int32_t factor, float period);
  void _ShowConfirmDialog();

  ScreenLayout _layout;
  std::shared_ptr<Tutor> _tutor;
  engine::Ref<CardIconLong> _icon;
  std::shared_ptr<DialogButton> _confirmButton;
  bool isBuyView = false;
  int32_t _currentAmount = 1, _increaseFactor = 0;
  float _pressTime = 0, _pressDeltaTime = 0, _pressFreqTime = 0;
};
