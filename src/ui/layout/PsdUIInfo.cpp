/*
 * Turns a line of a layout into a layer placed in camera coordinates. `Init` copies the camera and
 * hands the line to `_ReadLine`, which cuts it at "~" and "," and passes the parts to virtual
 * setters, so that the layer's class decides what it can take. A logic error on the way leaves
 * `isValid` false. `PsdUIObjectInfo` gathers finished layers instead and borrows its place from
 * one of them.
 */
#include "ui/layout/PsdUIInfo.h"

#include "foundation/system/Debug.h"
#include "foundation/text/MParser.h"

namespace {

constexpr char AnchorKey = 'd', AnchorTargetKey = 'e', TextInfoKey = 'a', SlicedSpriteKey = 'b',
               RepeatedTexKey = 'c', BlendModeKey = 'h', InfoOnlyKey = 'f', UseThisSettingKey = 'i',
               RhombusColliderKey = 'j';

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  while (!text.empty()) {
    size_t end = std::min(text.find(separator), text.size());
    // Empty pieces are dropped, so "a,,b" gives two and "b" moves up to index 1. `_ReadLine`
    // relies on this when it looks at a part's first letter without checking its length.
    if (end > 0) pieces.push_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return pieces;
}

// Layouts count the nine places of a rectangle from 1 on; 0 is the top right, too.
engine::Pivot ToPivotEnum(std::string_view code) {
  // A 5 becomes the value 4, the middle: column 4 % 3 = 1 and row 4 / 3 = 1.
  int number = MParser::ToInt(code);
  if (number < 0 || number > 9) throw std::out_of_range("a pivot");
  return number == 0 ? engine::Pivot::TopRight : static_cast<engine::Pivot>(number - 1);
}

uint8_t ToByte(std::string_view text) {
  int value = MParser::ToInt(text);
  if (value < 0 || value > 255) throw std::out_of_range("a colour's part");
  return static_cast<uint8_t>(value);
}

}  // namespace

void PsdUIRectInfo::Init(const std::string& group, std::string_view line, const PsdUICamera& camera) {
  // The scale has to be there before the line is read, because `SetTextInfo` multiplies by it.
  static_cast<PsdUICamera&>(*this) = camera;
  uiGroupName = group;
  isValid = !group.empty();
  if (!isValid) return;
  try {
    if (!line.empty()) _ReadLine(line);
  } catch (const std::logic_error&) {
    isValid = false;
  }
  x = x * toXCamSpace + camLeft;
  y = y * toYCamSpace + camBottom;
  _width *= toXCamSpace;
  _height *= toYCamSpace;
}

void PsdUIRectInfo::_ReadLine(std::string_view line) {
  std::vector<std::string_view> parts = Split(line, '~');
  Arguments base = Split(parts.at(0), ',');
  texName = base.at(0);
  SetOverrideLoadTex(texName);
  x = MParser::ToFloat(base.at(1));
  y = MParser::ToFloat(base.at(2));
  _width = MParser::ToFloat(base.at(3));
  _height = MParser::ToFloat(base.at(4));
  pivot = ToPivotEnum(base.at(5));

  // Each kind of part has its turn once, and a part that is not its own waits for the next kind.
  size_t next = 1;
  Arguments arguments;
  // The order is d, e, then a or else b, c, h, then f, i, j. In "~d5~f" the f waits while the
  // kinds between are asked for. A part out of this order stays unread, with those behind it, and
  // raises no error.
  auto take = [&](char key) {
    if (next >= parts.size() || parts[next][0] != key) return false;
    arguments = Split(parts[next++].substr(1), ',');
    return true;
  };
  if (take(AnchorKey)) anchor = ToPivotEnum(arguments.at(0));
  if (take(AnchorTargetKey)) anchorTarget = arguments.at(0);
  if (take(TextInfoKey)) {
    SetTextInfo(arguments);
  } else {
    if (take(SlicedSpriteKey)) SetSlicedSpriteInfo(arguments);
    if (take(RepeatedTexKey)) SetOverrideLoadTex(arguments.at(0));
    if (take(BlendModeKey)) SetBlendMode(arguments.at(0));
  }
  if (take(InfoOnlyKey)) isReference = true;
  if (take(UseThisSettingKey)) replacementName = arguments.at(0);
  if (take(RhombusColliderKey)) isRhombusCollider = true;
}

