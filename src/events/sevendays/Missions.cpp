/*
 * Turns rows of the mission table into prototypes for the shared mission system and leads the
 * player to where a mission gets done. MissionFactory copies goal and monitor into the prototype
 * and hangs the carnival's own fields on it as an addition; AdditionOf reads them back.
 * RuntimeMissionGroup is the single group that ties missions to this factory. JumpTo maps a row's
 * JumpFlag to a screen.
 */
#include "events/sevendays/Missions.h"

#include <algorithm>
#include <cctype>

#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "meta/home/UIMainGroupController.h"
#include "net/account/AccountManager.h"
#include "services/ads/ladder/WatchVideoUIController.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/store/window/UIStore.h"

namespace SevenDaysCarnival {

using GeneralGameMission::MissionPrototype;

// Callers must reckon with null: UnlockMoment, for one, then takes an offset of 0.
const SevenDaysCarnivalMissionAddition* AdditionOf(const GeneralGameMission::RuntimeMission& mission) {
    return mission.Prototype() ? mission.Prototype()->GetAddtion<SevenDaysCarnivalMissionAddition>() : nullptr;
}

std::optional<MissionPrototype> MissionFactory::CreateMissionPrototype(int cfgId) const {
    auto found = SevenDaysCarnivalModel::Tables().GameMissionList.First(&Table::GameMission::Id, cfgId);
    if (!found) {
        Ferrunkit::DebugUtil::LogError("SevenDaysCarnival Hasn't Mission PrototypeId {0}", cfgId);
        return std::nullopt;
    }
    const Table::GameMission& row = *found;
    auto addition = std::make_shared<SevenDaysCarnivalMissionAddition>();
    addition->Score = row.Score;
    addition->UnlockTimeOffset = row.UnlockTime;
    addition->DescKey = row.Desc;
    addition->JumpFlag = row.JumpFlag;
    return MissionPrototype{
        .Guid = Format("7DCMission_{0}", cfgId),
        .MonitorName = row.MonitorType,
        .MonitorTarget = row.MonitorTarget,
        .MonitorCondition = row.MonitorCondition,
        .ProgressMax = row.MaxProgress,
        .Additions = {addition, std::make_shared<GeneralGameMission::MissionStandardBIAddition>(BiUtils::Tag)}};
}

GeneralGameMission::MissionGroupPtr RuntimeMissionGroup::Instance() {
    // Made on the first call and shared from then on, so every activation gets the same group and
    // factory.
    static const auto group = std::make_shared<const RuntimeMissionGroup>();
    return group;
}

std::string RuntimeMissionGroup::GroupTag() const { return ConstDefine::MissionGroupTag; }

// --- Where missions lead --------------------------------------------------------------------------------------------

static Ref<UIMainGroupController> HomeScreen() {
    Ref<UIMainGroupController> home = UIMainGroupController::Instance();
    // Shows home when it isn't there yet, since the jumps below press its buttons.
    return home ? home : UIMainGroupController::Show();
}

static void OpenAdvertLadder() {
    WatchVideoUIController::Open();
    BiUtils::SendAdTaskShow();
}

static void OfferBinding() {
    if (!Ferrunkit::Account::AccountManager::Instance().HasBindFacebook()) HotelFBLoginFirstController::Open("lobby");
}

// Flags must be written in lower case here, because JumpTo lowers what it is given: "Store" finds
// "store".
static constexpr struct {
    std::string_view Flag;
    void (*Go)();
} Jumps[] = {
    {"level", [] { HomeScreen()->ClickOnGotoGame(); }},
    {"upgrade", [] { HomeScreen()->ClickOnUpgrade(); }},
    {"fashion", [] { HomeScreen()->ClickOnFashion(); }},
    {"store", [] { Store::UIStore::Open(true); }},
    {"ad", OpenAdvertLadder},
    {"fb", OfferBinding},
};

void JumpTo(std::string jumpFlag) {
    // The cast matters: tolower is undefined for negative values other than EOF, and a plain char
    // may hold them.
    for (char& letter : jumpFlag) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    for (const auto& jump : Jumps) {
        if (jump.Flag == jumpFlag) jump.Go();
    }
}

}  // namespace SevenDaysCarnival
