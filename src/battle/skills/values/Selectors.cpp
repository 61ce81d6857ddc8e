/*
 * Chooses the characters that an outcome concerns, either as a list or by testing one of them.
 * _CalcVal tests the candidates and stores the matches in _cachedCharacters; selectors updated
 * every time do so whenever the list is asked for. Those for players build the cache from players
 * alone and use it for single tests as well. Random ones store the index they have drawn, so that
 * repeated questions get the same answer until the next draw.
 */
#include "battle/skills/values/Selectors.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/skills/statuses/Statuses.h"

namespace GP {

std::vector<Character*> CharacterSelector::GetValidCharacters() {
  if (updateFrequency() == UpdateFrequency::Everytime) _CalcVal();
  std::vector<Character*> characters;
  // The cache may be older than this call, so references that have become null are left out.
  for (const auto& character : _cachedCharacters)
    if (character) characters.push_back(character.Get());
  return characters;
}

void CharacterSelector::_CalcVal() {
  _cachedCharacters.clear();
  for (Player* player : _gp->playerTeam->players())
    if (_IsValidCharacter(player)) _cachedCharacters.emplace_back(player);
  for (Enemy* enemy : _gp->enemyTeam->enemies())
    if (_IsValidCharacter(enemy)) _cachedCharacters.emplace_back(enemy);
}

bool CSelector_Self::_IsValidCharacter(Character* character) {
  return character == _character.Get();
}

Selector OrOwner(Selector selector) {
  return selector ? std::move(selector) : std::make_shared<CSelector_Self>();
}

const std::vector<Player*>& PSelector::_Players() const {
  return _gp->playerTeam->players();
}

std::vector<Player*> PSelector::GetValidPlayers() {
  std::vector<Player*> players;
  // The cast holds because PSelector's own _CalcVal puts only players in the cache.
  for (Character* character : GetValidCharacters()) players.push_back(static_cast<Player*>(character));
  return players;
}

void PSelector::_CalcVal() {
  _cachedCharacters.clear();
  for (Player* player : _Players())
    if (_IsValid(player)) _cachedCharacters.emplace_back(player);
}

bool PSelector::_IsValidCharacter(Character* character) {
  // Enemies must be turned away before the cast below.
  if (!character->isPlayer) return false;
  if (updateFrequency() == UpdateFrequency::Everytime) return _IsValid(static_cast<Player*>(character));
  // The cache answers here, so a single test agrees with the list even if the battle has changed
  // since it was filled.
  return std::ranges::find(_cachedCharacters, character, &engine::Ref<Character>::Get) !=
         _cachedCharacters.end();
}

bool PSelector_Self::_IsValid(Player* player) {
  // Inverted, it selects every player but the owner, which means all of them when the owner is an
  // enemy.
  return (player == _character.Get()) != _isInverse;
}

PSelector_Element::PSelector_Element()
    : PSelector(UpdateFrequency::Never), _element(std::make_shared<LongObjConst>(false, false, false)) {
  SetGPValObjs({_element});
}

bool PSelector_Element::_IsValid(Player* player) {
  return player->element() == _element->GetInt();
}

bool PSelector_Current::_IsValid(Player* player) {
  return player == _gp->playerTeam->currentPlayer.Get();
}

bool PSelector_HP::_IsValid(Player* player) {
  // Players who tie are all selected: with the lowest wanted, HP of 30, 30 and 50 select the first
  // two. Each player is compared with itself too, so _Beats must be false for equal values.
  return std::ranges::none_of(_Players(),
                              [&](Player* other) { return _Beats(other->currentHP(), player->currentHP()); });
}

bool PSelector_HP_Rate::_IsValid(Player* player) {
  Player* chosen = _Players().front();
  // Rates run from 0 to 1, so any living player beats 10 when the lowest is wanted. If nobody
  // beats the start value, the first player stays chosen.
  float best = _isLowest ? 10 : 0;
  for (Player* other : _Players()) {
    float rate = float(other->currentHP()) / float(other->maxHP());
    if (other->isDead || !_Beats(rate, best)) continue;
    chosen = other;
    best = rate;
  }
  return player == chosen;
}

bool PSelector_Speed::_IsValid(Player* player) {
  Player* chosen = _Players().front();
  // Just one is selected, and the first of equals wins, since a later one has to beat the choice
  // so far.
  for (Player* other : _Players())
    if (_Beats(other->spd(), chosen->spd())) chosen = other;
  return player == chosen;
}

bool PSelector_Link::_IsValid(Player* player) {
  return _linkedSelector->isEnabled() && _linkedSelector->IsValid(player);
}

void RandomSelector::_Enable() {
  PSelector::_Enable();
  // Drawn at once so that there is a choice before the next turn starts.
  _Draw();
  _Listen(UpdateFrequency::StartTurn, {this, &RandomSelector::_Draw}, EventPriority::SetDefault);
}

void RandomSelector::_Draw() {
  _index = -1;
  // The second pass, with its looser rule, runs only if the first finds nobody. If both fail, the
  // index stays -1 and nobody is selected.
  for (bool asFirstChoice : {true, false}) {
    auto isCandidate = [&](Player* player) { return _CanBeDrawn(player, asFirstChoice); };
    int64_t count = std::ranges::count_if(_Players(), isCandidate);
    if (count == 0) continue;
    int32_t drawn = RandLib::Range(0, count, RandLib::Sequence::Misc);
    // The count goes down at candidates only. If those at indices 0, 2 and 3 qualify and 1 is
    // drawn, the player at 2 is taken.
    for (Player* player : _Players())
      if (isCandidate(player) && drawn-- == 0) _index = player->arrayIndex();
    return;
  }
}

bool RandomSelector::_IsValid(Player* player) {
  return player->arrayIndex() == _index;
}

bool PSelector_RandWithoutFullHP::_CanBeDrawn(Player* player, bool asFirstChoice) {
  // First come the living who lack HP; if there are none, any living player will do, but only with
  // _withMinimumOne.
  return !player->isDead && (asFirstChoice ? player->currentHP() != player->maxHP() : _withMinimumOne);
}

bool PSelector_RandWithoutSameStatusPerRound::_CanBeDrawn(Player* player, bool asFirstChoice) {
  if (player->currentHP() <= 0 || (_excludeSelf && player == _character.Get())) return false;
  // The first pass wants players without the status from this very skill and owner; the second
  // takes those who have it already.
  return !asFirstChoice || !player->statuses->HasStatus(_character->characterID(), _skill->skillIndex());
}

bool IsStanding(const Character& character) {
  // Both are asked, so a character at 0 HP doesn't stand even if it isn't marked dead.
  return !character.isDead && character.currentHP() > 0;
}

Player* WeakestPlayer(const GPMainLogic& gp, bool byRate) {
  // The first player is the answer when nobody is alive, so the result alone doesn't prove that
  // someone is.
  Player* weakest = gp.playerTeam->Item(0);
  Long least = INT32_MAX;
  for (Player* player : gp.playerTeam->players()) {
    // The two measures can disagree: 50 of 100 HP is weaker by rate than 40 of 40, but stronger by
    // HP. On a tie the earlier player stays.
    Long hp = byRate ? player->currentHP() / player->maxHP() : player->currentHP();
    if (player->isDead || hp >= least) continue;
    weakest = player;
    least = hp;
  }
  return weakest;
}

}  // namespace GP
