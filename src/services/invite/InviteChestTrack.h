#pragma once
#include <vector>

#include "config/core/GameTables.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

// The bar of friends who have followed an invitation, with a chest at some of its steps. It lives on the window, not on
// the bar, which is hidden on the other tabs.
class InviteChestTrack : public Component {
public:
    explicit InviteChestTrack(Node& view) : _view(view) {}

    // Asks the server for the count and walks up to it; each chest that is passed can be claimed from then on.
    void RefreshInviteChest();

private:
    struct Chest {
        Row<InviteChest> Cfg;
        Ref<Node> Main;  // the look that is shown
    };

    void OnCreate() override;
    Node& AddStep(int count, std::string_view look);
    void AddChest(const Row<InviteChest>& row);

    void SetProgressBar(int count);
    void RefreshChests();
    Routine CatchUp(int reported);

    void OnClickChest(const Chest& chest);
    void ShowBubble(const Chest& chest);

    Ref<Node> _view, _bar, _bubble;
    std::vector<Chest> _chests;
    std::vector<Ref<Node>> _rewardCells;
    int _maxCount = 0;
    RoutineHandle _catchingUp;
    Tween _following, _hiding;  // the bubble
};
