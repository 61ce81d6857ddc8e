/*
 * Lays out a board of 36 cells, opens those that are complete but not yet shown, and lets the
 * player pick cells. Init copies the layout's sample cell over the grid; Reset draws what has
 * already been shown, and _Reveal, started on entry and after a claim, animates the rest: cells
 * first, then lines, then the full board. The shown flags live in the shared board data, so a
 * later view of the same data does not repeat them. While _Reveal runs, _isAnimatingEnd is false
 * and taps are ignored.
 */
#include "screens/growth/popups/GrowthBingoView.h"

#include <numeric>

#include "app/view/ViewController.h"
#include "foundation/text/MParser.h"
#include "growth/events/GrowthBingoData.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

using engine::Routine;
using engine::Seconds;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(GrowthBingoView, BaseView)

namespace {

constexpr size_t Side = 6;
constexpr float Beat = 0.5f, Stagger = 0.1f;
// Indexed by the numeric value of an item's element, so the order has to follow that enum.
constexpr const char* Elements[] = {"WATER", "FIRE", "GRASS", "LIGHT", "DARK", "NONE"};

// Returns at once while the motions run on; callers wait with Seconds. Burst starts from the scale
// of 1.2 and the alpha reached here, so the light does not jump between the two.
void LightUp(const engine::Ref<engine::SceneObject>& light, float alpha, float delay) {
  light->SetActive(true);
  Motion::Scale(light, 1, 1.2f, Beat, {.delay = delay});
  Motion::Fade(light, 0, alpha, Beat, delay);
}

void Burst(const engine::Ref<engine::SceneObject>& light, float alpha) {
  Motion::Scale(light, 1.2f, 2, Beat);
  Motion::Fade(light, alpha, 0, Beat);
}

}  // namespace

void GrowthBingoView::Init() {
  isOpaqueFullscreen = false;
  _layout = ScreenLayout("UI_H03_GROWTH");
  _layout.Build(Object(), {"MAIN", "TOP", "BINGO"});
  btnExit = CV::SharedComponents::ShareGameObject(Object(), _layout.Rect("REF_EXIT"), "btnExit",
                                                  DialogButton::ButtonType::BottomOK, "LABEL_CLOSE", false);
  UIColorLayer::CreateBehind(Object());
  _CreateBingo();
}

void GrowthBingoView::_CreateBingo() {
  constexpr const char *Button = "BINGO_BTN_BG", *Light = "BINGO_IMG_LIGHT",
                       *Closed = "BINGO_BASIC_IMG_CLOSE", *Open = "BINGO_BASIC_IMG_OPEN",
                       *Element = "BINGO_BASIC_IMG_STAR";
  // The two reference layers give both distances in one vector. With a step of (100, 100), cell 8
  // is column 2 of row 1 and moves by (200, -100).
  const engine::Vector3 step = _layout.Place("BINGO_REF_X") - _layout.Place("BINGO_REF_Y");
  for (size_t i = 0; i < Side * Side; ++i) {
    const size_t column = i % Side, row = i / Side;
    auto copy = [&](const char* layer) {
      Thing part = _layout.Layer(layer)->Copy(_layout.Layer("BINGO"));
      part->SetLocalPosition(part->LocalPosition() + engine::Vector3{step.x * static_cast<float>(column),
                                                                     -step.y * static_cast<float>(row), 0});
      return part;
    };
    // OnClickButton reads the index back out of this name.
    copy(Button)->SetName("cell" + std::to_string(i));
    _cells.push_back({copy(Light), copy(Closed), copy(Open), copy(Element)});
  }
  for (const char* layer : {Button, Light, Closed, Open, Element}) engine::Destroy(_layout.Layer(layer));
}

void GrowthBingoView::Reset(const CV::ViewOptions& options) {
  _data = options.Get<std::shared_ptr<GrowthBingoData>>("Board");
  _onComplete = options.Get<Completed>("onComplete");
  _cellSelected.reset();
  btnExit->SetActive(!_onComplete);
  _ShowDetail({});
  _layout.Layer("BINGO")->SetActive(_data != nullptr);
  if (!_data) return;

  const auto elements = UIAtlasCache::LoadAtlas("UI_C05");
  for (size_t i = 0; const Cell& cell : _cells) {
    const auto& item = _data->bingoItemList.at(i++);
    // A cell that is complete but not yet shown is still drawn closed, so that _RevealCell has
    // something to fade.
    const bool isOpen = item.complete && item.shown;
    cell.light->SetActive(false);
    cell.closed->GetComponent<engine::Widget>()->SetAlpha(isOpen ? 0 : 1);
    cell.open->GetComponent<engine::Widget>()->SetAlpha(isOpen ? 1 : 0);
    cell.element->GetComponent<engine::SpriteWidget>()->Show(
        elements, std::string("FOOTER_ELEMENT_") + Elements[static_cast<size_t>(item.element)]);
  }
}

