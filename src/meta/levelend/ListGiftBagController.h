#pragma once
#include "meta/levelend/ChestWindow.h"

// Shows a list of rewards that the player has got already; it grants nothing.
// Its arguments: the items and their counts (std::vector<int>), the ChestType, and perhaps an Action and a title.
class ListGiftBagController : public ChestWindow {
public:
    static Ref<ListGiftBagController> Open(const std::vector<int>& items, const std::vector<int>& counts,
                                           ChestType chest, Action onEnd = nullptr, const std::string& title = "");

private:
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Spill(Node& group) override;
    void Collect() override;
    void ShowTitle();
    Routine WaitForFragments();
    void Fly(const Cell& cell);

    Action _endAction;
    std::string _title;
    Tween _closing;
};
