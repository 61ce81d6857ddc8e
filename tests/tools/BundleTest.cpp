/*
 * Packs small texts into containers in memory and reads them back, to check how resources are
 * found and when a container is refused. A `Text` can load another while it is being read, which
 * shows that a reference is looked up in the container it came from.
 */
#include <gmock/gmock.h>

#include "content_builder/Bundle.h"
#include "engine/objects/Global.h"
#include "engine/resources/AssetContainer.h"

using testing::ElementsAre;

namespace {

struct Text {
  static constexpr const char* Extension = ".txt";
  static std::shared_ptr<Text> ReadResource(std::string bytes, const std::string& path) {
    auto text = std::make_shared<Text>();
    text->path = path;
    // This has to come before the move below, which takes the text out of `bytes`.
    if (bytes.starts_with("see ")) text->other = engine::Resources::Load<Text>(bytes.substr(4));
    text->bytes = std::move(bytes);
    return text;
  }
  std::string bytes, path;
  std::shared_ptr<Text> other;
};

class BundleTest : public testing::Test {
 protected:
  ~BundleTest() override { engine::ResetGlobals(); }
};

}  // namespace

TEST_F(BundleTest, ContainersGiveTheirResourcesByNameAndType) {
  std::string bytes = content::PackContainer({{"Monsters/5001.txt", "see Monsters/parts"},
                                              {"Monsters/parts.txt", "wing"},
                                              {"Monsters/5001.png", "?"}});
  auto container = engine::AssetContainer::Read(bytes);
  ASSERT_TRUE(container);
  EXPECT_THAT(container->Files(),
              ElementsAre("Monsters/5001.png", "Monsters/5001.txt", "Monsters/parts.txt"));

  auto monster = container->Load<Text>("5001");
  ASSERT_TRUE(monster);
  EXPECT_EQ(monster, container->Load<Text>("Monsters/5001"));
  EXPECT_EQ(monster->path, "Monsters/5001");
  ASSERT_TRUE(monster->other);  // referred to by its path and found in the same container
  EXPECT_EQ(monster->other->bytes, "wing");
  // The end of a file's name isn't enough; "5001" above is a whole part of the path.
  EXPECT_FALSE(container->Load<Text>("001"));
  // Outside the container's own load its resources aren't found.
  EXPECT_FALSE(engine::Resources::Load<Text>("Monsters/parts"));

  // What was loaded outlives its container.
  container = nullptr;
  EXPECT_EQ(monster->other->bytes, "wing");
}

TEST_F(BundleTest, DamagedContainersAreRefused) {
  const std::string good = content::PackContainer({{"a.txt", "1234"}, {"b.txt", "5678"}});
  // The two texts of four bytes each stand last.
  size_t dataStart = good.size() - 8;
  for (size_t size = 0; size < good.size(); ++size)
    EXPECT_FALSE(engine::AssetContainer::Read(good.substr(0, size))) << size;
  for (size_t at = 0; at < good.size(); ++at) {
    std::string damaged = good;
    damaged[at] = static_cast<char>(~damaged[at]);
    auto container = engine::AssetContainer::Read(damaged);
    // A changed byte before the texts refuses the whole container. One within them spoils just its
    // own text: "a" is lost for the first four bytes and loads for the last four.
    EXPECT_EQ(container != nullptr, at >= dataStart) << at;
    if (container) {
      EXPECT_EQ(container->Load<Text>("a") == nullptr, at < dataStart + 4);
    }
  }
}
