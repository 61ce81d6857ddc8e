/*
 * Turns the animated pose of a player's card into what is seen of it. Clips fill the pose fields,
 * and the late update copies them onto the card, its panel, its echo, the attacking figure and the
 * cut-in mask. Events of the clips arrive as calls on the interface, which starts effects or hands
 * over to PlayerIconAnim. That one plays states on two layers and lets the animator rest once both
 * have reported their end. Init has to run before the first late update, because the player is
 * used there without a check.
 */
#include "battle/presentation/animators/PlayerIconAnim.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerSlot.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/skills/player/PlayerSkills.h"
#include "engine/animation/Animator.h"
#include "render2d/sprites/TexObj.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace GP {

namespace {

using Pose = PlayerIconPose;
using IconInterface = PlayerIconAnimatorInterface;
// These are the layer numbers that DisableAnim compares with, so they have to match the layers of
// the controller.
constexpr int IconLayer = 0, SkillIconLayer = 1;

// Takes an effect in the colour of the player's element. Only x and y of the place are used; depth
// comes from z, so the same spot can lie on different layers.
Ref<GPEffect> PlayEffect(Player& player, GPEffectType type, Vector3 at, float z) {
  Ref<GPEffect> effect = player.gp->effectHandler->Get(type, player.element(), &player);
  effect->myT()->SetPosition({at.xy(), z});
  return effect;
}

Ref<GPEffect> PlayOnCard(Player& player, GPEffectType type, float z = ZLayer2D::playerFaceEffect) {
  return PlayEffect(player, type, player.playerIcon->pos(), z);
}

// Switches the renderers and not the objects, so the parts of the button stay active while they
// are hidden.
void ShowSkillIcon(const PlayerSkillReadyIcon& button, bool isShown) {
  for (const auto& quad : {button.glow, button.mask, button.skillReadyTO}) quad->myR()->SetEnabled(isShown);
}

// Whatever a clip has changed goes back to rest when it is left, also in its middle. So each clip only says
// what is special about it.
class ResetPoseWhenLeft : public engine::StateBehaviour {
 public:
  static const engine::ClassInfo& Class();
  // The interface is looked up on the animator's own object, which is why PlayerIconAnim::Init
  // adds it to that object. Without one, nothing is reset.
  void OnExit(engine::Animator& animator, int /*layer*/) override {
    if (auto icon = animator.Object()->GetComponent<IconInterface>()) icon->ResetPose();
  }
};

DESCRIBE(ResetPoseWhenLeft, engine::StateBehaviour)

}  // namespace

// Clips reach fields and methods by these strings. A member can be renamed freely, but a changed
// string, even the odd dymmyColor, would no longer match the clips that use it.
DESCRIBE(PlayerIconAnimatorInterface, AnimInterfaceParent, {"cutinMaskAlpha", &Pose::cutinMaskAlpha},
         {"iconLightPos", &Pose::iconLightPos}, {"elementIconLightPos", &Pose::elementIconLightPos},
         {"scale", &Pose::scale}, {"pos", &Pose::pos}, {"iconPos", &Pose::iconPos},
         {"faceColor", &Pose::faceColor}, {"borderColor", &Pose::borderColor},
         {"faceFlash", &Pose::faceFlash}, {"borderFlash", &Pose::borderFlash},
         {"greyValue", &Pose::greyValue}, {"currentBorderValue", &Pose::currentBorderValue},
         {"dummyPos", &Pose::dummyPos}, {"dummyScale", &Pose::dummyScale}, {"dymmyColor", &Pose::dymmyColor},
         {"dummyFlash", &Pose::dummyFlash}, {"spineCutinPos", &Pose::spineCutinPos},
         {"spineCutinScale", &Pose::spineCutinScale}, {"spineCutinColor", &Pose::spineCutinColor},
         {"StartAnim", &IconInterface::StartAnim}, {"EndAnim", &IconInterface::EndAnim},
         {"SetDummyActive", &IconInterface::SetDummyActive},
         {"SetDummyInActive", &IconInterface::SetDummyInActive},
         {"PlayPlayerNormalEffect", &IconInterface::PlayPlayerNormalEffect},
         {"PlayPlayerNormalEffectB", &IconInterface::PlayPlayerNormalEffectB},
         {"PlayResurrectEffect", &IconInterface::PlayResurrectEffect},
         {"PlaySkillFightEffect", &IconInterface::PlaySkillFightEffect},
         {"PlayPlayerElementIconEffect", &IconInterface::PlayPlayerElementIconEffect},
         {"PlayPlayerSkillFireEffect", &IconInterface::PlayPlayerSkillFireEffect},
         {"PlayActiveCutin", &IconInterface::PlayActiveCutin},
         {"PlayCutinAtkAnim", &IconInterface::PlayCutinAtkAnim},
         {"PlayNormShootingEffect", &IconInterface::PlayNormShootingEffect},
         {"SetSkillIconActive", &IconInterface::SetSkillIconActive},
         {"SetSkillIconInActive", &IconInterface::SetSkillIconInActive})

