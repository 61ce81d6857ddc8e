/*
 * Checks how a line of dialog items shares out its width. Boxes with a given width are laid out
 * under one parent, and each test compares where they stand and how wide they have become. A place
 * is the middle of a box, so a box of 100 at the left edge stands at 50.
 */
#include <gtest/gtest.h>

#include "engine/scene/Engine.h"
#include "ui/dialog/DialogLineLayout.h"

namespace {

using Align = DialogItem::Alignment;

// Takes every width that it is offered.
struct Box : DialogItem {
  // The width is what the box asks for at first; AdjustWidth overwrites it, so after the layout it
  // tells what the box was given.
  Box(Align align, int width_, bool grows = false, int share = 0) : width(width_) {
    _object = engine::SceneObject::Create("Box");
    alignment = align;
    canResize = grows;
    weight = share;
  }
  void AdjustWidth(int offered) override { width = offered; }
  int GetObjectWidth() override { return width; }
  int GetObjectHeight() override { return 80; }
  int width;
};

struct Place {
  float x;
  int width;
  friend bool operator==(const Place&, const Place&) = default;
  // Without this a failed comparison would print the raw bytes of a place.
  friend void PrintTo(const Place& place, std::ostream* out) { *out << place.x << " wide " << place.width; }
};

class LineLayout : public testing::Test {
 protected:
  ~LineLayout() override { engine::Engine::Stop(); }
  std::vector<Place> Build(int width, std::vector<std::shared_ptr<Box>> boxes) {
    // The items share the boxes with the caller's list, so the new widths can be read from it
    // afterwards.
    std::vector<DialogItem::Ptr> items(boxes.begin(), boxes.end());
    DialogLineLayout::Build(items, {.parent = parent, .width = width});
    std::vector<Place> places;
    for (const auto& box : boxes) places.push_back({box->gameObject()->LocalPosition().x, box->width});
    return places;
  }
  static std::shared_ptr<Box> Make(Align align, int width, bool grows = false, int share = 0) {
    return std::make_shared<Box>(align, width, grows, share);
  }
  engine::Ref<engine::SceneObject> parent = engine::SceneObject::Create("line");
};

using Places = std::vector<Place>;

TEST_F(LineLayout, WeightsShareTheLine) {
  // Equal weights cut 536 into halves of 268, with their middles at 134 and 402. The boxes may not
  // grow and keep their widths.
  EXPECT_EQ(Build(536, {Make(Align::Center, 200, false, 1), Make(Align::Center, 120, false, 1)}),
            (Places{{134, 200}, {402, 120}}));
  // The box without a weight counts like one of weight 1 here: 400 in four parts gives 100, 200
  // and 100.
  EXPECT_EQ(Build(400, {Make(Align::Center, 10, true, 1), Make(Align::Center, 10, true, 2),
                        Make(Align::Center, 10, true)}),
            (Places{{50, 100}, {200, 200}, {350, 100}}));
}

TEST_F(LineLayout, WhatMayGrowFillsTheGaps) {
  // The left box keeps its 100, the other takes the remaining 436 and has its middle at 100 + 218
  // = 318.
  EXPECT_EQ(Build(536, {Make(Align::Left, 100), Make(Align::Right, 200, true)}),
            (Places{{50, 100}, {318, 436}}));
  // The 100 left over are halved, 50 for each box.
  EXPECT_EQ(Build(400, {Make(Align::Left, 100, true), Make(Align::Right, 200, true)}),
            (Places{{75, 150}, {275, 250}}));
  // The 200 left over don't divide by three: each box gets 66, and the middle one also takes the
  // odd 2, which makes 168.
  EXPECT_EQ(
      Build(400, {Make(Align::Left, 50, true), Make(Align::Center, 100, true), Make(Align::Right, 50, true)}),
      (Places{{58, 116}, {200, 168}, {342, 116}}));
  EXPECT_EQ(Build(300, {Make(Align::Center, 100, true)}), (Places{{150, 300}}));
  // Nothing may grow, so the two stand side by side as a group of 150 in the middle, from 75 to
  // 225.
  EXPECT_EQ(Build(300, {Make(Align::Center, 100), Make(Align::Center, 50)}), (Places{{125, 100}, {200, 50}}));
}

TEST_F(LineLayout, ASingleItemStandsInTheMiddleOfItsArea) {
  std::vector<DialogItem::Ptr> item{Make(Align::Center, 100)};
  // The result is where the next line can begin: 20 to start from, 80 for the box and 10 below it.
  EXPECT_EQ(DialogLineLayout::Build(item, {parent, 0, 20, 300, 10, 200}), 110);
  EXPECT_FLOAT_EQ(item[0]->gameObject()->LocalPosition().y, -110);
  // A line without items takes no room: the start of 20 comes back without the 10.
  EXPECT_EQ(DialogLineLayout::Build({}, {parent, 0, 20, 300, 10}), 20);
}

}  // namespace
