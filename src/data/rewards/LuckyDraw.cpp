/*
 * Keeps the draw machines, judges whether a draw or reset may go ahead, and sends the requests.
 * The checks work on the machines and the profile held in memory and send nothing; DrawCard and
 * ResetLuckyDrawMachine don't run them, so that is up to the caller. An accepted reply is merged
 * into the held machines, and a draw also changes the profile, before the caller's callback runs.
 */
#include "data/rewards/LuckyDraw.h"

#include <numeric>

#include "app/GameAnalytics.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"
#include "data/rewards/ShopReplies.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/text/Locale.h"
#include "foundation/time/ServerTime.h"
#include "screens/menu/frame/FooterView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"
#include "ui/DialogController.h"

using Common::ServerTime;
using Game::Rare;
using Server::Json::DrawCardJson;
using Server::Json::LuckyDrawListJson;

namespace LuckyDraw {

std::shared_ptr<LuckyDrawMachine> LuckyDrawMachine::FromJson(std::string_view record) {
  auto machine = std::make_shared<LuckyDrawMachine>();
  machine->UpdateFromJson(record);
  return machine;
}

// Also called on a machine that is already held, through MergeRecords, so everyone who shares the
// pointer sees the new values.
void LuckyDrawMachine::UpdateFromJson(std::string_view record) {
  // Reading into a fresh object means that a record that throws leaves this machine untouched, and
  // that an empty field falls back to its default instead of the previous value.
  LuckyDrawMachine fresh;
  std::vector<int32_t> cardsLeft;
  int32_t fullCardCount = 0, drawCount = 0;
  bool isDrawCountVisible = false;
  CV::Timestamp freeDraw, airRequest;
  // The variables stand in the order of the record's fields, so moving one shifts the meaning of
  // the others. Fewer than 19 fields throw; further ones are ignored.
  Record(record, 19)(fresh.id, fresh.type, fresh.title, fresh.description, fresh.imageUrl, fresh.cost,
                     fresh.costMulti, fresh.fallbackCost, fullCardCount, cardsLeft, freeDraw, fresh.startTime,
                     fresh.endTime, fresh.isClosed, airRequest, fresh.drawMinimumCount, drawCount,
                     isDrawCountVisible, fresh.descriptionImageUrl);
  fresh.fullDescription = fresh.description;
  // Without a fallback cost the multi one stays null too, which _UsesFallback takes as having no
  // alternative.
  if (fresh.fallbackCost) fresh.fallbackCostMulti = std::make_shared<Content>(*fresh.fallbackCost, 10);
  // The rest belongs to one kind of machine each.
  if (fresh.type == MachineType::LimitedPool) {
    fresh._fullCardCount = fullCardCount;
    fresh._cardsLeft = std::move(cardsLeft);
  } else if (fresh.type == MachineType::CoolDown) {
    fresh.nextFreeDrawTime = freeDraw;
    fresh.nextAirRequestAvailableTime = airRequest;
  } else if (fresh.type == MachineType::SingleDraw) {
    fresh._drawCountSingle = drawCount;
    fresh._isDrawCountVisible = isDrawCountVisible;
  }
  *this = std::move(fresh);
}

bool LuckyDrawMachine::isAvailable() const {
  return !isClosed && ServerTime::WithinInterval(startTime, endTime);
}
bool LuckyDrawMachine::_UsesFallback(const std::shared_ptr<Content>& ordinary,
                                     const std::shared_ptr<Content>& fallback) const {
  // The ordinary cost has priority: the fallback is chosen only when the ordinary one can't be
  // paid. Whether the fallback itself can be paid isn't tested here, so _CheckDraw still has to
  // ask.
  return fallback && !UserProfileLogic::GetInstance()->IsUserContentAvailable(ordinary, isPurchasedOnly);
}
std::string LuckyDrawMachine::_RemainText(CV::Timestamp time) {
  return time.GetRemainTime() < 1 ? "" : time.ToRemainTimeString();
}
void LuckyDrawMachine::SetNextAirRequestAvailableTime(int32_t availableTime) {
  nextAirRequestAvailableTime = ServerTime::UnixTimestamp(availableTime);
}

// The counts come in the order of this array: with 40, 30, 20 and 5 left, SR gives 20. A shorter
// list or another rarity gives 0.
int32_t LuckyDrawMachine::GetCardRemainCount(Rare rare) const {
  constexpr std::array rarities{Rare::N, Rare::R, Rare::SR, Rare::UR};
  for (size_t i = 0; i < std::min(rarities.size(), _cardsLeft.size()); ++i)
    if (rarities[i] == rare) return _cardsLeft[i];
  return 0;
}
int32_t LuckyDrawMachine::GetLimitedDrawRemainCount() const {
  return std::accumulate(_cardsLeft.begin(), _cardsLeft.end(), 0);
}

void LuckyDrawMachineController::UpdateLuckyDrawMachineList(const Server::Json::TextList& records) {
  // An absent or empty list keeps all machines. Otherwise known ids are updated in place, new ones
  // are added, and machines that the list doesn't name are dropped, unless one of its records
  // couldn't be read.
  if (records && !records->empty())
    MergeRecords(&_machines, *records, "machines", false, &LuckyDrawMachine::UpdateFromJson);
}
std::vector<std::shared_ptr<LuckyDrawMachine>> LuckyDrawMachineController::GetLuckyDrawMachineList() const {
  // Filters a copy of the list, which shares the machines. Those outside their time stay held and
  // can appear later without a new request.
  std::vector<std::shared_ptr<LuckyDrawMachine>> open = _machines;
  std::erase_if(open, [](const auto& machine) { return !machine->isAvailable(); });
  return open;
}
// Finds closed machines as well, so CanDrawCard and CanResetLuckyDrawMachine test isAvailable
// themselves.
std::shared_ptr<LuckyDrawMachine> LuckyDrawMachineController::GetLuckyDrawMachine(int32_t machineId) const {
  for (const auto& machine : _machines)
    if (machine->id == machineId) return machine;
  return nullptr;
}

void LuckyDrawLogic::UpdateEventWithJson(const Server::Json::LoginJson& json) {
  // The time is set before the notification, so a listener that calls hasEvent gets the new
  // answer.
  _eventEndTime = ServerTime::UnixTimestamp(MParser::ToInt(json.data.diamondShopEvent));
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::ShopEvent_Updated,
                                                               this);
}
bool LuckyDrawLogic::hasEvent() const {
  return _eventEndTime.GetRemainTime() > 0;
}

