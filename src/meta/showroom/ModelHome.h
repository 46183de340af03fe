#pragma once
#include "meta/rooms/visits/FeatureRoomMode.h"

namespace Exhibition {

// A stay in the showroom, where everything is paid in its coins.
class ModelHome : public FeatureRoomMode {
public:
    static constexpr const char* MainMusic = "bg_Exhibition/bg_ExhibitionRoom";

    explicit ModelHome(int roomId);
    static void OnAddCurrency();

private:
    ItemData PriceOf(const RoomNode& node) const override;
    void InitInjector(DecorationHooks& hooks) override;
    void OpenWindow() override;
    void OnHomeUIReady() override;
    void OnStayEnded() override;

    bool _isFirst = false;  // of its place, the style that has been bought last
};

}  // namespace Exhibition
