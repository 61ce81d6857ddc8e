/*
 * Describes two small classes in tables and then reaches their fields, properties and methods by
 * name through untyped pointers. The same type descriptions turn values into text and back, and
 * let Value hold, compare and hash what it is given. Conversions may fail, and a failure must
 * leave the target untouched.
 */
#include <gtest/gtest.h>

#include "engine/objects/ClassInfo.h"
#include "engine/objects/Value.h"

using namespace engine;

namespace {

// As the first base with data of its own, it moves the Animal part away from the start of a Bird.
// A Bird pointer must be shifted before a member of Animal is used, or the write would land here,
// which the check of unseen would show.
struct First {
  virtual ~First() = default;
  int unseen = 7;
};
struct Animal {
  static const ClassInfo& Class();
  virtual ~Animal() = default;
  std::string name;
  Vector2 place;
};
struct Bird : First, Animal {
  static const ClassInfo& Class();
  void Fly(int height) { flown += height; }
  int Speed() const { return _speed; }
  // Doubling shows whether a write went through the setter or straight to the field.
  void SetSpeed(int speed) { _speed = speed * 2; }
  std::vector<int16_t> eggs;
  int flown = 0;

 private:
  int _speed = 1;
};

DESCRIBE(Animal, NoBase, {"name", &Animal::name}, {"place", &Animal::place})
DESCRIBE(Bird, Animal, {"eggs", &Bird::eggs}, {"Fly", &Bird::Fly}, {"speed", &Bird::Speed, &Bird::SetSpeed})

TEST(ClassInfo, ReachesFieldsOfASecondBase) {
  Bird bird;
  const ClassInfo& info = *ClassInfo::ByName("Bird");
  ASSERT_EQ(&info, &Bird::Class());
  const Member* name = info.Find("name");
  std::string text = "Pio";
  name->Write(&bird, &text);
  EXPECT_EQ(bird.name, "Pio");
  EXPECT_EQ(bird.unseen, 7);
  EXPECT_TRUE(info.IsA(Animal::Class()));
  EXPECT_EQ(ClassInfo::ByName("Nobody"), nullptr);
}

TEST(ClassInfo, CallsMethodsByNameAndConvertsTheirArgument) {
  Bird bird;
  // The number adds 3 and the text is converted to 4, which makes 7. The word can't become an int,
  // so Fly isn't called.
  Value height = 3, text = "4", nonsense = "high";
  EXPECT_TRUE(Bird::Class().Call(&bird, "Fly", &height));
  EXPECT_TRUE(Bird::Class().Call(&bird, "Fly", &text));
  EXPECT_FALSE(Bird::Class().Call(&bird, "Fly", &nonsense));
  EXPECT_FALSE(Bird::Class().Call(&bird, "Swim"));
  EXPECT_EQ(bird.flown, 7);
}

TEST(ClassInfo, WritesThroughMethodsWhereTheTableSaysSo) {
  Bird bird;
  // Edit gets the speed 1, lets the function raise it to 5 and hands that to the setter, which
  // stores 10.
  Bird::Class().Find("speed")->Edit(&bird, [](void* speed) { *static_cast<int*>(speed) += 4; });
  EXPECT_EQ(bird.Speed(), 10);
}

TEST(Type, ReadsTextsAndKeepsTheValueOfABadOne) {
  // Numbers must fit their type: -128 is an int8_t, 128 is not. A vector text may be short and
  // then replaces the leading parts, so "3" turns (1, 2) into "3 2".
  struct Case {
    Value value;
    const char* text;
    const char* result;  // null: refused
  } cases[] = {
      {int8_t{5}, "-128", "-128"},       {int8_t{5}, "128", nullptr},     {uint8_t{5}, "255", "255"},
      {uint16_t{5}, "-1", nullptr},      {1.5f, "2.25", "2.25"},          {1.5f, "nan", nullptr},
      {true, "false", "false"},          {true, "no", nullptr},           {std::string("a"), "b c", "b c"},
      {Vector2(1, 2), "3", "3 2"},       {Vector2(1, 2), "3 x", nullptr}, {Vector3(), "1 2 3", "1 2 3"},
      {Color(), "#ff000000", "1 0 0 0"}, {Color(), "#12", nullptr},
  };
  for (Case& c : cases) {
    // Kept to show that a text that fails halfway, such as "3 x", doesn't leave its first number
    // behind.
    Value before = c.value;
    EXPECT_EQ(ReadText(*c.value.GetType(), c.value.Data(), c.text), c.result != nullptr) << c.text;
    if (c.result)
      EXPECT_EQ(WriteText(*c.value.GetType(), c.value.Data()), c.result);
    else
      EXPECT_TRUE(c.value == before) << c.text;
  }
}

TEST(Value, HoldsSmallAndLargeValuesOfAnyType) {
  std::vector<Value> values = {1, 1L, "text", std::array<int, 20>{3}, Action<>([] {})};
  std::vector<Value> copy = values;
  // The copies must own their contents, the large array as well as the small numbers.
  values.clear();
  EXPECT_EQ(copy[0].Or(0), 1);
  // Equal numbers of different types, here int and long, are different values.
  EXPECT_FALSE(copy[0] == copy[1]);
  EXPECT_EQ(*copy[2].Get<std::string>(), "text");
  EXPECT_EQ((copy[3].Get<std::array<int, 20>>()->at(0)), 3);
  EXPECT_TRUE(copy[2] == Value("text"));
  EXPECT_EQ(std::hash<Value>()(copy[2]), std::hash<Value>()(Value("text")));
}

}  // namespace
