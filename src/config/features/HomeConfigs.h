#pragma once
#include "config/features/FeatureConfigManager.h"

// What there is to do and to see at home besides the rooms.
namespace Tamberlo::Config {

// Dialogues that tell the story.
namespace Dialogue {

// A line of a chapter.
struct Dialogue {
    int ChapterId = 0;
    int DialogueId = 0;
    int TriggerType = 0;         // a DialogueTriggerType
    std::string TriggerTypeNum;  // of which level, map or room
    int EffectType = 0;          // 0 none, 1 blacks out afterwards, 2 begins white, 3 opens the scene
    List<std::string> Background;
    std::string BackgroundOssa;  // a figure
    std::string BackgroundOssaAnima;
    std::string ModleLeft;
    std::string LeftAnima;
    std::string ModleRight;
    std::string RightAnima;
    int SpeakerPosition = 0;
    std::string ModleName;
    std::string DialogueText;
    std::string Audio;
    std::string Bgm;  // none: the music goes on
    FIELDS(Dialogue, ChapterId, DialogueId, TriggerType, TriggerTypeNum, EffectType, Background, BackgroundOssa,
           BackgroundOssaAnima, ModleLeft, LeftAnima, ModleRight, RightAnima, SpeakerPosition, ModleName, DialogueText,
           Audio, Bgm)
};

struct DialogueConfigManager : FeatureTables<DialogueConfigManager> {
    static constexpr const char* Path = "Configs/Module/dialogue";
    Rows<Dialogue> DialogueList;
    ConfigTables Tables() override { return {DialogueList}; }
};

}  // namespace Dialogue

// The showroom.
namespace Exhibition {

struct Base {
    int Id = 0;
    int RoomId = 0;
    int DecoCoinId = 0;  // the item that pays for furniture there
    FIELDS(Base, Id, RoomId, DecoCoinId)
};

// What is shared of a room.
struct PostCard {
    int Id = 0;
    List<int> RoomId;
    std::string ShareTitle;
    std::string ShareDesc;
    List<int> ShareReward;  // an item and its count
    FIELDS(PostCard, Id, RoomId, ShareTitle, ShareDesc, ShareReward)
};

struct ExhibitionConfigManager : FeatureTables<ExhibitionConfigManager> {
    static constexpr const char* Path = "Configs/Module/exhibition";
    Rows<Base> BaseList;
    Rows<PostCard> PostCardList;
    ConfigTables Tables() override { return {BaseList, PostCardList}; }
};

}  // namespace Exhibition

// Post cards of rooms that are open for a while.
namespace PostCard {

struct PostCard {
    int Id = 0;
    List<int> RoomId;
    std::string ActivityType;  // the event during which its rooms are open
    std::string RoomName;
    std::string ActivityTime;
    std::string ActivityDesc;
    List<int> ShowBotton;  // where each room's list is: 1 left, 2 below
    std::string TabImage;
    std::string RoomImage;
    std::string RoomParticles;
    std::string TitleImage;
    std::string ShareTitle;
    std::string ShareDesc;
    std::string ShareImage;
    std::string UnlockMsg;
    List<int> ShareReward;  // an item and its count
    FIELDS(PostCard, Id, RoomId, ActivityType, RoomName, ActivityTime, ActivityDesc, ShowBotton, TabImage, RoomImage,
           RoomParticles, TitleImage, ShareTitle, ShareDesc, ShareImage, UnlockMsg, ShareReward)
};

struct PostCardConfigManager : FeatureTables<PostCardConfigManager> {
    static constexpr const char* Path = "Configs/Module/postcard";
    Rows<PostCard> PostCardList;
    ConfigTables Tables() override { return {PostCardList}; }
};

}  // namespace PostCard

// The aquarium.
namespace Fish {

struct Base {
    int UnlockTimeOffset = 0;  // s after the installation
    int UnlockLevel = 0;
    FIELDS(Base, UnlockTimeOffset, UnlockLevel)
};

struct FishPool {
    int Id = 0;
    std::string Name;
    int Capacity = 0;
    int Unlocklevel = 0;
    std::string FishPoolBgm;
    std::string CardLevelBgm;
    std::string ChoiceIcon;
    std::string StoreIcon;
    std::string XpIcon;
    FIELDS(FishPool, Id, Name, Capacity, Unlocklevel, FishPoolBgm, CardLevelBgm, ChoiceIcon, StoreIcon, XpIcon)
};

// For so many kinds of fish.
struct FishPoolReward {
    int Id = 0;
    int CollectCount = 0;
    bool IsSpecial = false;
    List<int> RewardList;
    List<int> CountList;
    FIELDS(FishPoolReward, Id, CollectCount, IsSpecial, RewardList, CountList)
};

// A fish, or something for the pool.
struct Item {
    int Id = 0;        // the item of the wallet
    int RawId = 0;     // among the fish, or among the decorations
    int ItemType = 0;  // 0 fish, 1 decoration
    std::string DefaultNameKey;
    std::string ResName;
    std::string Describekey;
    int CostCapacity = 0;
    int QualityLevel = 0;
    int LimitCount = 0;  // 0: any
    int Pool = 0;
    float Scale = 0;  // 0: as drawn
    List<float> InitialPos;
    int IfReward = 0;  // not 0: the album leaves it out until it is owned
    FIELDS(Item, Id, RawId, ItemType, DefaultNameKey, ResName, Describekey, CostCapacity, QualityLevel, LimitCount,
           Pool, Scale, InitialPos, IfReward)
};

// What fish do by themselves.
struct FishAction {
    int Id = 0;
    int Actiontype = 0;  // 1 move, 2 rest
    int ActionWeight = 0;
    List<int> ActionParam;
    List<int> ParamWeight;
    int MaxFishCount = 0;
    FIELDS(FishAction, Id, Actiontype, ActionWeight, ActionParam, ParamWeight, MaxFishCount)
};

struct FishConfigManager : FeatureTables<FishConfigManager> {
    static constexpr const char* Path = "Configs/Module/fish";
    Rows<Base> BaseList;
    Rows<FishPool> FishPoolList;
    Rows<FishPoolReward> FishPoolRewardList;
    Rows<Item> ItemList;
    Rows<FishAction> FishActionList;
    ConfigTables Tables() override { return {BaseList, FishPoolList, FishPoolRewardList, ItemList, FishActionList}; }
};

}  // namespace Fish

// The game with the dog.
namespace SaveDog {

struct Map {
    int Id = 0;
    std::string Name;
    std::string Icon;
    std::string Tips;
    FIELDS(Map, Id, Name, Icon, Tips)
};

struct Level {
    int Id = 0;
    std::string Name;
    int Map = 0;
    int Pre = 0;  // the one before; -1: none
    List<int> UnlockType;
    List<int> UnlockParam;
    List<int> ItemIds;
    List<int> ItemNums;
    List<int> StageItemIds;  // what the map gives on top here
    List<int> StageItemNums;
    FIELDS(Level, Id, Name, Map, Pre, UnlockType, UnlockParam, ItemIds, ItemNums, StageItemIds, StageItemNums)
};

struct SaveDogConfigManager : FeatureTables<SaveDogConfigManager> {
    static constexpr const char* Path = "Configs/Module/savedog";
    Rows<Map> MapList;
    Rows<Level> LevelList;
    ConfigTables Tables() override { return {MapList, LevelList}; }
};

}  // namespace SaveDog

}  // namespace Tamberlo::Config
