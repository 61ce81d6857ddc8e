/*
 * Plays the short effects of a block that is hit: five spinning pieces when it breaks, or one
 * layer that jumps off when it cracks. Explode makes the objects if need be, picks the textures
 * and starts a timed animation. That calls _Update until _End hides the effect and marks it free
 * for its pool. The subclasses supply the sprites and their motion.
 */
#include "battle/field/obstacles/ObstacleExplode.h"

#include "app/resource/ResourceManager.h"
#include "engine/scene/Template.h"
#include "foundation/events/Ani.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace GP {

namespace {

struct Pools {
  Pool<ObstacleHP1Explode> breaks{5};
  Pool<ObstacleHP2Explode> cracks{5};
};
engine::Global<Pools> pools;

struct Piece {
  float width;
  Vector2 offset;
  float degreesPerSecond;
};
constexpr std::array<Piece, 5> Pieces{{{0.12f, {0.078f, 0.089f}, -720},
                                       {0.121f, {0.077f, 0.015f}, -720},
                                       {0.25f, {0.0076f, -0.048f}, -720},
                                       {0.085f, {-0.017f, 0.057f}, 720},
                                       {0.075f, {-0.081f, 0.064f}, 720}}};

}  // namespace

void ObstacleExplode::FreeAll() {
  if (!pools.Exists()) return;
  for (int i = 0; i < pools->breaks.Count(); ++i) pools->breaks[i]._End();
  for (int i = 0; i < pools->cracks.Count(); ++i) pools->cracks[i]._End();
}

// Its objects go with the scene that they stand in, so they may have to be made again.
void ObstacleExplode::_Prepare() {
  if (_parentT) return;
  _parentT = SceneObject::Create("ObstacleExplode", GPStaticObj::myT());
  _parentT->SetActive(false);
  if (auto blow = CV::ResourceManager::GetInstance()->Load("GPEffects/ObstacleBlow")) blow->Make(_parentT);
  _anim = std::make_shared<CurveAni>();
  _anim->CreateEnd({this, &ObstacleExplode::_End});
  _Build();
}

engine::Ref<TexObj> ObstacleExplode::_AddSprite(int32_t texID, float width) {
  engine::Ref<TexObj> sprite = TexObj::Create(texID, width);
  sprite->myT()->SetParent(_parentT, SceneObject::Keep::Local);
  return sprite;
}

void ObstacleExplode::_Play(Vector3 pos, float seconds) {
  _parentT->SetPosition(pos);
  _parentT->SetActive(true);
  _anim->Init({this, &ObstacleExplode::_Update}, seconds, 0, seconds, true)->Play();
}

// FreeAll calls this for effects that were never prepared too, hence the two checks.
void ObstacleExplode::_End() {
  if (_anim) _anim->Pause();
  if (_parentT) _parentT->SetActive(false);
  isFree = true;
}

Pool<ObstacleHP1Explode>& ObstacleHP1Explode::pool() {
  return pools->breaks;
}

void ObstacleHP1Explode::_Build() {
  for (size_t i = 0; i < _to.size(); ++i)
    _to[i] = _AddSprite(Tex::main::OBSTACLEPIECE1, Pieces[i].width * 1.3f);
}

void ObstacleHP1Explode::Explode(Vector3 pos, bool normal) {
  _Prepare();
  int32_t texID = normal ? Tex::main::OBSTACLEPIECE1 : Tex::main::ObstacleNT_PIECE1;
  // The five textures of a kind must have consecutive ids, since only the first one is named.
  for (const auto& piece : _to) piece->ReInit(texID++);
  _Play(pos, 0.3f);
}

void ObstacleHP1Explode::_Update(float time) {
  for (size_t i = 0; i < _to.size(); ++i) {
    // A piece moves one unit a second through the centre: the first starts 0.118 away from it and
    // after 0.3 s is 0.18 beyond it, turned by -216 degrees.
    _to[i]->myT()->SetLocalPosition(Pieces[i].offset - Pieces[i].offset.Normalized() * time);
    _to[i]->myT()->SetLocalAngles({0, 0, Pieces[i].degreesPerSecond * time});
  }
}

Pool<ObstacleHP2Explode>& ObstacleHP2Explode::pool() {
  return pools->cracks;
}

void ObstacleHP2Explode::_Build() {
  _to = _AddSprite(Tex::main::ObstacleBlockA, 0.25f);
}

void ObstacleHP2Explode::Explode(Vector3 pos, int32_t hp, bool normal) {
  _Prepare();
  _to->ReInit((normal ? Tex::main::ObstacleBlockA : Tex::main::ObstacleNT_BlockA) + (hp == 2 ? 1 : 0));
  // With hp 3 the sprite has the first texture, with hp 2 the one after it. For other values it
  // stays hidden.
  _to->myGO()->SetActive(hp == 2 || hp == 3);
  _Play(pos, 0.4f);
}

void ObstacleHP2Explode::_Update(float time) {
  // The last keys match the 0.4 s that Explode passes to _Play, so change them together. The layer
  // is 0.4 up at 0.2 s and ends at 0.2.
  static const engine::Curve Turn({{0, 0}, {0.4f, 270}}), Jump({{0, 0}, {0.2f, 0.4f}, {0.4f, 0.2f}});
  _to->myT()->SetLocalAngles({0, 0, Turn.At(time)});
  _to->myT()->SetLocalPosition({0, Jump.At(time)});
}

}  // namespace GP
