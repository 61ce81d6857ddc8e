/*
 * Plays the banner and then either the boxes or the reward of the first win, skipping the counted
 * steps; with neither to show, it goes straight on to the zone's reward.
 */
#include "battle/entry/victory/StoryVictoryView.h"

#include "ui/ShortcutExtensions.h"

using engine::Routine;
using engine::Seconds;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(StoryVictoryView, BattleVictoryView)

Routine StoryVictoryView::OnTransitionIn() {
  co_await engine::NextFrame();
  // Set by hand, since _StartStep would also start the base class's routine for that step.
  _currentStatus = _HasBoxes() ? status::allPlayer : status::firstReward;
  if (!_HasBoxes() && !_firctClearReward) {
    StartRoutine(_CloseSoon());
    co_return;
  }
  co_await _banner.Play();
  if (_HasBoxes()) {
    Motion::FadeTo(_floorLBL->Object(), 1, 0.3f);
    engine::Tween::Scale(_floorFrame, {1, 1, 1}, 0.3);
  }
  co_await Seconds(0.2);
  StartRoutine(_HasBoxes() ? _ShowAllPlayerAnimation2() : _ShowFirstRewardItem2());
}

Routine StoryVictoryView::_CloseSoon() {
  co_await Seconds(0.1);
  ShowZoneReward();
}

Routine StoryVictoryView::_ShowAllPlayerAnimation2() {
  co_await _ShowBoxes();
  co_await Seconds(0.25);
  Motion::FadeTo(_btnParent, 1, 0.15f);
  _isFinished = true;
}

Routine StoryVictoryView::_ShowFirstRewardItem2() {
  _NameFirstReward();
  // _NameFirstReward leaves the caption's alpha alone, so it is faded in here.
  Motion::FadeTo(_floorLBL->Object(), 1, 0.3f);
  _ShowFirstIcon();
  co_await Seconds(0.15);
  Motion::FadeTo(_btnParent, 1, 0.2f);
  co_await Seconds(0.2);
  _isFinished = true;
}
