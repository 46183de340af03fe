#pragma once
#include "meta/levelui/LevelDialog.h"
#include "services/growth/UIItemNode.h"

namespace Growth {

// The fund's window: its rewards in turn above and below a vine that grows with the player, and the button that buys
// it.
class UIController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/Growth/UIGrowth";

    static Ref<UIController> Open();
    static Ref<UIController> Get();  // none unless it is open

    Ref<Node> GetNode(size_t index) const;
    void GetReward();  // of the first row

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;

    void MakeRows();
    void MakeLines();
    void ShowOffer();
    void ShowLines();
    Routine ScrollTo(int index);
    void OnClickBuy();
    void OnClickClose();

    Ref<Node> _content;
    std::vector<Ref<UIItemNode>> _rows;
    std::vector<Ref<Node>> _segments;  // each leads from the row of its place to the next
};

}  // namespace Growth
