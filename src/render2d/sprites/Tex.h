/*
 * Numbers the sprites at compile time and keeps their names as text from the same list. `SPRITES`
 * gives the first name the atlas number shifted left by 16 bits, and the enum counts on by one
 * from there; `Names` holds the same words joined with commas. `LoadedAtlas::Load` splits that
 * text and puts the name at place n into row n, and `RowOf` takes the row from an id's low 16
 * bits. So a name's place here decides its id, while its drawing is found in the atlas by the name
 * itself.
 */
#pragma once

// The sprites of the battle's three atlases. An id has the atlas in its high 16 bits and the sprite's place
// in the atlas's list in the low ones, so runs can be counted through: `Tex::main::TIMER_0 + digit`. A
// constant is named like its drawing in content/atlases/GPPackedTextures/; each list is sorted without regard
// to case.
#define SPRITES(atlas, first, ...)                   \
  enum : int { first = (atlas) << 16, __VA_ARGS__ }; \
  static constexpr const char* Names = #first ", " #__VA_ARGS__;

// clang-format off
struct Tex {
  // Atlas 0, so an id here is simply the place in the list: `arrowLaunch0` is 0, `enemyShadow` 7,
  // `KILL` 12 and the last, `WAVE_WAVETEXT`, 78. The number given to `SPRITES` must also be this
  // atlas's index in `Collections` in TexManager.cpp. With two entries swapped there, ids would be
  // looked up in the wrong atlas.
  struct Cutin {
    // Digits can be counted through only inside an unbroken run. `TOTALWAVEFIRST_0` to
    // `TOTALWAVEFIRST_9` take 51 to 60, so digit 3 is `TOTALWAVEFIRST_0 + 3`. `TOTALWAVE_1`
    // follows at 61 and has no zero: digit 3 is `TOTALWAVE_1 + 2`, and `TOTALWAVE_1 - 1` would
    // show `TOTALWAVEFIRST_9`. The thirty `ropefire_` frames, 13 to 42, can be given to
    // `TexObjSheetAnimation::Frames` by their first and last id.
    SPRITES(0,
      arrowLaunch0, arrowLaunch1, arrowLaunch2, arrowLaunch3, arrowLaunch4, arrowLaunch5, arrowLaunch6,
      enemyShadow, hitWall0, hitWall1, hitWall2, hitWall3, KILL, ropefire_00000, ropefire_00001,
      ropefire_00002, ropefire_00003, ropefire_00004, ropefire_00005, ropefire_00006, ropefire_00007,
      ropefire_00008, ropefire_00009, ropefire_00010, ropefire_00011, ropefire_00012, ropefire_00013,
      ropefire_00014, ropefire_00015, ropefire_00016, ropefire_00017, ropefire_00018, ropefire_00019,
      ropefire_00020, ropefire_00021, ropefire_00022, ropefire_00023, ropefire_00024, ropefire_00025,
      ropefire_00026, ropefire_00027, ropefire_00028, ropefire_00029, SURVIVE, TIMESUP_BACKGROUND,
      TIMESUP_BACKSHADOW, TIMESUP_LIGHTING, TIMESUP_ORITEXT, TIMESUP_REDLIGHTSMOKE, TIMESUP_REDSHADOW,
      TIMESUP_TEXTHIGHTLIGHT, TOTALWAVEFIRST_0, TOTALWAVEFIRST_1, TOTALWAVEFIRST_2, TOTALWAVEFIRST_3,
      TOTALWAVEFIRST_4, TOTALWAVEFIRST_5, TOTALWAVEFIRST_6, TOTALWAVEFIRST_7, TOTALWAVEFIRST_8,
      TOTALWAVEFIRST_9, TOTALWAVE_1, TOTALWAVE_2, TOTALWAVE_3, TOTALWAVE_4, TOTALWAVE_5, TOTALWAVE_6,
      TOTALWAVE_7, TOTALWAVE_8, TOTALWAVE_9, wave1, wave2, wave3, wave4, WAVECUTIN_BACKGROUND,
      WAVECUTIN_BACKGROUNDSHADOW, WAVECUTIN_EFFECT, WAVE_STROKE, WAVE_WAVETEXT)
  };

