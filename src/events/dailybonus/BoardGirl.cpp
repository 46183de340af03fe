/*
 * Chooses the outfit that the figure beside the calendar wears, and the words of its tip. Refresh
 * takes the first fitting board, looks there for the first unclaimed reward with an outfit,
 * switches the stage and sets the texts. The figure itself comes later, through a task that calls
 * Stand. When Refresh returns false the other stage is up and the tip is left alone, so it is for
 * the caller to use ShowNormalTip or HideTip.
 */
#include "events/dailybonus/BoardGirl.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/ui/Graphic.h"
#include "events/dailybonus/DailyBonusModel.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/figures/OssaController.h"
#include "ui/figures/RandomPoses.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

namespace DailyBonus {

namespace {

// A null Outfit means that nothing is coming; Day is then without meaning.
struct ComingOutfit {
    Row<HotelFashionModel::FashionConfig> Outfit;
    int Day = 0;
};

ComingOutfit NextOutfitOf(const ISignBonusSubModule& board) {
    for (const SignRewardItem& reward : board.AllRewardItems()) {
        // The order of the board's list decides, not the lowest day. Rewards that hold no fashion
        // item are passed over.
        if (board.RewardIsGot(reward.Id)) continue;
        for (ItemData content : reward.Contents) {
            auto item = HotelItemModel::GetItemConfigByID(content.Id);
            auto outfit = item ? HotelFashionModel::Instance().GetConfig(item->SubId) : nullptr;
            if (outfit) return {outfit, reward.SignableTally};
        }
    }
    return {};
}

}  // namespace

// The model owns the board, so the pointer must not be kept: it dangles once the model rebuilds or
// tidies its modules.
const ISignBonusSubModule* BoardGirl::FindBoard() {
    for (const auto& board : DailyBonusModel::Instance().SubModules()) {
        if (board->RevealType() == SignBonusSubModuleRevealType::BoardGirl && !board->IsAllComplete()) return &*board;
    }
    return nullptr;
}

bool BoardGirl::Refresh() {
    const ISignBonusSubModule* board = FindBoard();
    if (board) DebugUtil::Log("Day30>> 找到看板娘签到子模块");
    ComingOutfit coming = board ? NextOutfitOf(*board) : ComingOutfit();
    auto outfit = coming.Outfit;
    ShowStage(bool(outfit));
    if (!outfit) return false;

    // An outfit can come only from a board, so board isn't null here. For day 7 with 5 sign-ins, 2
    // remain; a negative tally counts as 0.
    TellOfOutfit(coming.Day, coming.Day - std::max(board->CurSignTally(), 0));
    // The texts above change daily, but the figure is loaded again only when the outfit is another
    // one.
    if (std::exchange(_outfit, outfit->Id) == outfit->Id) return true;
    DebugUtil::Log("Day30>> 找到未来可领取的时装了 {0} {1}", outfit->Name, outfit->Ossa);
    Host().Find("RoleRoot/CharacterRoot")->DestroyChildren();
    auto stand = [this, outfit](Ref<OssaController> figure) { Stand(figure, outfit->AnimationName); };
    // The earlier request is withdrawn before the new one, as its figure would be for the old
    // outfit.
    FashionOssaManager::Instance().RemoveTask(_figureTask);
    _figureTask = FashionOssaManager::Instance().CreateTask(outfit->Ossa, {this, stand});
    return true;
}

void BoardGirl::ShowStage(bool hasOutfit) {
    for (auto part : {"RoleRoot/CharacterRoot", "BGUI1"}) Host().Find(part)->SetActive(hasOutfit);
    for (auto part : {"RoleRoot/Player", "BGUI2"}) Host().Find(part)->SetActive(!hasOutfit);
}

void BoardGirl::TellOfOutfit(int day, int remaining) {
    bool isDue = remaining < 1;
    Label& title = *Host().Get<Label>("BGUI1/TitleBG/Text");
    title.SetText(isDue ? Localized("UI_monthly_card_claim") : Localized("UI_dailybonus_day_pic", day));
    Host().Find("BGUI1/BGUIEffect")->SetActive(isDue);
    Say(isDue ? Localized("UI_dailybonus_skin1") : Localized("UI_dailybonus_skin", remaining));
}

void BoardGirl::Stand(Ref<OssaController> figure, const List<std::string>& animations) {
    if (!figure) return;
    CommonUtils::AddChild(*Host().Find("RoleRoot/CharacterRoot"), *figure->RootTransform());
    KeepPosing(*figure, animations);
}

// At the end of the track, the next box is the first of the next one.
void BoardGirl::ShowNormalTip() {
    int next = DailyBonusModel::NextGift();
    int days = next > 0 ? next - DailyBonusModel::GiftProgress() : DailyBonusModel::StepOfBoxAfter(0);
    // Zero comes out when the table has no box at all, and then there is nothing to tell.
    if (days < 1) return HideTip();
    Say(Localized("UI_dailybonus_skin2", days));
}

void BoardGirl::Say(const std::string& text) {
    Host().Get<Label>("Tip/BG/Text")->SetText(text);
    Host().Find("Tip")->SetActive(true);
}

void BoardGirl::HideTip() { Host().Find("Tip")->SetActive(false); }

}  // namespace DailyBonus
