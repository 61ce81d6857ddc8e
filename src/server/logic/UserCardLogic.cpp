/*
 * Holds changed favourites as whole lists until the server has them, and turns upgrades, sales and
 * purchases into requests whose replies update the inventory. Reading prefers an unsent list to
 * the inventory's, so a change shows at once. Sales go through ExitInventoryView(), which sends
 * the favourites first. The replies to card requests pass through OnAccepted(), which keeps one
 * order: the inventory, then the teams, then the caller's action. Favourites that are still unsent
 * get another try at the next login, through `lateMarks`.
 */
#include "server/logic/UserCardLogic.h"

#include <algorithm>

#include "app/GameAnalytics.h"
#include "app/state/GameStateController.h"
#include "data/account/UserAccountManager.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/CardReplies.h"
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

// Looked up on each call, since a login can bring another profile. Before the first one it is the
// inventory of somebody who has nothing, so callers need no null check.
UserInventory& Cards() {
  return Profile().inventory;
}

// Marking twice keeps one entry, and unmarking an absent id does nothing. A new id goes to the
// end: taking 7 out of {7, 9} and marking it again gives {9, 7}, which SyncFavourite() sees as a
// different list.
void Mark(std::vector<uint32_t>& ids, uint32_t id, bool isMarked) {
  if (!isMarked)
    std::erase(ids, id);
  else if (std::ranges::find(ids, id) == ids.end())
    ids.push_back(id);
}

// An absent list gives an empty one. A text that holds no number becomes the id 0 instead of being
// left out.
std::vector<uint32_t> ReadIds(const Server::Json::TextList& texts) {
  std::vector<uint32_t> ids;
  if (texts)
    for (const std::string& text : *texts) ids.push_back(ReadNumber<uint32_t>(text).value_or(0));
  return ids;
}

// The id is called through each pointer, so none of them may be null.
template <class T>
std::vector<uint32_t> IdsOf(const std::vector<std::shared_ptr<T>>& cards) {
  std::vector<uint32_t> ids(cards.size());
  std::ranges::transform(cards, ids.begin(), &T::id);
  return ids;
}

int32_t ItemId(ItemType type, Rare rare, Element element) {
  return Game::GameSetting::Item::GetItemIdWithType(type, rare, element);
}

// Tries the tutor's main element before None, and passes over an item that is used up. A tutor of
// rarity N takes the items of R.
std::shared_ptr<UserItem> PickItem(ItemType type, const Tutor& tutor) {
  for (Element element : {tutor.mainElement(), Element::None}) {
    auto item =
        Cards().GetItem(type, ItemId(type, tutor.rare() == Rare::N ? Rare::R : tutor.rare(), element));
    if (item && item->amount > 0) return item;
  }
  return nullptr;
}

// One item is what a level-up or an evolution needs; `ownAmount` tells how many the player has and
// must not be null.
std::shared_ptr<Content> OneItem(ItemType type, int32_t itemId, int32_t* ownAmount) {
  *ownAmount = Cards().GetItemAmount(type, itemId);
  return std::make_shared<Content>(Game::ConstExtensions::ToContentType(type), 1, std::to_string(itemId));
}

// Each reply whose `respond` isn't 1 goes to `onFailed` and changes nothing. Otherwise `apply`
// runs first, because the teams and the caller's action are to see the cards as they are after the
// reply.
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
    // Nothing is taken over without a tutor in the reply, yet OnAccepted() still refreshes the
    // teams and calls `onComplete`.
    if (reply.data.tutor.empty()) return;
    LocalPlayer::Apply(reply.user);
    Cards().UpdateItem(reply.itemInventory);
    Attempt("tutor", [&] {
      std::shared_ptr<Tutor> fresh = Tutor::FromJson(reply.data.tutor), owned = Cards().GetTutor(fresh->id());
      if (!owned) return;
      // The owned object is changed in place, so whoever holds it sees the new level. The event
      // below is logged afterwards and therefore carries that level too.
      owned->UpdateBasic(*fresh);
      GameAnalytics::GetInstance()->LogEventTutorLevelUp(owned->id(), owned->level(), owned->maxLevel(),
                                                         useItem, itemType);
    });
  };
}

