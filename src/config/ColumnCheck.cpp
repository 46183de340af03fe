#include "config/ColumnCheck.h"

// Where columns of these names lead to, in whatever table they stand.
static constexpr struct {
    std::string_view Kind, Columns;
} s_links[] = {
    {"product", " ShopItemId IapId ShopId ShopID VIPShopId ShopIdMonthly ShopIdPermanent ShopIdWeekly "},
    {"item",
     " Items ItemID ItemId ItemIds StageItemIds RewardItemList RewardItem RewardId RewardID RewardIds RewardList Bonus "
     "DailyReward ItemIdMonthly ItemIdDailyMonthly ItemIdPermanent ItemIdDailyPermanent CurrencyId DecoCoinId "
     "PriceItemID CustomGuestMaterialId StageFashionId CurrencyTypeId TokenID Item ItemId2 ItemFree ItemGolden "
     "UnlockCostItem RewardItems ItemsFrom ItemsTo OtherRewards Fashion1 Fashion2 Portrait1 Portrait2 Frame "
     "TaskBonus "},
    {"text",
     " Title RoomName RoomDesc ActivityDesc ShareTitle ShareDesc UnlockMsg HotelDescription CommentMain CommentName "
     "ModleName DialogueText DefaultNameKey Hint Tips StageTips RewardDesc FlowerName GiftName LockTip NotPayTip "
     "NotReachTip "},
    {"tip", " TutorialId "},
    {"room", " RoomId DecoRoomId "},
    {"map", " MapId HotelNotIn "},
    {"level", " UnlockLevel LevelID LevelNovice OpenCondition UpgradePopUpLevel Show "},
    {"picture", " RewardImage HeadIcon "},
    {"portrait", " FakePortrait "},
    {"portrait frame", " FakePortraitFrame "},
};

// Lists that are read side by side.
static constexpr std::pair<std::string_view, std::string_view> s_pairs[] = {
    {"Items", "ItemsCount"},
    {"ItemID", "ItemNum"},
    {"ItemId", "ItemCount"},
    {"ItemIds", "ItemNums"},
    {"ItemIds", "ItemCounts"},
    {"StageItemIds", "StageItemNums"},
    {"RewardItemList", "RewardItemCountList"},
    {"RewardIds", "RewardCounts"},
    {"RewardIds", "RewardNums"},
    {"RewardIds", "Weight"},
    {"RewardList", "CountList"},
    {"Bonus", "BonusNum"},
    {"DailyReward", "RewardNum"},
    {"DailyReward", "RewardImage"},
    {"ItemIdMonthly", "ItemCountMonthly"},
    {"ItemIdDailyMonthly", "ItemCountDailyMonthly"},
    {"ItemIdPermanent", "ItemCountPermanent"},
    {"ItemIdDailyPermanent", "ItemCountDailyPermanent"},
    {"OpenType", "OpenTypeParam"},
    {"OpenTypeCustom", "OpenTypeParamCustom"},
    {"UnlockType", "UnlockParam"},
    {"ActionParam", "ParamWeight"},
    {"GroupIds", "MaxTriggerCounts"},
    {"UpgradePopUpLevel", "UpgradePopUpCD"},
    {"Item", "ItemCount"},
    {"Item", "ItemWeight"},
    {"Item", "Count"},
    {"Items", "ItemsRate"},
    {"ItemId2", "ItemCount2"},
    {"RewardItems", "RewardCounts"},
    {"ItemsFrom", "CountsFrom"},
    {"OtherRewards", "OtherRewardCounts"},
    {"TaskBonus", "BonusNum"},
    {"ConditionType", "ConditionParam"},
    {"ScoreAdditions", "ScoreAdditionWeight"},
    {"ScoreRangle", "ScoreWeight"},
    {"AiType", "AiCount"},
};

void CheckColumns(ContentCheck::File file, const ConfigTables& tables) {
    for (const ConfigTable& table : tables) {
        auto column = [&](std::string_view name) { return table.Name + '.' + std::string(name); };
        for (const FieldInfo& field : table.Record().Fields) {
            for (auto& [kind, columns] : s_links) {
                if (columns.find(' ' + std::string(field.Name) + ' ') != columns.npos)
                    file.Lead(kind, column(field.Name));
            }
        }
        for (auto& [first, second] : s_pairs) {
            if (table.Record().Find(first) && table.Record().Find(second)) {
                file.Paired(column(first) + ' ' + column(second));
            }
        }
    }
}
