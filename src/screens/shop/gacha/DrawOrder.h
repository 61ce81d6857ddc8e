#pragma once

#include "data/rewards/LuckyDraw.h"
#include "screens/shop/store/ShopDialogs.h"

// One draw that the player has asked for, on either screen of the gacha. It keeps its machine, whatever
// becomes of the row or banner that made it.
class DrawOrder {
 public:
  using Machine = std::shared_ptr<LuckyDraw::LuckyDrawMachine>;

  // `cost` is what the button lists.
  DrawOrder(Machine machine, int32_t count, std::shared_ptr<Content> cost)
      : _machine(std::move(machine)), _count(count), _cost(std::move(cost)) {}

  bool OverfillsInventory() const;
  // False when it can't be drawn; the player has been told why.
  bool Check(const ShopDialogs& dialogs) const;

  bool IsFree() const;
  // What it will be charged in: the listed price, or the fallback. Only for an order that passed the check
  // and isn't free.
  const Content& Price() const;
  bool CostsDiamonds() const { return Price().rewardType() == Game::ContentType::Diamond; }

  // What the player is asked before it is sent.
  std::string FreeQuestion() const;
  std::string DiamondQuestion(bool isPurchasedOnly) const;
  std::string ItemQuestion() const;
  std::string Balance() const;  // "12 → 2"

  // Sends it, and shows what it brings. `onDrawn` runs with the reply, `onShown` when the show is on the
  // screen.
  engine::Action<> Sending(engine::Action<> onDrawn, engine::Action<> onShown = {}) const;

  // How much the player has of what a price is paid in.
  static int32_t Held(const std::shared_ptr<Content>& price) { return price ? _Held(*price) : 0; }

 private:
  static int32_t _Held(const Content& price);
  std::string _Heading() const;

  Machine _machine;
  int32_t _count;
  std::shared_ptr<Content> _cost;
};

// The way from a draw's result through the show to the list of what was drawn.
class DrawResults : public Singleton<DrawResults>, public engine::Owner {
 public:
  void Show(const LuckyDraw::DrawCardResult& result, engine::Action<> onShown = {});
};
