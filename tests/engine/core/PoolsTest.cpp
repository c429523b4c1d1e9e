// Pools of plain things and of scene objects, spawners and managers that use them.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "engine/core/InstanceManager.h"
#include "engine/core/ObjectPool.h"
#include "engine/core/ObjectSpawner.h"
#include "engine/core/SimpleIntegerIdGenerator.h"
#include "runtime/core/Game.h"

namespace {

using namespace TovakEngine;

// The item carries its own list node, so freeing needs no search through the pool.
struct Shell : IObjectPoolFFItem<Shell*> {
    ObjectPoolNode<Shell*>& _pObjectPoolListNode() override { return node; }
    ObjectPoolNode<Shell*> node;
};

// Free items form a queue. With 1 and 2 handed out, freeing 1 puts it behind 3, so 3 comes next
// and then 1. A full pool gives null.
TEST(ObjectPoolTest, ItemsAreHandedOutInTheOrderTheyBecameFree) {
    int made = 0;
    std::string dropped;
    ObjectPool<int*> pool(
        3, [&] { return new int(++made); },
        [&](int*& item) {
            dropped += std::to_string(*item);
            delete item;
        });
    int *one = pool.Allocate(), *two = pool.Allocate();
    pool.Free(one);
    pool.Free(one);  // is free already
    EXPECT_EQ(pool.FreeCount(), 2);
    EXPECT_EQ(*pool.Allocate(), 3);
    EXPECT_EQ(*pool.Allocate(), 1);
    EXPECT_EQ(pool.Allocate(), nullptr);
    std::string seen;
    for (int* item : pool.ActiveObjects()) {
        seen += std::to_string(*item);
        // The walk must survive the freeing of the item it stands on. It goes from the oldest to
        // the newest, here 2, 3, 1.
        pool.Free(item);
    }
    EXPECT_EQ(seen, "231");
    pool.SetSize(4);
    // Asking for more than are active does no harm; here none are.
    pool.FreeOldest(5);
    for (int i = 0; i < 3; ++i) pool.Allocate();
    // Shrinking from 4 to 1 drops three: 4 is free and goes first, then 1 and 3 as the newest
    // active ones. The oldest, 2, stays.
    pool.SetSize(1);  // the free one first, then the last handed out
    EXPECT_EQ(dropped, "413");
    EXPECT_EQ(*pool.ActiveList().front(), *two);
    // Drops the last item, so that its memory is released too.
    pool.SetSize(0);
}

TEST(ObjectPoolTest, AnyItemMayBeFreedOnTheWalk) {
    int made = 0;
    std::vector<int> numbers(4);
    // Each number is set to its own index, and then its address is handed out. The vector has its
    // full size beforehand, so the addresses stay good.
    ObjectPool<int*> pool(4, [&] { return &(numbers[size_t(made)] = made, numbers[size_t(made++)]); });
    for (int i = 0; i < 4; ++i) pool.Allocate();
    std::string seen;
    for (int* item : pool.ActiveObjects()) {
        seen += std::to_string(*item);
        // At 0 this frees 0 and 1, so the walk has to go on at 2 and not at the freed neighbour;
        // there it frees 2 and 3.
        pool.FreeOldest(2);  // this one and the next
    }
    EXPECT_EQ(seen, "02");
    EXPECT_EQ(pool.ActiveCount(), 0);
}

TEST(ObjectPoolTest, FastFreeingKnowsItsOwnItems) {
    Shell shells[4];
    int next = 0;
    const auto make = [&] { return &shells[next++]; };
    ObjectPoolFF<Shell*> a(2, make), b(2, make);
    Shell *first = a.Allocate(), *other = b.Allocate();
    // An item of another pool is left alone: it stays active in b.
    a.Free(other);
    EXPECT_EQ(b.ActiveCount(), 1);
    a.Free(first);
    // Freeing twice must not put the item into the free list twice, or the count would be 3.
    a.Free(first);
    EXPECT_EQ(a.FreeCount(), 2);
}

// ---- scene objects ----

class Marble : public Component,
               public InstancePool::IPoolCallbacks,
               public ObjectSpawner::ISpawnObject,
               public IManagedInstance<Marble> {
    DESCRIBED(Marble)
public:
    void OnCreation() override { ++created; }
    void OnInstantiated(InstancePool&) override { calls += "i"; }
    void OnAllocatedFromPool() override { calls += "a"; }
    void OnReturnToPool() override { calls += "r"; }

    SceneObject* _pSceneObject() override { return &Object(); }
    ObjectSpawner* _pSpawner() const override { return _spawner.Get(); }
    void _pSpawner(ObjectSpawner* spawner) override { _spawner = spawner; }
    void OnSpawned() override { calls += "s"; }
    void OnDespawn() override { calls += "d"; }

    // A null destroyer means that the manager has let go of the marble.
    void _pInstanceDestroyer(IObjectDestroyer<Marble>* destroyer) override { isManaged = destroyer; }
    void OnInstanceCreated() override { calls += "+"; }
    void OnDestroyInstance() override { calls += "-"; }

    // One letter for each hook, in the order they ran. "iar" is a marble that was made, handed out
    // and taken back.
    std::string calls;
    bool isManaged = false;
    // Shared by all marbles, so a test that counts sets it to 0 first.
    static inline int created = 0;

private:
    Ref<ObjectSpawner> _spawner;
};
DESCRIBE(Marble, Component)

class Marbles : public InstanceManager<Marble> {
    DESCRIBED(Marbles)
};
DESCRIBE(Marbles, InstanceManager<Marble>)

struct InstancePoolTest : testing::Test {
    InstancePoolTest() {
        assets.Write("templates/Marble.json", R"({"name": "Marble", "components": [{"Marble": {}}]})");
        // The manager and the spawner start inactive, so a test can set up the pool before it
        // wakes them.
        assets.WriteScene("Sea", R"({"objects": [
            {"name": "Pool", "id": "pool", "components": [{"InstancePool": {
                "_templates": [{"_template": "Marble", "_count": 2}], "_instanceName": "ball"}}]},
            {"name": "Manager", "active": false, "components": [{"Marbles": {"_instancePool": "#pool"}}]},
            {"name": "Spawner", "active": false,
             "components": [{"ObjectSpawner": {"_objectInstantiator": "#pool", "_isFailedSpawnError": true}}]}]})");
        Game::Start();
        pool = SceneObject::Find<InstancePool>();
    }
    ~InstancePoolTest() override { Game::Stop(); }

    void Begin(InstancePool::EInstantiateFailedPolicy policy) {
        // The policy has to be in place before the pool is set up.
        pool->_onInstantiateFailed = policy;
        pool->Initialize();
    }
    static std::string Calls(SceneObject* ball) { return ball->Get<Marble>()->calls; }
    template <class T>
    T& Wake() {
        // True includes inactive objects, which a plain search would miss.
        T* component = SceneObject::Find<T>(true);
        component->Object().SetActive(true);
        return *component;
    }

    TestAssets assets;
    InstancePool* pool;
};

