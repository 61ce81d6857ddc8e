#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Shader.h"
#include "engine/drawing/Texture.h"
#include "engine/math/Math.h"

namespace engine {

// Values by name for a shader. A renderer can have some of its own beside its material's.
class MaterialValues {
 public:
  static constexpr std::string_view MainTexture = "_MainTex", MainColor = "_Color";

  float GetFloat(std::string_view name) const;  // 0 unless set
  void SetFloat(std::string_view name, float value);
  Color GetColor(std::string_view name = MainColor) const;  // white unless set
  void SetColor(std::string_view name, Color value);
  void SetColor(Color value) { SetColor(MainColor, value); }

  const std::shared_ptr<Texture>& GetTexture(std::string_view name = MainTexture) const;  // null unless set
  void SetTexture(std::string_view name, std::shared_ptr<Texture> texture);
  void SetTexture(std::shared_ptr<Texture> texture) { SetTexture(MainTexture, std::move(texture)); }
  Vector2 GetTextureOffset(std::string_view name = MainTexture) const;
  void SetTextureOffset(std::string_view name, Vector2 offset);
  Vector2 GetTextureScale(std::string_view name = MainTexture) const;
  void SetTextureScale(std::string_view name, Vector2 scale);

  bool Empty() const { return _entries.empty(); }
  void Clear() { _entries.clear(); }

  friend bool operator==(const MaterialValues&, const MaterialValues&) = default;

 private:
  friend class GlDevice;

  struct Entry {
    int name;  // see NumberOf
    bool isTexture;
    Vector4 value;  // a float in x, a colour, or a texture's scale and offset
    std::shared_ptr<Texture> texture;

    friend bool operator==(const Entry&, const Entry&) = default;
  };
  static int NumberOf(std::string_view name);
  const Entry* _Find(int name) const;
  Entry& _Get(std::string_view name, bool isTexture);

  std::vector<Entry> _entries;
};

// How a surface looks: a shader with its values. A copy is a material of its own.
class Material : public MaterialValues {
 public:
  // A text with "shader Custom/Sprite/Glow" in its first line, then "queue 3100" and values by name: numbers,
  // colours ("#RRGGBB") and textures by their path.
  static constexpr const char* Extension = ".material";
  static std::shared_ptr<Material> ReadResource(std::string bytes, const std::string& path);

  explicit Material(std::shared_ptr<Shader> shader);
  Material(std::shared_ptr<Shader> shader, std::shared_ptr<Texture> texture);
  static std::shared_ptr<Material> Make(std::shared_ptr<Shader> shader,
                                        std::shared_ptr<Texture> texture = {});

  const std::shared_ptr<Shader>& GetShader() const { return _shader; }
  void SetShader(std::shared_ptr<Shader> shader);

  std::string name;
  std::optional<Blend> blend;  // in place of the shader's
  int queue;                   // the shader's at first; renderers may name another

 private:
  std::shared_ptr<Shader> _shader;
};

}  // namespace engine
