// The steps of a victory screen. Each marks itself as finished at its end, or starts the next.

#include "app/sound/SoundManager.h"
#include "battle/entry/victory/BattleVictoryView.h"
#include "data/game/Content.h"
#include "tutorial/TutorialController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIcon.h"

using engine::Routine;
using engine::Seconds;
using engine::Tween;
using engine::Vector3;
using Motion = CV::TransitionShortcutExtensions;

namespace {

constexpr Vector3 WholeSize{1, 1, 1};
constexpr size_t IconsInRow = 5;
constexpr float RowDistance = 85;
constexpr Vector3 FirstIconPlace{0, 35, 0}, FirstNamePlace{-4999, -44, 0};  // the caption is 10000 wide

void Play(SfxId sound) {
  SoundManager::GetInstance()->PlaySoundEffect(sound);
}

// What a dungeon's floor leaves in the run.
bool ComesEachTime(const Content& reward) {
  return reward.rewardType() == Game::ContentType::DungeonKey ||
         reward.rewardType() == Game::ContentType::NewChest;
}

void ShowNumber(const engine::Ref<engine::Label>& label, int64_t number) {
  label->SetText(CV::ShortcutExtensions::ToThousandsSeparators(number));
}

}  // namespace

void BattleVictoryView::_StartStep(status step) {
  // The routines stand in the order of the enum status, whose value is the index; a new status
  // needs its routine at the same place.
  constexpr Routine (BattleVictoryView::*routines[])() = {
      &BattleVictoryView::_ShowScoreAnimation, &BattleVictoryView::_ShowAllPlayerAnimation,
      &BattleVictoryView::_ShowItemAnimation, &BattleVictoryView::_ShowLevelUp,
      &BattleVictoryView::_ShowFirstRewardItem};
  // Status and flag are set before the start, so they can't overwrite what the routine itself
  // marks later.
  _currentStatus = step;
  _isFinished = false;
  StartRoutine((this->*routines[static_cast<size_t>(step)])());
}

// ---- The ways in

Routine BattleVictoryView::_ShowScoreAnimation() {
  co_await _banner.Play();
  Motion::FadeTo(_floorLBL->Object(), 1, 0.3f);
  Tween::Scale(_floorFrame, WholeSize, 0.3);
  co_await Seconds(0.2);
  Motion::FadeTo(_scoreGo, 1, 0.2f);
  co_await Seconds(0.2);
  Motion::FadeTo(_scoreLine, 1, 0.05f);
  co_await Seconds(0.05);

  co_await _CountUp(_scoreRows[0].number, _coinNum);
  co_await _CountUp(_scoreRows[1].number, _heroExpNum);
  co_await _CountUp(_scoreRows[2].number, _expNum);
  co_await _CountDownNeeds();
  co_await Seconds(0.05);

  Motion::FadeTo(_btnParent, 1, 0.2f);
  // A running tutorial goes on to the step of the boxes even without boxes; _ShowBoxes then has
  // nothing to loop over and the step ends by itself.
  if (_HasBoxes() || TutorialController::GetInstance()->IsAnyRunning())
    _StartStep(status::allPlayer);
  else
    _isFinished = true;
}

// Stops when the shown number equals the value, which for anything but 0 is at step 23, as 23 *
// value / 23 is exact. A value of 100 shows 0, 4, 8, 13 and so on up to 100; 0 returns at once
// without a sound. The product is taken in 64 bits, so a large value can't overflow it.
Routine BattleVictoryView::_CountUp(Text number, int32_t value) {
  constexpr int64_t Steps = 23;
  for (int64_t step = 0;; ++step) {
    int64_t shown = step * value / Steps;
    ShowNumber(number, shown);
    if (shown == value) co_return;
    Play(SfxId::SE_2020);
    co_await Seconds(1.0 / 64);
  }
}

// Level by level: each that was gained runs down to 0, and the last stops at what is still missing.
Routine BattleVictoryView::_CountDownNeeds() {
  constexpr int64_t Steps = 46;
  int64_t rest = _expNum;
  // With needs of 100 and 200 and 150 gained, the first runs from 100 to 0 and leaves a rest of
  // 50, and the second runs from 200 to 150 and stays there. A need of 0 shows 0 and is left at
  // its first step.
  for (int64_t need : _expToNextLevel) {
    for (int64_t step = 0; step <= Steps; ++step) {
      int64_t missing = need - std::min(need, rest) * step / Steps;
      ShowNumber(_scoreRows[NeedRow].number, std::max<int64_t>(missing, 0));
      if (missing <= 0) break;
      Play(SfxId::SE_2020);
      // A run through all 47 steps, 0 to 46, waits 0.75 seconds in total, however much is counted.
      co_await Seconds(0.75 / (Steps + 1));
    }
    rest = std::max<int64_t>(rest - need, 0);
  }
}

// The tutorial shows an icon of its own.
Routine BattleVictoryView::_ShowTutorialReward() {
  co_await _banner.Play();
  Motion::FadeTo(_btnParent, 1, 0.2f);
  co_await Seconds(0.2);
  _NameFirstReward();
  _floorLBL->SetAlpha(1);
  co_await Seconds(0.35);
  _StartStep(status::allPlayer);
}

Routine BattleVictoryView::_ShowBannerAlone() {
  co_await _banner.Play();
  // The fade is awaited here, so the step counts as finished only once it has ended.
  co_await Motion::FadeTo(_btnParent, 1, 0.2f);
  _isFinished = true;
}

