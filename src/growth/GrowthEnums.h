/*
 * Shares the limits, default hero values and vocabularies on which the raising simulation runs.
 * Table loaders turn cell text into the `NAMED_ENUM` types by member name, so renaming a member
 * there also changes which cells can be read. The live machine uses `State` while a stored run
 * uses `Phase`, and the two number their stages differently.
 */
#pragma once

#include <cstdint>

#include "engine/objects/EnumNames.h"

// The enumerations of the raising simulation. Tables name their members.
namespace Game::Growth {

inline constexpr int32_t MaxChapter = 3, MaxRoundPerChapter = 15;
inline constexpr int32_t NumGrowthEventAppear = 4;  // the offers of a round
inline constexpr int32_t MaxEnergy = 100, MaxAbility = 99999, MaxExp = 9999, MaxScore = 100;
inline constexpr int32_t TutorEventExtraScore = 2;  // for a tutor whom the event is about
inline constexpr int32_t NPCTrainingScore = 6;
inline constexpr int32_t LittleHeroDefaultHP = 500, LittleHeroDefaultATK = 100, LittleHeroDefaultSPEED = 100;
inline constexpr int32_t LittleHeroDefaultEXPA = 80, LittleHeroDefaultEXPB = 0, LittleHeroDefaultEXPC = 0,
                         LittleHeroDefaultEXPD = 0;

// The states of a run's machine.
NAMED_ENUM(State, GrowthBeginStory = 0, GrowthBegin = 1, GrowthCommand = 2, GrowthBattle = 3,
           GrowthEndBattle = 4, GrowthPostDrama = 5, GrowthPostDramaBattle = 6, GrowthPostDramaEndBattle = 7,
           GrowthEnd = 8, GrowthEndChapter = 9, GrowthPreEndStoryPhase1 = 10, GrowthPreEndStoryBattle1 = 11,
           GrowthPreEndStoryEndBattle1 = 12, GrowthPreEndStoryPhase2 = 13, GrowthPreEndStoryBattle2 = 14,
           GrowthPreEndStoryEndBattle2 = 15, GrowthPreEndStoryPhase3 = 16, GrowthPreEndStoryBattle3 = 17,
           GrowthPreEndStoryEndBattle3 = 18, GrowthEndStory = 19);
// What a stored run knows of its state.
enum class Phase : int32_t {
  // These numbers differ from those of `State`: the end of a chapter is 10 here and 9 there,
  // `PreEndStoryPhase2` is 7 here and 13 there. Convert case by case, not with a cast. They are no
  // timeline either, as `PostDramaBattle` is 5 and `PostDramaEndBattle` is 9.
  PreCommand = 0,
  Command = 1,
  Battle = 2,
  EndBattle = 3,
  PostCommand = 4,
  PostDramaBattle = 5,
  PreEndStoryPhase1 = 6,
  PreEndStoryPhase2 = 7,
  PreEndStoryPhase3 = 8,
  PostDramaEndBattle = 9,
  EndChapter = 10,
  PreEndStoryBattle1 = 11,
  PreEndStoryEndBattle1 = 12,
  PreEndStoryBattle2 = 13,
  PreEndStoryEndBattle2 = 14,
  PreEndStoryBattle3 = 15,
  PreEndStoryEndBattle3 = 16,
  EndStory = 17
};

enum class ExpType : int32_t { A = 0, B = 1, C = 2, D = 3 };
// An event whose training cell is empty keeps `None`. A to D have the same numbers as in
// `ExpType`; E has no counterpart there.
NAMED_ENUM(TrainingType, A = 0, B = 1, C = 2, D = 3, E = 4, None = 5);
enum class Command : int32_t { NONE = 0, CURE = 1, SLEEP = 2, TRAINING = 3, DATING = 4, HURT = 5 };
enum class EventOrderType : int32_t {
  PreDrama = 0,
  PostDrama = 1,
  EndStory1 = 2,
  EndStory2 = 3,
  EndStory3 = 4
};
// `ReadName` turns the text of a cell into capitals before it looks for a member. `Count` is the
// number of kinds, 0 to 20, and has to grow with them.
NAMED_ENUM(EventResult, RPGEND = 0, EN = 1, SCORE = 2, SPSCORE = 3, NPCSCORE = 4, AB = 5, EXP = 6, GIRL = 7,
           STATUS = 8, REC = 9, SK = 10, DISC = 11, BATTLE = 12, ENDSTORY = 13, FLAG = 14, BGM = 15, BG = 16,
           BINGO = 17, RESTENERY = 18, DEDULL = 19, RPGLV = 20, Count = 21);
NAMED_ENUM(TriggerCondition, SCORE = 0, GIRL = 1, GIRLCOUNT = 2, STATUS = 3, ROUND = 4, CHAPTER = 5,
           ABILITY = 6, EVENT = 7, NOEVENT = 8, ENERGY = 9, NOENERGY = 10, FLAG = 11, NOFLAG = 12, TUTOR = 13,
           NOTUTOR = 14, LASTEVENTTYPE = 15, NPCSCORE = 16, RPGLV = 17, NORPGLV = 18);
NAMED_ENUM(StatusGroup, GOOD = 0, BAD = 1);
// A status yields its value as a plain number for these types except `POINTCOST`, `DEDULL` and
// `RANDOMGOOD`; see `LittleHeroStatusInfo::ApplyEffect`.
NAMED_ENUM(StatusType, SCORE = 0, INJURE = 1, POINTCOST = 2, SKIPTRAIN = 3, RESTENERY = 4, BADSCORE = 5,
           BADINJURE = 6, STARTENERY = 7, DEDULL = 8, EVENT = 9, RANDOMGOOD = 10);
// Starts at 1, so a record that is still zero-initialised holds none of these.
enum class EventBonusAffectedType : int32_t {
  Story = 1,
  TutorAll = 2,
  TutorElement = 3,
  TutorRole = 4,
  TutorId = 5
};
enum class EventBonusEffectType : int32_t {
  StoryStartResult = 1,
  StoryEndResult = 2,
  StoryEachRoundResult = 3,
  StoryStartStatus = 4,
  StoryEventElement = 5,
  TutorEachStartResult = 21,
  TutorStartResult = 22,
  TutorEachAppearInEvent = 23,
  TutorExtraLevelBonus = 24,
  TutorEachExtraScore = 25,
  TutorAppearUp = 26
};

}  // namespace Game::Growth
