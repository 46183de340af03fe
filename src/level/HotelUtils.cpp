#include "level/HotelUtils.h"

#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"

void HotelUtils::SetUIBgTheme(const Ref<Node>& background) {
    constexpr int festive = 1;
    auto activity = background ? background->Find("Activity") : nullptr;
    if (!activity) return;
    auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId());
    bool isFestive = map && map->ActivityMapType == festive;
    activity->SetActive(isFestive);
    if (auto normal = background->Find("Normal")) normal->SetActive(!isFestive);
}
