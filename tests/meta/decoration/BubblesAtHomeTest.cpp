#include "config/home_tables/DataVisiter.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/HomePaths.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/visits/RoomDownloads.h"

namespace {

Rect PlaceInWorld(const Node& node) {
    Vec2 from = node.ToWorld(node.Area().Min()).Flat(), size = node.ToWorld(node.Area().Max()).Flat() - from;
    return {from.X, from.Y, size.X, size.Y};
}

struct BubbleGame : TestRoom {
    BubbleGame() : TestRoom({}) {}

    void Enter(int roomId) {
        auto& downloads = RoomResDownloadUtil::I();
        downloads.StartDownload(roomId, nullptr, nullptr);
        REQUIRE(RunUntil([&] { return !downloads.IsRoomDownloading(roomId, nullptr, nullptr); }));
        auto& rooms = Gameplay::RoomManager::Instance();
        rooms.GetRoom(roomId)->Data().GetStorageRoom().AlreadyClean = true;
        bool isThere = false;
        rooms.ExitRoom();
        rooms.EnterRoom(roomId, [&] { isThere = true; });
        REQUIRE(RunUntil([&] { return isThere; }));
        UIMainGroupController::Show();
        Frames(3);
    }

    // Those on offer, where they come to rest.
    std::vector<Ref<Node>> Bubbles() {
        auto window = UIDecorationMainController::Opened();
        window->UpdateBubbles();
        std::vector<Ref<Node>> bubbles;
        for (auto& [id, row] : Shown().Data().SuggestNodesDic()) bubbles.push_back(window->GetBubbleTransform(id));
        for (const Ref<Node>& bubble : bubbles) Tween::CompleteAll(*bubble);
        return bubbles;
    }

    // The columns count in full, however few buttons they have now.
    void CheckBubbles() {
        Node& home = UIMainGroupController::Instance()->Host();
        auto bubbles = Bubbles();
        for (const Ref<Node>& bubble : bubbles) {
            CAPTURE(bubble->Name);
            for (const char* part : {"Root/Entrance/Area1", "Root/Entrance/Area2", "Root/Bottom", "Root/HeadRoot",
                                     HomePaths::Deliveries, HomePaths::Menu}) {
                CHECK_MESSAGE(!PlaceInWorld(*bubble).Overlaps(PlaceInWorld(*home.Find(part))), std::string(part));
            }
            for (const Ref<Node>& other : bubbles) {
                CHECK((other == bubble || !PlaceInWorld(*other).Contains(bubble->Position().Flat())));
            }
        }
    }

    // False when there was nothing left.
    static bool FurnishAllOnOffer() {
        auto offered = Shown().Data().SuggestNodesDic();
        for (auto& [id, row] : offered) {
            Shown().Data().BuyNodeSuccess(id);
            Shown().SetSelectedItem(id, Format("{0}_1", id));
            Shown().Data().SetNodeStatus(id, RoomNode::HaveItemPurchased);
        }
        return !offered.empty();
    }
};

}  // namespace

TEST_CASE("no bubble of any room lies under home's buttons or under another bubble, whatever the screen's shape") {
    constexpr int cupRooms[] = {601, 602, 603}, widths[] = {1000, 1334, 1750};
    BubbleGame game;
    for (auto& [id, room] : DataVisiter::Instance().GetRooms()) {
        if (room->Start_Node <= 0 || (Gameplay::RoomManager::IsEventRoom(id) && !std::ranges::count(cupRooms, id)))
            continue;
        CAPTURE(room->id);
        game.Enter(id);
        int rounds = 0;
        do {
            for (int width : widths) {
                CAPTURE(width);
                Screen::Instance().Resize(width, 750);
                game.Frames(2);
                game.CheckBubbles();
            }
        } while (game.FurnishAllOnOffer() && ++rounds < room->SumNodeCount);
        CHECK(game.Shown().OwnNodeCount() == game.Shown().NodeCount());
    }
}
