#include "app/buses/EventDispatcher.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/lifts/HotelElevator.h"
#include "level/vehicles/HotelCableCar.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace {

// The furniture that renews a hotel may be bought while another hotel's map stands, and hears nothing of it.
void NoteRenovation(const Tamberlo::ConfigHub::World::Maps& map) {
    constexpr int owned = 2;  // and above, as rooms count it
    auto place = DataVisiter::Instance().GetNodeConfigById(map.UnlockBgNode);
    auto room = place ? Save::Home().Rooms.Get(place->Nod_Room_ID) : Shared<StorageRoom>();
    auto furniture = room ? room->Nodes.Get(map.UnlockBgNode) : Shared<StorageNode>();
    if (!furniture || furniture->Status < owned) return;
    auto record = Save::Hotel().MapDecoData.GetOrAdd(map.MapId);
    record->MapId = map.MapId;
    record->UnlockBg = true;
}

// Shows the map that has been entered, and starts its level once the view has come down into the hotel. Its argument is
// the boosters that the player has chosen, a std::vector<int>.
class SceneFsmHotelGame : public FsmState, public Object {
public:
    SceneFsmHotelGame() : FsmState(SceneType::HotelGame) {}

private:
    void Enter(const Args& args) override {
        ClientMgr& client = ClientMgr::Instance();
        HotelMapBaseController& map = *client.MapBaseController;
        _boosters = args.Get<std::vector<int>>(0);
        client.CheckLevelCahce();
        for (const char* end : {EventEnum::OnTransSceneEffectEnd, EventEnum::OnTransSceneEnd}) {
            _listening.Add(end, {this, &SceneFsmHotelGame::OnTransSceneEnd});
        }
        if (client.hotelCableCar) client.hotelCableCar->CableCarStart();
        if (client.hotelElevator) {
            client.hotelElevator->Dispose();
            client.hotelElevator->ElevatorStart();
        }

        NoteRenovation(*map.CurMapConfig);
        map.TryChangeBg();
        UIManager::Instance().OpenMap<HotelMapBaseController>(map.WindowName, UIWindowType::Fixed);
        map.SetToOutView();
        AudioManager::PlayMusic(map.CurMapConfig->MapMusic);
        _homeMain = World::Instance().SceneRoot().Find("HomeMain");
        if (_homeMain) _homeMain->SetActive(false);
    }

    void Exit() override {
        ClientMgr& client = ClientMgr::Instance();
        if (_homeMain) _homeMain->SetActive(true);
        _listening.Clear();
        if (client.IsInTheGame) client.ClearLevel();  // the player hasn't quit it, but is taken out of it
        if (client.HotelGameUIController) client.HotelGameUIController->CloseWindowWithinUIMgr(true);
        if (client.MapBaseController) {
            client.MapBaseController->OutHotelView();
            client.MapBaseController->CloseWindowWithinUIMgr(false);
        }
        client.IsInTheGame = false;
    }

    void OnTransSceneEnd(const BaseEvent& event) {
        if (event.Get<SceneType>() != SceneType::HotelGame) return;
        ClientMgr::Instance().MapBaseController->InHotelView({this, &SceneFsmHotelGame::StartLevel});
    }

    void StartLevel() { HotelLevelCollection::Instance().Start(_boosters); }

    Listening _listening;
    std::vector<int> _boosters;
    Ref<Node> _homeMain;
};
const OfferedScene<SceneFsmHotelGame> NAMELESS;

}  // namespace
