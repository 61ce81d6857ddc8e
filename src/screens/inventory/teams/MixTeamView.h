#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

class Card;
class CardIcon;
class Tutor;

// Edits the hero teams, one on each page: a hero as its captain, and two tutors. It changes only the copies
// that `UserTeamLogic` holds; `EditMixTeamState` saves them.
class MixTeamView : public BaseView {
 public:
  enum class INTERRUPT_EDITMODE : int32_t { None, ADVSTATE, MYPAGE };  // where the editing began

  // The panel of one member.
  class TeamItem : public engine::Component {
   public:
    static const engine::ClassInfo& Class();

    void Init(engine::Ref<MixTeamView> view, int32_t slot);
    void Setup(std::shared_ptr<Card> card, bool isHero, bool showSkills);  // null: an empty slot
    void UpdateIcon();
    void ReturnIcon();
    void OnLateUpdate() override;  // a hero may get another name in the details above

    int32_t index = 0;
    engine::Action<int32_t> onClick;  // gets the index
    engine::Ref<CardIcon> icon;

   private:
    void _OnClick(engine::Ref<engine::SceneObject>) { onClick(index); }
    void _SetText(const std::string& part, std::string text) const;
    void _ShowSkill(const std::string& part, const std::string& name) const;

    engine::Ref<MixTeamView> teamView;
    engine::Ref<engine::Label> _name;
    std::shared_ptr<Card> _card;
  };
  using TeamItems = std::vector<engine::Ref<TeamItem>>;

  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void BecomeFront() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnLateUpdate() override { _SwitchTextAnimation(); }

  // Opens the picker for a slot.
  virtual void ChangeMember(int32_t index, const std::string& backView);
  void FinishEditing() { _isFinishEditTeam = true; }
  void OnClickDecideBtn();
  void ExitView(bool cancel);
  void SetTab(int32_t index);     // as a tap on it does
  void ChangeTab(int32_t index);  // only its mark

 protected:
  virtual void SetBackGround() { backgroundType = Background::BG01; }
  virtual void _ChangeTeam(int32_t index);
  virtual void _SwitchTextAnimation();
  virtual bool _GetsEventBonus() const { return false; }  // in the battle for which the team sets out

  // For `Reset`: shows the team that is being edited, and lets its slots call `ChangeMember`.
  void _ResetPages(const std::string& backView);
  void _SetTitle(const std::string& title);  // of the screen
  // A support card stands in the first free place behind the captain.
  void _ShowTeam(const TeamItems& list, bool showSkills, const std::shared_ptr<Tutor>& helper);

  bool _isShowHelper = false;  // set it before `Init`
  bool _isMultiplay = false, _isFinishEditTeam = false, disp_askill = true;
  int32_t _maxPageNum = 0, _currentPageIndex = 0;
  TeamItems _teamList, _extraList;  // the latter slides in
  engine::Ref<engine::Button> _startBtn, _resetBtn;
  engine::Ref<engine::Label> _titleLBL;  // the team's name
  engine::Ref<engine::SceneObject> _groupMid;
  ScreenLayout _layout;

 private:
  void _BuildTabs();
  void _BuildMembers();
  void _ShowCurrentTeam(const TeamItems& list);
  void _ChangePage(bool toLeft);
  void _changePageAnim(bool fromRight);
  void _EndSlide();

  void _EditTeam();
  void _OpenPicker(const char* view, CV::ViewOptions options);
  void _ResetTeam();
  void _ClearTeam();
  void _ChangeTeamName();
  void _Rename(const std::string& name);
  void _StartSoloGame();
  void _ReturnCardIcon();

  INTERRUPT_EDITMODE interrupt_edit = INTERRUPT_EDITMODE::None;
  engine::Ref<engine::SceneObject> _teamPanel, _extraPanel;
  std::vector<engine::Ref<engine::SceneObject>> _tabSelect;
  std::vector<engine::Ref<CardIcon>> _cardIconList;
  bool _isAnimating = false;
  bool _isForEvent = false;  // the picker's cards show what they add there
};
