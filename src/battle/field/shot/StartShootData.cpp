/*
 * Copies a computed shot into plain records that can be replayed elsewhere. StartShootData::Set
 * sizes the list and lets each record read one segment, so the segments must be complete, with
 * their hits and obstacle set, before it runs.
 */
#include "battle/field/shot/StartShootData.h"

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/shot/ShootingLineSegment.h"

namespace GP {

void StartShootLineData::Set(const ShootingLineSegment& lineSegment) {
  startPosX = lineSegment.startPos.x;
  startPosY = lineSegment.startPos.y;
  endPosX = lineSegment.endPos.x;
  endPosY = lineSegment.endPos.y;
  angleZ = lineSegment.angle;
  availableLength = lineSegment.availableLength;
  lineLengthWhenSegmentLength0 = lineSegment.lineLengthWhenSegmentLength0;
  lineLengthWhenSegmentLengthMax = lineSegment.lineLengthWhenSegmentLengthMax;
  isLastLineSegment = lineSegment.isLastSegment;
  // -1 stands for no block; the InitShoot that reads a record looks up any other id.
  obstacleID = lineSegment.hitObstacle ? lineSegment.hitObstacle->id : -1;
  hits = lineSegment.hits;
  isSplit = lineSegment.IsSplitLine;

  // Records are reused, so old entries go first. Both lists run in step: index i means the same
  // bubble in each.
  lengthToStartPoint.clear();
  bubbleIDs.clear();
  for (const BubbleForCollecrt& touched : lineSegment.touchingBubbles()) {
    lengthToStartPoint.push_back(touched.lengthToStartPoint);
    bubbleIDs.push_back(touched.bubble->id);
  }
  bubblesCollectedByNet.clear();
  for (const BubblesCollectedByNet& net : lineSegment.bubblesCollectedByNet())
    bubblesCollectedByNet.push_back(net.GetSyncData());
}

void StartShootData::Set(float totalLineLength,
                         std::span<const std::unique_ptr<ShootingLineSegment>> lineSegment, int32_t bounces) {
  lineLength = totalLineLength;
  numBound = bounces;
  // Resize returns as many records as there are segments, so the iterator cannot run past the end.
  for (auto segment = lineSegment.begin(); StartShootLineData & record : Resize(lineSegment.size()))
    record.Set(**segment++);
}

}  // namespace GP
