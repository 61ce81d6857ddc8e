/*
 * Turns the loaded objects of one kind into a sorted list with sizes in KB and colours, and that
 * list into text. GetOrrinObjectInfo builds on GetOrrinObjectList and adds the total. ColorOf is
 * shared with the resource report, so both colour a number alike.
 */
#include "debug/memory/ResourseItemInfo.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "foundation/system/Debug.h"

std::vector<ResourseItemInfo::ResourseInfo> ResourseItemInfo::GetOrrinObjectList(Kind kind) {
  std::vector<ResourseInfo> list;
  for (engine::Loaded::Item& item : engine::Loaded::List(kind)) {
    // Whole KB, rounded down, so 1023 bytes count as 0. It is worked out before the item is moved
    // from.
    const auto memory = static_cast<int32_t>(item.bytes / 1024);
    list.push_back({std::move(item), memory, ColorOf(static_cast<float>(memory))});
  }
  std::ranges::stable_sort(list, std::greater(), &ResourseInfo::memory);
  return list;
}

std::string ResourseItemInfo::GetOrrinObjectInfo(Kind kind) {
  const std::vector<ResourseInfo> list = GetOrrinObjectList(kind);
  std::string text = FormatText("Total textures in use: {0} | Memory estimated: {1}\n",
                                {std::to_string(list.size()), memoryText(TotalOf(list))});
  for (const ResourseInfo& info : list) {
    const std::string shape = FormatText(
        "({0}, {1}, {2}) ", {std::to_string(info.width), std::to_string(info.height), info.format});
    text += FormatText("<color={0}>[{1}]{2}{3}</color>\n",
                       {info.colorCode, memoryText(static_cast<float>(info.memory)),
                        kind == Kind::Texture ? shape : "", info.name});
  }
  return text;
}

// The sum is kept in 64 bits, as many int32_t sizes together could overflow 32.
float ResourseItemInfo::TotalOf(const std::vector<ResourseInfo>& list) {
  int64_t total = 0;
  for (const ResourseInfo& info : list) total += info.memory;
  return static_cast<float>(total);
}

std::string ResourseItemInfo::memoryText(float num, const char* gap) {
  const bool isLarge = num >= 1024;
  const int64_t hundredths = std::llround(static_cast<double>(isLarge ? num / 1024 : num) * 100);
  // Adding 100 and dropping the first digit keeps the leading zero: 2.05 gives 205 hundredths,
  // then "2", "." and "05". Below one the whole part is left out, so 0 reads ".00 KB".
  return (hundredths < 100 ? "" : std::to_string(hundredths / 100)) + "." +
         std::to_string(100 + hundredths % 100).substr(1) + gap + (isLarge ? "MB" : "KB");
}

const char* ResourseItemInfo::ColorOf(float size) {
  // The first step reached wins, so the steps must stay in falling order: 700 passes over 1024 and
  // stops at 512.
  constexpr std::pair<float, const char*> Palette[] = {
      {4096, "#ff0000"}, {2048, "#ff5858"}, {1024, "#fdff58"}, {512, "#71ff74"}, {256, "#83fff5"}};
  for (const auto& [from, color] : Palette)
    if (size >= from) return color;
  return "#FFFFFF";
}
