/*
 * Holds trial choices of skills against a budget of exps and writes them to the hero when they are
 * confirmed. The data builds one item per unlocked passive skill, and an item keeps two counts:
 * the levels the hero has and the levels chosen. Learning or forgetting moves the chosen count,
 * and the price that the item returns is charged to or refunded from the shared currentExps. Items
 * read the common discount through a pointer back to their data, so SetLearningData has to come
 * before any price.
 */
#include "growth/hero/LearningData.h"

#include <algorithm>

#include "growth/GrowthInfoController.h"
#include "growth/run/UserGrowthProgress.h"

namespace Growth {

// --- One item ---

LearningPassiveSkillItem::LearningPassiveSkillItem(std::shared_ptr<LearningPassiveSkillInfo> info,
                                                   int32_t learnedCount, int32_t unlockCount)
    : _info(std::move(info)),
      _unlockCount(unlockCount),
      _learnedCount(learnedCount),
      _learningCount(learnedCount) {}

void LearningPassiveSkillItem::SetLearningData(LearningData* data) {
  _data = data;
}

int32_t LearningPassiveSkillItem::GetCurrentPassiveSkill() const {
  // With 3 levels chosen this reads index 2; with none chosen the index is held at 0 instead of
  // -1.
  return unlockSkills().at(static_cast<size_t>(std::max(_learningCount - 1, 0)));
}

int32_t LearningPassiveSkillItem::discount() const {
  return _data->discount().ChainedDiscount(_discount ? &*_discount : nullptr);
}

Exps LearningPassiveSkillItem::_GetCurrentExpRequired() const {
  // A negative discount counts as none. The division below drops the fraction: 50 exps at 15
  // percent off cost 50 * 85 / 100 = 42.
  const int32_t percent = 100 - std::max(discount(), 0);
  Exps price = _info->expsRequired;
  for (int32_t& exp : price) exp = exp * percent / 100;
  return price;
}

bool LearningPassiveSkillItem::IsAbleToLearn(int32_t diffLv) const {
  // Each exp type has to cover its own price; a surplus of one does not make up for another.
  return _learningCount < _unlockCount &&
         std::ranges::equal(_GetCurrentExpRequired(), _data->currentExps,
                            [=](int32_t price, int32_t free) { return price * diffLv <= free; });
}

Exps LearningPassiveSkillItem::DoLearnOnce() {
  // The zeros make the caller's charge change nothing, so a refused level costs nothing.
  if (_learningCount >= _unlockCount) return {};
  ++_learningCount;
  return _GetCurrentExpRequired();
}

Exps LearningPassiveSkillItem::DoUnLearnOnce() {
  if (!IsAbleToUnLearn()) return {};
  --_learningCount;
  return _GetCurrentExpRequired();
}

// --- All of them ---

LearningData::LearningData(const UserGrowthProgress& progress) : _littleHero(progress.littleHero) {
  // Prices depend on this discount, so it is set before Reset charges the learned levels. Reset
  // also needs the items to exist.
  if (auto global = _littleHero->GetGlobalSkillDiscount()) _discount = *global;
  _GetAvailableActiveSkills(progress);
  _GetAvailablePassiveSkills(progress);
  Reset();
}

void LearningData::_GetAvailableActiveSkills(const UserGrowthProgress& progress) {
  for (const auto& tutor : progress.GetTutors())
    for (Long skill : tutor->activeSkillIds())
      if (std::ranges::count(activeSkills, static_cast<int32_t>(skill)) == 0)
        activeSkills.push_back(static_cast<int32_t>(skill));
}

void LearningData::_GetAvailablePassiveSkills(const UserGrowthProgress& progress) {
  // An id stands here once per unlocked level: {7, 7, 9} gives item 7 two levels and item 9 one.
  const std::vector<int32_t>& unlocked = progress.GetUnlockedPassiveSkills();
  for (int32_t id : unlocked) {
    if (std::ranges::count(passiveSkillItems, id, &LearningPassiveSkillItem::skillItemId) > 0) continue;
    // A newer table may have lost the item, or some of its levels.
    auto info = GrowthInfoController::GetInstance()->GetPassiveSkillItemInfo(id);
    if (!info || info->unlockSkills.empty()) continue;
    const auto levels = std::min(std::ranges::count(unlocked, id), std::ssize(info->unlockSkills));
    // Capped, so the learned count cannot exceed the unlocked one: 3 learned levels with 2
    // unlocked count as 2.
    const auto learned = std::min(std::ranges::count(_littleHero->learnedPassiveSkills, id), levels);
    auto item = std::make_shared<LearningPassiveSkillItem>(std::move(info), static_cast<int32_t>(learned),
                                                           static_cast<int32_t>(levels));
    item->SetLearningData(this);
    item->SetDiscount(progress.GetPassiveSkillDiscount(id));
    passiveSkillItems.push_back(std::move(item));
  }
}

void LearningData::Reset() {
  // Starts from the full budget and charges the learned levels again at the present discount: 100
  // exps with two levels at 30 leave 40.
  currentExps = _littleHero->exps;
  _currentLearningActiveSkill = _littleHero->learnedActiveSkill;
  for (const auto& item : passiveSkillItems) {
    item->ClearLearning();
    _Charge(item->_GetCurrentExpRequired(), item->learnedCount());
  }
}

void LearningData::_Charge(const Exps& price, int32_t levels) {
  for (size_t type = 0; type < price.size(); ++type) currentExps[type] -= price[type] * levels;
}

Exps LearningData::GetPrice() const {
  Exps price{};
  for (const auto& item : passiveSkillItems)
    for (size_t type = 0; type < price.size(); ++type)
      price[type] += item->_GetCurrentExpRequired()[type] * (item->learningCount() - item->learnedCount());
  return price;
}

bool LearningData::AutoSet() {
  // Copies the pointers, so sorting leaves the order of passiveSkillItems alone while the items
  // stay shared.
  Items cheapestFirst = passiveSkillItems;
  // The first exp type alone decides the order; items that tie keep theirs.
  std::ranges::stable_sort(cheapestFirst, {},
                           [](const auto& item) { return item->_GetCurrentExpRequired()[0]; });
  bool hasLearned = false;
  // Raises one item as far as it goes before trying the next. Each purchase lowers currentExps,
  // which IsAbleToLearn then reads again.
  for (const auto& item : cheapestFirst)
    for (; item->IsAbleToLearn(1); hasLearned = true) DoLearnPassiveSkill(*item);
  return hasLearned;
}

void LearningData::Confirm() {
  if (_currentLearningActiveSkill != 0)
    LittleHero::Editable::SetLearnedActiveSkill(*_littleHero, _currentLearningActiveSkill);
  std::vector<int32_t> learned;
  for (const auto& item : passiveSkillItems) {
    // Has to precede learnedCount() below, which it sets to the chosen count. currentExps needs no
    // change, as these levels are already charged.
    item->ConfirmLearning();
    learned.insert(learned.end(), static_cast<size_t>(item->learnedCount()), item->skillItemId());
  }
  LittleHero::Editable::SetLearnedPassiveSkill(*_littleHero, std::move(learned));
}

std::vector<int32_t> LearningData::GetCompletePassiveSkill() const {
  std::vector<int32_t> skills;
  // Items without a level are left out, because GetCurrentPassiveSkill would give their first
  // skill.
  for (const auto& item : passiveSkillItems)
    if (item->learningCount() > 0) skills.push_back(item->GetCurrentPassiveSkill());
  return skills;
}

}  // namespace Growth
