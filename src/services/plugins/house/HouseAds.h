#pragma once
#include <set>
#include <string>

#include "app/core/Manager.h"
#include "services/plugins/ads/Mediation.h"

namespace Tivlet {

// The mediation of a game that has no advert network: short films for its own hotels. As on a phone, the game is put
// aside while one is shown, and stands still.
class HouseAds : public Manager<HouseAds>, public Mediation {
public:
    static constexpr const char* TypeName = "Tivlet.HouseAds";

    void Initialize(const std::string& key) override;
    void Load(const Advert& advert) override { StartRoutine(Fetch(advert)); }
    bool IsReady(const Advert& advert) override { return !_isShowing && _loaded.contains(advert.Type); }
    void Show(const Advert& advert) override;
    bool IsShowing() const { return _isShowing; }

    // What a network would decide.
    bool Fills = true;     // false: loads fail
    bool Displays = true;  // false: showing fails
    double Revenue = 0;    // US dollars for each

private:
    Routine Start();
    Routine Fetch(Advert advert);
    Routine Play(Advert advert);

    std::set<AD_Type> _loaded;
    bool _hasStarted = false, _isShowing = false;
    size_t _shown = 0;
};

}  // namespace Tivlet
