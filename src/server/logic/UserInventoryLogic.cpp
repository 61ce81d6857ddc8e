/*
 * Tells how much room there is for cards and buys more, fetches portfolios, and builds the gallery
 * of tutors. The three classes read the local player's profile. Portfolios lie in
 * UserPortfolioController, while the gallery is held here: it is built at the first request and
 * stays as it is until it is generated anew.
 */
#include "server/logic/UserInventoryLogic.h"

#include "data/cards/CardInfoController.h"
#include "data/cards/Gallery.h"
#include "data/player/PortfolioReplies.h"
#include "data/player/UserPortfolio.h"
#include "foundation/system/Debug.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"

using LocalPlayer::Profile;
using Diamond = Game::GameSetting::Diamond;
using Limit = Game::GameSetting::Inventory;
using Reason = UserInventoryLogic::Reason;

// Writes `*failType` on each path, so it needs no start value but may not be null. The limit is
// checked before the price. Reaching it exactly is allowed: with a limit of 100, 100 passes and
// 101 gives MeetLimit.
static bool CanExtend(int64_t capacityThen, int32_t limit, Reason* failType) {
  if (capacityThen > limit)
    *failType = Reason::MeetLimit;
  else
    *failType = Profile().diamonds() < Diamond::diamondExtendInventory() ? Reason::LackAsset : Reason::None;
  return *failType == Reason::None;
}

bool UserInventoryLogic::HeroInventoryIsFull() const {
  return Profile().inventory.HeroInventoryIsFull();
}

bool UserInventoryLogic::TutorInventoryIsFull(int32_t n) const {
  return Profile().inventory.TutorInventoryIsFull(n);
}

bool UserInventoryLogic::CanExtendTutorInventory(int32_t quantity, Reason* failType) const {
  // Added in 64 bits, so that a huge quantity can't overflow and slip under the limit.
  return CanExtend(int64_t{Profile().inventory.tutorCapacity()} + quantity, Limit::maxTutorCapacity(),
                   failType);
}

bool UserInventoryLogic::CanExtendHeroInventory(int32_t quantity, Reason* failType) const {
  Debug::LogWarning("この関数は使う必要がありません");
  return CanExtend(Profile().inventory.heroCapacity() + int64_t{quantity} * Diamond::extendInventorySize(),
                   Limit::maxHeroCapacity(), failType);
}

int32_t UserInventoryLogic::LimitQuantityToExtendHeroIventroy(int32_t targetQuantity) const {
  // A capacity above the maximum counts as no room. Whole extensions are what fits: with room for
  // 12 and 5 for each extension, a target of 3 gives 2.
  int32_t room = std::max(Limit::maxHeroCapacity() - Profile().inventory.heroCapacity(), 0);
  return std::min(targetQuantity, room / Diamond::extendInventorySize());
}

void UserInventoryLogic::ExtendHeroInventory(int32_t quantity, engine::Action<> onComplete) {
  constexpr int32_t AtLimit = 501;
  API::ShopPurchaseInventory(
      quantity, LocalPlayer::TakePurchase(std::move(onComplete), AtLimit, "LABEL_INVENTORY_REACT_LIMIT"));
}

void UserPortfolioLogic::RequestLocalPortfolio(engine::Action<> onComplete) {
  API::UserPortfolio([onComplete = std::move(onComplete)](const Server::Json::GetPortfolioJson& reply) {
    // A reply without a uid is treated like a refusal: the stored portfolio stays as it was.
    if (reply.respond == 1 && !reply.data.uid.empty())
      UserPortfolioController::GetInstance()->UpdatePortfolio(reply.data);
    onComplete();
  });
}

std::shared_ptr<UserPortfolio> UserPortfolioLogic::GetLocalPortfolio() const {
  std::shared_ptr<UserPortfolio> portfolio = UserPortfolioController::GetInstance()->localPortfolio();
  // Done at each call, since the cards may have changed after the reply came.
  if (portfolio) portfolio->Update(Profile());
  return portfolio;
}

std::shared_ptr<UserPortfolio> UserPortfolioLogic::GetPortfolioWithUid(const std::string& uid) const {
  return UserPortfolioController::GetInstance()->GetPortfolio(uid);
}

// The reference is to the member, so the next generation changes what it points to. Copy the
// pointer to hold on to one gallery.
const std::shared_ptr<UserInventory>& UserGalleryLogic::GetUserGalleryInventory() {
  if (!_userGalleryInventory) GenerateUserInventoryForGallery();
  return _userGalleryInventory;
}

void UserGalleryLogic::GenerateUserInventoryForGallery() {
  constexpr int32_t LastTutorId = 3999;
  Profile().gameProgress.UpdateWithInventory(
      Profile().inventory);  // or his own would be listed as missing too
  // Built aside and put in place at the end, so whoever holds the earlier gallery keeps it whole.
  auto gallery = std::make_shared<UserInventory>();
  auto add = [&gallery](int32_t monsterId, int32_t level, bool isOwned) {
    // The monster's id doubles as the card's id, so that a tutor the player lacks has one too.
    auto card = std::make_shared<GalleryTutor>(monsterId, level, static_cast<uint32_t>(monsterId));
    card->SetOwned(isOwned);
    card->isAppeared = isOwned;
    gallery->AddTutor(card);
  };
  for (const auto& tutor : Profile().inventory.GetAllTutors()) add(tutor->monsterId(), tutor->level(), true);
  // The missing ones follow the owned ones, at level 1. The ownership test keeps a monster from
  // being listed as both.
  for (const auto& info : CardInfoController::GetInstance()->GetCardInfos())
    if (info->monsterId <= LastTutorId && info->isCollectable &&
        !Profile().gameProgress.IsMonsterOwned(info->monsterId))
      add(info->monsterId, 1, false);
  gallery->heroInventory.capacity = gallery->tutorCount();
  _userGalleryInventory = std::move(gallery);
}
