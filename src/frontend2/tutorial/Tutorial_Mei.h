/*
 * Declares the tutorial's guide, whose picture, text, balloon and tap action the caller can change
 * one by one. She sets herself up in OnStarted, and what she made there is removed in OnDestroyed.
 */
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

// The values index Mei_Image, so a new pose goes at the end, with its image at the same place in
// that list.
enum class TutorialMeiType : int32_t { Normal, HandUp, Question, Left, Teach };

// The guide on a canvas of her own, with her balloon. While she is there, the screens take no touches.
class Tutorial_Mei : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr float FADE_TIME = 0.2f;

  void SetText(std::string text) { TipsText->SetText(std::move(text)); }
  // Adds to the actions already there; earlier ones still run on a tap.
  void ClickEvent(engine::Action<> action) { BackButton->onClick.Add(std::move(action)); }
  void MeiChange(TutorialMeiType type);
  void MeiPopUp() { _Pop(Mei_Base, true); }
  void MeiPopOut() { _Pop(Mei_Base, false); }
  void TextBalloonPopUp() { _Pop(TextBalloon, true); }
  void TextBalloonPopOut() { _Pop(TextBalloon, false); }
  void SetMaskImage(engine::AtlasSprite sprite) { BackImage->SetSprite(std::move(sprite)); }

  void OnStarted() override;
  // The mask from OnStarted is a separate reference, so it is destroyed here by name.
  void OnDestroyed() override { engine::Destroy(WIDA_MASK); }

  engine::Ref<engine::CanvasText> TipsText;

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  // Static, since it works on the object it is given alone; the tween's callback therefore holds
  // that object and not the guide.
  static void _Pop(Thing group, bool up);

  engine::Ref<engine::CanvasButton> BackButton;
  engine::Ref<engine::CanvasImage> BackImage;
  Thing Mei_Base, TextBalloon, WIDA_MASK;
  std::vector<Thing> Mei_Image;  // by `TutorialMeiType`
};
