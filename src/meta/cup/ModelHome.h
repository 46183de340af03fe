#pragma once
#include "meta/rooms/visits/FeatureRoomMode.h"

namespace ChallengeCup {

// A stay in one of the cup's rooms. Places cost tokens; unlike other features it keeps the buttons of home.
class ModelHome : public FeatureRoomMode {
public:
    int RoomId = 0;

    ModelHome();
    void EnterRoomNoEffect(int roomId);  // home has shown it by itself
    void OnRoomCompleteShowOver();

    static void AddCurrency(int count, ItemChangeReason reason);
    static void ClearCurrency();

private:
    ItemData PriceOf(const RoomNode& node) const override;
    void InitInjector(DecorationHooks& hooks) override;
    void OpenWindow() override;
    void OnHomeUIReady() override;
    void OnStayEnded() override;
    void Celebrate();

    Hold _celebration;
};

}  // namespace ChallengeCup
