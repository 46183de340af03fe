/*
 * Cuts diamond rewards for players in a table of limits and keeps the sum held back in the save.
 * Init merges two config lists into that table. FixDiamondCount looks the player up, works out the
 * cut and, when it takes effect, books it through HoldBack, as AddDebts does. OnPurchase sets a
 * saved status that brings later cuts to 0.
 */
#include "player/wallet/DebtsModel.h"

#include <algorithm>

#include "app/core/StartStep.h"
#include "config/features/RewardConfigs.h"
#include "config/hub/StoreModules.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "save/Save.h"

namespace Debts {

namespace Hub = Tamberlo::ConfigHub::Debts;

static const Registered<StartStep> NAMELESS{{"Debts.Model", [] { Model::Instance().Init(); }}};

static Row<Hub::Base> Rules() {
    auto rows = Hub::DebtsConfigManager::Instance().GetConfig<Hub::Base>();
    return rows.empty() ? nullptr : rows.front();
}

static float PaidShare(const Hub::Base& rules) { return rules.Rate < 0.01f || rules.Rate > 0.99f ? 0.3f : rules.Rate; }

static void HoldBack(int diamonds, const std::string& note) {
    StorageHotel& hotel = Save::Hotel();
    hotel.UserDebts = hotel.UserDebts + diamonds;
    ZovuzAD::SendGameEvent("GAME_EVENT_DEBTS", note, std::to_string(diamonds), std::to_string(hotel.UserDebts),
                           std::to_string(HotelDiamondModel::Instance().DiamondNumber()));
}

void Model::Init() {
    auto& feature = Tamberlo::Config::Debts::DebtsConfigManager::Instance();
    feature.InitConfig();
    _limits.clear();
    for (auto& rows : {feature.DebtConfigList, Hub::DebtsConfigManager::Instance().GetConfig<Hub::DebtConfig>()}) {
        // A row of the second list replaces one of the first for the same player.
        for (auto& row : rows) _limits[row->UserId] = {row->Debt, row->Repay};
    }
}

int Model::FixDiamondCount(int count, bool takeEffect) {
    if (count <= 1 || _limits.empty()) return count;
    auto found = _limits.find(Save::Common().PlayerId);
    auto rules = Rules();
    if (found == _limits.end() || !rules) return count;
    const Limit limit = found->second;
    if (rules->CleanlyDiamond >= limit.Debt) return count;

    StorageHotel& hotel = Save::Hotel();
    int debts = hotel.UserDebts;
    // A full debt drops to a lower Repay, which makes room for new cuts: with Debt 100 and Repay
    // 40, debts of 100 become 40. With takeEffect this is saved even if the balance check below
    // then pays in full.
    if (debts >= limit.Debt && limit.Debt >= rules->V2ResetCount) debts = std::min(debts, limit.Repay);
    if (takeEffect) hotel.UserDebts = debts;
    int broke = Save::Common().RevenueUSDCents != 0 ? rules->BrokeDiamondRich : rules->BrokeDiamondFree;
    if (debts >= limit.Debt || HotelDiamondModel::Instance().DiamondNumber() <= broke) return count;

    int cut = int((1 - PaidShare(*rules)) * float(count));
    if (cut < 1) return count;
    // The cut stays within the room left under the limit, and at least 1 diamond is paid. At a
    // paid share of 0.5, 9 diamonds give a cut of 4 and pay 5.
    cut = hotel.UserDebtsStatus > 0 ? 0 : std::min({cut, limit.Debt - debts, count - 1});
    if (takeEffect) HoldBack(cut, hotel.UserDebtsStatus != 0 ? "on" : "off");
    return count - cut;
}

void Model::AddDebts(int debtsOrigin, int debtsTotal) {
    if (debtsTotal > 0) HoldBack(debtsTotal, std::to_string(debtsOrigin));
}

void Model::OnPurchase() {
    if (Save::Hotel().UserDebtsStatus < 1) Save::Hotel().UserDebtsStatus = 1;
}

}  // namespace Debts
