/*
 * Turns the text of a controller into layers, states and tracks, and works out the values of a
 * track at a given time. ControllerReader does its whole work in its constructor: each line adds
 * to the latest layer or state, and a second pass checks followers and fills in lengths. Errors
 * are gathered instead of stopping the reading, and `Read` gives null if there were any. Classes
 * and fields are looked up while reading, so playing needs no names for them.
 */
#include "engine/animation/AnimatorController.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/objects/IndentedText.h"
#include "engine/platform/Log.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

using Track = AnimatorController::Track;
using State = AnimatorController::State;

// Splits at commas, so "0 true, 0.8 false" gives two steps and a value can't contain a comma
// itself.
bool ReadSteps(const Type& type, std::string_view text, AnimatorController::Steps* steps) {
  while (!text.empty()) {
    size_t end = std::min(text.find(','), text.size());
    std::string_view key = text.substr(0, end);
    // The last key has no comma behind it, hence the limit.
    text.remove_prefix(std::min(end + 1, text.size()));
    key.remove_prefix(std::min(key.find_first_not_of(' '), key.size()));
    float time = 0;
    Value value = Value::Of(type);
    if (!ReadText(TypeOf<float>(), &time, TakeWord(&key)) || !ReadText(type, value.Data(), key)) return false;
    // `Track::Write` searches from the back and `End` takes the last step, so times must not fall.
    // Equal ones are allowed, and the later step wins.
    if (!steps->empty() && time < steps->back().first) return false;
    steps->emplace_back(time, std::move(value));
  }
  // At least one step is required, as `End` and `Write` use the last one unasked.
  return !steps->empty();
}

class ControllerReader {
 public:
  ControllerReader(std::string_view text, std::string* errors, std::vector<AnimatorController::Layer>* layers)
      : _errors(errors), _layers(*layers) {
    for (const auto& line : IndentedText(text, errors).lines) {
      _line = line.number;
      _ReadLine(line.level, line.text);
    }
    // Waits for the last line, since a state may be followed by one further down. The follower
    // must be in the same layer, where `Play` will look for it.
    for (auto& layer : _layers)
      for (State& state : layer.states) {
        if (!state.next.empty() && !layer.Find(state.next))
          _Error("the state " + state.name + " is followed by an unknown one");
        // Without a "length" line it is still 0. Keys up to 0.5 and an event at 0.8 then make it
        // 0.8; with nothing to go by it becomes 1, because the animator divides by it.
        if (state.length > 0) continue;
        for (const Track& track : state.tracks) state.length = std::max(state.length, track.End());
        for (const auto& event : state.events) state.length = std::max(state.length, event.time);
        if (state.length <= 0) state.length = 1;
      }
    if (_layers.empty()) _Error("there is no layer");
  }

 private:
  void _Error(const std::string& what) { IndentedText::AddError(_errors, _line, what); }

  // The level decides what a line may be: 0 a layer, 1 a state, and from 2 on something that
  // belongs to the latest state.
  void _ReadLine(size_t level, std::string_view text) {
    std::string_view whole = text, key = TakeWord(&text);
    if (level == 0 && key == "layer") {
      _layers.emplace_back();
    } else if (level == 1 && key == "state" && !_layers.empty()) {
      _layers.back().states.emplace_back().name = text;
      _object.clear();
    } else if (level < 2 || _layers.empty() || _layers.back().states.empty()) {
      _Error("a layer or a state is expected");
    } else {
      // A line back at level 2 ends the block of an "on" line; deeper ones keep its object.
      if (level == 2) _object.clear();
      if (!_ReadStateLine(&_layers.back().states.back(), key, text))
        _Error("can't read \"" + std::string(whole) + "\"");
    }
  }

  // Returns false for a line that can't be read, and the caller reports it. A key that is none of
  // the known words is taken for a field.
  bool _ReadStateLine(State* state, std::string_view key, std::string_view text) {
    if (key == "on") {
      // Quotation marks keep spaces at the end of a name.
      bool quoted = text.size() >= 2 && text.starts_with('"') && text.ends_with('"');
      _object = quoted ? text.substr(1, text.size() - 2) : text;
      return !_object.empty();
    }
    if (key == "loop") return state->loops = text.empty();
    if (key == "then") return !(state->next = text).empty();
    if (key == "speed") return ReadText(TypeOf<float>(), &state->speed, text) && state->speed > 0;
    if (key == "length") return ReadText(TypeOf<float>(), &state->length, text) && state->length > 0;
    if (key == "behaviour") {
      const ClassInfo* info = ClassInfo::ByName(text);
      // Checked here because `Animator::_Enter` calls `makeShared` and casts the result without
      // asking.
      if (!info || !info->makeShared || !info->IsA(StateBehaviour::Class())) return false;
      state->behaviours.push_back(info);
      return true;
    }
    if (key == "event") {
      auto& event = state->events.emplace_back();
      // "0.25 PlayEffect 3" is taken apart word by word; what remains after the method, spaces
      // included, is the argument.
      bool timed = ReadText(TypeOf<float>(), &event.time, TakeWord(&text));
      event.method = TakeWord(&text);
      event.argument = text;
      return timed && event.time >= 0 && !event.method.empty();
    }
    return _ReadTrack(state, key, text);
  }

