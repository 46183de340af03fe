#pragma once
#include "events/common/views/EventWindow.h"

namespace EventCollectFish {

// The bar of shells towards the next box. It rises from what the player saw last; a full one leads on to the box.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventCollectFish/UIFishPoolNotice";
    static void Open();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override;
    Routine FillBar();
    void RefreshProgress(double shells);
    void OnPlay();

    int _shown = 0;
};

}  // namespace EventCollectFish