TEST_F(InstancePoolTest, HandsOutAndTakesBack) {
    Begin(InstancePool::EInstantiateFailedPolicy::FAIL);
    SceneObject *a = pool->Instantiate({1, 2, 3}, Quat()), *b = pool->Instantiate();
    ASSERT_TRUE(a && b && a != b);
    // The pool holds two and may not grow, so the third request fails.
    EXPECT_FALSE(pool->Instantiate());
    EXPECT_TRUE(a->IsActive());
    EXPECT_EQ(a->transform().Position(), Vec3(1, 2, 3));
    EXPECT_EQ(a->Name, "ball");
    pool->ReturnToPool(a);
    EXPECT_FALSE(a->IsActive());
    // A returned object is switched off and hung below the pool again.
    EXPECT_EQ(a->Parent(), &pool->Object());
    EXPECT_EQ(Calls(a), "iar");
    // With b still out, a is the only free one.
    EXPECT_EQ(pool->Instantiate(), a);
    Messages messages;
    // An object the pool did not make is refused with a message, and the count of active ones
    // stays at 2.
    pool->ReturnToPool(&SceneObject::Create("stranger"));
    EXPECT_EQ(messages.texts.size(), 1u);
    EXPECT_EQ(pool->_pActiveCount(), 2);
}

TEST_F(InstancePoolTest, MayReuseTheOldest) {
    Begin(InstancePool::EInstantiateFailedPolicy::USE_OLDEST);
    SceneObject* a = pool->Instantiate();
    pool->Instantiate();
    EXPECT_EQ(pool->Instantiate(), a);
    // The oldest goes straight to its new user: there is a second "a" but no "r" between them.
    EXPECT_EQ(Calls(a), "iaa");
}