  bool _ReadTrack(State* state, std::string_view field, std::string_view keys) {
    Track track;
    track.object = _object;
    const ClassInfo* info = &SceneObject::Class();
    size_t dot = field.find('.');
    // In "position.y" the first part is a field of the object, so the whole is a path in it. In
    // "Panel.alpha" it isn't, so Panel must be a component class and alpha its field. A field of
    // the object thus goes before a class of the same name.
    if (!info->Find(field.substr(0, dot))) {
      if (dot == std::string_view::npos) return false;
      info = track.component = ClassInfo::ByName(field.substr(0, dot));
      field.remove_prefix(dot + 1);
      if (!info || !info->IsA(Component::Class())) return false;
    }
    track.field = FieldPath(*info, field);
    if (!track.field) return false;

    if (keys.find_first_not_of(' ') == keys.npos) return false;
    const Type& type = track.field.GetType();
    // Colours blend in a Gradient and numbers in a Curve; booleans and all other types change in
    // steps.
    if (&type == &TypeOf<Color>()) {
      if (!track.values.emplace<Gradient>().FromText(keys)) return false;
    } else if (track.field.IsNumber() && type.kind != Type::Boolean) {
      if (!track.values.emplace<Curve>().FromText(keys)) return false;
    } else if (!ReadSteps(type, keys, &track.values.emplace<AnimatorController::Steps>())) {
      return false;
    }
    state->tracks.push_back(std::move(track));
    return true;
  }

  std::string* _errors;
  std::vector<AnimatorController::Layer>& _layers;
  std::string _object;  // of the present "on" line
  int _line = 0;
};

}  // namespace

// Curve and Gradient are told from Steps by their `keys` member. Without keys they end at 0, while
// Steps hold at least one.
float Track::End() const {
  return std::visit(
      [](const auto& keyed) {
        if constexpr (requires { keyed.keys; })
          return keyed.keys.empty() ? 0 : keyed.keys.back().time;
        else
          return keyed.back().first;
      },
      values);
}

void Track::Write(void* target, float time) const {
  if (auto* curve = std::get_if<Curve>(&values)) {
    field.WriteNumber(target, static_cast<double>(curve->At(time)));
  } else if (auto* gradient = std::get_if<Gradient>(&values)) {
    Color color = gradient->At(time);
    field.Write(target, &color);
  } else {
    const auto& steps = std::get<AnimatorController::Steps>(values);
    // Finds the last step that isn't later than `time`: with steps at 0 and 0.8, 0.5 gives the
    // first and 0.8 the second. Before the first key, the first value holds.
    size_t i = steps.size() - 1;
    while (i > 0 && steps[i].first > time) --i;
    field.Write(target, steps[i].second.Data());
  }
}

// `errors` must be given and be empty beforehand, since any text in it makes the result null.
std::shared_ptr<AnimatorController> AnimatorController::Read(std::string_view text, std::string* errors) {
  auto controller = Loaded::Make<AnimatorController>();
  ControllerReader reader(text, errors, &controller->layers);
  return errors->empty() ? controller : nullptr;
}

std::shared_ptr<AnimatorController> AnimatorController::ReadResource(const std::string& bytes,
                                                                     const std::string& path) {
  std::string errors;
  auto controller = Read(bytes, &errors);
  if (controller) controller->name = path;
  if (!errors.empty()) Log::Error(path + ":\n" + errors);
  return controller;
}

// If several layers have a state of this name, the first layer counts.
float AnimatorController::LengthOf(std::string_view state) const {
  for (const Layer& layer : layers)
    if (const State* found = layer.Find(state)) return found->length;
  return 0;
}

float AnimatorController::LongestLength() const {
  float longest = 0;
  for (const Layer& layer : layers)
    for (const State& state : layer.states) longest = std::max(longest, state.length);
  return longest;
}

// The pointer leads into `states`, and animators keep it while they play, so the list must not
// change after loading.
const State* AnimatorController::Layer::Find(std::string_view stateName) const {
  for (const State& state : states)
    if (state.name == stateName) return &state;
  return nullptr;
}

}  // namespace engine
