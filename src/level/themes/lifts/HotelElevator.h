#pragma once
#include <vector>

#include "engine/motion/Tween.h"

class Animator;
class Guest;
enum class eScenePointType;

enum class eElevatorStatus { Moving, StopInUpper, StopInLower };

// The lift by which guests come up into a hotel and go down out of it. It goes round, up and down again, and rests at
// the bottom while nobody needs it. A guest who has asked for a ride does nothing until the lift calls its next step.
class HotelElevator : public Component {
public:
    void ElevatorStart();  // two frames later it runs
    void Dispose();
    void Tick(float dt);
    void SetPause(bool pause);
    virtual void OnCleanLevel();

    void TryAddUpGuest(Ref<Guest> guest, Action action);
    void TryAddDownGuest(Ref<Guest> guest, Action action);

    eElevatorStatus Status() const { return _status; }
    bool IsSomeoneInElevator() const { return !_riders.empty(); }
    bool IsSomeoneNeedUp() const { return !_waitingUp.empty(); }
    bool IsSomeoneNeedDown() const { return !_waitingDown.empty(); }

    Ref<Animator> ElevatorAnimator;  // of the cabin, if it has one

protected:
    struct Passenger {
        Ref<Guest> Who;
        Action Next;
    };
    using Passengers = std::vector<Passenger>;  // in the order in which they came
    struct Stop {
        int Point = -1;
        Vec2 Place;
    };
    static constexpr float TripSeconds = 1;

    virtual void Init();
    virtual void Operation();
    virtual void OnAddUpGuest() {}
    virtual void OnAddDownGuest() {}
    virtual void CheckElevatorStatus(float dt);

    void SetInsidePoint(eScenePointType type);
    void PlayCloaseAnimation();
    void Travel(const Stop& to, float seconds, Ease ease, Action arrived);
    void After(float seconds, Action call, bool realTime = true);  // pauses and ends with the lift
    void Keep(Tween tween);                                        // the same
    void StopMoving();
    void PutInCabin(Guest& guest);
    void TakeAboard(Passenger passenger);
    static void LetOut(const Passenger& passenger, int point);

    eElevatorStatus _status = eElevatorStatus::Moving;
    Stop _lower, _upper;
    std::vector<int> _insidePoints;
    Passengers _riders, _waitingUp, _waitingDown;

private:
    void OnDestroy() override { Dispose(); }
    Routine DoStart();

    void MoveToUp(float speed);
    void OnArrivedUpPoint();
    void CheckTriggerSound();
    void ChangeRidersAtTop();
    void WalkIn(const Passenger& passenger);
    void GoToDownPoint();
    void MoveToDown();
    void OnArrivedDownPoint();
    void GuestOutOfElevator(int outPoint);
    void UpGuestsEnterElevator();
    int GetRandomInsidePoint() const;

    std::vector<Ref<Guest>> _walkingIn;
    std::vector<Tween> _tweens;
    RoutineHandle _start;
    float _upGuestWaitTime = 0;  // of the latest one
    float _remainPlaySoundDelay = 0;
    bool _isInited = false, _isPause = false;
};
