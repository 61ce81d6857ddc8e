/*
 * Plays the closing effect over the run's result for two seconds, then opens the hero's card and
 * passes the running effect on to it. Entering starts the sequence; leaving stops it and destroys
 * an effect that was not handed over.
 */
#include "screens/growth/round/GrowthEndStoryEffectView.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "growth/run/GrowthController.h"
#include "screens/cards/detail/HeroCardView.h"

DESCRIBE(GrowthEndStoryEffectView, BaseView)

void GrowthEndStoryEffectView::Init() {
  isOpaqueFullscreen = false;
  _prefab = CV::ResourceManager::GetInstance()->Load("Effect/effect_growth_done");
}

void GrowthEndStoryEffectView::OnExit() {
  StopAllRoutines();
  engine::Destroy(_anim);
}

engine::Routine GrowthEndStoryEffectView::_Close() {
  const std::shared_ptr<Hero> hero = Growth::GrowthController::GetInstance()->GetResultHero();
  HeroCardView::PrepareViewResource(*hero, {});
  co_await engine::NextFrame();

  engine::Destroy(_anim);
  _anim = _prefab->Make(Object());
  _anim->SetName("EFFECT");
  _anim->SetLayerOfTree(Object()->Layer());
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1017, true, 0.6f);
  co_await engine::Seconds(2);

  auto handOver = [this](engine::Ref<HeroCardView> page) {
    // The exchange empties _anim as the card takes the effect, so OnExit no longer destroys it.
    page->GrowthEndTransition(std::exchange(_anim, {}));
  };
  HeroCardView::OpenCardView(hero, {{"IsGrowthEnd", true}}, {this, handOver}, false);
}
