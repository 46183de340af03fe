// What CommonUtils makes of numbers and colours.

#include "app/util/StringExtension.h"
#include "app/util/TextUtils.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Text.h"
#include "ui/common/CommonUtils.h"

int CommonUtils::RandomWeightIndex(const std::vector<int>& weights) {
    return Random::Instance().PlaceByWeight(weights);
}

int CommonUtils::ToInt32(std::string_view text, int otherwise) { return ToNumber<int>(Trim(text)).value_or(otherwise); }

Color CommonUtils::HexToColor(std::string text) {
    // The colour is filled up with 0 before the alpha is filled up with F: "ABC" becomes "ABC000",
    // then "ABC000FF". Anything beyond eight digits is cut off.
    if (text.size() < 6) text.resize(6, '0');
    text.resize(8, 'F');
    return StringExtension::HexToColor(text);
}

int64_t CommonUtils::GetUtcNow() { return Ferrunkit::Utils::GetTimeStamp(); }
