#pragma once

#include <memory>
#include <optional>

#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"
#include "foundation/numbers/SymbolicConstant.h"

class Card;
namespace engine {
class Widget;
}

// A character's moving figure on a screen. It is borrowed from `SpineMonsterManager`, and goes back as it
// came. One that arrives after it was given back, or after its screen has gone, stays with the manager.
class CardFigure {
 public:
  static constexpr float FadeSeconds = 0.2f;

  // Unless they are given, the place of its feet and its scale are those of a card's page. At a scale of
  // 0.25, it is as large as its drawing.
  struct Look {
    engine::Ref<engine::SceneObject> parent;
    int sortingOrder = 1;
    std::optional<engine::Vector3> place = {};
    engine::Vector3 shift = {};  // from that place
    std::optional<float> scale = {};
    float fade = FadeSeconds;  // 0: it is there at once
    int layer = SymbolicConstant::UI2DLayer;
    engine::Action<> onArrived = {};
  };

  CardFigure() = default;
  CardFigure(const CardFigure&) = delete;
  ~CardFigure() { GiveBack(); }

  // Has the figure loaded, so that `Show` needn't wait for it.
  static void Prepare(const Card& card, engine::Action<> onComplete);

  // In place of the one before. A card of a gallery that the player doesn't own stands grey and still.
  void Show(const Card& card, Look look);
  void Show(int32_t imageId, Look look) { _Borrow(imageId, std::move(look), false); }
  void GiveBack();

  // None until it has arrived; the operations below do nothing then.
  const engine::Ref<engine::SceneObject>& Object() const { return _object; }
  bool IsGrey() const { return _isGrey; }

  void Play(std::string_view animation);  // once, and then it rests again
  void PlayAttack() { Play("attack"); }
  void FadeOut() { _Fade(1, 0, FadeSeconds); }
  // From the place that its look gives it. One that arrives later comes to the new place.
  void StepAside(engine::Vector3 way, float seconds, engine::Ease ease = engine::Ease::OutQuad);
  void StepBack(float seconds, engine::Ease ease = engine::Ease::OutQuad) { StepAside({}, seconds, ease); }
  // For a figure whose sorting order is that of its screen, in each late update: it lies right before the
  // widget.
  void KeepInFrontOf(const engine::Widget& widget);

 private:
  struct Request : engine::Owner {};

  void _Borrow(int32_t imageId, Look look, bool isGrey);
  void _Place(int32_t imageId, const Look& look);
  void _Fade(float from, float to, float seconds);

  std::unique_ptr<Request> _request;
  engine::Ref<engine::SceneObject> _object;
  engine::Vector3 _home, _aside;
  engine::Ref<engine::Tween> _fading, _moving;
  bool _isGrey = false;
};
