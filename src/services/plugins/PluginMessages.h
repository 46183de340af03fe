// What a provider and a platform's own code may say to each other.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/plugins/PluginStructs.h"

namespace Tivlet {

namespace Constants {

// Numbered from 0 in this order, so a new service belongs at the end if the present numbers are to
// stay.
enum Service {
    kUnknownService,
    kOSUtilService,
    kPayService,
    kUserLoginService,
    kAdsService,
    kDataStatService,
    kLogService
};
// Starts at 1, so the 0 that a fresh MessageBase carries is no type at all. The values run on to
// 14 for the network status, and an insertion in the middle would shift those after it.
enum MessageType {
    kMessageTypeLoginOver = 1,
    kMessageTypeLogoutOver,
    kMessageTypeRefreshUserInfoOver,
    kMessageTypeChangePermissionOver,
    kMessageTypePayOver,
    kMessageTypeRestoreOver,
    kMessageTypeConsumeOver,
    kMessageTypeGetUnfinishedOver,
    kMessageTypeGetProductListOver,
    kMessageTypeAdsLoaded,
    kMessageTypeAdsWatched,
    kMessageTypeAdsPlayFinished,
    kMessageTypeAdsAvailabilityChanged,
    kMessageTypeNetworkStatusChanged,
};
// The lower the number, the more urgent: 1 is a crash, 4 a defect.
enum Urgency { kUrgentLevelCrash = 1, kUrgentLevelError, kUrgentLevelWarning, kUrgentLevelDefect };
enum NetworkStatus { kNetworkStatusUnknown, kNetworkStatusNoNetwork, kNetworkStatusCellular, kNetworkStatusWifi };
enum SocialPrivacy { kSocialPrivacyEveryone = 1, kSocialPrivacyFriendOnly, kSocialPrivacyMeOnly };

inline constexpr const char *kMessageReceiverName = "__PLUGIN_RECEIVER__", *kMessageReceiverMethod = "OnPluginMessage";
inline constexpr const char *kEventTypePurchase = "inAppPurchase", *kEventTypeLogin = "login",
                            *kEventTypeLaunch = "launchApp";

}  // namespace Constants

// The plug-ins that a platform brings along.
struct SDKJsonConfig {
    // Managed and native plug-ins are described in the same form, and one plug-in may offer
    // several services.
    struct PluginJsonConfig {
        std::string id, className, appId;
        std::vector<Constants::Service> services;
    };
    std::vector<PluginJsonConfig> managed, native;
};

// The count starts at 0 and has to be filled in; a product counts as consumable unless told
// otherwise.
struct PaymentInfo {
    std::string productId, payload, desc, paymentId;
    int count = 0, productType = Constants::kProductTypeConsume;
};

// A payment with the buyer and the revenue added, for the statistics.
struct DataStatPurchase : PaymentInfo {
    std::string userId;
    int revenue = 0;

    // Assigns only the inherited part, so userId and revenue keep their values. Returning the
    // object lets further calls be chained.
    DataStatPurchase& CopyPaymentInfo(const PaymentInfo& payment) {
        PaymentInfo::operator=(payment);
        return *this;
    }
};

// --- Requests -------------------------------------------------------------------------------------------------------

struct PARAMLogin {
    std::vector<int> permissions;
    std::string context;
};

struct PARAMPay {
    std::string productId, desc, payload;
    int count = 0;
};

struct PARAMErrorReport {
    std::string logFilePath, reason;
    std::vector<std::string> stackTrace;
    std::string gameVersion;
    // A report that sets no urgency goes out as an error, level 2.
    Constants::Urgency urgentLevel = Constants::kUrgentLevelError;
    std::string userId, userContact;
    int64_t utcTimeInSeconds = 0;
    std::string description;
};

// --- Reports --------------------------------------------------------------------------------------------------------

struct MessageBase {
    int msg = 0;  // a Constants::MessageType
    std::string pluginId, context;
    // Empty when no error came along. One that is present may still hold kErrorSuccess, since that
    // is where err starts.
    std::optional<SDKError> error;

    // Resets the four fields of this struct only; what a derived message adds keeps its value.
    void Clear() { *this = {}; }
};

// An advert is loaded, watched or finished.
struct MSGAds : MessageBase {
    AdsUnitDefine adsUnit;
};

// The inherited adsUnit says which advert the new availability is about.
struct MSGAdsAvailabilityChanged : MSGAds {
    bool newAvailability = false;
};

struct MSGNetworkStatusChanged : MessageBase {
    Constants::NetworkStatus newStatus = Constants::kNetworkStatusUnknown;
};

struct MSGPayment : MessageBase {
    PaymentInfo paymentInfo;
};

// Carries several payments in one message, where MSGPayment carries one.
struct MSGPaymentArray : MessageBase {
    std::vector<PaymentInfo> paymentInfos;
};

struct MSGProductArray : MessageBase {
    std::vector<ProductInfo> productInfos;
};

}  // namespace Tivlet
