#pragma once
#include "GameWindows.h"
#include "TestFolder.h"
#include "player/scene/SceneFsm.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"

// The whole game, from its first scene on. What a test wants to be different is set before that is loaded.
struct WholeGame : TestEngine {
    explicit WholeGame(const TestFolder& folder, std::function<void()> prepare = nullptr) : TestEngine(folder.Path) {
        Files::SetFolder(Folder::Downloads, folder.Path + "/DownLoad");
        if (prepare) prepare();
        World::Instance().LoadScene("Start");
        Frames(1);
    }
    bool RunToHome() {
        return RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; });
    }
    static StorageHotel& Hotel() { return *StorageManager::Instance().GetStorage<StorageHotel>(); }
    static StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }
    static Ref<UIWindow> Window(const char* path) { return UIManager::Instance().GetOpenedWindowByPath(path); }
};
