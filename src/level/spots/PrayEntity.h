/*
 * Separates the guest who is praying, held in _praying, from those queued in _waiting, and keeps
 * the lot, the witch's figure and a tween beside them as the state of one shrine.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "level/facilities/CallerList.h"
#include "level/spots/FeatureServiceEntityBase.h"

class OssaController;

// A shrine: guests who have paid pray one after the other, and a witch draws their lot.
class PrayEntity : public FeatureServiceEntityBase {
public:
    explicit PrayEntity(HotelGuestComponent& spot);
    bool TryAddPrayGuest(Ref<Guest> guest);
    // Searches the queue alone: a guest already held in _praying stays there, and IsPraying still
    // answers true.
    bool RemovePrayGuest(Ref<Guest> guest) { return _waiting.Remove(guest); }
    bool IsPraying() const { return bool(_praying); }

private:
    enum class Lot { Luck = 1, GreatLuck, BadLuck };

    void OnInitDataAndComponent() override;
    void OnReset() override;
    void OnTick(float dt) override;
    void OnPause() override;
    void OnResume() override;
    bool IsAtShrine(const Guest& guest) const;
    void WitchIdle();
    void ShowPray(Ref<Guest> guest);
    void React();
    void DonePray(Ref<Guest> guest);

    CallerList _waiting;
    Ref<Guest> _praying;
    Lot _lot = Lot::Luck;
    Ref<OssaController> _witch;
    Tween _end;
};
