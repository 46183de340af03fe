#include "ui/redpoints/RedSpotSystem.h"

#include <algorithm>

#include "save/StorageManager.h"
#include "save/records/StorageMain.h"

namespace UI::PopUps {

static const Framework::Offered<RedSpotSystem> NAMELESS;

void RedSpotSystem::SetEmailRedSpot(const std::vector<std::string>& mailIds) {
    auto* save = StorageManager::Instance().GetStorage<StorageMain>();
    _emailRedSpotState = std::ranges::any_of(
        mailIds, [&](const std::string& id) { return !save || save->MailData.MailState.Get(id, 0) == 0; });
    GetEmailRedSpot();
}

}  // namespace UI::PopUps