// Marks that the server hasn't taken, as at the turn of a day, are sent after the next login. Home is one.
struct LateMarks final : engine::Owner, IUserAccountListener {
  void OnUserLoginCompleted() override { send(); }
  Action<> send;
};
engine::Global<LateMarks> lateMarks;

}  // namespace

// Without this observer, one player's unsent favourites would remain when another logs in.
void UserCardLogic::Init() {
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Changed);
}

// The same player may log in again, for a new day. What he has changed stays, and is still to be sent.
void UserCardLogic::HandleNotification(CV::MNotificationIndex notificationID, engine::Identity,
                                       const engine::Value&) {
  // Lists of another uid must go, or the next sending would replace this player's favourites with
  // them. Before the first change `playerUid` is empty, and the reset loses nothing.
  if (notificationID == CV::MNotificationIndex::LocalProfile_Changed && _unsent.playerUid != Profile().uid)
    _unsent = {};
}

// ---- Favourites

bool UserCardLogic::IsFavourite(const Card* card) const {
  if (!card) return false;
  // Whether there is an unsent list decides, not whether it has entries: after the last favourite
  // is unmarked the list is empty but still counts, so the inventory's old one doesn't show
  // through.
  const Ids& ids = card->IsHero() ? (_unsent.heroes ? *_unsent.heroes : Cards().GetProtectedHeroList())
                                  : (_unsent.tutors ? *_unsent.tutors : Cards().GetProtectedTutorList());
  return std::ranges::find(ids, card->id()) != ids.end();
}

// Unlike the card in IsFavourite(), `hero` must not be null.
FavouriteIcon UserCardLogic::GetFavouriteIcon(const Hero* hero) const {
  const Icons& icons = _unsent.heroIcons ? *_unsent.heroIcons : Cards().GetHeroFavouriteIconList();
  auto icon = icons.find(hero->id());
  return icon == icons.end() ? FavouriteIcon::none : icon->second;
}

// Each change starts from the whole list, which replaces the server's.
UserCardLogic::Unsent& UserCardLogic::_Change() {
  // HandleNotification() compares this uid to tell whose changes these are.
  _unsent.playerUid = Profile().uid;
  // Set before the listener is registered, so that a login finds something to call. The empty
  // action means that nobody waits for the end.
  lateMarks->send = {this, [this] { _SendAll({}); }};
  if (const auto accounts = UserAccountManager::GetExisting()) accounts->RegisterListener(&*lateMarks);
  return _unsent;
}

void UserCardLogic::SetFavouriteTutor(const Tutor* tutor, bool isFavourite) {
  std::optional<Ids>& tutors = _Change().tutors;
  // Only the first change copies the inventory's list; later ones go on with the copy. Starting
  // from an empty list would lose all other locked tutors, since the whole list is sent.
  if (!tutors) tutors = Cards().GetProtectedTutorList();
  Mark(*tutors, tutor->id(), isFavourite);
}

void UserCardLogic::SetFavouriteHero(const Hero* hero, bool isFavourite) {
  std::optional<Ids>& heroes = _Change().heroes;
  if (!heroes) heroes = Cards().GetProtectedHeroList();
  Mark(*heroes, hero->id(), isFavourite);
}

void UserCardLogic::SetFavouriteIconOfHero(const Hero* hero, FavouriteIcon icon) {
  std::optional<Icons>& icons = _Change().heroIcons;
  if (!icons) icons = Cards().GetHeroFavouriteIconList();
  // No icon is kept as no entry, which GetFavouriteIcon() reads back as `none`.
  if (icon == FavouriteIcon::none)
    icons->erase(hero->id());
  else
    (*icons)[hero->id()] = icon;
}

// Also true where a list has been changed back to what the inventory holds, as the two aren't
// compared.
bool UserCardLogic::IsFavouriteUpdated() const {
  return _unsent.tutors || _unsent.heroes || _unsent.heroIcons;
}

