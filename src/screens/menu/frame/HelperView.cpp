/*
 * Builds and moves the guide girl in two forms. HelperView is driven by a host: Init notes where
 * the layout puts her and her two bubbles, Reset makes them transparent, and TransitionIn or
 * TransitionOut kills the tweens kept in _tweens before starting new ones. HelperBlueView has
 * coroutine transitions of its own: OnEnter must pick the local or the downloaded girl before
 * _TransitionIn shows and moves her. In both, the target places are stored apart from the objects,
 * so a caller can change them before she comes in.
 */
#include "screens/menu/frame/HelperView.h"

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/game/GameConst.h"
#include "engine/widgets/PictureWidget.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"

using engine::Ease;
using engine::Ref;
using engine::Routine;
using engine::Tween;
using engine::Vector3;
using engine::Widget;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(HelperView, BaseView)
DESCRIBE(HelperBlueView, BaseView)

namespace {

// Same order as HelperType, since SetGirl compares the index with the enum value: SHOP is 3, and
// the fourth icon is HELP_INFO_GIRL_SHOP.
constexpr const char* Outfits[] = {"BASIC", "TUTOR", "HERO", "SHOP", "GROWTH"};
constexpr float HubWay = 100, CalendarWay = 64, CalendarSeconds = 0.5f;

}  // namespace

// ---- In the hubs

void HelperView::OnLoad() {
  autoCreateCollider = isOpaqueFullscreen = false;
  explicitRenderQueue = ConstValue::HelperSortOrder;
}

void HelperView::Init() {
  backgroundType = Background::BG01;
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup("HelperView");
  layout->ParseWidgetType();
  layout->AddIsGOFolderName({"HELP_INFO", "HELP_INFO_GIRL", "HELP_INFO_DIALOG1", "HELP_INFO_DIALOG2"});
  PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*layout, Object());

  for (size_t i = 0; i < _girlIcon.size(); ++i)
    _girlIcon[i] = widgets.Item(std::string("HelperView/HELP_INFO_GIRL_") + Outfits[i])->Object();
  SetGirl(BASIC);

  Ref<PsdUIWidget> box = widgets.Item("HelperView/HELP_INFO_DIALOG1_BOX");
  for (size_t i = 0; i < _bubbles.size(); ++i) {
    const std::string name = "HELP_INFO_DIALOG" + std::to_string(i + 1);
    Part object = widgets.Item(name)->Object();
    object->AddComponent<Widget>();
    const Vector3 place = object->LocalPosition();
    // The last field is where the bubble starts its entry, measured by the first box for both.
    // With a box of 300 by 100, the first starts at an offset of (30, -10) from its place and the
    // second at (30, 10).
    _bubbles[i] = {object, widgets.Item("HelperView/" + name + "_TXT")->uiLabel, place,
                   place + Vector3{box->width() / 10, box->height() / (i == 0 ? -10.f : 10.f), 0}};
  }
  _helperTf = widgets.Item("HELP_INFO")->Object();
  _helperTf->AddComponent<Widget>();
  _place = _helperTf->LocalPosition();
}

void HelperView::Reset(const CV::ViewOptions&) {
  _StopMoving();
  _panelPos = _place;
  SetType(1);
  for (const Part& part : {_helperTf, _bubbles[0].object, _bubbles[1].object})
    part->GetComponent<Widget>()->SetAlpha(0);
}

void HelperView::SetUp(HelperType helper, const std::string& msg, int dialogType) {
  SetGirl(helper);
  SetDialog(msg);
  SetType(dialogType);
}

void HelperView::SetGirl(HelperType type) {
  for (size_t i = 0; i < _girlIcon.size(); ++i) _girlIcon[i]->SetActive(i == static_cast<size_t>(type));
}

void HelperView::SetType(int type) {
  // Another number leaves the present bubble as it is.
  if (type != 1 && type != 2) return;
  _bubbles[0].object->SetActive(type == 1);
  _bubbles[1].object->SetActive(type == 2);
}

void HelperView::SetDialog(const std::string& msg) {
  for (const Bubble& bubble : _bubbles) bubble.label->SetText("[000000]" + msg + "[-]");
}

// The mark is a child of the bubble and moves with it. Its endless tween isn't in _tweens, so
// _StopMoving leaves it bobbing between its starting height and 6 units less. Each call creates
// another mark.
void HelperView::AddTapMark() {
  const Bubble& bubble = _bubbles[0];
  const Ref<Widget> box = bubble.object->GetComponentBelow<engine::SpriteWidget>(true);
  const Vector3 corner = bubble.object->LocalPoint(box->WorldCorners()[3]) + Vector3{-84, 12, 0};
  auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_Y01");
  auto mark = CV::ShortcutExtensions::CreateSprite(bubble.object, atlas, "IMG_NEXT", corner);
  mark->SetDepth(bubble.label->Depth());
  Tween::MoveY(mark->Object(), corner.y - 6, 0.4)->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
}

// Changes the target and the object together, so IsTransitionRunning sees no difference in y. Her
// slides change only x, so one in progress goes on.
void HelperView::SetYPosition(float y) {
  _panelPos = {_panelPos.x, y, 0};
  _helperTf->SetLocalPosition({_helperTf->LocalPosition().x, y, 0});
}

// Judged by her position alone: 100 units off at the start of TransitionIn, 0 at its end, 100
// again after TransitionOut. So it stays true while she is away, and turns false before the bubble
// has arrived.
bool HelperView::IsTransitionRunning() const {
  constexpr float Near = 1e-3f;
  const Vector3 away = _helperTf->LocalPosition() - _panelPos;
  return std::abs(away.x) > Near || std::abs(away.y) > Near;
}

