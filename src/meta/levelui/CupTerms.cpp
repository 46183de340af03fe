#include "meta/levelui/CupTerms.h"

#include "level/ClientMgr.h"

bool CupTerms::IsCupMap() { return ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup; }

CupTerms CupTerms::Now() {
    auto& hosts = Registered<CupHost>::All();
    return IsCupMap() && !hosts.empty() ? hosts.front().Terms() : CupTerms();
}

void CupTerms::TellLevelEntered() {
    for (const CupHost& host : Registered<CupHost>::All()) host.OnLevelEntered();
}
