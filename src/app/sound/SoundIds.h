/*
 * Ids for music, effects and voices whose spelling is data: `SoundManager` turns an id into text
 * with `EnumName` and uses it as the clip name or as part of its path, so renaming an id asks for
 * another file. The values of `SfxId` and `VoiceOver` also index the arrays that cache clips, with
 * `Count` as the size. `PlayRandomVO` walks neighbouring values, so the order of `VoiceOver`
 * matters too: `VO_Gacha_1` to `VO_Gacha_4` offers three lines, since no `VO_Gacha_3` stands
 * between them. `CharaVoiceId` needs no `Count`, as its ids are only used as text.
 */
#pragma once

#include <cstdint>

#include "engine/objects/EnumNames.h"

// What the sound service can play. The names are those of the sound files.

// clang-format off
enum class BgmId : int32_t {
  // `PlayBackgroundMusic` compares against this id and drops the fade-in for it, while the music
  // before it may still fade out.
  PZ_main_theme_3,  // title and menus
  ZBattle_3,        // battles that name none
  SE_3021,          // while cards are drawn
  BGM_TOS_BATTLE, BGM_TOS_BATTLE_DUNGEON, BGM_TOS_BOSS, BGM_TOS_BOSS_DUNGEON
};

// A new effect belongs before `Count`: what stands there has a slot in the cache, and
// `PlaySoundEffect` returns for `Count` and beyond before it would index the array. Positions do
// not follow the digits in the names. Counting from 0, `SE_1001` is the fifth entry and has slot
// 4; the 63 sounds fill slots 0 to 62, `Count` is 63 and `None` is 64.
NAMED_ENUM(SfxId,
  SE_0000, SE_0001, SE_0002, SE_0003, SE_1001, SE_1002, SE_1005, SE_1007, SE_1008, SE_1009, SE_1017,
  SE_1018, SE_1019, SE_1020, SE_2000, SE_2002, SE_2003, SE_2004, SE_2007, SE_2008, SE_2009, SE_2010,
  SE_2012, SE_2014, SE_2016, SE_2018, SE_2019, SE_2020, SE_2021, SE_2022, SE_2023, SE_2024, SE_2025,
  SE_2026, SE_2027, SE_2028, SE_2029, SE_2030, SE_2031, SE_2032, SE_2033, SE_2034, SE_2035, SE_2036,
  SE_3002, SE_3006, SE_3007, SE_3008, SE_3009, SE_3010, SE_3017, SE_3018, SE_3019, SE_3020,
  battle_rush_gage_up, battle_rush_gage_max, battle_rush_button_appearance, battle_rush_button_tap,
  battle_rush_button_start, battle_rush_attack, battle_rush_final_attack, battle_rush_team_cutin,
  battle_rush_spine_cutin,
  Count,
  None,    // for buttons that stay silent
  Default  // ends the effect that plays, and plays nothing
);

// Lines of the guide character.
NAMED_ENUM(VoiceOver,
  VO_Adventure_1, VO_Adventure_2, VO_Adventure_3, VO_Adventure_4, VO_Adventure_5, VO_Battle_1,
  VO_Battle_2, VO_Battle_3, VO_Battle_4, VO_Battle_5, VO_Battle_6, VO_Battle_7, VO_Battle_8, VO_Battle_9,
  VO_Battle_10, VO_DL_1, VO_DL_2, VO_Drama_14, VO_Drama_15, VO_Drama_16, VO_FB_1, VO_FB_2, VO_Gacha_1,
  VO_Gacha_2, VO_Gacha_4, VO_Growth_1, VO_Growth_2, VO_Growth_3, VO_Guild_1, VO_Guild_2, VO_Guild_3,
  VO_Guild_4, VO_Inventory_2, VO_Inventory_3, VO_Inventory_4, VO_Inventory_6, VO_Inventory_7,
  VO_Inventory_8, VO_Inventory_9, VO_Inventory_10, VO_Landing_1, VO_Landing_2, VO_Landing_3, VO_Landing_4,
  VO_Landing_5, VO_Landing_6, VO_Mail_1, VO_Mail_2, VO_Mission_1, VO_New_1, VO_New_2, VO_New_3, VO_New_4,
  VO_Reward_1, VO_Reward_2, VO_Reward_3, VO_Reward_4, VO_Reward_5, VO_Setting_1, VO_Setting_2, VO_Shop_1,
  VO_Shop_2, VO_Shop_3, VO_Shop_4, VO_Shop_5, VO_Shop_6, VO_Shop_7, VO_Shop_8, VO_Shop_9,
  Count
);

// Kinds of lines that each character has.
NAMED_ENUM(CharaVoiceId,
  VO_Battle_Start_01, VO_Battle_Start_02, VO_Battle_Attack_01, VO_Battle_Attack_02, VO_Battle_Lose_01,
  VO_Battle_Lose_02, VO_Battle_Lose_03, VO_Battle_Skill_01, VO_Battle_Skill_02, VO_Battle_Skill_03,
  VO_Battle_buff_01, VO_Battle_buff_02, VO_Battle_buff_03, VO_Battle_debuff_01, VO_Battle_debuff_02,
  VO_Battle_debuff_03, VO_Battle_Damage_01, VO_Battle_Damage_02, VO_Battle_Damage_03, VO_Battle_Damage_04,
  VO_Battle_Crush_01, VO_Battle_Crush_02, VO_Battle_Win_01, VO_Battle_Win_02, VO_Grow_Skillup_01,
  VO_Grow_Skillup_02, VO_Grow_Skillup_03, VO_Grow_Skillup_04, VO_Limitover_01, VO_Limitover_02,
  VO_Limitover_03, VO_Limitover_04, VO_Limitover_05, VO_Newarrival, VO_Nonact, VO_Login, VO_Mypage_01,
  VO_Mypage_02, VO_Mypage_03, VO_Mypage_04, VO_Mypage_05, VO_Morning, VO_Evening, VO_Night, VO_Newyear,
  VO_Valentine, VO_Whiteday, VO_Holiday, VO_Halloween, VO_Xmas, VO_Endyear, VO_Celebration, VO_Spring,
  VO_Summer, VO_Autumn, VO_Winter, VO_Hello, VO_Like_01, VO_Like_02, VO_Dislike_01, VO_Dislike_02,
  VO_Emotion_01, VO_Emotion_02, VO_Emotion_03, VO_Emotion_04, VO_Emotion_05, VO_Emotion_06, VO_Emotion_07,
  VO_Emotion_08, VO_Reply_02, VO_Reply_01, VO_Reply_03, VO_Reply_04, VO_Sad_01, VO_Sad_02, VO_Laugh_01,
  VO_Laugh_02, VO_Yes, VO_No, VO_Thankyou, VO_Sorry, VO_Trouble, VO_Hate, VO_Callon, VO_Please,
  VO_Goodbye, VO_Despair, VO_Sigh, VO_Loseheart, VO_Painful, VO_Question, VO_Surprise, VO_Regret, VO_Shy,
  VO_Humming, VO_Silence, VO_Kuchiguse, VO_Character_01, VO_Character_02, VO_Character_03,
  VO_Character_04, VO_Character_05, VO_Character_06, VO_Character_07, VO_Character_08, VO_Character_09,
  VO_Character_10, VO_Still, VO_1stAnniversary, VO_2stAnniversary, VO_3stAnniversary, VO_Title
);
// clang-format on
