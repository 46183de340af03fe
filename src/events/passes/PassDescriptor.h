#pragma once
#include <span>
#include <string>
#include <string_view>

#include "config/events/PassConfigs.h"
#include "config/hub/AdPlacements.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "level/orders/OrderAttrType.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/ItemData.h"
#include "save/records/StoragePasses.h"
#include "services/store/StoreModel.h"

namespace Passes {

using Tamberlo::Config::BP::PassKind;

// How the windows of a pass with tasks behave. The newest passes have these values.
struct WindowTraits {
    // The main window leaves the currency bar alone, shows the points on both tabs, lets rewards fly to the usual
    // counters and is unseen while they show. Neither it nor the engines name the activity type to analytics.
    bool IsPlain = false;
    bool EntranceNamesType = true;  // to analytics, at a tap
    bool HelpClosesAtOnce = true;   // false: at the end of its clip
    bool NoticeHasCountdown = true;
    bool PopsForTasks = true;  // the main window comes by itself when a task is finished
};

// When the board's time stands at the end of play: in every state of a run, or only while the player takes part.
enum class BoardStop { InAnyState, WhileActive };

// How the board of a pass behaves. The newest passes have these values.
struct BoardTraits {
    bool IsPlain = false;  // its help is a tip, and the first three rows share one background
    BoardStop AtBuild = BoardStop::WhileActive;
    BoardStop AtUpdate = BoardStop::InAnyState;
    bool ReportsScore = false;  // at a new level: score and rank after the board has moved; else level and rank before
    ItemChangeReason RewardReason = ItemChangeReason::LeaderoardReward;
};

// What a pass with rooms has of its own.
struct HomeTraits {
    OrderAttrType Mark{};
    eSchedule Widget{};
    eBoosterType Token{};
    int TokenFlightId = 0;  // the resource that flies after an advert
    int DecorationStatus = 0;
    int PostCard = 0;
    eAdReward Advert{};
    int GuideNode = 0;              // that its second guide points at
    int WarningTurn = 0;            // among the four, from 1
    const char* Music = "";         // of its rooms; "": the one of its activity type
    bool IsOlder = false;           // two guides, no red point, counts its adverts itself, always has a time of rewards
    bool HidesInDialogues = false;  // its room's window does
    bool LikesAreHearts = false;    // in levels, while it is played
    bool OpensOnlyWithFiles = true;    // its play tip and its guides wait for them
    bool AdvertsPayAsAds = false;      // the wallet's reason names the placement
    bool IsLinkedFromFashion = false;  // the staff's wardrobe leads into it
};

// All in which one season pass differs from the others, besides its tables and pictures.
struct PassDescriptor {
    const char* Name;  // "BPCamp2022": in paths, saves and analytics, and of its entrance
    const char* ActivityType;
    PassKind Kind;
    StoreModel::eProductType Product;
    HotelWorldGuideStepEnum FirstGuide;                             // the others follow it
    SharedRecord (*Run)(std::string_view storageKey, bool create);  // its record in the save
    struct {
        int IOS, Android;
    } BundlesSince;  // the versions of the game that read its bundles
    struct {
        int Place;
        const char *TitleStr, *English;
    } Cheats;
    HotelEnergyModel::eUpperLimit EnergySlot = HotelEnergyModel::eUpperLimit::BPCommon;
    WindowTraits Windows = {};
    BoardTraits Board = {};
    HomeTraits Home = {};

    bool HasBoard() const { return Kind == PassKind::Rank; }
    bool NamesItsType() const { return Kind != PassKind::Home && !Windows.IsPlain; }  // to analytics
    HotelWorldGuideStepEnum Guide(int number) const;                                  // from 1
    std::string Path(std::string_view window) const;  // "UIMain": "EventBPCamp2022/UIMain"
    std::string EntranceTemplate() const;             // below UI/EventButton
    std::string BundleEntrance() const;               // the id of its special offer's button

    static constexpr size_t Count = 15;
    static std::span<const PassDescriptor, Count> All();     // the oldest first
    static const PassDescriptor& Of(std::string_view name);  // throws when there is none
};

}  // namespace Passes
