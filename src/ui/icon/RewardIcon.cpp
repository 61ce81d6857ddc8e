/*
 * Shows a reward either as a sprite with an amount or as a card icon borrowed from
 * CardIconManager. SetReward hands back the card of the last reward, resets the widgets through
 * _Begin, and then either calls _ShowCard, which hides the frame, or picks a sprite. Whether
 * _cardIcon is set tells the two apart, and the setters for depth and colour pass their values on
 * to it. While its stars are visible, OnUpdate animates them with alphas that come from
 * RewardIconManager.
 */
#include "ui/icon/RewardIcon.h"

#include <cmath>

#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "engine/objects/EnumNames.h"
#include "engine/scene/Time.h"
#include "foundation/system/Debug.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"

using Game::ContentType;

DESCRIBE(RewardIcon, engine::Component)

namespace {

constexpr auto DiamondShopTier = static_cast<ContentType>(-20),
               DiamondShopVip = static_cast<ContentType>(-21);
constexpr const char *TicketSprite = "0007", *StaminaSprite = "0008", *DiamondSprite = "0010",
                     *VipSprite = "0107", *Placeholder = "9999";
constexpr int StarDepth = 20, EffectDepth = 21, AmountDepth = 22;  // above the picture
constexpr int64_t SlotsInOne = 5;

// Empty for the kinds whose picture the table of icons names.
std::string FixedSprite(ContentType type) {
  if (type == ContentType::Diamond || type == DiamondShopTier) return DiamondSprite;
  if (type == ContentType::Stamina || type == ContentType::StaminaPoint) return StaminaSprite;
  if (type == ContentType::Ticket) return TicketSprite;
  return type == DiamondShopVip ? VipSprite : "";
}

std::string Times(int64_t amount, bool always = true) {
  // An amount of 1 gives "x1", or nothing unless it is always wanted.
  return amount > 1 || always ? "x" + std::to_string(amount) : "";
}

std::string AmountText(const Content& reward, bool always) {
  ContentType type = reward.rewardType();
  int64_t amount = reward.amount();
  // Whole units only, rounded down: 1,999,999 coins are "x1M", 15,500 are "x15K" and 9,999 stay
  // "x9999". Millions have to be tested first, as they pass the second test too.
  if (type == ContentType::Coin && amount >= 1'000'000) return Times(amount / 1'000'000) + "M";
  if (type == ContentType::Coin && amount >= 10'000) return Times(amount / 1'000) + "K";
  // The amount counts packs of five, so 2 shows as "x10".
  if (type == ContentType::InventorySlots) return Times(SlotsInOne * amount);
  std::string fixed = FixedSprite(type);
  // Of the kinds with a fixed sprite, only those with the diamond show an amount.
  return fixed.empty() || fixed == DiamondSprite ? Times(amount, always) : "";
}

}  // namespace

void RewardIcon::_FindParts() {
  Object()->SetName("RewardIcon");
  _icon = _Part("Icon");
  _quantity = _Part<engine::Label>("Quantity");
  _use_num = _Part<engine::Label>("UseNum");
  _effect = _Part("Effect");
  _starEffect = Object()->Find("Effect/StarEffect");
  for (size_t i = 0; i < StarCount; ++i) _starEffectSpr[i] = _Part("Effect/StarEffect/" + std::to_string(i));
  _effect->SetAtlas(RewardIconManager::GetInstance()->GetEffectAtlas());
  _baseDepth = _icon->Depth();
  SetUseNum("");
}

void RewardIcon::_Begin(std::string amount, int fontSize) {
  _ShowFrame(true);
  _starEffect->SetActive(false);
  // Both ways of filling look names up in this atlas, so it has to be set before a sprite is
  // chosen.
  _icon->SetAtlas(RewardIconManager::GetInstance()->GetCommonAtlas());
  _quantity->SetFontSize(fontSize);
  _quantity->SetHeight(fontSize);
  _quantity->SetText(std::move(amount));
}

void RewardIcon::_ShowFrame(bool show) {
  _Show(_icon, show);
  _Show(_effect, show);
}

void RewardIcon::SetReward(std::shared_ptr<Content> reward, bool AlwayShowAmount, int fontSize) {
  _reward = std::move(reward);
  // This has to come before _ShowCard, which overwrites the reference to the card.
  ReturnAddOnIcon();
  _Begin(_reward ? AmountText(*_reward, AlwayShowAmount) : "NullReward", fontSize);
  if (!_reward) return _icon->SetSprite(Placeholder);

  ContentType type = _reward->rewardType();
  // A card kind that brings no card goes on to the sprites below.
  if ((type == ContentType::Tutor || type == ContentType::Hero) && _reward->card())
    return _ShowCard(*_reward);
  _icon->SetSprite(_SpriteOf(*_reward));
  _starEffect->SetActive(FixedSprite(type) == DiamondSprite);
}

