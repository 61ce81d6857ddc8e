/*
 * Turns the stored texts of a story into what is shown. ReplaceString goes from one "#" to the
 * next and asks TextOfTag for what belongs in their place; heroes' names and string variables pass
 * through Literally on the way in, so colour marks in them have no effect. ApplyStringColor adds
 * such a mark itself, so its result must not go through Literally afterwards.
 */
#include "story/StoryText.h"

#include <cstdio>

#include "data/cards/CardInfoController.h"
#include "foundation/text/MParser.h"
#include "server/logic/LocalPlayer.h"
#include "story/DramaController.h"

namespace StoryText {

namespace {

constexpr std::string_view Hero = "hunter";

std::string TextOf(const engine::Value& variable) {
  if (const auto* number = variable.Get<int32_t>()) return std::to_string(*number);
  if (const auto* flag = variable.Get<bool>()) return *flag ? "True" : "False";
  return Literally(variable.Or(std::string()));
}

bool IsHerosName(std::string_view tag) {
  return tag == Hero || tag == "Hunter" || tag == "HUNTER";
}

// These come before all others: a "#" right before one opens nothing.
bool BeginsWithHero(std::string_view text) {
  // Needs a text that begins with "#". Without a second one the tag takes all the rest and the
  // size check turns it down: "#hunter" has a tag of 6, and 6 + 2 is more than 7.
  const std::string_view tag = text.substr(1, text.find('#', 1) - 1);
  if (tag.size() + 2 > text.size()) return false;
  return IsHerosName(tag) || (tag.starts_with(Hero) &&
                              tag.find_first_not_of("0123456789", Hero.size()) == std::string_view::npos);
}

std::string TextOfTag(std::string_view tag) {
  auto story = DramaController::GetInstance();
  if (IsHerosName(tag)) return Literally(story->GetText(DramaController::MonsterName));
  if (tag.starts_with(Hero))
    return Literally(LocalPlayer::Profile().inventory.GetHeroNameWithMID(
        static_cast<int32_t>(MParser::ToUInt(tag.substr(Hero.size())))));
  if (tag.starts_with('v')) return TextOf(story->GetVariable(MParser::ToInt(tag.substr(1))));
  if (tag.starts_with('c'))
    if (auto card = CardInfoController::GetInstance()->GetCardInfoWithId(MParser::ToInt(tag.substr(1))))
      return card->nameForGrowth();
  return "";
}

}  // namespace

std::string ReplaceString(const std::string& text) {
  std::string filled;
  std::string_view rest = text;
  bool onlyHeroes = false;  // behind an empty pair, other tags stay as they are
  for (size_t open = 0; (open = rest.find('#')) != std::string::npos;) {
    const size_t close = rest.find('#', open + 1);
    if (close == std::string::npos) break;
    const std::string_view tag = rest.substr(open + 1, close - open - 1);
    onlyHeroes = onlyHeroes || tag.empty();
    const bool isHero = IsHerosName(tag) || tag.starts_with(Hero);
    // If the tag isn't filled, only its first "#" is passed, so the second can open the next one.
    // In "a#b#hunter#" the pair around "b" is left, since a hero's tag begins at its end, and the
    // result is "a#b" and the name.
    const bool isFilled = isHero || (!onlyHeroes && !BeginsWithHero(rest.substr(close)));
    filled.append(rest.substr(0, open)).append(isFilled ? TextOfTag(tag) : "#");
    rest.remove_prefix((isFilled ? close : open) + 1);
  }
  return filled.append(rest);
}

// A mark around nothing breaks up each of them, also one that the text behind would complete.
std::string Literally(std::string written) {
  constexpr std::string_view Nothing = "[000000][-]";
  for (size_t open = 0; (open = written.find('[', open)) != std::string::npos; ++open) {
    const size_t end = written.find_first_not_of("0123456789abcdefABCDEF-", open + 1);
    if (end != std::string::npos && written[end] != ']') continue;
    written.insert(open + 1, Nothing);
    // Skips the inserted marks, or they would be broken up in turn: "[-]" becomes
    // "[[000000][-]-]", and the search goes on at the last "-".
    open += Nothing.size();
  }
  return written;
}

std::string ApplyStringColor(const std::string& text, engine::Color color) {
  // Cuts off the fraction: 0.5 gives 127, written as 7F. The parts have to lie from 0 to 1 to fit
  // two digits.
  auto byte = [](float part) { return static_cast<unsigned char>(part * 255); };
  char mark[sizeof "[RRGGBB]"];
  std::snprintf(mark, sizeof mark, "[%02X%02X%02X]", byte(color.r), byte(color.g), byte(color.b));
  return mark + text + "[-]";
}

}  // namespace StoryText
