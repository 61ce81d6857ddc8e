/*
 * Builds the players from the battle's data and passes the stages of their life on to them in slot
 * order. Two lists hold the same players: one owns them, the other gives plain pointers to
 * callers. Init must run before a turn, as it prepares the text handlers and makes the first
 * player the current one.
 */
#include "battle/flow/characters/PlayerTeam.h"

#include <algorithm>

#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/hud/team/EmptyPlayer.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/presentation/texts/ComboText.h"
#include "data/game/GameConst.h"
#include "engine/math/Random.h"
#include "foundation/objects/GPObjs.h"

namespace GP {

PlayerTeam::PlayerTeam(GPMainLogic* gp, std::vector<GPPlayerData>& playerData)
    : Team(gp), comboTextHandler(std::make_unique<ComboTextHandler>()) {
  for (GPPlayerData& data : playerData)
    _players.push_back(_owned.emplace_back(std::make_unique<Player>(gp, &data)).get());
  if (GameConfig::GamePlayType() == GameConfig::CircleGP_JP)
    skillTextHandler = std::make_unique<SkillPercentTextHandler>();
}

PlayerTeam::~PlayerTeam() = default;

void PlayerTeam::Init() {
  comboTextHandler->Init(_gp);
  if (skillTextHandler) skillTextHandler->Init(_gp);
  for (Player* player : _players) player->Init();
  // Throws if the team is empty, so a battle needs at least one player.
  currentPlayer = Item(0);
  // With players in slots 0 and 2, slots 1 and 3 get an empty place, while the positions in the
  // list are 0 and 1.
  for (int32_t slot = 0; slot < PlayerSlots; ++slot)
    if (!GetPlayerWithIndex(slot)) EmptyPlayer(slot).Init(GPObjs::myT());
}

void PlayerTeam::Enable() {
  for (Player* player : _players) player->Enable();
}

void PlayerTeam::Disable() {
  for (Player* player : _players) player->Disable();
}

void PlayerTeam::Destroy() {
  for (Player* player : _players) player->Destroy();
  comboTextHandler->Destroy();
}

void PlayerTeam::SetIsLocalPlayerStatus() {
  for (Player* player : _players) player->SetIsLocalPlayerStatus();
}

Player* PlayerTeam::GetPlayerWithIndex(int32_t index) const {
  // Searches by slot, since a position in the list differs from the slot as soon as there is a
  // gap.
  auto found = std::ranges::find(_players, index, &Player::index);
  return found == _players.end() ? nullptr : *found;
}

Character* PlayerTeam::GetCharacter(int32_t index) const {
  return GetPlayerWithIndex(index);
}

// Dead players can be drawn too.
Player* PlayerTeam::AnyPlayer() const {
  return Item(engine::Random::Range(0, Count()));
}

void PlayerTeam::SetCurrentPlayer(Player* player) {
  currentPlayer = player;
}

void PlayerTeam::EndActingLook() {
  // Dead players are passed over, and so are icons that are not raised.
  for (Player* player : _players)
    if (player->playerIcon->isCurrent && !player->isDead) player->playerIcon->ToNonCurrent(false);
}

}  // namespace GP
