/*
 * Keeps the outfits of waiter and receptionist: which are held, until when, and which is worn. A
 * holding's Timestamp tells its state: -1 is for good, 0 is not held, and a positive value is the
 * UTC second at which it ends. Outfits come in through AddFashion or, as a trial, TryFashion, and
 * both then update badges and tell listeners by AnnounceGain. TimeCheck finds those that have run
 * out and Lapse ends them. A lapsed holding stays in the save with Timestamp 0, which is how a
 * used trial is remembered.
 */
#include "player/fashion/HotelFashionModel.h"

#include <algorithm>

#include "app/buses/GameEventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/lists/IListExtensions.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/window/UIManager.h"

using Tamberlo::RedPointCenter;
using OutfitRow = HotelFashionModel::FashionConfig;

// The item table uses the same number as a Duration, so this is compared with items as well as
// with holdings.
static constexpr int64_t s_forGood = -1;  // as the end of a holding

static void GrantOutfit(const ItemChange& change) {
    HotelFashionModel::Instance().AddFashion(change.Item->SubId, change.Item->Duration,
                                             change.Reason.For(change.ItemId));
    // Set to 1 rather than added to, so the same outfit granted twice still counts as one.
    if (change.Item->Duration == s_forGood) HotelItemModel::Instance().SetItemNumber(change.ItemId, 1);
    if (!change.ShowReward) return;
    UIManager::Instance().OpenWindow(UINameConst::UIPurchaseFashion, {change.ItemId, change.OnShown});
}

static bool HasOutfitForGood(int id) {
    const auto& wardrobe = HotelFashionModel::Instance();
    // IsOwned accepts holdings for good and those still running; taking away the ones with time
    // left leaves those for good.
    return wardrobe.IsOwned(id) && !wardrobe.HasTimeLeft(id);
}

static const Registered<ItemKeeper> NAMELESS{{eBoosterType::Fashion, &GrantOutfit, nullptr, &HasOutfitForGood}};
static const Registered<StartStep> NAMELESS{
    {HotelFashionModel::TypeName, [] { HotelFashionModel::Instance().Init(); }}};

static Rows<HotelItemConfig> OutfitItems() {
    return HotelConfigManager::Instance().HotelItemConfigs.Where(
        [](auto& item) { return HotelItemModel::Type2Booster(item.Type) == eBoosterType::Fashion; });
}

HotelFashionModel::HotelFashionModel() = default;

void HotelFashionModel::Init() {
    auto& tables = Tamberlo::Config::Fashion::FashionConfigManager::Instance();
    tables.InitConfig();
    // Emptied first, so that rows of an earlier call don't stay behind.
    HotelFashionConfigs.clear();
    for (auto& row : tables.FashionConfigList) HotelFashionConfigs.Set(row->Id, row);
    for (auto& item : OutfitItems()) {
        // Items that lend the outfit for a time are left out; with the same SubId they would
        // replace the one that gives it for good.
        if (item->Duration == s_forGood) HotelFashionIDToItemID.Set(item->SubId, item->Id);
    }
    RedCheck();
    // Ends at once what ran out while the game was closed, without waiting for the first second to
    // pass.
    TimeCheck();
}

void HotelFashionModel::OnFrame() {
    _sinceTimeCheck += Clock::Instance().Delta();
    if (_sinceTimeCheck <= 1) return;
    // Takes off one second instead of starting from 0, so the rest counts on: 1.02 leaves 0.02.
    // After a frame of 3.5 seconds, 2.5 are left and the next frames check again.
    _sinceTimeCheck -= 1;
    TimeCheck();
}

StorageFashion& HotelFashionModel::Data() const { return Save::Hotel().FashionData; }

bool HotelFashionModel::IsUnlock() const {
    // A lapsed holding is still in the list, so whoever once had an outfit keeps access.
    return !Data().Fashions.empty() || ControlCenterModel::IsUnlock(eMainControl::Fashion);
}

// --- Outfits --------------------------------------------------------------------------------------------------------

Rows<OutfitRow> HotelFashionModel::GetConfigs(EmployeeType type) const {
    return Tamberlo::Config::Fashion::FashionConfigManager::Instance().FashionConfigList.Where(
        [&](auto& row) { return row.CanEquip == int(type); });
}

int HotelFashionModel::GetMaxCount() const {
    // With 12 outfits for the waiter and 9 for the receptionist this is 12.
    return int(std::max(GetConfigs(EmployeeType::WAITER).size(), GetConfigs(EmployeeType::RECEPTIONIST).size()));
}