// ---- Boxes, and what is in them

Routine BattleVictoryView::_ShowBoxes() {
  for (size_t player = 0; player < _allTreasureBox.size(); ++player) {
    // The boxes take the first places in _icons, so there must be at least as many icons as boxes.
    Thing box = _icons[player]->Object();
    box->SetActive(true);
    _Keep(Motion::Fade(box, 0, 1, 0.1f));
    _Keep(Tween::Scale(box, WholeSize, 0.2));
    // The boxes overlap: each starts 0.05 seconds after the one before but grows for 0.2, and the
    // 0.25 that callers wait lets the final one finish.
    co_await Seconds(0.05);
  }
}

Routine BattleVictoryView::_ShowAllPlayerAnimation() {
  co_await Seconds(0.2);
  co_await _ShowBoxes();
  co_await Seconds(0.25);
  _isFinished = true;
}

Routine BattleVictoryView::_ShowItemAnimation() {
  Thing ownBox;
  for (int32_t player = 0; const auto& icon : _icons) {
    // A place in _icons is the player's number here. If _myId fits none, ownBox stays empty and
    // the block below is skipped.
    if (player++ == _myId)
      ownBox = icon->Object();
    else
      _Keep(Motion::FadeTo(icon->Object(), 0, 0.15f));
  }
  co_await Seconds(0.15);
  Play(SfxId::SE_2021);
  if (ownBox && !_myRewards.empty()) {
    _Keep(Tween::Scale(ownBox, {1.2f, 1.2f, 1}, 0.1)->SetLoops(2, Tween::Loop::BackAndForth));
    co_await Seconds(0.1);
    _Keep(Motion::FadeTo(ownBox, 0, 0.15f));
    co_await Seconds(0.15);
  }

  // The same icons are used again for the rewards, from the first on, so the boxes have to be gone
  // before that.
  for (const auto& icon : _icons) icon->Object()->SetActive(false);
  const size_t count = std::min(_myRewards.size(), _icons.size());
  // Centres the first row: three items take columns -1, 0 and 1. With seven the row starts at -2,
  // and the last two stand below at -2 and -1. The cast comes before the subtraction, as a count
  // of 0 would wrap around in size_t.
  const float firstColumn = -(static_cast<float>(std::min(count, IconsInRow)) - 1) / 2;
  for (size_t i = 0; i < count; ++i) {
    Thing item = _icons[i]->Object();
    item->SetActive(true);
    _icons[i]->SetReward(_myRewards[i]);
    float column = firstColumn + static_cast<float>(i % IconsInRow);
    item->SetLocalPosition(_iconsPos +
                           Vector3{column * _iconsDistance, i < IconsInRow ? 0 : -RowDistance, 0});
    item->SetLocalScale({1.4f, 1.4f, 1});
    item->SetLocalAngles({0, 0, 60});
    _Keep(Motion::Fade(item, 0, 1, 0.1f));
    _Keep(Tween::Scale(item, {0.8f, 0.8f, 1}, 0.2));
    _Keep(Tween::Turn(item, 0, 0.15, Tween::Way::Shortest));
    co_await Seconds(0.05);
  }
  co_await Seconds(0.2);
  _isFinished = true;
}

// ---- A new level, and the first win of a floor

Routine BattleVictoryView::_ShowLevelUp() {
  for (const Thing& part : {_scoreGo, _floorFrame, _floorLBL->Object()}) Motion::FadeTo(part, 0, 0.2f);
  co_await Seconds(0.2);
  Play(SfxId::SE_3007);
  _statGo->SetActive(false);
  for (const Thing& part : _levelUpParts) part->SetActive(true);
  co_await Seconds(0.5);
  _isFinished = true;
}

Routine BattleVictoryView::_ShowFirstRewardItem() {
  for (const Thing& part : {_scoreGo, _floorFrame}) Motion::FadeTo(part, 0, 0.2f);
  for (const Thing& part : _levelUpParts) Motion::FadeTo(part, 0, 0.2f);
  co_await Seconds(0.2);
  _NameFirstReward();
  // _ShowLevelUp may have faded the caption out before.
  _floorLBL->SetAlpha(1);
  _ShowFirstIcon();
  co_await Seconds(0.35);
  _isFinished = true;
}

void BattleVictoryView::_NameFirstReward() {
  _statGo->SetActive(false);
  _firstRewardTitle->SetActive(true);
  // The reward is tested before it is looked into; without one the title is that of a first time
  // and the caption is empty.
  _firstRewardTitle->GetComponent<engine::SpriteWidget>()->SetSprite(
      _firctClearReward && ComesEachTime(*_firctClearReward) ? "CLEAR_REWARD" : "FIRST_TIME_REWARD");
  _floorLBL->SetText(_firctClearReward ? _firctClearReward->text() : "");
  _floorLBL->SetFontSize(20);
  _floorLBL->Object()->SetLocalPosition(FirstNamePlace);
}

void BattleVictoryView::_ShowFirstIcon() {
  Thing icon = _firstIcon->Object();
  icon->SetActive(true);
  _firstIcon->SetReward(_firctClearReward);
  icon->SetLocalPosition(FirstIconPlace);
  _Keep(Motion::Fade(icon, 0, 1, 0.1f));
  _Keep(Tween::Scale(icon, WholeSize, 0.2));
}
