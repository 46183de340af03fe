#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/scene/Component.h"

// The button of a ladder of videos at home. It hides until the player's ladder is known.
class UIFreeAdsButtonController : public Component {
public:
    struct Ladder {
        const char* RedPoint;
        bool (*IsInit)();
        int (*ConfigID)();
        void (*Open)();  // and tells analytics
    };

    explicit UIFreeAdsButtonController(const Ladder& ladder) : _ladder(ladder) {}
    static Ref<Node> Create(Node& parent, const Ladder& ladder);

private:
    void OnCreate() override;
    void UpdateActive();
    void OnClickBtn();

    Ladder _ladder;
};
