/*
 * Converts a player's place on a board between the server's message, the save and the form that
 * the window shows. The local player's entry starts as CData::Of, which packs the current looks
 * into Extra as JSON, and Unranked makes it a row that can stand in until the server ranks the
 * player.
 */
#include "services/leaderboard/Entries.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Json.h"
#include "leaderboard_common.pb.h"
#include "save/Save.h"
#include "services/leaderboard/Utils.h"

namespace Leaderboard {

SData SData::Parse(const Ferrunkit::Network::API::Protocol::LeaderboardEntry& entry) {
    return {entry.leaderboard_entry_id(), entry.score(), entry.rank(), entry.extra(), entry.updated_at()};
}

void SData::ToStorage(StorageLeaderboardEntry& saved) const {
    saved.Extra = Extra;
    // The rank is narrowed to the save's int; the id and the update time aren't saved.
    saved.Rank = int(Rank);
    saved.Score = Score;
}

CData CData::Of(uint64_t score) {
    return {std::to_string(Utils::GetPlayerId()), score, ExtraInfoBase::GetCurrent().Serialize()};
}

// The server clock runs in milliseconds and UpdateTime in seconds, hence the division.
SData CData::Unranked() const { return {Id, Score, ConstDefine::ERROR_RANK, Extra, Utils::GetServerTime() / 1000}; }

ExtraInfoBase ExtraInfoBase::GetCurrent() {
    const StorageGameProfile& profile = Save::Hotel().GameProfileData;
    ExtraInfoBase info{profile.CurIconId, profile.CurFrameId, {}};
    // A player without a nickname keeps Name unset, which Serialize writes as null and Parse reads
    // back as unset, so it stays distinct from an empty text.
    if (!profile.NickName->empty()) info.Name = profile.NickName.Get();
    return info;
}

ExtraInfoBase ExtraInfoBase::Parse(std::string_view serverExtra) {
    std::string error;
    const Json read = Json::Parse(serverExtra, &error);
    if (!error.empty()) Ferrunkit::DebugUtil::Log("a player's looks can't be read: {0}", error);
    ExtraInfoBase info{read["Portrait"].Int(), read["Frame"].Int(), {}};
    if (read["Name"].IsText()) info.Name = read["Name"].Text();
    return info;
}

std::string ExtraInfoBase::Serialize() const {
    return Json::Object({{"Portrait", Portrait}, {"Frame", Frame}, {"Name", Name ? Json(*Name) : Json(nullptr)}})
        .Write();
}

}  // namespace Leaderboard
