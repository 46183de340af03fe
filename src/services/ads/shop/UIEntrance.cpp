// The advert shop's button at home, and the guide of the first visit.
#include "meta/home/entrances/UIEntrance.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "player/progress/ControlCenterModel.h"
#include "services/ads/shop/BiUtils.h"
#include "services/ads/shop/UIRvShopMain.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/redpoints/RedPointController.h"

namespace RVShop {
namespace {

using Tamberlo::RedPointKeys::RedPointType_RvShop;
constexpr const char* EntranceId = "RvShop";

// The shop needs no download and never ends, so its button has neither bar nor time.
class EntranceButton : public Component {
public:
    static Ref<Node> Create(Node& parent) {
        auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/RVStore/UIEntrance");
        if (!source) return nullptr;
        Node& button = source->MakeIn(parent);
        button.SetFirst();
        if (auto reminder = button.Find("Reminder")) {
            reminder->Add<Tamberlo::RedPointController>().SetData(RedPointType_RvShop);
        }
        button.Add<EntranceButton>();
        return button;
    }

private:
    void OnCreate() override { CommonUtils::AddClickListener(Host().Get<Button>(), &OnClick); }
    void OnEnable() override { BiUtils::SendIconShow(); }

    static void OnClick() {
        PlayClickSound();
        if (!RvShopModel::IsLaunched()) return;
        BiUtils::SendIconClick();
        RvShopModel::TryOpenView();
    }
};

const Registered<BuiltInEntrance> NAMELESS{{EntranceId, &RvShopModel::IsLaunched, &EntranceButton::Create}};

bool IsEntranceShown() {
    auto entrances = UIEntrance::AtHome();
    return entrances && entrances->GetEntrance(EntranceId);
}

// It only shows the button: a tap neither starts a video nor buys anything.
GuideStep PointAt(int tip, Ref<Node> (UIRvShopMain::*button)() const) {
    return Press(tip, In(&UIRvShopMain::Instance, button)).OrAnywhere().Radius(0.6f);
}

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_RvShop_2,
    .Accepts = [] { return ClientMgr::Instance().IsMapMain(); },
    .Steps = {Tip(840101).Needs(&IsEntranceShown), PointAt(840102, &UIRvShopMain::FirstGainButton).Rests(0.2f),
              PointAt(840103, &UIRvShopMain::PassButton), Tip(840104)},
}};

}  // namespace
}  // namespace RVShop
