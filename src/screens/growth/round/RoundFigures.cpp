/*
 * Drives two animated figures, the idling hero and the guide that points at things. Both ask
 * `_figure` for a drawing and start their animation in a callback once it has arrived. Each
 * remembers what it asked for, so repeated calls do nothing until `GiveBack` clears that.
 */
#include "screens/growth/round/RoundFigures.h"

#include "engine/animation/SkeletonAnimation.h"
#include "engine/math/Random.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/PsdUIInfo.h"

using engine::Ref;
using engine::SceneObject;
using engine::SkeletonAnimation;

// --- The hero ---

void IdlingHero::Show(int32_t monsterId, Ref<SceneObject> parent, const PsdUIRectInfo& place,
                      int sortingOrder) {
  constexpr float DrawingSize = 512, Ground = 490, FullScale = 0.25f;
  // `_ShowHero` calls this on every refresh, and the same monster must not start over.
  if (std::exchange(_monsterId, monsterId) == monsterId) return;
  // A place 256 high gives a zoom of 0.5. The figure then stands 245 below the top edge, at a
  // scale of 0.125.
  const float zoom = place.height() / DrawingSize;
  auto begin = [this] {
    _skelIdleLoopCount = 4;
    _Idle(true);
  };
  _figure.Show(monsterId, {.parent = parent,
                           .sortingOrder = sortingOrder,
                           .place = engine::Vector3{place.x, place.top() - Ground * zoom, 0},
                           .scale = FullScale * zoom,
                           .fade = 0,
                           .onArrived = {this, begin}});
}

void IdlingHero::GiveBack() {
  _monsterId = 0;
  _figure.GiveBack();
}

// Each animation plays once and its end starts the next, so a change of `isEnergyLow` shows from
// the next one on.
void IdlingHero::_Idle(bool isBase) {
  const char* animation = isBase ? (isEnergyLow ? "idle4" : "idle2") : (isEnergyLow ? "idle5" : "idle3");
  _figure.Object()
      ->GetComponent<SkeletonAnimation>()
      ->Set(0, animation, false)
      ->onCompleted.Add({this, &IdlingHero::_OnIdleCompleted});
}

void IdlingHero::_OnIdleCompleted() {
  // A count of 4 gives the base animation once and then the other three times, before a new count
  // is drawn.
  const bool isBase = --_skelIdleLoopCount == 0;
  if (isBase) _skelIdleLoopCount = engine::Random::Range(4, 8);
  _Idle(isBase);
}

// --- The pointer ---

void HintPointer::Prepare(Ref<SceneObject> parent, const char* animation) {
  constexpr int32_t Guide = 5055;
  if (std::exchange(_isAskedFor, true)) return;
  auto begin = [this, animation] {
    auto skeleton = _figure.Object()->GetComponent<SkeletonAnimation>();
    skeleton->Set(0, "open", false);
    skeleton->Add(0, animation, true);
    // Hidden first, then `_Update` applies whatever `PointAt` or `Hide` asked for while the figure
    // was still on its way.
    _figure.Object()->SetActive(false);
    _Update();
  };
  _figure.Show(Guide, {.parent = parent, .sortingOrder = 0, .fade = 0, .onArrived = {this, begin}});
}

void HintPointer::PointAt(engine::Vector3 place, engine::Vector3 beside, bool isMirrored) {
  _side = isMirrored ? -1 : 1;
  // Mirrored, the guide stands on the other side: a place at 300 with 64 beside it gives 236.
  // `_Update` flips the drawing with the same sign.
  _standsAt = place + engine::Vector3{_side * beside.x, beside.y, 0};
  _Update();
}

void HintPointer::Hide() {
  _standsAt.reset();
  _Update();
}

void HintPointer::GiveBack() {
  _isAskedFor = false;
  _standsAt.reset();
  _figure.GiveBack();
}

void HintPointer::_Update() {
  constexpr float Scale = 0.16f;
  const Ref<SceneObject>& guide = _figure.Object();
  // Before the figure arrives the wish is merely kept in `_standsAt`.
  if (!guide) return;
  guide->SetActive(_standsAt.has_value());
  guide->SetLocalPosition(_standsAt.value_or(engine::Vector3()));
  guide->SetLocalScale({_side * Scale, Scale, 1});
}
