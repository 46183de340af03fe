#pragma once
#include "level/staff/FloorStaff.h"

// Fetches what machines and stations make, and carries it in two hands to where it is wanted.
class Waiter : public FloorStaff {
public:
    Row<HotelItemData> LeftWorkGoods, RightWorkGoods;  // the left hand takes first, and gives first

    static void ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint);
    static void ReSetInfo(bool resetLocalPosition);

    void Init() override;
    void ReSetGameInfo(bool resetLocalPosition) override;
    void Turn(bool needTurnRight) override;

    int TakeGoodsCout() const { return bool(LeftWorkGoods) + bool(RightWorkGoods); }
    bool IsFullGoods() const override { return TakeGoodsCout() == 2; }
    bool TakeItem(Row<HotelItemData> item) override;
    Row<HotelItemData> GetItem(int itemId) const override;
    bool HaveItemWithType(int itemType) const override;
    bool UseItem(int itemId) override;
    void ThrowItem(HandType hand);
    void OnHandsFull() override;
    void ResetHandImage();

    std::string GetAnimaName(const std::string& name) const;  // its flying form, while the booster lasts
    std::string GetRunAniName() override;
    std::string GetIdleAniName() override;
    std::string GetWorkAniName() override { return GetAnimaName("work"); }
    std::string GetCatcherAniName() override { return GetAnimaName("catcher"); }
    bool EnableChangeAnimation() override;
    void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                         float timeScale = 1) override;
    void ShowDoubt(Action callback = nullptr) override;
    void ShowOrHideHandGoods() override;

private:
    // A picture that goes with a hand, and what it shows.
    struct HandImage {
        Ref<Image> Picture;
        Row<HotelItemData> Item;

        void Hold(const Row<HotelItemData>& item);
        void Face(bool right) const;
        void Show(bool shown) const;
    };

    void AddEventListener() override;
    void OnWalkEnd(const Walk& walk) override;
    void OnThrowGoods(const BaseEvent& event);
    Row<HotelItemData>& GoodsIn(HandType hand) { return hand == HandType::LeftHand ? LeftWorkGoods : RightWorkGoods; }
    void ShowCarrying();
    void PlayThrowAim(const Row<HotelItemData>& item);

    HandImage _mainHand, _minorHand, _syncHand;
};
