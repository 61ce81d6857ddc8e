#pragma once

#include <memory>
#include <span>
#include <vector>

#include "foundation/objects/CachedBehaviour.h"
#include "render2d/RectInfo.h"
#include "render2d/meshes/MMesh.h"
#include "render2d/shading/ByteFade.h"
#include "render2d/sprites/TexManager.h"

class ScalableTexObj;

// Something that can be shown and hidden.
class IEnablable {
 public:
  virtual ~IEnablable() = default;
  virtual void Enable() = 0;
  virtual void Disable() = 0;
};

// A rectangle around its object's origin, with a mesh of its own that can be tinted, faded and touched.
class TexObjParent : public MyBehaviour, public MeshTint, public IUIItem, public IEnablable {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::SceneObject> myT() const override { return Object(); }
  float width() const override { return _width; }
  float height() const override { return _height; }
  virtual void SetWidth(float width) = 0;
  virtual void SetHeight(float height) = 0;
  // In the world, but without the object's scale.
  float top() const override;
  float bottom() const override;
  float left() const override;
  float right() const override;

  virtual engine::Ref<TexObjParent> Clone() const = 0;  // without its colour and place
  virtual bool Equals(const engine::Ref<TexObjParent>& other) const = 0;
  virtual void Commit(bool /*isResetMat*/ = true) {}

  // With nothing to do, or no time for it, the alpha is set at once; the action then runs only if that ends
  // another fade.
  void FadeOut(float time, float afterTime = 0, engine::Action<> finishFadeAction = {},
               uint8_t targetAlpha = 0);
  void FadeIn(float time, float afterTime = 0, engine::Action<> finishFadeAction = {},
              uint8_t targetAlpha = 255);
  bool isFading() const { return _fade.isRunning(); }

  using MyBehaviour::AddButton;
  void AddButton() { AddButton(width(), height()); }
  void Enable() override { Object()->SetActive(true); }
  void Disable() override { Object()->SetActive(false); }

 protected:
  float _width = 0, _height = 0;

 private:
  void _Fade(ByteFade::Direction direction, float time, float afterTime, engine::Action<> finishFadeAction,
             uint8_t targetAlpha);
  void _FadeStep();
  void _FinishFade();

  ByteFade _fade;
  engine::Action<> _finishFadeAction;
};

// One sprite of `Tex` in its own shape. A change of its sprite or size shows at the next `Commit`.
class TexObj : public TexObjParent {
 public:
  using ShaderPtr = std::shared_ptr<engine::Shader>;
  static const engine::ClassInfo& Class();

  // Without a shader it has that of its atlas.
  static engine::Ref<TexObj> Create(int id, float width, ShaderPtr shader = {});
  static engine::Ref<ScalableTexObj> CreateSubType(int id, float width, ShaderPtr shader = {});
  void ReInit(int id, float width, ShaderPtr newShader = {});
  void ReInit(int id) { ReInit(id, _width, shader); }

  bool isAnchorByWidth = true;  // which side stays when another sprite has another shape
  ShaderPtr shader;

  int texID() const { return _texID; }
  void SetTexID(int id) { _texID = id; }
  int collectionIndex() const { return _texID >> 16; }
  void SetCollectionIndex(int index) { _texID = index << 16 | textureIndex(); }
  int textureIndex() const { return _texID & TexManager::maskForGettingUVId; }
  void SetTextureIndex(int index) { _texID = (_texID & TexManager::maskForGettingTexId) | index; }

  // The other side follows.
  void SetWidth(float width) override;
  void SetHeight(float height) override;
  // With `isResetMat`, a sprite of another atlas brings that atlas's material.
  void Commit(bool isResetMat = true) override;

  engine::Ref<TexObjParent> Clone() const override { return Create(_texID, _width, shader); }
  bool Equals(const engine::Ref<TexObjParent>& other) const override;

  // The fourth texture coordinates, for shaders with a second texture. Offset and scale both begin as (0, 0).
  void InitUV4(std::span<const engine::Vector2> v);
  const std::vector<engine::Vector2>& oriUV4() const { return _oriUV4; }
  engine::Vector2 uv4Offset() const { return _uv4Offset; }
  void SetUV4Offset(engine::Vector2 offset);
  engine::Vector2 uv4Scale() const { return _uv4Scale; }
  void SetUV4Scale(engine::Vector2 scale);

  void OnCreated() override;

 protected:
  template <class Quad>
  static engine::Ref<Quad> _Create(int id, float width, ShaderPtr shader) {
    auto quad = engine::SceneObject::Create(TexManager::GetTexName(id))->AddComponent<Quad>();
    quad->ReInit(id, width, std::move(shader));
    return quad;
  }

 private:
  void _WriteUV4();

  int _texID = -1;
  int _lastTexID = -1;  // for which the material was chosen
  std::vector<engine::Vector2> _oriUV4;
  engine::Vector2 _uv4Offset, _uv4Scale;
};
