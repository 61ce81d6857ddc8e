#pragma once

#include <map>
#include <optional>

#include "app/view/BaseView.h"
#include "screens/growth/hero/HeroSkills.h"
#include "ui/layout/ScreenLayout.h"

class CardIcon;
class GrowthSkillUnit;
namespace Growth {
class LearningData;
}

// One of the active skills that a run's hero can carry.
class GrowthSkillViewASPage : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetHeroInfo(const Growth::LittleHero& hero);
  void ShowSkill(int32_t skillId, int32_t level, const Growth::LittleHero& hero);

  engine::Ref<CardIcon> icon;
  engine::Ref<engine::Label> hpLBL, atkLBL, spdLBL, nameLBL, descriptionLBL, mpLBL;
};

// Where a run's hero spends exps on passive skills, and takes the active skill whose page is shown. It
// changes a working copy, which only OK gives to the hero.
class GrowthSkillView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;

  void OnLoad() override { isOpaqueFullscreen = false; }
  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

  // For the rows.
  void SetIsChanged(bool changed);
  void RefreshListPrefab(bool updateList, bool toTop);
  void SkillPopupOpen(const GrowthSkillUnit& row);
  void SkillPopupOpen(const GrowthSkillUnit& row, int level);
  void SkillPopupClose();

 private:
  using Page = engine::Ref<GrowthSkillViewASPage>;
  using UnlockCounts = std::map<int32_t, int32_t>;  // by learning item

  void _AddButtons();
  void _GridListInitialization();
  void _ASPageInit();
  void _AddPanels();

  void _GetList();
  void _PlaceMarkers();
  void ShowAS(GrowthSkillViewASPage& page, int index);
  void _ASSwipeAction(bool isLeft);
  void _ShowPassives(bool shown);
  void _ShowDetails(int32_t passiveSkillId, const Thing& at, engine::Vector3 offset, bool isMirrored);

  void _AskToConfirm();
  void _Ask(const char* title, const std::string& message, const char* yes,
            void (GrowthSkillView::*action)());
  void _ResetChoices();
  void _AutoSet();
  void _Confirm();
  void _Close();

  ScreenLayout _layout;
  Thing _popup, _skillPopup, _passivePanel;
  engine::Ref<engine::Button> _mainBTNOK, _mainBTNReset;
  engine::Ref<SimpleListPrefab> _listPrefab;
  Page _asPage, _anotherasPage;  // the latter slides in
  std::vector<Thing> _pageChangeCircle;
  HeroSkills::Passives _passives;

  std::shared_ptr<Growth::LittleHero> _littleHero;
  std::shared_ptr<Growth::LearningData> _learningData;
  std::optional<UnlockCounts> _unlocked, _unlockedBefore;  // at this opening, and at the one before
  int _currentASIndex = 0;
  bool _isChanged = false, _canControl = false;
};
