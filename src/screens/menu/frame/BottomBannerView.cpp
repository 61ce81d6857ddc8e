/*
 * Runs a strip of banners that slide in one at a time, and a separate component that scrolls a
 * text. Init builds two pages, the arrows and the dots from a layout; Reset takes the URLs from
 * the login data and starts the downloads, which end in OnDownloadComplete. Swipes, clicks and the
 * timer in OnUpdate all meet in _TurnTo, which slides both pages until _OnTurned lets them change
 * roles. Show and Hide fade the strip and the dots together.
 */
#include "screens/menu/frame/BottomBannerView.h"

#include "app/resource/DownloadController.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/game/SettingLinks.h"
#include "data/player/UserProfile.h"
#include "engine/animation/Tween.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"

using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Vector3;

DESCRIBE(BottomBannerView, BaseView)
DESCRIBE(ScrollingMessage, engine::Component, {"speed", &ScrollingMessage::speed},
         {"stayDuration", &ScrollingMessage::stayDuration}, {"Pause", &ScrollingMessage::Pause},
         {"Play", &ScrollingMessage::Play})

namespace {

constexpr const char* BannerLayout = "UI_Z_TitleBanner";
constexpr float SecondsToNextTurn = 5, TurnSeconds = 0.5f;
constexpr int ArrowsInFront = 100;
constexpr float GapBetweenPages = 2;

// Gives an empty list before there is login data, and the view then stays without strip and dots.
std::vector<std::string> BannersOfLogin() {
  std::vector<std::string> urls;
  if (const auto& login = UserProfile::loginData())
    for (const auto& banner : login->bottomBanners) urls.push_back(banner->imageUrl);
  return urls;
}

void MoveX(const Ref<SceneObject>& object, float x) {
  object->SetLocalPosition({x, object->LocalPosition().y, 0});
}

}  // namespace

Ref<PsdUIWidget> BottomBannerView::_Layer(const char* name) const {
  return _widgets.Item(std::string(BannerLayout) + "/" + name);
}

// ---- building

void BottomBannerView::OnLoad() {
  BaseView::OnLoad();
  isOpaqueFullscreen = false;
  autoCreateCollider = false;
}

void BottomBannerView::Init() {
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup(BannerLayout);
  layout->RemoveUIInfosContains({"TITLE_BAR"});
  layout->AddIsGOFolderName({"BANNER_VIEW", "BANNER_VIEW_PANEL", "GROWTH", "GROWTH_PAGE"});
  layout->ParseWidgetType();
  // Only the x of the reference dot so far. _SetUpDots subtracts the x of the first dot, which
  // leaves the distance between two dots: 130 here and 100 there would make 30.
  _pagePadding = layout->GetUIInfo("GROWTH_PAGE_REF_PAGE")->x;
  _widgets = PsdUIBuilder::BuildAll(*layout, Object());
  CV::ShortcutExtensions::SetAllChildAtlas(
      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>(std::string("UI/") + BannerLayout));

  _Layer("BANNER_BG")->Object()->SetActive(false);
  // Frame, window and arrows are all hung below this object, so switching it on or off takes them
  // along. The dots have a group of their own.
  _strip = _widgets.Item("BANNER_VIEW")->Object();
  _strip->AddComponent<engine::Widget>();
  Ref<PsdUIWidget> frame = _Layer("BANNER_FRAME");
  frame->uiSprite->SetKind(engine::SpriteShape::Kind::Sliced);
  frame->Object()->SetParent(_strip);
  _SetUpPages();
  _SetUpArrows();
  _SetUpDots();
}

void BottomBannerView::_SetUpPages() {
  Ref<PsdUIWidget> banner = _Layer("BANNER_VIEW_PANEL_BANNER");
  Ref<engine::SpriteWidget> sprite = banner->uiSprite;
  Ref<SceneObject> window = _widgets.Item("BANNER_VIEW_PANEL")->Object();
  window->SetParent(_strip);
  Ref<engine::Panel> panel = window->AddComponent<engine::Panel>();
  panel->SetDepth(sprite->Depth());
  // Clips at the size that the banner has in the layout, so a sliding page is seen only inside
  // this window.
  panel->SetClipping(
      engine::ClipArea{.size = {static_cast<float>(sprite->Width()), static_cast<float>(sprite->Height())}});

  Ref<SceneObject> object = banner->Object();
  object->SetParent(window);
  // The layout's sprite only lends its size and depth. The picture widget on the same object draws
  // the downloaded texture in its place.
  sprite->SetEnabled(false);
  _page = {object, object->AddComponent<engine::PictureWidget>()};
  _page.picture->SetSize(sprite->Width(), sprite->Height());
  _page.picture->SetDepth(sprite->Depth());
  object->AddComponent<engine::TouchArea>();
  object->AddComponent<UIEventTriggerExtra>()->onSwipe.Add(
      {this, [this](bool left) {
         // A swipe to the left brings the next banner, one to the right the one before. Adding
         // count - 1 keeps the remainder from going below zero: with 4 banners, index 0 leads to
         // (0 + 3) % 4 = 3.
         int count = _Count();
         if (count > 0) _TurnTo((_index + (left ? 1 : count - 1)) % count, left, false);
       }});
  // Copied after the picture widget was added, because the copy has to bring its own along; it is
  // fetched below and not added.
  Ref<SceneObject> extra = object->Copy(window);
  extra->SetActive(false);
  _extraPage = {extra, extra->GetComponent<engine::PictureWidget>()};
}

