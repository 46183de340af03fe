#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/buses/EventDispatcher.h"

namespace Leaderboard {

class LeaderboardEntity;

enum class CategoryType { Level, Pet, FishPool, Fashion, Decoration, LimitTimeLevel };

// A kind of progress by which boards rank their players.
struct ScoreCategory {
    CategoryType Type;
    const char* Name;                      // in the tables
    std::vector<const char*> EventKeys{};  // after which the score may be another
    // With update, an event has just been counted. None: no board of this kind is open to anybody.
    uint64_t (*CalcLocalScore)(const LeaderboardEntity& board, bool update) = nullptr;
    bool (*FilterEvent)(const LeaderboardEntity& board, const BaseEvent& event) = nullptr;  // none: all count
    const char* LocaleScoreLabel = "UI_leaderboard_integral";
    const char* ScoreText;
    const char* EntryRes = nullptr;  // the template of its rows

    static const ScoreCategory& Of(CategoryType type);
    static const ScoreCategory* Find(std::string_view name);

    bool Supported() const { return CalcLocalScore; }
    std::string GetLocaleScore(uint64_t score) const;
    bool UpdateScore(const LeaderboardEntity& board, const BaseEvent& event) const;  // true: the server has another
};

}  // namespace Leaderboard
