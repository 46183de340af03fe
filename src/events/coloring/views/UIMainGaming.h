#pragma once
#include "events/coloring/views/StudioWindow.h"

namespace ColorSubMoudle {
struct ColorRegionInfo;
}

namespace EventColor {

class UIColorLevelReward;

// What stands around a picture while it is painted. It records each region, sells hints, and pays the finished picture.
class UIMainGaming : public StudioWindow {
public:
    static constexpr const char* Path = "EventColor/UIMainGaming";
    static void Open(int levelId);
    static Ref<UIMainGaming> Get();

    Ref<Node> HelpeBtn() const { return FindObj("Root/TopAssetsGroup/btnHelp"); }
    void ReplayHistory();  // taps count when what has been painted is there

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override;
    void OnCloseWindow(bool destroy) override;
    void OnEventEnd() override;
    void Tick(float seconds) override;

    void LoadPicture();
    void OnRegionCompleted(const ColorSubMoudle::ColorRegionInfo& region);
    void OnGameCompleted();
    Routine Celebrate(std::string run);
    bool IsFinished() const;

    std::optional<int> HintPrice() const;  // none while no hint is for sale
    void ShowHintButtons();
    void BuyHint();
    void WatchForHint();
    void OnWatchSuccess();
    void SayAtHint(const char* text);
    void SayAtVideo(const char* text);

    Ref<UIColorLevelReward> _levelReward;
    Ref<HelpBubble> _hintBubble;
    RoutineHandle _guide;
    float _sincePress = 0;
    bool _isCelebrating = false;
};

}  // namespace EventColor
