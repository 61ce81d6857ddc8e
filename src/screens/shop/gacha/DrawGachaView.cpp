/*
 * Stages the show of a draw between fades from and to black. Each opening makes a new performance
 * from the prefab and starts it with the drawn cards once the view is in. The performance gets two
 * calls back: one darkens the screen, the other marks the show as ended and pops the view. That
 * mark decides on exit whether the draw's follow-up runs.
 */
#include "screens/shop/gacha/DrawGachaView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "data/rewards/LuckyDraw.h"
#include "frontend2/header/HeaderManager.h"
#include "frontend2/shop/GachaTopView.h"
#include "render2d/screen/UIColorLayer.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/shop/gacha/GachaPerformance.h"

using CV::ViewController;
using engine::Routine;
using engine::Seconds;

DESCRIBE(DrawGachaView, BaseView, {"performance", &DrawGachaView::_gachaPerformancePrefab})

namespace {

constexpr engine::Color Black{0, 0, 0, 1}, Clear{0, 0, 0, 0};
constexpr int FadeQueue = 3800, FadeSortingOrder = 50;

void ChangeMusic(BgmId music, bool fadesIn) {
  SoundManager::GetInstance()->StopAllBackgroundMusic();
  SoundManager::GetInstance()->PlayBackgroundMusic(music, fadesIn);
}

}  // namespace

void DrawGachaView::Init() {
  _colorLayer = UIColorLayer::Create(Clear);
  _colorLayer->explicitRenderQueue = FadeQueue;
  _colorLayer->Object()->GetComponent<engine::Renderer>()->sortingOrder = FadeSortingOrder;
  _colorLayer->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
}

void DrawGachaView::Reset(const CV::ViewOptions& viewOptions) {
  // A mark left from an earlier show would make an early exit run the callback.
  _hasEnded = false;
  _gachaPerformanceInst = _gachaPerformancePrefab->Make(Object())->GetComponent<GachaPerformance>();
  ViewController::GetInstance()->HideBackground();
  _gachaPerformanceInst->Init();
  _gachaPerformanceInst->Reset();
  BaseView::Reset(viewOptions);
}

Routine DrawGachaView::OnTransitionIn() {
  ChangeMusic(BgmId::SE_3021, true);
  _FadeFromBlack();
  co_await BaseView::OnTransitionIn();
}

void DrawGachaView::OnEnterDidFinish() {
  std::vector<uint32_t> cards, newCards;
  // Packs are joined in order: {1, 2} and {3} become {1, 2, 3}. Without a result both lists stay
  // empty and the performance still starts.
  if (auto result = viewOptions().Get<std::shared_ptr<LuckyDraw::DrawCardResult>>("DrawCardResult")) {
    for (const auto& pack : result->drawedTutorId) cards.insert(cards.end(), pack.begin(), pack.end());
    newCards = result->newTutorId;
  }
  _gachaPerformanceInst->StartPerformance(cards, newCards, {this, &DrawGachaView::FadeOut},
                                          {this, &DrawGachaView::CloaseView});
  BaseView::OnEnterDidFinish();
}

void DrawGachaView::FadeOut() {
  // Set to clear first, so that the half second always runs from transparent to black; the header
  // comes up when the fade is done.
  _colorLayer->SetColor(Clear);
  _colorLayer->Fade(Black, 0.5, [] { HeaderManager::Instance()->ShowHeader(); });
}

void DrawGachaView::CloaseView() {
  _hasEnded = true;
  ViewController::GetInstance()->PopView(this);
}

void DrawGachaView::OnLeave() {
  auto views = ViewController::GetInstance();
  _gachaPerformanceInst->Dismantle();
  views->ShowBackground();
  views->SetTitleBerVisible(true);
  if (auto footer = FooterView::Get()) footer->SetGachaNow(false);
}

// A change of the game's state may end the show too. Then the screens of that state follow, not the result.
void DrawGachaView::OnExit() {
  if (_hasEnded) {
    // The callback goes first, so the back action set after it stands over one that it may set.
    viewOptions().Get<engine::Action<>>("callback")();
    *ViewLogic::BackButtonAction = &GachaTopView::Open;  // from the result
  }
  BaseView::OnExit();
}

Routine DrawGachaView::OnTransitionOut() {
  ChangeMusic(BgmId::PZ_main_theme_3, false);
  co_await Seconds(0.5);
  _FadeFromBlack();
  // The one-second fade isn't awaited: the base transition starts half a second into it, one
  // second after the music changed.
  co_await Seconds(0.5);
  co_await BaseView::OnTransitionOut();
}

void DrawGachaView::_FadeFromBlack() {
  _colorLayer->SetColor(Black);
  _colorLayer->Fade(Clear, 1, {this, [this] { _colorLayer->Object()->SetActive(false); }});
}
