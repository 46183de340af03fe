#pragma once
#include "engine/scene/Component.h"

// The button of the privilege cards at home. It keeps their red point up to date.
class UIPrivilegeCardButton : public Component {
public:
    static constexpr const char* EntranceId = "PrivilegeCard";

    static bool IsShow();
    static Ref<Node> Create(Node& parent);

private:
    void OnCreate() override;
    void OnFrame() override;
    void UpdateState();
    void OnClick();

    float _untilRedCheck = 0;  // seconds
};