LuckyDrawLogic::Reason LuckyDrawLogic::_CheckDraw(const LuckyDrawMachine& machine, int32_t drawCount) {
  // If both counts of a machine are equal, the draw is a single one. With a minimum of 1 and a
  // multi count of 10, a request for 5 is neither and ends as WrongRequest.
  bool isSingle = drawCount == machine.drawMinimumCount;
  bool isMulti = !isSingle && drawCount == machine.drawMultiCount;
  auto* profile = UserProfileLogic::GetInstance();
  auto pays = [&](const std::shared_ptr<Content>& cost, Reason reason) {
    return profile->IsUserContentAvailable(cost, machine.isPurchasedOnly) ? reason : Reason::LackAsset;
  };
  auto reasonOf = [](bool usesFallback) { return usesFallback ? Reason::FallbackAsset : Reason::Asset; };
  // For a count that is neither single nor multi this picks the multi cost, but the cases below
  // refuse such a count before they use it.
  const std::shared_ptr<Content>& ordinary = isSingle ? machine.cost : machine.costMulti;

  switch (machine.type) {
    case MachineType::MultiDraw:
      return isSingle || isMulti ? pays(ordinary, Reason::Asset) : Reason::WrongRequest;
    case MachineType::Friend:
      if (!isSingle && !isMulti) return Reason::WrongRequest;
      // Friend points are tested by amount and have no fallback. A machine without a cost counts
      // as one that can't be paid.
      return ordinary && profile->IsUserFriendPointAvailable(ordinary->amount()) ? Reason::Asset
                                                                                 : Reason::LackAsset;
    case MachineType::CoolDown:
      // Only a single draw can be free. Before its time comes, the machine follows the paid rules
      // of SingleDraw below, fallback included.
      if (isSingle && machine.IsFreeToDrawNow()) return Reason::Free;
      [[fallthrough]];
    case MachineType::SingleDraw:
      return isSingle ? pays(machine.finalCost(), reasonOf(machine.isUseFallbackCost()))
                      : Reason::WrongRequest;
    case MachineType::LimitedPool:
      if (!isSingle && !isMulti) return Reason::WrongRequest;
      // A count of 10 needs 5 * 10 = 50 cards in the pool, so 49 give MeetLimit. This comes before
      // the cost, so a short pool is reported even to a player who can't pay.
      if (machine.GetLimitedDrawRemainCount() < 5 * drawCount) return Reason::MeetLimit;
      return isSingle ? pays(machine.finalCost(), reasonOf(machine.isUseFallbackCost()))
                      : pays(machine.finalCostMulti(), reasonOf(machine.isUseFallbackCostMulti()));
    default:
      return Reason::WrongRequest;
  }
}