TEST_F(InstancePoolTest, GrowsByItsRule) {
    Begin(InstancePool::EInstantiateFailedPolicy::GROW_DOUBLE);
    Messages messages;
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(pool->Instantiate());
    // The third request doubles the pool from 2 to 4, the fifth from 4 to 8.
    EXPECT_EQ(pool->_pPoolSize(), 8);
    EXPECT_THAT(messages.texts, testing::Contains(testing::StartsWith("Pool size increased: ")));
}

// An object may be destroyed from outside while it lies in the pool. The next one handed out must
// be alive.
TEST_F(InstancePoolTest, ADestroyedInstanceIsNotHandedOut) {
    Begin(InstancePool::EInstantiateFailedPolicy::FAIL);
    SceneObject* a = pool->Instantiate();
    pool->ReturnToPool(a);
    Destroy(a);
    Game::Step();
    SceneObject* b = pool->Instantiate();
    ASSERT_TRUE(b);
    EXPECT_FALSE(b->IsDoomed());
}

TEST_F(InstancePoolTest, AManagerListsWhatIsOut) {
    Marbles& manager = Wake<Marbles>();
    Marble *a = manager.CreateInstance(), *b = manager.CreateInstance();
    EXPECT_FALSE(manager.CreateInstance());
    EXPECT_EQ(manager._pInstances().size(), 2u);
    EXPECT_TRUE(a->isManaged);
    manager.DestroyAllInstances();
    EXPECT_TRUE(manager._pInstances().empty());
    // The manager speaks after the pool when a marble is made and before it when the marble goes
    // back.
    EXPECT_EQ(a->calls, "ia+-r");
    EXPECT_FALSE(b->isManaged);
    Messages messages;
    // Waking the manager has set it up already, so a second call is reported.
    manager.Initialize();
    EXPECT_THAT(messages.texts, testing::ElementsAre(testing::StartsWith("[InstanceManager] Initialize: Unexpected")));
}

TEST_F(InstancePoolTest, ASpawnerKeepsARecord) {
    Begin(InstancePool::EInstantiateFailedPolicy::USE_OLDEST);
    ObjectSpawner& spawner = Wake<ObjectSpawner>();
    SceneObject* a = spawner.SpawnObject({5, 0, 0});
    spawner.SpawnObjects(2, {6, 0, 0});
    // With two marbles, the second of the new ones has to reuse a. After the first "ias" the pool
    // hands it out, then the spawner ends the old spawn and begins the new one: "ads".
    EXPECT_EQ(Calls(a), "iasads");  // taken for the third one: told of both
    EXPECT_EQ(a->transform().Position(), Vec3(6, 0, 0));
    Messages messages;
    spawner.DespawnObject(&SceneObject::Create("stranger"));
    EXPECT_EQ(messages.texts.size(), 1u);
    spawner.DespawnAll();
    EXPECT_EQ(pool->_pActiveCount(), 0);

    struct Once : ObjectSpawner::ISpawnPoints {
        // Gives a point the first time and refuses from then on, since exchange returns the old
        // value.
        bool ChooseSpawnPoint(Vec3&) override { return !std::exchange(wasAsked, true); }
        bool wasAsked = false;
    } once;
    messages.texts.clear();
    spawner.SpawnObjects(3, &once);
    EXPECT_EQ(pool->_pActiveCount(), 1);
    // Three were asked for, but the spawner stops at the first refusal, so there is one message
    // and not two.
    EXPECT_EQ(messages.texts.size(), 1u);
}

TEST(IdTest, CountsFromZero) {
    SimpleIntegerIdGenerator ids;
    EXPECT_EQ(ids._pNew(), 0);
    EXPECT_EQ(ids._pNew(), 1);
    // Numbers start again from 0, so ids from before a reset come up a second time.
    ids.Reset();
    EXPECT_EQ(ids._pNew(), 0);
}

TEST_F(InstancePoolTest, NoHookRunsBeforeTheFirstHandingOut) {
    SceneObject& standing = SceneObject::Create("standing");
    standing.Add<Marble>();
    pool->_templates = {{standing, 3}};
    // Set after the Add, so that only marbles made by the pool are counted.
    Marble::created = 0;
    Begin(InstancePool::EInstantiateFailedPolicy::FAIL);
    // Three copies are asked for, yet OnCreation waits until a copy is first handed out, and then
    // runs for that one alone.
    EXPECT_EQ(Marble::created, 0);
    pool->Instantiate();
    EXPECT_EQ(Marble::created, 1);
    // A live object used as a template is left switched on.
    EXPECT_TRUE(standing.IsActive());
}

}  // namespace
