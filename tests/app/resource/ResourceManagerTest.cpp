/*
 * Checks how ResourceManager finds, keeps, preloads and asynchronously loads resources, using
 * small text files in a temporary folder. One test looks at the rules alone, which decide whether
 * a bundle is tried first and how the asset in it is called. The others write files, load them and
 * run engine frames where the loading takes time.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "TemporaryFolder.h"
#include "app/resource/ResourceManager.h"
#include "engine/platform/Audio.h"
#include "engine/resources/TextAsset.h"
#include "engine/scene/Engine.h"

namespace {

using CV::ResourceManager;
using engine::AudioClip;
using engine::TextAsset;
using Priority = ResourceRule::LoadPriority;

class Resource : public testing::Test {
 protected:
  // Set before a test first loads something, so that its files are found in the temporary folder.
  Resource() { engine::Resources::SetFolder(folder.path); }
  // The engine stops before the folder, a member, is removed.
  ~Resource() override { engine::Engine::Stop(); }
  void Write(const std::string& name) const { std::ofstream(folder.path + "/" + name + ".txt") << name; }

  TemporaryFolder folder;
};

TEST_F(Resource, RulesSayWhereAResourceIsAndWhatItsBundleCallsIt) {
  struct Case {
    const char* path;
    const ResourceType* type;
    Priority priority;
    const char* assetName;
  };
  const ResourceType *object = ResourceType::Of<engine::Template>(), *sound = ResourceType::Of<AudioClip>();
  // The type and the exact path both count: 4000 is taken from the resources while its neighbour
  // 4001 is looked for in a bundle first. The asset is mostly called by the last part of the path,
  // but StoryIntro/1 keeps its whole path.
  for (const Case& c : {Case{"Monsters/4000", object, Priority::LoadFromResourceOnly, "4000"},
                        {"Monsters/4001", object, Priority::LoadFromBundleFirst, "4001"},
                        {"UI/SE_0001", sound, Priority::LoadFromResourceOnly, "SE_0001"},
                        {"Sound/SE_0001", sound, Priority::LoadFromBundleFirst, "SE_0001"},
                        {"ICON/CardIcon/12", object, Priority::LoadFromBundleFirst, "12"},
                        {"StoryIntro/1", object, Priority::LoadFromBundleFirst, "StoryIntro/1"},
                        {"MonsterStand/a/7", object, Priority::LoadFromBundleFirst, "7"},
                        {"PsdData/UI_B01", object, Priority::LoadFromResourceOnly, "UI_B01"}}) {
    auto rule = ResourceManager::GetInstance()->GetMatchedRule(c.path, c.type);
    EXPECT_EQ(rule->loadPriority, c.priority) << c.path;
    EXPECT_EQ(rule->ToAssetName(c.path), c.assetName);
  }
  // The prefix is removed wherever it occurs, not just at the start: both "A/" of "A/x/A/y" go,
  // which leaves "x/y".
  EXPECT_EQ(ResourceRule(ResourceRule::MatchRule::Prefix, "A/", {}).ToAssetName("A/x/A/y"), "x/y");
}

TEST_F(Resource, IsKeptUntilItIsUnloadedOrWantedOnce) {
  Write("table");
  auto manager = ResourceManager::GetInstance();
  auto first = manager->Load<TextAsset>("table");
  ASSERT_TRUE(first);
  // Get only looks among what is kept and loads nothing itself.
  EXPECT_EQ(manager->Get(ResourceInfo::Create<TextAsset>("table")), first);
  // Wanted once: the kept object is handed out and then forgotten, so the next Get finds nothing.
  EXPECT_EQ(manager->Load<TextAsset>("table", true), first);
  EXPECT_FALSE(manager->Get(ResourceInfo::Create<TextAsset>("table")));
  EXPECT_FALSE(manager->Load<TextAsset>("missing"));
  EXPECT_FALSE(manager->Unload(ResourceInfo::Create<TextAsset>("missing")));
}

TEST_F(Resource, PreloadsItsQueueOneByOneAndSkipsWhatIsMissing) {
  Write("a");
  Write("b");
  auto manager = ResourceManager::GetInstance();
  int completed = 0;
  manager->PreloadAllResourcesCompletedEvent.Add([&completed] { ++completed; });
  for (const char* path : {"a", "missing", "b", "a"}) manager->Preload(ResourceInfo::Create<TextAsset>(path));
  // Four paths were queued, but the second "a" is dropped. The missing one still counts, as it is
  // found out only when its turn comes.
  EXPECT_EQ(manager->GetPendingToLoadResourceCount(), 3);
  manager->StartPreloadAllResources();
  // A second start while the queue is running has no effect; one resource at a time is loading.
  manager->StartPreloadAllResources();
  EXPECT_EQ(manager->GetLoadingResourceCount(), 1);
  // The limit of 30 frames turns a preload that doesn't end into a failed test rather than an
  // endless one.
  for (int frame = 0; frame < 30 && !completed; ++frame) engine::Engine::RunFrame();
  EXPECT_EQ(completed, 1);
  EXPECT_TRUE(manager->Get(ResourceInfo::Create<TextAsset>("b")));
  // With an empty queue the completion comes during the call, without a frame in between.
  manager->StartPreloadAllResources();
  EXPECT_EQ(completed, 2);
}

TEST_F(Resource, AnAsynchronousLoadAlwaysAnswers) {
  Write("a");
  int answers = 0;
  // The second "a" is asked for while the first may still be loading and needs its own answer; the
  // missing one is answered with null. The callback copies path, because the loop variable is gone
  // by the time it runs.
  for (const char* path : {"a", "a", "missing"})
    ResourceManager::GetInstance()->AsyncLoad<TextAsset>(path, [&, path](std::shared_ptr<TextAsset> text) {
      ++answers;
      EXPECT_EQ(text != nullptr, std::string(path) == "a");
    });
  for (int frame = 0; frame < 30 && answers < 3; ++frame) engine::Engine::RunFrame();
  EXPECT_EQ(answers, 3);
}

}  // namespace
