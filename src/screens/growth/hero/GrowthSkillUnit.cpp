/*
 * Builds and drives one row of the passive skill list. Build turns the layout's layers into a
 * pattern row; Setup then fills a row from a skill and its learning data. Clicks go to the view,
 * which sends those on level buttons back into PressLearn. PressLearn changes the shared learning
 * data and has the view refresh the list, because exps spent in one row decide what the others can
 * still afford.
 */
#include "screens/growth/hero/GrowthSkillUnit.h"

#include <algorithm>

#include "app/sound/SoundManager.h"
#include "data/skills/SkillInfoController.h"
#include "growth/hero/LearningData.h"
#include "screens/growth/hero/GrowthSkillView.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"

using engine::Action;
using engine::Button;
using engine::Ref;
using engine::TouchArea;
using engine::Vector3;
using Shortcut = CV::ShortcutExtensions;
using SkillUnit = GrowthSkillUnit;

DESCRIBE(GrowthSkillUnit, SimpleOptionItem, {"main", &SkillUnit::main}, {"skillGo", &SkillUnit::skillGo},
         {"skillNameLBL", &SkillUnit::skillNameLBL}, {"costLBL", &SkillUnit::costLBL},
         {"DiscountLBL", &SkillUnit::DiscountLBL}, {"lines", &SkillUnit::lines}, {"btnOn", &SkillUnit::btnOn},
         {"newGo", &SkillUnit::newGo}, {"btnNormalPos", &SkillUnit::btnNormalPos},
         {"btnNormalWidth", &SkillUnit::btnNormalWidth})

namespace {

constexpr int GoldenLevels = 3;
// Measured from the middle of the last level button shown, not from the row.
constexpr Vector3 NewMarkShift{18, 32, 0};

struct Look {
  const char *row, *lines, *textColor;
};
constexpr Look Plain{"C12_SKILL_SKILL", "C12_SKILL_LINES", "336699"},
    Golden{"C12_SKILL_SPECIAL", "C12_SKILL_LINES_SPECIAL", "6f3d0b"};

Ref<engine::SpriteWidget> SpriteOf(const Ref<Button>& button) {
  return button->Target().As<engine::SpriteWidget>();
}

}  // namespace

void SkillUnit::Build(Ref<GrowthSkillView> view, const ScreenLayout& layout) {
  main = view;
  // Only the height is taken off, so the row is centred on its plate while everything keeps its x.
  // The button places read from the layout further down need the same shift.
  const Vector3 middle{0, layout.Place("C12_SKILL_SKILL").y, 0};
  for (int i = 0; i < Object()->ChildCount(); ++i)
    Object()->Child(i)->SetLocalPosition(Object()->Child(i)->LocalPosition() - middle);
  skillNameLBL = layout.Label("C12_SKILL_TXT_NAME");
  costLBL = layout.Label("C12_SKILL_TXT_COST");
  DiscountLBL = layout.Label("C12_SKILL_TXT_DISCOUNT");
  Shortcut::SetGradient(DiscountLBL, Shortcut::ToColor("fff650"), Shortcut::ToColor("ffc600"));
  // The frame becomes a child of the label, so switching the label off hides both.
  layout.Move("C12_SKILL_DISCOUNT_FRAME", DiscountLBL->Object());
  lines = layout["C12_SKILL_LINES"]->uiSprite;
  newGo = layout.Layer("C12_SKILL_NEW");

  skillGo = _MakeButton(layout.Layer("C12_SKILL_SKILL"));
  // Centre and size: the box runs from x -264 to -58, so only the left part of the plate answers
  // to touch.
  skillGo->Object()->GetComponent<TouchArea>()->SetBox({-161, 0}, {206, 66});
  // Replaces the pressed colour that _MakeButton has just set, so it has to come after that call.
  skillGo->SetColor(Button::State::Pressed, engine::Color::White);

  const Thing first = layout.Layer("C12_SKILL_USED");
  btnNormalWidth = layout["C12_SKILL_USED"]->uiSprite->Width();
  // The view reads the level back from the one digit after BTN_USE, so MostLevels has to stay
  // below 10. Level n lies at index n - 1 in both btnOn and btnNormalPos.
  for (int level = 1; level <= MostLevels; ++level) {
    const std::string number = std::to_string(level);
    const Thing button = first->Copy(Object());
    button->SetName("BTN_USE" + number);
    btnOn.push_back(_MakeButton(button));
    btnNormalPos.push_back(layout.Place(level == 1 ? "C12_SKILL_USED" : "C12_SKILL_REF_USED" + number) -
                           middle);
  }
  engine::Destroy(first);
}

// The actions are bound to main, so Build sets it before the first button is made.
Ref<Button> SkillUnit::_MakeButton(const Thing& sprite) {
  sprite->AddComponent<TouchArea>();
  Ref<Button> button = sprite->AddComponent<Button>();
  Shortcut::SetDefaultColor(button);
  button->SetColor(Button::State::Disabled, Shortcut::ToColor("999999"));
  button->fadeSeconds = 0;
  button->onClick.Add(Action<Thing>(main, &GrowthSkillView::OnClickButton));
  const auto touch = sprite->AddComponent<UIEventTriggerExtra>();
  touch->onLongPress.Add({this, &SkillUnit::_OnHold});
  touch->onRelease.Add(Action<>(main, &GrowthSkillView::SkillPopupClose));
  // A hold that turns into a drag closes the popup as well, without waiting for the release.
  touch->onDragStart.Add(Action<>(main, &GrowthSkillView::SkillPopupClose));
  return button;
}

