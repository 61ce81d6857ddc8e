#pragma once

#include <memory>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/events/Ani.h"

// Components for the templates of scenes.

// Darkens meshes by their corners.
class SceneModel : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void Darken() { _Tint({64, 64, 64}); }
  void Lighten() { _Tint({}); }

  std::vector<engine::Ref<engine::MeshRenderer>> meshFilter;

 private:
  void _Tint(engine::Color32 color);
};

namespace GP {

// Darkens a scene by its materials, whose shaders show a grey of 0.5 as it is drawn.
class GPScenePrefab : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void Darken(float overTime) { _FadeTo(20.f / 255, overTime); }
  void Lighten(float overTime) { _FadeTo(AsDrawn, overTime); }

  std::vector<std::shared_ptr<engine::Material>> usedMats;

  void OnCreated() override { _UpdateColor(AsDrawn); }

 private:
  static constexpr float AsDrawn = 0.5f;
  void _FadeTo(float value, float overTime);
  void _UpdateColor(float v);

  float _brightness = AsDrawn;
  std::shared_ptr<CurveAni> _anim = std::make_shared<CurveAni>();
};

// Moves an object sideways from the middle of the field, by the way between two places, in a second.
class XPosAnim : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void Set(float oriXEndPos, float endXPos);

  engine::Ref<engine::SceneObject> t;

  void OnUpdate() override;

 protected:
  static constexpr float StartPos = -200.01f, AnimTime = 1;
  float _Progress() const;

 private:
  float _wayX = 0;
  double _startTime = 0;
};

// The same in both directions.
class PosAnim : public XPosAnim {
 public:
  static const engine::ClassInfo& Class();
  void Set(float oriXEndPos, float endXPos, float oriYEndPos, float endYPos);

  void OnUpdate() override;

 private:
  float _wayY = 0;
};

}  // namespace GP
