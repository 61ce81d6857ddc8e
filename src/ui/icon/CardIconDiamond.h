#pragma once

#include <array>
#include <vector>

#include "app/ApplicationControl.h"
#include "data/game/GameEnums.h"
#include "ui/icon/IconParts.h"
#include "ui/icon/IconPool.h"

class Card;

enum class CardIconDiamondFace : int32_t { IDLE = -1, HAPPY, ANGRY, CRY, SHOCK, SHY, HAHA, COUNT };

// A character's standing picture, which can change its face, with badges for element and rarity or tier at
// its feet. A new icon shows no badge.
class CardIconDiamond : public IconBase {
 public:
  static const engine::ClassInfo& Class();

  void ShowCharacter(int32_t characterId);  // an id without a master record is that of a picture
  // A card with its badges. A long press opens its details, unless there is a delegate.
  void Setup(std::shared_ptr<Card> card, bool isShowRare);
  void ChangeFace(int32_t faceId);
  void ChangeFace(CardIconDiamondFace face) { ChangeFace(static_cast<int32_t>(face)); }
  void SetPlayWink(bool play);

  void ShowElement(Game::Element e);
  void ShowRare(bool show, Game::Rare cardRare);
  void ShowTierRare(bool show);

  void SetDepth(int depth);
  void SetIconSize(float width);
  void SetIconSize(float width, float /*height*/) { SetIconSize(width); }
  engine::Vector2 GetIconSize() const;  // of the body, before the icon's scale
  void SetAllColor(engine::Color c);
  void SetAllAlpha(float a);

  const std::shared_ptr<Card>& GetCard() const { return _cardCache; }
  std::string GetCharacterNumber() const { return _spriteRoot ? _spriteRoot->Name() : ""; }
  bool isLoaded() const { return bool(_spriteRoot); }
  engine::Ref<engine::SpriteWidget> Sprite() const { return _sprite; }  // the body

  engine::Ref<engine::Component> cardIconDelegate;
  engine::Ref<UIEventTriggerExtra> btnExtra;
  void OpenCardView(bool showTab, bool showLock);

  void OnEnabled() override;
  void OnDisabled() override { _StopWink(); }

 private:
  using Picture = engine::Ref<engine::SpriteWidget>;
  struct Layer {
    Picture picture;
    int depth;  // above the body
  };

  void _FindParts() override;
  void _LoadCharacter(int32_t imageId);
  bool _BuildPicture(const std::string& number);
  void _ShowTier(Game::Tier tier);
  void _SetPictureDepths();
  std::vector<Picture> _Tinted() const;
  void _OnLongPress();
  engine::Routine _Wink();
  void _StopWink();

  std::shared_ptr<Card> _cardCache;
  engine::Ref<engine::SceneObject> _spriteRoot, _tierRoot, _rareRoot;
  Picture _sprite;
  std::array<Picture, static_cast<size_t>(CardIconDiamondFace::COUNT)> _face;  // none where it lacks one
  std::array<Picture, 2> _winkSprite;
  std::vector<Layer> _badges;  // all pictures of the layout
  std::vector<engine::Ref<engine::SceneObject>> _tierList, _rareList, _iconList;  // from the lowest value on
  float _initWidth = 1;
  int _depth = 0;
  bool _playwink = false;
};

// Lends them: building one is costly.
class CardIconDiamondManager : public LogicComponent<CardIconDiamondManager> {
 public:
  static const engine::ClassInfo& Class();

  void Init();
  engine::Ref<CardIconDiamond> Get() { return _cardIconPool.TakeLast(); }  // as it was last used
  void Return(engine::Ref<CardIconDiamond> icon) { _cardIconPool.Put(icon); }

 private:
  IconPool<CardIconDiamond> _cardIconPool;
};
