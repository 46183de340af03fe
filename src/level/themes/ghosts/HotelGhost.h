#pragma once
#include "level/actors/Character.h"
#include "level/paths/MapOrder.h"

class GhostAreaComponent;

enum class HotelGhostType { None, RedGhost, BlueGhost };

// Flies straight over the map, wanders for a while, and then settles in a ghost area until the waiter catches it. A red
// one frightens the guest that it finds there; a blue one sobs, and at last cries so that every guest is afraid.
class HotelGhost : public Character {
public:
    static constexpr int GhostLayerInMap = MapOrder::Air;

    // Points of 0 are drawn by chance; without time to wander it waits to be sent. None when the map has no such ghost.
    static Ref<HotelGhost> Create(HotelGhostType type, int spawnPoint, int firstWanderPoint, float wanderTime);
    static std::vector<Ref<HotelGhost>> GhostsInMap();  // the oldest first
    static bool HasSobingGhostInMap();
    static bool HasCryingGhostInMap();
    static bool HasRedGhostSearchingInMap() { return RedGhostsSearching() > 0; }
    static int RedGhostsSearching();
    static void ResetGhostResidueSobTime();

    void Tick(float dt) override;
    void SetPoint(int point, bool resetLocalPosition = true) override;
    float MoveTimeScale() const override { return CurrentSpeed / 200; }
    std::string GetIdleAniName() override { return GetRunAniName(); }

    // Its end: the catch, step by step; its guest has given up; or just so.
    void PlayDeadAnimation(float delay);
    void BeCatching();
    void BeEliminated();
    void ExitHotel();
    void DestroyGhost();

    void ResetResidueSobTime();
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

    HotelGhostType GhostType = HotelGhostType::None;
    bool IsWandering = false;
    bool IsSearching = false;  // for an area, while it wanders on
    bool IsMakeTroubling = false, IsSobing = false, IsCrying = false;
    float ResidueSobTime = 0, TotalSobTime = 0;
    Ref<GhostAreaComponent> TheGhostArea;

private:
    void Init() override;
    void PrivateDestroy() override { StopSound(); }
    std::vector<int> FindPath(const Walk& walk) override;

    void ResetInfo();
    void Wander();
    int GetRandomPointNode() const;
    void SearchingTarge();
    bool GoToGhostArae();
    float SpeedTo(const GhostAreaComponent& area) const;
    void MakeTrouble();
    void Cry();
    void Vanish();

    void StopFlying();
    void StandAmongOthers(float depth);
    void SetShown(bool shown);
    void ShowEffects(std::initializer_list<std::string_view> shown);  // and none of the others
    void PlaySound(const char* name, bool loop);
    void StopSound();

    int _firstWanderPoint = 0, _pointLayer = MapOrder::Floor, _soundId = -1;
    float _wanderTimeLeft = 0;
};
