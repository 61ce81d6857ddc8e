/*
 * Binds trees of skill nodes to a character, feeds them their arguments and runs them. A used
 * skill counts what is still running and calls its end action when the count falls to zero. A set
 * passes its own state on to its skills and matches sync records to them by position.
 */
#include "battle/skills/core/Skill.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Character.h"
#include "battle/flow/data/GPData.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/core/SkillOutcome.h"
#include "battle/skills/core/SyncData.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

void SkillBase::Init(Character* owner) {
  // The nodes get their owner before `MyInit`, and only once; a later call changes just the
  // skill's own `_character`.
  if (!_inited) SetOwner(owner, this);
  _character = owner;
  MyInit(owner->gp);
}

void SkillBase::_AddOutcomes(const Outcomes& outcomes) {
  for (const auto& outcome : outcomes) _AddPart(outcome);
}

void SkillBase::_UseSequenceOfSlot(RandLib::Sequence first, int32_t slot) {
  // Slot 2 gives `first` + 2; a slot out of range leaves the sequence as it was.
  if (slot >= 0 && slot < PlayerSlots) randSequence = RandLib::Sequence(int32_t(first) + slot);
}

void Skill::_SetInfo(const GPSkillInfo& info, SkillType type, RandLib::Sequence sequence) {
  _info = info;
  skillType = type;
  randSequence = sequence;
  SkillArgsData args(info.args);
  // Reaches only the parts added so far, so the tree must be built by now.
  SetParam(args);
}

void ActSkill::_SetOutcomes(Outcomes so) {
  _so = std::move(so);
  _AddOutcomes(_so);
}

void ActSkill::Activate(engine::Action<> endAction) {
  _endAction = std::move(endAction);
  // The one stands for `_Activate` itself: outcomes that end at once can't finish the skill while
  // others are still to start. Two such outcomes count 1, 2, 1, 2, 1, and the closing
  // `_EndActivated` brings 0.
  _numRunning = 1;
  _Activate();
  _EndActivated();
}

void ActSkill::_ActivateOutcomes() {
  for (const auto& outcome : _so) {
    ++_numRunning;
    outcome->Activate({this, &ActSkill::_EndActivated});
  }
}

void ActSkill::_Wait(double seconds) {
  ++_numRunning;
  UpdateControl::CallFuncAfter({this, &ActSkill::_EndActivated}, seconds);
}

void ActSkill::_EndActivated() {
  // Emptied before the call, so that an end action which activates the skill again doesn't lose
  // the new one.
  if (--_numRunning == 0) std::exchange(_endAction, {})();
}

SkillSet::SkillSet(Character* owner, std::vector<std::shared_ptr<Skill>> skills)
    : _skills(std::move(skills)), _owner(owner) {}

void SkillSet::Init() {  // NOLINT(bugprone-virtual-near-miss)
  MyInit(_owner->gp);
  for (auto& skill : _skills) skill->Init(_owner.Get());
}

int32_t SkillSet::GoldCount() const {
  return static_cast<int32_t>(std::ranges::count_if(_skills, &Skill::isGoldenSkill));
}

void SkillSet::SaveSyncData(std::vector<SyncData>& data) {
  for (auto& skill : _skills) skill->SaveSyncData(data.emplace_back());
}

void SkillSet::RestoreSyncData(const std::vector<SyncData>& data) {
  if (data.size() != _skills.size()) return ReportSkippedRecord("the number of skills");
  for (size_t i = 0; i < data.size(); ++i) {
    // A copy, because the skill takes its record by a reference that it may change.
    SyncData record = data[i];
    _skills[i]->RestoreSyncData(record);
  }
}

void SkillSet::_Enable() {
  for (auto& skill : _skills) skill->Enable();
}

void SkillSet::_Disable() {
  for (auto& skill : _skills) skill->Disable();
}

void SkillSet::_Destroy() {
  for (auto& skill : _skills) skill->Destroy();
}

}  // namespace GP
