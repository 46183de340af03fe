#pragma once
#include "level/actors/PathMover.h"

enum class CharacterType { EMPLOYEE, GUEST, HotelPet, GuestPet, Panda, HotelGhost, SANTACLAUS, CUPID, Snowman };
enum class SpeedType { InitialSpeed, NormalSpeed, TempSpeed };

// What a character can sit in and drive: it follows its driver's layer and side.
class DrivenCar : public Component {
public:
    virtual void SetCarSortingOrder() = 0;
    virtual void SetCarOrientation() = 0;
    virtual void Parked() = 0;
};

// Anybody who walks in a hotel: guests, staff, pets, ghosts. Its creator calls Init, SetScale and SetPoint.
class Character : public PathMover {
public:
    CharacterType CType = CharacterType::EMPLOYEE;
    float InitialSpeed = 0, NormalSpeed = 0, TempSpeed = 0;
    MapPointQueueType InQueueTypeNow{};
    bool IsOnEscalator = false, IsInSpacePipeline = false, IsInSeaPipline = false;  // of its latest hop
    Ref<DrivenCar> CarDriveNow;

    void ReSetGameInfo(bool resetLocalPosition) override;
    void Turn(bool needTurnRight) override;
    virtual void Recycle() {}

    void InitSpeed(float speed);  // of all kinds
    void SetAndUseSpeed(SpeedType type, float speed);
    void UseSpeed(SpeedType type, float newTempSpeed = -1);  // a temporary speed that is given isn't kept

    float MoveTimeScale() const override { return CurrentSpeed / 85; }
    virtual std::string GetWorkAniName() { return "work"; }
    virtual std::string GetCatcherAniName() { return "catcher"; }
    virtual std::string GetHappyAniName() { return CAnimationName.starts_with("sit") ? "sit_happy" : "happy"; }
    virtual std::string GetAngryAniName() { return "angry"; }
    virtual bool EnableChangeAnimation() { return true; }
    virtual void ShowDoubt(Action callback = nullptr) { callback(); }
    virtual void ShowOrHideHandGoods() {}

    bool SetIsOnEscalator(int currentPointId, int nextPointId);
    bool SetIsInSpacePipeline(int currentPointId, int nextPointId);
    bool SetIsInSeaPipeline(int currentPointId, int nextPointId);
    bool IsOnEscalatorExitPoint() const;

protected:
    // How many times its normal speed it has where it is carried.
    struct CarriedSpeed {
        float Escalator = 1, SeaPipeline = 1;
    };
    // For BeforeHop: the three flags, the speed and the tray of the hop to that point.
    void EnterSegment(int nextPointId, CarriedSpeed factors);

    void OnSetPoint() override;
};
