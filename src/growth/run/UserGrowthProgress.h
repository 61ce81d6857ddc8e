#pragma once

#include <map>

#include "engine/objects/Value.h"
#include "growth/GrowthTutor.h"
#include "growth/UserTutorTeam.h"
#include "growth/hero/LittleHero.h"

namespace Growth {

class GrowthStoryInfo;

// The whole of one raising run. It is stored as one record, and resumed from it.
class UserGrowthProgress {
 public:
  static const engine::ClassInfo& Class();
  static constexpr const char* CurrentVersion = "1.0";
  using Command = Game::Growth::Command;
  using Ids = std::vector<int32_t>;
  using Variables = std::map<int32_t, engine::Value>;  // those of the story player

  // --- What it began with ---
  std::string version = CurrentVersion;
  std::string storyHash;  // by which the server knows it; empty for a run without the server
  int32_t currentStoryId = 0;
  std::shared_ptr<LittleHero> littleHero = std::make_shared<LittleHero>();
  std::shared_ptr<UserTutorTeam> tutorTeam = std::make_shared<UserTutorTeam>();  // of `GrowthTutor`s
  NPCs npcs;
  Ids items;
  std::vector<std::string> familyBonusTriggered;  // "monster id#required monster id"
  // From the campaigns.
  std::vector<GrowthResultInfo> storyStartResults, storyEndResults, storyEachRoundResults;
  std::array<int32_t, 6> storyEventElement{};  // percent on the weight of each type of training

  std::shared_ptr<GrowthStoryInfo> story() const;  // null once the server has withdrawn it
  Tutors GetTutors() const;                        // in the order of the slots, without the empty ones
  // Null for an empty slot and for an unknown id.
  std::shared_ptr<GrowthTutor> GetTutorAtIndex(int32_t slot) const;
  std::shared_ptr<GrowthTutor> GetTutor(int32_t tutorId) const;
  std::shared_ptr<GrowthNPC> GetNPC(int32_t monsterId) const;
  Tutors GetAllGirlFriends() const;
  int32_t GetNumGirlFriends() const { return static_cast<int32_t>(GetAllGirlFriends().size()); }
  Ids GetLockedEvents() const;  // that some tutor could unlock, and none has

  // --- Where it stands ---
  bool isStarted = false;  // its opening has begun
  bool isEntered = false;  // the player has seen its first round
  int32_t currentChapterId = 0;
  Game::Growth::Phase currentPhase = Game::Growth::Phase::PreCommand;
  Command currentCommand = Command::NONE;     // of the story that is playing; none for an offer
  Command currentSubCommand = Command::NONE;  // while a tutor's event for a command is drawn
  int32_t currentEventId = 0;                 // whose story is playing
  std::string currentBackground, currentBGM;

  int32_t GetCurrentRound() const { return _currentRoundIndex + 1; }  // of the whole story
  void ToNextRound() { ++_currentRoundIndex; }
  bool IsInLastRound() const { return GetCurrentRound() >= Game::Growth::MaxChapter * RoundsInChapter; }
  int32_t currentSectionIndex() const { return _currentRoundIndex / RoundsInChapter; }
  int32_t currentRoundRemain() const { return RoundsInChapter - _currentRoundIndex % RoundsInChapter; }
  int32_t GetDisplayMaxRound() const { return RoundsInChapter; }
  int32_t GetDisplayCurrentRound() const;  // within the chapter
  int32_t GetDisplayCurrentChapter() const;

  // The events that are still to follow in this phase; none before they are listed.
  void SetEndStoryEventList(std::optional<Ids> list) { _endStoryEventList = std::move(list); }
  std::optional<Ids>& GetEndStoryEventList() { return _endStoryEventList; }
  bool isEventListLeftOver = false;  // a battle ended their round before they were played

  // --- What has happened ---
  void AddTriggeredEvent(int32_t eventId, int32_t result);
  bool IsEventTriggered(int32_t eventId) const;
  int32_t GetLastTriggeredEvent() const { return _eventsTriggered.empty() ? 0 : _eventsTriggered.back(); }
  const Ids& GetEventIdHistory() const { return _eventsTriggered; }
  const Ids& GetEventResultHistory() const { return _eventsTriggeredResult; }
  int32_t GetEventFlag(int32_t flag) const;  // -1 while it isn't set
  void SetEventFlag(int32_t flag, int32_t value) { _eventFlags[flag] = value; }
  void AddChallengeTriggered(int32_t challengeId) { _challengesTriggered.push_back(challengeId); }
  void AddChallengeCompleted(int32_t challengeId) { _challengesCompleted.push_back(challengeId); }

  // --- Skills and exps. A skill's id is that of a learning item. ---
  int32_t UnlockPassiveSkill(int32_t skillId, int32_t count);  // gives the levels unlocked
  bool IsPassiveSkillUnlocked(int32_t skillId) const;
  const Ids& GetUnlockedPassiveSkills() const { return _unlockedPassiveSkills; }  // once for every level
  int32_t AddPassiveSkillDiscount(int32_t skillId, int32_t deltaDiscountLevel);   // gives the levels gained
  const std::vector<SkillDiscount>& passiveSkillDiscounts() const { return _passiveSkillDiscounts; }
  std::optional<SkillDiscount> GetPassiveSkillDiscount(int32_t skillId) const;
  int32_t GetPassiveSkillConsumeExp() const;  // what the learned ones cost
  void UpdateExpEarned(int32_t deltaExps, Game::Growth::ExpType expType);
  int32_t totalExpEarned() const { return _totalExpEarned; }
  // Of the chapter that has just ended.
  int32_t totalExpEarnedForLastChapter() const;
  int32_t totalSkillUnlockedForLastChapter() const;

  // --- For storing ---
  int32_t currentRandSeed = 0;
  void SaveRandSeed();
  void RestoreRandSeed() const;
  void SaveDramaVariableTable(Variables table) { _dramaVariableTable = std::move(table); }
  const std::optional<Variables>& GetDramaVariableTable() const { return _dramaVariableTable; }
  bool IsPlayable() const;  // whether what was read is a run that this game can have stored

  // --- For the server ---
  std::string GetGrowthResultForServer() const;
  std::string GetDatedTutorForServer() const;
  std::string GetGrowthChallengeResultForServer() const;

 private:
  static constexpr int32_t RoundsInChapter = Game::Growth::MaxRoundPerChapter;
  bool _HasSoundCompany() const;

  int32_t _currentRoundIndex = 0;
  std::optional<Ids> _endStoryEventList;
  Ids _eventsTriggered, _eventsTriggeredResult;
  std::map<int32_t, int32_t> _eventFlags;
  Ids _challengesTriggered, _challengesCompleted;
  Ids _unlockedPassiveSkills;
  std::vector<SkillDiscount> _passiveSkillDiscounts;
  Exps _expResult = littleHero->exps, _expLost{};
  int32_t _totalExpEarned = 0;
  std::map<int32_t, int32_t> _totalExpEarnedPerChapter, _totalSkillUnlockedPerChapter;  // by section
  std::optional<Variables> _dramaVariableTable;
};

}  // namespace Growth
