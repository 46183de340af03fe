/*
 * Runs the post card album from its unlocking to the reward for sharing. Init leads to ReRefresh,
 * which waits for passed levels while the album is locked and afterwards asks the server for the
 * dates of the cards. The replies go into the preferences, and GetRoomState reads them from there,
 * so a state can be asked for at any time, even before a reply. Downloads are kept by card id in
 * _activityRoomModels, one for a card, and leave it through DropDownload. What has been shared is
 * kept in the saved rooms, not here.
 */
#include "meta/postcards/PostCardModel.h"

#include "activity.pb.h"
#include "app/core/DebugUtil.h"
#include "app/core/Game.h"
#include "app/core/StartStep.h"
#include "app/timers/CoroutineManager.h"
#include "app/util/LocalDay.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/postcards/UIPostCardController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/RoomDownloads.h"
#include "net/APIManager.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/share/AwayDialog.h"
#include "services/share/PictureUpload.h"
#include "services/share/ShareModel.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Network::API;
using Tamberlo::Config::PostCard::PostCardConfigManager;
using Tamberlo::RedPointKeys::RedPointType_PostCard;

static const Registered<StartStep> NAMELESS{{"PostCardModel", [] { PostCardModel::I().Init(); }}};
// Nothing else comes up while its new button is shown and flies to its place, which it reports.
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {.EntityName = PostCardModel::TaskTriggerName,
     .TaskCondition = [] { return PostCardModel::I().PostCardUnlockCheck(); },
     .ExecuteCall = &TaskSystem::AlreadyShown,
     .Patience = 5}};
static const Registered<HomeButton> NAMELESS{{HomeSlot::Postcards, &PostCardModel::IsUnlock,
                                              [] { PostCardModel::I().OnClickPostCardEntry(); },
                                              [](Node& button) { PostCardModel::I().InitEntryBtn(button); }}};

static const auto& PostCards() { return PostCardConfigManager::Instance().PostCardList; }
static int PostCardUnlockLevel() { return HotelConfigManager::Instance().HotelGlobalConfig->PostcardUnlockLevel; }
static Room& RoomOfCard(int roomId) { return *Gameplay::RoomManager::Instance().GetRoom(roomId); }

// --- Dates ----------------------------------------------------------------------------------------------------------

static std::string DateKey(const std::string& activityType, const char* end) {
    return "room_date_range__" + activityType + end;
}

// Preferences hold an int, so the milliseconds are cut to seconds and kept within its range: 1500
// becomes 1, a negative time 0. A stored 0 reads as a date not known.
static int StoredSeconds(int64_t milliseconds) { return int(std::clamp<int64_t>(milliseconds / 1000, 0, INT_MAX)); }

static int64_t StoredDate(const PostCardModel::PostCard& card, const char* end) {
    // The factor is a 64-bit one, since the milliseconds of a present-day date don't fit an int.
    return Preferences::Instance().GetInt(DateKey(card.ActivityType, end)) * 1000LL;
}

static void StoreDates(const Protocol::SGetActivityTimes& reply) {
    for (const auto& time : reply.activities()) {
        // Where there is a reward period, its end counts, so the card stays open until the rewards
        // are over.
        int64_t end = time.reward_end_time() ? time.reward_end_time() : time.end_time();
        Preferences::Instance().SetInt(DateKey(time.activity_type(), "_start"), StoredSeconds(time.start_time()));
        Preferences::Instance().SetInt(DateKey(time.activity_type(), "_end"), StoredSeconds(end));
    }
}

static void FetchDates() {
    Protocol::CGetActivityTimes request;
    for (auto& card : PostCards()) request.add_activity_types(card->ActivityType);
    // A failed request is just logged; the dates stored by an earlier reply remain in use.
    APIManager::Instance().Send<Protocol::CGetActivityTimes, Protocol::SGetActivityTimes>(
        request, &StoreDates,
        [](auto code, const std::string& text, auto*) { DebugUtil::LogWarning("{0} - {1}", int(code), text); });
}

PostCardModel::RoomOpenState PostCardModel::GetRoomState(const PostCard& card, std::string* dates) {
    int64_t start = StoredDate(card, "_start"), end = StoredDate(card, "_end"), now = Utils::GetTimeStamp();
    // Both dates are needed. If one is missing, the text comes from the config and the card counts
    // as over, whatever that text says.
    bool isKnown = start != 0 && end != 0;
    auto day = [](int64_t time) { return Utils::GetTimeStampDateString(double(time), "yyyy.M.d"); };
    if (dates) *dates = isKnown ? day(start) + "-" + day(end) : card.ActivityTime;
    if (!isKnown || now > end) return RoomOpenState::Over;
    return start < now && now < end ? RoomOpenState::Active : RoomOpenState::Unopened;
}

