/*
 * Shows one partner of the selected event and is reused from selection to selection. Each setup
 * therefore first undoes what the last partner may have left, then sets the card, the pulses, the
 * closeness bar and the heart. The owner must have assigned the parts, the card above all, before
 * calling any of the methods.
 */
#include "screens/growth/round/GrowthTutorIcon.h"

#include "growth/GrowthTutor.h"
#include "growth/run/GrowthController.h"
#include "ui/icon/CardIcon.h"

using engine::Color;
using engine::ColorPulse;
using engine::Ref;

DESCRIBE(GrowthTutorIcon, engine::Component, {"cardIcon", &GrowthTutorIcon::cardIcon},
         {"upIcon", &GrowthTutorIcon::upIcon}, {"scoreBar", &GrowthTutorIcon::scoreBar},
         {"scoreEmpty", &GrowthTutorIcon::scoreEmpty}, {"imgLove", &GrowthTutorIcon::imgLove},
         {"upTween", &GrowthTutorIcon::upTween}, {"iconTween", &GrowthTutorIcon::iconTween})

namespace {

constexpr int32_t FullScore = 100;

// An existing pulse is taken up again, so a picture never gathers a second one. The phase comes
// from the caller and keeps the icons in step.
Ref<ColorPulse> StartPulse(const Ref<engine::SceneObject>& picture, float brightest, float phase) {
  Ref<ColorPulse> pulse = picture->GetComponent<ColorPulse>();
  if (!pulse) pulse = picture->AddComponent<ColorPulse>();
  pulse->from = Color::White;
  pulse->to = {brightest, brightest, brightest, 1};
  pulse->seconds = 0.75f;
  pulse->SetEnabled(true);
  pulse->SetPhase(phase);
  return pulse;
}

// The word completes the name of the bar's sprite. 29 is COOL, 30 FRIEND, 70 CLOSE, and only 100
// or more is MAX.
const char* Closeness(int32_t score) {
  return score < 30 ? "COOL" : score < 70 ? "FRIEND" : score < FullScore ? "CLOSE" : "MAX";
}

}  // namespace

void GrowthTutorIcon::SetupGrowthTutor(const std::shared_ptr<GrowthTutor>& tutor, bool showUpIcon,
                                       float tweenFactor) {
  cardIcon->SetupGrowthTutor(tutor);
  upIcon->Object()->SetActive(showUpIcon);
  // Stops the card's pulse from the last partner. The pulse of the up icon needs no such stop, as
  // it is hidden along with its object.
  _CalmPicture();
  if (showUpIcon) {
    upTween = StartPulse(upIcon->Object(), 2, tweenFactor);
    // The card itself pulses too, but more faintly, if the tutor's level brings a bonus at their
    // best training.
    if (tutor->info()->levelBonusInfo->GetScore80AndAppearAtBestTrainBonus(tutor->level()) > 0)
      iconTween = StartPulse(cardIcon->icon()->Object(), 1.3f, tweenFactor);
  }
  _ShowScore(tutor->score());

  imgLove->Object()->SetActive(tutor->isGirlFriend());
  if (!tutor->isGirlFriend()) return;
  const Game::Gender hero = Growth::GrowthController::GetInstance()->GetProgress()->littleHero->gender;
  // A partner of the hero's own gender gets the friend picture, any other the love one.
  imgLove->SetSprite(tutor->gender() == hero ? "B_ICON_IMG_FRIEND" : "B_ICON_IMG_LOVE");
}

void GrowthTutorIcon::_ShowScore(int32_t score) {
  const auto full = static_cast<int>(scoreBar->GetAtlas()->Find("B_ICONBAR_IMG_EMPTY")->size.x);
  scoreBar->SetSprite(std::string("B_ICONBAR_IMG_") + Closeness(score));
  // Multiplying first matters with whole numbers: a bar 120 wide at score 50 gives 60, whereas 50
  // / 100 would already be 0.
  scoreBar->SetWidth(full * score / FullScore);
  scoreBar->Object()->SetActive(true);
}

void GrowthTutorIcon::_CalmPicture() {
  if (iconTween) iconTween->SetEnabled(false);
  // A pulse that is stopped midway can leave the picture brightened, so the colour is set back by
  // hand.
  cardIcon->icon()->SetColor(Color::White);
}

void GrowthTutorIcon::SetupNoneTutor() {
  cardIcon->Object()->SetActive(true);
  cardIcon->SetupGrowthTutor(nullptr);
  _CalmPicture();
  // `scoreEmpty` is not in the list, so the empty bar stays visible below an empty card.
  for (const auto& sprite : {upIcon, scoreBar, imgLove}) sprite->Object()->SetActive(false);
}

void GrowthTutorIcon::SetDepth(int depth) {
  cardIcon->SetDepth(depth);
}
