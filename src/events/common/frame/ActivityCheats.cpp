// The cheat panel's tab for what all live events have in common.
#include "engine/core/Singleton.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"
#include "ui/cheats/Cheat.h"
#include "ui/notices/NoticeController.h"

namespace Activity {

namespace {

struct ExclusionSwitch : Singleton<ExclusionSwitch> {
    bool IsOn = false;
};

std::string StatusText() { return Format("status:{0}", ToText(ProxyCustom::Status())); }

void SwapStatus(const CheatInput&) {
    eCustomStatus old = ProxyCustom::Status();
    auto& status = Configure::GetData().Custom.Status;
    if (old == eCustomStatus::Novice) status = int(eCustomStatus::NonNovice);
    if (old == eCustomStatus::NonNovice) status = int(eCustomStatus::Novice);
    Model::Instance().CustomProxy()->UpdateStatus();
    if (ProxyCustom::Status() == old) return CheatMessage("the status cannot be changed, " + StatusText());
    UINotice::Open({.DescString = StatusText(), .OKCallback = &Configure::ReloadGame}, UIWindowType::SystemPopupTip);
}

void ResetChains(const CheatInput&) {
    Model& registry = Model::Instance();
    Configure::GetData().Custom.Clear();
    registry.RestartRuns();
    registry.TryPullActivityRes();
}

void ResetAll(const CheatInput&) {
    Configure::GetData().Clear();
    Configure::ReloadGame();
}

void ShowMainActivities(const CheatInput&) {
    std::string text;
    for (auto [type, run] : Configure::GetData().Custom.MainActivity) {
        text += Format("{0}  {1} {2}  IsTest:{3}\r\n", type, run->Id.Get(), run->ActivityMode.Get(), run->IsTest.Get());
    }
    CheatReport(text);
}

void ClearMainActivities(const CheatInput&) {
    Configure::GetData().Custom.MainActivity.Clear();
    Configure::ReloadGame();
}

std::vector<DebugCfg> GetDebugCfg() {
    std::vector<DebugCfg> entries{
        {"打印活动", "Show all events", [](auto&) { CheatReport(Model::Instance().DebugPrintAll()); }}};
    if (!Model::Instance().CustomProxy()) return entries;
    bool isOn = ExclusionSwitch::Instance().IsOn;
    entries.insert(entries.end(),
                   {{"查看活动状态", "Show whether novice", [](auto&) { CheatMessage(StatusText()); }},
                    {isOn ? "关闭互斥" : "打开互斥", isOn ? "Exclusion off" : "Exclusion on",
                     [=](auto&) { ExclusionSwitch::Instance().IsOn = !isOn; }, CheatPanel::Closes},
                    {"切换活动状态", "Swap novice and not", &SwapStatus},
                    {"重置自定义活动", "Reset the chains", &ResetChains, CheatPanel::Closes},
                    {"重置所有活动", "Reset all events", &ResetAll, CheatPanel::Closes},
                    {"当前活动链状态", "Show the chains",
                     [](auto&) { CheatReport(Model::Instance().CustomProxy()->DescribeChains()); }},
                    {"当前的主活动", "Show the run of each type", &ShowMainActivities},
                    {"当前去重的活动", "Show what is excluded", [](auto&) { CheatReport(""); }},
                    {"清除主活动", "Forget the run of each type", &ClearMainActivities, CheatPanel::Closes}});
    return entries;
}

}  // namespace

static const Registered<CheatTab> NAMELESS{{32, "活动中心", "Live events", &GetDebugCfg}};

}  // namespace Activity
