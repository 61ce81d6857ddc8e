#pragma once

#include <array>
#include <memory>

#include "app/view/BaseView.h"
#include "screens/growth/round/RoundFigures.h"
#include "ui/layout/ScreenLayout.h"

namespace Growth {
struct GrowthChapterInfo;
}

// Between two chapters of a raising run: counts the skills that were found, and offers the chapters that may
// follow.
class GrowthEndChapterView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  // A row with a chapter's button.
  class ChapterOption : public engine::Component {
   public:
    static const engine::ClassInfo& Class();
    void SetUp(const Growth::GrowthChapterInfo& info);
    void OnClick() const;

    engine::Ref<engine::Label> name;

   private:
    int32_t _chapterId = 0;
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnExitDidFinish() override { _hero.GiveBack(); }
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnLateUpdate() override;

  void SetStory(const std::string& name) { _layout.Label("NAME_TXT")->SetText(name); }
  void SetChapter(int32_t number);
  void SetCurrentExp(int32_t count) { _layout.Label("EXP_TXT")->SetText(std::to_string(count)); }
  void SetAccumulatedExp(int32_t count) { _layout.Label("TOTAL_TXT")->SetText(std::to_string(count)); }

 private:
  engine::Routine _Count(void (GrowthEndChapterView::*show)(int32_t), int32_t from, int32_t to);

  ScreenLayout _layout;
  std::array<engine::Ref<ChapterOption>, 4> _optionList;
  IdlingHero _hero;
  int32_t _skillsOfChapter = 0, _skillsOfRun = 0;
};

struct GrowthEndChapterButtonData {
  std::string name;
  bool isSpecial = false;
  engine::Action<> buttonAction;
};

// A chapter's button with a badge for one that is limited, for a layout that has the children "LIMITED" and
// "BTN_NEXTCHAPTER".
class GrowthEndChapterButton : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnCreated() override;

  void SetButtonName(const std::string& name) { _buttonName->SetText(name); }
  void SetButtonAction(engine::Action<> action);  // in place of all others
  void ShowSpecial(bool show) { _specialGroup->SetActive(show); }
  engine::Ref<engine::Label> specialLabel() const { return _specialLabel; }

 private:
  engine::Ref<engine::SceneObject> _specialGroup;
  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Label> _buttonName, _specialLabel;
};