// They are named after the way that the banners move: the right one brings the next banner from the right.
void BottomBannerView::_SetUpArrows() {
  for (auto [layer, name] : {std::pair("MP_ARROW_RIGHT_BTN_ARROW", "LEFT_BTN_ARROW"),
                             {"MP_ARROW_LEFT_BTN_ARROW", "RIGHT_BTN_ARROW"}}) {
    Ref<SceneObject> arrow = _Layer(layer)->Object();
    arrow->SetParent(_strip);
    // OnClickButton tells the arrows apart by these new names, not by those of the layers.
    arrow->SetName(name);
    CV::ShortcutExtensions::SetOnClickSFX(arrow, SfxId::None);  // the turn has a sound
    // Each part is lifted by the same amount, so the order within an arrow stays as it was.
    for (const Ref<engine::Widget>& widget : arrow->GetComponentsBelow<engine::Widget>(true))
      widget->SetDepth(widget->Depth() + ArrowsInFront);
  }
}

void BottomBannerView::_SetUpDots() {
  _pageGroup = _widgets.Item("GROWTH_PAGE")->Object();
  _pageGroup->AddComponent<engine::Widget>();
  _currentDot = _Layer("MP_PAGES_NUMBER_DOT_00")->Object();
  // Read before the dot gets its new parent, which can change its local position.
  _pagePadding -= _currentDot->LocalPosition().x;
  _currentDot->SetParent(_pageGroup);

  Ref<SceneObject> dot = _Layer("MP_PAGES_NUMBER_DOT")->Object();
  dot->SetParent(_pageGroup);
  dot->AddComponent<engine::TouchArea>();
  dot->AddComponent<engine::TouchEvents>()->onClick.Add({this, &BottomBannerView::OnClickButton});
  _dots.push_back(dot);
}

// Makes the dots that are missing and destroys none: those beyond the count are only switched off
// and serve again when a later list is longer.
void BottomBannerView::_PlaceDots() {
  while (static_cast<int>(_dots.size()) < _Count()) _dots.push_back(_dots.front()->Copy(_pageGroup));
  // Centers the row on 0. With 4 dots at a distance of 30 the first stands at -30 * 3 / 2 = -45
  // and the last at 45.
  float firstDot = -_pagePadding * static_cast<float>(_Count() - 1) / 2;
  for (size_t i = 0; i < _dots.size(); ++i) {
    // A copy has the name of the dot it was made from, and OnClickButton finds the banner by the
    // number in the name.
    _dots[i]->SetName("DOT_" + std::to_string(i));
    _dots[i]->SetActive(static_cast<int>(i) < _Count());
    MoveX(_dots[i], firstDot + static_cast<float>(i) * _pagePadding);
  }
  if (_Count() > 0) _currentDot->SetLocalPosition(_dots[static_cast<size_t>(_index)]->LocalPosition());
}

// ---- banners

void BottomBannerView::Reset(const CV::ViewOptions&) {
  _index = 0;
  _urls = BannersOfLogin();
  // One empty place for each URL. It has to be there before the downloads start, since _Count and
  // OnDownloadComplete go by it.
  _pictures.assign(_urls.size(), nullptr);
  for (const Page& page : {_page, _extraPage}) page.picture->SetTexture(nullptr);
  _strip->SetActive(_Count() > 0);
  _pageGroup->SetActive(_Count() > 0);
  _PlaceDots();
  // Goes over a copy of the list, so the loop stays valid even if a call should lead to another
  // Reset, which replaces _urls.
  for (const std::string& url : std::vector(_urls)) DownloadController::GetInstance()->Download(url, this);
}

void BottomBannerView::OnDownloadComplete(const std::string& url,
                                          std::shared_ptr<DownloadAssetResult> result) {
  auto picture = result ? result->TryGetAsset<engine::Texture>() : nullptr;
  // A failed download leaves the place null, and the page of that banner shows no picture.
  if (!picture) return;
  for (size_t i = 0; i < _urls.size(); ++i) {
    // The search goes on after a match, because several banners may share one URL. A URL that is
    // no longer in the list matches nothing.
    if (_urls[i] != url) continue;
    _pictures[i] = picture;
    // During a turn _index already names the banner that slides in, and that one is on the extra
    // page until _OnTurned swaps the two.
    if (static_cast<int>(i) == _index) (_isTurning ? _extraPage : _page).picture->SetTexture(picture);
  }
}

