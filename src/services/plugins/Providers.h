#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "services/plugins/PluginMessages.h"

namespace Tivlet {

// What speaks to one outside service for the game.
class IServiceProvider {
public:
    virtual ~IServiceProvider() = default;
    virtual void Initialize() {}
    virtual void DisposePlugin(const std::string& /*pluginName*/) { m_PluginDefine = {}; }

    PluginDefine m_PluginDefine;
};

// Brings adverts, and tells the AdsEventDispatcher what becomes of them.
class IAdsProvider : public IServiceProvider {
public:
    virtual void PreloadAds() {}
    virtual void HandleLoad(AD_Type type) = 0;
    virtual bool IsAdsReady(AD_Type type) = 0;
    virtual bool PlayAds(const AdsUnitDefine& unit, const std::string& placement) = 0;  // false: nothing is shown

    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    virtual void ShowMRec() = 0;
    virtual void HideMRec() = 0;
    virtual void UpdateBannerPosition(float x, float y) = 0;
    virtual void UpdateMRECPosition(float x, float y) = 0;
    virtual void SetBannerWidth(float width) = 0;

    virtual void SetMuted(bool muted) = 0;
    virtual bool IsMuted() = 0;
    virtual void SpendCurrency() {}
    virtual void SetTestDeviceAdvertisingIdentifiers(const std::string& advertisingId) = 0;

    std::string ToString() const { return "[AdProvider.Config myDefine:" + m_PluginDefine.ToString() + "]"; }
};

// Counts what players do.
class IDataStatProvider : public IServiceProvider {
public:
    virtual void TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info) = 0;
    virtual std::string GetTrackeeID() = 0;
    virtual std::string GetTrackerUrl(const std::string& name) = 0;
};

// Takes logs and reports of errors.
class ILogProvider : public IServiceProvider {
public:
    virtual void SendLog(const std::string& logFilePath) = 0;
    virtual void SendErrorReport(const PARAMErrorReport& report) = 0;
};

// Signs the player in. How each operation has ended is told by a UserLoginDispatcher.
class IUserLogin : public IServiceProvider {
public:
    using Permissions = std::vector<int>;  // of Constants::UserPermission

    const UserInfo* GetUserInfo() const { return m_UserInfo ? &*m_UserInfo : nullptr; }
    int GetUserLoginStatus() const { return m_UserInfo ? m_UserInfo->status : Constants::kLoginStatusUnknown; }
    virtual bool CheckLoggedIn() const { return m_UserInfo.has_value(); }

    virtual void Login(const Permissions& permissions) = 0;
    virtual void Logout() = 0;
    virtual void ReauthToken(const Permissions& permissions) = 0;
    virtual void ChangePermission(const Permissions& permissions) = 0;
    virtual void RefreshUserInfo() = 0;
    virtual void LogAdEvent(AD_Type type, AD_Event_Type event) = 0;
    virtual void LogPurchaseEvent(double price, const std::string& currency, const std::string& productId) = 0;

protected:
    std::optional<UserInfo> m_UserInfo;
};

// Providers of one kind, to which a call goes in the order in which they were added.
template <class Provider>
class GroupServiceProvider {
public:
    void AddService(std::shared_ptr<Provider> provider) {
        if (provider && std::ranges::count(m_AllService, provider) == 0) m_AllService.push_back(std::move(provider));
    }
    void DisposePlugin(const std::string& pluginId) {  // all of them, the latest first
        for (; !m_AllService.empty(); m_AllService.pop_back()) m_AllService.back()->DisposePlugin(pluginId);
    }
    std::string ToString() const {  // holds their keys
        std::string lines;
        for (auto& member : m_AllService) lines += member->m_PluginDefine.ToString() + '\n';
        return "{\n" + lines + "}\n";
    }

protected:
    std::vector<std::shared_ptr<Provider>> m_AllService;
};

class GroupLogProvider : public GroupServiceProvider<ILogProvider> {
public:
    void SendLog(const std::string& logFilePath);
    void SendErrorReport(const PARAMErrorReport& report);
};

}  // namespace Tivlet
