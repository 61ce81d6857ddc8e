#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

// How drawn colours meet those that are there.
enum class Blend : uint8_t {
  None,           // replaces them, alpha included
  Alpha,          // covers them
  Premultiplied,  // covers them; the colour is already multiplied by its alpha
  Additive,
  Multiply,
  Screen,
  Lighten,
  Darken,
  LinearBurn
};

// How pixels get their colour: a text in GLSL (OpenGL ES 3) with a function that gives a pixel's colour,
//
//   #pragma blend Additive
//   uniform sampler2D _MainTex;
//   vec4 Shade() { return texture(_MainTex, uv0) * color; }
//
// It can use `color`, `uv0` to `uv3` (of the mesh), `place` (the point in the world) and `time` (game time).
// Uniforms get the values of the renderer or else of the material by name: floats are 0, colours (vec4) white
// and textures white unless set; `uniform vec4 _MainTex_ST` gets a texture's scale (xy) and offset (zw).
// Pragmas: `blend` (Alpha unless given), `depth write` (hides what is drawn later behind it), `depth ignore`
// (is hidden by nothing), `color none` (fills only the depth buffer), `queue 2999` (for its materials).
class Shader {
 public:
  // A built-in one, "Sprite", "Additive", "Color" (without a texture) or "Film" (for what a camera draws over
  // nothing), or one below shaders/ in the content. Null without one.
  static std::shared_ptr<Shader> Find(const std::string& name);
  static const std::shared_ptr<Shader>& Sprite();

  static constexpr const char* Extension = ".glsl";
  static std::shared_ptr<Shader> ReadResource(std::string bytes, const std::string& path);

  Shader(std::string name, std::string source);

  const std::string& Name() const { return _name; }
  const std::string& Source() const { return _source; }

  Blend blend = Blend::Alpha;
  bool writesDepth = false, testsDepth = true, writesColor = true;
  int queue = 3000;
  bool usesMoreUv = false;  // uv1, uv2 or uv3

 private:
  friend class GlDevice;

  std::string _name, _source;
  uint32_t _id;  // never used again
};

}  // namespace engine
