/*
 * Keeps a shader's values in a short list that is searched by number, and builds materials from
 * text. Getters never add an entry and fall back to a default where a name is unset or holds the
 * other kind of value. Setters go through _Get, which adds or converts the entry, and a material's
 * text is read through the same setters.
 */
#include "engine/drawing/Material.h"

#include <map>
#include <sstream>

#include "engine/objects/Type.h"
#include "engine/platform/Log.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/Resources.h"

namespace engine {

// Numbers count up from 0 in the order names are first asked for, by getters too, and stay the
// same while the program runs. The map is never deleted, so it can still be used while static
// objects are destroyed.
int MaterialValues::NumberOf(std::string_view name) {
  static auto* numbers = new std::map<std::string, int, std::less<>>;
  auto found = numbers->find(name);
  if (found == numbers->end())
    found = numbers->emplace(std::string(name), static_cast<int>(numbers->size())).first;
  return found->second;
}

const MaterialValues::Entry* MaterialValues::_Find(int name) const {
  for (const Entry& entry : _entries)
    if (entry.name == name) return &entry;
  return nullptr;
}

// The reference points into the vector, so it holds only until another entry is added.
MaterialValues::Entry& MaterialValues::_Get(std::string_view name, bool isTexture) {
  int number = NumberOf(name);
  for (Entry& entry : _entries)
    if (entry.name == number) {
      // Starts over when the kind changes. Otherwise a float of 5 would become a texture's scale
      // and offset of 5.
      if (entry.isTexture != isTexture) entry = {number, isTexture, {1, 1, 0, 0}, nullptr};
      return entry;
    }
  return _entries.emplace_back(number, isTexture, Vector4{1, 1, 0, 0}, nullptr);
}

float MaterialValues::GetFloat(std::string_view name) const {
  const Entry* entry = _Find(NumberOf(name));
  return entry && !entry->isTexture ? entry->value.x : 0;
}
void MaterialValues::SetFloat(std::string_view name, float value) {
  // Fills all four parts, so 0.5 read as a colour gives 0.5 in each channel.
  _Get(name, false).value = {value, value, value, value};
}

Color MaterialValues::GetColor(std::string_view name) const {
  const Entry* entry = _Find(NumberOf(name));
  return entry && !entry->isTexture ? Color(entry->value.x, entry->value.y, entry->value.z, entry->value.w)
                                    : Color::White;
}
void MaterialValues::SetColor(std::string_view name, Color value) {
  _Get(name, false).value = {value.r, value.g, value.b, value.a};
}

const std::shared_ptr<Texture>& MaterialValues::GetTexture(std::string_view name) const {
  // Something to refer to when there is no entry, as a reference is returned.
  static const std::shared_ptr<Texture> none;
  const Entry* entry = _Find(NumberOf(name));
  return entry ? entry->texture : none;
}
void MaterialValues::SetTexture(std::string_view name, std::shared_ptr<Texture> texture) {
  _Get(name, true).texture = std::move(texture);
}

Vector2 MaterialValues::GetTextureOffset(std::string_view name) const {
  const Entry* entry = _Find(NumberOf(name));
  return entry && entry->isTexture ? Vector2(entry->value.z, entry->value.w) : Vector2();
}
void MaterialValues::SetTextureOffset(std::string_view name, Vector2 offset) {
  // A new entry has scale 1 and no texture, so the offset can be set before the texture.
  Vector4& value = _Get(name, true).value;
  value = {value.x, value.y, offset.x, offset.y};
}

Vector2 MaterialValues::GetTextureScale(std::string_view name) const {
  const Entry* entry = _Find(NumberOf(name));
  return entry && entry->isTexture ? Vector2(entry->value.x, entry->value.y) : Vector2(1, 1);
}
void MaterialValues::SetTextureScale(std::string_view name, Vector2 scale) {
  Vector4& value = _Get(name, true).value;
  value = {scale.x, scale.y, value.z, value.w};
}

// `queue` is declared before `_shader` and so is initialized first, while `shader` has not been
// moved from yet.
Material::Material(std::shared_ptr<Shader> shader)
    : queue(shader ? shader->queue : 3000), _shader(std::move(shader)) {}

Material::Material(std::shared_ptr<Shader> shader, std::shared_ptr<Texture> texture)
    : Material(std::move(shader)) {
  // Without a texture no entry is made, and the values stay empty.
  if (texture) SetTexture(std::move(texture));
}

std::shared_ptr<Material> Material::ReadResource(std::string bytes, const std::string& path) {
  std::istringstream lines(std::move(bytes));
  std::string key, text;
  if (!(lines >> key >> text) || key != "shader") return nullptr;
  std::shared_ptr<Shader> shader = Shader::Find(text);
  if (!shader) {
    Log::Error("Material " + path + ": there is no shader " + text);
    return nullptr;
  }
  std::shared_ptr<Material> material = Make(shader);
  material->name = path;
  // Reads pairs split by white space, so neither part can contain a space. The order of the tests
  // decides the kind: "#FF0000" becomes a colour, "0.5" a float, and what is neither is loaded as
  // a texture's path.
  while (lines >> key >> text) {
    float number = 0;
    Color color;
    if (key == "queue")
      ReadText(TypeOf<int>(), &material->queue, text);
    else if (text[0] == '#' && ReadText(TypeOf<Color>(), &color, text))
      material->SetColor(key, color);
    else if (ReadText(TypeOf<float>(), &number, text))
      material->SetFloat(key, number);
    else
      material->SetTexture(key, Resources::Load<Texture>(text));
  }
  return material;
}

std::shared_ptr<Material> Material::Make(std::shared_ptr<Shader> shader, std::shared_ptr<Texture> texture) {
  return Loaded::Make<Material>(std::move(shader), std::move(texture));
}

void Material::SetShader(std::shared_ptr<Shader> shader) {
  // The queue follows the shader only while it equals the old one's: going from a shader with 3000
  // to one with 2000 turns 3000 into 2000 but leaves 3100 alone. This needs both shaders, so it
  // comes before the move.
  if (queue == (_shader ? _shader->queue : 3000)) queue = shader ? shader->queue : 3000;
  _shader = std::move(shader);
}

}  // namespace engine
