#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Curve.h"

namespace engine {

// A number that is drawn anew each time, as text "2 5", or "3" for always the same.
struct Span {
  static const ClassInfo& Class();

  constexpr Span(float always = 0) : least(always), most(always) {}
  constexpr Span(float least_, float most_) : least(least_), most(most_) {}
  float Draw() const;

  bool FromText(std::string_view text);
  std::string ToText() const;

  float least, most;
};

// Sends out many small copies of its sprite, each with a life of its own. Lengths are those of the object's
// space, times are seconds.
class ParticleSystem final : public SpriteRenderer {
 public:
  static const ClassInfo& Class();

  struct Burst {  // `count` particles at once, `time` after the beginning of each pass
    static const ClassInfo& Class();
    float time = 0;
    int count = 0;
  };

  float duration = 1;  // how long it sends them, in each pass
  bool loops = true;
  bool playsAtOnce = true;  // whenever it is switched on
  bool emits = true;
  Span rate = 10;  // particles a second
  std::vector<Burst> bursts;

  // How each one begins. Its colour is that of the sprite.
  Span lifetime = 1, speed = 1, size = 1, angle = 0;
  float direction = 90, spread = 360;  // in degrees: up, and all around
  Vector2 area;                        // they begin somewhere in this ellipse, by its width and height
  // How it goes on. The curve and the colours run from 0 to 1 over its life and are factors.
  float gravity = 0, drag = 0;  // downwards; the part of its speed that it loses in a second
  Span turn = 0;                // degrees a second
  Curve sizeOverLife;
  Gradient colorOverLife;
  // A way that is added to its place, over its life from 0 to 1. Its trail is the part of its life that it
  // has just gone along that way, drawn without gaps, however fast it flies.
  Curve wayX, wayY;
  float trail = 0;
  bool follows = false;  // they move with the object, also once they are on their way

  void Play();  // goes on, or begins anew after its end
  // Sends no more; those on their way go on, unless they are cleared.
  void Stop(bool clears = false);
  void Restart();
  bool IsPlaying() const { return _playing; }
  int Count() const { return static_cast<int>(_particles.size()); }

  Bounds GetBounds() const override;
  void Draw(Painter& painter, int part) override;
  void OnEnabled() override;
  void OnDisabled() override;

  // For the frame.
  static void AdvanceAll();

 private:
  struct Particle {
    Vector3 place, speed;
    float age, lifetime, size, angle, turn;
    Color color;
  };

  void _Advance(float seconds);
  void _Emit(int count);
  Vector3 _PlaceOf(const Particle& particle, float life) const;
  // Calls `draw` with the place and the strength, 0 to 1, of each copy: the trail's end first, the head last.
  template <class DrawCopy>
  void _EachCopy(const Particle& particle, DrawCopy draw) const;

  std::vector<Particle> _particles;
  float _time = 0;     // of the present pass
  float _waiting = 0;  // the part of a particle that is still to come
  bool _playing = false;
};

}  // namespace engine
