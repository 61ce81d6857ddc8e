/*
 * Plays a short title card: two number sprites slide to their places while the panel fades in,
 * then all of it fades out and is switched off. Build must run before Play or Hide, which use the
 * widgets it finds.
 */
#include "screens/growth/round/ChapterCutIn.h"

#include "ui/ShortcutExtensions.h"

using engine::Vector3;
using Motion = CV::TransitionShortcutExtensions;

void ChapterCutIn::Build(const ScreenLayout& layout, int panelDepth) {
  _cutinPanel = layout.Layer("CUTIN")->AddComponent<engine::Panel>();
  _cutinPanel->SetDepth(panelDepth);
  _cutInColorLayer = UIColorLayer::CreateBehind(_cutinPanel->Object());
  _cutinRound = layout["CUTIN_NUM_0"]->uiSprite;
  _cutInTotalRound = layout["CUTIN_NUM_1"]->uiSprite;
  // The resting places are kept so that each Play starts from the same offsets.
  _cutinPos = _cutinRound->Object()->LocalPosition();
  _cutinToalPos = _cutInTotalRound->Object()->LocalPosition();
  _name = layout.Label("CUTIN_TXT_CHAPTER");
  Hide();
}

engine::Routine ChapterCutIn::Play(int32_t chapter, int32_t total, std::string name) {
  // The slide takes 0.6 s, the card then rests for 0.6 s and fades for 0.6 s: 1.8 s in all.
  constexpr float Seconds = 0.6f;
  _cutinPanel->Object()->SetActive(true);
  _name->SetText(std::move(name));
  _cutinRound->SetSprite("CUTIN_NUM_" + std::to_string(chapter));
  _cutInTotalRound->SetSprite("CUTIN_NUM_" + std::to_string(total));
  Motion::Move(_cutinRound->Object(), _cutinPos + Vector3{61, 87.5f, 0}, _cutinPos, Seconds);
  Motion::Move(_cutInTotalRound->Object(), _cutinToalPos + Vector3{-40, -59, 0}, _cutinToalPos, Seconds);
  // Set anew each time, since the fade at the end leaves it at 0.
  _cutInColorLayer->SetAlpha(0.6f);
  Motion::FadePanel(_cutinPanel->Object(), 0, 1, Seconds);
  co_await engine::Seconds(2 * Seconds);

  Motion::FadePanel(_cutinPanel->Object(), 1, 0, Seconds);
  _cutInColorLayer->Fade({0, 0, 0, 0}, Seconds);
  co_await engine::Seconds(Seconds);
  Hide();
}