void BottomBannerView::OnClickButton(Ref<SceneObject> button) {
  int count = _Count();
  if (count == 0) return;
  const std::string& name = button->Name();
  if (name == "LEFT_BTN_ARROW") _TurnTo((_index + 1) % count, true, true);
  if (name == "RIGHT_BTN_ARROW") _TurnTo((_index + count - 1) % count, false, true);
  // Dots slide to the left even when they lead back to an earlier banner.
  for (int i = 0; i < count; ++i)
    if (name == "DOT_" + std::to_string(i)) _TurnTo(i, true, true);
}

void BottomBannerView::OnUpdate() {
  _sinceLastTurn += engine::Time::Delta();
  // The count is checked first because a remainder by 0 is undefined. Turns by the timer are
  // silent.
  if (_sinceLastTurn >= SecondsToNextTurn && _Count() > 0) _TurnTo((_index + 1) % _Count(), true, false);
}

void BottomBannerView::_TurnTo(int index, bool toTheLeft, bool hasSound) {
  // Set back before the check below, so even a click that comes during a turn and is dropped puts
  // off the next automatic turn by the full 5 seconds.
  _sinceLastTurn = 0;
  if (_isTurning) return;
  _isTurning = true;
  _index = index;
  if (hasSound) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);

  // With a picture 600 wide this is 602, or -602 to the right. The new page starts that far beside
  // the old one and both travel the same way in the same time, which keeps the gap of 2 between
  // them.
  float way = (static_cast<float>(_page.picture->Width()) + GapBetweenPages) * (toTheLeft ? 1 : -1);
  float rest = _page.object->LocalPosition().x;
  // May still be null. If the picture arrives during the turn, OnDownloadComplete puts it on this
  // page.
  _extraPage.picture->SetTexture(_pictures[static_cast<size_t>(index)]);
  _extraPage.object->SetActive(true);
  MoveX(_extraPage.object, rest + way);
  Tween::MoveX(_page.object, rest - way, TurnSeconds)->SetEase(Ease::InOutQuad);
  Tween::MoveX(_extraPage.object, rest, TurnSeconds)
      ->SetEase(Ease::InOutQuad)
      ->OnComplete({this, &BottomBannerView::_OnTurned});
}

void BottomBannerView::_OnTurned() {
  _isTurning = false;
  // The page that came in becomes the one at rest, from which the next turn measures. The old one
  // stands off to the side and is hidden until it is needed again.
  std::swap(_page, _extraPage);
  _extraPage.object->SetActive(false);
  _PlaceDots();
}

// ---- coming and going

void BottomBannerView::Show(const engine::Value&, bool) {
  // Set up again only if the login data now lists other banners; otherwise the strip goes on with
  // the banner it had.
  if (_urls != BannersOfLogin()) Reset({});
  if (_Count() == 0 || (_isShown && !_isNewCreated)) return;
  SetActive(true);
  _isShown = true;
  _isNewCreated = false;
  // A _Leave that is still waiting would switch the view off in the middle of its return.
  StopAllRoutines();
  _TransitionIn();
}

void BottomBannerView::Hide(const engine::Value&, bool) {
  if (_Count() == 0) return;
  // A new view counts as visible, so the first Hide fades it out even if Show never ran.
  if (!_isShown && !_isNewCreated) {
    if (!_leaving) SetActive(false);  // the whole frame was switched on
    return;
  }
  _isShown = _isNewCreated = false;
  StopAllRoutines();
  _leaving = StartRoutine(_Leave());
}

engine::Routine BottomBannerView::_Leave() {
  _TransitionOut();
  // Waits as long as the fade lasts, since switching off sooner would cut it short.
  co_await engine::Seconds(FadeSeconds);
  SetActive(false);
}

void BottomBannerView::_Fade(float from, float to, float duration, float delay) {
  // The banner on view gets its full time again after each fade.
  _sinceLastTurn = 0;
  for (const Ref<SceneObject>& group : {_strip, _pageGroup})
    CV::TransitionShortcutExtensions::Fade(group, from, to, duration, delay);
}

// ---- a text that runs

void ScrollingMessage::_Run() {
  // The text waits, runs out to the left, jumps to the right and comes in again; then _Run starts
  // over.
  constexpr float leftEnd = -246.74f, rightStart = 785.85f, screen = 760.5f;
  auto width = static_cast<float>(Object()->GetComponent<engine::Widget>()->Width());
  // The time grows with the text's width: at speed 5 a text 1521 wide takes 5 * 1521 / 760.5 = 10
  // seconds.
  _scrolling = Tween::MoveX(Object(), leftEnd - width, speed * width / screen)
                   ->SetEase(Ease::Linear)
                   ->SetDelay(stayDuration)
                   ->OnComplete({this, [this] {
                                   MoveX(Object(), rightStart);
                                   // Replaces the finished tween, so that Pause and Play reach the
                                   // one that is running.
                                   _scrolling = Tween::MoveX(Object(), leftEnd, speed)
                                                    ->SetEase(Ease::Linear)
                                                    ->OnComplete({this, &ScrollingMessage::_Run});
                                 }});
}

void ScrollingMessage::Pause() {
  // There is no tween before OnStarted, and a call that early does nothing.
  if (_scrolling) _scrolling->Pause();
}

void ScrollingMessage::Play() {
  if (_scrolling) _scrolling->Play();
}
