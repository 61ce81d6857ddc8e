#pragma once

#include <vector>

#include "engine/drawing/DrawQueue.h"
#include "engine/objects/Owner.h"

namespace engine {

class Panel;

// What usually lies above the panels, and can be put right beneath one of them for as long as that one runs:
// canvases, and the panels that belong to them.
class Coverable {
 public:
  void PutBeneath(Ref<Panel> panel);
  void Lift(Ref<Panel> panel);  // takes that back
  // Of the panels that it was put beneath since it was switched on, the first that runs; null without one.
  const Panel* Cover() const;

 protected:
  ~Coverable() = default;
  void Uncover() { _covers.clear(); }
  // Its place in the drawing order while it is covered. `place` orders all that lie beneath the same panel.
  DrawOrder OrderBeneathCover(int place, uint64_t age) const;

 private:
  std::vector<Ref<Panel>> _covers;
};

}  // namespace engine
