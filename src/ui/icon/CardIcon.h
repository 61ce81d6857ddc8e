#pragma once

#include <array>

#include "data/game/GameEnums.h"
#include "ui/icon/IconParts.h"

class Card;
class CardIcon;
class Hero;
class Tutor;

// A screen that wants the long presses of its card icons.
class ICardIconDelegate {
 public:
  virtual void OnCardIconLongPressed(engine::Ref<CardIcon> icon) = 0;

 protected:
  ~ICardIconDelegate() = default;
};

// The square picture of a card, 100 units wide, with its frame, badges, texts and marks. `CardIconManager`
// lends it.
class CardIcon : public ButtonIcon {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t DEFAULT_CARD_ID = -1;
  static constexpr const char* DEFAULT_BG_NAME = "BG_0";

  enum class LabelType { None = 0, InUse = 1, NotBuyable = 2, Leaving = 3 };
  enum class ShowType { None = 0, Grey = 1, Colored = 2 };  // `None` is an empty slot

  // "Lv.40/50", coloured where limit breaks have raised either.
  static std::string LevelText(const Tutor& tutor);
  static std::string RankSprite(Game::Rare rare);  // empty for a number that is no rarity

  // --- What it shows ---
  void SetupTutor(std::shared_ptr<Tutor> tutor);
  void SetupHero(std::shared_ptr<Hero> hero, bool dontShowIsNew = false);
  void Setup(const std::shared_ptr<Card>& card) { SetupCardInfo(card); }
  void SetupCardInfo(const std::shared_ptr<Card>& cardInfo);  // only portrait, frame and element
  // Cards that nobody owns: they have no details to open.
  void SetupFakeTutor(int32_t monsterId, int32_t level);
  void SetupFakeTutorSkin(int32_t monsterId, Game::Element e);
  void SetupFakeLittleHero(int32_t monsterId, Game::Element e);
  void SetupGrowthTutor(std::shared_ptr<Tutor> tutor);  // null: an empty place of the run
  void ShowStatus(ShowType type);
  std::shared_ptr<Card> GetCard() const;
  int32_t MonsterId() const { return _monsterId; }  // of the tutor of a run

  // --- Marks and texts ---
  void ShowNew(bool show) { _Show(_new, show); }
  void ShowRank(bool show) { _Show(_rank, show); }
  void ShowTier(bool show) { _Show(_tier, show); }
  void ShowLevel(bool show) { _Show(_level, show); }
  void SetRank(Game::Rare rare);
  void SetTier(Game::Tier tier);
  void SetLabel(std::string str) { _level->SetText(std::move(str)); }
  void ShowLabel(LabelType type);
  void SetEventBonus(float eventBonus);  // in percent
  void SetBonus(float /*bonus*/) {}      // the icon has no place for it
  void ShowFavourite(bool show);
  void ShowFavouriteIcon(Game::FavouriteIcon icon);

  // --- Touch. A long press opens the card's details, unless a delegate takes it. ---
  engine::Ref<engine::Component> cardIconDelegate;  // an `ICardIconDelegate`
  void SetReadOnly(bool isReadOnly) { _isReadOnly = isReadOnly; }
  void OpenCardView(bool showTab, bool showLock);
  void LetTouchesThrough();  // until it is lent again

  // --- Look ---
  void SetDepth(int depth);
  static int GetDepthSize() { return 50; }
  void SetIconSize(float width) { SetIconSize(width, width); }
  void SetIconSize(float width, float height) { _ScaleToFit(_icon, width, height); }
  void SetColor(engine::Color c);                                     // of the pictures
  void SetAllColor(engine::Color c, bool instantUpdateColor = true);  // and of marks and texts, but the level
  // An icon that stays still needn't fill its pictures again.
  void SetFillGeometry(bool isActive);
  void CallForceOnFill();

  Sprite icon() const { return _icon; }
  Sprite GetUISprite() const { return _icon; }
  Sprite elementFrame() const { return _elementFrame; }
  Label level() const { return _level; }

  // --- Texts that take turns, maybe in a panel of their own ---
  void SwitchTextAnimation(float levelAlpha, float bonusAlpha, float eventBonusAlpha, float labelAlpha);
  void SwitchTextAnimationOnPanel(bool level, bool bonus, bool eventBonus);
  void SetUILabelActive(bool isActive);
  void SetUILabelPanel(const engine::Ref<engine::Panel>& panel);
  void ReturnUILabelPanel();
  void TestingLBLEffectChange(engine::TextStyle::Effect e);
  void TestingLBLOnOff(bool isActive) { SwitchTextAnimationOnPanel(isActive, false, isActive); }

  // --- For the pool ---
  void Reset();    // when it is lent
  void CleanUp();  // when it comes back
  bool HasItsTexts() const {
    return _level && _eventBonus && _label;
  }  // their panel may have taken them along

 private:
  void _FindParts() override;
  void _SetupIcon(int32_t imageId, Game::Element element);
  void _SetupUnowned(bool isTutor, int32_t imageId, Game::Element element);
  void _SetLayerDepths(int portrait);
  void _UseAtlases();
  void _Tint(engine::Color c);
  void _OnLongPress();
  std::array<Sprite, 8> _Sprites() const;
  std::array<Label, 3> _Texts() const { return {_level, _eventBonus, _label}; }

  Sprite _icon, _elementFrame, _element, _rank, _tier, _tierBot, _new, _favourite;
  Label _level, _eventBonus, _label;
  engine::Ref<engine::SceneObject> _labelGroup;
  std::array<engine::Vector3, 3> _textPlaces;
  engine::Color _pressedTint;

  std::shared_ptr<Hero> _heroCache;
  std::shared_ptr<Tutor> _tutorCache;
  int32_t _monsterId = 0;
  int _tmpDepth = 0;
  int _monsterDepth = 0;  // the index of the portrait's atlas: each is drawn in one call
  bool _isTutor = false, _isGrey = false, _isReadOnly = false;
};
