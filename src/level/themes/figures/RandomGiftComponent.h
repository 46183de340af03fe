#pragma once
#include "level/facilities/HotelBaseComponent.h"

class CanvasGroup;
class Image;

// What a gift is made of.
struct GiftOrder {
    int ItemId = 0, PointId = 0;
    float AttractRadius = 0;  // of the magnet
    float LastTime = 0;       // seconds for which it lies there
    std::string Templet;      // that of its marks has "UI" after this
    SpritePtr IconSprite;
    bool IsHasMagnet = false;
};

// A gift that lies on a point of the map for a while. The waiter gets it by stepping on it, or draws it from afar with
// the magnet or while he flies.
class RandomGiftComponent : public HotelBaseComponent {
public:
    static constexpr float FlyingAttractRadius = 50;

    explicit RandomGiftComponent(GiftOrder order);
    static Ref<RandomGiftComponent> Create(GiftOrder order);  // shown, not enabled; none without an item or a time
    static void RecycleAll();                                 // those that fly too

    void Tick(float dt) override;
    eCanWorkReason CanWork(Ref<Employee>) override { return eCanWorkReason::OK; }

    void SetScale(float scale) { Host().SetLocalScale(scale); }
    void SetEnable(bool enable);  // it counts down, and can be had
    void SetVisiable(bool visible);
    void ResetAttractRadius();
    void CheckWaiterPoint();
    void CheckAttract();
    void ToBePickup();
    void RecycleGift();

    // A picture of it, without its ring, to fly through the air above the map. RecycleCopy gives it back.
    Ref<Node> MakeCopy(const char* name) const;
    static void RecycleCopy(Ref<Node> copy);

    const GiftOrder Order;
    float AttractRadius = 0, RemainTime = 0;
    bool IsPickuped = false, IsVisiable = false, IsEnable = false, IsFlashing = false;

private:
    void AddEventListener() override;
    void OnSetCharacterInPoint(const BaseEvent& event);
    Ref<Node> MakeMarks() const;
    void CountDown(float dt);
    float DistanceToWaiter() const;
    void PlayBePickupAim();

    Vec2 _size;  // of what takes taps, while it is shown
};
