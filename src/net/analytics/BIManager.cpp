#include "net/BIManager.h"

#include <cxxabi.h>

#include <mutex>

#include "app/core/Behaviours.h"
#include "app/platform/DeviceHelper.h"
#include "app/timers/TimerManager.h"
#include "bi.pb.h"
#include "engine/core/Log.h"
#include "net/Messages.h"
#include "net/analytics/EventQueue.h"
#include "net/analytics/SessionState.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

namespace Ferrunkit::Network::BI {

using Protocol::BiEventCommon;

struct BIManager::State {
    EventQueue Queue;
    SessionState Session;
    float SessionTimer = 0;

    std::mutex ErrorLock;
    int64_t ErrorWindow = 0;
    int ErrorsInWindow = 0;
};

BIManager::BIManager() : _state(std::make_unique<State>()) {}
BIManager::~BIManager() = default;

void BIManager::Start() {
    _state->Queue.LoadFromLocal();
    _state->Session.Init();
    TimerManager::Instance().AddDelegate([](float seconds) { Instance().Update(seconds); });
    ManagerBehaviour::Instance().AddApplicationFocusDelegate([](bool focused) {
        Instance().SendStateChange(BiEventCommon::COMMON_GAME_EVENT_TYPE_APPLICATION_FOCUS, "focus", focused);
    });
    ManagerBehaviour::Instance().AddApplicationPauseDelegate([](bool paused) {
        Instance().SendStateChange(BiEventCommon::COMMON_GAME_EVENT_TYPE_APPLICATION_PAUSE, "pause", paused);
    });
}

void BIManager::Update(float seconds) {
    constexpr float SessionCheckInterval = 30;
    _state->SessionTimer += seconds;
    if (_state->SessionTimer >= SessionCheckInterval) {
        _state->SessionTimer = 0;
        _state->Session.Tick();
    }
    _state->Queue.Update(seconds);
}

void BIManager::LocalBackupImmediately() { _state->Queue.SaveToLocal(); }

void BIManager::SendEvent(const Message& message) {
    SendEvent(Messages::TypeName(message), message.SerializeAsString());
    const Message* gameEvent = Messages::GetMessage(message, "GameEvent");
    if (auto name = gameEvent ? Messages::GetEnumName(*gameEvent, "GameEventType") : std::nullopt)
        ThirdPartyTrack(*name);
}

void BIManager::SendEvent(const std::string& payloadType, std::string payload) {
    _state->Queue.Add(payloadType, std::move(payload));
}

void BIManager::SetUserGroupDic(std::optional<TextMap> groups) { _state->Queue.Header.UserGroups = std::move(groups); }
void BIManager::SetUserGroupSource(Delegate<TextMap()> source) {
    _state->Queue.Header.UserGroupSource = std::move(source);
}

void BIManager::SetCommonExtraFiller(Delegate<void(TextMap&)> fill) {
    if (fill) _state->Queue.Header.FillExtras = std::move(fill);
}

// --- Events of the game's services ----------------------------------------------------------------------------------

void BIManager::SendCommonEvent(const Message& event) {
    BiEventCommon wrapper;
    if (!Messages::SetMessage(wrapper, Messages::TypeName(event), event)) {
        throw std::invalid_argument(Messages::TypeName(event) + " is no event of the game's services");
    }
    SendEvent(wrapper);
}

template <class Event>
static Event WithParameters(const BIManager::Texts& parameters) {
    Event event;
    event.mutable_params()->Add(parameters.begin(), parameters.end());
    return event;
}

void BIManager::SendCommonGameEvent(CommonGameEventType type, const Texts& parameters) {
    auto event = WithParameters<BiEventCommon::CommonGameEvent>(parameters);
    event.set_common_game_event_type(type);
    SendCommonEvent(event);
}

void BIManager::SendStateChange(CommonGameEventType type, const char* key, bool isOn) {
    BiEventCommon::CommonGameEvent event;
    event.set_common_game_event_type(type);
    (*event.mutable_extras())[key] = isOn ? "True" : "False";
    SendCommonEvent(event);
}

void BIManager::SendCommonOpsEvent(const std::string& type, const std::string& id, OpsEventAction action,
                                   const Texts& parameters) {
    auto event = WithParameters<BiEventCommon::CommonOpsEvent>(parameters);
    event.set_event_type(type);
    event.set_event_id(id);
    event.set_event_action(action);
    SendCommonEvent(event);
}

void BIManager::SendCommonMonetizationAdEvent(AdEventType type, const std::string& placement, AdFailure reason,
                                              const Texts& parameters) {
    auto event = WithParameters<BiEventCommon::CommonMonetizationAdEvent>(parameters);
    event.set_monetization_event_type(type);
    event.set_placement(placement);
    event.set_reason(reason);
    SendCommonEvent(event);
}

void BIManager::SendCommonMonetizationAdEvent(AdEventType type, AdPlacement placement, AdFailure reason,
                                              const Texts& parameters) {
    SendCommonMonetizationAdEvent(type, Messages::EnumName(placement), reason, parameters);
}

void BIManager::SendCommonMonetizationIAPEvent(IAPEventType type, const std::string& placement, IAPFailure reason,
                                               const std::string& productId, const std::string& transactionId,
                                               const Texts& parameters) {
    auto event = WithParameters<BiEventCommon::CommonMonetizationIAPEvent>(parameters);
    event.set_monetization_event_type(type);
    event.set_placement(placement);
    event.set_reason(reason);
    event.set_product_id(productId);
    event.set_transction_id(transactionId);
    SendCommonEvent(event);
}

void BIManager::SendDebugEvent(const TextMap& infos) {
    BiEventCommon::DebugEvent event;
    event.mutable_infos()->insert(infos.begin(), infos.end());
    SendCommonEvent(event);
}

// --- Failures -------------------------------------------------------------------------------------------------------

bool BIManager::MayReportError() {
    constexpr int WindowMilliseconds = 10'000, MostInWindow = 11;
    int64_t window = DeviceHelper::CurrentTimeMillis() / WindowMilliseconds;
    std::lock_guard hold(_state->ErrorLock);
    if (std::exchange(_state->ErrorWindow, window) != window) _state->ErrorsInWindow = 0;
    if (_state->ErrorsInWindow == MostInWindow) return false;
    ++_state->ErrorsInWindow;
    return true;
}

void BIManager::SendErrorEvent(const ErrorEvent& event) {
    if (MayReportError()) SendCommonEvent(event);
}

static std::string ClassOf(const std::exception& error) {
    const char* mangled = typeid(error).name();
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : mangled;
}

void BIManager::SendException(const std::exception& error, std::string_view protocol, int depth) {
    constexpr int DeepestCause = 4;
    if (protocol == "CSendEvents") return;  // a failing upload must not feed itself
    ErrorEvent event;
    event.set_errno_(ClassOf(error));
    event.set_log_type("Exception");
    event.set_errmsg(error.what());
    event.set_protocol(std::string(protocol));
    Log::Error(Format("Error Type: {0} , Msg : {1}\n Stack : {2}", ClassOf(error), error.what(), protocol));
    SendErrorEvent(event);
    OutsideTrackers::Instance().CrashReports(error);
    if (depth >= DeepestCause) return;
    try {
        std::rethrow_if_nested(error);
    } catch (const std::exception& cause) {
        SendException(cause, protocol, depth + 1);
    } catch (...) {
        Log::Error(std::string(protocol) + ": its cause is of an unknown kind");
    }
}

// --- Outside services -----------------------------------------------------------------------------------------------

void BIManager::ThirdPartyTrack(const std::string& eventName, const Json& parameters) {
    const ThirdPartyTrackingConfig* row = GetThirdPartyTrackingConfig(eventName);
    if (!row) return;
    const OutsideTrackers& trackers = OutsideTrackers::Instance();
    if (row->EnableFirebase) trackers.Analytics(eventName, parameters);
    if (row->EnableAdjust && !row->AdjustEventToken().empty()) {
        trackers.Attribution(eventName, parameters.IsEmpty() ? "{}" : parameters.Write());
    }
    if (row->EnableFacebook) trackers.SocialAppEvents(eventName, parameters);
}

void BIManager::TrackIAPLTV(const std::string& eventName, uint64_t revenue, uint64_t threshold, uint32_t day) {
    constexpr uint64_t DayMilliseconds = 86'400'000;
    auto* common = StorageManager::Instance().GetStorage<StorageCommon>();
    if (!common) return;
    uint64_t installed = common->InstalledAt, updated = common->UpdatedAt, total = common->RevenueUSDCents;
    bool isTooOld = installed < updated && updated - installed >= day * DayMilliseconds;
    if (isTooOld || total < threshold || total < revenue) return;
    bool hasJustCrossed = total - revenue < threshold;
    Json parameters = Json::Object();
    parameters.Set("value", double(hasJustCrossed ? total : revenue) / 100);
    parameters.Set("currency", "USD");
    ThirdPartyTrack(eventName, parameters);
}

}  // namespace Ferrunkit::Network::BI
