#pragma once

#include <memory>
#include <string>

#include "data/game/GameEnums.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

class UserInventory;
class UserPortfolio;

// The room for the player's cards.
class UserInventoryLogic : public Singleton<UserInventoryLogic> {
 public:
  using Reason = Game::ShopPurchaseReasonType;

  bool HeroInventoryIsFull() const;
  bool TutorInventoryIsFull(int32_t n) const;  // with so many more

  // By a number of tutors, and of extensions for heroes. The diamonds have to suffice for one.
  bool CanExtendTutorInventory(int32_t quantity, Reason* failType) const;
  bool CanExtendHeroInventory(int32_t quantity, Reason* failType) const;
  int32_t LimitQuantityToExtendHeroIventroy(int32_t targetQuantity) const;  // as many of these as fit
  void ExtendHeroInventory(int32_t quantity, engine::Action<> onComplete);  // which runs when it is bought
};

// The statistics of players.
class UserPortfolioLogic : public Singleton<UserPortfolioLogic> {
 public:
  void RequestLocalPortfolio(engine::Action<> onComplete);  // which also runs after a refusal
  // Null before they were asked for.
  std::shared_ptr<UserPortfolio> GetLocalPortfolio() const;  // with the player's cards of today
  std::shared_ptr<UserPortfolio> GetPortfolioWithUid(const std::string& uid) const;
};

// The player's tutors, and those that are still to be collected.
class UserGalleryLogic : public Singleton<UserGalleryLogic> {
 public:
  const std::shared_ptr<UserInventory>& GetUserGalleryInventory();  // as it was last made
  void GenerateUserInventoryForGallery();

 private:
  std::shared_ptr<UserInventory> _userGalleryInventory;
};
