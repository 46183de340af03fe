#pragma once
#include <vector>

#include "level/bubble/OrderingFacility.h"

class Panda;

// Where pandas sit and ask for things. After each order, served or missed, the panda moves on to the sibling park. The
// parks of a map share one schedule, which says what is ordered in which of them.
class PandaParkComponent : public OrderingFacility {
public:
    static constexpr const char* HomePark = "PandaPark";  // the node of the one where all pandas begin

    PandaParkComponent() : OrderingFacility(eHotelComponentType::PandaPark) {}
    void Init(HotelComponentData data) override;
    void OnMapComponentsInited() override;
    void OnLevelStart() override;
    void Reset() override;
    void Pause() override;
    void Resume() override;

    // Counts once in a level: more guests, after a revive, bring no more orders.
    static void SetPandOrdersData(const std::vector<int>& orders, List<float> firstTimes, List<float> intervalTimes,
                                  const List<int>& orderAreaIds, float minInterval);
    static void CallPandaParkOrder(int areaId, int orderId);  // for guides: at once, unless that park is calling
    bool CallPandaOrder(int orderId);

    bool HasPandaInPark() const;
    Ref<Panda> GetInParkPanda() const;  // any of them
    int GetFreeAreaNodeId();            // and reserves it; 0: there is none
    bool SetPandaInPark(int pointId, Ref<Panda> panda);
    void OnPandaLeavePark(const Panda& panda);

    std::vector<Ref<Panda>> Pandas;  // all of the map's
    Ref<PandaParkComponent> SbilingPandaPark;
    Ref<Panda> ThePanda;  // who has placed the latest order

private:
    struct Spot {
        int Point = 0;
        Ref<Panda> Sitter;
        bool IsWanted = false;  // by a panda on its way
    };

    void OnUpgrade() override;
    void ScheduleOrders(float dt) override;
    void OnOrderOver(bool isFinished) override;
    void CreatePandas();
    void StartAfresh();
    void SyncOrderPosition();
    bool Invite(Ref<Panda> panda, int viaPoint);
    Spot* SpotAt(int pointId);

    std::vector<Spot> _spots;
};
