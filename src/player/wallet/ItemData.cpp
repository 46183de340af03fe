/*
 * Turns config text into items and an item into the amount shown to the player. ParseList cuts the
 * text at each semicolon and hands every piece to Parse, which reads an id and a count.
 */
#include "player/wallet/ItemData.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Text.h"
#include "player/wallet/UserData.h"

ItemData ItemData::Parse(std::string_view text) {
    if (text.empty() || text == "0") return {};
    size_t comma = text.find(',');
    if (comma == text.npos) {
        Ferrunkit::DebugUtil::LogError("an item without its count, cfg:{0}", text);
        return {};
    }
    // Each number ends at the next comma, so "150,20,7" gives 150 and 20; what isn't a number
    // becomes 0.
    auto number = [](std::string_view rest) { return ToNumber<int>(Trim(rest.substr(0, rest.find(',')))).value_or(0); };
    return {number(text), number(text.substr(comma + 1))};
}

std::vector<ItemData> ItemData::ParseList(std::string_view text) {
    std::vector<ItemData> items;
    // The <= lets an empty last piece through: "150,20;" gives two items, the second with id and
    // count 0.
    for (size_t from = 0; from <= text.size();) {
        size_t end = std::min(text.find(';', from), text.size());
        items.push_back(Parse(text.substr(from, end - from)));
        from = end + 1;
    }
    return items;
}

std::string ItemData::GetValueTextFormat() const {
    bool isTime = Id == Gameplay::UserData::infinity_energy;
    return isTime ? Framework::TimeUtils::GetTimeString(Count, true) : Format("{0:N0}", Count);
}
