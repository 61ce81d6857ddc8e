/*
 * Numbers the kinds of battle effects. The handler uses the value as an index into its pools and
 * the name as part of a template's path, so renaming an entry changes which template is loaded.
 */
#pragma once

#include <cstdint>

// The effects of a battle. Each has a template of its name below GPEffects/.
// clang-format off
enum class GPEffectType : int32_t {
  // Counting starts at 1, so slot 0 of the handler's array belongs to no effect.
  enemyBirth = 1, enemyAtk,
  player0AtkA, player1AtkA, player2AtkA, player3AtkA,
  HP_recover_Player, HP_recover_Monster,
  Vedov_Appear_EDIT,
  Buff_effect_all_user_debuff_V2, Buff_effect_all_user_V2, Buff_effect_monster_V2, Debuff_effect_monster,
  Vedov_Idle_effect_EDIT,
  Enemy_Buff_effect_burn, Enemy_Buff_effect_scare, Enemy_Buff_effect_silence, Enemy_Buff_effect_slow,
  Player_Buff_effect_burn, Player_Buff_effect_scare, Player_Buff_effect_silence, Player_Buff_effect_slow,
  PlayerNormalEffect, PlayerNormalEffectB, PlayerNormalEffectC, PlayerElementIconEffect,
  Player_Icon_Alive, Skill_Fight_Effect, Player_Skill_Fire, Time_Effect,
  player0AtkB, player0AtkC, player1AtkB, player1AtkC, player2AtkB, player2AtkC, player3AtkB, player3AtkC,
  Death_Effect_V2, Vedov_Effect_blow, Boss_blackhole, RetributeShield,
  Peal_Effect_blow_DmgX2, Peal_Effect_blow_Shield, FeverAttack,
  // Has to stay last, because it sizes that array; an entry behind it would make `pools.at` throw.
  Count
};
// clang-format on
