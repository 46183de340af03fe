// The passes in the tables of the game: the registry of events, the shop, the energy and the cheat panel.
#include "events/passes/TaskPass.h"
#include "events/passes/home/HomePass.h"
#include "meta/home/HomeRows.h"
#include "player/wallet/HotelItemModel.h"

namespace Passes {

// The passes that can be played.
static const Activity::LiveEvent<Model<HomePass, "BPValentine2022">> NAMELESS;
static const Activity::LiveEvent<Model<HomePass, "BPMarch2022">> NAMELESS;
static const Activity::LiveEvent<Model<HomePass, "BPEaster2022">> NAMELESS;
static const Activity::LiveEvent<Model<HomePass, "BPMayParty2022">> NAMELESS;
// From here on the passes are built on TaskPass instead of HomePass. The name is a template
// argument, so each pass is a type of its own.
static const Activity::LiveEvent<Model<TaskPass, "BPFarm2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPCamp2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPForest2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPParis2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPCircus2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPHalloween2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPAnimal2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPChristmas2022">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPFashionprom2023">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPSuperBowl2023">> NAMELESS;
static const Activity::LiveEvent<Model<TaskPass, "BPSpringStage2023">> NAMELESS;

namespace {

// The name as a template argument makes a separate plain function for each pass, whose address
// fits into a row. Null means that this pass has no icon to put on the button at the moment.
template <PassName Name>
SpritePtr TokenOnPlayButton() {
    HomePass& pass = Model<HomePass, Name>::Instance();
    return pass.CanShowLevelStartTip() ? HotelItemModel::GetItemSprite(pass.CurrencyId()) : nullptr;
}

const Registered<PlayButtonIcon> NAMELESS{{10, &TokenOnPlayButton<"BPValentine2022">}};
const Registered<PlayButtonIcon> NAMELESS{{30, &TokenOnPlayButton<"BPMarch2022">}};
const Registered<PlayButtonIcon> NAMELESS{{40, &TokenOnPlayButton<"BPEaster2022">}};
const Registered<PlayButtonIcon> NAMELESS{{50, &TokenOnPlayButton<"BPMayParty2022">}};

// Links one descriptor, by its place in PassDescriptor::All(), to the tables of the game. The
// functions are static and made per Index, so the rows can hold plain pointers and still know
// their pass.
template <size_t Index>
struct RowsOfPass {
    static const PassDescriptor& Descriptor() { return PassDescriptor::All()[Index]; }

    // The reason handed in isn't used; the pass deals with the purchase itself.
    static void Grant(const HotelShopConfig& product, ItemChangeReason) {
        PassEvent::Find(Descriptor())->OnPurchase(product);
    }

    static bool IsActive() {
        Ref<PassEvent> pass = PassEvent::Find(Descriptor());
        // A descriptor may have no event behind it, which counts as inactive. Cheats likewise
        // gives an empty list then.
        return pass && pass->IsActivityActive();
    }

    static std::vector<DebugCfg> Cheats() {
        Ref<PassEvent> pass = PassEvent::Find(Descriptor());
        return pass ? pass->GetDebugCfg() : std::vector<DebugCfg>();
    }

    static void Register() {
        const PassDescriptor& pass = Descriptor();
        Registered<ProductGrant>({pass.Product, &Grant});
        Registered<EnergyBonusSource>({pass.EnergySlot, &IsActive});
        Registered<CheatTab>({pass.Cheats.Place, pass.Cheats.TitleStr, pass.Cheats.English, &Cheats});
    }
};

// Unfolds into one Register call per index, from left to right: indices 0, 1, 2 register the first
// three descriptors in that order.
template <size_t... Index>
bool RegisterPasses(std::index_sequence<Index...>) {
    (RowsOfPass<Index>::Register(), ...);
    // The value only lets the call initialize a variable.
    return true;
}

}  // namespace

// Runs while static objects are being initialized, before any event is looked up here: registering
// reads the descriptors alone, and PassEvent::Find waits until a row is used.
// PassDescriptor::All() therefore has to work that early.
static const bool NAMELESS = RegisterPasses(std::make_index_sequence<PassDescriptor::Count>());

}  // namespace Passes
