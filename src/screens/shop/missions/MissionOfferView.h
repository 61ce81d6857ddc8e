#pragma once

#include "screens/shop/missions/MissionPage.h"

class Hero;
class OfferHeroMissionInfo;

// A row of the offers: its first reward, its stars, and how long it still cools down.
class MissionOfferViewUnit : public MissionRow {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  void ReflashTime();

  std::shared_ptr<OfferHeroMissionInfo> offerData;
  int32_t cdBarFull = 0;  // its width
};

// What an offer's dialog shows: the conditions and all rewards.
class MissionOfferViewPopup : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void ShowOffer(const OfferHeroMissionInfo& offer);  // once: each dialog has a copy
  void Discard();                                     // its icons go back to their pool

  float conYDistance = 0, iconsY = 0;
};

// The hub's page for a group of offers. The player looks at one, picks a hero in the inventory, and gets the
// rewards for it.
class MissionOfferView : public MissionListPage {
 public:
  using Offer = std::shared_ptr<OfferHeroMissionInfo>;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  void OnClickButton(Thing button) override;
  void OnLateUpdate() override;

  void ShowPopup(const Offer& offer);

 private:
  void _BuildStars(const std::string& folder);
  void _Slide(engine::Routine way);
  engine::Routine _ToInventory(Offer offer);
  engine::Routine _FromInventory(Offer offer, std::shared_ptr<Hero> hero);  // without one, it only comes back
  void _Claim(const OfferHeroMissionInfo& offer, const Hero& hero);
  void _ShowReceived(const std::vector<std::shared_ptr<Content>>& received);

  engine::Ref<MissionOfferViewPopup> _popup;
  engine::Ref<engine::RunningRoutine> _sliding;
  double _timeDelta = 0;
};