// The reason is written on success too, and then tells how the draw is paid: free, with the
// ordinary cost or with the fallback.
bool LuckyDrawLogic::CanDrawCard(int32_t machineId, int32_t drawCount, Reason* reason) const {
  auto machine = LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(machineId);
  *reason = machine && machine->isAvailable() ? _CheckDraw(*machine, drawCount) : Reason::NotAvailable;
  return *reason == Reason::Free || *reason == Reason::Asset || *reason == Reason::FallbackAsset;
}

// The first test that applies gives the reason, and the null test has to lead because the others
// use the machine. A pool that is still full has nothing to reset.
bool LuckyDrawLogic::CanResetLuckyDrawMachine(int32_t machineId, Reason* reason) const {
  auto machine = LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(machineId);
  *reason = !machine || !machine->isAvailable()         ? Reason::NotAvailable
            : machine->type != MachineType::LimitedPool ? Reason::WrongRequest
            : machine->IsFull()                         ? Reason::MeetUpperLimit
                                                        : Reason::None;
  return *reason == Reason::None;
}

// Both cool-down checks share these codes: 0 when it is due, -1 for an unknown machine or one of
// another type, -2 when the time hasn't come.
static bool CheckCoolDown(int32_t machineId, int32_t* code, bool (LuckyDrawMachine::*isDue)() const) {
  auto machine = LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(machineId);
  *code = !machine || machine->type != MachineType::CoolDown ? -1 : ((*machine).*isDue)() ? 0 : -2;
  return *code == 0;
}
bool LuckyDrawLogic::CanFreeToDraw(int32_t machineId, int32_t* code) const {
  return CheckCoolDown(machineId, code, &LuckyDrawMachine::IsFreeToDrawNow);
}
bool LuckyDrawLogic::CanRequestAir(int32_t machineId, int32_t* code) const {
  return CheckCoolDown(machineId, code, &LuckyDrawMachine::IsAirRequestAvailable);
}

// The merge comes before onReply, so the callback finds the new machines. A refused reply leaves
// the list alone but still reaches the callback.
static void RequestMachines(engine::Action<const LuckyDrawListJson&> onReply) {
  API::ShopListLuckyDraw({[onReply = std::move(onReply)](const LuckyDrawListJson& reply) {
    if (reply.respond == 1)
      LuckyDrawMachineController::GetInstance()->UpdateLuckyDrawMachineList(reply.data.machines);
    onReply(reply);
  }});
}
// onComplete also runs after a refused reply, with the machines held before.
void LuckyDrawLogic::RequestLuckyDrawMachineList(engine::Action<> onComplete) {
  RequestMachines([=](const LuckyDrawListJson&) { onComplete(); });
}
void LuckyDrawLogic::RequestMachinesToShow(engine::Action<> open) {
  RequestMachines([=, this](const LuckyDrawListJson& reply) {
    // A refusal is shown only if no held machine is available; otherwise the screen opens with the
    // earlier list.
    if (reply.respond != 1 && GetLuckyDrawMachineList().empty()) return LocalPlayer::ShowRefusal(reply);
    open();
  });
}

