#pragma once

#include <cstdint>
#include <string>

// How a screen wants the title bar and the footer to look.
struct TitleBarOptions {
  std::string title;
  int32_t titleType = 1;
  bool showTitle = true, showBackButton = true, showInfoButton = true, showBgImage = true;
};

struct FooterOptions {
  bool showButton = true;
};
