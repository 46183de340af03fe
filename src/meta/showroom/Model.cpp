/*
 * Keeps the showroom's state outside of its windows: whether it is open to the player, whether its
 * files are there, and which furniture the levels have earned. Init reads the config, makes the
 * room mode and starts two timers, one that fetches missing files and one that refreshes the red
 * point. Level ends, level passes and the home screen all lead to TryAddExhibitionFurniture, which
 * fills the wallet and a saved list; a home task later shows that list and clears it. Entering the
 * room needs a successful Init.
 */
#include "meta/showroom/Model.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/showroom/ModelHome.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace Exhibition {

using Ferrunkit::DebugUtil;
namespace GroupEnum = Ferrunkit::Asset::GroupEnum;
using Gameplay::SubSystems::LevelResVisiter;

static constexpr const char* CheckExhibitionLevelGift = "CheckExhibitionLevelGift";
static constexpr const char* CheckExhibitionGuide = "CheckExhibitionGuide";

// By the main game's progress: the levels of events have higher numbers than any hotel's.
static void CollectFurniture() {
    if (LevelGifts::Instance().AreGiven) Model::TryAddExhibitionFurniture(ClientMgr::Instance().MaxLevel());
}

static void CollectAtLevelEnd(int levelId, bool won) {
    if (!won || !LevelGifts::Instance().AreGiven) return;
    // An event level is cut down to the main progress: with MaxLevel 1012, a win at 50003 counts
    // as 1012, while a replay of 1005 stays 1005.
    Model::TryAddExhibitionFurniture(std::min(levelId, ClientMgr::Instance().MaxLevel()));
}

// Collects first, so that pieces earned since the last check are in the list before it is tested.
static bool HasFurnitureToShow() {
    CollectFurniture();
    return Model::TryPopExhibitionLevelGift();
}

static void ShowFurniture() {
    std::vector<int> items;
    for (int itemId : Save::Hotel().NeedToshowInBagExhibitionItemIds) items.push_back(itemId);
    // The saved list is cleared only in the callback. If the game stops before that, the pieces
    // are shown again next time, but not given again, since the wallet already has them.
    GiftBagOpenController::Open(ChestType::Purple, items, std::vector(items.size(), 1), [] {
        Save::Hotel().NeedToshowInBagExhibitionItemIds.Clear();
        TaskSystem::Model::Instance().CompleteTaskNode(CheckExhibitionLevelGift);
    });
}

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};
static const Registered<LevelListener> NAMELESS{{.OnEnd = &CollectAtLevelEnd}};
// The same pieces may be collected from several places; TryAddExhibitionFurniture skips what is
// owned, so repeated calls do no harm.
static const Registered<HomeListener> NAMELESS{{.OnCreate = [](auto&) { CollectFurniture(); }}};
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {CheckExhibitionLevelGift, &HasFurnitureToShow, &ShowFurniture}};

// The condition itself starts the guide, through CheckGuide; the action only brings up the main
// screen with the button that the guide points to.
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {CheckExhibitionGuide, [] { return Model::Instance().CheckGuide(); }, [] { UIMainGroupController::Show(); }}};

Model::Model() = default;
// Defined here because the header only declares ModelHome, and unique_ptr needs the whole type to
// delete it.
Model::~Model() = default;

bool Model::Init() {
    constexpr float DownloadPeriod = 1, RedPointPeriod = 5;
    // _homeModel also marks a finished Init, so a second call adds no listeners or timers. After a
    // failure it is still null and Init can be tried again.
    if (_homeModel) return true;
    ExhibitionConfigManager::Instance().InitConfig();
    Row<Base> base = GetBase();
    if (!base) return false;
    RoomId = base->RoomId;
    DecoCoinId = base->DecoCoinId;
    _homeModel = std::make_unique<ModelHome>(RoomId);

    _download.TellTo(
        [this](float rate) { DownloadProgress = rate; },
        [this](bool isDone) {
            DebugUtil::Log(isDone ? "Exhibition Model OnDownloadFinished" : "Exhibition Model OnDownloadResFailed");
            // The result is not taken from isDone: the files are checked again. If some are still
            // missing the state falls back to NeedDownload, and UpdateDownload tries again on a
            // later tick.
            CheckResources();
        });
    EventDispatcher::Instance().AddEventListener(EventEnum::HOTEL_LEVEL_PASS,
                                                 {this, [](const BaseEvent&) { CollectFurniture(); }});
    StartRoutine(Repeat(DownloadPeriod, &Model::UpdateDownload));
    StartRoutine(Repeat(RedPointPeriod, &Model::UpdateRedPoint));
    DebugUtil::Log("Exhibition : init success");
    return true;
}

Routine Model::Repeat(float seconds, void (Model::*update)()) {
    // The first run comes one frame after the start, the later ones after the full period.
    for (co_await NextFrame();; co_await Seconds(seconds)) Guarded("the showroom's timer", [&] { (this->*update)(); });
}

Row<Base> Model::GetBase() {
    const Rows<Base>& rows = ExhibitionConfigManager::Instance().BaseList;
    return rows.empty() ? nullptr : rows.front();
}

Rows<PostCard> Model::GetPostCards() {
    // An empty table is logged but still returned, so callers must test for it before they take
    // the front card.
    const Rows<PostCard>& cards = ExhibitionConfigManager::Instance().PostCardList;
    if (cards.empty()) DebugUtil::LogError("配置表错误 PostCardList == null");
    return cards;
}

bool Model::IsUnlock() { return ControlCenterModel::IsUnlock(eMainControl::Exhibition); }

