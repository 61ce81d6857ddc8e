#include "engine/drawing/Shader.h"

#include <array>
#include <map>
#include <sstream>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/resources/Resources.h"

namespace engine {

namespace {

// Film takes its texture's colours as already multiplied by alpha, so it scales all four channels
// by the alpha of `color`; scaling alpha alone would leave a fading picture too bright.
constexpr std::pair<const char*, const char*> BuiltIn[] = {
    {"Sprite", R"(uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color;
vec4 Shade() { return texture(_MainTex, uv0 * _MainTex_ST.xy + _MainTex_ST.zw) * color * _Color; })"},
    {"Additive", R"(#pragma blend Additive
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color;
vec4 Shade() { return texture(_MainTex, uv0 * _MainTex_ST.xy + _MainTex_ST.zw) * color * _Color; })"},
    {"Film", R"(#pragma blend Premultiplied
uniform sampler2D _MainTex;
vec4 Shade() {
  vec4 shade = texture(_MainTex, uv0);
  return vec4(shade.rgb * color.rgb, shade.a) * color.a;
})"},
    {"Color", R"(uniform vec4 _Color;
vec4 Shade() { return color * _Color; })"},
};

constexpr std::pair<std::string_view, Blend> Blends[] = {
    {"None", Blend::None},         {"Alpha", Blend::Alpha},       {"Premultiplied", Blend::Premultiplied},
    {"Additive", Blend::Additive}, {"Multiply", Blend::Multiply}, {"Screen", Blend::Screen},
    {"Lighten", Blend::Lighten},   {"Darken", Blend::Darken},     {"LinearBurn", Blend::LinearBurn},
};

Global<std::map<std::string, std::shared_ptr<Shader>>> builtIn;

}  // namespace

Shader::Shader(std::string name, std::string source) : _name(std::move(name)), _source(std::move(source)) {
  // One counter for all shaders; the first gets 1.
  static uint32_t lastId = 0;
  _id = ++lastId;
  // A plain search of the text: a set named only in a comment counts as used.
  for (const char* set : {"uv1", "uv2", "uv3"}) usesMoreUv |= _source.find(set) != std::string::npos;

  std::istringstream lines(_source);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string pragma, what, value;
    // Lines with fewer than three words, or that start otherwise, are taken for code and passed
    // over without a warning.
    if (!(words >> pragma >> what >> value) || pragma != "#pragma") continue;
    bool known = true;
    if (what == "blend") {
      known = false;
      for (auto [blendName, mode] : Blends)
        if (value == blendName) {
          blend = mode;
          known = true;
        }
    } else if (what == "queue") {
      // The number has to reach the end of the word: 2999 passes, 2999x is reported.
      known = (std::istringstream(value) >> queue).eof();
    } else if (what == "depth" && value == "write") {
      writesDepth = true;
    } else if (what == "depth" && value == "ignore") {
      testsDepth = false;
    } else if (what == "color" && value == "none") {
      writesColor = false;
    } else {
      known = false;
    }
    if (!known) Log::Warning("Shader " + _name + ": unknown pragma: " + line);
  }
}

std::shared_ptr<Shader> Shader::Find(const std::string& name) {
  // Built-in names come first, so a file of the same name below shaders/ isn't reached from here.
  for (auto [known, source] : BuiltIn)
    if (name == known) {
      std::shared_ptr<Shader>& shader = (*builtIn)[name];
      if (!shader) shader = std::make_shared<Shader>(name, source);
      return shader;
    }
  // Asks before loading, so that a missing shader gives null.
  return Resources::Has<Shader>("shaders/" + name) ? Resources::Load<Shader>("shaders/" + name) : nullptr;
}

const std::shared_ptr<Shader>& Shader::Sprite() {
  static const std::string name = "Sprite";
  std::shared_ptr<Shader>& shader = (*builtIn)[name];
  // Find fills this very place in the map. A std::map doesn't move its elements, so the reference
  // stays good meanwhile and can be returned.
  if (!shader) shader = Find(name);
  return shader;
}

std::shared_ptr<Shader> Shader::ReadResource(std::string bytes, const std::string& path) {
  // Takes off what Find put in front, 8 characters: "shaders/Glow" is named "Glow".
  std::string name = path.starts_with("shaders/") ? path.substr(8) : path;
  return std::make_shared<Shader>(name, std::move(bytes));
}

}  // namespace engine
