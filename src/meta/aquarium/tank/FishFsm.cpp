/*
 * Runs a fish's behaviour as a set of state objects, made once per fish and entered again and
 * again. ChangeTo enters a state and Update drives the current one, which moves the fish through
 * its FishGraphic and decides itself when to leave. A dive leads into a swim up to the glass;
 * after that, swims and rests follow each other as ChangeToNextAction draws them.
 */
#include "meta/aquarium/tank/FishFsm.h"

#include "app/platform/DeviceHelper.h"
#include "meta/aquarium/tank/Fish.h"
#include "meta/aquarium/tank/FishPool.h"
#include "ui/lists/IListExtensions.h"

namespace FishAndDeco {

// One thing that a fish can do. This one does nothing, and is its sleep.
class FishState {
public:
    explicit FishState(Fish& fish) : _fish(fish) {}
    virtual ~FishState() = default;
    virtual void Enter(const FishStateData&) {}
    virtual void Update(float /*seconds*/) {}

protected:
    static int64_t Now() { return Ferrunkit::DeviceHelper::CurrentTimeMillis(); }
    // Draws one of the row's parameters by weight. The index found in ParamWeight is used in
    // ActionParam, so the two lists must run in parallel.
    static int DrawParam(const Tables::FishAction& action) {
        return action
            .ActionParam[VariVovir::IListExtensions::WeightedSelectionIndex(action.ParamWeight, 0, std::identity())];
    }
    FishGraphic& View() const { return _fish.Graphic(); }

    Fish& _fish;
};

namespace {

// It coasts, levels out and turns; its rest counts from then on.
class FishStateIdle : public FishState {
public:
    using FishState::FishState;

    void Enter(const FishStateData& data) override {
        constexpr float WidestTurn = 135;
        _action = data.Config;
        // The object still holds the end of its last rest; kept, that would end this one at once.
        _exitTime.reset();
        float yaw = View().Yaw();
        // A fish that heads partly towards the glass settles on the side it already faces: from
        // yaw 120 the target lies in 0 to 135, from 200 in -135 to 0. Any other may turn either
        // way.
        bool staysRight = yaw >= 90 && yaw <= 180, staysLeft = yaw > 180 && yaw <= 270;
        _targetYaw = Random::Instance().Range(staysRight ? 0 : -WidestTurn, staysLeft ? 0 : WidestTurn);
    }

    void Update(float seconds) override {
        bool isSettling = View().IdleMove(_targetYaw, seconds);
        if (!isSettling && !_exitTime) {
            View().Play("idle");
            // The drawn parameter is in seconds and the clock in milliseconds: 3 gives a rest of
            // 3000.
            _exitTime = Now() + DrawParam(*_action) * 1000;
        }
        if (_exitTime && Now() >= *_exitTime) _fish.ChangeToNextAction();
    }

private:
    ActionRow _action;
    std::optional<int64_t> _exitTime;
    float _targetYaw = 0;
};

class FishStateMove : public FishState {
public:
    using FishState::FishState;

    void Enter(const FishStateData& data) override {
        constexpr float SpeedScale = 400, Spread = 10, SetSpeed = 0.09775124f;
        if (!data.Config) return;
        float param = float(DrawParam(*data.Config));
        // A drawn 40 gives 30 to 50, divided by 400: 0.075 to 0.125 of the curve in a second, so 8
        // to 13 seconds for a swim at full speed.
        float speed =
            data.ControlPoint ? SetSpeed : Random::Instance().Range(param - Spread, param + Spread) / SpeedScale;
        View().CreateMoveLine(data.Target, speed, data.ControlPoint);
        View().Play("walk");
    }

    void Update(float seconds) override {
        View().Move(seconds);
        if (View().ReachTarget()) _fish.ChangeToNextAction();
    }
};

// It dives in from an upper corner, and then comes up to the glass.
class FishStateSpawn : public FishState {
public:
    using FishState::FishState;

    void Enter(const FishStateData&) override { View().CreateSpawnLine(); }

    void Update(float seconds) override {
        constexpr Vec3 AtTheGlass{0, -0.2f, 5.5f}, Bend{1, 0.1f, 10};
        View().SpawnMove(seconds);
        if (!View().ReachTarget()) return;
        // The dive ends faster than the set speed of the next swim, and Move only ever raises a
        // speed. At zero, CreateMoveLine takes the new speed over at once.
        View().ResetMoveSpeed();
        _fish.Fsm().ChangeTo(FishStateType::Move,
                             {FishConfigManager::Instance().GetFishMoveConfig(), AtTheGlass, Bend});
    }
};

// It looks at the player for a while.
class FishStateFloating : public FishState {
public:
    using FishState::FishState;

    void Enter(const FishStateData&) override {
        constexpr int Lasts = 5000;
        _exitTime = Now() + Lasts;
        View().FacingScreen();
    }

    void Update(float) override {
        if (Now() >= _exitTime) _fish.ChangeToMove();
    }

private:
    int64_t _exitTime = 0;
};

// Only a way into a swim towards food: Enter changes the state again, so the fish is in Move by
// the time ChangeTo returns.
class FishStateEating : public FishState {
public:
    using FishState::FishState;

    void Enter(const FishStateData&) override {
        Vec3 food = _fish.Pool().Graphic().RandomFeedPosition();
        _fish.Fsm().ChangeTo(FishStateType::Move, {FishConfigManager::Instance().GetFishMoveConfig(), food});
    }
};

}  // namespace

FishFsm::FishFsm(Fish& fish) {
    _states[FishStateType::Spawn] = std::make_unique<FishStateSpawn>(fish);
    _states[FishStateType::Idle] = std::make_unique<FishStateIdle>(fish);
    _states[FishStateType::Move] = std::make_unique<FishStateMove>(fish);
    _states[FishStateType::Floating] = std::make_unique<FishStateFloating>(fish);
    _states[FishStateType::Eating] = std::make_unique<FishStateEating>(fish);
    _states[FishStateType::Sleep] = std::make_unique<FishState>(fish);
}

// Defined here, where FishState is complete, as the map's unique_ptrs need it to delete the
// states.
FishFsm::~FishFsm() = default;

void FishFsm::ChangeTo(FishStateType type, const FishStateData& data) {
    // Set before Enter, because Enter may itself call ChangeTo. Set afterwards, it would overwrite
    // the Move that FishStateEating has just entered.
    _current = type;
    _states.at(type)->Enter(data);
}

void FishFsm::Update(float seconds) {
    if (_current) _states.at(*_current)->Update(seconds);
}

}  // namespace FishAndDeco
