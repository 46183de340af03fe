#include "TestGame.h"

#include <fstream>

#include "Proofreader.h"
#include "app/platform/Settings.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/net/HttpClient.h"
#include "engine/ui/Pointer.h"
#include "events/dailybonus/DailyBonusModel.h"
#include "events/diamondgift/DiamondGiftModel.h"
#include "events/recall/RecallModel.h"
#include "events/savedog/Model.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/story/DialogueModel.h"
#include "meta/showroom/Model.h"
#include "net/APIManager.h"
#include "net/server/EventCalendar.h"
#include "net/server/LocalServer.h"
#include "player/scene/CutSceneCtrl.h"
#include "save/StorageManager.h"
#include "services/ads/shop/RvShopModel.h"
#include "services/friends/HotelFBModel.h"
#include "services/growth/GrowthModel.h"
#include "services/leaderboard/Model.h"
#include "services/mail/HotelMailModel.h"
#include "services/news/NewEventModel.h"
#include "services/plugins/house/HouseAds.h"
#include "services/profile/UserProfileModel.h"
#include "services/store/cards/PrivilegeCardModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LanguageModel.h"

namespace fs = std::filesystem;

// They would come up at home as soon as the player is far enough.
static void PutDailyMissionsBehind() {
    constexpr int claimed = 3, beyondAll = 1000;
    Save::Hotel().ActiveMission.CurrentMissionIndex.SetQuietly(beyondAll);
    Save::Hotel().ActiveMission.CurrentMission.State.SetQuietly(claimed);
}

TestGame::TestGame(TestStart start) : _start(std::move(start)) {
    if (const char* language = std::getenv("HOTEL_LANGUAGE"); language && _start.Language.empty())
        _start.Language = language;
    if (const char* width = std::getenv("HOTEL_WIDTH"); width && _start.Size == TestStart().Size)
        _start.Size.X = float(std::atoi(width));
    const bool isPrepared = _start.Prepare || !_start.Language.empty(), isAsShipped = _start.IsAsShipped;
    if (isPrepared) _start.IsAsShipped = false;
    Start();
    if (!isAsShipped && _start.IsAtHome && !_start.HasDailyMissions) PutDailyMissionsBehind();
    if (!isPrepared) return;
    if (!_start.Language.empty()) LanguageModel::SetLocale(_start.Language);
    if (!isAsShipped) {
        Save::Hotel().RateUsData.Finished = true;  // however far the player is, home asks for no rating
        Save::Hotel().LikeUsData.IsLiked = true;
    }
    if (_start.Prepare) _start.Prepare();
    _start.IsAsShipped = isAsShipped;
    Restart();
}

TestGame::~TestGame() {
    End();
    for (const Expected& error : _expected) CHECK_MESSAGE(error.HasCome, "no error was logged with: " << error.Words);
}

// What would get in the way of a test that is about something else.
void TestGame::KeepQuiet() const {
    DialogueModel::Instance().IsTold = _start.IsGuided;
    UserProfileModel::Instance().ChecksAtHome = false;
    HotelFBModel::Instance().AsksAtHome = false;
    HotelMailModel::Instance().PopsUp = false;
    NewEventModel::Instance().ComesAtHome = false;
    Leaderboard::Model::Instance().ActsUnasked = _start.IsGuided;
    PrivilegeCardModel::Instance().ShowsAtHome = false;
    SaveDog::Model::Instance().ActsUnasked = false;
    Exhibition::LevelGifts::Instance().AreGiven = _start.IsGuided;
    RecallModel::Instance().NoticesAbsence = false;
    DailyBonus::DailyBonusModel::Instance().PopsAtHome = false;
    RVShop::RvShopModel::Instance().LaunchesAtHome = false;
    Growth::Model::Instance().IsOffered = false;
    DiamondGiftModel::Instance().TriggersAfterLevels = false;
    SpecialOffer::Model::Instance().StartsChains = false;
    SevenDaysCarnival::SevenDaysCarnivalModel::Instance().MayLaunch = false;
    Store::Model::Instance().AnnouncesSales = _start.IsGuided;
    Ferrunkit::Network::EventCalendar::Instance().Only.emplace();  // live events come with TestEvents
    Tivlet::HouseAds::Instance().Fills = false;                    // a test that wants adverts asks for them: TestAds.h
}

namespace {

// A test's clock races ahead of a server in another process, the more so on a busy machine. With this, each request
// is answered before the next frame, as by the built-in server.
class AwaitServer : public Component {
    void OnFrame() override {
        for (HttpClient& http = HttpClient::Instance(); !http.IsIdle(); usleep(200)) http.Poll();
    }
};

}  // namespace

