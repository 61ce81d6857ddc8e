#pragma once

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Routine.h"
#include "engine/widgets/SpriteWidget.h"

class CardIconDiamond;
class TutorInfo;

// A page of the book, with the card that is hidden on it.
class GachaPage {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  enum class Glow { None, Gold, Rainbow };

  // Prints the page of this index, from 0, of the book's object, and borrows the card's icon.
  GachaPage(const Thing& book, int index, std::shared_ptr<TutorInfo> card);
  void ReturnIcon();

  const TutorInfo& Card() const { return *_card; }
  void SetGlow(Glow glow) const;

  // It passes for a page of rarity R, until that is wiped off or it drops its disguise at once.
  void Disguise();
  bool IsDisguised() const { return _isDisguised; }
  void RankUp(bool showsCutIn) const;
  void DropDisguise() const;
  static engine::Routine CardRankUp(Thing mask);
  const Thing& Mask() const { return _mask; }

  void Burst() const { _openingEffect->SetActive(true); }
  void SetCardColor(engine::Color color) const;
  void FollowHookColor() const { SetCardColor(_hookColor->color); }

 private:
  void _Print(const Thing& page);
  void _PlaceIcon(int index);

  std::shared_ptr<TutorInfo> _card;
  Thing _hook, _mask, _gold, _rainbow, _openingEffect;
  engine::Ref<engine::SpriteRenderer> _front, _cutIn, _hookColor;
  engine::Ref<CardIconDiamond> _icon;
  engine::Ref<engine::SpriteWidget> _diamondBg;  // only rare cards have one
  bool _isDisguised = false;
};
