// What a campaign adds to a new run, and how it describes itself.
#include <algorithm>

#include "data/cards/CardInfoController.h"
#include "data/records/Record.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/run/UserGrowthProgress.h"

using Common::Locale;
using Game::Growth::CardLevelBonusType;
using enum Game::Growth::EventBonusAffectedType;
using enum Game::Growth::EventBonusEffectType;

namespace Growth {

namespace {

// "type,percent", with the types of training counted from 1 like the elements.
struct ElementBonus {
  explicit ElementBonus(std::string_view argument) { Record(argument, ',', 2)(type, percent); }
  int32_t type = 0, percent = 0;
};

template <class... Pairs>
std::string CampaignText(const std::string& name, const Pairs&... pairs) {
  return Locale::Get("GROWTHEVENTBONUS_" + name, pairs...);
}

std::string ElementName(int32_t element) {
  return Locale::GetWord(static_cast<Game::Element>(element));
}

// Roles count from 1, so role 1 takes the first key; a number outside 1 to 3 gives an empty name.
std::string RoleName(int32_t role) {
  constexpr const char* Keys[] = {"UI_F05_29", "UI_F05_30", "UI_F05_31"};
  return role >= 1 && role <= std::ssize(Keys) ? Locale::Get(Keys[role - 1]) : "";
}

// A line for each family.
std::string TutorNames(const std::vector<int32_t>& monsterIds) {
  std::string names;
  std::vector<int32_t> families;
  for (int32_t id : monsterIds) {
    const auto card = CardInfoController::GetInstance()->GetCardInfoWithId(id);
    // Unknown cards are passed over, and so are cards of a group already named: two ids of one
    // group give one line.
    if (!card || std::ranges::count(families, card->groupId) > 0) continue;
    families.push_back(card->groupId);
    // The break comes before the name, so that the list can be put straight after a sentence.
    names += "\n" + card->nameForGrowth();
  }
  return names;
}

}  // namespace

std::shared_ptr<GrowthEventBonusInfo> GrowthEventBonusInfo::FromJson(std::string_view json, char separator) {
  auto bonus = std::make_shared<GrowthEventBonusInfo>();
  CV::Timestamp display, start, end;
  Record(json, separator, 9)(bonus->id, bonus->storyId, bonus->affectedType, bonus->affectedArg,
                             bonus->effectType, bonus->effectArg, display, start, end);
  // The row gives one end time, which fills both the third and the fourth place of the interval.
  bonus->eventInterval = {display, start, end, end};
  // Has to come last, because the text is built from the types and arguments read above.
  bonus->_detailString = bonus->_CreateDetailString();  // throws for arguments that can't be read
  return bonus;
}

// A storyId of 0 or less stands for all stories but the tutorial one, which is shut out even when
// a campaign names it. A campaign with storyId 4 applies to story 4 and not to 5.
bool GrowthEventBonusInfo::IsAvailableToStory(int32_t targetStoryId) const {
  return isActive() && (storyId <= 0 || storyId == targetStoryId) &&
         targetStoryId != Game::Tutorial::GrowthStoryId;
}

// Gives nothing for an argument that isn't in the format of a result, and the callers then add no
// result or show no text. A status argument comes without its kind, so "7" is completed to
// "STATUS,7".
std::optional<GrowthResultInfo> GrowthEventBonusInfo::_EffectArgAsResultInfo() const {
  if (!GrowthResultInfo::IsValidFormat(effectArg)) return std::nullopt;
  return GrowthResultInfo(effectType == StoryStartStatus ? "STATUS," + effectArg : effectArg);
}

// Splits at the first comma only: "3,10,20" becomes type 3 with the properties "10,20", and "3"
// alone has empty ones. For TutorAppearUp the type is fixed and the whole argument is the value.
CardLevelBonusProperty GrowthEventBonusInfo::_EffectArgAsCardLevelBonusProperty() const {
  if (effectType == TutorAppearUp) return {CardLevelBonusType::AppearAtTraining, effectArg};
  const size_t comma = effectArg.find(',');
  return {static_cast<CardLevelBonusType>(MParser::ToInt(effectArg.substr(0, comma))),
          comma == std::string::npos ? "" : effectArg.substr(comma + 1)};
}

// --- On a new run ---

Tutors GrowthEventBonusInfo::_AffectedTutors(const UserGrowthProgress& run) const {
  // Tells how often a tutor is affected, and so how often it is put in the list. A campaign for
  // the story itself falls to the default, which leaves the list empty, so effects on tutors then
  // do nothing.
  auto times = [this](const GrowthTutor& tutor) -> ptrdiff_t {
    switch (affectedType) {
      case TutorAll:
        return 1;
      case TutorElement:
        // The fallback of -1 is meant to match no element, where 0 could be taken for a real
        // number.
        return static_cast<int32_t>(tutor.mainElement()) == MParser::ToInt(affectedArg, -1) ? 1 : 0;
      case TutorRole:
        return static_cast<int32_t>(tutor.role()) == MParser::ToInt(affectedArg, -1) ? 1 : 0;
      case TutorId:
        // An id listed twice counts twice: with "5,5,8" a tutor with monster id 5 gets the effect
        // two times.
        return std::ranges::count(MParser::ToIntArray(affectedArg, ','), tutor.monsterId());
      default:
        return 0;
    }
  };
  Tutors affected;
  for (const auto& tutor : run.GetTutors())
    affected.insert(affected.end(), static_cast<size_t>(times(*tutor)), tutor);
  return affected;
}

// Only adds to what the run and its tutors already hold, so several campaigns build up, and
// applying one twice would double it. The tutors must be in the run before this is called, since
// they are read from it here.
void GrowthEventBonusInfo::ApplyEffectAtGrowthStart(UserGrowthProgress& userProgress) const {
  if (!IsAvailableToStory(userProgress.currentStoryId)) return;
  const Tutors tutors = _AffectedTutors(userProgress);
  auto addResultTo = [this](std::vector<GrowthResultInfo>& results) {
    if (auto result = _EffectArgAsResultInfo()) results.push_back(std::move(*result));
  };
  switch (effectType) {
    // The story effects don't look at the affected tutors, so they apply even when that list is
    // empty.
    case StoryStartResult:
    case StoryStartStatus:
      return addResultTo(userProgress.storyStartResults);
    case StoryEndResult:
      return addResultTo(userProgress.storyEndResults);
    case StoryEachRoundResult:
      return addResultTo(userProgress.storyEachRoundResults);
    case StoryEventElement:
      // The type counts from 1 and the array from 0: "2,10" adds 10 to the entry at index 1. A
      // type outside the array is ignored.
      if (const ElementBonus bonus(effectArg);
          bonus.type >= 1 && bonus.type <= std::ssize(userProgress.storyEventElement))
        userProgress.storyEventElement[static_cast<size_t>(bonus.type - 1)] += bonus.percent;
      return;
    case TutorStartResult:
      // Added once for the run however many tutors match, but not without a match. The next case
      // adds it per tutor: with three of them, one result here and three there.
      if (!tutors.empty()) addResultTo(userProgress.storyStartResults);
      return;
    case TutorEachStartResult:
      for (const auto& tutor : tutors) addResultTo(tutor->tutorEachStartResults);
      return;
    case TutorEachAppearInEvent:
      for (const auto& tutor : tutors) {
        Debug::Log("TutorEachAppearInEvent " + std::to_string(tutor->monsterId()));
        addResultTo(tutor->tutorAppearInEventResults);
      }
      return;
    // Both kinds end in the list that GrowthTutor sums by type on top of its level table, so they
    // show in its getters without further steps.
    case TutorExtraLevelBonus:
    case TutorAppearUp:
      for (const auto& tutor : tutors)
        tutor->tutorExtraLevelBonusList.push_back(_EffectArgAsCardLevelBonusProperty());
      return;
    case TutorEachExtraScore:
      for (const auto& tutor : tutors) tutor->tutorEachExtraScore += MParser::ToInt(effectArg);
      return;
  }
}

// --- Its description ---

std::string GrowthEventBonusInfo::_EffectText() const {
  // Stays empty when the argument is no valid result, which also drops the prefix in
  // _CreateDetailString.
  auto ofResult = [this](const char* name) {
    const auto result = _EffectArgAsResultInfo();
    return result ? CampaignText(name, "@RESULT", result->GetEventBonusDetailResultString()) : "";
  };
  switch (effectType) {
    case StoryStartResult:
      return ofResult("E_STORYSTARTRESULT");
    case StoryEndResult:
      return ofResult("E_STORYENDRESULT");
    case StoryEachRoundResult:
      return ofResult("E_STORYEACHROUNDRESULT");
    case StoryStartStatus:
      return CampaignText("E_STORYSTARTSTATUS", "@NAME",
                          Locale::Get("GROWTH_STATUS_" + std::to_string(MParser::ToInt(effectArg))));
    case StoryEventElement: {
      const ElementBonus bonus(effectArg);
      return CampaignText("E_STORYEVENTELEMENT", "@ELEMENT", ElementName(bonus.type), "@NUM", bonus.percent);
    }
    case TutorEachStartResult:
      return ofResult("E_TUTOREACHSTARTRESULT");
    case TutorStartResult:
      return ofResult("E_TUTORSTARTRESULT");
    case TutorEachAppearInEvent:
      return ofResult("E_TUTOREACHAPPEARINEVENT");
    case TutorExtraLevelBonus:
      return CampaignText("E_TUTOREXTRALEVELBONUS", "@BONUS", _EffectArgAsCardLevelBonusProperty().Text());
    case TutorEachExtraScore:
      return CampaignText("E_TUTOREACHEXTRASCORE", "@NUM", MParser::ToInt(effectArg));
    case TutorAppearUp:
      return CampaignText("E_TUTORAPPEARUP", "@ARG1", _EffectArgAsCardLevelBonusProperty().properties());
  }
  return "";
}

// Builds the sentence in two layers: the text of the effect is put into the one that says whom it
// affects. A campaign for the story has no outer layer and returns the effect alone.
std::string GrowthEventBonusInfo::_CreateDetailString() const {
  const std::string effect = _EffectText();
  // Leans on the order of the enum: effects from TutorEachStartResult on are taken as those of
  // tutors. A new story effect has to be placed before it, or it would get a prefix for tutors.
  const bool isOfTutors = effectType >= TutorEachStartResult && !effect.empty();
  const std::string prefix =
      isOfTutors ? CampaignText(effectType == TutorEachStartResult ? "S_EACH" : "S_ALL") : "";
  switch (affectedType) {
    case Story:
      return effect;
    case TutorAll:
      return CampaignText("A_TUTORALL", "@EFFECT", effect, "@PRE", prefix);
    case TutorElement:
      return CampaignText("A_TUTORELEMENT", "@EFFECT", effect, "@PRE", prefix, "@ELEMENT",
                          ElementName(MParser::ToInt(affectedArg)));
    case TutorRole:
      return CampaignText("A_TUTORROLE", "@EFFECT", effect, "@PRE", prefix, "@ROLE",
                          RoleName(MParser::ToInt(affectedArg)));
    case TutorId:
      // Takes no prefix, as the affected tutors follow by name, a line for each family.
      return CampaignText("A_TUTORID", "@EFFECT", effect) + TutorNames(MParser::ToIntArray(affectedArg, ','));
  }
  return "";
}

}  // namespace Growth
