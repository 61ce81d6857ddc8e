/*
 * Turns a parsed export into flat records that can be stored, and later into points in the scene.
 * `ViewAnimData` first renumbers the layers, because the records rely on that numbering, then
 * lists nested compositions after the ones that show them. `AnimData` stores each layer's values
 * per frame, with y upward and relative to an origin. Once the items are known, `Init` scales
 * these to the camera and joins the separate axes into vectors.
 */
#include "ui/anim/ViewAnimData.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "ui/anim/AEItem.h"

using engine::Vector2;
using engine::Vector3;

// `frameNum` and the joined vectors are not described here, as `Init` makes them from these
// fields.
DESCRIBE(AnimData, engine::NoBase, {"name", &AnimData::name}, {"angle", &AnimData::angle},
         {"alpha", &AnimData::alpha}, {"startAngle", &AnimData::startAngle},
         {"startAlpha", &AnimData::startAlpha}, {"startTime", &AnimData::startTime},
         {"endTime", &AnimData::endTime}, {"timePerFrameInvert", &AnimData::timePerFrameInvert},
         {"parent", &AnimData::parent}, {"index", &AnimData::index}, {"posX", &AnimData::posX},
         {"posY", &AnimData::posY}, {"scaleX", &AnimData::scaleX}, {"scaleY", &AnimData::scaleY},
         {"pivotX", &AnimData::pivotX}, {"pivotY", &AnimData::pivotY},
         {"compositionWidth", &AnimData::compositionWidth},
         {"compositionHeight", &AnimData::compositionHeight}, {"startPosX", &AnimData::startPosX},
         {"startPosY", &AnimData::startPosY}, {"startScaleX", &AnimData::startScaleX},
         {"startScaleY", &AnimData::startScaleY}, {"startPivotX", &AnimData::startPivotX},
         {"startPivotY", &AnimData::startPivotY}, {"blendMode", &AnimData::blendMode})
DESCRIBE(ViewAnimData, engine::NoBase, {"data", &ViewAnimData::data}, {"name", &ViewAnimData::name},
         {"duration", &ViewAnimData::duration})
DESCRIBE(ViewAnimDatas, engine::NoBase, {"data", &ViewAnimDatas::data}, {"name", &ViewAnimDatas::name})

// ---- A layer

AnimData::AnimData(const AECompositionTemplate& composition, const AELayerTemplate& layer, int32_t index_,
                   int32_t startIndex, int32_t parentOverride, float wholeWidth, float wholeHeight)
    : name(layer.name),
      startTime(layer.inTime),
      endTime(layer.outTime),
      timePerFrameInvert(1 / composition.frameDuration),
      index(index_),
      compositionWidth(wholeWidth >= 0 ? wholeWidth : composition.width),
      compositionHeight(wholeHeight >= 0 ? wholeHeight : composition.height),
      blendMode(layer.blending) {
  const AELayerTemplate* parentLayer = layer.parent != 0 ? &composition.GetLayer(layer.parent) : nullptr;
  // A parent within the composition becomes a record index: number 2, with records starting at 5,
  // is record 6. Without one, the record that shows this composition is the parent, or −1 in the
  // main one.
  parent = parentLayer ? layer.parent - 1 + startIndex : parentOverride;
  // Positions count from the parent's anchor in the same frame, from the lower left corner of the
  // main composition, or from the centre of a nested one. In a main composition 600 high, a y of
  // 100 becomes 500.
  auto origin = [&](size_t frame) -> Vector2 {
    if (parentLayer) return parentLayer->frames.at(frame).pivot.xy();
    if (parentOverride == -1) return {0, composition.height};
    return {composition.width / 2, composition.height / 2};
  };
  // `written` is the value as the export has it, `convert` makes ours of it.
  auto take = [&](float& start, std::vector<float>& values, auto written, auto convert) {
    start = convert(written(layer.frames.at(0)), 0);
    // A value that is equal in all frames keeps only its start and an empty list. The values 1, 1,
    // 2 are stored as 1, 1, 2, 2.
    if (std::ranges::adjacent_find(layer.frames, std::not_equal_to(), written) == layer.frames.end()) return;
    for (size_t i = 0; i < layer.frames.size(); ++i) values.push_back(convert(written(layer.frames[i]), i));
    // Gives the last frame something to blend towards; `GetFrameNum` takes it off again.
    values.push_back(values.back());
  };
  using Frame = const AEFrameTemplate&;
  const float middleX = float(layer.width) / 2, middleY = float(layer.height) / 2;
  auto same = [](float value, size_t) { return value; };
  take(
      startPosX, posX, [](Frame f) { return f.position.x; },
      [&](float x, size_t i) { return x - origin(i).x; });
  take(
      startPosY, posY, [](Frame f) { return f.position.y; },
      [&](float y, size_t i) { return origin(i).y - y; });
  take(
      startScaleX, scaleX, [](Frame f) { return f.scale.x; }, same);
  take(
      startScaleY, scaleY, [](Frame f) { return f.scale.y; }, same);
  // The angle changes its sign because y now points upward.
  take(
      startAngle, angle, [](Frame f) { return -f.rotation; }, same);
  take(
      startAlpha, alpha, [](Frame f) { return f.opacity / 100; }, same);
  // Measured from the layer's centre: 30 in a width of 100 gives −20.
  take(
      startPivotX, pivotX, [&](Frame f) { return f.pivot.x - middleX; }, same);
  take(
      startPivotY, pivotY, [&](Frame f) { return middleY - f.pivot.y; }, same);
}

