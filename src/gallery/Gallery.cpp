/*
 * Keeps a register of pages by name and shows one of them at a time, with a footer to turn them.
 * Page constructors fill the register during static initialisation, then OnStarted makes the
 * camera and footer and opens the first page. OnUpdate fits the view to the window and passes keys
 * and touches to _Turn, which goes through Open. Open destroys the previous root, so a page has to
 * hang what it builds below the root it is given.
 */
#include "gallery/Gallery.h"

#include <algorithm>
#include <map>

#include "engine/input/Input.h"
#include "engine/objects/Global.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Window.h"

using namespace engine;

DESCRIBE(Gallery, Component)

namespace {

constexpr float HalfWidth = 320, HalfHeight = 568;
constexpr float ArrowHeight = 40, ArrowPlace = 250;

const Setting firstPage("gallery-page", "", "the page at which the gallery opens");

// Made at the first call, so pages in other .cpp files can register in whatever order their static
// constructors run. The map sorts by name, which is also the order of turning.
std::map<std::string, void (*)(Ref<SceneObject>)>& Pages() {
  static auto* pages = new std::map<std::string, void (*)(Ref<SceneObject>)>;
  return *pages;
}

Global<std::shared_ptr<Atlas>> sprites;

}  // namespace

Gallery::Page::Page(const char* name, void (*build)(Ref<SceneObject>)) {
  // A second page of the same name replaces the first.
  Pages()[name] = build;
}

std::vector<std::string> Gallery::PageNames() {
  std::vector<std::string> names;
  for (const auto& [name, build] : Pages()) names.push_back(name);
  return names;
}

void Gallery::OnStarted() {
  Ref<SceneObject> eye = SceneObject::Create("Camera", Object());
  eye->SetLocalPosition({0, 0, -500});
  _camera = eye->AddComponent<Camera>();
  _camera->background = Paper;
  // Gives 255, the layers 0 to 7. Layer 8 is left to the camera of the widgets.
  _camera->layers = (1u << Layers) - 1;
  _footer = SceneObject::Create("Footer", Object());
  _title = AddText(_footer, "", {0, 0}, 20);
  AddText(_footer, "◀", {-ArrowPlace, 0}, 24);
  AddText(_footer, "▶", {ArrowPlace, 0}, 24);
  // A page opened before the start stays. An empty or unknown setting falls back to the first name
  // in the map.
  if (_page.empty()) Open(Pages().contains(firstPage.Get()) ? firstPage.Get() : Pages().begin()->first);
}

void Gallery::Open(const std::string& page) {
  Destroy(_root);
  _page = page;
  _root = SceneObject::Create(page, Object());
  // The name must be registered, as at() throws for others.
  Pages().at(page)(_root);
}

void Gallery::OnUpdate() {
  // The size is half the visible height. An aspect of 0.5 gives 320 / 0.5 = 640, so the full width
  // still fits; a square window keeps 568.
  _camera->size = std::max(HalfHeight, HalfWidth / _camera->Aspect());
  _footer->SetLocalPosition({0, ArrowHeight / 2 - _camera->size});
  _title->SetText(_page);

  if (Input::WentDown(Key::Left)) _Turn(-1);
  if (Input::WentDown(Key::Right)) _Turn(1);
  for (const Touch& touch : Input::Touches()) {
    Vector3 place = _camera->ScreenToWorld(touch.position);
    // Turns for a touch that begins in the lowest 40 units and more than 125 from the middle, so a
    // finger held down turns one page.
    if (touch.phase == Touch::Began && place.y < ArrowHeight - _camera->size &&
        std::abs(place.x) > ArrowPlace / 2)
      _Turn(place.x < 0 ? -1 : 1);
  }
}

void Gallery::_Turn(int pages) {
  std::vector<std::string> names = PageNames();
  auto count = static_cast<int>(names.size());
  auto place = static_cast<int>(std::find(names.begin(), names.end(), _page) - names.begin());
  // Adding the count keeps the sum from going below zero: from the first of 11 pages, (0 - 1 + 11)
  // % 11 = 10, the last.
  Open(names[static_cast<size_t>((place + pages + count) % count)]);
}

const std::shared_ptr<Atlas>& Gallery::Sprites() {
  if (!*sprites) *sprites = Resources::Load<Atlas>("Gallery");
  return *sprites;
}

Ref<SpriteRenderer> Gallery::AddSprite(Ref<SceneObject> parent, std::string sprite, Vector2 place,
                                       int sortingOrder) {
  Ref<SceneObject> object = SceneObject::Create(sprite, parent);
  object->SetLocalPosition(place);
  Ref<SpriteRenderer> renderer = object->AddComponent<SpriteRenderer>();
  renderer->Show(Sprites(), std::move(sprite));
  renderer->sortingOrder = sortingOrder;
  return renderer;
}

Ref<TextRenderer> Gallery::AddText(Ref<SceneObject> parent, std::string text, Vector2 place,
                                   TextStyle style) {
  Ref<SceneObject> object = SceneObject::Create("Text", parent);
  object->SetLocalPosition(place);
  Ref<TextRenderer> renderer = object->AddComponent<TextRenderer>();
  // The scale at which the design screen fits the window, in place of what the caller's style
  // holds: 1280 × 1704 pixels give min(1.5, 2) = 1.5.
  style.pixelsPerUnit = std::min(static_cast<float>(Window::Height()) / (2 * HalfHeight),
                                 static_cast<float>(Window::Width()) / (2 * HalfWidth));
  renderer->SetStyle(std::move(style));
  renderer->SetText(std::move(text));
  renderer->sortingOrder = 10;
  return renderer;
}

Ref<TextRenderer> Gallery::AddText(Ref<SceneObject> parent, std::string text, Vector2 place, float size) {
  return AddText(parent, std::move(text), place, {.size = size, .color = Ink});
}
