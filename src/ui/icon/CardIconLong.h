#pragma once

#include "data/game/GameEnums.h"
#include "ui/icon/IconParts.h"

class Card;
class CardIconLong;
class Hero;
class Tutor;

// A screen that wants the long presses of its tall card icons.
class ICardIconLongDelegate {
 public:
  virtual void OnCardIconLongPressed(engine::Ref<CardIconLong> icon) = 0;

 protected:
  ~ICardIconLongDelegate() = default;
};

// The tall picture of a card in a team, 118 × 300 units, or an empty place there. `CardIconLongManager` lends
// it.
class CardIconLong : public ButtonIcon {
 public:
  static const engine::ClassInfo& Class();
  enum class ShowType { None = 0, Colored = 1 };  // `None` is an empty place

  void SetupTutor(const std::shared_ptr<Tutor>& tutor);
  void SetupHero(const std::shared_ptr<Hero>& hero);
  void SetupCardInfo(const std::shared_ptr<Card>& cardInfo);  // only portrait and element
  void ShowStatus(ShowType type);
  const std::shared_ptr<Card>& GetCard() const { return _cardCache; }

  void SetRank(Game::Rare rare);
  void ShowRank(bool show) { _Show(_rank, show); }
  void ShowLevel(bool show) { _Show(_level, show); }
  void SetLevel(std::string str) { _level->SetText(std::move(str)); }

  // A long press opens the card's details, unless a delegate takes it.
  engine::Ref<engine::Component> cardIconDelegate;  // an `ICardIconLongDelegate`
  void OpenCardView(bool showTab, bool showLock);
  void SetButtonOnEmpty(bool enable);  // an empty place keeps its frame, which takes the touches
  void ShowPlus(bool show);            // on an empty place that a tap fills

  void SetDepth(int depth);
  void SetIconSize(float width, float height) { _ScaleToFit(_bg, width, height); }
  Sprite element() const { return _element; }
  Sprite elementframe() const { return _frame; }
  Label level() const { return _level; }

  void Reset();
  void CleanUp();

 private:
  void _FindParts() override;
  void _OnLongPress();

  Sprite _bg, _frame, _element, _rank, _emptySprite;
  Label _level;
  engine::Ref<engine::SceneObject> _labelGroup, _monsterGroup;
  std::shared_ptr<Card> _cardCache;
  int _tmpDepth = 0;
  int _monsterDepth = 0;  // the index of the portrait's atlas
};
