#pragma once

#include <map>
#include <vector>

#include "data/game/GameEnums.h"
#include "foundation/events/MNotificationController.h"

class Card;
class Hero;

// What the player does with cards. The favourites are a copy of the inventory's, which screens edit.
class UserCardLogic final : public Singleton<UserCardLogic>,
                            public engine::Owner,
                            public CV::IMNotificationObserver {
 public:
  void Init();
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

  // Copies them once; edited ones stay.
  void LoadFavourite();
  bool IsFavourite(const Card* card);
  Game::FavouriteIcon GetFavouriteIcon(const Hero* hero);
  void SetFavouriteHero(const Hero* hero, bool isFavourite);
  void SetFavouriteIconOfHero(const Hero* hero, Game::FavouriteIcon icon);

 private:
  bool _favouriteIsCached = false;
  std::vector<uint32_t> _editFavouriteTutorList, _editFavouriteHeroList;
  std::map<uint32_t, Game::FavouriteIcon> _editFavouriteHeroIconList;
};
