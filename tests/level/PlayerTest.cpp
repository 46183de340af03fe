/*
 * Plays one level four times, each time giving the player a single bad habit, and expects a loss.
 * Where the habit breaks a forbidden condition, that condition must also be the one reason
 * recorded.
 */
#include "level/Player.h"

#include "level/TestLevel.h"
#include "level/rooms/RoomComponent.h"

TEST_CASE("a level is lost by doing nothing, by dawdling, and by what it forbids") {
    struct Case {
        const char* Name;
        std::function<void(Player&)> Habit;
        eFaildConditionType Forbidden = eFaildConditionType::None;
    };
    const Case cases[] = {
        {"nothing", [](Player& player) { player.Neglects = [](const Chore&) { return true; }; }},
        {"dawdling", [](Player& player) { player.SecondsPerTap = 8; }},
        {"no orders",
         [](Player& player) {
             // Chores without an item, or less urgent than Waiting, are still done, so the loss
             // comes from missed orders and not from idleness.
             player.Neglects = [](const Chore& chore) { return chore.ItemId && chore.Urgency >= Chore::Waiting; };
         },
         eFaildConditionType::MissOrder},
        {"any room", [](Player& player) { player.MindsRoomTypes = false; }, eFaildConditionType::UnmathchRoom},
    };
    for (const Case& one : cases) {
        CAPTURE(std::string(one.Name));
        TestLevel game(11005);
        game.Level().FaildConditions = {one.Forbidden};
        Player player(game);
        one.Habit(player);
        CHECK_FALSE(player.Play());
        if (one.Forbidden != eFaildConditionType::None) CHECK(game.Level().FaildReason == std::vector{one.Forbidden});
    }
}