void PsdUIRectInfo::SetTextInfo(const Arguments&) {
  Debug::Log("wrong type info ");
  // `Init` set this to true before reading, so a text part makes a layer of a class without text
  // invalid.
  isValid = false;
}
void PsdUIRectInfo::SetSlicedSpriteInfo(const Arguments& config) {
  // The qualified name keeps the call from reaching a derived `SetTextInfo`, which would read
  // border widths as a font.
  PsdUIRectInfo::SetTextInfo(config);
}

void PsdUITextInfo::SetTextInfo(const Arguments& config) {
  fontSize = MParser::ToFloat(config.at(0)) * toXCamSpace;
  color32 = {ToByte(config.at(1)), ToByte(config.at(2)), ToByte(config.at(3))};
  font = config.at(4);
  using Align = engine::Label::Align;
  int align = MParser::ToInt(config.at(5));
  alignment = align == 1   ? Align::Center
              : align == 3 ? Align::Left
              : align == 4 ? Align::Right
                           : Align::Justified;
  // Needs `fontSize` already scaled. Size 20 and line distance 30 at scale 0.5 give 15 - 10 = 5.
  ySpacing = MParser::ToFloat(config.at(6)) * toXCamSpace - fontSize;
  int style = MParser::ToInt(config.at(7));
  bold = style == 1 || style == 3;
  italic = style == 2 || style == 3;
}

void PsdUISpriteInfo::SetBlendMode(std::string_view config) {
  blendMode = static_cast<BlendMode>(MParser::ToInt(config));
}

void PsdUISlicedSpriteInfo::SetSlicedSpriteInfo(const Arguments& config) {
  leftBorderWidth = MParser::ToInt(config.at(0));
  rightBorderWidth = MParser::ToInt(config.at(1));
  topBorderWidth = MParser::ToInt(config.at(2));
  bottomBorderWidth = MParser::ToInt(config.at(3));
}

// --- Buttons ---

PsdUIObjectInfo::PsdUIObjectInfo(const std::string& objectName, std::shared_ptr<PsdUIRectInfo> info)
    : PsdUIRectInfo(UIInfoType::SimpleButton) {
  Init(info->uiGroupName, "", *info);
  texName = objectName;
  depth = info->depth;
  AddUIRectInfo(std::move(info));
}

void PsdUIObjectInfo::AddUIRectInfo(std::shared_ptr<PsdUIRectInfo> info) {
  uiRectInfos.push_back(std::move(info));
  // Chosen anew with each added layer, as a better one may come later: the "@NORMAL" layer, else
  // the first sprite, else the first layer. The pivot goes along because x and y are meant for it.
  std::shared_ptr<PsdUIRectInfo> face = GetButtonRectInfo(NORMAL);
  if (!face) face = GetInfo<PsdUISpriteInfo>();
  if (!face) face = uiRectInfos.front();
  x = face->x;
  y = face->y;
  _width = face->width();
  _height = face->height();
  pivot = face->pivot;
}

std::shared_ptr<PsdUIRectInfo> PsdUIObjectInfo::GetButtonRectInfo(ButtonComponent component) const {
  constexpr std::string_view Ends[] = {"@NORMAL", "@HOVER", "@PRESSED", "@DISABLED", "@TEXT", "@SELECTED"};
  for (const auto& info : uiRectInfos)
    if (info->texName.ends_with(Ends[component])) return info;
  return nullptr;
}

std::shared_ptr<PsdUIRectInfo> PsdUIObjectInfo::Clone() const {
  auto copy = std::make_shared<PsdUIObjectInfo>(*this);
  // The copied list still points to the original's layers, so without this a change to the copy
  // would reach them.
  for (auto& info : copy->uiRectInfos) info = info->Clone();
  return copy;
}
