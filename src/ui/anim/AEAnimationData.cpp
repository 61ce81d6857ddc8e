/*
 * Reads the XML export of an animation into compositions, layers and frames. `ParceAnimationData`
 * takes the timing from the root, then parses the main composition and the nested ones, each of
 * which parses its layers and their frames in turn. The helpers throw on missing or unreadable
 * input, and the single handler at the top turns that into an empty result, so no half-read
 * animation gets out. The record methods derive further values, such as change flags and frame
 * numbers, while the parser fills them in.
 */
#include "ui/anim/AEAnimationData.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/formats/Xml.h"
#include "foundation/numbers/NumberText.h"

using engine::Vector3;
using engine::XmlElement;

// ---- The records

void AEFrameTemplate::SetPosition(Vector3 v) {
  // Keeps both forms in step: (10, 20, 0) is also stored as (10, −20, 0). Writing `position`
  // directly would leave the other behind.
  position = v;
  positionOrrin = {v.x, -v.y, v.z};
}

// The flags start true and can only be cleared here, so a first frame counts as changed in every
// value. Scale is a factor: a step from 1 to 1.005 is below 0.01 and clears its flag.
void AEFrameTemplate::CompareToFrame(const AEFrameTemplate* previous) {
  if (!previous) return;
  constexpr float Same = 0.01f;
  IsScaleChanged &= Distance(scale, previous->scale) >= Same;
  IsPivotChnaged &= Distance(pivot, previous->pivot) >= Same;
  IsPositionChanged &= Distance(position, previous->position) >= Same;
  IsRotationChanged &= std::abs(rotation - previous->rotation) >= Same;
  IsOpcityChanged &= std::abs(opacity - previous->opacity) >= Same;
}

// Cuts four characters without looking for a dot: `star.png` becomes `star`, and a source of four
// characters or fewer becomes empty.
std::string AELayerTemplate::sourceNoExt() const {
  constexpr size_t Extension = 4;
  return source.substr(0, source.size() - std::min(source.size(), Extension));
}

void AELayerTemplate::setInOutTime(float in, float out, const AECompositionTemplate& composition) {
  auto frameAt = [&](float time) {
    // Clamped before the cast, since converting a float outside the range of `int32_t` is
    // undefined. With frames of 0.04, a time of 0.5 gives 12.5 and so frame 12.
    return int32_t(std::clamp(std::floor(time / composition.frameDuration), -1e9f, 1e9f));
  };
  inTime = in;
  outTime = out;
  inFrame = frameAt(in);
  outFrame = frameAt(out);
  // A layer that ends in the last frame gets the frame count as its end: of 50 frames, 49 becomes
  // 50.
  if (outFrame + 1 == composition.totalFrames) ++outFrame;
}

std::string AELayerTemplate::ToString() const {
  return " //layer id: " + std::to_string(id) + " index " + std::to_string(index) + " parent " +
         std::to_string(parent) + " " + name;
}

std::string AECompositionTemplate::ToString() const {
  std::string text = "  //AECompositionTemplate id " + std::to_string(id);
  for (const AELayerTemplate& layer : layers) text += layer.ToString();
  return text;
}

// The pointer leads into `usedComposition`, so adding another composition may invalidate it.
AECompositionTemplate* AEAnimationData::getCompositionById(int32_t id) {
  auto found = std::ranges::find(usedComposition, id, &AECompositionTemplate::id);
  return found == usedComposition.end() ? nullptr : &*found;
}

std::string AEAnimationData::ToString() const {
  std::string text = "composition " + composition.ToString() + " \nusedComposition ";
  for (const AECompositionTemplate& nested : usedComposition) text += nested.ToString();
  return text;
}

// ---- The reader. What is missing or unreadable throws a `std::logic_error`.

