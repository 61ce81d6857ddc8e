#pragma once

#include <span>

#include "ui/layout/ScreenLayout.h"

// The layout of a screen of the adventure: its labels have colours of their own, and a heading stands above.
class AdventureLayout : public ScreenLayout {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  // How a label is dressed. Colours are "RRGGBB"; what is left out stays as the layout has it.
  struct Style {
    const char* layer;
    const char* key = nullptr;
    const char* outline = nullptr;
    const char *top = nullptr, *bottom = nullptr;  // of a gradient
    const char* tint = nullptr;
  };

  // Each folder can be faded as a whole.
  void Build(const std::string& name, const std::vector<std::string>& folders, const Thing& view);
  void Dress(std::span<const Style> styles) const;
  void UseDialogSprite(const std::string& layer,
                       const std::string& sprite) const;  // stretched over the layer
  // A further folder below `parent`. Its members stay where they are.
  static Thing Gather(const std::string& name, const Thing& parent, const std::vector<Thing>& members);
  // Moves a folder's origin to a place; its members stay where they are.
  static void CenterOn(const Thing& folder, engine::Vector3 place);

  Thing Folder(const std::string& folder) const { return Layer(folder); }
  engine::Ref<engine::SpriteWidget> Sprite(const std::string& layer) const {
    return (*this)[layer]->uiSprite;
  }
  engine::Ref<engine::Button> Button(const std::string& layer) const { return (*this)[layer]->uiButton; }

  // The ribbon beside the back button, made when it first gets a text.
  void SetHeading(const std::string& text);
  void FadeHeading(float from, float to) const;

 private:
  Thing _view;
  engine::Ref<engine::Label> _heading;
};
