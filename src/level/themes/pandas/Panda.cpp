/*
 * Gives a panda its body, its pastimes and its gait. While it stands still, OnFrame counts down to
 * the next pastime; on a walk, BeforeHop picks gait and speed for the coming hop from the map's
 * crawl and roll points, and GetRunAniName names the animation for it.
 */
#include "level/themes/pandas/Panda.h"

#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "ui/figures/OssaController.h"

void Panda::Init() {
    constexpr float Speed = 120;
    CType = CharacterType::Panda;
    AvatarName = Host().Name;
    CRoot = Host().Find("Root");
    ossaController = CRoot->GetOrAdd<OssaController>();
    ossaController->ResetData();
    InitSpeed(Speed);
    SetPause(false);
    ChangeAnimation(GetIdleAniName());
}

void Panda::Show() {
    CRoot->SetActive(true);
    // Makes the next frame in which it stands unpaused draw a new pastime.
    _pastimeLeft = 0;
}

void Panda::OnFrame() {
    constexpr float ShortestPastime = 5, LongestPastime = 15;
    if (IsMoveing || IsPause()) return;
    _pastimeLeft -= Clock::Instance().Delta();
    if (_pastimeLeft > 0) return;
    _pastimeLeft = Random::Instance().Range(ShortestPastime, LongestPastime);
    ChangeAnimation(GetIdleAniName());
}

std::string Panda::GetIdleAniName() {
    // One draw decides among all three: 0.5 is above 0.33 but not above 0.66, which gives
    // "idle_ball".
    float draw = Random::Instance().Range(0.f, 1.f);
    return draw <= 0.33f ? "idle1" : draw <= 0.66f ? "idle_ball" : "idle_eat";
}

std::string Panda::GetRunAniName() {
    return _moveStyle == MoveStyle::Crawl ? "crawl" : _moveStyle == MoveStyle::Roll ? "roll" : "walk";
}

Panda::Course Panda::BeforeHop(Walk& walk) {
    SetMoveStyle(CurrentPoint, walk.NextPoint());
    return Course::GoOn;
}

void Panda::SetMoveStyle(int currentPointId, int nextPointId) {
    constexpr float CrawlsSlowerBy = 40;
    Ref<HotelMapResController> specials = MapBaseController()->MapResController;
    if (!specials) return;
    auto liesOn = [&](const std::vector<int>& points) {
        // Both ends of the hop must be on the list.
        return std::ranges::count(points, currentPointId) && std::ranges::count(points, nextPointId);
    };
    bool crawls = liesOn(specials->PandaCrawlPathPoints);
    _moveStyle = crawls ? MoveStyle::Crawl : liesOn(specials->PandaRollPathPoints) ? MoveStyle::Roll : MoveStyle::Walk;
    // Reckoned from InitialSpeed, so that crawls don't slow it further each time: 120 gives 80,
    // then 120 again.
    SetAndUseSpeed(SpeedType::NormalSpeed, crawls ? InitialSpeed - CrawlsSlowerBy : InitialSpeed);
}
