/*
 * Plays a sound effect when the button or toggle on the same object is used. OnStarted adds the
 * handlers, which read the sound ids at each use, so ids set later still count.
 */
#include "frontend2/parts/ButtonSound.h"

#include "app/sound/SoundManager.h"
#include "engine/canvas/CanvasToggle.h"

DESCRIBE(ButtonSound, engine::Component, {"sound", &ButtonSound::seID})
DESCRIBE(ToggleSound, engine::Component, {"on", &ToggleSound::seTrueID}, {"off", &ToggleSound::seFalseID})

void ButtonSound::OnStarted() {
  Object()->GetComponent<engine::CanvasButton>()->onClick.Add(
      {this, [this] { SoundManager::GetInstance()->PlaySoundEffect(seID); }});
}

void ToggleSound::OnStarted() {
  Object()->GetComponent<engine::CanvasToggle>()->onChange.Add(
      {this, [this](bool on) { SoundManager::GetInstance()->PlaySoundEffect(on ? seTrueID : seFalseID); }});
}
