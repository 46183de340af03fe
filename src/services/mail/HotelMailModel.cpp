#include "services/mail/HotelMailModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "guide/HotelWorldGuideManager.h"
#include "mail.pb.h"
#include "meta/cup/Model.h"
#include "meta/present/Rewards.h"
#include "net/APIManager.h"
#include "player/Whereabouts.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "services/mail/HotelMailController.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::APIManager;

std::vector<ItemData> HotelMailModel::SystemMail::Rewards() const {
    std::vector<ItemData> items;
    for (const auto& reward : Mail->rewards()) {
        int id = int(reward.reward_id()), count = int(reward.reward_value());
        if (id >= 0 && count >= 0) items.push_back({id, count});
    }
    return items;
}

// --- The list --------------------------------------------------------------------------------------------------------

// The answer may come while the way home is still covered, a guide veils it or something lies above all popups, or
// after the player has gone on into a level.
static bool IsScreenSeen() {
    const auto& guides = HotelWorldGuideManager::Instance();
    const bool isGuided = guides.IsRunning() || guides.AnyMarked();  // between two steps, too
    const bool isPlaying =
        Whereabouts::Instance().IsInTheGame || SceneFsm::Instance().GetCurrSceneType() == SceneType::SaveDog;
    const bool isRoulette = ChallengeCup::Model::Instance().AlreadyChecked;  // from the story that leads to it
    const bool isBeneath = isRoulette || UIManager::Instance().IsWindowOpen(UINameConst::LevelProgressRewardUI) ||
                           CutSceneCtrl::IsPlaying() || UIRoot::Instance().mUILoading->IsOn();
    return !isGuided && !isPlaying && !isBeneath;
}

void HotelMailModel::OnFrame() {
    if (CooldownTick > 0) CooldownTick -= Clock::Instance().Delta();
    if (PopsUp && !_popup.empty() && IsScreenSeen()) OpenPopup();
}

void HotelMailModel::OpenPopup() {
    std::string mail = std::exchange(_popup, "");
    if (_mails.Has(mail)) HotelMailController::Open(mail, UIWindowType::PopupTip);
}

void HotelMailModel::RequestMailList() {
    if (!IsRequestCooldownGood()) return;
    DebugUtil::Log("Start RequestMailList ");
    AskForList();
    EnterCooldown();
}

void HotelMailModel::DebugRequestMailList() {
    DebugUtil::Log("Start DebugRequestMailList ");
    AskForList();
}

void HotelMailModel::AskForList() {
    auto onError = [](ErrorCode code, const std::string& text, const SListMail*) {
        DebugUtil::LogWarning("OnRequestMailsError : {0} {1}", Messages::EnumName(code), text);
    };
    APIManager::Instance().Send<CListMail, SListMail>({}, {this, &HotelMailModel::TakeList}, onError);
}

void HotelMailModel::TakeList(const SListMail& list) {
    _mails.clear();
    _popup.clear();
    for (int order = 0; order < list.mails_size(); ++order) {
        const Mail& mail = list.mails(order);
        if (_paid.contains(mail.mail_id())) continue;
        _mails.Set(mail.mail_id(), {std::make_shared<Mail>(mail), order});
        bool isUnreadPopup = mail.is_pop() && !GetIsReadStateById(mail.mail_id());
        if (mail.mail_type() == Mail::ANNOUNCEMENT || isUnreadPopup) _popup = mail.mail_id();
    }
    DebugUtil::Log("OnResponseMailList success , mails count : {0}", int(_mails.size()));
    PayUnansweredClaims();
    CommonEvent::DispatchEvent(EventEnum::REFRESH_SYSTEM_MAIL);
    CheckIsHaveSystemMails();
}

// --- Claims ----------------------------------------------------------------------------------------------------------

