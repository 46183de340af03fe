/*
 * Turns the two enums into text and passes the events' questions on to the network, save, level
 * and scene services. It keeps no state of its own.
 */
#include "events/common/frame/Utils.h"

#include "events/common/frame/Model.h"
#include "events/common/frame/ProxyCustom.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "player/HotelUtils.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

namespace Activity {

// The enum's value is the index, so the names must stay in the order of State: InReward is 2 and
// gives the third.
const char* ToText(State state) {
    static constexpr const char* names[] = {"None", "Open", "InReward", "Closed"};
    return names[int(state)];
}

const char* ToText(ActivityMode mode) { return mode == ActivityMode::CustomMode ? "CustomMode" : "OperatingMode"; }

uint64_t Utils::GetServerTime() { return Ferrunkit::Network::API::APIManager::Instance().GetServerTime(); }

bool Utils::IsLocalConfigValid(std::string_view storedAt, int cdTime) {
    return CommonUtils::IsLocalConfigValid(storedAt, cdTime);
}

// While the model has no custom proxy, the answer is no for every type.
bool Utils::IsActivityValid(const std::string& activityType) {
    ProxyCustom* proxy = Model::Instance().CustomProxy();
    return proxy && proxy->IsActivityValid(activityType);
}

StorageHotelActivity& Configure::GetData() { return Save::Hotel().HotelActivityData; }
bool Configure::IsPassLevel(int levelId) { return HotelUtils::IsPassLevel(levelId); }
int Configure::GetCurLevelId() { return ClientMgr::Instance().CurLevelId(); }

void Configure::ReloadGame() { SceneFsm::Instance().LoadAnew(); }

}  // namespace Activity