void HelperView::_StopMoving() {
  for (const Ref<Tween>& tween : std::exchange(_tweens, {}))
    if (tween) tween->Kill();
}

// For a duration of 0.4 she arrives at 0.4 s; the bubble starts then, is opaque at 0.6 s and in
// place at 0.8 s. Both bubbles are animated, so SetType can still swap them on the way.
void HelperView::TransitionIn(float duration) {
  _StopMoving();
  _helperTf->GetComponent<Widget>()->SetAlpha(0);
  _helperTf->SetLocalPosition(_panelPos + Vector3{HubWay, 0, 0});
  _tweens.push_back(Tween::MoveX(_helperTf, _panelPos.x, duration));
  _tweens.push_back(Motion::Fade(_helperTf, 0, 1, duration));
  for (const Bubble& bubble : _bubbles) {
    bubble.object->GetComponent<Widget>()->SetAlpha(0);
    bubble.object->SetLocalPosition(bubble.comesFrom);
    _tweens.push_back(Motion::Fade(bubble.object, 0, 1, duration / 2, duration));
    _tweens.push_back(
        Tween::Move(bubble.object, bubble.place, duration)->SetDelay(duration)->SetEase(Ease::OutCubic));
  }
}

void HelperView::TransitionOut(float duration) {
  _StopMoving();
  for (const Part& part : {_helperTf, _bubbles[0].object, _bubbles[1].object}) {
    const float way = part == _helperTf ? HubWay : -HubWay;
    _tweens.push_back(Motion::Fade(part, 1, 0, duration));
    _tweens.push_back(Tween::MoveX(part, way, duration)->SetRelative()->SetEase(Ease::InCubic));
  }
}

// ---- Over the calendars

void HelperBlueView::OnLoad() {
  constexpr int BetweenCalendarAndReward = 3600;
  autoCreateCollider = isOpaqueFullscreen = false;
  explicitRenderQueue = BetweenCalendarAndReward;
  cachePriority = CV::ViewCachePriority::DontCache;
}

void HelperBlueView::Init() {
  ScreenLayout layout("UI_A11");
  layout.Drop({"DAY", "PANEL"});
  layout.Build(Object());
  _girlLocal = layout.Layer("GIRL_IMG_GIRL");
  _girlPos = _girlLocal->LocalPosition();
  _dialog = layout.Layer("GIRL_IMG_BACK");
  _dialogPos = _dialog->LocalPosition();
  _dialogLbl = layout.Label("GIRL_TXT_MESSAGE");
  // Under the dialog object the text is hidden and scaled together with it.
  layout.Move("GIRL_TXT_MESSAGE", _dialog);

  _girlDownload = PsdUITools::CreateUIGameObject("Picture");
  _girlDownload->SetParent(Object(), engine::SceneObject::Keep::Local);
  _girlDownload->AddComponent<engine::PictureWidget>()->SetDepth(layout["GIRL_IMG_GIRL"]->uiSprite->Depth());
}

void HelperBlueView::Reset(const CV::ViewOptions&) {
  for (const auto& part : {_girlLocal, _girlDownload, _dialog}) part->SetActive(false);
}

// Without a texture the girl chosen so far stays. The size loses its fraction: 300.7 becomes 300.
// The position set here holds only until _TransitionIn, which takes her to _girlPos.
void HelperBlueView::setGirlPic(const std::shared_ptr<engine::Texture>& texture, const PsdUIRectInfo& place) {
  if (!texture) return;
  auto picture = _girlDownload->GetComponent<engine::PictureWidget>();
  picture->SetTexture(texture);
  picture->SetSize(static_cast<int>(place.width()), static_cast<int>(place.height()));
  _girlDownload->SetLocalPosition(place.GetPos(0));
  _girlLocal->SetActive(false);
  _girl = _girlDownload;
}

void HelperBlueView::SetDialog(const std::string& msg) {
  _dialogLbl->SetText(msg);
}

void HelperBlueView::OnEnter() {
  _girl = _useDownloadGirl ? _girlDownload : _girlLocal;
}

Routine HelperBlueView::OnTransitionIn() {
  CV::ViewController::GetInstance()->BringViewForward(this);
  co_await BaseView::OnTransitionIn();
  co_await _TransitionIn();
}

Routine HelperBlueView::OnTransitionOut() {
  co_await _TransitionOut();
  co_await BaseView::OnTransitionOut();
}

Routine HelperBlueView::_TransitionIn() {
  _girl->SetActive(true);
  Motion::Fade(_girl, 0, 1, CalendarSeconds);
  Motion::Move(_girl, _girlPos + Vector3{CalendarWay, 0, 0}, _girlPos, CalendarSeconds);
  // The tweens run by themselves, so this wait lets her arrive before the dialog appears. The
  // dialog's own scaling isn't waited for: the routine ends a frame after starting it.
  co_await engine::Seconds(CalendarSeconds);
  _dialog->SetActive(true);
  _dialog->SetLocalPosition(_dialogPos);
  CV::TS_Transistion::ScaleIn(_dialog, CalendarSeconds);
  co_await engine::NextFrame();
}

Routine HelperBlueView::_TransitionOut() {
  Motion::Fade(_girl, 1, 0, CalendarSeconds);
  Tween::MoveX(_girl, CalendarWay, CalendarSeconds)->SetRelative();
  CV::TS_Transistion::ScaleOut(_dialog, CalendarSeconds);
  // The movements last as long as this wait, so the base transition begins after she has gone.
  co_await engine::Seconds(CalendarSeconds);
}
