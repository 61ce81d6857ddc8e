/*
 * Lays out one line of a dialog in two steps. Build makes the items' objects and gives them their
 * x, either by weight or by alignment; the latter then widens items into the free space. Only
 * after that does it measure heights and set y, as a changed width may change a height. An item's
 * position is that of its middle, and between the steps its x is kept in the object's local
 * position.
 */
#include "ui/dialog/DialogLineLayout.h"

#include <algorithm>
#include <vector>

using Alignment = DialogItem::Alignment;
using Items = std::vector<DialogItem::Ptr>;

namespace {

float X(const DialogItem& item) {
  return item.gameObject()->LocalPosition().x;
}

void SetX(const DialogItem& item, float x) {
  engine::Vector3 place = item.gameObject()->LocalPosition();
  item.gameObject()->SetLocalPosition({x, place.y, place.z});
}

// Makes an item wider by so much, and moves it so that it grows to one side.
void Grow(DialogItem& item, int by, float move) {
  // x is the item's middle, so callers pass half of `by` as `move`: 40 wider and moved by 20, the
  // left edge stays where it was.
  item.AdjustWidth(item.GetObjectWidth() + by);
  SetX(item, X(item) + move);
}

// Cuts the line into shares and aligns each item within its own. Weights below 1 are raised to 1
// in the items themselves, so none goes without a share. Division rounds down: weights 1 and 2 in
// a width of 500 give 166 and 333. An item that still has Alignment::Parent keeps the x it came
// with.
void PlaceByWeight(const Items& items, int width) {
  int weights = 0;
  for (const auto& item : items) weights += item->weight = std::max(item->weight, 1);
  int cursor = 0;
  for (const auto& item : items) {
    int share = item->weight * width / weights;
    if (item->canResize) item->AdjustWidth(share);
    int w = item->GetObjectWidth();
    auto x = static_cast<float>(cursor);
    if (item->alignment == Alignment::Left) SetX(*item, x + static_cast<float>(w / 2 + item->padding.left));
    if (item->alignment == Alignment::Right)
      SetX(*item, x + static_cast<float>(share - w / 2 - item->padding.right));
    if (item->alignment == Alignment::Center) SetX(*item, x + static_cast<float>(share / 2));
    cursor += share;
  }
}

// Shares the gap between two neighbours.
void AdjustSizeBetweenTwo(DialogItem& left, DialogItem& right) {
  float leftEnd = X(left) + static_cast<float>((left.GetObjectWidth() + left.padding.right) / 2);
  float rightEnd = X(right) - static_cast<float>((right.GetObjectWidth() + right.padding.left) / 2);
  int gap = static_cast<int>(rightEnd - leftEnd);
  if (!left.canResize) {
    Grow(right, gap, static_cast<float>(-(gap / 2)));
  } else if (right.canResize) {
    // A gap of 40 makes both 20 wider; the left one moves by 10, the right one by -10, and their
    // outer edges stay.
    Grow(left, gap / 2, static_cast<float>(gap / 4));
    Grow(right, gap / 2, static_cast<float>(-(gap / 4)));
  } else {
    Grow(left, gap, static_cast<float>(gap / 2));
  }
}

// Shares the gaps on both sides of an item. The outer ones take two thirds where all may grow.
void AdjustSizeBetweenThree(DialogItem& left, DialogItem& center, DialogItem& right) {
  auto halfCenter = static_cast<float>(center.GetObjectWidth() / 2);
  // Both gaps are measured before anything grows. The second one remains valid, as the centre
  // first grows leftwards only.
  int gapLeft =
      static_cast<int>(X(center) - halfCenter - static_cast<float>(center.padding.left) -
                       (X(left) + static_cast<float>((left.GetObjectWidth() + left.padding.right) / 2)));
  int gapRight =
      static_cast<int>(X(right) - static_cast<float>((right.GetObjectWidth() + right.padding.left) / 2) -
                       (X(center) + halfCenter + static_cast<float>(center.padding.right)));
  float ratio = left.canResize && center.canResize && right.canResize ? 0.6666667f : 0.5f;
  auto share = [&](DialogItem& outer, int gap, int outwards) {
    // `part` goes to the outer item, the rest to the centre: where all three may grow, a gap of 90
    // is split into 60 and 30. An item that can't grow leaves the gap to its neighbour.
    int part = center.canResize ? static_cast<int>(ratio * static_cast<float>(gap)) : gap;
    if (!outer.canResize) part = 0;
    if (outer.canResize) Grow(outer, part, static_cast<float>(-outwards * (part / 2)));
    if (center.canResize) Grow(center, gap - part, static_cast<float>(outwards * ((gap - part) / 2)));
  };
  share(left, gapLeft, -1);
  share(right, gapRight, 1);
}

// One item with the line to itself.
void FillLine(DialogItem& item, int width) {
  if (!item.canResize) return;
  item.AdjustWidth(width);
  int w = item.GetObjectWidth();
  SetX(item, static_cast<float>(item.alignment == Alignment::Right ? width - w / 2 - item.padding.right
                                                                   : item.padding.left + w / 2));
}

void FillGaps(DialogItem* left, const Items& center, DialogItem* right, int width) {
  if (left && right && center.size() == 1) return AdjustSizeBetweenThree(*left, *center[0], *right);
  if (center.empty()) {
    if (left && right)
      AdjustSizeBetweenTwo(*left, *right);
    else if (left || right)
      FillLine(left ? *left : *right, width);
    return;
  }
  // Of several centred items only the first and the last take part, each against the side it
  // faces.
  if (left) AdjustSizeBetweenTwo(*left, *center.front());
  if (right) AdjustSizeBetweenTwo(*center.back(), *right);
  if (!left && !right && center.size() == 1) FillLine(*center[0], width);
}

void PlaceByAlignment(const Items& items, int width) {
  // `left` and `right` move inwards, so the first right-aligned item stands outermost.
  int left = 0, right = width, middle = 0;
  DialogItem *lastLeft = nullptr, *lastRight = nullptr;
  Items center;
  for (const auto& item : items) {
    int w = item->GetObjectWidth(), all = w + item->padding.left + item->padding.right;
    if (item->alignment == Alignment::Left) {
      SetX(*item, static_cast<float>(left + w / 2 + item->padding.left));
      left += all;
      lastLeft = item.get();
    } else if (item->alignment == Alignment::Right) {
      SetX(*item, static_cast<float>(right - w / 2 - item->padding.right));
      right -= all;
      lastRight = item.get();
    } else if (item->alignment == Alignment::Center) {
      SetX(*item, static_cast<float>(middle + w / 2 + item->padding.left));
      middle += all;
      center.push_back(item);
    }
  }
  // The centred items were lined up from 0; now the group moves to the middle. Widths of 100 and
  // 60 in a line of 500 go from 50 and 130 to 220 and 300.
  for (const auto& item : center) SetX(*item, X(*item) + static_cast<float>(width / 2 - middle / 2));
  FillGaps(lastLeft, center, lastRight, width);
}

}  // namespace