// What the player changes while it is on its way stays to be sent.
void UserCardLogic::SyncFavourite(Action<> onComplete) {
  // The copy in `sent` shows whether the list changed during the request. If {5} was sent and the
  // player then marks 8, the list is {5, 8}, differs from `sent` and stays for the next sending.
  // The server's list is preferred to the sent one where the reply has it. `sent` may be
  // dereferenced because this handler is passed on only where there are changed tutors.
  auto takeTutors = [this, sent = _unsent.tutors, onComplete](const FavouriteJson& reply) {
    Cards().SetProtectedTutorList(reply.userData ? ReadIds(reply.userData->favouriteTutors) : *sent);
    if (_unsent.tutors == sent) _unsent.tutors.reset();
    onComplete();
  };
  // Takes a copy of everything unsent, because one reply settles both the icons and the hero ids.
  auto takeHeroes = [this, sent = _unsent, onComplete](const FavouriteJson& reply) {
    Icons icons = *sent.heroIcons;
    if (reply.userData) {
      // The server's records replace the sent icons altogether; without user data the sent ones
      // are taken as accepted.
      icons.clear();
      EachRecord(reply.userData->bookMarkHeroes, "bookMarkHeroes", [&icons](std::string_view record) {
        uint32_t heroId = 0;
        FavouriteIcon icon{};
        Record{record}(heroId, icon);
        icons[heroId] = icon;
      });
      Cards().SetProtectedHeroList(ReadIds(reply.userData->favouriteHeroes));
    } else if (sent.heroes) {
      Cards().SetProtectedHeroList(*sent.heroes);
    }
    Cards().SetHeroFavouriteIconList(std::move(icons));
    // Icons and ids are compared apart, so a change to one during the request doesn't hold back
    // the other.
    if (_unsent.heroIcons == sent.heroIcons) _unsent.heroIcons.reset();
    if (_unsent.heroes == sent.heroes) _unsent.heroes.reset();
    onComplete();
  };
  // ExitInventoryView() compares this with `_unsent` to see whether anything has changed since the
  // last try.
  _tried = _unsent;
  // One call sends one request. With tutors and icons both changed, the tutors go first and the
  // icons need another call, which _SendAll() makes. The hero ids have no request of their own.
  if (_unsent.tutors)
    API::TutorFavourite(*_unsent.tutors, takeTutors);
  else if (_unsent.heroIcons)
    API::HeroFavouriteIcon(*_unsent.heroIcons, takeHeroes);
  else
    onComplete();
}

// Repeats until neither tutors nor icons are left. With both changed, the first round sends the
// tutors, the second the icons, and the third calls `onComplete`. A change made meanwhile adds a
// round. The next round starts only from a reply's handler, so where that isn't called
// `onComplete` isn't either, and the lists stay unsent.
void UserCardLogic::_SendAll(Action<> onComplete) {
  if (!_unsent.tutors && !_unsent.heroIcons) return onComplete();
  SyncFavourite([this, onComplete = std::move(onComplete)] { _SendAll(onComplete); });
}

// Who has chosen the title because they can't be sent doesn't wait for them again: the next login sends them.
void UserCardLogic::ExitInventoryView(Action<> onComplete) {
  const auto* states = CV::GameStateController::GetInstance();
  const bool isAtTitle = states->IsHeadingFor(IGameState::State::LaunchState) ||
                         states->IsHeadingFor(IGameState::State::MainMenuState);
  // A single new mark makes the two differ, so fresh changes are still sent, even on the way to
  // the title.
  if (isAtTitle && _tried == _unsent) return onComplete();
  _SendAll(std::move(onComplete));
}

// ---- What strengthens a tutor

bool UserCardLogic::IsEvolveAllowed(const Tutor& tutor) const {
  return tutor.info() && tutor.info()->canEvolve();
}

// Copies and items have different limits: copies count until IsFullMaxLevel(), items only until
// IsMaxLevel().
bool UserCardLogic::IsLevelupbySameTutorValid(const Tutor& tutor) const {
  return !tutor.IsFullMaxLevel();
}

bool UserCardLogic::IsLevelupByItemValid(const Tutor& tutor) const {
  return !tutor.IsMaxLevel();
}

// Asks the tutor itself, while IsEvolveAllowed() asks its card info and says no where there is
// none.
bool UserCardLogic::IsEvolveByItemValid(const Tutor& tutor) const {
  return tutor.CanEvolve();
}

// UpgradeTutor() compares the same two numbers before it asks the server.
std::shared_ptr<Content> UserCardLogic::GetRequiredTutorContent(const Tutor& tutor,
                                                                int32_t* ownAmount) const {
  *ownAmount = tutor.numDuplicatedCards;
  return std::make_shared<Content>(Game::ContentType::Tutor, tutor.numCardRequiredToLevelUp(),
                                   std::to_string(tutor.monsterId()));
}

