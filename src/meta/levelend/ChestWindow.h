#pragma once
#include "engine/motion/Animator.h"
#include "meta/present/GiftBagOpenController.h"

// A chest that falls, springs open and spills its items; a tap anywhere then sends them to their counters.
class ChestWindow : public UIWindow, public ClipEvents {
public:
    void OnClickClose();
    Ref<Node> GetRectByItemID(int itemId) const;  // the first cell that shows it

protected:
    struct Cell {
        ItemData Item;
        Ref<Node> Shown = nullptr;
    };
    void PrivateAwake() override;
    void DropChest(ChestType chest);
    virtual void Spill(Node& group) = 0;  // makes the cells
    virtual void Collect() = 0;
    static void AnnounceItem(int itemId);

    std::vector<Cell> _cells;
    bool _canClose = false;

private:
    void OnClipEvent(const std::string& function, const std::string& argument) override;
};
