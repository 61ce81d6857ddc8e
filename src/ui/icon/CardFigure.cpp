/*
 * Borrows a skeleton figure from `SpineMonsterManager`, puts it on a screen, animates it and
 * returns it in its plain state. `Show` orders the figure through `_Borrow`, and `_Place` sets it
 * up when it arrives, which may be later. `_request` stands for the order under way and `_object`
 * for the figure in hand. Whatever is changed on a figure here must be undone in `GiveBack`, since
 * the manager lends it again.
 */
#include "ui/icon/CardFigure.h"

#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "data/cards/Gallery.h"
#include "engine/animation/SkeletonAnimation.h"
#include "render2d/shading/ShaderLib.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::SceneObject;
using engine::SkeletonAnimation;

namespace {

constexpr const char* Rest = "idle";
constexpr float MixSeconds = 0.2f;

void Stop(const Ref<engine::Tween>& tween) {
  if (tween) tween->Kill();
}

}  // namespace

void CardFigure::Prepare(const Card& card, engine::Action<> onComplete) {
  SpineMonsterManager::GetInstance()->LoadMonsterWithCard(card, std::move(onComplete));
}

void CardFigure::Show(const Card& card, Look look) {
  _Borrow(card.imageId(), std::move(look), dynamic_cast<const GalleryTutor*>(&card) && !card.isOwned());
}

void CardFigure::_Borrow(int32_t imageId, Look look, bool isGrey) {
  // This also clears `_aside`, so only a `StepAside` made after `Show` affects the new figure.
  GiveBack();
  _isGrey = isGrey;
  // The callback belongs to this object. `GiveBack` destroys it, so that a figure ordered earlier
  // doesn't land here.
  _request = std::make_unique<Request>();
  auto arrive = [this, imageId, look = std::move(look)](const Ref<SceneObject>& figure) {
    _object = figure;
    // `_object` is already set at this point, so that `GiveBack` can return a figure whose parent
    // has gone meanwhile.
    if (!_object || !look.parent) return GiveBack();
    _Place(imageId, look);
    look.onArrived();
  };
  SpineMonsterManager::GetInstance()->AcquireMonsterWithMonsterImageId(imageId, {_request.get(), arrive});
}

void CardFigure::_Place(int32_t imageId, const Look& look) {
  SpineMonsterPosition::Load();
  auto placement = SpineMonsterPosition::GetOffset(imageId);
  float scale = look.scale.value_or(placement->GetCardScale().x);
  _object->SetParent(look.parent, SceneObject::Keep::Local);
  _home = look.place.value_or(placement->GetCardOffset()) + look.shift;
  _object->SetLocalPosition(_home + _aside);
  _object->SetLocalScale({scale, scale, 1});
  _object->SetLayerOfTree(look.layer);
  _object->SetActive(true);

  auto renderer = _object->GetComponent<engine::Renderer>();
  if (renderer) renderer->sortingOrder = look.sortingOrder;
  auto rest = _object->GetComponent<SkeletonAnimation>()->Set(0, Rest, !_isGrey);
  if (_isGrey && renderer) {
    // The animation was set without looping; from its end it has nowhere to go, so the grey figure
    // stands still.
    rest->time = rest->Length();
    renderer->OwnMaterial()->SetShader(*ShaderLib::monsterGreyScaleShader);
    renderer->OwnMaterial()->SetFloat("_Grey", 1);
  }
  if (look.fade > 0) _Fade(0, 1, look.fade);
}

void CardFigure::GiveBack() {
  _request.reset();
  _aside = {};
  // The tweens stop before the figure is reset, or they would go on changing one that is back with
  // the manager.
  Stop(_fading);
  Stop(_moving);
  Ref<SceneObject> figure = std::exchange(_object, {});
  auto manager = SpineMonsterManager::GetExisting();
  if (!figure || !manager) return;
  auto skeleton = figure->GetComponent<SkeletonAnimation>();
  skeleton->color.a = 1;
  skeleton->Set(0, Rest, true);
  if (auto renderer = figure->GetComponent<engine::Renderer>()) renderer->queue.reset();
  SpineLoader::Helper::ApplyShader(figure);
  manager->ReleaseMonster(figure);
}

void CardFigure::Play(std::string_view animation) {
  if (!_object) return;
  auto skeleton = _object->GetComponent<SkeletonAnimation>();
  skeleton->Set(0, animation, false)->mix = MixSeconds;
  skeleton->Add(0, Rest, true);
}

void CardFigure::_Fade(float from, float to, float seconds) {
  if (!_object) return;
  Stop(_fading);
  _object->GetComponent<SkeletonAnimation>()->color.a = from;
  _fading = CV::TransitionShortcutExtensions::FadeSpine(_object, from, to, seconds);
}

void CardFigure::StepAside(engine::Vector3 way, float seconds, engine::Ease ease) {
  _aside = way;
  if (!_object) return;
  Stop(_moving);
  // The target counts from `_home`, not from where the figure is now, so repeated calls don't add
  // up: from 100, a way of 30 asked for twice still ends at 130.
  _moving = engine::Tween::Move(_object, _home + _aside, seconds)->SetEase(ease);
}

void CardFigure::KeepInFrontOf(const engine::Widget& widget) {
  if (_object) _object->GetComponent<engine::Renderer>()->queue = widget.QueueNumber();
}
