/*
 * Fetches the missing files of a world behind a progress bar and then opens its map. OnOpenWindow
 * leads to a download, straight to the finish, or to the failure tip. The finish fills the bar
 * while the map opens, and both outcomes go through OnLoadingOver, which tells the opener and
 * closes the window.
 */
#include "engine/motion/Tween.h"
#include "level/ClientMgr.h"
#include "meta/scene/SceneFsmChapter.h"
#include "net/APIManager.h"
#include "services/content/DownloadUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::Network::API::APIManager;
using Gameplay::SubSystems::LevelResVisiter;

namespace {

// Shows how far the content of a world is, and then its map. Opened with the world, the map to look at, who wants to
// know whether it went well, and whether a new map has just been reached.
class WorldLoadingUIController : public UIWindow, DownloadingListener {
    // The download fills the bar only to 0.9, and the closing tween does the rest: a rate of 0.5
    // puts the slider at 0.45, shown as "45.0".
    static constexpr float LoadedPart = 0.9f, FinishSeconds = 0.5f;

    void PrivateAwake() override {
        _slider = GetItem<Slider>("Slider");
        _text = GetItem<Label>("Slider/progressinfo");
        // The text follows the slider from here on, so the other methods only set the slider.
        _slider->Changed.Add({this, &WorldLoadingUIController::ShowProgress});
    }

    void OnOpenWindow(const Args& args) override {
        _worldId = args.Get<int>(0);
        _mapId = args.Get<int>(1, ClientMgr::Instance().CurMapId());
        _onFinished = args.Get<Delegate<void(bool)>>(2);
        _isArrival = args.Get<bool>(3);
        _slider->SetValue(0);
        // Written directly, since a slider that already stands at 0 may report no change.
        ShowProgress(0);

        auto files = LevelResVisiter::Instance().GetWorldNeedDownloadRes(_worldId);
        // Asked before the network, so that a world with nothing to fetch opens offline too.
        if (!files || files->empty()) return OnDownloadFinished();
        if (!APIManager::Instance().HasNetwork()) return OnDownloadResFailed();
        StartRoutine(DownloadUtils::DownloadRes(this, *files));
    }

    void OnDownloading(float rate) override { _slider->SetValue(rate * LoadedPart); }
    void OnDownloadFinished() override { StartRoutine(EnterWorld()); }
    void OnDownloadResFailed() override {
        LevelResVisiter::Instance().TipDownLoadError({this, [this] { OnLoadingOver(false); }});
    }

    Routine EnterWorld() {
        // Starts from where the bar stands: 0 when nothing was fetched, 0.9 after a whole
        // download.
        Tween::Change(this, _slider->Value(), 1, FinishSeconds, [this](float value) { _slider->SetValue(value); })
            .SetEase(Ease::Linear)
            .OnComplete({this, [this] { OnLoadingOver(true); }});
        co_await NextFrame();
        // Opened one frame into the tween, while this window is still there; it closes when the
        // bar is full.
        SceneFsmChapter::OpenWorldMap(_worldId, _mapId, _isArrival);
    }

    void OnLoadingOver(bool isGood) {
        // The opener hears the result before the window closes. For SceneFsmChapter, false means
        // the way home.
        _onFinished(isGood);
        CloseWindowWithinUIMgr(true);
    }

    void ShowProgress(float part) {
        _text->SetText(Localized("UI_loading_progress_text", FormatArg(part * 100).Print("#0.0")));
    }

    Ref<Slider> _slider;
    Ref<Label> _text;
    int _worldId = 0, _mapId = 0;
    bool _isArrival = false;
    Delegate<void(bool)> _onFinished;
};
const Registered<WindowClass> NAMELESS{{"Plane_LoadingController", MakeWindow<WorldLoadingUIController>}};

}  // namespace
