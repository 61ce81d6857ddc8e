#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "app/sound/SoundIds.h"
#include "engine/animation/Tween.h"
#include "engine/drawing/Atlas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/numbers/SymbolicConstant.h"

namespace CV {

// Short ways to dress widgets.
struct ShortcutExtensions {
  static constexpr int GAME_WIDTH = 640;
  static constexpr int LAYER2D = SymbolicConstant::UI2DLayer;
  static constexpr engine::Color BLUE_OUTLINE = engine::Color::FromBytes(0x24, 0x4c, 0x7b);
  static constexpr engine::Color RED_OUTLINE = engine::Color::FromBytes(0x83, 0x22, 0x11);
  static constexpr engine::Color BLUE_TEXT = engine::Color::FromBytes(0x3A, 0x64, 0xB2);

  static std::string ToThousandsSeparators(int64_t x);
  // "RRGGBB" or "RRGGBBAA"; opaque black for texts of another length.
  static engine::Color ToColor(std::string_view hex);

  static void SetDefaultColor(engine::Ref<engine::Button> button);
  static void SetGradient(engine::Ref<engine::Label> label, engine::Color top, engine::Color bottom);
  static void AddOutline(engine::Ref<engine::Label> label, engine::Color effectColor = {0, 0, 0});
  static void SetLocalizedText(engine::Ref<engine::Label> label, const std::string& key);

  static void SetDialogAtlas(engine::Ref<engine::SpriteWidget> sprite, std::shared_ptr<engine::Atlas> atlas,
                             const std::string& spriteName, bool isSlice = true);
  static void SetDialogAtlas(engine::Ref<engine::Button> button, std::shared_ptr<engine::Atlas> atlas,
                             const std::string& normalSprName, const std::string& pressedSprName = "",
                             bool isSlice = true);
  static void SetAllChildAtlas(engine::Ref<engine::SceneObject> root, std::shared_ptr<engine::Atlas> atlas);
  static engine::Ref<engine::SpriteWidget> CreateSprite(engine::Ref<engine::SceneObject> parent,
                                                        std::shared_ptr<engine::Atlas> atlas,
                                                        const std::string& spriteName, engine::Vector3 pos);
  // The same sprites, drawn with another shader.
  static std::shared_ptr<engine::Atlas> CloneAtlas(const std::shared_ptr<engine::Atlas>& atlas,
                                                   const std::string& shaderPath);

  // A button has one click sound: a second call replaces it. It stands among the touch events of the button's
  // object, so the button's own list still shows whether a screen has wired it.
  static void SetOnClickSFX(engine::Ref<engine::SceneObject> object, SfxId sfx, float delay = 0);
};

// How a tween runs.
struct Play {
  float delay = 0;
  int loop = 1;
  engine::Ease ease = engine::Ease::Linear;
};

// Short ways to animate objects. Each gives the tween that it started.
struct TransitionShortcutExtensions {
  using Object = const engine::Ref<engine::SceneObject>&;

  static engine::NewTween ScaleTo(Object go, float to, float duration, Play play = Play());
  static engine::NewTween Scale(Object go, float from, float to, float duration, Play play = Play());
  // The alpha of the object's widget, panel or skeleton.
  static engine::NewTween Fade(Object go, float from, float to, float duration, float delay = 0);
  static engine::NewTween FadeTo(Object go, float to, float duration);
  static engine::NewTween FadeFrom(Object go, float from, float duration);
  // Like `Fade`, but it keeps its alpha until the delay has passed.
  static engine::NewTween FadeOld(Object go, float from, float to, float duration, Play play = Play());
  static engine::NewTween FadePanel(Object go, float from, float to, float duration, float delay = 0);
  static engine::NewTween FadeSpine(Object go, float from, float to, float duration, float delay = 0);
  static engine::NewTween Rotate(Object go, float from, float to, float duration);
  static engine::NewTween Move(Object go, engine::Vector3 from, engine::Vector3 to, float duration);
  static engine::NewTween MoveFrom(Object go, engine::Vector3 offset, float duration, bool relative = true);
  static engine::NewTween MoveTo(Object go, engine::Vector3 offset, float duration, bool relative = true);
  static engine::NewTween PopupStyleTransitionIn(Object go, float duration, bool isPanel);
  static engine::NewTween PopupStyleTransitionOut(Object go, float duration, bool isPanel);
  // Back to full size, upright, at once.
  static void Reset(Object go);
};

struct TS_Transistion {
  static engine::NewTween ScaleIn(TransitionShortcutExtensions::Object go, float duration = 0.5f);
  static engine::NewTween ScaleOut(TransitionShortcutExtensions::Object go, float duration = 0.5f);
  // Turns for ever.
  static engine::NewTween BorderEffect(TransitionShortcutExtensions::Object go);
};

}  // namespace CV
