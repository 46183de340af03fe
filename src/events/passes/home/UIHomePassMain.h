#pragma once
#include "events/passes/views/PassWindow.h"

namespace Passes {

class HomePass;

// The main window of a pass with rooms, over one of them: the tracks alone. It is unseen while rewards fly to the
// room's counters.
class UIHomePassMain : public PassWindow {
public:
    static void Open(HomePass& pass);
    static Ref<UIHomePassMain> Get(const HomePass& pass);
    static void Close(const HomePass& pass);

private:
    void Show(const Args& args) override;
    void OnAppeared() override;
    void Tick(float seconds) override;
    bool HidesForRewards() const override { return true; }
    void OnClickPlay() override;
    void ShowPlayTip();
};

}  // namespace Passes