static void KeepPaceWithServer() {
    if (Ferrunkit::Network::API::DeviceNetwork::Instance().Server.empty()) return;
    ConfigurationController::Instance().SocketIoEnabled = false;  // its pings can't keep up with the test's clock
    World::Instance().StayingRoot().AddChild("AwaitServer").Add<AwaitServer>();
}

void TestGame::Start() {
    _engine = std::make_unique<TestEngine>(_folder.Path);
    Log::SetSink([this](LogLevel level, std::string_view text) { OnLog(level, text); });
    _engine->AfterFrame = _afterFrame ? _afterFrame : Proofreader::AfterFramesOf(*_engine);
    if (_utc) Clock::Instance().SetUtc(_utc);
    Random::Instance().Seed(_start.Seed);
    Screen::Instance().Resize(int(_start.Size.X), int(_start.Size.Y));
    Files::SetFolder(Folder::Downloads, _folder.Path + "/DownLoad");
    if (!_start.IsAsShipped) KeepQuiet();
    if (_start.BeforeEachStart) _start.BeforeEachStart();
    KeepPaceWithServer();
    if (_start.IsAtHome && !_start.IsAsShipped) Preferences::Instance().SetInt("GDPR", 1);
    World::Instance().LoadScene("Start");
    Frames(1);
    if (_start.IsAsShipped) return;
    HotelWorldGuideManager::Instance().OpenGuide = HotelGameGuideManager::Instance().OpenGuide = _start.IsGuided;
    if (_start.IsAtHome) CHECK_MESSAGE(RunToHome(), "the game doesn't get home");
}

void TestGame::End() {
    _utc = Clock::Instance().UtcMilliseconds();
    _engine = nullptr;
    Log::SetSink(nullptr);
}

void TestGame::Restart(int64_t secondsAway) {
    _engine->Finish();
    End();
    _utc += secondsAway * 1000;
    Start();
}

// What was on its way to the disk arrives: here a second of the game is over before a file is written.
static void WaitForDisk() {
    Preferences::Instance().WaitForDisk();
    Ferrunkit::Network::LocalServer::Instance().WaitForDisk();
}

// Whatever the game writes while it is taken down is undone.
void TestGame::EndAndPutIn(const std::string& disk) {
    End();
    fs::remove_all(_folder.Path);
    fs::rename(disk, _folder.Path);
}

void TestGame::CutOff(int64_t secondsAway) {
    WaitForDisk();
    std::string disk = _folder.Path + "-cut";
    fs::rename(_folder.Path, disk);
    EndAndPutIn(disk);
    _utc += secondsAway * 1000;
    Start();
}

// Finished downloads are large, and replaced rather than changed: the copy shares them.
static void CopyDisk(const std::string& from, const fs::path& to) {
    fs::create_directories(to);
    for (const auto& entry : fs::recursive_directory_iterator(from)) {
        std::string name = entry.path().string().substr(from.size() + 1);
        if (entry.is_directory()) {
            fs::create_directory(to / name);
        } else if (name.starts_with("DownLoad/") && !name.ends_with(".temp")) {
            fs::create_hard_link(entry, to / name);
        } else {
            fs::copy_file(entry, to / name);
        }
    }
}

int TestGame::CutOffAtEverySave(const std::function<void()>& script, const std::function<void()>& goOn) {
    std::vector<int64_t> times;
    const std::string disks = _folder.Path + "-cuts";
    Hold tidyUp([&] { fs::remove_all(disks); });
    auto diskOf = [&](size_t cut) { return disks + "/" + std::to_string(cut); };
    uint64_t kept = StorageManager::Instance().LocalVersion();
    _afterFrame = [&] {
        StorageManager& storage = StorageManager::Instance();
        if (!storage.Inited() || std::exchange(kept, storage.LocalVersion()) == storage.LocalVersion()) return;
        storage.SaveToLocal();
        Preferences::Instance().FlushInBackground();
        WaitForDisk();
        CopyDisk(_folder.Path, diskOf(times.size()));
        times.push_back(Clock::Instance().UtcMilliseconds());
    };
    _engine->AfterFrame = _afterFrame;
    script();
    _engine->AfterFrame = _afterFrame = nullptr;

    for (size_t cut = 0; cut < times.size(); ++cut) {
        INFO("cut off at save " << cut + 1 << " of " << times.size());
        EndAndPutIn(diskOf(cut));
        _utc = times[cut];
        Start();
        goOn();
    }
    return int(times.size());
}

bool TestGame::RunToHome() {
    auto isAtHome = [] {
        const auto& queue = TaskSystem::Model::Instance();
        if (queue.IsInCheckTask() && queue.IsHomeFree()) return false;  // it has yet to look for what is due
        return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home &&
               !UIRoot::Instance().mUILoading->IsActive() && !CutSceneCtrl::IsPlaying();
    };
    return RunUntil(isAtHome, 60);
}

