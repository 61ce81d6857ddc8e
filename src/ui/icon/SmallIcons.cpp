/*
 * Fills in small icons for skills, ingredients and teams, and stocks the pools that lend the first
 * two. Each manager's Init opens its pool and fills it, after which icons go out through Get and
 * come back through Return. The skill pool makes another icon when it is empty, while the
 * ingredient pool stays at the number it started with. A team's tab isn't pooled and just changes
 * its button's colour.
 */
#include "ui/icon/SmallIcons.h"

#include "app/resource/ResourceManager.h"
#include "data/game/Ingredient.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"

using engine::Button;
using engine::Ref;

DESCRIBE(SkillIcon, engine::Component)
DESCRIBE(SkillIconManager, engine::Component)
DESCRIBE(IngredientIcon, engine::Component)
DESCRIBE(IngredientIconManager, engine::Component)
DESCRIBE(TeamIcon, engine::Component, {"dummyTxt", &TeamIcon::_dummyTxt})
DESCRIBE(LuckBonusDisplayItem, engine::Component, {"title", &LuckBonusDisplayItem::title},
         {"content", &LuckBonusDisplayItem::content})

namespace {
constexpr int SkillIconsAtStart = 50, IngredientIcons = 35, IngredientPictures = 8;
}

// --- Skills ---

void SkillIcon::_FindParts() {
  _icon = _Part("Icon");
  _FindButton(_icon);
}

void SkillIcon::Reset() {
  Object()->SetLocalScale({1, 1, 1});
  ButtonEnabled();
}

void SkillIconManager::Init() {
  // Without a prefab the pool has no template: CreateIcon then logs, and Get gives none.
  _iconList.Open(Object(), "Cache", CV::ResourceManager::GetInstance()->TryLoad("SkillIcon"));
  for (int i = 0; i < SkillIconsAtStart; ++i) CreateIcon();
}

void SkillIconManager::CreateIcon() {
  if (_iconList.HasTemplate())
    _iconList.Make();
  else
    Debug::Log("Skill Icon Manager :: Empty prefab");
}

Ref<SkillIcon> SkillIconManager::Get() {
  if (_iconList.Size() == 0) CreateIcon();
  Ref<SkillIcon> icon = _iconList.TakeFirst();
  // The scale and the button are reset on the way out, not on return.
  if (icon) icon->Reset();
  return icon;
}

// --- Ingredients ---

void IngredientIcon::_FindParts() {
  Object()->SetName("IngredientIcon");
  _icon = Object()->GetComponent<engine::SpriteWidget>();
  _frame = _Part("Frame");
}

void IngredientIcon::SetIngredientWithInfo(std::shared_ptr<const IngredientInfo> ingredient) {
  _ingredient = std::move(ingredient);
  // Ids count from 1 and wrap after eight pictures: 8 gives "0008", and 9 gives (9 - 1) % 8 + 1 =
  // 1, so "0001".
  _icon->SetSprite(ZeroPadded((_ingredient->ingredientId - 1) % IngredientPictures + 1, 4));
}

void IngredientIcon::SetSize(engine::Vector2 frameSize, engine::Vector2 iconSize) {
  // The casts cut off fractions, so 45.9 becomes 45.
  _frame->SetSize(static_cast<int>(frameSize.x), static_cast<int>(frameSize.y));
  _icon->SetSize(static_cast<int>(iconSize.x), static_cast<int>(iconSize.y));
}

void IngredientIcon::SetDepth(int iconDepth) {
  _icon->SetDepth(iconDepth);
  // One step above the picture, so whoever stacks these icons has to leave two depths for each.
  _frame->SetDepth(iconDepth + 1);
}

// The button's other colours multiply its normal one, so white makes them the same.
void IngredientIcon::SetColor(engine::Color color) {
  Ref<Button> button = Object()->GetComponent<Button>();
  for (auto state : {Button::State::Hover, Button::State::Pressed, Button::State::Disabled})
    button->SetColor(state, engine::Color::White);
  button->SetColor(Button::State::Normal, color);
}

void IngredientIconManager::Init() {
  _ingredientIconPool.Open(Object(), "IngredientIconCacheRoot",
                           CV::ResourceManager::GetInstance()->Load("IngredientIcon"));
  _ingredientIconPool.Make(IngredientIcons);
}

// --- Teams ---

void TeamIcon::_SetColour(engine::Color colour) {
  Object()->GetComponent<Button>()->SetColor(Button::State::Normal, colour);
}
