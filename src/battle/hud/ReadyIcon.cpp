/*
 * Builds a picture with two copies of itself and plays its appearance, dimming and disappearance.
 * `_Build` has to come first, as it makes the copies and the tweens that are kept and replayed
 * later. `_Show` resets the copies and restarts the pop, while the unshow tween ends by hiding the
 * quads and restoring their alpha and scale, ready for the next `_Show`.
 */
#include "battle/hud/ReadyIcon.h"

#include "app/sound/SoundManager.h"
#include "engine/animation/Tween.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/TexObj.h"

using engine::Ease;
using engine::Ref;
using engine::Sequence;
using engine::Tween;
using engine::Vector3;

namespace GP {

namespace {

// Evenly, and the same each time that it is played.
engine::NewTween Fade(const Ref<TexObj>& quad, double from, double to, double seconds) {
  return Tween::Between(from, to, seconds, {quad, &TexObj::SetAlpha})->SetEase(Ease::Linear);
}

engine::NewTween Resize(const Ref<TexObj>& quad, float from, float to, double seconds) {
  return Tween::Between(Vector3(from, from, 1), Vector3(to, to, 1), seconds,
                        {quad->myT(), &engine::SceneObject::SetLocalScale})
      ->SetEase(Ease::InQuad);
}

}  // namespace

void ReadyIcon::_Build(std::vector<Ref<TexObj>> quads, Ref<engine::SceneObject> parentT) {
  _quads = std::move(quads);
  // There must be at least one quad, or there is no front to take.
  const Ref<TexObj>& picture = _quads.front();
  // The other quads hang below the picture, so scaling the picture alone scales them all.
  for (const auto& quad : _quads) quad->myT()->SetParent(quad == picture ? parentT : picture->myT());
  _SetQuadsShown(false);

  auto copy = [&](const TexObj::ShaderPtr& shader, float inFront) {
    Ref<TexObj> quad = TexObj::Create(picture->texID(), picture->width(), shader);
    quad->myT()->SetParent(parentT);
    quad->myT()->SetPosition(picture->myT()->Position() - Vector3(0, 0, inFront));
    quad->myR()->SetEnabled(false);
    return quad;
  };
  // The mask, at 0.5, lies between the picture and the glow, at 1.
  glow = copy(*ShaderLib::additiveShader, 1);
  mask = copy(picture->shader, 0.5f);

  auto shade = [&](double from, double to) {
    auto show = [this](double level) {
      auto grey = static_cast<int>(level);
      _SetGrey({grey, grey, grey});
    };
    return Tween::Between(from, to, 0.3, {picture, show})->SetEase(Ease::Linear)->Keep();
  };
  _brightenTween = shade(155, 255);
  _darkenTween = shade(255, Dim.r);
  _BuildShowTween();
  _BuildUnshowTween();
}

void ReadyIcon::_BuildShowTween() {
  Ref<Sequence> pop = Sequence::Make(glow);
  // Each copy fades in until 0.1 s, shrinks to the picture's size until 0.3 s and is gone at 0.6
  // s.
  for (auto [copy, size] : {std::pair(glow, 2.f), {mask, 1.5f}})
    pop->Insert(0, Fade(copy, 0, 1, 0.1))
        ->Insert(0.1, Resize(copy, size, 1, 0.2))
        ->Insert(0.1, Fade(copy, 1, 0, 0.5));
  _showTween = pop->Keep()->OnComplete({this, [this] {
                                          glow->myR()->SetEnabled(false);
                                          mask->myR()->SetEnabled(false);
                                        }});
}

void ReadyIcon::_BuildUnshowTween() {
  Ref<Sequence> swell = Sequence::Make(_quads.front());
  swell->Insert(0, Resize(_quads.front(), 1, 2, 0.3));
  // Unlike the scale, alpha is faded on each quad separately.
  for (const auto& quad : _quads) swell->Insert(0, Fade(quad, 1, 0, 0.3));
  _unshowTween = swell->Keep()->OnComplete({this, [this] {
                                              _Hide();
                                              for (const auto& quad : _quads) quad->SetAlpha(1);
                                              _quads.front()->myT()->SetLocalScale({1, 1, 1});
                                            }});
}

void ReadyIcon::_Show(bool isDim) {
  // A second call while the icon is shown changes nothing, not even its dimness.
  if (std::exchange(_isShown, true)) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2014);
  _showTween->Restart();
  // The shrinking starts only at 0.1 s, so the copies need their full size now; otherwise they
  // would fade in at size 1, where the last pop left them.
  for (auto [copy, size] : {std::pair(glow, 2.f), {mask, 1.5f}}) {
    copy->myT()->SetLocalScale({size, size, 1});
    copy->SetAlpha(0);
    copy->myR()->SetEnabled(true);
  }
  _SetQuadsShown(true);
  // The qualified call passes over an override in a derived class, which the brighten and darken
  // tweens do reach.
  ReadyIcon::_SetGrey(isDim ? Dim : engine::Color32());
}

void ReadyIcon::_Hide() {
  _isShown = false;
  _SetQuadsShown(false);
}

void ReadyIcon::_SetGrey(engine::Color32 color) {
  // Alpha stays as it is, since the fades own it.
  for (const auto& quad : _quads) quad->SetColor32({color.r, color.g, color.b, quad->color32().a});
}

void ReadyIcon::_SetQuadsShown(bool isShown) {
  for (const auto& quad : _quads) quad->myR()->SetEnabled(isShown);
}

}  // namespace GP
