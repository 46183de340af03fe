/*
 * Animates the props of a map from the events of the facility that owns them. CreateController
 * picks a controller by the marker's type, and the owner's start, finish, reset and upgrade calls
 * then choose the animation. The base holds the figure, which may be missing, and passes pause and
 * resume on to it. Controllers keep a reference to their owner, so the owner must outlive them.
 */
#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/facilities/props/HotelMapAppendObject.h"
#include "level/facilities/props/MapAppendControllerBase.h"
#include "level/themes/stores/SupplyStore.h"
#include "ui/figures/OssaController.h"

// The figure path is relative to the prop. If no figure is found there, Loop, OnPause and OnResume
// do nothing.
MapAppendControllerBase::MapAppendControllerBase(Node& prop, HotelBaseComponent& owner, std::string_view figurePath)
    : _owner(owner), _figure(HotelBaseComponent::FigureAt(prop.Find(figurePath))) {
    if (_figure) _figure->ResetData();
}

void MapAppendControllerBase::Loop(const std::string& animation) {
    if (_figure) _figure->PlayLoop(animation);
}

void MapAppendControllerBase::OnPause() {
    if (_figure) _figure->Pause();
}

void MapAppendControllerBase::OnResume() {
    if (_figure) _figure->Resume();
}

namespace {

// Moves while its owner works, and idles in between.
class AppendBellController : public MapAppendControllerBase {
public:
    AppendBellController(Node& prop, HotelBaseComponent& owner) : MapAppendControllerBase(prop, owner) {}
    void OnReset() override { Loop("idle"); }
    void OnWorkStart() override { Loop("work"); }
    void OnWorkDone() override { Loop("idle"); }
};

// The same for somebody who is there only once the owner is.
class AppendSkullBarTenderController : public AppendBellController {
public:
    AppendSkullBarTenderController(Node& prop, HotelBaseComponent& owner) : AppendBellController(prop, owner) {
        // Set at once, so that a figure whose owner is still locked does not stay in view until
        // the first reset.
        RefreshVisibility();
    }
    void OnReset() override {
        RefreshVisibility();
        Loop("idle");
    }
    void OnShowUpgradeAnim() override { RefreshVisibility(); }
    void OnUpgarde() override { RefreshVisibility(); }

private:
    void RefreshVisibility() {
        if (_figure) _figure->Host().SetActive(_owner.IsUnlock());
    }
};

// Casts one of two spells.
class AppendWitchController : public AppendSkullBarTenderController {
public:
    using AppendSkullBarTenderController::AppendSkullBarTenderController;
    // One draw decides: below 0.5 gives "skill1", the rest "skill2". The return to idle is
    // inherited from the bell.
    void OnWorkStart() override { Loop(Random::Instance().Unit() < 0.5f ? "skill1" : "skill2"); }
};

// While it works it shows the fruit of its owner's feed port itself.
class AppendJuicerController : public AppendBellController {
public:
    AppendJuicerController(Node& prop, HotelBaseComponent& owner) : AppendBellController(prop, owner) {
        if (owner.WorkDependComponent) _feedPort = owner.WorkDependComponent->As<FeedPortComponent>();
    }
    void OnWorkStart() override {
        // With the one that this work has just taken.
        int portions = _feedPort ? std::min(_feedPort->CurMaterialCount() + 1, MostPortions) : MostPortions;
        // The port's own look is hidden during the work, or the fruit would be seen twice.
        // OnWorkDone brings it back.
        ShowFeedPort(false);
        Loop(Format("work{0}", portions));
    }
    void OnWorkDone() override {
        ShowFeedPort(true);
        Loop("idle");
    }

private:
    static constexpr int MostPortions = 4;

    void ShowFeedPort(bool shown) {
        if (_feedPort && _feedPort->CurLevelTrans) _feedPort->CurLevelTrans->SetActive(shown);
    }

    Ref<FeedPortComponent> _feedPort;
};

// A block of ice that becomes a mermaid, a step with every second work.
class AppendIceCarvingController : public MapAppendControllerBase {
public:
    AppendIceCarvingController(Node& prop, HotelBaseComponent& owner)
        : MapAppendControllerBase(prop, owner, "Level0/Mermaid/Root"), _chips(prop.Find("vfx_ice_01")) {
        // The animator is switched off before OnReset picks the first look.
        if (auto animator = prop.Get<Animator>()) animator->SetEnabled(false);
        OnReset();
    }
    // Being final, it can be called from the constructor with no subclass version that would be
    // passed over.
    void OnReset() final {
        _works = 0;
        ShowChips(false);
        ShowLook();
    }
    void OnWorkStart() override { ShowChips(true); }
    void OnWorkDone() override {
        ShowChips(false);
        // The order matters: at the last look the test stops before the count goes up, so _works
        // stays at 6 and no step past look 3 is played. An odd count only waits for the next work.
        if (Look() == LastLook || ++_works % WorksPerLook != 0 || !_figure) return;
        // The second work makes Look() 1 and plays "0_1" once, then ShowLook loops "1". The fourth
        // plays "1_2" and the sixth "2_3".
        _figure->PlayOnece(Format("{0}_{1}", Look() - 1, Look()), {this, &AppendIceCarvingController::ShowLook});
    }

private:
    static constexpr int WorksPerLook = 2, LastLook = 3;

