/*
 * Puts together the frame, buttons, grids, pages and dialogs that a menu screen needs, and slides
 * the screen's groups in and out. The functions of the namespace keep no state: each takes a view,
 * a parent or a layout rectangle, sets up objects under it and, where there is something to hold
 * on to, returns it. The groups do keep their objects, so Make has to run before Hide, In or Out.
 * The two routines start their tweens together and then wait for as long as those take, so a
 * caller that awaits them goes on when the screen has come to rest.
 */
#include "ui/ScreenParts.h"

#include "app/sound/SoundManager.h"
#include "app/view/BaseView.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetTree.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIconManager.h"
#include "ui/list/SimpleGridPrefab.h"

using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Widget;
using Motion = CV::TransitionShortcutExtensions;

namespace {

constexpr float SlideSeconds = 0.3f, SlideWay = 100;

// Shared by AddGrid and PlaceGrid, so that a grid keeps the same 10 extra units of width when it
// is moved to another area: 600.7 becomes 610.
int GridWidth(const PsdUIRectInfo& area) {
  return static_cast<int>(area.width()) + 10;
}

}  // namespace

namespace ScreenParts {

void UseMenuFrame(BaseView& view) {
  view.headerComponent = view.footerComponent = view.titleBarComponent = CV::ViewComponentState::Top;
  view.bannerComponent = CV::ViewComponentState::Hide;
  view.backgroundType = Background::BG01;
}

Object AddGroup(const std::string& name, Object parent) {
  Object group = PsdUITools::CreateUIGameObject(name);
  group->SetParent(parent, SceneObject::Keep::Local);
  // ScreenGroups fetches this widget without a check in order to fade the group.
  group->AddComponent<Widget>();
  return group;
}

Ref<engine::Button> AddButton(BaseView& view, Object parent, const PsdUIRectInfo& place,
                              const std::string& name, DialogButton::ButtonType type,
                              const std::string& label) {
  // Asked before the button exists, since its own widgets would otherwise count towards the next
  // depth. It then replaces the depth that the layer gave: the button gets this one and its label
  // the next.
  int depth = engine::WidgetTree::NextDepth(*view.Object());
  Object object = CV::SharedComponents::ShareGameObject(parent, place, name, type, label, true);
  object->GetComponent<Widget>()->SetDepth(depth);
  object->GetComponentBelow<engine::Label>()->SetDepth(depth + 1);
  Ref<engine::Button> button = object->GetComponent<engine::Button>();
  // The list is emptied first, so that a click reaches the view's OnClickButton and nothing that
  // was added earlier.
  button->onClick.Clear();
  button->onClick.Add({&view, &BaseView::OnClickButton});
  return button;
}

Ref<SimpleGridPrefab> AddGrid(BaseView& view, Object parent, const ScreenLayout& layout,
                              Ref<SimpleGridItem> cell, int extraRowGap) {
  const PsdUIRectInfo &area = layout.Rect("REF_SCROLLVIEW"), &card = layout.Rect("REF_CARD");
  // The gaps between cells are measured from neighbouring cards. Y grows upwards, so a card whose
  // bottom is at 100 above one whose top is at 88 gives a row gap of 12, to which extraRowGap is
  // added.
  int across = static_cast<int>(layout.Rect("REF_CARD_RIGHT").left() - card.right());
  int down = static_cast<int>(card.bottom() - layout.Rect("REF_CARD_BOT").top());
  auto grid = SimpleGridPrefab::CreatePrefab(static_cast<int>(area.height()), GridWidth(area), cell,
                                             SimpleListPrefab::Values(), &view, across, down + extraRowGap);
  // The grid has been made from the cell by now, so the cell's object can go. The caller must not
  // use it afterwards.
  engine::Destroy(cell->Object());
  grid->Object()->SetParent(parent, SceneObject::Keep::Local);
  grid->Object()->SetLocalPosition(area.GetPos(0));
  return grid;
}

void PlaceGrid(SimpleGridPrefab& grid, const PsdUIRectInfo& area) {
  grid.Object()->SetLocalPosition(area.GetPos(0));
  grid.UpdateListSize(GridWidth(area), static_cast<int>(area.height()));
}

Object AddSwipeArea(Object panel, const PsdUIRectInfo& area, engine::Action<bool> onSwipe) {
  // One centre and size serve both the clipping of the panel and the touch box, which belongs to a
  // sibling of the panel and not to a child.
  engine::Vector2 center{area.x, area.y}, size{area.width(), area.height()};
  panel->AddComponent<engine::Panel>()->SetClipping(engine::ClipArea{.center = center, .size = size});
  Object swipe = AddGroup("TeamSwipe", panel->Parent());
  swipe->AddComponent<engine::TouchArea>()->SetBox(center, size);
  swipe->AddComponent<UIEventTriggerExtra>()->onSwipe.Add(std::move(onSwipe));
  return swipe;
}

void SlidePages(Object leaving, Object coming, int step, engine::Action<> onArrived) {
  constexpr float Seconds = 0.5f;
  // For a step of 1 this is 640: the coming page starts at 640 and moves to 0, while the leaving
  // one moves to −640. A step of −1 mirrors both.
  const auto way = static_cast<float>(step * CV::ShortcutExtensions::GAME_WIDTH);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  coming->SetActive(true);
  coming->SetLocalPosition({way, 0, 0});
  // Hidden only at the end of the move, as it has to stay visible while it slides out.
  Tween::MoveX(leaving, -way, Seconds)->OnComplete([leaving] { leaving->SetActive(false); });
  Tween::MoveX(coming, 0, Seconds)->OnComplete(std::move(onArrived));
}

// Size and depth are read from the place once, so later changes to it do not reach the icon. The
// size follows the width alone.
Ref<CardIcon> BorrowIconOn(Widget& place) {
  Ref<CardIcon> icon = CardIconManager::GetInstance()->Get();
  icon->Object()->SetParent(place.Object(), SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition({});
  icon->SetIconSize(static_cast<float>(place.Width()));
  icon->SetDepth(place.Depth() + 1);
  return icon;
}

Ref<UIColorLayer> AddShade(BaseView& view) {
  return UIColorLayer::CreateBehind(view.Object());
}

void Ask(const std::string& title, const std::string& question, const engine::Action<>& onOk) {
  auto info = DialogInfo::Make();
  info->title = title;
  auto text = DialogLabel::Make(question);
  // Switched off because the words may come from a player.
  text->marks = false;
  info->AddLine({text->SetAlignment(DialogItem::Alignment::Center)});
  // Cancel gets no callback, so onOk is tied to the OK button alone.
  info->AddBottomButton(DialogButton::ButtonType::BottomCancel);
  info->AddBottomButton(DialogButton::ButtonType::BottomOK, DialogItem::Callback(onOk));
  DialogController::Show(info);
}

void ShowRefusal(std::shared_ptr<Common::Message> message) {
  DialogController::APIError::ErrorDialog(message, nullptr, false);
}

}  // namespace ScreenParts

void ScreenGroups::Make(ScreenParts::Object screen) {
  top = ScreenParts::AddGroup("GroupTop", screen);
  mid = ScreenParts::AddGroup("GroupMid", screen);
  bot = ScreenParts::AddGroup("GroupBot", screen);
  // As a child of the middle group it slides and fades along with it, while its own alpha is left
  // for the screen to use.
  fadein = ScreenParts::AddGroup("GroupFadein", mid);
}

void ScreenGroups::Hide() const {
  for (const auto& group : {top, mid, bot}) group->GetComponent<Widget>()->SetAlpha(0);
}

// Each start value is set at once and the tweens lead away from it, so the groups can come in
// again after Out. The bottom group gets no move.
engine::Routine ScreenGroups::In() const {
  for (const auto& group : {top, mid}) {
    group->SetLocalPosition({SlideWay, 0, 0});
    Tween::MoveX(group, 0, SlideSeconds);
  }
  for (const auto& group : {top, mid, bot}) Motion::Fade(group, 0, 1, SlideSeconds)->SetEase(Ease::InCubic);
  // Waits by the clock and not for the tweens, so the three durations have to stay equal to this
  // one.
  co_await engine::Seconds(SlideSeconds);
}

// The move starts from where the groups stand, but the fade starts from an alpha of 1, whatever
// they had. They end transparent and still active.
engine::Routine ScreenGroups::Out() const {
  for (const auto& group : {top, mid}) Tween::MoveX(group, SlideWay, SlideSeconds);
  for (const auto& group : {top, mid, bot}) Motion::Fade(group, 1, 0, SlideSeconds)->SetEase(Ease::OutCubic);
  co_await engine::Seconds(SlideSeconds);
}