// Applies what the draw brought to the player.
static DrawCardResult ApplyDraw(const DrawCardJson& reply) {
  // Without a local profile the inventories are passed over, while the rewards, the machines and
  // the drawn cards are still handled.
  DrawCardResult result;
  if (reply.data.bonus)
    result.eventRewards =
        UserProfileLogic::GetInstance()->UpdateProfileFromContentData(*reply.data.bonus, {}, true);
  if (auto profile = UserProfileController::GetInstance()->localProfile()) {
    profile->UpdateBasicProfile(reply, true);
    result.newTutorId = profile->inventory.UpdateTutor(reply.tutorInventory, true);
    profile->inventory.UpdateHero(reply.heroInventory);
    profile->inventory.UpdateItem(reply.itemInventory);
  }
  // The objects are read only for their ids; the held heroes change through UpdateHero above.
  for (const auto& hero : ReadRecords<Hero>(reply.data.heroes, "heroes"))
    result.newHeroId.push_back(hero->id());
  LuckyDrawMachineController::GetInstance()->UpdateLuckyDrawMachineList(reply.data.machines);
  for (const auto& pack : reply.data.packs) {
    // One inner list for each pack in both results, filled side by side, so the same position
    // names the same card. A tutor id that can't be read becomes 0 instead of being skipped, which
    // would shift the rest.
    auto& characters = result.drawedTutorId.emplace_back();
    auto& cards = result.drawedTutorUID.emplace_back();
    for (const auto& card : pack.cardIds) {
      characters.push_back(ReadNumber<uint32_t>(card.tutorId).value_or(0));
      cards.push_back(card.id);
    }
  }
  return result;
}

// The callback's copy of the pointer keeps the machine alive until the reply, even if a merge
// drops it from the list meanwhile. onComplete runs only for an accepted draw.
void LuckyDrawLogic::DrawCard(std::shared_ptr<LuckyDrawMachine> machine, int32_t drawCount,
                              engine::Action<const DrawCardResult&> onComplete) {
  if (auto footer = FooterView::Get()) footer->SetGachaNow(true);
  API::ShopDrawCard(
      machine, drawCount, {[=](const DrawCardJson& reply) {
        if (reply.respond == 1) {
          DrawCardResult result = ApplyDraw(reply);
          GameAnalytics::GetInstance()->LogEventLuckyDraw(machine->id, machine->type, drawCount);
          onComplete(result);
          return;
        }
        switch (reply.errorDetail.subcode) {
          case 170: {  // the player can't pay
            auto message = API::GetErrorMessageFromJson(reply);
            // A machine without that cost puts an empty name into the message.
            const auto& cost = drawCount >= 2 ? machine->finalCostMulti() : machine->finalCost();
            message->message =
                Common::Locale::Get("LABEL_LACK_ASSET", "@ASSET", cost ? cost->contentTypeText() : "");
            DialogController::APIError::ErrorDialog(message, nullptr, false);
            break;
          }
          case 504:  // the pool, the machine and the cards in it have changed
          case 505:
          case 509:
            DialogController::APIError::ErrorDialog(reply, API::Request());
            break;
        }
      }});
}

void LuckyDrawLogic::ResetLuckyDrawMachine(int32_t machineId, engine::Action<> onComplete) {
  API::ShopResetDraw(
      machineId, {[=](const LuckyDrawListJson& reply) {
        if (reply.respond == 1) {
          // The pool's new counts are in place before onComplete, so a screen can redraw from the
          // held machine.
          LuckyDrawMachineController::GetInstance()->UpdateLuckyDrawMachineList(reply.data.machines);
          onComplete();
        } else if (reply.errorDetail.subcode == 505) {
          DialogController::APIError::ErrorDialog(reply, API::Request());
        }
      }});
}

}  // namespace LuckyDraw
