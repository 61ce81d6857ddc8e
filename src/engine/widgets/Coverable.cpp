/*
 * Keeps the panels that this was put beneath, the latest at the end, and sorts it under the first
 * one that runs. Panels that are gone leave the list at the next Lift.
 */
#include "engine/widgets/Coverable.h"

#include <limits>

#include "engine/widgets/Panel.h"

namespace engine {

void Coverable::PutBeneath(Ref<Panel> panel) {
  Lift(panel);
  _covers.push_back(panel);
}

void Coverable::Lift(Ref<Panel> panel) {
  std::erase_if(_covers, [&](const Ref<Panel>& old) { return !old || old == panel; });
}

const Panel* Coverable::Cover() const {
  for (const Ref<Panel>& panel : _covers)
    if (panel && panel->Running()) return panel.Get();
  return nullptr;
}

DrawOrder Coverable::OrderBeneathCover(int place, uint64_t age) const {
  const Panel& cover = *Cover();
  // Needs a running cover. `place` counts up from the lowest number, so it must not be negative.
  return DrawOrder::OfPanel(cover.SortingOrder(), cover.QueueNumber(),
                            std::numeric_limits<int>::min() + place, age);
}

}  // namespace engine