void IconInterface::Init(Player* player) {
  _player = player;
  // The panel's place at this moment counts as its rest. The late update adds the offset to this
  // stored place and not to the present one, so offsets don't pile up from frame to frame.
  _barOriPos = player->ui->myT->LocalPosition();
}

void IconInterface::ResetPose() {
  // Assigns only the pose part of the object. The player, the panel's rest place and the last mask
  // value survive, and the new look appears with the next late update.
  static_cast<Pose&>(*this) = {};
  SetDummyInActive();
}

// Sets everything afresh from rest places and pose, so a frame doesn't depend on the one before.
// Only the mask is compared with its last value, so that a card at rest doesn't overwrite the mask
// that another card is fading.
void IconInterface::OnLateUpdate() {
  Player& player = *_player;
  PlayerIcon& icon = *player.playerIcon;
  player.myT->SetLocalScale({scale, 1});

  Vector2 moved = iconPos + pos;
  // At rest the card hangs RestDrop below its original place, and a rise uses up that drop. With a
  // RestDrop of 0.2, a y of 0.05 leaves a drop of 0.15, a y of 0.3 leaves none, and a negative y
  // keeps the full 0.2.
  float drop = PlayerSlot::RestDrop - std::clamp(moved.y, 0.f, PlayerSlot::RestDrop);
  icon.myT->SetLocalPosition(icon.oriLocalPos + Vector3(moved.x, -drop));
  // The pose tints the player's own colour instead of replacing it, so one clip suits cards of
  // different colours.
  icon.SetFaceColor(faceColor * player.oriColor);
  icon.SetBorderColor(borderColor * player.oriColor);
  icon.SetFaceFlash(faceFlash);
  icon.SetBorderFlash(borderFlash);
  icon.SetGeryValue(greyValue);
  icon.SetCurrentBorderValue(currentBorderValue);
  icon.SetIconLightPos(iconLightPos);
  icon.SetElementIconLightPos(elementIconLightPos);

  PlayerUI& panel = *player.ui;
  // The panel follows only the sideways part of pos. iconPos and the rise move the card alone.
  panel.myT->SetLocalPosition(_barOriPos + Vector3(pos.x, 0));
  panel.SetColor(borderColor * player.oriColor);
  panel.SetFlashValue(borderFlash);

  DummyPlayerIcon& dummy = *icon.dummyPlayerIcon;
  dummy.myT->SetLocalPosition(icon.oriDummyLocalPos + dummyPos);
  dummy.myT->SetLocalScale({dummyScale, 1});
  dummy.SetColor(dymmyColor);
  dummy.SetFlash(dummyFlash);

  PlayerSpineMonsterEffect& figure = *player.spineMonsterEffect;
  figure.SetRelativePos(spineCutinPos.x, spineCutinPos.y, spineCutinScale.x, spineCutinScale.y);
  figure.SetColor(spineCutinColor.r, spineCutinColor.g, spineCutinColor.b, spineCutinColor.a);

  // The mask is the whole team's.
  if (std::exchange(_lastCutinAlpha, cutinMaskAlpha) != cutinMaskAlpha)
    player.gp->mainUI->wholeScreenMaskForCutin->SetAlpha(cutinMaskAlpha);
}

void IconInterface::SetDummyActive() {
  _player->playerIcon->dummyPlayerIcon->SetActive(true);
}

void IconInterface::SetDummyInActive() {
  _player->playerIcon->dummyPlayerIcon->SetActive(false);
}

