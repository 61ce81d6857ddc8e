#pragma once

#include <memory>
#include <vector>

#include "battle/flow/characters/Team.h"
#include "engine/objects/Owner.h"

namespace GP {

class ComboTextHandler;
class Player;
class SkillPercentTextHandler;
struct GPPlayerData;

// The players, in the order of their slots. Empty slots are left out, so a position is not a slot.
class PlayerTeam : public Team {
 public:
  PlayerTeam(GPMainLogic* gp, std::vector<GPPlayerData>& playerData);
  ~PlayerTeam() override;

  void Init();
  void Enable();
  void Disable();
  void Destroy();
  void SetIsLocalPlayerStatus();

  const std::vector<Player*>& players() const { return _players; }
  int32_t Count() const override { return static_cast<int32_t>(_players.size()); }
  Player* Item(int32_t i) const { return _players.at(static_cast<size_t>(i)); }
  Player* operator[](int32_t i) const { return Item(i); }
  Player* GetPlayerWithIndex(int32_t index) const;  // by slot; null for an empty one
  Character* GetCharacter(int32_t index) const override;
  Player* AnyPlayer() const;  // by chance, for a voice

  void SetCurrentPlayer(Player* player);
  engine::Ref<Player> currentPlayer;  // none between turns
  void EndActingLook();               // when no further turn does it

  std::unique_ptr<ComboTextHandler> comboTextHandler;
  std::unique_ptr<SkillPercentTextHandler> skillTextHandler;  // only in the style CircleGP_JP

 private:
  std::vector<std::unique_ptr<Player>> _owned;
  std::vector<Player*> _players;
};

}  // namespace GP
