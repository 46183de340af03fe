/*
 * Gives five kinds of facility their own behaviour through the hooks of FeatureServiceEntityBase:
 * poses and figure loops at the start and end of a work, or an own answer to whether work is
 * possible. Each entity reaches its spot, worker and guests through FeatureComponent. The
 * snowhouse and the rack also carry state from one work to the next, a door with its closing timer
 * and a count of pieces; the flower shop changes the state of the beds instead. The table at the
 * end ties each class to its SpecialServiceType.
 */
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "level/guests/Guest.h"
#include "level/paths/ScenePoints.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/staff/Employee.h"
#include "level/themes/figures/SnowMan.h"
#include "level/themes/flowers/FlowerPlantComponent.h"
#include "level/themes/laundry/WashingMachineComponent.h"
#include "ui/figures/OssaController.h"

namespace {

// The guest poses, and the worker takes the picture.
class PhotographEntity : public FeatureServiceEntityBase {
public:
    using FeatureServiceEntityBase::FeatureServiceEntityBase;

    void OnWorkStart(Ref<Employee>) override {
        if (Ref<Guest> guest = FeatureComponent.CurServiceGuest) guest->ChangeAnimation("photo_pose");
    }
    bool OnPlayEmployeeWork(Ref<Employee>) override {
        // Given as the time scale, so the "photo" loop runs at three times its normal speed.
        constexpr float Pace = 3;
        Ref<Employee> worker = FeatureComponent.Worker;
        if (worker) worker->ChangeAnimation("photo", true, nullptr, 0, Pace);
        return bool(worker);
    }
};

// A guest who looks through it forgets the time.
class TelescopeEntity : public FeatureServiceEntityBase {
public:
    using FeatureServiceEntityBase::FeatureServiceEntityBase;

    void OnInitDataAndComponent() override {
        _telescope = FeatureComponent.LevelFigure("Telescope");
        ShowInUse(false);
    }
    void OnReset() override { ShowInUse(false); }
    void OnWorkStart(Ref<Employee>) override {
        if (Ref<Guest> guest = FeatureComponent.CurServiceGuest) {
            guest->StopTime();
            guest->ChangeAnimation("drive");
        }
        ShowInUse(true);
    }
    void OnWorkDone() override { ShowInUse(false); }

private:
    void ShowInUse(bool used) {
        if (_telescope) _telescope->PlayLoop(Format("lv{0}_{1}", FeatureComponent.Level() + 1, used ? 2 : 1));
    }

    Ref<OssaController> _telescope;
};

// Its door opens for a work, and a snowman walks out at the end.
class SnowhouseEntity : public FeatureServiceEntityBase {
public:
    explicit SnowhouseEntity(HotelGuestComponent& spot) : FeatureServiceEntityBase(spot) {
        spot.SetNeedKeepSpace(false);
    }

    void OnInitDataAndComponent() override {
        _house = FeatureComponent.LevelFigure("TableR/Root");
        OnReset();
    }
    // Puts the door straight into its closed loop, without the closing animation, and drops a
    // pending close that would otherwise play it later.
    void OnReset() override {
        _closing.Kill();
        _isOpen = false;
        if (_house) _house->PlayLoop("closed_B");
    }
    void OnPause() override { _closing.Pause(); }
    void OnResume() override { _closing.Play(); }
    void OnWorkStart(Ref<Employee>) override {
        // A work that begins within 1.5 seconds of the last one finds the door still open: the
        // pending close is dropped and the opening isn't played again.
        _closing.Kill();
        if (!_isOpen) MoveDoor(true);
    }
    void OnWorkDone() override {
        constexpr float StaysOpen = 1.5f;
        SendSnowman();
        _closing = Tween::Call(StaysOpen, {this, [this] { MoveDoor(false); }});
    }

private:
    void SendSnowman() const {
        constexpr float OwnSpeed = 150;
        Ref<Guest> builder = FeatureComponent.TheLastServiceGuest;
        auto snowman = SnowMan::Create(FeatureComponent.ShadowNodeId(), builder ? builder->CurrentSpeed : OwnSpeed);
        if (!snowman) return;
        Action leave{snowman.Get(), &SnowMan::Recycle};
        // The same action recycles the snowman at the exit or, if he can't set out, at once;
        // otherwise he would be left standing.
        if (!snowman->MoveTo(eScenePointType::GuestExit, leave, true)) leave();
    }
    void MoveDoor(bool open) {
        _isOpen = open;
        if (_house) _house->PlayOnece(open ? "open_B" : "close_B");
    }

