#include "TestGame.h"
#include "config/hub/StoreModules.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/DebtsModel.h"

TEST_CASE("diamonds are held back only from those whom the table names, who are rich, and who never bought anything") {
    namespace Hub = Tamberlo::ConfigHub::Debts;
    struct Case {
        std::string Name;
        int Player = 7, Owed = 0, Balance = 2500, Cents = 0, Status = 0, PardonFrom = 100'000, Reward = 50;
        float Rate = 0.5f;
        int Paid, OwedAfter;
    };
    const Case cases[] = {
        {.Name = "half", .Paid = 25, .OwedAfter = 25},
        {.Name = "up to the limit", .Owed = 480, .Paid = 30, .OwedAfter = 500},
        {.Name = "at the limit", .Owed = 500, .Paid = 50, .OwedAfter = 500},
        {.Name = "pardoned", .Owed = 500, .PardonFrom = 500, .Paid = 25, .OwedAfter = 125},
        {.Name = "another player", .Player = 8, .Paid = 50, .OwedAfter = 0},
        {.Name = "poor", .Balance = 500, .Paid = 50, .OwedAfter = 0},
        {.Name = "poor for a payer", .Balance = 2000, .Cents = 99, .Paid = 50, .OwedAfter = 0},
        {.Name = "has bought", .Status = 1, .Paid = 50, .OwedAfter = 0},
        {.Name = "a single one", .Reward = 1, .Paid = 1, .OwedAfter = 0},
        {.Name = "no such rate", .Reward = 15, .Rate = 2, .Paid = 5, .OwedAfter = 10},
    };
    TestGame game;
    auto& tables = Hub::DebtsConfigManager::Instance();
    tables.GetConfig<Hub::DebtConfig>().push_back(Row(Hub::DebtConfig{.UserId = 7, .Debt = 500, .Repay = 100}));
    Debts::Model& debts = Debts::Model::Instance();
    debts.Init();
    for (const Case& one : cases) {
        CAPTURE(one.Name);
        tables.GetConfig<Hub::Base>()[0]->Rate = one.Rate;
        tables.GetConfig<Hub::Base>()[0]->V2ResetCount = one.PardonFrom;
        Save::Common().PlayerId = one.Player;
        Save::Common().RevenueUSDCents = one.Cents;
        Save::Hotel().UserDebts = one.Owed;
        Save::Hotel().UserDebtsStatus = one.Status;
        HotelDiamondModel::Instance().SetDiamondNumber(one.Balance);
        CHECK(debts.FixDiamondCount(one.Reward, false) == one.Paid);
        CHECK(Save::Hotel().UserDebts == one.Owed);
        CHECK(debts.FixDiamondCount(one.Reward, true) == one.Paid);
        CHECK(Save::Hotel().UserDebts == one.OwedAfter);
    }
}
