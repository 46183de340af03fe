#include "level/actors/PathMover.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/paths/PointNodeParent.h"
#include "level/run/HotelLevelCollection.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

constexpr float TakesLonger = -1;
constexpr float SamePlace = 0.5f;  // map units

static Ref<PointNode> PointOnMap(int id) {
    auto map = PathMover::MapBaseController();
    return map ? map->GetPointNodeById(id) : nullptr;
}

Ref<HotelMapBaseController> PathMover::MapBaseController() { return ClientMgr::Instance().MapBaseController; }

HotelLevelCollection& PathMover::LevelCollection() { return *ClientMgr::Instance().LevelCollection; }

void PathMover::OnCreate() {
    AddEventListener();
    PrivateAwake();
}

// Its node may have another mover by now, out of the pool: the figure is left alone.
void PathMover::OnDestroy() {
    _isStopping = true;
    CancelWalk();
    KillAllDelayCallTweens();
    StopRoutines();
    PrivateDestroy();
}

void PathMover::ReSetGameInfo(bool resetLocalPosition) {
    if (CurrentPoint != 0) SetPoint(CurrentPoint, resetLocalPosition);
}

// --- Place ----------------------------------------------------------------------------------------------------------

void PathMover::SetPoint(int point, bool resetLocalPosition) {
    CurrentPoint = point;
    if (auto node = PointOnMap(point)) {
        if (resetLocalPosition) Host().SetLocalPosition(node->LocalPosition());
        SetSortingOrder(node->orderInLayer);
    }
    OnSetPoint();
}

bool PathMover::StandsOn(int point) const {
    if (CurrentPoint != point || _hop) return false;
    auto node = PointOnMap(point);
    return !node || Distance(node->LocalPosition(), Host().LocalPosition().Flat()) < SamePlace;
}

void PathMover::SetSortingOrder(int order) {
    _sortingOrder = order;
    auto map = MapBaseController();
    Ref<Node> layer = map && map->PointPath ? map->PointPath->GetLayer(order) : nullptr;
    if (layer && layer != Host().Parent()) Host().SetParent(*layer, false);
}

void PathMover::SetScale(float scale) { Host().SetLocalScale(scale); }

void PathMover::Turn(bool needTurnRight) {
    if (ossaController) ossaController->FlipX(needTurnRight);
}

void PathMover::TurnTowards(int point) {
    auto node = PointOnMap(point);
    float across = node ? node->LocalPosition().X - Host().LocalPosition().X : 0;
    if (std::abs(across) > SamePlace) Turn(across > 0);
}

// --- Setting off ----------------------------------------------------------------------------------------------------

bool PathMover::MoveTo(eScenePointType keyPoint, Action callback, bool ignoreQueue) {
    auto map = MapBaseController();
    if (!map || !map->HasKeyPoint(keyPoint)) {
        DebugUtil::LogError("ID{0},{1},{2},执行MoveTo关键点{3}，未在Map中找到对应点", ID, AvatarName, Host().Name,
                            NameOf(keyPoint));
        return false;
    }
    auto queue = MapPointQueueType::None;
    if (!ignoreQueue) queue = HotelQueuePointManager::Instance().GetQueueTypeByKeyPoint(keyPoint);
    return MoveTo(map->GetKeyPoint(keyPoint), std::move(callback), queue);
}

bool PathMover::MoveTo(int point, Action callback, MapPointQueueType queue) {
    return MoveViaPointTo(point, 0, std::move(callback), queue);
}

bool PathMover::MoveViaPointTo(int point, int viaPoint, Action callback, MapPointQueueType queue) {
    return StartWalk({.Target = point, .Via = viaPoint, .Arrived = std::move(callback), .Queue = queue});
}

bool PathMover::MoveTo(Ref<HotelBaseComponent> facility, FacilityAction callback) {
    return facility && StartWalk({.Facility = facility, .AtFacility = std::move(callback)});
}

bool PathMover::StartWalk(Walk walk) {
    if (_isStopping) return false;
    if (walk.Facility) walk.Target = walk.Facility->PointNodeID();
    walk.Path = FindPath(walk);
    if (walk.Path.empty()) return false;

    _walk = nullptr;
    Course course = OnWalkBegin(walk);
    if (course == Course::Arrive) Arrive(walk);
    if (course != Course::GoOn) return true;

    if (walk.Next == walk.Path.size()) walk.EndAt(walk.Target);  // its point is the target, but it stands beside it
    _walk = std::make_shared<Walk>(std::move(walk));
    _turning.reset();
    KeepMoving();
    if (!_hop && !_isPause) AdvanceWalk(0);
    return true;
}

PathMover::Course PathMover::OnWalkBegin(Walk& walk) {
    if (!StandsOn(walk.Target)) return Course::GoOn;
    SetPoint(walk.Target);
    return Course::Arrive;
}