  // Atlas 1, so its ids start at 1 << 16 = 65536: `shieldstep1_01` is 65544 and the last,
  // `shieldstep2_14`, 65568. Shifting 65544 right by 16 gives atlas 1 again, and masking it with
  // 65535 gives row 8. A sum that goes past the last name, such as 65569, still compiles, but
  // `RowOf` throws for it.
  struct enemyShield {
    // The three runs have 8, 11 and 14 frames and lie directly behind each other, so a count that
    // goes too far shows the next run's drawing and raises no error: `shieldstep1_01 + 11` is
    // `shieldstep2_01`. The names count from 1, so frame n of a run is its first id plus n - 1.
    SPRITES(1,
      bossshield_eletric_01, bossshield_eletric_02, bossshield_eletric_03, bossshield_eletric_04,
      bossshield_eletric_05, bossshield_eletric_06, bossshield_eletric_07, bossshield_eletric_08,
      shieldstep1_01, shieldstep1_02, shieldstep1_03, shieldstep1_04, shieldstep1_05, shieldstep1_06,
      shieldstep1_07, shieldstep1_08, shieldstep1_09, shieldstep1_10, shieldstep1_11, shieldstep2_01,
      shieldstep2_02, shieldstep2_03, shieldstep2_04, shieldstep2_05, shieldstep2_06, shieldstep2_07,
      shieldstep2_08, shieldstep2_09, shieldstep2_10, shieldstep2_11, shieldstep2_12, shieldstep2_13,
      shieldstep2_14)
  };

