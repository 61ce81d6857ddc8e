#pragma once

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"

class Obstacle;
struct CatcherData;
namespace engine {
class Collider;
}

// What the shot and its preview both need to find their way.
namespace GP {

class GPMainLogic;

// Where a line next meets a wall or a block.
struct ShotHit {
  engine::Vector2 point;
  engine::Ref<engine::Collider> collider;
  Obstacle* obstacle = nullptr;  // null for a wall
  engine::Vector2 onward;        // reflected, or where a slide points
  bool isSlide = false;
};

// The line leaves `lastHit`, and so can't meet it. With `throughBreakable` it doesn't see the blocks that a
// piercing line goes through.
ShotHit CastShot(engine::Vector2 start, engine::Vector2 direction, engine::Identity lastHit,
                 bool throughBreakable = false);

float AngleOf(engine::Vector2 direction);  // in degrees from +x, counter-clockwise, 0 to 360

// That of the acting player; the plain one without.
const CatcherData& CurrentCatcher(const GPMainLogic& gp);

}  // namespace GP
