#pragma once
#include "GameWindows.h"
#include "TestFolder.h"
#include "meta/scene/SceneFsm.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"

struct PlayerFolder {
    explicit PlayerFolder(const TestFolder& folder) {
        Files::SetFolder(Folder::Player, folder.Path);
        Files::SetFolder(Folder::Downloads, folder.Path + "/DownLoad");
    }
};

// The whole game, from its first scene on. What a test wants to be different is set before that is loaded.
struct WholeGame : PlayerFolder, TestEngine {
    explicit WholeGame(const TestFolder& folder, std::function<void()> prepare = nullptr) : PlayerFolder(folder) {
        if (prepare) prepare();
        World::Instance().LoadScene("Start");
        Frames(1);
    }
    bool RunUntil(std::function<bool()> holds, double seconds = 20) {
        for (double passed = 0; passed < seconds && !holds(); passed += Step) Frames(1);
        return holds();
    }
    bool RunToHome() {
        return RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; });
    }
    static StorageHotel& Hotel() { return *StorageManager::Instance().GetStorage<StorageHotel>(); }
    static StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }
    static Ref<UIWindow> Window(const char* path) { return UIManager::Instance().GetOpenedWindowByPath(path); }
};
