/*
 * Keeps one whole number for each fact in a map keyed by name, the form in which ExpressionParser
 * takes it. Clear, which the constructor calls, puts every name in, and later writes pass
 * FitsFact, which lets only an int through. Reads rely on both: they take the int out without
 * checking for a missing name or another type.
 */
#include "level/facts/LevelMetaData.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"

// In the order of DataType, whose value is the index here. The assertion below compares only the
// counts, so it won't notice two names that have changed places.
static constexpr const char* FactNames[] = {
    "CheckIn",           "MatchRoom",
    "MakeFood",          "CompleteOrder",
    "CleanRoom",         "Likes",
    "LikesMiss",         "Smiles",
    "SmilesMiss",        "Coins",
    "PassLevel",         "DropItem",
    "DropOrder",         "CancelStep",
    "UseItemShoe",       "UseItemHourglass",
    "UseItemDoubleCoin", "UseItemPhonograph",
    "UseItemMagicWand",  "LevelGift1",
    "LevelGift2",        "LevelGift3",
    "InvitedGuest",
};
static_assert(std::size(FactNames) == size_t(LevelMetaData::DataType::InvitedGuest) + 1);

static bool FitsFact(LevelMetaData::DataType fact, const FactValue& value) {
    // In the order of FactValue's alternatives, because value.index() picks the name.
    static constexpr const char* typeNames[] = {"int", "float", "double", "text"};
    if (size_t(fact) >= std::size(FactNames)) {
        Ferrunkit::DebugUtil::LogError("data type:{0} cannot be found", int(fact));
        return false;
    }
    if (std::holds_alternative<int>(value)) return true;
    Ferrunkit::DebugUtil::LogError("error value type, expect:{0} got:{1}", typeNames[0], typeNames[value.index()]);
    return false;
}

void LevelMetaData::Clear() {
    for (const char* name : FactNames) _data[name] = 0;
}

int LevelMetaData::GetData(DataType fact) const {
    return size_t(fact) < std::size(FactNames) ? std::get<int>(_data.find(FactNames[size_t(fact)])->second) : 0;
}

std::optional<int> LevelMetaData::GetData(std::string_view name) const {
    if (auto fact = _data.find(name); fact != _data.end()) return std::get<int>(fact->second);
    auto number = ToNumber<int>(name);
    // The cast turns a negative number into a huge one, so a single comparison rejects both ends:
    // "4" is CleanRoom, while "-1" and "23" are no fact.
    if (!number || size_t(*number) >= std::size(FactNames)) return std::nullopt;
    return GetData(DataType(*number));
}

void LevelMetaData::SetData(DataType fact, const FactValue& value) {
    if (FitsFact(fact, value)) _data[FactNames[size_t(fact)]] = value;
}

void LevelMetaData::AddData(DataType fact, const FactValue& value) {
    // Checked before the sum is made, as std::get would throw on any other type.
    if (FitsFact(fact, value)) SetData(fact, GetData(fact) + std::get<int>(value));
}

bool LevelMetaData::CalExpression(std::string_view condition) const {
    return condition.empty() || ExpressionParser::GetResult(condition, _data);
}
