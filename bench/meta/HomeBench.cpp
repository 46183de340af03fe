#include <malloc.h>

#include <set>

#include "Bench.h"
#include "Drawing.h"
#include "debug/StraightToLevel.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelEnergyModel.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Visitor.h"

// Home as it is shipped, with the buttons and entrances of a player who has unlocked them all.
struct BusyHome : GameAlongTheWay {
    BusyHome() : GameAlongTheWay(12010) {
        Visitor(*this).GoHome();
        Run(3);
    }
};

static const bool NAMELESS = CompareDrawing<BusyHome>("a whole frame of home", 1.5);

// --- Memory ---------------------------------------------------------------------------------------------------------

// A picture is on the graphics card with all that shares its page.
static const bool NAMELESS = Limit("megabytes of pictures that home is drawn from", 100, [] {
    BusyHome game;
    std::set<TexturePtr> pictures;
    for (const Batch& batch : Screen::Instance().RecordFrame()) pictures.insert(batch.Picture);
    double bytes = 0;
    for (const TexturePtr& picture : pictures) bytes += picture ? 4. * picture->Width() * picture->Height() : 0;
    return bytes / (1 << 20);
});

// Its pictures are loaded as well.
static void SeeScene(TestGame& game, SceneType scene) {
    REQUIRE(
        game.RunUntil([=] { return SceneFsm::Instance().GetCurrSceneType() == scene && !CutSceneCtrl::IsPlaying(); }));
    game.Run(2);
    Screen::Instance().Shot();
}

// Bytes in use afterwards. By turns into a level and to the map of the world, and each time back home.
static double ChangeScenes(TestGame& game, int changes) {
    Visitor visitor(game);
    visitor.QuitsLevels = true;
    for (int trip = 0; trip < changes / 2; ++trip) {
        const bool isToLevel = trip % 2 == 0;
        if (isToLevel) {
            HotelEnergyModel::Instance().SetEnergyFull();
            StraightToLevel::Enter();
        } else {
            game.Click("BtnRoomList");
        }
        SeeScene(game, isToLevel ? SceneType::HotelGame : SceneType::Chapter);
        visitor.GoHome();
        SeeScene(game, SceneType::Home);
    }
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd);
}

static const bool NAMELESS = Limit("per cent of memory that 100 changes of scene take beyond 10", 5, [] {
    BusyHome game;
    const double early = ChangeScenes(game, 10), late = ChangeScenes(game, 90);
    return (late / early - 1) * 100;
});
