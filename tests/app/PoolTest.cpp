#include "TestEngine.h"
#include "app/util/ObjectPoolManager.h"

TEST_CASE("a pool of a node's copies") {
    TestEngine engine;
    ObjectPoolManager& pools = ObjectPoolManager::Instance();
    Node& original = engine.Root("original");
    Node& loose = pools.Spawn(original, original, {1, 2});
    CHECK(loose.LocalPosition() == Vec3(1, 2));
    CHECK_FALSE(pools.IsSpawned(loose));

    pools.CreatePool(original, 2);
    pools.CreatePool(original, 5);
    CHECK(pools.CountPooled(original) == 2);
    Ref<Node> first = pools.Spawn(original), second = pools.Spawn(original), third = pools.Spawn(original);
    CHECK(third->IsActive());
    CHECK(pools.CountSpawned(original) == 3);
    pools.Recycle(first);
    CHECK_FALSE(first->IsActive());
    first->DestroyNow();
    CHECK(pools.Spawn(original).IsActive());
    CHECK(pools.CountPooled(original) == 0);
    pools.DestroyAll(original);
    pools.Recycle(loose);
    engine.Frames(1);
    CHECK_FALSE(second);
    CHECK(original.ChildCount() == 0);
}
