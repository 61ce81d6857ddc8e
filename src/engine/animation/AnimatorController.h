#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/math/Curve.h"
#include "engine/objects/FieldPath.h"
#include "engine/objects/Value.h"

namespace engine {

// The states that an animator can play, in layers: each changes fields over time. As text:
//
//   layer
//     state Appear
//       behaviour EndOfState           a StateBehaviour
//       event 0.25 PlayEffect 3        a method of the object's components, with an argument
//       then Idle                      the state that follows at its end; without one it holds its end
//       position.y 0 0, 0.5 20         a field of the animator's object: time and value of each key
//       Panel.alpha 0 0, 0.2 1         a field of a component
//       on Icon 1/Glow                 a child; what is indented below the line belongs to it
//         MeshRenderer.color 0 #FFFFFF, 1 #FFFFFF00
//         active 0 true, 0.8 false     what can't be blended changes at its keys
//     state Idle
//       loop
//       length 2                       else up to the last key, or a second without any
//       speed 0.5
//
// Numbers run through a Curve, colours through a Gradient. A state that begins to play looks its objects up.
class AnimatorController {
 public:
  static constexpr const char* Extension = ".animator";
  static std::shared_ptr<AnimatorController> ReadResource(const std::string& bytes, const std::string& path);
  // Null for a text with errors; `errors` gets a line for each.
  static std::shared_ptr<AnimatorController> Read(std::string_view text, std::string* errors);

  using Steps = std::vector<std::pair<float, Value>>;
  struct Track {
    std::string object;                    // its path; empty: the animator's own
    const ClassInfo* component = nullptr;  // null: a field of the object itself
    FieldPath field;
    std::variant<Curve, Gradient, Steps> values;

    float End() const;
    void Write(void* target, float time) const;
  };
  struct Event {
    float time = 0;
    std::string method, argument;
  };
  struct State {
    std::string name, next;
    float length = 0, speed = 1;
    bool loops = false;
    std::vector<const ClassInfo*> behaviours;
    std::vector<Event> events;
    std::vector<Track> tracks;
  };
  struct Layer {
    const State* Find(std::string_view stateName) const;  // null without one

    std::vector<State> states;  // the first one plays at the beginning
  };

  float LengthOf(std::string_view state) const;  // in seconds; 0 without one
  float LongestLength() const;

  std::string name;
  std::vector<Layer> layers;
};

}  // namespace engine
