/*
 * Keeps the state of one run and answers questions about it. The table below names the members for
 * storing, and IsPlayable tells whether their values fit together and lie within the game's
 * limits. During play, events, unlocked skills and exps are added to lists and tallies; those kept
 * per chapter are keyed by currentSectionIndex(), so the round index must be right before anything
 * is added. At the end, the same lists are joined into the texts that the server gets. Names,
 * limits and prices come from the master data, which the run refers to by id.
 */
#include "growth/run/UserGrowthProgress.h"

#include <algorithm>

#include "foundation/containers/MArray.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/Debug.h"
#include "growth/GrowthInfoController.h"

namespace Growth {

using Run = UserGrowthProgress;

// The texts are the names in the stored form and need not match the members: eventsToFollow is
// _endStoryEventList. A member that is missing here is not described for storing.
DESCRIBE(UserGrowthProgress, engine::NoBase, {"version", &Run::version}, {"storyHash", &Run::storyHash},
         {"storyId", &Run::currentStoryId}, {"hero", &Run::littleHero}, {"tutorTeam", &Run::tutorTeam},
         {"npcs", &Run::npcs}, {"items", &Run::items}, {"familyBonuses", &Run::familyBonusTriggered},
         {"startResults", &Run::storyStartResults}, {"endResults", &Run::storyEndResults},
         {"eachRoundResults", &Run::storyEachRoundResults}, {"eventElement", &Run::storyEventElement},
         {"isStarted", &Run::isStarted}, {"isEntered", &Run::isEntered},
         {"chapterId", &Run::currentChapterId}, {"phase", &Run::currentPhase},
         {"command", &Run::currentCommand}, {"eventId", &Run::currentEventId},
         {"background", &Run::currentBackground}, {"bgm", &Run::currentBGM},
         {"roundIndex", &Run::_currentRoundIndex}, {"eventsToFollow", &Run::_endStoryEventList},
         {"isEventListLeftOver", &Run::isEventListLeftOver}, {"events", &Run::_eventsTriggered},
         {"eventResults", &Run::_eventsTriggeredResult}, {"flags", &Run::_eventFlags},
         {"challenges", &Run::_challengesTriggered}, {"challengesWon", &Run::_challengesCompleted},
         {"unlockedSkills", &Run::_unlockedPassiveSkills}, {"discounts", &Run::_passiveSkillDiscounts},
         {"expResult", &Run::_expResult}, {"expLost", &Run::_expLost}, {"totalExp", &Run::_totalExpEarned},
         {"expPerChapter", &Run::_totalExpEarnedPerChapter},
         {"skillsPerChapter", &Run::_totalSkillUnlockedPerChapter}, {"randSeed", &Run::currentRandSeed},
         {"variables", &Run::_dramaVariableTable})

namespace {

int32_t ValueOr(const std::map<int32_t, int32_t>& table, int32_t key, int32_t otherwise) {
  // Uses find, as operator[] would add the missing key and does not work on a const map.
  auto found = table.find(key);
  return found == table.end() ? otherwise : found->second;
}

std::string Listed(std::span<const int32_t> numbers) {
  return CV::IntArray::JoinToString(numbers, ",");
}

template <class List, class TextOf = std::identity>
std::string Joined(const List& list, std::string_view separator, TextOf textOf = {}) {
  std::string text;
  // The first item is known by its address, not its value, so equal items are still separated: 3
  // and 3 give "3,3". An empty list gives an empty text, and front() is never called on it.
  for (const auto& item : list) (text += &item == &list.front() ? "" : separator) += textOf(item);
  return text;
}

}  // namespace

// --- Tutors and rivals ---

std::shared_ptr<GrowthStoryInfo> Run::story() const {
  return GrowthInfoController::GetInstance()->GetStory(currentStoryId);
}

std::shared_ptr<GrowthTutor> Run::GetTutorAtIndex(int32_t slot) const {
  // Null for an empty slot and also for a card that is no GrowthTutor.
  return std::dynamic_pointer_cast<GrowthTutor>(tutorTeam->GetCardAtIndex(slot));
}

Tutors Run::GetTutors() const {
  Tutors tutors;
  // Empty slots are left out, so an index in the result is not a slot: with slot 1 empty, the
  // tutor of slot 2 comes at index 1.
  for (int32_t slot = 0; slot < tutorTeam->teamSize(); ++slot)
    if (auto tutor = GetTutorAtIndex(slot)) tutors.push_back(std::move(tutor));
  return tutors;
}

std::shared_ptr<GrowthTutor> Run::GetTutor(int32_t tutorId) const {
  // Compares the ids of the cards themselves; the first match decides, even if it turns out to be
  // no GrowthTutor and gives null.
  for (int32_t slot = 0; slot < tutorTeam->teamSize(); ++slot)
    if (auto card = tutorTeam->GetCardAtIndex(slot); card && card->monsterId() == tutorId)
      return GetTutorAtIndex(slot);
  return nullptr;
}

std::shared_ptr<GrowthNPC> Run::GetNPC(int32_t monsterId) const {
  auto npc = std::ranges::find(npcs, monsterId, &GrowthNPC::monsterId);
  return npc == npcs.end() ? nullptr : *npc;
}

Tutors Run::GetAllGirlFriends() const {
  Tutors tutors = GetTutors();
  std::erase_if(tutors, [](const auto& tutor) { return !tutor->isGirlFriend(); });
  return tutors;
}

Run::Ids Run::GetLockedEvents() const {
  const Tutors tutors = GetTutors();
  Ids locked;
  for (const auto& tutor : tutors) std::ranges::copy(tutor->GetbonusEvents(), std::back_inserter(locked));
  // A second pass, after all events are gathered, because one tutor may unlock what another
  // brings. If A brings 1 and 2, B brings 3 and has unlocked 2, then 1 and 3 stay locked,
  // whichever slot each has.
  for (const auto& tutor : tutors)
    for (int32_t unlocked : tutor->GetUnlockedbonusEvent()) std::erase(locked, unlocked);
  return locked;
}

// --- Rounds and history ---

int32_t Run::GetDisplayCurrentRound() const {
  // The index counts from 0. With 6 rounds to a chapter, say, index 5 shows as 6 and index 6 as 1.
  // Once the last round is over, the remainder would start again at 1, so the full number is shown
  // instead.
  const bool isOver = story() && _currentRoundIndex >= story()->numRounds();
  return isOver ? RoundsInChapter : _currentRoundIndex % RoundsInChapter + 1;
}

int32_t Run::GetDisplayCurrentChapter() const {
  const int32_t chapter = currentSectionIndex() + 1;
  // Keeps the number from passing the last chapter when the rounds are over.
  return story() ? std::min(chapter, GrowthStoryInfo::numChapters) : chapter;
}

void Run::AddTriggeredEvent(int32_t eventId, int32_t result) {
  // The two lists belong together by index, so they must grow together. An event that happens
  // twice is listed twice.
  _eventsTriggered.push_back(eventId);
  _eventsTriggeredResult.push_back(result);
}

bool Run::IsEventTriggered(int32_t eventId) const {
  return std::ranges::find(_eventsTriggered, eventId) != _eventsTriggered.end();
}

int32_t Run::GetEventFlag(int32_t flag) const {
  // -1 marks a flag that was never set, as distinct from one set to 0.
  return ValueOr(_eventFlags, flag, -1);
}

// --- Skills and exps ---

int32_t Run::UnlockPassiveSkill(int32_t skillId, int32_t count) {
  const auto* master = GrowthInfoController::GetInstance();
  const auto item = master->GetPassiveSkillItemInfo(skillId);
  if (!item) {
    Debug::LogError("There is no learning item " + std::to_string(skillId));
    return 0;
  }
  // The list holds a skill's id once for each unlocked level. With 3 levels, 1 of them unlocked
  // and a count of 5, 2 are still locked, so 2 are added and returned.
  const auto locked = std::ssize(item->unlockSkills) - std::ranges::count(_unlockedPassiveSkills, skillId);
  const int32_t levels = std::min(count, static_cast<int32_t>(locked));
  // Covers a skill that is fully unlocked as well as a count of zero or less, which must not reach
  // the insertion below.
  if (levels <= 0) return 0;
  _unlockedPassiveSkills.insert(_unlockedPassiveSkills.end(), static_cast<size_t>(levels), skillId);
  _totalSkillUnlockedPerChapter[currentSectionIndex()] += levels;
  // Sorted after each change, so readers find the ids in the master's order. Ids unknown to it
  // count as 0, and equal ones stay in the order in which they were unlocked.
  std::ranges::stable_sort(_unlockedPassiveSkills, {}, [master](int32_t id) {
    const auto info = master->GetPassiveSkillItemInfo(id);
    return info ? info->sortOrder : 0;
  });
  return levels;
}

bool Run::IsPassiveSkillUnlocked(int32_t skillId) const {
  return std::ranges::count(_unlockedPassiveSkills, skillId) > 0;
}

int32_t Run::AddPassiveSkillDiscount(int32_t skillId, int32_t deltaDiscountLevel) {
  auto discount = std::ranges::find(_passiveSkillDiscounts, skillId, &SkillDiscount::skillId);
  // Each skill has one entry at most, made at its first discount. The insertion may move the
  // vector's contents, so the iterator is taken anew from its result.
  if (discount == _passiveSkillDiscounts.end())
    discount = _passiveSkillDiscounts.insert(discount, {.skillId = skillId});
  return discount->LevelUp(deltaDiscountLevel);
}

std::optional<SkillDiscount> Run::GetPassiveSkillDiscount(int32_t skillId) const {
  auto discount = std::ranges::find(_passiveSkillDiscounts, skillId, &SkillDiscount::skillId);
  return discount == _passiveSkillDiscounts.end() ? std::nullopt : std::optional(*discount);
}

int32_t Run::GetPassiveSkillConsumeExp() const {
  // May be null, when there is no global discount, and is passed on as such.
  const auto global = littleHero->GetGlobalSkillDiscount();
  int32_t sum = 0;
  for (int32_t id : littleHero->learnedPassiveSkills)
    if (const auto item = GrowthInfoController::GetInstance()->GetPassiveSkillItemInfo(id)) {
      // A skill without a discount of its own starts from an empty one, so that the global
      // discount still applies to it.
      const int32_t discount =
          GetPassiveSkillDiscount(id).value_or(SkillDiscount()).ChainedDiscount(global.get());
      // Rounded down for each skill, not for the sum: 150 exps at a discount of 15 cost 127, and
      // two such skills 254, not 255.
      sum += item->expsRequired[0] * (100 - discount) / 100;
    }
  return sum;
}

void Run::UpdateExpEarned(int32_t deltaExps, Game::Growth::ExpType expType) {
  const auto type = static_cast<size_t>(expType);
  // A loss comes as a negative delta. It lowers the totals and is also added up as a positive
  // number: +10 and then -4 leave a result of 6 and a loss of 4.
  _totalExpEarned += deltaExps;
  _expResult.at(type) += deltaExps;
  _expLost.at(type) += std::max(-deltaExps, 0);
  _totalExpEarnedPerChapter[currentSectionIndex()] += deltaExps;
}

int32_t Run::totalExpEarnedForLastChapter() const {
  // In the first chapter the key is -1, which gives 0.
  return ValueOr(_totalExpEarnedPerChapter, currentSectionIndex() - 1, 0);
}

int32_t Run::totalSkillUnlockedForLastChapter() const {
  return ValueOr(_totalSkillUnlockedPerChapter, currentSectionIndex() - 1, 0);
}

// --- For storing ---

void Run::SaveRandSeed() {
  // Only the sequence GrowthSystem is kept; RestoreRandSeed must set the same one.
  currentRandSeed = RandLib::GetSeed(RandLib::Sequence::GrowthSystem);
}

void Run::RestoreRandSeed() const {
  RandLib::SetSeed(RandLib::Sequence::GrowthSystem, currentRandSeed);
}

bool Run::IsPlayable() const {
  using namespace Game::Growth;
  // Both ends are included.
  auto isWithin = [](auto value, auto least, auto most) { return least <= value && value <= most; };
  auto isExp = [&](int32_t exp) { return isWithin(exp, 0, MaxExp); };
  auto isAbility = [&](int32_t ability) { return isWithin(ability, 1, MaxAbility); };
  // An extra discount must not be present in a run that is to go on.
  auto isOfLevel = [](const SkillDiscount& discount) { return discount.discountExtra == 0; };
  const LittleHero& hero = *littleHero;
  // The round index may equal the product, which is the state after the last possible round. An
  // ability has to be at least 1, while exps and energy may be 0.
  return _HasSoundCompany() && isWithin(currentPhase, Phase::PreCommand, Phase::EndStory) &&
         isWithin(_currentRoundIndex, 0, MaxChapter * RoundsInChapter) &&
         std::ranges::all_of(hero.exps, isExp) &&
         std::ranges::all_of(std::array{hero.hp, hero.atk, hero.spd}, isAbility) &&
         isWithin(hero.currentEnergy, 0, hero.maxEnergy) &&
         std::ranges::all_of(_passiveSkillDiscounts, isOfLevel);
}

// The team holds a run's tutors, and only they bring rivals.
bool Run::_HasSoundCompany() const {
  const Tutors tutors = GetTutors();
  auto isRival = [](const auto& tutor) { return dynamic_cast<const GrowthNPC*>(tutor.get()) != nullptr; };
  auto isSound = [&](const auto& npc) {
    // A rival that nobody brings is sound by itself. For the others the bringer must be the very
    // object in the team; an equal copy does not count.
    return npc && (!npc->isBringed() || std::ranges::count(tutors, npc->bringedTutor) > 0);
  };
  return tutorTeam->teamSize() == Game::Const::UserTutorTeam::TeamSize &&
         std::ssize(tutors) == tutorTeam->GetMemberCount() && std::ranges::none_of(tutors, isRival) &&
         std::ranges::all_of(npcs, isSound);
}

// --- For the server ---

std::string Run::GetGrowthResultForServer() const {
  using std::to_string;
  const LittleHero& hero = *littleHero;
  const auto discount = hero.GetGlobalSkillDiscount();
  // The server gets the fields by position alone, so their order is the format. An empty list
  // still leaves its empty place between two bars, and the number of fields stays the same.
  const std::array fields{
      to_string(hero.hp),
      to_string(hero.atk),
      to_string(hero.spd),
      Listed(_expResult),
      Listed(hero.learnedPassiveSkills),
      to_string(discount ? discount->discount() : 0),
      Listed(_eventsTriggered),
      Listed(_eventsTriggeredResult),
      tutorTeam->ToJson(),
      tutorTeam->GetLevels(),
      to_string(_currentRoundIndex),
      tutorTeam->GetGrowthTutorScores(),
      Listed(_expLost),
      Listed(items),
      to_string(hero.currentEnergy),
      to_string(hero.maxEnergy),
      Joined(hero.statuses, ",", [](const LittleHeroStatus& status) { return to_string(status.statusId()); }),
      Joined(npcs, ",", [](const auto& npc) { return to_string(npc->id()) + "#" + to_string(npc->score()); }),
      Joined(familyBonusTriggered, ","),
      to_string(GetPassiveSkillConsumeExp())};
  return Joined(fields, "|");
}

std::string Run::GetDatedTutorForServer() const {
  // Tutors 12 and 34 give "12|34"; without any the text is empty.
  return Joined(GetAllGirlFriends(), "|",
                [](const auto& tutor) { return std::to_string(tutor->monsterId()); });
}

std::string Run::GetGrowthChallengeResultForServer() const {
  // The bar is there even if both lists are empty. Challenges 3 and 5, of which 5 was won, give
  // "3,5|5".
  return Listed(_challengesTriggered) + "|" + Listed(_challengesCompleted);
}

}  // namespace Growth
