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
  return variable.Or(std::string());
}

bool IsHerosName(std::string_view tag) {
  return tag == Hero || tag == "Hunter" || tag == "HUNTER";
}

std::string TextOfTag(std::string_view tag) {
  auto story = DramaController::GetInstance();
  if (IsHerosName(tag)) return story->GetText(DramaController::MonsterName);
  if (tag.starts_with(Hero))
    return LocalPlayer::Profile().inventory.GetHeroNameWithMID(
        static_cast<int32_t>(MParser::ToUInt(tag.substr(Hero.size()))));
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
    const bool isFilled = !onlyHeroes || IsHerosName(tag) || tag.starts_with(Hero);
    filled.append(rest.substr(0, open)).append(isFilled ? TextOfTag(tag) : "#");
    rest.remove_prefix((isFilled ? close : open) + 1);
  }
  return filled.append(rest);
}

std::string ApplyStringColor(const std::string& text, engine::Color color) {
  auto byte = [](float part) { return static_cast<unsigned char>(part * 255); };
  char mark[sizeof "[RRGGBB]"];
  std::snprintf(mark, sizeof mark, "[%02X%02X%02X]", byte(color.r), byte(color.g), byte(color.b));
  return mark + text + "[-]";
}

}  // namespace StoryText
