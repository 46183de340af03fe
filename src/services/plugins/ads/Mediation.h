#pragma once
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "services/plugins/PluginStructs.h"

namespace Tivlet {

// The service outside of the game that finds adverts and shows them. It reports on the main thread, and never from
// within one of these calls. Where the platform brings none, the game advertises its own hotels: HouseAds.
class Mediation {
public:
    enum class Report { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Rewarded, Hidden, RevenuePaid };
    struct Advert {
        AD_Type Type = AD_Type::Unknown;
        std::string UnitId, Placement;
        double Revenue = 0;  // US dollars
        std::string Network, Format;
    };

    static Mediation& Current();
    static void Use(std::unique_ptr<Mediation> other);  // until the game ends; it takes over the listeners
    virtual ~Mediation() = default;

    Action OnInitialized;
    Delegate<void(Report, const Advert&)> OnReport;

    virtual void Initialize(const std::string& key) = 0;
    virtual void SetUserId(const std::string& /*id*/) {}
    virtual void SetTestDevice(const std::string& /*advertisingId*/) {}
    bool IsMuted = false;

    // What fills the screen: rewarded videos and interstitials.
    virtual void Load(const Advert& advert) = 0;
    virtual bool IsReady(const Advert& advert) = 0;
    virtual void Show(const Advert& advert) = 0;

    // What lies on the game: a banner, with a clear ground at the middle of the lower edge, or a rectangle in the
    // middle of the screen.
    virtual void CreateView(const Advert&) {}
    virtual void SetViewShown(const Advert&, bool /*shown*/) {}
    virtual void MoveView(const Advert&, Vec2 /*to*/) {}
    virtual void SetViewWidth(const Advert&, float /*width*/) {}
};

}  // namespace Tivlet