namespace {

const XmlElement& Meta(const XmlElement& element) {
  const XmlElement* meta = element.Child("meta");
  if (!meta) throw std::invalid_argument("meta");
  return *meta;
}

template <class Number>
Number GetNumber(const XmlElement& element, const char* attribute) {
  // For a missing attribute `at` throws `std::out_of_range`, which is a `std::logic_error` like
  // the exception below, so one handler catches both.
  std::optional<Number> number = ReadNumber<Number>(element.attributes.at(attribute));
  if (!number || !std::isfinite(double(*number))) throw std::invalid_argument(attribute);
  return *number;
}
constexpr auto GetFloat = &GetNumber<float>;
constexpr auto GetInt = &GetNumber<int32_t>;

Vector3 GetVector(const XmlElement& element) {
  return {GetFloat(element, "x"), GetFloat(element, "y"), GetFloat(element, "z")};
}

AEFrameTemplate ParseFrame(const XmlElement& element) {
  AEFrameTemplate frame;
  frame.index = GetInt(element, "frame");
  for (const XmlElement& property : element.children) {
    const std::string& name = property.attributes.at("name");
    if (name == AEPropertyType::ANCHOR_POINT) frame.pivot = GetVector(property);
    if (name == AEPropertyType::POSITION) frame.SetPosition(GetVector(property));
    // Percent become a factor, 150 giving 1.5. Opacity stays in percent until `AnimData` divides
    // it.
    if (name == AEPropertyType::SCALE) frame.scale = GetVector(property) * 0.01f;
    if (name == AEPropertyType::ROTATION) frame.rotation = GetFloat(property, "val");
    if (name == AEPropertyType::OPACITY) frame.opacity = GetFloat(property, "val");
  }
  return frame;
}

AELayerTemplate ParseLayer(const XmlElement& element, const AECompositionTemplate& composition) {
  const auto& attributes = element.attributes;
  AELayerTemplate layer;
  if (attributes.at("type") == "Composition") {
    layer.id = GetInt(element, "id");
  } else if (attributes.at("type") == "Footage") {
    layer.type = AELayerType::FOOTAGE;
    layer.source = attributes.at("source");
  } else {
    throw std::invalid_argument("type");
  }
  layer.index = GetInt(element, "index");
  layer.parent = attributes.at("parent") == "none" ? 0 : GetInt(element, "parent");
  layer.width = GetInt(element, "w");
  layer.height = GetInt(element, "h");
  layer.name = attributes.at("name");
  if (auto kind = attributes.find("sourceType"); kind != attributes.end() && kind->second != "FileSource") {
    if (kind->second != "SolidSource") throw std::invalid_argument("sourceType");
    layer.footageType = AEFootageType::SolidSource;
  }
  layer.blending = AEDataParcerWP8::ToBlendModeEnum(attributes.at("blending"));
  layer.setInOutTime(GetFloat(element, "inPoint"), GetFloat(element, "outPoint"), composition);
  for (const XmlElement& child : element.children) {
    AEFrameTemplate frame = ParseFrame(child);
    // Compared before it is added, so that the last frame is still the previous one. For the first
    // frame the index is −1, which gives null.
    frame.CompareToFrame(layer.GetFrame(layer.lastFrameIndex()));
    layer.addFrame(frame);
  }
  return layer;
}

AECompositionTemplate ParseComposition(const XmlElement& element, float frameDuration) {
  AECompositionTemplate composition;
  composition.id = GetInt(element, "id");
  composition.width = GetFloat(element, "w");
  composition.height = GetFloat(element, "h");
  composition.duration = GetFloat(Meta(element), "duration");
  composition.totalFrames = GetInt(Meta(element), "totalFrames");
  composition.frameDuration = frameDuration;
  // Layers come last, because `setInOutTime` needs the frame duration and frame count set above.
  for (const XmlElement& child : element.children)
    if (child.name == "layer") composition.addLayer(ParseLayer(child, composition));
  return composition;
}

}  // namespace

BlendMode AEDataParcerWP8::ToBlendModeEnum(std::string_view name) {
  // In the order of `BlendMode`.
  constexpr std::string_view names[] = {"NORMAL", "ADD",        "LIGHTEN",  "SCREEN",
                                        "DARKEN", "LINEARBURN", "MULTIPLY", "LINEARDODGE"};
  // The place in the list is the enum value, so the two must change together. An unknown name
  // gives `Normal` instead of an error.
  const auto* found = std::ranges::find(names, name);
  return found == std::end(names) ? BlendMode::Normal : BlendMode(found - names);
}

std::optional<AEAnimationData> AEDataParcerWP8::ParceAnimationData(std::string_view text) {
  std::optional<XmlElement> root = XmlElement::Read(text);
  if (!root) return std::nullopt;
  try {
    AEAnimationData data;
    data.frameDuration = GetFloat(Meta(*root), "frameDuration");
    data.totalFrames = GetInt(Meta(*root), "totalFrames");
    data.duration = GetFloat(Meta(*root), "duration");
    // Times are divided by this value when layers are read, so zero or less is refused before
    // that.
    if (data.frameDuration <= 0) return std::nullopt;
    for (const XmlElement& child : root->children) {
      if (child.name == "composition") data.composition = ParseComposition(child, data.frameDuration);
      if (child.name != "sub_items") continue;
      for (const XmlElement& nested : child.children)
        data.addComposition(ParseComposition(nested, data.frameDuration));
    }
    return data;
  } catch (const std::logic_error&) {
    return std::nullopt;
  }
}
