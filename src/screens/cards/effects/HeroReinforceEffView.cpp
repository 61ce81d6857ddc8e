/*
 * Shows what a level-up has made of a hero: the values before and after are written at once from
 * the view's options, but stay hidden behind an effect until its time is over. OpenCardView gives
 * the loaded page to Setup, which fills both columns, shows the figure and starts the reveal.
 * OnUpdate then asks the reveal in each frame, and in the one in which it ends brings back the
 * title, header and footer and shows how lucky it was. Until then taps and the back button are
 * swallowed.
 */
#include "screens/cards/effects/HeroReinforceEffView.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/Hero.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchEvents.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/detail/CardPageView.h"
#include "screens/cards/effects/ConstPrefab.h"
#include "screens/cards/raising/HeroValues.h"
#include "screens/inventory/hubs/HubStates.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(HeroReinforceEffView, BaseView)

namespace {

// The front panel sorts above the figure, so the values are drawn over it.
constexpr int FigureOrder = 1, FrontOrder = 2;
// Pairs a value of the "rate_type" option with the layer that announces it. A rate that is not
// listed here shows none of them.
constexpr std::pair<const char*, const char*> Captions[] = {
    {"normal", "SUCCESS_DECO_TXT01"}, {"great", "SUCCESS_DECO_TXT02"}, {"special", "SUCCESS_DECO_TXT03"}};

}  // namespace

void HeroReinforceEffView::OpenCardView(std::shared_ptr<Hero> hero, const CV::ViewOptions& viewOptions,
                                        Opened onComplete, bool callPrepare) {
  CardPageView::Open("HeroReinforceEffView", *hero, viewOptions, callPrepare,
                     [hero, onComplete](const Ref<BaseView>& view) {
                       view.As<HeroReinforceEffView>()->Setup(hero);
                       onComplete(view.As<HeroReinforceEffView>());
                     });
}

void HeroReinforceEffView::PrepareViewResource(const Hero& hero, engine::Action<> onComplete) {
  CardFigure::Prepare(hero, std::move(onComplete));
}

void HeroReinforceEffView::Init() {
  cachePriority = CV::ViewCachePriority::DontCache;
  CardScreens::AddHall(Object());
  frontObj = PsdUITools::CreateUIGameObject("FRONT");
  frontObj->SetParent(Object(), SceneObject::Keep::Local);
  frontObj->AddComponent<engine::Panel>()->SetSortingOrder(FrontOrder);
  _layout = ScreenLayout("12_02_homu_reinforce");
  _layout.Build(frontObj);
  // Outside the front panel these two can lie behind the figure. The pedestal thereby also stays
  // visible while the panel is curtained, whereas BK has to be curtained by itself.
  for (const char* behind : {"BK", "PEDESTAL"}) _layout.Move(behind, Object());
  Object()->AddComponent<engine::TouchEvents>()->onClick.Add(
      engine::Action<>(this, &HeroReinforceEffView::OnClickScreen));
}

void HeroReinforceEffView::Setup(std::shared_ptr<Hero> hero) {
  _hero = std::move(hero);
  HeroValues values(_layout, *_hero);
  const CV::ViewOptions& options = viewOptions();
  for (const auto& column :
       {std::pair(HeroValues::Before, std::string("now_")), {HeroValues::After, "after_"}}) {
    // An option may hold a number or a finished text, and both end up as text. The column's prefix
    // completes the name, so "hp" in the second column reads "after_hp".
    auto text = [&](const char* name) {
      const engine::Value& value = options[column.second + name];
      return value.Is<int32_t>() ? std::to_string(value.Or(0)) : value.Or(std::string());
    };
    values.Write(column.first, {text("level"), text("hp"), text("atk"), text("speed"), text("skill_level"),
                                text("ability_level")});
  }
  // Despite their names, both amounts belong to the new level: what has been gained in it, and
  // what it needs in all. If it needs 500 and 120 are missing, the options bring 380 and 500.
  values.ShowExp(options.Get<int32_t>("after_level"), options.Get<int32_t>("now_exp"),
                 options.Get<int32_t>("after_exp"));

  _figure.Show(*_hero, {.parent = Object(), .sortingOrder = FigureOrder});
  _reveal.Begin(ConstPrefab::Instance()->GetReinforceEffect(0, Object()), _figure,
                {frontObj, _layout.Layer("BK")});
  _ShowFrame(false);
}

void HeroReinforceEffView::Cleanup() {
  // Title, header and footer belong to the ViewController and would stay hidden after a page that
  // closes in the middle of its effect. The question has to come before Clear, after which the
  // reveal no longer counts as playing.
  if (_reveal.IsPlaying()) _ShowFrame(true);
  _reveal.Clear();
  _figure.GiveBack();
}

void HeroReinforceEffView::OnUpdate() {
  // Ends is true in a single frame, so the voice and the captions start just once.
  if (!_reveal.Ends(_figure)) return;
  Reveal::PlayGrownVoice(_hero->imageId());
  _ShowFrame(true);
  _ShowLuck();
}

void HeroReinforceEffView::_ShowFrame(bool isShown) {
  auto views = CV::ViewController::GetInstance();
  views->SetTitleBerVisible(isShown);
  views->SetHeaderVisible(isShown);
  views->SetFooterVisible(isShown);
}

void HeroReinforceEffView::_ShowLuck() {
  for (auto [rateType, layer] : Captions) {
    _layout.Layer(layer)->SetActive(viewOptions().Get<std::string>("rate_type") == rateType);
    // OutBack swells a little past the full size before it settles there.
    CV::TransitionShortcutExtensions::Scale(_layout.Layer(layer), 0.3f, 1, Reveal::FadeSeconds,
                                            {.ease = engine::Ease::OutBack});
  }
}

engine::Routine HeroReinforceEffView::OnTransitionIn() {
  return CardScreens::Fade(Object(), 0, 1);
}

engine::Routine HeroReinforceEffView::OnTransitionOut() {
  _figure.FadeOut();
  return CardScreens::Fade(Object(), 1, 0);
}

// The hero may come straight from a raising run, which ends with it.
void HeroReinforceEffView::OnClickScreen() {
  if (_reveal.IsPlaying()) return;
  const engine::Action<> open = [] { CardScreens::OpenHeroList(); };
  if (CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::GrowthState))
    TeamMainState::RunWith(open);
  else
    open();
}

// The screens beneath show the hero as it was.
bool HeroReinforceEffView::OnBackButtonEvent() {
  OnClickScreen();
  return true;
}
