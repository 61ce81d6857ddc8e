/*
 * Records which key excludes which bubble type, each pair once. A type stays excluded until the
 * last key that named it is removed.
 */
#include "battle/field/bubbles/ExcludeBubbleTypeHandler.h"

#include <algorithm>

#include "foundation/system/Debug.h"

namespace GP {

void ExcludeBubbleTypeHandler::AddExcludeBubbleType(BubbleType bubbleType, engine::Identity key) {
  ExcludeBubbleType entry{key, bubbleType};
  // Key and type are compared together, so several keys may exclude the same type.
  if (std::count(excludeBubbleTypes.begin(), excludeBubbleTypes.end(), entry)) return Debug::Log("hasRepeat");
  excludeBubbleTypes.push_back(entry);
}

// Drops every type the key has excluded, and does nothing for an unknown key.
void ExcludeBubbleTypeHandler::RemoveExcludeBubbleType(engine::Identity key) {
  std::erase_if(excludeBubbleTypes, [key](const ExcludeBubbleType& entry) { return entry.key == key; });
}

bool ExcludeBubbleTypeHandler::IsExcludeThisType(BubbleType bubbleType) const {
  return std::any_of(excludeBubbleTypes.begin(), excludeBubbleTypes.end(),
                     [bubbleType](const ExcludeBubbleType& entry) { return entry.bubbleType == bubbleType; });
}

}  // namespace GP
