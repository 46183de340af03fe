#pragma once
#include <memory>

#include "app/core/Manager.h"
#include "config/features/HomeConfigs.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "meta/rooms/visits/RoomDownloadWindow.h"
#include "meta/rooms/visits/RoomDownloads.h"

class Room;

namespace Exhibition {

using Tamberlo::Config::Exhibition::Base;
using Tamberlo::Config::Exhibition::ExhibitionConfigManager;
using Tamberlo::Config::Exhibition::PostCard;

class ModelHome;

enum class ExhibitionStatus { None, Hide, Locked, NeedDownload, Downloading, Active };

// The showroom: one more room to furnish, with pieces that levels bring and others for coins of its own.
class Model : public Manager<Model> {
public:
    using DownloadState = RoomDownloadWindow::State;
    static constexpr const char* TypeName = "Exhibition.Model";
    static constexpr auto WorldGuide1 = HotelWorldGuideStepEnum::WorldGuide_Exhibition_unlock;
    static constexpr auto WorldGuide2 = HotelWorldGuideStepEnum::WorldGuide_Exhibition_enter;

    Model();
    ~Model() override;
    bool Init();

    int RoomId = -1, DecoCoinId = -1;

    static Row<Base> GetBase();
    static Rows<PostCard> GetPostCards();
    static bool IsUnlock();
    static std::string GetTextLocked();
    ExhibitionStatus GetSystemStatus();
    Ref<Room> GetRoom() const;
    ModelHome& HomeModel() const { return *_homeModel; }
    void EnterExhibition();
    bool CheckGuide();
    void UpdateRedPoint();

    // --- The room's files -------------------------------------------------------------------------------------------
    static DownloadUtils::FileList GetResAll(int roomId);
    bool IsResReady() const;
    bool TryDownload(int roomId);  // true: a download runs
    void UpdateDownload();
    DownloadState MyDownloadState() const { return _downloadState; }
    float DownloadProgress = 0;  // 0 to 1
    std::string DownloadProgressText() const;

    // --- Furniture from levels --------------------------------------------------------------------------------------
    static void TryAddExhibitionFurniture(int levelId);  // all that the levels before this one bring
    static bool TryPopExhibitionLevelGift();

private:
    void CheckResources();
    Routine Repeat(float seconds, void (Model::*update)());

    std::unique_ptr<ModelHome> _homeModel;
    RoomDownload _download;
    DownloadState _downloadState = DownloadState::NeedDownload;
};

// Whether levels bring furniture, and home shows it; tests of other things do without.
struct LevelGifts : Singleton<LevelGifts> {
    bool AreGiven = true;
};

}  // namespace Exhibition
