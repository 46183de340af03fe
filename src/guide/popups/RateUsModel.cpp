#include "guide/popups/RateUsModel.h"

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

bool RateUsModel::ShouldPopUpRateUs() {
    using namespace Ferrunkit::Utils;
    const StorageRateUs& record = Save::Hotel().RateUsData;
    int unlockLevel = HotelConfigManager::Instance().HotelGlobalConfig->RateUsUnlockLevel;
    if (record.Finished || !HotelUtils::IsArrivedLevel(unlockLevel)) return false;
    if (record.LastPopUpTime == 0) IsFirstPop = true;
    int days = GetDayBySeconds(GetTimeStamp() / 1000) - GetDayBySeconds(record.LastPopUpTime / 1000);
    return days >= HotelUtils::DaysBetweenQuestions();
}

void RateUsModel::PopUpRateUs(const Args& args) {
    UIManager::Instance().OpenWindow(WindowPath, args);
    Save::Hotel().RateUsData.LastPopUpTime = Ferrunkit::Utils::GetTimeStamp();
}
