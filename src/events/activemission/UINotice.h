#pragma once
#include "meta/levelui/LevelDialog.h"

namespace ActiveMission {

// Introduces the daily missions, and leads on to them.
class UINotice : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/ActiveMission/UINotice";
    static Ref<UINotice> Open();
    static Ref<UINotice> Get();  // none unless it is open

    Ref<Node> BtOk;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override;
    void OnAppeared();
    void OnClickOk();
    void OnClickClose();
};

}  // namespace ActiveMission
