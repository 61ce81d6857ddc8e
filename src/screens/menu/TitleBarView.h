#pragma once

#include "app/view/BaseView.h"

// The bar above the screens, with their title and the back button.
class TitleBarView : public BaseView {
 public:
  using Options = TitleBarOptions;
};
