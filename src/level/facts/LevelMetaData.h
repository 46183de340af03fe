#pragma once
#include <optional>

#include "level/facts/ExpressionParser.h"

// What has happened in the running level, counted so that missions can ask for it by name.
//   level.metaData.AddData(LevelMetaData::DataType::CleanRoom, 1);
class LevelMetaData {
public:
    enum class DataType {
        CheckIn,
        MatchRoom,
        MakeFood,
        CompleteOrder,
        CleanRoom,
        Likes,
        LikesMiss,
        Smiles,
        SmilesMiss,
        Coins,
        PassLevel,
        DropItem,
        DropOrder,
        CancelStep,
        UseItemShoe,
        UseItemHourglass,
        UseItemDoubleCoin,
        UseItemPhonograph,
        UseItemMagicWand,
        LevelGift1,
        LevelGift2,
        LevelGift3,
        InvitedGuest,
    };

    LevelMetaData() { Clear(); }
    void Clear();

    int GetData(DataType fact) const;
    std::optional<int> GetData(std::string_view name) const;  // or its number as a text

    // All facts are whole numbers: any other value is logged and left out.
    void SetData(DataType fact, const FactValue& value);
    void AddData(DataType fact, const FactValue& value);

    // "[PassLevel]=1&&[Likes]>=5"; an empty one holds. Throws ExpressionError.
    bool CalExpression(std::string_view condition) const;

private:
    Facts _data;
};
