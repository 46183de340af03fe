/*
 * Fetches the history of the talk with support and sends new texts to it through the APIManager.
 * An answer is first stored in the model's public pointers and then announced, so the caller's
 * callback can read it there. A failure is logged and passed on, and leaves those pointers as they
 * are. The details of player and device are read from the save and the device at the moment of
 * sending.
 */
#include "services/support/ContactUsModel.h"

#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/TimeUtils.h"
#include "error_code.pb.h"
#include "net/APIManager.h"
#include "net/FailureLog.h"
#include "save/Save.h"
#include "user_complain.pb.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Network::API::APIManager;

static UserComplainMessage ComposeComplaint(const std::string& email, const std::string& text) {
    using Ferrunkit::DeviceHelper;
    // The network status is the index into these names, so their order and number must follow the
    // values of that enum: a status of 2 is sent as "Cellular".
    static constexpr const char* networks[] = {"Unknown", "NoNetwork", "Cellular", "Wifi"};
    const StorageCommon& common = Save::Common();
    UserComplainMessage message;
    message.set_message(text);
    message.set_message_type(UserComplainMessage::COMPLAIN);
    message.set_player_id(common.PlayerId);
    message.set_created_at(uint64_t(Ferrunkit::Utils::GetTimeStamp()));
    message.set_email(email);
    message.set_revenue_usd_cents(common.RevenueUSDCents);
    message.set_last_level(uint32_t(int(Save::Hotel().LastLevel)));
    message.set_device_type(DeviceHelper::GetDeviceType());
    message.set_device_model(DeviceHelper::GetDeviceModel());
    message.set_device_memory(std::to_string(DeviceHelper::GetTotalMemory()));
    message.set_network_type(networks[int(DeviceHelper::GetNetworkStatus())]);
    message.set_res_version(std::string(common.ResVersion));
    message.set_native_version(std::to_string(Ferrunkit::PlatformBridge::Instance().GetVersionCode()));
    message.set_platform(Platform(DeviceHelper::GetPlatform()));
    return message;
}

// The type of the reply is left open by auto, so one handler fits both requests, whose replies
// differ.
static auto SupportFailure(const char* what, Action onError) {
    return [=](ErrorCode code, const std::string& text, const auto*) {
        LogFailure(Format("ContactUs {0}", what), code, text);
        onError();
    };
}

void ContactUsModel::GetMessageList(Action onList, Action onError) {
    auto take = [this, onList](const Talk& reply) {
        MessageList = std::make_shared<Talk>(reply);
        onList();
    };
    APIManager::Instance().Send<CListUserComplainMessage, Talk>({}, {this, take},
                                                                SupportFailure("get messageList", onError));
}

void ContactUsModel::SenMyMessage(const std::string& email, const std::string& text, Action onSent, Action onError) {
    auto message = TempSendMessage = std::make_shared<Message>(ComposeComplaint(email, text));
    CSendUserComplainMessage request;
    *request.mutable_message() = *message;
    // A second text may be sent before the first is confirmed, and TempSendMessage then holds the
    // second. The captured pointer puts the confirmed one back before onSent runs.
    auto confirm = [this, message, onSent](const SSendUserComplainMessage&) {
        TempSendMessage = message;
        onSent();
    };
    APIManager::Instance().Send<CSendUserComplainMessage, SSendUserComplainMessage>(
        request, {this, confirm}, SupportFailure("send message", onError));
}

std::string ContactUsModel::GetSubscribeEmailAddress() {
    std::string own = Save::Common().Email;
    return own.empty() ? std::string(Save::Common().FacebookEmail) : own;
}