std::string RewardIcon::_SpriteOf(const Content& reward) const {
  if (std::string fixed = FixedSprite(reward.rewardType()); !fixed.empty()) return fixed;
  // An id that the atlas lacks is logged and shown as the placeholder, so the icon doesn't keep
  // the sprite of its last reward.
  if (std::string id = reward.iconId(); _icon->GetAtlas()->Find(id)) return id;
  Debug::Log("リワードアイコン:" + EnumName(reward.rewardType()));
  return Placeholder;
}

void RewardIcon::_ShowCard(const Content& reward) {
  _cardIcon = CardIconManager::GetInstance()->Get();
  _cardIcon->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
  _cardIcon->Object()->SetLocalPosition({});
  _cardIcon->SetDepth(_baseDepth);
  _cardIcon->ButtonDisable(false);
  _cardIcon->LetTouchesThrough();
  if (reward.card()->IsTutor())
    _cardIcon->SetupTutor(std::static_pointer_cast<Tutor>(reward.card()));
  else
    _cardIcon->SetupHero(std::static_pointer_cast<Hero>(reward.card()));
  _cardIcon->ShowNew(false);
  _cardIcon->SetEventBonus(0);
  _cardIcon->ShowLevel(false);
  // The stars lie below the effect and vanish with it. The amount is a part of its own and stays
  // visible with the card.
  _ShowFrame(false);
}

void RewardIcon::ShowFakeIcon(const std::string& id, int32_t amount, bool AlwayShowAmount, int fontSize) {
  _Begin(Times(amount, AlwayShowAmount), fontSize);
  _icon->SetSprite(_icon->GetAtlas()->Find(id) ? id : Placeholder);
}

void RewardIcon::ReturnAddOnIcon() {
  if (_cardIcon) CardIconManager::GetInstance()->Return(_cardIcon);
  // Forgetting the card keeps a second call from returning it again, when another icon may already
  // have it.
  _cardIcon = {};
}

void RewardIcon::SetUseNum(const std::string& text) {
  _use_num->SetText(text);
  _Show(_use_num, !text.empty());
}

void RewardIcon::SetStackNum(int32_t num) {
  // Unlike the texts of SetReward, this one has no "x": 3 shows as "3".
  _quantity->SetText(num == 0 ? "" : std::to_string(num));
}

void RewardIcon::SetSize(engine::Vector2 /*frameSize*/, engine::Vector2 iconSize) {
  _icon->SetSize(static_cast<int>(iconSize.x), static_cast<int>(iconSize.y));
}

void RewardIcon::SetDepth(int iconDepth) {
  // Kept for a card that is borrowed later. For a depth of 10 the stars get 30, the effect 31 and
  // the amount 32.
  _baseDepth = iconDepth;
  if (_cardIcon) _cardIcon->SetDepth(iconDepth);
  _icon->SetDepth(iconDepth);
  for (const Sprite& star : _starEffectSpr) star->SetDepth(iconDepth + StarDepth);
  _effect->SetDepth(iconDepth + EffectDepth);
  _quantity->SetDepth(iconDepth + AmountDepth);
}

void RewardIcon::SetColor(engine::Color c) {
  _icon->SetColor(c);
  _quantity->SetColor(c);
  if (_cardIcon) _cardIcon->SetAllColor(c, true);
}

void RewardIcon::ShowEffect(bool show) {
  _Show(_effect, show);
  // This goes by the sprite on show rather than the reward, so a fake icon with the diamond gets
  // stars too. When the effect is hidden they stay hidden below it.
  _starEffect->SetActive(!_cardIcon && _icon->SpriteName() == DiamondSprite);
}

void RewardIcon::OnUpdate() {
  if (!_starEffect->ActiveInScene()) return;
  const auto& alphas = RewardIconManager::GetInstance()->GetEffectAlpha();
  // The angle is reduced before the cast, as a float would turn in jerks once the product is
  // large. A time of 5 gives 450, which becomes 90.
  auto turned = static_cast<float>(std::fmod(90 * engine::Time::Now(), 360));
  for (size_t i = 0; i < StarCount; ++i) {
    // One value sets both opacity and scale, so a star shrinks as it fades. There must be an alpha
    // for each star, and each is turned 5 degrees further than the one before.
    _starEffectSpr[i]->SetAlpha(alphas[i]);
    _starEffectSpr[i]->Object()->SetLocalScale({alphas[i], alphas[i], 1});
    _starEffectSpr[i]->Object()->SetLocalAngles({0, 0, 5 * static_cast<float>(i) - turned});
  }
}
