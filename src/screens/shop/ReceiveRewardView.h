#pragma once

#include <map>

#include "app/view/BaseView.h"
#include "data/game/GameEnums.h"
#include "ui/layout/PsdUIBuilder.h"

class CardIcon;
class Content;
class RewardIcon;
class Tutor;
class UIColorLayer;

// Shows what the player has just received, over any screen: rewards one after another, a tutor's new level,
// or a change of class. It only shows; giving is the caller's business. A tap skips a reward's reveal, and
// one after a reveal goes on. `endAction` runs when it closes.
class ReceiveRewardView : public BaseView {
 public:
  enum class Title : int32_t {
    get = 0,
    missionNormal = 1,
    missionBingo = 2,
    missionOffer = 3,
    levelup = 4,
    login = 5,
    zoneClear = 7,
    classUp = 8,
    classSame = 9,
    classDown = 10,
    Count = 11
  };
  enum class controlState : int32_t { start, end };  // of a reveal
  using Rewards = std::vector<std::shared_ptr<Content>>;
  static const engine::ClassInfo& Class();

  static void PushView(Title title, std::shared_ptr<Content> reward, bool isSendToMail,
                       engine::Action<> endAction);
  static void PushViewWithRewardList(Title title, Rewards rewardList, bool isSendToMail,
                                     engine::Action<> endAction);
  static void PushViewLevelup(std::shared_ptr<Tutor> tutor, engine::Action<> endAction, bool isMaxLevelUp);
  static void PushViewClassChange(Game::PvpClass before, Game::PvpClass now, engine::Action<> endAction);

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;  // as a tap does

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  // "CLASS" and its number.
  struct ClassName {
    Thing word, digit;
  };

  Thing _Layer(const std::string& name) const { return _widgets.Item("UI_H09/" + name)->Object(); }
  void _BuildSparks();
  void _SetUpConstTween();
  void _Twinkle(double sparkTime);
  void _BorrowIcons();
  void _ReturnIcons();
  ClassName _ClassName(const std::string& lettering, const char* option) const;
  bool _IsClassMode() const { return _currentTitleType >= Title::classUp; }

  void _ResetReveal();
  void _ResetRewardAnimation();
  void _ResetClassAnimation();
  engine::Routine _PlayRewardAnimation();
  engine::Routine _PlayClassAnimation();
  void _SkipRewardAnimation();
  void _EndReveal();

  // Parts of a reveal, which a skip ends.
  void _FadeIn(const Thing& part, float seconds = 0.3f);
  void _Grow(const Thing& part, engine::Ease ease = engine::Ease::OutQuad, double seconds = 0.3);
  void _Unroll();
  void _Echo();
  void _PlayFanfare();
  void _StopReveal();

  Title _currentTitleType = Title::get;
  controlState _state = controlState::start;
  double _endTime = 0;
  bool _isSE3007Played = false;
  Rewards _rewardList;  // one alone is a list too
  size_t _rewardListIndex = 0;
  engine::Ref<engine::RunningRoutine> _reveal;
  std::vector<engine::Ref<engine::Tween>> _revealTweens;

  std::shared_ptr<PsdUIInfoGroup> _infoGroup;
  PsdUIBuilder::Widgets _widgets;
  engine::Ref<UIColorLayer> _colorlayer;
  engine::Ref<engine::SpriteWidget> _frame;
  engine::Vector3 _framePos;
  Thing _currentTitle, _currentTitle2;  // the latter is its echo
  Thing _rewardGroup, _classGroup, _sparkGroup, _sun, _sunLight, _stars, _outerA, _outerB, _circle,
      _currentArrow;
  engine::Ref<engine::Label> _nameLabel, _noteLabel;
  std::vector<engine::Ref<engine::Widget>> _sparks;
  ClassName _before, _now;
  engine::Ref<RewardIcon> _rewardIcon;
  engine::Ref<CardIcon> _cardIcon;
};
