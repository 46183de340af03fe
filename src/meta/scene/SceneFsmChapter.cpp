/*
 * Opens the map of a world, or has its content fetched first. An unknown world sends the player
 * home, and one that is ready gets its map at once. For others the loading window takes over: it
 * opens the map through OpenWorldMap itself and reports to OnWorldLoadingResult.
 */
#include "meta/scene/SceneFsmChapter.h"

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/currency/UICurrencyGroupController.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "services/content/LevelResVisiter.h"
#include "ui/window/UIManager.h"

static const OfferedScene<SceneFsmChapter> NAMELESS;

void SceneFsmChapter::Enter(const Args& args) {
    constexpr int firstWorldId = 1;
    int worldId = args.Get<int>(0), mapId = args.Get<int>(1, ClientMgr::Instance().CurMapId());
    if (!WorldConfigModel::IsConfigExistWorld(worldId)) {
        Ferrunkit::DebugUtil::LogWarning("{0} 错误的章节id", worldId);
        return OnWorldLoadingResult(false);
    }
    // The first world is opened without asking whether its content is here.
    if (worldId == firstWorldId || Gameplay::SubSystems::LevelResVisiter::Instance().IsWorldResReady(worldId)) {
        return OpenWorldMap(worldId, mapId, false);
    }
    // The arguments go by position, as WorldLoadingUIController reads them: world, map, who hears
    // the result, and whether this is an arrival.
    UIManager::Instance().OpenWindow(UINameConst::WorldLoadingUI, UIWindowType::Normal,
                                     {worldId, mapId, Delegate<void(bool)>(&OnWorldLoadingResult), false});
}

void SceneFsmChapter::OpenWorldMap(int worldId, int chooseMapId, bool showArrive) {
    UIManager::Instance().OpenWindow(UINameConst::WorldMap, UIWindowType::Fixed, {worldId, chooseMapId, showArrive});
    UIMainGroupController::Show();
    CurrencyUtils::OpenAndStaticUpdate();
    UICurrencyGroupController::Instance()->ChangeWorldCoin(worldId);
    if (HotelMapModel::Instance().MarkShowMapUnlock) {
        UIMainGroupController::HideOtherUIForPopPanel();
    } else {
        UIMainGroupController::TryAnimShow();
    }
}

void SceneFsmChapter::OnWorldLoadingResult(bool success) {
    // Nothing is left to do on success, since the loading window has opened the map by then.
    if (!success) SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {}, {SceneType::Home, true});
}

void SceneFsmChapter::Exit() {
    using namespace UINameConst;
    // Some of these, such as UIRoomSelect, aren't opened by this state, but mustn't outlive the
    // map either.
    for (const char* path :
         {WorldMap, UIMainGroup, UICurrencyGroup, UIDecorationExpBar, UILevelProperty, UIRoomSelect}) {
        UIManager::Instance().CloseWindow(path, true);
    }
}
