/*
 * Checks the notification hub, locks and action sequences, then scene singletons, the battle root
 * and the making of objects by class name. Several of these work through static calls and so share
 * state across the program. The fixture therefore clears the scene and resets the globals after
 * each test, and fetches the hub anew for the next. A common rule is that an observer, lock holder
 * or scene object may vanish at any time without being signed off first.
 */
#include <gmock/gmock.h>

#include "engine/objects/Global.h"
#include "engine/scene/Scene.h"
#include "foundation/events/MActionSequencer.h"
#include "foundation/events/MLock.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/events/MyEvent.h"
#include "foundation/objects/ClassLoader.h"
#include "foundation/objects/GPObjs.h"
#include "foundation/objects/SceneSingleton.h"

namespace {

using CV::MNotificationIndex;
using testing::ElementsAre;

struct NotificationTest : testing::Test {
  ~NotificationTest() override {
    engine::Scene::Clear();
    engine::ResetGlobals();
  }
  CV::MNotificationController& hub = *CV::MNotificationController::GetInstance();
};

// Notes the number sent with each notification, or 0 if it carries none, and then runs an optional
// action, with which a test can change the hub in the middle of a post.
struct Observer final : engine::Owner, CV::IMNotificationObserver {
  void HandleNotification(MNotificationIndex id, engine::Identity, const engine::Value& userInfo) override {
    heard.push_back(userInfo.Or(0));
    if (then) then(id);
  }
  std::vector<int> heard;
  engine::Action<MNotificationIndex> then;
};

// Registrations are counted: first is registered twice and removed once, so it still hears the 1.
// While handling it, first signs off, destroys mortal before its turn and registers late, which
// still gets the running notification.
TEST_F(NotificationTest, ReachesEveryObserverOfItsChannel) {
  Observer first, second, late;
  auto mortal = std::make_unique<Observer>();
  for (Observer* observer : {&first, &first, mortal.get(), &second})
    hub.RegisterObserver(observer, MNotificationIndex::GuildChat_Updated);
  // Being registered for a second channel must not make second hear the chat twice.
  hub.RegisterObserver(&second, MNotificationIndex::ShopEvent_Updated);
  hub.UnregisterObserver(&first, MNotificationIndex::GuildChat_Updated);
  first.then = [&](MNotificationIndex id) {
    hub.UnregisterObserver(&first);
    mortal.reset();
    hub.RegisterObserver(&late, id);
  };
  hub.PostNotification(MNotificationIndex::GuildChat_Updated, &first, 1);
  hub.PostNotification(MNotificationIndex::GuildChat_Updated, &first, 2);
  EXPECT_THAT(first.heard, ElementsAre(1));
  EXPECT_THAT(second.heard, ElementsAre(1, 2));
  EXPECT_THAT(late.heard, ElementsAre(1, 2));
}

// A holder counts once however often it locks, so one RemoveLock frees a's two. A destroyed holder
// no longer counts either.
TEST_F(NotificationTest, ALockIsFreeWithoutHolders) {
  CV::MLock lock;
  KeyObj a;
  auto b = std::make_unique<KeyObj>();
  lock.AddLock(&a);
  lock.AddLock(&a);
  lock.AddLock(b.get());
  EXPECT_EQ(lock.lock_num(), 2);
  lock.RemoveLock(&a);
  EXPECT_TRUE(lock.isLocked());
  b.reset();
  EXPECT_FALSE(lock.isLocked());
  lock.AddLock(&a);
  lock.ForceUnLock();
  EXPECT_FALSE(lock.isLocked());
}

// Each action must call Run itself to let the next one start. The first does, the second doesn't,
// so the third waits for a Run from outside. Running a finished sequence does nothing.
TEST_F(NotificationTest, ASequenceWaitsForEachAction) {
  std::vector<int> ran;
  auto Step = [&](int number, bool goesOn) {
    return [&ran, number, goesOn] {
      ran.push_back(number);
      if (goesOn) CV::MActionSequencer::Run();
    };
  };
  CV::MActionSequencer::Add(Step(1, true))->Add(Step(2, false))->Add(Step(3, true))->Run();
  EXPECT_THAT(ran, ElementsAre(1, 2));
  CV::MActionSequencer::Run()->Run();
  EXPECT_THAT(ran, ElementsAre(1, 2, 3));
}

}  // namespace

namespace Sample {

class OnlyOne : public SceneSingleton<OnlyOne> {
 public:
  static const engine::ClassInfo& Class();
};
DESCRIBE(OnlyOne, engine::Component)

struct Shape {
  virtual ~Shape() = default;
  static const engine::ClassInfo& Class();
};
DESCRIBE(Shape, engine::NoBase)
struct Padding {
  int64_t first = 1;
};
// Shape is not the first base, so code that makes a Circle and hands it out as a Shape must not
// take the two addresses to be equal.
struct Circle : Padding, Shape {
  int radius = 3;
  static const engine::ClassInfo& Class();
};
DESCRIBE(Circle, Shape, {"radius", &Circle::radius})

}  // namespace Sample

namespace {

using SceneBases = NotificationTest;

// While one instance lives, adding a second gives an empty handle. Destroying the first one's
// object makes room at once, without waiting for a frame.
TEST_F(SceneBases, ASceneSingletonAllowsNoSecond) {
  EXPECT_FALSE(Sample::OnlyOne::Instance());
  auto first = engine::SceneObject::Create("first")->AddComponent<Sample::OnlyOne>();
  auto second = engine::SceneObject::Create("second")->AddComponent<Sample::OnlyOne>();
  EXPECT_EQ(Sample::OnlyOne::Instance(), first);
  EXPECT_FALSE(second);
  engine::Destroy(first->Object());
  second = engine::SceneObject::Create("third")->AddComponent<Sample::OnlyOne>();
  EXPECT_EQ(Sample::OnlyOne::Instance(), second);
}

// Destroy may come before any Create. Later it empties both the handle kept here and the one myT
// returns.
TEST_F(SceneBases, TheBattleRootIsReplacedAndDestroyed) {
  GPObjs::Destroy();
  GPObjs::Create();
  auto root = GPObjs::myT();
  EXPECT_TRUE(root);
  GPObjs::Destroy();
  EXPECT_FALSE(root);
  EXPECT_FALSE(GPObjs::myT());
}

// The name is given without its namespace. An unknown class and a known one that isn't a Shape
// both throw.
TEST_F(SceneBases, MakesObjectsByClassName) {
  auto shape = Common::ClassLoader::CreateInstanceFromString<Sample::Shape>("Circle");
  EXPECT_EQ(dynamic_cast<Sample::Circle*>(shape.get())->radius, 3);
  for (const char* name : {"Square", "OnlyOne"})
    EXPECT_THROW(Common::ClassLoader::CreateInstanceFromString<Sample::Shape>(name), std::invalid_argument);
}

}  // namespace
