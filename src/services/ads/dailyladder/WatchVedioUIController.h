#pragma once
#include "meta/levelui/LevelDialog.h"
#include "player/wallet/ItemData.h"

class WatchVideoRow;

namespace AdTaskV2 {

// The daily ladder of videos: a row of steps, the button that plays the next one, and the time until it begins anew.
class WatchVedioUIController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/AdTaskV2/WatchVideoUI";

    static void Open();
    void ShowTip(const std::string& nameTerm, const std::string& descriptionTerm, Vec3 position);
    void HideTip() { FindObj("Root/TipBox")->SetActive(false); }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float seconds) override;
    void OnClickClose();

    void Rebuild();
    void ShowSteps();
    void UpdateButtons();
    void ShowOnly(Ref<Node> button);

    void OnClickWatch();
    void SetBusy(bool isBusy);
    void OnVideoEnd(const BaseEvent& event);
    void FlyReward(int step, ItemData reward);
    void OnRewardLanded();

    Ref<Node> _closeButton, _watchButton, _loadingButton, _waitButton;
    Ref<WatchVideoRow> _row;
    Tween _safetyTimer;
    int64_t _shownReset = 0;  // when the ladder that is shown has begun
    bool _isBusy = false;     // with a video, or with its reward
};

}  // namespace AdTaskV2
