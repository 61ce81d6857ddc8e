/*
 * Shows the cut-in of an active skill for a fixed time. Play starts the filmed cut-in, dresses its
 * stage for the side that acts, and plans the call that stops it after FilmedCutIn::Length.
 */
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"

#include "engine/text/TextRenderer.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"

namespace GP {

ActiveSkillCutInHandler::ActiveSkillCutInHandler()
    : _cutIn({.stage = "NewGameplayEffect/ActiveSkillCutInEffect",
              .frame = "NewGameplayEffect/ActiveSkillCutInEffect2",
              .worldHeight = 50,
              .floor = 20,
              .figureScale = 0.0012f}) {}

void ActiveSkillCutInHandler::Play(int index, const std::string& skillName) {
  _cutIn.Start(index);
  // Players and enemies share one row of indices, with the enemies behind the players' places: for
  // four places, 3 is a player and 4 an enemy.
  bool isEnemy = index >= SymbolicConstant::MaxNumPlayer;
  _cutIn.stage->Find("BG_MESH")->SetActive(!isEnemy);
  _cutIn.stage->Find("BG_MESH_ENEMY")->SetActive(isEnemy);
  _cutIn.frame->Find("NamePlate/SkillName")->GetComponent<engine::TextRenderer>()->SetText(skillName);

  engine::Action<> end(this, &ActiveSkillCutInHandler::DisableCamGO);
  UpdateControl::RemoveCallFunc(end);  // that of the one before would cut this one short
  UpdateControl::CallFuncAfter(end, FilmedCutIn::Length);
}

void ActiveSkillCutInHandler::DisableCamGO() {
  _cutIn.Stop();
}

void ActiveSkillCutInHandler::Destroy() {
  _cutIn.Dismiss();
}

}  // namespace GP
