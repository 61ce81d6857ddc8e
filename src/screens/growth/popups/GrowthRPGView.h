#pragma once

#include <array>

#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

// Turns the points of a raising run's hero into values. A button that is held repeats, faster and faster.
class GrowthRPGView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  // One value, with the points that are placed on it.
  class GrowthRPGViewBox : public engine::Component {
   public:
    static const engine::ClassInfo& Class();
    int32_t point() const { return _point; }
    void SetPoint(int32_t point);

    int32_t multi = 0;  // what a point adds
    engine::Ref<engine::Label> nameLbl, currentLbl, pointLbl;
    engine::Ref<engine::Button> upBtn, downBtn;

   private:
    int32_t _point = 0;
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnUpdate() override;

  void OnPressUp(size_t index) { _BeginHold(index, 1, 0.1); }
  void OnPressDown(size_t index) { _BeginHold(index, -1, 0.2); }
  void OnButtonRelease() { _increaseFactor = 0; }

 private:
  void _BeginHold(size_t index, int32_t direction, double interval);
  int32_t _Movable() const;  // points that the held button can still move
  void _Step();
  void _SetAmount(int32_t amount, size_t index);
  void _Spend();

  ScreenLayout _layout;
  std::array<engine::Ref<GrowthRPGViewBox>, 3> _boxs;
  int32_t _remainPoint = 0;

  int32_t _increaseFactor = 0;  // of the held button: 1, −1, or 0 without one
  size_t _currentIndex = 0;
  double _pressStartTime = 0, _pressDeltaTime = 0, _pressFreqTime = 0;
};
