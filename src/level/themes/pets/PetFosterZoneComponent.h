#pragma once
#include <map>

#include "level/facilities/CallerList.h"
#include "level/facilities/HotelBaseComponent.h"

class GuestPet;
class PetFeedingZoneComponent;

// Where guests leave their pets for the time of their stay, one guest after the other, and where the hotel's own pet
// lives. It gives each pet a place, and says which of them orders next.
class PetFosterZoneComponent : public HotelBaseComponent {
public:
    using Pets = std::vector<Ref<GuestPet>>;

    PetFosterZoneComponent() : HotelBaseComponent(eHotelComponentType::PetFosterZone) {}
    static Ref<PetFosterZoneComponent> OfMap();  // or none

    void Reset() override;
    void OnLevelStart() override { TryAddPet(TheResidentPet); }
    void Pause() override;
    void Resume() override;

    static bool IsNeedServiceStatus(const Guest& guest);
    bool TryAddGuest(Ref<Guest> guest);
    bool RemoveGuest(Ref<Guest> guest);
    Ref<Guest> CurServiceGuest() const { return _guests.First(); }

    bool TryAddPet(Ref<GuestPet> pet);
    bool RemovePet(Ref<GuestPet> pet);
    std::string GetAnimation(int pointId) const;  // what a pet does there
    bool IsCommonPoint(int pointId) const;

    Ref<GuestPet> GetRandomPetToService();
    bool IsPetEnableCallOrder(Ref<GuestPet> pet) const;
    Pets GetPriorityList(Pets candidates) const;

    Ref<GuestPet> TheResidentPet, CurServicePet;
    int PrevServicePetId = -1;

private:
    void OnInitData() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkDone() override;
    void SetPetsPaused(bool paused);
    void ShowPet(GuestPet& pet);
    int GetPointId(const GuestPet& pet) const;

    CallerList _guests;
    Pets _pets;
    std::map<int, Ref<GuestPet>> _baskets;  // by their points
};
