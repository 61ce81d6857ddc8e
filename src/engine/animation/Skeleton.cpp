/*
 * Turns the text of a figure into bones, slots and animations and ties its sprite names to an
 * atlas. The reader does all its work in its constructor, in one pass, and looks names up as it
 * meets them, so a bone must stand above the slots and tracks that name it. From then on things
 * refer to each other by their places in the lists, with −1 for none. `Read` needs no atlas and
 * leaves the sprites null; `ReadResource` loads the atlas and fills them in.
 */
#include "engine/animation/Skeleton.h"

#include <algorithm>

#include "engine/objects/IndentedText.h"
#include "engine/objects/Type.h"
#include "engine/platform/Log.h"

namespace engine {

namespace {

constexpr std::string_view NoSprite = "-";

template <class List>
int Place(const List& list, std::string_view name) {
  for (size_t i = 0; i < list.size(); ++i)
    if (list[i].name == name) return static_cast<int>(i);
  return -1;
}

template <class T>
bool ReadWord(std::string_view* text, T* value) {
  return ReadText(TypeOf<T>(), value, TakeWord(text));
}

class SkeletonReader {
 public:
  SkeletonReader(std::string_view text, std::string* errors, Skeleton* skeleton) : _skeleton(*skeleton) {
    for (const auto& line : IndentedText(text, errors).lines) {
      std::string_view rest = line.text, key = TakeWord(&rest);
      // An indented line goes to the last animation unless bones are being read: `_bones` fills
      // with the first bone and empties at the next line of level 0 that is none.
      bool inAnimation = line.level > 0 && _bones.empty() && !_skeleton.animations.empty();
      if (!(inAnimation ? _ReadAnimationLine(line.level, key, rest) : _ReadLine(line.level, key, rest)))
        IndentedText::AddError(errors, line.number, "can't read \"" + std::string(line.text) + "\"");
    }
    for (auto& animation : _skeleton.animations) {
      // Sorted stably, so events at the same time are told in the order of the text.
      std::stable_sort(animation.events.begin(), animation.events.end(),
                       [](const auto& a, const auto& b) { return a.first < b.first; });
      if (animation.length <= 0) animation.length = _lastKeys[&animation - _skeleton.animations.data()];
    }
    // Only now, since `origin` may stand below the bones. With origin 160 380, a bone at 160 300
    // gets 0 80: y turns upward.
    for (Skeleton::Bone& bone : _skeleton.bones)
      bone.place = {bone.place.x - _skeleton.origin.x, _skeleton.origin.y - bone.place.y};
  }

 private:
  bool _ReadLine(size_t level, std::string_view key, std::string_view text) {
    if (key == "bone") {
      // A level may go deeper by one step at most. Cutting the path to `level` leaves the parent
      // at its end: after body (0) and head (1), another bone of level 1 keeps only body and hangs
      // on it.
      if (level > _bones.size()) return false;
      _bones.resize(level);
      Skeleton::Bone bone{std::string(TakeWord(&text)), level > 0 ? _bones.back() : -1, {}};
      _bones.push_back(static_cast<int>(_skeleton.bones.size()));
      // Looked up before the bone is in the list, or it would find itself. A bad bone is added all
      // the same, so that its children don't fail as well.
      bool read = Place(_skeleton.bones, bone.name) < 0 && ReadWord(&text, &bone.place.x) &&
                  ReadWord(&text, &bone.place.y);
      _skeleton.bones.push_back(std::move(bone));
      return read;
    }
    if (level > 0) return false;
    _bones.clear();
    if (key == "picture") return !(_skeleton.picture = text).empty();
    if (key == "origin") return ReadWord(&text, &_skeleton.origin.x) && ReadWord(&text, &_skeleton.origin.y);
    if (key == "scale") return ReadWord(&text, &_skeleton.scale) && _skeleton.scale > 0;
    if (key == "mix") return ReadWord(&text, &_skeleton.mix) && _skeleton.mix >= 0;
    if (key == "slot") {
      std::string_view name = TakeWord(&text), bone = TakeWord(&text);
      // A slot without a third word shows the layer of its own name. An unknown bone leaves −1
      // here, but the error makes `Read` drop the whole figure.
      _skeleton.slots.push_back(
          {std::string(name), Place(_skeleton.bones, bone), _SpriteNumber(text.empty() ? name : text)});
      return _skeleton.slots.back().bone >= 0;
    }
    if (key == "animation") {
      _skeleton.animations.emplace_back().name = text;
      _lastKeys.push_back(0);
      return !text.empty();
    }
    return false;
  }

