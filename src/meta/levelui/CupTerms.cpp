#include "meta/levelui/CupTerms.h"

#include "level/ClientMgr.h"
#include "meta/cup/Model.h"

bool CupTerms::IsCupMap() { return ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup; }

CupTerms CupTerms::Now() {
    using Cup = ChallengeCup::Model;
    if (!IsCupMap()) return {};
    auto reward = Cup::GetChallengeCupReward();
    return {.IsEnabled = Cup::CheckChallengeCupEnable(),
            .EntryFee = Cup::GetCostCoin(),
            .TokenId = Cup::CurrencyId(),
            .TokensWon = Cup::Instance().DecoCoinAddNum,
            .VideoTokens = (reward ? reward->DecoTokenAdFactor : 1) * float(Cup::GetDecoTokenAdNumber())};
}
