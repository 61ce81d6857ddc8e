#include "screens/cards/raising/TutorSkillReinforceView.h"

#include "app/view/ViewController.h"
#include "data/game/MasterData.h"
#include "foundation/text/Locale.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/effects/TutorReinfoceEffView.h"
#include "screens/inventory/kit/TutorWarnings.h"
#include "server/logic/LocalPlayer.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/IconRows.h"

DESCRIBE(TutorSkillReinforceView, TutorReinforceView)

namespace {

constexpr const char *LevelNow = "TUTOR_SKILL_LVVALUE_TXT_00", *LevelAfter = "TUTOR_SKILL_LVVALUE_TXT_02",
                     *ExpAfter = "TUTOR_SKILL_EXPVALUE_TXT_02";

constexpr int WarningSize = 21;

}  // namespace

void TutorSkillReinforceView::InitSub() {
  for (const char* folder : {"STATE", "TUTOR_EXP", "TUTOR_PARAM", "TUTOR_AFTER_PARAM"})
    _layout.Layer(folder)->SetActive(false);
}

void TutorSkillReinforceView::_ShowTarget() {
  SetTutorIcons({});
  EnableItemCollider(select_hero != nullptr);
  _Write("TUTOR_SKILL_HOMUN_SKILL_TXT_00",
         select_hero ? CardScreens::FirstActiveSkill(*select_hero).name : "");
  _Write("TUTOR_SKILL_PASSIVE_SKILL_TXT_00",
         select_hero ? CardScreens::FirstPassiveSkill(*select_hero).name : "");
  _Write(LevelNow, select_hero ? std::to_string(select_hero->SkillLevel()) : "");
}

void TutorSkillReinforceView::SetTutorIcons(const CardIds& ids) {
  _ReturnCardIcon();
  _Write(LevelAfter, "");
  _Write(ExpAfter, "");
  sacrfice_tutor_list.clear();
  for (uint32_t id : ids) {
    std::shared_ptr<Tutor> tutor = LocalPlayer::Profile().inventory.GetTutor(id);
    if (!tutor || sacrfice_tutor_list.size() == SlotCount) continue;
    engine::Ref<CardIcon> icon = IconRows::Put(_layout.Layer(_Slot(sacrfice_tutor_list.size())), tutor, {});
    icon->SetDepth(IconDepth);
    _cardIconList.push_back(icon);
    sacrfice_tutor_list.push_back(tutor);
  }
}

void TutorSkillReinforceView::_ReturnCardIcon() {
  for (const auto& icon : std::exchange(_cardIconList, {})) CardIconManager::GetInstance()->Return(icon);
}

void TutorSkillReinforceView::_OnClickItem() {
  auto take = [this](const CardIds& ids) {
    SetTutorIcons(ids);
    CardScreens::PlayChoiceVoice();
    CV::ViewController::GetInstance()->PopView();
    _Preview();
  };
  CV::ViewController::GetInstance()->PushView("ReinforceTutorInventoryView",
                                              {{"Title", Common::Locale::Get("UI_F02_1")},
                                               {"BackView", "POP"},
                                               {"InventoryLayout", InventoryLayout::SkillRainForce},
                                               {"SelectedCardMax", int{SlotCount}},
                                               {"SrcTutor", std::to_string(select_hero->id())},
                                               {"AllTutor", true},
                                               {"CardChangeMemberGroup", CardsPicked(this, take)},
                                               {"SelectingList", CardIds()}});
}

API::Request TutorSkillReinforceView::_Send(bool isTest, OnRaised onReply) const {
  CardIds ids(sacrfice_tutor_list.size());
  std::ranges::transform(sacrfice_tutor_list, ids.begin(), &Tutor::id);
  return API::GrowthTutorSkill(select_hero->id(), ids, isTest, std::move(onReply));
}

void TutorSkillReinforceView::_ShowPreview(const Reply::Data& preview) {
  const auto& after = preview.growthTutorSkill;
  const auto* next = MasterData::Instance()->GetTutorSkillExpData(*select_hero, after.skillLevel);
  const bool isLast = !next || next->exp == 0;
  _Write(LevelAfter, std::to_string(after.skillLevel));
  _Write(ExpAfter, isLast ? ""
                          : Common::Locale::Get("TUTOR_SKILL_REINFORCE_EXP", "@EXP", after.skillExp, "@NEXT",
                                                next->exp));
  _reachesLastLevel = isLast && after.skillLevel > select_hero->SkillLevel();
  _SetPrice(after.useCoin, !sacrfice_tutor_list.empty());
}

void TutorSkillReinforceView::_OnDecide() {
  if (!_CheckCoins("UI_G02_03", "SUB_ERR_MSG_172")) return;
  DialogInfo::Ptr question = _MakeQuestion();
  std::vector<std::string> warnings = TutorWarnings(sacrfice_tutor_list, Parting::Feeding);
  warnings.push_back(WhoGoes(sacrfice_tutor_list));
  for (const std::string& warning : warnings)
    question->AddLine({DialogLabel::Make(warning, WarningSize)->SetAlignment(DialogItem::Alignment::Center)});
  ShowWhoGoes(*question, sacrfice_tutor_list);
  _Ask(question);
}

void TutorSkillReinforceView::_OnRaised() {
  TutorReinfoceEffView::OpenCardView(select_hero, {}, {}, true);
}
