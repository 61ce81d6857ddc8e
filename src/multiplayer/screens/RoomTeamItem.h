#pragma once

#include <array>

#include "engine/scene/Component.h"
#include "multiplayer/lobby/MPObservers.h"

class Card;
class CardIcon;
class ScreenLayout;

namespace engine {
class Label;
class SpriteWidget;
class Widget;
}  // namespace engine

// One of the four rows of a room: a character of the shared team with its player, or in the last row the
// player who watches.
class RoomTeamItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int Dots = 4;

  void Build(const ScreenLayout& layout);  // the first row; the others are its copies
  void Initialize(int index) { _index = index; }
  void Setup(const MPGame::RoomPtr& room);
  void LightDot(int lit);
  void ReturnIcon();

  engine::Ref<CardIcon> icon;  // lent, while it shows a card

 private:
  void _SetupEmpty();
  void _Setup(const MPGame::MPPlayer& player, int playerNumber, int cardNumber);
  void _Setup(const std::shared_ptr<Card>& card);

  int _index = 0;
  engine::Ref<engine::SpriteWidget> _playerNo;
  engine::Ref<engine::Label> _nameLbl, _atk, _hp, _speed, _skill, _skillDescription, _mp;
  std::array<engine::Ref<engine::SpriteWidget>, Dots> _loadingIcon;
  engine::Ref<engine::SceneObject> _waitingGo;
  engine::Ref<engine::Widget> _iconParent;
  int _iconDepth = 0;
  float _iconWidth = 0;
};