std::string HotelFashionModel::GetIcon(int id) const {
    if (auto outfit = GetConfig(id)) return outfit->Icon + (IsOwned(id) ? "_have" : "_noHave");
    Ferrunkit::DebugUtil::LogError("Get Fashion Icon Error : {0}", id);
    return "dressUI_female_00_have";
}

// --- Owning ---------------------------------------------------------------------------------------------------------

Shared<StorageFashionItem> HotelFashionModel::Find(int id) const {
    for (auto holding : Data().Fashions) {
        if (holding->Id == id) return holding;
    }
    return {};
}

Shared<StorageFashionItem> HotelFashionModel::FindOrAdd(int id) {
    if (auto holding = Find(id)) return holding;
    auto holding = Shared<StorageFashionItem>::New();
    holding->Id = id;
    // Added before it is filled: the callers go on writing through the returned handle to the
    // entry in the list.
    Data().Fashions.Add(holding);
    return holding;
}

static int64_t SecondsLeft(const StorageFashionItem& holding) {
    // An end at 1000 leaves 60 at second 940 and 0 at 1010. A holding for good gives 0 too, so
    // callers that care must test for -1 themselves.
    return holding.Timestamp <= 0 ? 0 : std::max<int64_t>(0, holding.Timestamp - Clock::Instance().UtcSeconds());
}

bool HotelFashionModel::IsOwned(int id) const {
    auto holding = Find(id);
    return holding && (holding->Timestamp == s_forGood || SecondsLeft(*holding) > 0);
}

int64_t HotelFashionModel::TimeLeft(int id) const {
    auto holding = Find(id);
    return holding ? SecondsLeft(*holding) : 0;
}

void HotelFashionModel::TimeCheck() {
    // Goes by index and reads the size anew each time, because Lapse tells listeners, and one that
    // adds an outfit would make an iterator invalid.
    for (size_t i = 0; i < Data().Fashions.size(); ++i) {
        StorageFashionItem& holding = *Data().Fashions[i];
        if (holding.Timestamp > 0 && SecondsLeft(holding) == 0) Lapse(holding);
    }
}

void HotelFashionModel::Lapse(StorageFashionItem& holding) {
    // Must come before IsTrying is cleared below. The flag is raised when a trial ends while the
    // fashion window is closed, and lowered when it ends with the window open.
    if (holding.IsTrying) HasAnyFashionTryTimeEnd = !UIManager::Instance().IsWindowOpen(UINameConst::UIFashion);
    // Cleared before the badges, TakeOn and the event, all of which should see the outfit as gone.
    // HasTried is left alone, so a trial can't be had twice.
    holding.Timestamp = 0;
    holding.IsNew = false;
    holding.IsTrying = false;
    RedCheck();
    UpdateTryFashionRedPoint();
    // IsOn is true for outfits with a row, so the row can be read here. 0 puts the employee back
    // into plain clothes.
    if (IsOn(holding.Id)) TakeOn(EmployeeType(GetConfig(holding.Id)->CanEquip), 0);
    GameEventDispatcher::Instance().Dispatch(FashionEventConst::Lapse, {int(holding.Id)});
}

std::string HotelFashionModel::TimeLeftString(int id) const {
    // The formatter is given milliseconds: 90 seconds go in as 90000.
    int64_t left = TimeLeft(id);
    return left > 0 ? CommonUtils::FormatLongToTimeStr(left * 1000) : "";
}

int HotelFashionModel::HasFashionsCount() const {
    int count = 0;
    // Counts holdings for good, for a time and on trial; OwnFashionsCount takes just the first
    // kind.
    for (auto holding : Data().Fashions) count += holding->Timestamp != 0;
    return count;
}

int HotelFashionModel::OwnFashionsCount() const {
    int count = 0;
    for (auto holding : Data().Fashions) count += holding->Timestamp == s_forGood;
    return count;
}

