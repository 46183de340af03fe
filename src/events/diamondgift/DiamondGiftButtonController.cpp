/*
 * Puts the diamond offer's button among the home entrances. The registration at the end hands over
 * an id, a test for visibility and a factory; the button made by the factory then runs its own
 * countdown and opens the offer on a click. Visibility and time both come from the model, so the
 * button holds no state of its own.
 */
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "events/diamondgift/DiamondGiftController.h"
#include "meta/home/entrances/UIEntrance.h"
#include "player/progress/ControlCenterModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/widgets/Countdown.h"

namespace DiamondGift {
namespace {

// The offer's button at home, with the time that it has left.
class DiamondGiftButtonController : public Component {
public:
    static constexpr const char* EntranceId = "DiamondGift";
    static bool IsShow() { return DiamondGiftModel::Instance().CheckShow(); }

    static Ref<Node> Create(Node& parent) {
        constexpr const char* path = "UI/TarvikUI/Common/DiamondGiftButton";
        auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
        // A missing template is logged and answered with null, so a caller has to cope with
        // getting no button.
        if (!source) {
            Ferrunkit::DebugUtil::LogError("找不到资源 {0}", path);
            return nullptr;
        }
        return &source->MakeIn(parent).Add<DiamondGiftButtonController>().Host();
    }

private:
    void OnCreate() override {
        CommonUtils::AddClickListener(Host().Get<Button>(), {this, &DiamondGiftButtonController::OnClick});
        // At zero an update is sent for this entrance id alone, so that its visibility can be
        // asked for again.
        Countdown::Start(*Host().Get<Label>("TimeGroup/Timer/Text"), &TimeLeft,
                         {.OnEnd = [] { UIEntranceUpdate{{EntranceId}}.Dispatch(); }});
    }

    // The current pack is looked up at each call, so the countdown follows the model if the pack
    // changes.
    static int64_t TimeLeft() { return DiamondGiftModel::Instance().TimeLeft(DiamondGiftModel::Instance().Current()); }

    void OnClick() {
        PlayClickSound();
        // The offer can lapse while the button is still on screen, so the click asks again.
        if (!IsShow()) return Ferrunkit::DebugUtil::LogWarning("没有 钻石礼包数据");
        DiamondGiftController::Open(false);
    }
};

const Registered<BuiltInEntrance> NAMELESS{{DiamondGiftButtonController::EntranceId,
                                            &DiamondGiftButtonController::IsShow,
                                            &DiamondGiftButtonController::Create}};

}  // namespace
}  // namespace DiamondGift
