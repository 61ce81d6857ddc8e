#pragma once

#include "data/game/GameEnums.h"
#include "engine/animation/Tween.h"
#include "screens/adventure/AdventureLayout.h"

class ZoneInfo;

// What stands below the map's cards and follows the centred zone: the player's score or collection there, and
// the buttons for rankings, rewards and rooms.
class MapControls : public engine::Owner {
 public:
  void Build(const AdventureLayout& layout);  // which outlives it
  // Without a zone, all is as for one that has no ranking.
  void Show(std::shared_ptr<ZoneInfo> zoneInfo, bool isTutorial);
  void ShowHoldings() const;  // presents are received above the map
  void OnClickButton(const std::string& name) const;

  void Hide();
  void Fly(bool in, double seconds);  // with the screen
  void Duck(bool away);               // while the cards are dragged

 private:
  struct Look;

  void _ShowScore(const Look& look) const;
  void _ShowCollection() const;
  void _ShowButtons(const Look& look) const;
  void _Pose(double away);

  void _OpenRoomSearch() const;
  void _OpenRanking() const;
  void _OpenRewards() const;
  void _OpenExchange() const;

  const AdventureLayout* _layout = nullptr;
  std::shared_ptr<ZoneInfo> _currentZoneInfo;
  Game::ZoneType _mapType{};
  std::vector<AdventureLayout::Thing> _parts;  // that move
  std::vector<engine::Vector3> _places;
  double _away = 0;
  bool _isDucking = false;
  engine::Ref<engine::Tween> _move;
};
