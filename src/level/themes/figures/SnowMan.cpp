/*
 * Takes a snowman's body from the map's node pool, sets it walking, and hands it back to the pool
 * at the end. Create prepares the component anew for each use, and the level's events then pause,
 * resume or recycle it. Once the game has ended, a pause event no longer halts it.
 */
#include "level/themes/figures/SnowMan.h"

#include "level/map/HotelMapBaseController.h"
#include "ui/figures/OssaController.h"
#include "ui/nodes/SimpleScenodePool.h"

Ref<SnowMan> SnowMan::Create(int point, float speed) {
    constexpr float Scale = 0.5f;
    Ref<Node> body = HotelMapBaseController::scenodePool().Create("UI/TarvikMaps/Map62/Snowman");
    if (!body) return nullptr;
    body->Name = "SnowMan";
    body->SetParent(*MapBaseController()->GuestRoot, false);

    // A pooled body may already carry this component, so what a former walk left behind is cleared
    // in Init and not in a constructor.
    SnowMan& snowman = body->GetOrAdd<SnowMan>();
    snowman.Init();
    snowman.SetScale(Scale);
    snowman.SetPoint(point);
    snowman.SetAndUseSpeed(SpeedType::InitialSpeed, speed);
    return snowman;
}

void SnowMan::Init() {
    CType = CharacterType::Snowman;
    AvatarName = "Snowman";
    _isForceExit = false;
    ossaController = Host().Find("Root")->GetOrAdd<OssaController>();
    ossaController->ResetData();
    StopAllAsynAction();
}

// It keeps its listeners while it waits in the pool.
void SnowMan::AddEventListener() {
    AddEvent(EventEnum::HotelLevelPause, {this, &SnowMan::OnHotelLevelPause});
    AddEvent(EventEnum::HotelLevelResume, {this, &SnowMan::OnHotelLevelResume});
    AddEvent(EventEnum::GAME_END, {this, &SnowMan::OnGameEnd});
    AddEvent(EventEnum::HotelLevelQuit, {this, &SnowMan::Recycle});
}

void SnowMan::OnGameEnd() {
    _isForceExit = true;
    // Lifts a pause that is in force at the end; the flag makes later pause events pass false.
    SetPause(false);
}

void SnowMan::Recycle() {
    // The quit event also reaches snowmen that wait in the pool, and those must not be released a
    // second time.
    if (!Host().IsOn() || Host().IsDying()) return;
    CancelWalk();
    HotelMapBaseController::scenodePool().Release(Host());
}
