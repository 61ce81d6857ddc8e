#pragma once

#include "engine/canvas/CanvasButton.h"
#include "frontend2/KOVA_BaseVIew.h"

// Four large buttons over the hub of the heroes tab. Other canvas screens don't close it: the screens that it
// leads to do, and it goes when the game leaves the tab.
class CharaTopView : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();

  static void Open();  // unless it is
  static void Close();
  static bool IsOpen();

  void TeamEdit();
  void Hero_List();
  void Gouid_List();
  void Sell_List();

  void OnCreated() override;
  void Init() override;
  void OnUpdate() override;

  engine::Ref<engine::CanvasButton> TeamEdit_Button, Hero_Button, Gouid_Button, Sell_Button;

 private:
  void _SlideInOnceRunning();
};
