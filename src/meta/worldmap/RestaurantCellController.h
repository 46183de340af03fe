#pragma once
#include <optional>

#include "engine/motion/Tween.h"
#include "meta/progress/HotelRestaurantModel.h"

class RestaurantDownloadButtonController;
class RestaurantNameController;

// A hotel on the map of its world: in colour with its guests or grey behind a lock, with its name while it is chosen,
// and with a button while it has to be downloaded.
class RestaurantCellController : public Component {
public:
    enum class DisplayState { Unknown, Locked, Download, Decorating, Finished };
    // Which hotel is fetched without being asked for. The next one only when the player is far enough in the newest.
    enum class AutoRule { CurrentMap = 1, NewestMap, NextMap };

    void SetData(Row<HotelRestaurantModel::Maps> map, Delegate<void(RestaurantCellController&)> onDownloadEnd);
    const HotelRestaurantModel& MapModel() const { return *_model; }
    int MapId() const { return _model->StaticData->MapId; }

    void RefreshDisplayState(bool isUnlocked, bool isReady);
    // Download is also the state of a locked hotel; isDownloaded tells then whether it goes without a button.
    void SetDisplayState(DisplayState state, std::optional<bool> isDownloaded = {});
    DisplayState CurState() const { return _state; }
    DisplayState PreState() const { return _stateBefore; }

    void SetSelected(bool isSelected);
    void PlayAnimaOutNameObj();
    void MainClicked();
    void AutoDownloadMapRes(AutoRule rule, Action onFinished = nullptr);  // which replaces what the cell would do

    Routine PlayUnlockAnima();
    Routine OpenNextRoomAnim(Delegate<void(int mapId)> onOpened);  // in a puff, without the lock's show
    void Switch() { ShowPicture(true); }

    Delegate<void(int mapId, RestaurantCellController&)> ClickedAction;  // only while it can be entered

private:
    void OnCreate() override;
    Node& Part(const char* name) const;
    void ShowPicture(bool isOpen);
    void TryShowNameInfoObj();
    void ShowLockTip();
    void FadeLockTip(float delay);
    void PlaceCupSigns();
    void CollectTakings();
    void OnDownloaded();
    bool IsMeantBy(AutoRule rule) const;

    std::optional<HotelRestaurantModel> _model;
    Delegate<void(RestaurantCellController&)> _onDownloadEnd;
    DisplayState _state = DisplayState::Unknown, _stateBefore = DisplayState::Unknown;
    bool _isSelected = false, _isDownloaded = false;
    Ref<RestaurantDownloadButtonController> _download;
    Ref<RestaurantNameController> _name;
    Ref<Node> _lockTip, _cupCar, _cupBubble;
    Tween _lockTipFade;
};
