/*
 * Translates placements of adverts into names and back, by a linear search through one constant
 * table for each enum. Both enums share the same two templates, one for each direction. A number
 * without a name still yields a text, whereas a name without a number throws.
 */
#include "config/hub/AdPlacements.h"

#include <algorithm>
#include <stdexcept>

namespace {

template <class Placement>
struct NamedPlacement {
    Placement Value;
    std::string_view Name;
};

// BPCommonCurrency has the same number, 27, as BPEaster2022Currency. The search by number stops at
// the earlier entry, so 27 gives "BPEaster2022Currency", while both names lead back to 27.
constexpr NamedPlacement<eAdReward> RewardNames[] = {
#define NAMED(name, number) {eAdReward::name, #name},
    REWARD_PLACEMENTS(NAMED)
#undef NAMED
        {eAdReward::BPCommonCurrency, "BPCommonCurrency"},
};

constexpr NamedPlacement<eAdInterstitial> InterstitialNames[] = {
    {eAdInterstitial::E_Background, "E_Background"}, {eAdInterstitial::E_ReturnChooseScene, "E_ReturnChooseScene"},
    {eAdInterstitial::E_EnterGame, "E_EnterGame"},   {eAdInterstitial::E_DailyTaskReward, "E_DailyTaskReward"},
    {eAdInterstitial::E_PopupClose, "E_PopupClose"},
};

template <class Placement, size_t Count>
std::string PlacementName(const NamedPlacement<Placement> (&all)[Count], Placement value) {
    auto found = std::ranges::find(all, value, &NamedPlacement<Placement>::Value);
    // A number that has no entry comes out as its digits: 24 gives "24".
    return found == std::end(all) ? std::to_string(int(value)) : std::string(found->Name);
}

template <class Placement, size_t Count>
Placement PlacementNamed(const NamedPlacement<Placement> (&all)[Count], std::string_view name) {
    auto found = std::ranges::find(all, name, &NamedPlacement<Placement>::Name);
    if (found == std::end(all)) throw std::invalid_argument("no placement of adverts is called " + std::string(name));
    return found->Value;
}

}  // namespace

std::string AdPlacements::Name(eAdReward placement) { return PlacementName(RewardNames, placement); }
std::string AdPlacements::Name(eAdInterstitial placement) { return PlacementName(InterstitialNames, placement); }
eAdReward AdPlacements::RewardNamed(std::string_view name) { return PlacementNamed(RewardNames, name); }
eAdInterstitial AdPlacements::InterstitialNamed(std::string_view name) {
    return PlacementNamed(InterstitialNames, name);
}
