#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/drawing/Atlas.h"
#include "engine/math/Curve.h"

namespace engine {

// A figure of pictures on bones, with its animations. The pictures are the layers of one drawing, so each is
// in its place already, and a bone is named by the point of the drawing that it turns about. As text:
//
//   picture Monsters/1           the atlas with the layers
//   origin 160 380               the point of the drawing where the object stands, from its top left
//   scale 6                      units of the object for a unit of the drawing
//   mix 0.2                      how long one animation passes over into the next
//   bone body 160 300
//     bone head 160 180          turns and moves with the body
//   slot BODY body               what is drawn, from the back to the front: a name and its bone
//   slot EYES head EYES_OPEN     with a layer of another name, or "-" for none at first; drawings may lack
//   some animation idle
//     length 2                   else up to the last key
//     event 0.5 hit
//     head.angle 0 0, 1 5, 2 0   degrees, a Curve; also x, y, scaleX, scaleY; all added to the drawing
//     EYES.picture 0 EYES_OPEN, 1.8 EYES_SHUT
//     EYES.color 0 #FFFFFF, 2 #FFFFFF00
//     ARM.order 0 0, 0.5 3       this many places further to the front
class Skeleton {
 public:
  static constexpr const char* Extension = ".skeleton";
  static std::shared_ptr<Skeleton> ReadResource(const std::string& bytes, const std::string& path);
  // Null for a text with errors; `errors` gets a line for each. It still lacks its pictures.
  static std::shared_ptr<Skeleton> Read(std::string_view text, std::string* errors);

  struct Bone {
    std::string name;
    int parent;     // before it in the list; −1 without one
    Vector2 place;  // from the origin, y upward
  };
  struct Slot {
    std::string name;
    int bone;
    int sprite;  // of `spriteNames`; −1: none
  };

  struct Steps {  // a value that changes at once
    int slot;
    std::vector<std::pair<float, int>> keys;
    int At(float time) const;
  };
  static constexpr std::array<std::string_view, 5> Parts{"x", "y", "angle", "scaleX", "scaleY"};
  struct BoneTrack {
    int bone;
    size_t part;  // of `Parts`
    Curve curve;
  };
  struct ColorTrack {
    int slot;
    Gradient gradient;
  };
  struct Animation {
    std::string name;
    float length = 0;
    std::vector<std::pair<float, std::string>> events;  // by time
    std::vector<BoneTrack> bones;
    std::vector<ColorTrack> colors;
    std::vector<Steps> sprites, orders;
  };

  const Animation* Find(std::string_view animation) const;  // null without one

  std::string name;
  std::string picture;
  std::shared_ptr<Atlas> atlas;
  Vector2 origin;
  float scale = 1, mix = 0;
  std::vector<Bone> bones;
  std::vector<Slot> slots;
  std::vector<Animation> animations;
  std::vector<std::string> spriteNames;
  std::vector<const Sprite*> sprites;  // of these names; null where the atlas lacks one
};

}  // namespace engine
