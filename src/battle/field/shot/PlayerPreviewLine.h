#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"

namespace engine {
class Material;
struct Mesh;
class SceneObject;
}  // namespace engine

namespace GP {

class GPMainLogic;
class ManagedLong;

// The dotted line that shows where a shot would go first. It knows walls and blocks, but no bubbles.
class PlayerPreviewLine : public engine::Owner {
 public:
  static constexpr size_t LINE_SEGMENT_MAX = 20;

  void Init(GPMainLogic* gp, const ManagedLong* shotLength);
  void Destroy();

  void Display(engine::Vector2 startPos, engine::Vector2 startDirection, float lineLengthRate);
  void Hide();
  bool isDisplaying = false;
  std::span<const engine::Vector3> line() const { return _LineBackup; }  // start and end of each piece

  // Its length, as a part of the shot's. The largest one counts.
  void SetPreviewLineLength(float newRate, engine::Identity key);
  void RemoveSetPreviewLineLength(engine::Identity key);
  float length() const { return _previewLineLength; }

 private:
  // One straight piece: opaque at its start, and from `fadeFrom` of its length on between two alphas.
  class PreviewLineSegment {
   public:
    void Init(const std::shared_ptr<engine::Material>& material);
    void Show(engine::Vector2 start, engine::Vector2 end);
    void SetFade(float fadeFrom, uint8_t startAlpha, uint8_t endAlpha);
    void Hide();
    float length = 0;

   private:
    engine::Ref<engine::SceneObject> _myT;
    std::shared_ptr<engine::Mesh> _mesh;
  };
  struct ModifyPreviewLineLength {
    float lengthRate;
    engine::Identity key;
  };

  void _CalcPreviewLineLength();
  bool _Trace(engine::Vector2 start, engine::Vector2 direction, float length, bool reflects);
  void _FadeEnd(size_t last);
  void _Scroll();

  GPMainLogic* _gp = nullptr;
  const ManagedLong* _shotLength = nullptr;
  float _previewLineLength = 1.5f;
  std::vector<ModifyPreviewLineLength> _modifyPreviewLineLength;
  std::shared_ptr<engine::Material> _material;
  std::array<PreviewLineSegment, LINE_SEGMENT_MAX> _lineSegments;
  std::vector<engine::Vector3> _LineBackup;
};

}  // namespace GP
