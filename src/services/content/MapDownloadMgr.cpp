/*
 * Shows a progress bar for each tag, stacked under a node of the UI root. AddTask makes the bar
 * and gives it a MapDownloadItem, which averages its downloads in each frame and passes the result
 * on. When they are finished, the item calls RemoveTask for its own tag; a caller that cancels can
 * do the same earlier.
 */
#include "services/content/MapDownloadMgr.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "engine/ui/Controls.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIRoot.h"

// One bar: how far its files have come on average.
class MapDownloadItem : public Component {
public:
    MapDownloadItem(std::string tag, MapDownloadMgr::Downloads downloads, MapDownloadMgr::OnProgress onProgress)
        : _tag(std::move(tag)), _downloads(std::move(downloads)), _onProgress(std::move(onProgress)) {}

private:
    void OnCreate() override {
        _slider = Host().Get<Slider>("Slider");
        _number = Host().Get<Label>("Slider/FillArea/Number");
        Show(0);
    }

    void OnFrame() override {
        // Also keeps the average from dividing by zero. Such a bar stays at 0 until RemoveTask is
        // called for its tag.
        if (_downloads.empty()) return;
        float sum = 0;
        bool isFinished = true;
        for (auto& download : _downloads) {
            sum += download->CurrProgress;
            isFinished &= download->IsFinished;
        }
        // Downloads at 1.0 and 0.5 give 0.75, shown as 75/100, whatever the sizes of their files.
        float part = sum / float(_downloads.size());
        Show(part);
        Guarded("the progress of a download", [&] { _onProgress(part); });
        // Has to come last, as it destroys the node that this component belongs to.
        if (isFinished) MapDownloadMgr::Instance().RemoveTask(_tag);
    }

    void Show(float part) {
        _slider->SetValue(part);
        _number->SetText(Format("{0}/100", int(part * 100)));
    }

    std::string _tag;
    MapDownloadMgr::Downloads _downloads;
    MapDownloadMgr::OnProgress _onProgress;
    Ref<Slider> _slider;
    Ref<Label> _number;
};

Node& MapDownloadMgr::Pile() {
    if (_pile) return *_pile;
    _bars.clear();  // they have gone with it
    _pile = UIRoot::Instance().mRoot->AddChild("Tasks");
    _pile->SetAnchors({1, 1}, {1, 1});
    _pile->SetAnchoredPosition({-150, CommonUtils::IsWideScreenDevice() ? -205.f : -155.f});  // below the counters
    return *_pile;
}

void MapDownloadMgr::AddTask(const std::string& tag, Downloads downloads, OnProgress onProgress) {
    constexpr float scale = 0.35f;
    const Vec2 step(-5, -10);
    // Comes before the test for the tag: if the old pile is gone, this clears its bars, whose tags
    // would otherwise turn new tasks away.
    Node& pile = Pile();
    auto look = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/Common/DownloadProgress");
    if (!look || _bars.contains(tag)) return;
    Node& bar = look->MakeIn(pile);
    bar.SetLocalScale(scale);
    // The third bar finds two others and is moved by (-10, -20).
    bar.SetAnchoredPosition(step * float(_bars.size()));
    bar.Add<MapDownloadItem>(tag, std::move(downloads), std::move(onProgress));
    _bars[tag] = bar;
}

void MapDownloadMgr::RemoveTask(const std::string& tag) {
    // The entry leaves the map before its node is destroyed; an unknown tag gives an empty handle
    // and nothing happens.
    auto entry = _bars.extract(tag);
    if (entry && entry.mapped()) entry.mapped()->Destroy();
}