bool PathMover::KeepSpace(Walk& walk) {
    auto target = PointOnMap(walk.Target);
    if (!target || !walk.Facility || !walk.Facility->NeedKeepSpace()) return false;
    walk.StopShort = KeptSpace;
    return Distance(target->LocalPosition(), Host().LocalPosition().Flat()) <= KeptSpace;
}

static bool AppendWay(std::vector<int>& path, int from, int to) {
    auto map = PathMover::MapBaseController();
    if (!map || !map->PointPath) return false;
    auto nodes = map->PointPath->GetPath(from, to);
    for (size_t i = path.empty() ? 0 : 1; i < nodes.size(); ++i) path.push_back(nodes[i]->id);
    return !nodes.empty();
}

std::vector<int> PathMover::GetMovePath(int fromPoint, int toPoint, int viaPoint) const {
    std::vector<int> path;
    if (viaPoint < 1) {
        if (AppendWay(path, fromPoint, toPoint)) return path;
        DebugUtil::LogError("无法获取从点{0}到点{1}的路径!", fromPoint, toPoint);
    } else {
        if (AppendWay(path, fromPoint, viaPoint) && AppendWay(path, viaPoint, toPoint)) return path;
        DebugUtil::LogError("无法获取从点{0}途经{1}再到点{2}的路径!", fromPoint, viaPoint, toPoint);
    }
    return {};
}

bool PathMover::MoveTo(int pointFrom, int pointTo, Action onMoveStart, Action onMoveComplete, Action onMoveUpdate) {
    auto goal = PointOnMap(pointTo);
    if (_isStopping || !goal || !PointOnMap(pointFrom)) return false;
    StopHop();
    TurnTowards(pointTo);

    Hop& hop = _hop.emplace(Hop{});
    hop.To = pointTo;
    hop.From = Host().LocalPosition();
    hop.Goal = goal->LocalPosition();
    hop.Seconds = CurrentSpeed > 0 ? Distance(hop.From, hop.Goal) / CurrentSpeed : 0;
    hop.Complete = std::move(onMoveComplete);
    hop.Update = std::move(onMoveUpdate);
    KeepMoving();
    onMoveStart();
    return true;
}

// --- On the way -----------------------------------------------------------------------------------------------------

void PathMover::KeepMoving() {
    if (!_travel.Running()) _travel = Routines::Start(Travel(this));
}

// It belongs to nobody, so that it goes on under a hidden node and no callback can stop it from within.
Routine PathMover::Travel(Ref<PathMover> mover) {
    while (mover && (mover->_hop || mover->_walk)) {
        co_await NextFrame();
        if (mover) Guarded("a walk", [&] { mover->Advance(Clock::Instance().Delta()); });
    }
}

// What one hop leaves of a frame goes to the next: the pace is even past the points, at any frame rate.
void PathMover::Advance(float seconds) {
    constexpr int MostStepsInAFrame = 16;
    if (seconds <= 0) return;
    Ref<PathMover> self(this);
    for (int steps = 0; steps < MostStepsInAFrame && seconds >= 0; ++steps) {
        if (!self || _isPause || (!_hop && !_walk)) return;
        seconds = _hop ? AdvanceHop(seconds) : AdvanceWalk(seconds);
    }
}

float PathMover::AdvanceHop(float seconds) {
    _hop->Passed += seconds;
    float left = _hop->Passed - _hop->Seconds;
    Vec3 place = Lerp(_hop->From, _hop->Goal, EaseAt(MoveEase, left >= 0 ? 1 : _hop->Passed / _hop->Seconds));

    // However long the frame was, it leads nobody past where the walk is to end.
    auto walk = _hop->LastOf;
    if (walk && Distance(place, _hop->Goal) < walk->StopShort) {
        float whole = Distance(_hop->From, _hop->Goal);
        Host().SetLocalPosition(Lerp(_hop->Goal, _hop->From, whole > walk->StopShort ? walk->StopShort / whole : 1));
        OnStopShort(*walk);
        StopHop();
        return TakesLonger;
    }
    Host().SetLocalPosition(place);
    if (left >= 0) {
        EndHop(true);
        return left;
    }
    if (_hop->Update) Action(_hop->Update)();  // a copy: it may end the hop
    return TakesLonger;
}

// Who isn't walking yet turns first, and sets off a moment later.
float PathMover::AdvanceWalk(float seconds) {
    constexpr float TurningSeconds = 0.05f;
    if (!_turning) {
        _turning = CAnimationName == GetRunAniName() ? 0 : TurningSeconds;
        TurnTowards(_walk->NextPoint());
    }
    *_turning -= seconds;
    if (*_turning > 0) return TakesLonger;
    float left = -*std::exchange(_turning, std::nullopt);
    TakeNextHop();
    return left;
}

