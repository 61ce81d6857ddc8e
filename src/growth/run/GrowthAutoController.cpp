/*
 * Makes the decisions of a run in place of the player. On a command it rests or picks an offer,
 * and at the end of a chapter it picks the next one, then hands control back to GrowthController.
 * The chosen result type steers the picking of offers.
 */
#include "growth/run/GrowthAutoController.h"

#include <algorithm>

#include "engine/math/Random.h"
#include "growth/GrowthStory.h"
#include "growth/run/GrowthController.h"
#include "growth/run/GrowthStateControl.h"

namespace Growth {

void GrowthAutoController::SetEnable(bool value) {
  _isRunning = value;
  if (!value) _nextResultId = 0;
}

int32_t GrowthAutoController::GetEventReusltID() {
  // Gives at least 1 and stores it, so later calls agree until it is reset.
  return _nextResultId = std::max(_nextResultId, 1);
}

void GrowthAutoController::OnCommand() {
  constexpr int32_t EnergyToTrain = 51;
  auto* growth = GrowthController::GetInstance();
  // The empty list is caught here, so _ChooseOffer has at least one offer to pick from.
  if (growth->GetProgress()->littleHero->currentEnergy < EnergyToTrain ||
      growth->GetGrowthEventCount() == 0) {
    growth->DoFreeCommand();
    return;
  }
  // Set before DoEvent, so that a request for the ending during the event already finds it.
  _nextResultId = 1;
  growth->DoEvent(_ChooseOffer());
}

int32_t GrowthAutoController::_ChooseOffer() const {
  const auto* growth = GrowthController::GetInstance();
  const int32_t count = growth->GetGrowthEventCount();
  if (_resultType < GrowthAutoResult::HP || _resultType > GrowthAutoResult::SPEED)
    return engine::Random::Range(0, count);
  // HP, ATK and SPEED become the indexes 0, 1 and 2 of AbilityGains; the exp types have gone to
  // chance above.
  const auto ability = static_cast<size_t>(_resultType) - static_cast<size_t>(GrowthAutoResult::HP);
  const auto offers = growth->GetGrowthEventList().begin();
  // Among equal gains the first offer wins.
  const auto best = std::ranges::max_element(
      offers, offers + count, {}, [=](const auto& offer) { return offer->AbilityGains()[ability]; });
  return static_cast<int32_t>(best - offers);
}

void GrowthAutoController::OnEndChapter() {
  auto* growth = GrowthController::GetInstance();
  // The chapter is set before the state moves on. With none available the current id stays as it
  // is.
  if (const auto chapters = growth->GetCurrentAvailableChapters(); !chapters.empty())
    growth->GetProgress()->currentChapterId = chapters.front()->chapterId;
  growth->stateControl()->ToNextState();
}

}  // namespace Growth
