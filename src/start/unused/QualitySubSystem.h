#pragma once
#include "app/core/SubSystem.h"

namespace Gameplay {

// How much the game asks of the device, in six levels. It isn't among the game's subsystems: QualityMgr sets the frame
// rate.
class QualitySubSystem : public Framework::GlobalSystem<QualitySubSystem> {
public:
    static constexpr const char* TypeName = "Gameplay.SubSystems.QualitySubSystem";
    enum class QualityLevel { VeryLow, Low, Medium, High, MobileHigh, Ultra };

    QualityLevel Level() const { return _level; }
    void SetLevel(QualityLevel level);
    void AdjustForHome(int framesPerSecond);
    bool Check() const;  // whether the world is drawn all black

private:
    void Start() override;  // takes the level that the device can do

    QualityLevel _level = QualityLevel::MobileHigh;
};

}  // namespace Gameplay
