#pragma once
#include "config/features/FeatureConfigManager.h"

// Who works and stays in the hotels, and what is thought of them.
namespace Tamberlo::Config {

// The journal of the hotels.
namespace Reputation {

// A level of a hotel's reputation.
struct Reputation {
    int Id = 0;
    int MapId = 0;
    int Level = 0;
    int ExpToNextLv = 0;
    List<int> RewardIds;
    List<int> RewardNums;
    int VIPNum = 0;
    int VIPNumSum = 0;           // important guests that the hotel brings at this level
    std::string HotelImageIcon;  // pictures of the journal
    std::string HotelImage;
    std::string HotelBackImage;
    std::string HotelUpgradeIcon;
    std::string HotelDescription;
    List<int> CommentIdList;
    FIELDS(Reputation, Id, MapId, Level, ExpToNextLv, RewardIds, RewardNums, VIPNum, VIPNumSum, HotelImageIcon,
           HotelImage, HotelBackImage, HotelUpgradeIcon, HotelDescription, CommentIdList)
};

// The share of important guests rises with their number, in two steps with a rest between.
struct ReputationMapParam {
    int MapId = 0;
    int MinVipNum = 0;
    int ExpectVip = 0;
    int Stage2Vip = 0;
    int PerfectVip = 0;
    int BasePercent = 0;
    int ExpectPercent = 0;
    int PerfectPercent = 0;
    FIELDS(ReputationMapParam, MapId, MinVipNum, ExpectVip, Stage2Vip, PerfectVip, BasePercent, ExpectPercent,
           PerfectPercent)
};

// What a guest writes into the journal.
struct Comment {
    int Id = 0;
    std::string CommentImage;
    std::string CommentMain;
    std::string CommentName;
    FIELDS(Comment, Id, CommentImage, CommentMain, CommentName)
};

struct ReputationConfigManager : FeatureTables<ReputationConfigManager> {
    static constexpr const char* Path = "Configs/Module/reputation";
    Rows<Reputation> ReputationList;
    Rows<ReputationMapParam> ReputationMapParamList;
    Rows<Comment> CommentList;
    ConfigTables Tables() override { return {ReputationList, ReputationMapParamList, CommentList}; }
};

}  // namespace Reputation

// Outfits of the staff.
namespace Fashion {

struct FashionConfig {
    int Id = 0;
    std::string Name;
    std::string Icon;
    std::string Ossa;  // the figure
    int CanEquip = 0;  // whose it is
    std::string Hint;
    std::string JumpTo;
    int Origin = 0;  // where one gets it
    int Price = 0;
    int Discount = 0;  // percent
    List<std::string> AnimationName;
    int TryTime = 0;  // s; 0: can't be tried
    FIELDS(FashionConfig, Id, Name, Icon, Ossa, CanEquip, Hint, JumpTo, Origin, Price, Discount, AnimationName, TryTime)
};

struct FashionConfigManager : FeatureTables<FashionConfigManager> {
    static constexpr const char* Path = "Configs/Module/fashion";
    Rows<FashionConfig> FashionConfigList;
    ConfigTables Tables() override { return {FashionConfigList}; }
};

}  // namespace Fashion

// Guests that players choose.
namespace CustomGuest {

struct Core {
    int UnlockTimeOffset = 0;  // s after the installation
    int UnlockLevel = 0;
    int CustomGuestMaterialId = 0;
    FIELDS(Core, UnlockTimeOffset, UnlockLevel, CustomGuestMaterialId)
};

struct GuestCfg {
    int Id = 0;
    std::string VerticalDrawing;
    std::string HeadIcon;
    bool PortraitForPlayer = false;
    bool IsApplied = false;  // can be had
    int Order = 0;
    List<int> ItemIds;  // come with the guest
    List<int> ItemCounts;
    std::string Avatar;  // the figure
    List<std::string> AvatarAnim;
    std::string PriorityObtainFlag;  // event: the guest is won there
    std::string PriorityObtainParameter;
    int PriceItemID = 0;  // 0: can't be bought
    int PriceCount = 0;
    FIELDS(GuestCfg, Id, VerticalDrawing, HeadIcon, PortraitForPlayer, IsApplied, Order, ItemIds, ItemCounts, Avatar,
           AvatarAnim, PriorityObtainFlag, PriorityObtainParameter, PriceItemID, PriceCount)
};

// Whether such guests may take the place of others. The first row that fits holds; without one they may.
struct GuestAcl {
    int Id = 0;
    bool Addressable = false;
    List<int> MapId;
    List<int> GroupId;
    List<int> GuestId;
    FIELDS(GuestAcl, Id, Addressable, MapId, GroupId, GuestId)
};

struct CustomGuestConfigManager : FeatureTables<CustomGuestConfigManager> {
    static constexpr const char* Path = "Configs/Module/customguest";
    Rows<Core> CoreList;
    Rows<GuestCfg> GuestCfgList;
    Rows<GuestAcl> GuestAclList;
    ConfigTables Tables() override { return {CoreList, GuestCfgList, GuestAclList}; }
};

}  // namespace CustomGuest

// Pets that come with guests.
namespace Pet {

// Fields named Effect are the Status of an effect.
struct PetConfig {
    int Id = 0;
    std::string Name;
    float Scale = 0;
    std::string Model;
    std::string Icon;
    std::string AfterSkillSfx;
    List<float> AfterSkillSfxPlay;
    int Happiness = 0;
    List<int> Attrs;
    List<int> FavourItem;
    float RunSpeed = 0;
    float WalkSpeed = 0;
    List<std::string> IdleRandom;
    List<int> IdleRandomCount;
    List<std::string> StoreRandom;
    List<int> StoreRandomCount;
    std::string EffectStatus1;
    std::string EffectStatus2;
    std::string EffectStatus3;
    std::string EffectStatus4;
    std::string EffectStatusClear1;
    std::string EffectStatusClear2;
    std::string EffectStatusClear3;
    std::string EffectStatusClear4;
    std::string EffectHappyAdopt;
    List<std::string> EffectHappyOwn;
    std::string EffectAdoptLying;
    std::string EffectIdle;
    std::string EffectWalk;
    std::string EffectRun;
    std::string EffectLying;
    std::string EffectHappy;
    std::string EffectSad;
    std::string EffectTouch;
    std::string EffectTouchNormal;
    std::string EffectSkill;
    std::string EffectVisit;
    std::string EffectFinishOrder;
    std::string HugImageDown;  // halves of the pet in a guest's arms
    std::string HugImageUp;
    int PetType = 0;
    std::string PetInIcon;
    std::string PetOutIcon;
    FIELDS(PetConfig, Id, Name, Scale, Model, Icon, AfterSkillSfx, AfterSkillSfxPlay, Happiness, Attrs, FavourItem,
           RunSpeed, WalkSpeed, IdleRandom, IdleRandomCount, StoreRandom, StoreRandomCount, EffectStatus1,
           EffectStatus2, EffectStatus3, EffectStatus4, EffectStatusClear1, EffectStatusClear2, EffectStatusClear3,
           EffectStatusClear4, EffectHappyAdopt, EffectHappyOwn, EffectAdoptLying, EffectIdle, EffectWalk, EffectRun,
           EffectLying, EffectHappy, EffectSad, EffectTouch, EffectTouchNormal, EffectSkill, EffectVisit,
           EffectFinishOrder, HugImageDown, HugImageUp, PetType, PetInIcon, PetOutIcon)
};

// What a pet does, with all that is seen and heard of it.
struct PetEffect {
    int Id = 0;
    std::string Status;
    std::string Anim;
    float AnimTime = 0;  // s; 0: as long as the animation
    int AnimLoop = 0;
    List<std::string> Dummy;  // where on the pet each of Vfx is
    List<std::string> VfxColorPath;
    List<std::string> VfxColor;
    List<std::string> Vfx;  // in UI/TarvikMaps/Map24
    std::string Sfx;
    FIELDS(PetEffect, Id, Status, Anim, AnimTime, AnimLoop, Dummy, VfxColorPath, VfxColor, Vfx, Sfx)
};

struct PetConfigManager : FeatureTables<PetConfigManager> {
    static constexpr const char* Path = "Configs/Module/pet";
    Rows<PetConfig> PetConfigList;
    Rows<PetEffect> PetEffectList;
    ConfigTables Tables() override { return {PetConfigList, PetEffectList}; }
};

}  // namespace Pet

}  // namespace Tamberlo::Config
