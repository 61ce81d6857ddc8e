#pragma once

#include <cstddef>

#include "app/view/ViewTypes.h"

// What the home screen has to tell on each visit, one thing after the other: downloads, notices, the day's
// bonuses, gifts, a bingo, a link. The header is away meanwhile.
class LoginActions : public engine::Owner, public CV::IViewListener {
 public:
  void Begin();
  // For a home screen that leaves before the last one.
  void End();
  bool IsRunning() const { return _isRunning; }

  void OnViewStateChanged(engine::Ref<BaseView> view, CV::ViewState state) override;

 private:
  void _RunNextLoginAction();

  // Each tells whether it has opened something, whose end runs the next one.
  bool _downloadBundleView();
  bool _ShowAnnouncementView();
  bool _ShowLoginBonus();
  bool _ShowEventBonus();
  bool _ShowReverseLoginBonus();
  bool _ShowFacebookGetDiew();
  bool _DailyLoginCompleted();
  bool _ShowBingoEvent();
  bool _RunAppLinkEvent();

  size_t _next = 0;
  bool _isRunning = false;
};
