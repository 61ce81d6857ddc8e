#include "server/logic/UserCardLogic.h"

#include <algorithm>

#include "app/GameAnalytics.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Gallery.h"
#include "data/game/GameConst.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"
#include "foundation/system/Debug.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"

using engine::Action;
using Game::Element;
using Game::FavouriteIcon;
using Game::ItemType;
using Game::Rare;
using LocalPlayer::Profile;
using Server::Json::CardJson;
using Server::Json::FavouriteJson;

namespace {

UserInventory& Cards() {
  return Profile().inventory;
}

void Mark(std::vector<uint32_t>& ids, uint32_t id, bool isMarked) {
  if (!isMarked)
    std::erase(ids, id);
  else if (std::ranges::find(ids, id) == ids.end())
    ids.push_back(id);
}

std::vector<uint32_t> ReadIds(const Server::Json::TextList& texts) {
  std::vector<uint32_t> ids;
  if (texts)
    for (const std::string& text : *texts) ids.push_back(ReadNumber<uint32_t>(text).value_or(0));
  return ids;
}

template <class T>
std::vector<uint32_t> IdsOf(const std::vector<std::shared_ptr<T>>& cards) {
  std::vector<uint32_t> ids(cards.size());
  std::ranges::transform(cards, ids.begin(), &T::id);
  return ids;
}

int32_t ItemId(ItemType type, Rare rare, Element element) {
  return Game::GameSetting::Item::GetItemIdWithType(type, rare, element);
}

std::shared_ptr<UserItem> PickItem(ItemType type, const Tutor& tutor) {
  for (Element element : {tutor.mainElement(), Element::None}) {
    auto item =
        Cards().GetItem(type, ItemId(type, tutor.rare() == Rare::N ? Rare::R : tutor.rare(), element));
    if (item && item->amount > 0) return item;
  }
  return nullptr;
}

std::shared_ptr<Content> OneItem(ItemType type, int32_t itemId, int32_t* ownAmount) {
  *ownAmount = Cards().GetItemAmount(type, itemId);
  return std::make_shared<Content>(Game::ConstExtensions::ToContentType(type), 1, std::to_string(itemId));
}

API::OnSuccess<CardJson> OnAccepted(Action<const CardJson&> apply, Action<> onComplete,
                                    UserCardLogic::OnFailed onFailed) {
  return [apply = std::move(apply), onComplete = std::move(onComplete),
          onFailed = std::move(onFailed)](const CardJson& reply) {
    if (reply.respond != 1) return onFailed(API::GetErrorMessageFromJson(reply));
    apply(reply);
    UserTeamLogic::GetInstance()->RefreshTeamData();
    onComplete();
  };
}

Action<const CardJson&> TakeUpgrade(bool useItem, ItemType itemType) {
  return [=](const CardJson& reply) {
    if (reply.data.tutor.empty()) return;
    LocalPlayer::Apply(reply.user);
    Cards().UpdateItem(reply.itemInventory);
    Attempt("tutor", [&] {
      std::shared_ptr<Tutor> fresh = Tutor::FromJson(reply.data.tutor), owned = Cards().GetTutor(fresh->id());
      if (!owned) return;
      owned->UpdateBasic(*fresh);
      GameAnalytics::GetInstance()->LogEventTutorLevelUp(owned->id(), owned->level(), owned->maxLevel(),
                                                         useItem, itemType);
    });
  };
}

}  // namespace

void UserCardLogic::Init() {
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Changed);
}

void UserCardLogic::HandleNotification(CV::MNotificationIndex notificationID, engine::Identity,
                                       const engine::Value&) {
  if (notificationID != CV::MNotificationIndex::LocalProfile_Changed) return;
  _favouriteIsCached = _favouriteTutorIsUpdated = _favouriteHeroIsUpdated = _favouriteHeroIconIsUpdated =
      false;
  _editFavouriteTutorList.clear();
  _editFavouriteHeroList.clear();
  _editFavouriteHeroIconList.clear();
}

// ---- Favourites

