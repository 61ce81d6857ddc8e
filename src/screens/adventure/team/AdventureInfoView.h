#pragma once

#include "app/view/BaseView.h"

class FloorInfo;

// Asks whether the floor of the option "FLOORID" is played alone or with others. Its zone is that of the
// option "ZONE_ID", else the running state's. It shows nothing but its dialog, and leaves with it.
class AdventureInfoView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override { isOpaqueFullscreen = false; }
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override { _ShowPopup(); }

 private:
  static void _SetFloor(const FloorInfo& info);
  void _ShowPopup();
  void _EnterTeamView(bool isMultiplay);

  std::shared_ptr<FloorInfo> _info;  // none in the tutorial, and for a floor that is gone
};
