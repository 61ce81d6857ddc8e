#pragma once

#include "app/view/BaseView.h"

// The tabs below the screens.
class FooterView : public BaseView {
 public:
  using Options = FooterOptions;
};
