#pragma once
#include "level/bubble/OrderingFacility.h"
#include "level/themes/stage/StageShow.h"

struct HotelLevelConfig;

// The stage of the haunted house. It calls for its shows itself, the pumpkin dancer's and the singer's in turn. Now and
// then a ghost drifts across the map, which harms nobody.
class HalloweenStageComponent : public OrderingFacility {
public:
    static constexpr int LeftPoints[] = {122501, 122502, 122503}, RightPoints[] = {122504, 122505, 122506};

    HalloweenStageComponent();
    // Of the map's stage, once for each attempt: the guests whom a second chance brings don't bring more shows.
    static void SetStageOrdersData(const HotelLevelConfig& level);

    void Reset() override;
    void OnLevelStart() override;
    void Tick(float dt) override;

    StageShow TheShow;

private:
    struct Schedule {
        bool IsLoaded = false;
        int OrdersLeft = 0;
        List<float> FirstTime, IntervalTime;
        float MinInterval = 0;  // from the end of one order to the next
    };

    void OnInitData() override { TheShow.Bind(*this); }
    void WorkStart(Ref<Employee> worker) override;
    void ScheduleOrders(float dt) override;
    void OnOrderOver(bool isFinished) override;
    void PlanGhostFlight();
    static void SendGhostAcross();

    Schedule _schedule;
    OrderClock _clock;
    float _nextGhostInterval = OrderClock::Never;
};
