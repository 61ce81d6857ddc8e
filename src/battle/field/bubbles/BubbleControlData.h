#pragma once

#include <span>
#include <string>
#include <string_view>

#include "battle/BattleEnums.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

// A spawn area of the bubble field: where it lies, and what appears in it.
struct BubbleControlData {
  using Vector2 = engine::Vector2;

  Vector2 position;            // its upper left corner, in field units
  Vector2 size{0.25f, 0.25f};  // in parts of the design screen
  int32_t rate = 100;          // its share of what skills and the shot spawn, in percent
  int32_t gimmickNet = 1, gimmickSplit = 1, gimmickChangeDirection = 1,
          gimmickHeal = 1;  // 0 forbids the kind
  // How many bubbles the turns keep in it. A negative `normalMaxNum` is no bound.
  int32_t normalMinNum = 0, normalMaxNum = 1;
  int32_t gimmickMinNum = 0, gimmickMaxNum = 1;

  BubbleControlData() = default;
  // From the thirteen fields of a layout's line; throws std::invalid_argument for anything else.
  explicit BubbleControlData(std::span<const std::string_view> data);
  BubbleControlData(float posX, float posY, float sizeW, float sizeH, int32_t rate, int32_t gimmickNet,
                    int32_t gimmickSplit, int32_t gimmickChangeDirection, int32_t gimmickHeal,
                    int32_t normalMinNum, int32_t normalMaxNum, int32_t gimmickMinNum, int32_t gimmickMaxNum);
  std::string GetSaveData() const;  // that line

  bool Allows(GP::BubbleType type) const;  // by its flags; other kinds than the four gimmicks always

  // Between pixels from the middle of the design screen and the stored values.
  static Vector2 EditPosDataToSavePosData(engine::Vector3 vec);
  static engine::Vector3 SavePosDataToEditPosData(Vector2 vec);
  static Vector2 EditSizeDataToSaveSizeData(Vector2 vec);
  static Vector2 SaveSizeDataToEditSizeData(Vector2 vec);

  friend bool operator==(const BubbleControlData&, const BubbleControlData&) = default;
};

namespace GP {

// Holds a spawn area while it is edited. It takes no part in a battle.
class BubbleControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  BubbleControlData bubble_control_data;

  void Init(const BubbleControlData& data) { bubble_control_data = data; }
  const BubbleControlData& GetSaveData() const { return bubble_control_data; }
  void SetPos(engine::Vector2 pos) { bubble_control_data.position = pos; }
  void SetSize(engine::Vector2 size) { bubble_control_data.size = size; }
  void SetRate(int32_t rate) { bubble_control_data.rate = rate; }
  void SetGimmickNet(int32_t flag) { bubble_control_data.gimmickNet = flag; }
  void SetGimmickSplit(int32_t flag) { bubble_control_data.gimmickSplit = flag; }
  void SetGimmickChangeDirection(int32_t flag) { bubble_control_data.gimmickChangeDirection = flag; }
  void SetGimmickHeal(int32_t flag) { bubble_control_data.gimmickHeal = flag; }
  void SetNormalMinNum(int32_t number) { bubble_control_data.normalMinNum = number; }
  void SetNormalMaxNum(int32_t number) { bubble_control_data.normalMaxNum = number; }
  void SetGimmickMinNum(int32_t number) { bubble_control_data.gimmickMinNum = number; }
  void SetGimmickMaxNum(int32_t number) { bubble_control_data.gimmickMaxNum = number; }
};

}  // namespace GP
