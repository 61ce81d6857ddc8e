#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"

class UIEventTriggerExtra;
namespace engine {
class DragScroll;
}

// Where a card's picture lies. Without an atlas where none has it.
struct FoundPortrait {
  std::shared_ptr<engine::Atlas> atlas;
  int atlasIndex = -1;
  std::string spriteName;
};

// The base of icons: widgets that a template has put below their object.
class IconBase : public engine::Component {
 public:
  // Finds the parts, once: in the pool, or when an icon of a screen's own is first shown.
  void Init();
  void OnCreated() override { Init(); }

 protected:
  using Sprite = engine::Ref<engine::SpriteWidget>;
  using Label = engine::Ref<engine::Label>;

  virtual void _FindParts() = 0;
  template <class T = engine::SpriteWidget>
  engine::Ref<T> _Part(std::string_view path) const {
    return Object()->Find(path)->GetComponent<T>();
  }
  static void _Show(const engine::Ref<engine::Widget>& widget, bool show) {
    widget->Object()->SetActive(show);
  }
  static void _SetAtOwnSize(const Sprite& sprite, std::string name);
  // Scales the whole icon so that this part of it has the size.
  void _ScaleToFit(const Sprite& part, float width, float height);

 private:
  bool _isInited = false;
};

// An icon that can be touched.
class ButtonIcon : public IconBase {
 public:
  void ButtonEnabled();
  // It takes neither clicks nor long presses any more; drags still reach its list.
  void ButtonDisable(bool isGrey);
  void SetOnClick(engine::Action<engine::Ref<engine::SceneObject>> callback);

  engine::Ref<engine::Button> button() const { return _button; }
  engine::Ref<UIEventTriggerExtra> buttonExtra() const;
  engine::Ref<engine::DragScroll> scrollViewDragger() const;

 protected:
  void _FindButton(const Sprite& on, const engine::Action<>& onLongPress = {});

  engine::Ref<engine::Button> _button;

 private:
  void _SetEnabled(bool enabled);
};
