#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "battle/entry/victory/VictoryBanner.h"

class Content;
class RewardIcon;

// What a won battle gave, one tap of its OK button at a time: the counted gains, the boxes, what is in them,
// a new level, the reward of a first win, and then that of the zone and the offer of a friendship. Its
// options are "type", and "callback", which runs once when it has closed itself.
//
// BattleVictoryView.cpp builds it and follows the taps, VictorySteps.cpp has what moves.
class BattleVictoryView : public BaseView {
 public:
  // The battles of a raising run have no result: they get the banner alone.
  enum class type : int32_t { score, growthVictory, growthFail, hell };
  enum class status : int32_t {
    score,
    allPlayer,
    showItem,
    levelUp,
    firstReward
  };  // the step that began last
  static constexpr int32_t reward_item_max = 10;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnExit() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;  // not while a step runs

  void OnTapOK();
  void ShowZoneReward();
  void ShowFriendDialog(engine::Action<> cb);

 protected:
  using Thing = engine::Ref<engine::SceneObject>;
  using Text = engine::Ref<engine::Label>;

  bool _HasBoxes() const { return !_allTreasureBox.empty(); }
  engine::Routine _ShowBoxes();
  void _NameFirstReward();
  void _ShowFirstIcon();

  status _currentStatus = status::score;
  bool _isFinished = false;  // that step
  std::shared_ptr<Content> _firctClearReward;

  VictoryBanner _banner;
  Text _floorLBL;  // the caption
  Thing _floorFrame, _statGo, _btnParent;

 private:
  struct ScoreRow {
    Text title, sign, number;
  };
  static constexpr size_t ScoreRows = 4, NeedRow = 3;

  void _PSDLoading();
  void _BuildScoreRows(const PsdUIBuilder::Widgets& widgets);
  void _BorrowIcons();
  void _SetTheData();
  void _SetStartingPoses();
  void _StartStep(status step);
  void _OfferFriendshipOrClose();
  void _Close(const engine::Action<>& callback);
  void _Keep(engine::Ref<engine::Tween> tween) { _iconTweens.push_back(tween); }

  engine::Routine _ShowScoreAnimation();
  engine::Routine _CountUp(Text number, int32_t value);
  engine::Routine _CountDownNeeds();
  engine::Routine _ShowTutorialReward();
  engine::Routine _ShowBannerAlone();
  engine::Routine _ShowAllPlayerAnimation();
  engine::Routine _ShowItemAnimation();
  engine::Routine _ShowLevelUp();
  engine::Routine _ShowFirstRewardItem();

  // The result.
  std::optional<type> _type;
  int32_t _myId = 0;
  std::vector<std::string> _allTreasureBox;  // an icon for each player
  std::vector<std::shared_ptr<Content>> _myRewards;
  int32_t _coinNum = 0, _heroExpNum = 0, _expNum = 0;
  std::vector<int32_t> _expToNextLevel;
  bool _isLevelUp = false, _isClosed = false;

  Thing _scoreGo, _scoreLine, _firstRewardGo, _firstRewardTitle;
  std::array<ScoreRow, ScoreRows> _scoreRows;
  std::vector<Thing> _levelUpParts;
  Text _beforeLevelLabel, _afterLevelLabel;

  // Lent by their pool; first the boxes, then the rewards.
  std::vector<engine::Ref<RewardIcon>> _icons;
  engine::Ref<RewardIcon> _firstIcon;
  std::vector<engine::Ref<engine::Tween>> _iconTweens;  // none may go back to the pool with them
  engine::Vector3 _iconsPos;                            // of the middle slot
  float _iconsDistance = 0;
};
