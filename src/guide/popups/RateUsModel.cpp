#include "guide/popups/RateUsModel.h"

#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "player/HotelUtils.h"
#include "save/Save.h"
#include "ui/common/UIInterface.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UIManager.h"

static const Registered<TaskSystem::TaskEntity> NAMELESS{{RateUsModel::TaskName,
                                                          [] { return RateUsModel::Instance().ShouldPopUpRateUs(); },
                                                          [] { RateUsModel::Instance().PopUpRateUs(); }}};

void UIInterface::ShowRateUsUI() { RateUsModel::Instance().PopUpRateUs(); }

using Ferrunkit::DebugUtil;

bool RateUsModel::ShouldPopUpRateUs() {
    using namespace Ferrunkit::Utils;
    const StorageRateUs& record = Save::Hotel().RateUsData;
    int unlockLevel = HotelConfigManager::Instance().HotelGlobalConfig->RateUsUnlockLevel;
    if (!HotelUtils::IsArrivedLevel(unlockLevel)) {
        DebugUtil::Log("Rate Us: 未抵达解锁关卡。关卡为{0}", unlockLevel);
        return false;
    }
    if (record.Finished) {
        DebugUtil::Log("Rate Us: 已评论过，不再弹出");
        return false;
    }
    if (record.LastPopUpTime == 0) IsFirstPop = true;
    int days = GetDayBySeconds(GetTimeStamp() / 1000) - GetDayBySeconds(record.LastPopUpTime / 1000);
    int gap = HotelUtils::DaysBetweenQuestions();
    if (days >= gap) {
        DebugUtil::Log("Rate Us: 时间间隔大于{0}天可以弹出", gap);
        return true;
    }
    DebugUtil::Log("Rate Us:　上次弹出不足{0}天，不再弹出。上次弹出时间为：{1}", gap, int64_t(record.LastPopUpTime));
    return false;
}

void RateUsModel::PopUpRateUs(const Args& args) {
    UIManager::Instance().OpenWindow(WindowPath, args);
    Save::Hotel().RateUsData.LastPopUpTime = Ferrunkit::Utils::GetTimeStamp();
}
