#pragma once

#include "app/state/LoggingInState.h"

// The base of the states that build the frame around the screens, which all others then find there.
class FrameState : public LoggingInState {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;

 protected:
  static void BuildFrame();
};

// The home tab. Each visit begins with a login, which brings the player's record up to date.
class MyPageMainState : public FrameState {
 public:
  static const engine::ClassInfo& Class();
  static constexpr const char* MYPAGE_EDIT = "MYPAGE_EDIT";  // the team's editing began at home
  static constexpr const char* USE_SAVE_VIEW_MYPAGE_TAG = "USE_SAVE_MYPAGE";
  static constexpr const char* view_name = "MyPageMainView";

  bool OnEnterDataRequest() override;
  bool OnEnter() override;
};

// Shows the stories in which heroes are raised, or the screen that "TARGET_VIEW" names. With "MODE" it
// follows a link: "BRED" to the story "StoryID", "MISSION" to the missions of "GROUPTYPE" and "GROUPID".
class MainMapState : public FrameState {
 public:
  static const engine::ClassInfo& Class();

  bool OnEnterDataRequest() override;
  bool OnEnter() override;

 private:
  void _ShowMissions();
  void _Show(const std::string& view, const CV::ViewOptions& options = {});
};
