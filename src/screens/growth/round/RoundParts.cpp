/*
 * Dresses two small parts of a round: a choice with its picture, partner count and glow, and a
 * value with the change it would get. Show puts a button back to closed, without count or glow, so
 * the other setters come after it.
 */
#include "screens/growth/round/RoundParts.h"

#include "ui/ShortcutExtensions.h"

using Shortcuts = CV::ShortcutExtensions;

DESCRIBE(GrowthEventButton, engine::Component, {"img", &GrowthEventButton::img},
         {"txtCount", &GrowthEventButton::txtCount}, {"tutorCount", &GrowthEventButton::tutorCount})
DESCRIBE(GrowthStatLabel, engine::Component, {"lblTitle", &GrowthStatLabel::lblTitle},
         {"lblValue", &GrowthStatLabel::lblValue}, {"lblChange", &GrowthStatLabel::lblChange})

void GrowthEventButton::Show(const std::string& picture) {
  _picture = picture;
  Object()->SetActive(true);
  tutorCount->SetActive(false);
  SetHighlight(false);
  SetSelected(false);
}

void GrowthEventButton::SetPartners(size_t count) {
  tutorCount->SetActive(true);
  txtCount->SetText(std::to_string(count));
}

void GrowthEventButton::SetHighlight(bool on) {
  highlight = on;
  // The pulse is made once, at the first glow, and then only switched on and off. Its peak of 1.5
  // is set again on each call, so SetSelected has to follow for an open book's weaker 1.2.
  if (on && !tweener) {
    tweener = Object()->AddComponent<engine::ColorPulse>();
    tweener->seconds = 0.75f;
  }
  if (!tweener) return;
  tweener->to = {1.5f, 1.5f, 1.5f, 1};
  tweener->SetEnabled(on);
  img->SetColor(engine::Color::White);
}

void GrowthEventButton::SetSelected(bool selected) {
  img->SetSprite((selected ? "B_BUTTONICON_OPEN_IMG_" : "B_BUTTONICON_CLOSE_IMG_") + _picture);
  img->SetNaturalSize();
  const float glow = selected ? 1.2f : 1.5f;
  if (highlight) tweener->to = {glow, glow, glow, 1};
}

void GrowthStatLabel::SetChange(int32_t change) {
  const bool isLoss = change < 0;
  // A gain needs its plus added, while a loss brings its own minus: 5 gives "+5", -3 gives "-3",
  // and 0 leaves the label empty.
  lblChange->SetText(change == 0 ? "" : (isLoss ? "" : "+") + std::to_string(change));
  Shortcuts::SetGradient(lblChange, Shortcuts::ToColor(isLoss ? "DE1C1D" : "FFF658"),
                         Shortcuts::ToColor(isLoss ? "7A0000" : "FFC30D"));
  lblChange->SetEffectColor(Shortcuts::ToColor(isLoss ? "F8E0E2" : "573120"));
}
