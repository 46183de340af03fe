#include "events/gifts/ChainGame.h"

using namespace TestChains;

static void MeetEveryAnswer(const GiftChain& chain, size_t place, int worth) {
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        ChainGame game(chain);
        game.Open();
        for (size_t before = 0; before < place; ++before) game.Get(before);
        int diamonds = Diamonds();
        game.Pick(place);
        Pay(game, payment, [&] {
            if (payment == Payment::Late) game.Close();
        });
        if (payment == Payment::Paid) game.SeeChest();
        game.FetchList();
        CHECK(Diamonds() - diamonds == (IsPaid(payment) ? worth : 0));
        CHECK(game.Gifts().GetGiftStatus(place) == (IsPaid(payment) ? Received : Unlocked));
        CHECK(game.Gifts().GetGiftStatus(place + 1) == (IsPaid(payment) ? Unlocked : Locked));
        CHECK(UIMask::MaskCount() == 0);
    }
}

TEST_CASE("whatever the store answers, a pack of a chain is paid once or not at all, and input is free") {
    SUBCASE("stage gift") { MeetEveryAnswer(Activity::StageGiftChain, 0, 62); }
    SUBCASE("corsair") { MeetEveryAnswer(Activity::CorsairGiftChain, 0, 100); }
    SUBCASE("independence day") { MeetEveryAnswer(Activity::IndependenceDayChain, 1, 62); }
}
