/*
 * Adds a tab of cheats for the showroom to the cheat panel. Its rows change the same models that
 * the game uses, so their effects show in normal play. A row's number comes in through CheatInput,
 * and each row closes the panel.
 */
#include "config/core/HotelConfigManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/rooms/Room.h"
#include "meta/showroom/Model.h"
#include "meta/showroom/ModelHome.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/cheats/Cheat.h"

namespace Exhibition {

static void ResetNodes(const CheatInput&) { Model::Instance().GetRoom()->Reset(); }

static void ResetGuides(const CheatInput&) {
    for (auto guide : {Model::WorldGuide1, Model::WorldGuide2}) HotelWorldGuideManager::Instance().ClearStep(guide);
}

static void ResetAll(const CheatInput& input) {
    ResetNodes(input);
    ResetGuides(input);
}

static void SetCoins(const CheatInput& input) {
    // The count replaces the old one and isn't added to it; without a number the coins go to 0.
    HotelItemModel::Instance().SetItemNumber(Model::Instance().DecoCoinId, input.CountOr(0));
    // Follows the change, so that it meets the new number of coins.
    ModelHome::OnAddCurrency();
}

static void GetFromChest(const CheatInput& input) {
    int itemId = input.Number();
    // Checked before anything is added, so an unknown id leaves the player's items unchanged.
    if (!HotelConfigManager::Instance().HotelItemConfigs.First(&HotelItemConfig::Id, itemId)) {
        throw CheatRefused("There is no such item.");
    }
    HotelItemModel::Instance().AddItem(itemId, 1);
    // The chest is told the same item and count as were added above, so the two lines have to
    // change together.
    GiftBagOpenController::Open(ChestType::Purple, {itemId}, {1});
}

static std::vector<DebugCfg> GetDebugCfg() {
    using enum CheatPanel;
    return {
        {"Enter the showroom", "", [](auto&) { Model::Instance().EnterExhibition(); }, Closes},
        {"Reset its places", "", &ResetNodes, Closes},
        {"Set its coins (1: count)", "", &SetCoins, Closes},
        {"Reset its guides", "", &ResetGuides, Closes},
        {"Reset all of it", "", &ResetAll, Closes},
        {"Get a piece from a chest (1: item)", "", &GetFromChest, Closes},
    };
}

static const Registered<CheatTab> NAMELESS{{12, "陈列室", "Showroom", &GetDebugCfg}};

}  // namespace Exhibition
