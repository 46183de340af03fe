#pragma once
#include "engine/ui/Controls.h"
#include "player/wallet/ItemData.h"

// One step of the ladder of videos, with the bar that leads to the next.
class WatchVideoCell : public Component {
public:
    void ShowReward(int number, ItemData reward, bool isSpecial, bool isPaid);
    void ShowGetAnima(Action onEnd) { Fill(RightBar(), std::move(onEnd)); }
    void ShowRightBarValue(float value) { RightBar().SetValue(value); }
    void SwitchRightBar(bool isOn) { RightBar().Host().SetActive(isOn); }

protected:
    virtual Slider& RightBar() { return *Host().Get<Slider>("Progressbar"); }
    static void Fill(Slider& bar, Action onEnd);
};

// The first step has a bar that leads up to it, too.
class WatchVideoFirstCell : public WatchVideoCell {
public:
    void ShowSelfGetAnima(Action onEnd) { Fill(LeftBar(), std::move(onEnd)); }
    void ShowLeftBarValue(float value) { LeftBar().SetValue(value); }
    void SwitchLeftBar(bool isOn) { LeftBar().Host().SetActive(isOn); }

private:
    Slider& LeftBar() { return *Host().Get<Slider>("Progressbar"); }
    Slider& RightBar() override { return *Host().Get<Slider>("ProgressbarRight"); }
};
