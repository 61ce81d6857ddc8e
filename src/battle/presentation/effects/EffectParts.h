#pragma once

#include <memory>
#include <vector>

#include "engine/animation/ParticleSystem.h"
#include "engine/scene/Template.h"

// Small components for the templates of effects.

// After a wait, makes copies of a template below its object, all at once.
class MoreHitEffect : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  std::shared_ptr<engine::Template> cureplacer_GO;
  float waittime = 0.5f;
  int attacktime = 1;  // one less than there are copies

  void OnStarted() override { StartRoutine(_Spawn()); }

 private:
  engine::Routine _Spawn();
};

// Lets the particles of its object begin late and run dry.
class RampDownParticle : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  float delayTime = 0, delayPlusTime = 0, rampDownTime = 1;  // until they begin; at their full rate; falling

  void OnStarted() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::ParticleSystem> ps_;
  engine::Span _oriRate;
};

// Lets a clip colour and shift the pictures of two renderers.
class VedovDisappearScript : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void AnimateColor();
  void SetTexOffset(float texOffset);

  engine::Color baseColor, changeColor1, changeColor2;
  engine::Ref<engine::Renderer> m1, m2;
};

// Slowly turns the picture on its object's mesh.
class LessHpCanUse : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  bool isLeft = false, isDestory = false;

  void OnUpdate() override;
};

namespace GP {

// Nine pieces of a quad that fly apart, for a moment.
class TextureExplodeEffect : public engine::Owner {
 public:
  void Init(engine::Ref<engine::SceneObject> t);
  void SetPos(engine::Vector3 pos) { _parentT->SetPosition(pos); }
  void Explode();

 private:
  struct Piece {
    engine::Ref<engine::SceneObject> t;
    engine::Vector3 oriPos, velocity;
  };
  void _MyUpdate();

  engine::Ref<engine::SceneObject> _parentT;
  std::vector<Piece> _pieces;
  float _animTimePassed = 0;
};

}  // namespace GP
