/*
 * Lets the player change the filter or the order of a card grid in a popup. Reset copies the
 * grid's two values into fields, taps change these copies, and OK hands both to the callback
 * before the popup closes. Cancel, the cross and the back button close it without a report. Init
 * has to run before Reset, which places, scales and lights what Init has built. The filter keeps
 * one bit mask in which each section owns a group of bits, while the order is a number whose
 * parity tells the direction.
 */
#include "screens/inventory/grids/InventoryPopups.h"

#include "app/view/ViewController.h"
#include "data/cards/Card.h"
#include "data/game/GameConst.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using Game::Order;
using Motion = CV::TransitionShortcutExtensions;
using FilterButton = HeroInventoryFilterViewButton;
namespace Filter = Game::Filter;

DESCRIBE(InventoryPopup, BaseView)
DESCRIBE(HeroInventoryFilterViewButton, engine::Component)
DESCRIBE(HeroInventoryFilterView, InventoryPopup)
DESCRIBE(HeroInventorySortView, InventoryPopup)

namespace {

// Used for the motion and for the wait beside it, so that a transition doesn't end before its
// motion.
constexpr float PopSeconds = 0.3f;

struct Section {
  const char *board, *caption, *buttonName;
  std::vector<std::pair<std::string, uint64_t>> values;  // the ends of their layers' names, and their bits
  uint64_t otherBits = 0;                                // of the group, without a button
};

// The order of the sections matters: it is that of the columns in HasSection, and _SetupList
// measures its step between the first two.
const std::vector<Section>& Sections() {
  static const std::vector<Section> sections = {
      {"ATTRIBUTE_BG",
       "ATTRIBUTE@TXT",
       "BTN_Element_",
       {{"FIRE", Filter::Fire},
        {"WATER", Filter::Water},
        {"GRASS", Filter::Grass},
        {"LIGHT", Filter::Light},
        {"DARK", Filter::Dark}}},
      {"REARITI_BG",
       "REARITI@TXT",
       "BTN_Rare_",
       {{"UR", Filter::UR}, {"SR", Filter::SR}, {"R", Filter::R}, {"N", Filter::N}}},
      {"GENDER03_BG",
       "GENDER02@TXT",
       "BTN_Gender_",
       {{"MAN", Filter::Male}, {"WOMAN", Filter::Female}, {"GENDER", Filter::Undefine}}},
      {"OTHERS_BG", "OTHERS@TXT", "BTN_individual_", {{"DATING", Filter::CanDate}}, Filter::CannotDate},
  };
  return sections;
}

// Which of them each type of list has.
constexpr bool HasSection[][4] = {{true, false, true, false},
                                  {true, true, true, false},
                                  {false, true, true, true},
                                  {true, true, true, false}};

// A key ends the names of two layers, the button "BTN_LV" and the highlight "SELECT_LV@PRESSED".
// Only descending orders stand here, since a tap adds the direction.
constexpr std::pair<const char*, Order> SortKeys[] = {{"ORDER", Order::CreateTimeDesending},
                                                      {"ATTRIBUTE", Order::ElementDesending},
                                                      {"REARITI", Order::RareDesending},
                                                      {"LV", Order::LevelDesending},
                                                      {"SKILL", Order::SkillLevelDesending},
                                                      {"LIMIT", Order::LimitStepDesending},
                                                      {"HP", Order::HpDesending},
                                                      {"ATK", Order::AtkDesending},
                                                      {"SPE", Order::SpdDesending}};

std::string HighlightOf(const std::string& value) {
  return "SELECT_" + value + "@PRESSED";
}

}  // namespace

// ---- Both popups

void InventoryPopup::OnLoad() {
  isOpaqueFullscreen = false;
  explicitRenderQueue = ConstValue::loginBonuesSortORder;
}

// Needs `_layout` to be chosen already. The bottom buttons get a group of their own, so that the
// filter can move them up together when sections are left out.
void InventoryPopup::_PSDLoading() {
  _popup = ScreenParts::AddGroup("POPUP", Object());
  _layout.Build(_popup);
  _bottomGo = ScreenParts::AddGroup("BottomGo", _popup);
  _layout.Move("BTN_CLOSE", _popup, "BTN_CLOSE");
  using Type = DialogButton::ButtonType;
  ScreenParts::AddButton(*this, _bottomGo, _layout.Rect("POPUP_REF_OK"), "BTN_Confirm", Type::BottomOK,
                         "LABEL_OK");
  ScreenParts::AddButton(*this, _bottomGo, _layout.Rect("POPUP_REF_CANCEL"), "BTN_Cancel", Type::BottomCancel,
                         "LABEL_CANCEL");
  ScreenParts::AddShade(*this);
}

void InventoryPopup::Reset(const CV::ViewOptions& options) {
  _currentFilterMethod = options.Get("Filter", Filter::All);
  _currentSortingMethod = options.Get<Order>("Sorting");
  // Flat at first, so that the popup isn't seen at full size before its transition starts.
  _popup->SetLocalScale({0, 0, 1});
}

Routine InventoryPopup::OnTransitionIn() {
  Motion::PopupStyleTransitionIn(_popup, PopSeconds, false);
  co_await engine::Seconds(PopSeconds);
}

Routine InventoryPopup::OnTransitionOut() {
  Motion::PopupStyleTransitionOut(_popup, PopSeconds, false);
  co_await engine::Seconds(PopSeconds);
}

void InventoryPopup::_Report() const {
  // Both values go out, also the one that this popup can't change; the grid gets that one back as
  // it came.
  viewOptions().Get<Chosen>("CallBack")(_currentFilterMethod, _currentSortingMethod);
}

bool InventoryPopup::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

