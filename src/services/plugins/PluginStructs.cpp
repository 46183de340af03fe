/*
 * Converts between the delimited text of a platform's own code and the records of the plug-in
 * layer. A message is split into parts, a part into fields, and the Decode functions read a record
 * from those fields at a given index. Products are strict about missing fields and users are
 * lenient, but both throw on a required number that can't be read.
 */
#include "services/plugins/PluginStructs.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "services/plugins/SDK.h"

namespace Tivlet {

// The number of fields that Encode writes and Decode reads; all three must change together. The
// order is id, type, price, description, title, and localePrice doesn't travel.
constexpr size_t FieldsOfProduct = 5;

// Keeps empty parts so that later fields stay at their index: "a,,b" gives three parts and "a,"
// gives two. Empty text gives none.
static std::vector<std::string> PartsOf(std::string_view text, char delimiter) {
    std::vector<std::string> parts;
    for (size_t from = 0; !text.empty() && from <= text.size();) {
        size_t to = std::min(text.find(delimiter, from), text.size());
        parts.emplace_back(text.substr(from, to - from));
        from = to + 1;
    }
    return parts;
}

static int NumberIn(const std::string& text) {
    if (auto number = ToNumber<int>(text)) return *number;
    throw std::invalid_argument("not a number: " + text);
}

std::string SDKError::ToString() const {
    return Format("[SDKPluginError err({0}), channelErrno({1}), errmsg({2})]", err, channelErrno, errmsg);
}

std::string PluginDefine::ToString() const {
    return Format("[PluginDefine pluginId({0}), pluginType({1}), pluginVersion({2}))]", m_PluginParam, m_PluginName,
                  m_PluginVersion);
}

std::string ProductInfo::ToString() const {
    return Format("[ProductInfo id:{0} title:{1} price:{2} localePrice:{3} type:{4} description:{5}]", productId, title,
                  price, localePrice, productType, description);
}

std::vector<std::string> ProductInfo::Encode() const {
    return {productId, std::to_string(productType), std::to_string(price), description, title};
}

std::optional<ProductInfo> ProductInfo::Decode(FieldTexts fields, size_t startIndex) {
    // Too few fields is the normal end for DecodeMany, not an error.
    if (fields.size() < startIndex + FieldsOfProduct) return std::nullopt;
    FieldTexts own = fields.subspan(startIndex);
    return ProductInfo{.productId = own[0],
                       .description = own[3],
                       .title = own[4],
                       .productType = NumberIn(own[1]),
                       .price = NumberIn(own[2])};
}

// Reads records back to back until fewer than five fields are left: twelve fields from index 0
// give the products at 0 and 5, and the last two are dropped.
std::vector<ProductInfo> ProductInfo::DecodeMany(FieldTexts fields, size_t startIndex) {
    std::vector<ProductInfo> products;
    for (size_t at = startIndex; auto product = Decode(fields, at); at += FieldsOfProduct) products.push_back(*product);
    return products;
}

std::optional<UserInfo> UserInfo::Decode(FieldTexts fields, size_t startIndex) {
    if (fields.empty()) return std::nullopt;
    // A field beyond the end reads as empty text, so a shorter record still gives a user.
    auto field = [&](size_t index) { return startIndex + index < fields.size() ? fields[startIndex + index] : ""; };
    UserInfo user{.userId = field(0), .userName = field(1), .userToken = field(2), .email = field(3)};
    // Read only when it is there, since empty text would throw; otherwise the user stays not
    // logged in.
    if (startIndex + 4 < fields.size()) user.status = NumberIn(field(4));
    for (const std::string& part : PartsOf(field(5), ',')) {
        if (auto permission = ToNumber<int>(part)) {
            user.userPermissions.push_back(*permission);
        } else {
            // A bad permission is logged and skipped, while a bad status throws.
            SDK::FormatError("UserInfo.Create ----> {0} is not a valid permission number", part);
        }
    }
    return user;
}

std::vector<std::string> Util::DecodeKestleMessage(std::string_view message) {
    return PartsOf(message, Constants::kKestleSendMessageDelimiter);
}

std::vector<std::string> Util::DecodeStructString(std::string_view text) {
    return PartsOf(text, Constants::kStructDelimiter);
}

// Puts a delimiter after each field and takes the last one off again. A field must not contain the
// delimiter, or decoding would split it.
std::string Util::EncodeStructString(FieldTexts fields) {
    std::string text;
    for (const std::string& field : fields) text += field + Constants::kStructDelimiter;
    if (!text.empty()) text.pop_back();
    return text;
}

// Takes the bounds in either order and rounds up: 0.5 between 5 and 2 gives 2 + ceil(1.5) = 4.
// Values above 1 are held at the upper bound; the value must not be negative, as nothing holds the
// lower one.
int Util::Float01MapToInteger(float value01, int a_include, int b_include) {
    auto [low, high] = std::minmax(a_include, b_include);
    return std::min(low + int(std::ceil(float(high - low) * value01)), high);
}

std::string Util::RemoveEmojiFromString(std::string_view text) {
    constexpr unsigned char LeadsFourBytes = 0xf0;
    std::string rest;
    for (size_t at = 0; at < text.size();) {
        // In UTF-8 a byte from 0xf0 on leads a sequence of four, which is skipped whole. The cast
        // is needed because char may be signed and would then compare as negative. Symbols of
        // three bytes stay in the text.
        if (static_cast<unsigned char>(text[at]) >= LeadsFourBytes) {
            at += 4;
        } else {
            rest += text[at++];
        }
    }
    return rest;
}

}  // namespace Tivlet
