#pragma once

#include "engine/canvas/CanvasButton.h"
#include "frontend2/KOVA_DialogBase.h"

// The choices of the support dialog. Each of them closes it.
class SupportContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::CanvasButton> TakeOverButton, QuessionButton, HelpButton, CacheClearButton;
  engine::Ref<KOVA_DialogBase> m_Dialog;  // unless it is set, the one around it

  void SwitchPopMenu();  // leaves only the help page and the mail
  void TakeOver();
  void Quession();
  void Help();

  void OnStarted() override;

 private:
  void _ShowClearCache();
  static void _ClearCache();
};