void HotelFashionModel::AddFashion(int id, int seconds, const ItemChangeReasonArgs& reason) {
    auto holding = FindOrAdd(id);
    // What is held for good can't be cut short by a loan. Nothing is announced either, as nothing
    // was gained.
    if (holding->Timestamp < 0) return;
    // The later end wins and times don't add up: with 3600 seconds left, a gift of 600 changes
    // nothing and one of 7200 leaves 7200.
    int64_t end = std::max<int64_t>(holding->Timestamp, Clock::Instance().UtcSeconds() + seconds);
    // Any duration below 1 means for good, so 0 works like -1.
    holding->Timestamp = seconds < 1 ? s_forGood : end;
    holding->IsNew = true;
    // A real gain during a trial turns it into an ordinary holding, and its end is then not
    // reported as the end of a trial.
    holding->IsTrying = false;
    AnnounceGain(id, reason);
}

void HotelFashionModel::AnnounceGain(int id, const ItemChangeReasonArgs& reason) const {
    // Badges are set before the events go out, so listeners find them up to date.
    RedCheck();
    UpdateTryFashionRedPoint();
    GameEventDispatcher::Instance().Dispatch(FashionEventConst::Gain, {id});
    CommonEvent::DispatchEvent(EventEnum::FashionGain);
    ZovuzAD::SendItemChangeEvent("Fashion", 1, 0, reason);
}

// --- Trials ---------------------------------------------------------------------------------------------------------

static bool HasTrial(const Row<OutfitRow>& outfit) { return outfit && outfit->TryTime > 0; }

bool HotelFashionModel::CanTry(int id) const {
    auto holding = Find(id);
    // An outfit can be tried if it was never held, or if a loan ran out without a trial. Holdings
    // for good or still running fail on the Timestamp, as it is not 0.
    return HasTrial(GetConfig(id)) &&
           (!holding || (holding->Timestamp == 0 && !holding->HasTried && !holding->IsTrying));
}

bool HotelFashionModel::IsTrying(int id) const {
    auto holding = Find(id);
    return HasTrial(GetConfig(id)) && holding && holding->IsTrying &&
           holding->Timestamp > Clock::Instance().UtcSeconds();
}

bool HotelFashionModel::TryFashion(int id) {
    if (!CanTry(id)) return false;
    auto outfit = GetConfig(id);
    auto holding = FindOrAdd(id);
    holding->Timestamp = Clock::Instance().UtcSeconds() + outfit->TryTime;
    holding->IsNew = true;
    holding->IsTrying = true;
    holding->HasTried = true;
    AnnounceGain(id, ItemChangeReason::FashionTry);
    // Follows the new Timestamp, so the number of outfits that TakeOn reports includes this one.
    TakeOn(EmployeeType(outfit->CanEquip), id);
    ZovuzAD::SendGameEvent("GAME_EVENT_FASHION_TRY", std::to_string(id), std::to_string(HasFashionsCount()));
    return true;
}

std::string HotelFashionModel::TryTimeString(int id) const {
    auto outfit = GetConfig(id);
    // Whole hours, rounded down but at least one: 1800 seconds read 1H, 5400 also 1H, 7200 read
    // 2H.
    return outfit ? Format("{0}H", std::max(1, outfit->TryTime / 3600)) : "";
}

// --- Wearing --------------------------------------------------------------------------------------------------------

int HotelFashionModel::GetAvatar(EmployeeType type) const {
    if (type == EmployeeType::WAITER) return Data().Avatar0;
    return type == EmployeeType::RECEPTIONIST ? int(Data().Avatar1) : 0;
}

bool HotelFashionModel::IsOn(int id) const {
    auto outfit = GetConfig(id);
    return outfit && GetAvatar(EmployeeType(outfit->CanEquip)) == id;
}

// Does not ask whether the outfit is held; that is up to the caller. For staff other than these
// two nothing is stored, yet the event is still sent.
void HotelFashionModel::TakeOn(EmployeeType type, int id) {
    if (type == EmployeeType::WAITER) Data().Avatar0 = id;
    if (type == EmployeeType::RECEPTIONIST) Data().Avatar1 = id;
    GameEventDispatcher::Instance().Dispatch(FashionEventConst::TakeOn, {type, id});
    ZovuzAD::SendGameEvent("GAME_EVENT_CHANGE_DRESS", std::to_string(id), std::to_string(HasFashionsCount()));
}

std::string HotelFashionModel::GetOssaName(EmployeeType type, int avatar) const {
    // A negative avatar stands for what is worn now. An avatar without a row leads to the plain
    // figure below.
    if (auto outfit = GetConfig(avatar < 0 ? GetAvatar(type) : avatar)) return outfit->Ossa;
    if (type == EmployeeType::WAITER) return "Waiter";
    return type == EmployeeType::RECEPTIONIST ? "Receptionist" : "";
}

