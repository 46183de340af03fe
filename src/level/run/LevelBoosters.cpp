/*
 * Applies the boosters a player uses during a level, and sets its dynamic difficulty. UseItem
 * turns an item id into its config row, then into a booster type, and hands the row to the
 * matching Use method. Those methods change the level's state from the row, act on staff,
 * facilities or the map, and record the use in metaData, the analytics record and an event.
 * UseItem does nothing unless a game is in progress.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/ItemIds.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/facts/GameBIManager.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/figures/RandomGiftComponent.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/robots/CleanerRobot.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

// Built anew on each call, so it holds whoever is present at that moment, and callers needn't test
// for null. CleanerRobot isn't in it and is told separately.
static std::vector<Ref<Employee>> StaffOnFoot() {
    std::vector<Ref<Employee>> staff{ClientMgr::Instance().Waiter, ClientMgr::Instance().Receptionist};
    std::erase(staff, nullptr);
    return staff;
}

void HotelLevelCollection::UseItem(int itemId) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    if (!item || !ClientMgr::Instance().IsInTheGame) return;
    switch (HotelItemModel::Type2Booster(item->Type)) {
        case eBoosterType::MoveSpeedAddition: UseFlyShoes(*item); break;
        case eBoosterType::WorkTimeAddition: UseSandglass(*item); break;
        case eBoosterType::CoinAddition: UseDoubleCoins(*item); break;
        case eBoosterType::ResetPatient: UsePhonograph(*item); break;
        case eBoosterType::FinishNow: UseMagicWand(*item); break;
        default: break;
    }
}

// An endless booster has no strength of its own: while its time is above 0, the row of the
// ordinary item is applied.
void HotelLevelCollection::UseEndlessBoosters() {
    constexpr std::pair<eBoosterType, int> twins[] = {{eBoosterType::InfinityFlyShoes, ItemId::FlyShoes},
                                                      {eBoosterType::InfinitySandglass, ItemId::Sandglass},
                                                      {eBoosterType::InfinityDoublecoins, ItemId::DoubleCoins}};
    for (auto [endless, itemId] : twins) {
        if (HotelItemModel::Instance().GetInfinityBoosterTime(endless) > 0) UseItem(itemId);
    }
}

void HotelLevelCollection::ShowStaffHurrying() {
    for (const Ref<Employee>& employee : StaffOnFoot()) employee->ShowEffect(EffectType::Accelerate);
    CleanerRobot::SetEffectStatus(EffectType::Accelerate, true);
}

void HotelLevelCollection::UseFlyShoes(const HotelItemConfig& item) {
    // Assigned rather than added, and applied to InitialSpeed below, so a second use doesn't
    // stack: with a ratio of 1.5 and an initial speed of 4, the speed is 6 after the first use and
    // after the second.
    ExtraMoveSpeed = item.EffectRatio;
    if (HotelLevelConfig->LevelType == LevelType::TopSpeed) ExtraMoveSpeed *= HotelLevelAdjuster::EmployeeSpeedRate();
    for (const Ref<Employee>& employee : StaffOnFoot()) {
        employee->SetAndUseSpeed(SpeedType::NormalSpeed, ExtraMoveSpeed * employee->InitialSpeed);
        employee->IsUseFlyBooster = true;
        if (!employee->IsMoveing) employee->ChangeAnimation(employee->GetIdleAniName());
    }
    ShowStaffHurrying();
    CleanerRobot::SetAndUseSpeed(SpeedType::NormalSpeed, SpeedType::InitialSpeed, ExtraMoveSpeed);
    for (auto& gift : MapBaseController->RandomGiftsInMap) gift->As<RandomGiftComponent>()->ResetAttractRadius();

    metaData.AddData(LevelMetaData::DataType::UseItemShoe, 1);
    // Shoes given with a continue work like others and are in metaData, but stay out of the
    // analytics record and send no event. The exchange clears the mark, so the next pair counts
    // again.
    if (std::exchange(_isReviveSendItem, false)) return;
    GameBIManager::Instance().LevelInfo.BoostFlyingShoes = 1;
    CommonEvent::DispatchEvent(EventEnum::UseBoost, item.Id, 1);
}

void HotelLevelCollection::UseSandglass(const HotelItemConfig& item) {
    ExtraWorkTime = item.EffectRatio;
    for (const auto& facility : MapBaseController->HotelComponents) {
        if (facility) facility->ChangeWorkTimer(true);
    }
    GameBIManager::Instance().LevelInfo.BoostSandglass = 1;
    metaData.AddData(LevelMetaData::DataType::UseItemHourglass, 1);
    CommonEvent::DispatchEvent(EventEnum::UseBoost, item.Id, 1);
}

void HotelLevelCollection::UseDoubleCoins(const HotelItemConfig& item) {
    ExtraMoney = item.EffectRatio;
    LevelInfo& report = GameBIManager::Instance().LevelInfo;
    report.BoostDoubleCoinBuff = true;
    report.BoostDoubleCoin = 1;
    metaData.AddData(LevelMetaData::DataType::UseItemDoubleCoin, 1);
    CommonEvent::DispatchEvent(EventEnum::UseBoost, item.Id, 1);
}

void HotelLevelCollection::UsePhonograph(const HotelItemConfig& item) {
    constexpr float effectSeconds = 5;
    MapBaseController->ResetPatienceAndSmile();
    HotelGhost::ResetGhostResidueSobTime();
    AudioManager::PlaySound("sfx_ui_boosts_candy");
    EffectManager::Instance().PlayEffect("vfx_patience", MapBaseController->EffectRoot, effectSeconds);
    int queue = CheckInQueueCount(), freeRooms = MapBaseController->FreeRoomNow();
    DebugUtil::Log("当前入住队列客人数：{0}，当前可用房间数：{1}", queue, freeRooms);
    // Equality delays too: two guests in the queue will fill two free rooms. The delay is taken
    // off the elapsed time, so 3 seconds with a delay of 5 become -2.
    if (queue >= freeRooms) {  // new guests would only have to wait
        auto delay = HotelConfigManager::Instance().HotelGlobalConfig->CreateGuestDelayTime;
        QueueElapseTime -= delay;
        DebugUtil::Log("恢复耐心道具触发后续客人出生时间延后{0}秒，参数QueueElapseTime={1}", delay, QueueElapseTime);
    }
    // Counts uses, where shoes, sandglass and coins just set a 1; TakeChance relies on this when
    // it takes one off again.
    ++GameBIManager::Instance().LevelInfo.BoostMusic;
    metaData.AddData(LevelMetaData::DataType::UseItemPhonograph, 1);
    CommonEvent::DispatchEvent(EventEnum::UseGameBoost, item.Id, 1);
}

void HotelLevelCollection::UseMagicWand(const HotelItemConfig& item) {
    AudioManager::PlaySound("sfx_ui_boosts_bloom");
    MapBaseController->FinishALL();
    ++GameBIManager::Instance().LevelInfo.BoostMagicWand;
    metaData.AddData(LevelMetaData::DataType::UseItemMagicWand, 1);
    CommonEvent::DispatchEvent(EventEnum::UseGameBoost, item.Id, 1);
}

void HotelLevelCollection::SetDynamicDifficulty() {
    const ClientMgr& client = ClientMgr::Instance();
    // Cleared first, so that the early returns below don't leave an earlier plan in force.
    DynamicDifficultyConfig = nullptr;
    DebugUtil::Log("目前动态难度开启状态：{0}", client.IsDynamicDifficultyEnabled);
    if (!client.IsDynamicDifficultyEnabled) return;
    DynamicDifficultyConfig = HotelConfigManager::Instance().GetDynamicDifficultyConfigByLevel(client.CurLevelId());
    if (!DynamicDifficultyConfig) return;

    DebugUtil::Log("当前关卡：{0}，使用动态难度方案ID：{1}", client.CurLevelId(), DynamicDifficultyConfig->Id);
    CheckInQueueCeilingCount = DynamicDifficultyConfig->CheckInLimit;
    RoomServiceCeilingCount = DynamicDifficultyConfig->RoomServiceLimit;
    size_t count = HotelTimelineInfos.size();
    // With 10 rows, a GuestGroupFirst of 3 and a factor of 0.8, rows 3 to 9 go from 5 seconds to
    // 4; a first of 12 is pulled back to 9, so the last row is still scaled. With no rows, count -
    // 1 wraps to a huge number and the loop doesn't run. A second call on the same rows would
    // scale them again.
    for (size_t i = std::min(size_t(HotelLevelConfig->GuestGroupFirst), count - 1); i < count; ++i) {
        HotelTimelineInfos[i].SpawnInterval *= DynamicDifficultyConfig->TimelineAdjust;
    }
}
