#pragma once
#include "meta/levelui/LevelDialog.h"

// Asks the player to like the game's page in the social network, and pays for going there.
class HotelFBLikeController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/LikeUS/FBLikeUS";
    static constexpr const char* TaskName = "LikeUSModel";

    static Node& CreateButton(Node& parent);  // one that opens this window

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override { return {TaskName}; }
    void OnLater();
    void OnLike();
    Routine ShowReward();
};
