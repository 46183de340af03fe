#pragma once
#include "level/actors/Character.h"
#include "level/themes/pets/PetEffectManager.h"
#include "level/themes/pets/PetModel.h"

class Guest;

enum class PetType { None, Dog, Cat, Unicorn };
enum class HotelPetStatus { None, Skill, Visit, WithGuest, InFosterCare };

// The pet of a guest, with the guest's id; or the one that lives in the foster zone, with none. A guest carries or
// leads it. In the zone it rests, or roams among the points that all pets share.
class GuestPet : public Character {
public:
    Ref<Guest> Master;
    Row<PetModel::PetConfig> PetConfigData;
    PetType TheType = PetType::None;
    HotelPetStatus PetStatus = HotelPetStatus::None;
    bool IsInOrderService = false;  // it waits for its food, and stays where it is
    std::vector<int> PetNodePointList;
    int CurPetNodePoint = 0;

    static Ref<GuestPet> CreateGuestPet(Row<PetModel::PetConfig> config, Ref<Guest> master);  // out of the map's pool
    void Init(Row<PetModel::PetConfig> config, Ref<Guest> master);
    void Init() override;
    void Reset();
    void Exit();  // the body goes back to the pool

    bool IsResident() const { return ID == 0; }
    void SetPetStatus(HotelPetStatus status) { PetStatus = status; }
    void GoWithGuest(Node& anchor);
    void FollowGuest(bool walks);  // on the lead
    void ComeToHeel();             // where there is little room; until its guest walks on

    void ToVisit(std::vector<int> points);
    void MoveToVisit();
    void PlayVisit();
    void StopAndChangeAnim(const std::string& animName);
    void PlayFinishOrderEffect();
    void DestroyPetEffect();

    float MoveTimeScale() const override;
    std::string GetRunAniName() override;

private:
    void PrivateDestroy() override { DestroyPetEffect(); }
    Course OnWalkBegin(Walk& walk) override;
    Course BeforeHop(Walk& walk) override;
    void AfterVisit();
    void StepTo(Vec2 place);

    Tween _step;
    float _speedWithGuest = 0;
    int _effectId = PetEffectManager::NoEffect;
    bool _strolls = false;  // on its present way through the zone; else it runs
};
