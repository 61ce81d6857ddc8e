#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "data/game/GameEnums.h"
#include "screens/adventure/AdventureLayout.h"

class CardIconDiamond;
class DialogHandler;
class FloorInfo;
class RewardIcon;
class ZoneInfo;

// The screen of the zone that the running state names: its five floors, the reward for all of them, and the
// button that deals new ones. The stage lists and the dungeon's corridor are built on its layout.
class AdventureExploreView : public BaseView {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  static const engine::ClassInfo& Class();

  // A difficulty from 0 to 99 beside its star.
  class StageWidget : public engine::Component {
   public:
    static const engine::ClassInfo& Class();
    // The folder below the object has the digits "0" to "9" and "STAR".
    static engine::Ref<StageWidget> AddTo(const Thing& object, const char* folder = "DIFFICULT");
    void SetStarSprite(int32_t difficulty);

    std::array<Thing, 10> stageDiffA, stageDiffB;
    Thing stageDiffStar;
    engine::Vector3 starPos;
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnFocusIn() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;
  void OnUpdate() override;

  bool is_tutorial = false;
  bool tutorial_touche_enable = false;  // until then, the tutorial's floor takes no tap
  int icon_depth = 0, icon_size = 0;    // of a row's character

 protected:
  static constexpr size_t _STAGENUMMAX = 5;
  static constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1};

  virtual void _BuildRows();                 // a list of floors makes its own
  void _SetTitle(const std::string& title);  // for the title bar and the heading
  // A character for a row, without badges.
  engine::Ref<CardIconDiamond> _AddCharacterIcon(const Thing& row, engine::Vector3 place) const;
  void _SetStarSprite(int32_t difficulty) { _chosenDifficulty->SetStarSprite(difficulty); }
  // The reward of `_zoneInfo`, with `_finishedNum` of `_totalNumFloor` until it is done.
  void _ShowProgress(bool isDone);
  void _ShowFloorPopup(int32_t floorId);

  // The rows slide in and out.
  engine::Routine TransitionIn();
  engine::Routine TransitionOut();
  void _AnimationStart() { _isAnimatingEnd = false; }
  void _AnimationEnd() { _isAnimatingEnd = true; }

  AdventureLayout _layout;  // its folder "STAGE" is the hidden pattern of a row
  std::vector<Thing> stage;
  std::array<engine::Ref<StageWidget>, _STAGENUMMAX> stageWidget;
  std::array<engine::Ref<CardIconDiamond>, _STAGENUMMAX> cardIconDiamond;
  Thing _rewardPanel, _questList, _upBtn, _downBtn, _refreshBtn;
  engine::Ref<engine::Label> _timeLBL;

  std::shared_ptr<ZoneInfo> _zoneInfo;
  Game::ZoneType _zoneType{};
  int32_t _zoneID = 0, _finishedNum = 0, _totalNumFloor = 0;
  bool _isAnimatingEnd = true;  // else no button counts

 private:
  struct StageInfo {
    int32_t floorID, iconID, numStar, stamina;
    std::string title;
    bool isOfficial, isClear, willDrop;
  };

  void _PrepareRowPattern();
  engine::Vector3 _RowPlace(size_t row) const { return {0, _rowStep * static_cast<float>(row), 0}; }
  std::string _DifficultyKey() const { return "ZONE_DIFF_" + std::to_string(_zoneID); }

  void _SetTutorial();
  bool _SetData();  // false, and it goes back, without the zone
  void _ListDifficulties();
  void _UpdateStage();
  void _ShowRow(size_t row, const StageInfo& floor);
  void _UpdateFinishLBL();
  void _UpdateTimerText();
  void _ShowDifficulty();
  void _ChangeStarNum(bool isIncrease);
  void _SelectFloor(int32_t floorId);

  void _AskForRefresh();
  void _StageRefresh();
  engine::Routine _StageRefreshAnim();
  engine::Routine _SlideRows(bool in);

  void _ShowPurchaseAPPopup();
  static void _ShowPurchaseAPFailPopup(Game::ShopPurchaseReasonType failType);

  std::vector<StageInfo> stageList;
  std::vector<int32_t> _diffList;  // that the player may choose, ascending
  int32_t _currentDiff = 1;
  int32_t _RefreshTime = -1;  // the seconds that were shown last
  float _prevSec = 0, _rowStep = 0;
  engine::Ref<StageWidget> _chosenDifficulty;
  engine::Ref<RewardIcon> _rewardIcon;
  std::shared_ptr<DialogHandler> _refreshDialog;
  engine::Ref<engine::RunningRoutine> _refreshing;
  engine::Ref<engine::Sequence> _slide;
};
