/*
 * Shows a title, its echo and a multiplier from quads that Init makes once and keeps hidden.
 * Display starts the title and, 0.05 later, _DisplayEcho starts the other two and schedules the
 * sound. The end of the multiplier's animation hides all three quads, so the next Display can use
 * them again.
 */
#include "battle/presentation/texts/ClearAllBubbleEffect.h"

#include "app/sound/SoundManager.h"
#include "battle/presentation/ZLayer.h"
#include "foundation/events/Ani.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

using engine::Ref;
using engine::Vector3;

namespace GP {

namespace {

constexpr Vector3 Middle{-200, 0, ZLayer2D::clearAllCutin};
constexpr Vector3 MultiplierPlace{-199.108f, -0.512f, ZLayer2D::clearAllCutin};
constexpr float TitleWidth = 2.0090494f, MultiplierWidth = 0.7930458f;

Ref<TexObj> MakeHidden(int texID, float width, Vector3 place) {
  Ref<TexObj> quad = TexObj::Create(texID, width);
  quad->myT()->SetParent(GPObjs::myT());
  quad->myT()->SetPosition(place);
  quad->Disable();
  return quad;
}

// It drops into the middle, bounces once, and fades.
std::shared_ptr<CurveAniMulti> MakeDrop(const Ref<TexObj>& title) {
  // `from` is the distance at the start. For x that gives -198.5 at 0, -200 at 0.2, a rebound to
  // -199.97 at 0.25 and rest at -200 from 0.3.
  auto way = [](float end, float from) -> Ani::KeyFrames {
    return {{0, end + from}, {0.2f, end}, {0.25f, end + 0.03f}, {0.3f, end}};
  };
  auto show = [title](const std::vector<float>& v) {
    title->myT()->SetLocalScale({v[0], v[0], 1});
    // The depth is read back from the quad, so title and echo can share this code and still lie
    // 0.1 apart.
    title->myT()->SetPosition({v[1], v[2], title->myT()->Position().z});
    title->SetAlpha(v[3]);
  };
  Ani::KeyFrames scale{{0, 3}, {0.2f, 1}}, alpha{{0, 0}, {0.2f, 1}, {0.8f, 1}, {1.1f, 0}};
  auto anim = std::make_shared<CurveAniMulti>();
  anim->Init({title, show}, {scale, way(Middle.x, 1.5f), way(Middle.y, 0.5f), alpha});
  return anim;
}

// It comes in from the right, stays, and goes on to the left.
std::shared_ptr<CurveAniV2> MakeSlide(const Ref<TexObj>& multiplier) {
  auto show = [multiplier](engine::Vector2 v) {
    multiplier->myT()->SetPosition({v.x, MultiplierPlace.y, MultiplierPlace.z});
    multiplier->SetAlpha(v.y);
  };
  // The resting place is halfway: 0.492 from the start at -198.616 and 0.492 from the end at
  // -199.6. Until 0.3 the quad waits at the start, nearly unseen, as its alpha has only reached
  // 0.1.
  Ani::KeyFrames x{{0, -198.616f},
                   {0.3f, -198.616f},
                   {0.5f, MultiplierPlace.x},
                   {0.9f, MultiplierPlace.x},
                   {1.1f, -199.6f}};
  Ani::KeyFrames alpha{{0, 0}, {0.3f, 0.1f}, {0.4f, 1}, {1, 1}, {1.1f, 0.1f}};
  auto anim = std::make_shared<CurveAniV2>();
  anim->Init({multiplier, show}, x, alpha);
  return anim;
}

}  // namespace

void ClearAllBubbleEffect::Init() {
  _dmgMultiplierTO = MakeHidden(Tex::main::allClearDmgMultiplier, MultiplierWidth, MultiplierPlace);
  _textTO = MakeHidden(Tex::main::clearAllBubbles, TitleWidth, Middle);
  _textTO2 = MakeHidden(Tex::main::clearAllBubbles, TitleWidth, Middle - Vector3(0, 0, 0.1f));
  _anim = MakeDrop(_textTO);
  _anim2 = MakeDrop(_textTO2);
  _dmgMultiplierAnim = MakeSlide(_dmgMultiplierTO);
  // The title runs from 0 to 1.1, the echo and the multiplier from 0.05 to 1.15, so the
  // multiplier's end is late enough to hide them all. Its own alpha stops at 0.1, so without this
  // action it would stay faintly visible.
  _dmgMultiplierAnim->CreateEnd({this, &ClearAllBubbleEffect::_EndAnim});
}

void ClearAllBubbleEffect::Display() {
  _dmgMultiplierAnim->End();  // that of an earlier banner would hide this one
  _textTO->Enable();
  _anim->Play();
  UpdateControl::CallFuncAfter({this, &ClearAllBubbleEffect::_DisplayEcho}, 0.05);
}

void ClearAllBubbleEffect::_DisplayEcho() {
  _dmgMultiplierAnim->Play();
  _dmgMultiplierTO->Enable();
  _anim2->Play();
  _textTO2->Enable();
  // Together with the 0.05 before the echo this is 0.21 after Display, just after the title lands
  // at 0.2.
  UpdateControl::CallFuncAfter({this, [] { SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2004); }},
                               0.16);
}

void ClearAllBubbleEffect::Destroy() {
  _anim->End();
  _anim2->End();
  _dmgMultiplierAnim->End();
}

void ClearAllBubbleEffect::_EndAnim() {
  for (const auto& quad : {_textTO, _textTO2, _dmgMultiplierTO})
    if (quad) quad->Disable();
}

}  // namespace GP
