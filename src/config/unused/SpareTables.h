#pragma once
#include <array>
#include <cstdint>

#include "engine/data/Fields.h"

// Rows of tables that nothing loads yet. Names of classes and fields are those of the tables, letter by letter.

// What a room's level takes, and what it brings.
struct TableRoom_Level {
    int id = 0, Room_id = 0, Level = 0, Xp = 0;
    std::string Reward;
    int Tip_buff = 0;
    float Patience_buff = 0;
    int Produce_id = 0, Produce_buff = 0, Produce_time = 0;
    FIELDS(TableRoom_Level, id, Room_id, Level, Xp, Reward, Tip_buff, Patience_buff, Produce_id, Produce_buff,
           Produce_time)
};

struct TableChapter {
    int id = 0, Pre_id = 0, Post_id = 0;
    std::string Name;
    int UnlockChapterKey = 0;
    List<int> Rooms;
    int Chapter_Type = 0;
    bool VK_Open = false;
    int World_resId = 0, VK_Cooking_Id = 0, VK_Open_Level = 0, Sound_id = 0;
    FIELDS(TableChapter, id, Pre_id, Post_id, Name, UnlockChapterKey, Rooms, Chapter_Type, VK_Open, World_resId,
           VK_Cooking_Id, VK_Open_Level, Sound_id)
};

struct TableChest {
    int id = 0;
    std::string name, reward1, reward2, reward3, reward4, reward5, reward6, reward7, reward8;
    int weight1 = 0, weight2 = 0, weight3 = 0, weight4 = 0, weight5 = 0, weight6 = 0, weight7 = 0, weight8 = 0;
    int limit_up = 0;
    std::string image, openImage, closeImage;
    FIELDS(TableChest, id, name, reward1, weight1, reward2, weight2, reward3, weight3, reward4, weight4, reward5,
           weight5, reward6, weight6, reward7, weight7, reward8, weight8, limit_up, image, openImage, closeImage)
};

struct TableVk_Pack {
    int id = 0, ShopItemId = 0, MaxBuyCount = 0;
    std::string Discount, CurPrice;
    List<int> RewardItemList, RewardItemCountList;
    std::string Icon;
    FIELDS(TableVk_Pack, id, ShopItemId, MaxBuyCount, Discount, CurPrice, RewardItemList, RewardItemCountList, Icon)
};

struct TableGlobal_Cat {
    int id = 0;
    std::string reward_item, reward_amount, desc;
    FIELDS(TableGlobal_Cat, id, reward_item, reward_amount, desc)
};

struct TableWheel {
    int id = 0, reward_type = 0, Item_ID = 0, Item_num = 0, Weights_f = 0, Weight_p = 0, Weights_free = 0,
        Super_Effice = 0;
    FIELDS(TableWheel, id, reward_type, Item_ID, Item_num, Weights_f, Weight_p, Weights_free, Super_Effice)
};

namespace Tamberlo::Config {

struct RewardsConfig {
    int Id = 0, BoostId = 0;
    std::string Name, Image;
    int Type = 0;
    std::string BigImage, FlyImage, AtlasPath;
    FIELDS(RewardsConfig, Id, BoostId, Name, Image, Type, BigImage, FlyImage, AtlasPath)
};

struct HotelBundleConfig {
    int BundleId = 0;
    std::string Name, Description;
    int ShopItemId = 0;
    std::string Icon, Image;
    List<int> BundleItemList, BundleItemCountList;
    FIELDS(HotelBundleConfig, BundleId, Name, Description, ShopItemId, Icon, Image, BundleItemList, BundleItemCountList)
};

// How the opponents of a trial race are tuned.
struct RaceAIGlobalConfig {
    int ID = 0, TotalCount = 0, CompletionBuff = 0, FirstRacebuff = 0, FirstRankBuff = 0, SubRank = 0, SubRankBuff = 0;
    int ItemBuffRate = 0, ItemBuffValue = 0, StartBuffRate = 0, StartBuffValue = 0;
    int RelifeBuffRate = 0, RelifeBuffValue = 0, ComboBuffRate = 0, ComboBuffValue = 0;
    std::array<int, 4> RaceIntervalBuffRate{}, RaceCompleteBuffValue{};

    void Init() {
        RaceIntervalBuffRate = {ItemBuffRate, StartBuffRate, RelifeBuffRate, ComboBuffRate};
        RaceCompleteBuffValue = {ItemBuffValue, StartBuffValue, RelifeBuffValue, ComboBuffValue};
    }
};

struct RaceAIDataConfig {
    int ID = 0, Interval = 0, CompleteRate = 0, CompleteInterval = 0;
};

namespace EventHalloween2022 {
struct TicketPrice {
    int Id = 0;
    List<int> BuyTime;
    int Item = 0, ItemCount = 0;
    FIELDS(TicketPrice, Id, BuyTime, Item, ItemCount)
};
}  // namespace EventHalloween2022

namespace EventColor {
struct Prop {
    int Id = 0;
    std::string Name, Icon;
    int BuyType = 0, Price = 0;
    std::string Describe;
    FIELDS(Prop, Id, Name, Icon, BuyType, Price, Describe)
};
}  // namespace EventColor

}  // namespace Tamberlo::Config
