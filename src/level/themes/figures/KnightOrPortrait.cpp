/*
 * Plays a short animation on a figure when a guest reaches its path point, at most once per
 * cooldown. Init reads the point from the node's name and subscribes to the level events; OnFrame
 * runs the cooldown down unless the level is paused.
 */
#include "level/themes/figures/KnightOrPortrait.h"

#include "app/util/StringExtension.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "level/actors/Character.h"
#include "ui/figures/OssaController.h"

void KnightOrPortrait::Init() {
    TheOssaController = Host().GetOrAdd<OssaController>();
    TheOssaController->ResetData();
    TheOssaController->SetSkin("default");

    std::string_view name = Host().Name;
    // "Knight_12" and "Knight_12_b" both give 12. A name without an underscore leaves the point at
    // 0, and such a figure ignores guests.
    if (size_t mark = name.find('_'); mark != name.npos) {
        name.remove_prefix(mark + 1);
        PathPointId = StringExtension::ToInt(name.substr(0, name.find('_')));
    }
    auto& bus = EventDispatcher::Instance();
    for (const char* event : {EventEnum::HotelLevelStart, EventEnum::HotelLevelEnd, EventEnum::HotelLevelQuit}) {
        bus.AddEventListener(event, {this, &KnightOrPortrait::ResetInfo});
    }
    bus.AddEventListener(EventEnum::HotelLevelPause, {this, &KnightOrPortrait::OnHotelLevelPause});
    bus.AddEventListener(EventEnum::HotelLevelResume, {this, &KnightOrPortrait::OnHotelLevelResume});
    bus.AddEventListener(EventEnum::OnSetCharacterInPoint, {this, &KnightOrPortrait::OnSetCharacterInPoint});
    ResetInfo();
}

// Start, end and quit all come here, so neither a pause nor a cooldown is carried into another
// level.
void KnightOrPortrait::ResetInfo() {
    RemainCDTime = 0;
    OnHotelLevelResume();
}

void KnightOrPortrait::OnFrame() {
    if (!IsPause) RemainCDTime -= Clock::Instance().Delta();
}

void KnightOrPortrait::OnHotelLevelPause() {
    IsPause = true;
    TheOssaController->Pause();
}

void KnightOrPortrait::OnHotelLevelResume() {
    IsPause = false;
    TheOssaController->Resume();
}

void KnightOrPortrait::OnSetCharacterInPoint(const BaseEvent& event) {
    if (IsCDing() || PathPointId == 0 || event.Get<int>(1) != PathPointId) return;
    auto passer = event.Get<Ref<Character>>();
    if (!passer || passer->CType != CharacterType::GUEST) return;
    // The cooldown starts before the draw, so a guest who stirs nothing also uses it up.
    RemainCDTime = CDTime;
    if (Random::Instance().Unit() <= PlayAnimationRate) TheOssaController->PlayOnece("animation");
}
