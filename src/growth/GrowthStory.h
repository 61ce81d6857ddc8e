#pragma once

#include <array>

#include "data/player/UserTeam.h"
#include "data/stages/FloorData.h"
#include "data/stages/FloorInfo.h"
#include "foundation/time/Timestamp.h"

// How a chapter and a story look and sound: rows of the tables "GrowthChapter" and "GrowthStory".
struct GrowthChapterAssetInfo {
  int32_t chapterId = 0;
  std::array<std::string, 3> backgrounds;
  std::string defaultBackground, defaultBGM;
  std::string chapterName() const;
};
struct GrowthStoryAssetInfo {
  int32_t storyId = 0, imageId = 0;
  bool isVisible = false;  // on the story map
  std::string backgroundImg, openingSubtitle, openingSoundEffect;
};

// The floor of a battle inside a raising run.
class GrowthChallengeInfo : public FloorInfo {
 public:
  static const engine::ClassInfo& Class();
  static std::shared_ptr<GrowthChallengeInfo> FromJson(std::string_view json);

  const std::vector<std::shared_ptr<FloorChallenge>>& GetChallenges() const { return _floorChallenges; }
  void AddChallenge(std::shared_ptr<FloorChallenge> challenge) {
    _floorChallenges.push_back(std::move(challenge));
  }
  std::shared_ptr<UserTeam> userTeam;  // null where the player brings the team

 private:
  std::vector<std::shared_ptr<FloorChallenge>> _floorChallenges;
};

namespace Growth {

struct GrowthChapterInfo {
  static std::shared_ptr<GrowthChapterInfo> FromJson(std::string_view json, char separator = '|');
  const GrowthChapterAssetInfo& assetInfo() const;  // an empty one without a row

  int32_t chapterId = 0;
  std::string chapterName;
  CV::Timestamp startTime, endTime;
};

// A story in which a run is played, in three sections with a chapter each.
class GrowthStoryInfo {
 public:
  using Chapters = std::vector<std::shared_ptr<GrowthChapterInfo>>;
  static constexpr int32_t numChapters = 3;

  // The chapters have to be known before.
  static std::shared_ptr<GrowthStoryInfo> FromJson(std::string_view json, char separator = '|');

  int32_t storyId = 0;
  std::string storyName;
  std::vector<int32_t> lockedCardIds;
  CV::EventInterval eventInterval;

  int32_t numRounds() const;
  const Chapters& GetChapters(int32_t sectionIndex) const { return _chapters.at(size_t(sectionIndex)); }
  const GrowthStoryAssetInfo& assetInfo() const;  // an empty one without a row
  bool isVisible() const { return assetInfo().isVisible; }
  bool isAvailable() const { return eventInterval.IsAvailable() && isVisible(); }
  CV::EventInterval interval() const;  // as this player sees it
  const std::string& backGround() const { return assetInfo().backgroundImg; }
  const std::string& OpSubtitleData() const { return assetInfo().openingSubtitle; }
  const std::string& OpSoundData() const { return assetInfo().openingSoundEffect; }
  int32_t ticket() const;  // what a run costs

  // Passive learning items that a run begins with: up to three, drawn by weight from "id,weight,id,weight…".
  // An item of −1 stands for none.
  void SetupSkillPool(std::string_view rawData);
  std::vector<int32_t> GetUnlockSkills() const;

 private:
  std::array<Chapters, numChapters> _chapters;
  std::vector<int32_t> _nativeSkillIds, _nativeSkillChanceLevel;  // the weights are running sums
};

// An area of the stage map.
struct WorldInfo {
  enum STATE : int32_t { CLOSE = 0, OPEN = 1 };
  static std::shared_ptr<WorldInfo> FromJson(std::string_view json);
  bool isAvailable() const { return state == OPEN; }

  int32_t world_id = 0;
  std::string name;
  std::vector<int32_t> hero_ids;
  STATE state = CLOSE;
  int32_t bgm = 0;
};

}  // namespace Growth
