/*
 * Lays two pressable quads over the full fever gauge and its caption and switches their touch
 * areas on and off together. Init builds them and the heartbeat tween, and has to run before the
 * other methods. While the icon is shown, ActiveFeverCanPress also starts or stops the heartbeat.
 */
#include "battle/hud/fever/FeverReadyIcon.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Collider.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

using engine::Tween;

namespace GP {

void FeverReadyIcon::Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT) {
  _gp = gp;
  feverReadyTO = GpUiHandler::uiBuilderBattle().CreateTex(Tex::main::FEVER_GAGE_MAX, -54.4f);
  feverReadyTxtTO = GpUiHandler::uiBuilderBattle().CreateTex(Tex::main::FEVER_MAX_TXT, -54.5f);
  _Build({feverReadyTO, feverReadyTxtTO}, parentT);
  _heartBeat = Tween::Scale(feverReadyTO->myT(), {1.05f, 1.05f, 1}, 0.5)
                   ->SetEase(engine::Ease::InOutSine)
                   ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth)
                   ->Keep();
  for (const auto& quad : {feverReadyTO, feverReadyTxtTO}) quad->AddButton();
  // Comes last, since it needs the colliders of the buttons and the tweens of the icon.
  ActiveFeverCanPress(false);
}

// The opposite tween is paused first, so that the two don't work against each other on the same
// quads.
void FeverReadyIcon::ActiveFeverCanPress(bool canPress) {
  for (const auto& quad : {feverReadyTO, feverReadyTxtTO})
    quad->myT()->GetComponent<engine::Collider>()->SetEnabled(canPress);
  (canPress ? _darkenTween : _brightenTween)->Pause();
  (canPress ? _brightenTween : _darkenTween)->Restart();
  if (_isShown) canPress ? StartHeartBeat() : StopHeartBeat();
}

void FeverReadyIcon::ShowCanUseFever(bool isRestore) {
  _Show(isRestore || !_gp->IsCharacterLocalPlayer(_gp->playerTeam->currentPlayer.Get()));
}

void FeverReadyIcon::UseFever() {
  _unshowTween->Restart();
}

void FeverReadyIcon::StartHeartBeat() {
  _heartBeat->Play();
}

void FeverReadyIcon::StopHeartBeat() {
  // Rewinding, unlike pausing, returns the quad to its starting size.
  _heartBeat->Rewind();
}

}  // namespace GP
