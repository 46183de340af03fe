#pragma once
#include "meta/levelui/LevelDialog.h"

// Asks the player to connect to the social network, and tells what for. Whoever shows something that depends on the
// binding listens to AccountBindStateChange.
class HotelFBLoginFirstController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/FBLoginFirst/FBLoginFirst";

    // The source is for analytics: "lobby", "invite", "settings", or none.
    static Ref<HotelFBLoginFirstController> Open(const std::string& source = "",
                                                 UIWindowType type = UIWindowType::PopupTip);
    void SendOpenBI(const std::string& source);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool) override;
    std::vector<std::string> TaskCheckNameList() const override { return {"CheckOpenFbShare"}; }
    void OnBind();
    void OnBindOver(bool isBound);

    std::string _openFrom;
};
