// The three chains, as the game meets them: their models, products and cheats.
#include "events/giftchains/GiftEvent.h"
#include "services/store/StoreModel.h"
#include "ui/cheats/Cheat.h"

namespace Activity {
namespace {

// T is the model itself, so Instance() reaches the one object of that chain and not of this base.
// The chain is a template argument by reference, which gives the shared base its data without a
// constructor in the models.
template <class T, const GiftChain& chain>
struct ChainModel : ModelBase<T, GiftEvent> {
    ChainModel() : ModelBase<T, GiftEvent>(chain) {}

    // Static, so that it can be registered as a plain function; the reason for the change isn't
    // used.
    static void GrantProduct(const HotelShopConfig& product, ItemChangeReason) { T::Instance().OnPurchase(product); }
    static void Reset(const CheatInput&) { T::Instance().Debug_ClearAll(); }
    static std::vector<DebugCfg> GetDebugCfg() { return {{"重置礼包状态", "Reset", &Reset, CheatPanel::Closes}}; }
};

struct StageGiftModel : ChainModel<StageGiftModel, StageGiftChain> {
    static constexpr const char* TypeName = "StageGift.Model";
};

struct CorsairGiftModel : ChainModel<CorsairGiftModel, CorsairGiftChain> {
    static constexpr const char* TypeName = "EventCorsairGift.Model";
};

struct IndependenceDayModel : ChainModel<IndependenceDayModel, IndependenceDayChain> {
    static constexpr const char* TypeName = "EventIndependenceDay.Model";

    // Hides the list of ChainModel, so Reset has to be named again here or this chain would lose
    // it.
    static std::vector<DebugCfg> GetDebugCfg() {
        return {
            {"重置每日弹出", "Pop up again today", [](auto&) { Instance().Debug_ForgetPopup(); }, CheatPanel::Closes},
            {"重置活动数据", "Reset", &Reset, CheatPanel::Closes}};
    }
};

using Product = StoreModel::eProductType;

// A chain takes three constants: its live event, the grant for its product and its cheat tab. The
// product type and the model must belong together, or a purchase would be credited to another
// chain.
const LiveEvent<StageGiftModel> NAMELESS;
const Registered<ProductGrant> NAMELESS{{Product::StageGift, &StageGiftModel::GrantProduct}};
const Registered<CheatTab> NAMELESS{{27, "买2赠1礼包", "Stage gift", &StageGiftModel::GetDebugCfg}};

const LiveEvent<CorsairGiftModel> NAMELESS;
const Registered<ProductGrant> NAMELESS{{Product::CorsairGift, &CorsairGiftModel::GrantProduct}};
const Registered<CheatTab> NAMELESS{{23, "海洋礼包", "Corsair gift", &CorsairGiftModel::GetDebugCfg}};

const LiveEvent<IndependenceDayModel> NAMELESS;
const Registered<ProductGrant> NAMELESS{{Product::IndependenceDayGift, &IndependenceDayModel::GrantProduct}};
const Registered<CheatTab> NAMELESS{{63, "独立日活动", "Independence day", &IndependenceDayModel::GetDebugCfg}};

}  // namespace
}  // namespace Activity
