#include "services/mail/HotelMailController.h"

#include <algorithm>

#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "app/util/TextUtils.h"
#include "app/util/TimeUtils.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "mail.pb.h"
#include "net/APIManager.h"
#include "player/wallet/ItemData.h"
#include "services/mail/MailLooks.h"
#include "services/profile/heads/WebPicture.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LinkImageText.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(HotelMailController, HotelMailController::Path)

void HotelMailController::Open(const std::string& mailId, UIWindowType type) {
    UIManager::Instance().OpenWindow(Path, type, {mailId});
}

void HotelMailController::PrivateAwake() {
    OnClick("Root/ClaimButton", {this, &HotelMailController::OnOk});
    OnClick("Root/GotoButton", {this, &HotelMailController::OnGoTo});
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayCancelSound();
        Dismiss();
    });
}

void HotelMailController::OnOpenWindow(const Args& args) {
    if (_isClaiming) return;  // a list has come meanwhile
    Appear();
    GetItem<Animator>("Root/Envelope")->Play("OpenMail");
    _mail = HotelMailModel::Instance().Mails().Get(args.Get<std::string>(0));
    if (!_mail.Mail) return;
    auto& mails = HotelMailModel::Instance();
    mails.SetIsReadStateById(_mail.Mail->mail_id(), true);  // else one that pops up would come again
    mails.CheckIsHaveNoReadSystemMails();
    MailLooks::ShowTitle(*GetItem<Label>("Root/Title"), _mail);
    FindObj("Root/Paper/Letter/Viewport/Content/ContentText")
        ->GetOrAdd<LinkImageText>()
        .SetText(HotelMailModel::GetSystemMailMessage(_mail));
    ShowRemainingTime();
    ShowPicture();
    ShowRewards();
    ShowButtons();
    FitToLetter();
}

// A short letter is written on a smaller sheet; a long one scrolls.
void HotelMailController::FitToLetter() {
    constexpr float Lowest = 440, Highest = 680, Air = 16;
    Ref<Node> panel = FindObj("Root");
    ScrollRect& letter = *GetItem<ScrollRect>("Root/Paper/Letter");
    Layout::Rebuild(*letter.Content);
    float around = panel->Size().Y - letter.Window().Size().Y;
    panel->SetSize({panel->Size().X, std::clamp(around + letter.Content->Size().Y + Air, Lowest, Highest)});
}

static std::string RemainingTimeText(int64_t milliseconds) {
    constexpr int64_t Minute = 60'000, Hour = 60 * Minute, Day = 24 * Hour;
    std::string prefix = Localized("UI_common_expired_time");
    if (milliseconds <= Day) return prefix + " " + Ferrunkit::Utils::GetTimeString("%hh:%mm", milliseconds / 1000);
    return Format("{0} {1}{2} {3}{4}", prefix, milliseconds / Day, Localized("UI_common_time_d"),
                  milliseconds % Day / Hour, Localized("UI_common_time_h"));
}

void HotelMailController::ShowRemainingTime() {
    int64_t left = std::max<int64_t>(int64_t(_mail.Mail->expire()), 0) - Ferrunkit::Utils::GetTimeStamp();
    FindObj("Root/RemainingTime")->SetActive(left >= 0);
    if (left >= 0) GetItem<Label>("Root/RemainingTime/Text")->SetText(RemainingTimeText(left));
}

// The picture keeps its proportions, within the place that the letter has for it.
void HotelMailController::ShowPicture() {
    Ref<Node> group = FindObj("Root/Paper/Letter/Viewport/Content/DecorateGroup");
    auto showPicture = [group](bool hasCome) {
        group->Find("ActivityImage")->SetActive(hasCome);
        group->Find("Loading")->SetActive(!hasCome);
    };
    group->SetActive(Ferrunkit::Utils::IsWebAddress(_mail.Mail->img_url()));
    showPicture(false);
    WebPicture::Show(*group->Get<Image>("ActivityImage"), _mail.Mail->img_url(), WebPicture::Cut::Whole,
                     [=] { showPicture(true); });
}

void HotelMailController::ShowRewards() {
    const std::vector<ItemData> rewards = _mail.Rewards();
    Ref<Node> strip = FindObj("Root/Paper/Bonus"), cells = FindObj("Viewport/Content", strip.Get());
    strip->SetActive(!rewards.empty());
    constexpr float Margin = 14;
    FindObj("Root/Paper/Letter")->Fill(Margin, Margin + (rewards.empty() ? 0 : strip->Size().Y), Margin, Margin);

    for (const Ref<Node>& former : cells->Children()) former->DestroyNow();
    for (const ItemData& reward : rewards) {
        Node& cell = UIRoot::LoadTemplet("TarvikUI/Mail/MailCell")->MakeIn(*cells);
        MailLooks::ShowReward(*cell.Get<Image>("Icon"), *cell.Get<Label>("Number"), reward);
    }
    Layout::Rebuild(*cells);
    ScrollRect& scroll = *strip->Get<ScrollRect>();
    scroll.SetEnabled(scroll.Hidden().X > 0);  // a few stay in the middle
    if (scroll.Hidden().X > 0) scroll.SetPosition({0, 0});
}

void HotelMailController::ShowButtons() {
    bool hasLink = !_mail.Mail->link().empty();
    FindObj("Root/ClaimButton")->SetActive(!hasLink);
    FindObj("Root/GotoButton")->SetActive(hasLink);
    FindObj("Root/BGGroup/CloseButton")->SetActive(hasLink);  // nobody has to follow it
    bool pays = _mail.Mail->rewards_size() > 0;
    GetItem<Label>("Root/ClaimButton/Text")->SetText(Localized(pays ? "UI_button_claim_text" : "UI_button_ok"));
}

bool HotelMailController::IsToBeClaimed() const {
    if (!_mail.Mail || !HotelMailModel::Instance().Mails().Has(_mail.Mail->mail_id())) return false;
    return _mail.Mail->mail_type() == Protocol::Mail::ANNOUNCEMENT || _mail.Mail->rewards_size() > 0;
}

void HotelMailController::OnOk() {
    if (_isClaiming) return;
    PlayClickSound();
    if (!Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) {
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = Localized("UI_store_common_offlineerr_text"), .HasCloseButton = false});
        return Dismiss();
    }
    if (!IsToBeClaimed()) return Dismiss();
    _isClaiming = true;
    HotelMailModel::Instance().ClaimMail(_mail.Mail->mail_id(), {this, [this](bool) { Dismiss(); }});
}

void HotelMailController::OnGoTo() {
    if (_isClaiming) return;
    const std::string& link = _mail.Mail->link();
    bool isNewsPage = link == ConfigurationController::Instance().UpdateUrl;  // which may come with the game
    if (isNewsPage || Ferrunkit::Utils::IsWebAddress(link)) Ferrunkit::PlatformBridge::Instance().OpenPage(link);
    OnOk();
}
