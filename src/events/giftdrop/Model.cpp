/*
 * Ties a run of the carnival to the game. MeetGame offers what the game may show or ask for,
 * mostly as callbacks that are evaluated later. The server's data first fills the static tables,
 * on which nearly everything else here depends, and is then checked. The saved record is found by
 * the run's storage key and filled in when the run is first seen open. From then on OnFrame keeps
 * the red point current.
 */
#include "events/giftdrop/Model.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/scene/Clock.h"
#include "events/common/frame/Utils.h"
#include "events/common/views/CommonWindows.h"
#include "events/giftdrop/UIGiftBag.h"
#include "events/giftdrop/UIMain.h"
#include "events/giftdrop/UIWarning.h"
#include "guide/world/GuideSteps.h"
#include "meta/customguests/Model.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/records/StorageHotelActivity.h"

namespace ChristmasCarnival {

constexpr const char* NoticePath = "EventXmas2022/UINotice";

static const Activity::LiveEvent<Model> NAMELESS;

static void OnEntranceClick() {
    ZovuzAD::SendGameEvent("GAME_EVENT_ICON_CLICK", Model::AnalyticsName);
    Model::OpenMainUI();
}

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    ShouldPopMainUI = false;
    Offer(Entrance{.Id = "EventXmas2022",
                   .Template = "EventXmas2022_UIEntrance",
                   .Opens = &OnEntranceClick,
                   .ReportsShown = false});
    Offer(Popup{.Task = "CheckChristmasCarnivalTaskNotice",
                .Opens = {this, &Model::OpenNotice},
                .When = {this, &Model::AutoOpenNotice}});
    Offer(Popup{.Task = "CheckChristmasCarnivalTaskMain", .Opens = &PopMainUI, .When = {this, &Model::AutoOpen}});
    Offer(LevelWidget{
        .Kind = eSchedule::EventXmas2022,
        .Template = "EventXmas2022/UISchedule",
        .When = [this](const LevelVisit& at) { return TokenId() && IsLevelMatch(at.IsResult ? LevelId : at.LevelId); },
        .Shows = [this](const LevelVisit&) { return TokensAroundLevel(); },
        .Text = [](int count) { return Format("x{0}", count); },
        .Icon = [] { return HotelItemModel::GetItemSprite(TokenId()); },
        .Wait = 2.5f,
        .Seconds = 0.2f});
    // Quitting is only worth a warning when picked gifts would be at stake.
    Offer(QuitWarning{
        .OnQuit = 2, .OnDecline = 5, .When = [] { return !PickedGifts().empty(); }, .Opens = &UIWarning::Open});
    OfferGuides();
    OfferGuest();
    AddEvent(EventEnum::HotelLevelStart, {this, [this](const BaseEvent& event) { OnLevelStart(event.Get<int>(0)); }});
}

// The steps of the main guide rest on each other: one opens the gift bag, the tip after it needs
// that window to be there, and the step on a cell closes it, so that the start button is in view
// for the last one.
void Model::OfferGuides() {
    auto inMain = [](const char* name) { return In(UIMain::Path, name); };
    auto light = [](int tip, GuideStep::Finder target) { return Highlight(tip, std::move(target)).WithoutRing(); };
    GuideStep confirm = Press(840601, In(NoticePath, "ConfirmButton")).SpeaksOf(In(NoticePath, "Desc"));
    Offer(Guide{.Id = NoticeGuide, .Window = NoticePath, .Steps = {std::move(confirm).WithoutArrow().Radius(0.45f)}});
    Offer(Guide{
        .Id = MainGuide,
        .Window = UIMain::Path,
        .Steps = {
            light(840602, In(&UIMain::Get, &UIMain::ActivityCurrencyIconRect)).Radius(1.5f),
            light(840603, inMain("LevelUpButton")).Radius(0.45f),
            light(840604, In(&UIMain::Get, &UIMain::CharacterButtonRect)).Radius(0.45f),
            Press(840605, inMain("BundleButton")).Radius(0.45f).Does(&UIGiftBag::Open),
            Tip(840606).Needs([] { return bool(UIGiftBag::Get()); }),
            light(840607, In(&UIGiftBag::Get, &UIGiftBag::GetGuideCellRect)).Radius(0.45f).Does(&UIGiftBag::Close),
            light(840608, inMain("StartButton")).Radius(0.6f)}});
}

