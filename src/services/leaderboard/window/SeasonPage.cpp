// What the window has for a season: its name, what keeps the player out, and the way to its hotel.
#include "app/core/DebugUtil.h"
#include "assets/versions/VersionManager.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/RoomManager.h"
#include "net/APIManager.h"
#include "player/scene/SceneFsm.h"
#include "services/content/UIDownload.h"
#include "services/leaderboard/window/UIMain.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace Leaderboard {

// Fills in the season's part of the leaderboard window and takes the player to the season's level.
// The lock texts are renewed by the window's timer, the title when a season board is switched to
// or drawn. The play button goes through its checks in order, and travel starts at once when the
// resources are there, or after the download window reports success.
void UIMain::SetSeasonUnlockInfo() {
    _seasonLock->SetActive(!Model::IsSeasonUnlocked());
    if (!_seasonLock->IsOn()) return;
    _seasonLock->Get<Label>("Text1")->SetText(Model::GetSeasonUnlockInstallTimeTip());
    _seasonLock->Get<Label>("Text2")->SetText(Model::GetSeasonUnlockMapTip());
}

void UIMain::SetSeasonSubTab() {
    // A season without a map id looks up map 0, and when no map is found the title keeps an empty
    // map name.
    auto map = WorldConfigModel::GetConfigMap(_leaderboard->SeasonMapId().value_or(0));
    std::string number = _leaderboard->IsInvalid() ? "" : _leaderboard->Id;
    std::string title = Localized("UI_leaderboard_seasons_name", number, map ? Localized(map->MapName) : "");
    _seasonBar->Get<Label>("Text")->SetText(title);
    RefreshSeasonTab();
}

// Home opens the window before the level when the player has arrived.
static void TravelToSeason(int roomId, int coverMapId) {
    // After a download the window may already be closed, so it is looked up again here.
    if (auto window = UIMain::Instance()) window->CloseWindowWithinUIMgr(true);
    Gameplay::RoomManager::Instance().SetEnterRoomId(roomId);
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {.BgMapId = coverMapId});
    GameStaticMemberManager::Instance().IsRetryUINow = true;
}

static bool CanDownload() {
    return Ferrunkit::Network::API::APIManager::Instance().HasNetwork() &&
           !Ferrunkit::Asset::VersionManager::Instance().OfflineMode();
}

void UIMain::OnClickPlayButton() {
    PlayClickSound();
    if (!_leaderboard || !_leaderboard->IsSeason()) return;
    std::optional<int> mapId = _leaderboard->SeasonMapId();
    if (!mapId) return Ferrunkit::DebugUtil::LogError("error season config map!");
    if (!WorldConfigModel::GetConfigMap(*mapId, true)) return;
    // The player already stands in the season's map, so no scene change is needed and the level
    // window opens right here.
    if (ClientMgr::Instance().CurMapId() == *mapId) {
        CloseWindowWithinUIMgr(true);
        LevelObjWindow::Open(UIWindowType::PopupTip);
        return;
    }

    auto room = Model::Instance().GetSeasonPreferRoom();
    if (!room) return;
    // IsSeasonResOk fills this list with what is lacking, and the download window takes it over
    // below.
    DownloadUtils::FileList missing;
    if (Model::Instance().IsSeasonResOk(missing)) return TravelToSeason(room->id, SceneCover().BgMapId);
    if (!CanDownload()) {
        return CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("&key.UI_no_internet_tips")});
    }
    // The callback holds the room and map id by value and not the window, which may be gone when
    // the download ends. Without success nothing happens.
    UIDownload::Open(std::move(missing), [room, mapId](bool hasCome) {
        if (hasCome) TravelToSeason(room->id, *mapId);
    });
}

}  // namespace Leaderboard
