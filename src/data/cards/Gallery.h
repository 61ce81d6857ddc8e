#pragma once

#include "data/cards/Tutor.h"
#include "data/game/Ingredient.h"

// A tutor that stands for its master record in a gallery, owned or not.
class GalleryTutor : public Tutor {
 public:
  static const engine::ClassInfo& Class();
  GalleryTutor() = default;
  GalleryTutor(int32_t monsterId, int32_t level, uint32_t uniqueId = 0);  // in an inventory it needs an id
};

// The same for an ingredient.
class GalleryIngredient : public Ingredient {
 public:
  explicit GalleryIngredient(int32_t ingredientId) : Ingredient(ingredientId, 1) {}
  bool isOwned() const { return _isOwned; }
  void SetOwned(bool owned);

 protected:
  void _FillOrderFlags(OrderFlags& flags) const override;

 private:
  bool _isOwned = false;
};