// ---- What it shows

bool SkillUnit::IsGolden() const {
  // Needs a row with a skill. An id without a passive skill counts as not golden.
  const auto skill =
      SkillInfoController::GetInstance()->GetPassiveSkill(unitData.skill->GetCurrentPassiveSkill());
  return skill && skill->isGoldenSkill();
}

void SkillUnit::Setup(GrowthSkillUnitData data) {
  unitData = std::move(data);
  // Hidden first, since _UpdateButton touches the mark only when it reaches the last unlocked
  // level, and with none unlocked it never does.
  newGo->SetActive(false);
  if (!unitData.skill) return;
  const bool isGolden = IsGolden();
  const Look& look = isGolden ? Golden : Plain;
  SpriteOf(skillGo)->SetSprite(look.row);
  lines->SetSprite(look.lines);
  for (const auto& label : {skillNameLBL, costLBL}) label->SetColor(Shortcut::ToColor(look.textColor));
  skillNameLBL->SetText(unitData.skill->name());
  costLBL->SetText(std::to_string(unitData.skill->_GetCurrentExpRequired()[0]));
  const int32_t discount = unitData.skill->discount();
  DiscountLBL->Object()->SetActive(discount >= 1);
  DiscountLBL->SetText(std::to_string(discount) + "% OFF");
  // The buttons are placed first, because _UpdateButton puts the new mark beside one of them.
  _PlaceButtons(isGolden);
  _UpdateButton();
}

// The three levels of a golden skill share the room of five, around the middle one.
void SkillUnit::_PlaceButtons(bool isGolden) {
  // With a strip 300 wide, five levels get 60 each. Three golden ones get 100 each and lie at
  // -100, 0 and 100 from the third normal place.
  const auto strip = static_cast<float>(lines->Width());
  for (size_t i = 0; i < btnOn.size(); ++i) {
    const bool isWide = isGolden && i < GoldenLevels;
    const float room = strip / static_cast<float>(isWide ? GoldenLevels : MostLevels);
    const Ref<engine::Widget> sprite = btnOn[i]->Target();
    // Golden buttons are made as wide as they are high. The other branch restores the normal
    // width, as the same row may have shown a golden skill before.
    sprite->SetWidth(isWide ? sprite->Height() : btnNormalWidth);
    sprite->Object()->GetComponent<TouchArea>()->SetBox({}, {room, static_cast<float>(lines->Height())});
    sprite->Object()->SetLocalPosition(
        isWide ? btnNormalPos[2] + Vector3{room * (static_cast<float>(i) - 1), 0, 0} : btnNormalPos[i]);
  }
}

// With four levels unlocked and two learned, buttons 1 to 4 show and 1 and 2 look used. Button 3
// needs exps for one more level, button 4 for two.
void SkillUnit::_UpdateButton() {
  const int shown = std::min<int>(unitData.skill->unlockCount(), MostLevels);
  const int learning = unitData.skill->learningCount();
  for (int level = 1; const Ref<Button>& button : btnOn) {
    button->Object()->SetActive(level <= shown);
    SpriteOf(button)->SetSprite(level <= learning ? "C12_SKILL_USED" : "C12_SKILL_GET");
    // Learned levels stay enabled whatever the exps, so that they can be taken back.
    button->SetEnabled(level <= learning || unitData.skill->IsAbleToLearn(level - learning));
    // The level is counted up here, in the comparison, so it advances on the passes that are
    // skipped too.
    if (level++ != shown) continue;
    newGo->SetActive(unitData.newLevel);
    newGo->SetLocalPosition(button->Object()->LocalPosition() + NewMarkShift);
  }
}

// ---- Touch

void SkillUnit::_OnHold(Thing button) {
  // A held object that is not among the level buttons is the skill plate, which asks for the
  // skill's current state instead of one level.
  const auto found = std::ranges::find(btnOn, button->GetComponent<Button>());
  if (found == btnOn.end())
    main->SkillPopupOpen(*this);
  else
    main->SkillPopupOpen(*this, static_cast<int>(found - btnOn.begin()) + 1);
}

// With three levels learned, pressing 3 goes back to 2, pressing 1 goes back to 1, and pressing 5
// learns 4 and 5. Levels change one at a time, so learning stops at the last one that the exps
// allow.
void SkillUnit::PressLearn(int level) {
  const auto [data, skill, isNew] = unitData;
  const int before = skill->learningCount(), goal = level == before ? level - 1 : level;
  SoundManager::GetInstance()->PlaySoundEffect(goal > before ? SfxId::SE_0000 : SfxId::SE_0001);
  while (skill->learningCount() < goal && skill->IsAbleToLearn(1)) data->DoLearnPassiveSkill(*skill);
  while (skill->learningCount() > goal && skill->IsAbleToUnLearn()) data->DoUnLearnPassiveSkill(*skill);
  // Without a change, the view's OK and reset buttons stay as they were.
  if (skill->learningCount() == before) return;
  main->SetIsChanged(true);
  main->RefreshListPrefab(false, false);
}
