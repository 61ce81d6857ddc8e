/*
 * Keeps the markers of unfinished work and the two flags that let one loop at a time take rows; a
 * row refused stays due.
 */
#include "story/view/StoryPace.h"

#include <algorithm>

void StoryPace::LetGo(DramaAction work) {
  if (auto held = std::ranges::find(_work, work); held != _work.end()) _work.erase(held);
}

void StoryPace::Tap() {
  for (DramaAction work : std::exchange(_endsAtTap, {})) LetGo(work);
}

bool StoryPace::AskForRow() {
  _isRowDue = true;
  return !std::exchange(_isTaking, true);
}

bool StoryPace::TakeRow(bool isReaderThere) {
  return _isTaking = isReaderThere && std::exchange(_isRowDue, false);
}
