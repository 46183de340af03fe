#include "services/mail/OpenClaims.h"

#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "error_code.pb.h"
#include "save/Save.h"

using namespace Ferrunkit::Network::API::Protocol;

std::string OpenClaims::Key() const { return Format("{0}_{1}", _preference, Save::Common().PlayerId.Get()); }

Json OpenClaims::Read() const {
    Json claims = Json::Parse(Preferences::Instance().GetText(Key()));
    return claims.IsObject() ? claims : Json::Object();
}

void OpenClaims::Begin(const std::string& id, Json reward) {
    Json claims = Read();
    _underWay[id] = claims.Has(id);
    claims.Set(id, std::move(reward));
    Preferences::Instance().SetText(Key(), claims.Write());
    Preferences::Instance().Flush();
}

void OpenClaims::Strike(const std::string& id) {
    Json claims = Read();
    if (!claims.Remove(id)) return;
    Preferences::Instance().SetText(Key(), claims.Write());
    SaveState::Instance().SyncForce = true;  // the note goes in the same writing that has the reward
}

void OpenClaims::End(const std::string& id) {
    _underWay.erase(id);
    Strike(id);
}

void OpenClaims::Fail(const std::string& id, ErrorCode code) {
    bool mayHaveArrived = code == HTTP_ERROR || code == HTTP_TIMEOUT_ERROR || code == UNKNOWN_ERROR;
    auto claim = _underWay.extract(id);
    if (claim && !claim.mapped() && !mayHaveArrived) Strike(id);
}

std::vector<JsonMember> OpenClaims::Settle(const Delegate<bool(const std::string&)>& isListed) {
    const Json claims = Read();
    std::vector<JsonMember> given;
    for (const JsonMember& claim : claims.Members()) {
        if (IsUnderWay(claim.Name)) continue;
        Strike(claim.Name);
        if (!isListed(claim.Name)) given.push_back(claim);
    }
    return given;
}
