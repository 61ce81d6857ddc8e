/*
 * Points both key actions at the battle, which registers and unregisters the container.
 */
#include "battle/skills/core/RecordedComp.h"

#include "battle/flow/GPMainLogic.h"

RecordedComp::RecordedComp(GP::GPMainLogic* gp)
    : RecordedComp({gp, &GP::GPMainLogic::AddSkillComp}, {gp, &GP::GPMainLogic::RemoveSkillComp}) {}