    int Look() const { return _works / WorksPerLook; }
    void ShowLook() { Loop(std::to_string(Look())); }
    void ShowChips(bool shown) {
        if (_chips) _chips->SetActive(shown);
    }

    Ref<Node> _chips;
    int _works = 0;
};

// Fetches a nut, takes it to its owner and comes back, at the pace of the owner's work.
class AppendSquirrelController : public MapAppendControllerBase {
public:
    AppendSquirrelController(Node& prop, HotelBaseComponent& owner)
        : MapAppendControllerBase(prop, owner), _path(prop.Find("Path")) {
        if (_figure) _figure->Host().SetLocalPosition(Place("IdlePoint"));
        Loop("idle");
    }
    void OnPause() override {
        MapAppendControllerBase::OnPause();
        // The run is a tween apart from the figure's animation, so both have to be paused, or the
        // squirrel would slide on while frozen.
        _run.Pause();
    }
    void OnResume() override {
        MapAppendControllerBase::OnResume();
        _run.Play();
    }
    void OnWorkStart() override {
        // A trip can outlast the work that began it. A work that starts meanwhile gets no trip of
        // its own, so the figure does not jump back to the start.
        if (!_figure || _run.Running()) return;
        // The way to the feed point takes five legs: one each to pick, idle and via, then two to
        // feed. A work of 10.5 seconds gives legs of 2 and an arrival after 10, half a second
        // early. Works under 1.3 seconds use the floor of 0.8, or 0.16 a leg.
        float leg = std::max(0.8f, _owner.RealCostTime - 0.5f) / 5;
        _run = Tween::Sequence().SetOwner(this);
        _run.Then(Looping("run")).Append(Hop("PickPoint", leg));
        _run.Then(Looping("run2")).Append(Hop("IdlePoint", leg));
        _run.Append(Hop("FeedViaPoint", leg)).Append(Hop("FeedPoint", 2 * leg));
        // The figure is used unchecked here and in Hop, which the test at the top of OnWorkStart
        // allows.
        _run.Then({this, [this] { _figure->PlayOnece("guozi"); }}).Wait(1);
        _run.Then(Looping("run")).Append(Hop("FeedViaPoint", 2 * leg)).Append(Hop("IdlePoint", leg));
        _run.Then(Looping("idle"));
    }

private:
    // A missing path or point gives a default Vec3 in place of an error.
    Vec3 Place(std::string_view name) const {
        Ref<Node> point = _path ? _path->Find(name) : nullptr;
        return point ? point->LocalPosition() : Vec3();
    }
    Tween Hop(std::string_view to, float seconds) const {
        return Tween::MoveLocal(_figure->Host(), Place(to), seconds).SetEase(Ease::Linear);
    }
    Action Looping(const char* animation) {
        return {this, [this, animation] { Loop(animation); }};
    }

    Ref<Node> _path;
    Tween _run;
};

}  // namespace

std::unique_ptr<MapAppendControllerBase> MapAppendControllerBase::CreateController(const HotelMapAppendObject& marker,
                                                                                   HotelBaseComponent& owner) {
    Node& prop = marker.Host();
    switch (marker.AppendType) {
        case MapAppendType::Bell: return std::make_unique<AppendBellController>(prop, owner);
        case MapAppendType::Squirrel: return std::make_unique<AppendSquirrelController>(prop, owner);
        case MapAppendType::Juicer: return std::make_unique<AppendJuicerController>(prop, owner);
        case MapAppendType::IceCarving: return std::make_unique<AppendIceCarvingController>(prop, owner);
        case MapAppendType::SkullBarTender: return std::make_unique<AppendSkullBarTenderController>(prop, owner);
        case MapAppendType::Witch: return std::make_unique<AppendWitchController>(prop, owner);
    }
    // Reached only when AppendType holds a value outside the enum's names.
    Ferrunkit::DebugUtil::LogError("{0} is a prop of no known kind", prop.Path());
    return nullptr;
}
