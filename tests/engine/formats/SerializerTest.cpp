/*
 * Writes object graphs to bytes, reads them into fresh records and compares the two. Example fills
 * a record with shared and derived objects, mixed values and a ring of shared pointers, which the
 * tests using it break by hand. Damaged bytes are then read as well: cut ones must be refused,
 * altered ones must at least not crash.
 */
#include <gtest/gtest.h>

#include "engine/formats/Serializer.h"
#include "engine/objects/Value.h"

using namespace engine;

namespace {

struct Node {
  static const ClassInfo& Class();
  virtual ~Node() = default;
  // Named in the description below, so reading calls it. The counter isn't described and so isn't
  // stored; it counts only the calls on this very object.
  void AfterReading() { ++hooks; }
  std::string name;
  std::vector<std::shared_ptr<Node>> links;
  int hooks = 0;
};
struct Leaf : Node {
  static const ClassInfo& Class();
  int8_t weight = 0;
};
struct Save {
  static const ClassInfo& Class();
  std::shared_ptr<Node> first, second;
  std::map<std::string, Value> mixed;
  std::optional<double> time;
  std::array<int, 3> cursors{};
  uint64_t big = 0;
};
DESCRIBE(Node, NoBase, {"name", &Node::name}, {"links", &Node::links}, {"AfterReading", &Node::AfterReading})
DESCRIBE(Leaf, Node, {"weight", &Leaf::weight})
DESCRIBE(Save, NoBase, {"first", &Save::first}, {"second", &Save::second}, {"mixed", &Save::mixed},
         {"time", &Save::time}, {"cursors", &Save::cursors}, {"big", &Save::big})

struct Other {
  static const ClassInfo& Class();
  int kept = 0;
};
DESCRIBE(Other, NoBase, {"kept", &Other::kept})

Save Example() {
  Save save;
  // Held twice, by first's links and by second, to show that one object stays one. first also
  // holds itself, so whoever takes the record must clear those links.
  auto leaf = std::make_shared<Leaf>();
  leaf->name = "leaf";
  leaf->weight = -3;
  save.first = std::make_shared<Node>();
  save.first->links = {leaf, nullptr, save.first};  // a back reference
  save.second = leaf;
  save.mixed = {
      {"int", 5}, {"text", "t"}, {"list", std::vector<int>{1, 2}}, {"place", Vector2(1, 2)}, {"none", {}}};
  save.time = 1.5;
  save.cursors = {7, 8, 9};
  save.big = ~uint64_t{0};
  return save;
}

TEST(Serializer, ANumberAmongMixedValuesComesBackAsNoEnumeration) {
  enum class Other : int32_t {};
  const std::vector<Value> written{7, std::vector<int32_t>{8}}, others{Other{}, std::vector<Other>()};
  std::vector<Value> read;
  ASSERT_TRUE(Deserialize(Serialize(written), &read));
  EXPECT_EQ(read, written);
}

TEST(Serializer, KeepsSharedObjectsDerivedClassesAndMixedValues) {
  Save original = Example(), save;
  ASSERT_TRUE(Deserialize(Serialize(original), &save));
  original.first->links.clear();  // the ring would never be freed
  ASSERT_EQ(save.first->links.size(), 3u);
  EXPECT_EQ(save.first->links[0], save.second);
  EXPECT_EQ(save.first->links[2], save.first);
  auto leaf = std::dynamic_pointer_cast<Leaf>(save.second);
  ASSERT_TRUE(leaf);
  EXPECT_EQ(leaf->weight, -3);
  // One call, although the object is reached by two ways.
  EXPECT_EQ(leaf->hooks, 1);
  EXPECT_TRUE(save.mixed == original.mixed);
  EXPECT_EQ(save.time, 1.5);
  EXPECT_EQ(save.cursors, original.cursors);
  EXPECT_EQ(save.big, ~uint64_t{0});
  save.first->links.clear();
}

// Damaged numbers can tie objects into other rings than the example has.
void Untie(const std::shared_ptr<Node>& node) {
  if (!node) return;
  // Emptied before going down, so a node met again through a ring has no links left and the
  // recursion ends.
  auto links = std::exchange(node->links, {});
  for (const auto& link : links) Untie(link);
}

TEST(Serializer, RefusesDamagedBytesAndKeepsTheRecord) {
  Save original = Example();
  std::string bytes = Serialize(original);
  original.first->links.clear();
  for (size_t length = 0; length < bytes.size(); ++length) {
    Save save;
    // Must still be 4 after each failure, however far reading got.
    save.big = 4;
    ASSERT_FALSE(Deserialize(std::string_view(bytes).substr(0, length), &save)) << length;
    ASSERT_EQ(save.big, 4u);
  }
  bytes = Serialize(original);                 // without the ring
  for (size_t i = 0; i < bytes.size(); ++i) {  // whatever it answers, it must not crash
    std::string damaged = bytes;
    damaged[i] = static_cast<char>(~damaged[i]);
    Save save;
    // A changed letter in a text may still read well, so success is no error here; only the rings
    // must be untied.
    if (Deserialize(damaged, &save)) {
      Untie(save.first);
      Untie(save.second);
    }
  }
}

TEST(Serializer, FieldsMayComeAndGo) {
  std::string bytes = Serialize(Other{3});
  Other read;
  size_t name = bytes.find("kept");
  bytes[name] = 'w';  // as if written by a version whose field has since been lost
  // The name is now wept, which no field has: its value 3 is passed over and kept stays at its
  // default.
  ASSERT_TRUE(Deserialize(bytes, &read));
  EXPECT_EQ(read.kept, 0);
  Save save;
  // Bytes of one class are refused for another.
  EXPECT_FALSE(Deserialize(bytes, &save));
}

}  // namespace
