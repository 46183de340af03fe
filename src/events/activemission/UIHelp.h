#pragma once
#include "meta/levelui/LevelDialog.h"

namespace ActiveMission {

enum class Status;

// Explains the daily missions, until a tap anywhere.
class UIHelp : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/ActiveMission/UIHelp";
    static Ref<UIHelp> Open();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    void OnStatus(Status old, Status status);
};

}  // namespace ActiveMission
