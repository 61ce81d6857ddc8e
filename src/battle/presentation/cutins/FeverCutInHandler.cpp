/*
 * Runs a timed show as a coroutine: portraits of the leader's living team mates, then the leader's
 * filmed attack before a backdrop, a flash and a last blow. Init builds the lasting objects once
 * but casts the figures and sets up the mask for each battle. Play stops a show that still runs
 * before it starts another, so two never drive the same objects. _Show leaves the filming to
 * FilmedCutIn and ends with DisableCamGO. Init must come before Play, because the coroutine uses
 * the objects unchecked.
 */
#include "battle/presentation/cutins/FeverCutInHandler.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cameras/PlayerIconRenderTexHander.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/scene/Time.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/sprites/CustomTexObj.h"

using engine::SceneObject;

namespace GP {
namespace {

constexpr const char* TeamBackdrop = "GPEffects/Fever/FeverCutInTeamEffect";
constexpr const char* LeaderBackdrop = "GPEffects/Fever/fever_cutin";
constexpr const char* LastAttack = "GPEffects/Fever/oversized_ef";

void PlaySound(SfxId sound) {
  SoundManager::GetInstance()->PlaySoundEffect(sound);
}

}  // namespace

FeverCutInHandler::FeverCutInHandler()
    : _cutIn({.stage = "GPEffects/Fever/FeverCutInEffect",
              .frame = "GPEffects/Fever/FeverCutInMaskEffect",
              .worldHeight = 74,
              .floor = 29.6f,
              .figureScale = 0.001f}) {}

void FeverCutInHandler::Preload() {
  _cutIn.Preload();
  for (const char* path : {TeamBackdrop, LeaderBackdrop, LastAttack})
    CV::ResourceManager::GetInstance()->Preload(path);
}

// Runs once, since the objects outlast the battle; _cutinTeamBgGO is the mark by which Init and
// Destroy tell that it has run.
void FeverCutInHandler::_Build() {
  constexpr float X = SymbolicConstant::gpCamX;
  _cutinTeamBgGO = FilmedCutIn::MakeLasting(TeamBackdrop, {X, 0, -100});
  _cutinBgGO = FilmedCutIn::MakeLasting(LeaderBackdrop, {X, 0, -110});
  _lastAttackPrefab = FilmedCutIn::MakeLasting(LastAttack, {X, 1.5f, ZLayer2D::atkEffect});
  for (const auto& object : {_cutinBgGO, _lastAttackPrefab}) object->SetLocalScale({0.5f, 0.5f, 0.5f});

  using Portraits = PlayerIconRenderTexHander;
  _characterCardWidth = 1.3f * GpUiHandler::uiBuilderBattle().GetInfo("_1P_FACE")->width();
  // The card at position n carries the portrait of team slot n; _PlayTeam relies on this when it
  // picks cards by player index.
  for (int slot = 0; auto& card : _characterCards) {
    card = CustomTexObj::Create(_characterCardWidth, Portraits::GetIconHeight(_characterCardWidth),
                                Portraits::GetMat(), Portraits::GetUV(slot++));
    card->myT()->SetParent(_cutinTeamBgGO, SceneObject::Keep::Local);
  }
}

void FeverCutInHandler::Init(const std::vector<int>& monsterID) {
  if (!_cutinTeamBgGO) _Build();
  wholeScreenMask.Init({255, 255, 255, 230}, ZLayer2D::enterFeverCutin - 1);
  _cutIn.Cast(monsterID);
}

void FeverCutInHandler::Destroy() {
  // The coroutine has to end before the figures go, or it would resume and ask for an actor that
  // is no longer there. The backdrops are only switched off, ready for the next Init.
  engine::Routine::StopAllOf(this);
  if (!_cutinTeamBgGO) return;
  DisableCamGO();
  _lastAttackPrefab->SetActive(false);
  _cutIn.Dismiss();
  wholeScreenMask.Destroy();
}

void FeverCutInHandler::Play(int index) {
  engine::Routine::StopAllOf(this);
  engine::Routine::Start(this, _Show(index));
}

engine::Routine FeverCutInHandler::_Show(int leader) {
  if (_PlayTeam(leader)) co_await engine::Seconds(0.4);
  // Turns a moment of the show into the wait that is left until then, so that late frames don't
  // add up: if the wait for 0.5 ends at 0.52, the one for 0.6 lasts 0.08. The clock starts after
  // the team's part, so the times below hold with or without it.
  auto at = [start = engine::Time::Now()](double time) {
    return engine::Seconds(start + time - engine::Time::Now());
  };
  _cutinBgGO->SetActive(true);
  _cutinBgGO->GetComponent<engine::SkeletonAnimation>()->Set(0, "cutin", false);
  PlaySound(SfxId::battle_rush_spine_cutin);

  co_await at(0.5);
  _cutIn.Start(leader);
  co_await at(0.6);
  _cutIn.Figure(leader)->PlayAttackAni({}, _cutIn.PlacementOf(leader).GetPlayerNormAtkTime());
  co_await at(1.1);
  wholeScreenMask.PlayFlash(0.4f);

  co_await at(4);
  PlaySound(SfxId::battle_rush_final_attack);
  // DisableCamGO leaves this effect on, so it may still be on from an earlier show; switching it
  // off first makes it begin anew.
  _lastAttackPrefab->SetActive(false);
  _lastAttackPrefab->SetActive(true);
  // The film started at 0.5 and runs for Length, which is 4, so everything is switched off at 4.5,
  // half a second after the last blow began.
  co_await at(0.5 + FilmedCutIn::Length);
  DisableCamGO();
}

// Gathers the cards of the living players other than the leader. With no running battle the list
// stays empty and the result is false.
bool FeverCutInHandler::_PlayTeam(int leader) {
  std::vector<engine::Ref<CustomTexObj>> shown;
  if (GPMainLogic* gp = GPEnterLogic::RunningBattle())
    for (const Player* player : gp->playerTeam->players())
      if (player->index() != leader && !player->isDead)
        shown.push_back(_characterCards.at(static_cast<size_t>(player->index())));
  // Leaves before any object is touched, and _Show then goes straight to the leader without the
  // wait of 0.4 seconds.
  if (shown.size() < 2) return false;

  // An earlier show may have used other cards, for example that of a player who has died since.
  for (const auto& card : _characterCards) card->Disable();
  // Centres the row on the backdrop: three cards of width w stand at -w, 0 and w, two at -w/2 and
  // w/2.
  float x = -_characterCardWidth * static_cast<float>(shown.size() - 1) / 2;
  // The holders' names count from 1 and are filled without gaps, so a card's holder depends on its
  // place in the row and not on its team slot.
  for (int place = 1; const auto& card : shown) {
    auto holder = _cutinTeamBgGO->Find("CharacterParent" + std::to_string(place++) + "/Parent");
    holder->SetLocalPosition({x, 0, -1});
    x += _characterCardWidth;
    card->myT()->SetParent(holder, SceneObject::Keep::Local);
    card->Enable();
    card->FadeIn(0);
    card->FadeOut(0.3f, 1.7f);
  }
  FilmedCutIn::Replay(_cutinTeamBgGO, "FeverCutInTeam");
  PlaySound(SfxId::battle_rush_team_cutin);
  return true;
}

void FeverCutInHandler::DisableCamGO() {
  _cutIn.Stop();
  _cutinBgGO->SetActive(false);
  _cutinTeamBgGO->SetActive(false);
}

}  // namespace GP