std::shared_ptr<Content> UserCardLogic::GetRequiredItemContentForLevelup(const Tutor& tutor,
                                                                         int32_t* ownAmount) const {
  constexpr ItemType type = ItemType::LevelUpCard;
  // An item that the player has and can use comes first. Otherwise the missing one is named: for
  // rarity R and below the R item of no element, above it the item of the tutor's own rarity and
  // main element.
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
  // Used only where `common` is negative; an item of no element that has an id goes first.
  auto own = tutor.info() ? tutor.info()->GetItemRequiredToRevolve() : nullptr;
  return OneItem(type, common < 0 && own ? own->itemId : common, ownAmount);
}

// Null also where the player has a fitting item but the tutor can't use it now.
std::shared_ptr<UserItem> UserCardLogic::CherrypickItemForLevelUpTutor(const Tutor& tutor) const {
  return tutor.CanUseLevelUpCard() ? PickItem(ItemType::LevelUpCard, tutor) : nullptr;
}

std::shared_ptr<UserItem> UserCardLogic::CherrypickItemForEvolveTutor(const Tutor& tutor) const {
  return IsEvolveAllowed(tutor) ? PickItem(ItemType::MaxLevelUpCard, tutor) : nullptr;
}

// ---- On the server

void UserCardLogic::UpgradeTutorWithItem(const Tutor& tutor, const std::shared_ptr<UserItem>& item,
                                         Action<> onComplete, OnFailed onFailed) {
  // Neither action is called here, nor where the item's type doesn't fit the tutor's state below,
  // so a caller must not wait for one of them.
  if (!item) return;
  auto onReply = OnAccepted(TakeUpgrade(true, item->itemType()), std::move(onComplete), std::move(onFailed));
  if (item->itemType() == ItemType::LevelUpCard && tutor.CanUpgrade())
    API::TutorLevelUp(tutor.id(), item->itemId(), onReply);
  else if (item->itemType() == ItemType::MaxLevelUpCard && tutor.CanEvolve())
    API::TutorMaxLevelUp(tutor.id(), item->itemId(), onReply);
}

void UserCardLogic::UpgradeTutor(const Tutor& tutor, Action<> onComplete, OnFailed onFailed) {
  // Needs room to grow and enough copies: with 3 where 4 are required nothing is sent, with
  // exactly 4 it is.
  if (!(tutor.CanEvolve() || tutor.CanUpgrade()) ||
      tutor.numDuplicatedCards < tutor.numCardRequiredToLevelUp())
    return;
  // No item is used here; the type only fills the parameter beside `useItem`, which is false.
  API::TutorUpgrade(tutor.id(), OnAccepted(TakeUpgrade(false, ItemType::LevelUpCard), std::move(onComplete),
                                           std::move(onFailed)));
}

void UserCardLogic::SellHeroes(const std::vector<std::shared_ptr<Hero>>& heroes, Action<> onComplete,
                               OnFailed onFailed) {
  auto apply = [](const CardJson& reply) {
    // A coin text that can't be read leaves the coins as they are.
    if (reply.user) Profile().SetCoins(ReadNumber<int32_t>(reply.user->coin).value_or(Profile().coins()));
    for (uint32_t id : ReadIds(reply.data.heroes)) {
      // Has to be asked before RemoveHero(), while the inventory can still find the hero.
      if (Profile().IsFavoriteCard(Cards().GetHero(id).get()))
        LocalPlayer::Apply(reply.user);  // it has none now
      Cards().RemoveHero(id);
    }
  };
  // The sale is sent only after the favourites, so the server has the latest marks by then. That
  // can take several replies, so the ids are copied now and the caller's list needn't live that
  // long.
  ExitInventoryView(
      [ids = IdsOf(heroes), onReply = OnAccepted(apply, std::move(onComplete), std::move(onFailed))] {
        API::HeroSell(ids, onReply);
      });
}

void UserCardLogic::SellTutor(const Tutor& tutor, int32_t numCards, Action<> onComplete, OnFailed onFailed) {
  auto apply = [](const CardJson& reply) {
    LocalPlayer::Apply(reply.user);
    Cards().UpdateTutor(reply.tutorInventory, true);
  };
  // Keeps the id and not the tutor, which is only a reference and might be gone when the
  // favourites have been sent.
  ExitInventoryView(
      [id = tutor.id(), numCards, onReply = OnAccepted(apply, std::move(onComplete), std::move(onFailed))] {
        API::TutorSell(id, numCards, onReply);
      });
}