  bool _ReadAnimationLine(size_t level, std::string_view key, std::string_view text) {
    Skeleton::Animation& animation = _skeleton.animations.back();
    if (level != 1) return false;
    if (key == "length") return ReadWord(&text, &animation.length) && animation.length > 0;
    if (key == "event") {
      float time = 0;
      if (!ReadWord(&text, &time) || time < 0 || text.empty()) return false;
      animation.events.emplace_back(time, text);
      return _NoteKey(time);
    }
    // Cut at the last dot, so a name may have dots itself. Without one `what` is empty and the
    // line is refused further down.
    size_t dot = std::min(key.rfind('.'), key.size());
    std::string_view what = key.substr(std::min(dot + 1, key.size()));
    key = key.substr(0, dot);

    const auto& parts = Skeleton::Parts;
    auto part = static_cast<size_t>(std::find(parts.begin(), parts.end(), what) - parts.begin());
    if (part < parts.size()) {
      Skeleton::BoneTrack track{Place(_skeleton.bones, key), part, {}};
      if (track.bone < 0 || !track.curve.FromText(text) || track.curve.keys.empty()) return false;
      _NoteKey(track.curve.keys.back().time);
      animation.bones.push_back(std::move(track));
      return true;
    }
    int slot = Place(_skeleton.slots, key);
    if (slot < 0) return false;
    if (what == "color") {
      Skeleton::ColorTrack track{slot, {}};
      if (!track.gradient.FromText(text) || track.gradient.keys.empty()) return false;
      _NoteKey(track.gradient.keys.back().time);
      animation.colors.push_back(std::move(track));
      return true;
    }
    if (what == "picture")
      return _ReadSteps(text, &animation.sprites.emplace_back(slot),
                        [this](std::string_view word, int* value) {
                          *value = _SpriteNumber(word);
                          return true;
                        });
    if (what == "order")
      return _ReadSteps(text, &animation.orders.emplace_back(slot), [](std::string_view word, int* value) {
        return ReadText(TypeOf<int>(), value, word);
      });
    return false;
  }

  template <class Read>
  bool _ReadSteps(std::string_view text, Skeleton::Steps* steps, Read read) {
    // For "0 A, 1.8 B" the first round takes "0 A" and leaves " 1.8 B", whose blank goes in the
    // next. Equal times are allowed, falling ones not, as `Steps::At` searches by them.
    while (!text.empty()) {
      std::string_view key = text.substr(0, text.find(','));
      text.remove_prefix(std::min(key.size() + 1, text.size()));
      key.remove_prefix(std::min(key.find_first_not_of(' '), key.size()));
      std::pair<float, int> step;
      if (!ReadWord(&key, &step.first) || !read(TakeWord(&key), &step.second)) return false;
      if (!steps->keys.empty() && step.first < steps->keys.back().first) return false;
      steps->keys.push_back(step);
      _NoteKey(step.first);
    }
    return !steps->keys.empty();
  }

  bool _NoteKey(float time) {
    _lastKeys.back() = std::max(_lastKeys.back(), time);
    return true;
  }

  // The same name gets the same number wherever it is used, so each sprite is looked up in the
  // atlas once.
  int _SpriteNumber(std::string_view name) {
    if (name == NoSprite) return -1;
    auto& names = _skeleton.spriteNames;
    auto known = std::find(names.begin(), names.end(), name);
    if (known == names.end()) known = names.insert(names.end(), std::string(name));
    return static_cast<int>(known - names.begin());
  }

  Skeleton& _skeleton;
  std::vector<int> _bones;  // from the first level to the last one read; empty outside the bones
  std::vector<float> _lastKeys;
};

}  // namespace

// Needs at least one key, which the reader sees to. Before the first key its value holds already;
// of several at the same time the last one counts.
int Skeleton::Steps::At(float time) const {
  size_t i = keys.size() - 1;
  while (i > 0 && keys[i].first > time) --i;
  return keys[i].second;
}

std::shared_ptr<Skeleton> Skeleton::Read(std::string_view text, std::string* errors) {
  auto skeleton = std::make_shared<Skeleton>();
  SkeletonReader reader(text, errors, skeleton.get());
  skeleton->sprites.resize(skeleton->spriteNames.size());
  // `errors` must come in empty: whatever stands in it counts as a failure.
  return errors->empty() ? skeleton : nullptr;
}

std::shared_ptr<Skeleton> Skeleton::ReadResource(const std::string& bytes, const std::string& path) {
  std::string errors;
  auto skeleton = Read(bytes, &errors);
  if (skeleton) {
    skeleton->name = path;
    skeleton->atlas = Resources::Load<Atlas>(skeleton->picture);
    for (size_t i = 0; skeleton->atlas && i < skeleton->sprites.size(); ++i)
      skeleton->sprites[i] = skeleton->atlas->Find(skeleton->spriteNames[i]);
  }
  if (!errors.empty()) Log::Error(path + ":\n" + errors);
  return skeleton;
}

const Skeleton::Animation* Skeleton::Find(std::string_view animation) const {
  int place = Place(animations, animation);
  return place < 0 ? nullptr : &animations[static_cast<size_t>(place)];
}

}  // namespace engine