void InventoryPopup::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  // OK reports first and then closes in the same way as the other two buttons.
  if (name == "BTN_Confirm") _Report();
  if (name == "BTN_Confirm" || name == "BTN_Cancel" || name == "BTN_CLOSE") OnBackButtonEvent();
}

// ---- The filter

uint64_t FilterButton::Pressed(uint64_t mask) const {
  // A full group counts as nothing chosen, so the first tap starts from 0. With the group 111, a
  // tap on 001 gives 001, then one on 010 gives 011, and one on 100 gives 111, which is unmarked
  // again. A second tap on the only chosen bit gives 0, which the next line turns back into 111,
  // so a tap leaves no group empty. Bits of other groups stay as they are.
  uint64_t chosen = ((mask & group) == group ? 0 : mask & group) ^ filter;
  return (mask & ~group) | (chosen == 0 ? group : chosen);
}

void HeroInventoryFilterView::Init() {
  _layout = ScreenLayout("UI_F05");
  _PSDLoading();
  // _SetupList shortens the frame. Held at its top, it gives way at the lower edge, where the
  // sections have moved up.
  _layout["POPUP_BG"]->uiSprite->SetPivot(engine::Pivot::Top);
  _layout.Move("BTN_SMALLYELLOW", _bottomGo, "BTN_RESET");
  for (const Section& section : Sections()) {
    Ref<SceneObject> board = _layout.Layer(section.board);
    _layout.Move(section.caption, board);
    // Bits without a button belong to the group too. If CannotDate were missing, the group of
    // DATING would be full with its one button chosen, so the button would never be marked and
    // CannotDate would stay in the mask.
    uint64_t group = section.otherBits;
    for (const auto& [value, bit] : section.values) group |= bit;
    // The index starts anew in each section, so R becomes "BTN_Rare_2".
    for (int index = 0; const auto& [value, bit] : section.values) {
      Ref<FilterButton> button = _buttons.emplace_back(
          _layout.Move("BTN_" + value, board, section.buttonName + std::to_string(index++))
              ->AddComponent<FilterButton>());
      button->filter = bit;
      button->group = group;
      button->FilterSprite = _layout.Move(HighlightOf(value), board);
    }
  }
}

void HeroInventoryFilterView::Reset(const CV::ViewOptions& options) {
  InventoryPopup::Reset(options);
  _SetupList(options.Get<ListType>("ListType"));
  _RefreshButton();
}

// The sections move up into the places of those that are left out, and the frame shrinks around its middle.
void HeroInventoryFilterView::_SetupList(ListType type) {
  // Sections are taken to stand one equal step apart. `saved` is the height won so far by those
  // left out.
  float step = _layout.Place(Sections()[0].board).y - _layout.Place(Sections()[1].board).y, saved = 0;
  for (size_t i = 0; i < Sections().size(); ++i) {
    // The type picks the row; a number past the last row wraps round to the first.
    bool isShown = HasSection[static_cast<size_t>(type) % std::size(HasSection)][i];
    Ref<SceneObject> board = _layout.Layer(Sections()[i].board);
    board->SetActive(isShown);
    board->SetLocalPosition(_layout.Place(Sections()[i].board) + engine::Vector3{0, saved, 0});
    // Added after the section is placed, so only later ones move. With {true, false, true, false}
    // the third rises by one step and `saved` ends at two: the frame loses two steps, the bottom
    // buttons rise by two, and the whole popup sinks by one to stay centred.
    if (!isShown) saved += step;
  }
  _layout["POPUP_BG"]->uiSprite->SetHeight(static_cast<int>(_layout.Rect("POPUP_BG").height() - saved));
  _bottomGo->SetLocalPosition({0, saved, 0});
  _popup->SetLocalPosition({0, -saved / 2, 0});
}

void HeroInventoryFilterView::_RefreshButton() {
  for (const Ref<FilterButton>& button : _buttons) button->Show(_currentFilterMethod);
}

void HeroInventoryFilterView::OnClickButton(Ref<SceneObject> button) {
  if (Ref<FilterButton> value = button->GetComponent<FilterButton>()) {
    _currentFilterMethod = value->Pressed(_currentFilterMethod);
  } else if (button->Name() == "BTN_RESET") {
    // This reaches the grid at once while the popup stays open, so Cancel doesn't bring the old
    // filter back.
    _currentFilterMethod = Filter::All;
    _Report();
  }
  _RefreshButton();
  InventoryPopup::OnClickButton(button);
}

// ---- The order

void HeroInventorySortView::Init() {
  _layout = ScreenLayout("UI_F06");
  _layout.Drop({"CONTENT"});
  _PSDLoading();
}

void HeroInventorySortView::Reset(const CV::ViewOptions& options) {
  InventoryPopup::Reset(options);
  // Even numbers are descending and odd ones ascending; from COUNT on a value counts as ascending
  // whatever its parity. The direction is kept here because a tap replaces the order itself.
  _isAscending =
      static_cast<int32_t>(_currentSortingMethod) % 2 != 0 || _currentSortingMethod >= Order::COUNT;
  _Highlight("");
}

void HeroInventorySortView::_Highlight(std::string_view key) {
  // Keys differ, so at most one highlight is lit.
  for (const auto& [other, order] : SortKeys) _layout.Layer(HighlightOf(other))->SetActive(other == key);
}

void HeroInventorySortView::OnClickButton(Ref<SceneObject> button) {
  for (const auto& [key, descending] : SortKeys) {
    if (button != _layout.Layer(std::string("BTN_") + key)) continue;
    // The bool adds 0 or 1: the number after LevelDesending is the same key ascending.
    _currentSortingMethod = Order(static_cast<int32_t>(descending) + _isAscending);
    _Highlight(key);
  }
  InventoryPopup::OnClickButton(button);
}
