#pragma once

#include "data/game/Content.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/time/Timestamp.h"
#include "server/TextList.h"

namespace Server::Json {
struct LoginJson;
}

// The gacha: machines that the server offers, what a draw costs, and the draws.
namespace LuckyDraw {

enum class MachineType : int32_t {
  MultiDraw = 1,
  SingleDraw = 2,
  CoolDown = 3,     // free once in a while
  LimitedPool = 4,  // empties as cards are drawn, and can be reset
  NewBee = 5,       // the server's alone
  Friend = 6        // for friend points
};

class LuckyDrawMachine {
 public:
  static std::shared_ptr<LuckyDrawMachine> FromJson(std::string_view record);
  void UpdateFromJson(std::string_view record);

  int32_t id = 0;
  MachineType type{};
  std::string title, description, fullDescription, imageUrl, descriptionImageUrl;
  CV::Timestamp startTime, endTime;
  bool isClosed = false;
  bool isPurchasedOnly = false;  // only bought diamonds pay
  int32_t drawMinimumCount = 0, drawMultiCount = 10;
  // For the smallest and for a multi draw. The fallback is paid where the player can't pay the cost.
  std::shared_ptr<Content> cost, costMulti, fallbackCost, fallbackCostMulti;

  bool isAvailable() const;
  bool isTicketDraw() const {
    return type == MachineType::SingleDraw && cost &&
           cost->rewardType() == Game::ContentType::LuckyDrawTicket;
  }
  bool hasEndTime() const { return !endTime.isAny(); }
  std::string remainTimeInString() const { return endTime.ToRemainTimeString(); }
  bool isUseFallbackCost() const { return _UsesFallback(cost, fallbackCost); }
  bool isUseFallbackCostMulti() const { return _UsesFallback(costMulti, fallbackCostMulti); }
  const std::shared_ptr<Content>& finalCost() const { return isUseFallbackCost() ? fallbackCost : cost; }
  const std::shared_ptr<Content>& finalCostMulti() const {
    return isUseFallbackCostMulti() ? fallbackCostMulti : costMulti;
  }

  // `CoolDown`: when the next draw is free, and when the guild can be asked for help again.
  bool IsFreeToDrawNow() const { return nextFreeDrawTime.GetRemainTime() <= 0; }
  bool IsAirRequestAvailable() const { return nextAirRequestAvailableTime.GetRemainTime() <= 0; }
  std::string GetFreeToDrawRemainTime() const { return _RemainText(nextFreeDrawTime); }
  std::string GetAirRequestRemainTime() const { return _RemainText(nextAirRequestAvailableTime); }
  void SetNextAirRequestAvailableTime(int32_t availableTime);

  // `SingleDraw`: a counter for the screen.
  int32_t GetDrawCount() const { return _drawCountSingle; }
  bool IsDrawCountVisible() const { return _isDrawCountVisible; }

  // `LimitedPool`: the cards that are left.
  int32_t GetCardRemainCount(Game::Rare rare) const;
  int32_t GetLimitedDrawRemainCount() const;
  bool IsFull() const { return GetLimitedDrawRemainCount() >= _fullCardCount; }

  CV::Timestamp nextFreeDrawTime, nextAirRequestAvailableTime;

 private:
  bool _UsesFallback(const std::shared_ptr<Content>& ordinary,
                     const std::shared_ptr<Content>& fallback) const;
  static std::string _RemainText(CV::Timestamp time);

  int32_t _drawCountSingle = 1;
  bool _isDrawCountVisible = false;
  int32_t _fullCardCount = 0;
  std::vector<int32_t> _cardsLeft;  // of the rarities N, R, SR and UR
};

// What a draw brought.
struct DrawCardResult {
  std::vector<std::vector<uint32_t>> drawedTutorId;  // for each pack, the characters of its cards
  std::vector<std::shared_ptr<Content>> eventRewards;
  std::vector<uint32_t> newTutorId;  // characters that the player didn't have
  std::vector<uint32_t> newHeroId;
  std::vector<std::vector<uint32_t>> drawedTutorUID;  // for each pack, the ids of its cards
};

// The known machines, open or not, in the order in which they became known.
class LuckyDrawMachineController : public Singleton<LuckyDrawMachineController> {
 public:
  // A missing or empty list changes nothing.
  void UpdateLuckyDrawMachineList(const Server::Json::TextList& records);
  std::vector<std::shared_ptr<LuckyDrawMachine>> GetLuckyDrawMachineList() const;  // those that are open
  std::shared_ptr<LuckyDrawMachine> GetLuckyDrawMachine(int32_t machineId) const;  // null without one

 private:
  std::vector<std::shared_ptr<LuckyDrawMachine>> _machines;
};

// Screens check first, then ask for the draw.
class LuckyDrawLogic : public Singleton<LuckyDrawLogic>, public engine::Owner {
 public:
  using Reason = Game::ShopPurchaseReasonType;

  void UpdateEventWithJson(const Server::Json::LoginJson& json);
  bool hasEvent() const;

  std::vector<std::shared_ptr<LuckyDrawMachine>> GetLuckyDrawMachineList() const {
    return LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachineList();
  }
  bool CanDrawCard(int32_t machineId, int32_t drawCount, Reason* reason) const;
  bool CanResetLuckyDrawMachine(int32_t machineId, Reason* reason) const;
  // The code is 0 where it can, -2 where it can't yet, -1 for other machines.
  bool CanFreeToDraw(int32_t machineId, int32_t* code) const;
  bool CanRequestAir(int32_t machineId, int32_t* code) const;

  // The actions run when the server has done it.
  void RequestLuckyDrawMachineList(engine::Action<> onComplete);
  // For a page that is nothing without them. A refusal is shown where no earlier list can stand in.
  void RequestMachinesToShow(engine::Action<> open);
  void DrawCard(std::shared_ptr<LuckyDrawMachine> machine, int32_t drawCount,
                engine::Action<const DrawCardResult&> onComplete);
  void ResetLuckyDrawMachine(int32_t machineId, engine::Action<> onComplete);

 private:
  static Reason _CheckDraw(const LuckyDrawMachine& machine, int32_t drawCount);

  CV::Timestamp _eventEndTime;
};

}  // namespace LuckyDraw
