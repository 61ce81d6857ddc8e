/*
 * Gives the battle's drawing code one table of depths as compile-time constants, so that the
 * stacking of the layers is settled in one place. MaskQuad, for one, uses such a value as the z of
 * its position.
 */
#pragma once

// How far from the viewer the battle's layers lie: smaller ones are drawn over larger ones.
namespace GP {

// The values fall from 70 at the back to -120 at the front. Names that share a value, such as the
// cut-ins at -120, get no order among themselves from their depth.
struct ZLayer2D {
  static constexpr float Background = 70;
  static constexpr float obstacle = 45;
  static constexpr float tmpPlayerFaceBack = 40;
  static constexpr float uiBackground = -20;
  static constexpr float playerTargetPoint = -25, enemyBar = -25;
  static constexpr float uiForeGround = -30, aTBBar = -30;
  static constexpr float uiText = -35;
  static constexpr float obstacleFront = -37;
  static constexpr float bubble = -40;
  static constexpr float specialBubble = -47;
  static constexpr float playerNormAtkCutin = -50;
  static constexpr float playerFace = -55;
  static constexpr float teamHP = -56;
  static constexpr float playerShootingLine = -57;
  static constexpr float playerFaceArrow = -60;
  static constexpr float playerBar = -65;
  static constexpr float projectileEffect = -70;
  static constexpr float playerFaceEffect = -75;
  static constexpr float playerSkillIcon = -80;
  static constexpr float atkEffect = -85;
  static constexpr float dmgText = -90;
  static constexpr float emoji = -95;
  // Lies between emoji and currentPlayer, so a mask at this depth covers the former and leaves the
  // latter in front.
  static constexpr float cutInMask = -97;
  static constexpr float currentPlayer = -100;
  static constexpr float currentPlayerEfffect = -105;
  static constexpr float dmgTextFront = -110, startPointHint = -110;
  static constexpr float skillPercentTxt = -115;
  static constexpr float clearAllCutin = -120, enterFeverCutin = -120, activeSkillCutin = -120,
                         spineMonsterCutin = -120, waveCutin = -120, endGameCutIn = -120;
};

struct ZLayer3D {
  static constexpr float Player = 2.5f, PlayerShield = 3.5f;
};

}  // namespace GP
