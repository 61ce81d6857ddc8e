/*
 * Builds the layout, list and tabs of a ranking screen and moves its groups in, out and through
 * page changes. A derived screen calls _Build first, since _MakeList measures the layout, and sets
 * _groupMid before any turn or exit. _isAnimating is shared with derived screens, which ignore
 * buttons while it is set. Rows borrow reward icons, and the screen hands them back at the end of
 * its exit.
 */
#include "screens/adventure/rankings/RankingScreen.h"

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Vector3;
using Animate = CV::TransitionShortcutExtensions;

DESCRIBE(RankingRow, SimpleOptionItem, {"height", &RankingRow::height}, {"origin", &RankingRow::origin})
DESCRIBE(RankingScreen, BaseView)

// ---- A row

Vector3 RankingRow::_PlaceOf(const char* layer) const {
  // Layout places are relative to the whole screen, so the frame's place is taken off: a layer at
  // y 250 with its frame at 200 lies at 50 in the row.
  return Object()->GetComponentAbove<RankingScreen>()->layout().Place(layer) - origin;
}

void RankingRow::_ShowRewards(const std::vector<std::shared_ptr<Content>>& rewards,
                              const std::vector<Vector3>& places) {
  // Five rewards for three places give three icons. Icons from an earlier call are reused, and
  // those beyond the count are hidden but kept until ReturnIcons.
  const size_t count = std::min(rewards.size(), places.size());
  while (_icons.size() < count) {
    const Ref<RewardIcon> icon = _icons.emplace_back(RewardIconManager::GetInstance()->Get());
    icon->Object()->SetParent(Object(), SceneObject::Keep::Local);
    icon->SetDepth(100);
  }
  for (size_t i = 0; i < _icons.size(); ++i) {
    _icons[i]->Object()->SetActive(i < count);
    if (i >= count) continue;
    _icons[i]->Object()->SetLocalPosition(places[i]);
    _icons[i]->SetReward(rewards[i]);
  }
}

// Empties the list as it goes, so a second call cannot return the same icon twice.
void RankingRow::ReturnIcons() {
  for (const Ref<RewardIcon>& icon : std::exchange(_icons, {}))
    RewardIconManager::GetInstance()->Return(icon);
}

// ---- The layout

void RankingScreen::_Build(const char* titleKey, const std::string& layoutName,
                           const std::vector<std::string>& folders) {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  backgroundType = Background::BG01;
  titleBarOptions.title = Common::Locale::Get(titleKey);
  _layout.Build(layoutName, folders, Object());
  _layout.SetHeading(titleBarOptions.title);
}

Ref<SimpleListPrefab> RankingScreen::_MakeList(const Thing& parent, const char* area, Ref<RankingRow> pattern,
                                               const char* frame, const char* secondRow) {
  // Set before the list is created from the pattern, because rows need both values: GetItemHeight
  // returns the height and _PlaceOf subtracts the origin.
  pattern->origin = _layout.Place(frame);
  pattern->height = _layout.Rect(frame).height();
  AdventureLayout::CenterOn(pattern->Object(), pattern->origin);
  const PsdUIRectInfo& place = _layout.Rect(area);
  // The distance between two rows less the height of one: frames at y 300 and 180 with a height of
  // 110 leave a gap of 10.
  const auto gap = static_cast<int>(pattern->origin.y - _layout.Place(secondRow).y - pattern->height);
  const Ref<SimpleListPrefab> list =
      SimpleListPrefab::CreatePrefab(static_cast<int>(place.width()), static_cast<int>(place.height()),
                                     pattern, SimpleListPrefab::Values(), nullptr, true, gap);
  list->Object()->SetParent(parent, SceneObject::Keep::Local);
  list->Object()->SetLocalPosition(place.GetPos(0));
  engine::Destroy(pattern->Object());
  return list;
}

void RankingScreen::_MarkTab(const char* tab, bool isChosen) const {
  _layout.UseDialogSprite(tab, isChosen ? "PAGE2_ON" : "PAGE2_OFF");
  CV::ShortcutExtensions::AddOutline(_layout.Label(tab),
                                     CV::ShortcutExtensions::ToColor(isChosen ? "244c7b" : "666666"));
}

// ---- Coming and going

void RankingScreen::_SlideIn(const Thing& group, float seconds) {
  // `seconds` governs the slide alone; the fade keeps its fixed length.
  Animate::Move(group, {Aside, 0, 0}, {}, seconds);
  Animate::Fade(group, 0, 1, Seconds);
}

// `change` runs between the two halves, while the middle is transparent, so the swap of rows is
// not seen. A turn still under way is killed first, or two sequences would move the same group.
void RankingScreen::_TurnPage(engine::Action<> change) {
  if (_turn) _turn->Kill();
  _isAnimating = true;
  _turn = engine::Sequence::Make(this);
  _turn->Append(Tween::MoveX(_groupMid, Aside, Seconds))->Join(Animate::FadeTo(_groupMid, 0, Seconds));
  _turn->AppendCall(std::move(change));
  _turn->Append(Tween::MoveX(_groupMid, 0, Seconds))->Join(Animate::FadeTo(_groupMid, 1, Seconds));
  _turn->AppendCall({this, [this] { _isAnimating = false; }})->Play();
}

engine::Routine RankingScreen::OnTransitionOut() {
  if (_turn) _turn->Kill();
  // Not reset here, so buttons stay dead for the rest of the exit.
  _isAnimating = true;
  _layout.FadeHeading(1, 0);
  Tween::MoveX(_groupMid, Aside, Seconds);
  for (const Thing& group : {_groupMid, _groupFadein})
    if (group) Animate::FadeTo(group, 0, Seconds);
  // Lets the tweens started above finish before the base view leaves.
  co_await engine::Seconds(Seconds);
  co_await BaseView::OnTransitionOut();
  // Comes last, so that icons do not vanish from rows still in sight.
  _ReturnCardIcon();
}

void RankingScreen::_ReturnCardIcon() const {
  for (const Ref<RankingRow>& row : Object()->GetComponentsBelow<RankingRow>(true)) row->ReturnIcons();
}

void RankingScreen::_ShowMissing() {
  DialogController::Show("UI_D02_9", "UI_D02_10",
                         {this, [this](const std::string&) { OnBackButtonEvent(); }});
}

// Hands the event flag back to the map, and also serves as the way out of the dialog in
// _ShowMissing.
bool RankingScreen::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView("AdventureMapView", {{"IS_EVENT", _isEvent}});
  return true;
}
