#include "level/themes/figures/KnightOrPortrait.h"

#include "app/util/StringExtension.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "level/actors/Character.h"
#include "ui/figures/OssaController.h"

std::vector<std::pair<const char*, EventListener>> KnightOrPortrait::Listeners() {
    return {{EventEnum::HotelLevelStart, {this, &KnightOrPortrait::ResetInfo}},
            {EventEnum::HotelLevelEnd, {this, &KnightOrPortrait::ResetInfo}},
            {EventEnum::HotelLevelQuit, {this, &KnightOrPortrait::ResetInfo}},
            {EventEnum::HotelLevelPause, {this, &KnightOrPortrait::OnHotelLevelPause}},
            {EventEnum::HotelLevelResume, {this, &KnightOrPortrait::OnHotelLevelResume}},
            {EventEnum::OnSetCharacterInPoint, {this, &KnightOrPortrait::OnSetCharacterInPoint}}};
}

void KnightOrPortrait::Init() {
    TheOssaController = Host().GetOrAdd<OssaController>();
    TheOssaController->ResetData();
    TheOssaController->SetSkin("default");

    std::string_view name = Host().Name;
    if (size_t mark = name.find('_'); mark != name.npos) {
        name.remove_prefix(mark + 1);
        PathPointId = StringExtension::ToInt(name.substr(0, name.find('_')));
    }
    for (auto& [event, listener] : Listeners()) EventDispatcher::Instance().AddEventListener(event, listener);
    ResetInfo();
}

void KnightOrPortrait::OnDestroy() {
    if (!EventDispatcher::HasInstance()) return;
    for (auto& [event, listener] : Listeners()) EventDispatcher::Instance().RemoveEventListener(event, listener);
}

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
    RemainCDTime = CDTime;
    if (Random::Instance().Unit() <= PlayAnimationRate) TheOssaController->PlayOnece("animation");
}