void TestGame::SkipSeconds(int64_t seconds) {
    Clock& clock = Clock::Instance();
    clock.SetUtc(clock.UtcMilliseconds() + seconds * 1000, clock.ZoneMinutes());
    _isSkipping = true;
    Ferrunkit::Network::API::APIManager::Instance().GetServerTime();  // it complains of a jump once, when first asked
    _isSkipping = false;
    Frames(1);
}

// --- Looking and clicking -------------------------------------------------------------------------------------------

static void CollectShown(Node& node, std::string_view path, std::vector<Ref<Node>>& found) {
    if (!node.IsOn()) return;
    if (path.ends_with(node.Name) && ("/" + node.Path()).ends_with("/" + std::string(path))) found.push_back(node);
    for (auto& child : node.Children()) CollectShown(*child, path, found);
}

// The newest window's first.
static std::vector<Ref<Node>> AllShown(std::string_view path) {
    std::vector<Ref<Node>> found;
    CollectShown(World::Instance().SceneRoot(), path, found);
    CollectShown(World::Instance().StayingRoot(), path, found);
    auto orderOf = [](const Ref<Node>& node) {
        auto window = node->GetAbove<UIWindow>();
        auto canvas = window ? window->Host().Get<Canvas>() : nullptr;
        return canvas ? canvas->Order() : 0;
    };
    std::ranges::stable_sort(found, std::greater(), orderOf);
    return found;
}

static Vec2 MiddleOf(Node& node) {
    return node.GetAbove<Canvas>()->RootCanvas().LocalToScreen(node, node.Area().Center());
}

Ref<Node> TestGame::Find(std::string_view path) const {
    auto found = AllShown(path);
    return found.empty() ? nullptr : found.front();
}

std::string TestGame::Text(std::string_view path) const {
    auto node = Find(path);
    auto labels = node ? node->GetAll<Label>(false) : std::vector<Ref<Label>>();
    return labels.empty() ? "(no text is shown at " + std::string(path) + ")" : labels.front()->Text();
}

bool TestGame::CanClick(Node& node) const {
    if (!node.GetAbove<Canvas>()) return false;
    if (auto control = node.Get<Control>(); control && !control->Usable()) return false;
    auto hits = Input::Instance().HitTest(MiddleOf(node));
    return !hits.empty() && hits.front()->IsBelow(node);
}

bool TestGame::TryClick(std::string_view path, double seconds) {
    constexpr float AtRest = 1;  // pixels a frame: a button may breathe
    for (double waited = 0; waited <= seconds; waited += TestEngine::Step) {
        auto nodes = AllShown(path);
        auto free = std::ranges::find_if(nodes, [this](const Ref<Node>& node) { return CanClick(*node); });
        Ref<Node> node = free == nodes.end() ? nullptr : *free;
        Vec2 before = node ? MiddleOf(*node) : Vec2();
        Frames(1);
        if (!node || !node->IsActive() || !CanClick(*node) || (MiddleOf(*node) - before).Length() > AtRest) continue;
        Tap(*node);
        return true;
    }
    return false;
}

void TestGame::Click(std::string_view path) {
    constexpr double Patience = 15;
    if (TryClick(path, Patience)) return;
    auto node = Find(path);
    if (!node) FAIL("nothing is shown at " << std::string(path));
    auto hits = Input::Instance().HitTest(MiddleOf(*node));
    FAIL(node->Path() << " can't be clicked; on top lies " << (hits.empty() ? "nothing" : hits.front()->Path()));
}

void TestGame::Tap(Node& node) { TapAt(MiddleOf(node)); }

void TestGame::TapAt(Vec2 screen) {
    Input::Instance().Press(screen);
    Frames(1);
    Input::Instance().Release();
    Frames(1);
}

void TestGame::PressBack() {
    Input::Instance().Tap(Key::Back);
    Frames(1);
}

void TestGame::Shot(const std::string& file) {
    std::ofstream(file, std::ios::binary) << Screen::Instance().Shot().EncodePng();
}

void TestGame::Picture(const std::string& name, double after) {
    const char* folder = std::getenv("HOTEL_SHOTS");
    if (!folder) return;
    std::filesystem::create_directories(folder);
    Run(after);
    Shot(Format("{0}/{1}.png", folder, name));
}

// --- The log --------------------------------------------------------------------------------------------------------

void TestGame::ExpectError(std::string words) { _expected.push_back({std::move(words)}); }

void TestGame::OnLog(LogLevel level, std::string_view text) {
    static const bool isTold = std::getenv("HOTEL_LOG");
    if (isTold) std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
    if (level != LogLevel::Error) return;
    bool isExpected = false;
    for (Expected& error : _expected) {
        if (text.find(error.Words) != text.npos) isExpected = error.HasCome = true;
    }
    if (!isExpected && !_isSkipping) FAIL_CHECK("the game logs an error: " << std::string(text));
}