// The mail travels with its claim: a list that comes before the answer no longer has it.
void HotelMailModel::ClaimMail(const std::string& mailId, Delegate<void(bool)> onResponse) {
    const SystemMail mail = _mails.Get(mailId);
    if (mail.Mail) _claims.Begin(mailId, Messages::ToJson(*mail.Mail));
    auto onClaimed = [this, mailId, onResponse, mail](const SClaimMail& reply) {
        _claims.End(mailId);
        TakeClaim(reply.mail_id(), reply.mail_id() == mailId && mail.Mail ? mail : _mails.Get(reply.mail_id()));
        onResponse(true);
    };
    auto onError = [this, mailId, onResponse](ErrorCode code, const std::string& text, const SClaimMail*) {
        _claims.Fail(mailId, code);
        DebugUtil::LogWarning("OnClaimError : {0} {1}", Messages::EnumName(code), text);
        onResponse(false);
    };
    CClaimMail request;
    request.set_mail_id(mailId);
    APIManager::Instance().Send<CClaimMail, SClaimMail>(request, {this, onClaimed}, {this, onError});
    DebugUtil::Log("Claim mail Id : {0}", mailId);
}

void HotelMailModel::TakeClaim(const std::string& mailId, const SystemMail& claimed) {
    if (claimed.Mail && claimed.Mail->rewards_size() > 0 && _paid.insert(mailId).second) {
        Rewards::GrantAndFly(claimed.Rewards(), {ItemChangeReason::Mail, claimed.Mail->mail_info().title()});
    }
    _mails.Remove(mailId);
    CommonEvent::DispatchEvent(EventEnum::CLAIMED_SYSTEM_MAIL_REWARD, mailId);
    DebugUtil::Log("Claimed mail : {0}success ", mailId);
    CheckIsHaveSystemMails();
}

void HotelMailModel::PayUnansweredClaims() {
    for (const auto& [id, noted] : _claims.Settle([this](const std::string& id) { return _mails.Has(id); })) {
        auto mail = std::make_shared<Mail>();
        if (Messages::FromJson(noted.Text(), *mail)) TakeClaim(id, {mail});
    }
}

// --- Texts -----------------------------------------------------------------------------------------------------------

static const Mail::MailInfo& TextsOf(const Mail& mail) {
    const auto& translations = mail.locale_mail_infos();
    auto found = translations.find(LocalizationManager::Instance().GetCurrentLocale());
    if (found == translations.end()) found = translations.find("en");
    return found == translations.end() ? mail.mail_info() : found->second;
}

std::string HotelMailModel::GetSystemMailTitle(const SystemMail& mail) { return TextsOf(*mail.Mail).title(); }
std::string HotelMailModel::GetSystemMailMessage(const SystemMail& mail) { return TextsOf(*mail.Mail).message(); }

// --- What has been read ----------------------------------------------------------------------------------------------

Json& HotelMailModel::ReadMarks() {
    if (!_readMarks) _readMarks = Json::Parse(Preferences::Instance().GetText(MAIL_READ_STATE));
    if (!_readMarks->IsObject()) _readMarks = Json::Object();
    return *_readMarks;
}

bool HotelMailModel::GetIsReadStateById(const std::string& id) { return ReadMarks()[id].Bool(); }

void HotelMailModel::SetIsReadStateById(const std::string& id, bool isRead) {
    ReadMarks().Set(id, isRead);
    Preferences::Instance().SetText(MAIL_READ_STATE, ReadMarks().Write());
}

bool HotelMailModel::CheckIsHaveSystemMails() const {
    CommonEvent::DispatchEvent(EventEnum::REFRESH_MAILBOX_VISIBLE);
    return !_mails.empty();
}

bool HotelMailModel::CheckIsHaveNoReadSystemMails() {
    bool hasUnread = std::ranges::any_of(_mails, [this](const auto& mail) { return !GetIsReadStateById(mail.first); });
    Tamberlo::RedPointCenter::Instance().Set("menu.mailbox.system", hasUnread);
    return hasUnread;
}
