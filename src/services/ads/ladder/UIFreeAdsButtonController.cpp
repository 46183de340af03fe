#include "app/core/DebugUtil.h"
#include "app/core/EventDispatcher.h"
#include "app/core/EventEnum.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/home/ControlCenterModel.h"
#include "meta/home/entrances/UIEntrance.h"
#include "services/ads/ladder/WatchVideoTaskModel.h"
#include "services/ads/ladder/WatchVideoUIController.h"
#include "services/analytics/ZovuzAD.h"
#include "services/groups/UserGroupModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/redpoints/RedPointController.h"

namespace {

// The ladder's button at home. It hides until the player's ladder is known.
class UIFreeAdsButtonController : public Component {
public:
    static bool IsShow() { return true; }

    static Ref<Node> Create(Node& parent) {
        constexpr const char* path = "UI/HotelUI/FreeAdsButton";
        auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
        if (!source) {
            Ferrunkit::DebugUtil::LogError("找不到资源 {0}", path);
            return nullptr;
        }
        Node& button = source->MakeIn(parent);
        button.Add<UIFreeAdsButtonController>();
        return button;
    }

private:
    void OnCreate() override {
        CommonUtils::AddClickListener(Host().Get<Button>(), {this, &UIFreeAdsButtonController::OnClickBtn});
        if (auto reminder = Host().Find("Reminder")) {
            reminder->Add<Tamberlo::RedPointController>().SetData(Tamberlo::RedPointKeys::RedPointType_AdTask);
        }
        EventDispatcher::Instance().AddEventListener(EventEnum::HOTEL_ADSTASK_INIT_DONE, OnLadderKnown());
        UpdateActive();
    }

    void OnDestroy() override {
        if (!EventDispatcher::HasInstance()) return;
        EventDispatcher::Instance().RemoveEventListener(EventEnum::HOTEL_ADSTASK_INIT_DONE, OnLadderKnown());
    }

    EventListener OnLadderKnown() { return {this, &UIFreeAdsButtonController::UpdateActive}; }

    void UpdateActive() {
        const WatchVideoTaskModel& ladder = WatchVideoTaskModel::Instance();
        Host().SetActive(ladder.IsInit());
        if (ladder.IsInit()) ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_ICON_SHOW", std::to_string(ladder.ConfigID()));
    }

    void OnClickBtn() {
        PlayClickSound();
        ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_ICON_TAP", std::to_string(UserGroupModel::GetAdsPredictUserGroup()));
        WatchVideoUIController::Open();
        ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", "adtask", "click");
    }
};

const Registered<BuiltInEntrance> NAMELESS{
    {"AdTask", &UIFreeAdsButtonController::IsShow, &UIFreeAdsButtonController::Create}};
const Registered<EntranceBadge> NAMELESS{
    {Tamberlo::RedPointKeys::RedPointType_AdTask, "AdTask", [] { return !WatchVideoTaskModel::Instance().IsFinishALL(); }}};

}  // namespace
