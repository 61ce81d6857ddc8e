/*
 * Turns text rows into floors, chapters, stories and map areas, and answers what a story looks
 * like, when it is open and which items a run begins with. Record hands out the columns one after
 * the other, so the order of the arguments is the order of the columns. A story resolves its
 * chapter ids while it is read, through GrowthInfoController, whereas the asset rows are looked up
 * at the time of the call. It also fills its item pool then, from which GetUnlockSkills draws
 * later.
 */
#include "growth/GrowthStory.h"

#include <algorithm>

#include "data/cards/Tutor.h"
#include "data/game/GameSetting.h"
#include "data/records/Record.h"
#include "engine/math/Random.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthEnums.h"
#include "growth/GrowthInfoController.h"
#include "server/logic/UserProfileLogic.h"

DESCRIBE(GrowthChallengeInfo, FloorInfo, {"userTeam", &GrowthChallengeInfo::userTeam},
         {"floorChallenges", &GrowthChallengeInfo::_floorChallenges})

std::string GrowthChapterAssetInfo::chapterName() const {
  return Common::Locale::Get("GROWTH_CHAPTER_" + std::to_string(chapterId));
}

// One Record is read from front to back, so the steps must keep the order of the columns: six
// fields, three challenges, then the block and the factors.
std::shared_ptr<GrowthChallengeInfo> GrowthChallengeInfo::FromJson(std::string_view json) {
  auto floor = std::make_shared<GrowthChallengeInfo>();
  std::vector<int32_t> monsters;
  std::vector<float> factors;
  Record fields(json, 9);
  fields(floor->id, floor->name, floor->waveCount, floor->sceneId, floor->bgmId, monsters);
  // A column without a challenge is left out and not kept as null, so the list can be shorter than
  // three and an index in it need not be the column's.
  for (int i = 0; i < 3; ++i)
    if (auto challenge = FloorChallenge::FromJson(fields.Next(), ','))
      floor->AddChallenge(std::move(challenge));
  fields(floor->block, factors);
  // With fewer than three factors the remaining ones keep their initial values; further ones are
  // ignored.
  std::copy_n(factors.begin(), std::min<size_t>(factors.size(), 3), floor->difficultyFactors.begin());
  floor->floorType = Game::BattleType::Growth;
  floor->maxTurnNum = 99;
  if (monsters.empty()) return floor;
  floor->userTeam = std::make_shared<UserTeam>("GrowthChallengeInfo", 3);
  constexpr int32_t master = Tutor::USE_INFO_STATE_VALUE;
  // The team has three slots, so monsters after the third are ignored. These tutors are built here
  // from the row, with the monster id serving as the unique id.
  for (size_t i = 0; i < std::min<size_t>(monsters.size(), 3); ++i)
    floor->userTeam->SetCardAtIndex(std::make_shared<Tutor>(Tutor::Values{.monsterId = monsters[i],
                                                                          .level = 1,
                                                                          .extendedMaxLevel = 10,
                                                                          .hp = master,
                                                                          .atk = master,
                                                                          .spd = master,
                                                                          .skillLevel = 1,
                                                                          .uniqueId = uint32_t(monsters[i])}),
                                    int32_t(i));
  return floor;
}