void UserCardLogic::LoadFavourite() {
  if (_favouriteIsCached || !UserProfileController::GetInstance()->localProfile()) return;
  Debug::Log("LoadFavourite");
  _favouriteIsCached = true;
  _editFavouriteTutorList = Cards().GetProtectedTutorList();
  _editFavouriteHeroList = Cards().GetProtectedHeroList();
  _editFavouriteHeroIconList = Cards().GetHeroFavouriteIconList();
}

bool UserCardLogic::IsFavourite(const Card* card) {
  LoadFavourite();
  if (!card) return false;
  const auto& list = card->IsHero() ? _editFavouriteHeroList : _editFavouriteTutorList;
  return std::ranges::find(list, card->id()) != list.end();
}

FavouriteIcon UserCardLogic::GetFavouriteIcon(const Hero* hero) {
  LoadFavourite();
  auto icon = _editFavouriteHeroIconList.find(hero->id());
  return icon == _editFavouriteHeroIconList.end() ? FavouriteIcon::none : icon->second;
}

// Each change starts from the whole list, which replaces the server's.
void UserCardLogic::SetFavouriteTutor(const Tutor* tutor, bool isFavourite) {
  LoadFavourite();
  Mark(_editFavouriteTutorList, tutor->id(), isFavourite);
  _favouriteTutorIsUpdated = true;
}

void UserCardLogic::SetFavouriteHero(const Hero* hero, bool isFavourite) {
  LoadFavourite();
  Mark(_editFavouriteHeroList, hero->id(), isFavourite);
  _favouriteHeroIsUpdated = true;
}

void UserCardLogic::SetFavouriteIconOfHero(const Hero* hero, FavouriteIcon icon) {
  LoadFavourite();
  if (icon == FavouriteIcon::none)
    _editFavouriteHeroIconList.erase(hero->id());
  else
    _editFavouriteHeroIconList[hero->id()] = icon;
  _favouriteHeroIconIsUpdated = true;
}

bool UserCardLogic::IsFavouriteUpdated() const {
  return _favouriteTutorIsUpdated || _favouriteHeroIsUpdated || _favouriteHeroIconIsUpdated;
}

void UserCardLogic::SyncFavourite(Action<> onComplete) {
  auto takeTutors = [this, onComplete](const FavouriteJson& reply) {
    if (reply.userData) _editFavouriteTutorList = ReadIds(reply.userData->favouriteTutors);
    _favouriteTutorIsUpdated = false;
    Cards().SetProtectedTutorList(_editFavouriteTutorList);
    onComplete();
  };
  auto takeHeroes = [this, onComplete](const FavouriteJson& reply) {
    if (reply.userData) {
      _editFavouriteHeroList = ReadIds(reply.userData->favouriteHeroes);
      _editFavouriteHeroIconList.clear();
      EachRecord(reply.userData->bookMarkHeroes, "bookMarkHeroes", [this](std::string_view record) {
        uint32_t heroId = 0;
        FavouriteIcon icon{};
        Record{record}(heroId, icon);
        _editFavouriteHeroIconList[heroId] = icon;
      });
    }
    _favouriteHeroIsUpdated = _favouriteHeroIconIsUpdated = false;
    Cards().SetHeroFavouriteIconList(_editFavouriteHeroIconList);
    Cards().SetProtectedHeroList(_editFavouriteHeroList);
    onComplete();
  };
  if (_favouriteTutorIsUpdated)
    API::TutorFavourite(_editFavouriteTutorList, takeTutors);
  else if (_favouriteHeroIconIsUpdated)
    API::HeroFavouriteIcon(_editFavouriteHeroIconList, takeHeroes);
  else
    onComplete();
}

// ---- What strengthens a tutor

bool UserCardLogic::IsEvolveAllowed(const Tutor& tutor) const {
  return tutor.info() && tutor.info()->canEvolve();
}

bool UserCardLogic::IsLevelupbySameTutorValid(const Tutor& tutor) const {
  return !tutor.IsFullMaxLevel();
}

bool UserCardLogic::IsLevelupByItemValid(const Tutor& tutor) const {
  return !tutor.IsMaxLevel();
}

bool UserCardLogic::IsEvolveByItemValid(const Tutor& tutor) const {
  return tutor.CanEvolve();
}

