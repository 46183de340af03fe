/*
 * Leaving a level arms a timed diamond offer, and the next CheckShow picks its pack, starts its
 * clock and saves which rule it came from. The task list polls WantsWindow, which runs CheckShow,
 * and opens the window while _triggerWindow is set. OnWindowShown then notes the hotel in
 * TriggerMap, so no further offer begins there; until then another level exit can restart the
 * clock. The saved record holds the start time, the rule id and the purchase flag, while _current
 * and the two flags live in memory.
 */
#include "events/diamondgift/DiamondGiftModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "events/common/frame/Utils.h"
#include "events/diamondgift/DiamondGiftController.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "save/Save.h"
#include "services/groups/UserGroupModel.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskEntity.h"

using Activity::Utils::GetServerTime;
using Tamberlo::ConfigHub::DiamondGift::DiamondGiftBase;
using Tamberlo::ConfigHub::DiamondGift::DiamondGiftConfigManager;

static const Registered<StartStep> NAMELESS{{DiamondGiftModel::TypeName, [] { DiamondGiftModel::Instance().Init(); }}};
static const Registered<LevelListener> NAMELESS{{.OnQuit = [] { DiamondGiftModel::Instance().OnLevelExit(); }}};
// The condition isn't a plain query: WantsWindow calls CheckShow, which can begin an offer and
// write to the save.
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {DiamondGift::DiamondGiftController::TaskName,
     [] { return ClientMgr::Instance().IsMapMain() && DiamondGiftModel::Instance().WantsWindow(); },
     [] { DiamondGiftModel::Instance().TriggerWindowOpen(); }}};

void DiamondGiftModel::Init() {
    auto bases = DiamondGiftConfigManager::Instance().GetConfig<DiamondGiftBase>();
    // _base stays null then, and IsUnlockDiamondsPack keeps the offer off.
    if (bases.empty()) return Ferrunkit::DebugUtil::LogError(" 钻石配置表 diamondGiftBase 出错");
    _base = bases[0];
}

StorageDiamondPack& DiamondGiftModel::Data() const { return Save::Hotel().StorageDiamondPack; }

bool DiamondGiftModel::IsUnlockDiamondsPack() const {
    constexpr int mapBeforeFirst = 10;
    const ClientMgr& client = ClientMgr::Instance();
    // With UnlockMap 2, map 12 is the first that qualifies. _base is tested first because the rest
    // reads through it.
    return _base && client.CurMapId() - mapBeforeFirst >= _base->UnlockMap && client.CurLevel() >= _base->TriggerLevel;
}

Row<DiamondGiftModel::Control> DiamondGiftModel::GetDiamondGiftControl(int id) {
    return DiamondGiftConfigManager::Instance().GetConfig<Control>().First(&Control::Id, id);
}

Row<DiamondGiftModel::Control> DiamondGiftModel::GetDiamondGiftControl() {
    int diamonds = HotelDiamondModel::Instance().DiamondNumber();
    return DiamondGiftConfigManager::Instance().GetConfig<Control>().First([diamonds](const Control& rule) {
        const auto& range = rule.Condition;
        // The range is half open: {100, 200} fits 100 to 199, and 200 goes on to a later rule. A
        // missing upper bound, or an empty range, leaves that side open.
        return (range.empty() || diamonds >= range[0]) && (range.size() < 2 || diamonds < range[1]);
    });
}

Row<DiamondGiftModel::Reward> DiamondGiftModel::GetDiamondGiftReward(int id) {
    return DiamondGiftConfigManager::Instance().GetConfig<Reward>().First(&Reward::Id, id);
}

static DiamondGiftModel::Pack PackOf(const Row<DiamondGiftModel::Control>& rule) {
    if (!rule) return {};
    return {rule, DiamondGiftModel::GetDiamondGiftReward(rule->BundleID)};
}

// One that runs stays, however the player's diamonds change.
DiamondGiftModel::Pack DiamondGiftModel::ChoosePack() const {
    Pack saved = PackOf(GetDiamondGiftControl(Data().ControlID));
    return TimeLeft(saved) > 0 ? saved : PackOf(GetDiamondGiftControl());
}

void DiamondGiftModel::TriggerIfDue() {
    if (!_hasLeftLevel || Data().TriggerMap.Contains(ClientMgr::Instance().CurMapId())) return;
    // Used up here, so one level exit starts the clock once, however often CheckShow is polled.
    _hasLeftLevel = false;
    _triggerWindow = true;
    Data().BuyFlag = false;
    Data().LastTriggerTime = GetServerTime();
}

bool DiamondGiftModel::CheckShow() {
    // The pack is chosen before the clock restarts: afterwards TimeLeft would be positive for the
    // old ControlID and the last offer's pack would stay.
    _current = IsUnlockDiamondsPack() ? ChoosePack() : Pack();
    if (!_current) return false;
    TriggerIfDue();
    Data().ControlID = _current.Rule->Id;
    if (TimeLeft(_current) == 0) _current = {};
    return bool(_current);
}

// A clock that has gone back before the offer's start counts as outside of it.
int64_t DiamondGiftModel::TimeLeft(const Pack& pack) const {
    // Both times are made signed first, so that a start in the future gives a negative number.
    // With a Duration of 60 and 45 seconds passed, 15 seconds are left, in milliseconds.
    int64_t passed = int64_t(GetServerTime()) - int64_t(Data().LastTriggerTime.Get());
    if (!pack || Data().BuyFlag || passed < 0) return 0;
    return std::max<int64_t>(0, pack.Contents->Duration * int64_t(Activity::Utils::Second) - passed);
}

std::string DiamondGiftModel::GetLeftTimeStr() {
    if (int64_t left = TimeLeft(_current); left > 0) return CommonUtils::FormatLongToTimeStr(left);
    _current = {};
    return "";
}

void DiamondGiftModel::TriggerWindowOpen() {
    if (std::exchange(_triggerWindow, false)) DiamondGift::DiamondGiftController::Open(true);
}

void DiamondGiftModel::OnWindowShown() {
    _triggerWindow = false;
    int map = ClientMgr::Instance().CurMapId();
    if (!Data().TriggerMap.Contains(map)) Data().TriggerMap.Add(map);
}

bool DiamondGiftModel::Pay(const Pack& pack) {
    // The pack must be complete, as both its rows are read without a test. BuyFlag is set once the
    // diamonds are paid, and makes TimeLeft 0 at once.
    if (!HotelDiamondModel::Instance().CostDiamond(pack.Contents->DiscountPrice, ItemChangeReason::Diamondgift))
        return false;
    Data().BuyFlag = true;
    ZovuzAD::SendGameEvent("DIAMONDGIFT_BUY", std::to_string(pack.Rule->Id),
                           std::to_string(UserGroupModel::GetAdsPredictUserGroup()),
                           std::to_string(pack.Rule->BundleID));
    return true;
}

void DiamondGiftModel::DebugReset() { Data().Clear(); }

static std::vector<DebugCfg> GetDiamondGiftCfg() {
    return {{"清除钻石宝箱", "Reset the diamond gift", [](auto&) { DiamondGiftModel::Instance().DebugReset(); },
             CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{0, "Hotel", "", &GetDiamondGiftCfg}};