namespace Growth {

std::shared_ptr<GrowthChapterInfo> GrowthChapterInfo::FromJson(std::string_view json, char separator) {
  auto chapter = std::make_shared<GrowthChapterInfo>();
  Record(json, separator, 4)(chapter->chapterId, chapter->chapterName, chapter->startTime, chapter->endTime);
  return chapter;
}
const GrowthChapterAssetInfo& GrowthChapterInfo::assetInfo() const {
  // Static because a reference is returned: a local would be gone by the time the caller reads it.
  static const GrowthChapterAssetInfo none;
  auto asset = GrowthInfoController::GetInstance()->GetChapterAsset(chapterId);
  return asset ? *asset : none;
}

std::shared_ptr<GrowthStoryInfo> GrowthStoryInfo::FromJson(std::string_view json, char separator) {
  auto story = std::make_shared<GrowthStoryInfo>();
  std::vector<int32_t> chapters[numChapters];
  CV::Timestamp display, start, end;
  Record(json, separator, 9)(story->storyId, story->storyName, story->lockedCardIds, chapters[0], chapters[1],
                             chapters[2], display, start, end);
  // An id that the controller doesn't know is dropped without a gap, so a section can end up
  // shorter than its column, or empty.
  for (size_t section = 0; section < numChapters; ++section)
    for (int32_t id : chapters[section])
      if (auto chapter = GrowthInfoController::GetInstance()->GetChapter(id))
        story->_chapters[section].push_back(std::move(chapter));
  // The row has three times and the interval takes four, so the end fills the last two.
  story->eventInterval = {display, start, end, end};
  // Not a column of the row: the stories read here share this one pool.
  story->SetupSkillPool("-1,1,15,1,20,1,30,1,35,40,1,45");
  return story;
}

int32_t GrowthStoryInfo::numRounds() const {
  return numChapters * Game::Growth::MaxRoundPerChapter;
}
const GrowthStoryAssetInfo& GrowthStoryInfo::assetInfo() const {
  static const GrowthStoryAssetInfo none;
  auto asset = GrowthInfoController::GetInstance()->GetStoryAsset(storyId);
  return asset ? *asset : none;
}
int32_t GrowthStoryInfo::ticket() const {
  return Game::GameSetting::Growth::enterFloorTicket();
}

// For a VIP the interval with the later end wins as a whole, its start included; on equal ends it
// is the VIP one. An event without limits stays as it is.
CV::EventInterval GrowthStoryInfo::interval() const {
  auto* profile = UserProfileLogic::GetInstance();
  if (eventInterval.IsNoLimit() || !profile->IsVip()) return eventInterval;
  CV::EventInterval vip = profile->GetVipInterval();
  return eventInterval.endTime > vip.endTime ? eventInterval : vip;
}

// Keeps ids and running sums in two lists of equal length, matched by index. The pairs -1:1, 15:1,
// 20:1, 30:1, 35:40 and 1:45 give the sums 1, 2, 3, 4, 44 and 89. Calling it again replaces the
// pool, and a last id without a weight is ignored.
void GrowthStoryInfo::SetupSkillPool(std::string_view rawData) {
  _nativeSkillIds.clear();
  _nativeSkillChanceLevel.clear();
  int32_t sum = 0;
  for (Record fields(rawData, ','); fields.HasMore();) {
    int32_t id = 0, weight = 0;
    fields(id);
    if (!fields.HasMore()) break;
    fields(weight);
    sum += weight;
    if (std::find(_nativeSkillIds.begin(), _nativeSkillIds.end(), id) != _nativeSkillIds.end()) {
      Debug::LogWarning("Shouldn't set same skill chance!, story: " + std::to_string(storyId));
      continue;
    }
    _nativeSkillIds.push_back(id);
    _nativeSkillChanceLevel.push_back(sum);
  }
}

// Takes the first item left whose running sum reaches the chance. With the sums 1, 2, 3, 4, 44 and
// 89, a chance of 30 gives item 35 and one of 50 gives item 1.
std::vector<int32_t> GrowthStoryInfo::GetUnlockSkills() const {
  std::vector<int32_t> drawn, left = _nativeSkillIds;
  if (left.empty() || _nativeSkillChanceLevel.back() == 0) return drawn;
  for (int draw = 0; draw < 3; ++draw) {
    int32_t chance = engine::Random::Range(1, _nativeSkillChanceLevel.back() + 1);
    for (size_t i = 0; i < left.size(); ++i)
      if (_nativeSkillChanceLevel[i] >= chance && left[i] != -1) {
        // Marking the drawn item as -1 keeps it from being drawn twice. The sums stay as they are,
        // so its share passes to the next item left; if none follows, this draw gives nothing and
        // the result is shorter than three.
        drawn.push_back(std::exchange(left[i], -1));
        break;
      }
  }
  return drawn;
}

std::shared_ptr<WorldInfo> WorldInfo::FromJson(std::string_view json) {
  auto world = std::make_shared<WorldInfo>();
  Record(json, 5)(world->world_id, world->name, world->hero_ids, world->state, world->bgm);
  return world;
}

}  // namespace Growth
