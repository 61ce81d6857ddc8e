/*
 * Answers which cards are favourites, and with which icon, from local lists copied out of the
 * player's profile. The first question fills them through LoadFavourite; a change of the profile
 * empties them, and the next question fills them anew. The setters work on these same lists.
 */
#include "server/UserCardLogic.h"

#include <algorithm>

#include "data/player/UserProfileController.h"
#include "engine/platform/Pending.h"

using Game::FavouriteIcon;

void UserCardLogic::Init() {
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Changed);
}

void UserCardLogic::HandleNotification(CV::MNotificationIndex notificationID, engine::Identity,
                                       const engine::Value&) {
  if (notificationID != CV::MNotificationIndex::LocalProfile_Changed) return;
  _favouriteIsCached = false;
  _editFavouriteTutorList.clear();
  _editFavouriteHeroList.clear();
  _editFavouriteHeroIconList.clear();
}

void UserCardLogic::LoadFavourite() {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  // Without a profile the flag stays false, so a later call tries again.
  if (_favouriteIsCached || !profile) return;
  _favouriteIsCached = true;
  _editFavouriteTutorList = profile->inventory.GetProtectedTutorList();
  _editFavouriteHeroList = profile->inventory.GetProtectedHeroList();
  _editFavouriteHeroIconList = profile->inventory.GetHeroFavouriteIconList();
}

bool UserCardLogic::IsFavourite(const Card* card) {
  LoadFavourite();
  if (!card) return false;
  const auto& list = card->IsHero() ? _editFavouriteHeroList : _editFavouriteTutorList;
  return std::find(list.begin(), list.end(), card->id()) != list.end();
}

// The hero must not be null here, unlike the card in IsFavourite.
FavouriteIcon UserCardLogic::GetFavouriteIcon(const Hero* hero) {
  LoadFavourite();
  auto icon = _editFavouriteHeroIconList.find(hero->id());
  return icon == _editFavouriteHeroIconList.end() ? FavouriteIcon::none : icon->second;
}

void UserCardLogic::SetFavouriteHero(const Hero* hero, bool isFavourite) {
  PENDING("sending changed favourites to the server");
  // Removing first keeps the id in the list at most once, however often the hero is marked.
  std::erase(_editFavouriteHeroList, hero->id());
  if (isFavourite) _editFavouriteHeroList.push_back(hero->id());
}
void UserCardLogic::SetFavouriteIconOfHero(const Hero* hero, FavouriteIcon icon) {
  // An icon of none is kept as a missing entry, which GetFavouriteIcon reads back as none.
  if (icon == FavouriteIcon::none)
    _editFavouriteHeroIconList.erase(hero->id());
  else
    _editFavouriteHeroIconList[hero->id()] = icon;
}
