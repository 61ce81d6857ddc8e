/*
 * Shows one texture twice, the second a little later, each shrinking from three times its size as
 * it moves into place, then fading. Init builds both quads with their curves and hides them, so it
 * has to run before Display.
 */
#include "battle/presentation/spare/FeverEffect.h"

#include "app/sound/SoundManager.h"
#include "battle/presentation/ZLayer.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

void FeverEffect::Init() {
  Ani::KeyFrames scale{{0, 3}, {0.2f, 1}};
  Ani::KeyFrames x{{0, -198.5f}, {0.2f, -200}, {0.25f, -199.97f}, {0.3f, -200}};
  Ani::KeyFrames y{{0, 0.5f}, {0.2f, 0}, {0.25f, 0.03f}, {0.3f, 0}};
  Ani::KeyFrames alpha{{0, 0}, {0.2f, 1}, {0.8f, 1}, {1.1f, 0}};
  for (float z = ZLayer2D::enterFeverCutin; Word & word : _words) {
    word.quad = TexObj::Create(Tex::main::feverEnter, 2.0090494f);
    word.quad->myT()->SetParent(GPObjs::myT());
    // z is copied before the loop lowers it, so word 0 stays at the layer's depth and word 1 at
    // 0.1 less. The values in v follow the order of the curves below: scale, x, y, alpha.
    auto show = [quad = word.quad, z](const std::vector<float>& v) {
      quad->myT()->SetLocalScale({v[0], v[0], 1});
      quad->myT()->SetPosition({v[1], v[2], z});
      quad->SetAlpha(v[3]);
    };
    word.anim->Init({word.quad.GetIdentity(), show}, {scale, x, y, alpha});
    z -= 0.1f;
  }
  // Only word 0 has an end action, and it hides both quads.
  _words[0].anim->CreateEnd({this, &FeverEffect::_Hide});
  _Hide();
}

void FeverEffect::Display() {
  _Play(0);
  UpdateControl::CallFuncAfter({GetIdentity(), [this] { _Play(1); }}, 0.05);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2004, true, 0.21f);
}

void FeverEffect::_Play(size_t word) {
  _words[word].anim->Play();
  _words[word].quad->Enable();
}

void FeverEffect::_Hide() {
  for (const Word& word : _words)
    if (word.quad) word.quad->Disable();
}

void FeverEffect::Destroy() {
  for (const Word& word : _words) word.anim->End();
}

}  // namespace GP
