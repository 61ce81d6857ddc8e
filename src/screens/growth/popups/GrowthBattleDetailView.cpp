/*
 * Shows a battle's conditions on a banner that slides in from the left, holds and slides out to
 * the right without any input. Init builds one unit and copies it for the second; Reset fills both
 * from the view's options and fits the background to one or two of them. OnTransitionIn then moves
 * the banner in and starts _Pass, which waits, moves it out and pops the view with the opener's
 * action.
 */
#include "screens/growth/popups/GrowthBattleDetailView.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/ShortcutExtensions.h"

using engine::Label;
using engine::Ref;
using DetailUnit = GrowthBattleDetailUnit;
using enum DetailUnit::ConditionType;

DESCRIBE(GrowthBattleDetailView, BaseView)
DESCRIBE(GrowthBattleDetailUnit, engine::Component, {"detailLBLTOP", &DetailUnit::detailLBLTOP},
         {"detailLBLBOT", &DetailUnit::detailLBLBOT}, {"icon", &DetailUnit::icon},
         {"aElement", &DetailUnit::aElement})

namespace {

constexpr float DetailSlideSeconds = 0.3f, HoldSeconds = 3, SlideWay = 2160;

struct Condition {
  DetailUnit::ConditionType type;
  const char *icon, *text;
  bool isCombo, hasElement;
};
constexpr Condition Conditions[] = {{allKill, "C11_ALL_KILL", "UI_C11_02", false, false},
                                    {survival, "C11_SURVIVAL", "UI_C11_03", false, false},
                                    {combo, "C11_COMBO", "UI_C11_04", true, false},
                                    {elementNum, "C11_ELEMENT", "UI_C11_05", false, true},
                                    {elementCombo, "C11_ELEMENTCOMBO", "UI_C11_06", true, true}};

}  // namespace

// A type that the table lacks, such as none, returns before anything is touched, so the unit keeps
// its old content; Reset hides the second unit in that case.
void DetailUnit::Show(ConditionType type, int32_t param) {
  const Condition* condition = std::ranges::find(Conditions, type, &Condition::type);
  if (condition == std::end(Conditions)) return;
  const std::string unit = condition->isCombo ? "Combo" : "", clear = "[00000000]";
  // Each label gets the whole sentence and hides its other half with a clear colour, so the number
  // falls into the gap between the words. The number closes the word colour and reopens it
  // afterwards: a combo of 5 replaces "@PARAMCombo" with "[-][FFFF00] 5Combo [-][00000000]" in the
  // bottom label.
  auto sentence = [&](const std::string& wordColor, const std::string& numberColor) {
    const std::string number = "[-]" + numberColor + " " + std::to_string(param) + unit + " [-]" + wordColor;
    return wordColor + Common::Locale::Get(condition->text, "@PARAM" + unit, number) + "[-]";
  };
  icon->SetSprite(condition->icon);
  detailLBLTOP->SetText(sentence("[000000]", clear));
  detailLBLBOT->SetText(sentence(clear, condition->isCombo ? "[FFFF00]" : "[FFFFFF]"));
  aElement->Object()->SetActive(condition->hasElement);
  // Measured after SetText, because the width follows the words. The label's pivot is its left
  // end, so a width of 300 and a sprite 40 wide give an offset of 320.
  const float behind = detailLBLTOP->LocalRect().width + aElement->LocalRect().width / 2;
  aElement->Object()->SetLocalPosition(detailLBLTOP->Object()->LocalPosition() +
                                       engine::Vector3{behind, 0, 0});
}

void GrowthBattleDetailView::Init() {
  isOpaqueFullscreen = false;
  _layout = ScreenLayout("UI_C11");
  _layout.Build(Object(), {"C11", "C11_UNIT"});
  _layout.Layer("C11")->SetName("Popup");
  // With the pivot at the top, the height that Reset sets moves only the lower edge.
  _layout["C11_BG"]->uiSprite->SetPivot(engine::Pivot::Top);
  CV::ShortcutExtensions::SetGradient(_layout.Label("C11_TXT_CONDITION"), {0, 1, 0, 1}, {0.35f, 0.95f, 1, 1});
  UIColorLayer::CreateBehind(Object());

  _unit1 = _layout.Layer("C11_UNIT")->AddComponent<DetailUnit>();
  _unit1->Object()->SetName("ConditionUnit1");
  _unit1->icon = _layout["C11_UNIT_ICON"]->uiSprite;
  _unit1->aElement = _layout["C11_UNIT_A_ELEMENT"]->uiSprite;
  Ref<Label> number = _unit1->detailLBLBOT = _layout.Label("C11_UNIT_TXT_DETAIL");
  number->SetPivot(engine::Pivot::Left);
  number->SetOverflow(Label::Overflow::Free);
  // Copied once the pivot and overflow are set, so that both labels start at the same point; the
  // copy lies one depth higher and drops the effect.
  Ref<Label> words = _unit1->detailLBLTOP = number->Object()->Copy(_unit1->Object())->GetComponent<Label>();
  words->SetEffect(engine::TextStyle::Effect::None);
  words->SetDepth(number->Depth() + 1);

  // The copy's fields are not set again, so the first unit must be complete here.
  _unit2 = _unit1->Object()->Copy(_layout.Layer("C11"))->GetComponent<DetailUnit>();
  _unit2->Object()->SetName("ConditionUnit2");
  _unit2->Object()->SetLocalPosition(_layout.Place("C11_REF_FRAME_2") - _layout.Place("C11_UNIT_FRAME"));
}

void GrowthBattleDetailView::Reset(const CV::ViewOptions& options) {
  const auto second = options.Get<DetailUnit::ConditionType>("Condition2");
  _unit1->Show(options.Get<DetailUnit::ConditionType>("Condition1"), options.Get<int32_t>("Param1"));
  _unit2->Show(second, options.Get<int32_t>("Param2"));
  _unit2->Object()->SetActive(second != none);
  _layout["C11_BG"]->uiSprite->SetHeight(
      static_cast<int>(_layout.Rect(second != none ? "C11_BG" : "C11_REF_BG_SMALL").height()));
}

engine::Routine GrowthBattleDetailView::OnTransitionIn() {
  co_await CV::TransitionShortcutExtensions::Move(_layout.Layer("C11"), {-SlideWay, 0, 0}, {},
                                                  DetailSlideSeconds);
  // Started on its own, so that the transition ends with the slide and not after the hold.
  StartRoutine(_Pass());
}

engine::Routine GrowthBattleDetailView::_Pass() {
  co_await engine::Seconds(HoldSeconds);
  co_await engine::Tween::MoveX(_layout.Layer("C11"), SlideWay, DetailSlideSeconds);
  CV::ViewController::GetInstance()->PopView(this, CV::ViewAction::AutoDestroy,
                                             viewOptions().Get<engine::Action<>>("EndAction"));
}
