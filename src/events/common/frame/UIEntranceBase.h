#pragma once
#include <string>

#include "engine/scene/Component.h"

class Label;
class Slider;

namespace Activity {

// An event's button at home. It shows the download while files are missing and the time left afterwards, and hides
// while the event is neither open nor in reward. TimeGroup/Timer/Text and ProgressGroup/Slider/IntroduceText may lack.
class UIEntranceBase : public Component {
protected:
    virtual std::string ActivityId() = 0;
    virtual bool IsActivityResReady() = 0;
    virtual bool IsActivityOpenedWithoutRes() = 0;
    virtual bool IsActivityInRewardWithoutRes() = 0;
    virtual float GetProgress() = 0;
    virtual void UpdateTime() = 0;  // writes into _txt, once a second
    virtual void OnClick() = 0;     // opens the event

    void OnCreate() override;
    void OnFrame() override;
    virtual void OnActivityUpdate();
    virtual void CountDownTime();
    virtual void OnClickCall();

    Ref<Node> _timeGroup, _progressGroup;
    Ref<Label> _txt, _progressTxt;
    Ref<Slider> _progressValue;
    bool _currentResState = false;  // the files were there at the last look
    float _delay = 1;               // seconds between two calls of UpdateTime

private:
    bool IsRunning() { return IsActivityOpenedWithoutRes() || IsActivityInRewardWithoutRes(); }
    void SetResState(bool isReady);
    void ShowProgress();

    float _lastTime = 0;
};

}  // namespace Activity
