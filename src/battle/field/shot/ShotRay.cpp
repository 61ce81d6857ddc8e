/*
 * Finds where a straight line next meets a wall or block and which way it goes on, and supplies
 * the angle and catcher data that go with a shot. CastShot answers for one leg only; to follow a
 * path, call it again with the returned point and onward direction, and the collider's identity as
 * lastHit.
 */
#include "battle/field/shot/ShotRay.h"

#include "battle/field/obstacles/Obstacle.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "data/cards/CatcherData.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "foundation/numbers/MathLib.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Vector2;

namespace GP {

ShotHit CastShot(Vector2 start, Vector2 direction, engine::Identity lastHit, bool throughBreakable) {
  // From a little behind its start, so that it can't slip into a corner. What holds that point is left too.
  direction = direction.Normalized();
  std::array<engine::Plane::Hit, 40> hits;
  int count = engine::Plane::CastRay(start - direction * 0.01f, direction, hits, SymbolicConstant::WallMask);
  // The first hit that passes the tests is returned, so the hits have to come nearest first.
  for (const engine::Plane::Hit& hit : std::span(hits).first(static_cast<size_t>(count))) {
    if (hit.distance == 0 || hit.collider.GetIdentity() == lastHit) continue;
    Obstacle* obstacle = hit.collider->Object()->GetComponent<Obstacle>().Get();
    if (obstacle && throughBreakable && obstacle->plainType() == ObstacleType::HP) continue;
    bool isSlide = obstacle && obstacle->plainType() == ObstacleType::Slide;
    return {hit.point, hit.collider, obstacle,
            isSlide ? obstacle->SlideDirection() : MathLib::Relect(direction, hit.normal), isSlide};
  }
  return {start, {}, nullptr, direction};  // it has left the field, and ends
}

float AngleOf(Vector2 direction) {
  float degrees = engine::Atan2(direction.y, direction.x) * engine::Degrees;
  // Straight down comes out of Atan2 as -90 and becomes 270.
  return degrees < 0 ? degrees + 360 : degrees;
}

const CatcherData& CurrentCatcher(const GPMainLogic& gp) {
  // Static, so the reference returned without a player or catcher stays valid after the call.
  static const CatcherData plain;
  const Player* player = gp.playerTeam->currentPlayer.Get();
  const CatcherData* catcher = player ? player->GetCatcher() : nullptr;
  return catcher ? *catcher : plain;
}

}  // namespace GP
