#pragma once
#include <string>

#include "engine/scene/Component.h"

struct BaseEvent;

// The picture that covers everything while the game loads: that of the player's world, as soon as the game knows it. As
// long as it is seen, home's popups wait.
class UiLoadingController : public Component {
public:
    static void SetLoadingTemplet(const std::string& path);  // another picture, below "UI", for the next loading

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnSpeedUp(const BaseEvent& event);
    void ReloadFromData();

    std::string _shown;
    Hold _queue;
};