void GrowthBingoView::_ShowDetail(std::optional<size_t> cell) {
  _layout.Layer("MAIN")->SetActive(!cell);
  _layout.Layer("TOP")->SetActive(cell.has_value());
  if (!cell) return;
  const auto& item = _data->bingoItemList[*cell];
  _layout.Label("TOP_TXT_MISSIONNUMBER")->SetText(EnumName(item.element));
  _layout.Layer("TOP_CLAIMED_IMG_CLAIMED")->SetActive(item.complete);
}

void GrowthBingoView::OnClickButton(Thing button) {
  const std::string& name = button->Name();
  if (!_isAnimatingEnd) return;
  if (name == "btnExit") CV::ViewController::GetInstance()->PopView(this);
  if (!name.starts_with("cell")) return;
  const auto index = static_cast<size_t>(MParser::ToInt(name.substr(4)));
  // A second tap on the selected cell clears the selection, which brings the board's own panel
  // back.
  _cellSelected = _cellSelected == index ? std::nullopt : std::optional(index);
  if (_cellSelected) Claim(index);
  _ShowDetail(_cellSelected);
}

// Without its button it is shown by a story, which goes on by itself.
bool GrowthBingoView::OnBackButtonEvent() {
  if (btnExit->Active()) OnClickButton(btnExit);
  return true;
}

void GrowthBingoView::Claim(size_t index) {
  // The shown flag stays as it is: complete without shown is what _Reveal looks for.
  _data->bingoItemList.at(index).complete = true;
  DoCheckClaim();
}

// --- What is new ---

Routine GrowthBingoView::_Reveal() {
  _isAnimatingEnd = false;
  if (_data) {
    // The exchange runs only for a complete item and sets the flag before the animation, so no
    // cell is revealed twice.
    for (size_t i = 0; i < _cells.size(); ++i)
      if (auto& item = _data->bingoItemList[i]; item.complete && !std::exchange(item.shown, true))
        co_await _RevealCell(i);
    for (auto& line : _data->bingoLineList)
      if (line.complete && !std::exchange(line.isShown, true)) co_await _Celebrate(line.numberList, 2 * Beat);
    if (_data->complete && !std::exchange(_data->isShown, true)) {
      std::vector<int32_t> all(_cells.size());
      std::iota(all.begin(), all.end(), 0);
      // The last of 36 lights starts after 3.5 s and needs 0.5 s; the wait of 0.5 + 3.6 = 4.1 s
      // covers it. In a line of six the last light is done after 1 s, which is the two beats given
      // above.
      co_await _Celebrate(all, Beat + Stagger * static_cast<double>(all.size()));
    }
  }
  _isAnimatingEnd = true;
  _onComplete(Growth::Gains());
}

// Everything fits into two beats: the light swells in the first and bursts in the second, while
// the closed and open images cross-fade over both.
Routine GrowthBingoView::_RevealCell(size_t index) {
  const Cell& cell = _cells[index];
  _ShowDetail(index);
  Thing stamp = _layout.Layer("TOP_CLAIMED_IMG_CLAIMED");
  Motion::Scale(stamp, 1.5f, 1, Beat, {.ease = engine::Ease::InBack});
  Motion::Fade(stamp, 0, 1, Beat);
  Motion::Fade(cell.closed, 1, 0, 2 * Beat);
  Motion::Fade(cell.open, 0, 1, 2 * Beat);
  LightUp(cell.light, 1, 0);
  co_await Seconds(Beat);
  Burst(cell.light, 1);
  co_await Seconds(Beat);
}

Routine GrowthBingoView::_Celebrate(std::vector<int32_t> cells, double seconds) {
  constexpr float Alpha = 0.8f;
  for (float place = 0; int32_t cell : cells)
    LightUp(_cells[static_cast<size_t>(cell)].light, Alpha, Stagger * place++);
  co_await Seconds(seconds);
  for (int32_t cell : cells) Burst(_cells[static_cast<size_t>(cell)].light, Alpha);
  co_await Seconds(Beat);
}