int32_t AnimData::GetFrameNum() const {
  // The constructor makes all filled lists equally long, so the first one found is enough.
  for (const std::vector<float>* values : {&posX, &posY, &scaleX, &scaleY, &angle, &alpha, &pivotX, &pivotY})
    if (!values->empty()) return int32_t(values->size()) - 1;
  return 0;
}

void AnimData::Init(const AEItem& item, const AEItem* parentItem) {
  frameNum = GetFrameNum();
  auto join = [](const std::vector<float>& xs, const std::vector<float>& ys, Vector2 start, Vector2 factor,
                 Vector2 origin, Vector3* first) {
    auto convert = [&](float x, float y) {
      return Vector3(origin.x + x * factor.x, origin.y + y * factor.y, 0);
    };
    *first = convert(start.x, start.y);
    std::vector<Vector3> joined;
    // If only one axis changes, the other supplies its start value for each point.
    for (size_t i = 0; i < std::max(xs.size(), ys.size()); ++i)
      joined.push_back(convert(i < xs.size() ? xs[i] : start.x, i < ys.size() ? ys[i] : start.y));
    return joined;
  };
  const AEItemInfo& info = item.info;
  const Vector2 toCamera{info.camWidth / compositionWidth, info.camHeight / compositionHeight};
  Vector2 toParent = toCamera, origin{info.camLeft, info.camBottom};
  if (parentItem) {
    // The parent's scale acts on local positions, so its present value is divided out and must not
    // be 0. With a scale of 2, a factor of 0.01 becomes 0.005.
    Vector3 parentScale = parentItem->myT()->LocalScale();
    toParent = {toCamera.x / parentScale.x, toCamera.y / parentScale.y};
    origin = {};
  }
  pos = join(posX, posY, {startPosX, startPosY}, toParent, origin, &startPos);
  // The item's present scale counts as 100 percent, so `Init` has to run while the item is at its
  // resting size.
  scale = join(scaleX, scaleY, {startScaleX, startScaleY}, item.myT()->LocalScale().xy(), {}, &startScale);
  pivot = join(pivotX, pivotY, {startPivotX, startPivotY}, toCamera, {}, &startPivot);
}

// ---- An animation

static AECompositionTemplate& Nested(AEAnimationData& animation, int32_t id) {
  AECompositionTemplate* nested = animation.getCompositionById(id);
  if (!nested) throw std::invalid_argument("no composition " + std::to_string(id));
  return *nested;
}

void ViewAnimData::SetLayerIndexes(AEAnimationData& animation) {
  std::vector<AECompositionTemplate*> compositions{&animation.composition};
  for (size_t next = 0; next < compositions.size(); ++next) {
    AECompositionTemplate& composition = *compositions[next];
    // A composition shown by several layers is numbered once, and one that contains itself does
    // not keep the walk going.
    if (std::exchange(composition.isProcessedIndex, true)) continue;
    std::map<int32_t, int32_t> placeOf;
    int32_t place = 0;
    for (AELayerTemplate& layer : composition.layers) {
      placeOf[std::exchange(layer.index, place)] = place;
      ++place;
      if (layer.type == AELayerType::COMPOSITION) compositions.push_back(&Nested(animation, layer.id));
    }
    if (next == 0) continue;  // the main composition's parents stay
    // Parents still name the old indices. If the layer with index 7 is now at place 1, parent 7
    // becomes 2, since parents count from 1.
    for (AELayerTemplate& layer : composition.layers)
      if (layer.parent != 0 && placeOf.contains(layer.parent)) layer.parent = placeOf[layer.parent] + 1;
  }
}

ViewAnimData::ViewAnimData(AEAnimationData animation, std::string name_)
    : name(std::move(name_)), duration(animation.composition.duration) {
  constexpr size_t MostLayers = 10'000;
  SetLayerIndexes(animation);
  const AECompositionTemplate& main = animation.composition;
  // Each with the record of the layer that shows it.
  std::vector<std::pair<const AECompositionTemplate*, int32_t>> shown{{&main, -1}};
  for (size_t next = 0; next < shown.size(); ++next) {
    // Compositions that show each other would add records forever. The limit is tested between
    // compositions, so the list can pass it by the layers of one.
    if (data.size() > MostLayers) throw std::invalid_argument("compositions without end");
    // Copied, since adding to `shown` below may move its entries.
    auto [composition, parent] = shown[next];
    const auto start = int32_t(data.size());
    for (const AELayerTemplate& layer : composition->layers) {
      data.emplace_back(*composition, layer, int32_t(data.size()), start, parent, main.width, main.height);
      if (layer.type == AELayerType::COMPOSITION)
        shown.emplace_back(&Nested(animation, layer.id), data.back().index);
    }
  }
}

ViewAnimDatas::ViewAnimDatas(std::string name_, const std::vector<AEAnimationData>& animations,
                             const std::vector<std::string>& names)
    : name(std::move(name_)) {
  // Throws if there are fewer names than animations; surplus names are ignored.
  for (size_t i = 0; i < animations.size(); ++i) data.emplace_back(animations[i], names.at(i));
}
