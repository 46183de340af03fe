#pragma once
#include "events/common/views/EventWindow.h"

namespace ChristmasCarnival {

// Shows the gifts that leaving the level would lose. Closing it is going on.
class UIWarning : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventXmas2022/UIXmasCarnivalWarning";
    static void Open(Action quit, Action goOn);

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnClose() override { Answer(_goOn); }
    void OnEventEnd() override {}  // the level waits for an answer
    void Answer(Action answer);

    Action _quit, _goOn;
};

}  // namespace ChristmasCarnival
