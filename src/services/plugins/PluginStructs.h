#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Delegate.h"

// The plug-in layer: all that stands between the game and the services of others.
namespace Tivlet {

namespace Constants {

enum ErrorCode {
    kErrorSuccess,
    kErrorHasInProgress,
    kErrorNetworkError,
    kErrorUserCanceled,
    kErrorParameterError,
    kErrorUnknown,
    kErrorPluginMalformed,
    kErrorNotSupported,
    kErrorChannelError,
    kErrorNotInitialize,
    kErrorNotLogin,
    kErrorTokenExpired,
    kErrorTargetNotFound,
    kErrorDelayed,
    kErrorNotReady,
    kErrorAppleCredentialsRevoked,
};
enum LoginStatus { kLoginStatusNotLogin, kLoginStatusGuestLogin, kLoginStatusUserLogin, kLoginStatusUnknown };
enum UserPermission {
    kUserPermissionLoginToken = 1,
    kUserPermissionBasicInfo,
    kUserPermissionPublish,
    kUserPermissionFriendList,
};
enum ProductType { kProductTypeSubscript = 1, kProductTypeConsume, kProductTypeUnknown };

// In the messages of a platform's own code: between the fields of a record, and between the parts of a message.
inline constexpr char kStructDelimiter = '\1', kKestleSendMessageDelimiter = '\2';

// The names of plug-ins.
inline constexpr const char *Admob = "Admob", *AdColony = "AdColony", *Audience = "AudienceNetWork",
                            *Chartboost = "Chartboost", *AppLovin = "AppLovin", *Adjust = "Adjust",
                            *IronSource = "IronSource", *KestleAds = "KestleAds", *FaceBook = "FaceBook",
                            *FireBase = "FireBase", *OneSignal = "OneSignal", *MAX = "MAX", *Apple = "Apple",
                            *Tapjoy = "Tapjoy", *APT = "AndroidPerformanceTuner";

}  // namespace Constants

enum class AD_Type { Unknown, Interstitial, RewardVideo, CrossPromotion, Banner, OfferWall, Mrec, Count };
enum class AD_Event_Type { Impression, Click };

// Which provider it is.
struct PluginDefine {
    std::string m_PluginParam;  // its key with the service: never log it
    std::string m_PluginName, m_PluginVersion;

    std::string ToString() const;  // holds the key
};

struct SDKError {
    int err = Constants::kErrorSuccess;
    int channelErrno = 0;  // the service's own number
    std::string errmsg;

    std::string ToString() const;
};

// One advert that a provider has loaded, or one that is asked about.
struct AdsUnitDefine {
    std::string m_PluginParam, m_PluginName, m_Placement;
    AD_Type m_Type = AD_Type::Unknown;
    bool m_DestorySelf = true;  // it is used up when it has been played
    float m_EcpmFloor = 0;      // the least that a thousand showings bring in
    int m_Weight = 0;
    bool m_Need_Reward = false;  // it was watched up to the reward

    // Of an offer wall.
    Delegate<void(bool)> show_pre_callback, show_post_callback;
    int m_wait_request_millisecond = 0;

    std::string GetKey() const { return m_PluginParam + "@" + m_PluginName; }
};

// The fields of records, as a platform's own code sends them. A field that should be a number and isn't throws.
using FieldTexts = std::span<const std::string>;

struct ProductInfo {
    std::string productId, description, title, localePrice;
    int productType = Constants::kProductTypeConsume;
    int price = 0;

    std::string ToString() const;
    std::vector<std::string> Encode() const;
    static std::optional<ProductInfo> Decode(FieldTexts fields, size_t startIndex);
    static std::vector<ProductInfo> DecodeMany(FieldTexts fields, size_t startIndex);
};

struct UserInfo {
    std::string userId, userName, userToken, email;
    int status = Constants::kLoginStatusNotLogin;
    std::vector<int> userPermissions;
    std::string appleIdentityToken, appleAuthorizationCode;

    static std::optional<UserInfo> Decode(FieldTexts fields, size_t startIndex);
};

namespace Util {

std::vector<std::string> DecodeKestleMessage(std::string_view message);
std::vector<std::string> DecodeStructString(std::string_view text);
std::string EncodeStructString(FieldTexts fields);
int Float01MapToInteger(float value01, int a_include, int b_include);  // only 0 gives the lower of the two
std::string RemoveEmojiFromString(std::string_view text);              // and all else beyond the basic plane

}  // namespace Util

}  // namespace Tivlet