  // Atlas 2, with ids from 2 << 16 = 131072: `allClearDmgMultiplier` is 131072 and `arrow0`
  // 131074. A name added in the middle moves up the id of every name behind it. Code that uses the
  // constants follows at the next build, but a number written down elsewhere would then mean
  // another sprite. Spelling counts too, since `Load` logs an error for a name the atlas lacks.
  struct main {
    // Digits sort before letters and the underscore after both, which puts the `_1P` names behind
    // `WAVETOTAL_9` and can split a run. `BOX_TXT_00` stands between `BOX_TXT_0` and `BOX_TXT_1`,
    // so `BOX_TXT_0 + 1` is not the digit 1. `ATB_1P_DOT` and `ATB_2P_DOT` are two apart, with an
    // icon between them. The six `iconText` sets follow each other in tens: `iconTextFire0` is
    // `iconTextDark0 + 10`.
    SPRITES(2,
      allClearDmgMultiplier, ANGERBAR, arrow0, arrow1, arrow2, arrow3, arrow4, arrow5, arrow6, arrow7,
      ARROW_BASE11, ARROW_CHAIN, ARROW_HEAD, ARROW_LEVEL0_TXT, ARROW_LEVEL1_TXT, ARROW_LEVEL2_TXT,
      ARROW_LEVEL3_TXT, ARROW_LEVEL4_TXT, ARROW_LEVEL5_TXT, ARROW_LEVEL6_TXT, ARROW_LEVEL7_TXT,
      ARROW_LEVEL8_TXT, ARROW_LEVEL9_TXT, ARROW_LEVEL_TXT, ATB_1P_DOT, ATB_1P_ICON, ATB_2P_DOT, ATB_2P_ICON,
      ATB_3P_DOT, ATB_3P_ICON, ATB_4P_DOT, ATB_4P_ICON, ATB_BAR, ATB_ENEMY_DOT, ATB_ENEMY_ICON, ATKDOWN,
      ATKUP, AUDIO_BUTTON, AUDIO_EMOJI, AUDIO_REC, BLUE_PSKILL, BOX_A02_TXT, BOX_A_ICON, BOX_B02_TXT,
      BOX_B_ICON, BOX_C_ICON, BOX_MULTIPLIER, BOX_TXT_0, BOX_TXT_00, BOX_TXT_1, BOX_TXT_2, BOX_TXT_3,
      BOX_TXT_4, BOX_TXT_5, BOX_TXT_6, BOX_TXT_7, BOX_TXT_8, BOX_TXT_9, break_icon, BUBBLEDOWN, BUBBLEUP,
      Bubble_30_00000, Bubble_30_00001, Bubble_30_00002, Bubble_30_00003, Bubble_30_00004, Bubble_30_00005,
      Bubble_30_00006, Bubble_30_00007, Bubble_30_00008, Bubble_30_00009, Bubble_30_00010, Bubble_30_00011,
      Bubble_30_00012, Bubble_30_00013, Bubble_30_00014, Bubble_30_00015, Bubble_30_00016, Bubble_30_00017,
      Bubble_30_00018, Bubble_30_00019, Bubble_30_00020, Bubble_30_00021, Bubble_30_00022, Bubble_30_00023,
      Bubble_30_00024, Bubble_30_00025, Bubble_30_00026, Bubble_30_00027, Bubble_30_00028, Bubble_30_00029,
      BUFF_ATK, BUFF_debuff, BUFF_DEF, BUFF_HEAL, BUFF_ICON, BUFF_OTHER, BUFF_SPD, BURN, CDARK, CD_0, CD_1,
      CD_2, CD_3, CD_4, CD_5, CD_6, CD_7, CD_8, CD_9, CD_DOT, CFIRE, CGRASS, CHEAL, CheckAtkTypeNorm,
      CheckAtkTypeNormSpecial, CheckAtkTypeSpecial, circleHintGreen, circleHintRed, clearAllBubbles, CLIGHT,
      CNET, COMBO_0, COMBO_1, COMBO_2, COMBO_3, COMBO_4, COMBO_5, COMBO_6, COMBO_7, COMBO_8, COMBO_9,
      COMBO_COMBO, CSPLIT, CTURN, CWATER, damage_spot, damage_spot_hit, darkIcon, deathBar, DEFDOWN,
      DELAY1SEC, DELAY2SEC, DELAY3SEC, DELAY4SEC, DIETXT_0, DIETXT_1, DIETXT_2, DIETXT_3, DIETXT_4, DIETXT_5,
      DIETXT_6, DIETXT_7, DIETXT_8, DIETXT_9, DIETXT_TITLE, DMGREDUCE, elementShield, elementShieldSmallIcon,
      EMOJI_BUTTON, EMOJI_PANEL_BG, EMOJI_PANEL_HAPPY, EMOJI_PANEL_LOVE, EMOJI_PANEL_SIGH,
      EMOJI_PANEL_SPEECHLESS, EMOJI_PANEL_SURPRISE, EMOJI_PANEL_SWEAT, EMPTY_LOGO_00, ENEMY_ELEMENT_ICON_BG,
      ENEMY_HP, ENEMY_HP02_BG, ENEMY_HP_BG, ENEMY_SKILL_ICON, FEAR, feverEnter, FEVER_BG, FEVER_COUNT0_TXT,
      FEVER_COUNT1_TXT, FEVER_COUNT2_TXT, FEVER_COUNT3_TXT, FEVER_COUNT4_TXT, FEVER_COUNT5_TXT,
      FEVER_COUNT6_TXT, FEVER_COUNT7_TXT, FEVER_COUNT8_TXT, FEVER_COUNT9_TXT, FEVER_FRAME, FEVER_GAGE,
      FEVER_GAGE_MAX, FEVER_MAX_TXT, FEVER_OVERLAY, FEVER_TXT, fireIcon, fire_spot, fire_spot_hit, GemDmgX2,
      GemShield, GOLD_PSKILL, GP, grassIcon, HEADER_BTNR_SETTING, HEALDOWN, HEALUP, HIT_0, HIT_1, HIT_2,
      HIT_3, HIT_4, HIT_5, HIT_6, HIT_7, HIT_8, HIT_9, HIT_Percent, HL_BLUE, HL_DARK, HL_GREEN, HL_LIGHT,
      HL_RED, HP_NUMBER00, HP_NUMBER01, HP_NUMBER02, HP_NUMBER03, HP_NUMBER04, HP_NUMBER05, HP_NUMBER06,
      HP_NUMBER07, HP_NUMBER08, HP_NUMBER09, HP_NUMBER10, iconAllDmgShield, iconBound, iconDark, iconFire,
      iconGrass, iconLarge, iconLight, iconNormDmg, iconSpecial, iconSpecialDmg, iconTextDark0, iconTextDark1,
      iconTextDark2, iconTextDark3, iconTextDark4, iconTextDark5, iconTextDark6, iconTextDark7, iconTextDark8,
      iconTextDark9, iconTextFire0, iconTextFire1, iconTextFire2, iconTextFire3, iconTextFire4, iconTextFire5,
      iconTextFire6, iconTextFire7, iconTextFire8, iconTextFire9, iconTextGrass0, iconTextGrass1,
      iconTextGrass2, iconTextGrass3, iconTextGrass4, iconTextGrass5, iconTextGrass6, iconTextGrass7,
      iconTextGrass8, iconTextGrass9, iconTextLight0, iconTextLight1, iconTextLight2, iconTextLight3,
      iconTextLight4, iconTextLight5, iconTextLight6, iconTextLight7, iconTextLight8, iconTextLight9,
      iconTextNorm0, iconTextNorm1, iconTextNorm2, iconTextNorm3, iconTextNorm4, iconTextNorm5, iconTextNorm6,
      iconTextNorm7, iconTextNorm8, iconTextNorm9, iconTextWater0, iconTextWater1, iconTextWater2,
      iconTextWater3, iconTextWater4, iconTextWater5, iconTextWater6, iconTextWater7, iconTextWater8,
      iconTextWater9, iconWater, lightIcon, LINEDOWN, LINEUP, LOWERUI_ACTIVEBORDER, LOWERUI_ARROW,
      LOWERUI_ARROW_01, LOWERUI_BAR_BG, LOWERUI_BAR_BG_ON, LOWERUI_BAR_BORDER, LOWERUI_INACTIVEBORDER,
      LOWERUI_PLAYER1_BAR_HPTEX, LOWERUI_PLAYER1_BAR_MPTEX, miss, MPText_0, MPText_1, MPText_2, MPText_3,
      MPText_4, MPText_5, MPText_6, MPText_7, MPText_8, MPText_9, MPTExt_Comma, MPTExt_Minus, netBubbleEffect,
      new_arrow_head, ObstacleBlockA, ObstacleBlockB, ObstacleHP1, ObstacleHP2, ObstacleHP3, ObstacleNT1,
      ObstacleNT2, ObstacleNT3, ObstacleNT_BlockA, ObstacleNT_BlockB, ObstacleNT_PIECE1, ObstacleNT_PIECE2,
      ObstacleNT_PIECE3, ObstacleNT_PIECE4, ObstacleNT_PIECE5, OBSTACLEPIECE1, OBSTACLEPIECE2, OBSTACLEPIECE3,
      OBSTACLEPIECE4, OBSTACLEPIECE5, ObstacleStatusAddMP, ObstacleStatusAddMPLight, OBSTACLESTATUSATK,
      OBSTACLESTATUSATKLIGHT, OBSTACLESTATUSHEAL, OBSTACLESTATUSHEALLIGHT, ObstacleStatusReduceDmg,
      ObstacleStatusReduceDmgLight, OBSTACLESTATUSSPEED, OBSTACLESTATUSSPEEDLIGHT, PassiveSkill, PLAYER_BG,
      PROVOKE, RECOVER_, RECOVER_0, RECOVER_1, RECOVER_2, RECOVER_3, RECOVER_4, RECOVER_5, RECOVER_6,
      RECOVER_7, RECOVER_8, RECOVER_9, reflection_icon, reflectShield, RETIRE_00, RUSH_BTN, RUSH_BTN_BG1,
      RUSH_BTN_FRAME02, RUSH_BTN_ON, Sec1, Sec2, Sec3, Sec4, shieldIconDark, shieldIconFire, shieldIconGrass,
      shieldIconLight, shieldIconSpecial, shieldIconWater, shot_icon, SILENCE, SKILL, SLOW, SPDDOWN, SPDUP,
      squareObstacle, startHintInner, startHintOutter, startMarkBottom, startMarkCenter, startMarkLeft,
      startMarkRight, startMarkTop, start_mark, start_mark_light, TIMER_0, TIMER_1, TIMER_2, TIMER_3, TIMER_4,
      TIMER_5, TIMER_6, TIMER_7, TIMER_8, TIMER_9, TIMER_BG, TIMER_ENEMY_ELEMENT_ICON_BG, TIMER_FOREGROUND,
      TIMER_TXT_1, TIMER_TXT_2, TIMER_TXT_3, TIMER_TXT_4, TIMER_TXT_5, TIMER_TXT_6, TIMER_TXT_7, TIMER_TXT_8,
      TIMER_TXT_9, TIME_BAR, TIME_BAR_BG, TIRED, T_HP_BAR, T_HP_BAR_BG, waterIcon, WAVE, WAVECURRENT_0,
      WAVECURRENT_1, WAVECURRENT_2, WAVECURRENT_3, WAVECURRENT_4, WAVECURRENT_5, WAVECURRENT_6, WAVECURRENT_7,
      WAVECURRENT_8, WAVECURRENT_9, WAVESLASH, WAVETOTAL_0, WAVETOTAL_1, WAVETOTAL_2, WAVETOTAL_3,
      WAVETOTAL_4, WAVETOTAL_5, WAVETOTAL_6, WAVETOTAL_7, WAVETOTAL_8, WAVETOTAL_9, _1P_BG_DOWNER,
      _1P_BG_UPPER, _1P_BUFF_ICON_BG, _1P_DEBUFF_ICON_BG, _1P_ELEMENT_ICON, _1P_ELEMENT_ICON_BG, _1P_GP,
      _1P_HP_BAR, _1P_PLAYERNAME, _1P_SKILL_BUTTON, _1P_SKILL_BUTTON_ACTIVE, _1P_SKILL_RECT, _1P_SKILL_TEXT,
      _1P_SKILL_TURN0_TXT, _1P_SKILL_TURN1_TXT, _1P_SKILL_TURN2_TXT, _1P_SKILL_TURN3_TXT, _1P_SKILL_TURN4_TXT,
      _1P_SKILL_TURN5_TXT, _1P_SKILL_TURN6_TXT, _1P_SKILL_TURN7_TXT, _1P_SKILL_TURN8_TXT, _1P_SKILL_TURN9_TXT,
      _2P_GP, _2P_SKILL_RECT, _3P_GP, _4P_BG_DOWNER, _4P_BG_UPPER, _4P_GP, _4P_HP_BAR, _5P_GP, _6P_FACE1)
  };
};
// clang-format on

#undef SPRITES