void IconInterface::PlayPlayerNormalEffect() {
  PlayOnCard(*_player, GPEffectType::PlayerNormalEffect);
}

void IconInterface::PlayPlayerNormalEffectB() {
  PlayOnCard(*_player, GPEffectType::PlayerNormalEffectB);
}

void IconInterface::PlayResurrectEffect() {
  PlayOnCard(*_player, GPEffectType::Player_Icon_Alive);
}

// Uses a depth of its own, unlike the other effects on the card.
void IconInterface::PlaySkillFightEffect() {
  PlayOnCard(*_player, GPEffectType::Skill_Fight_Effect, ZLayer2D::currentPlayerEfffect);
}

// Starts at the element icon's position, not at the middle of the card.
void IconInterface::PlayPlayerElementIconEffect() {
  PlayEffect(*_player, GPEffectType::PlayerElementIconEffect,
             _player->playerIcon->elementIconTO->myT()->Position(), ZLayer2D::playerFaceEffect);
}

// Passed on because PlayerIconAnim keeps the reference by which the flames are put out later.
void IconInterface::PlayPlayerSkillFireEffect() {
  _player->playerIconAnim->PlayPlayerSkillFireEffect();
}

// The cut-in bears the name of the first active skill, so the player needs at least one when a
// clip raises this event.
void IconInterface::PlayActiveCutin() {
  ActiveSkillCutInHandler::GetInstance()->Play(_player->index(), _player->activeSkills->Item(0)->name());
}

void IconInterface::PlayCutinAtkAnim() {
  _player->spineMonsterEffect->PlayAtkAnim();
}

void IconInterface::PlayNormShootingEffect() {
  _player->playerIconAnim->endNormShootCallOnceEvent.InvokeOnce();
}

void IconInterface::SetSkillIconActive() {
  ShowSkillIcon(*_player->ui->skillReadyIcon, true);
}

void IconInterface::SetSkillIconInActive() {
  ShowSkillIcon(*_player->ui->skillReadyIcon, false);
}

// Layer 0 is the card; every other index counts as the skill button.
void IconInterface::DisableAnim(int layerIndex) {
  if (layerIndex == IconLayer)
    _player->playerIconAnim->DisableLayer1();
  else
    _player->playerIconAnim->DisableLayer2();
}

void PlayerIconAnim::Init(Player* player, Ref<engine::SceneObject> parentT) {
  _player = player;
  _Build("PlayerIconAnim " + std::to_string(player->index()), "playerIconAnimController", parentT);
  // Needs the object that _Build has made, so the order of these steps matters.
  animatorInterface = _animGO->AddComponent<IconInterface>();
  animatorInterface->Init(player);
}

void PlayerIconAnim::_PlayOnIcon(std::string_view state) {
  // Cleared before the state starts. If the skill button's clip ends meanwhile, DisableLayer2 sees
  // that the card is still busy and leaves the animator running.
  _isLayer1Disabled = false;
  _Play(state, IconLayer);
}

void PlayerIconAnim::_PlayOnSkillIcon(std::string_view state) {
  _isLayer2Disabled = false;
  _Play(state, SkillIconLayer);
}

// Notes that the card has finished, and rests only if the button has too. If the card ends first,
// DisableLayer2 brings the rest later.
void PlayerIconAnim::DisableLayer1() {
  _isLayer1Disabled = true;
  if (_isLayer2Disabled) _Rest();
}

void PlayerIconAnim::DisableLayer2() {
  _isLayer2Disabled = true;
  if (_isLayer1Disabled) _Rest();
}

// While flames are held, another call does nothing, so a repeated event doesn't stack them.
void PlayerIconAnim::PlayPlayerSkillFireEffect() {
  if (!_playerSkillFireEffect) _playerSkillFireEffect = PlayOnCard(*_player, GPEffectType::Player_Skill_Fire);
}

void PlayerIconAnim::UnPlayPlayerSkillFireEffect() {
  // The reference is emptied as the flames go out, so the next call can light new ones. Without
  // flames nothing happens.
  if (Ref<GPEffect> fire = std::exchange(_playerSkillFireEffect, {})) fire->DeActivate();
}

}  // namespace GP
