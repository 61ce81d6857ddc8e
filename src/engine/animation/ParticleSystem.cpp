/*
 * Moves and draws the particles of each running system. Every frame `_Advance` ages and moves the
 * living ones, removes those that are over and, while the system plays, emits new ones by rate and
 * bursts. `follows` decides the space they live in: that of the object, turned into world places
 * on drawing, or the world itself from birth on. `Draw` and `GetBounds` both go through
 * `_EachCopy`, so the bounds are taken from the same trail places that are drawn.
 */
#include "engine/animation/ParticleSystem.h"

#include <algorithm>

#include "engine/math/Random.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"
#include "engine/scene/RunningList.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

namespace engine {

DESCRIBE(Span, NoBase, {"least", &Span::least}, {"most", &Span::most})

using Burst = ParticleSystem::Burst;
const ClassInfo& Burst::Class() {
  static const ClassInfo info =
      Describe<Burst, NoBase>("ParticleSystem::Burst", {{"time", &Burst::time}, {"count", &Burst::count}});
  return info;
}

DESCRIBE(ParticleSystem, SpriteRenderer, {"duration", &ParticleSystem::duration},
         {"loops", &ParticleSystem::loops}, {"playsAtOnce", &ParticleSystem::playsAtOnce},
         {"emits", &ParticleSystem::emits}, {"rate", &ParticleSystem::rate},
         {"bursts", &ParticleSystem::bursts}, {"lifetime", &ParticleSystem::lifetime},
         {"speed", &ParticleSystem::speed}, {"size", &ParticleSystem::size},
         {"angle", &ParticleSystem::angle}, {"direction", &ParticleSystem::direction},
         {"spread", &ParticleSystem::spread}, {"area", &ParticleSystem::area},
         {"gravity", &ParticleSystem::gravity}, {"drag", &ParticleSystem::drag},
         {"turn", &ParticleSystem::turn}, {"sizeOverLife", &ParticleSystem::sizeOverLife},
         {"colorOverLife", &ParticleSystem::colorOverLife}, {"follows", &ParticleSystem::follows},
         {"wayX", &ParticleSystem::wayX}, {"wayY", &ParticleSystem::wayY}, {"trail", &ParticleSystem::trail})

namespace {
Global<RunningList<ParticleSystem>> runningParticles;
FrameStep advanceParticles(Phase::Animators, &ParticleSystem::AdvanceAll, 2);

constexpr size_t MostParticles = 2000;           // of one system
constexpr int TrailPieces = 8, MostCopies = 32;  // straight pieces, and the copies on each
constexpr float TrailSpacing = 0.12f;            // in sizes of the particle
}  // namespace

// A `most` that isn't above `least` is ignored.
float Span::Draw() const {
  return most > least ? Random::Range(least, most) : least;
}

// "2 5" gives 2 to 5 and "3" gives 3 for both. It reads into a copy, so a faulty text leaves the
// span as it was.
bool Span::FromText(std::string_view text) {
  size_t space = text.find(' ');
  Span read;
  if (!ReadText(TypeOf<float>(), &read.least, text.substr(0, space))) return false;
  read.most = read.least;
  if (space != text.npos && !ReadText(TypeOf<float>(), &read.most, text.substr(space + 1))) return false;
  *this = read;
  return true;
}

std::string Span::ToText() const {
  std::string text = WriteText(TypeOf<float>(), &least);
  return most == least ? text : text + " " + WriteText(TypeOf<float>(), &most);
}

void ParticleSystem::AdvanceAll() {
  runningParticles->Each([](ParticleSystem* system) { system->_Advance(Time::Delta()); });
}

void ParticleSystem::OnEnabled() {
  Renderer::OnEnabled();
  runningParticles->Add(this);
  if (playsAtOnce) Play();
}

void ParticleSystem::OnDisabled() {
  Renderer::OnDisabled();
  runningParticles->Remove(this);
  // Clears as well, so that old particles don't show up again when it is switched on.
  Stop(true);
}

void ParticleSystem::Play() {
  // Does nothing while playing; `Restart` begins anew. Particles left from an earlier run live on.
  if (_playing) return;
  _playing = true;
  _time = _waiting = 0;
}

// Without `clears` the living particles still move and run out, as `_Advance` handles them before
// it looks at `_playing`.
void ParticleSystem::Stop(bool clears) {
  _playing = false;
  if (clears) _particles.clear();
}

void ParticleSystem::Restart() {
  Stop(true);
  Play();
}

void ParticleSystem::_Emit(int count) {
  const Matrix4& toWorld = Object()->ToWorld();
  // At the limit, the rest of `count` is dropped and not made up for later.
  for (; count > 0 && _particles.size() < MostParticles; --count) {
    // The square root spreads the particles evenly over the ellipse; without it they would crowd
    // in the middle. The half makes `area` its full width and height.
    float around = Random::Range(0.f, 360.f) * Radians, out = std::sqrt(Random::Value()) / 2;
    // A direction of 90 with a spread of 30 gives headings from 75 to 105 degrees.
    float heading = (direction + Random::Range(-spread / 2, spread / 2)) * Radians;
    Particle particle{Vector2(Cos(around), Sin(around)) * area * out,
                      Vector2(Cos(heading), Sin(heading)) * speed.Draw(),
                      0,
                      lifetime.Draw(),
                      size.Draw(),
                      angle.Draw(),
                      turn.Draw(),
                      color};
    // Converted once at birth, so the particle stays behind when the object moves on. The size
    // takes the vertical scale alone.
    if (!follows) {
      particle.place = toWorld.Point(particle.place);
      particle.speed = toWorld.Direction(particle.speed);
      particle.size *= Object()->WorldScale().y;
    }
    _particles.push_back(particle);
  }
}

void ParticleSystem::_Advance(float seconds) {
  // Particles in the world have the object's scale in their speed, so gravity needs it too. Drag
  // can stop a particle but not turn it round: 5 over half a second would give −1.5 and is held at
  // 0.
  float fall = gravity * seconds * (follows ? 1 : Object()->WorldScale().y),
        kept = std::max(0.f, 1 - drag * seconds);
  for (Particle& particle : _particles) {
    particle.age += seconds;
    particle.speed.y -= fall;
    particle.speed *= kept;
    particle.place += particle.speed * seconds;
    particle.angle += particle.turn * seconds;
  }
  // Comes before the emitting, so new particles start at age 0 and first move in the next frame.
  std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
  if (!_playing) return;

  // Takes bursts after `from` and up to `to`, so one on the border between two frames fires once.
  // A burst at 0 has nothing before it and is let in when `from` is 0.
  auto passed = [this](float from, float to) {
    for (const Burst& burst : bursts)
      if (emits && (burst.time > from || (from == 0 && burst.time == 0)) && burst.time <= to)
        _Emit(burst.count);
  };
  float from = std::exchange(_time, _time + seconds);
  passed(from, std::min(_time, duration));
  // Keeps the fraction for later frames: a rate of 10 at 0.05 seconds a frame adds 0.5, which
  // makes one particle every second frame. Time after `duration` doesn't count.
  if (emits) _waiting += rate.Draw() * (std::min(_time, duration) - from);
  _Emit(static_cast<int>(_waiting));
  _waiting -= std::floor(_waiting);
  if (_time < duration) return;
  _playing = loops;
  // With a duration of 2, a time of 2.1 goes on at 0.1, and the bursts up to there fire in this
  // same frame. If it lands exactly on 0, the next frame fires those at 0.
  _time = loops && duration > 0 ? std::fmod(_time, duration) : 0;
  if (loops && _time > 0) passed(0, _time);
}

// The way curves give an offset on top of the simulated place. For particles in the world it is
// turned and scaled like the object.
Vector3 ParticleSystem::_PlaceOf(const Particle& particle, float life) const {
  if (wayX.keys.empty() && wayY.keys.empty()) return particle.place;
  Vector3 way(wayX.At(life), wayY.At(life));
  return particle.place + (follows ? way : Object()->ToWorld().Direction(way));
}

template <class DrawCopy>
void ParticleSystem::_EachCopy(const Particle& particle, DrawCopy draw) const {
  // Strength runs from 0 at the tail to 1 at the particle and stands for an earlier point of its
  // life: at life 0.5 with a trail of 0.2, strength 0.5 looks at 0.4. Only the way curves are
  // traced back, so without them the pieces have no length and add no copies.
  float life = particle.age / particle.lifetime;
  auto placeAt = [&](float strength) {
    return _PlaceOf(particle, std::max(0.f, life - trail * (1 - strength)));
  };
  for (int piece = 0; trail > 0 && particle.size > 0 && piece < TrailPieces; ++piece) {
    float from = static_cast<float>(piece) / TrailPieces, to = static_cast<float>(piece + 1) / TrailPieces;
    Vector3 start = placeAt(from), end = placeAt(to);
    // The spacing grows with the size: a piece 0.5 long at size 1 needs 0.5 / 0.12, rounded up to
    // 5 copies. The size is above 0 here, as the loop demands.
    float copies =
        std::min<float>(std::ceil(Distance(start, end) / (particle.size * TrailSpacing)), MostCopies);
    for (int i = 0; i < static_cast<int>(copies); ++i) {
      // The share stays below 1, since the end of a piece is the first copy of the next.
      float share = static_cast<float>(i) / copies;
      draw(placeAt(Lerp(from, to, share)), Lerp(from, to, share));
    }
  }
  // Drawn last, so the particle itself comes after its trail.
  draw(placeAt(1), 1.f);
}

Bounds ParticleSystem::GetBounds() const {
  float growth = 1;
  for (const Curve::Key& key : sizeOverLife.keys) growth = std::max(growth, key.value);
  Bounds bounds;
  for (const Particle& particle : _particles)
    _EachCopy(particle, [&, reach = Vector3(1, 1) * (particle.size * growth)](Vector3 place, float) {
      bounds.Include(place - reach);
      bounds.Include(place + reach);
    });
  if (!follows || bounds.Empty()) return bounds;
  Bounds inWorld;
  // All four corners are needed, because the object may be turned.
  for (float x : {bounds.min.x, bounds.max.x})
    for (float y : {bounds.min.y, bounds.max.y}) inWorld.Include(Object()->WorldPoint({x, y}));
  return inWorld;
}

void ParticleSystem::Draw(Painter& painter, int part) {
  const Sprite* shown = Atlas::Need(GetAtlas(), sprite);
  Rect uv = shown ? shown->uv : Rect{0, 0, 1, 1};
  float aspect = shown && shown->size.y > 0 ? shown->size.x / shown->size.y : 1;
  const Matrix4& toWorld = Object()->ToWorld();

  Painter::Look look = LookOf(part);
  for (const Particle& particle : _particles) {
    float life = particle.age / particle.lifetime;
    float half = particle.size / 2 * (sizeOverLife.keys.empty() ? 1 : sizeOverLife.At(life));
    Color shade = particle.color * colorOverLife.At(life);
    // Half the width as a turned vector; `up` below is the same one a quarter turn further, so no
    // second sine and cosine are needed.
    Vector2 turned = Vector2(Cos(particle.angle * Radians), Sin(particle.angle * Radians)) * half;
    _EachCopy(particle, [&](Vector3 middle, float strength) {
      // The trail gets thinner and fades towards its tail: at strength 0.5 the thickness is 0.625
      // and the alpha a quarter.
      float thickness = Lerp(0.25f, 1.f, strength);
      Vector2 right = turned * (aspect * thickness), up = Vector2(-turned.y, turned.x) * thickness;
      auto packed = Painter::Pack(shade.WithAlpha(shade.a * strength * strength));
      Painter::Vertex* vertex = painter.AddQuads(look, 1);
      // Each call fills the next of the quad's four vertices, so the calls must go round the
      // corners in order.
      auto put = [&](Vector2 corner, float u, float v) {
        Vector3 place = middle + Vector3(corner);
        *vertex++ = {follows ? toWorld.Point(place) : place, packed, {u, v}};
      };
      put(-right - up, uv.Left(), uv.Bottom());
      put(up - right, uv.Left(), uv.Top());
      put(right + up, uv.Right(), uv.Top());
      put(right - up, uv.Right(), uv.Bottom());
    });
  }
}

}  // namespace engine
