#pragma once

#include "screens/cards/raising/TutorReinforceView.h"

class CardIcon;

// The same screen for a tutor's skill: its slots take other tutors, who are given away.
class TutorSkillReinforceView : public TutorReinforceView {
 public:
  static const engine::ClassInfo& Class();

  void OnEnterDidFinish() override {}
  std::string GetTitle() const override { return "住人スキル強化"; }
  void ChangeMember() override { TutorRaisingView::ChangeMember(); }  // NOLINT(bugprone-parent-virtual-call)
  void SetTutorIcons(const CardIds& ids);

 private:
  void InitSub() override;
  void _OnClickItem() override;
  void _ShowTarget() override;
  API::Request _Send(bool isTest, OnRaised onReply) const override;
  void _ShowPreview(const Reply::Data& preview) override;
  void _OnDecide() override;
  void _OnRaised() override;
  void _ReturnCardIcon() override;

  std::vector<std::shared_ptr<Tutor>> sacrfice_tutor_list;
  std::vector<engine::Ref<CardIcon>> _cardIconList;
};
