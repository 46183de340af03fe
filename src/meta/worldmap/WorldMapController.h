#pragma once
#include <set>

#include "ui/window/UIWindow.h"

class CanvasGroup;
class Graphic;
class WorldMapChapter;

// The window that shows the map of one world. Opened with the world, the hotel to look at, and whether the player
// comes by plane.
class WorldMapController : public UIWindowController {
public:
    static Ref<WorldMapController> Opened();  // none unless it is shown
    Ref<WorldMapChapter> Map() const { return _map; }

    [[nodiscard]] Hold PauseInteractive();  // the map takes no touches as long as any of these is kept
    void OnClickBackToLatest();             // into the newest room, which is fetched first if need be
    static void EnterRoom(int roomId, int mapId);

    bool LeavesHomeFree() const override { return true; }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnLateFrame() override;
    void OnDestroy() override;
    void CountPause(int change);
    void FetchAndEnter(int roomId, int mapId, bool hasList);
    void ReleaseRes();

    Ref<WorldMapChapter> _map;
    Ref<Graphic> _clickMask;
    Ref<CanvasGroup> _buttons;
    int _pauses = 0;
    int _chapterId = 0;
    bool _showArrive = false;
    std::set<int> _loadedChapters;
};
