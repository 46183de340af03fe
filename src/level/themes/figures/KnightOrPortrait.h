#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/scene/Node.h"

class OssaController;

// A figure beside a path that stirs now and then when a guest passes. Its name ends in its point: Knight_12.
class KnightOrPortrait : public Component {
public:
    static constexpr float CDTime = 10, PlayAnimationRate = 0.25f;

    bool IsPause = false;
    float RemainCDTime = 0;  // it minds no guest meanwhile
    int PathPointId = 0;
    Ref<OssaController> TheOssaController;

    void Init();
    void ResetInfo();
    bool IsCDing() const { return RemainCDTime > 0; }

private:
    void OnFrame() override;
    void OnHotelLevelPause();
    void OnHotelLevelResume();
    void OnSetCharacterInPoint(const BaseEvent& event);
};