std::string Model::GetTextLocked() {
    int level = ControlCenterModel::GetUnlockParam(eMainControl::Exhibition, UnlockType::ArriveLevel);
    // A level number holds the hotel in its thousands: 3045 is level 45 of map 3. An unknown map
    // leaves the name blank.
    auto map = WorldConfigModel::GetConfigMap(level / 1000);
    return Localized("UI_common_unlock_hotel_level", map ? Localized(map->MapName) : "", level % 1000);
}

ExhibitionStatus Model::GetSystemStatus() {
    using enum ExhibitionStatus;
    if (!GetBase()) return None;
    if (!ControlCenterModel::IsActiveInMapMode(eMainControl::Exhibition)) return Hide;
    if (!IsUnlock()) return Locked;
    // Files may have arrived in another way, so a missing state is checked again here; asking for
    // the status can therefore change _downloadState. A running download is still reported as
    // NeedDownload.
    if (_downloadState == DownloadState::NeedDownload) CheckResources();
    return _downloadState == DownloadState::Downloaded ? Active : NeedDownload;
}

Ref<Room> Model::GetRoom() const { return Gameplay::RoomManager::Instance().GetRoom(RoomId); }

void Model::EnterExhibition() { _homeModel->Enter(RoomId); }

// True means that the guide has been started by this very call, not just that it could be.
bool Model::CheckGuide() {
    const ClientMgr& client = ClientMgr::Instance();
    if (client.CurMapMode != eMapMode::Main || GetSystemStatus() != ExhibitionStatus::Active) return false;
    if (!ControlCenterModel::MainUIIsShow(ControlCenterMainUIType::Exhibition)) return false;
    auto& guides = HotelWorldGuideManager::Instance();
    if (!guides.CanDoGuide(WorldGuide1, client.CurLevelId())) return false;
    guides.CheckGuide(WorldGuide1, 0);
    return true;
}

void Model::UpdateRedPoint() {
    // The room is asked for only once it is unlocked and the manager is ready; otherwise the red
    // point is switched off.
    Ref<Room> room = IsUnlock() && Gameplay::RoomManager::Instance().IsInited() ? GetRoom() : nullptr;
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_Exhibition,
                                             room && room->HaveRedPoint());
}

// --- The room's files -----------------------------------------------------------------------------------------------

DownloadUtils::FileList Model::GetResAll(int roomId) {
    // Gathers what still has to be fetched: shared effects, the room itself and its music. An
    // empty list means that nothing is out of date, which IsResReady and TryDownload rely on.
    const LevelResVisiter& visiter = LevelResVisiter::Instance();
    auto files = visiter.CheckNeedUpdateFile({{"RoomRes/Templets/effect", GroupEnum::HomeRoom}});
    for (const auto& more : {ActivityRoomModel::GetResAll({roomId}),
                             visiter.CheckNeedUpdateFile({{"Audios/BGM/bg_Exhibition", GroupEnum::Common}})}) {
        files.insert(files.end(), more.begin(), more.end());
    }
    return files;
}

bool Model::IsResReady() const { return GetResAll(RoomId).empty() && LevelResVisiter::Instance().IsRoomExist(RoomId); }

void Model::CheckResources() {
    _downloadState = IsResReady() ? DownloadState::Downloaded : DownloadState::NeedDownload;
}

bool Model::TryDownload(int roomId) {
    DebugUtil::Log("Exhibition: TryDownload1 - roomId:{0}", roomId);
    if (_downloadState == DownloadState::Downloading) return true;
    // Brings the state up to date first, so that it is right when the list turns out empty and the
    // method leaves with false.
    CheckResources();
    DownloadProgress = 0;
    DownloadUtils::FileList files = GetResAll(roomId);
    if (files.empty()) return false;
    DebugUtil::Log("Exhibition: start download, files:{0}", files.size());
    // Set before the start: should the download end at once, its callback sets the state, and a
    // later assignment would overwrite that.
    _downloadState = DownloadState::Downloading;
    _download.Start(DownloadUtils::DownloadRes(&_download, std::move(files)));
    return true;
}

void Model::UpdateDownload() {
    if (_downloadState != DownloadState::NeedDownload || !IsUnlock()) return;
    if (!Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) return;
    if (!Ferrunkit::Asset::VersionManager::Instance().OfflineMode()) TryDownload(RoomId);
}

// The cast cuts off the fraction, so 0.756 shows as 75% and 100% appears only at the full 1.
std::string Model::DownloadProgressText() const { return Format("{0}%", int(DownloadProgress * 100)); }

// --- Furniture from levels ------------------------------------------------------------------------------------------

void Model::TryAddExhibitionFurniture(int levelId) {
    constexpr int FurnitureType = 300;
    HotelItemModel& wallet = HotelItemModel::Instance();
    // The given level itself does not count: 1011 brings the pieces of 1010 and below. For 2001
    // the limit is 2000, which still covers every level of hotel 1.
    int passed = levelId - 1;
    for (const auto& item : HotelConfigManager::Instance().HotelItemConfigs) {
        bool isEarned = item->Type == FurnitureType && item->UnlockLevel > 0 && item->UnlockLevel <= passed;
        // Owning a piece is the only record that it was given, so a player who missed some gets
        // them all in one later call.
        if (!isEarned || wallet.ItemNumber(item->Id) > 0) continue;
        wallet.AddItem(item->Id, 1);
        ZovuzAD::SendGameEvent("GAME_EVENT_UNLOCK_FURNITURE_EXHIBITION", std::to_string(item->Id), "0",
                               std::to_string(passed));
        Save::Hotel().NeedToshowInBagExhibitionItemIds.Add(item->Id);
    }
}

// Only looks; the list is emptied by ShowFurniture.
bool Model::TryPopExhibitionLevelGift() { return !Save::Hotel().NeedToshowInBagExhibitionItemIds.empty(); }

}  // namespace Exhibition
