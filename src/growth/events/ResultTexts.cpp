// How results are told: at the end of a story, and in the description of a campaign.
#include <cstdio>

#include "data/skills/SkillInfoController.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/UserGrowthProgress.h"

using Common::Locale;
using engine::Color;
using Game::Growth::EventResult;
using std::to_string;
using enum Game::Growth::EventResult;

namespace Growth {

using Line = GrowthResultInfoViewData;

// Puts results into words in two forms: coloured lines for the end of a story and plain text for a
// campaign's description. GetResultViewData chooses a builder by kind, which fills in a locale
// text and colours it, while GetEventBonusDetailResultString fills in texts from the same keys
// without colour. A line with an empty message is silent, and GrowthEvent drops it. Amounts and
// their subjects are kept as numbers in text, because GrowthEvent reads them back to add lines up.
DESCRIBE(GrowthResultInfoViewData, engine::NoBase, {"kind", &Line::resultType}, {"type", &Line::type},
         {"value", &Line::value}, {"isGood", &Line::isGood}, {"message", &Line::message})

namespace {

constexpr Color Blue{0, 0, 1, 1}, Red{1, 0, 0, 1}, Yellow{1, 1, 0, 1}, Black{0, 0, 0, 1}, Magenta{1, 0, 1, 1};

// The pairs alternate between a placeholder and what replaces it.
template <class... Pairs>
std::string ResultText(const std::string& kind, const Pairs&... pairs) {
  return Locale::Get("GROWTH_EVENTRESULT_" + kind, pairs...);
}

// A gain and a loss have a text each; no change has none.
template <class... Pairs>
std::string ChangeText(const std::string& kind, int32_t change, const Pairs&... pairs) {
  // The sign selects the text and the number goes in without it: EN with -15 uses the key
  // GROWTH_EVENTRESULT_EN2 and 15 for @NUM.
  return change == 0 ? "" : ResultText(kind + (change > 0 ? "1" : "2"), "@NUM", std::abs(change), pairs...);
}

std::string Colored(const std::string& text, Color color) {
  // Empty text must stay empty, since colour tags alone would make a silent line count as told.
  return text.empty() ? text : GrowthResultInfo::ApplyStringColor(text, color);
}

std::string NameOf(const std::string& kind, int32_t number) {
  return Locale::Get("GROWTH_" + kind + "_" + to_string(number));
}

std::string SkillName(int32_t itemId) {
  const auto item = GrowthInfoController::GetInstance()->GetPassiveSkillItemInfo(itemId);
  return item ? item->name() : "";
}

template <class... Pairs>
Line ChangeLine(EventResult kind, std::string subject, int32_t change, const Pairs&... pairs) {
  // Rivals share the SCORE texts, but the line keeps its own kind, so it is sorted and merged
  // apart from those of tutors.
  const std::string text = ChangeText(kind == NPCSCORE ? "SCORE" : EnumName(kind), change, pairs...);
  // A change of 0 comes out as red and not good, which does not show, because its message is
  // empty.
  return {kind, std::move(subject), to_string(change), change > 0, Colored(text, change > 0 ? Blue : Red)};
}

// The line of a rival who was brought counts for the tutor who brought him.
Line ScoreLine(const GrowthTutor* tutor, int32_t change) {
  // Without a tutor there is nobody to name, so the line stays silent.
  if (!tutor) return {.resultType = SCORE};
  const auto* npc = dynamic_cast<const GrowthNPC*>(tutor);
  // A rival marked as brought must have his bringedTutor set, as it is dereferenced here.
  const GrowthTutor& counted = npc && npc->isBringed() ? *npc->bringedTutor : *tutor;
  // The subject is the one for whom the line counts, but the text names the rival himself.
  return ChangeLine(npc && !npc->isBringed() ? NPCSCORE : SCORE, to_string(counted.monsterId()), change,
                    "@NAME", tutor->nameForGrowth());
}

Line PartnerLine(const GrowthTutor& tutor, int32_t flag) {
  // Any flag other than 1 reads as an ending.
  const bool begins = flag == 1;
  const std::string text =
      begins ? ResultText("GIRL1", "@GIRL", NameOf("GIRL", 1), "@NAME", tutor.nameForGrowth())
             : ResultText("GIRL2", "@NAME", tutor.nameForGrowth());
  return {GIRL, to_string(tutor.monsterId()), to_string(flag), begins, Colored(text, begins ? Magenta : Red)};
}

Line StatusLine(EventResult kind, int32_t statusId) {
  const auto status = GrowthInfoController::GetInstance()->GetStatus(statusId);
  // An unknown status gives a silent line.
  if (!status) return {.resultType = kind};
  const bool isGood = status->statusGroup == Game::Growth::StatusGroup::GOOD;
  const std::string name = Colored(status->name(), isGood ? Blue : Red);
  const std::string text = ResultText(EnumName(kind), kind == DEDULL ? "@STATUS" : "@NAME", name);
  // Keeping a bad status out is good news, so a DEDULL line is good although the status in it is
  // red. The coloured name sits inside a black text.
  return {kind, to_string(statusId), status->name(), isGood || kind == DEDULL, Colored(text, Black)};
}

Line SkillLine(EventResult kind, int32_t itemId, int32_t levels) {
  const auto skill = SkillInfoController::GetInstance()->GetPassiveSkill(itemId);
  const std::string name = SkillName(itemId);
  const std::string text = ResultText(EnumName(kind), "@NAME", Colored(name, Yellow), "@NUM", levels);
  // Subject and value are names here, not numbers; skill lines are not added up. A skill that is
  // not found simply counts as not golden.
  return {kind, NameOf("SK", GrowthResultInfo::PassiveSkill), name, skill && skill->isGoldenSkill(),
          Colored(text, Blue)};
}

}  // namespace

std::string GrowthResultInfo::ApplyStringColor(const std::string& msg, Color color) {
  // Components must lie between 0 and 1, since a float beyond the range of uint8_t has no defined
  // conversion. The fraction is cut off, then the byte is widened for the shifts and for %06X.
  auto byte = [](float component) { return static_cast<uint32_t>(static_cast<uint8_t>(component * 255)); };
  uint32_t rgb = byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
  // Pure blue and pure yellow are hard to read.
  if (color == Blue) rgb = 0x2E87DA;
  if (color == Yellow) rgb = 0xDD9C02;
  // Pure red gives "[FF0000]", 8 characters and the closing zero, which fits.
  char tag[16];
  std::snprintf(tag, sizeof tag, "[%06X]", rgb);
  return tag + msg + "[-]";
}

Line GrowthResultInfo::GetResultViewData(const UserGrowthProgress& userProgress, EventResult resultType,
                                         const GrowthTutor* tutor, const std::vector<int32_t>& resultValues) {
  // A result built just to read the values through Value, as the applying code does.
  const GrowthResultInfo told(resultType, resultValues);
  const int32_t first = told.Value(0), second = told.Value(1);
  const Line silent{.resultType = resultType};
  switch (resultType) {
    case RPGEND:
      return {RPGEND, "0", "0", true, Colored(ResultText("RPGEND"), Blue)};
    case EN:
      return ChangeLine(EN, "", first);
    case SCORE:
    case NPCSCORE:
      return ScoreLine(tutor, first);
    case SPSCORE:
      // Here the values name the tutor, so the tutor argument is not used. The line comes out as
      // SCORE and can merge with other score lines of the same tutor.
      return ScoreLine(userProgress.GetTutor(first).get(), second);
    case AB:
    case EXP: {
      // The kind's name serves as both the placeholder and the key: attribute 2 fills @AB with the
      // text of GROWTH_AB_2.
      const std::string kind = EnumName(resultType);
      return ChangeLine(resultType, to_string(first), second, "@" + kind,
                        Colored(NameOf(kind, first), Yellow));
    }
    case GIRL:
      return tutor ? PartnerLine(*tutor, first) : silent;
    case STATUS:
    case DEDULL:
      return StatusLine(resultType, first);
    case REC:
      return {REC, "", "", true, Colored(ResultText("REC"), Blue)};
    case SK:
    case DISC:
      // Skills of other kinds are not told.
      return first == PassiveSkill ? SkillLine(resultType, second, told.Value(2)) : silent;
    case RESTENERY:
      // The value stays negative while the text gets it with the sign turned: -5 is told as 5.
      return {RESTENERY, "", to_string(first), false, Colored(ResultText("RESTENERY", "@NUM", -first), Red)};
    case RPGLV:
      return ChangeLine(RPGLV, "0", first);
    default:
      return silent;
  }
}

// The texts lose their names and closing marks by taking them for placeholders of nothing.
std::string GrowthResultInfo::GetEventBonusDetailResultString() const {
  const std::string kind = EnumName(resultType);
  const int32_t first = Value(0);
  switch (resultType) {
    case EN:
      return ChangeText(kind, first, "！", "");
    case SCORE:
      // A gain and a loss end in different marks, so which one is removed depends on the sign.
      return ChangeText(kind, first, "@NAME", "", first > 0 ? "！" : "...", "", "的", "");
    case AB:
    case EXP:
      return ChangeText(kind, Value(1), "@" + kind, NameOf(kind, first), "！", "");
    case GIRL:
      // The partner's name is left empty, as a description is not about one particular tutor.
      return first == 1 ? ResultText("GIRL1", "@GIRL", NameOf("GIRL", 1), "@NAME", "", "！", "")
                        : ResultText("GIRL2", "@NAME", "");
    case STATUS:
      return ResultText(kind, "@NAME", NameOf(kind, first), "了。", "");
    case REC:
      return ResultText(kind, "了！", "");
    case SK:
    case DISC:
      return first == PassiveSkill
                 ? ResultText(kind, "@NAME", SkillName(Value(1)), "@NUM", Value(2), "！", "")
                 : "";
    case FLAG:
      // The same text whatever the flag and its value.
      return Locale::Get("GROWTHEVENTBONUS_E_SPECIALEVENT");
    case RESTENERY:
      return ResultText(kind, "@NUM", -first);
    default:
      return "";
  }
}

}  // namespace Growth