void PathMover::TakeNextHop() {
    std::shared_ptr<Walk> walk = _walk;
    Course course = BeforeHop(*walk);
    if (_walk != walk) return;  // it has been stopped meanwhile, or sent elsewhere

    bool isLast = walk->IsLastHop();
    bool hops = course == Course::GoOn && MoveTo(CurrentPoint, walk->NextPoint(), nullptr, nullptr);
    if (isLast || !hops) _walk = nullptr;
    if (!hops) {
        if (course != Course::End) Arrive(*walk);
        return;
    }
    ++walk->Next;
    if (isLast) _hop->LastOf = walk;
    StartRunning();
}

void PathMover::StartRunning() {
    IsMoveing = true;
    std::string run = GetRunAniName();
    if (CAnimationName != run) ChangeAnimation(run, true, nullptr, 0, MoveTimeScale());
}

void PathMover::EndHop(bool reached) {
    Hop hop = *std::exchange(_hop, std::nullopt);
    if (reached) SetPoint(hop.To);
    if (hop.LastOf) return Arrive(*hop.LastOf);
    hop.Complete();
}

void PathMover::Arrive(const Walk& walk) {
    Ref<PathMover> self(this);
    IsMoveing = false;
    bool hasBegunMore = walk.IsStep && CAnimationName != GetRunAniName();  // posing, for one
    if (!hasBegunMore) ChangeAnimation(GetIdleAniName());
    OnWalkEnd(walk);
    walk.CallBack();
    if (self) AfterWalk(walk);
}

void PathMover::StopCloser(float stopShort, MapPointQueueType queue) {
    if (_hop && _hop->LastOf) {
        _hop->LastOf->StopShort = stopShort;
    } else if (!_hop && !_walk && MoveTo(CurrentPoint, CurrentPoint, nullptr, nullptr)) {
        _hop->LastOf = std::make_shared<Walk>(
            Walk{.Queue = queue, .Path = {CurrentPoint}, .StopShort = stopShort, .IsStep = true});
        StartRunning();
    }
}

void PathMover::StopHop() {
    if (_hop) EndHop(false);
}

void PathMover::CancelWalk() {
    _hop.reset();
    _walk = nullptr;
    IsMoveing = false;
}

// --- Animation ------------------------------------------------------------------------------------------------------

void PathMover::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    PlayAnimation(name, loop, std::move(callback), duration, timeScale);
}

bool PathMover::PlayAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    CAnimationName = name;
    if (ossaController) return ossaController->Play(name, loop, std::move(callback), duration, timeScale);
    callback();
    return false;
}

// --- What runs over time --------------------------------------------------------------------------------------------

void PathMover::SetPause(bool pause) {
    _isPause = pause;
    if (ossaController && pause) ossaController->Pause();
    if (ossaController && !pause) ossaController->Resume();
    for (auto& animator : Host().GetAll<Animator>()) animator->Speed = pause ? 0 : 1;
    for (Tween& call : _delayedCalls) {
        if (pause) {
            call.Pause();
        } else {
            call.Play();
        }
    }
    OnPauseChange(pause);
}

Tween PathMover::DelayedCall(float delay, Action callback, bool ignoreTimeScale) {
    if (_isStopping) return {};
    Tween call = Tween::Call(delay, std::move(callback), ignoreTimeScale).SetOwner(this);
    AddDelayCallTween(call);
    return call;
}

void PathMover::AddDelayCallTween(Tween tween) {
    std::erase_if(_delayedCalls, [&](const Tween& call) { return !call.Running() || call == tween; });
    _delayedCalls.push_back(tween);
}

bool PathMover::RemoveDelayCallTween(const Tween& tween) { return std::erase(_delayedCalls, tween) > 0; }

void PathMover::CompleteAllDelayCallTweens() {
    std::vector<Tween> calls = _delayedCalls;
    for (auto call = calls.rbegin(); call != calls.rend(); ++call) call->Complete();
}

void PathMover::KillAllDelayCallTweens() {
    std::vector<Tween> calls = std::exchange(_delayedCalls, {});
    for (auto call = calls.rbegin(); call != calls.rend(); ++call) call->Kill();
}

RoutineHandle PathMover::StartExternalAsync(Routine routine) {
    if (_isStopping) return {};
    std::erase_if(_routines, [](const RoutineHandle& one) { return !one.Running(); });
    RoutineHandle started = Routines::Start(std::move(routine), nullptr, this);
    _routines.push_back(started);
    return started;
}

void PathMover::StopExternalAsync() {
    for (RoutineHandle& routine : std::exchange(_routines, {})) routine.Stop();
}

void PathMover::StopAllAsynAction(bool setIdle) {
    bool wasStopping = std::exchange(_isStopping, true);
    Hold stopping([this, wasStopping] { _isStopping = wasStopping; });
    StopHop();
    CancelWalk();
    KillAllDelayCallTweens();
    StopRoutines();
    SetPause(false);
    if (setIdle) ChangeAnimation(GetIdleAniName());
}
