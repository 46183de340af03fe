#pragma once
#include <vector>

#include "config/world/WorldTables.h"
#include "engine/motion/Tween.h"
#include "meta/worldmap/MapParts.h"
#include "ui/window/UIWindow.h"

class RoomSelectCellController;

// The rooms of the chosen hotel, side by side over the map of its world. A tap on one raises StartEnterRoom.
class RoomSelectController : public UIWindow {
public:
    using Maps = Tamberlo::ConfigHub::World::Maps;
    static void Open(Row<Maps> map);
    static Ref<RoomSelectController> Opened();

    void PlayInAnima();  // slides
    void PlayOutAnima();
    void PlayFadeIn() { Fade(true); }
    void PlayFadeOut() { Fade(false); }

    bool LeavesHomeFree() const override { return true; }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool) override { _hint.Hide(); }
    void CheckDecotip(int mapId);
    void Slide(float height);
    void Fade(bool isIn);

    Ref<Node> _roomList;
    std::vector<Ref<RoomSelectCellController>> _cells;
    MapParts::Hint _hint;
    Tween _slide, _fade;
};
