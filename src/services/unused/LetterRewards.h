#pragma once
#include "engine/data/Fields.h"

// A letter that brings a reward, as a server would write it.
struct LetterRewards {
    struct RewardContent {
        int energy = 0, diamond = 0, coin = 0;
        FIELDS(RewardContent, energy, diamond, coin)
    };
    struct Info {
        std::string title, message;
        FIELDS(Info, title, message)
    };

    std::string _id, updatedAt, createdAt;
    int playerId = 0;
    RewardContent content;
    Info info;
    int type = 0, status = 0, __v = 0;
    FIELDS(LetterRewards, _id, updatedAt, createdAt, playerId, content, info, type, status, __v)
};
