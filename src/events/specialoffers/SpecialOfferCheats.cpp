/*
 * Gives testers a tab of cheats to inspect, start, end, freeze and clear special offers. They work
 * on the live model through the same chain and type calls as the game, so saved records and
 * entrances change with them. Ids and switches come from the numbers typed in, and
 * DEBUG_StartPackChain answers a bad id with CheatRefused, while the others do nothing.
 */
#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "player/HotelUtils.h"
#include "ui/cheats/Cheat.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace SpecialOffer {
namespace {

std::string TimeText(int64_t milliseconds) { return HotelUtils::GetFormatTimeString(milliseconds / 1000); }

std::string DescribeBundle(const SpecialOfferBundleChainItem& chain) {
    const SharedBundle& offer = chain.CurrentBundle();
    // A chain may have no bundle yet, and its description then ends without this part.
    if (!offer) return "";
    std::string text = Format(" 礼包ID {0} 激活 {1} 礼包ID = {0} 礼包ShopItemID {2}", offer->Bundle->Id,
                              offer->IsAlive(), offer->Bundle->ShopItemId);
    if (offer->IsAlive()) return text + " 礼包剩余时间 = " + TimeText(offer->RemainingTime());
    return text + " 礼包已超时 " + (chain.IsCooling() ? "冷却中" : "冷却结束");
}

std::string DescribeChain(const SpecialOfferBundleChainItem& chain) {
    int64_t left = chain.RemainingTime();
    // The index is stored from 0 and shown from 1: index 0 of 3 bundles reads 1/3.
    return Format(" 礼包链ID {0} 是否购买 {1} 礼包类型 {2} 礼包下标 = {3}/{4}", chain.Rule->Id, chain.Data->IsBuy.Get(),
                  ToText(SpecialOfferType(chain.Rule->OfferType)), chain.Data->Index + 1, chain.Rule->Bundle.size()) +
           (left == NoLimit ? " 礼包链长期存在" : " 礼包链关闭时间 = " + TimeText(left)) + DescribeBundle(chain) +
           " 失败原因 = " + (chain.Data->FailedReason != 0 ? "金币" : "其他");
}

void DEBUG_Print(const CheatInput&) {
    // Kept apart because one pass over the chains fills both lists, while the summary of what is
    // on sale goes before the details.
    std::string report, onSale, chains;
    for (auto& type : Model::Instance().TypeItems()) {
        report += Format("当前礼包类型：{0}:{1}  冻结状态：{2} 冻结时间：{3}\n", ToText(type.Type()),
                         type.BundleChainItems().size(), type.IsFrozen(), type.RemindFrozenTime());
    }
    for (const SharedChain& chain : Model::Instance().GetLiveChains()) {
        if (chain->IsBundleAlive())
            onSale += Format("链Id:{0}-礼包Id:{1},", chain->Rule->Id, chain->CurrentBundle()->Bundle->Id);
        chains += "\n" + DescribeChain(*chain);
    }
    report += Format("配置ID  {0}", onSale) + chains;
    Ferrunkit::DebugUtil::Log("{0}", report);
    CheatReport(report);
}

void DEBUG_StartPackChain(const CheatInput& input) {
    int id = input.Number();
    auto rule = Model::Instance().Chains().First(&BundleChain::Id, id);
    // A null type covers both an unknown chain id and a rule whose type has no item.
    auto* type = rule ? Model::Instance().FindTypeItem(SpecialOfferType(rule->OfferType)) : nullptr;
    if (!type) throw CheatRefused(Format("不存在配置：{0}", id));
    if (type->FindChain(id)) throw CheatRefused(Format("已经存在该礼包链：{0}", id));
    // A frozen type, or one at its maximum count, still turns the chain down; that shows in the
    // log, not as a refusal.
    type->CreateBundleChain(rule);
    CommonEvent::DispatchEvent(EventEnum::OnControlCenterUpdate);
}

void DEBUG_DeletePackChain(const CheatInput& input) {
    int id = input.Number();
    for (const SharedChain& chain : Model::Instance().GetLiveChains()) {
        // Ending a chain at its first bundle, unsold, freezes the type as if the player had let it
        // pass. At index 2, or after a purchase, the type stays open.
        if (chain->Rule->Id == id) chain->OnDestroy(!chain->Data->IsBuy && chain->Data->Index == 0);
    }
}

void DEBUG_DeletePack(const CheatInput& input) {
    int id = input.Number();
    for (const SharedChain& chain : Model::Instance().GetLiveChains()) {
        // Ends the bundle without a sale, so IsBuy stays false and no cooldown follows. The chain
        // survives unless this was its last bundle.
        if (chain->IsBundleAlive() && chain->CurrentBundle()->Bundle->Id == id)
            return chain->CurrentBundle()->OnDestroy(false);
    }
}

void DEBUG_SetTypeForzenState(const CheatInput& input) {
    bool isFrozen = input.Number(2) > 0;
    auto* type = Model::Instance().FindTypeItem(SpecialOfferType(input.Number(1)));
    if (!type) return;
    if (isFrozen) return type->Freeze(Ferrunkit::Utils::GetTimeStamp());
    // StartFrozenTime may keep its old value: it isn't read while the type is unfrozen, and Freeze
    // overwrites it.
    type->Data->IsFrozen = false;
}

void DEBUG_Clear(const CheatInput&) {
    // The chains end first, so that their bundles take their entrances down. Only then are the
    // records wiped, which also removes saved chains that aren't live.
    for (const SharedChain& chain : Model::Instance().GetLiveChains()) chain->OnDestroy(false);
    for (auto& type : Model::Instance().TypeItems()) {
        type.Data->IsFrozen = false;
        type.Data->Chains.Clear();
        type.Data->ChainLogs.Clear();
    }
}

void DEBUG_ShowPack(const CheatInput& input) {
    auto bundle = Model::Instance().Bundles().First(&BundleRow::Id, input.Number());
    if (!bundle) return;
    // Made without a chain, the bundle has the type None, no time limit and no entrance, so
    // showing it leaves the saved offers as they are.
    UIManager::Instance().OpenWindow(UINameConst::SpecialOfferUI, UIWindowType::PopupTip,
                                     {std::make_shared<SpecialOfferBundleItem>(bundle)});
}

// Numbers in the texts are the positions of the inputs. CheatPanel::Closes goes with the one entry
// that opens a window.
std::vector<DebugCfg> GetDebugCfg() {
    return {
        {"礼包状态", "Tell what is on offer", &DEBUG_Print},
        {"开启礼包链", "Start a chain (1: id)", &DEBUG_StartPackChain},
        {"删除礼包链", "End a chain (1: id)", &DEBUG_DeletePackChain},
        {"删除礼包", "End a bundle (1: id)", &DEBUG_DeletePack},
        {"设置类型冻结状态", "Freeze a type (1: type, 2: 1 or 0)", &DEBUG_SetTypeForzenState},
        {"清空礼包", "Forget all offers", &DEBUG_Clear},
        {"展示礼包", "Show a bundle (1: id)", &DEBUG_ShowPack, CheatPanel::Closes},
    };
}

// Nothing uses this object by name: constructing it at program start registers the tab, so it must
// stay although it looks unused.
const Registered<CheatTab> NAMELESS{{47, "特殊礼包", "Special offers", &GetDebugCfg}};

}  // namespace
}  // namespace SpecialOffer
