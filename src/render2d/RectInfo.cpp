/*
 * Prints a rectangle and computes the smallest one around a set of items.
 */
#include "render2d/RectInfo.h"

#include <algorithm>
#include <limits>

#include "foundation/numbers/NumberText.h"

std::string RectInfo::ToString() const {
  return "RectInfo: width: " + FloatText(width()) + " ,height: " + FloatText(height()) +
         " ,top: " + FloatText(top()) + " ,bottom: " + FloatText(bottom()) + " ,left: " + FloatText(left()) +
         " ,right: " + FloatText(right());
}

RectInfo IUIItemUtil::GetRectInfo(const std::vector<const IUIInfo*>& uiInfos) {
  constexpr float Far = std::numeric_limits<float>::max();
  // Each edge starts at the opposite extreme, so the first item replaces it. Heights grow upwards:
  // tops 5 and 3 with bottoms 1 and -2 give top 5 and bottom -2.
  float top = -Far, bottom = Far, left = Far, right = -Far;
  for (const IUIInfo* info : uiInfos) {
    if (!info) continue;
    top = std::max(top, info->top());
    bottom = std::min(bottom, info->bottom());
    left = std::min(left, info->left());
    right = std::max(right, info->right());
  }
  return {top, bottom, left, right};
}