std::string HotelFashionModel::GetIdleAnimationName(const Ref<OssaController>& figure, int id) const {
    if (!figure) return "";
    auto outfit = GetConfig(id);
    if (outfit && !outfit->AnimationName.empty()) {
        const std::string& own = VariVovir::IListExtensions::Random(outfit->AnimationName);
        // One of the outfit's own animations is drawn by chance; if this figure lacks it, the
        // plain ones are tried in order instead of drawing again.
        if (figure->HasAnimation(own)) return own;
    }
    for (const char* plain : {"idle", "idle1", "idle2"}) {
        if (figure->HasAnimation(plain)) return plain;
    }
    return "";
}

void HotelFashionModel::CreateCurCharacter(EmployeeType type, const Ref<Node>& holder,
                                           const std::string& animation) const {
    Ref<Node> stand = holder ? holder->Find("CharacterRoot") : nullptr;
    if (!stand) return;
    auto dressed =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("Character/" + GetOssaName(type));
    // The fixed picture steps in when the figure can't be loaded, so the place is not left empty.
    if (auto picture = holder->Find("Player")) picture->SetActive(!dressed);
    stand->SetActive(bool(dressed));
    // Done even when loading failed, so that the figure of an earlier call goes in either case.
    stand->DestroyChildren();
    if (!dressed) return;

    Node& figure = dressed->MakeIn(*stand);
    CommonUtils::AddChild(*stand, figure);
    // Parts of the figure other than Root are hidden here, and Root is the one that plays the
    // animation.
    for (auto& part : figure.Children()) part->SetActive(part->Name == "Root");
    if (auto player = figure.Get<FigureGraphic>("Root")) player->Play(animation, true);
}

// --- Badges ---------------------------------------------------------------------------------------------------------

void HotelFashionModel::RedCheck() const {
    bool isAnyNew = false;
    for (auto holding : Data().Fashions) isAnyNew |= holding->IsNew;
    RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_MapFashion, isAnyNew);
}

void HotelFashionModel::RedClear() {
    // IsNew is part of the save, so the badge stays off after a restart until the next gain.
    for (auto holding : Data().Fashions) holding->IsNew = false;
    RedCheck();
}

void HotelFashionModel::UpdateTryFashionRedPoint() const {
    // Goes through the table and not the holdings, since an outfit never held has no holding but
    // may well be open to a trial.
    bool canTryAny = std::ranges::any_of(HotelFashionConfigs, [&](auto& entry) { return CanTry(entry.first); });
    RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_FashionCanTry, canTryAny);
}

// --- Events in which outfits are won --------------------------------------------------------------------------------

static const FashionSource* OpenSource(HotelFashionModel::FashionOrigin origin) {
    for (const FashionSource& source : Registered<FashionSource>::All()) {
        // Several events may offer the same origin; the first open one in order of registration is
        // used.
        if (source.Origin == origin && source.IsOpen()) return &source;
    }
    return nullptr;
}

bool HotelFashionModel::IsOriginAvailable(FashionOrigin origin) { return OpenSource(origin); }

void HotelFashionModel::JumpToOrigin(FashionOrigin origin) {
    const FashionSource* source = OpenSource(origin);
    if (!source) return;
    // Counted before Enter runs, so that CanCloseStartPlay already knows of the jump if it is
    // asked on the way.
    ++Instance()._pendingJumps;
    source->Enter([] { UIManager::Instance().CloseWindow(UINameConst::UIFashion); });
}

// Asking uses up one jump: after two jumps it says no twice and then yes. Ask once for each
// attempt to close.
bool HotelFashionModel::CanCloseStartPlay() {
    if (_pendingJumps == 0) return true;
    --_pendingJumps;
    return false;
}

// --- For the debug tools --------------------------------------------------------------------------------------------

void HotelFashionModel::DebugFashionClear() {
    Data().Avatar0 = 0;
    Data().Avatar1 = 0;
    // Forgets used trials along with the holdings, so they can be had again.
    Data().Fashions.Clear();
}

void HotelFashionModel::DebugAddAllFashion() {
    for (auto& item : OutfitItems()) {
        // Goes through the items, so each outfit arrives by the same way as a reward, with the
        // item's own duration. Items whose outfit has no row are passed over.
        if (GetConfig(item->SubId)) HotelItemModel::Instance().AddItem(item->Id, 1, {}, false);
    }
}