int PostCardModel::StoredStartSeconds(const PostCard& card) { return int(StoredDate(card, "_start") / 1000); }

int PostCardModel::DefaultShowIndex() {
    Preferences& stored = Preferences::Instance();
    // The choice holds until the stored reset time. After that the index is forgotten and the
    // block below chooses anew.
    if (stored.GetInt(ResetKey) < Utils::GetTimeStampSeconds()) {
        // The factor 1000 is there because StoredSeconds takes milliseconds and divides by it
        // again.
        stored.SetInt(ResetKey, StoredSeconds(Utils::GetLocalTomorrowTimestamp() * 1000));
        stored.Delete(IndexKey);
    }
    if (!stored.Has(IndexKey)) {
        auto now = int64_t(APIManager::Instance().GetServerTime());
        // Past and future count alike: a card that began two days ago loses to one that begins
        // tomorrow. A card without a date has start 0 and so lies very far away. On a tie the
        // earlier card in the list wins.
        auto distance = [now](auto& card) { return std::abs(StoredDate(*card, "_start") - now); };
        stored.SetInt(IndexKey, int(std::ranges::min_element(PostCards(), {}, distance) - PostCards().begin()));
    }
    return stored.GetInt(IndexKey);
}

// Asking uses the answer up: the first call of a local day stores the day and gets true, later
// ones get false.
bool PostCardModel::IsTodayFirstTime() {
    constexpr const char* Key = "PostCard_IsTodayFirstTime2";
    int today = Utils::GetLocalDayNumber();
    if (Preferences::Instance().GetInt(Key) == today) return false;
    Preferences::Instance().SetInt(Key, today);
    return true;
}

// --- Unlocking ------------------------------------------------------------------------------------------------------

void PostCardModel::Init() {
    _isRedPointShowed = false;
    // CheckRedPoint measures its quiet time from here.
    _initTime = Utils::GetTimeStampSeconds();
    ReRefresh();
}

// The unlock level itself must be passed: if it is 20, the album opens at a MaxLevel of 21.
bool PostCardModel::IsUnlock() { return ClientMgr::Instance().MaxLevel() > PostCardUnlockLevel(); }

void PostCardModel::ReRefresh() {
    DebugUtil::Log("Post card Model Refresh :{0}", IsUnlock());
    PostCardConfigManager::Instance().InitConfig();
    EventListener onLevelPass{this, &PostCardModel::OnLevelPass};
    // The listener is taken off before it may be added again, so repeated calls leave no second
    // one, and once the album is unlocked none remains.
    EventDispatcher::Instance().RemoveEventListener(EventEnum::HOTEL_LEVEL_PASS, onLevelPass);
    if (!IsUnlock()) return EventDispatcher::Instance().AddEventListener(EventEnum::HOTEL_LEVEL_PASS, onLevelPass);
    // Downloads from before are dropped next. That loop starts from the beginning each time,
    // because DropDownload takes the entry out of the map.
    FetchDates();
    while (!_activityRoomModels.empty()) DropDownload(_activityRoomModels.begin()->first);
}

void PostCardModel::OnLevelPass() {
    if (IsUnlock()) ReRefresh();
}

// A true answer is given once and marks the show as over. If the unlock level is 20, it can come
// at a MaxLevel of 21 only; at 22 the show is marked over without having been seen, below 21 it is
// set to wait again. Away from home the mark stays as it is, so the show is still due on the
// return.
bool PostCardModel::ShouldShowPostCardUnlock() {
    constexpr const char* Key = "ShouldShowPostCardUnlock";
    constexpr int Waits = -1, IsOver = 1;
    Preferences& stored = Preferences::Instance();
    if (ClientMgr::Instance().MaxLevel() != PostCardUnlockLevel() + 1) {
        stored.SetInt(Key, IsUnlock() ? IsOver : Waits);
        return false;
    }
    if (stored.GetInt(Key, Waits) != Waits || !Framework::Game::Instance().IsInHome()) return false;
    stored.SetInt(Key, IsOver);
    return true;
}

bool PostCardModel::PostCardUnlockCheck() {
    if (!ShouldShowPostCardUnlock()) return false;
    // The task is completed by the callback, not by the return value, which merely says that the
    // show has begun.
    ShowPostCardUnlockAni([] { TaskSystem::Model::Instance().CompleteTaskNode(TaskTriggerName); });
    return true;
}

void PostCardModel::ShowPostCardUnlockAni(Action onEnd) {
    auto home = UIMainGroupController::Instance();
    // Even with nothing to animate onEnd is called, or the task waiting for it would not be
    // completed.
    if (!home || !_entryBtn) return onEnd();
    // The callback holds its own Ref to the button and tests it, since the home screen may have
    // changed by the end of the animation.
    home->ShowBtnUnlockAnimation(_entryBtn->Find("Root"), [button = _entryBtn, onEnd] {
        if (button) button->SetActive(IsUnlock());
        onEnd();
    });
}

