#pragma once

#include "app/view/BaseView.h"
#include "engine/objects/Global.h"

class HelperView;
namespace engine {
class Button;
class SpriteWidget;
class Tween;
}  // namespace engine

// The spotlight of the tutorial: it tints the whole screen but for a hole with a soft edge.
class TutorialBlackHole : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Setup(engine::Vector2 pos, engine::Vector2 size, engine::Vector2 fade);  // from the lower left corner
  void SetColor(engine::Color c);

 private:
  void _Set(std::string_view property, engine::Color value);
};

// The tools with which the tutorial points: spotlight, dimming, copies of controls, arrows, and the guide
// with her messages (TutorialMessages.cpp). The base of the overlays, and of the item grids, which point into
// themselves. Places count from the middle of the screen.
class TutorialBaseView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr float animationDuration = 0.5f;

  // Above 0, the screen takes touches although no overlay is up: until the next one has entered.
  static inline engine::Global<int32_t> skip_touche_conttolle;

  void OnLoad() override;
  void OnEnterDidFinish() override { *skip_touche_conttolle = 0; }

  // A spotlight in place of the one before. With `block`, touches outside its hole do nothing.
  Thing AddMask(engine::Vector2 pos, engine::Vector2 size, bool block);
  void AddMaskCollider(engine::Vector2 pos, engine::Vector2 size);
  engine::Routine FadeMaskIn(float alpha, float duration);
  engine::Routine FadeMaskOut(float alpha, float duration, bool autoDestroy);

  // Dims the screen behind the overlay's own widgets.
  engine::Routine BringColorLayerTop();
  engine::Routine HideColorLayer();

  Thing AddBlocker();                   // its taps go to `OnClickScreen`
  Thing AddButton(engine::Rect place);  // unseen; it reports to `OnClickButton`
  void AddHeaderBottomBlocker();
  void CopyAllColliderFromGameObject(Thing target, Thing parent);

  // A button over the target that can't be seen. A press reaches the target's other listeners, and its own
  // list too unless `rewriteEvent`: then `OnClickButton` of this view gets the copy.
  engine::Ref<engine::Button> CopyButtonCollider(engine::Ref<engine::Button> target, Thing parent,
                                                 bool rewriteEvent);
  // A likeness over the target, whose buttons report to `OnClickButton` of this view alone.
  Thing CopyGameObject(Thing target, Thing parent);
  engine::Rect PlaceOf(Thing control) const;  // where it takes touches, or else where it is seen
  engine::Rect LookOf(Thing part) const;      // where it is seen

  // Arrows point to the upper left, and bob. Their tip lies at `ArrowTip` of their object.
  static constexpr engine::Vector2 ArrowTip{-30, 30};
  Thing AddArrow(bool dirUp, Thing parent, engine::Vector3 pos);
  Thing AddArrow(Thing control);
  Thing AddDragArrow(engine::Vector2 from, engine::Vector3 endPos);  // slides that way, again and again

  // The guide says a text, a line for each tap; a "/" breaks the row. "#IN,ATLAS,SPRITE" shows a picture and
  // "#OUT" takes it away.
  void AddHelper();
  void PlayMessage(const std::string& messageKey, engine::Action<> callback, bool doTransisionIn,
                   bool doTransisionOut);
  virtual void OnClickScreen();
  bool isMessageEnd();  // ends the message if its last line has passed
  bool IsTalking() const { return _isMessagePlaying; }
  static std::vector<std::string> PagesOf(const std::string& messageKey);

 protected:
  engine::Ref<TutorialBlackHole> _mask;
  Thing _maskcollider;
  engine::Ref<engine::SpriteWidget> _colorLayer;
  engine::Ref<HelperView> _helperView;

 private:
  Thing _MakeArrow(Thing parent, engine::Vector3 pos);
  engine::Routine _FadeMask(float from, float to, float duration);
  engine::Routine _FadeColorLayer(float alpha);
  engine::Routine _UpdateMessage();
  engine::Routine _FadePicture(float from, float to);

  engine::Ref<engine::Tween> _maskFade, _colorFade;
  std::vector<std::string> _messages;
  size_t _messageIndex = 0;
  engine::Action<> _onMessageDone;
  engine::Ref<engine::SpriteWidget> _messageImgSpr;
  bool _isMessagePlaying = false, _isMessageImgFading = false, _doTransisionOut = false;
};
