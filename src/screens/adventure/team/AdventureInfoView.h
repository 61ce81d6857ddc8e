#pragma once

#include "app/view/BaseView.h"

class FloorInfo;
class SkillInfo;
namespace engine {
class Label;
class SpriteWidget;
}  // namespace engine

// Asks whether the floor of the option "FLOORID" is played alone or with others. Its zone is that of the
// option "ZONE_ID", else the running state's. It shows nothing but its dialog, and leaves with it.
class AdventureInfoView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  // The row of a recommended skill, for a form of this view with a layout.
  struct SkillItem {
    void Setup(const SkillInfo& skill) const;

    engine::Ref<engine::Label> name;
    engine::Ref<engine::SpriteWidget> sprite;
  };

  void Init() override { isOpaqueFullscreen = false; }
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override { _ShowPopup(); }

  // For such a form.
  void _SetSkill(const FloorInfo& info) const;
  static void SetGradient(engine::Ref<engine::Label> label);
  std::vector<SkillItem> _skillList;

 private:
  void _ClickBG();  // closes it
  static void _SetFloor(const FloorInfo& info);
  void _ShowPopup();
  void _EnterTeamView(bool isMultiplay);

  std::shared_ptr<FloorInfo> _info;  // none in the tutorial, and for a floor that is gone
};
