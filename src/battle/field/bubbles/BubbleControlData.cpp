/*
 * Holds the numbers of one spawn area and turns them from text to fields and back. The reading
 * constructor and GetSaveData both walk the fields through EachField, so a saved line, once split
 * at its bars, reads back in the same order. The last four functions convert positions and sizes
 * between their edited and saved forms.
 */
#include "battle/field/bubbles/BubbleControlData.h"

#include <stdexcept>

#include "foundation/numbers/NumberText.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Vector2;

namespace {

// The fields of a line, in their order.
template <class Area, class Visit>
void EachField(Area& area, Visit visit) {
  // Changing the order here changes the meaning of lines already saved.
  for (auto* number : {&area.position.x, &area.position.y, &area.size.x, &area.size.y}) visit(*number);
  for (auto* number :
       {&area.rate, &area.gimmickNet, &area.gimmickSplit, &area.gimmickChangeDirection, &area.gimmickHeal,
        &area.normalMinNum, &area.normalMaxNum, &area.gimmickMinNum, &area.gimmickMaxNum})
    visit(*number);
}

constexpr Vector2 DesignSize{SymbolicConstant::WidaCamWidth, SymbolicConstant::WidaCamHeight};

}  // namespace

BubbleControlData::BubbleControlData(std::span<const std::string_view> data) {
  size_t next = 0;
  EachField(*this, [&]<class N>(N& field) {
    // The field's own type decides how its text is read. A missing or unreadable entry throws,
    // while entries after the thirteenth are ignored.
    std::optional<N> number = next < data.size() ? ReadNumber<N>(data[next++]) : std::nullopt;
    if (!number) throw std::invalid_argument("a spawn area needs thirteen numbers");
    field = *number;
  });
}

BubbleControlData::BubbleControlData(float posX, float posY, float sizeW, float sizeH, int32_t rate_,
                                     int32_t net, int32_t split, int32_t changeDirection, int32_t heal,
                                     int32_t normalMin, int32_t normalMax, int32_t gimmickMin,
                                     int32_t gimmickMax)
    : position(posX, posY),
      size(sizeW, sizeH),
      rate(rate_),
      gimmickNet(net),
      gimmickSplit(split),
      gimmickChangeDirection(changeDirection),
      gimmickHeal(heal),
      normalMinNum(normalMin),
      normalMaxNum(normalMax),
      gimmickMinNum(gimmickMin),
      gimmickMaxNum(gimmickMax) {}

std::string BubbleControlData::GetSaveData() const {
  std::string line;
  EachField(*this, [&line](auto field) {
    char text[32];
    if (!line.empty()) line += '|';
    // Without a given precision, to_chars writes the shortest text that reads back as the same
    // float.
    line.append(text, std::to_chars(text, text + sizeof text, field).ptr);
  });
  return line;
}

bool BubbleControlData::Allows(GP::BubbleType type) const {
  switch (type) {
    case GP::BubbleType::Split:
      return gimmickSplit != 0;
    case GP::BubbleType::ChangeDirection:
      return gimmickChangeDirection != 0;
    case GP::BubbleType::Net:
      return gimmickNet != 0;
    case GP::BubbleType::Heal:
      return gimmickHeal != 0;
    // Kinds without a switch of their own, such as Norm and DmgX2, are allowed everywhere.
    default:
      return true;
  }
}

// An edited x of 0 is saved as -200, and a y of 189.33333 as about 1. The z is dropped.
Vector2 BubbleControlData::EditPosDataToSavePosData(engine::Vector3 vec) {
  return {vec.x * 0.0053124903f - 200, vec.y * 0.00528169f};
}

engine::Vector3 BubbleControlData::SavePosDataToEditPosData(Vector2 vec) {
  return {(vec.x + 200) * 188.23563f, vec.y * 189.33333f};
}

// Sizes are saved as shares of the design size, so half its width becomes 0.5.
Vector2 BubbleControlData::EditSizeDataToSaveSizeData(Vector2 vec) {
  return {vec.x / DesignSize.x, vec.y / DesignSize.y};
}

Vector2 BubbleControlData::SaveSizeDataToEditSizeData(Vector2 vec) {
  return vec * DesignSize;
}

namespace GP {
DESCRIBE(BubbleControl, engine::Component)
}