    Ref<OssaController> _house;
    Tween _closing;
    bool _isOpen = false;
};

// Guests collect here what the washing machine has washed for them.
class LaundryRackEntity : public FeatureServiceEntityBase {
public:
    explicit LaundryRackEntity(HotelGuestComponent& spot) : FeatureServiceEntityBase(spot) {
        spot.SetNeedKeepSpace(false);
    }

    void OnInitData() override {
        // Emptied first, so that a second call collects the pieces of the present look alone,
        // without those of the look before.
        _pieces.clear();
        Ref<Node> look = FeatureComponent.CurLevelTrans;
        if (Ref<Node> items = look ? look->Find("Items") : nullptr) {
            items->Visit([this](Node& node) { return TakeIn(node), true; });
        }
        Hold(0);
    }
    void OnReset() override { Hold(0); }
    bool IsInService() const override { return true; }
    void OnRelierComponentWorkDone(HotelBaseComponent& relier) override {
        // A negative count is made up here: with 2 held, a guest who needs 3 leaves -1, and a load
        // of 4 then gives 3.
        if (auto machine = relier.As<WashingMachineComponent>()) Hold(_held + machine->CostItemCount);
    }
    eCanWorkReason CheckCanWork(Ref<Employee>) override {
        if (_held > 0) return eCanWorkReason::OK;
        return FeatureComponent.DependAreaComponent ? eCanWorkReason::NeedOperation : eCanWorkReason::IsWorking;
    }
    void OnWorkDone() override {
        Ref<Guest> guest = FeatureComponent.TheLastServiceGuest;
        Hold(_held - (guest ? guest->NeedsTakeClothesCout : 1));
    }

private:
    void TakeIn(Node& node) {
        if (node.Name.starts_with("Level")) node.SetActive(true);
        // The root "Items" passes the prefix test too and must stay out, since hiding it as a
        // piece would hide them all.
        if (node.Name.starts_with("Item") && node.Name != "Items") _pieces.push_back(node);
    }
    void Hold(int count) {
        _held = count;
        // Shows the first count pieces: 3 of 5 lights 0 to 2, a count above 5 shows all, and one
        // below 0 shows none. The cast keeps the comparison signed; without it -1 would count as a
        // huge number.
        for (size_t i = 0; i < _pieces.size(); ++i) _pieces[i]->SetActive(int(i) < count);
    }

    std::vector<Ref<Node>> _pieces;
    int _held = 0;  // below 0: a guest has taken what is still in the wash
};

// Sells the flowers of the beds that it depends on.
class SellEntity : public FeatureServiceEntityBase {
public:
    using FeatureServiceEntityBase::FeatureServiceEntityBase;

    eCanWorkReason CheckCanWork(Ref<Employee>) override {
        if (!Beds()) return eCanWorkReason::NoWork;
        return Beds()->IsInService() ? eCanWorkReason::OK : eCanWorkReason::DependComponentNotService;
    }
    void OnWorkDone() override {
        using enum FlowerPlantComponent::FlowerState;
        // Frees one bed for each sale, the first that can be picked; when there is none, no bed
        // changes.
        if (auto* bed = Beds() ? Beds()->FirstBed(CanPick) : nullptr) bed->SetState(NoSow);
    }

private:
    Ref<FlowerPlantComponent> Beds() const { return FlowerPlantComponent::ServedBy(FeatureComponent); }
};

}  // namespace

static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<PhotographEntity>(SpecialServiceType::Photograph)};
static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<TelescopeEntity>(SpecialServiceType::Telescope)};
static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<SnowhouseEntity>(SpecialServiceType::Snowhouse)};
static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<LaundryRackEntity>(SpecialServiceType::LaundryRack)};
static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<SellEntity>(SpecialServiceType::Sell)};
