#pragma once

#include "app/view/BaseView.h"
#include "engine/widgets/Label.h"

// The home screen: so far the background and the player's name.
class MyPageMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;

 private:
  engine::Ref<engine::Label> _name;
};