std::shared_ptr<Content> UserCardLogic::GetRequiredTutorContent(const Tutor& tutor,
                                                                int32_t* ownAmount) const {
  *ownAmount = tutor.numDuplicatedCards;
  return std::make_shared<Content>(Game::ContentType::Tutor, tutor.numCardRequiredToLevelUp(),
                                   std::to_string(tutor.monsterId()));
}

std::shared_ptr<Content> UserCardLogic::GetRequiredItemContentForLevelup(const Tutor& tutor,
                                                                         int32_t* ownAmount) const {
  constexpr ItemType type = ItemType::LevelUpCard;
  if (auto pick = CherrypickItemForLevelUpTutor(tutor)) return OneItem(type, pick->itemId(), ownAmount);
  if (tutor.rare() <= Rare::R) return OneItem(type, ItemId(type, Rare::R, Element::None), ownAmount);
  return OneItem(type, ItemId(type, tutor.rare(), tutor.mainElement()), ownAmount);
}

std::shared_ptr<Content> UserCardLogic::GetRequiredItemContentForEvolve(const Tutor& tutor,
                                                                        int32_t* ownAmount) const {
  constexpr ItemType type = ItemType::MaxLevelUpCard;
  if (auto pick = CherrypickItemForEvolveTutor(tutor)) return OneItem(type, pick->itemId(), ownAmount);
  // Where there is no book for every element, it names the tutor's own.
  int32_t common = ItemId(type, tutor.rare(), Element::None);
  auto own = tutor.info() ? tutor.info()->GetItemRequiredToRevolve() : nullptr;
  return OneItem(type, common < 0 && own ? own->itemId : common, ownAmount);
}

std::shared_ptr<UserItem> UserCardLogic::CherrypickItemForLevelUpTutor(const Tutor& tutor) const {
  return tutor.CanUseLevelUpCard() ? PickItem(ItemType::LevelUpCard, tutor) : nullptr;
}

std::shared_ptr<UserItem> UserCardLogic::CherrypickItemForEvolveTutor(const Tutor& tutor) const {
  return IsEvolveAllowed(tutor) ? PickItem(ItemType::MaxLevelUpCard, tutor) : nullptr;
}

// ---- On the server

void UserCardLogic::UpgradeTutorWithItem(const Tutor& tutor, const std::shared_ptr<UserItem>& item,
                                         Action<> onComplete, OnFailed onFailed) {
  if (!item) return;
  auto onReply = OnAccepted(TakeUpgrade(true, item->itemType()), std::move(onComplete), std::move(onFailed));
  if (item->itemType() == ItemType::LevelUpCard && tutor.CanUpgrade())
    API::TutorLevelUp(tutor.id(), item->itemId(), onReply);
  else if (item->itemType() == ItemType::MaxLevelUpCard && tutor.CanEvolve())
    API::TutorMaxLevelUp(tutor.id(), item->itemId(), onReply);
}

void UserCardLogic::UpgradeTutor(const Tutor& tutor, Action<> onComplete, OnFailed onFailed) {
  if (!(tutor.CanEvolve() || tutor.CanUpgrade()) ||
      tutor.numDuplicatedCards < tutor.numCardRequiredToLevelUp())
    return;
  API::TutorUpgrade(tutor.id(), OnAccepted(TakeUpgrade(false, ItemType::LevelUpCard), std::move(onComplete),
                                           std::move(onFailed)));
}

void UserCardLogic::SellHeroes(const std::vector<std::shared_ptr<Hero>>& heroes, Action<> onComplete,
                               OnFailed onFailed) {
  auto apply = [](const CardJson& reply) {
    if (reply.user) Profile().SetCoins(ReadNumber<int32_t>(reply.user->coin).value_or(Profile().coins()));
    for (uint32_t id : ReadIds(reply.data.heroes)) {
      if (Profile().IsFavoriteCard(Cards().GetHero(id).get()))
        LocalPlayer::Apply(reply.user);  // it has none now
      Cards().RemoveHero(id);
    }
  };
  API::HeroSell(IdsOf(heroes), OnAccepted(apply, std::move(onComplete), std::move(onFailed)));
}

