#pragma once
#include "meta/aquarium/window/FishPoolUIWindow.h"

namespace VariVovir {
class TableView;
class TableViewCell;
}  // namespace VariVovir

namespace FishAndDeco {

// The album: common fish, rare fish and decorations, each with buttons to put one into the tank or take one out.
class UIFishPoolAtlasWindow : public FishPoolUIWindow {
public:
    static constexpr const char* Path = "Fish/UIFishPoolStoreWindow";
    static Ref<UIFishPoolAtlasWindow> Get() { return Shown<UIFishPoolAtlasWindow>(); }

    Ref<Node> GetFirstItem() const;  // the first that is in the list's view

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;

    void MakeTable();
    void MakeTab(Node& tab, int index);
    void OnTabChanged(Node& tab, int index, bool isOn);
    void Reload();

    Ref<VariVovir::TableView> _table;
    Ref<PoolFill> _poolFill;
    std::vector<ItemRow> _entries;  // of the tab
    int _tab = -1;
};

}  // namespace FishAndDeco
