/*
 * Creates widgets through one helper, Add, which puts a new object below the given root or the
 * shared one and gives it the next free depth. The sprite functions build on each other: the plain
 * one shows the picture, and the others then set its rectangle, its slicing, or further components
 * on the same object. The shared root and the font are fetched on first use and kept. The atlas
 * lookup at the end stands apart and searches numbered pages by name.
 */
#include "ui/layout/WIDAFactory.h"

#include <cmath>

#include "app/resource/ResourceManager.h"
#include "engine/objects/Global.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/WidgetTree.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/system/Debug.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;

namespace {

engine::Global<Ref<SceneObject>> sharedRoot;
engine::Global<std::shared_ptr<engine::Font>> font;

// Halves go to the even number.
int Rounded(float value) {
  // For example, 2.5 becomes 2 and 3.5 becomes 4, in the default rounding mode.
  return static_cast<int>(std::nearbyint(value));
}

template <class T>
Ref<T> Add(Ref<SceneObject> root) {
  if (!root) root = WIDAFactory::myGO();
  // Asked before the new object hangs below the root, so the answer depends only on the widgets
  // that were there already.
  int depth = engine::WidgetTree::NextDepth(*root);
  Ref<SceneObject> object = SceneObject::Create(std::string(T::Class().name), root);
  object->SetLayer(root->Layer());
  Ref<T> widget = object->AddComponent<T>();
  widget->SetDepth(depth);
  return widget;
}

// Turns a middle into the corner that the rectangle starts from: 40 by 10 around (10, 20) starts
// at (-10, 15).
engine::Rect Around(float x, float y, float width, float height) {
  return {x - width / 2, y - height / 2, width, height};
}

}  // namespace

Ref<SceneObject> WIDAFactory::myGO() {
  // A root that already stands in the scene is taken over; a second one is made only if the search
  // finds none.
  if (!*sharedRoot) *sharedRoot = engine::Scene::Find("PSD UI Root");
  if (!*sharedRoot) {
    *sharedRoot = SceneObject::Create("PSD UI Root");
    (*sharedRoot)->SetLayer(SymbolicConstant::UI2DLayer);
  }
  return *sharedRoot;
}

std::shared_ptr<engine::Font> WIDAFactory::mp_font() {
  // A failed load leaves the pointer null, so the next call tries again.
  if (!*font) *font = engine::Resources::Load<engine::Font>("Fonts/mplus-1c-medium");
  return *font;
}

// --- Sprites ---

WIDAFactory::Sprite WIDAFactory::CreateSprite(const AtlasPtr& atlas, const std::string& texString,
                                              float width, float height, Object rootObject) {
  Sprite sprite = Add<SpriteWidget>(rootObject);
  sprite->Show(atlas, texString);
  if (width == -1 && height == -1) return sprite;
  // The missing side comes from the picture's proportions: with a picture of 200 by 100 and a
  // height of 50, the aspect is 2 and the width 100. Without a picture, or with one of no height,
  // the aspect is 1 and the widget becomes square.
  if (width == -1 || height == -1) {
    const engine::Sprite* picture = sprite->GetSprite();
    float aspect = picture && picture->size.y > 0 ? picture->size.x / picture->size.y : 1;
    if (width == -1)
      sprite->SetSize(Rounded(height * aspect), Rounded(height));
    else
      sprite->SetSize(Rounded(width), Rounded(width / aspect));
    return sprite;
  }
  sprite->SetSize(Rounded(width), Rounded(height));
  sprite->SetNaturalSize();
  return sprite;
}

WIDAFactory::Sprite WIDAFactory::CreateSprite(const AtlasPtr& atlas, const std::string& texString,
                                              float width, float height, float x, float y,
                                              Object rootObject) {
  // Passing -1 twice skips the sizing there, because the rectangle below settles both size and
  // place.
  Sprite sprite = CreateSprite(atlas, texString, -1, -1, rootObject);
  sprite->SetRect(Around(x, y, width, height));
  return sprite;
}

