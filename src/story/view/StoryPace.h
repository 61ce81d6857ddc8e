#pragma once

#include <vector>

#include "engine/objects/Owner.h"
#include "story/DramaScript.h"

// When the story on the stage takes its next row. It lives from the first row to the last, and owns all that
// would go on with it.
class StoryPace : public engine::Owner {
 public:
  // Each work that takes time holds the story with its marker; several may have the same.
  void Hold(DramaAction work) { _work.push_back(work); }
  void LetGo(DramaAction work);
  bool IsHeld() const { return !_work.empty(); }
  // Of a line that has been said, for instance.
  void LetGoAtTap(DramaAction work) { _endsAtTap.push_back(work); }
  void Tap();

  // The next row is due, until it is taken. False while somebody is taking rows already, who takes this one
  // too.
  bool AskForRow();
  bool IsRowDue() const { return _isRowDue; }
  // Only while the reader is there. Taking them ends with false.
  bool TakeRow(bool isReaderThere);

  bool isAsked = false;  // whether to skip the rest: it waits for the answer

 private:
  std::vector<DramaAction> _work, _endsAtTap;
  bool _isRowDue = false, _isTaking = false;
};
