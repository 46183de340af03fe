#include "config/world/WorldConfigModel.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/progress/HotelMapModel.h"
#include "services/content/DownloadUtils.h"
#include "ui/common/BackKey.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

namespace {

// The door of home: as long as there is no home behind it, a player chooses a hotel and plays from here.
class HomeDoorController : public UIWindow {
    void PrivateAwake() override {
        BindClick("Buttons/Settings",
                  [](Node&) { UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed); });
        BindClick("Buttons/Language",
                  [](Node&) { UIManager::Instance().OpenWindow("TarvikUI/Setting/ChooseLanguage"); });
        BindClick("Buttons/Quit", [](Node&) { AskToQuit(); });
        BindClick("Hotel/PlayLevel", [](Node&) { LevelObjWindow::TryOpen(UIWindowType::Fixed); });
        _previous = BindClick("Hotel/PreviousHotel", {this, [this](Node&) { StartRoutine(GoTo(Neighbour(-1))); }});
        _next = BindClick("Hotel/NextHotel", {this, [this](Node&) { StartRoutine(GoTo(Neighbour(1))); }});
    }

    void OnOpenWindow(const Args&) override {
        OpenEarnedHotels();
        ShowHotel();
    }

    void ShowHotel() {
        const ClientMgr& client = ClientMgr::Instance();
        SetTerm(*GetItem<Label>("Hotel/Name"), WorldConfigModel::GetConfigMap(client.CurMapId())->MapName);
        GetItem<Label>("Hotel/Level")->SetText(Localized("UI_level_level", client.CurLevel()));
        _previous->SetActive(Neighbour(-1) != 0);
        _next->SetActive(Neighbour(1) != 0);
    }

    static void OpenEarnedHotels() {
        auto& progress = HotelMapModel::Instance();
        for (const auto& open : progress.GetAllUnlockMap()) {
            auto next = WorldConfigModel::GetNextHotelMapConfig(open->MapId);
            if (next && progress.IsCompleteNormalLevel(open->MapId)) progress.UnlockMap(next->MapId);
        }
    }

    // The nearest open hotel before or after the current one; 0 when there is none.
    static int Neighbour(int direction) {
        int current = ClientMgr::Instance().CurMapId(), nearest = 0;
        for (const auto& open : HotelMapModel::Instance().GetAllUnlockMap()) {
            int mapId = open->MapId;
            if (HotelMapModel::IsActivityMap(mapId) || (mapId - current) * direction <= 0) continue;
            if (nearest == 0 || (mapId - nearest) * direction < 0) nearest = mapId;
        }
        return nearest;
    }

    Routine GoTo(int mapId) {
        EnableMask(true);
        co_await DownloadUtils::DownloadRes(nullptr, mapId);
        EnableMask(false);
        if (Gameplay::SubSystems::LevelResVisiter::Instance().IsMapResReady(mapId))
            ClientMgr::Instance().EnterMap(mapId);
        ShowHotel();
    }

    Ref<Node> _previous, _next;
};
WINDOW_CLASS(HomeDoorController)

}  // namespace