// --- The button -----------------------------------------------------------------------------------------------------

void PostCardModel::InitEntryBtn(Node& button) {
    _entryBtn = button;
    // The button can be set up more than once. Stopping the former routine leaves a single check
    // running, and after the red point has been shown none is started until the next Init.
    _redPointCheck.Stop();
    if (!_isRedPointShowed && button.IsActive()) _redPointCheck = button.StartRoutine(CheckRedPoint());
}

bool PostCardModel::IsWorthAVisit(const Row<PostCard>& card) {
    using enum RoomOpenState;
    auto state = GetRoomState(*card);
    // Progress decides only about a card that is over: with 12 of 30 pieces it is still worth a
    // visit, with 30 of 30 not. As unknown dates count as over, such a card is judged by its
    // furniture too.
    auto [owned, total] = GetRoomDecorationData(card->Id);
    return state == Active || (state == Over && owned < total);
}

Routine PostCardModel::CheckRedPoint() {
    constexpr int QuietSeconds = 600;
    // During the first 600 seconds the cards aren't even looked at; then they are asked every 5
    // seconds until one is worth a visit.
    while (Utils::GetTimeStampSeconds() - _initTime < QuietSeconds ||
           !std::ranges::any_of(PostCards(), IsWorthAVisit)) {
        co_await Seconds(5);
    }
    Tamberlo::RedPointCenter::Instance().Set(RedPointType_PostCard);
    _isRedPointShowed = true;
}

void PostCardModel::OnClickPostCardEntry() {
    // Zero clears the red point. _isRedPointShowed stays set, so the point doesn't come back by
    // itself in this run.
    Tamberlo::RedPointCenter::Instance().Set(RedPointType_PostCard, 0);
    UIPostCardController::Show();
}

// --- Cards and their rooms ------------------------------------------------------------------------------------------

Row<PostCardModel::PostCard> PostCardModel::GetConfigById(int id) {
    auto card = std::ranges::find(PostCards(), id, &PostCard::Id);
    return card == PostCards().end() ? nullptr : *card;
}

Row<PostCardModel::PostCard> PostCardModel::GetConfigByRoomId(int roomId) {
    // A card may list several rooms; the first card with this one among them is taken.
    auto card = std::ranges::find_if(PostCards(), [=](auto& row) { return std::ranges::count(row->RoomId, roomId); });
    return card == PostCards().end() ? nullptr : *card;
}

PostCardModel::Progress PostCardModel::GetRoomDecorationData(int id) {
    Progress progress;
    auto card = GetConfigById(id);
    if (!card) return progress;
    for (int roomId : card->RoomId) {
        // Total counts the rooms not yet in the save as well, Owned leaves them out: of two rooms
        // with 10 nodes each, the first with 4 owned and the second not saved, the progress is 4
        // of 20.
        progress.Total += DataVisiter::Instance().GetRoomCfg(roomId)->SumNodeCount;
        if (Save::Home().Rooms.Has(roomId)) progress.Owned += RoomOfCard(roomId).OwnNodeCount();
    }
    return progress;
}

void PostCardModel::StartDownload(int id, OnProgress onDownloading, OnFinish onFinish) {
    CurrentPostCardId = id;
    // An earlier download of the same card goes first, or its node would stay behind once the map
    // entry is overwritten.
    DropDownload(id);
    _activityRoomModels[id] =
        World::Instance().StayingRoot().AddChild(Format("Activity{0}", id)).Add<ActivityRoomModel>();
    // Listening comes before the start, so that a result that is there at once is heard as well.
    ListenToDownload(id, std::move(onDownloading), std::move(onFinish));
    _activityRoomModels[id]->TryDownloadRoomRes();
}

bool PostCardModel::IsRoomDownloading(int id, OnProgress onDownloading, OnFinish onFinish) {
    CurrentPostCardId = id;
    auto download = _activityRoomModels.find(id);
    // An entry with an empty Ref counts as no download, and the caller's delegates are then not
    // kept.
    if (download == _activityRoomModels.end() || !download->second) return false;
    ListenToDownload(id, std::move(onDownloading), std::move(onFinish));
    return true;
}

void PostCardModel::ListenToDownload(int id, OnProgress onDownloading, OnFinish onFinish) {
    // The id must belong to a card of the list, since its rooms are read here.
    const auto& rooms = GetConfigById(id)->RoomId;
    _activityRoomModels[id]->Init({rooms.begin(), rooms.end()}, std::move(onDownloading), [=, this](bool success) {
        // The entry leaves the map before onFinish hears of the end, so a new download begun from
        // there isn't dropped afterwards.
        DropDownload(id);
        onFinish(success);
    });
}

