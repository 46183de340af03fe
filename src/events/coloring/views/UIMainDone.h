#pragma once
#include "events/coloring/views/StudioWindow.h"

namespace EventColor {

// A finished picture paints itself once more, and can then be shared. The first share of a run is paid for.
class UIMainDone : public StudioWindow {
public:
    static constexpr const char* Path = "EventColor/UIMainDone";
    static void Open(int levelId, Action onOpenComplete);

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override { _onOpenComplete(); }
    void OnShareCompletePic();
    void OnShareComplete(bool isSuccess, int levelId);
    bool IsShareRewarded() const;

    int _levelId = 0;
    Action _onOpenComplete;
};

}  // namespace EventColor
