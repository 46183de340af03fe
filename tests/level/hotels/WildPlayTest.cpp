#include "level/Player.h"
#include "level/WildPlay.h"
#include "level/hotels/ShippedHotels.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/WorkContainer.h"

namespace {

// Nothing is forbidden, and there is time enough: such a level ends only when its last guest has been seen off.
void MakeLenient(HotelLevelConfig& level) {
    level.TimeOut = 580;
    level.ObjectiveValue = 0;
    level.FailType = {};
}

void PlayWildlyAndGoOn(const ShippedHotel& hotel) {
    constexpr float LongestLevel = 400;
    TestHotels game(hotel);
    Random chance(uint64_t(hotel.MapId) * LongRun::Seed());
    for (double seconds : LongRun::IsOn() ? std::vector{12, 31, 55} : std::vector{31}) {
        game.Enter(hotel.LevelId(hotel.Sample.back()), {.Change = &MakeLenient});
        PlayWildly(game, chance, seconds);
        game.Level().Pause();
        game.Quit();
    }

    game.Enter(hotel.LevelId(hotel.Sample.back()), {.Change = &MakeLenient});
    CHECK(game.Map().AllGuestsInMap.empty());
    for (const auto& room : game.Map().GetAllRooms()) CHECK_FALSE(room->SomeOne);
    PlayWildly(game, chance, LongRun::IsOn() ? 45 : 30);
    auto queues = game.Map().Host().GetAll<WorkContainer>();
    auto isDone = [](const Ref<WorkContainer>& queue) { return !queue->IsWorking() && queue->WorkListCount() == 0; };
    CHECK(game.RunUntil([&] { return std::ranges::all_of(queues, isDone); }, 25));
    CHECK(Player(game).Play());
    CHECK(game.Level().LevelPassTime < LongestLevel);
}

}  // namespace

TEST_CASE("in every hotel wild taps, pauses and restarts leave nobody stuck") { ForEachHotel(&PlayWildlyAndGoOn); }