void PostCardModel::DropDownload(int id) {
    // The entry is taken out before its model is touched; an unknown id or an empty Ref ends the
    // matter there. Otherwise the whole child node made by StartDownload is destroyed, not just
    // the component.
    auto download = _activityRoomModels.extract(id);
    if (!download || !download.mapped()) return;
    download.mapped()->ResetAction();
    download.mapped()->Host().Destroy();
}

static const PostCardEvent* EventOfCard(int id) {
    for (const PostCardEvent& event : Registered<PostCardEvent>::All()) {
        if (event.PostCardId == id) return &event;
    }
    return nullptr;
}

bool PostCardModel::IsActivityOpening(int id) { return EventOfCard(id) && EventOfCard(id)->IsActivityActive(); }

void PostCardModel::EnterCurrentActivityRoom(Row<PostCard> card) {
    if (!CurrentPostCard || CurrentPostCard->Id != card->Id) {
        // The new card is set before the event goes out, so listeners already find it. Entering
        // the same card again sends no event but still enters the room.
        CurrentPostCard = card;
        CommonEvent::DispatchEvent(EventEnum::OnChangePostCardRoom);
    }
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    ZovuzAD::SendGameEvent("GAME_EVENT_BATTLEPASS_ENTRANCE");
    if (auto* event = EventOfCard(card->Id)) event->EnterRoom();
}

// --- Sharing --------------------------------------------------------------------------------------------------------

bool PostCardModel::IsPostCardShared(Row<PostCard> card) {
    // One shared room is enough for the whole card, which fits GetShareReward, where the mark is
    // set on all its rooms.
    auto isShared = [](int roomId) -> bool { return RoomOfCard(roomId).Data().GetStorageRoom().AlreadyShare; };
    return card && std::ranges::any_of(card->RoomId, isShared);
}

void PostCardModel::ShareRoom(Row<PostCard> card, Delegate<void(bool, Row<PostCard>)> onShare) {
    ShareModel::ShareStaticRoom(*card);
    // Success is reported right after the share is handed over, without waiting for an outcome.
    onShare(true, card);
    ZovuzAD::SendGameEvent("GAME_EVENT_ROOM_POSTCARD_SHARE", std::to_string(card->RoomId.front()));
}

void PostCardModel::ShareRoom_Capture(int roomId, const Texture& picture, Delegate<void(bool, int)> onShare) {
    SharePhoto(GetConfigByRoomId(roomId), picture, [=](bool isUploaded) { onShare(isUploaded, roomId); });
}

void PostCardModel::SharePhoto(Row<PostCard> card, const Texture& picture, Delegate<void(bool)> onShare) {
    std::string jpeg = picture.Read().EncodeJpeg();
    // Card and jpeg are copied into the callback, so it doesn't depend on this call's locals. The
    // true it reports stands for the upload; whether the post got through isn't known here.
    auto post = [=](const std::string& url) {
        if (card) ShareModel::ShareRoom(*card, url, jpeg);
        onShare(true);
    };
    UploadPicture("ShareRoom_Capture", jpeg, post, [=] { onShare(false); });
}

// Once the player is back from where the photo was shared.
static Routine FlyReward(int itemId, int count, Vec2 from, Vec2 to) {
    constexpr float seconds = 1.2f;
    co_await Until([] { return !AwayDialog::IsPlayerAway(); });
    EffectManager::Instance().FlyRewards(itemId, count, from, to, seconds,
                                         [itemId] { HotelUtils::SendItemChangeEventOnFlyEnd(itemId); });
}

void PostCardModel::GetShareReward(Row<PostCard> card, Vec2 from, Vec2 to) {
    // HasSharedReward comes first because it is also true for a null card, which keeps the later
    // tests from reading one. The reward needs two numbers, id and count: 7 and 3 give three
    // pieces of item 7.
    if (HasSharedReward(card) || card->RoomId.empty() || card->ShareReward.size() < 2) return;
    // All rooms are marked before anything is given, so a second call ends at the test above,
    // whichever room of the card it comes from.
    for (int roomId : card->RoomId) RoomOfCard(roomId).Data().GetStorageRoom().AlreadyShare = true;
    std::string firstRoom = std::to_string(card->RoomId.front());
    int itemId = card->ShareReward[0], count = card->ShareReward[1];
    ZovuzAD::SendGameEvent("GAME_EVENT_ROOM_POSTCARD_SHARE_FIRST", firstRoom);
    // The item is in the wallet from here on. The flight is for show, and the change is announced
    // when it lands.
    HotelItemModel::Instance().AddItem(itemId, count, {ItemChangeReason::RoomShare, firstRoom});
    Framework::CoroutineManager::Instance().StartCoroutine(FlyReward(itemId, count, from, to));
}
