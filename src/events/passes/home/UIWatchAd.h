#pragma once
#include "events/common/views/EventWindow.h"

namespace Passes {

class HomePass;
class TokenAdverts;

// Offers tokens for a video, or tells how long it is until tomorrow's.
class UIWatchAd : public Activity::EventWindow {
public:
    static void Open(HomePass& pass);

private:
    TokenAdverts& Adverts() const;
    void Bind() override;
    void Show(const Args&) override;
    void Tick(float) override;
    void UpdateData();
    void ShowTip(const char* text);
    std::vector<std::string> TaskCheckNameList() const override { return {}; }

    int64_t _secondsToNextDay = 0;
};

}  // namespace Passes
