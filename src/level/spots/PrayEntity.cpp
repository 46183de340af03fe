/*
 * Lets guests pray one at a time: OnTick takes the first waiting guest who has reached the shrine,
 * ShowPray draws its lot, React shows how it takes it, and DonePray sends it to the exit. _praying
 * holds the guest whose turn it is and keeps the next one back until it is cleared. The guests
 * waiting here are a list of their own, apart from the spot's GuestList.
 */
#include "level/spots/PrayEntity.h"

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/spots/HotelGuestComponent.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<PrayEntity>(SpecialServiceType::Pray)};

// Undoes what the spot's constructor has set; the entity is made later, in Init, so this value
// holds.
PrayEntity::PrayEntity(HotelGuestComponent& spot) : FeatureServiceEntityBase(spot) { spot.SetNeedKeepSpace(false); }

void PrayEntity::OnInitDataAndComponent() {
    _witch = FeatureComponent.LevelFigure("Witch");
    WitchIdle();
}

void PrayEntity::OnReset() {
    // With this null, an animation that ends late changes nothing for the guest, as React and
    // DonePray check it.
    _praying = nullptr;
    _waiting.Clear();
    _end.Kill();
    WitchIdle();
}

void PrayEntity::OnPause() { _end.Pause(); }

void PrayEntity::OnResume() { _end.Play(); }

bool PrayEntity::TryAddPrayGuest(Ref<Guest> guest) {
    if (guest) _waiting.Add(guest);
    return bool(guest);
}

void PrayEntity::OnTick(float) {
    if (IsPraying()) return;
    Ref<Guest> next = _waiting.First([this](const Guest& guest) { return IsAtShrine(guest); });
    if (next) ShowPray(next);
}

bool PrayEntity::IsAtShrine(const Guest& guest) const { return guest.CurrentPoint == FeatureComponent.ShadowNodeId(); }

void PrayEntity::WitchIdle() {
    if (_witch) _witch->PlayLoop("idle");
}

void PrayEntity::ShowPray(Ref<Guest> guest) {
    // Set before the animations start, because React takes the guest from here.
    _praying = guest;
    _waiting.Remove(guest);
    guest->ChangeAnimation("pray");
    // The upper end is left out of the draw, hence the + 1, which lets BadLuck come up too.
    _lot = Lot(Random::Instance().Range(int(Lot::Luck), int(Lot::BadLuck) + 1));
    guest->TryShowBlessing(int(_lot));
    // Without a witch no animation would lead to React, so it is called directly.
    if (!_witch) return React();
    if (_witch->PlayOnece("work", {this, &PrayEntity::React})) AudioManager::PlaySound("sfx_level_Pray");
}

// The guest goes when it has shown how it takes its lot, or after a while at the latest.
void PrayEntity::React() {
    constexpr float LongestReaction = 2;
    WitchIdle();
    Ref<Guest> guest = _praying;
    if (!guest) return;
    const char* lotName = _lot == Lot::BadLuck ? "凶签" : _lot == Lot::GreatLuck ? "大吉签" : "小吉签";
    Ferrunkit::DebugUtil::Log("祈福表现：抽中{0}，lotType={1}", lotName, int(_lot));
    std::string reaction = _lot == Lot::BadLuck ? "upset2" : _lot == Lot::Luck ? "upset1" : guest->GetHappyAniName();
    // Given to both the timer and the animation. Whichever ends first finishes the prayer, and the
    // other finds that _praying has changed and does nothing.
    Action done{this, [this, guest] { DonePray(guest); }};
    _end = Tween::Call(LongestReaction, done);
    guest->ChangeAnimation(reaction, false, done);
}

void PrayEntity::DonePray(Ref<Guest> guest) {
    if (!guest || guest != _praying) return;
    // Freed before the status is checked, so a guest that was sent away doesn't hold up the next
    // one.
    _praying = nullptr;
    _end.Kill();
    if (guest->Status != GuestServiceState::WaitingForPray) return;  // the level has sent it away meanwhile
    guest->Status = GuestServiceState::DoneFeatureService;
    guest->ToExitPoint();
}