// The book of custom guests leads here for the one whom the tree brings.
void Model::OfferGuest() {
    using Guests = Module::CustomGuest::Model;
    Guests::Instance().RegisterPutInEvent(ActivityType(),
                                          {.GetEventActiveWithRes = [this] { return IsActivityActiveWithRes(); },
                                           .GetActivityLeftTimeString = [this] { return GetActivityLeftTimeString(); },
                                           .OpenEventMainUI = &OpenMainUI});
    // The registered callbacks hold this model, so they must be withdrawn when it goes. The type
    // is copied into the lambda, which then needs nothing of the model.
    AtDispose([type = ActivityType()] { Guests::Instance().UnRegisterPutInEvent(type); });
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    // The tables come first, since GetConfig and all the checks below read them.
    Tables().InitConfig(record.ConfigJson);
    EventBase::InitFromServerData(record);
    auto isItem = [](int id) { return bool(HotelItemModel::GetItemConfigByID(id)); };
    Require(GetConfig() && !GetConfig()->OpenTypeParam.empty(), "the base row is missing, or its first level");
    for (const auto& level : Tables().TreeLevelList) {
        // Items and counts are parallel lists, paired by index: 3 items with 2 counts are refused.
        Require(level->RewardItems.size() == level->RewardCounts.size(), "a reward of the tree lacks its count");
    }
    for (const auto& offer : GetExchangeDatas()) {
        Require(!offer->ItemsFrom.empty() && offer->ItemsFrom.size() == offer->CountsFrom.size(), "a price is wrong");
        Require(std::ranges::all_of(offer->ItemsFrom, isItem) && isItem(offer->ItemsTo), "an offer's item is unknown");
    }
    // Lets the next frame refresh the red point without waiting out the second.
    _untilRedPoint = 0;
}

bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened() || !GetConfig()) return false;
    // OpenTime serves as the mark of a run that has been set up. SetUpRun stamps it, so
    // IsFirstOpen is true after the call that did so and false after the next.
    IsFirstOpen = GetData().OpenTime == 0;
    if (IsFirstOpen) SetUpRun();
    return true;
}

// Needs the base row, which IsActivityOpened has checked. The number of times each offer can be
// taken is copied into the record, under the offer's id.
void Model::SetUpRun() {
    StorageActivityChristmasCarnival& record = GetData();
    record.OpenTime = int64_t(Activity::Utils::GetServerTime());
    record.GuideLeftTimes = GetConfig()->GuideLeftTimes;
    record.ExchangeTimes.Clear();
    for (const auto& offer : GetExchangeDatas()) record.ExchangeTimes.Set(offer->Id, offer->ExchangeTimes);
}

void Model::ForgetRun() {
    IsSantaActive = ShouldPopMainUI = false;
    _untilRedPoint = 0;
    // Without an entity OnFrame no longer reaches the red point, so it is brought up to date here.
    // With one, the zero above makes the next frame do it.
    if (!Entity()) UpdateBundleRedPoint();
}

void Model::OnFrame() {
    EventBase::OnFrame();
    _untilRedPoint -= Clock::Instance().Delta();
    if (_untilRedPoint > 0 || !Entity()) return;
    // Once a second is enough, and it has to be repeated: a daily free bundle comes back by the
    // clock, with no event to tell of it.
    _untilRedPoint = 1;
    UpdateBundleRedPoint();
}

Config::ChristmasCarnivalConfigManager& Model::Tables() { return Config::ChristmasCarnivalConfigManager::Instance(); }
// Null while the tables are empty, which is why callers test it before they read a field.
Row<Config::Base> Model::GetConfig() { return Tables().BaseList.empty() ? nullptr : Tables().BaseList.front(); }
int Model::TokenId() { return Tables().GiftDataList.empty() ? 0 : Tables().GiftDataList.front()->ItemId; }

// Adds the record if there is none, so even a first read creates it. Taking the key lets a late
// payment reach the record of its own run.
StorageActivityChristmasCarnival& RecordOfRun(const std::string& storageKey) {
    return *Activity::Configure::GetData().ActivityChristmasCarnival.GetOrAdd(storageKey);
}

StorageActivityChristmasCarnival& Model::GetData() const { return RecordOfRun(StorageKey()); }

// --- Its windows ----------------------------------------------------------------------------------------------------

bool Model::AutoOpen() { return IsActivityActive() && ShouldPopMainUI && OnceADay(GetData().LastAutoOpenTime).IsDue(); }

void Model::OpenNotice() {
    Activity::NoticeWindow::Open(*this, NoticePath, &OpenMainUI);
    // Marked as soon as it opens, however it was opened, so AutoOpenNotice doesn't bring it up
    // again in this run.
    GetData().PoppedNotice = true;
}

// The flag tells the window whether it popped up by itself (true) or was asked for, by the
// entrance, the notice or the guest book (false).
void Model::OpenMainUI() { UIMain::Open(false); }
void Model::PopMainUI() { UIMain::Open(true); }

void Model::SendUIShowBI(const std::string& window) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI_SHOW", AnalyticsName, window);
}

void Model::ReleaseRes() {
    Ferrunkit::Asset::ResourcesManager::Instance().UnloadSpriteAtlasImmediateExist("UIEventXmas2022Atlas");
}

}  // namespace ChristmasCarnival
