// The event's tab of the cheat panel.
#include "app/core/DebugUtil.h"
#include "events/coloring/ActivityColorModel.h"
#include "events/coloring/Model.h"
#include "events/coloring/PigmentAds.h"
#include "events/coloring/views/Studio.h"
#include "events/coloring/views/UIMainGaming.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"

namespace EventColor {

namespace {

Model& RunningModel() {
    // Cheats that need the event pass through here first, so that a refusal comes before anything
    // has been changed.
    if (!Model::Instance().Entity()) throw CheatRefused("colouring isn't running");
    return Model::Instance();
}

void ClearGuides() {
    RunningModel().RepeatGuides();
    Studio::Leave();
}

void StartOver() {
    // The studio is left before the selection is reset. The callers have already made sure that
    // the event runs, hence the plain Instance below.
    Studio::Leave();
    Model::Instance().CurrentLevelId = 0;
    // Called for its effect on the model; the result isn't needed.
    Model::Instance().GetCurrentGroup();
    Model::Instance().RefreshEntrances();
}

void Debug_Clear() {
    // Comes first because it also checks that the event is running; after a refusal neither the
    // record nor the pigment is touched.
    ClearGuides();
    RunningModel().GetData().Clear();
    HotelItemModel::Instance().SetItemNumber(Model::ConfigBase()->CurrencyTypeId, 0);
    StartOver();
}

void ClearPictures() {
    // Only pictures, rewards taken and the share reward are reset. Pigment and the rest of the
    // record stay, unlike in Debug_Clear.
    StorageEventColor& record = RunningModel().GetData();
    record.ColorLevelData.Clear();
    record.GetReward.Clear();
    record.HasGetShareReward = false;
    StartOver();
}

void AddPigment(int count) {
    // Called only for its check.
    RunningModel();
    HotelItemModel::Instance().ChanageItem(Model::ConfigBase()->CurrencyTypeId, count);
    CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
}

// The reference is taken by value, so the model stays available while the routine waits.
Routine LogRegionCounts(Ref<Model> model) {
    DownColorData request;
    for (const Row<Level>& level : Model::ConfigMgr().LevelList) request.colorLevels.push_back(level->LevelName);
    // Without the reset, a ready flag from an earlier download would end the wait below before the
    // files of this request had come.
    model->ColorModel->Reset();
    model->ColorModel->Init(std::move(request));
    co_await Until([&] { return model->ColorModel->IsColorResReady(); });
    std::string report;
    for (const Row<Level>& level : Model::ConfigMgr().LevelList) {
        report += Format("\r\nlevelName:{0}----count:{1}", level->LevelName, model->GetRegionCount(level->Id));
    }
    Ferrunkit::DebugUtil::LogError("{0}", report);
}

void CountRegions() {
    // Started on the model, not on the studio, which is left in the next step.
    RunningModel().StartRoutine(LogRegionCounts(RunningModel()));
    Studio::Leave();
}

// Regions are numbered from 1.
void PaintAllButOne() {
    Model& model = RunningModel();
    if (!UIMainGaming::Get()) throw CheatRefused("no picture is open");
    int count = model.GetRegionCount(model.CurrentLevelId);
    // With 5 regions this saves 1 to 4 and leaves region 5 for the player to paint.
    for (int region = 1; region < count; ++region) model.SaveStorageLevelData(model.CurrentLevelId, region);
    // The regions were saved behind the open window, so it has to replay them to show them.
    UIMainGaming::Get()->ReplayHistory();
}

std::vector<DebugCfg> GetDebugCfg() {
    using namespace PigmentAds;
    constexpr CheatPanel closes = CheatPanel::Closes;
    auto clearCount = [](AdOffer offer) {
        // The offer is captured by copy, since the button is pressed long after this function has
        // returned.
        return [=](auto&) { Save::Hotel().AdVideoWatchCount.Remove(offer.SaveKey()); };
    };
    auto clearPause = [](AdOffer offer) {
        return [=](auto&) { Save::Hotel().AdVideoWatchTime.Remove(offer.SaveKey()); };
    };
    return {
        {"重置活动", "Reset", [](auto&) { Debug_Clear(); }, closes},
        {"增加颜料", "Add paint (1: count)", [](auto& in) { AddPigment(in.NumberOr(0)); }, closes},
        {"清除引导", "Repeat the guides", [](auto&) { ClearGuides(); }, closes},
        {"清除关卡数据", "Clear the pictures", [](auto&) { ClearPictures(); }, closes},
        {"一键计算活动关卡所有填色区域个数", "Log the regions of all pictures", [](auto&) { CountRegions(); }, closes},
        {"一键填色,最后需要填一个", "Paint all but one region", [](auto&) { PaintAllButOne(); }, closes},
        {"清理广告次数", "Forget today's videos for paint", clearCount(ForPigment), closes},
        {"清理广告CD", "End the pause of videos for paint", clearPause(ForPigment), closes},
        {"清理放大镜广告次数", "Forget today's videos for hints", clearCount(ForHint), closes},
        {"清理放大镜广告CD", "End the pause of videos for hints", clearPause(ForHint), closes}};
}

const Registered<CheatTab> NAMELESS{{39, "填色活动", "Colouring", &GetDebugCfg}};

}  // namespace

}  // namespace EventColor
