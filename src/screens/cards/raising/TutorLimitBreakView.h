#pragma once

#include "screens/cards/pickers/ReinforceItemInventory.h"
#include "screens/cards/raising/TutorRaisingView.h"

class Content;

// Raises the limit of a tutor's level by one step, for coins and the books that the server names.
class TutorLimitBreakView : public TutorRaisingView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override { _Build("tutor_limitbreak", {"TUTOR", "BTN_GROUP"}, "TUTOR_USE_COIN_TXT"); }
  void Reset(const CV::ViewOptions& options) override;
  void OnUpdate() override;
  std::string GetTitle() const override { return "住人限界突破"; }
  // Lets the player pick items from a grid, and shows the first in place of the books. The server still
  // decides.
  void _OnClickItem();

 private:
  void _ShowChosenItem(const std::vector<engine::Ref<ItemInventoryViewUnit>>& units);
  void _ShowTarget() override;
  API::Request _Send(bool isTest, OnRaised onReply) const override;
  void _ShowPreview(const Reply::Data& preview) override;
  void _OnDecide() override;
  void _OnRaised() override;
  void _ForgetChoice() override { _SetTarget(nullptr); }
  std::string _LevelText(const std::string& limit) const;
  int32_t _OwnedBooks() const;

  std::vector<ReinforceItemInventory::ReinforceItem> use_item_list;
  std::shared_ptr<Content> _books;  // as many as it needs
  Game::ItemType _bookType{};
  int32_t now_amount = 0;  // and how many the player has
};