void UserCardLogic::SellTutor(const Tutor& tutor, int32_t numCards, Action<> onComplete, OnFailed onFailed) {
  auto apply = [](const CardJson& reply) {
    LocalPlayer::Apply(reply.user);
    Cards().UpdateTutor(reply.tutorInventory, true);
  };
  API::TutorSell(tutor.id(), numCards, OnAccepted(apply, std::move(onComplete), std::move(onFailed)));
}

void UserCardLogic::SellBatchTutors(const std::vector<std::shared_ptr<Tutor>>& tutors, Action<> onComplete,
                                    OnFailed onFailed) {
  auto apply = [](const CardJson& reply) {
    LocalPlayer::Apply(reply.user);
    if (reply.tutorInventory) Cards().UpdateTutorEX(reply.tutorInventory);
    Cards().UpdateItem(reply.itemInventory);
  };
  API::TutorBatchSell(IdsOf(tutors), OnAccepted(apply, std::move(onComplete), std::move(onFailed)));
}

void UserCardLogic::BuyTutor(uint32_t tutorId, int32_t numCards, Action<> onComplete, OnFailed onFailed) {
  if (!CanBuyTutor(tutorId, numCards)) return;
  auto apply = [](const CardJson& reply) {
    LocalPlayer::Apply(reply.user);
    if (!reply.data.tutor.empty()) Cards().UpdateTutor(std::vector{reply.data.tutor}, false);
  };
  API::TutorBuy(tutorId, numCards, OnAccepted(apply, std::move(onComplete), std::move(onFailed)));
}

bool UserCardLogic::CanBuyTutor(uint32_t tutorId, int32_t numCards) const {
  auto info = CardInfoController::GetInstance()->GetCardInfoWithId(static_cast<int32_t>(tutorId));
  if (!info || info->rare() == Rare::UR) return false;
  if (std::shared_ptr<Tutor> owned = Cards().GetTutor(tutorId)) {
    if (!owned->IsMaxLevel() && owned->numCardRequiredToLevelMax() - owned->numDuplicatedCards < numCards)
      return false;
  } else if (info->numCardRequiredToLevelMaxFromZero() < numCards) {
    return false;
  }
  return Profile().soulRoll() >= int64_t{numCards} * info->buyCost;
}

// ---- For screens

std::vector<std::shared_ptr<GalleryTutor>> UserCardLogic::GetAllBuyableTutors() const {
  std::vector<std::shared_ptr<GalleryTutor>> cards;
  for (const auto& info : CardInfoController::GetInstance()->GetCardInfos()) {
    if (!info->isCollectable) continue;
    std::shared_ptr<Tutor> owned = Cards().FindTutorCharaID(info->monsterId);
    auto card = std::make_shared<GalleryTutor>(info->monsterId, owned ? owned->level() : 1);
    card->SetOwned(owned != nullptr);
    card->isAppeared = owned != nullptr;
    card->numDuplicatedCards = owned ? owned->numDuplicatedCards : 0;
    cards.push_back(std::move(card));
  }
  return cards;
}

std::vector<Long> UserCardLogic::GetTutorTeamPassiveSkillList(const UserTutorTeam* tutorTeam) const {
  std::vector<Long> skills;
  for (int32_t slot = 0; tutorTeam && slot < tutorTeam->teamSize(); ++slot)
    if (std::shared_ptr<Card> card = tutorTeam->GetCardAtIndex(slot))
      for (Long skill : card->passiveSkillIds())
        if (skill != 0 && std::ranges::find(skills, skill) == skills.end()) skills.push_back(skill);
  if (skills.empty() && (!tutorTeam || !tutorTeam->IsEmpty())) skills.emplace_back(0);
  return skills;
}

void UserCardLogic::GetCardViewFamilyBonusInfoDisplay(const CardFamilyBonusInfo& info,
                                                      std::string* displayString, bool* isFulfil) const {
  std::shared_ptr<Tutor> required = Cards().FindTutorCharaID(info.requiredMonsterId);
  *isFulfil = required && required->level() >= info.requiredMonsterLevel;
  *displayString = info.bonus.Text();
}
