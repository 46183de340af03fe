/*
 * Works out what the journal shows of a hotel: its picture, name, rating and guests' comments.
 * Nothing is kept between calls; the answers come from the configuration and the present
 * reputation.
 */
#include "meta/journal/JournalContent.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Format.h"
#include "player/progress/HotelReputationModel.h"
#include "ui/texts/LocalizationManager.h"

SpritePtr JournalContent::Picture(const char* folder, int mapId, const std::string& name) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    if (auto own = resources.LoadResource<Sprite>(Format("Textures/{0}/{1}", folder, name))) return own;
    return resources.LoadResource<Sprite>(Format("UI/TarvikMaps/Map{0}/{1}", mapId, name));
}

std::string JournalContent::Name(int mapId) { return Localized(WorldConfigModel::GetConfigMap(mapId)->MapName); }

std::string JournalContent::Rating(int stars) {
    auto& ratings = HotelConfigManager::Instance().HotelGlobalConfig->HotelStarRatingDescription;
    // Stars count from 1 and the texts from 0: with five texts, 3 stars take entry 2, and 7 stars
    // the last one, entry 4.
    if (stars < 1 || ratings.empty()) return Localized("UI_journal_rating_0");
    return Localized(ratings[std::min(size_t(stars), ratings.size()) - 1]);
}

// Of those that the hotel's present level has.
static size_t CommentsRevealed(int mapId) {
    constexpr float sharePerComment = 0.2f;
    const auto& fame = HotelReputationModel::Instance();
    int needed = fame.GetToNextLvExp(mapId);
    // SIZE_MAX stands for all of them. Leaving here also keeps a zero out of the division below.
    if (fame.GetCurLv(mapId) >= fame.GetMaxLevel(mapId) || needed <= 0) return SIZE_MAX;
    float share = float(std::max(fame.GetCurLvExp(mapId), 0)) / float(needed);
    // The 1 gives a comment before any progress: 0 of 100 reveals 1, and 50 of 100 reveals 2 + 1 =
    // 3.
    size_t count = size_t(share / sharePerComment) + 1;
    Ferrunkit::DebugUtil::Log("当前经验进度:{0},增加评论个数:{1}", share, count);
    return count;
}

std::vector<int> JournalContent::CommentIds(int mapId) {
    const auto& fame = HotelReputationModel::Instance();
    auto& own = WorldConfigModel::GetConfigMap(mapId)->CommentIdList;
    std::vector<int> ids(own.begin(), own.end());
    for (int level = 0, reached = fame.GetCurLv(mapId); level <= reached; ++level) {
        auto row = fame.GetReputationConfig(mapId, level);
        if (!row) continue;
        // Levels already passed give all their comments, the present one just those revealed. The
        // list's own size keeps copy_n within bounds.
        size_t count = std::min(row->CommentIdList.size(), level < reached ? SIZE_MAX : CommentsRevealed(mapId));
        std::copy_n(row->CommentIdList.begin(), count, std::back_inserter(ids));
    }
    // With own comments 1 and 2, then 3 from level 0, then 4 and 5 revealed at level 1, the result
    // is 5, 4, 3, 2, 1.
    std::ranges::reverse(ids);
    return ids;
}
