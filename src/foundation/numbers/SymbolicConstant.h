#pragma once

#include "engine/math/Math.h"

// The measures of the screen and of the battle. Screens are designed for 640 × 1136 units; the battle's 2D
// camera shows 6 world units from top to bottom.
struct SymbolicConstant {
  static constexpr float fadingTime = 0.3f;  // in seconds

  static constexpr int NumElement = 5;
  static constexpr int MaxNumPlayer = 4;
  static constexpr int MaxNumEnemy = 4;           // in a wave
  static constexpr int MaxNumEnemyAndParts = 16;  // with parts that are targets of their own
  static constexpr int MaxNumGem = 36;

  // The camera of the user interface, in design units.
  static constexpr float WidaCamWidth = 640, WidaCamHeight = 1136;
  static constexpr float WidaCamX = 0, WidaCamY = 0;
  static constexpr float WidaCamTop = 568, WidaCamBottom = -568;
  static constexpr float WidaCamLeft = -320, WidaCamRight = 320;
  static constexpr float camWidthToHeight = 1.775f;

  // A point of the battle, moved by the offset, then scaled, is a point of the user interface.
  static constexpr float toWidaCamScale = 1136.0f / 6;
  static constexpr float toWidaCamOffsetX = 200, toWidaCamOffsetY = 0;
  // A point of the user interface, scaled, then moved by the offset, is a point of the battle.
  static constexpr float toGPCamScale = 6.0f / 1136;
  static constexpr float toGPCamOffsetX = -200, toGPCamOffsetY = 0;

  // The battle's 2D camera, in world units.
  static constexpr float gpCamWidth = 3.383662f, gpCamHeight = 6;
  static constexpr float gpCamX = -200, gpCamY = 0;
  static constexpr float gpCamTop = 3, gpCamBottom = -3;
  static constexpr float gpCamLeft = -201.69183f, gpCamRight = -198.30817f;

  // Where bubbles are.
  static constexpr float bubbleAreaTop = 3, bubbleAreaBottom = -0.54f;
  static constexpr float bubbleAreaBottomForWall = -0.79f;
  static constexpr float bubbleAreaLeft = -201.69183f, bubbleAreaRight = -198.30817f;
  static constexpr float bubbleAreaX = -200, bubbleAreaY = 1.23f;

  // Layers, and the masks that select them.
  static constexpr int UI2DLayer = 8;
  static constexpr int GPSceneLayer = 10, GPSceneMask = 1 << GPSceneLayer;
  static constexpr int GP3DLayer = 11, GP3DMask = 1 << GP3DLayer;
  static constexpr int GPEnemyMonsterLayer = 12, GPEnemyMonsterMask = 1 << GPEnemyMonsterLayer;
  static constexpr int BubbleLayer = 14, BubbleMask = 1 << BubbleLayer;
  static constexpr int WallLayer = 15, WallMask = 1 << WallLayer;
  static constexpr int GUIDETECTIONMASK = ~(BubbleMask | WallMask);

  static constexpr engine::Vector3 hidedPos{-10000, -10000, 0};  // outside every camera
  static constexpr engine::Vector3 gpEnemySpawnPos{0, 306.5f, 117};
  static constexpr engine::Vector3 gp2DCamPos{-200, 0, -125};
  // Cameras that draw names and icons off screen.
  static constexpr engine::Vector3 activeSkillNameRenderCamPos{-7500, 11000, -4500};
  static constexpr engine::Vector3 playerIconRenderCamPos{-7500, 17000, -4500};
};
