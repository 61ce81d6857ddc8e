#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Action.h"

class GPAction;
namespace engine {
class Routine;
}

namespace GP {

// What has to play out after a character's action and before its turn closes: the counter-attacks on it. An
// action stays until its key takes it back. Changes during a run take effect after it.
class PreEndTurnActionManager : public engine::Owner {
 public:
  void AddPreEndTurnAction(std::shared_ptr<GPAction> arg);
  void RemovePreEndTurnAction(engine::Identity key);
  // Runs the actions, each to its end, and then `endAction`.
  void Process(engine::Action<> endAction);
  void Destroy() { EndIdentity(); }

 private:
  engine::Routine _Process(engine::Action<> endAction);
  void _SetIsProcessing(bool isProcessing);

  std::vector<std::shared_ptr<GPAction>> _preEndTurnAction, _toBeAddAction;
  std::vector<engine::Identity> _toBeRemoveKey;
  bool _isProcessing = false;
};

}  // namespace GP
