#pragma once
#include <string>

#include "config/hub/AdPlacements.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

// Stands on a button for an advert, and tells analytics once each time that this comes within the player's reach.
class AdPlacementMonitor : public Component {
public:
    using CustomCheck = Delegate<bool()>;  // a condition of the window's own

    void Check();

protected:
    template <class Monitor>
    static Monitor* AddTo(const Ref<Node>& button, CustomCheck customCheck);  // null when it can't be
    virtual bool IsOffered() { return true; }
    virtual void Report() = 0;

private:
    void OnCreate() override;
    void OnDestroy() override;

    CustomCheck _customCheck;
    bool _isExposed = false;
};

class AdRewardedVideoPlacementMonitor : public AdPlacementMonitor {
public:
    static void Bind(const Ref<Node>& button, eAdReward placement, CustomCheck customCheck = nullptr);

private:
    bool IsOffered() override;
    void Report() override;

    eAdReward _placement{};
};

class AdOfferWallPlacementMonitor : public AdPlacementMonitor {
public:
    static void Bind(const Ref<Node>& button, std::string placement, CustomCheck customCheck = nullptr);

private:
    void Report() override;

    std::string _placement;
};
