#pragma once

#include <functional>
#include <string>

// Calls `visit` with a sign and a name for the state, its views, the canvases and the dialog on top.
void EachScreen(const std::function<void(const char* sign, const std::string& name)>& visit);

// All of them: "MyPageMainState > MyPageMainView + Header".
std::string ScreenName();
