/*
 * Loads the ingredient table and answers for a stack of one ingredient. A stack keeps just its id
 * and amount; star and type are looked up in the controller at each call, with fallbacks for an
 * unknown id. The sort keys are worked out together on demand and kept until the amount changes.
 */
#include "data/game/Ingredient.h"

#include "data/records/TableRows.h"
#include "engine/objects/Global.h"
#include "engine/text/Localization.h"

std::string IngredientInfo::name() const {
  return engine::Localization::Get("EQ_INGREDIENT_" + std::to_string(ingredientId));
}

IngredientInfoController::IngredientInfoController() {
  EachRow(
      CV::MCSVFile::LoadFile("Ingredient"), "Ingredient",
      [this](TableRow& cells) {
        auto info = std::make_shared<IngredientInfo>();
        std::string_view code = cells(info->ingredientId, info->star).Next();
        // An E anywhere in the code wins over a B, and a code with neither counts as equipment.
        bool isBuilding = code.find('E') == code.npos && code.find('B') != code.npos;
        info->type = isBuilding ? Game::IngredientType::Building : Game::IngredientType::Equipment;
        AddInfo(info);
      },
      1);
  SortInfos();
}

void Ingredient::SetAmount(int32_t amount) {
  if (amount == _amount) return;
  _amount = amount;
  _orderFlagIsDirty = true;
}
std::shared_ptr<IngredientInfo> Ingredient::info() const {
  return IngredientInfoController::GetInstance()->GetInfo(_id);
}
int32_t Ingredient::star() const {
  auto known = info();
  return known ? known->star : 0;
}
Game::IngredientType Ingredient::type() const {
  auto known = info();
  return known ? known->type : Game::IngredientType::Equipment;
}

uint64_t Ingredient::filterFlags() const {
  int32_t stars = star();
  // Star 3 gives N << 2; a star outside 1 to 8, such as the 0 of an unknown ingredient, sets no
  // flag.
  return stars >= 1 && stars <= 8 ? Game::Filter::N << (stars - 1) : 0;
}

int32_t& Ingredient::lastOrderType() {
  static engine::Global<int32_t> last;
  return *last;
}
int64_t Ingredient::orderFlag() const {
  if (_orderFlagIsDirty) {
    _FillOrderFlags(_orderFlags);
    _orderFlagIsDirty = false;
  }
  return _orderFlags[size_t(lastOrderType())];
}
void Ingredient::_FillOrderFlags(OrderFlags& flags) const {
  const int64_t amount = _amount, stars = star(), values[] = {amount, 0x7FFF - amount, 0x7FFF - stars, stars};
  // The value sits from bit 48, the type from bit 32 and the id below, so equal values sort by
  // type, then id.
  for (size_t i = 0; i < std::size(values); ++i)
    flags[i] = int64_t(type()) << 32 | static_cast<int64_t>(static_cast<uint64_t>(values[i]) << 48) | _id;
}
