#pragma once

#include <array>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class DragHandle;
class Tween;
}  // namespace engine

// A ring of any length on a strip of five cards, of which this is a component. A finger drags the strip, and
// it snaps to a neighbour or back. The card that has left at one end comes in at the other, to be filled
// anew.
class Carousel : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr int Aside = 2;  // cards on each side of the centred one
  using Cards = std::array<Thing, 2 * Aside + 1>;

  // The strip rests where it is now. Its cards, from left to right, are `pitch` apart.
  void SetUp(const Cards& cards, float pitch);
  void TakeDragsOn(const Thing& area);
  // Puts every card back in its first place and fills it, the centred one first. A ring of one has no cards
  // aside, and doesn't turn.
  void Show(int count, int centred);

  int centred() const { return _centred; }  // changes as soon as the finger lets go
  const Thing& Card(int offset) const { return _cards[size_t(Aside + offset)]; }
  engine::Vector3 rest() const { return _rest; }

  bool isBusy = false;                // while it snaps, or its screen says so: it takes no drags
  engine::Action<Thing, int> onFill;  // a card, and the place in the ring that it is to show
  engine::Action<> onDragStart, onRelease, onMove, onRest;

 private:
  void _DragStart();
  void _Drag();
  void _DragEnd();
  void _Settle(int step);
  void _SetDragging(bool isDragging);
  void _PlaceCards();
  void _Fill(int offset);
  void _MoveTo(double x);

  Cards _firstOrder, _cards;
  std::vector<engine::Ref<engine::DragHandle>> _handles;
  engine::Ref<engine::Tween> _snap;
  engine::Vector3 _rest;
  float _pitch = 1;
  float _dragAmount = 0;  // in cards; positive to the right
  int _count = 0, _centred = 0;
  bool _isDragging = false;
};
