#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/motion/Tween.h"
#include "level/actors/Walk.h"

class HotelLevelCollection;
class HotelMapBaseController;
class OssaController;
enum class eScenePointType;

// Whatever moves over the paths of a map, people and vehicles alike: it stands on a point, walks hop by hop, plays
// animations, and pauses or stops together with all that it has begun. Kinds differ by the hooks under "A walk".
class PathMover : public Component {
public:
    int ID = 0;
    std::string AvatarName;
    std::string CAnimationName;  // the one that was started last
    int CurrentPoint = 0;        // where it stands, or has been last; 0: nowhere
    float CurrentSpeed = 0;      // map units a second; a change counts from the next hop on
    bool IsMoveing = false;      // from a walk's first hop to its arrival
    Ref<Node> CRoot;
    Ref<OssaController> ossaController;

    static Ref<HotelMapBaseController> MapBaseController();
    static HotelLevelCollection& LevelCollection();

    virtual void Init() {}
    virtual void Tick(float) {}
    virtual void ReSetGameInfo(bool resetLocalPosition);

    // --- Place ------------------------------------------------------------------------------------------------------
    virtual void SetPoint(int point, bool resetLocalPosition = true);
    bool StandsOn(int point) const;  // its figure too, not somewhere on the way from there
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order);  // puts it into the layer of that order
    void SetScale(float scale);
    virtual void Turn(bool needTurnRight);
    void TurnTowards(int point);  // keeps its side when the point lies straight above or below
    virtual void ReviseOrientation() {}

    // --- Moving -----------------------------------------------------------------------------------------------------
    // A new walk takes the place of the one before. False: there is no way, and nobody will be called back.
    bool MoveTo(eScenePointType keyPoint, Action callback = nullptr, bool ignoreQueue = false);
    bool MoveTo(int point, Action callback = nullptr, MapPointQueueType queue = {});
    bool MoveViaPointTo(int point, int viaPoint, Action callback = nullptr, MapPointQueueType queue = {});
    virtual bool MoveTo(Ref<HotelBaseComponent> facility, FacilityAction callback);
    bool StartWalk(Walk walk);

    // One hop, straight from where the figure is. Its completion runs once, also when the hop is cut short.
    bool MoveTo(int pointFrom, int pointTo, Action onMoveStart, Action onMoveComplete, Action onMoveUpdate = nullptr);
    bool IsBetweenTwoPoints() const { return _hop.has_value(); }
    void StopHop();     // where it is, on its old point; the hop's completion runs, so a last hop arrives
    void CancelWalk();  // the same without a word to anybody, and the rest of the walk goes too

    std::vector<int> GetMovePath(int fromPoint, int toPoint, int viaPoint = 0) const;  // with both ends; or empty

    // --- Animation --------------------------------------------------------------------------------------------------
    virtual float MoveTimeScale() const = 0;  // how fast it steps, so that its feet keep to the ground
    virtual std::string GetRunAniName() { return "walk"; }
    virtual std::string GetIdleAniName() { return "idle"; }

    // What the game asks for; a kind may put another animation in its place, or one before it.
    virtual void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr,
                                 float duration = 0, float timeScale = 1);
    bool PlayAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                       float timeScale = 1);

    // --- What runs over time ----------------------------------------------------------------------------------------
    bool IsPause() const { return _isPause; }
    void SetPause(bool pause);

    // Calls and tweens that pause, stop and end with it.
    Tween DelayedCall(float delay, Action callback, bool ignoreTimeScale = false);
    void AddDelayCallTween(Tween tween);
    bool RemoveDelayCallTween(const Tween& tween);
    void CompleteAllDelayCallTweens();  // the newest first
    void KillAllDelayCallTweens();

    // A routine that goes on while the node is hidden, and ends with the mover or when that is stopped.
    RoutineHandle StartExternalAsync(Routine routine);
    void StopExternalAsync();

    // Ends the hop (see StopHop), the walk, delayed calls, routines and the pause. What their callbacks try to begin
    // meanwhile is refused.
    virtual void StopAllAsynAction(bool setIdle = true);

    static void AddEvent(std::string_view name, EventListener listener) {
        EventDispatcher::Instance().AddEventListener(name, std::move(listener));
    }

protected:
    Ease MoveEase = Ease::Linear;

    virtual void AddEventListener() {}  // when it is created, before PrivateAwake
    virtual void PrivateAwake() {}
    virtual void PrivateDestroy() {}
    virtual void OnPauseChange(bool) {}  // of the level
    virtual void OnSetPoint() {}

    // --- A walk -----------------------------------------------------------------------------------------------------
    enum class Course { GoOn, Arrive, End };  // End: without an arrival
    static constexpr float KeptSpace = 60;    // before a facility that wants it

    virtual std::vector<int> FindPath(const Walk& walk) { return GetMovePath(CurrentPoint, walk.Target, walk.Via); }
    // The path is known and nothing has moved yet. By itself it arrives when it stands on the target.
    virtual Course OnWalkBegin(Walk& walk);
    virtual Course BeforeHop(Walk&) { return Course::GoOn; }  // turned towards walk.NextPoint(), and not paused
    virtual void OnStopShort(const Walk&) {}
    virtual void OnWalkEnd(const Walk&) {}  // it has arrived and idles; the callbacks come next
    virtual void AfterWalk(const Walk&) {}  // they have run

    void StopCloser(float stopShort, MapPointQueueType queue);  // to its point than it is, or would be
    bool KeepSpace(Walk& walk);  // for OnWalkBegin: stops short of a facility that wants it; true: near enough already

private:
    struct Hop {
        int To = 0;
        Vec3 From, Goal;
        float Seconds = 0, Passed = 0;
        Action Complete, Update;
        std::shared_ptr<Walk> LastOf;  // the walk that ends with it
    };

    void OnCreate() final;
    void OnDestroy() final;

    void KeepMoving();
    static Routine Travel(Ref<PathMover> mover);
    void Advance(float seconds);
    float AdvanceHop(float seconds);  // these two answer the time that is left over; below 0: it takes longer
    float AdvanceWalk(float seconds);
    void TakeNextHop();
    void StartRunning();
    void EndHop(bool reached);
    void Arrive(const Walk& walk);

    std::shared_ptr<Walk> _walk;  // while it has hops to begin
    std::optional<Hop> _hop;
    std::optional<float> _turning;  // seconds until it sets off
    RoutineHandle _travel;
    std::vector<RoutineHandle> _routines;
    std::vector<Tween> _delayedCalls;
    int _sortingOrder = 0;
    bool _isPause = false, _isStopping = false;
};
