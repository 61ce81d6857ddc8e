/*
 * Shows labels one after the other for each owner, on plates from a common pool. Play appends a
 * label and calls _Show only if the queue was empty; _Show displays the front label and sets a
 * timer for _ShowNext, which drops it and shows the next. The front label is thus the one on
 * display, and a queue holds labels just as long as its timer is pending. Before Init and after
 * Destroy there is no pool object, and Play does nothing.
 */
#include "battle/presentation/cutins/PassiveSkillCutinHandler.h"

#include "app/sound/SoundManager.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/presentation/texts/GP3DText.h"
#include "battle/skills/core/Skill.h"
#include "engine/animation/Tween.h"
#include "engine/text/Unicode.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

using engine::Color;
using engine::Ease;
using engine::Tween;

namespace GP {
namespace {
engine::Global<PassiveSkillCutinHandler> instance;

constexpr int ItemsAtFirst = 8;
constexpr float TextScale = 0.01f;
constexpr size_t FittingLength = 6;  // longer names are narrowed to the plate
constexpr double Interval = 0.4;     // seconds between two labels of one owner
constexpr Color GoldOutline = Color::FromBytes(0x66, 0x33, 0), BlueOutline = Color::FromBytes(0, 0x66, 0x99);
}  // namespace

// A plate with its text. It is free while it is switched off.
struct PassiveSkillCutinHandler::PSkillItem {
  engine::Ref<TexObj> myTO;
  GP3DText txt;
};

PassiveSkillCutinHandler* PassiveSkillCutinHandler::GetInstance() {
  return &*instance;
}

PassiveSkillCutinHandler::PassiveSkillCutinHandler() = default;
PassiveSkillCutinHandler::~PassiveSkillCutinHandler() = default;

void PassiveSkillCutinHandler::Init() {
  // Clears what an earlier battle left, so Init may be called again without a Destroy in between.
  Destroy();
  constexpr float Z = ZLayer2D::currentPlayerEfffect, SlotWidth = SymbolicConstant::gpCamWidth / 4;
  auto second = GpUiHandler::uiBuilder().GetInfo(Tex::main::GOLD_PSKILL);
  for (size_t slot = 0; slot < EnemyQueue; ++slot)
    pos[slot] = {second->x + SlotWidth * (static_cast<float>(slot) - 1), second->y - 0.7861f, Z};
  pos[EnemyQueue] = {SymbolicConstant::gpCamX, 2.15f, Z};

  pSkillItemPool = engine::SceneObject::Create("PassiveSkillItemPool", GPObjs::myT());
  for (int i = 0; i < ItemsAtFirst; ++i) CreateItem();
}

void PassiveSkillCutinHandler::Destroy() {
  for (auto& queue : pSkillList) queue.clear();
  itemPool.clear();
  engine::Destroy(pSkillItemPool);
}

PassiveSkillCutinHandler::PSkillItem& PassiveSkillCutinHandler::CreateItem() {
  PSkillItem& item = *itemPool.emplace_back(std::make_unique<PSkillItem>());
  item.myTO = GpUiHandler::uiBuilder().CreateTex(Tex::main::GOLD_PSKILL, 0.f);
  item.myTO->myT()->SetParent(pSkillItemPool);
  item.txt.Init8(0.9f, GoldOutline);
  item.txt.SetTextAnchor(4);
  item.txt.SetFontSize(110);
  item.txt.myT->SetParent(item.myTO->myT());
  item.txt.myT->SetLocalPosition({0, 0, -0.2f});
  // Switched off means free, so a new plate can be found by _FreeItem at once.
  item.myTO->Disable();
  return item;
}

// Grows the pool when all plates are in use. The items are held by pointer, so references to them
// stay good when the vector moves.
PassiveSkillCutinHandler::PSkillItem& PassiveSkillCutinHandler::_FreeItem() {
  for (const auto& item : itemPool)
    if (!item->myTO->myT()->Active()) return *item;
  return CreateItem();
}

void PassiveSkillCutinHandler::Play(int index, SkillBase* pSkill) {
  if (!pSkillItemPool) return;
  // For an enemy's skill the index is ignored. A player's index is checked by `at` below, which
  // throws beyond the last queue.
  size_t queue = pSkill->skillType == SkillType::EnemyPassiveSkill ? EnemyQueue : static_cast<size_t>(index);
  auto& waiting = pSkillList.at(queue);
  // The search includes the front label, so a skill can't be queued again while it is on display,
  // but can once its interval is over.
  if (std::ranges::find(waiting, pSkill->GetIdentity(), &Label::skill) != waiting.end()) return;
  waiting.push_back({pSkill->GetIdentity(), pSkill->name(), pSkill->isGoldenSkill()});
  // A size of 1 means that no timer is pending. With more, _ShowNext will get to the label; a
  // second _Show would start a second chain of timers.
  if (waiting.size() == 1) _Show(queue);
}

void PassiveSkillCutinHandler::_ShowNext(size_t queue) {
  pSkillList[queue].pop_front();
  if (!pSkillList[queue].empty()) _Show(queue);
}

void PassiveSkillCutinHandler::_Show(size_t queue) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2033);
  // Tied to the pool object, which goes with Destroy, and not to the handler, which stays:
  // _ShowNext pops without a check and must not run on an emptied queue.
  UpdateControl::CallFuncAfter({pSkillItemPool.GetIdentity(), [this, queue] { _ShowNext(queue); }}, Interval);

  const Label& label = pSkillList[queue].front();
  // The former label's plate is still shrinking when the next one appears, so a queue may hold two
  // plates for a moment.
  PSkillItem& item = _FreeItem();
  item.myTO->ReInit(label.isGolden ? Tex::main::GOLD_PSKILL : Tex::main::BLUE_PSKILL);
  item.txt.SetOutlineColor(label.isGolden ? GoldOutline : BlueOutline);
  item.txt.SetText(label.name);
  // Names of up to 6 characters keep the full width. One of 9 gets 0.01 * 6 / 9, about 0.0067,
  // across, while its height stays at 0.01.
  auto length = static_cast<float>(std::max(FittingLength, engine::Unicode::Count(label.name)));
  item.txt.myT->SetLocalScale({TextScale * FittingLength / length, TextScale, TextScale});

  auto plate = item.myTO->myT();
  plate->SetPosition(pos[queue]);
  plate->SetLocalScale({});
  plate->SetActive(true);
  Tween::Scale(plate, {1, 1, 1}, 0.1)->SetEase(Ease::OutCubic);
  Tween::MoveY(plate, 0.4f, 0.48)->SetRelative()->SetEase(Ease::Linear);
  // Shrinks from 0.4 to 0.5 seconds, after the next label's timer is due. Disabling the plate at
  // the end is what returns it to the pool.
  Tween::Scale(plate, {}, 0.1)
      ->SetDelay(Interval)
      ->SetEase(Ease::InCubic)
      ->OnComplete({item.myTO, &TexObj::Disable});
}

}  // namespace GP