// An empty line takes no room; one whose items all came without an object still adds `rowSpace`.
float DialogLineLayout::Build(std::span<const DialogItem::Ptr> all, const Line& line) {
  if (all.empty()) return line.top;
  Items items;
  for (const auto& item : all) {
    engine::Ref<engine::SceneObject> object = item->Instantiate();
    item->SetPanelDepth(line.panelDepth);
    if (!object) continue;
    object->SetParent(line.parent, engine::SceneObject::Keep::Local);
    object->SetLocalScale({1, 1, 1});
    items.push_back(item);
  }
  if (std::ranges::any_of(all, [](const auto& item) { return item->weight > 0; }))
    PlaceByWeight(items, line.width);
  else
    PlaceByAlignment(items, line.width);

  int height = 0;
  for (const auto& item : items)
    height = std::max(height, item->GetObjectHeight() + item->padding.top + item->padding.bottom);
  // A shorter item is centred together with its paddings: 20 high with 10 above it, in a line of
  // 60, its middle lies at 15 + 10 + 10 = 35.
  for (const auto& item : items) {
    int h = item->GetObjectHeight();
    float y;
    if (line.singleItemHeight > 0)
      y = h < line.singleItemHeight ? line.top / 2 + static_cast<float>(line.singleItemHeight / 2)
                                    : line.top + static_cast<float>(h / 2);
    else
      y = line.top + static_cast<float>((height - h - item->padding.top - item->padding.bottom) / 2 + h / 2 +
                                        item->padding.top);
    // `y` counts downwards and the scene upwards, hence the change of sign below; a lift makes `y`
    // smaller.
    y -= item->lift;
    item->gameObject()->SetLocalPosition({X(*item), -y, 0});
  }
  return line.top + static_cast<float>(height + line.rowSpace);
}
