#pragma once
#include <map>

#include "app/core/Registered.h"
#include "config/features/HomeConfigs.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

class ActivityRoomModel;

// A post card whose room is entered through its live event while that runs. The event adds its row.
struct PostCardEvent {
    int PostCardId;
    bool (*IsActivityActive)();
    void (*EnterRoom)();
};

// The album of rooms that events have brought: when each is open, how far it is furnished, its download and sharing.
class PostCardModel : public Singleton<PostCardModel>, public Object {
public:
    using PostCard = Tamberlo::Config::PostCard::PostCard;
    using OnProgress = Delegate<void(float rate)>;
    using OnFinish = Delegate<void(bool success)>;
    enum class RoomOpenState { Unopened, Active, Over };
    struct Progress {
        int Owned = 0, Total = 0;
    };

    static constexpr const char* MainUIPath = "TarvikUI/Postcards/UIPostcards";
    static constexpr const char* HelpUIPath = "TarvikUI/Postcards/UIPostcardsHelp";
    static constexpr const char* ShareUIPath = "TarvikUI/Postcards/UIPostcardsShare";
    static constexpr const char* PageButtonPath = "UI/TarvikUI/Postcards/UIPostcardsItem";
    static constexpr const char* UIResourcePath = "UI/TarvikUI/Postcards";
    static constexpr const char* RoomMainPath = "Textures/Postcard/";
    static constexpr const char* IndexKey = "postcard_current_index";  // among the preferences
    static constexpr const char* ResetKey = "postcard_index_reset_date";
    static constexpr const char* TaskTriggerName = "PostCardUnlockCheck";

    static PostCardModel& I() { return Instance(); }
    void Init();
    static bool IsUnlock();

    Row<PostCard> CurrentPostCard;  // whose room is entered
    int CurrentPostCardId = 0;      // whose download the album has asked about last

    static Row<PostCard> GetConfigById(int id);
    static Row<PostCard> GetConfigByRoomId(int roomId);
    static RoomOpenState GetRoomState(const PostCard& card, std::string* dates = nullptr);
    static int StoredStartSeconds(const PostCard& card);  // 0 until the server has told
    static Progress GetRoomDecorationData(int id);
    static bool IsWorthAVisit(const Row<PostCard>& card);  // it is open, or over and not furnished yet
    static int DefaultShowIndex();                         // the card that begins nearest to now; it holds for the day
    static bool IsTodayFirstTime();

    // --- Its button at home -----------------------------------------------------------------------------------------
    void InitEntryBtn(Node& button);
    void OnClickPostCardEntry();
    static bool ShouldShowPostCardUnlock();  // once
    bool PostCardUnlockCheck();
    void ShowPostCardUnlockAni(Action onEnd = nullptr);

    // --- Its rooms --------------------------------------------------------------------------------------------------
    void StartDownload(int id, OnProgress onDownloading, OnFinish onFinish);
    bool IsRoomDownloading(int id, OnProgress onDownloading, OnFinish onFinish);  // if so, these hear of it from now on
    static bool IsActivityOpening(int id);
    void EnterCurrentActivityRoom(Row<PostCard> card);

    // --- Sharing ----------------------------------------------------------------------------------------------------
    static bool IsPostCardShared(Row<PostCard> card);
    static bool HasSharedReward(Row<PostCard> card) { return !card || IsPostCardShared(card); }  // nothing is owed
    static bool HasShareReward(int roomId) { return HasSharedReward(GetConfigByRoomId(roomId)); }
    static void ShareRoom(Row<PostCard> card, Delegate<void(bool, Row<PostCard>)> onShare = nullptr);
    static void ShareRoom_Capture(int roomId, const Texture& picture, Delegate<void(bool, int roomId)> onShare);
    static void SharePhoto(Row<PostCard> card, const Texture& picture, Delegate<void(bool isUploaded)> onShare);
    static void GetShareReward(Row<PostCard> card, Vec2 from, Vec2 to);  // once for each card
    static void GetShareReward(int roomId, Vec2 from, Vec2 to) { GetShareReward(GetConfigByRoomId(roomId), from, to); }

private:
    void ReRefresh();
    void OnLevelPass();
    Routine CheckRedPoint();
    void ListenToDownload(int id, OnProgress onDownloading, OnFinish onFinish);
    void DropDownload(int id);

    Ref<Node> _entryBtn;
    std::map<int, Ref<ActivityRoomModel>> _activityRoomModels;  // by post card
    RoutineHandle _redPointCheck;
    int64_t _initTime = 0;  // seconds
    bool _isRedPointShowed = false;
};
