#include "start/loading/StartList.h"

#include "TestGame.h"
#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/core/SubSystem.h"
#include "player/scene/SceneFsm.h"
#include "start/entry/MyGame.h"

TEST_CASE("each start step and each subsystem that offers itself has its place in the list") {
    for (const StartStep& step : Registered<StartStep>::All()) CHECK_MESSAGE(StartList::Has(step.Name), step.Name);
    for (auto& maker : Registered<Framework::SubSystemMaker>::All()) {
        CHECK_MESSAGE(MyGame::Has(maker.Name), std::string(maker.Name));
    }
    CHECK_FALSE(StartList::Has("Store.Modell"));
    CHECK_FALSE(MyGame::Has("Gameplay.RoomManger"));
}

TEST_CASE("a start step that throws is named in the log of a player's game too, and the others go on") {
    Action& step = const_cast<StartStep*>(Registered<StartStep>::Find("RedPointCenter"))->Run;
    Hold restore([&step, own = step] {
        step = own;
        Ferrunkit::DebugUtil::LogEnable = true;
    });
    TestGame game;
    step = [] { throw std::runtime_error("out of dots"); };
    Ferrunkit::DebugUtil::LogEnable = false;
    game.ExpectError("out of dots\n Stack : RedPointCenter");
    game.Restart();
}

TEST_CASE("a game that loads anew has no more listeners than before") {
    TestGame game;
    auto loadAnew = [&] {
        SceneFsm::Instance().LoadAnew();
        REQUIRE(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Loading; }));
        REQUIRE(game.RunToHome());
        return EventDispatcher::Instance().ListenerCount();
    };
    const size_t listeners = loadAnew();
    CHECK(loadAnew() == listeners);
}
