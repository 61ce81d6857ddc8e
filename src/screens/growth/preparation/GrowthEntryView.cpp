/*
 * Introduces a story before its run is prepared, with its background, its cover and the number of
 * heroes created in it. Init builds what stays the same, and Reset fills in what depends on the
 * option "StoryId". The picture has three layers, the background, an optional effect and the front
 * panel with the book, and the transitions fade them in stages. Confirming hands the options on to
 * the naming screen, while going back returns to My Page.
 */
#include "screens/growth/preparation/GrowthEntryView.h"

#include "app/BackGroundController.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/drawing/Renderer.h"
#include "engine/widgets/Panel.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/growth/stories/StoryCover.h"
#include "server/logic/LocalPlayer.h"
#include "ui/PsdUITools.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using engine::Routine;
using engine::SceneObject;
using ButtonType = DialogButton::ButtonType;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(GrowthEntryView, BaseView)

namespace {

// The effect has to be drawn over the background and under the book, so the book gets a panel with
// an order of its own.
constexpr int EffectOrder = 1, BookOrder = 2;
constexpr float EntryFadeSeconds = 0.5f, EntryPopSeconds = 0.3f;

}  // namespace

void GrowthEntryView::Init() {
  footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  _layout = ScreenLayout("UI_C20");
  _layout.Build(Object(), {"SCHOOL"});
  _layout.Move("ALUMNI_TXT", _layout.Layer("BAR"));
  // This is a button in the layout, but OnClickButton has no answer to it. So it neither changes
  // colour nor makes a sound when pressed.
  _layout["BTNR_BASE"]->uiButton->SetColor(engine::Button::State::Pressed, engine::Color::White);
  CV::ShortcutExtensions::SetOnClickSFX(_layout.Layer("BTNR_BASE"), SfxId::None);

  _frontPanel = PsdUITools::CreateUIGameObject("FRONT");
  _frontPanel->SetParent(Object(), SceneObject::Keep::Local);
  _frontPanel->AddComponent<engine::Panel>()->SetSortingOrder(BookOrder);
  _layout.Move("BTNR_BASE", _frontPanel);
  // TransitionIn fades this layer by itself, besides the panel it stands on.
  _layout.Move("SCHOOL", _frontPanel)->AddComponent<engine::Widget>();

  _confirmButton = ScreenParts::AddButton(*this, Object(), _layout.Rect("REF_CONFIRM"), "confirmButton",
                                          ButtonType::BottomLongOK, "UI_C20_1")
                       ->Object();
  _backButton = ScreenParts::AddButton(*this, Object(), _layout.Rect("REF_LONG_BACK"), "backButton",
                                       ButtonType::BottomLongCancel, "LABEL_BACK")
                    ->Object();
}

void GrowthEntryView::Reset(const CV::ViewOptions& options) {
  const auto storyId = options.Get<int32_t>("StoryId");
  const int32_t alumni = LocalPlayer::Profile().gameProgress.GetHeroCreatedCountWithStoryId(storyId);
  _layout.Label("ALUMNI_TXT")->SetText(Common::Locale::Get("UI_C20_2", "@NUM", alumni));
  // For an unknown story, the background is left as it is.
  if (const auto story = Growth::GrowthInfoController::GetInstance()->GetStory(storyId))
    BackGroundController::GetInstance()->SetStationaryUseStoryBG(_layout["BG"]->uiSprite,
                                                                 story->backGround());
  _ShowEffect(storyId);
  StoryCover{_layout["SCHOOL_IMG_STORY"]->uiSprite, _layout["SCHOOL_NAME"]->uiSprite}.Show(
      storyId, *PsdUIInfoLoader::LoadUIInfoGroup("UI_C20School"), "STORY_");
}

