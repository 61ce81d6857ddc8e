#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/numbers/Long.h"
#include "foundation/text/Message.h"

class Card;
class Content;
class GalleryTutor;
class Hero;
class Tutor;
class UserItem;
class UserTutorTeam;
struct CardFamilyBonusInfo;

// What the player does with cards: marks favourites, strengthens, sells and buys them.
class UserCardLogic final : public Singleton<UserCardLogic>,
                            public engine::Owner,
                            public CV::IMNotificationObserver {
 public:
  using OnFailed = engine::Action<std::shared_ptr<Common::Message>>;

  void Init();
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

  // ---- Favourites: locked tutors, and heroes with an icon. What the player changes counts at once. Whoever
  // lets him change it sends it at its end, by whatever way that comes.
  void LoadFavourite() {}  // the inventory has them since the login
  void EnterInventoryView() { LoadFavourite(); }
  bool IsFavourite(const Card* card) const;
  Game::FavouriteIcon GetFavouriteIcon(const Hero* hero) const;
  void SetFavouriteTutor(const Tutor* tutor, bool isFavourite);
  void SetFavouriteHero(const Hero* hero, bool isFavourite);
  void SetFavouriteIconOfHero(const Hero* hero, Game::FavouriteIcon icon);
  bool IsFavouriteUpdated() const;
  // Sends the changed tutors, or else the heroes' icons.
  void SyncFavourite(engine::Action<> onComplete = {});
  // Sends both.
  void ExitInventoryView(engine::Action<> onComplete = {});

  // ---- What strengthens a tutor
  bool IsEvolveAllowed(const Tutor& tutor) const;
  bool IsLevelupbySameTutorValid(const Tutor& tutor) const;
  bool IsLevelupByItemValid(const Tutor& tutor) const;
  bool IsEvolveByItemValid(const Tutor& tutor) const;
  // What is needed, and how much of it the player has.
  std::shared_ptr<Content> GetRequiredTutorContent(const Tutor& tutor, int32_t* ownAmount) const;
  std::shared_ptr<Content> GetRequiredItemContentForLevelup(const Tutor& tutor, int32_t* ownAmount) const;
  std::shared_ptr<Content> GetRequiredItemContentForEvolve(const Tutor& tutor, int32_t* ownAmount) const;
  // The player's item of its element, else that of no element; null without either.
  std::shared_ptr<UserItem> CherrypickItemForLevelUpTutor(const Tutor& tutor) const;
  std::shared_ptr<UserItem> CherrypickItemForEvolveTutor(const Tutor& tutor) const;
  std::shared_ptr<UserItem> GetItemForEvolveTutor(const Tutor& /*tutor*/) const { return nullptr; }

  // ---- On the server, whose refusal goes to `onFailed`. What isn't possible is dropped without a word.
  void UpgradeTutorWithItem(const Tutor& tutor, const std::shared_ptr<UserItem>& item,
                            engine::Action<> onComplete, OnFailed onFailed);
  void UpgradeTutor(const Tutor& tutor, engine::Action<> onComplete, OnFailed onFailed);  // with its copies
  void SellHeroes(const std::vector<std::shared_ptr<Hero>>& heroes, engine::Action<> onComplete,
                  OnFailed onFailed);
  void SellTutor(const Tutor& tutor, int32_t numCards, engine::Action<> onComplete, OnFailed onFailed);
  void SellBatchTutors(const std::vector<std::shared_ptr<Tutor>>& tutors, engine::Action<> onComplete,
                       OnFailed onFailed);
  void BuyTutor(uint32_t tutorId, int32_t numCards, engine::Action<> onComplete, OnFailed onFailed);
  bool CanBuyTutor(uint32_t tutorId, int32_t numCards) const;

  // ---- For screens
  std::vector<std::shared_ptr<GalleryTutor>> GetAllBuyableTutors() const;
  // Each once; a 0 alone where there is no team, or its members have none.
  std::vector<Long> GetTutorTeamPassiveSkillList(const UserTutorTeam* tutorTeam) const;
  void GetCardViewFamilyBonusInfoDisplay(const CardFamilyBonusInfo& info, std::string* displayString,
                                         bool* isFulfil) const;

 private:
  using Ids = std::vector<uint32_t>;
  using Icons = std::map<uint32_t, Game::FavouriteIcon>;

  // Whole lists that the player has changed and the server doesn't have yet. Else the inventory's hold.
  struct Unsent {
    std::string playerUid;
    std::optional<Ids> tutors, heroes;
    std::optional<Icons> heroIcons;

    bool operator==(const Unsent&) const = default;
  };
  Unsent& _Change();
  void _SendAll(engine::Action<> onComplete);

  Unsent _unsent, _tried;
};
