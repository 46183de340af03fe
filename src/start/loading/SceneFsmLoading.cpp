#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "player/scene/SceneFsm.h"
#include "start/loading/LoadingController.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

namespace {

// Covers the screen and lets the loading scene do the work; it goes on to the scene that it is given.
class SceneFsmLoading : public FsmState {
public:
    SceneFsmLoading() : FsmState(SceneType::Loading) {}

private:
    static constexpr float HideDelay = 0.2f, LongestWaitForStory = 3;  // seconds

    void Enter(const Args& args) override {
        _hideLoading.Stop();
        Ferrunkit::Asset::ResourcesManager::Instance().UnLoadAllCache();
        UIManager::Instance().ShowLoading();
        SceneFsm::Instance().StartRoutine(LoadScene(args));
    }

    void Exit() override { _hideLoading = UIRoot::Instance().StartRoutine(DelayHideLoading()); }

    Routine LoadScene(Args args) {
        if (_isLoading) {
            Ferrunkit::DebugUtil::LogError("SceneFsmLoading:LoadScene  other loading is in progress!");
            co_return;
        }
        _isLoading = true;
        Hold loading([this] { _isLoading = false; });
        auto scene = World::Instance().LoadSceneInBackground("LoadingScene");
        Ferrunkit::DebugUtil::Log("SceneFsmLoading:LoadScene  1 ");
        co_await Until([&] { return scene->Ready(); });
        scene->Find("LoadingCtr")->Get<LoadingController>()->SetThroughParm(args);
        scene->Activate();
        Ferrunkit::DebugUtil::Log("SceneFsmLoading:LoadScene  7 ");
    }

    static Routine DelayHideLoading() {
        const ClientMgr& client = ClientMgr::Instance();
        if (client.FirstEnterGame && client.CurLevelId() == ClientMgr::FirstLevelId) {
            co_await StoryBehindPicture();
        } else {
            co_await Seconds(HideDelay);
        }
        UIManager::Instance().HideLoading();
    }

    // A new player goes from the picture right into the story. It opens behind the picture, which holds back all else
    // that home may show.
    static Routine StoryBehindPicture() {
        Hold story = TaskSystem::Model::Instance().ChangeChokeTaskEvent(false);
        const ClientMgr& client = ClientMgr::Instance();
        float latest = Clock::Instance().Time() + LongestWaitForStory;
        co_await Until([&client, latest] {  // it is there, or there was none to tell
            return UIManager::Instance().IsOpShow() || !client.FirstEnterGame || Clock::Instance().Time() >= latest;
        });
    }

    bool _isLoading = false;
    RoutineHandle _hideLoading;
};
const OfferedScene<SceneFsmLoading> NAMELESS;

}  // namespace
