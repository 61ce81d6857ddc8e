#pragma once

#include <cstdint>

// The enumerations that server records, tables and screens share. Their numbers travel as decimal text, so
// each has an explicit one; a number that names no member is carried through unchanged.
namespace Game {

enum class ContentType : int32_t {
  None = 0,
  Coin = 1,
  Diamond = 2,
  Stamina = 3,
  Ticket = 4,
  SoulRoll = 5,
  Fragment = 6,
  ItemConsume = 7,
  MaxStamina = 10,
  MaxTicket = 11,
  InventorySlots = 12,
  FriendPoint = 13,
  Tutor = 20,
  MultiTutor = 21,
  Hero = 30,
  MultiHero = 31,
  GrowthItem = 40,
  MultiGrowthItem = 41,
  LuckyDrawTicket = 50,
  LuckyDrawCoin = 51,
  LevelUpCard = 60,
  MaxLevelUpCard = 61,
  ExpRoll = 70,
  DungeonKey = 90,
  NewChest = 100,
  StaminaPoint = -3,
  Chest = -30
};

enum class ItemType : int32_t {
  GrowthItem = 1,
  LuckyDrawTicket = 2,
  LuckyDrawCoin = 3,
  LevelUpCard = 4,
  MaxLevelUpCard = 5,
  ExpRoll = 6,
  ItemConsume = 12
};

enum class Element : int32_t {
  None = 0,
  Water = 1,
  Fire = 2,
  Grass = 3,
  Light = 4,
  Dark = 5,
  Heart = 6,
  COUNT = 7
};

enum class Rare : int32_t { N = 10, R = 20, SR = 30, UR = 40 };
enum class Role : int32_t { HP = 1, ATK = 2, SPD = 3, SKIN = 4 };
enum class Gender : int32_t { Male = 1, Female = 2, Undefine = 3 };
enum class Tier : int32_t {
  T8 = 1,
  T7 = 2,
  T6 = 3,
  T5 = 4,
  T4 = 5,
  T3 = 6,
  T2 = 7,
  T1 = 8,
  S1 = 9,
  S2 = 10,
  S3 = 11
};
enum class Rank : int32_t { G = 0, F = 1, E = 2, D = 3, C = 4, B = 5, A = 6, S = 7 };
enum class Race : int32_t { None = 0, Human = 1, Dragon = 2, God = 3, Orc = 4 };
enum class TeamType : int32_t { Offense = 0, Defense = 1 };
enum class FavouriteIcon : int32_t {
  none = 0,
  star = 1,
  stick = 2,
  cross = 3,
  shield = 4,
  sword = 5,
  COUNT = 6
};

// C7 is the lowest class; the player sees 8 minus the value.
enum class PvpClass : int32_t {
  NONE = 0,
  C7 = 1,
  C6 = 2,
  C5 = 3,
  C4 = 4,
  C3 = 5,
  C2 = 6,
  C1 = 7,
  COUNT = 8,
  LOWEST = 1,
  HIGHEST = 7
};

enum class BasicAttribute : int32_t { HP = 1, ATK = 2, SPD = 3, ARRAY_CAPACITY = 4, COUNT = 3 };
enum class SkillCategory : int32_t { ActiveSkill = 0, PassiveSkill = 1, BossSkill = 2, BossPassiveSkill = 3 };
enum class BattleType : int32_t { Growth = 1, PVE = 2, PVP = 3, MainLine = 4, Hell = 5, Tutorial = 9999 };
enum class ZoneType : int32_t {
  Normal = 1,
  Event = 2,
  MainLine = 3,
  Other = 4,
  Boss = 5,
  Hell = 6,
  Dungeon = 7,
  Daily = 8,
  Search = 9
};
enum class ChestType : int32_t { Wooden = 1, Golden = 2, Super = 3, ARRAY_CAPACITY = 4 };
enum class GameEventType : int32_t {
  DailyLogin = 1,
  EventDailyLogin = 2,
  ReverseDailyLogin = 3,
  NormalZoneSuspendEvent = 4,
  BingoEvent = 5,
  SubmitHeroEvent = 6,
  BattlePointEvent = 7,
  BattleEvilEvent = 8
};
enum class FloorRefreshReasonType : int32_t {
  None = 0,
  CoolDownFinish = 1,
  EnoughStamina = 2,
  NotEnoughStamin = 3
};
enum class RankingStatus : int32_t { Increase = 0, Decrease = 1, NoChange = 2 };
enum class Member : int32_t { Level = 0, Lastlogin = 1 };
enum class IngredientType : int32_t { Equipment = 0, Building = 1 };
enum class FacebookRequestObjectType : int32_t { die = 0 };
enum class MultiplayInviteType : int32_t { Line = 0, Whatsapp = 1, Other = 2, Guild = 3 };
enum class LocalNotificationType : int32_t {
  PushNotification = 0,
  FullStamina = 1,
  FullTicket = 2,
  NDayLogin = 3,
  RewardExpire = 4,
  FreeDraw = 5,
  Other = 6
};
enum class LoadAssetType : int32_t {
  Localization = 0,
  Sound = 1,
  MonsterIcon = 2,
  MonsterIconLong = 3,
  COUNT = 4
};

// Floors and dungeons.
enum class DungeonFloorType : int32_t { Battle = 1, Skip = 2 };
enum class BattleChallengeType : int32_t {
  ELIMINATE = 1,
  SURVIVAL = 2,
  ABSORB = 3,
  COMBO = 4,
  SPECIFIC_COMBO = 5
};
enum class BattleLimitationType : int32_t { NO_ELEMENT = 1 };
enum class Difficulty : int32_t { NONE = 0, Easy = 1, Normal = 2, Hard = 3, COUNT = 3, ARRAY_CAPACITY = 4 };

// Missions.
enum class MissionGroupType : int32_t { Common = 1, BingoEvent = 2, OfferHeroEvent = 3 };
enum class MissionConditionType : int32_t {
  NONE = 0,
  HERO_TIER = 1,
  HERO_ATK = 2,
  HERO_SPD = 3,
  HERO_HP = 4,
  HERO_ELEMENT = 5,
  HERO_GENDER = 6,
  HERO_SKILL = 7
};
enum class MissionClaimReasonType : int32_t { None = 0, StaminaFull = 1, TicketFull = 2 };

// Gacha, shop and mail.
enum class ShopPurchaseReasonType : int32_t {
  None = 0,            // a reset is possible, an item can be bought
  Free = 1,            // the draw is free now
  Asset = 2,           // the player can pay
  FallbackAsset = 3,   // the player can pay, with the fallback cost
  MeetLimit = 4,       // too few cards left, or no purchases left
  MeetUpperLimit = 5,  // the pool is still full
  LackAsset = 6,
  NotAvailable = 7,  // unknown, outside its time or closed
  WrongRequest = 8   // the draw count or the machine's type does not fit
};
enum class ShopType : int32_t { Normal = 1, LevelUpItem = 2 };
enum class Interval : int32_t { None = 0, Daily = 1, Weekly = 2, Monthly = 3, Infinity = 4 };
enum class MailType : int32_t { Compensation = 1, Reward = 2, System = 3 };

// The sort orders of cards; each card keeps one key for each.
enum class Order : int32_t {
  CreateTimeDesending = 0,
  CreateTimeAscending = 1,
  RareDesending = 2,
  RareAscending = 3,
  LevelDesending = 4,
  LevelAscending = 5,
  AtkDesending = 6,
  AtkAscending = 7,
  HpDesending = 8,
  HpAscending = 9,
  SpdDesending = 10,
  SpdAscending = 11,
  ElementDesending = 12,
  ElementAscending = 13,
  PvpBonusDesending = 14,
  PvpBonusAscending = 15,
  EventPvpBonusDesending = 16,
  EventPvpBonusAscending = 17,
  IdDesending = 18,
  IdAscending = 19,
  SkillLevelDesending = 20,
  SkillLevelAscending = 21,
  LimitStepDesending = 22,
  LimitStepAscending = 23,
  COUNT = 24,
  UNKNOWN = 25,
  // Items are sorted by their amounts under the first two.
  AmountDesending = 0,
  AmountAscending = 1
};

namespace Growth {

// What a card's level and family bonuses improve in a raising run.
enum class CardLevelBonusType : int32_t {
  None = 0,
  StartScore = 1,
  AppearAtBestTrainingType = 2,
  ExtraExpA = 3,
  ExtraExpB = 4,
  ExtraExpC = 5,
  ExtraExpD = 6,
  Score80AndAppearAtBestTrainBonus = 7,
  InjuryDown = 8,
  EnergyCostDown = 9,
  EventBonusUp = 10,
  RandomEventUnlock = 11,
  TrainingExtraBonus = 12,
  AppearAtBestTrainingExtraHp = 13,
  AppearAtBestTrainingExtraAtk = 14,
  AppearAtBestTrainingExtraHeal = 15,
  AppearAtTraining = 16,
  SKBonus = 17,
  DISCBonus = 18,
  ScoreExtraHpBonus = 19,
  ScoreExtraAtkBonus = 20,
  ScoreExtraSpeedBonus = 21,
  StartHp = 22,
  StartAtk = 23,
  StartSpeed = 24,
  SelfSKBonus = 25,
  SelfDISCBonus = 26,
  InjuryEvent = 27,
  Count = 28
};

}  // namespace Growth
}  // namespace Game
