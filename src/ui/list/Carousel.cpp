/*
 * Drives the strip through a cycle: a drag shifts it within limits, letting go picks the new
 * centre and starts a tween, and settling reorders the cards. _isDragging and isBusy keep these
 * stages apart. SetUp must come before Show, which needs the cards and the resting place, and
 * drags are ignored until Show has set a count of at least two.
 */
#include "ui/list/Carousel.h"

#include <algorithm>
#include <cmath>

#include "app/sound/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/DragHandle.h"
#include "engine/widgets/TouchEvents.h"

using engine::Action;

DESCRIBE(Carousel, engine::Component)

namespace {

constexpr float FarthestDrag = 1.45f, TurningDrag = 0.5f;  // in cards
constexpr float SecondsPerCard = 1;

}  // namespace

void Carousel::SetUp(const Cards& cards, float pitch) {
  // _cards is rotated with every turn; _firstOrder keeps the original order for Show.
  _cards = _firstOrder = cards;
  _pitch = pitch;
  _rest = Object()->LocalPosition();
}

void Carousel::TakeDragsOn(const Thing& area) {
  _handles.push_back(area->AddComponent<engine::DragHandle>());
  _handles.back()->target = Object();
  const auto events = area->AddComponent<engine::TouchEvents>();
  events->onDragStart.Add(Action<>(this, &Carousel::_DragStart));
  events->onDrag.Add(Action<>(this, &Carousel::_Drag));
  events->onDragEnd.Add(Action<>(this, &Carousel::_DragEnd));
}

void Carousel::Show(int count, int centred) {
  if (_snap) _snap->Kill();
  _SetDragging(false);
  _count = count;
  _centred = centred;
  _cards = _firstOrder;
  Object()->SetLocalPosition(_rest);
  _PlaceCards();
  for (const int offset : {0, -1, 1, -2, 2}) {
    Card(offset)->SetActive(count > (offset == 0 ? 0 : 1));
    if (Card(offset)->Active()) _Fill(offset);
  }
  onMove();
  isBusy = false;
}

void Carousel::_PlaceCards() {
  for (int offset = -Aside; offset <= Aside; ++offset)
    Card(offset)->SetLocalPosition({static_cast<float>(offset) * _pitch, 0, 0});
}

void Carousel::_Fill(int offset) {
  // Adding Aside * _count keeps the sum from going negative: in a ring of 5 centred on 0, offset
  // -2 gives 8 % 5 = 3. The count must not be 0, which Show ensures by filling active cards only.
  onFill(Card(offset), (_centred + offset + Aside * _count) % _count);
}

void Carousel::_MoveTo(double x) {
  Object()->SetLocalPosition({static_cast<float>(x), Object()->LocalPosition().y, 0});
  onMove();
}

void Carousel::_SetDragging(bool isDragging) {
  _isDragging = isDragging;
  for (const auto& handle : _handles) handle->follow = {isDragging ? 1.f : 0.f, 0};
}

void Carousel::_DragStart() {
  if (isBusy || _count < 2) return;
  _SetDragging(true);
  _dragAmount = 0;
  onDragStart();
}

void Carousel::_Drag() {
  if (!_isDragging) return;
  _dragAmount = std::clamp((Object()->LocalPosition().x - _rest.x) / _pitch, -FarthestDrag, FarthestDrag);
  _MoveTo(_rest.x + _dragAmount * _pitch);
}

void Carousel::_DragEnd() {
  if (!_isDragging) return;
  _SetDragging(false);
  isBusy = true;
  // Dragging right brings in the left neighbour, hence the opposite sign. At 0.6 cards the step is
  // -1 and the goal 1, so the remaining 0.4 cards take 0.4 seconds.
  const int step = _dragAmount >= TurningDrag ? -1 : _dragAmount <= -TurningDrag ? 1 : 0;
  _centred = (_centred + step + _count) % _count;
  if (step != 0) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  onRelease();
  const auto goal = static_cast<float>(-step);
  _snap = engine::Tween::Between(Object()->LocalPosition().x, _rest.x + goal * _pitch,
                                 std::abs(goal - _dragAmount) * SecondsPerCard, {this, &Carousel::_MoveTo})
              ->OnComplete({this, [this, step] { _Settle(step); }});
}

void Carousel::_Settle(int step) {
  if (step != 0) {
    // After a step of 1 the first card becomes the last. Every other card moves one slot left
    // while the strip goes back one pitch to the right, so nothing seems to jump. Only the card at
    // the new end needs filling.
    std::ranges::rotate(_cards, step > 0 ? _cards.begin() + 1 : _cards.end() - 1);
    _PlaceCards();
    _Fill(step * Aside);
  }
  _MoveTo(_rest.x);
  // Cleared before onRest, so that a listener can set it again.
  isBusy = false;
  onRest();
}
