/*
 * Describes ingredients: a shared record for each kind, the table that holds the records, and a
 * stack that refers to its record by id. Stacks are filtered by star and ordered by one of several
 * cached keys, and the choice of key is common to all stacks.
 */
#pragma once

#include "data/cards/Card.h"
#include "foundation/containers/InfoController.h"

// A kind of material.
struct IngredientInfo {
  int32_t ingredientId = 0;
  Game::IngredientType type{};
  int32_t star = 0;

  int32_t id() const { return ingredientId; }
  int64_t orderFlag() const { return ingredientId; }
  std::string name() const;
};

class IngredientInfoController : public InfoController<IngredientInfoController, IngredientInfo> {
 public:
  IngredientInfoController();
};

// A stack of it.
class Ingredient : public CV::IFilterable, public CV::IOrderable {
 public:
  Ingredient(int32_t ingredientId, int32_t amount) : _id(ingredientId), _amount(amount) {}
  virtual ~Ingredient() = default;

  int32_t id() const { return _id; }
  int32_t amount() const { return _amount; }
  void SetAmount(int32_t amount);
  std::shared_ptr<IngredientInfo> info() const;  // null for an unknown one
  int32_t star() const;
  Game::IngredientType type() const;

  uint64_t filterFlags() const override;
  int64_t orderFlag() const override;
  static int32_t& lastOrderType();  // which of the first four keys counts

 protected:
  using OrderFlags = std::array<int64_t, size_t(Game::Order::COUNT)>;
  virtual void _FillOrderFlags(OrderFlags& flags) const;
  // Starts true so that the first orderFlag() fills the keys; a subclass that changes what they
  // depend on must set it again.
  mutable bool _orderFlagIsDirty = true;

 private:
  int32_t _id, _amount;
  mutable OrderFlags _orderFlags{};
};
