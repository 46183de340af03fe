/*
 * Checks two kinds of pool: one keeps copies of a template under a content path, the other copies
 * of a node in the scene. Both lend nodes with Spawn and switch them off on Recycle; a node that
 * came from no pool is destroyed instead. The cases hold nodes by Ref, which turns false once its
 * node is gone.
 */
#include "TestEngine.h"
#include "app/unused/ObjectPoolManager.h"
#include "app/util/PoolManager.h"
#include "engine/content/Content.h"

namespace {
struct Ready : Component {
    static inline int Made = 0;
    void OnCreate() override { ++Made; }
};
struct Guest : PoolableComponent {
    std::string Story;
    void OnSpawn() override { Story += "in "; }
    void OnDespawn() override { Story += "out "; }
};
}  // namespace

TEST_CASE("a pool of a template makes twice as many each time it runs out") {
    TestEngine engine;
    Content::Instance().AddSource([](const std::string& path, std::string& text) {
        // Asked for as "Effects/Splash", the path arrives here in lower case and with .xml.
        if (path == "effects/splash.xml") text = "<Splash/>";
        return path == "effects/splash.xml";
    });
    PoolManager& pools = PoolManager::Instance();
    pools.GetPool("Effects/Splash", 0);
    Node& holder = pools.Host().Child(0);
    std::vector<Ref<Node>> used;
    // Counts all nodes of the pool, lent ones too. It runs out at the first, second and fourth
    // spawn and adds 1, 2 and 4.
    for (size_t made : {1, 3, 3, 7, 7, 7, 7}) {
        used.push_back(pools.Spawn("Effects/Splash"));
        CHECK(used.back()->IsActive());
        CHECK(holder.ChildCount() == made);
    }
    used[2]->SetParent(engine.Root("elsewhere"));
    used[2]->SetLocalPosition({5, 6});
    Guest& guest = used[2]->Add<Guest>();
    pools.Recycle(used[2]);
    CHECK_FALSE(used[2]->IsActive());
    CHECK(used[2]->LocalPosition() == Vec3(5, 6));
    // Otherwise the node would stand in the pool twice and go to two users; the next two spawns
    // show that it doesn't.
    pools.Recycle(used[2]);  // again: refused
    CHECK(pools.Spawn("Effects/Splash") == used[2]);
    CHECK(guest.Story == "out in ");
    CHECK(pools.Spawn("Effects/Splash") != used[2]);

    used[0]->DestroyNow();
    pools.Recycle(used[0]);
    pools.RecycleAll();
    Ref<Node> stranger = engine.Root("stranger");
    pools.Recycle(stranger);
    pools.ClearPoolIncludePathPart("Splash");
    engine.Frames(1);
    CHECK_FALSE(stranger);
    CHECK(holder.ChildCount() == 0);
    CHECK(pools.Spawn("Effects/Splash"));

    CHECK_FALSE(pools.Spawn("Effects/None"));
    int calls = 0;
    pools.PreparePoolAsync("Effects/Splash", 3, [&] { ++calls; });
    CHECK(calls == 0);
    engine.Frames(1);
    CHECK(calls == 1);
    CHECK(holder.ChildCount() == 4);
    // Three free ones serve the first spawns; the fourth finds none and adds 2, which makes 6 of
    // the 4.
    for (int i = 0; i < 4; ++i) pools.Spawn("Effects/Splash");
    CHECK(holder.ChildCount() == 6);  // twice the batch before the preload
    pools.PreparePoolAsync("Effects/None", 3, [&] { ++calls; });
    engine.Frames(1);
    CHECK(calls == 1);
}

TEST_CASE("a pool of a node's copies") {
    TestEngine engine;
    ObjectPoolManager& pools = ObjectPoolManager::Instance();
    Node& original = engine.Root("original");
    Node& loose = pools.Spawn(original, original, {1, 2});
    CHECK(loose.LocalPosition() == Vec3(1, 2));
    CHECK_FALSE(pools.IsSpawned(loose));

    pools.StartupPools = {{2, original}};
    engine.Frames(1);
    // The pool exists already, so the 5 add nothing.
    pools.CreatePool(original, 5);
    CHECK(pools.CountAllPooled() == 2);
    Ref<Node> first = pools.Spawn(original), second = pools.Spawn(original), third = pools.Spawn(original);
    CHECK(third->IsActive());
    CHECK(pools.CountSpawned(original) == 3);
    CHECK_FALSE(first->IsBelow(pools.Host()));  // so that it goes with its scene
    pools.Recycle(first);
    CHECK(pools.GetPooled(original) == std::vector{first});
    CHECK_FALSE(first->IsActive());
    first->DestroyNow();
    // The only pooled copy is destroyed, so a new one is made.
    CHECK(pools.Spawn(original).IsActive());
    CHECK(pools.CountPooled(original) == 0);
    pools.DestroyAll(original);
    pools.Recycle(loose);
    engine.Frames(1);
    CHECK_FALSE(second);
    // The loose copy was a child of original, made before there was a pool, so Recycle destroyed
    // it.
    CHECK(original.ChildCount() == 0);
}
