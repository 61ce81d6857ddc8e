#pragma once

#include "screens/cards/raising/TutorRaisingView.h"

class Content;
class ItemInventoryViewUnit;
class UIGauge;

// Raises a tutor's level with up to ten rolls, which the player chooses on the canvas. With the options
// "SELECT_BACK" and "SELECT_TUTOR" the target is given by its id, and "SELECT_ITEM" may bring a choice.
class TutorReinforceView : public TutorRaisingView {
 public:
  using ItemUnits = std::vector<engine::Ref<ItemInventoryViewUnit>>;
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnEnterDidFinish() override;
  std::string GetTitle() const override { return "住人強化"; }
  void ChangeMember() override;

 protected:
  static constexpr size_t SlotCount = 10;
  static std::string _Slot(size_t index) { return "TUTOR_ITEM_ITEM_ICONM_" + std::to_string(index); }

  virtual void InitSub();  // hides what the layout has for the other screen
  virtual void _OnClickItem();
  void EnableItemCollider(bool isEnabled);

  void _ShowTarget() override;
  API::Request _Send(bool isTest, OnRaised onReply) const override;
  void _ShowPreview(const Reply::Data& preview) override;
  void _OnDecide() override;
  void _OnRaised() override;
  DialogInfo::Ptr _MakeQuestion() const;  // about the price, and what is lost beyond the last level

  bool _reachesLastLevel = false;  // by the preview

 private:
  void _SetHeroStates(const std::string& panel, const std::array<std::string, 4>& values);
  void _ShowExp(int32_t exp, int32_t need);
  void _Choose(API::ItemCounts items);
  std::vector<std::shared_ptr<Content>> _ChosenRolls() const;  // one for each

  API::ItemCounts useItemIDAmount;
  engine::Ref<UIGauge> _ui_gauge;
};
