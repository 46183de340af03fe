#pragma once
#include "TestGame.h"
#include "services/store/payments/PaymentSheet.h"
#include "services/store/payments/PretendStore.h"

// How a purchase ends.
enum class Payment {
    Paid,
    Cancelled,     // the notice of that has been closed
    Failed,        // the payment is declined
    Late,          // paid, but the game hears of it when its spinner has long given up
    Never,         // the store stays silent
    AfterRestart,  // paid; the power fails before the game hears of it
};
inline constexpr Payment AllPayments[] = {Payment::Paid, Payment::Cancelled, Payment::Failed,
                                          Payment::Late, Payment::Never,     Payment::AfterRestart};
inline bool IsPaid(Payment payment) {
    return payment == Payment::Paid || payment == Payment::Late || payment == Payment::AfterRestart;
}

// Ends the purchase that has just been started, on the store's sheet. Afterwards the game has heard all that it ever
// will; flights may still be under way. Meanwhile is what happens between the sheet and the answer.
//
//   game.Click("BuyButton");
//   Pay(game, Payment::Late, [&] { game.Click("CloseButton"); });
inline void Pay(TestGame& game, Payment payment = Payment::Paid, const std::function<void()>& meanwhile = nullptr) {
    constexpr float prompt = 0.3f, spinner = 31, late = 20 + spinner, never = 1e9f;
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(PaymentSheet::Path)); }, 3));
    bool isSilent = payment == Payment::Never || payment == Payment::AfterRestart;
    PretendStore::Instance().AnswerDelay = isSilent ? never : payment == Payment::Late ? late : prompt;
    game.Click(IsPaid(payment)              ? "PaymentSheet/Root/Pay"
               : payment == Payment::Failed ? "PaymentSheet/Root/Decline"
                                            : "PaymentSheet/Root/Cancel");
    game.Frames(2);
    PretendStore::Instance().AnswerDelay = prompt;
    if (payment == Payment::Late || payment == Payment::Never) game.Run(spinner);
    if (meanwhile) meanwhile();

    const uint32_t purchases = Save::Common().RevenueCount;
    if (payment == Payment::AfterRestart) game.CutOff();
    if (IsPaid(payment)) {
        REQUIRE(game.RunUntil([&] { return Save::Common().RevenueCount > purchases; }, late));
    } else {
        game.Run(prompt);
    }
    game.Frames(3);
    if (payment == Payment::Cancelled) {
        game.Click("ButtonGroup/YesButton");
        game.Run(0.5);
    }
}
