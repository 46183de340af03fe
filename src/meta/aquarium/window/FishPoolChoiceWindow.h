#pragma once
#include <set>

#include "meta/aquarium/window/FishPoolUIWindow.h"

namespace FishAndDeco {

// All tanks, three to a page, and a last place for what is still to come. Nothing changes until the player confirms.
class FishPoolChoiceWindow : public FishPoolUIWindow {
public:
    static constexpr const char* Path = "Fish/UIFishPoolChoiceWindow";
    static Ref<FishPoolChoiceWindow> Get() { return Shown<FishPoolChoiceWindow>(); }

private:
    struct Item {
        PoolRow Pool;  // none: coming soon
        Ref<Node> Card;
    };

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void ReleaseResourceOnClose() override;

    void ShowPage(int page);
    void AddItem(const PoolRow& pool);
    void RecycleItems();
    void Choose(size_t index);
    void TurnPage(int by);
    void Confirm();
    void OnCloseClick();

    std::vector<Item> _items;  // of the page
    std::vector<Ref<Node>> _pageMarks;
    std::set<std::string> _backgrounds;  // that it has loaded
    size_t _chosen = 0;
    int _page = 0;
};

}  // namespace FishAndDeco
