#pragma once

#include <array>

#include "ui/icon/IconParts.h"

class CardIcon;
class Content;

// The square picture of a reward, a price or an item, 100 units wide, with its amount. A card shows as its
// card icon. `RewardIconManager` lends it.
class RewardIcon : public IconBase {
 public:
  static const engine::ClassInfo& Class();
  static constexpr size_t StarCount = 4;

  // An amount of 1 isn't written unless it is asked for.
  void SetReward(std::shared_ptr<Content> reward, bool AlwayShowAmount = false, int fontSize = 16);
  // A sprite of the common atlas by its name.
  void ShowFakeIcon(const std::string& id, int32_t amount, bool AlwayShowAmount = false, int fontSize = 16);
  const std::shared_ptr<Content>& rewardContent() const { return _reward; }
  Sprite Icon() const { return _icon; }

  void SetUseNum(const std::string& text);  // hidden where it is empty
  void SetStackNum(int32_t num);            // a bare number in place of the amount

  void SetScale(float scale) { Object()->SetLocalScale({scale, scale, 1}); }
  void SetIconSmall() { SetScale(_SMALLSIZE); }
  void SetSize(engine::Vector2 frameSize, engine::Vector2 iconSize);  // the picture brings its frame along
  void SetDepth(int iconDepth);
  void SetColor(engine::Color c);
  void ShowEffect(bool show);  // the gleam that passes over it, and the stars of a diamond

  void ReturnAddOnIcon();  // the card icon that it borrowed
  void OnUpdate() override;

 private:
  static constexpr float _SMALLSIZE = 0.8f;

  void _FindParts() override;
  void _Begin(std::string amount, int fontSize);
  void _ShowFrame(bool show);
  void _ShowCard(const Content& reward);
  std::string _SpriteOf(const Content& reward) const;

  Sprite _icon, _effect;
  Label _quantity, _use_num;
  engine::Ref<engine::SceneObject> _starEffect;
  std::array<Sprite, StarCount> _starEffectSpr;
  std::shared_ptr<Content> _reward;
  engine::Ref<CardIcon> _cardIcon;
  int _baseDepth = 0;
};