void UserCardLogic::SellBatchTutors(const std::vector<std::shared_ptr<Tutor>>& tutors, Action<> onComplete,
                                    OnFailed onFailed) {
  auto apply = [](const CardJson& reply) {
    LocalPlayer::Apply(reply.user);
    if (reply.tutorInventory) Cards().UpdateTutorEX(reply.tutorInventory);
    Cards().UpdateItem(reply.itemInventory);
  };
  // Only ids are sent, without a number of copies such as SellTutor() gives.
  ExitInventoryView(
      [ids = IdsOf(tutors), onReply = OnAccepted(apply, std::move(onComplete), std::move(onFailed))] {
        API::TutorBatchSell(ids, onReply);
      });
}

void UserCardLogic::BuyTutor(uint32_t tutorId, int32_t numCards, Action<> onComplete, OnFailed onFailed) {
  // Checked again here, whatever the screen has shown. Unlike a sale, the purchase doesn't send
  // the favourites first.
  if (!CanBuyTutor(tutorId, numCards)) return;
  auto apply = [](const CardJson& reply) {
    LocalPlayer::Apply(reply.user);
    // UpdateTutor() takes a list, so the single tutor is wrapped in one.
    if (!reply.data.tutor.empty()) Cards().UpdateTutor(std::vector{reply.data.tutor}, false);
  };
  API::TutorBuy(tutorId, numCards, OnAccepted(apply, std::move(onComplete), std::move(onFailed)));
}

bool UserCardLogic::CanBuyTutor(uint32_t tutorId, int32_t numCards) const {
  auto info = CardInfoController::GetInstance()->GetCardInfoWithId(static_cast<int32_t>(tutorId));
  // Cards of rarity UR, and ids without card info, can't be bought.
  if (!info || info->rare() == Rare::UR) return false;
  if (std::shared_ptr<Tutor> owned = Cards().GetTutor(tutorId)) {
    // No more copies than the highest level still needs: if it takes 10 and 7 are there, 3 may be
    // bought but not 4. At the highest level this limit no longer applies.
    if (!owned->IsMaxLevel() && owned->numCardRequiredToLevelMax() - owned->numDuplicatedCards < numCards)
      return false;
  } else if (info->numCardRequiredToLevelMaxFromZero() < numCards) {
    return false;
  }
  // Worked out in 64 bits, because 100,000 cards at 50,000 each cost 5,000,000,000, more than 32
  // bits hold.
  return Profile().soulRoll() >= int64_t{numCards} * info->buyCost;
}

// ---- For screens

std::vector<std::shared_ptr<GalleryTutor>> UserCardLogic::GetAllBuyableTutors() const {
  std::vector<std::shared_ptr<GalleryTutor>> cards;
  // Takes each collectable card, whether or not CanBuyTutor() would allow it now. One that the
  // player lacks appears at level 1, with no copies and as not owned. The objects are made anew on
  // each call, so they don't follow later changes.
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
  // A null team ends the loop at once. Skills keep the order in which they are first met, and 0 is
  // skipped: cards with {5, 0} and {7, 5} give {5, 7}.
  for (int32_t slot = 0; tutorTeam && slot < tutorTeam->teamSize(); ++slot)
    if (std::shared_ptr<Card> card = tutorTeam->GetCardAtIndex(slot))
      for (Long skill : card->passiveSkillIds())
        if (skill != 0 && std::ranges::find(skills, skill) == skills.end()) skills.push_back(skill);
  // A team that exists but has no members gets an empty list, without the 0.
  if (skills.empty() && (!tutorTeam || !tutorTeam->IsEmpty())) skills.emplace_back(0);
  return skills;
}

void UserCardLogic::GetCardViewFamilyBonusInfoDisplay(const CardFamilyBonusInfo& info,
                                                      std::string* displayString, bool* isFulfil) const {
  // The bonus counts from the required level on: if that is 30, an owned tutor at 30 fulfils it
  // and one at 29 doesn't. The text is given in either case.
  std::shared_ptr<Tutor> required = Cards().FindTutorCharaID(info.requiredMonsterId);
  *isFulfil = required && required->level() >= info.requiredMonsterLevel;
  *displayString = info.bonus.Text();
}
