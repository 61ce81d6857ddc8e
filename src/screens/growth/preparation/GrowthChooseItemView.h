#pragma once

#include "data/player/ProfileNews.h"
#include "screens/growth/preparation/PreparationView.h"

class RewardIcon;
namespace Growth {
struct GrowthItemInfo;
}

// The items that come along on a run, two at most, and the button that starts it.
class GrowthChooseItemView : public PreparationView {
 public:
  static const engine::ClassInfo& Class();
  static constexpr size_t MAX_ITEM = 2;

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  void Cleanup() override;
  void OnLateUpdate() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

  // What the preparation has put together, but the team.
  void GetHeroSetting(std::string* heroName, int32_t* monsterId, std::vector<int32_t>* itemIdList) const;

 private:
  struct Item {
    std::shared_ptr<Growth::GrowthItemInfo> info;
    engine::Ref<RewardIcon> icon;
    bool isOwned = false, isChosen = false;
  };

  void _ShowAmounts();
  void _SelectItem(Item& item);
  void _ShowChoice();
  size_t _ChosenCount() const;
  void _Start();
  void _EnterGameFlow();

  std::vector<Thing> _slots;
  std::vector<Item> _items;  // as many as there are slots for
  std::array<Thing, MAX_ITEM> _tickSprite;
  ProfileNews _news;
};