WIDAFactory::Sprite WIDAFactory::CreateSlicedSprite(const AtlasPtr& atlas, const std::string& texString,
                                                    Borders borders, Object rootObject) {
  Sprite sprite = CreateSprite(atlas, texString, -1, -1, rootObject);
  sprite->SetKind(engine::SpriteShape::Kind::Sliced);
  // A left border of -1 keeps the borders that the atlas has; the other three aren't looked at
  // then. Otherwise pixels are divided by the atlas's scale: 20 pixels at 100 per unit give 0.2.
  // The widget is refreshed because its picture was changed after it had been shown.
  if (engine::Sprite* picture = sprite->GetSprite(); picture && borders.left != -1) {
    auto units = [&atlas](int pixels) { return static_cast<float>(pixels) / atlas->pixelsPerUnit; };
    picture->border = {units(borders.left), units(borders.right), units(borders.top), units(borders.bottom)};
    sprite->Refresh();
  }
  return sprite;
}

WIDAFactory::Sprite WIDAFactory::CreateSlicedSprite(const AtlasPtr& atlas, const std::string& texString,
                                                    Borders borders, float width, float height, float x,
                                                    float y, Object rootObject) {
  Sprite sprite = CreateSlicedSprite(atlas, texString, borders, rootObject);
  sprite->SetRect(Around(x, y, width, height));
  return sprite;
}

Ref<engine::Button> WIDAFactory::CreateButton(const AtlasPtr& atlas, const std::string& texString,
                                              float width, float height, float x, float y, Object rootObject,
                                              bool isRhombus) {
  Sprite sprite = CreateSprite(atlas, texString, width, height, rootObject);
  // Width and height go into the rectangle as they are, so -1 can't stand for a side to be worked
  // out here.
  sprite->SetRect(Around(x, y, width, height));
  Ref<engine::TouchArea> area = sprite->Object()->AddComponent<engine::TouchArea>();
  if (isRhombus) area->SetShape(engine::TouchArea::Shape::Diamond);
  return sprite->Object()->AddComponent<engine::Button>();
}

Ref<engine::SpriteAnimation> WIDAFactory::CreateAnimatedSprite(const AtlasPtr& atlas,
                                                               const std::string& texString, float width,
                                                               float height, float frameRate) {
  Sprite sprite = CreateSprite(atlas, texString, width, height);
  Ref<engine::SpriteAnimation> animation = sprite->Object()->AddComponent<engine::SpriteAnimation>();
  animation->framesPerSecond = frameRate;
  // The text serves twice: as the name of the sprite shown at first and as the prefix of the
  // frames.
  animation->SetPrefix(texString);
  return animation;
}

// --- Texts ---

Ref<Label> WIDAFactory::CreateText(const std::string& s, float fontSize, float ySpacing, float width,
                                   float height, Label::Align alignment, Label::Overflow overFlowMethod,
                                   Object rootObject) {
  Ref<Label> label = Add<Label>(rootObject);
  label->SetFont(mp_font());
  label->SetOverflow(overFlowMethod);
  label->SetFontSize(Rounded(fontSize));
  label->SetAlignment(alignment);
  label->SetLineSpacing(Rounded(ySpacing));
  // The toolkit counts the space after the last line, too.
  int labelHeight = Rounded(height + ySpacing + 0.1f);
  // The added 0.1 tips halves upwards: 40.5 alone would round to the even 40, but 40.6 gives 41.
  label->SetSize(Rounded(width), labelHeight);
  label->SetText(s);
  // Only a negative height or line spacing can lead here. The values are logged and the label is
  // returned all the same.
  if (labelHeight < 0)
    Debug::Log(std::to_string(label->FontSize()) + " " + std::to_string(label->Width()) + " " +
               std::to_string(label->Height()) + " " + std::to_string(width) + " " + std::to_string(height) +
               " " + std::to_string(ySpacing));
  return label;
}

// --- Atlases ---

std::shared_ptr<engine::Atlas> UIAtlasCache::LoadAtlas(const std::string& atlasName) {
  return CV::ResourceManager::GetInstance()->TryLoad<engine::Atlas>("UI/" + atlasName, true);
}

std::shared_ptr<engine::Atlas> UIAtlasCache::GetAtlas(const std::string& atlasName,
                                                      const std::string& spriteName, int numAtlas) {
  // The first page has the bare name and later ones a number from 2 on. A page that can't be
  // loaded is skipped and doesn't end the search. With an empty sprite name, the first page that
  // loads is taken.
  for (int page = 1; page <= numAtlas; ++page) {
    auto atlas = LoadAtlas(page == 1 ? atlasName : atlasName + "_" + std::to_string(page));
    if (atlas && (spriteName.empty() || atlas->Find(spriteName))) return atlas;
  }
  return nullptr;
}