// Replaces the effect of the story shown before. Not every story has one, so a resource that can't
// be loaded just means that there is none.
void GrowthEntryView::_ShowEffect(int32_t storyId) {
  engine::Destroy(_backGroundEffect);
  const auto effect =
      CV::ResourceManager::GetInstance()->TryLoad("StoryBG/Effect/STORY_BG_" + std::to_string(storyId), true);
  if (!effect) return;
  _backGroundEffect = effect->Make(Object());
  // The new object takes over the view's layer throughout its tree, along with a neutral place and
  // scale.
  _backGroundEffect->SetLayerOfTree(Object()->Layer());
  _backGroundEffect->SetLocalPosition({});
  _backGroundEffect->SetLocalScale({1, 1, 1});
  // Covers the renderers below the effect's root too, since each one has its own sorting order.
  for (const auto& renderer : _backGroundEffect->GetComponentsBelow<engine::Renderer>(true))
    renderer->sortingOrder = EffectOrder;
}

void GrowthEntryView::OnClickButton(Thing button) {
  if (button->Name() == "confirmButton")
    CV::ViewController::GetInstance()->SwitchView("GrowthNameingView", viewOptions());
  // The button and the device's back event share one way out.
  if (button->Name() == "backButton") OnBackButtonEvent();
}

bool GrowthEntryView::OnBackButtonEvent() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
  CV::ViewController::GetInstance()->BringViewForward(this);
  return true;
}

// ---- Ways in and out

Routine GrowthEntryView::OnTransitionIn() {
  StartRoutine(TransitionIn());
  return BaseView::OnTransitionIn();
}

// Runs in two stages. The background fades in during the first 0.5 seconds. Then the book takes
// another 0.5, while the bar slides in from the right and the buttons grow within 0.3.
Routine GrowthEntryView::TransitionIn() {
  const Thing bar = _layout.Layer("BAR");
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Growth_1, VoiceOver::VO_Growth_2);
  bar->SetLocalPosition({CV::ShortcutExtensions::GAME_WIDTH, bar->LocalPosition().y, 0});
  // At scale 0 the buttons can't be seen until the second stage lets them grow.
  for (const Thing& button : {_confirmButton, _backButton}) button->SetLocalScale({0, 0, 1});
  Motion::Fade(_layout.Layer("BG"), 0, 1, EntryFadeSeconds);
  _frontPanel->GetComponent<engine::Panel>()->SetAlpha(0);
  co_await engine::Seconds(EntryFadeSeconds);

  Motion::Fade(_layout.Layer("SCHOOL"), 0, 1, EntryFadeSeconds);
  Motion::FadePanel(_frontPanel, 0, 1, EntryFadeSeconds);
  engine::Tween::MoveX(bar, 0, EntryPopSeconds)->SetEase(engine::Ease::OutCubic);
  for (const Thing& button : {_confirmButton, _backButton})
    CV::TS_Transistion::ScaleIn(button, EntryPopSeconds);
}

// Into white.
Routine GrowthEntryView::OnTransitionOut() {
  // White without opacity rather than black, so that the fade changes nothing but the opacity.
  constexpr engine::Color Clear = engine::Color::White.WithAlpha(0);
  AdjustPanelDepth(100, false);
  Motion::FadePanel(_frontPanel, 1, 0, EntryFadeSeconds);
  ColorLayer::SetIsActive(true);
  ColorLayer::SetOnTop();
  // The layer must be clear before the fade, or it would start from whatever colour was set last.
  ColorLayer::SetColor(Clear);
  ColorLayer::Fade(engine::Color::White, EntryFadeSeconds);
  co_await engine::Seconds(EntryFadeSeconds);
  // The base transition waits until the screen is fully white, so what it does stays hidden. Only
  // then is the layer made clear again.
  co_await BaseView::OnTransitionOut();
  ColorLayer::SetColor(Clear);
}

// The colour layer is switched off here, after the exit, because OnTransitionOut needs it to the
// end.
void GrowthEntryView::OnExitDidFinish() {
  ColorLayer::SetIsActive(false);
}
