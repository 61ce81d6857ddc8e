#pragma once

#include <string>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextRenderer.h"

// Shows what the engine can do, page by page; the arrows at the bottom turn them. Its world is the design
// screen: 640 × 1136 units around (0, 0), and more at two sides where the window has another shape.
class Gallery : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // A page: a static object in the .cpp file that builds it below `root`.
  struct Page {
    Page(const char* name, void (*build)(engine::Ref<engine::SceneObject> root));
  };
  static std::vector<std::string> PageNames();

  void Open(const std::string& page);
  void OnStarted() override;
  void OnUpdate() override;

  // For the pages.
  static constexpr int Layers = 8;  // that its camera shows, from 0 on
  static constexpr engine::Color Ink = engine::Color::FromBytes(0x3b, 0x2f, 0x4a);
  static constexpr engine::Color Paper = engine::Color::FromBytes(0xff, 0xf6, 0xe6);
  static constexpr engine::Color Elements[] = {
      // water, fire, grass, light, dark
      engine::Color::FromBytes(0x3e, 0x9b, 0xef), engine::Color::FromBytes(0xef, 0x5a, 0x3c),
      engine::Color::FromBytes(0x58, 0xb9, 0x4b), engine::Color::FromBytes(0xf6, 0xc1, 0x30),
      engine::Color::FromBytes(0x7b, 0x52, 0xc6)};
  static const std::shared_ptr<engine::Atlas>& Sprites();
  static engine::Ref<engine::SpriteRenderer> AddSprite(engine::Ref<engine::SceneObject> parent,
                                                       std::string sprite, engine::Vector2 place,
                                                       int sortingOrder = 0);
  static engine::Ref<engine::TextRenderer> AddText(engine::Ref<engine::SceneObject> parent, std::string text,
                                                   engine::Vector2 place, engine::TextStyle style);
  static engine::Ref<engine::TextRenderer> AddText(engine::Ref<engine::SceneObject> parent, std::string text,
                                                   engine::Vector2 place, float size = 22);

 private:
  void _Turn(int pages);

  std::string _page;
  engine::Ref<engine::SceneObject> _root, _footer;
  engine::Ref<engine::TextRenderer> _title;
  engine::Ref<engine::Camera> _camera;
};
